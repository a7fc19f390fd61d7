#include "creation/chara_create_choosers.h"

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "engine/base/at.h"
#include "panels/details/ui_info_god.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"

using Text = SystemStringLabel;

namespace {

constexpr std::array godTabs{Catalog::Tab{.title = Text::LABEL_FAITH_LIST}};

GodLabel GodOfRow(int index) { return static_cast<GodLabel>(index + 1); }

}  // namespace

void UICharaCreateJobSelect::SetJob(JobLabel label, int gen) {
    const db::Job& job = Rules::Row(label);
    GlobalDefine::LabelSetText(jonNameText, job.JobName);
    for (const int type : {0, 1})
        At(jobImages, type) = GlobalParam::I()->GetSystemAtlas01(MFunc::GetFaceFileName(job, gen, type, false));
    SetSelectFlag(false);
}

void UICharaCreateJobSelect::SetSelectFlag(bool flag) {
    selectImage->SetEnabled(flag);
    jobImageObject->sprite = jobImages[flag];
}

void UICharaCreateJobSelect::SetCallback(GlobalDefine::CallbackSelectID callback, int id) {
    button->onTap.Clear();
    button->onTap.Add({this, [callback, id] { callback(id); }});
}

CharaCreatePage::Frame CharaCreate_State_Job::BuildPanels() {
    Clips::Prepare(uiAnimation);
    for (int id = 0; id < std::ssize(jobSelect); ++id) {
        At(jobSelect, id)->SetJob(At(CreationDraft::initJob, id), Manager().selectGen);
        At(jobSelect, id)->SetCallback({this, &CharaCreate_State_Job::OnSelectButton}, id);
    }
    ShowSelection();
    return {.guide = Text::ANNOUNCE_CHARACREATE02};
}

Routine CharaCreate_State_Job::ShowPanels() {
    Clips::Show(uiAnimation);
    co_await Clips::Still(uiAnimation);
}

Routine CharaCreate_State_Job::HidePanels() {
    Clips::Hide(uiAnimation);
    co_await Clips::Still(uiAnimation);
}

void CharaCreate_State_Job::ShowSelection() {
    for (int id = 0; const auto& tile : jobSelect) tile->SetSelectFlag(id++ == Manager().selectJob);
    GlobalDefine::LabelSetText(jobInfoText, Rules::Row(Manager().SelectedJob()).JobText);
}

void CharaCreate_State_Job::OnSelectButton(int select_id) {
    if (select_id == Manager().selectJob) return GoOn(eCharaCreateState::CHARA);
    Manager().selectJob = select_id;
    ShowSelection();
    PlaySound(Sound::confirm);
}

CharaCreatePage::Frame CharaCreate_State_God::BuildPanels() {
    const auto bind = [](const CatalogList::RowView& row) {
        row->UpdateParam(GodOfRow(row.index), row.index, row.selectNo, row.tap);
    };
    const auto confirm = [](int index) {
        Manager().selectGod = GodOfRow(index);
        GoOn(eCharaCreateState::CHARA);
    };
    scrollParam.Open(godTabs, {.build = [] { return static_cast<int>(GodLabel::GOD_13_FARM); },
                               .bind = bind,
                               .select = [this](int index) { return ShowDetails(GodOfRow(index)); },
                               .confirm = confirm});
    scrollParam.Select(Manager().selectGod - 1);
    return {.guide = Text::ANNOUNCE_CHARACREATE03};
}

Routine CharaCreate_State_God::ShowPanels() { return scrollParam.ShowAndWait(); }

Routine CharaCreate_State_God::HidePanels() {
    co_await scrollParam.Close();
    m_InfoGod = nullptr;
}

int CharaCreate_State_God::ShowDetails(GodLabel god) {
    if (!m_InfoGod) m_InfoGod = scrollParam.Window().CreateInfoWindow<UIInfoGod>(godInfoPrefab, 0);
    if (!m_InfoGod) return -1;
    m_InfoGod->Initialize(god);
    return 0;
}

CharaCreatePage::Frame CharaCreate_State_NameEntry::BuildPanels() {
    UINameEntry& keyboard = *uiNameEntry;
    // First, because SelectCategory shows a bar that an earlier visit has hidden.
    Clips::Prepare(keyboard.uiListCategory, keyboard.returnButton, keyboard.uiAnimation);
    keyboard.category = 0;
    keyboard.SelectCategory({this, &CharaCreate_State_NameEntry::OnCategory});
    keyboard.Initialize(Manager().selectName, {this, &CharaCreate_State_NameEntry::OnOK});
    keyboard.returnButton->SetCallback({this, &CharaCreatePage::OnBack});
    keyboard.UpdateButtonText();
    return {.guide = Text::ANNOUNCE_CHARACREATE07, .hasHeader = false, .fadesIn = true};
}

Routine CharaCreate_State_NameEntry::ShowPanels() {
    const UINameEntry& keyboard = *uiNameEntry;
    Clips::Show(keyboard.uiListCategory, keyboard.returnButton, keyboard.uiAnimation);
    co_await Clips::Still(keyboard.uiListCategory, keyboard.returnButton, keyboard.uiAnimation);
}

Routine CharaCreate_State_NameEntry::HidePanels() {
    const UINameEntry& keyboard = *uiNameEntry;
    Clips::Hide(keyboard.uiListCategory, keyboard.returnButton, keyboard.uiAnimation);
    co_await Clips::Still(keyboard.uiListCategory, keyboard.returnButton, keyboard.uiAnimation);
    keyboard.uiListCategory->Destroy();
}

void CharaCreate_State_NameEntry::OnCategory(int id) {
    if (id == uiNameEntry->category) return;
    uiNameEntry->uiListCategory->SetSelectEffect(std::exchange(uiNameEntry->category, id), false);
    uiNameEntry->uiListCategory->SetSelectEffect(id, true);
    PlaySound(Sound::confirm);
    uiNameEntry->UpdateButtonText();
}

void CharaCreate_State_NameEntry::OnOK() {
    Manager().selectName = uiNameEntry->GetSettingName();
    GoOn(eCharaCreateState::CHARA);
}
