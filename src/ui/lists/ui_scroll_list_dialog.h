/*
 * Declares two list windows built on UIScrollListBase, and the parameter structs that pair a list
 * with the name of its row template. A screen passes such a struct to Initialize together with the
 * number of rows and a binder, and Begin of the base class takes over from there. The dialog adds
 * an OK button, the order list numbers in its header.
 */
#pragma once

#include "ui/buttons/ui_button.h"
#include "ui/lists/ui_scroll_list_base.h"

// Declared ahead because the parameter structs hold references to the lists, while the lists take
// those structs in Initialize.
class UIScrollListDialog;
class UIScrollOrderList;

struct UIScrollParamDialog {
    Ref<UIScrollListDialog> scrollList;
    std::string listChildTemplate;  // name of the row's template

    void Fields(auto& f) {
        f("scrollList", scrollList);
        f("listChildTemplate", listChildTemplate);
    }
};

// The list within a dialog, with an OK button that shows once it has a name.
class UIScrollListDialog final : public UIScrollListBase {
public:
    UIScrollListDialog() : UIScrollListBase("UIScrollListDialog") {}

    void Initialize(int list_max, const UIScrollParamDialog& scroll_param, SystemStringLabel window_name,
                    Binder list_callback, UIButtonBase::CallbackDefault callback);
    void InitializeButtonName(SystemStringLabel label);
    void EndAnimation() { uiListAnimation->StartAnimation(eUIAnimationPlayType::END); }

    // Keeps the list out of view until a screen opens it.
    void OnAwake() override { SetView(false); }

    void Fields(auto& f) {
        // The base class has parts of its own to bind; without this call they would stay empty.
        UIScrollListBase::Fields(f);
        f("okButton", okButton);
        // The key differs from the member's name, and UIScrollOrderList binds the same inherited
        // member as "uiListAnimation". Templates of the two aren't interchangeable.
        f("uiAnimation", uiListAnimation);
    }

private:
    Ref<UIButton> okButton;
};

struct UIScrollOrderParam {
    Ref<UIScrollOrderList> list;
    std::string listChildTemplate;
    // Absent from Fields, so it isn't read from the template but set while the game runs.
    int selectNo = -1;  // -1: none

    void Fields(auto& f) {
        f("list", list);
        f("listChildTemplate", listChildTemplate);
    }
};

class UIScrollReportList;            // the workshop's report of a business day
class UIScrollReportList_AddWindow;  // its summary

struct UIScrollReportParam {
    Ref<UIScrollReportList> list;
    std::string listChildTemplate;
    Ref<UIScrollReportList_AddWindow> addWindow;
    int selectNo = -1;  // -1: none

    void Fields(auto& f) {
        f("list", list);
        f("listChildTemplate", listChildTemplate);
        f("addWindow", addWindow);
    }
};

// A list with column labels and numbers in its header: the shop's shelves.
class UIScrollOrderList final : public UIScrollListBase {
public:
    UIScrollOrderList() : UIScrollListBase("UIScrollOrderList") {}

    void Initialize(int list_max, const UIScrollOrderParam& scroll_param, SystemStringLabel window_name,
                    Binder callback) {
        // Starts no animation, unlike the dialog's Initialize; the screen calls StartAnimation
        // itself.
        Begin(list_max, scroll_param.listChildTemplate, window_name, std::move(callback));
    }
    void SetOrderNume(int no, int param);
    void HideOrderNume(int no);
    void StartAnimation(eUIAnimationPlayType type, bool play) { uiListAnimation->StartAnimation(type, play); }

    void Fields(auto& f) {
        UIScrollListBase::Fields(f);
        f("orderNumText", orderNumText, Optional);
        f("uiListAnimation", uiListAnimation);
    }

private:
    // Optional, so it may be empty. SetOrderNume and HideOrderNume therefore go through FindLabel
    // and test the result.
    std::vector<Ref<Label>> orderNumText;
};
