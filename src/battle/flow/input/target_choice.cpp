#include "battle/flow/input/target_choice.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_name_window_manager.h"

bool MoveAim(int pos) {
    BattleManager& battle = Battle();
    const auto& targets = battle.targetList.charaList;
    int index = static_cast<int>(targets.size()) - 1;
    while (index >= 0 && targets[index]->battleNo != pos) --index;
    if (index == battle.targetNo && pos % 3 == battle.targetPosX && pos / 3 == battle.targetPosY) return false;
    battle.targetNo = index;
    battle.targetPosX = pos % 3;
    battle.targetPosY = pos / 3;
    return true;
}

void ShowRange(RangeLabel range, GridCell aim) {
    const eCharacterType side = Battle().targetList.charaList.front()->characterType;
    for (const auto [x, y] : RangeCells(range, aim.x, aim.y)) Battle().SetCursorPanel(side, x, y, PanelColor::Blue);
}

void ShowAim(RangeLabel range, bool offersDetails) {
    BattleManager& battle = Battle();
    const auto& targets = battle.targetList.charaList;
    ShowRange(range, {battle.targetPosX, battle.targetPosY});
    battle.SetCursorTarget(targets.front()->characterType, battle.targetPosX, battle.targetPosY, true);

    BattleNameWindowManager& window = *BattleNameWindowManager::I();
    if (battle.targetNo < 0) return window.uiAnimation.StartAnimation(eUIAnimationPlayType::END);
    window.uiAnimation.StartAnimation(eUIAnimationPlayType::START);
    window.SetParam(*targets[battle.targetNo], offersDetails);
    window.SetCursorEnable(targets.size() > 1);
}
