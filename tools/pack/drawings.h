#pragma once

#include <string>
#include <string_view>

class Pack;

bool IsColor(std::string_view value);  // or a name or reference, which is not looked up

// Refuses what would draw an SVG file in part or not at all: XML that is not well-formed, shapes without a form, paths
// and colours that cannot be read, and references to nothing.
void CheckDrawing(Pack& pack, const std::string& file, const std::string& text);
