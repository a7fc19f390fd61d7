#pragma once

#include <map>
#include <string>
#include <string_view>

namespace pugi {
class xml_node;
}

// Named values of the look, so that a colour or a padding is in one place. Every attribute of the style sheet's
// elements is one; templates and recipes write $name for it:
//
//     <style><colors accent="#f2b84b"/></style>          <label color="$accent"/>
class Style {
public:
    void Read(pugi::xml_node sheet);
    bool ReadText(std::string_view text);  // false for a text that is no style sheet

    void Set(std::string_view name, std::string value) { m_Values[std::string(name)] = std::move(value); }

    std::string Fill(std::string_view text) const;  // unknown names stay as they are

private:
    std::map<std::string, std::string, std::less<>> m_Values;
};
