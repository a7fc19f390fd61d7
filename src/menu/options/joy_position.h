#pragma once

#include <vector>

#include "ui/buttons/ui_button.h"

// A copy of the field's stick that the player drags to where the real one should be. It is on the stick's own object.
class Menu_State_Option_JoyPosition final : public Component, public PointerTarget {
public:
    void Initialize(UIButton& resetButton);
    // True takes the position and size from the options, false writes the position back.
    void SetActive(bool flag);
    void OnInitPosition();

    bool WantsDrag() const override { return true; }
    void OnDragBegin(const PointerEvent&) override { SetDragging(true); }
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { SetDragging(false); }

    void Fields(auto& f) {
        f("checkAreaRect", checkAreaRect);
        f("imageList", imageList);
    }

private:
    void MoveTo(glm::vec2 position);  // from the area's centre; the stick stays inside the area
    void SetDragging(bool dragging);

    Ref<Object> checkAreaRect;  // the stick's parent, with its pivot in the centre
    std::vector<Ref<Image>> imageList;
    Ref<UIButton> m_CancelButton;
};
