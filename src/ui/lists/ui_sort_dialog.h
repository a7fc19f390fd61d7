#pragma once

#include <string>
#include <vector>

#include "core/common/singleton_component.h"
#include "ui/buttons/ui_button.h"

// One sort key of the dialog, hidden until it has a text.
class UISortButton final : public Component {
public:
    void Initialize(UIButtonBase::CallbackSelectID callback, int id);
    void SetText(SystemStringLabel label);
    void SetText(SystemStringLabel label, const Color& color);
    void SetDebugText(const std::string& text);
    void SetCheckEnabled(bool flag) { checkImage->SetEnabled(flag); }

    void Fields(auto& f) {
        f("button", button);
        f("checkImage", checkImage);
    }

private:
    Ref<UIButton> button;
    Ref<Image> checkImage;  // on the current key
};

// Asks for the order of a list. It reports which key is tapped and stays open until the OK button's handler closes it;
// the screen names the keys, marks the current one and keeps the choice. The back key closes it without a choice.
class UISortDialog final : public SingletonComponent<UISortDialog> {
public:
    void StartDialog(UIButtonBase::CallbackSelectID sort_button_callback, UIButtonBase::CallbackDefault callback);
    void SetText(int id, SystemStringLabel label);
    void SetText(int id, SystemStringLabel label, const Color& color);
    void SetDebugText(int id, const std::string& text);
    void SetCheckEnabled(int id);
    void EndDialog();
    bool isActive() const { return m_isActive; }

    void OnAwake() override;
    void Update() override;

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("uiAnimations", uiAnimations);
        f("titleText", titleText);
        f("sortButton", sortButton);
        f("okButton", okButton);
    }

private:
    UISortButton* ButtonAt(int id) const;
    void OnEnd();

    Ref<Object> hideObject;
    std::vector<Ref<UIAnimation>> uiAnimations;
    Ref<Label> titleText;
    std::vector<Ref<UISortButton>> sortButton;
    Ref<UIButton> okButton;
    bool m_isActive = false;
};
