#pragma once

#include "engine/base/objects/callback.h"
#include "tables/SELabel.h"
#include "tables/all_tables.h"

// Asks a yes/no question. No only closes the dialog. On yes the sound plays and `onYes` runs, which may open the next
// dialog at once.
void AskConfirmation(SystemStringLabel question, SELabel yesSound, Callback<> onYes);
