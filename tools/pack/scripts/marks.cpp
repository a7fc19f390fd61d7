#include "scripts/marks.h"

#include <fmt/core.h>
#include <ranges>

#include "nearest.h"
#include "scripts/script.h"
#include "scripts/words.h"

std::vector<SourceWord> ExpandMarks(std::vector<SourceWord> words, const MapMarks& marks) {
    std::vector<SourceWord> expanded;
    for (SourceWord& word : words) {
        if (word.isText || !word.text.starts_with('@')) {
            expanded.push_back(std::move(word));
            continue;
        }
        const std::string name = word.text.substr(1);
        const auto mark = marks.find(name);
        if (mark == marks.end())
            throw ScriptProblem(fmt::format("there is no mark {}; the nearest is {}", name,
                                            NearestName(name, marks | std::views::keys)));
        for (int axis = 0; axis < 3; ++axis) expanded.push_back({fmt::format("{:g}", mark->second[axis])});
    }
    return expanded;
}
