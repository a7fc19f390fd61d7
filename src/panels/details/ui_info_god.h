/*
 * Declares a panel whose Initialize fills the widgets that Fields binds by name, so the binding
 * has to come before the first Initialize.
 */
#pragma once

#include <array>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/info_panel.h"
#include "tables/GodLabel.h"

// The details of a god, with the three blessings.
class UIInfoGod final : public InfoPanel {
public:
    void Initialize(GodLabel label);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("godText", godText);
        f("godIcon", godIcon);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
        f("paramLabel", paramLabel);
        f("paramText", paramText);
        f("paramIcon", paramIcon);
        f("paramFrame", paramFrame);
    }

private:
    Ref<Label> godText;
    Ref<Image> godIcon;
    Ref<Label> infoLabel, infoText, paramLabel;
    // Index i means the same blessing slot in all three arrays, and matches EnchantMagicAbility[i]
    // of the god's row.
    std::array<Ref<Label>, 3> paramText;
    std::array<Ref<Image>, 3> paramIcon, paramFrame;
};
