/*
 * Drives a small screen with three states through its changes and compares, frame by frame, the
 * order in which states close, open and update. Each state writes its steps to one shared log,
 * which Step empties after every frame. Beside the log the tests watch two separate signs of
 * input: the switch in GameSystem, which other code may set, and the gate, which stays shut for as
 * long as a change runs.
 */
#include "core/scenes/screen_owner.h"
#include "engine/base/templates/template_binder.h"
#include "rig/frame_test.h"

namespace {

// The order must match m_StateList in the layout, since a state is found by its position there.
enum class eShopState { INIT, TOP, BUY, MAX };

// Opens and closes in so many frames and writes down what happens to it.
struct ShopState : StateBehaviour {
    // One log for all states, so that the order between two of them can be seen. It is static and
    // has to be cleared for each test.
    static inline std::string log;
    static inline bool sawInput = false;
    std::string name;
    int openFrames = 0, closeFrames = 0;

    // Writes open at once and opened after openFrames further frames. The base routine comes last,
    // so the state does not count as open before its own frames are over.
    Routine Initialize() override {
        log += name + ":open ";
        SetActive(true);
        for (int i = 0; i < openFrames; ++i) co_await NextFrame();
        log += name + ":opened ";
        co_await StateBehaviour::Initialize();
    }
    void UpdateState() override {
        log += name + " ";
        sawInput = GameSystem::I()->GetEventsystemEnable();
    }
    // Mirrors Initialize: the base routine runs only after closeFrames have passed.
    Routine DestroyState() override {
        log += name + ":close ";
        for (int i = 0; i < closeFrames; ++i) co_await NextFrame();
        log += name + ":closed ";
        co_await StateBehaviour::DestroyState();
    }

    // The base call must stay, because the layout also sets hideCanvas, which is not among the
    // three fields read here.
    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("name", name);
        f("openFrames", openFrames);
        f("closeFrames", closeFrames);
    }
};

struct Shop : ScreenOwner<Shop, eShopState> {};

class StateTest : public FrameTest {
protected:
    StateTest() {
        RegisterComponents<Shop, ShopState>();
        AddScene("Shop", R"(<object name="Init"><ShopState name="I"/></object>
            <object name="Top"><ShopState name="T" openFrames="2" closeFrames="2" hideCanvas="Layer"/>
              <object name="Layer"><AlphaGroup/></object></object>
            <object name="Buy"><ShopState name="B" openFrames="1"/></object>
            <Shop m_StateList="Init Top Buy"/>)");
        ShopState::log.clear();
        world.LoadScene("Shop");
        Frames(1);
        EXPECT_EQ(ShopState::log, "") << "nothing is open before the first frame of the screen";
        Frames(2);
    }

    // What happens in the next frame.
    std::string Step() {
        Frames(1);
        // Takes the text and leaves the log empty, so each call shows one frame only.
        return std::exchange(ShopState::log, {});
    }
    bool Input() { return GameSystem::I()->GetEventsystemEnable(); }
    bool Gate() { return controls.input.IsGateOpen(); }
    Shop& Owner() { return *Shop::I(); }
};

TEST_F(StateTest, OldClosesBesideNewOpensAndInputComesBackLast) {
    Step();
    EXPECT_EQ(Step(), "I ");
    Owner().ChangeState(eShopState::TOP);
    EXPECT_FALSE(Input()) << "off from the request on";
    EXPECT_EQ(Step(), "I:close I:closed T:open ");
    // With openFrames at 2, T opens in this order: open, a silent frame, opened.
    EXPECT_EQ(Step(), "");
    EXPECT_FALSE(Gate());
    EXPECT_EQ(Step(), "T:opened ");
    EXPECT_FALSE(Input()) << "seen one frame later";
    EXPECT_EQ(Step(), "T ");
    EXPECT_TRUE(Input());
    EXPECT_TRUE(Gate());

    Owner().ChangeState(eShopState::BUY);
    // T needs two more frames to close and B one to open, so B is ready first. Its updates still
    // wait until T has closed.
    EXPECT_EQ(Step(), "T:close B:open ") << "both routines begin in one frame";
    EXPECT_EQ(Step(), "B:opened ");
    EXPECT_EQ(Step(), "T:closed ");
    EXPECT_EQ(Step(), "B ");
}

TEST_F(StateTest, RequestsWhileBusyAreRefusedByTheOwner) {
    Frames(2);
    Owner().ChangeState(eShopState::INIT);
    EXPECT_TRUE(Input()) << "the present state: nothing happens";
    Owner().ChangeState(eShopState::TOP);
    Frames(1);
    // The step has already begun the change to TOP, so this request is lost. The ten frames below
    // show that it is not kept for later either.
    Owner().ChangeState(eShopState::BUY);
    EXPECT_EQ(Owner().GetState(), eShopState::TOP);
    Frames(10);
    EXPECT_EQ(Owner().GetState(), eShopState::TOP);

    Owner().ChangeState(eShopState::INIT);
    Owner().ChangeState(eShopState::BUY);
    ShopState::log.clear();
    EXPECT_EQ(Step(), "T:close B:open ") << "of two before the step the last one counts";
}

TEST_F(StateTest, ARestartClosesWhollyBeforeItOpens) {
    Owner().ChangeState(eShopState::TOP);
    // Enough frames for TOP to open fully, so that the restart meets a state at rest.
    Frames(6);
    ShopState::log.clear();
    Owner().ReStartState();
    EXPECT_FALSE(Gate()) << "shut from the request on";
    EXPECT_EQ(Step(), "T:close ");
    EXPECT_EQ(Step(), "");
    EXPECT_EQ(Step(), "T:closed ");
    // Unlike a change between two states, where both routines overlap, a restart opens only in the
    // frame after closed.
    EXPECT_EQ(Step(), "T:open ");
    Frames(3);
    EXPECT_TRUE(Gate());
}

TEST_F(StateTest, TheGateStaysShutWhateverAFadeOrADialogDoesToTheSwitch) {
    Owner().ChangeState(eShopState::TOP);
    Frames(1);
    // Turning the switch on in the middle of a change does not open the gate.
    GameSystem::I()->SetEventsystemEnable(true);
    EXPECT_FALSE(Gate());
    world.UnloadScene("Shop");
    Frames(1);
    EXPECT_TRUE(Gate()) << "a screen that dies in the middle of a change leaves nothing behind";
}

TEST_F(StateTest, ALayerShowsWhileItsStateIsOpen) {
    // The reference stays usable throughout, since the layer is switched on and off and not
    // destroyed.
    const Object& layer = *Find("Top")->Find("Layer");
    EXPECT_FALSE(layer.IsActive());
    Owner().ChangeState(eShopState::TOP);
    Frames(5);
    EXPECT_TRUE(layer.IsActive());
    EXPECT_EQ(layer.GetComponent<AlphaGroup>()->alpha, 1);
    Owner().ChangeState(eShopState::BUY);
    Frames(5);
    EXPECT_FALSE(layer.IsActive());
}

TEST_F(StateTest, ARequestThatIsTakenBackLeavesTheInputOn) {
    Frames(2);
    Owner().ChangeState(eShopState::BUY);
    // INIT is still the present state as no frame has passed, so this cancels the request for BUY.
    Owner().ChangeState(eShopState::INIT);
    Frames(2);
    EXPECT_TRUE(Gate());
}

}  // namespace
