#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <sstream>

#include "engine/base/preferences.h"

namespace fs = std::filesystem;

namespace {

// A store with three slots of 70 KB. Its copy holds their first saves; slot "b" was saved again afterwards.
class DamagedStoreTest : public testing::Test {
protected:
    ~DamagedStoreTest() override { fs::remove_all(folder); }

    static std::string Slot(char letter) { return std::string(70'000, letter); }

    void MakeStore() {
        fs::remove_all(folder);
        {
            Preferences first(file);
            for (const char key : {'a', 'b', 'c'}) first.Set({&key, 1}, Slot(key));
            ASSERT_TRUE(first.Flush());
        }
        Preferences second(file);
        second.Set("b", Slot('B'));
        ASSERT_TRUE(second.Flush());
    }

    static std::string Read(const fs::path& path) { return (std::stringstream() << std::ifstream(path).rdbuf()).str(); }
    void Overwrite(std::streamoff at, const std::string& bytes) {
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(at) << bytes;
    }

    // Returns whether the newer save of "b" survived.
    bool ExpectRecovery() {
        const std::string damaged = Read(file);
        bool keptNewest = false;
        {
            Preferences store(file);
            EXPECT_TRUE(store.Has(Preferences::recoveredKey));
            EXPECT_TRUE(store.Get("a") == Slot('a') && store.Get("c") == Slot('c'));
            keptNewest = store.Get("b") == Slot('B');
            EXPECT_TRUE(keptNewest || store.Get("b") == Slot('b'));
            store.Set("d", "saved afterwards");
            EXPECT_TRUE(store.Flush());
        }
        EXPECT_TRUE(Read(file.string() + ".damaged-1") == damaged) << "set aside untouched";
        EXPECT_EQ(Preferences(file).Get("d"), "saved afterwards");
        return keptNewest;
    }

    const fs::path folder = fs::temp_directory_path() / "damaged-store-test", file = folder / "save.db";
};

TEST_F(DamagedStoreTest, ADamagedFileIsSetAsideAndSavingGoesOn) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"empty", [&] { fs::resize_file(file, 0); }},
        {"cut", [&] { fs::resize_file(file, fs::file_size(file) / 2 + 100); }},
        {"garbled head", [&] { Overwrite(0, std::string(200, 'x')); }},
        {"a directory", [&] { fs::remove(file), fs::create_directory(file); }},
    };
    for (const auto& [what, damage] : cases) {
        SCOPED_TRACE(what);
        MakeStore();
        damage();
        ExpectRecovery();
    }
}

TEST_F(DamagedStoreTest, OneBadPageCostsAtMostOneEntryItsNewestState) {
    constexpr int pageSize = 4096;
    int newest = 0;
    for (const int page : {1, 3, 10, 25, 30, 45}) {
        SCOPED_TRACE(page);
        MakeStore();
        Overwrite(page * pageSize, std::string(pageSize, '\xff'));
        newest += ExpectRecovery();
    }
    EXPECT_GE(newest, 3) << "what can be read counts before the copy";
}

TEST_F(DamagedStoreTest, OnlyOneGameUsesAStore) {
    MakeStore();
    std::optional<Preferences> first(std::in_place, file);
    {
        Preferences second(file);
        EXPECT_TRUE(second.IsInUseElsewhere());
        second.Set("a", "stale");
        EXPECT_FALSE(second.Flush());
    }
    EXPECT_FALSE(first->IsInUseElsewhere());
    first.reset();
    EXPECT_TRUE(Preferences(file).Get("a") == Slot('a'));
}

}  // namespace
