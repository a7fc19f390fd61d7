#pragma once

#include <string_view>

// Opens a page of the publisher's in the player's browser. Where this copy has no address for it, a window says so.
void OpenPage(std::string_view address);
