#pragma once

#include <string>
#include <vector>

#include "ui/buttons/ui_button.h"

// A row of category buttons across a bar. The buttons are lent by the object pool and belong to the bar set up last;
// the screen keeps the chosen category.
class UIListCategory final : public Component {
public:
    void Initialize(int button_num, float magine,
                    UIButtonBase::CallbackSelectID callback);  // magine: between two buttons
    void Destroy();
    void SetSelectEffect(int id, bool flag);
    void SetText(int id, SystemStringLabel label);
    void SetDebugText(int id, const std::string& text);
    void SetInterractable(int id, bool flag);
    bool GetRentalFlag() const { return m_RentalFlag; }

    void OnDestroy() override { Destroy(); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("uiAnimation", uiAnimation);
    }

    UIAnimationController uiAnimation;

private:
    UIButton* Find(int id) const;

    Ref<Object> hideObject;
    std::vector<Ref<UIButton>> m_ButtonList;
    bool m_RentalFlag = false;
};
