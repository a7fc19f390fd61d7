#include "engine/base/storage/preferences.h"

#include <fstream>
#include <tuple>

#include "engine/base/text/log.h"

namespace fs = std::filesystem;

using enum StoreFile::Health;

namespace {

Preferences* g_Current = nullptr;

struct Content {
    StoreFile::Health health = Damaged;
    StoreFile::Values values;
};

// SQLite would write into a store whatever log has its name, also that of a program whose store was replaced. A store
// with a log of its own says so in its header.
void RemoveStrayLog(const fs::path& file) {
    constexpr int versionAt = 18, withoutLog = 1;
    std::error_code error;
    if (std::ifstream head(file); head.seekg(versionAt).get() == withoutLog) fs::remove(file.string() + "-wal", error);
}

// Returns whether another program has the file open to change it, or was killed while it did.
bool HasLog(const fs::path& file) { return FileStamp(file.string() + "-wal") || FileStamp(file.string() + "-journal"); }

Content Read(const fs::path& file) {
    std::error_code error;
    RemoveStrayLog(file);
    // SQLite would take an empty file for a new one and delete its log.
    if (!fs::is_regular_file(file, error) || fs::file_size(file, error) == 0) return {};
    for (const auto access : {StoreFile::Access::Normal, StoreFile::Access::Snapshot}) {
        Content content;
        content.health = StoreFile(file, access).Load(content.values);
        if (content.health != Damaged) return content;
    }
    Content rest;
    StoreFile(file).Salvage(rest.values);
    return rest;
}

// Gives a file a second name that no earlier one has, or only that name where a file cannot have two.
void KeepAside(const fs::path& file) {
    std::error_code error;
    fs::path aside;
    int number = 0;
    do aside = fmt::format("{}.old-{}", file.string(), ++number);
    while (fs::exists(aside, error) && !fs::equivalent(aside, file, error));
    fs::create_hard_link(file, aside, error);
    if (!fs::exists(aside, error)) fs::rename(file, aside, error);
    fs::rename(file.string() + "-wal", aside.string() + "-wal", error);
    Log::Warning("{} was damaged or changed by another program, and is kept as {}", file.string(), aside.string());
}

// Writes a new file in place of any old one, whole or not at all. So an empty file is always a damaged one.
// `keepsOld` is asked at the last moment: another program may change the file until then.
std::error_code Replace(const fs::path& file, const StoreFile::Values& values, auto keepsOld) {
    const fs::path unfinished = file.string() + ".new";
    std::error_code error = StoreFile::Create(unfinished, values), ignored;
    if (!error) error = Sync(unfinished);
    if (!error) {
        if (keepsOld() || fs::is_directory(file, ignored)) KeepAside(file);
        for (const char* rest : {"-wal", "-shm", "-journal"}) fs::remove(file.string() + rest, ignored);
        fs::rename(unfinished, file, error);
    }
    if (error) fs::remove(unfinished, ignored);  // it takes space that may be scarce
    ignored = Sync(file.parent_path());
    return error;
}

}  // namespace

Preferences& Preferences::Current() { return *g_Current; }

Preferences::Preferences() { g_Current = this; }

Preferences::Preferences(const fs::path& file, Reader canRead) {
    g_Current = this;
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    m_File = fs::canonical(file, error);  // a link stays a link, and the copy is beside its target
    if (error) m_File = file;
    m_Copy = m_File.string() + ".copy";
    if (m_Lock.emplace(file.string() + ".lock").IsHeldElsewhere()) return;
    Open(canRead);
    if (m_Problem) Log::Error("Settings and saved games cannot be kept: {} ({})", file.string(), m_Problem.message());
}

Preferences::~Preferences() {
    if (g_Current == this) g_Current = nullptr;
}

void Preferences::Open(Reader canRead) {
    const bool exists = bool(FileStamp(m_File)), isNew = !exists && !FileStamp(m_Copy);
    Content store = Read(m_File);
    const Content copy = Read(m_Copy);
    m_Values = std::move(store.values);
    const bool isWhole = store.health != Damaged;
    const bool hasTaken = TakeFromCopy(copy.values, !isWhole, canRead);
    if (hasTaken || (!isWhole && !isNew)) {
        Log::Warning("{} was {}; what could be read was restored", m_File.string(), exists ? "damaged" : "missing");
        NoteRecovery(copy.health != Damaged);
    } else if (exists) {
        NoteStored();
        m_Problem = WriteCopy();
        if (store.health == Foreign) m_CopyStamp = {};  // the next flush then replaces the store
        return;
    }
    m_Problem = WriteAll();
}

void Preferences::NoteRecovery(bool isCopyWhole) {
    std::string& recovered = m_Values[std::string(recoveredKey)];
    if (!isCopyWhole) {
        recovered = partly;
        if (FileStamp(m_Copy)) KeepAside(m_Copy);
    } else if (recovered.empty()) {
        recovered = fully;
    }
}

// Takes the texts that the store has lost. Returns whether there were any.
bool Preferences::TakeFromCopy(const StoreFile::Values& copy, bool takesMissing, Reader canRead) {
    bool hasTaken = false;
    for (const auto& [key, text] : copy) {
        const auto found = m_Values.find(key);
        const bool isLost = found == m_Values.end()
                                ? takesMissing
                                : found->second != text && !canRead(key, found->second) && canRead(key, text);
        if (isLost) m_Values[key] = text;
        hasTaken |= isLost;
    }
    return hasTaken;
}

std::string Preferences::Get(std::string_view key) const {
    const auto found = m_Values.find(key);
    return found == m_Values.end() ? std::string() : found->second;
}

void Preferences::Set(std::string_view key, std::string value) {
    const auto found = m_Values.find(key);
    if (found != m_Values.end() && found->second == value) return;
    m_Values.insert_or_assign(std::string(key), std::move(value));
    m_Changed.emplace(key);
}

void Preferences::Remove(std::string_view key) {
    const auto found = m_Values.find(key);
    if (found == m_Values.end()) return;
    m_Values.erase(found);
    m_Changed.emplace(key);
}

bool Preferences::Flush() {
    if (m_File.empty()) return true;
    if (IsInUseElsewhere()) return false;
    if (m_Changed.empty() && !m_Problem && FileStamp(m_File)) return true;
    m_Problem = WriteChanges() ? std::error_code() : WriteAll();
    if (m_Problem) {
        Log::Error("Saving failed: {}", m_Problem.message());
        return false;
    }
    m_Changed.clear();
    return true;
}

// Returns false when both files must be written anew: after an error, or when another program has changed one or may be
// about to.
bool Preferences::WriteChanges() {
    if (!m_FileStamp || !m_CopyStamp || FileStamp(m_File) != m_FileStamp || FileStamp(m_Copy) != m_CopyStamp)
        return false;
    m_CopyStamp = {};
    if (StoreFile(m_Copy).Write(m_Changed, m_Values) || Sync(m_Copy)) return false;
    if (HasLog(m_File) || HasLog(m_Copy) || !ExchangeFiles(m_Copy, m_File)) return false;
    std::ignore = Sync(m_File.parent_path());
    NoteStored();
    if (!StoreFile(m_Copy).Write(m_Changed, m_Values)) m_CopyStamp = FileStamp(m_Copy);
    return true;
}

std::error_code Preferences::WriteAll() {
    std::error_code error;
    fs::create_directories(m_File.parent_path(), error);
    if ((error = Replace(m_File, m_Values, [this] { return HasOtherContent(); }))) return error;
    NoteStored();
    if (const auto problem = WriteCopy())
        Log::Warning("No copy of {} could be kept: {}", m_File.string(), problem.message());
    return {};
}

void Preferences::NoteStored() {
    m_FileStamp = FileStamp(m_File);
    m_Stored = m_Values;
}

// Returns whether another program has replaced the store, or may have changes of its own in a log. Some file systems
// and backup programs only change the store's inode or time.
bool Preferences::HasOtherContent() const {
    const FileStamp found(m_File);
    if (!found) return false;
    // While another program has the store open, its changes may be in a log that only that program can read.
    RemoveStrayLog(m_File);
    if (FileStamp(m_File.string() + "-wal")) return true;
    if (found == m_FileStamp) return false;
    const Content store = Read(m_File);
    return store.health == Damaged || store.values != m_Stored;
}

std::error_code Preferences::WriteCopy() {
    const std::error_code error = Replace(m_Copy, m_Values, [] { return false; });
    m_CopyStamp = error ? FileStamp() : FileStamp(m_Copy);
    return error;
}
