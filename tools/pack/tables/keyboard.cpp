#include "tables/keyboard.h"

#include <algorithm>
#include <sstream>

#include "engine/base/text/text_values.h"
#include "tables/SystemStringLabel.h"

namespace {

constexpr int firstKey = SystemStringLabel::BUTTON_KEYBOARD_TEXTTYPE01_01_01;
constexpr int lastKey = SystemStringLabel::BUTTON_KEYBOARD_TEXTTYPE04_05_10;
constexpr std::size_t longestName = 7;

}  // namespace

void ReadKeyboard(Pack& pack, Tables& tables) {
    constexpr std::string_view file = "tables/keyboard.txt";
    std::istringstream stream(ReadWhole(pack.content / file));
    int label = firstKey;
    for (std::string line; std::getline(stream, line);) {
        if (line.starts_with("# ")) continue;
        for (const auto key : SplitWords(line))
            for (const auto letter : SplitLetters(key))
                if (label <= lastKey) {
                    auto& text = tables.SystemString.Use(label++).text;
                    text.ja = text.en = letter;
                }
    }
    if (label != lastKey + 1)
        pack.Error(file, 0, fmt::format("{} letters for {} keys", label - firstKey, lastKey + 1 - firstKey));
}

bool IsTypable(std::string_view name, const Tables& tables) {
    const auto letters = SplitLetters(name);
    const auto& keys = tables.SystemString.rows;
    return !letters.empty() && letters.size() <= longestName &&
           std::all_of(letters.begin(), letters.end(), [&](std::string_view letter) {
               return letter == " " || std::any_of(keys.begin() + firstKey, keys.begin() + lastKey + 1,
                                                   [&](const db::SystemString& key) { return key.text.ja == letter; });
           });
}
