#pragma once

class Pack;

// Templates, graphs and scenes. content/ui goes into package "ui_template", a file of content/scenes into the package
// of its scene, content/templates/NAME into package NAME, content/start with the blocks it nests into the program
// itself.
void CompileTemplates(Pack& pack);
