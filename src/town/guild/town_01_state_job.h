#pragma once

#include <array>
#include <vector>

#include "catalog/member_bar.h"
#include "panels/members/ui_info_status_window.h"
#include "town/frame/party_work_state.h"
#include "town/guild/guild_rules.h"
#include "town/guild/job_panels.h"

// The change of jobs: first a member, then the main or the sub slot, then a job, with a preview of what it would give.
class Town_01_State_Job final : public PartyWorkState {
public:
    void OnBack() override;

    void Fields(auto& f) {
        PartyWorkState::Fields(f);
        m_Members.Fields(f);
        f("slotWindow", slotWindow);
        f("jobSelectWindow", jobSelectWindow);
        f("paramWindow", paramWindow);
        f("statusWindow", statusWindow);
        f("mainAnimations", mainAnimations);
    }

private:
    void BuildPanels() override;
    void FillCard(UICharaCaed_vertical& card, int position) override;
    void HidePage() override;
    void ReleasePage() override { m_Members.Release(); }

    void OnCharaSelect(int position);
    void ShowMember();
    JobLabel Candidate(Guild::JobSlot slot) const;  // the slot's job if the change were made
    void UpdateMain();
    void OnSlotSelect(int id);
    void OnJobSelect(int id);
    void ChangeJob();
    void OnMainChancel();

    MemberBar m_Members;
    std::array<Ref<UIJobChangeSlot>, 2> slotWindow;                         // by Guild::JobSlot
    std::array<Ref<UIJobChangeSelect>, JobLabel::Num - 1> jobSelectWindow;  // in the order of the labels
    Ref<UIInfoStatusWindow> paramWindow;
    Ref<UIJobChangeStatus> statusWindow;
    std::vector<Ref<UIAnimation>> mainAnimations;  // of all these panels

    Guild::JobSlot m_SelectSlot = Guild::JobSlot::Main;
    bool m_IsChoosingJob = false;
    JobLabel m_SelectJob = JobLabel::NONE;
};
