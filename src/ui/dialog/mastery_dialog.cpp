#include "ui/dialog/mastery_dialog.h"

#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

using Text = SystemStringLabel;

namespace {

enum NoticeType { MasteryOnly, OneRecipe, TwoRecipes, NewSkill };

void AnnounceRecipe(DialogMessage_ObjectAreaTop& line, EquipLabel piece) {
    MItem::AddItem(ITEM_TYPE::RECIPE_EQUIP, piece, 1);  // first, so that the line marks it as new
    line.SetParamRecipe(MItem::GetEquipTypeString(piece), piece);
}

}  // namespace

std::vector<ProficiencyViewInfo> MasteryNotices(EquipLabel piece) {
    const db::Equip& row = Rules::Row(piece);
    std::vector<ProficiencyViewInfo> notices;
    if (row.UpgradeEquip[0]) notices.push_back({piece, row.UpgradeEquip[1] ? TwoRecipes : OneRecipe});
    if (row.UpgradeSkill) notices.push_back({piece, NewSkill});
    if (notices.empty()) notices.push_back({piece, MasteryOnly});
    return notices;
}

void ShowMastery(EquipLabel piece, int count) {
    DialogMessageManager& dialog = *DialogMessageManager::I();
    const float percent = MItem::GetProficiencyPar(piece);
    dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    dialog.objectAreaTop->SetParam(MItem::GetEquipTypeString(piece), piece, count);
    dialog.proficiency->SetParam(Text::BOX_INFO_PROFICIER, percent,
                                 percent < 100 ? GlobalDefine::FCOLOR_DEFAULT() : GlobalDefine::FCOLOR_RED());
}

void AnnounceMastery(const ProficiencyViewInfo& notice) {
    DialogMessageManager& dialog = *DialogMessageManager::I();
    const db::Equip& row = Rules::Row(notice.equip);
    dialog.bottomLineImage->SetEnabled(false);
    if (notice.proficienvyType == MasteryOnly) {
        dialog.textLimitBreak->SetParam(Text::TEXT_DIALOG_GET_LIMITBREAK01);
    } else if (notice.proficienvyType == NewSkill) {
        dialog.textLimitBreak->SetParam(Text::TEXT_DIALOG_GET_LIMITBREAK03);
        dialog.objectAreaBottom1->SetParam(Text::BOX_DIALOG_GET_SKILL, row.UpgradeSkill);
        MItem::GetProficiencySkill(notice.equip);
    } else {
        dialog.textLimitBreak->SetParam(Text::TEXT_DIALOG_GET_LIMITBREAK02);
        AnnounceRecipe(*dialog.objectAreaBottom1, row.UpgradeEquip[0]);
        if (notice.proficienvyType == TwoRecipes) AnnounceRecipe(*dialog.objectAreaBottom2, row.UpgradeEquip[1]);
    }
}
