#include "menu/skills/skill_page.h"

#include "core/audio/play_sound.h"
#include "engine/base/at.h"
#include "menu/frame/menu_manager.h"
#include "tables/SystemStringLabel.h"

using Seq = eMenuSkillSeq;
using Text = SystemStringLabel;

void Menu_State_Skill::Build() {
    constexpr std::array captions{Text::BUTTON_COMMAND_SKILLLIST, Text::BUTTON_COMMAND_PASSIVESKILL};
    for (int id = 0; id < std::ssize(captions); ++id) {
        uiCommandButton[id]->SetText(captions[id]);
        uiCommandButton[id]->SetCallback({this, &Menu_State_Skill::OnCommandButton}, id);
    }
    m_CommandView.Add(uiCommandAnimation);
    skill02List->Build();
    skill03Chara->Build();
    skill04Equip->Build();
}

void Menu_State_Skill::Open() {
    SetHeader(Text::SCENE_TITLE_SKILL);
    if (Menu_Manager::I()->IsFromStatus())
        ChangeSeq(Menu_Manager::I()->statusButtonSelect);
    else
        SetSeq(Seq::TOP);
}

void Menu_State_Skill::OnClosed() {
    skill02List->Release();
    skill04Equip->Release();
}

void Menu_State_Skill::SetSeq(Seq seq) {
    constexpr std::array guides{Text::ANNOUNCE_SKILL01, Text::ANNOUNCE_SKILL02, Text::ANNOUNCE_SKILL03,
                                Text::ANNOUNCE_SKILL04, Text::ANNOUNCE_SKILL05};
    const std::array views{&m_CommandView, &skill02List->view, &skill03Chara->view, &skill04Equip->slotView,
                           &skill04Equip->listView};
    m_Seq = seq;
    SetGuide(At(guides, seq));
    SetView(*At(views, seq));
}

void Menu_State_Skill::OnCommandButton(int id) {
    PlaySound(Sound::confirm);
    ChangeSeq(id);
}

void Menu_State_Skill::ChangeSeq(int command) {
    if (command == 1)
        return skill04Equip->Initialize({this, [this](bool list) { SetSeq(list ? Seq::EQUIP_LIST : Seq::EQUIP); }});
    skill02List->Initialize({this, &Menu_State_Skill::OnSkillUse});
    SetSeq(Seq::LIST);
}

void Menu_State_Skill::OnSkillUse(CharacterInfo& user, SkillLabel skill) {
    PlaySound(Sound::confirm);
    skill03Chara->Initialize(user, skill, {this, &MenuPage::OnBack});
    SetSeq(Seq::CHARA);
}

void Menu_State_Skill::Back() {
    switch (m_Seq) {
        case Seq::TOP:
            return MenuPage::Back();
        case Seq::LIST:
            return Leave(skill02List->GetCategoryNo());
        case Seq::CHARA:
            skill02List->UpdateList();  // the user may no longer afford some skills
            return SetSeq(Seq::LIST);
        case Seq::EQUIP:
            skill04Equip->Hide();
            return Leave(skill04Equip->GetCategoryNo());
        case Seq::EQUIP_LIST:
            return skill04Equip->CloseList();
    }
}

void Menu_State_Skill::Leave(int position) {
    if (Menu_Manager::I()->IsFromStatus())
        Menu_Manager::I()->ReturnToStatus(position);
    else
        SetSeq(Seq::TOP);
}
