#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <string>
#include <vector>

struct SourceWord;

// The positions of the maps' marks, by "MAP.mark".
using MapMarks = std::map<std::string, glm::vec3, std::less<>>;

// Replaces each word "@MAP.mark" by the three numbers x, y and z. Throws a ScriptProblem for an unknown mark.
std::vector<SourceWord> ExpandMarks(std::vector<SourceWord> words, const MapMarks& marks);
