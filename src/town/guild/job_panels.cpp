#include "town/guild/job_panels.h"

#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"
#include "town/guild/guild_rules.h"

using namespace Panel;
using GlobalDefine::FCOLOR_DEFAULT, GlobalDefine::FCOLOR_LABEL;
using Rules::Row;
using Text = SystemStringLabel;

void JobButton::OnAwake() { GetComponent<Button>()->onTap.Add({this, &JobButton::OnButton}); }

void JobButton::SetChoice(Choice choice) {
    m_Choice = std::move(choice);
    GetComponent<Button>()->SetInteractable(m_Choice.enabled);
    listWindow.SetParamJobSlot(m_Choice.selected, m_Choice.enabled);
}

void UIJobChangeSlot::Initialize(JobLabel label, bool isOpen, Choice choice) {
    if (isOpen && label) {
        SetName(nameText, iconImage, Row(label).JobName, Row(label).IconName);
    } else {
        SetText(nameText, isOpen ? Text::TEXT_HYPHEN5 : Text::TEXT_SUBJOB_LOCK, FCOLOR_LABEL());
        SetIcon(iconImage, isOpen ? "" : GlobalDefine::LOCK_ICON);
    }
    SetChoice(std::move(choice));
}

void UIJobChangeSelect::Initialize(JobLabel label, const CharacterSaveParam& member, Choice choice) {
    const db::Job& job = Row(label);
    const bool isOpen = Guild::IsJobOpen(label);
    SetIcon(iconImage, At(job.Win01_Image, member.gen));
    iconImage->color = isOpen ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1};
    if (isOpen)
        SetText(nameText, job.JobName, FCOLOR_DEFAULT());
    else
        SetText(nameText, Text::TEXT_JOB_LOCK, FCOLOR_LABEL());

    LabelSetText(selectText, label == member.mainJob ? Text::LABEL_MAIN_JOB : Text::LABEL_SUB_JOB);
    selectText->SetEnabled(label == member.mainJob || label == member.subJob);
    choice.enabled = choice.enabled && isOpen;
    SetChoice(std::move(choice));
}

void UIJobChangeStatus::Initialize(JobLabel label) {
    if (!label) return;
    LabelSetText(limitLabel, Text::LABEL_EQUIP_LIMIT);
    UILimitIcon::InitializeCategories(limitIcon, Row(label).EquipLimit);
    LabelSetText(infoLabel, Text::LABEL_JOB_INFO);
    LabelSetText(infoText, Row(label).JobText);
}
