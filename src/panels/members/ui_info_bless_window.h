#pragma once

#include <array>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "state/character.h"

// One blessing of a god.
class UIInfoBlessWindow_Bless final : public Component {
public:
    void Initialize(RuneLabel label, bool flag);  // NONE hides the row; without `flag` it is shown as locked

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("runeName", runeName);
        f("runeIcon", runeIcon);
    }

private:
    Ref<Object> hideObject;
    Ref<Label> runeName;
    Ref<Image> runeIcon;
};

// A member's god and the three blessings.
class UIInfoBlessWindow final : public Component {
public:
    void Initialize(const CharacterInfo& pChara);

    void Fields(auto& f) {
        f("godName", godName);
        f("godLabel", godLabel);
        f("blesss", blesss);
    }

private:
    Ref<Label> godName, godLabel;
    std::array<Ref<UIInfoBlessWindow_Bless>, 3> blesss;
};
