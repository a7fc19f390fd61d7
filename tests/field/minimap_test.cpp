/*
 * Checks the corner map by tapping its buttons and reading back what its window, picture and
 * markers show. Choices pass through the options held by GlobalStaticParam, which the buttons
 * change and store and the map reads when it draws. Enter() has to come before the map or its
 * markers are looked up, because they belong to the loaded field. Table rows that influence the
 * markers are edited before that.
 */
#include "field/hud/minimap.h"

#include "engine/base/storage/preferences.h"
#include "field/hud/minimap_item.h"
#include "field_test.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"

using enum qLib_MiniMap::ZoomType;

TEST_F(FieldTest, TheCornerMapPlacesMarkersAroundThePlayerAndHidesThoseBeyondItsRim) {
    Enter();
    Frames(30);
    const qLib_MiniMap& minimap = *qLib_MiniMap::I();
    const glm::vec3 player = Player().Position();
    EXPECT_FLOAT_EQ(minimap.GetCamera().position.y, 2 * player.y + 37.5f);
    // Six units to the side give 40 pixels, or 6.67 per unit. Sixteen would give 107, so that
    // marker is held at the rim, at 100, and reported as not inside.
    const auto near = minimap.PlaceMarker(player + glm::vec3(6, 0, 0)),
               far = minimap.PlaceMarker(player + glm::vec3(16, 0, 0));
    EXPECT_TRUE(near.inside && IsNear(near.position, {40, 0}));
    EXPECT_TRUE(!far.inside && IsNear(far.position, {100, 0}));

    const std::string exit = "POINT_GRASSLAND_A01_01";
    // The icon object is kept and its size read again after the walk: a marker out of range
    // shrinks to nothing but is not removed.
    const Object& icon = Find(exit + "/Marker")->GetComponent<qLib_MiniMapItem>()->Icon()->GetObject();
    EXPECT_TRUE(IsNear(icon.place.size, {28, 28}));
    StandBefore(*this, "TREASURE_GRASSLAND_A01_01");
    EXPECT_TRUE(IsNear(icon.place.size, {0, 0}));
}

TEST_F(FieldTest, TheZoomButtonGoesRoundTheThreeMapsAndTheChoiceIsStored) {
    Enter();
    const qLib_MiniMap& minimap = *qLib_MiniMap::I();
    const glm::vec2 size = MapController::I()->screenShot->size;
    // In the order of the taps: the zoom starts at 0 and goes through 1 and 2 back to 0. In two of
    // the cases the scale follows the picture, so one 200 pixels wide gives -20; the other has a
    // fixed scale.
    const struct {
        int zoom;
        float alpha;
        glm::vec2 planeScale;
    } cases[] = {{1, 0.5f, size / -10.0f}, {2, 0.5f, {-9, -9}}, {0, 0.75f, size / -10.0f}};
    for (const auto& c : cases) {
        Tap("MiniMap/Zoom");
        Frames(15);
        // Loading the stored data over the options proves that the tap wrote the choice and did
        // not just change it in memory.
        MSaveLoad::SystemLoad();
        EXPECT_EQ(GlobalStaticParam::OptionData().miniMapZoomType, c.zoom);
        EXPECT_FLOAT_EQ(Find("MiniMap/Window")->GetComponent<AlphaGroup>()->alpha, c.alpha);
        EXPECT_TRUE(IsNear(Flat(minimap.PlaneScale()), c.planeScale));
    }
    // The player's setting applies to the normal zoom, where 10 means opaque. The other zoom type
    // keeps 0.75 in spite of it.
    GlobalStaticParam::OptionData().miniMapAlpha = 10;
    EXPECT_FLOAT_EQ(minimap.GetMiniMapAlpha(ZOOM_NORMAL), 1);
    EXPECT_FLOAT_EQ(minimap.GetMiniMapAlpha(ZOOM_MAP), 0.75f);
}

TEST_F(FieldTest, TheFlatMapHasTheChosenColour) {
    using namespace GlobalDefine;
    Enter();
    OptionData& options = GlobalStaticParam::OptionData();
    for (int choice = 0; const Color& color : {MINIMAP_COLOR_BLUE, MINIMAP_COLOR_RED, MINIMAP_COLOR_GREEN,
                                               MINIMAP_COLOR_YELLOW, MINIMAP_COLOR_GRAY}) {
        // The button moves on from the current view, so the view is put back to 0 each time to
        // arrive at the flat one again.
        options.miniMapViewType = 0;
        options.miniMapColor = choice++;
        Tap("MiniMap/Look");
        EXPECT_EQ(Find("MiniMap/Window/View/Picture")->GetComponent<Image>()->color, color) << choice;
    }
}

TEST_F(FieldTest, TheExplorersSkillDecidesWhichMarkersShow) {
    constexpr auto cartography = SkillLabel::SKILL_119_EXPLORER_MINIMAP;
    // The value is how many further kinds of marker the skill reveals: with 2, gathering points
    // and monsters join the exits, but not chests.
    Edit(cartography).ValA = {2};
    Enter();
    const auto shownKinds = [&] {
        std::string kinds;
        // Exits and gathering points both add a P, so "PP" means that both are visible.
        for (const std::string kind : {"POINT", "PARTS", "ENEMY", "TREASURE"})
            if (Find(kind + "_GRASSLAND_A01_01/Marker")->GetComponent<qLib_MiniMapItem>()->Icon()->color.a > 0)
                kinds += kind[0];
        return kinds;
    };
    EXPECT_EQ(shownKinds(), "P");
    Game().playerInfo[2].saveParam.skillList.Add(cartography, 1);
    // Learning the skill is followed by putting it in a passive slot. The trip to the menu
    // afterwards makes the map look at the party again.
    Game().playerInfo[2].saveParam.passiveSkill[0] = cartography;
    ExpectBackKeyOpensMenu();
    EXPECT_EQ(shownKinds(), "PPE");
    Game().debugFlag[static_cast<std::size_t>(eDebugType::MiniMapOpen)] = 1;
    MSaveLoad::SystemSave();
    ExpectBackKeyOpensMenu();
    EXPECT_EQ(shownKinds(), "PPET");
}

TEST_F(FieldTest, AChoiceThatCannotBeStoredShowsAWarning) {
    Enter();
    AllowErrors("");
    FailOnWarnings([](std::string_view) { return true; });
    // /dev/null is a device and not a directory, so no file can be created beneath it and storing
    // fails for any user.
    Preferences unwritable("/dev/null/preferences");
    EXPECT_FALSE(Shows("Saving failed"));
    Tap("MiniMap/Zoom");
    EXPECT_TRUE(Shows("Saving failed"));
    Frames(4 * 30);
    EXPECT_TRUE(Shows("Saving failed")) << "long enough to be read";
}
