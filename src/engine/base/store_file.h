#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>

struct sqlite3;

// The SQLite file behind Preferences: one table of texts by key.
class StoreFile {
public:
    using Values = std::map<std::string, std::string, std::less<>>;
    using Keys = std::set<std::string, std::less<>>;
    enum class Health { Sound, Damaged, Inaccessible };

    // Writes a new file in place of any old one, whole or not at all. So an empty file is always a damaged one.
    static bool Create(const std::filesystem::path& file, const Values& values);

    explicit StoreFile(const std::filesystem::path& file);  // never creates it
    ~StoreFile();
    StoreFile(const StoreFile&) = delete;
    StoreFile& operator=(const StoreFile&) = delete;

    // Checks the whole file and reads it. Nothing is written to one that is not sound.
    Health Load(Values& values);
    // Overwrites `values` with every entry of a damaged file that can still be read.
    void Salvage(Values& values);
    // Stores the given keys durably, in one transaction; those missing from `values` are removed.
    bool Write(const Keys& keys, const Values& values);

    const std::string& LastError() const { return m_LastError; }

private:
    bool Run(const char* statements);
    bool WriteEach(const Keys& keys, const Values& values);
    Health Diagnose();

    sqlite3* m_Database = nullptr;
    std::string m_LastError;
};

// An exclusive lock that ends with its process, however that ends.
class FileLock {
public:
    explicit FileLock(const std::filesystem::path& file);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

    bool IsHeldElsewhere() const { return m_IsHeldElsewhere; }

private:
    int m_Descriptor;
    bool m_IsHeldElsewhere;
};
