#include "creation/chara_create_state_chara_list.h"

#include <algorithm>
#include <span>

#include "core/audio/play_sound.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"

using Rules::Game;

CharaCreatePage::Frame CharaCreate_State_CharaList::BuildPanels() {
    Clips::Prepare(windows, nextButton, randomButton);
    nextButton->SetText(SystemStringLabel::BUTTON_DUNGEON_OK);
    nextButton->SetCallback({this, &CharaCreate_State_CharaList::OnNext});
    randomButton->SetText(SystemStringLabel::BUTTON_RANDOM);
    randomButton->SetCallback({this, &CharaCreate_State_CharaList::OnRandom});
    ShowParty();
    Mark(Manager().selectChara, true);
    return {.guide = SystemStringLabel::ANNOUNCE_CHARACREATE05, .hasBack = false, .fadesIn = true};
}

Routine CharaCreate_State_CharaList::ShowPanels() {
    Clips::Show(nextButton, randomButton);
    co_await Clips::ShowInTurn(windows, 2);
    co_await Clips::Still(windows, nextButton, randomButton);
}

Routine CharaCreate_State_CharaList::HidePanels() {
    Clips::Hide(windows, nextButton, randomButton);
    co_await Clips::Still(windows, nextButton, randomButton);
}

void CharaCreate_State_CharaList::ShowParty() {
    const auto& party = Game().playerInfo;
    for (int id = 0; id < std::ssize(windows); ++id)
        At(windows, id)->SetParamCharaCreate(At(party, id), {this, &CharaCreate_State_CharaList::OnCharaSelect}, id);
    const auto hasJob = [](const CharacterInfo& member) { return member.saveParam.mainJob != JobLabel::NONE; };
    nextButton->SetInterractable(std::ranges::all_of(party, hasJob), GlobalDefine::FCOLOR_DEFAULT());
}

void CharaCreate_State_CharaList::Mark(int card, bool selected) {
    if (card >= 0) At(windows, card)->SetSelectImage(At(Game().playerInfo, card), selected);
}

void CharaCreate_State_CharaList::OnCharaSelect(int select_id) {
    int& selected = Manager().selectChara;
    if (select_id != selected) {
        Mark(std::exchange(selected, select_id), false);
        Mark(selected, true);
        PlaySound(Sound::confirm);
    } else if (selected != 0) {
        Manager().BeginCompanion();
        GoOn(eCharaCreateState::CHARA);
    }
}

void CharaCreate_State_CharaList::OnNext() {
    PlaySound(Sound::confirm);
    for (CharacterInfo& companion : std::span(Game().playerInfo).subspan(1)) MCharaParam::SetInitEquip(companion);
    Manager().FinishPass();
}

void CharaCreate_State_CharaList::OnRandom() {
    PlaySound(Sound::confirm);
    Manager().DealCompanions();
    ShowParty();
}
