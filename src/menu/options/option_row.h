#pragma once

#include <array>
#include <span>

#include "ui/buttons/ui_slider.h"
#include "ui/lists/option_choice.h"
#include "ui/lists/selectable_row.h"

// A row of the options page, or of the manual's list. An option row is bound in two steps: UpdateParam, then one of the
// five controls. A manual row has no controls, and its template leaves them out.
class UIScrollOptionListChild final : public SelectableRow {
public:
    using Captions = std::span<const SystemStringLabel>;
    using Chosen = GlobalDefine::CallbackSelectID;

    void UpdateParam(bool disable, SystemStringLabel main_text, SystemStringLabel sub_text, int id, int select_id,
                     GlobalDefine::CallbackSelectIDBool callback);
    void UpdateParamManual(const qLanguageText& languageText, int id, int select_id,
                           GlobalDefine::CallbackSelectIDBool callback);

    void UpdateParamButton(SystemStringLabel text, UIButtonBase::CallbackDefault button_callback);
    void UpdateParamSlider(int number, int min, int max, GlobalDefine::CallbackSelectIDBool slider_callback);
    void UpdateParamCheckBox(SystemStringLabel text1, SystemStringLabel text2, int check_no, Chosen check_callback);
    void UpdateParamColor(Captions text, int check_no, Chosen check_callback);
    void UpdateParamMiniMap(Captions text, int check_no, int color_no, Chosen check_callback);  // twice as high

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("nameText", nameText);
        f("subNameText", subNameText, Optional);
        f("iconImage", iconImage);
        f("windowImage", windowImage);
        f("buttonGroup", m_Groups[ButtonGroup], Optional);
        f("uiButton", uiButton, Optional);
        f("sliderGroup", m_Groups[SliderGroup], Optional);
        f("sliderParamText", sliderParamText, Optional);
        f("uiSlider", uiSlider, Optional);
        f("checkBoxGroup", m_Groups[CheckBoxGroup], Optional);
        f("checkBox", checkBox, Optional);
        f("colorGroup", m_Groups[ColorGroup], Optional);
        f("colorData", colorData, Optional);
        f("miniMapGroup", m_Groups[MiniMapGroup], Optional);
        f("miniMap", miniMap, Optional);
        f("miniMapSpriteChanger", miniMapSpriteChanger, Optional);
    }

private:
    enum Group { ButtonGroup, SliderGroup, CheckBoxGroup, ColorGroup, MiniMapGroup, GroupCount };
    using Choices = std::vector<Ref<OptionChoice>>;

    void ShowGroup(Group group);
    void BindChoices(const Choices& choices, Captions text, int check_no, const Chosen& callback) const;

    Ref<Label> nameText, subNameText, sliderParamText;
    Ref<Image> iconImage, windowImage;
    std::array<Ref<Object>, GroupCount> m_Groups;
    Ref<UIButton> uiButton;
    Ref<UISlider> uiSlider;
    Choices checkBox, colorData, miniMap;
    Ref<SpriteChanger> miniMapSpriteChanger;
    bool m_IsDisabled = false;
};
