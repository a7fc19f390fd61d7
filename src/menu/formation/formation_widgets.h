#pragma once

#include <string_view>

#include "engine/stage/canvas/button.h"
#include "menu/widgets/formation_box.h"
#include "ui/lists/selectable_row.h"

// The window of one party position. It reports that position.
class UIWindowFormation final : public Component {
public:
    void Initialize(const CharacterInfo& member, FormationLabel label, bool select,
                    GlobalDefine::CallbackSelectID callback);
    void SetSelect(bool flag);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("formationBox", formationBox);
        f("nameText", nameText);
        f("selectImage", selectImage);
        f("selectButton", selectButton);
    }

private:
    Ref<UIAnimation> uiAnimation;  // lifts the window while it is picked
    Ref<UIStatusFormation> formationBox;
    Ref<Label> nameText;
    Ref<Image> selectImage;
    Ref<Button> selectButton;
};

// A cell of the formation's grid. It reports the party position of the member in it.
class UIFormationMapPoint final : public Component {
public:
    void UpdateParam(const CharacterInfo* member, bool select, GlobalDefine::CallbackSelectID callback);
    Object& Face() const { return charaImage->GetObject(); }

    void Fields(auto& f) {
        f("selectImage", selectImage);
        f("charaImage", charaImage);
        f("uiEffect", uiEffect);
        f("tapButton", tapButton);
    }

private:
    Ref<Image> selectImage, charaImage;
    Ref<UISelectAnimation> uiEffect;
    Ref<Button> tapButton;
};

class UIScrollListChild_Formation final : public SelectableRow {
public:
    void UpdateParam(FormationLabel label, int id, int select_id, bool select_enable,
                     GlobalDefine::CallbackSelectIDBool callback);

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("iconImage", iconImage);
        f("selectText", selectText);
        f("formationNameText", formationNameText);
    }

private:
    Ref<Image> iconImage;
    Ref<Label> selectText, formationNameText;
};
