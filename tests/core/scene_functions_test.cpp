#include "core/scenes/scene_functions.h"

#include "core/game/global_param.h"
#include "engine/base/objects/world.h"
#include "ports/field.h"
#include "rig/world_test.h"

class MapEventBase : public Component {};

namespace {

class MapEventsTest : public WorldTest {
protected:
    MapEventsTest() {
        Ports::Field::SetOKButtonInteractable = [this](bool flag) { answers = flag; };
        world.Create("global").AddComponent<GlobalParam>();
    }
    ~MapEventsTest() override { Ports::Field::SetOKButtonInteractable = nullptr; }

    bool answers = false;
};

TEST_F(MapEventsTest, TheButtonAnswersWhileThePlayerStandsAtOne) {
    auto& chest = world.Create("chest").AddComponent<MapEventBase>();
    auto& sign = world.Create("sign").AddComponent<MapEventBase>();
    MFunc::ActiveEvent_Set(&chest);
    MFunc::ActiveEvent_Set(&chest);
    EXPECT_TRUE(answers);
    EXPECT_EQ(GlobalParam::I()->activeEvent.size(), 1u);
    MFunc::ActiveEvent_Set(&sign);
    MFunc::ActiveEvent_Remove(&chest);
    EXPECT_TRUE(answers);
    world.Destroy(&sign.GetObject());
    MFunc::ActiveEvent_Remove(&chest);
    EXPECT_FALSE(answers) << "what is gone is no event";
}

}  // namespace
