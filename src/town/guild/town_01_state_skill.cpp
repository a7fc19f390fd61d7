#include "town/guild/town_01_state_skill.h"

#include "core/audio/play_sound.h"
#include "panels/details/ui_info_skill.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_skill.h"
#include "tables/Job.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/prices.h"
#include "ui/bars/top_window_controller.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"

using Rules::Row;
using Text = SystemStringLabel;

namespace {

constexpr int levelColumn = 4;

// Their captions and titles depend on the member.
constexpr Catalog::Tab jobTab{.title = Text::LABEL_LIST_PASSIVE, .plainPriceColumn = Text::BOX_DIALOG_TRAININGMONEY};
constexpr Catalog::Tab tabs[]{jobTab, jobTab, jobTab};

Text TitleOf(const CharacterInfo& member, Guild::SkillTab tab) {
    if (tab == Guild::SkillTab::PASSIVE) return Text::LABEL_LIST_PASSIVE;
    const int jobNo = Guild::JobOfTab(member, tab) - JobLabel::JOB_01_FIGHTER;
    return static_cast<Text>(Text::LABEL_LIST_JOB_SKILL01 + jobNo);
}

int OneLevelUp(const SkillLvInfo& skill) { return MSkill::GetNextLv(skill.label, skill.lv, 1); }

}  // namespace

void UIScrollListChild_SkillGuild::UpdateParam(const SkillLvInfo& skill, int next_lv, int id, int select_id,
                                               bool color_enable, GlobalDefine::CallbackSelectIDBool callback) {
    const db::Skill& row = Row(skill.label);
    Panel::SetName(itemNameText, iconImage, row.SkillName, row.IconName);
    Panel::SetAmount(skillLv1Text, skill.lv, skill.lv >= row.SkillLvMax);
    skillLv2Text->SetNumber(next_lv);
    for (const auto& text : {skillLvArrowText, skillLv2Text}) text->SetEnabled(next_lv > skill.lv);
    ShowPrice(skillMonyText, MSkill::GetLvupMony(skill.label, skill.lv, next_lv));
    Bind(id, select_id, color_enable, std::move(callback));
}

void Town_01_State_Skill::BuildPanels() {
    m_Members.Open(0, {});
    m_List.Open(tabs, {.build = [this] { return _CreateSkillList(); },
                       .bind = [this](const auto& row) { BindRow(row); },
                       .select = [this](int index) { return SelectRow(index); },
                       .confirm = [this](int) { AskToTrain(); }});
    m_List.Window().SetLabelName(levelColumn, Text::BOX_INFO_SLV);
    statusWindow->SetUIActive();
    BuildCards(Text::SCENE_TITLE_TRAINING, Text::ANNOUNCE_GUILD02);
}

void Town_01_State_Skill::FillCard(UICharaCaed_vertical& card, int position) {
    card.SetParamCharaSelect(Rules::Member(position), {this, &Town_01_State_Skill::OnCharaSelect}, position);
}

void Town_01_State_Skill::HidePage() {
    m_Members.Hide();
    m_List.Hide();
}

void Town_01_State_Skill::ReleasePage() {
    m_Members.Release();
    m_List.Release();
}

void Town_01_State_Skill::OnCharaSelect(int position) {
    PlaySound(Sound::confirm);
    OpenPage(Text::ANNOUNCE_GUILD03);
    m_Members.Open(position, [this] { ShowMember(); });
    ShowMember();
    m_Members.Show();
    m_List.Show();
}

void Town_01_State_Skill::ShowMember() {
    const CharacterInfo& member = m_Members.Member();
    UIScrollList& window = m_List.Window();
    window.InitializeTab();
    window.AddTab(Row(member.saveParam.mainJob).JobSkillName);
    if (member.saveParam.subJob)
        window.AddTab(Row(member.saveParam.subJob).JobSkillName);
    else
        window.AddBlankTab();
    window.AddTab(Text::LIST_TAB_PASSIVE);
    window.SetActiveTab(m_List.Tab());
    statusWindow->SetChara(&member);
    m_List.Restart();
}

int Town_01_State_Skill::_CreateSkillList() {
    m_SkillList = Guild::TrainableSkills(m_Members.Member(), Tab());
    m_List.Window().InitializeWindowName(TitleOf(m_Members.Member(), Tab()));
    return static_cast<int>(m_SkillList.size());
}

void Town_01_State_Skill::BindRow(const CatalogList::RowView& row) {
    const SkillLvInfo& skill = m_SkillList[row.index];
    const int next = row.index == row.selectNo ? m_NextLv : OneLevelUp(skill);
    row.object.GetComponent<UIScrollListChild_SkillGuild>()->UpdateParam(
        skill, next, row.index, row.selectNo, MSkill::CheckLvup(skill.label, skill.lv, next), row.tap);
}

int Town_01_State_Skill::SelectRow(int index) {
    m_NextLv = OneLevelUp(m_SkillList[index]);
    return ShowDetails(m_SkillList[index]);
}

int Town_01_State_Skill::ShowDetails(const SkillLvInfo& skill) {
    auto* panel = m_List.Window().CreateInfoWindow<UIInfoSkill>("UIInfoSkill", 0);
    if (!panel) return -1;
    panel->Initialize(skill.label, m_Members.Member(), skill.lv, m_NextLv, {this, &Town_01_State_Skill::OnInfoButton});
    return 0;
}

void Town_01_State_Skill::OnInfoButton(int id) {
    if (m_List.Selected() < 0) return;
    if (id == UIInfoSkill::Train) return AskToTrain();
    const int next = MSkill::GetNextLv(Selected().label, m_NextLv, id == UIInfoSkill::LevelUp ? 1 : -1);
    if (std::exchange(m_NextLv, next) != next) PlaySound(Sound::confirm);
    ShowDetails(Selected());
    m_List.Window().UpdateCall();
}

void Town_01_State_Skill::AskToTrain() {
    const SkillLvInfo& skill = Selected();
    if (!MSkill::CheckLvup(skill.label, skill.lv, m_NextLv)) return;
    PlaySound(Sound::confirm);
    const int fee = MSkill::GetLvupMony(skill.label, skill.lv, m_NextLv);
    auto& dialog = *DialogMessageManager::I();
    dialog.buttonArea->InitializeYesNo();
    dialog.textTop->SetParam(Text::TEXT_DIALOG_CHECK_TRAINING);
    dialog.money1->SetParamReportNum(Text::BOX_DIALOG_TRAININGMONEY, false, fee, false);
    dialog.money2->SetParamReportNum(Text::BOX_DIALOG_MONEY, false, Rules::Game().mony - fee, false);
    StartYesNoDialog({this, &Town_01_State_Skill::OnAnswer});
}

void Town_01_State_Skill::OnAnswer(int answer) {
    if (answer == 0) return PlaySound(Sound::cancel);
    PlaySound(Sound::payment);
    Guild::Train(m_Members.Member(), Selected().label, m_NextLv);
    TopWindow_Controller::I()->UpdateParam();
    statusWindow->SetChara(&m_Members.Member());  // a passive skill may have raised a maximum
    m_List.Refresh();
}
