#include <thread>

#include "core/asset_bundle_system_manager.h"
#include "core/global_static_param.h"
#include "core/package_places.h"
#include "core/ports.h"
#include "core/register.h"
#include "core/sound_manager.h"
#include "core/system_define.h"
#include "data/excel.h"
#include "engine/base/json.h"
#include "engine/base/preferences.h"
#include "rig/make_package.h"
#include "rig/package_server.h"
#include "rig/stage_test.h"
#include "start/loading_sequence.h"
#include "start/register.h"
#include "start/start_manager.h"
#include "ui/dialog_message_manager.h"
#include "ui/register.h"

namespace {

using State = StartManager::eState;

TEST(SizeText, IsReadByPeople) {
    struct Case {
        int bytes;
        const char* text;
    };
    for (const Case& c : {Case{0, "0 B"}, Case{1023, "1023 B"}, Case{1536, "1.50 KB"}, Case{1048575, "1024.00 KB"},
                          Case{1048576, "1.00 MB"}, Case{5242880, "5.00 MB"}})
        EXPECT_EQ(SizeText(c.bytes), c.text);
}

// The program's first scene with a server of its own; what follows it is an empty common-system scene.
class StartTest : public StageTest {
protected:
    StartTest() {
        GlobalStaticParam::Forget();
        preferences.Set("language_settings", "{\"language\":1}");
        RegisterCoreComponents();
        RegisterUiComponents();
        RegisterStartComponents();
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
    const auto* question = StartDialogMessageManager::I()->textMiddle->GetObject().GetComponentInChildren<Label>();
    EXPECT_NE(question->Text().find("Approx. " + SizeText(server.index.GetAllRecordSize())), std::string::npos);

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

// The loading sequence with empty packages: whatever is missing, it comes to its end and the title is asked for.
TEST_F(StartTest, LoadsEverythingInOrder) {
    AllowErrors("");
    SystemDefine::I().SetSystemDefineData("DEBUG_MODE", true);  // names each step
    ThePorts().LoadGame = LoadGame;
    world.templates.Forget("common.xml");
    world.templates.LoadFile("content/scenes/common_system.xml");
    StartGame();
    ASSERT_TRUE(Until(State::DownloadDialogWait));
    Answer(1);
    const Ref<Label> progress = world.FindObject("Canvas")->Find("Loading/Text")->GetComponent<Label>();
    std::string last;
    for (int i = 0; i < 3000 && StartManager::I()->GetState() != State::Wait; ++i) {
        Frames(1);
        last = progress->Text();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(last, "Starting the game...100 / 100\nEnd");
    EXPECT_TRUE(Excel::I() && SoundManager::I()->isActive());
    ThePorts() = {};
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
    for (const auto& record : server.index.records)
        PackagePlaces::WriteFile(PackagePlaces::Shipped() / record.s1, MakePackage(record.s1, {{"x", "x"}}));
    PackagePlaces::WriteFile(PackagePlaces::Shipped() / "AssetBundleInfo.json",
                             "\xEF\xBB\xBF" + Json::Write(server.index));
    StartGame();
    EXPECT_TRUE(Until(State::LoadCommonSystemWait));
    EXPECT_FALSE(StartDialogMessageManager::I()->isActive());
}

TEST_F(StartTest, AnIncompleteInstallationIsToldInsteadOfWaitedFor) {
    server.SetShipped(true);
    AllowErrors("is missing or of another version");
    StartGame();
    for (int i = 0; i < 30; ++i) Frames(1);
    ASSERT_TRUE(StartDialogMessageManager::I()->isActive());
    PressBack();
    EXPECT_TRUE(world.WantsToQuit());
}

}  // namespace
