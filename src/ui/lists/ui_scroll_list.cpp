/*
 * Runs a list window with tabs, buttons and detail panels on top of the shared scrolling list.
 * Initialize clears the tabs, hides the buttons and forgets the active panel, so the screen adds
 * tabs, sets up buttons and writes quest labels after it; StartAnimation then opens the window and
 * EndAnimation closes it. Panels borrowed from the object pool are placed under numbered slots and
 * remembered so that they can be returned. ChangeActiveInfo tracks the open slot, and FitRows
 * resizes the row area when a button is set up or animated.
 */
#include "ui/lists/ui_scroll_list.h"

#include <algorithm>

#include "engine/base/text/log.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/object_pool_manager.h"

using enum eUIAnimationPlayType;

void UIScrollList::Initialize(int list_max, int info_max, const UIScrollParam& scroll_param,
                              SystemStringLabel window_name, Binder callback,
                              GlobalDefine::CallbackSelectID tab_callback) {
    const int slots = static_cast<int>(uiInfoAnimation.size());
    // Only logged; FindInfo answers null for a slot that does not exist, and the calls that use it
    // then do nothing.
    if (slots < info_max)
        Log::Error("[UIScrollList] UIInfoAnimationの数が不足しています now = {} / set = {}", slots, info_max);
    m_ActiveInfo = -1;
    m_TabCallback = std::move(tab_callback);
    questLabelGroup->alpha = 0;
    InitializeTab();
    for (UIButton* button : Buttons()) {
        button->SetObjectActive(false);
        button->SetActive(false);
    }
    // Runs once the buttons are off, so that the rows get the full height; setting up a shown
    // button later shrinks the area again.
    FitRows();
    Begin(list_max, scroll_param.listChildTemplate, window_name, std::move(callback));
}

void UIScrollList::SetQuestLabelName(int no, SystemStringLabel label) {
    Label* text = FindLabel(questLabelNameText, no);
    if (!text) return;
    questLabelGroup->alpha = 1;
    GlobalDefine::LabelSetText(text, label);
    text->SetEnabled(true);
}

void UIScrollList::SetQuestLabelName(int no, int number, const Color& color) {
    Label* text = FindLabel(questLabelNameText, no);
    if (!text) return;
    questLabelGroup->alpha = 1;
    text->SetNumber(number);
    text->color = color;
    text->SetEnabled(true);
}

void UIScrollList::InitializeTab() {
    m_TabMax = 0;
    for (const auto& tab : tabObject) tab->SetView(false);
}

UIScrollListTab* UIScrollList::NextTab() {
    // Counts up even when no tab object is left, so m_TabMax can exceed the size of tabObject;
    // SetActiveTab therefore takes the smaller of the two.
    const int no = m_TabMax++;
    if (no < static_cast<int>(tabObject.size())) return tabObject[no];
    Log::Error("[UIScrollList] tab {} of {}", no, tabObject.size());
    return nullptr;
}

void UIScrollList::AddTab(SystemStringLabel label) {
    // Read before NextTab raises it, so that the tab gets its own number and not the following
    // one.
    const int no = m_TabMax;
    if (auto* tab = NextTab()) tab->Initialize(label, {this, &UIScrollList::OnTab}, no);
}

void UIScrollList::AddTab(const qLanguageText& languageText) {
    const int no = m_TabMax;
    if (auto* tab = NextTab()) tab->Initialize(languageText, {this, &UIScrollList::OnTab}, no);
}

void UIScrollList::AddBlankTab() { AddTab(SystemStringLabel::NONE); }

void UIScrollList::SetActiveTab(int id) {
    const int count = std::min(m_TabMax, static_cast<int>(tabObject.size()));
    for (int i = 0; i < count; ++i) tabObject[i]->SetSprite(i == id ? eUIScrollListTab::ON : eUIScrollListTab::OFF);
}

void UIScrollList::OnTab(int id) {
    // The highlight moves before the screen is told, so a SetActiveTab made inside the callback
    // has the last word.
    SetActiveTab(id);
    m_TabCallback(id);
}

void UIScrollList::OnAwake() {
    // FitRows starts from this copy each time; working on the current place of rowArea would add
    // the extra height again at each call.
    if (rowArea) m_RowsAboveButtons = rowArea->place;
}

// The rows take the room of the buttons while none is shown: they end as far from the frame as at its left side.
void UIScrollList::FitRows() {
    if (!rowArea) return;
    const auto isShown = [](const UIButton* button) {
        // A button sent to END can still be an active object, so its clip counts as well.
        return button->GetObject().IsActive() && button->GetAnimationPlayType() == START;
    };
    Place place = m_RowsAboveButtons;
    if (std::ranges::none_of(Buttons(), isShown)) {
        const glm::vec2 margin = glm::vec2(place.position) - place.size / 2.0f;  // left and below
        // With position (200, 250) and size (360, 300) the margins are 20 at the left and 100
        // below. The height grows by 80 to 380 and the centre drops by 40 to 210, so the top stays
        // at 400 and the bottom lands at 20.
        place.size.y += margin.y - margin.x;
        place.position.y -= (margin.y - margin.x) / 2;
    }
    rowArea->place = place;
}

void UIScrollList::StartButton(UIButtonBase& button, eUIAnimationPlayType animation) {
    button.SetObjectActive(true);
    button.StartAnimation(animation);
    // Comes last, because FitRows reads the active state and the play type that are set above.
    FitRows();
}

void UIScrollList::SetUpButton(UIButton& button, eUIAnimationPlayType pose, UIButtonBase::CallbackDefault callback) {
    button.SetObjectActive(true);
    button.SkipAnimation(pose);
    button.SetCallback(std::move(callback));
    FitRows();
}

void UIScrollList::InitializeFilterButton(SystemStringLabel label, bool check_flag,
                                          UIButtonBase::CallbackDefault callback) {
    SetUpButton(*filterButton, START, std::move(callback));
    filterButton->SetText(label, GlobalDefine::FCOLOR_DEFAULT());
    filterButton->SetCheckImage(check_flag);
}

void UIScrollList::InitializeSortButton(UIButtonBase::CallbackDefault callback) {
    SetUpButton(*sortButton, START, std::move(callback));
}

void UIScrollList::InitializeRecipeButton(UIButtonBase::CallbackDefault callback) {
    SetUpButton(*recipeButton, END, std::move(callback));  // out of view until the screen plays START
    recipeButton->SetText(SystemStringLabel::BUTTON_RECIPE);
}

UIAnimation* UIScrollList::FindInfo(int id) const {
    // Gives null for -1 as for other numbers out of range, so callers can pass on "none" without a
    // test of their own.
    return id >= 0 && id < static_cast<int>(uiInfoAnimation.size()) ? uiInfoAnimation[id] : nullptr;
}

Object* UIScrollList::RentInfo(std::string_view name, int id) {
    UIAnimation* slot = FindInfo(id);
    auto* pool = ObjectPoolManager::I();
    Object* panel = slot && pool ? pool->Rental_UIScrollListInfo(name, &slot->GetObject()) : nullptr;
    SetInfoWindow(panel, id);
    return panel;
}

void UIScrollList::SetInfoWindow(Object* listInfoObject, int id) {
    UIAnimation* slot = FindInfo(id);
    if (!slot || !listInfoObject) return;
    if (listInfoObject->Parent() != &slot->GetObject()) listInfoObject->SetParent(&slot->GetObject());
    listInfoObject->place.position = {0, 0, 0};
    const auto isPanel = [&](const Ref<Object>& known) { return known.Get() == listInfoObject; };
    // Only lent panels are recorded, and each once, so that ReturnInfos does not give one back
    // twice.
    if (listInfoObject->lent && std::ranges::none_of(m_CreateInfoObject, isPanel))
        m_CreateInfoObject.push_back(listInfoObject);
}

void UIScrollList::ReturnInfos() {
    // A panel that has since moved under another window is no longer inside this one and is left
    // to it.
    for (const auto& panel : m_CreateInfoObject)
        if (panel && panel->IsInside(GetObject()) && ObjectPoolManager::IsActive(false))
            ObjectPoolManager::I()->ReturnO_UIScrollListInfo(panel->Name());
    m_CreateInfoObject.clear();
}

void UIScrollList::ChangeActiveInfo(int id) {
    const int last = std::exchange(m_ActiveInfo, id);
    UIAnimation *shown = FindInfo(last), *next = FindInfo(id);
    if (id == last) {
        if (next) next->StartAnimation(START);  // does nothing while it is shown
        return;
    }
    // Going from slot 0 to 1, the old panel jumps to its END pose and the new one plays START;
    // going from 1 to -1, the open panel plays its END clip.
    if (shown && id >= 0) shown->SkipAnimation(END);
    if (shown && id < 0 && shown->GetAnimationPlayType() == START) shown->StartAnimation(END);
    // With no rows there is nothing to describe, so the panel stays closed.
    if (next && GetListMax() > 0) next->StartAnimation(START);
}

void UIScrollList::StartAnimationWait() {
    uiListAnimation->StartAnimation(START, false);
    for (const auto& info : uiInfoAnimation) info->StartAnimation(START, false);
}

void UIScrollList::StartAnimation(int info_active_no) {
    uiListAnimation->StartAnimation(START);
    ChangeActiveInfo(info_active_no);
}

bool UIScrollList::isAnimation() const {
    return uiListAnimation->isAnimation() || std::ranges::any_of(uiInfoAnimation, &UIAnimation::isAnimation);
}

void UIScrollList::EndAnimation() {
    uiListAnimation->StartAnimation(END);
    for (const auto& info : uiInfoAnimation)
        if (info->GetAnimationPlayType() == START) info->StartAnimation(END);
    // Forgotten, so that the next opening is treated as a change of slot and not as a repeat of
    // the same one.
    m_ActiveInfo = -1;
}

Routine UIScrollList::EndAnimationWait(bool destroy) {
    co_await NextFrame();
    co_await AnimationWait();
    // The panels are awaited in turn, which takes as long as the longest clip. Each Ref is copied
    // and tested because its panel may vanish during the wait.
    for (const auto& info : uiInfoAnimation) co_await WaitUntil{[info] { return !info || !info->isAnimation(); }};
    if (destroy) DestroyList();
}

void UIScrollList::DestroyList() {
    ReturnInfos();
    SetView(false);
}
