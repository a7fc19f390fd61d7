#pragma once

#include <vector>

#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/info_panel.h"
#include "tables/EventNoteLabel.h"
#include "tables/TrophyTableLabel.h"

// An event note: its condition once it has started, and its story once it is completed.
class UIInfoStory final : public InfoPanel {
public:
    void Initialize(EventNoteLabel label);  // an unknown note hides the panel

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("storyLabel", storyLabel);
        f("categoryLabel", categoryLabel);
        f("categoryText", categoryText);
        f("conditionsLabel", conditionsLabel);
        f("conditionsText", conditionsText);
        f("helpLabel", helpLabel);
        f("helpText", helpText);
    }

private:
    Ref<Label> storyLabel, categoryLabel, categoryText, conditionsLabel, conditionsText, helpLabel, helpText;
};

// The goal and the reward of one level of a trophy.
class UIInfoTrophyLevel final : public InfoPanel {
public:
    void Initialize(TrophyTableLabel label, int level);  // from 1; hidden beyond the trophy's last

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("stars", stars);
        f("clearText", clearText);
        f("messageText", messageText);
        f("itemLabel", itemLabel);
        f("itemText", itemText);
        f("iconImage", iconImage);
        f("numText", numText);
    }

private:
    Ref<StarIconController> stars;
    Ref<Label> clearText, messageText, itemLabel, itemText, numText;
    Ref<Image> iconImage;
};

class UIInfoTrophy final : public InfoPanel {
public:
    void Initialize(TrophyTableLabel label);  // NONE hides the panel

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("infoClass", infoClass);
    }

private:
    std::vector<Ref<UIInfoTrophyLevel>> infoClass;
};
