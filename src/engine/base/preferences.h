#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;

// The lasting store of texts by key. What was set since the last flush becomes durable together or not at all; a crash
// or a full disk leaves the state of the flush before.
class Preferences {
public:
    Preferences();  // in memory, for tests
    explicit Preferences(const std::filesystem::path& file);
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    static Preferences& Current();  // the one made last

    // False when the file cannot be used: the game then goes on with what memory holds, and every flush fails.
    bool IsOpen() const { return m_InMemory || m_Database; }

    std::string Get(std::string_view key) const;  // empty for a missing one
    bool Has(std::string_view key) const { return m_Values.contains(key); }
    void Set(std::string_view key, std::string value);
    void Remove(std::string_view key);

    // Whether everything set so far is on the disk. Only changed keys are written.
    [[nodiscard]] bool Flush();

private:
    struct Close {
        void operator()(sqlite3* database) const;
    };

    bool Open(const std::filesystem::path& file);
    bool ReadAll();
    bool WriteChanges();

    std::map<std::string, std::string, std::less<>> m_Values;
    std::map<std::string, bool, std::less<>> m_Changed;  // true: set, false: removed
    std::unique_ptr<sqlite3, Close> m_Database;
    bool m_InMemory = false;
};
