#pragma once

#include <array>
#include <span>
#include <string>

#include "ui/buttons/ui_button.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_list_window.h"

// A row of a debug list in one of four shapes. Rows are recycled, so each UpdateParam sets everything: `id` is the
// row's index, `select_id` that of the selected row, and `callback` reports a tap on the row itself.
class UIScrollDebugListChild final : public InfiniteScrollItemBase {
public:
    using CallbackTap = GlobalDefine::CallbackSelectIDBool;

    void UpdateParam(const std::string& name, int id, int select_id, CallbackTap callback);
    void UpdateParamButton(const std::string& name, int id, int select_id, CallbackTap callback,
                           const std::string& buttonText, UIButtonBase::CallbackDefault button_callback);
    // A `selectNo` other than 0 and 1 highlights neither choice.
    void UpdateParamSelect(const std::string& name, int id, int select_id, CallbackTap callback,
                           std::span<const std::string, 2> selectText, int selectNo,
                           UIButtonBase::CallbackSelectID button_callback);
    void UpdateParamButton4(const std::string& name, int id, int select_id, CallbackTap callback,
                            const std::string& numText, std::span<const std::string, 4> buttonText,
                            UIButtonBase::CallbackSelectID button_callback);
    void OnSelect() { m_Callback(m_SelectID, false); }

    static void Handlers(auto& h) { h("OnSelect", &UIScrollDebugListChild::OnSelect); }
    void Fields(auto& f) {
        f("nameText", nameText);
        f("buttonGroup", buttonGroup);
        f("buttonObject", buttonObject);
        f("selectGroup", selectGroup);
        f("selectButtonText", selectButtonText);
        f("selectButtonImage", selectButtonImage);
        f("selectButtonObject", selectButtonObject);
        f("button4Group", button4Group);
        f("button4Text", button4Text);
        f("button4Object", button4Object);
        f("listWindow", listWindow);
    }

private:
    void Show(const Object* group, const std::string& name, int id, int select_id, CallbackTap callback);

    Ref<Label> nameText;
    Ref<Object> buttonGroup, selectGroup, button4Group;
    Ref<UIButton> buttonObject;
    std::array<Ref<Label>, 2> selectButtonText;
    std::array<Ref<Image>, 2> selectButtonImage;  // the highlights
    std::array<Ref<Button>, 2> selectButtonObject;
    Ref<Label> button4Text;
    std::array<Ref<UIButton>, 4> button4Object;
    UIListWindow listWindow;

    CallbackTap m_Callback;
    int m_SelectID = 0;
};
