#pragma once

#include <string_view>

#include "rules/list_rows.h"
#include "tables/EnemyLabel.h"
#include "tables/EventNoteLabel.h"
#include "tables/language_text.h"

// How a thing is named in a list or panel. Its views are valid as long as the tables.
struct ListName {
    enum class Colour { Given, Default, Gray, Blue };  // Given: what the screen wants for this row

    const qLanguageText* text = nullptr;
    std::string_view icon;  // of the icon atlas; empty: none is shown
    Colour colour = Colour::Given;
    bool mastered = false;  // a "+" follows the name
};

namespace MItem {

// With book_check, what the player does not know is hidden behind question marks. In library mode, the encyclopedia's
// list of a monster's drops, a drop is hidden until it was seen (enemy_flag), and grey while the book lacks it.
ListName GetListName(PartsLabel label, bool book_check, bool library_flag = false, bool enemy_flag = false);
ListName GetListName(ItemLabel label, bool book_check, bool library_flag = false, bool enemy_flag = false);
ListName GetListName(RuneLabel label, bool book_check, bool library_flag = false, bool enemy_flag = false);
ListName GetListName(const EquipInfo& piece, bool book_check, bool library_flag = false, bool enemy_flag = false);
ListName GetListName(EquipLabel label, bool book_check);  // in a given colour; a recipe alone does not make it known
ListName GetListName(BookLabel label, bool book_check);
ListName GetListName(EnemyLabel label, bool book_check);
ListName GetListName(EventNoteLabel label, bool book_check);

// As a recipe.
ListName GetRecipeName(PartsLabel label, bool book_check);
ListName GetRecipeName(const EquipInfo& piece, bool book_check);

ListName::Colour GetEquipNameColor(const EquipInfo& piece);  // pieces with a rune are blue

}  // namespace MItem
