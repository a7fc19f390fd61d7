#pragma once

#include "menu/widgets/target_cards.h"

// Uses one skill on the member whose card is tapped, as often as the player likes.
class Menu_State_Skill_03_CharaCard final : public Component {
public:
    void Build() { targetCards->AddTo(view); }
    // `exhausted` is called after a use that leaves too few MP, or nobody in need.
    void Initialize(CharacterInfo& user, SkillLabel skill, Callback<> exhausted);
    void OnCharaSelect(int position);

    void Fields(auto& f) { f("targetCards", targetCards); }

    PanelGroup view;

private:
    void FillCards();

    Ref<TargetCards> targetCards;
    int m_User = 0;  // party position
    SkillLabel m_UseSkill = SkillLabel::NONE;
    Callback<> m_Callback;
};
