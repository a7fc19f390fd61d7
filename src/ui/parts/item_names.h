#pragma once

#include "core/game/global_define.h"
#include "rules/list_names.h"

// Things by name and icon, as rows and panels show them. The label follows a language switch; the icon may be null.
// MItem::GetListName explains the flags.
namespace MItem {

void ShowName(Label* text, Image* icon, const ListName& name, const Color& given = {});

// In the colour that the screen gives to this thing: item, parts, rune, equipment, book, enemy or note.
template <class Thing, class... Flags>
void SetName(Label* text, Image* icon, Thing thing, const Color& colour, Flags... flags) {
    ShowName(text, icon, GetListName(thing, flags...), colour);
}
// Equipment by itself is blue when it carries a rune.
inline void SetName(Label* text, Image* icon, const EquipInfo& piece, bool book_check, bool library_flag = false,
                    bool enemy_flag = false) {
    ShowName(text, icon, GetListName(piece, book_check, library_flag, enemy_flag));
}
inline void SetName(Label* text, Image* icon, EquipLabel label, bool book_check, bool library_flag = false,
                    bool enemy_flag = false) {
    SetName(text, icon, EquipInfo{label}, book_check, library_flag, enemy_flag);
}

inline void SetNameRecipe(Label* text, Image* icon, PartsLabel label, const Color& colour, bool book_check) {
    ShowName(text, icon, GetRecipeName(label, book_check), colour);
}
inline void SetNameRecipe(Label* text, Image* icon, const EquipInfo& piece, bool book_check) {
    ShowName(text, icon, GetRecipeName(piece, book_check));
}
inline void SetNameRecipe(Label* text, Image* icon, EquipLabel label, bool book_check) {
    SetNameRecipe(text, icon, EquipInfo{label}, book_check);
}

// A price in percent of the list price: blue below 100, red above.
void ShowPricePercent(Label& text, int percent);

}  // namespace MItem
