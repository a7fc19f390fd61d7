#include "drawings.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <fmt/core.h>
#include <pugixml.hpp>
#include <set>

#include "engine/base/text/text_values.h"
#include "pack.h"
#include "texts.h"

namespace {

constexpr std::string_view blanks = " ,\t\r\n";

// Removes a number from the front. A flag is one digit, which the next number may follow at once.
bool TakeNumber(std::string_view& rest, bool isFlag) {
    rest.remove_prefix(std::min(rest.find_first_not_of(blanks), rest.size()));
    if (isFlag) {
        if (rest.empty() || (rest[0] != '0' && rest[0] != '1')) return false;
        rest.remove_prefix(1);
        return true;
    }
    if (rest.empty() || std::isalpha(static_cast<unsigned char>(rest[0]))) return false;
    const std::string text(rest.substr(0, 40));
    char* end = nullptr;
    std::strtod(text.c_str(), &end);
    rest.remove_prefix(static_cast<std::size_t>(end - text.c_str()));
    return end != text.c_str();
}

// The part of a path where it stops being one; empty if it can be drawn whole.
std::string_view FindPathFault(std::string_view path) {
    constexpr std::string_view commands = "MLHVCSQTAZ";
    constexpr int counts[] = {2, 2, 1, 1, 6, 4, 4, 2, 7, 0};
    bool isFirst = true;
    for (std::string_view rest = path; rest.find_first_not_of(blanks) != rest.npos;) {
        rest.remove_prefix(rest.find_first_not_of(blanks));
        const std::string_view start = rest;
        const auto command = commands.find(static_cast<char>(std::toupper(static_cast<unsigned char>(rest[0]))));
        if (command == commands.npos || (isFirst && command != 0)) return start;
        rest.remove_prefix(1);
        isFirst = false;
        const bool isArc = commands[command] == 'A';
        do {
            for (int i = 0; i < counts[command]; ++i)
                if (!TakeNumber(rest, isArc && (i == 3 || i == 4))) return start;
            rest.remove_prefix(std::min(rest.find_first_not_of(blanks), rest.size()));
        } while (counts[command] > 0 && !rest.empty() && !std::isalpha(static_cast<unsigned char>(rest[0])));
    }
    return {};
}

class Check final : public pugi::xml_tree_walker {
public:
    Check(Pack& pack, const std::string& file, const std::string& text) : m_Pack(pack), m_File(file), m_Text(text) {}

    void Run(pugi::xml_node root) {
        for (const auto& found : root.select_nodes("//*/@id")) m_Ids.insert(found.attribute().value());
        root.traverse(*this);
    }

    bool for_each(pugi::xml_node& node) override {
        CheckForm(node);
        for (const auto attribute : node.attributes()) CheckValue(node, attribute.name(), attribute.value());
        return true;
    }

private:
    void Fail(pugi::xml_node node, const std::string& problem) {
        m_Pack.Error(m_File, LineAt(m_Text, static_cast<std::size_t>(node.offset_debug())), problem);
    }

    void CheckForm(pugi::xml_node node) {
        constexpr std::pair<std::string_view, std::string_view> forms[] = {
            {"path", "d"},          {"circle", "r"},   {"polygon", "points"},
            {"polyline", "points"}, {"rect", "width"}, {"rect", "height"}};
        const bool isStyled = node.attribute("style");  // which may hold them as well
        for (const auto& [name, attribute] : forms)
            if (name == node.name() && !node.attribute(attribute.data()) && !isStyled)
                Fail(node, fmt::format("this {} has no {}, so it is not drawn", name, attribute));
    }

    void CheckValue(pugi::xml_node node, std::string_view name, std::string_view value) {
        if (name == "d" && value.find('$') == value.npos)
            if (const auto fault = FindPathFault(value); !fault.empty())
                Fail(node, fmt::format("the path is drawn only up to \"{}\"", fault.substr(0, 20)));
        const bool isColor = name == "fill" || name == "stroke" || name.ends_with("-color");
        if (isColor && !IsColor(value)) Fail(node, fmt::format("{}=\"{}\" is no colour", name, value));
        const auto hash = value.starts_with("url(#") ? 5 : name.ends_with("href") && value.starts_with('#') ? 1 : 0;
        if (const auto id = value.substr(hash, value.find(')') - hash); hash > 0 && !m_Ids.contains(id))
            Fail(node, fmt::format("nothing in this file has the id \"{}\"", id));
    }

    Pack& m_Pack;
    const std::string& m_File;
    const std::string& m_Text;
    std::set<std::string, std::less<>> m_Ids;
};

}  // namespace

bool IsColor(std::string_view value) {
    value = Trim(value);
    if (!value.starts_with('#')) return true;  // a name, a reference or a value that the recipe fills in
    return (value.size() == 4 || value.size() == 5 || value.size() == 7 || value.size() == 9) &&
           std::ranges::all_of(value.substr(1), [](unsigned char letter) { return std::isxdigit(letter); });
}

void CheckDrawing(Pack& pack, const std::string& file, const std::string& text) {
    pugi::xml_document document;
    if (const auto result = document.load_string(text.c_str()); !result)
        return pack.Error(file, LineAt(text, static_cast<std::size_t>(result.offset)),
                          fmt::format("this is no well-formed XML: {}", result.description()));
    Check(pack, file, text).Run(document);
}
