#pragma once

#include "engine/base/objects/routine.h"

class Label;
class Object;
class SpriteChanger;

// What MFunc does with parts of the interface; its rules are in rules/m_func.h.
namespace MFunc {

// Shows what the shop's next rank asks for, until the player taps it away. At the top rank there is nothing to show.
Routine ViewRankDialog();

void SetGuage(Object& mask, int now, int max, int guage_size, int guage_min);  // widths in canvas units
void ReachUpTo(Object& name, const Object* next);  // widens it up to that sibling, or to the end of their row
void SetTab(SpriteChanger& picture, Label& text, bool select, bool disable);

}  // namespace MFunc
