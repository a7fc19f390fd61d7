/*
 * Shows a member's passive skills slot by slot. UpdateParam works out from the level which slots
 * are locked and passes each slot its skill and callbacks; the slot then sets its buttons and lets
 * ShowContent choose the name and icon. Animations are started separately and do not change what a
 * slot holds.
 */
#include "panels/members/ui_info_skill_slot_group.h"

#include <algorithm>

#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/passive_slots.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"

using namespace GlobalDefine;
using namespace Panel;
using Text = SystemStringLabel;

namespace {

// Indexed by lock type minus 1, so the order must follow that of the slots.
constexpr std::array lockTexts{Text::TEXT_PASSIVE_LOCK10, Text::TEXT_PASSIVE_LOCK30, Text::TEXT_PASSIVE_LOCK50,
                               Text::TEXT_PASSIVE_LOCK70};

}  // namespace

void UISkillSlot::Initialize(int lock_type, SkillLabel skill_label, bool selected,
                             UIButtonBase::CallbackSelectID main_callback,
                             UIButtonBase::CallbackSelectID release_callback, int callback_id) {
    m_Callback = std::move(main_callback);
    m_CallbackID = callback_id;
    const bool isOpen = lock_type < 1;

    releaseButton->SetCallback(std::move(release_callback), callback_id);
    releaseButton->SetText(Text::BUTTON_CANCEL, FCOLOR_DEFAULT());
    // Releasing needs an open slot, a skill in it and a main callback. The member is tested
    // because the parameter has been moved from.
    releaseButton->SetActive(isOpen && skill_label != SkillLabel::NONE && m_Callback);
    mainButton->SetInteractable(isOpen);
    ShowContent(lock_type, skill_label);

    windowImage->SetSprite(FindSprite(m_Callback ? "UI_img_com_9listbase" : "UI_img_com_9listbase2"));
    // Copied after the background is chosen, so that the overlay for a locked slot has the same
    // shape.
    disableImage->SetSprite(windowImage->sprite);
    disableImage->SetEnabled(!isOpen);
    selectImage->SetEnabled(selected);
}

void UISkillSlot::ShowContent(int lock_type, SkillLabel skill) {
    // The lock is tested first: a locked slot shows its opening text even if a skill is stored in
    // it.
    if (lock_type >= 1) {
        SetText(nameText, At(lockTexts, lock_type - 1), FCOLOR_GRAY());
        SetIcon(iconImage, LOCK_ICON);
    } else if (skill == SkillLabel::NONE) {
        SetText(nameText, Text::TEXT_HYPHEN5, FCOLOR_GRAY());
        SetIcon(iconImage, {});
    } else {
        SetName(nameText, iconImage, Rules::Row(skill).SkillName, Rules::Row(skill).IconName);
    }
}

void UISkillSlot::SetAtive(bool flag) {
    hideObject->alpha = flag ? 1 : 0;
    hideObject->takesTouches = flag;
}

void UIInfoSkillSlotGroup::Initialize(bool button_enable) {
    for (const auto& slot : slots) slot->uiAnimation->StartAnimation(eUIAnimationPlayType::START, false);
    // Touches are switched on the group, so the buttons that UpdateParam sets cannot undo this.
    panelGroup->takesTouches = button_enable;
}

void UIInfoSkillSlotGroup::UpdateParam(const CharacterInfo& pChara, int slect_id,
                                       UIButtonBase::CallbackSelectID callback,
                                       UIButtonBase::CallbackSelectID release_callback) {
    const auto& param = pChara.saveParam;
    for (int i = 0; i < std::ssize(slots); ++i) {
        // Slot 2 gives lock type 1 and slot 5 gives 4. For slots 0 and 1 the result is at most 0,
        // which counts as open at any level.
        const int lock = param.lv < Rules::passiveSlotLevels[i] ? i - 1 : 0;
        // The callbacks are copied, not moved, because each slot needs its own.
        slots[i]->Initialize(lock, param.passiveSkill[i], i == slect_id, callback, release_callback, i);
    }
}

void UIInfoSkillSlotGroup::StartAnimation(int id, eUIAnimationPlayType animation_type) {
    if (UISkillSlot* slot = At(slots, id)) slot->uiAnimation->StartAnimation(animation_type);
}

void UIInfoSkillSlotGroup::StartAnimation(eUIAnimationPlayType animation_type) {
    for (const auto& slot : slots) slot->uiAnimation->StartAnimation(animation_type);
}

bool UIInfoSkillSlotGroup::isAnimation() const {
    return std::ranges::any_of(slots, [](const auto& slot) { return slot->uiAnimation->isAnimation(); });
}
