#include "drawings.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <fmt/core.h>
#include <iterator>
#include <pugixml.hpp>
#include <set>
#include <string_view>
#include <utility>

#include "engine/base/text/text_values.h"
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

// A name, a reference or a value that a recipe fills in is not looked up.
bool IsColor(std::string_view value) {
    value = Trim(value.substr(0, value.find_first_of("!/")));  // "!important" or a comment may follow
    if (!value.starts_with('#')) return true;
    return (value.size() == 4 || value.size() == 5 || value.size() == 7 || value.size() == 9) &&
           std::ranges::all_of(value.substr(1), [](unsigned char letter) { return std::isxdigit(letter); });
}

using Declarations = std::vector<std::pair<std::string_view, std::string_view>>;

// The properties of a style attribute or a style sheet.
Declarations DeclarationsIn(std::string_view css) {
    Declarations found;
    for (std::size_t end = 0; !css.empty(); css.remove_prefix(std::min(end + 1, css.size()))) {
        end = std::min(css.find_first_of(";{}"), css.size());
        const auto colon = css.find(':');
        if (colon < end) found.emplace_back(Trim(css.substr(0, colon)), Trim(css.substr(colon + 1, end - colon - 1)));
    }
    return found;
}

// What one drawing has wrong. Properties may be attributes, or declared in a style attribute or a style sheet.
class Check final : public pugi::xml_tree_walker {
public:
    explicit Check(const std::string& text) : m_Text(text) {}

    std::vector<ContentError::Problem> Run(const pugi::xml_document& document) {
        for (const auto& found : document.select_nodes("//*/@id")) m_Ids.insert(found.attribute().value());
        for (const auto& found : document.select_nodes("//style"))
            std::ranges::copy(DeclarationsIn(found.node().child_value()), std::back_inserter(m_Sheet));
        pugi::xml_node(document).traverse(*this);
        return std::move(m_Problems);
    }

    bool for_each(pugi::xml_node& node) override {
        const std::string_view kind = node.name();
        const auto styles = DeclarationsIn(node.attribute("style").value());
        CheckForm(node, styles);
        for (const auto attribute : node.attributes()) CheckValue(node, attribute.name(), attribute.value());
        for (const auto& [name, value] : kind == "style" ? m_Sheet : styles) CheckValue(node, name, value);
        return true;
    }

private:
    void Fail(pugi::xml_node node, std::string problem) {
        m_Problems.push_back({LineAt(m_Text, static_cast<std::size_t>(node.offset_debug())), std::move(problem)});
    }

    void CheckForm(pugi::xml_node node, const Declarations& styles) {
        constexpr std::pair<std::string_view, const char*> outlines[] = {
            {"path", "d"}, {"polygon", "points"}, {"polyline", "points"}};
        constexpr std::pair<std::string_view, const char*> sizes[] = {
            {"circle", "r"}, {"rect", "width"}, {"rect", "height"}, {"ellipse", "rx"}};
        const auto isSized = [&](const char* property) {
            const auto isIn = [&](const Declarations& all) {
                return std::ranges::count(all, property, &Declarations::value_type::first) > 0;
            };
            return node.attribute(property) || isIn(styles) || isIn(m_Sheet);
        };
        const auto need = [&](const char* property, bool isThere) {
            if (!isThere) Fail(node, fmt::format("this {} has no {}, so it is not drawn", node.name(), property));
        };
        for (const auto& [name, attribute] : outlines)
            if (name == node.name()) need(attribute, node.attribute(attribute));
        for (const auto& [name, property] : sizes)  // one radius of an ellipse is enough
            if (name == node.name()) need(property, isSized(property) || (name == "ellipse" && isSized("ry")));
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

    const std::string& m_Text;
    std::set<std::string, std::less<>> m_Ids;
    Declarations m_Sheet;
    std::vector<ContentError::Problem> m_Problems;
};

}  // namespace

std::vector<ContentError::Problem> DrawingProblems(const std::string& text) {
    pugi::xml_document document;
    if (const auto result = document.load_string(text.c_str()); !result)
        return {{LineAt(text, static_cast<std::size_t>(result.offset)),
                 fmt::format("this is no well-formed XML: {}", result.description())}};
    return Check(text).Run(document);
}
