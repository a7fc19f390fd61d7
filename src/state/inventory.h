#pragma once

#include "tables/BookLabel.h"
#include "tables/EquipLabel.h"
#include "tables/EventListLabel.h"
#include "tables/ItemLabel.h"
#include "tables/PartsLabel.h"
#include "tables/RuneLabel.h"

// The bag and the lists of progress. Saved records are written with their field names as keys, in this order.

// The kind of a gained or counted thing.
enum class ITEM_TYPE { ITEM, EQUIP, PARTS, RUNE, BOOK, RECIPE_EQUIP, RECIPE_PARTS, FORMATION, MAX };

// How many of one thing the party owns. The label never changes: it is the entry's place in its array.
template <class Label>
struct OwnedCount {
    Label label = Label::NONE;
    int have = 0;

    void Fields(auto& f) {
        f("label", label);
        f("have", have);
    }
};
using ItemInfo = OwnedCount<ItemLabel>;
using PartsInfo = OwnedCount<PartsLabel>;
using RuneInfo = OwnedCount<RuneLabel>;
using BookInfo = OwnedCount<BookLabel>;

// A stack of equal pieces in the bag, or a worn piece, which is a copy: its count means nothing.
struct EquipInfo {
    EquipLabel label = EquipLabel::NONE;
    int have = 0;
    RuneLabel magic1 = RuneLabel::NONE;
    RuneLabel magic2 = RuneLabel::NONE;

    // The same kind of piece, however many there are.
    bool Equals(const EquipInfo& other) const {
        return label == other.label && magic1 == other.magic1 && magic2 == other.magic2;
    }

    void Fields(auto& f) {
        f("label", label);
        f("have", have);
        f("magic1", magic1);
        f("magic2", magic2);
    }
};

// One place on the shop's shelves.
struct RegisterInfo {
    EquipInfo equipInfo;
    int registNum = 0;        // pieces on offer
    int pricePer = 100;       // percent, on price and demand
    int buyRandParam = 0;     // weight in the day's draw of customers; -1 for an empty or sold-out place
    int orderNum = 0;         // sold in the running business day
    int orderCountUpNum = 0;  // the same, counted up while the day is shown
    int recipeNum = 0;        // owned kinds of pieces that could be put here now

    void Fields(auto& f) {
        f("equipInfo", equipInfo);
        f("registNum", registNum);
        f("pricePer", pricePer);
        f("buyRandParam", buyRandParam);
        f("orderNum", orderNum);
        f("orderCountUpNum", orderCountUpNum);
        f("recipeNum", recipeNum);
    }
};

// Mastery of one row of equipment.
struct ProficiencyInfo {
    EquipLabel label = EquipLabel::NONE;
    int param = 0;       // points
    bool boost = false;  // the player was told of the mastery

    void Fields(auto& f) {
        f("label", label);
        f("param", param);
        f("boost", boost);
    }
};

// A line of the notice that a mastery was reached.
struct ProficiencyViewInfo {
    EquipLabel equip = EquipLabel::NONE;
    int proficienvyType = 0;  // 0 mastery only, 1 and 2 so many recipes unlocked, 3 a skill unlocked
};

// A recipe, of a piece of equipment or of parts: the other label is NONE.
struct RecipeInfo {
    EquipLabel equip = EquipLabel::NONE;
    PartsLabel parts = PartsLabel::NONE;
    bool recipe = false;  // in the list of reverse crafting: an ingredient of a known recipe

    void Fields(auto& f) {
        f("equip", equip);
        f("parts", parts);
        f("recipe", recipe);
    }
};

// A row of the bag's lists: exactly one of them is set.
struct ItemListInfo {
    ItemLabel item = ItemLabel::NONE;
    EquipInfo equip;
    PartsLabel parts = PartsLabel::NONE;
    RuneLabel rune = RuneLabel::NONE;
};

// A row of the list of what an enemy may drop: exactly one of them is set.
struct EnemyDropInfo {
    ItemLabel item = ItemLabel::NONE;
    PartsLabel parts = PartsLabel::NONE;
    RuneLabel rune = RuneLabel::NONE;
};

struct DropItemInfo {
    ITEM_TYPE type = ITEM_TYPE::ITEM;
    int label_id = 0;  // row in the table of that kind
    int num = 0;
};

enum class eQuestState { NONE, NEW, NOW, GET, CLER, END };

// A row of the quest list, as of the time when the list was built.
struct QuestInfo {
    EventListLabel label = EventListLabel::NONE;
    eQuestState state = eQuestState::NONE;  // NEW is shown as NOW
    int event_type = 0;
    bool clear_check = false;  // its conditions are met
    int quest_no = 0;
};
