#include "tables/keyboard.h"

#include <algorithm>
#include <fstream>

#include "engine/base/text/text_values.h"

namespace {

constexpr int firstKey = SystemStringLabel::BUTTON_KEYBOARD_TEXTTYPE01_01_01;
constexpr int lastKey = SystemStringLabel::BUTTON_KEYBOARD_TEXTTYPE04_05_10;
constexpr std::size_t longestName = 7;

}  // namespace

std::vector<std::string_view> Letters(std::string_view text) {
    std::vector<std::string_view> letters;
    for (std::size_t begin = 0, end = 0; begin < text.size(); begin = end) {
        for (++end; end < text.size() && (text[end] & 0xC0) == 0x80;) ++end;
        letters.push_back(text.substr(begin, end - begin));
    }
    return letters;
}

void ReadKeyboard(Pack& pack, Tables& tables) {
    constexpr std::string_view file = "tables/keyboard.txt";
    std::ifstream stream(pack.content / file);
    int label = firstKey;
    for (std::string line; std::getline(stream, line);) {
        if (line.starts_with("# ")) continue;
        for (const auto key : SplitWords(line))
            for (const auto letter : Letters(key))
                if (label <= lastKey) {
                    auto& text = tables.SystemString.Use(label++).text;
                    text.ja = text.en = letter;
                }
    }
    if (label != lastKey + 1)
        pack.Error(file, 0, fmt::format("{} letters for {} keys", label - firstKey, lastKey + 1 - firstKey));
}

bool IsTypable(std::string_view name, const Tables& tables) {
    const auto letters = Letters(name);
    const auto& keys = tables.SystemString.rows;
    return !letters.empty() && letters.size() <= longestName &&
           std::all_of(letters.begin(), letters.end(), [&](std::string_view letter) {
               return letter == " " || std::any_of(keys.begin() + firstKey, keys.begin() + lastKey + 1,
                                                   [&](const db::SystemString& key) { return key.text.ja == letter; });
           });
}
