/*
 * Fills the tall and wide cards of a member and the strip under the tall one. A SetParam form
 * starts with SetFrame, which picks the tint; a form that can be tapped goes on with SetChoice,
 * which hides the strip and stores the callback. The strip comes after both, because it copies the
 * tint and SetChoice would hide it again. _SetParamMenuTop writes the member's values and may run
 * before or after the strip.
 */
#include "panels/members/ui_chara_card.h"

#include "engine/base/at.h"
#include "panels/members/member_fill.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_chara_param.h"
#include "rules/m_cook.h"
#include "tables/God.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using namespace GlobalDefine;
using namespace Panel;
using Text = SystemStringLabel;

namespace {

constexpr Color white{1, 1, 1, 1};
constexpr Color dimmed = FromBytes(210, 210, 210);

bool IsFallen(const CharacterInfo& member) { return member.saveParam.hpNow < 1; }

// Both values must be at their maximum: full HP with 19 of 20 MP does not count. A value above its
// maximum does.
bool IsFullyHealed(const CharacterInfo& member) {
    return member.saveParam.hpNow >= MCharaParam::GetParam(member, CharaParamType::HpMax) &&
           member.saveParam.mpNow >= MCharaParam::GetParam(member, CharaParamType::MpMax);
}

}  // namespace

void UICharaCaed_vertical_AddWindow::SetHide() {
    windowImage->SetEnabled(false);
    for (const auto& group : {barGroup, hospitalGroup, useGroup, expGroup}) group->SetActive(false);
}

// Hiding all groups first means that at most one layout is visible, whichever was shown before.
void UICharaCaed_vertical_AddWindow::Show(Object& group, const Color& window_color) {
    SetHide();
    windowImage->SetEnabled(true);
    windowImage->color = window_color;
    group.SetActive(true);
}

void UICharaCaed_vertical_AddWindow::SetActiveString(SystemStringLabel label, const Color& text_color,
                                                     const Color& window_color) {
    SetActiveString(Rules::Row(label).text, text_color, window_color);
}

void UICharaCaed_vertical_AddWindow::SetActiveString(const qLanguageText& text, const Color& text_color,
                                                     const Color& window_color) {
    Show(*barGroup, window_color);
    SetText(barText, text, text_color);
}

void UICharaCaed_vertical_AddWindow::SetActiveHospital(SystemStringLabel label, int price, const Color& window_color) {
    Show(*hospitalGroup, window_color);
    LabelSetText(hospitalLabel, label);
    // A price of 0 or less shows a text in place of the number.
    if (price < 1) return SetText(hospitalText, Text::TEXT_RESIST03, FCOLOR_LABEL());
    // The flag is set when the party cannot pay: with 50 in hand and a price of 80 it is true,
    // with exactly 80 it is false.
    SetAmount(hospitalText, price, Rules::Game().mony < price);
}

void UICharaCaed_vertical_AddWindow::SetActiveUse(SystemStringLabel label, int now, int max,
                                                  const Color& window_color) {
    Show(*useGroup, window_color);
    LabelSetText(useLabel, label);
    // The flag turns true once the limit is reached: for a limit of 3 it is false at 2 and true at
    // 3.
    SetAmount(useNowText, now, now >= max);
    useMaxText->SetNumber(max);
}

void UICharaCaed_vertical_AddWindow::SetActiveExp(int exp, const Color& window_color) {
    Show(*expGroup, window_color);
    expText->SetNumber(exp);
}

// Every form begins with this.
void UICharaCaed_vertical::SetFrame(bool bright, bool filled) {
    // The two alphas add up to 1, so either the card or the placeholder is visible. SetSelectImage
    // later reads this alpha to tell whether the slot is filled.
    mainCanvas->alpha = filled ? 1 : 0;
    noneCanvas->alpha = 1 - mainCanvas->alpha;
    windowImage->color = bright ? white : dimmed;
    // A card may be filled again by another form, so marks left by the last one are cleared.
    // SetParamMenuTop switches the info button back on.
    selectImage->SetEnabled(false);
    infoButton->SetActive(false);
}

// Every form that can be tapped goes on with this, and then shows its own strip if it has one.
void UICharaCaed_vertical::SetChoice(bool tappable, CallbackSelectID callback, int id) {
    addWindow->SetHide();
    selectButton->SetInteractable(tappable);
    // The callback is stored even when the card cannot be tapped. OnSelect calls it without a
    // test, so a tappable card needs one.
    m_Callback = std::move(callback);
    m_CallbackID = id;
}

void UICharaCaed_vertical::SetParamMenuTop(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id) {
    // A fallen member is only dimmed here; the card can still be tapped.
    SetFrame(!IsFallen(pCharaInfo));
    SetChoice(true, std::move(callback), id);
    infoButton->SetActive(true);
    _SetParamMenuTop(pCharaInfo, 0);
}

// SetChoice is not called, so the button, the callback and, for an `exp` of -1, the strip stay as
// they were.
void UICharaCaed_vertical::SetParamBattleResult(const CharacterInfo& pCharaInfo, int exp) {
    SetFrame(!IsFallen(pCharaInfo) && !IsAtTopLevel(pCharaInfo));
    // A member at the top level gets 0 in the strip, whatever `exp` was passed.
    if (exp != -1) addWindow->SetActiveExp(IsAtTopLevel(pCharaInfo) ? 0 : exp, windowImage->color);
    _SetParamMenuTop(pCharaInfo, 0);
}

void UICharaCaed_vertical::SetParamCharaCreate(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id) {
    // A main job of NONE marks an empty slot. It shows the placeholder but can still be tapped,
    // while the hero's card is dimmed and cannot.
    const bool exists = pCharaInfo.saveParam.mainJob != JobLabel::NONE;
    const bool isHero = pCharaInfo.dID == 0;  // was created on an earlier screen
    SetFrame(exists && !isHero, exists);
    SetChoice(!isHero, std::move(callback), id);
    LabelSetText(noneText, Text::TEXT_REGISTER);
    if (exists) _SetParamMenuTop(pCharaInfo, 0);
}

void UICharaCaed_vertical::SetParamCharaSelect(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id) {
    SetParamCharaSelect(pCharaInfo, true, std::move(callback), id);
}

void UICharaCaed_vertical::SetParamCharaSelect(const CharacterInfo& pCharaInfo, bool use_check,
                                               CallbackSelectID callback, int id) {
    SetFrame(use_check);
    SetChoice(use_check, std::move(callback), id);
    _SetParamMenuTop(pCharaInfo, 0);
}

void UICharaCaed_vertical::SetParamCharaSelect(const CharacterInfo& pCharaInfo, bool use_check, ItemLabel item_label,
                                               CallbackSelectID callback, int id) {
    SetParamCharaSelect(pCharaInfo, use_check, std::move(callback), id);
    // For other items the strip stays hidden, as SetChoice left it in the call above.
    if (!Rules::IsTome(item_label)) return;
    const int used = At(pCharaInfo.saveParam.boostItemNum, Rules::TomeIndex(item_label));
    addWindow->SetActiveUse(Text::LABEL_ITEMLIMIT, used, Rules::TomeLimit(item_label), windowImage->color);
}

void UICharaCaed_vertical::SetParamCook(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id) {
    const bool hasEaten = pCharaInfo.saveParam.eatPar != 0;
    // Whether the card can be tapped comes from CanEat alone; the strip's text is chosen
    // separately below.
    const bool canEat = MCook::CanEat(pCharaInfo);
    SetFrame(canEat);
    SetChoice(canEat, std::move(callback), id);
    // Being fallen is tested first, so a fallen member who has also eaten gets TEXT_DEAD.
    if (IsFallen(pCharaInfo))
        addWindow->SetActiveString(Text::TEXT_DEAD, FCOLOR_GRAY(), windowImage->color);
    else if (hasEaten)
        addWindow->SetActiveString(Text::TEXT_FULLSTOMACH, FCOLOR_RED(), windowImage->color);
    else
        addWindow->SetActiveString(Text::TEXT_HUNGRY, FCOLOR_BLUE(), windowImage->color);
    _SetParamMenuTop(pCharaInfo, hasEaten ? 1 : 0);
}

void UICharaCaed_vertical::SetParamHeal(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id, int money) {
    // Here `money` is the price of healing, and the party's own money is `mony`. A price of 0
    // leaves nothing to pay for, so the card cannot be tapped; a price of 80 needs at least 80.
    const bool canHeal = money >= 1 && Rules::Game().mony >= money;
    SetFrame(canHeal);
    SetChoice(canHeal, std::move(callback), id);
    addWindow->SetActiveHospital(Text::LABEL_HEALPRICE, money, windowImage->color);
    _SetParamMenuTop(pCharaInfo, IsFullyHealed(pCharaInfo) ? 1 : 0);
}

void UICharaCaed_vertical::SetParamFaith(const CharacterInfo& pCharaInfo, CallbackSelectID callback, int id,
                                         GodLabel god_label) {
    // This must come before the strip is filled, because it ends up in SetChoice, which hides the
    // strip.
    SetParamCharaSelect(pCharaInfo, std::move(callback), id);
    addWindow->SetActiveString(Rules::Row(god_label).GodName, FCOLOR_DEFAULT(), windowImage->color);
}

// Writes what the forms have in common. It leaves the tint, the strip and the callback alone;
// `sprite_no` picks the face.
void UICharaCaed_vertical::_SetParamMenuTop(const CharacterInfo& pCharaInfo, int sprite_no) {
    const auto& param = pCharaInfo.saveParam;
    nameText->SetText(std::string(MCharaParam::GetNameJp(pCharaInfo)));
    lvText->SetNumber(param.lv);
    LabelSetText(nextExpLabel, Text::LABEL_NEXT_EXP);
    SetExperience(expText, *expGauge, pCharaInfo);
    SetHp(hpNowText, hpMaxText, *hpGauge, pCharaInfo);
    SetMp(mpNowText, mpMaxText, *mpGauge, pCharaInfo);
    SetFace(charaImage, pCharaInfo, sprite_no);
    LabelSetText(mainJobLabel, Text::LABEL_MAIN_JOB);
    SetJobName(mainJobText, param.mainJob);
    LabelSetText(subJobLabel, Text::LABEL_SUB_JOB);
    SetJobName(subJobText, param.subJob);
    // The icon is faded to a quarter while the member has not eaten, and opaque from an `eatPar`
    // of 1.
    stomachIcon->color = {1, 1, 1, param.eatPar < 1 ? 0.25f : 1};
}

void UICharaCaed_vertical::SetSelectImage(const CharacterInfo& pCharaInfo, bool flag) {
    selectImage->SetEnabled(flag);
    // An empty slot has no face to change. The exact comparison works because SetFrame writes only
    // 0 or 1.
    if (mainCanvas->alpha == 1) SetFace(charaImage, pCharaInfo, flag ? 1 : 0);
}

void UICharaCaed_vertical::PlayHealEffect() {
    healEffect->SetLayer(GetObject().Layer());
    // Switching off first makes the effect start again even if it is still active from an earlier
    // call.
    healEffect->SetActive(false);
    healEffect->SetActive(true);
}

void UICharaCaed_vertical::SetEffectHide() {
    for (const auto& effect : {lvupEffect, healEffect}) effect->SetActive(false);
}

void UICharaCaed_horizontal::Initialize(const CharacterInfo& pChara, GlobalDefine::CallbackDefault rename_callback) {
    const auto& param = pChara.saveParam;
    LabelSetText(mainJobLabel, Text::LABEL_MAIN_JOB);
    SetJobName(mainJobText, param.mainJob);
    LabelSetText(subJobLabel, Text::LABEL_SUB_JOB);
    SetJobName(subJobText, param.subJob);
    LabelSetText(nextExpLabel, Text::LABEL_NEXT_EXP);
    SetExperience(nextExpText, *expGauge, pChara);
    LabelSetText(lvLabel, Text::LABEL_LV);
    lvText->SetNumber(param.lv);
    charaNameText->SetText(param.sName);
    SetFace(charaImage, pChara, 0);

    m_Callback = std::move(rename_callback);
    // The member is tested, not the parameter, which has just been moved from.
    renameButton->SetInteractable(m_Callback != nullptr);
    renameIcon->SetActive(m_Callback != nullptr);
}
