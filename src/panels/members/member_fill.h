#pragma once

#include "panels/fill.h"
#include "state/character.h"

class UIGauge;

// What cards and status windows show of a party member.
namespace Panel {

// Face type 0 is the usual one, 1 the bright one.
void SetFace(Image* image, const CharacterInfo& member, int type);
void SetJobName(Label* text, JobLabel job);  // dashes for NONE

// The experience still needed for the next level, and the progress toward it.
void SetExperience(Label* text, UIGauge& gauge, const CharacterInfo& member);

// The current value is red from a quarter of the maximum down. `maxText` may be null.
void SetHp(Label* nowText, Label* maxText, UIGauge& gauge, const CharacterInfo& member);
void SetMp(Label* nowText, Label* maxText, UIGauge& gauge, const CharacterInfo& member);

bool IsAtTopLevel(const CharacterInfo& member);

}  // namespace Panel
