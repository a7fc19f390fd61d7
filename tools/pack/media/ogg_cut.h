#pragma once

#include <string>
#include <string_view>

// Removes up to `seconds` from the start of an Ogg Vorbis file without encoding it again. Only whole pages are removed,
// so the cut may come a fraction of a second early. Throws if the file is not Ogg Vorbis or ends before that time.
std::string WithoutStart(std::string_view vorbis, float seconds);
