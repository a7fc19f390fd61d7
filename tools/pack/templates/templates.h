#pragma once

#include <span>
#include <string>

class Pack;

// A scene that another compiler has written. `file` names its origin in messages.
struct GeneratedScene {
    std::string package, file, text;
};

// Templates, graphs and scenes. content/ui goes into package "ui_template", a file of content/scenes into the package
// of its scene, content/templates/NAME into package NAME, content/start with the blocks it nests into the program
// itself.
void CompileTemplates(Pack& pack, std::span<const GeneratedScene> generated = {});
