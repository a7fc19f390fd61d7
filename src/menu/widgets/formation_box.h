#pragma once

#include <array>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/all_tables.h"
#include "ui/animation/ui_animation.h"

struct CharacterInfo;

// What a formation means for one member: its name and picture, the member's cell and the two abilities of that place.
class UIStatusFormation final : public Component {
public:
    void Initialize(const CharacterInfo& member, FormationLabel label);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation, Optional);
        f("formationLabel", formationLabel);
        f("formationName", formationName, Optional);
        f("iconFormation", iconFormation);
        f("iconPos", iconPos);
        f("formationText", formationText);
    }

    Ref<UIAnimation> uiAnimation;

private:
    Ref<Label> formationLabel, formationName;
    Ref<Image> iconFormation, iconPos;
    std::array<Ref<Label>, 2> formationText;
};
