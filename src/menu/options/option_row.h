/*
 * Holds the references and the state of a list row whose content is replaced at each bind. The
 * caller picks the control by the method it calls; ShowGroup then switches the panels, and
 * BindChoices serves the three kinds that are made of boxes. Captions are read only during the
 * call, whereas the callbacks are kept for later.
 */
#pragma once

#include <array>
#include <span>

#include "ui/buttons/ui_slider.h"
#include "ui/lists/option_choice.h"
#include "ui/lists/selectable_row.h"

// A row of the options page, or of the manual's list. An option row is bound in two steps: UpdateParam, then one of the
// five controls. A manual row has no controls.
class UIScrollOptionListChild final : public SelectableRow {
public:
    using Captions = std::span<const SystemStringLabel>;
    using Chosen = GlobalDefine::CallbackSelectID;

    // Called after a control method instead of before it, this would leave the control with the
    // disabled state of the previous bind.
    void UpdateParam(bool disable, SystemStringLabel main_text, SystemStringLabel sub_text, int id, int select_id,
                     GlobalDefine::CallbackSelectIDBool callback);
    void UpdateParamManual(const qLanguageText& languageText, int id, int select_id,
                           GlobalDefine::CallbackSelectIDBool callback);

    void UpdateParamButton(SystemStringLabel text, UIButtonBase::CallbackDefault button_callback);
    // `number` is the starting value. The callback gets the new value and whether a sound should
    // be played.
    void UpdateParamSlider(int number, int min, int max, GlobalDefine::CallbackSelectIDBool slider_callback);
    // check_no is the index of the ticked box, 0 or 1 here.
    void UpdateParamCheckBox(SystemStringLabel text1, SystemStringLabel text2, int check_no, Chosen check_callback);
    void UpdateParamColor(Captions text, int check_no, Chosen check_callback);
    void UpdateParamMiniMap(Captions text, int check_no, int color_no, Chosen check_callback);  // twice as high

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("windowImage", windowImage);
        // Optional because a manual row has no controls. The control methods must not be called on
        // such a row.
        f("controls", m_Controls, Optional);
    }

private:
    // The values index `groups` and GroupCount is its size, so a new group goes before GroupCount
    // and needs its own entry in Controls::Fields.
    enum Group { ButtonGroup, SliderGroup, CheckBoxGroup, ColorGroup, MiniMapGroup, GroupCount };
    using Choices = std::vector<Ref<OptionChoice>>;

    struct Controls {
        void Fields(auto& f) {
            f("subNameText", subNameText);
            f("buttonGroup", groups[ButtonGroup]);
            f("uiButton", uiButton);
            f("sliderGroup", groups[SliderGroup]);
            f("sliderParamText", sliderParamText);
            f("uiSlider", uiSlider);
            f("checkBoxGroup", groups[CheckBoxGroup]);
            f("checkBox", checkBox);
            f("colorGroup", groups[ColorGroup]);
            f("colorData", colorData);
            f("miniMapGroup", groups[MiniMapGroup]);
            f("miniMap", miniMap);
            f("miniMapSpriteChanger", miniMapSpriteChanger);
        }

        Ref<Label> subNameText, sliderParamText;
        std::array<Ref<Object>, GroupCount> groups;
        Ref<UIButton> uiButton;
        Ref<UISlider> uiSlider;
        // A box's position is its choice number, so these lists must be in the order of the
        // captions.
        Choices checkBox, colorData, miniMap;
        Ref<SpriteChanger> miniMapSpriteChanger;
    };

    void ShowGroup(Group group);
    void BindChoices(const Choices& choices, Captions text, int check_no, const Chosen& callback) const;

    Ref<Label> nameText;
    Ref<Image> iconImage, windowImage;
    Controls m_Controls;
    // Written by UpdateParam alone; UpdateParamManual leaves it as it was.
    bool m_IsDisabled = false;
};
