#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/publisher/vorna_billing.h"
#include "rig/game_test.h"

TEST_F(GameTest, APackIsGrantedOnceItsWindowIsAnswered) {
    Start({});
    const int before = Vorna_Billing::I()->GetPoint();
    int pageLeft = 0;
    GameSystem::I()->SetEscapeCallback({GameSystem::I(), [&] { ++pageLeft; }});
    SystemDefine::I().SetSystemDefineData("DEBUG_MODE", true);  // packs are given away
    const auto Buy = [&] {
        Vorna_Billing::I()->RequestBilling();
        Frames(2);
    };
    Buy();
    Tap("Choice1");
    EXPECT_EQ(Vorna_Billing::I()->GetPoint(), before + 120);
    EXPECT_EQ(world.FindObject("PublisherWindow"), nullptr);

    Buy();
    Tap("Choice4");
    EXPECT_EQ(Vorna_Billing::I()->GetPoint(), before + 120) << "a pack beyond the library's maximum is not sold";
    controls.input.PressBack();
    Frames(2);
    EXPECT_EQ(world.FindObject("PublisherWindow"), nullptr);
    EXPECT_EQ(pageLeft, 0) << "the window had the back key";
    controls.input.PressBack();
    Frames(2);
    EXPECT_EQ(pageLeft, 1);
    EXPECT_EQ(Vorna_Billing::I()->GetPoint(), before + 120);
}

TEST_F(GameTest, ALinkWithoutAnAddressSaysSo) {
    Start({});
    TapAt({0, 0});
    Tap("Support");
    EXPECT_TRUE(Shows("no address"));
    ExpectGoodLayout();
    TapText("Close");
    EXPECT_FALSE(Find("PublisherWindow"));
}
