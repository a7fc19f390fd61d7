#include "engine/base/preferences.h"

#include "engine/base/log.h"

namespace fs = std::filesystem;

namespace {

Preferences* g_Current = nullptr;

fs::path CopyOf(const fs::path& file) { return file.string() + ".copy"; }

// Renames a file and its write-ahead log to a name that no earlier damaged file has. Returns that name, or none.
fs::path SetAside(const fs::path& file) {
    std::error_code error;
    fs::path aside;
    for (int number = 1; aside.empty() || fs::exists(aside, error); ++number)
        aside = fmt::format("{}.damaged-{}", file.string(), number);
    fs::rename(file.string() + "-wal", aside.string() + "-wal", error);
    fs::rename(file, aside, error);
    return error ? fs::path() : aside;
}

}  // namespace

Preferences& Preferences::Current() { return *g_Current; }

Preferences::Preferences() : m_InMemory(true) { g_Current = this; }

Preferences::Preferences(const fs::path& file) {
    g_Current = this;
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    if (m_Lock.emplace(file.string() + ".lock").IsHeldElsewhere()) return;
    if (const std::string problem = Open(file); !problem.empty()) {
        Log::Error("Settings and saved games cannot be kept: {} cannot be used ({})", file.string(), problem);
        m_File.reset();
    }
}

Preferences::~Preferences() {
    if (g_Current == this) g_Current = nullptr;
}

std::string Preferences::Open(const fs::path& file) {
    using enum StoreFile::Health;
    std::error_code error;
    if (!fs::exists(file, error) && !StoreFile::Create(file, {})) return "the folder cannot be written";
    const auto load = [&] {
        m_File = std::make_unique<StoreFile>(file);
        return m_File->Load(m_Values);
    };
    // SQLite would take an empty file for a new one and delete its log.
    const bool hasContent = fs::is_regular_file(file, error) && fs::file_size(file, error) > 0;
    const auto health = hasContent ? load() : Damaged;
    if (health == Sound) {
        if (!m_Values.empty() && !StoreFile::Create(CopyOf(file), m_Values))
            Log::Warning("No copy of {} could be kept", file.string());
        return {};
    }
    if (health == Damaged && !Recover(file)) return "it is damaged and cannot be replaced";
    return health == Damaged && load() == Sound ? "" : m_File->LastError();
}

bool Preferences::Recover(const fs::path& file) {
    m_File.reset();
    m_Values.clear();
    StoreFile(CopyOf(file)).Salvage(m_Values);
    const fs::path aside = SetAside(file);
    if (aside.empty()) return false;
    Log::Warning("{} is damaged and was renamed to {}", file.string(), aside.string());
    std::error_code error;
    if (fs::is_regular_file(aside, error) && fs::file_size(aside, error) > 0) StoreFile(aside).Salvage(m_Values);
    m_Values[std::string(recoveredKey)] = "1";
    return StoreFile::Create(file, m_Values);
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
    if (!IsOpen()) return false;
    if (m_File && !m_Changed.empty() && !m_File->Write(m_Changed, m_Values)) {
        Log::Error("Saving failed: {}", m_File->LastError());
        return false;
    }
    m_Changed.clear();
    return true;
}
