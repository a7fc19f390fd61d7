#include "core/common/sbt.h"

#include <algorithm>
#include <fmt/format.h>
#include <vector>

namespace {

constexpr std::string_view blanks = " \t\r\n\v\f";

std::vector<std::string>& SpareBuffers() {
    static std::vector<std::string> buffers;
    return buffers;
}

}  // namespace

Sbt Sbt::i() {
    Sbt text;
    auto& spare = SpareBuffers();
    if (spare.empty()) {
        text.sb.reserve(1024);
    } else {
        text.sb = std::move(spare.back());
        spare.pop_back();
        text.sb.clear();
    }
    return text;
}

Sbt Sbt::Create(int capacity) {
    Sbt text;
    text.sb.reserve(static_cast<std::size_t>(std::max(capacity, 0)));
    return text;
}

Sbt::~Sbt() {
    constexpr std::size_t kept = 8, worthKeeping = 1024;
    if (sb.capacity() >= worthKeeping && SpareBuffers().size() < kept) SpareBuffers().push_back(std::move(sb));
}

Sbt& Sbt::Remove(std::size_t startIndex, std::size_t length) {
    if (startIndex < sb.size()) sb.erase(startIndex, length);
    return *this;
}

Sbt& Sbt::Replace(std::string_view oldValue, std::string_view newValue) {
    if (oldValue.empty()) return *this;
    for (auto at = sb.find(oldValue); at != std::string::npos; at = sb.find(oldValue, at + newValue.size()))
        sb.replace(at, oldValue.size(), newValue);
    return *this;
}

Sbt& Sbt::ToLower() {
    for (char& c : sb)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return *this;
}

Sbt& Sbt::ToUpper() {
    for (char& c : sb)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
    return *this;
}

Sbt& Sbt::TrimStart() {
    const auto first = sb.find_first_not_of(blanks);
    if (first != std::string::npos) sb.erase(0, first);
    return *this;
}

Sbt& Sbt::TrimEnd() {
    const auto last = sb.find_last_not_of(blanks);
    if (last != std::string::npos) sb.erase(last + 1);
    return *this;
}

Sbt& Sbt::Append(int value) {
    fmt::format_to(std::back_inserter(sb), "{}", value);
    return *this;
}

Sbt& Sbt::Append(float value) {
    fmt::format_to(std::back_inserter(sb), "{}", value);
    return *this;
}

std::string WrappingString::Coloring(std::string_view str, std::string_view color) {
    return fmt::format("<color={}>{}</color>", color, str);
}
std::string WrappingString::Resize(std::string_view str, int size) {
    return fmt::format("<size={}>{}</size>", size, str);
}
std::string WrappingString::Bold(std::string_view str) { return fmt::format("<b>{}</b>", str); }
std::string WrappingString::Italic(std::string_view str) { return fmt::format("<i>{}</i>", str); }
