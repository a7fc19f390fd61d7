#include <algorithm>
#include <fmt/format.h>
#include <set>
#include <thread>

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_static_param.h"
#include "core/install.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/download_texts.h"
#include "core/packages/package_places.h"
#include "data/excel.h"
#include "data/stored_table.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/storage/whole_file.h"
#include "ports/system.h"
#include "rig/game_tables.h"
#include "rig/package_server.h"
#include "rig/stage_test.h"
#include "start/install.h"
#include "start/loading_sequence.h"
#include "start/start_manager.h"
#include "tables/FormationLabel.h"
#include "tables/all_rows.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/install.h"
#include "ui/parts/object_pool_manager.h"

namespace {

using State = StartManager::eState;

TEST(SizeText, IsReadByPeople) {
    struct Case {
        int bytes;
        const char* text;
    };
    for (const Case& c : {Case{0, "0 B"}, Case{1023, "1023 B"}, Case{1536, "1.50 KB"}, Case{1048575, "1024.00 KB"},
                          Case{1048576, "1.00 MB"}, Case{5242880, "5.00 MB"}})
        EXPECT_EQ(DownloadTexts::SizeText(c.bytes), c.text);
}

// The program's first scene with a server of its own; what follows it is an empty common-system scene.
class StartTest : public StageTest {
protected:
    StartTest() {
        GlobalStaticParam::Forget();
        preferences.Set("language_settings", "{\"language\":1}");
        InstallCore();
        InstallUi();
        InstallStart();
        for (const char* file : {"ui/style", "ui/blocks", "ui/dialog", "start/start"})
            world.templates.LoadFile("content/" + std::string(file) + ".xml");
        world.templates.LoadText("<scene name='CommonSystem'/>", "common.xml");
        AllowErrors("There is no picture");
    }
    ~StartTest() override { GlobalStaticParam::Forget(); }

    void StartGame() {
        world.LoadScene("Start");
        Frames(3);
    }
    bool Until(State state) {
        for (int i = 0; i < 2000 && StartManager::I()->GetState() != state; ++i) {
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        Frames(10);  // the dialog has opened
        return StartManager::I()->GetState() == state;
    }
    void Answer(int button) {
        Tap(FromLocal(*StartDialogMessageManager::I()->GetObject().Find("Dialog/Clip/Body/Main/Buttons/Set2/Button" +
                                                                        std::to_string(button)),
                      {0, 0}));
        Frames(1);
    }
    static std::string Question() {
        return StartDialogMessageManager::I()->textMiddle->GetObject().GetComponentInChildren<Label>()->Text();
    }
    void PressBack() {
        controls.input.PressBack();
        Frames(2);
    }

    PackageServer server;
    Preferences preferences;
};

TEST_F(StartTest, AsksBeforeItDownloads) {
    StartGame();
    ASSERT_TRUE(Until(State::DownloadDialogWait));
    EXPECT_NE(Question().find("Approx. " + DownloadTexts::SizeText(server.index.GetAllRecordSize())),
              std::string::npos);

    PressBack();  // counts as No
    EXPECT_EQ(StartManager::I()->GetState(), State::EndDialogWait);
    PressBack();
    EXPECT_EQ(StartManager::I()->GetState(), State::EndDialogWait) << "not while the dialog moves";
    Frames(10);
    Answer(0);
    EXPECT_EQ(StartManager::I()->GetState(), State::DownloadDialogWait) << "and asks again";
    Frames(10);
    Answer(1);
    ASSERT_TRUE(Until(State::LoadCommonSystemWait));
    EXPECT_EQ(AssetBundleSystemManager::I()->GetDownLoadSize(), 0);
    EXPECT_FALSE(world.WantsToQuit());
}

TEST_F(StartTest, AsksAgainWhenANewListNeedsMore) {
    StartGame();
    ASSERT_TRUE(Until(State::DownloadDialogWait));
    server.Offer("title", {{"text", "published meanwhile, and longer"}});
    Answer(1);
    ASSERT_TRUE(Until(State::DownloadDialogWait));
    Answer(1);
    ASSERT_TRUE(Until(State::LoadCommonSystemWait));
    EXPECT_EQ(AssetBundleSystemManager::I()->GetDownLoadSize(), 0);
}

// The loading sequence with the game's tables and shared objects, without pictures and sounds.
class LoadingTest : public StartTest {
protected:
    LoadingTest() {
        std::map<std::string, std::string> tables, templates;
#define STORE(Table) \
    tables[#Table "_DB"] = stored_table::Write(stored_table::RowsOf(GameTables().Table##DataObject.ListArray));
        FOR_EACH_TABLE(STORE)
#undef STORE
        server.Offer("exceldb", tables);
        for (const char* file : {"bars", "list_window", "rows"})
            templates[file + std::string(".xml")] = *FileExistsRead(fmt::format("content/ui/{}.xml", file));
        templates["object_pool.xml"] = R"(<template name="ObjectPoolManager">
            <ObjectPoolManager uiScrollListCategoryTemplate="CategoryButton"/></template>)";
        server.Offer("ui_template", templates);
        server.SetShipped(true);
        SystemDefine::I().SetSystemDefineData("DEBUG_MODE", true);  // names each step

        AllowErrors("AssetBundle is null");
        AllowErrors("LoadFile is null");
        SetSpriteSource([this](std::string_view name) { return pictures.emplace(name), nullptr; });
        Ports::System::LoadGame = LoadGame;
        world.templates.Forget("common.xml");
        world.templates.LoadFile("content/scenes/common_system.xml");
    }
    ~LoadingTest() override {
        SetSpriteSource(nullptr);
        Ports::ClearAll();
    }

    // Each new line of progress takes so long, as if it were a unit of work.
    void Load(double secondsALine) {
        world.LoadScene("Start");
        Frames(2);
        const Ref<Label> progress = FindIn(*Find("Canvas"), "Loading/Text")->GetComponent<Label>();
        world.clock.SetSource([&] {
            if (GameSystem::IsActive(false) && (lines.empty() || lines.back() != progress->Text())) {
                lines.push_back(progress->Text());
                now += secondsALine;
            }
            return now;
        });
        for (int i = 0; i < 1000 && StartManager::I()->GetState() != State::Wait; ++i) {
            const double began = now;
            Frames(1, 0);
            longestFrame = std::max(longestFrame, now - began);
        }
        world.clock.SetSource([this] { return now; });
        ASSERT_EQ(StartManager::I()->GetState(), State::Wait) << "the title is asked for";
    }

    // The steps' names; a numbered series counts as one.
    std::string Steps() const {
        std::vector<std::string> steps;
        for (const std::string& line : lines) {
            const std::string step = line.substr(0, line.find('[')).substr(line.find('\n') + 1);
            if (steps.empty() || steps.back() != step) steps.push_back(step);
        }
        return fmt::to_string(fmt::join(steps, ", "));
    }

    std::vector<std::string> lines;
    std::set<std::string, std::less<>> pictures;
    double longestFrame = 0;
};

TEST_F(LoadingTest, TakesItsStepsInOrderAndInSlices) {
    constexpr double unit = 0.07;
    Load(unit);
    EXPECT_EQ(Steps(),
              "GameSystem Load, Vorna_Billing, Vorna_Eula, Vorna_Eula.isUpdateEnd, Vorna_News, SaveDeta Initialize, "
              "Load Excel, Load Effect, Load SE, Load Icon, Load PlayerImage, Load EnemyImage, Load WeaponImage, "
              "Load Effect PreLoad, ProfilingUI, FieldMapUISet, KeyAnnounceButtonManager, TopWindowManager, "
              "DialogMessageManager, UIFieldStatusWindowManager, UISortDialog, Active Wait, ObjectPoolManager, End");
    EXPECT_EQ(std::ranges::count(lines, "Starting the game...38 / 100\nLoad Excel[69]"), 1) << "74 of 190";
    // 5 steps before the tables, 69 tables, 18 effects, 36 for sounds, 12 for icons, 12 more, the category buttons.
    EXPECT_EQ(lines[lines.size() - 2], "Starting the game...80 / 100\nObjectPoolManager") << "153 of 190";
    EXPECT_EQ(lines.back(), "Starting the game...100 / 100\nEnd");
    EXPECT_GT(longestFrame, 0.3);
    EXPECT_LE(longestFrame, 0.3 + unit);
    EXPECT_TRUE(SoundManager::I()->isActive() && DialogMessageManager::IsActive(false));
    EXPECT_TRUE(ObjectPoolManager::I()->isInitialized());
}

TEST_F(LoadingTest, AsksForThePicturesThatTheTablesName) {
    Load(0);
    const auto& tables = *Excel::I();
    for (const std::string& name :
         {std::string("icon_0444"), std::string("00_player_win_02"),
          tables.GetData(FormationLabel::FORMATION_18).IconName, tables.GetData(JobLabel::JOB_14_NINJA).Win02_Image[1],
          tables.EnemyDataObject.ListArray.back().BattleIconName})
        EXPECT_TRUE(pictures.contains(name)) << name;
    struct Case {
        EquipLabel weapon;
        int frames;
    };
    for (const Case& c : {Case{EquipLabel::EQUIP_SHIELD_01, 1}, Case{EquipLabel::EQUIP_SPEAR_01, 2},
                          Case{EquipLabel::EQUIP_KNIFE_01, 3}, Case{EquipLabel::EQUIP_BOW_01, 5}}) {
        const std::string& name = tables.GetData(c.weapon).WeaponName;
        EXPECT_TRUE(pictures.contains(fmt::format("{}_{:02}", name, c.frames))) << name;
        EXPECT_FALSE(pictures.contains(fmt::format("{}_{:02}", name, c.frames + 1))) << name;
    }
}

TEST_F(LoadingTest, ComesToItsEndWhateverIsMissing) {
    AllowErrors("");
    for (const char* package : {"exceldb", "ui_template"}) server.Offer(package, {});
    Load(0);
}

TEST_F(StartTest, NobodyMustPlay) {
    StartGame();
    ASSERT_TRUE(Until(State::DownloadDialogWait));
    Answer(0);
    Frames(10);
    Answer(1);
    EXPECT_TRUE(world.WantsToQuit());
}

TEST_F(StartTest, NothingToFetchNothingToAsk) {
    server.SetShipped(true);
    StartGame();
    EXPECT_TRUE(Until(State::LoadCommonSystemWait));
    EXPECT_FALSE(StartDialogMessageManager::I()->isActive());
}

TEST_F(StartTest, AnIncompleteInstallationIsToldInsteadOfWaitedFor) {
    server.SetShipped(true);
    std::filesystem::remove_all(PackagePlaces::Shipped());
    AllowErrors("is missing or of another version");
    StartGame();
    for (int i = 0; i < 30; ++i) Frames(1);
    ASSERT_TRUE(StartDialogMessageManager::I()->isActive());
    EXPECT_EQ(Question(), "Some of the game's data is missing.\nPlease install the game again.");
    PressBack();
    EXPECT_TRUE(world.WantsToQuit());
}

TEST_F(StartTest, NamesWhatThisMachineLacksForADownload) {
    const auto start = [this] {
        PackageServer::HideLibcurl();
        StartGame();
        Frames(30);
        std::fputs(Question().c_str(), stderr);
        PressBack();
        std::quick_exit(!world.WantsToQuit());
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // a process of its own, since libcurl is looked for once
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "libcurl4");
}

TEST_F(StartTest, ADownloadWithoutAnEssentialPackageAsksForAnotherStart) {
    server.index.RemoveRecord("map_event");
    server.Offer("title", {{"text", "first"}});
    StartGame();
    ASSERT_TRUE(Until(State::DownloadDialogWait));
    Answer(1);
    for (int i = 0; i < 2000 && AssetBundleSystemManager::I()->IsLoading(); ++i) {
        Frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    Frames(10);
    ASSERT_TRUE(StartDialogMessageManager::I()->isActive());
    EXPECT_EQ(Question(), "The game cannot go on.\nPlease start it again.");
}

}  // namespace
