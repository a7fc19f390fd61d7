#pragma once

#include <string_view>

#include "engine/base/objects/callback.h"
#include "tables/all_tables.h"

// The two plain uses of the dialog window. Both close it before they call back, so that the callback may open the next
// one. Neither plays a sound.

// The answer is 0 for no (also the back key) and 1 for yes.
void AskYesNo(SystemStringLabel text, Callback<int> answer);
void AskYesNoText(std::string_view jp, std::string_view en, Callback<int> answer);
void StartYesNoDialog(Callback<int> answer);  // after buttonArea->InitializeYesNo() and then the texts

// A notice that the player taps away.
void ShowNotice(SystemStringLabel text, Callback<> tapped = {});
void ShowNotice(std::string_view jp, std::string_view en, Callback<> tapped = {});
