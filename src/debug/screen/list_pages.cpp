/*
 * Drives the debug pages that are made of rows. CreateRows yields the present rows, the scroll
 * list asks OnUpdateScrollListItem to fill each visible one, and a press on a row's button runs
 * the row's own action and then Redraw. Pages with tabs hand the tab's index to CreateRows through
 * m_Tab. The top page adds the fade-in and a way out of the scene.
 */
#include "debug/screen/list_pages.h"

#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "debug/screen/ui_scroll_debug_list_child.h"
#include "rules/m_quest.h"
#include "saving/m_save_load.h"
#include "tables/SystemStringLabel.h"

Routine DebugListPage::Open() {
    // The exchange returns the old value, so only the first opening builds the list. Later
    // openings return here and leave rows, scroll position and selection as they were.
    if (std::exchange(m_Initialize, true)) co_return;
    InitializeList();
    Restart();
}

void DebugListPage::InitializeList() {
    scrollParam.list->Initialize(0, scrollParam.listChildTemplate, {this, &DebugListPage::OnUpdateScrollListItem});
}

void DebugListPage::Restart() {
    m_List = CreateRows();
    scrollParam.selectNo = m_List.empty() ? -1 : 0;
    scrollParam.list->ChangeListMax(static_cast<int>(m_List.size()));
    // ChangeListMax keeps the old scroll position, so new rows need this explicit return to the
    // top.
    scrollParam.list->InitializeScroll(0);
}

// A change may show in other rows, and in a row's name.
void DebugListPage::Redraw() {
    m_List = CreateRows();
    scrollParam.list->UpdateCall();
}

void DebugListPage::OnSelectScrollListItem(int itemCount, bool initSelect) {
    // The list may ask for a row that is no longer there, and a tap on the row already selected
    // does nothing. With initSelect the selected row is accepted again, without the sound.
    if (itemCount < 0 || itemCount >= std::ssize(m_List) || (itemCount == scrollParam.selectNo && !initSelect)) return;
    if (!initSelect) PlaySound(Sound::confirm);
    scrollParam.selectNo = itemCount;
    scrollParam.list->UpdateCall();
}

void DebugListPage::OnUpdateScrollListItem(int no, Object& row) {
    auto& child = *row.GetComponent<UIScrollDebugListChild>();
    const auto& [name, control] = m_List[no];
    const int selectNo = scrollParam.selectNo;
    const UIScrollDebugListChild::CallbackTap tap(this, &DebugListPage::OnSelectScrollListItem);
    // Wraps a row's press so that the list is redrawn after it. The generic arguments let one
    // wrapper serve both an action without arguments and a choice that gets the button's index.
    // The press is copied, because Redraw replaces m_List, which holds the original.
    const auto thenRedraw = [this](auto press) {
        return [this, press](auto... button) {
            press(button...);
            Redraw();
        };
    };

    if (const auto* action = std::get_if<DebugRow::Action>(&control))
        child.UpdateParamButton(name, no, selectNo, tap, action->caption, {this, thenRedraw(action->press)});
    else if (const auto* choice = std::get_if<DebugRow::Choice>(&control))
        child.UpdateParamSelect(name, no, selectNo, tap, choice->captions, choice->chosen(),
                                {this, thenRedraw(choice->press)});
    else if (const auto* value = std::get_if<DebugRow::Value>(&control))
        child.UpdateParamButton4(name, no, selectNo, tap, value->text(), value->captions,
                                 {this, thenRedraw(value->press)});
    else
        child.UpdateParam(name, no, selectNo, tap);
}

Routine Debug_State_Top::Open() {
    // The page stays transparent until the list is filled and one more frame has passed. This also
    // runs on later openings, when DebugListPage::Open returns at once.
    SetAlpha(0);
    versionText->SetText(fmt::format("Ver {} [{}]", BuildParam::VERSION_NAME, SystemDefine::I().svnVersion));
    co_await DebugListPage::Open();
    co_await NextFrame();
    SetAlpha(1);
    SceneChangeManager::I()->StartFadeIn();
    co_await SceneChangeManager::FadeEnd();
}

std::vector<DebugRow> Debug_State_Top::CreateRows() const {
    return DebugRows::Top([](DebugState page) { Debug_Manager::I()->ChangeState(page); });
}

void Debug_State_Top::OnCancel() {
    PlaySound(Sound::cancel);
    MSaveLoad::SystemSave();
    MFunc::EndDebug();
    MQuest::Quest_CheckEnd();
}

void DebugTabPage::InitializeList() {
    auto& list = dynamic_cast<UIScrollDebugTabList&>(*scrollParam.list);
    list.Initialize(0, scrollParam.listChildTemplate, {this, &DebugListPage::OnUpdateScrollListItem},
                    {this, &DebugTabPage::OnTab});
    AddTabs(list);
    // Comes after AddTabs, since it only touches tabs that have been added. It sets the highlight
    // without calling OnTab, so the rows are not built twice.
    list.SetActiveTab(m_Tab);
}

void DebugTabPage::OnTab(int id) {
    if (id == m_Tab) return;
    PlaySound(Sound::confirm);
    // Must be set before Restart, whose CreateRows reads it.
    m_Tab = id;
    Restart();
}

void Debug_State_FlagList::AddTabs(UIScrollDebugTabList& list) const {
    for (const char* caption : {"001～200", "201～400", "401～600", "601～800", "801～999"}) list.AddTab(caption);
}

void Debug_State_ItemList::AddTabs(UIScrollDebugTabList& list) const {
    using Text = SystemStringLabel;
    for (const Text caption : {Text::LIST_TAB_ITEM, Text::LIST_TAB_PARTS, Text::LIST_TAB_WEAPON, Text::LIST_TAB_ARMOR,
                               Text::LIST_TAB_NOTEQUIP, Text::LIST_TAB_RUNE})
        list.AddTab(caption);
}
