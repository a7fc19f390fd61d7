#include "core/audio/sound_manager.h"
#include "core/game/global_static_param.h"
#include "core/platform/device.h"
#include "engine/base/storage/preferences.h"
#include "menu/options/option_page.h"
#include "menu/options/option_row.h"
#include "menu_test.h"
#include "tables/SystemStringLabel.h"

namespace {

using Setting = eOptionListType;

class OptionsTest : public MenuTest {
protected:
    static OptionData& Options() { return GlobalStaticParam::OptionData(); }
    static OptionData Stored() {
        qSaveData<OptionData> record("system");
        record.Load();
        return record.Data;
    }

    void OpenOptions() {
        OpenMenu();
        Choose("System");
        Choose("Options");
    }

    // Scrolls to the row.
    Object& Row(Setting type) {
        const int index = static_cast<int>(type);
        Find("Menu_04_Option/List")
            ->GetComponent<UIScrollEquipList>()
            ->ToScroll(index + (type == Setting::MINIMAP_TYPE));
        Frames(1);
        for (Object* row : FindAll("OptionRow"))
            if (row->GetComponent<UIScrollOptionListChild>()->Number == index) return *row;
        Fail(fmt::format("There is no row for option {}", index));
    }
    Found PartOf(Setting type, std::string_view path) { return {Row(type).Find(path), path}; }
    void Use(Setting type, std::string_view control) {
        TapAt(CenterOf(*PartOf(type, control)));
        Settle();
    }
    // The knob's centre travels over 84% of the slider.
    void Slide(Setting type, int value) {
        const Object& slider = *PartOf(type, "Level/Slider");
        Drag(CenterOf(*PartOf(type, "Level/Slider/Track/Handle")),
             CenterOf(slider) + glm::vec2(slider.Size().x * 0.084f * static_cast<float>(value - 5), 0));
    }

    float MusicVolume() const {
        float volume = 0;
        const std::function<void(const Object&)> visit = [&](const Object& object) {
            if (const auto* player = object.GetComponent<AudioPlayer>(); player && player->loop && player->IsPlaying())
                volume = player->Volume();
            for (const auto& child : object.Children()) visit(*child);
        };
        visit(SoundManager::I()->GetObject());
        return volume;
    }
};

TEST_F(OptionsTest, ChangesApplyAtOnceBackStoresThemAndHomeDiscardsThem) {
    Begin(PreparedGame::NewParty);
    OpenOptions();
    ExpectGoodLayout();
    const float musicAtFive = MusicVolume();
    ASSERT_GT(musicAtFive, 0);
    Slide(Setting::BGM, 7);
    EXPECT_EQ(PartOf(Setting::BGM, "Level/Number")->GetComponent<Label>()->Text(), "7");
    Slide(Setting::SE, 2);
    EXPECT_FLOAT_EQ(MusicVolume(), musicAtFive * 7 / 5);
    EXPECT_FLOAT_EQ(SoundManager::I()->GetSEVolume(), 0.2f);
    Use(Setting::LANGUAGE, "Either/Choice0");
    EXPECT_EQ(GlobalStaticParam::LoadLanguage().language, Language::JP) << "stored at once";
    EXPECT_TRUE(Shows("オプション") && Shows("移動操作"));

    Choose("Home");
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_EQ(Options().BgmVal, 5);
    EXPECT_FLOAT_EQ(SoundManager::I()->GetSEVolume(), 0.5f);
    EXPECT_EQ(CurrentLanguage(), Language::EN);
    EXPECT_EQ(GlobalStaticParam::LoadLanguage().language, Language::EN);

    OpenOptions();
    Slide(Setting::BGM, 7);
    Use(Setting::VIB, "Either/Choice1");
    Use(Setting::MINIMAP_TYPE, "Designs/Design1");
    Use(Setting::MINIMAP_COLOR, "Colors/Color3");
    Slide(Setting::MINIMAP_ALPHA, 10);
    ExpectGoodLayout();
    EXPECT_EQ(Row(Setting::MINIMAP_TYPE).Size().y, 160);
    EXPECT_EQ(PartOf(Setting::MINIMAP_TYPE, "Designs/Design1/Sample")->GetComponent<SpriteChanger>()->GetSpriteNo(), 3);
    EXPECT_EQ(Row(Setting::MINIMAP_TYPE_TMP).GetComponent<AlphaGroup>()->alpha, 0);
    GoBack();
    EXPECT_EQ(Page(), eMenuState::SYSTEM);
    const OptionData stored = Stored();
    EXPECT_EQ(
        std::tuple(stored.BgmVal, stored.Vibration, stored.miniMapViewType, stored.miniMapColor, stored.miniMapAlpha),
        std::tuple(7, eOptionParam_OnOff::Off, 1, 3, 10));

    Choose("Options");
    Choose("Home");  // reads what is stored, as the start does
    EXPECT_FLOAT_EQ(MusicVolume(), musicAtFive * 7 / 5);
    EXPECT_FLOAT_EQ(SoundManager::I()->GetSEVolume(), 0.5f);
}

TEST_F(OptionsTest, ChangesMadeFromTheTitleSurviveANewGame) {
    Start({});
    float pictureScale = 1;
    TheDevice().SetPictureScale = [&](float scale) { pictureScale = scale; };
    TapAt({0, 0});
    ChooseText("Options");
    Slide(Setting::BGM, 7);
    Use(Setting::GAME_MODE, "Either/Choice1");
    GoBack();
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_EQ(pictureScale, 0.5f);
    TheDevice().SetPictureScale = nullptr;

    TapText("New Game");
    WaitUntil([&] { return !Shows("New Game"); }, "the new game");
    EXPECT_EQ(Stored().BgmVal, 7);
    EXPECT_EQ(Options().BgmVal, 7);
}

TEST_F(OptionsTest, AFailedSaveIsReportedOnBothWaysOut) {
    Start({});
    TapAt({0, 0});
    ChooseText("Options");
    AllowErrors("");
    FailOnWarnings([](std::string_view) { return true; });
    Preferences unwritable("/dev/null/preferences");
    GoBack();
    EXPECT_TRUE(Shows("The options could not be saved"));
    EXPECT_FALSE(Shows("Saving failed")) << "one notice is enough";
    GoBack();
    EXPECT_FALSE(IsMenuOpen());

    GlobalParam::I()->optionBackFunc = eOptionBackFunc::SYSTEM_TOP;
    OpenMenu(eMenuState::SYSTEM);
    Choose("Options");
    GoBack();
    EXPECT_TRUE(Shows("The options could not be saved"));
    GoBack();
    EXPECT_FALSE(Shows("The options could not be saved"));
    EXPECT_EQ(Page(), eMenuState::SYSTEM);
}

TEST_F(OptionsTest, RowsOfTheStickWorkOnlyWhileTheyMatter) {
    Begin(PreparedGame::NewParty);
    OpenOptions();
    Use(Setting::PAD_TYPE, "Either/Choice1");
    Use(Setting::PAD_VIEW, "Either/Choice1");
    Use(Setting::PAD_SIZE, "Either/Choice1");
    Use(Setting::PAD_POS, "Adjust");
    EXPECT_EQ(Options().padMode, PAD_MODE::CHIP_TAP);
    EXPECT_EQ(Options().joyStickType, JOYSTICK_TYPE::NORMAL);
    EXPECT_EQ(Options().padSize, PAD_SIZE::NORMAL);
    EXPECT_FALSE(Says(SystemStringLabel::ANNOUNCE_OPTION02));

    Use(Setting::PAD_TYPE, "Either/Choice0");
    Use(Setting::PAD_VIEW, "Either/Choice1");
    Use(Setting::PAD_POS, "Adjust");
    EXPECT_EQ(Options().joyStickType, JOYSTICK_TYPE::FREE);
    EXPECT_FALSE(Says(SystemStringLabel::ANNOUNCE_OPTION02));
}

// The area is 560 by 400 and the large stick 300 by 300.
TEST_F(OptionsTest, TheStickStaysInsideItsArea) {
    Begin(PreparedGame::NewParty);
    OpenOptions();
    Use(Setting::PAD_SIZE, "Either/Choice1");
    Use(Setting::PAD_POS, "Adjust");
    ExpectGoodLayout();
    GoBack();
    EXPECT_EQ(Options().joyStickPosition, glm::vec2(-100, -50));

    Use(Setting::PAD_POS, "Adjust");
    Drag(CenterOf(*Find("Preview")), CenterOf(*Find("StickArea")) + glm::vec2(500, 20));
    GoBack();
    EXPECT_NEAR(Options().joyStickPosition.x, 130, 0.01);
    EXPECT_NEAR(Options().joyStickPosition.y, 20, 1);

    Use(Setting::PAD_POS, "Adjust");
    Choose("Reset");
    GoBack();
    GoBack();
    EXPECT_EQ(Stored().joyStickPosition, GlobalDefine::JOY_STICK_INIT);
}

TEST_F(OptionsTest, TheFieldShowsTheChosenStickAndMinimap) {
    Begin(PreparedGame::NewParty);
    Open("Grassland_A01");
    GoBack();  // opens the menu
    Choose("System");
    Choose("Options");
    Use(Setting::PAD_SIZE, "Either/Choice1");
    Use(Setting::PAD_POS, "Adjust");
    Drag(CenterOf(*Find("Preview")), CenterOf(*Find("Bounds")) + glm::vec2(60, 20));
    const glm::vec2 chosen = CenterOf(*Find("Preview"));
    GoBack();
    Use(Setting::MINIMAP_TYPE, "Designs/Design1");
    Use(Setting::MINIMAP_COLOR, "Colors/Color2");
    Slide(Setting::MINIMAP_ALPHA, 0);
    for (int page = 0; page < 3; ++page) GoBack();
    ASSERT_FALSE(IsMenuOpen());
    Frames(30);

    EXPECT_EQ(CenterOf(*Find("FixedStick")), chosen);
    EXPECT_EQ(Find("FixedStick")->place.scale.x, 1.5f);
    EXPECT_EQ(Find("MiniMap/Picture")->GetComponent<Image>()->color, GlobalDefine::MINIMAP_COLOR_GREEN);
    EXPECT_FLOAT_EQ(Find("MiniMap/Window")->GetComponent<AlphaGroup>()->alpha, 0.5f);
}

}  // namespace
