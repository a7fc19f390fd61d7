#include "battle/flow/input/battle_menu.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_name_window_manager.h"
#include "battle/flow/input/commands.h"
#include "battle/flow/input/target_choice.h"
#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"

using enum eUIAnimationPlayType;

Routine BattleMenu::Open() {
    HideControls();
    Battle().MarkActor();
    const Callback<> back(this, &BattleMenu::OnBack);
    uiBackButton->SkipAnimation(END);
    uiBackButton->SetCallback(back);
    scrollParam.selectNo = -1;
    Build();
    List().StartAnimationWait();
    co_await NextFrame();

    ShowList();
    Clips::Show(uiBackButton);
    co_await List().AnimationWait();
    co_await Clips::Still(uiBackButton);
    co_await WaitUntil{[] { return !AreMemberControlsMoving(); }};
    GameSystem::I()->SetEscapeCallback(back);
}

Routine BattleMenu::Close() {
    List().EndAnimation();
    Clips::Hide(uiBackButton);
    co_await List().EndAnimationWait(true);
    co_await Clips::Still(uiBackButton);
}

void BattleMenu::SetUpList(int rows, int infoSlots, SystemStringLabel title, Callback<int> onTab) {
    const RowTap onTap(this, [this](int index, bool) { OnRowTap(index); });
    const auto bind = [this, onTap](int index, Object& row) {
        BindRow(*row.GetComponent<UIScrollListChild_Base>(), index, onTap);
    };
    List().Initialize(rows, infoSlots, scrollParam, title, {this, bind}, std::move(onTab));
}

void BattleMenu::ShowList() { List().StartAnimation(scrollParam.selectNo < 0 ? -1 : 0); }

void BattleMenu::OnBack() {
    PlaySound(Sound::cancel);
    ReturnToCommands();
}

void BattleMenu::ReturnToCommands() {
    GameSystem::I()->SetEscapeCallback(nullptr);
    Battle().ChangeState(BattleState::PLAYER);
}

void Battle_State_PlayerAI::Build() {
    scrollParam.selectNo = static_cast<int>(GlobalParam::I()->battleAiType);
    SetUpList(static_cast<int>(eAIType::MAX), 0, SystemStringLabel::LABEL_LIST_AI_SETTING);
}

void Battle_State_PlayerAI::BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) {
    row.UpdateParam(static_cast<eAIType>(index), index, scrollParam.selectNo, index == scrollParam.selectNo, onTap);
}

void Battle_State_PlayerAI::OnRowTap(int index) {
    if (index == scrollParam.selectNo) return;
    PlaySound(Sound::confirm);
    scrollParam.selectNo = index;
    GlobalParam::I()->battleAiType = static_cast<eAIType>(index);
    BattleSubCommandButtonManager::I()->ShowTactics(GlobalParam::I()->battleAiType);
    List().UpdateCall();
}

void BattleTargetMenu::SetUpTargetChoice() {
    m_IsAiming = false;
    uiOkButton->SkipAnimation(END);
    uiOkButton->SetCallback({this, &BattleTargetMenu::OnOk});
    Battle().setBlueCursorPosCallback = {this, &BattleTargetMenu::OnBlueCursorPos};
}

Routine BattleTargetMenu::Close() {
    m_IsAiming = false;
    Battle().setBlueCursorPosCallback = nullptr;
    Clips::Hide(uiOkButton);
    co_await BattleMenu::Close();
}

void BattleTargetMenu::SelectFirstRow() {
    scrollParam.selectNo = -1;
    if (List().GetListMax() > 0) Select(0);
}

void BattleTargetMenu::Select(int index) {
    scrollParam.selectNo = index;
    ShowDetails();
    List().UpdateCall();
}

void BattleTargetMenu::OnRowTap(int index) {
    if (index == scrollParam.selectNo) return Choose();
    PlaySound(Sound::confirm);
    Select(index);
}

void BattleTargetMenu::BeginTargetChoice(int firstTarget) {
    BattleManager& battle = Battle();
    const auto& targets = battle.targetList.charaList;
    PlaySound(Sound::confirm);
    m_IsAiming = true;
    List().EndAnimation();
    Clips::Show(uiOkButton);
    uiOkButton->SetInterractable(!targets.empty(), GlobalDefine::FCOLOR_WHITE());
    battle.targetNo = -1;
    if (!targets.empty()) MoveAim(targets[firstTarget]->battleNo);
    ShowTarget();
}

void BattleTargetMenu::ShowTarget() {
    Battle().MarkActor();
    for (int pos = 0; pos < 9; ++pos) MarkCell(pos % 3, pos / 3);
    if (!Battle().targetList.charaList.empty()) ShowAim(Range(), false);
}

void BattleTargetMenu::ShowMarker(TARGET_TYPE side, int x, int y) {
    Battle().SetCursorTarget(side == TARGET_TYPE::ENEMY ? eCharacterType::Enemy : eCharacterType::Player, x, y, false);
}

void BattleTargetMenu::OnBlueCursorPos(int pos) {
    if (!m_IsAiming || Battle().targetList.charaList.empty()) return;
    if (!MoveAim(pos)) return OnOk();
    PlaySound(Sound::confirm);
    ShowTarget();
}

void BattleTargetMenu::OnOk() {
    if (m_IsAiming && !Battle().targetList.charaList.empty()) Confirm(Battle().targetPosX, Battle().targetPosY);
}

void BattleTargetMenu::Confirm(int x, int y) {
    PlaySound(Sound::confirm);
    Clips::Hide(BattleNameWindowManager::I()->uiAnimation);
    CompleteCommand(WriteCommand(x, y));
    Battle().DelAllCursorPanel();
    ForgetAim();
    ReturnToCommands();
}

void BattleTargetMenu::OnBack() {
    if (!m_IsAiming) return BattleMenu::OnBack();
    PlaySound(Sound::cancel);
    m_IsAiming = false;
    ShowList();
    Clips::Hide(BattleNameWindowManager::I()->uiAnimation, uiOkButton);
}
