#pragma once

#include <array>

#include "core/common/singleton_component.h"
#include "ui/buttons/ui_button.h"

enum class eMapCommandType { OK, MENU, RECOVERY, EXIT, SAVE };

// The field's buttons: OK, and a ring of four that a toggle folds away.
class MapCommandButonController final : public SingletonComponent<MapCommandButonController> {
public:
    void Initialize(UIButtonBase::CallbackSelectID callback);  // it gets an eMapCommandType
    void SetActive(bool flag);
    void UpdateText();
    void SetOKButtonInteractable(bool flag);

    // `command_button`: the toggle as well.
    void StartAnimation(bool command_button) { Show(true, command_button); }
    void StartAnimationWait() { Show(false, true); }
    void EndAnimation(bool command_button);
    void SkipEndAnimation();

    void OnCommand();
    void OnDebugMode();

    void Fields(auto& f) {
        f("canvasGroup", canvasGroup);
        f("ringButtonCanvasGroup", ringButtonCanvasGroup);
        f("uiOkButton", uiOkButton);
        f("uiCommandButton", uiCommandButton);
        f("uiButton", uiButton);
        f("debugButton", debugButton);
    }
    static void Handlers(auto& h) { h("OnDebugMode", &MapCommandButonController::OnDebugMode); }

private:
    void Show(bool play, bool command_button);
    void FollowRing();

    Ref<AlphaGroup> canvasGroup, ringButtonCanvasGroup;
    Ref<UIButton> uiOkButton, uiCommandButton;
    std::array<Ref<UIButton>, 4> uiButton;  // in the order of their commands
    Ref<Object> debugButton;
};
