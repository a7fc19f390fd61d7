#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/input/custom_input.h"
#include "menu/frame/menu_page.h"
#include "menu/widgets/compact_list.h"
#include "ui/buttons/ui_button.h"

// The root of one page of the manual. Its labels and images are filled from the rows of Manual and ManualImage that
// have their objects' names; the others keep what the template gave them.
class UIManualPage final : public Component {
public:
    void Initialize();

    void Fields(auto& f) {
        f("imageList", imageList, Optional);
        f("textList", textList, Optional);
    }

private:
    std::vector<Ref<Image>> imageList;
    std::vector<Ref<Label>> textList;
};

// The list of the manual's chapters, and the pages of one chapter, turned by arrows or by a swipe.
class Menu_State_Manual final : public MenuPage {
public:
    void Fields(auto& f) {
        f("manualList", manualList);
        f("pageUIAnimation", pageUIAnimation);
        f("pageParent", pageParent);
        f("pageNumberText", pageNumberText);
        f("arrorButtonL", arrorButtonL);
        f("arrorButtonR", arrorButtonR);
    }

private:
    void Build() override;
    void Open() override;
    void Back() override;
    void OnClosed() override { DestroyPage(); }

    void ShowList();
    void OpenCategory(int index);
    void CreatePage(int page);  // wraps around
    void DestroyPage();
    void OnPage(int direction);
    void OnTouchStart(CustomInputEventArgs touch);
    void OnTouchEnd(CustomInputEventArgs touch);

    Ref<UIScrollEquipList> manualList;
    Ref<UIAnimation> pageUIAnimation;
    Ref<Object> pageParent;
    Ref<Label> pageNumberText;
    Ref<UIButton> arrorButtonL, arrorButtonR;

    PanelGroup m_ListView, m_PageView;
    std::vector<std::string> m_PageList;  // template names of the open chapter
    int m_Page = 0;
    Ref<Object> m_ManualPageObject;
    std::optional<float> m_TouchPos;  // x at which a swipe on the page began
};
