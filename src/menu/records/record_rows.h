#pragma once

#include <vector>

#include "panels/info_panel.h"
#include "rules/list_names.h"
#include "tables/TrophyTableLabel.h"
#include "ui/buttons/ui_button.h"
#include "ui/parts/ui_gauge.h"

// One of the five rows of a record panel.
class RecordRow : public InfoPanel {
public:
    void SetCallback(GlobalDefine::CallbackSelectID callback, int id);
    void SetSelected(bool selected) { selectImage->SetEnabled(selected); }

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("selectImage", selectImage);
        f("nameText", nameText);
        f("iconImage", iconImage);
    }

protected:
    Ref<Label> nameText;
    Ref<Image> iconImage;

private:
    Ref<Image> selectImage;
};

// A row of the encyclopedia or of the event notes.
class UIBookListParam final : public RecordRow {
public:
    void Initialize(EquipLabel label);
    void Initialize(PartsLabel label);
    void Initialize(RuneLabel label);
    void Initialize(EnemyLabel label);
    void Initialize(EventNoteLabel label);

    void Fields(auto& f) {
        RecordRow::Fields(f);
        f("noText", noText);
        f("checkImage", checkImage);
        f("newIcon", newIcon);
    }

private:
    void Show(int number, const ListName& name, bool isComplete, bool isNew);

    Ref<Label> noText;
    Ref<Image> checkImage;
    Ref<Object> newIcon;
};

// A trophy's stars and next reward, with either the claim button or the progress towards it.
class UITrophyListParam final : public RecordRow {
public:
    void Initialize(TrophyTableLabel label, GlobalDefine::CallbackSelectID get_callback, int id);

    void Fields(auto& f) {
        RecordRow::Fields(f);
        f("stars", stars);
        f("presentText", presentText);
        f("barObject", barObject);
        f("uiGauge", uiGauge);
        f("nowText", nowText);
        f("maxText", maxText);
        f("getButton", getButton);
    }

private:
    Ref<StarIconController> stars;
    Ref<Label> presentText, nowText, maxText;
    Ref<Object> barObject;
    Ref<UIGauge> uiGauge;
    Ref<UIButton> getButton;
};
