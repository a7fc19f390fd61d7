#pragma once

#include "state/character.h"
#include "state/inventory.h"
#include "tables/CookLabel.h"

// Rows of lists that screens and decisions build, sort and throw away.

// Of a dungeon's materials or monsters: one of them is set.
struct DungeonDialogInfo {
    explicit DungeonDialogInfo(EnemyLabel label) : enemy(label) {}
    explicit DungeonDialogInfo(PartsLabel label) : parts(label) {}

    EnemyLabel enemy = EnemyLabel::NONE;
    PartsLabel parts = PartsLabel::NONE;
};

// What a skipped search brings.
struct DungeonSkipInfo {
    PartsLabel parts = PartsLabel::NONE;
    int num = 0;
};

// Of the shop: exactly one of them is set.
struct ShopInfo {
    explicit ShopInfo(ItemLabel label) : item(label) {}
    explicit ShopInfo(PartsLabel label) : parts(label) {}
    explicit ShopInfo(BookLabel label) : book(label) {}
    explicit ShopInfo(RuneLabel label) : rune(label) {}
    explicit ShopInfo(const EquipInfo& piece) : equip(piece) {}

    ItemLabel item = ItemLabel::NONE;
    PartsLabel parts = PartsLabel::NONE;
    BookLabel book = BookLabel::NONE;
    RuneLabel rune = RuneLabel::NONE;
    EquipInfo equip;
};

// Of the workshop: a stack of the bag, or a worn piece with its wearer.
struct EquipUpgradeInfo {
    EquipInfo equip;
    CharacterInfo* chara = nullptr;  // the wearer
    int equipSlot = 0;               // EquipParts
};

// An option that a combatant's decision weighs: a skill (NONE: the normal attack) on a cell.
struct AITargetInfo {
    // With a weight, so that it can be drawn.
    AITargetInfo(SkillLabel skill, int x, int y, int weight)
        : label(skill), Position{x, y}, Par(weight < 1 ? 1 : weight) {}
    // With scores, by which options are ranked.
    AITargetInfo(SkillLabel skill, int x, int y, int score1, int score2, float score3, int cost)
        : label(skill), Position{x, y}, Score1(score1), Score2(score2), Score3(score3), Cost(cost) {}

    SkillLabel label;
    std::array<int, 2> Position;
    int Par = 0;
    int Score1 = 0, Score2 = 0;
    float Score3 = 0;
    int Cost = 0;  // MP
};
