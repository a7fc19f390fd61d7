// Arriving on a map, walking on it, and leaving it.

#include <glm/trigonometric.hpp>
#include <set>

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/view/ground_ahead.h"
#include "engine/stage/view/landscape.h"
#include "engine/stage/view/terrain.h"
#include "field/events/story_points.h"
#include "field/hud/field_hud.h"
#include "field/hud/joystick.h"
#include "field/hud/minimap_item.h"
#include "field_test.h"
#include "rules/m_func.h"
#include "state/current_options.h"
#include "tables/EventPointLabel.h"
#include "tables/NpcLabel.h"
#include "tables/SELabel.h"
#include "tables/SystemStringLabel.h"

using Link = MapPointLinkLabel;

TEST_F(FieldTest, AVisitShowsTheBannerAndSavesBeforeThePlayerMayWalk) {
    SystemDefine::I().SetSystemDefineData("AUTO_SAVE_MINI", true);  // the banner saves in every build
    SetOutFor(*this, meadows);
    TakeAutoSave();
    const std::string& map = Rules::Row(Game().activeSceneLabel).SaveName.en;
    std::vector<Phase> phases;
    int bannerFrames = 0;
    while (Player().GetPhase() != Phase::Active && bannerFrames < 300) {
        ASSERT_TRUE(Player().IsFrozen());
        if (phases.empty() || phases.back() != Player().GetPhase()) phases.push_back(Player().GetPhase());
        if (FieldMapUISetController::I()->GetFieldNameActive()) {
            ++bannerFrames;
            EXPECT_FALSE(TakeAutoSave());
            if (bannerFrames == 20) EXPECT_EQ(TextOf("Banner"), map);
        }
        Frames(1);
    }
    std::erase_if(phases, [](Phase phase) { return phase < Phase::StartWait; });
    EXPECT_EQ(phases, (std::vector{Phase::StartWait, Phase::DungeonStart, Phase::PlayerInputStart}));
    EXPECT_GT(bannerFrames, 33);
    EXPECT_TRUE(TakeAutoSave());
    EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), Rules::Row(Game().activeSceneLabel).BGM);
    EXPECT_EQ(TextOf("Place"), map);
    ExpectGoodLayout();
    ExpectBackKeyOpensMenu();
    using enum values_of_SystemStringLabel::SystemStringLabel;
    for (const auto& [button, caption] : {std::pair{"Menu", BUTTON_MENU},
                                          {"Recover", BUTTON_RECOVERY},
                                          {"Return", BUTTON_EXIT},
                                          {"Save", BUTTON_DUNGEON_SAVE}})
        EXPECT_EQ(TextOf(fmt::format("CommandBar/{}", button)), Rules::Row(caption).text.en);
    Tap("CommandBar/Toggle");
    Frames(15);
    EXPECT_FALSE(Shows(Rules::Row(BUTTON_RECOVERY).text.en)) << "the ring is folded";
    EXPECT_EQ(TextOf("CommandBar/Toggle"), Rules::Row(BUTTON_COMMAD_ON).text.en);
}

TEST_F(FieldTest, ASlowEventHoldsUpThoseAfterIt) {
    using enum eMapEventState;
    Enter();
    MapEventBase& first = Thing<MapEventBase>("TREASURE_GRASSLAND_A01_01");
    MapEventBase& second = Thing<MapEventBase>("TREASURE_GRASSLAND_A01_02");
    first.SetState(AWAKE);
    second.SetState(INIT);
    MapController::I()->StartRoutine(MapController::I()->InitializeEventObject());
    Frames(3);
    EXPECT_EQ(second.GetState(), INIT) << "it is ready, but waits for the first";
    first.SetState(INIT);
    Frames(2);
    EXPECT_EQ(first.GetState(), NON_ACTIVE);
    EXPECT_EQ(second.GetState(), NON_ACTIVE);
}

TEST_F(FieldTest, TheStickWalksAndTurnsThePlayer) {
    Enter();
    const glm::vec3 start = Ground(Player().Position() + glm::vec3(0, 0, 5));
    const Animator& figure = *Player().Body().GetComponentInChildren<Animator>();
    const Object& marker = Player().Body().GetComponentInChildren<qLib_MiniMapItem>()->Icon()->GetObject();
    const struct {
        glm::vec2 stick, way, facing;
    } cases[] = {{{0.6, 0.8}, {1, 1.333}, {0.6, 0.8}},
                 {{0.3, 0.4}, {0.5, 0.667}, {0.5, 0.667}},  // too weak to turn: the motion does
                 {{1, 0}, {1.667, 0}, {1, 0}}};
    for (const auto& c : cases) {
        StandAt(*this, start);
        HoldStick(c.stick, 10);
        EXPECT_TRUE(IsNear(Flat(Player().Position() - start), c.way));
        EXPECT_TRUE(IsNear(Player().GetDirect(), c.facing));
        EXPECT_NE(figure.CurrentState(), AnimationId("Base Layer.idle")) << "it glides";
        EXPECT_NEAR(marker.place.rotation, glm::degrees(std::atan2(c.facing.y, c.facing.x)), 1) << "on the minimap";
    }
}

TEST_F(FieldTest, BothSticksFollowAFingerAsFarAsTheirRim) {
    Enter();
    JoystickManager& sticks = *JoystickManager::I();
    for (const JOYSTICK_TYPE type : {JOYSTICK_TYPE::NORMAL, JOYSTICK_TYPE::FREE}) {
        sticks.Show(type, {-100, -52}, PAD_SIZE::NORMAL);
        const glm::vec2 centre = type == JOYSTICK_TYPE::FREE ? glm::vec2(0, -100) : CenterOf(*Find("FixedStick"));
        controls.input.Press(0, centre);
        Frames(1);
        for (const auto& [offset, value] :
             {std::pair<glm::vec2, glm::vec2>{{30, 40}, {0.3, 0.4}}, {{250, 0}, {1, 0}}}) {
            for (const float share : {0.9f, 1.0f}) controls.input.Move(0, centre + offset * share), Frames(1);
            EXPECT_TRUE(IsNear(sticks.GetPosition(), value));
        }
        controls.input.Release(0, centre);
        Frames(1);
        EXPECT_TRUE(IsNear(sticks.GetPosition(), {0, 0}));
    }
    sticks.Show(JOYSTICK_TYPE::NORMAL, {-400, 10}, PAD_SIZE::BIG);
    EXPECT_TRUE(IsNear(Find("FixedStick")->place.position, {-130, 10}));
}

TEST_F(FieldTest, InTheTapSchemeATapOnTheGroundWalksThere) {
    Enter();
    const glm::vec3 start = Player().Position();
    TapAt({0, 150});
    Frames(30);
    EXPECT_LT(DistanceTo(start), 0.01f);

    Tap("MiniMap/Pad");
    ASSERT_EQ(GlobalStaticParam::OptionData().padMode, PAD_MODE::CHIP_TAP);
    EXPECT_FALSE(Find("FixedStick"));
    Frames(30);
    EXPECT_LT(DistanceTo(start), 0.01f) << "the tap on the button went through to the ground";

    TapAt({0, 150});
    const glm::vec3 goal = Find("Cursor")->WorldPosition();
    EXPECT_GT(goal.z, start.z + 2);
    Frames(60);
    EXPECT_LT(DistanceTo(goal), 0.5f);
    EXPECT_FALSE(Find("Cursor"));
    controls.input.Press(0, CenterOf(*Find("CommandBar/Menu")));
    Frames(2);
    EXPECT_FALSE(Player().IsMoveing()) << "a tap on a button also walked";
    controls.input.Move(0, {0, 150});
    controls.input.Release(0, {0, 150});
    Frames(2);

    Player().MoveStop(true);
    controls.input.Press(0, {0, 150});
    Frames(2);
    Player().OnSetFreezeFlagEnd();
    controls.input.Move(0, {0, 155});
    Frames(2);
    EXPECT_FALSE(Player().IsMoveing()) << "the finger was down before";
    controls.input.Release(0, {0, 155});
    Frames(2);
    TapAt({0, 150});
    EXPECT_TRUE(Player().IsMoveing());
}

TEST_F(FieldTest, ALoadedPlaceIsKeptIfTheMapStillHasGroundThere) {
    Enter();
    const glm::vec3 entrance = Player().Position(), saved = Ground(entrance + glm::vec3(2, 0, 6));
    const glm::vec3 start = MapController::I()->initJumpPoint->ArrivalPosition();
    const auto revisit = [&](glm::vec3 position) {
        Game().mapStartPoint = Link::NONE;
        Game().playerPosition = position;
        Game().playerRotation = {-1, 0};
        Open("Grassland_A01");
        AwaitControl(*this);
        EXPECT_EQ(Game().playerPosition, nowhere);
    };

    revisit(saved + glm::vec3(0, 0.7f, 0));
    EXPECT_LT(DistanceTo(saved), 0.2f);
    EXPECT_TRUE(IsNear(Player().GetDirect(), {-1, 0}));

    ExpectWarning("There is no ground for the player at (500, 0, 500)");
    revisit({500, 0, 500});
    EXPECT_LT(DistanceTo(start), 0.1f);

    revisit(glm::vec3(std::numeric_limits<float>::quiet_NaN()));
    EXPECT_LT(DistanceTo(start), 0.1f);
}

TEST_F(FieldTest, AGameSavedOnAMapGoesOnAtThatPlace) {
    Enter();
    HoldStick({0, 1}, 30);
    const glm::vec3 place = Player().Position();
    Tap("CommandBar/Save");
    WaitUntil([&] { return world.IsSceneLoaded("Menu"); }, "the menu");
    Settle();
    Game().mony = 1;  // the menu's opening has saved the game

    Open("Title");
    TapAt({0, 0});
    TapText("Continue");
    WaitUntil([&] { return Scene() == "Grassland_A01"; }, "the map");
    AwaitControl(*this);
    EXPECT_LT(DistanceTo(place), 0.1f);
    EXPECT_NE(Game().mony, 1);
}

TEST_F(FieldTest, ExitsLeadToTheNextMapAndHomeAndOnlyGoingHomeForgetsTheMonsters) {
    Edit(Link::POINT_GRASSLAND_A02_01).Direct = 2;
    Enter();
    const std::size_t monsters = Game().mapEnemyList.size();
    StandBefore(*this, "POINT_GRASSLAND_A01_02");
    TakeAutoSave();
    SystemDefine::I().SetSystemDefineData("AUTO_SAVE_MINI", true);
    Tap("CommandBar/OK");
    EXPECT_TRUE(TakeAutoSave()) << "in every build";
    WaitUntil([&] { return Scene() == "Grassland_A02"; }, "the next map");
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_012), 1);
    AwaitControl(*this);
    EXPECT_LT(DistanceTo(Thing<MapJumpPoint>("POINT_GRASSLAND_A02_01").ArrivalPosition()), 0.1f);
    EXPECT_TRUE(IsNear(Player().GetDirect(), {1, 0}));
    EXPECT_GT(Game().mapEnemyList.size(), monsters);

    Tap("CommandBar/Return");
    ExpectGoodLayout();
    TapText("No");
    AwaitControl(*this);
    Settle();
    Tap("CommandBar/Return");
    TapText("Yes");
    WaitUntil([&] { return Scene() == "Town_00"; }, "the town");
    EXPECT_TRUE(Game().mapEnemyList.empty());
    EXPECT_FALSE(FieldMapUISetController::I()->IsShown());
}

TEST_F(FieldTest, TheNextMapsGroundIsDecodedAtItsExit) {
    Enter();
    StandBefore(*this, "POINT_GRASSLAND_A01_02");
    const auto ahead = GroundAhead::Claim("grassland_a02/terrain", "grassland_a02_light");
    ASSERT_TRUE(ahead);
    const auto bands = ahead->TakeBands();
    StandAt(*this, Player().Position() - glm::vec3(10, 0, 10));
    StandBefore(*this, "POINT_GRASSLAND_A01_02");
    Tap("CommandBar/OK");
    WaitUntil([&] { return Scene() == "Grassland_A02"; }, "the next map");
    AwaitControl(*this);
    Texture& ground = world.FindScene(Scene())->GetComponentInChildren<Terrain>()->LitLandscape()->Ground();
    const auto partlyAhead = ground.ReadBytes(), afresh = ground.ReadBytes();
    EXPECT_TRUE(partlyAhead == afresh);
    std::size_t place = 0;
    for (const auto& band : bands) {
        EXPECT_TRUE(std::equal(band.begin(), band.end(), &afresh[place]));
        place += band.size();
    }
    EXPECT_GT(place, 0);
}

TEST_F(FieldTest, TheBackKeyNeverAsksAboutTheTitleOnTheWayOutOfTheMenu) {
    const auto presses = [&](bool opens) {
        controls.input.PressBack();
        EXPECT_FALSE(Shows("Return to the title"));
        return world.IsSceneLoaded("Menu") == opens || HasFailure();
    };
    Enter();
    for (const bool opens : {true, false, true}) WaitUntil([&] { return presses(opens); }, "the back key");
}

// Anything that a map lacks is logged, which fails the test.
TEST_F(FieldTest, EveryLinkArrivesOnItsMapOutOfReachOfAnyEvent) {
    std::set<Link> arrivals;
    for (const db::MapPointLink& link : Excel::I()->MapPointLinkDataObject.ListArray)
        arrivals.insert(link.ToMapPointLinkLabel);
    for (const db::Dungeon& dungeon : Excel::I()->DungeonDataObject.ListArray)
        arrivals.insert(dungeon.MapPointLinkLabel);
    for (const Link arrival : arrivals) {
        const SceneFileLabel scene = Rules::Row(arrival).SceneFileLabel;
        if (scene == SceneFileLabel::NONE || scene == SceneFileLabel::TOWN_TOP) continue;
        SCOPED_TRACE(NameOf(arrival));
        Game().mapMode = arrival % 2 ? MAP_MODE::HARD : MAP_MODE::NORMAL;
        Game().mapStartPoint = arrival;
        Open(Rules::Row(scene).SceneName);
        ASSERT_TRUE(AwaitControl(*this));
        EXPECT_LT(DistanceTo(Thing<MapJumpPoint>(NameOf(arrival)).ArrivalPosition()), 0.1f);
        EXPECT_TRUE(Game().activeEvent.empty());
    }
}

TEST_F(FieldTest, ABossCanBeSpokenToFromEverySide) {
    constexpr auto shown = FlagLabel::Flag_200;
    const auto show = [](auto& row) {
        row.FlagLabel = shown, row.Operation = ComparisonOperationLabel::COMPL_01, row.OperationParam = 1;
    };
    MFunc::SetFlagParam(shown, 1);
    for (int label = 1; label < EventPointLabel::Num; ++label) show(Edit(static_cast<EventPointLabel>(label)));
    for (int label = 1; label < NpcLabel::Num; ++label) show(Edit(static_cast<NpcLabel>(label)));
    struct Case {
        Link arrival;
        std::string_view boss;
    };
    for (const auto& [arrival, name] : {
             Case{Link::POINT_GRASSLAND_A04_01, "NPC_17"},
             {Link::POINT_GRASSLAND_B06_01, "NPC_18"},
             {Link::POINT_MINE_A07_01, "NPC_19"},
             {Link::POINT_MINE_B07_01, "NPC_20"},
             {Link::POINT_FOREST_A08_01, "NPC_21"},
             {Link::POINT_FOREST_B07_01, "NPC_22"},
             {Link::POINT_VALLEY_A06_01, "NPC_11"},
             {Link::POINT_VALLEY_A07_01, "NPC_23"},
             {Link::POINT_VALLEY_B07_01, "NPC_04"},
             {Link::POINT_RUINS_A05_01, "NPC_13"},
             {Link::POINT_RUINS_A08_01, "NPC_14"},
             {Link::POINT_RUINS_B09_01, "NPC_24"},
         }) {
        SCOPED_TRACE(NameOf(arrival));
        Game().mapStartPoint = arrival;
        Open(Rules::Row(Rules::Row(arrival).SceneFileLabel).SceneName);
        ASSERT_TRUE(AwaitControl(*this));
        const glm::vec3 boss = Thing<MapNpcPoint>(name).GetObject().WorldPosition();
        for (const glm::vec2 side : {glm::vec2(0, -2), {2, 0}, {0, 2}, {-2, 0}, {-2, 2}, {2, 2}}) {
            StandAt(*this, boss + glm::vec3(side.x, 0, side.y));
            EXPECT_TRUE(Find("CommandBar/OK")->GetComponent<Button>()->IsInteractable()) << side.x << ", " << side.y;
        }
    }
}
