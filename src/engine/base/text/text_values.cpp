#include "engine/base/text/text_values.h"

#include <charconv>
#include <fmt/core.h>

namespace {

constexpr int mostNames = 10000;  // a pattern that would give more is not expanded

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

// "Left,Right" or "01..12", which counts with the width of its first number; empty for anything else.
std::vector<std::string> Choices(std::string_view text) {
    std::vector<std::string> choices;
    const auto dots = text.find("..");
    int first = 0, last = 0;
    if (dots != std::string_view::npos && ReadNumber(text.substr(0, dots), first) &&
        ReadNumber(text.substr(dots + 2), last)) {
        if (0LL + last - first >= mostNames) return {};
        for (long long i = first; i <= last; ++i) choices.push_back(fmt::format("{:0{}}", i, dots));
    } else if (text.find(',') != std::string_view::npos) {
        for (std::size_t begin = 0, end = 0; end != std::string_view::npos; begin = end + 1) {
            end = text.find(',', begin);
            choices.emplace_back(text.substr(begin, end == std::string_view::npos ? end : end - begin));
        }
    }
    return choices;
}

void ExpandName(const std::string& begun, std::string_view rest, std::vector<std::string>& names) {
    const auto open = rest.find('{'), close = rest.find('}', open);
    const bool isOpen = open != std::string_view::npos && close != std::string_view::npos;
    const auto choices = isOpen ? Choices(rest.substr(open + 1, close - open - 1)) : std::vector<std::string>{};
    if (choices.empty()) names.push_back(begun + std::string(rest));
    for (const auto& choice : choices)
        if (std::ssize(names) <= mostNames)
            ExpandName(begun + std::string(rest.substr(0, open)) + choice, rest.substr(close + 1), names);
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

char32_t TakeLetter(std::string_view& text) {
    const auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned first = byte(0);
    const int length = first < 0xc0 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
    char32_t letter = length == 1 ? first : first & (0xffu >> (length + 1));
    for (int i = 1; i < length; ++i) {
        if ((byte(i) & 0xc0) != 0x80) {
            text.remove_prefix(1);
            return U'\ufffd';
        }
        letter = letter << 6 | (byte(i) & 0x3f);
    }
    text.remove_prefix(length);
    return letter;
}

std::vector<std::string_view> SplitLetters(std::string_view text) {
    std::vector<std::string_view> letters;
    while (!text.empty()) {
        const std::string_view letter = text;
        TakeLetter(text);
        letters.push_back(letter.substr(0, letter.size() - text.size()));
    }
    return letters;
}

std::vector<std::string> ExpandNames(std::string_view text) {
    std::vector<std::string> names;
    for (const auto word : SplitWords(text)) ExpandName("", word, names);
    return std::ssize(names) > mostNames ? std::vector{std::string(text)} : names;
}
