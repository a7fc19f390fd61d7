#include <fstream>

#include "core/publisher/vorna_billing.h"
#include "rig/full_disk.h"
#include "rig/game_test.h"
#include "saving/m_save_load.h"

namespace fs = std::filesystem;

namespace {

// A player's folder that outlasts the runs of the program.
class PlayerFolderTest : public testing::Test {
protected:
    PlayerFolderTest() {
        fs::remove_all(folder);
        Pilot& run = Run();
        run.Begin(PreparedGame::NewParty);
        EXPECT_TRUE(MSaveLoad::Save(GlobalDefine::SAVE_AUTO_SLOT, false, 0));
    }
    ~PlayerFolderTest() override {
        m_Run.reset();
        fs::remove_all(folder);
    }

    Pilot& Run(const std::function<void()>& meanwhile = [] {}) {
        m_Run.reset();
        meanwhile();
        m_Run.emplace().Start({.playerFolder = folder});
        return *m_Run;
    }
    static bool CanContinue() { return GlobalParam::I()->saveSlotHeader.header[GlobalDefine::SAVE_AUTO_SLOT].enabled; }

    const fs::path folder = fs::temp_directory_path() / "player-folder-test";

private:
    std::optional<Pilot> m_Run;
};

TEST_F(PlayerFolderTest, ADamagedStoreIsRestoredAndThePlayerIsToldOnce) {
    Run();
    Pilot& recovered = Run([&] { fs::resize_file(folder / "preferences.db", 0); });
    EXPECT_TRUE(recovered.Shows("Your saved data was damaged"));
    EXPECT_TRUE(CanContinue());
    recovered.TapAt({0, 0});
    recovered.Settle();
    EXPECT_FALSE(Run().Shows("damaged"));
    EXPECT_TRUE(CanContinue());
}

TEST_F(PlayerFolderTest, ADamagedAutoSaveIsReportedAndNotOfferedAgain) {
    Preferences::Current().Set("vorna_quorvellane_11", "{\"mony\":");
    Pilot& run = Run();
    run.TapAt({0, 0});
    run.Tap("Continue");
    run.WaitUntil([&] { return run.Shows("The autosave is damaged"); }, "the notice");

    Run().Begin(PreparedGame::NewParty);
    EXPECT_FALSE(CanContinue());
    ASSERT_TRUE(MSaveLoad::Save(GlobalDefine::SAVE_AUTO_SLOT, false, 0));
    EXPECT_EQ(Preferences::Current().Get("vorna_quorvellane_11_damaged"), "{\"mony\":")
        << "though this run never read it";
}

TEST_F(PlayerFolderTest, AFailedAutoSaveNeverLooksLikeAGoodOne) {
    Pilot& run = Run();
    run.Begin(PreparedGame::LateGame);
    AllowErrors("Saving failed");
    {
        const FullDisk full;
        EXPECT_FALSE(MSaveLoad::Save(GlobalDefine::SAVE_AUTO_SLOT, false, 0));
    }
    EXPECT_TRUE(run.Shows("Please free some space."));
    EXPECT_FALSE(run.Find("AutoSave"));
}

// A kill between the two would cost the jewels and what they bought.
TEST_F(PlayerFolderTest, SpentJewelsAreStoredWithTheNextSave) {
    const auto stored = [this] {
        StoreFile::Values values;
        StoreFile(folder / "preferences.db", StoreFile::Access::Snapshot).Load(values);
        return values["vorna_billing_balance"];
    };
    Run();
    Vorna_Billing::I()->UsePoint(10);
    EXPECT_EQ(stored(), "");
    ASSERT_TRUE(MSaveLoad::Save(GlobalDefine::SAVE_AUTO_SLOT, false, 0));
    EXPECT_EQ(stored(), "90");
}

}  // namespace
