#include "battle/flow/ending/battle_state_result.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/ending/reward_panels.h"
#include "battle/flow/ending/rewards.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "battle/flow/input/commands.h"
#include "battle/flow/view/battle_character_controller.h"
#include "battle/rules/m_battle.h"
#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/publisher/vorna_billing.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/m_trophy.h"
#include "rules/party.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"
#include "tables/BGMLabel.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/mastery_dialog.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

namespace {

constexpr SELabel victoryJingle = SELabel::JIN_005, escapeJingle = SELabel::SE_SYSTEM_013;
constexpr SELabel levelUpSound = SELabel::JIN_003, masterySound = SELabel::JIN_002;
constexpr double victoryTime = 2.1, escapeTime = 1.2, panelPause = 0.5;  // seconds
constexpr int countUpFrames = 90;

double Now() { return World::Current().clock.UnscaledTime(); }

void Celebrate() {
    for (CharacterInfo* member : Battle().playerList)
        if (member->saveParam.hpNow > 0) MBattle::CharaAnimation(*member, eCharacterAnimationType::win);
    if (const ArenaLeagueLabel league = GlobalParam::I()->arenaLeague) Rewards::GrantArenaPoints(league);
}

// The fallen are taken along.
void RunAway() {
    for (const CharacterInfo* member : Battle().playerList) {
        if (!FigureOf(*member).battleCharacterController) continue;
        Battle().DelHpGauge(*member);
        FigureOf(*member).battleCharacterController->RunAway();
    }
}

}  // namespace

void Battle_State_Result::OnAwake() {
    BattleStateBase::OnAwake();
    tapWait->SkipAnimation(END);
    victoryBanner->SkipAnimation(END);
    jewelGetWindow->Hide();
}

Routine Battle_State_Result::Open() {
    BattleManager& battle = Battle();
    const bool escaped = battle.resultEscape;
    for (CharacterInfo* member : battle.playerList) {
        member->battleActiveSkillList.clear();
        HideBalloon(*member);
    }
    battle.DelAllCursorPanel();
    BattleSubCommandButtonManager::I()->StartAnimation(END);

    battle.ShowNotice(escaped ? Text::TEXT_FUNC_ESCAPE_OK : Text::TEXT_FUNC_WIN);
    MTrophy::AddParam(escaped ? TrophyTableLabel::TROPHY_TABLE_M7ADV_02 : TrophyTableLabel::TROPHY_TABLE_M7ADV_01, 1);
    escaped ? RunAway() : Celebrate();
    SoundManager::I()->StopBGM(0);
    SoundManager::I()->PlayJingle(escaped ? escapeJingle : victoryJingle, BGMLabel::BGM_RESULT, 1);
    m_EarliestEnd = Now() + (escaped ? escapeTime : victoryTime);
    co_return;
}

Routine Battle_State_Result::Run() {
    BattleManager& battle = Battle();
    if (!battle.resultEscape) Clips::Show(victoryBanner);
    co_await WaitSeconds{1};
    if (!battle.resultEscape) {
        co_await AskForTap();
        Clips::Hide(victoryBanner);
        CountVictory();
    }
    Clips::Hide(BattleStatusWindowManager::I()->uiAnimation);
    if (!battle.dropItemList.empty()) co_await ShowDrops();
    co_await ShowExperience();

    for (CharacterInfo* member : battle.playerList) {
        member->battleNo = -1;
        if (member->saveParam.hpNow > 0) member->StateClearAll();
    }
    if (battle.enemyDeaded) co_await ShowMastery();
    if (Rules::HasOpenedSubJob(battle.playerList)) co_await Tell(Text::TEXT_DIALOG_CHECK_SUBJOB);
    if (Rules::HasOpenedPassiveSlot(battle.playerList)) co_await Tell(Text::TEXT_DIALOG_CHECK_PASSIVOPEN);
    co_await Leave();
}

void Battle_State_Result::OnTap() {
    if (!std::exchange(m_ResultTapWait, false)) return;
    PlaySound(Sound::confirm);
    Clips::Hide(tapWait);
}

Routine Battle_State_Result::AskForTap() {
    Clips::Show(tapWait);
    co_await AwaitTap();
}

Routine Battle_State_Result::AwaitTap() {
    m_ResultTapWait = true;
    co_await WaitUntil{[this] { return !m_ResultTapWait; }};
}

// The count is kept with the options, so it runs across all saved games.
void Battle_State_Result::CountVictory() {
    int& victories = GlobalStaticParam::OptionData().jewelBattleCount;
    if (++victories >= GlobalDefine::JEWEL_BATTLE_MAX) {
        victories = 0;
        jewelGetWindow->ShowJewels(GlobalDefine::JEWEL_BATTLE_GET);
        Vorna_Billing::I()->AppendPoint(GlobalDefine::JEWEL_BATTLE_GET);
        Vorna_Billing::I()->Refresh();
    }
    MSaveLoad::SystemSave();
}

Routine Battle_State_Result::ShowDrops() {
    BattleDropItemInfoManager& panel = *BattleDropItemInfoManager::I();
    panel.StartAnimation();
    co_await WaitUntil{[&panel] { return !panel.isMove(); }};
    co_await AwaitTap();
    co_await panel.EndAnimation();
    co_await WaitSeconds{panelPause};
    Rewards::GrantDrops(Battle().dropItemList);
}

Routine Battle_State_Result::ShowExperience() {
    BattleDropExpinfoManager& panel = *BattleDropExpinfoManager::I();
    const auto& party = Battle().playerList;
    const std::vector<int> shares =
        Rewards::ShareExperience(party, Battle().dropExp, GlobalParam::I()->mapMode == MAP_MODE::HARD);
    for (int id = 0; id < std::ssize(party); ++id) {
        party[id]->backLv = party[id]->saveParam.lv;
        panel.SetParam(id, *party[id], shares[id]);
    }
    co_await panel.StartAnimation();
    co_await WaitSeconds{panelPause};

    m_ResultTapWait = true;
    std::vector<int> left = shares;
    do co_await NextFrame();
    while (CountUp(left, shares));
    co_await AskForTap();
}

// Adds one frame's experience, or after a tap all that is left, in equal portions because AddExp takes only so much at
// once. Returns false when there was none.
bool Battle_State_Result::CountUp(std::vector<int>& left, const std::vector<int>& shares) const {
    bool hasAdded = false;
    for (int id = 0; id < std::ssize(left); ++id) {
        if (left[id] <= 0) continue;
        CharacterInfo& member = *Battle().playerList[id];
        bool hasRisen = false;
        do {
            const int portion = std::clamp(shares[id] / countUpFrames, 1, left[id]);
            left[id] -= portion;
            hasRisen |= MCharaParam::AddExp(member, portion);
        } while (!m_ResultTapWait && left[id] > 0);
        hasAdded = true;
        if (hasRisen) {
            if (Battle().ClaimSound(levelUpSound)) PlaySound(levelUpSound);
            BattleDropExpinfoManager::I()->StartLvUpEffect(id);
        }
        BattleDropExpinfoManager::I()->SetParam(id, member, -1);
    }
    return hasAdded;
}

Routine Battle_State_Result::ShowMastery() {
    const std::vector<ProficiencyViewInfo> notices = Rewards::PractiseEquipment(Battle().playerList);
    for (const ProficiencyViewInfo& notice : notices) {
        co_await Battle().DialogCloses();
        ::ShowMastery(notice.equip, -1);
        AnnounceMastery(notice);
        PlaySound(masterySound);
        co_await OpenDialog();
        MItem::SetProficiencyNewGet(notice.equip);
    }
}

Routine Battle_State_Result::Tell(SystemStringLabel text) {
    co_await Battle().DialogCloses();
    DialogMessageManager::I()->buttonArea->Initialize(eDialogMessageButtonType::TAP);
    DialogMessageManager::I()->textMiddle->SetParam(text);
    co_await OpenDialog();
}

Routine Battle_State_Result::OpenDialog() {
    const auto onTap = [] {
        PlaySound(Sound::confirm);
        DialogMessageManager::I()->EndDialog();
    };
    DialogMessageManager::I()->StartDialog(Text::LABEL_DIALOG_CHECK_TITLE, {this, onTap}, false);
    co_await Battle().DialogCloses();
}

Routine Battle_State_Result::Leave() {
    co_await Battle().DialogCloses();
    Battle().StartRoutine(BattleDropExpinfoManager::I()->EndAnimation());
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();
    co_await WaitUntil{[this] { return Now() >= m_EarliestEnd; }};

    Battle().RestoreTimeScale();
    Rewards::RecordGrowth();
    MMenu::EndBattle();
}
