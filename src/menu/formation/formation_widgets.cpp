#include "menu/formation/formation_widgets.h"

#include "core/game/global_param.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/Formation.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"

namespace {

void ReportPosition(Button& button, const CharacterInfo& member, GlobalDefine::CallbackSelectID callback) {
    button.onTap.Clear();
    button.onTap.Add({&button, [callback, position = member.saveParam.fID] { callback(position); }});
}

}  // namespace

void UIWindowFormation::Initialize(const CharacterInfo& member, FormationLabel label, bool select,
                                   GlobalDefine::CallbackSelectID callback) {
    nameText->SetText(member.saveParam.sName);
    formationBox->Initialize(member, label);
    SetSelect(select);
    ReportPosition(*selectButton, member, std::move(callback));
}

void UIWindowFormation::SetSelect(bool flag) {
    if (selectImage->IsEnabled() == flag) return;
    selectImage->SetEnabled(flag);
    uiAnimation->StartAnimation(flag ? eUIAnimationPlayType::START : eUIAnimationPlayType::IDLE);
}

void UIFormationMapPoint::UpdateParam(const CharacterInfo* member, bool select,
                                      GlobalDefine::CallbackSelectID callback) {
    Face().SetActive(member != nullptr);
    tapButton->SetInteractable(member != nullptr);
    selectImage->SetEnabled(select);
    select ? uiEffect->Play() : uiEffect->Stop();
    if (!member) return;
    const auto& saved = member->saveParam;
    charaImage->sprite = GlobalParam::I()->GetSystemAtlas01(
        MFunc::GetFaceFileName(Rules::Row(saved.mainJob), saved.gen, select ? 1 : 0, member->dID == 0));
    ReportPosition(*tapButton, *member, std::move(callback));
}

void UIScrollListChild_Formation::UpdateParam(FormationLabel label, int id, int select_id, bool select_enable,
                                              GlobalDefine::CallbackSelectIDBool callback) {
    const db::Formation& formation = Rules::Row(label);
    iconImage->sprite = GlobalParam::I()->GetSystemAtlas01(formation.IconName);
    GlobalDefine::LabelSetText(formationNameText, formation.FormationName);
    GlobalDefine::LabelSetText(selectText, SystemStringLabel::TEXT_FORMATION_SET);
    selectText->SetEnabled(id == select_id);
    GetComponent<Button>()->SetInteractable(select_enable);
    Bind(id, select_id, select_enable, std::move(callback));
}
