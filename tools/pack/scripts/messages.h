#pragma once

#include <map>
#include <string>
#include <string_view>

#include "tables/sheet.h"

// The lines of the message tables. Each event has a fixed number of them.
class Messages {
public:
    explicit Messages(Tables& tables);

    bool Has(std::string_view label) const;  // with a text
    // Takes the event's next line and returns its label. Throws a ScriptProblem when the tables do not have it.
    std::string Add(std::string_view event, const qLanguageText& text, const qLanguageText& speaker);

private:
    struct Place {
        AnySheet* sheet;
        int label;
    };
    std::map<std::string, Place, std::less<>> m_Places;
    std::map<std::string, int, std::less<>> m_Counts;  // lines taken, by event
};

// What follows a "#" that begins none of the marks for names; empty if there is none.
std::string_view FindUnknownMark(std::string_view text);
