#include "engine/base/templates/style.h"

#include <algorithm>
#include <cctype>
#include <pugixml.hpp>

void Style::Read(pugi::xml_node sheet) {
    for (const auto group : sheet.children())
        for (const auto attribute : group.attributes()) m_Values[attribute.name()] = Fill(attribute.value());
}

bool Style::ReadText(std::string_view text) {
    pugi::xml_document document;
    if (!document.load_buffer(text.data(), text.size()) || !document.child("style")) return false;
    Read(document.child("style"));
    return true;
}

std::string Style::Fill(std::string_view text) const {
    std::string filled;
    for (auto dollar = text.find('$'); dollar != text.npos; dollar = text.find('$')) {
        const auto isLetter = [](unsigned char c) { return std::isalnum(c) != 0; };
        const auto end = std::find_if_not(text.begin() + static_cast<std::ptrdiff_t>(dollar) + 1, text.end(), isLetter);
        const auto name = text.substr(dollar + 1, static_cast<std::size_t>(end - text.begin()) - dollar - 1);
        const auto value = m_Values.find(name);
        filled += text.substr(0, dollar);
        filled += value == m_Values.end() ? text.substr(dollar, name.size() + 1) : std::string_view(value->second);
        text.remove_prefix(dollar + 1 + name.size());
    }
    return filled += text;
}
