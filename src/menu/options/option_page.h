#pragma once

#include "menu/frame/menu_page.h"
#include "menu/options/joy_position.h"
#include "menu/widgets/compact_list.h"

class UIScrollOptionListChild;

// The rows of the list. MINIMAP_TYPE is two rows high, and MINIMAP_TYPE_TMP is the invisible row under its lower half.
enum class eOptionListType {
    LANGUAGE,
    PAD_TYPE,
    PAD_VIEW,
    PAD_SIZE,
    PAD_POS,
    BGM,
    SE,
    VIB,
    GAME_MODE,
    MINIMAP_TYPE,
    MINIMAP_TYPE_TMP,
    MINIMAP_COLOR,
    MINIMAP_ALPHA,
    MAX
};

// Edits the settings that are shared by all save slots. Changes apply at once; Back stores them and Home discards them.
class Menu_State_Option final : public MenuPage {
public:
    void OnHome() override;

    void Fields(auto& f) {
        f("optionList", optionList);
        f("joyStickPosition", joyStickPosition);
        f("joyStickAnimation", joyStickAnimation);
        f("joyStickAnnounceAnimation", joyStickAnnounceAnimation);
        f("joyStickAnnounceText", joyStickAnnounceText);
        f("joyStickButton", joyStickButton);
    }

private:
    void Build() override;
    void Open() override;
    void Back() override;
    void OnClosed() override;

    void BindControl(eOptionListType type, UIScrollOptionListChild& row);
    Callback<int> Choosing(std::function<void(int choice)> apply);
    Callback<int> Writing(auto& option);
    void BindSlider(UIScrollOptionListChild& row, int& option, void (*apply)(float share) = nullptr);
    void OnAdjustStick();

    Ref<UIScrollEquipList> optionList;
    Ref<Menu_State_Option_JoyPosition> joyStickPosition;
    Ref<UIAnimation> joyStickAnimation, joyStickAnnounceAnimation;
    Ref<Label> joyStickAnnounceText;
    Ref<UIButton> joyStickButton;

    PanelGroup m_ListView, m_StickView;
    Language m_LanguageAtOpening = Language::NONE;
};
