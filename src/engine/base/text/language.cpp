#include "engine/base/text/language.h"

namespace {

Language g_Language = Language::JP;

}  // namespace

Language CurrentLanguage() { return g_Language; }
void SetCurrentLanguage(Language language) { g_Language = language; }
