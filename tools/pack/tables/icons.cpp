#include "tables/icons.h"

#include <fmt/core.h>
#include <sstream>

#include "engine/base/text/text_values.h"
#include "pack.h"

std::map<std::string, std::string, std::less<>> ReadIcons(Pack& pack) {
    constexpr std::string_view file = "tables/icons.txt";
    constexpr int count = 445;
    std::map<std::string, std::string, std::less<>> sprites;
    std::istringstream stream(ReadWhole(pack.content / file));
    int number = 0, line = 0;
    for (std::string text; std::getline(stream, text);) {
        ++line;
        auto words = ExpandNames(text.substr(0, text.find('#')));
        if (words.empty()) continue;
        int first = 0;
        if (!FromText(words[0], first) || first < number)
            pack.Error(file, line, fmt::format("a line begins with the number of its first icon, {} or more", number));
        number = first;
        words.erase(words.begin());
        for (const auto& word : words)
            if (!sprites.emplace(word, fmt::format("icon_{:04}", number++)).second)
                pack.Error(file, line, fmt::format("{} has a number already", word));
    }
    if (number != count) pack.Error(file, line, fmt::format("the icons end at {} instead of {}", number, count));
    return sprites;
}
