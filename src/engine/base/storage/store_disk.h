#pragma once

#include <cstdint>
#include <filesystem>
#include <system_error>

// What the store needs of the file system beyond the standard library.

// Lets two files change names in one step. Some file systems cannot: network drives, for example.
bool ExchangeFiles(const std::filesystem::path& one, const std::filesystem::path& other);

// Waits until a file is on the disk; for a folder, the names of its files.
std::error_code Sync(const std::filesystem::path& file);

// Equal as long as nobody else has changed, replaced or deleted the file.
struct FileStamp {
    FileStamp() = default;
    explicit FileStamp(const std::filesystem::path& file);
    bool operator==(const FileStamp&) const = default;
    explicit operator bool() const { return inode != 0; }  // there is a file

    std::uint64_t inode = 0;
    std::int64_t size = 0, seconds = 0, nanoseconds = 0;  // the time of its last change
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
