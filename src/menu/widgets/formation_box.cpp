#include "menu/widgets/formation_box.h"

#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/Formation.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"

using GlobalDefine::LabelSetText;

void UIStatusFormation::Initialize(const CharacterInfo& member, FormationLabel label) {
    const db::Formation& formation = Rules::Row(label);
    const int position = member.saveParam.fID;
    LabelSetText(formationLabel, SystemStringLabel::LABEL_INFO_FORMATION);
    LabelSetText(formationName, formation.FormationName);

    const int cell = MFunc::GetFormationMapPos(label, position + 1);
    iconFormation->sprite = GlobalParam::I()->GetSystemAtlas01(formation.IconName);
    iconPos->sprite = GlobalParam::I()->GetSystemAtlas01(At(GlobalDefine::FORMATION_POS_ICON, cell));

    for (int i = 0; i < std::ssize(formationText); ++i) {
        const RuneLabel ability = At(formation.CharaAbility, 2 * position + i);
        if (ability)
            LabelSetText(formationText[i], Rules::Row(ability).EnchantMagicAbilityName);
        else
            LabelSetText(formationText[i], SystemStringLabel::TEXT_HYPHEN5);
        formationText[i]->color = ability ? GlobalDefine::FCOLOR_DEFAULT() : GlobalDefine::FCOLOR_GRAY();
    }
}
