#include "town/guild/town_01_state_quest.h"

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "script/scp_controller.h"
#include "tables/EventList.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/confirmation.h"
#include "town/guild/guild_rules.h"

void Town_01_State_Quest::BuildPanels() {
    m_Quests.OpenBoard([this](EventListLabel quest) { OnConfirm(quest); },
                       [this](EventListLabel quest) { RunScript(quest, "QUEST_CANCEL"); });
    questClearEffect->SetActive(false);
    Initialize_TopWindow(SystemStringLabel::BUTTON_MENU_QUEST, SystemStringLabel::ANNOUNCE_GUILD01);
}

Routine Town_01_State_Quest::HidePanels() {
    GlobalParam::I()->questClearEffect = nullptr;
    return m_Quests.list.Close();
}

void Town_01_State_Quest::OnConfirm(EventListLabel quest) {
    switch (Rules::Game().questStateList[quest]) {
        case eQuestState::NEW:
        case eQuestState::NOW:
            if (m_Quests.IsFull()) return;
            Guild::RevealWantedEquipment(quest);
            return Discuss(quest, false);
        case eQuestState::GET:
            return Discuss(quest, true);
        case eQuestState::CLER:
            if (!Guild::IsRewardTooMuch(quest)) return Report(quest);
            PlaySound(Sound::confirm);
            return AskConfirmation(SystemStringLabel::TEXT_DIALOG_CHECK_TREASURE_OVER, Sound::confirm,
                                   {this, [this, quest] { Report(quest); }});
        case eQuestState::NONE:
        case eQuestState::END:
            return;
    }
}

void Town_01_State_Quest::Discuss(EventListLabel quest, bool isAccepted) {
    MFunc::SetFlagParam(FlagLabel::Temp01, isAccepted);  // for the script
    RunScript(quest, "QUEST_INIT");
}

void Town_01_State_Quest::Report(EventListLabel quest) {
    Guild::HandOver(quest);
    GlobalParam::I()->questClearEffect = questClearEffect;
    RunScript(quest, "QUEST_CLEAR");
}

void Town_01_State_Quest::RunScript(EventListLabel quest, std::string_view entry) {
    PlaySound(Sound::confirm);
    HideTopWindow();
    m_Quests.list.Hide();
    Rules::Game().questSelect = quest;
    ScpController& scripts = *ScpController::I();
    if (scripts.SetData(Rules::Row(quest).SCPFile, {this, &Town_01_State_Quest::_ScpEnd}))
        scripts.ChangeSystemLabel(entry);
}

void Town_01_State_Quest::_ScpEnd() {
    questClearEffect->SetActive(false);  // a skipped script may have left it on
    ShowTopWindow();
    m_Quests.list.Refresh();
    m_Quests.list.Show();
}
