#pragma once

#include <string>
#include <vector>

#include "pack.h"

// What would draw an SVG file in part or not at all: XML that is not well-formed, shapes without a form, paths and
// colours that cannot be read, and references to nothing. Values that a recipe fills in ($1) are not checked.
std::vector<ContentError::Problem> DrawingProblems(const std::string& text);
