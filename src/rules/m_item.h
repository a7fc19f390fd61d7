#pragma once

#include <span>

#include "state/character.h"
#include "state/inventory.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/all_tables.h"

enum class eCharacterAnimationType { wait, bow, spear, sword, attack, damage, win, skill, shield, down, magic, Max };

// The bag, what is worn, and what equipment is worth.
namespace MItem {

inline const EquipInfo m_NoneEquip;  // returned where there is no such stack

// What is owned of a thing. Equipment: the stack without runes of that label, or the stack of that kind. Valid until
// the bag changes.
const ItemInfo& GetInfo(ItemLabel label);
const PartsInfo& GetInfo(PartsLabel label);
const RuneInfo& GetInfo(RuneLabel label);
const EquipInfo& GetInfo(EquipLabel label);
const EquipInfo& GetInfo(const EquipInfo& piece);

// An upgrade of the shop or the bag is three items in a row. Returns the highest one that is owned, or NONE.
ItemLabel GetBestUpgrade(ItemLabel first);

int GetItemHaveMax(ITEM_TYPE type);
int GetRegisterMax();     // usable places on the shop's shelves
int GetRegisterNumMax();  // pieces in one of them
int GetSearchMax();       // searches of one gathering point with the best tool

// Gives money, or takes it with a negative amount. The purse stays between 0 and MONY_MAX.
void AddMoney(long long amount);

// Whether adding this many would exceed the cap. AddItem discards the excess.
bool OverCheck(ItemLabel label, int count);
bool OverCheck(PartsLabel label, int count);
bool OverCheck(RuneLabel label, int count);
bool OverCheck(EquipLabel label, int count);

// Gives, or with a negative number takes away, and returns how many there are now (0 for what is not counted). A gain
// marks the encyclopedia, teaches the recipe and moves the trophies. Equipment has the runes of `piece`, else none.
int AddItem(ITEM_TYPE type, int id, int num, const EquipInfo* piece = nullptr);

int GetEquipNum(const EquipInfo& piece);   // worn by the party, of exactly that kind
int SubEquipHave(const EquipInfo& piece);  // owned and not worn
int GetMagicEqipNum();                     // stacks with runes
int GetTransferEqipNum();                  // stacks without

bool CheckEquipType(const CharacterInfo& chara, EquipLabel label);  // may wear it
void CheckEquipToRelease(CharacterInfo& chara);                     // takes off what the member may no longer wear
// Two-handed weapons and what the left hand holds push each other out.
void EquipItem(CharacterInfo& chara, EquipParts slot, const EquipInfo& piece);
SystemStringLabel GetEquipTypeString(EquipLabel label);
eCharacterAnimationType GetEquipAnimationType(EquipCategoryLabel category);  // of an attack
EquipParts GetEquipPlotType(EquipCategoryLabel category);                    // Max: worn nowhere

bool IsMagicEquip(const EquipInfo& piece);
int GetMagicNum(const EquipInfo& piece);  // runes and fixed abilities, without the unique one
int GetMagicNum(EquipLabel label);

// At so many percent of the list price. A higher price lowers the demand in proportion.
int GetEquipPrice(const EquipInfo& piece, int price_per);
int GetEquipDemand(const EquipInfo& piece, int price_per);
int GetEquipDemandSpriteNo(const EquipInfo& piece, int price_per);  // frame of the arrow

// Mastery grows with battles and with crafting, for each row of equipment.
int GetProficiencyNo(EquipLabel label);  // 1 once mastered, else 0: the index of prices and statistics
void AddProficiency(EquipLabel label, int type, int num, int addPar);  // type 0: so many crafted, 1: battles; percent
float GetProficiencyPar(EquipLabel label);                             // percent
float GetProficiencyCraftPar(EquipLabel label, int craft_num);         // after crafting so many more
bool GetProficiencyNewGet(EquipLabel label);                           // mastered, and the player does not know yet
void SetProficiencyNewGet(EquipLabel label);                           // now the player knows
int GetProficiencyNewType(EquipLabel label);  // what it unlocks: 1 recipes, 2 a skill, 0 nothing; -1 for no piece
void GetProficiencySkill(EquipLabel label);   // unlocks that skill for the party

}  // namespace MItem
