#pragma once

#include <vector>

#include "engine/stage/canvas/button.h"

enum class ButtonExColorType { Normal, Command };
ENUM_NAMES(ButtonExColorType, "Normal", "Command")

enum class ButtonExState { Normal, Pressed, Disabled };

// The pictures and texts that a ButtonEx of the same object colours.
class ButtonExDoStateTransition final : public Component {
public:
    void Apply(ButtonExState state);

    void Fields(auto& f) {
        f("imageList", imageList, Optional);
        f("textMeshList", textMeshList, Optional);
        f("colorType", colorType);
    }

private:
    std::vector<Ref<Graphic>> imageList, textMeshList;
    ButtonExColorType colorType = ButtonExColorType::Normal;
};

// A button that colours a whole list of pictures and texts by its look.
class ButtonEx final : public Button {
    void OnLookChanged(ButtonLook look) override;
};

// A button that dims its texts while pressed or disabled.
class ChildColorChangeButton final : public Button {
    void OnLookChanged(ButtonLook look) override;
};
