#include "ui/buttons/button_ex.h"

#include <array>
#include <optional>

#include "engine/stage/text/label.h"

namespace {

constexpr Color Gray(int value, float alpha = 1) {
    const float part = static_cast<float>(value) / 255;
    return {part, part, part, alpha};
}
constexpr Color white;

// By ButtonExState.
using Colors = std::array<Color, 3>;
constexpr Colors normal_Image{white, Gray(200), Gray(144)};
constexpr Colors normal_Text{white, white, Gray(128)};
constexpr Colors command_Image{white, Gray(200), Gray(144, 0.5f)};
constexpr Colors command_Text{white, white, Gray(255, 0.5f)};

// None for the mark of a selected button, which changes no colour.
std::optional<ButtonExState> StateOf(ButtonLook look) {
    switch (look) {
        case ButtonLook::Selected:
            return std::nullopt;
        case ButtonLook::Pressed:
            return ButtonExState::Pressed;
        case ButtonLook::Disabled:
            return ButtonExState::Disabled;
        default:
            return ButtonExState::Normal;
    }
}

void DimLabels(const Object& tree, float alpha) {
    if (auto* label = tree.GetComponent<Label>()) label->color.a = alpha;
    for (const auto& child : tree.Children()) DimLabels(*child, alpha);
}

}  // namespace

void ButtonExDoStateTransition::Apply(ButtonExState state) {
    const bool isCommand = colorType == ButtonExColorType::Command;
    const auto paint = [state](const std::vector<Ref<Graphic>>& list, const Colors& colors) {
        for (const auto& graphic : list)
            if (graphic) graphic->color = colors[static_cast<std::size_t>(state)];
    };
    paint(imageList, isCommand ? command_Image : normal_Image);
    paint(textMeshList, isCommand ? command_Text : normal_Text);
}

void ButtonEx::OnLookChanged(ButtonLook look) {
    auto* transition = GetComponent<ButtonExDoStateTransition>();
    const auto state = StateOf(look);
    if (transition && state) transition->Apply(*state);
}

void ChildColorChangeButton::OnLookChanged(ButtonLook look) {
    const auto state = StateOf(look);
    if (state && Target()) DimLabels(Target()->GetObject(), *state == ButtonExState::Normal ? 1 : 0.5f);
}
