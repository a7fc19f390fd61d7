#include "rules/m_book.h"

#include <bit>

#include "engine/base/at.h"
#include "rules/game.h"
#include "tables/Equip.h"
#include "tables/Rune.h"

using namespace Rules;

namespace {

enum { unknown, fresh, seen, studied };

// True when the entry changed.
template <class List, class Label>
bool MarkNew(List& list, Label label) {
    if (!label || At(list, label) != unknown) return false;
    At(list, label) = fresh;
    return true;
}

template <class List, class Label>
void MarkSeen(List& list, Label label, int from = fresh) {
    if (label && At(list, label) >= from && At(list, label) < seen) At(list, label) = seen;
}

template <class List, class Label>
int State(const List& list, Label label, eDebugType allKnown = eDebugType::BookAll) {
    if (!label) return unknown;
    return DebugSwitch(allKnown) ? seen : At(list, label);
}

}  // namespace

namespace MBook {

void SetNew(ItemLabel label) { MarkNew(Game().wikiItemList, label); }
void SetNew(PartsLabel label) { MarkNew(Game().wikiPartsList, label); }
void SetNew(RuneLabel label) { MarkNew(Game().wikiRuneList, label); }
void SetNew(BookLabel label) { MarkNew(Game().wikiBookList, label); }
void SetNew(FormationLabel label) { MarkNew(Game().wikiFormationList, label); }
void SetNew(EquipLabel label) {
    if (MarkNew(Game().wikiEquipList, label)) SetNewQuest(label);
}
void SetNew(const EquipInfo& piece) { SetNew(piece.label); }
void SetNew(const RecipeInfo& recipe) {
    SetNewRecipe(recipe.equip);
    SetNewRecipe(recipe.parts);
}
void SetNewRecipe(EquipLabel label) {
    if (MarkNew(Game().wikiRecipeEquipList, label)) SetNewQuest(label);
}
void SetNewRecipe(PartsLabel label) { MarkNew(Game().wikiRecipePartsList, label); }
void SetNewQuest(EquipLabel label) { MarkNew(Game().wikiQuestList, label); }
void SetRead(BookLabel label) { At(Game().wikiBookList, label) = studied; }
void Set(EnemyLabel label, eBookMons bit) {
    if (label) At(Game().wikiEnemyList, label) |= 1 << static_cast<int>(bit);
}

void UpdateNew(ItemLabel label) { MarkSeen(Game().wikiItemList, label); }
void UpdateNew(PartsLabel label) { MarkSeen(Game().wikiPartsList, label, unknown); }
void UpdateNew(RuneLabel label) { MarkSeen(Game().wikiRuneList, label); }
void UpdateNew(BookLabel label) { MarkSeen(Game().wikiBookList, label); }
void UpdateNew(FormationLabel label) { MarkSeen(Game().wikiFormationList, label); }
void UpdateNew(EquipLabel label) {
    MarkSeen(Game().wikiEquipList, label, unknown);
    SetNewQuest(label);
}
void UpdateNew(const EquipInfo& piece) { UpdateNew(piece.label); }
void UpdateNew(const RecipeInfo& recipe) {
    UpdateNewRecipe(recipe.equip);
    UpdateNewRecipe(recipe.parts);
}
void UpdateNew(const ItemListInfo& row) {
    UpdateNew(row.item);
    UpdateNew(row.equip);
    UpdateNew(row.parts);
    UpdateNew(row.rune);
}
void UpdateNew(const ShopInfo& row) {
    MarkSeen(Game().wikiItemList, row.item, unknown);
    MarkSeen(Game().wikiBookList, row.book, unknown);
    MarkSeen(Game().wikiRuneList, row.rune, unknown);
    UpdateNew(row.parts);
    UpdateNew(row.equip);
}
void UpdateNewRecipe(EquipLabel label) {
    MarkSeen(Game().wikiRecipeEquipList, label);
    SetNewQuest(label);
}
void UpdateNewRecipe(PartsLabel label) { MarkSeen(Game().wikiRecipePartsList, label); }

int Get(ItemLabel label) { return State(Game().wikiItemList, label); }
int Get(PartsLabel label) { return State(Game().wikiPartsList, label); }
int Get(RuneLabel label) { return State(Game().wikiRuneList, label); }
int Get(BookLabel label) { return State(Game().wikiBookList, label); }
int Get(FormationLabel label) { return State(Game().wikiFormationList, label, eDebugType::FormationOpen); }
int Get(EquipLabel label) { return State(Game().wikiEquipList, label); }
int Get(const EquipInfo& piece) { return Get(piece.label); }
int Get(const RecipeInfo& recipe) { return recipe.equip ? GetRecipe(recipe.equip) : GetRecipe(recipe.parts); }
int GetRecipe(EquipLabel label) { return State(Game().wikiRecipeEquipList, label); }
int GetRecipe(PartsLabel label) { return State(Game().wikiRecipePartsList, label); }
bool Get(EnemyLabel label, eBookMons bit) {
    if (!label) return false;
    return DebugSwitch(eDebugType::BookAll) || (At(Game().wikiEnemyList, label) >> static_cast<int>(bit) & 1) != 0;
}
bool IsRead(BookLabel label) { return Get(label) >= studied; }
bool GetQuest(EquipLabel label) { return State(Game().wikiQuestList, label) != unknown; }

bool GetNew(const ItemListInfo& row) {
    if (row.item) return GetNew(row.item);
    if (row.parts) return GetNew(row.parts);
    return row.equip.label ? GetNew(row.equip) : GetNew(row.rune);
}

}  // namespace MBook

namespace {

// Of the rows that count, how many are known.
template <class Label, class Counts, class Known>
float Completion(Counts counts, Known known) {
    int all = 0, found = 0;
    ForEachLabel<Label>([&](Label label) {
        if (!counts(label)) return;
        ++all;
        found += known(label);
    });
    return all == 0 ? 0 : static_cast<float>(found) * 100 / static_cast<float>(all);
}

}  // namespace

// The trophies follow these, so the debug switch that shows everything does not enter them.
float MBook::GetPartsPar() {
    const auto& game = Game();
    return Completion<PartsLabel>([](PartsLabel) { return true; },
                                  [&](PartsLabel label) {
                                      return game.wikiPartsList[label] != unknown ||
                                             game.wikiRecipePartsList[label] != unknown;
                                  });
}
float MBook::GetEquipPar() {
    const auto& game = Game();
    return Completion<EquipLabel>([](EquipLabel label) { return Row(label).BookID != 0; },
                                  [&](EquipLabel label) {
                                      return game.wikiEquipList[label] != unknown ||
                                             game.wikiRecipeEquipList[label] != unknown;
                                  });
}
float MBook::GetRunePar() {
    return Completion<RuneLabel>([](RuneLabel label) { return Row(label).BookID > 0; },
                                 [](RuneLabel label) { return Game().wikiRuneList[label] != unknown; });
}
float MBook::GetEnemyPar() {
    constexpr unsigned bits = 0b1111110;  // those of eBookMons
    int found = 0;
    ForEachLabel<EnemyLabel>(
        [&](EnemyLabel label) { found += std::popcount(static_cast<unsigned>(Game().wikiEnemyList[label]) & bits); });
    return static_cast<float>(found) * 100 / static_cast<float>(6 * (EnemyLabel::Num - 1));
}
