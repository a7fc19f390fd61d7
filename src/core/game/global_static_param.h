#pragma once

#include "core/common/q_save_data.h"
#include "state/current_options.h"

// Loads and stores what belongs to the installation rather than to a saved game: the options and the language. It works
// before any scene exists, because the very first screen needs the language.
namespace GlobalStaticParam {

void Initialize();  // once a run
void LoadOption();  // the options, then the language
bool SaveOption();

Language language();         // of this run; NONE until the settings are loaded
Language GetSaveLanguage();  // the stored one; the device's while none was chosen
LanguageData LoadLanguage();
bool SaveLanguage(LanguageData language);
void SetTempLanguage(Language language);  // neither stored nor shown yet
void SwitchLanguage(Language language);   // stores it and shows it at once

void Forget();  // a new run: for tests

}  // namespace GlobalStaticParam
