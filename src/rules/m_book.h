#pragma once

#include "rules/list_rows.h"
#include "tables/FormationLabel.h"

// What the player has come to know. A thing is unknown (0), new (1) until a list has shown it, then seen (2); a book
// that was read is 3. Nothing is ever forgotten.
namespace MBook {

enum class eBookMons { ENCNT = 1, DEAD, DROP1, DROP2, DROP3, STIL };  // bits of a monster's entry

// Unknown things become new.
void SetNew(ItemLabel label);
void SetNew(PartsLabel label);
void SetNew(RuneLabel label);
void SetNew(BookLabel label);
void SetNew(FormationLabel label);
void SetNew(EquipLabel label);
void SetNew(const EquipInfo& piece);
void SetNew(const RecipeInfo& recipe);
void SetNewRecipe(EquipLabel label);
void SetNewRecipe(PartsLabel label);
void SetNewQuest(EquipLabel label);  // the player has seen its name, so the equipment tree shows it
void SetRead(BookLabel label);
void Set(EnemyLabel label, eBookMons bit);

// New things become seen. Appearing in a list of equipment, parts or the shop is enough to make a thing known.
void UpdateNew(ItemLabel label);
void UpdateNew(PartsLabel label);
void UpdateNew(RuneLabel label);
void UpdateNew(BookLabel label);
void UpdateNew(FormationLabel label);
void UpdateNew(EquipLabel label);
void UpdateNew(const EquipInfo& piece);
void UpdateNew(const RecipeInfo& recipe);
void UpdateNew(const ItemListInfo& row);
void UpdateNew(const ShopInfo& row);
void UpdateNewRecipe(EquipLabel label);
void UpdateNewRecipe(PartsLabel label);

int Get(ItemLabel label);
int Get(PartsLabel label);
int Get(RuneLabel label);
int Get(BookLabel label);
int Get(FormationLabel label);
int Get(EquipLabel label);
int Get(const EquipInfo& piece);
int Get(const RecipeInfo& recipe);
int GetRecipe(EquipLabel label);
int GetRecipe(PartsLabel label);
bool Get(EnemyLabel label, eBookMons bit);
bool GetQuest(EquipLabel label);

// Is it to be marked as new?
template <class Thing>
bool GetNew(const Thing& thing) {
    return Get(thing) == 1;
}
bool GetNew(const ItemListInfo& row);
template <class Label>
bool GetNewRecipe(Label label) {
    return GetRecipe(label) == 1;
}

// The shop marks everything that it has not shown yet, known or not.
template <class Thing>
bool IsSeen(const Thing& thing) {
    return Get(thing) >= 2;
}
bool IsRead(BookLabel label);

// How complete the book is, in percent.
float GetPartsPar();
float GetEquipPar();
float GetRunePar();
float GetEnemyPar();

}  // namespace MBook
