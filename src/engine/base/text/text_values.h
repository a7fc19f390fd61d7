#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text/fields.h"

// Parses values for templates and settings. Each overload returns false and changes nothing if it cannot read the text.
// Other libraries add overloads for their own types.
bool FromText(std::string_view text, bool& value);  // true, false
bool FromText(std::string_view text, int& value);
bool FromText(std::string_view text, float& value);
bool FromText(std::string_view text, double& value);
bool FromText(std::string_view text, std::string& value);
bool FromText(std::string_view text, glm::vec2& value);  // "3,4"; a single number counts for all
bool FromText(std::string_view text, glm::vec3& value);
bool FromText(std::string_view text, glm::vec4& value);

template <NamedEnum E>
bool FromText(std::string_view text, E& value) {
    const auto found = EnumFromName<E>(text);
    if (found) value = *found;
    return found.has_value();
}

std::string_view Trim(std::string_view text);
std::vector<std::string_view> SplitWords(std::string_view text);  // at white space

// The characters of a UTF-8 text. Damaged bytes count as one each.
char32_t TakeLetter(std::string_view& text);  // removes the first one and returns it
std::vector<std::string_view> SplitLetters(std::string_view text);

// "Slot{1..3} Edge{Left,Right}" gives Slot1, Slot2, Slot3, EdgeLeft, EdgeRight. {01..12} keeps its two digits; of
// several braces the first one varies slowest.
std::vector<std::string> ExpandNames(std::string_view text);
