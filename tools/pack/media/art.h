#pragma once

class Pack;

// content/art: pictures, sheets of pictures and figures.
void CompileArt(Pack& pack);
