#include "town/guild/town_01_state_job.h"

#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/confirmation.h"
#include "ui/animation/clips.h"

using Guild::JobSlot;
using Text = SystemStringLabel;

namespace {

constexpr SELabel changeSound = SELabel::SE_SYSTEM_014;

}  // namespace

void Town_01_State_Job::BuildPanels() {
    Clips::Prepare(mainAnimations);
    BuildCards(Text::SCENE_TITLE_JOBCHANGE, Text::ANNOUNCE_GUILD02);
}

void Town_01_State_Job::FillCard(UICharaCaed_vertical& card, int position) {
    card.SetParamCharaSelect(Rules::Member(position), {this, &Town_01_State_Job::OnCharaSelect}, position);
}

void Town_01_State_Job::HidePage() {
    m_Members.Hide();
    Clips::Hide(mainAnimations);
}

void Town_01_State_Job::OnCharaSelect(int position) {
    PlaySound(Sound::confirm);
    OpenPage(Text::ANNOUNCE_GUILD05);
    m_Members.Open(position, [this] { ShowMember(); });
    ShowMember();
    m_Members.Show();
    Clips::Show(mainAnimations);
}

void Town_01_State_Job::ShowMember() {
    m_SelectSlot = JobSlot::Main;
    UpdateMain();
}

JobLabel Town_01_State_Job::Candidate(JobSlot slot) const {
    return slot == m_SelectSlot && m_SelectJob ? m_SelectJob : Guild::JobIn(m_Members.Member(), slot);
}

void Town_01_State_Job::UpdateMain() {
    const CharacterInfo& member = m_Members.Member();
    for (const JobSlot slot : {JobSlot::Main, JobSlot::Sub}) {
        const int id = static_cast<int>(slot);
        const bool isOpen = Guild::IsSlotOpen(member, slot);
        slotWindow[id]->Initialize(
            Guild::JobIn(member, slot), isOpen,
            {slot == m_SelectSlot, isOpen && !m_IsChoosingJob, {this, &Town_01_State_Job::OnSlotSelect}, id});
    }
    paramWindow->InitializeJobChange(member, Candidate(JobSlot::Main), Candidate(JobSlot::Sub));
    statusWindow->Initialize(Candidate(m_SelectSlot));
    Rules::ForEachLabel<JobLabel>([&](JobLabel job) {
        const bool isEnabled = m_IsChoosingJob && Guild::FitsSlot(member, m_SelectSlot, job);
        jobSelectWindow[job - 1]->Initialize(
            job, member.saveParam, {job == m_SelectJob, isEnabled, {this, &Town_01_State_Job::OnJobSelect}, job});
    });
}

void Town_01_State_Job::OnSlotSelect(int id) {
    PlaySound(Sound::confirm);
    const auto slot = static_cast<JobSlot>(id);
    if (std::exchange(m_SelectSlot, slot) == slot) {
        m_IsChoosingJob = true;
        m_SelectJob = Guild::JobIn(m_Members.Member(), slot);
        SetGuide(Text::ANNOUNCE_GUILD06);
        m_Members.Hide();
    }
    UpdateMain();
}

void Town_01_State_Job::OnJobSelect(int id) {
    PlaySound(Sound::confirm);
    const auto job = static_cast<JobLabel>(id);
    if (std::exchange(m_SelectJob, job) != job) return UpdateMain();
    AskConfirmation(Text::TEXT_DIALOG_CHECK_JOBCHANGE, changeSound, {this, &Town_01_State_Job::ChangeJob});
}

void Town_01_State_Job::ChangeJob() {
    Guild::ChangeJob(m_Members.Member(), m_SelectSlot, m_SelectJob);
    OnMainChancel();
}

void Town_01_State_Job::OnMainChancel() {
    m_IsChoosingJob = false;
    m_SelectJob = JobLabel::NONE;
    SetGuide(Text::ANNOUNCE_GUILD05);
    m_Members.Show();
    UpdateMain();
}

void Town_01_State_Job::OnBack() {
    if (!m_IsChoosingJob) return PartyWorkState::OnBack();
    PlaySound(Sound::cancel);
    OnMainChancel();
}
