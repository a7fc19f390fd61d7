#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

#include "engine/base/storage/store_disk.h"
#include "engine/base/storage/store_file.h"

// The persistent store of texts by key. What was set since the last flush becomes durable together or not at all; a
// crash or a full disk leaves the state of the flush before.
//
// There are two files, each complete by itself: the store and its copy. A flush writes to the copy, lets the two change
// names, and then brings the other one up to date. So the store itself is never written to, and what is damaged in it
// at the next start can be read from the copy. A damaged store is kept beside the new one.
class Preferences {
public:
    // Returns whether a text can be read as what is stored under that key.
    using Reader = bool (*)(std::string_view key, std::string_view text);

    // Set when the store was damaged or missing: to `fully` if its copy was whole, else to `partly`. Removed once the
    // player has been told.
    static constexpr std::string_view recoveredKey = "store_recovered", fully = "fully", partly = "partly";

    Preferences();  // in memory, for tests
    explicit Preferences(const std::filesystem::path& file, Reader canRead = [](auto, auto) { return true; });
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    static Preferences& Current();  // the one created last

    bool IsInUseElsewhere() const { return m_Lock && m_Lock->IsHeldElsewhere(); }  // by another running game

    std::string Get(std::string_view key) const;  // empty for a missing one
    bool Has(std::string_view key) const { return m_Values.contains(key); }
    void Set(std::string_view key, std::string value);
    void Remove(std::string_view key);

    // Returns whether everything set so far is on the disk. After a failure, the next flush tries again.
    [[nodiscard]] bool Flush();
    std::error_code Problem() const { return m_Problem; }  // why the last flush failed

private:
    void Open(Reader canRead);
    void NoteRecovery(bool isCopyWhole);
    bool TakeFromCopy(const StoreFile::Values& copy, bool takesMissing, Reader canRead);
    bool WriteChanges();
    std::error_code WriteAll();
    std::error_code WriteCopy();
    void NoteStored();
    bool HasOtherContent() const;

    StoreFile::Values m_Values, m_Stored;  // as it is now; as this game left the store
    StoreFile::Keys m_Changed;
    std::filesystem::path m_File, m_Copy;  // empty: in memory
    std::optional<FileLock> m_Lock;
    FileStamp m_FileStamp, m_CopyStamp;  // as this game left them; none if they must be written anew
    std::error_code m_Problem;
};
