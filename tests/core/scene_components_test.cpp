#include "core/common/language_changers.h"
#include "core/common/vector_lerp.h"
#include "core/packages/sprite_cache.h"
#include "core/packages/sprite_changer.h"
#include "core/platform/iphone_x_tester.h"
#include "core/scenes/scene_effects.h"
#include "engine/base/templates/template_binder.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/install.h"
#include "engine/stage/view/scrolling_texture.h"
#include "rig/world_test.h"
#include "state/current_options.h"
#include "ui/animation/ui_base_singleton.h"

namespace {

struct Notice final : UIBaseSingleton<Notice> {};

struct Water final : Component, ScrollingTexture {};

class SceneComponentsTest : public WorldTest {
protected:
    SceneComponentsTest() {
        InstallStage();
        RegisterComponents<DisableParticle, LanguageObjectChanger, LanguageSpriteChanger, Notice, SpriteChanger,
                           StarIconController, UVScroll, Water>();
        SetSpriteSource(
            [](std::string_view name) { return std::make_shared<Sprite>(Sprite{.name = std::string(name)}); });
        SetCurrentLanguage(Language::JP);
    }
    ~SceneComponentsTest() override {
        SetSpriteSource(nullptr);
        SetCurrentLanguage(Language::JP);
        GlobalStaticParam::OptionData() = {};
    }

    Object& Make(const std::string& content) {
        EXPECT_TRUE(world.templates.LoadText("<template name='T'>" + content + "</template>", "test.xml"));
        return *world.Instantiate("T");
    }
};

std::string Shown(const Object& object) {
    return object.IsActive() ? object.GetComponent<Image>()->sprite->name : "hidden";
}

TEST_F(SceneComponentsTest, PicturesFoundOnceAreKeptUntilTheNextSceneUnlessLoadedBeforehand) {
    std::string asked;
    bool isOpen = false;
    SetSpriteSource([&](std::string_view name) {
        asked += std::string(name) + " ";
        return isOpen ? std::make_shared<Sprite>() : nullptr;
    });
    SpriteCache atlas;
    EXPECT_EQ(atlas.Get("sword"), nullptr);
    isOpen = true;
    atlas.Load("heart");
    for (int scene = 0; scene < 2; ++scene) {
        for (int i = 0; i < 2; ++i) EXPECT_TRUE(atlas.Get("sword") && atlas.Get("heart"));
        atlas.Release();
    }
    EXPECT_EQ(asked, "sword heart sword sword ");
}

TEST_F(SceneComponentsTest, TheTesterOutlivesItsScene) {
    RegisterComponents<iPhoneXTester::Controller>();
    world.templates.LoadText("<scene name='iPhoneX_Tester'><Controller/></scene>", "tester.xml");
    world.LoadScene("iPhoneX_Tester");
    Frames(3);
    EXPECT_TRUE(world.LoadedScenes().empty());
    EXPECT_NE(Find("iPhoneX_Tester"), nullptr);
}

TEST_F(SceneComponentsTest, StarsShowHowManyAreLit) {
    Object& row = Make(R"(<StarIconController spriteList="Star{0..4}"/>
        <image name="Star0"><SpriteChanger spriteList="dark lit"/></image>
        <image name="Star1"><SpriteChanger spriteList="dark lit"/></image>
        <image name="Star2" active="false"><SpriteChanger spriteList="dark lit"/></image>
        <image name="Star3"><SpriteChanger spriteList="dark lit"/></image>
        <image name="Star4"><SpriteChanger spriteList="dark lit"/></image>)");
    row.GetComponent<StarIconController>()->SetParam(3, 2);
    std::string stars;
    for (const auto& star : row.Children()) stars += Shown(*star) + " ";
    EXPECT_EQ(stars, "lit lit dark hidden hidden ");

    auto* changer = FindIn(row, "Star4")->GetComponent<SpriteChanger>();
    changer->ChangeSpriteDebug(1);
    EXPECT_FALSE(changer->GetEnable()) << "only ChangeSprite switches its object on";
    EXPECT_EQ(changer->GetSpriteNo(), 1);
}

TEST_F(SceneComponentsTest, ObjectsAndPicturesFollowTheLanguage) {
    SetCurrentLanguage(Language::NONE);
    Object& sign = Make(R"(<LanguageObjectChanger object_jp="jp" object_en="en"/><object name="jp"/><object name="en"/>
        <image name="title" sprite="old"><LanguageSpriteChanger sprite_en="english"/></image>)");
    const auto shown = [&] {
        Frames(1);
        return std::string(FindIn(sign, "jp")->IsActive() ? "jp " : "") +
               (FindIn(sign, "en")->IsActive() ? "en " : "") + Shown(*FindIn(sign, "title"));
    };
    EXPECT_EQ(shown(), "jp en old");
    SetCurrentLanguage(Language::JP);
    EXPECT_EQ(shown(), "jp old") << "a missing picture leaves the one there is";
    SetCurrentLanguage(Language::EN);
    EXPECT_EQ(shown(), "en english");
}

TEST(VectorLerp, EndsExactly) {
    VectorLerp way;
    way.Start({0, 0, 0}, {10, 0, 0}, 2);
    for (const float x : {2.5f, 5.0f, 7.5f, 10.0f}) {
        EXPECT_TRUE(way.isActive());
        way.UpdatePosition(0.5f);
        EXPECT_EQ(way.GetPosition(), glm::vec3(x, 0, 0));
    }
    EXPECT_FALSE(way.isActive());
    way.Start({1, 2, 3}, {9, 9, 9}, 0);
    way.UpdatePosition(1);
    EXPECT_EQ(way.GetPosition(), glm::vec3(1, 2, 3)) << "no time: it stays at its start";
}

TEST_F(SceneComponentsTest, TexturesScrollSlowerWithThePlainLook) {
    const auto* water = Make(R"(<Water/><UVScroll speed="100,-100"/>)").GetComponent<Water>();
    Frames(30);
    EXPECT_NEAR(water->textureOffset.x, 1, 1e-3);
    EXPECT_NEAR(water->textureOffset.y, -1, 1e-3);
    GlobalStaticParam::OptionData().GameMode = eOptionParam_GameMode::SFastest;
    Frames(30);
    EXPECT_NEAR(water->textureOffset.x, 1.5, 1e-3);
    Frames(600);
    EXPECT_LT(std::abs(water->textureOffset.y), 10) << "brought back now and then, or it would lose its small steps";
}

TEST_F(SceneComponentsTest, AnEffectSwitchesItselfOff) {
    Object& spark = Make(R"(<DisableParticle/><ParticleEffect duration="0.5" life="0.5"/>)");
    for (int run = 0; run < 2; ++run) {
        spark.SetActive(true);
        Frames(25);
        EXPECT_TRUE(spark.IsActive());
        Frames(10);
        EXPECT_FALSE(spark.IsActive());
    }
}

class NoticeTest : public SceneComponentsTest {
protected:
    NoticeTest() {
        EXPECT_TRUE(world.templates.LoadText(R"(<graphs><graph name="notice"><float name="Speed"/>
            <state name="off" length="0.5"/><state name="on" length="0.5"/></graph></graphs>)",
                                             "test"));
        notice = Make(R"(<Notice hideObject="Body" animatorObject="Body"/>
            <object name="Body"><Animator graph="notice"/><AlphaGroup/></object>)")
                     .GetComponent<Notice>();
        body = notice->GetObject().Find("Body");
    }
    GlobalDefine::CallbackDefault Log(std::string text) {
        return {notice, [this, text] { log += text; }};
    }
    bool TakesTouches() const { return body->GetComponent<AlphaGroup>()->takesTouches; }

    Notice* notice;
    Object* body;
    std::string log;
};

TEST_F(NoticeTest, ShowsAndHidesWithItsClips) {
    EXPECT_FALSE(notice->GetActive());
    notice->EndAnimation(Log("never "));
    notice->StartAnimation(true, Log("shown "));
    EXPECT_FALSE(TakesTouches());
    Frames(20);
    EXPECT_EQ(log, "shown ");
    EXPECT_TRUE(TakesTouches());
    notice->StartAnimation(true, Log("again "));
    notice->EndAnimation(Log("hidden "));
    Frames(5);
    EXPECT_TRUE(notice->GetActive());
    Frames(20);
    EXPECT_FALSE(notice->GetActive());
    EXPECT_EQ(log, "shown hidden ");
}

TEST_F(NoticeTest, TheLastWishCounts) {
    notice->SetActive(true);
    notice->EndAnimation(Log("hidden "));
    Frames(5);
    notice->StartAnimation(true, Log("shown "));
    Frames(20);
    EXPECT_TRUE(notice->GetActive());
    notice->EndAnimation({notice, [this] { notice->StartAnimation(true, Log("reopened ")); }});
    Frames(40);
    EXPECT_TRUE(notice->GetActive()) << "opened by the one who heard of its end";
    EXPECT_EQ(log, "shown reopened ");
}

}  // namespace
