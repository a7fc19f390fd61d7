#pragma once

#include <array>
#include <string_view>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "state/character.h"

// One slot of what a member wears.
class UIInfoEquipWindow_Slot final : public Component {
public:
    // `two_flag`: the piece is the other hand's two-handed weapon, and is shown in grey.
    void Initialize(const EquipInfo& pInfo, std::string_view categoly_icon_name, bool two_flag);

    void Fields(auto& f) {
        f("equipName", equipName);
        f("equipIcon", equipIcon);
        f("cateIcon", cateIcon);
    }

private:
    Ref<Label> equipName;
    Ref<Image> equipIcon, cateIcon;
};

// The six pieces that a member wears.
class UIInfoEquipWindow final : public Component {
public:
    void Initialize(const CharacterInfo& pChara);

    void Fields(auto& f) {
        f("equipLabel", equipLabel);
        f("equips", equips);
    }

private:
    Ref<Label> equipLabel;
    std::array<Ref<UIInfoEquipWindow_Slot>, 6> equips;  // by EquipParts
};
