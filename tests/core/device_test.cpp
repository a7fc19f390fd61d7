#include "core/platform/device.h"

#include "core/platform/set_system_ui_visibility.h"
#include "core/publisher/billing_library.h"
#include "core/publisher/vorna_billing.h"
#include "core/publisher/vorna_eula.h"
#include "core/scenes/m_safe_area.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/view/camera_view.h"
#include "rig/frame_test.h"

namespace {

class DeviceTest : public FrameTest {
protected:
    ~DeviceTest() override {
        SetCurrentScreen(ScreenSize());
        TheDevice() = {};
    }
    int& jewel = GlobalParam::I()->jewel;
    Vorna_Billing& Billing() { return *Vorna_Billing::I(); }
};

TEST_F(DeviceTest, TheUsableAreaIsNeverWiderThanThirteenToSix) {
    struct Case {
        glm::ivec2 screen;
        glm::ivec4 safe;
        glm::vec4 usable;
    };
    for (const Case& c : {
             Case{{1920, 1080}, {0, 0, 1920, 1080}, {0, 0, 1920, 1080}},
             Case{{2340, 1080}, {0, 0, 2340, 1080}, {0, 0, 2340, 1080}},
             Case{{2400, 1080}, {0, 0, 2400, 1080}, {30, 0, 2340, 1080}},
             Case{{2520, 1080}, {110, 0, 2410, 1080}, {35, 0, 2340, 1080}},
             Case{{1280, 720}, {0, 0, 0, 0}, {0, 0, 1280, 720}},
         }) {
        SetCurrentScreen({c.screen, c.safe});
        Frames(1);
        EXPECT_EQ(MSafeArea::GetSafeArea(), c.usable) << c.screen.x;
    }
    SetCurrentScreen({{2400, 1080}, {0, 0, 2400, 1080}});
    Frames(1);
    Object& panel = world.Create("panel");
    MSafeArea::ApplyLayout(panel);
    EXPECT_EQ(panel.place.anchorMin, glm::vec2(30.f / 2400, 0));
    EXPECT_EQ(panel.place.anchorMax, glm::vec2(2370.f / 2400, 1));

    struct Camera final : Component, CameraView {
        glm::vec3 ScreenToWorld(glm::vec3 point) const override { return point; }
    };
    Object& eye = world.Create("eye");
    const auto& camera = eye.AddComponent<Camera>();
    eye.AddComponent<CameraSetSafeArea>();
    EXPECT_EQ(camera.viewport, glm::vec4(30.f / 2400, 0, 2340.f / 2400, 1)) << "at once";
    SetCurrentScreen({{1280, 720}, {0, 0, 1280, 720}});
    Frames(2);
    EXPECT_EQ(camera.viewport, glm::vec4(0, 0, 1, 1)) << "it follows the window";
}

TEST_F(DeviceTest, WithoutTheLibraryTheMirrorIsTheBalance) {
    SetFlag("VORNA_LIB_DISABLE", true);
    jewel = 99997;
    Billing().AppendPoint(5);
    EXPECT_EQ(jewel, 99999);
    Billing().AppendPoint(1);
    EXPECT_EQ(jewel, 99999);
    jewel = 4;
    Billing().UsePoint(10);
    EXPECT_EQ(jewel, 0);
    Billing().AppendPoint(-3);
    EXPECT_EQ(jewel, 0);
}

TEST_F(DeviceTest, TheLibraryKeepsTheBalanceThroughARestart) {
    EXPECT_EQ(Billing().GetPoint(), 100) << "what everybody starts with";
    Preferences::Current().Set("vorna_billing_points", "99950");
    EXPECT_EQ(Billing().GetPoint(), 99999);
    Preferences::Current().Set("vorna_billing_points", "7");
    EXPECT_EQ(Billing().GetPoint(), 107) << "also who earned some in an earlier version";
    Billing().UsePoint(7);
    EXPECT_EQ(jewel, 0) << "callers read the balance back";
    world.NotifyFocus(true);
    EXPECT_EQ(jewel, 100);
    Billing().UsePoint(101);
    EXPECT_EQ(Billing().GetPoint(), 100) << "more than there are: refused";
    Billing().UsePoint(100);
    EXPECT_EQ(VornaBilling().getPoint(), 0) << "a new run reads the same";
    jewel = 99990;
    Billing().AppendPoint(50);
    EXPECT_EQ(Billing().GetPoint(), 9) << "capped against the mirror";
}

TEST_F(DeviceTest, TheConsentVersionFollowsTheBuildFlag) {
    EXPECT_TRUE(Vorna_Eula::I()->isUpdateEnd());
    EXPECT_EQ(Vorna_Eula::I()->GetVersion(), "");
    SetFlag("VORNA_LIB_DISABLE", true);
    EXPECT_EQ(Vorna_Eula::I()->GetVersion(), "EditorVersion");
}

TEST_F(DeviceTest, SystemBarsAreHiddenOnceAndByTheSystemsLevel) {
    std::string log;
    TheDevice().SetSystemUiVisibility = [&](int flags) { log += fmt::format("flags {} ", flags); };
    TheDevice().HideSystemBars = [&](int behavior) { log += fmt::format("hide {} ", behavior); };
    SetSystemUiVisibility::setSystemUiVisibility(0);
    log.clear();
    for (const int level : {29, 29, 30, 31}) {
        TheDevice().systemLevel = level;
        SetSystemUiVisibility::SetParam();
    }
    EXPECT_EQ(log, "flags 4102 hide 2 ");
}

TEST_F(DeviceTest, OnlyWebAddressesAreOpened) {
    for (const char* address : {"file:///etc/passwd", "http://example.org", "$(reboot)"})
        EXPECT_FALSE(Device::OpenAddress(address));
}

}  // namespace
