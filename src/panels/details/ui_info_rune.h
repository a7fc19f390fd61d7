#pragma once

#include <array>
#include <vector>

#include "core/packages/sprite_changer.h"
#include "engine/stage/text/label.h"
#include "panels/details/ui_limit_icon.h"
#include "panels/info_panel.h"
#include "tables/RuneLabel.h"

// The details of a rune: its rarity, whether it adds up with others of its kind, and what it can be set into.
class UIInfoRune final : public InfoPanel {
public:
    // NONE hides the panel; with `book_flag`, so does a rune that the encyclopedia lacks.
    void Initialize(RuneLabel label, bool book_flag);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("noText", noText);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("productLabel", productLabel);
        f("rareLabel", rareLabel);
        f("rareIcon", rareIcon);
        f("duplicationLabel", duplicationLabel);
        f("duplicationyText", duplicationyText);
        f("enchantlimitLabel", enchantlimitLabel);
        f("enchantlimit", enchantlimit);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
    }

private:
    Ref<Label> noText, nameText;
    Ref<Image> iconImage;
    Ref<Label> productLabel, rareLabel;
    std::array<Ref<SpriteChanger>, 5> rareIcon;  // frames: empty, half, full
    Ref<Label> duplicationLabel, duplicationyText, enchantlimitLabel;
    std::vector<Ref<UILimitIcon>> enchantlimit;
    Ref<Label> infoLabel, infoText;
};
