#include "rules/list_names.h"

#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Book.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"
#include "tables/EventNote.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using namespace Rules;
using enum ListName::Colour;

namespace {

struct Check {
    bool known, book_check, inLibrary = false, enemy_flag = false;
};

// Returns the name, or a placeholder for it. `label` is the thing's number, 0 for none.
ListName Show(int label, ListName name, const Check& check) {
    if (label == 0) return {&Row(SystemStringLabel::TEXT_HYPHEN5).text, {}, Gray};
    if (check.inLibrary ? !check.enemy_flag : check.book_check && !check.known)
        return {&Row(SystemStringLabel::TEXT_QUESTION5).text, GlobalDefine::QUESTION_ICON, Gray};
    if (check.inLibrary && !check.known) {
        name.icon = GlobalDefine::QUESTION_ICON;
        name.colour = Gray;
    }
    return name;
}

ListName Equipment(const EquipInfo& piece, std::string_view icon, ListName::Colour colour) {
    return {&Row(piece.label).EquipName, icon, colour, MItem::GetProficiencyNo(piece.label) == 1};
}

template <class Label>
bool IsKnown(Label label) {
    return MBook::Get(label) > 0 || MBook::GetRecipe(label) > 0;
}

}  // namespace

namespace MItem {

ListName GetListName(PartsLabel label, bool book_check, bool library_flag, bool enemy_flag) {
    const auto& row = Row(label);
    return Show(label, {&row.PartsName, row.IconName}, {IsKnown(label), book_check, library_flag, enemy_flag});
}

// Items are never hidden outside library mode.
ListName GetListName(ItemLabel label, bool, bool library_flag, bool enemy_flag) {
    const auto& row = Row(label);
    return Show(label, {&row.ItemName, row.IconName}, {MBook::Get(label) > 0, false, library_flag, enemy_flag});
}

ListName GetListName(RuneLabel label, bool book_check, bool library_flag, bool enemy_flag) {
    const auto& row = Row(label);
    return Show(label, {&row.RuneName, row.IconName}, {MBook::Get(label) > 0, book_check, library_flag, enemy_flag});
}

ListName GetListName(const EquipInfo& piece, bool book_check, bool library_flag, bool enemy_flag) {
    return Show(piece.label, Equipment(piece, Row(piece.label).IconName, GetEquipNameColor(piece)),
                {IsKnown(piece.label), book_check, library_flag, enemy_flag});
}

ListName GetListName(EquipLabel label, bool book_check) {
    return Show(label, Equipment({label}, Row(label).IconName, Given), {MBook::Get(label) > 0, book_check});
}

ListName GetListName(BookLabel label, bool book_check) {
    const auto& row = Row(label);
    return Show(label, {&row.RecipeName, row.IconName}, {MBook::Get(label) > 0, book_check});
}

ListName GetListName(EnemyLabel label, bool book_check) {
    const auto& row = Row(label);
    return Show(label, {&row.CharacterName, row.BattleIconName},
                {MBook::Get(label, MBook::eBookMons::ENCNT), book_check});
}

ListName GetListName(EventNoteLabel label, bool book_check) {
    const auto& row = Row(label);
    const bool known = MFunc::GetFlagParam(row.FlagLabel) >= 1 || DebugSwitch(eDebugType::NoteAll);
    return Show(label, {&row.EventName, row.IconName}, {known, book_check});
}

ListName GetRecipeName(PartsLabel label, bool book_check) {
    const auto& row = Row(label);
    return Show(label, {&row.PartsName, row.RecipeIconName}, {MBook::GetRecipe(label) > 0, book_check});
}

ListName GetRecipeName(const EquipInfo& piece, bool book_check) {
    return Show(piece.label, Equipment(piece, Row(piece.label).RecipeIconName, GetEquipNameColor(piece)),
                {MBook::GetRecipe(piece.label) > 0, book_check});
}

ListName::Colour GetEquipNameColor(const EquipInfo& piece) { return IsMagicEquip(piece) ? Blue : Default; }

}  // namespace MItem
