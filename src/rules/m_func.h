#pragma once

#include "state/character.h"
#include "state/inventory.h"
#include "state/options.h"
#include "tables/ComparisonOperationLabel.h"
#include "tables/EventListLabel.h"
#include "tables/FlagLabel.h"
#include "tables/FormationLabel.h"
#include "tables/PartsPointLabel.h"
#include "tables/ScpLabel.h"
#include "tables/language_text.h"

namespace db {
struct Job;
struct ShopRank;
}  // namespace db

// Flags and what depends on them, and rules that several screens share.
namespace MFunc {

// The shop's rank and the difficulty can be read as flags as well; they are not stored as such.
int GetFlagParam(FlagLabel label);
void SetFlagParam(FlagLabel label, int val);
bool IfFlagParam(FlagLabel label, ComparisonOperationLabel operation, int value);
bool IfFlagParam(int FlagParam, ComparisonOperationLabel operation, int value);

// The condition that a table's row carries.
template <class Row>
bool IfFlagParam(const Row& row) {
    return IfFlagParam(row.FlagLabel, row.Operation, row.OperationParam);
}

bool CheckEventOneFlag(EventListLabel label);  // the event's own start conditions hold
ScpLabel CheckEventOne(EventListLabel label);  // its script while they do, else NONE
ScpLabel CheckEvent(EventListLabel label);     // likewise, or the script of its first alternative that can start

// The cell (0 to 8) of a member's number (fID + 1), or -1; and the number in a cell, 0 for none.
int GetFormationMapPos(FormationLabel formation, int party_no);
int GetFormationPartyPos(FormationLabel formation, int map_no);

// The conditions for the shop's next rank; at the top there is none, and none holds.
const db::ShopRank* GetNextRank();
bool LankUpCheck_RankMony();
bool LankUpCheck_HappyPoint();
bool LankUpCheck_ServicesPoint();
bool LankUpCheck_Event();
qLanguageText Get_EventName();  // what that event is called

int GetHealMoney(const CharacterInfo& chara);         // the temple's price for one member
void GetSearchPointParts(PartsPointLabel point);      // draws what a gathering point gives, into searchPartsList
bool CheckFoodChara(EquipLabel label, int have_num);  // somebody could eat
// The face beside a message (type 0) or in a status window (1).
std::string_view GetFaceFileName(const db::Job& job, int gen, int type, bool player_check);

// Recipes, of equipment or of parts: can one be made now, how many times at most, and the making itself. CreateRecipe
// does not check the ingredients.
int GetCreateRecipeMin(EquipLabel label);
int GetCreateRecipeMin(PartsLabel label);
int GetCreateRecipeMin(const RecipeInfo& recipe);
int GetCreateRecipeMax(EquipLabel label);
int GetCreateRecipeMax(PartsLabel label);
int GetCreateRecipeMax(const RecipeInfo& recipe);
void CreateRecipe(EquipLabel label, int num);
void CreateRecipe(PartsLabel label, int num);
void CreateRecipe(const RecipeInfo& recipe, int num);
bool RecipeFilterCheck(const SaveRecipeFilter& filter, EquipLabel label, bool create_only);

// Goods that draw more customers when they are on the shelves together. A side of a pair is one row of equipment
// (type 0) or a category (1).
bool CheckRecipeCombo(int type, int id, EquipLabel piece);
bool CheckTypeAndID(int type, int id);       // some place on the shelves has that side
bool CheckCombo(const RegisterInfo& place);  // this place and another one (or itself) make a pair

}  // namespace MFunc
