#include "menu/skills/skill_list.h"

#include "core/audio/play_sound.h"
#include "engine/base/at.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/use.h"
#include "panels/details/ui_info_skill.h"
#include "rules/game.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"

using MenuRules::SkillTab;
using Rules::Game;
using Text = SystemStringLabel;

namespace {

// By SkillTab. NameTabs fills in what depends on the member's jobs.
constexpr Catalog::Tab allTab{.title = Text::LABEL_LIST_ALL_SKILL, .countColumn = Text::LABEL_LIST_MP};
constexpr Catalog::Tab jobTab{.countColumn = Text::LABEL_LIST_MP};
constexpr Catalog::Tab equipTab{.title = Text::LABEL_LIST_EQUIP_SKILL, .countColumn = Text::LABEL_LIST_MP};
constexpr std::array tabs{allTab, jobTab, jobTab, equipTab};

}  // namespace

void Menu_State_Skill_02_List::Build() {
    view.AddHelper(m_List);
    view.AddHelper(m_Members);
    view.Add(statusAnimation);
}

void Menu_State_Skill_02_List::Initialize(UseCallback use) {
    m_Members.Open(Menu_Manager::I()->FirstMember(), [this] { m_List.Restart(); });
    statusWindow->SetUIActive();
    const auto confirm = [this, use](int index) {
        const SkillLabel skill = m_SkillList[index].label;
        if (MenuRules::IsUsableHere(skill, m_Members.Member())) use(m_Members.Member(), skill);
    };
    m_List.Open(tabs, {.build = [this] { return BuildRows(); },
                       .bind = [this](const auto& row) { BindRow(row); },
                       .select = [this](int index) { return ShowDetail(index); },
                       .confirm = confirm});
    m_List.Window().SetLabelName(1, Text::LABEL_LIST_AI_USE);
    m_List.SetFilter(Game().filterEnableMenuSkill, Text::BUTTON_FILTER_SKILLUSE);
}

void Menu_State_Skill_02_List::UpdateList() { m_List.Refresh(); }

void Menu_State_Skill_02_List::Release() {
    m_List.Release();
    m_Members.Release();
}

int Menu_State_Skill_02_List::BuildRows() {
    m_SkillList = MenuRules::ListSkills(m_Members.Member(), Tab(), Game().filterEnableMenuSkill);
    statusWindow->SetChara(&m_Members.Member());
    NameTabs();
    return static_cast<int>(m_SkillList.size());
}

void Menu_State_Skill_02_List::NameTabs() {
    const CharacterSaveParam& member = m_Members.Member().saveParam;
    UIScrollList& window = m_List.Window();
    window.InitializeTab();
    window.AddTab(Text::LIST_TAB_ALL_SKILL);
    for (const JobLabel job : {member.mainJob, member.subJob})
        job ? window.AddTab(Rules::Row(job).JobSkillName) : window.AddBlankTab();
    if (!Game().proficiencySkill.empty()) window.AddTab(Text::LIST_TAB_EQUIP_SKILL);
    window.SetActiveTab(m_List.Tab());

    const JobLabel job = Tab() == SkillTab::MAIN ? member.mainJob : member.subJob;
    if ((Tab() == SkillTab::MAIN || Tab() == SkillTab::SUB) && job)
        window.InitializeWindowName(static_cast<Text>(Text::LABEL_LIST_JOB_SKILL01 + (job - 1)));
}

void Menu_State_Skill_02_List::BindRow(const CatalogList::RowView& row) {
    const SkillLabel skill = m_SkillList[row.index].label;
    const CharacterInfo& member = m_Members.Member();
    row->UpdateParam(skill, member, row.index, row.selectNo, MenuRules::IsUsableHere(skill, member), row.tap,
                     {this, &Menu_State_Skill_02_List::OnCheck});
}

int Menu_State_Skill_02_List::ShowDetail(int index) {
    auto* panel = m_List.Window().CreateInfoWindow<UIInfoSkill>(infoPrefab, 0);
    if (!panel) return -1;
    panel->Initialize(m_SkillList[index].label, m_Members.Member(), m_SkillList[index].lv);
    return 0;
}

void Menu_State_Skill_02_List::OnCheck(SkillLabel skill, UIScrollListChild_Base& row) {
    PlaySound(Sound::confirm);
    bool& allowed = At(m_Members.Member().saveParam.aiUseSkill, skill);
    allowed = !allowed;
    row.UpdateCheckParam(skill, m_Members.Member());
}
