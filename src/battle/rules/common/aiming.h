#pragma once

#include "battle/rules/common/terms.h"
#include "battle/rules/range.h"
#include "engine/base/text/log.h"

// How skills and items are aimed. `Action` is a row of either table.
namespace BattleRules {

template <class Action>
TARGET_TYPE AimOf(const Action& action) {
    return static_cast<TARGET_TYPE>(action.Target);
}

template <class Action>
bool IsOnAimedSide(const Action& action, const CharacterInfo& user, const CharacterInfo& target) {
    const bool sameSide = user.characterType == target.characterType;
    switch (AimOf(action)) {
        case TARGET_TYPE::ENEMY:
            return !sameSide;
        case TARGET_TYPE::PLAYER:
            return sameSide;
        case TARGET_TYPE::PLAYER_NOT_MY:
            return sameSide && &user != &target;
        case TARGET_TYPE::PLAYER_ONLY_MY:
            return &user == &target;
        default:
            return true;
    }
}

template <class Action>
TARGET_TYPE AimedGrid(const Action& action, const CharacterInfo& user) {
    if (AimOf(action) < TARGET_TYPE::ENEMY || AimOf(action) >= TARGET_TYPE::NONE) {
        Log::Error("[MBattle] GetTargetType 対象が不正です：{} = {}", action.LabelName(), action.Target);
        return TARGET_TYPE::NONE;
    }
    return (AimOf(action) == TARGET_TYPE::ENEMY) == IsMember(user) ? TARGET_TYPE::ENEMY : TARGET_TYPE::PLAYER;
}

// A cursor needs a valid target on its own cell. Only a cross may also rest beside one.
template <class Action, class IsValid>
bool CursorReaches(const Action& action, const CharacterInfo& user, int x, int y, bool revival, IsValid isValid) {
    const TARGET_TYPE grid = AimedGrid(action, user);
    if (!action.Range) return false;
    const RangeCells cells(action.Range == RangeLabel::RANGE_04 ? action.Range : RangeLabel::RANGE_01, x, y);
    return std::ranges::any_of(cells, [&](GridCell cell) {
        const CharacterInfo* target = MBattle::GetCharaToPosition(cell.x, cell.y, grid, revival);
        return target && isValid(*target);
    });
}

// Fills the battle's target list with the valid members, then the valid standing enemies.
template <class IsValid>
void ListTargets(IsValid isValid) {
    auto& list = CurrentBattle().targetList.charaList;
    list.clear();
    for (CharacterInfo* member : CurrentBattle().playerList)
        if (isValid(*member)) list.push_back(member);
    for (CharacterInfo* enemy : CurrentBattle().enemyList)
        if (IsStanding(*enemy) && isValid(*enemy)) list.push_back(enemy);
}

}  // namespace BattleRules
