#pragma once

#include "menu/frame/menu_page.h"
#include "menu/skills/passive_slots.h"
#include "menu/skills/skill_cards.h"
#include "menu/skills/skill_list.h"

enum class eMenuSkillSeq { TOP, LIST, CHARA, EQUIP, EQUIP_LIST };

// The skills page: two commands that lead to the skill list and to the passive slots. The status page opens it directly
// on one of those, and back then returns there.
class Menu_State_Skill final : public MenuPage {
public:
    void OnCommandButton(int id);  // 0 skill list, 1 passive slots

    void Fields(auto& f) {
        f("uiCommandAnimation", uiCommandAnimation);
        f("uiCommandButton", uiCommandButton);
        f("skill02List", skill02List);
        f("skill03Chara", skill03Chara);
        f("skill04Equip", skill04Equip);
    }

private:
    void Build() override;
    void Open() override;
    void OnHide() override { skill04Equip->Hide(); }
    void OnClosed() override;
    void Back() override;

    void ChangeSeq(int command);
    void SetSeq(eMenuSkillSeq seq);
    void OnSkillUse(CharacterInfo& user, SkillLabel skill);
    void Leave(int position);  // the list or the slots

    Ref<UIAnimation> uiCommandAnimation;
    std::array<Ref<UIButton>, 2> uiCommandButton;
    Ref<Menu_State_Skill_02_List> skill02List;
    Ref<Menu_State_Skill_03_CharaCard> skill03Chara;
    Ref<Menu_State_Skill_04_Equip> skill04Equip;

    PanelGroup m_CommandView;
    eMenuSkillSeq m_Seq = eMenuSkillSeq::TOP;
};
