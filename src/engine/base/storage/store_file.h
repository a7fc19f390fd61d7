#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <system_error>

struct sqlite3;

// The SQLite file behind Preferences: one table of texts by key. A program that is killed while it writes leaves a
// journal beside it, and a power failure may damage it, so only write to a file that can be replaced.
class StoreFile {
public:
    using Values = std::map<std::string, std::string, std::less<>>;
    using Keys = std::set<std::string, std::less<>>;
    enum class Health {
        Sound,
        Foreign,  // all its texts can be read, but it has more than the table: triggers, or an old log
        Damaged,
    };
    enum class Access {
        Normal,
        Snapshot,  // reads files that are locked or in a read-only folder; ignores a log
    };

    static std::error_code Create(const std::filesystem::path& file, const Values& values);

    explicit StoreFile(const std::filesystem::path& file, Access access = Access::Normal);  // never creates it
    ~StoreFile();
    StoreFile(const StoreFile&) = delete;
    StoreFile& operator=(const StoreFile&) = delete;

    // Checks the whole file and reads it. Nothing is written to one that is not sound.
    Health Load(Values& values);
    // Reads every entry of a damaged file that can still be read.
    void Salvage(Values& values);
    // Stores the given keys in one transaction; those missing from `values` are removed. It does not wait for the disk.
    std::error_code Write(const Keys& keys, const Values& values);

private:
    bool Run(const char* statements);
    bool WriteEach(const Keys& keys, const Values& values);
    std::error_code LastError() const;

    sqlite3* m_Database = nullptr;
};
