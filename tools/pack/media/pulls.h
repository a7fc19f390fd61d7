#pragma once

#include <string_view>

#include "media/picture.h"

// Moves small round parts of a picture, which turns a painted face into a glad or a worried one. Each pull is
// "x/y/dx/dy/radius" in pixels from the top left: what is at (x, y) goes to (x + dx, y + dy), and its surroundings
// follow less and less. Pulls are joined by "+". Returns an empty picture if they cannot be read.
Picture Pulled(const Picture& picture, std::string_view pulls);
