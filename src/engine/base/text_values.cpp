#include "engine/base/text_values.h"

#include <charconv>

namespace {

template <class Number>
bool ReadNumber(std::string_view text, Number& value) {
    text = Trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    Number read{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size() || text.empty()) return false;
    value = read;
    return true;
}

template <class Vector>
bool ReadVector(std::string_view text, Vector& value) {
    Vector read{};
    for (int i = 0; i < Vector::length(); ++i) {
        const auto comma = text.find(',');
        const bool last = i == Vector::length() - 1;
        if ((comma == std::string_view::npos) != last && !(i == 0 && comma == std::string_view::npos)) return false;
        if (!ReadNumber(text.substr(0, comma), read[i])) return false;
        if (i == 0 && comma == std::string_view::npos) {
            value = Vector(read[0]);
            return true;
        }
        if (!last) text.remove_prefix(comma + 1);
    }
    value = read;
    return true;
}

}  // namespace

bool FromText(std::string_view text, bool& value) {
    text = Trim(text);
    if (text != "true" && text != "false") return false;
    value = text == "true";
    return true;
}
bool FromText(std::string_view text, int& value) { return ReadNumber(text, value); }
bool FromText(std::string_view text, float& value) { return ReadNumber(text, value); }
bool FromText(std::string_view text, double& value) { return ReadNumber(text, value); }
bool FromText(std::string_view text, std::string& value) {
    value = text;
    return true;
}
bool FromText(std::string_view text, glm::vec2& value) { return ReadVector(text, value); }
bool FromText(std::string_view text, glm::vec3& value) { return ReadVector(text, value); }
bool FromText(std::string_view text, glm::vec4& value) { return ReadVector(text, value); }

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    const auto begin = text.find_first_not_of(blanks);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(blanks) - begin + 1);
}

std::vector<std::string_view> SplitWords(std::string_view text) {
    std::vector<std::string_view> words;
    for (text = Trim(text); !text.empty(); text = Trim(text)) {
        const auto end = std::min(text.find_first_of(" \t\r\n"), text.size());
        words.push_back(text.substr(0, end));
        text.remove_prefix(end);
    }
    return words;
}

std::vector<std::string> ExpandNames(std::string_view text) {
    std::vector<std::string> names;
    for (const auto word : SplitWords(text)) {
        const auto open = word.find('{'), dots = word.find("..", open), close = word.find('}', open);
        int first = 0, last = 0;
        const bool isRange = open != std::string_view::npos && dots < close && close != std::string_view::npos &&
                             ReadNumber(word.substr(open + 1, dots - open - 1), first) &&
                             ReadNumber(word.substr(dots + 2, close - dots - 2), last);
        if (!isRange) {
            names.emplace_back(word);
            continue;
        }
        for (int i = first; i <= last; ++i)
            names.push_back(std::string(word.substr(0, open)) + std::to_string(i) + std::string(word.substr(close + 1)));
    }
    return names;
}
