#pragma once

#include "state/character.h"
#include "tables/language_text.h"

// What the states of the command input share.

// Announces the command that was just written into activeChara's record, and remembers the member for Back.
void CompleteCommand(const qLanguageText& balloon);
// The command of the automatic mode that is on, or none for a member who cannot act.
void GiveAutomaticCommand(CharacterInfo& member);
void HideBalloon(const CharacterInfo& chara);  // does nothing for an enemy
void ForgetAim();

// The main commands and the name window, and with them the sub commands.
void ShowControls();
void HideControls();
void HideMemberControls();  // leaves the sub commands as they are
bool AreMemberControlsMoving();
