#pragma once

#include <array>
#include <string>

#include "catalog/catalog_list.h"
#include "creation/chara_create_page.h"
#include "ui/entry/ui_name_entry.h"

// The three pages that choose one value of the draft and return to the member editor.

class UIInfoGod;

// A job's tile: its face and name.
class UICharaCreateJobSelect final : public Component {
public:
    void SetJob(JobLabel label, int gen);
    void SetSelectFlag(bool flag);
    void SetCallback(GlobalDefine::CallbackSelectID callback, int id);

    void Fields(auto& f) {
        f("button", button);
        f("selectImage", selectImage);
        f("jonNameText", jonNameText);
        f("jobImageObject", jobImageObject);
    }

private:
    Ref<Button> button;
    Ref<Image> selectImage, jobImageObject;
    Ref<Label> jonNameText;

    std::array<SpritePtr, 2> jobImages;  // not selected, selected
};

// The first tap on a tile already changes the draft, so going back keeps it.
class CharaCreate_State_Job final : public CharaCreatePage {
public:
    void OnSelectButton(int select_id);

    void Fields(auto& f) {
        CharaCreatePage::Fields(f);
        f("jobSelect", jobSelect);
        f("jobInfoText", jobInfoText);
        f("uiAnimation", uiAnimation);
    }

private:
    Frame BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;
    void ShowSelection();

    std::array<Ref<UICharaCreateJobSelect>, CreationDraft::initJob.size()> jobSelect;  // by job number
    Ref<Label> jobInfoText;
    Ref<UIAnimation> uiAnimation;
};

// Only the second tap on a row changes the draft, so going back keeps the old god.
class CharaCreate_State_God final : public CharaCreatePage {
public:
    void Fields(auto& f) {
        CharaCreatePage::Fields(f);
        f("scrollParam", scrollParam);
        f("godInfoPrefab", godInfoPrefab);
    }

private:
    Frame BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;
    int ShowDetails(GodLabel god);

    CatalogList scrollParam;
    std::string godInfoPrefab;

    Ref<UIInfoGod> m_InfoGod;
};

class CharaCreate_State_NameEntry final : public CharaCreatePage {
public:
    void OnCategory(int id);
    void OnOK();

    void Fields(auto& f) {
        CharaCreatePage::Fields(f);
        f("uiNameEntry", uiNameEntry);
    }

private:
    Frame BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;

    Ref<UINameEntry> uiNameEntry;
};
