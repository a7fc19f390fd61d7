#include "battle/flow/ending/battle_state_lose.h"

#include <tuple>

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/input/commands.h"
#include "battle/rules/battle_view.h"
#include "battle/rules/m_battle.h"
#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/publisher/vorna_billing.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/storage/preferences.h"
#include "saving/m_save_load.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/standard_dialogs.h"

using Text = SystemStringLabel;

namespace {

constexpr int price = GlobalDefine::BATTLE_GAME_OVER_JEWEL;

void Revive(CharacterInfo& member) {
    member.StateClearAll();
    member.guard = member.deadFlag = false;
    MCharaParam::FillPoints(member);
    MBattle::CharaAnimation(member, eCharacterAnimationType::wait);
    Battle().view.DeactivateStatusWindow(member);
    MBattle::UpdateHpMp(&member);
}

// The enemies stay as they are, and a new round begins in which both sides act.
void ContinueForJewels() {
    BattleManager& battle = Battle();
    Vorna_Billing::I()->UsePoint(price);
    Vorna_Billing::I()->Refresh();
    for (CharacterInfo* member : battle.playerList) Revive(*member);

    if (battle.allAtkFlag) battle.AllAtk(false);
    if (battle.autoAtkFlag) battle.AutoAtk(false);
    World::Current().clock.timeScale = GlobalDefine::BATTLE_TIME_SCALE;
    BattleMainCommandButtonManager::I()->StartAnimation(eUIAnimationPlayType::START);
    BattleSubCommandButtonManager::I()->StartAnimation(eUIAnimationPlayType::START);
    battle.firstAttackType = eCharacterType::Max;
    battle.PlayBGM();
    SceneChangeManager::I()->StartFadeIn();
    battle.ChangeState(BattleState::TURN);
}

// Loading resets what describes the encounter and the map around it, so those fields are carried across.
bool LoadSnapshot() {
    GlobalParam& game = *GlobalParam::I();
    auto encounter = std::tie(game.enemyUnitLabel, game.endEventLabel, game.enemyUnitBGName, game.enemyEncountTime,
                              game.playerPosition, game.playerRotation, game.activeEvent, game.activeForcusEvent,
                              game.fieldRingButton);
    const auto kept = std::apply([](const auto&... field) { return std::make_tuple(field...); }, encounter);
    if (!Battle().HasSnapshot() || !MSaveLoad::Load(GlobalDefine::SAVE_BATTLE_SLOT)) return false;
    if (!Preferences::Current().Flush()) Log::Warning("The preferences could not be written");
    encounter = kept;
    return true;
}

}  // namespace

void BattleGameOverDialog::Init(Callback<int> callback) {
    m_Callback = std::move(callback);
    hideObject->SetActive(true);
    GlobalDefine::LabelSetText(titleText1, Text::TEXT_DIALOG_GAMEOVER);
    const auto offer = [this](UIButton& button, Text caption, void (BattleGameOverDialog::*onTap)()) {
        button.SetText(caption);
        button.SetCallback(Callback<>(this, onTap));
    };
    offer(*button1, Text::BUTTON_JEWEL_RETRY, &BattleGameOverDialog::OnJewel);
    offer(*button2, Text::BUTTON_RETRY, &BattleGameOverDialog::OnRestart);
    offer(*button3, Text::BUTTON_GO_TITLE, &BattleGameOverDialog::OnTitle);

    const int jewels = GlobalParam::I()->jewel;
    GlobalDefine::LabelSetText(jewelLabel, Text::TEXT_JEWEL);
    jewelIcon->sprite = GlobalParam::I()->GetSystemAtlas01(GlobalDefine::JUWEL_ICON);
    jewelText->SetNumber(jewels);
    jewelText->color = jewels < price ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
    button1->SetInterractable(jewels >= price, GlobalDefine::FCOLOR_DEFAULT());
}

void BattleGameOverDialog::Report(Choice choice) {
    PlaySound(Sound::confirm);
    hideObject->SetActive(false);
    m_Callback(choice);
}

Routine Battle_State_Lose::Open() {
    Battle().DelAllCursorPanel();
    Battle().ShowNotice(Text::TEXT_FUNC_GAMEOVER);
    HideControls();
    SoundManager::I()->StopBGM(0);
    if (!GlobalParam::I()->arenaLeague) SoundManager::I()->PlayJingle(SELabel::JIN_006, -1, 1);
    co_return;
}

Routine Battle_State_Lose::Run() {
    co_await WaitSeconds{1};
    co_await Battle().DialogCloses();
    Battle().RestoreTimeScale();
    if (GlobalParam::I()->arenaLeague) co_return MMenu::EndBattle();

    co_await AskHowToGoOn();
    SoundManager::I()->StopSE(SELabel::JIN_006);
    if (m_Select == BattleGameOverDialog::Title) co_return GameSystem::I()->GoTitle();
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();
    if (m_Select == BattleGameOverDialog::Jewel) co_return ContinueForJewels();
    co_await Restart();
}

// Ends once a choice has been confirmed.
Routine Battle_State_Lose::AskHowToGoOn() {
    static constexpr Text questions[]{Text::TEXT_DIALOG_GAMEOVER_JEWEL_RETRY, Text::TEXT_DIALOG_GAMEOVER_RETRY,
                                      Text::TEXT_DIALOG_GAMEOVER_GO_TITLE};
    do {
        m_Select = -1;
        BattleGameOverDialog::I()->Init({this, [this](int choice) { m_Select = choice; }});
        co_await WaitUntil{[this] { return m_Select >= 0; }};
        co_await Battle().DialogCloses();
        AskYesNo(questions[m_Select], {this, [this](int answer) {
                                           PlaySound(answer == 1 ? Sound::confirm : Sound::cancel);
                                           if (answer != 1) m_Select = -1;
                                       }});
        co_await Battle().DialogCloses();
    } while (m_Select < 0);
}

Routine Battle_State_Lose::Restart() {
    if (LoadSnapshot()) {
        GlobalParam::I()->StartRoutine(GlobalParam::I()->ReloadBattleScene());
        co_return;
    }
    SceneChangeManager::I()->StartFadeIn();
    co_await SceneChangeManager::FadeEnd();
    ShowNotice("戦闘開始時のデータを読み込めませんでした。\nタイトルに戻ります。",
               "The start of this battle could not be loaded.\nReturning to the title.",
               {this, [] { GameSystem::I()->GoTitle(); }});
}
