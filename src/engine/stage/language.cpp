#include "engine/stage/language.h"

namespace {

Language g_Language = Language::Japanese;

}  // namespace

Language CurrentLanguage() { return g_Language; }
void SetCurrentLanguage(Language language) { g_Language = language; }
