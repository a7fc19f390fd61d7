#include <filesystem>
#include <fstream>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <limits>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

#include "engine/base/at.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "engine/base/text/text_values.h"
#include "gtest/gtest.h"
#include "rig/log_watch.h"

namespace {

enum class Mood { CALM, ANGRY };

struct Piece {
    int label = 0;
    float weight = 0;
    void Fields(auto& f) {
        f("label", label);
        f("weight", weight);
    }
};

struct Save {
    std::string name = "hero";
    Mood mood = Mood::CALM;
    bool cleared = false;
    std::array<int, 3> flags{};
    std::vector<Piece> pieces;
    double money = 1;
    void Fields(auto& f) {
        f("name", name);
        f("mood", mood);
        f("cleared", cleared);
        f("flags", flags);
        f("pieces", pieces);
        f("money", money);
    }
};

TEST(Records, JsonKeepsOrderAndEveryFloat) {
    Save save;
    save.mood = Mood::ANGRY;
    save.name = "勇者 \"A\"";
    save.pieces = {{5, 0.1f}, {7, std::numeric_limits<float>::infinity()}, {8, 16777216.0f}};
    const std::string text = Json::Write(save);
    EXPECT_EQ(text,
              "{\"name\":\"勇者 "
              "\\\"A\\\"\",\"mood\":1,\"cleared\":false,\"flags\":[0,0,0],\"pieces\":[{\"label\":5,\"weight\":0.1},"
              "{\"label\":7,\"weight\":0},{\"label\":8,\"weight\":16777216}],\"money\":1}");
    Save read;
    EXPECT_EQ(Json::Read(text, read), "");
    save.pieces[1].weight = 0;
    EXPECT_TRUE(SameFields(read, save));
    read.pieces[2].label = 9;
    EXPECT_FALSE(SameFields(read, save));
}

TEST(Records, JsonReadsWhatItCanAndRefusesTheRest) {
    struct Case {
        const char* text;
        const char* problem;
    };
    for (const Case& c : {
             Case{R"({"flags":[1,2],"unknown":{"a":[1]},"name":null})", ""},
             Case{R"({"flags":7})", "flags: expected a list"},
             Case{R"({"pieces":[{"label":"x"}]})", "pieces: label: expected a number"},
             Case{R"({"name":"cut)", "Missing a closing quotation mark in string. at character 12"},
         }) {
        Save save;
        save.flags = {9, 9, 9};
        EXPECT_EQ(Json::Read(c.text, save), c.problem) << c.text;
        EXPECT_EQ(save.name, "hero");
        EXPECT_EQ(save.flags, (*c.problem ? std::array{9, 9, 9} : std::array{1, 2, 9}))
            << "a refused text changes nothing";
    }
    Save save;
    EXPECT_EQ(Json::Read(R"({"flags":[99999999999999999999,-1e300]})", save), "");
    EXPECT_EQ(save.flags[0], std::numeric_limits<int>::max());
    EXPECT_EQ(save.flags[1], std::numeric_limits<int>::min());
    EXPECT_EQ(Json::Read(std::string(100000, '['), save), "the text is nested too deeply");
}

struct Spot {
    glm::vec3 position{1, 2, 0.5f};
    glm::vec2 direct{0, -1};
    void Fields(auto& f) {
        f("position", position);
        f("direct", direct);
    }
};

TEST(Records, PointsAreObjects) {
    Spot spot, read;
    const std::string text = Json::Write(spot);
    EXPECT_EQ(text, R"({"position":{"x":1,"y":2,"z":0.5},"direct":{"x":0,"y":-1}})");
    read.position = {};
    EXPECT_EQ(Json::Read(text, read), "");
    EXPECT_TRUE(SameFields(read, spot));
}

TEST(Records, AnArrayIsNeverReadOutside) {
    std::array<int, 3> flags{7, 8, 9};
    At(flags, Mood::ANGRY) = 5;
    EXPECT_EQ(flags[1], 5);
    AllowErrors("there is no entry");
    for (const int bad : {-1, 3, 1 << 30}) {
        At(flags, bad) = 99;  // the same place: one line
        EXPECT_EQ(At(std::as_const(flags), bad), 0) << "the change is forgotten";
    }
    EXPECT_EQ(flags, (std::array{7, 5, 9}));
    EXPECT_EQ(LoggedLines().size(), 2u);
}

TEST(Records, NamesInBracesAreSpelledOut) {
    using Names = std::vector<std::string>;
    EXPECT_EQ(ExpandNames("Slot{1..3} Edge{Left,Right}"), (Names{"Slot1", "Slot2", "Slot3", "EdgeLeft", "EdgeRight"}));
    EXPECT_EQ(ExpandNames("{A,B}_{08..10}"), (Names{"A_08", "A_09", "A_10", "B_08", "B_09", "B_10"}));
    EXPECT_EQ(ExpandNames("odd{1..x} plain{ }"), (Names{"odd{1..x}", "plain{", "}"})) << "kept as it is";
    for (const char* huge : {"{0..2000000000}", "{0..999}{0..999}{0..999}{0..999}"})
        EXPECT_EQ(ExpandNames(huge), Names{huge});
}

TEST(Text, DamagedBytesCountAsOneLetterEach) {
    using Letters = std::vector<std::string_view>;
    EXPECT_EQ(SplitLetters("aé鍛𠮷"), (Letters{"a", "é", "鍛", "𠮷"}));
    EXPECT_EQ(SplitLetters("\xe9\x8dz\x80\xf0"), (Letters{"\xe9", "\x8d", "z", "\x80", "\xf0"}));
}

struct OneNumber {
    float value = 1;
    void Fields(auto& f) { f("value", value); }
};

TEST(Json, ExtremeExponentsReadAsZero) {
    for (const char* text : {"0.000000000000000000000001e-325", "0e99"}) {
        OneNumber record;
        EXPECT_EQ(Json::Read(std::string("{\"value\":") + text + "}", record), "");
        EXPECT_EQ(record.value, 0) << text;
    }
}

class StoreTest : public testing::Test {
protected:
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "base-store-test";
    StoreTest() { std::filesystem::remove_all(folder); }
    ~StoreTest() override { std::filesystem::remove_all(folder); }
};

TEST_F(StoreTest, PreferencesLastOnceFlushed) {
    const auto file = folder / "deep" / "save.db";
    {
        Preferences preferences(file);
        preferences.Set("a", "1");
        preferences.Set("b", std::string("zero\0byte", 9));
        EXPECT_TRUE(preferences.Flush());
        preferences.Set("a", "2");
        preferences.Remove("b");  // never flushed
    }
    {
        Preferences again(file);
        EXPECT_EQ(again.Get("a"), "1");
        EXPECT_EQ(again.Get("b").size(), 9u);
        again.Remove("b");
        EXPECT_TRUE(again.Flush());
    }
    EXPECT_FALSE(Preferences(file).Has("b"));
}

// Two keys that belong together, saved over and over by a program that is killed at any moment.
TEST_F(StoreTest, AKillLeavesTheOldOrTheNew) {
    const auto file = folder / "save.db";
    int last = 0;
    for (int round = 0; round < 60; ++round) {
        int begun[2];
        ASSERT_EQ(pipe(begun), 0);
        const pid_t writer = fork();
        if (writer == 0) {
            Preferences preferences(file);
            for (int i = last + 1;; ++i) {
                preferences.Set("slot", std::to_string(i) + std::string(20000, 'x'));
                preferences.Set("header", std::to_string(i));
                if (!preferences.Flush() || write(begun[1], "", 1) != 1) _exit(1);
            }
        }
        char first;
        ASSERT_EQ(read(begun[0], &first, 1), 1);
        usleep(static_cast<unsigned>(round * 1237 % 9000));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        close(begun[0]);
        close(begun[1]);
        Preferences preferences(file);
        const int slot = std::atoi(preferences.Get("slot").c_str()),
                  header = std::atoi(preferences.Get("header").c_str());
        ASSERT_EQ(slot, header);
        ASSERT_GT(slot, last);
        last = slot;
    }
}

TEST_F(StoreTest, AnEmptyFileIsNotAMissingOne) {
    EXPECT_TRUE(WriteFile(folder / "texts/empty", ""));
    EXPECT_EQ(FileExistsRead(folder / "texts/empty"), "");
    EXPECT_EQ(FileExistsRead(folder / "texts/other"), std::nullopt);
    EXPECT_EQ(FileExistsRead(folder / "texts"), std::nullopt) << "a folder";
    EXPECT_FALSE(WriteFile(folder / "texts", "a folder is in the way"));
}

TEST_F(StoreTest, AnUnusableFolderIsToldAndTheGameGoesOn) {
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "file") << "x";
    AllowErrors("Settings and saved games cannot be kept");
    AllowErrors("Saving failed");
    Preferences preferences(folder / "file" / "save.db");
    EXPECT_TRUE(WasLogged("cannot be kept"));
    preferences.Set("a", "1");
    EXPECT_EQ(preferences.Get("a"), "1");
    EXPECT_FALSE(preferences.Flush());

    AllowErrors("cannot be opened");
    EXPECT_EQ(Package::Open(folder / "missing.zip"), nullptr);
    EXPECT_EQ(Package::Open(folder / "file"), nullptr) << "no package";
}

}  // namespace
