#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <memory>
#include <sqlite3.h>
#include <sstream>

#include "engine/base/storage/preferences.h"
#include "rig/full_disk.h"
#include "rig/log_watch.h"

namespace fs = std::filesystem;

namespace {

constexpr std::streamoff pageSize = 16384;

std::string Slot(char letter) { return std::string(70'000, letter); }

// A store with three slots, of which "b" was saved again later.
class StoreFilesTest : public testing::Test {
protected:
    StoreFilesTest() {
        fs::remove_all(prepared);
        Preferences store(prepared / "save.db");
        for (const char key : {'a', 'b', 'c'}) store.Set({&key, 1}, Slot(key));
        EXPECT_TRUE(store.Flush());
        store.Set("b", Slot('B'));
        EXPECT_TRUE(store.Flush());
    }
    ~StoreFilesTest() override {
        fs::remove_all(prepared);
        fs::remove_all(folder);
    }

    void MakeStore() {
        fs::remove_all(folder);
        fs::copy(prepared, folder);
    }

    static std::string Read(const fs::path& path) { return (std::stringstream() << std::ifstream(path).rdbuf()).str(); }
    void Overwrite(std::streamoff at, const std::string& bytes) {
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(at) << bytes;
    }
    using Program = std::unique_ptr<sqlite3, int (*)(sqlite3*)>;  // has a file open until it is destroyed
    static Program Open(const fs::path& file) {
        sqlite3* database = nullptr;
        sqlite3_open(file.c_str(), &database);
        return {database, sqlite3_close};
    }
    static void Run(const char* statements, const Program& program) {
        EXPECT_EQ(sqlite3_exec(program.get(), statements, nullptr, nullptr, nullptr), SQLITE_OK);
    }
    static void Sql(const char* statements, const fs::path& file) { Run(statements, Open(file)); }

    // A good text repeats one letter.
    static bool CanRead(std::string_view, std::string_view text) {
        return text.front() > 0 && text.find_first_not_of(text.front()) == text.npos;
    }
    static void ExpectAll(const Preferences& store) {
        EXPECT_TRUE(store.Get("a") == Slot('a') && store.Get("b") == Slot('B') && store.Get("c") == Slot('c'));
    }
    void ExpectRecovery() {
        {
            Preferences store(file, CanRead);
            EXPECT_EQ(store.Get(Preferences::recoveredKey), Preferences::fully);
            ExpectAll(store);
            store.Set("d", "saved afterwards");
            EXPECT_TRUE(store.Flush());
        }
        Preferences next(file, CanRead);
        ExpectAll(next);
        EXPECT_EQ(next.Get("d"), "saved afterwards");
    }

    const fs::path prepared = fs::temp_directory_path() / "prepared-store",
                   folder = fs::temp_directory_path() / "store-files-test", file = folder / "save.db",
                   copy = folder / "save.db.copy";
};

TEST_F(StoreFilesTest, WhateverHappensToTheFileNoSaveIsLost) {
    constexpr auto badText = "UPDATE preferences SET value = 'ab' WHERE key = 'a'";
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"deleted", [&] { fs::remove(file); }},
        {"empty", [&] { fs::resize_file(file, 0); }},
        {"cut", [&] { fs::resize_file(file, fs::file_size(file) / 2 + 100); }},
        {"garbled head", [&] { Overwrite(0, std::string(200, 'x')); }},
        {"a directory", [&] { fs::remove(file), fs::create_directory(file); }},
        {"one text, and SQLite finds nothing wrong", [&] { Sql(badText, file); }},
        {"the same, and cut", [&] { Sql(badText, file), fs::resize_file(file, fs::file_size(file) - 100); }},
    };
    for (const auto& [what, damage] : cases) {
        SCOPED_TRACE(what);
        MakeStore();
        damage();
        const std::string damaged = Read(file);
        ExpectRecovery();
        if (what != cases[0].first) EXPECT_TRUE(Read(file.string() + ".old-1") == damaged) << "kept aside untouched";
    }
}

TEST_F(StoreFilesTest, AnyPageCanBeDamaged) {
    MakeStore();
    const auto pages = static_cast<std::streamoff>(fs::file_size(file)) / pageSize;
    for (std::streamoff page = 0; page < pages; ++page) {
        SCOPED_TRACE(page);
        MakeStore();
        Overwrite(page * pageSize, std::string(pageSize, page % 2 ? '\0' : '\xff'));
        ExpectRecovery();
    }
}

TEST_F(StoreFilesTest, ADamagedCopyIsRenewed) {
    MakeStore();
    Sql("UPDATE preferences SET value = 'ab'", copy);
    ExpectAll(Preferences(file, CanRead));
    fs::remove(file);
    ExpectRecovery();
}

TEST_F(StoreFilesTest, WithADamagedCopySomethingMayBeLost) {
    for (const bool isStoreMissing : {true, false}) {
        MakeStore();
        for (const fs::path& each : {file, copy}) fs::resize_file(each, 3 * pageSize);
        if (isStoreMissing) fs::remove(file);
        const std::string damaged = Read(copy);
        EXPECT_EQ(Preferences(file, CanRead).Get(Preferences::recoveredKey), Preferences::partly);
        EXPECT_TRUE(Read(copy.string() + ".old-1") == damaged) << "kept aside untouched";
    }
}

TEST_F(StoreFilesTest, ARestoredBackupIsTakenAsItIs) {
    MakeStore();
    const fs::path backup = folder / "backup";
    fs::copy_file(file, backup);
    {
        Preferences store(file, CanRead);
        store.Set("a", Slot('A'));
        store.Set("new", Slot('n'));
        ASSERT_TRUE(store.Flush());
    }
    fs::copy_file(backup, file, fs::copy_options::overwrite_existing);
    const Preferences restored(file, CanRead);
    ExpectAll(restored);
    EXPECT_FALSE(restored.Has("new") || restored.Has(Preferences::recoveredKey));
}

TEST_F(StoreFilesTest, ARunningGameNoticesWhatHappensToItsFiles) {
    struct Case {
        const char* what;
        std::function<void()> happen;
        bool isKeptAside = false;
    };
    for (const auto& [what, happen, isKeptAside] : {
             Case{"the store is gone", [&] { fs::remove(file); }},
             Case{"the copy is gone", [&] { fs::remove(copy); }},
             Case{"the folder is gone", [&] { fs::remove_all(folder); }},
             Case{"the store has another time", [&] { fs::last_write_time(file, fs::file_time_type()); }},
             Case{"a backup is restored", [&] { Sql("DELETE FROM preferences WHERE key = 'a'", file); }, true},
             Case{"the store is no store", [&] { std::ofstream(file) << "something else"; }, true},
         }) {
        SCOPED_TRACE(what);
        MakeStore();
        Preferences store(file);
        happen();
        const std::string found = Read(file);
        EXPECT_TRUE(store.Flush());
        for (const char* text : {"1", "2"}) {
            store.Set("d", text);
            ASSERT_TRUE(store.Flush());
            for (const fs::path& each : {file, copy}) {
                StoreFile::Values values;
                EXPECT_EQ(StoreFile(each).Load(values), StoreFile::Health::Sound);
                EXPECT_TRUE(values["a"] == Slot('a') && values["b"] == Slot('B') && values["d"] == text);
            }
        }
        EXPECT_TRUE(Read(file.string() + ".old-1") == (isKeptAside ? found : ""));
        EXPECT_FALSE(fs::exists(file.string() + ".old-2"));
    }
}

// SQLite would write that program's log into the new store, and so undo what was saved.
TEST_F(StoreFilesTest, AnotherProgramThatHasTheStoreOpenUndoesNoSave) {
    constexpr auto change = "PRAGMA journal_mode=WAL; UPDATE preferences SET value = 'changed' WHERE key = 'a'",
                   unfinished = "PRAGMA synchronous=OFF; BEGIN; UPDATE preferences SET value = 'changed'";
    struct Case {
        const char* what;
        const char *beforeStart, *beforeSave;
        bool isKeptAside;
    };
    for (const auto& [what, beforeStart, beforeSave, isKeptAside] : {
             Case{"a change before the start", change, "", true},
             Case{"a change before the save", "", change, true},
             Case{"an unfinished change", "", unfinished, false},
         }) {
        SCOPED_TRACE(what);
        MakeStore();
        Program other = Open(file);
        Run(beforeStart, other);
        {
            Preferences store(file);
            Run(beforeSave, other);
            store.Set("d", "1");
            EXPECT_TRUE(store.Flush());
        }
        const Preferences next(file);
        ExpectAll(next);
        EXPECT_EQ(next.Get("d"), "1");
        other.reset();
        StoreFile::Values kept;
        StoreFile(file.string() + ".old-1").Load(kept);
        EXPECT_EQ(kept["a"], isKeptAside ? "changed" : "");
    }
}

TEST_F(StoreFilesTest, ALogOfAnotherStoreIsNotRead) {
    MakeStore();
    const fs::path former = folder / "former.db";
    fs::copy_file(file, former);
    const Program other = Open(former);
    Run("PRAGMA journal_mode=WAL; DELETE FROM preferences", other);
    fs::copy_file(former.string() + "-wal", file.string() + "-wal");
    ExpectAll(Preferences(file));
}

TEST_F(StoreFilesTest, WithoutSpaceTheGamesAreReadAndSavingIsTriedAgain) {
    MakeStore();
    AllowErrors("cannot be kept");
    AllowErrors("Saving failed");
    std::optional<Preferences> store;
    {
        const FullDisk full;
        store.emplace(file);
        ExpectAll(*store);
        store->Set("d", "1");
        EXPECT_FALSE(store->Flush());
        EXPECT_EQ(store->Problem(), std::errc::file_too_large);
    }
    EXPECT_TRUE(store->Flush());
    store.reset();
    ExpectAll(Preferences(file));
    EXPECT_EQ(Preferences(file).Get("d"), "1");
}

// Both would run as soon as the game reads or saves.
TEST_F(StoreFilesTest, TriggersAndViewsOfAForeignStoreDoNothing) {
    MakeStore();
    Sql("CREATE TRIGGER t BEFORE INSERT ON preferences BEGIN DELETE FROM preferences; END", file);
    {
        Preferences store(file, CanRead);
        for (const char* text : {"1", "2", "3"}) {
            store.Set("d", text);
            EXPECT_TRUE(store.Flush());
        }
    }
    ExpectAll(Preferences(file, CanRead));
    Sql("DROP TABLE preferences; CREATE VIEW preferences AS WITH RECURSIVE n(i) AS "
        "(SELECT 1 UNION ALL SELECT i + 1 FROM n) SELECT i AS key, i AS value FROM n",
        file);
    ExpectRecovery();
}

TEST_F(StoreFilesTest, AStoreMayBeALinkToAnotherFolder) {
    fs::create_directory(folder);
    fs::create_symlink(prepared / "save.db", file);
    {
        Preferences store(file);
        store.Set("d", "1");
        EXPECT_TRUE(store.Flush());
    }
    EXPECT_TRUE(fs::is_symlink(file));
    EXPECT_EQ(Preferences(prepared / "save.db").Get("d"), "1");
}

TEST_F(StoreFilesTest, OnlyOneGameUsesAStore) {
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
    ExpectAll(Preferences(file));
}

}  // namespace
