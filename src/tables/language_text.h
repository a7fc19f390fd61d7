#pragma once

#include <string>

// A text that the player sees, in both languages.
struct qLanguageText {
    std::string ja, en;

    const std::string& Text() const;                 // in the current language
    const std::string& GetText(int language) const;  // 0 Japanese, 1 English

    bool operator==(const qLanguageText&) const = default;
};
