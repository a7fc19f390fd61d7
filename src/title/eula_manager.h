#pragma once

#include "core/common/singleton_component.h"
#include "ui/buttons/ui_button.h"

// The title's panel that asks for consent to the terms of use.
class EulaManager final : public SingletonComponent<EulaManager> {
public:
    void Initialize(UIButtonBase::CallbackDefault yes_callback, UIButtonBase::CallbackDefault no_callback);
    void SetActive(bool flag) { hideObject->SetActive(flag); }

    void OnAwake() override { SetActive(false); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("mainText", mainText);
        f("versionText", versionText);
        f("buttonYes", buttonYes);
        f("buttonNo", buttonNo);
    }

private:
    Ref<Object> hideObject;
    Ref<Label> mainText, versionText;
    Ref<UIButton> buttonYes, buttonNo;
};
