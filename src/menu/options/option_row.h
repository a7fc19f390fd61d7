#pragma once

#include <array>
#include <span>

#include "ui/buttons/ui_slider.h"
#include "ui/lists/option_choice.h"
#include "ui/lists/selectable_row.h"

// A row of the manual's list.
class UIScrollManualListChild : public SelectableRow {
public:
    void UpdateParamManual(const qLanguageText& languageText, int id, int select_id,
                           GlobalDefine::CallbackSelectIDBool callback);

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("windowImage", windowImage);
    }

protected:
    Ref<Label> nameText;
    Ref<Image> iconImage, windowImage;
};

// A row of the options page: the same with controls. It is bound in two steps: UpdateParam, then one of the five.
class UIScrollOptionListChild final : public UIScrollManualListChild {
public:
    using Captions = std::span<const SystemStringLabel>;
    using Chosen = GlobalDefine::CallbackSelectID;

    void UpdateParam(bool disable, SystemStringLabel main_text, SystemStringLabel sub_text, int id, int select_id,
                     GlobalDefine::CallbackSelectIDBool callback);

    void UpdateParamButton(SystemStringLabel text, UIButtonBase::CallbackDefault button_callback);
    void UpdateParamSlider(int number, int min, int max, GlobalDefine::CallbackSelectIDBool slider_callback);
    void UpdateParamCheckBox(SystemStringLabel text1, SystemStringLabel text2, int check_no, Chosen check_callback);
    void UpdateParamColor(Captions text, int check_no, Chosen check_callback);
    void UpdateParamMiniMap(Captions text, int check_no, int color_no, Chosen check_callback);  // twice as high

    void Fields(auto& f) {
        UIScrollManualListChild::Fields(f);
        f("subNameText", subNameText);
        f("buttonGroup", m_Groups[ButtonGroup]);
        f("uiButton", uiButton);
        f("sliderGroup", m_Groups[SliderGroup]);
        f("sliderParamText", sliderParamText);
        f("uiSlider", uiSlider);
        f("checkBoxGroup", m_Groups[CheckBoxGroup]);
        f("checkBox", checkBox);
        f("colorGroup", m_Groups[ColorGroup]);
        f("colorData", colorData);
        f("miniMapGroup", m_Groups[MiniMapGroup]);
        f("miniMap", miniMap);
        f("miniMapSpriteChanger", miniMapSpriteChanger);
    }

private:
    enum Group { ButtonGroup, SliderGroup, CheckBoxGroup, ColorGroup, MiniMapGroup, GroupCount };
    using Choices = std::vector<Ref<OptionChoice>>;

    void ShowGroup(Group group);
    void BindChoices(const Choices& choices, Captions text, int check_no, const Chosen& callback) const;

    Ref<Label> subNameText, sliderParamText;
    std::array<Ref<Object>, GroupCount> m_Groups;
    Ref<UIButton> uiButton;
    Ref<UISlider> uiSlider;
    Choices checkBox, colorData, miniMap;
    Ref<SpriteChanger> miniMapSpriteChanger;
    bool m_IsDisabled = false;
};
