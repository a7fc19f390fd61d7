#include "tables/language_text.h"

#include "engine/base/text/language.h"
#include "engine/base/text/log.h"

const std::string& qLanguageText::Text() const { return GetText(static_cast<int>(CurrentLanguage())); }

const std::string& qLanguageText::GetText(int language) const {
    if (language == 0) return ja;
    if (language == 1) return en;
    static const std::string none;
    Log::Error("知らない言語です[{}]", language);
    return none;
}
