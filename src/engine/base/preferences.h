#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/store_file.h"

// The persistent store of texts by key. What was set since the last flush becomes durable together or not at all; a
// crash or a full disk leaves the state of the flush before.
//
// Every start that finds the file sound keeps a copy of it. A damaged file is never written to: it is renamed, and a
// new one is made from that copy and from whatever can still be read.
class Preferences {
public:
    // Set by such a recovery. It stays until whoever has told the player removes it.
    static constexpr std::string_view recoveredKey = "store_recovered";

    Preferences();  // in memory, for tests
    explicit Preferences(const std::filesystem::path& file);
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    static Preferences& Current();  // the one created last

    // False when the file cannot be used: the game then goes on with what memory holds, and every flush fails.
    bool IsOpen() const { return m_InMemory || m_File; }
    bool IsInUseElsewhere() const { return m_Lock && m_Lock->IsHeldElsewhere(); }  // by another running game

    std::string Get(std::string_view key) const;  // empty for a missing one
    bool Has(std::string_view key) const { return m_Values.contains(key); }
    void Set(std::string_view key, std::string value);
    void Remove(std::string_view key);

    // Returns whether everything set so far is on the disk. Only changed keys are written.
    [[nodiscard]] bool Flush();

private:
    std::string Open(const std::filesystem::path& file);  // returns what went wrong, or nothing
    bool Recover(const std::filesystem::path& file);

    StoreFile::Values m_Values;
    StoreFile::Keys m_Changed;
    std::optional<FileLock> m_Lock;  // declared before the file, which must close first
    std::unique_ptr<StoreFile> m_File;
    bool m_InMemory = false;
};
