#include "engine/base/storage/store_file.h"

#include <cerrno>
#include <fmt/format.h>
#include <fstream>
#include <sqlite3.h>

namespace fs = std::filesystem;

namespace {

constexpr const char* table = "CREATE TABLE preferences(key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";

class Statement {
public:
    Statement(sqlite3* database, const char* text) { sqlite3_prepare_v2(database, text, -1, &m_Statement, nullptr); }
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(m_Statement); }

    void Bind(int index, std::string_view text) {
        sqlite3_bind_text64(m_Statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    int Step() { return m_Statement ? sqlite3_step(m_Statement) : SQLITE_ERROR; }
    void Reset() { sqlite3_reset(m_Statement); }
    std::string Text(int column) const {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(m_Statement, column));
        return text ? std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(m_Statement, column)))
                    : std::string();
    }

private:
    sqlite3_stmt* m_Statement = nullptr;
};

// A store may come from somebody else. The defensive mode stays off: Salvage needs the writable schema.
void DistrustSchema(sqlite3* database) {
    for (const int feature :
         {SQLITE_DBCONFIG_ENABLE_TRIGGER, SQLITE_DBCONFIG_ENABLE_VIEW, SQLITE_DBCONFIG_TRUSTED_SCHEMA})
        sqlite3_db_config(database, feature, 0, nullptr);
}

void CheckpointOnClose(sqlite3* database, bool on) {
    sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, on ? 0 : 1, nullptr);
}

// The address of a file that SQLite reads without locks, journals or anything else beside it.
std::string SnapshotAddress(const fs::path& file) {
    std::string address = "file:";
    for (const char c : file.string())
        address += c == '%' || c == '?' || c == '#' ? fmt::format("%{:02x}", c) : std::string(1, c);
    return address + "?immutable=1";
}

// Pages beyond the end of a cut file read as zeros, which no text of the game contains.
void TakeIntactRows(Statement& rows, StoreFile::Values& values) {
    while (rows.Step() == SQLITE_ROW)
        if (std::string value = rows.Text(1); value.find('\0') == value.npos) values[rows.Text(0)] = std::move(value);
}

}  // namespace

std::error_code StoreFile::Create(const fs::path& file, const Values& values) {
    errno = 0;
    if (!std::ofstream(file, std::ios::trunc)) return {errno ? errno : EIO, std::generic_category()};
    Keys keys;
    for (const auto& [key, value] : values) keys.insert(key);
    StoreFile store(file);
    store.Run("PRAGMA page_size=16384");  // a saved game then takes 5 pages instead of 18, which is much faster
    return store.Run(table) ? store.Write(keys, values) : store.LastError();
}

StoreFile::StoreFile(const fs::path& file, Access access) {
    if (access == Access::Normal)
        sqlite3_open_v2(file.c_str(), &m_Database, SQLITE_OPEN_READWRITE, nullptr);
    else
        sqlite3_open_v2(SnapshotAddress(file).c_str(), &m_Database, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr);
    DistrustSchema(m_Database);
    CheckpointOnClose(m_Database, false);
    Run("PRAGMA locking_mode=EXCLUSIVE");  // a log then needs no shared memory, for which a full disk has no space
}

StoreFile::~StoreFile() { sqlite3_close_v2(m_Database); }

bool StoreFile::Run(const char* statements) {
    return sqlite3_exec(m_Database, statements, nullptr, nullptr, nullptr) == SQLITE_OK;
}

std::error_code StoreFile::LastError() const {
    if (sqlite3_errcode(m_Database) == SQLITE_FULL) return std::make_error_code(std::errc::no_space_on_device);
    const int cause = sqlite3_system_errno(m_Database);
    return {cause ? cause : EIO, std::generic_category()};
}

StoreFile::Health StoreFile::Load(Values& values) {
    {
        Statement check(m_Database, "PRAGMA integrity_check(1)");
        if (check.Step() != SQLITE_ROW || check.Text(0) != "ok") return Health::Damaged;
    }
    {
        Statement rows(m_Database, "SELECT key, value FROM preferences");
        int result = 0;
        while ((result = rows.Step()) == SQLITE_ROW) values[rows.Text(0)] = rows.Text(1);
        if (result != SQLITE_DONE) return Health::Damaged;
    }
    CheckpointOnClose(m_Database, true);
    Statement mode(m_Database, "PRAGMA journal_mode=DELETE");  // earlier versions kept a log: this merges it
    const bool hasLog = mode.Step() != SQLITE_ROW || mode.Text(0) != "delete";
    Statement schema(m_Database, "SELECT group_concat(sql) FROM sqlite_schema");
    const bool isOurs = schema.Step() == SQLITE_ROW && schema.Text(0) == table;
    return isOurs && !hasLog ? Health::Sound : Health::Foreign;
}

// A scan ends at the first bad page, so the table is read from both ends and then key by key.
void StoreFile::Salvage(Values& values) {
    Run("PRAGMA writable_schema=ON");  // accepts a file that is shorter than its header says
    for (const char* scan :
         {"SELECT key, value FROM preferences", "SELECT key, value FROM preferences ORDER BY key DESC"}) {
        Statement rows(m_Database, scan);
        TakeIntactRows(rows, values);
    }
    for (const auto& [key, value] : Values(values)) {
        Statement row(m_Database, "SELECT key, value FROM preferences WHERE key = ?1");
        row.Bind(1, key);
        TakeIntactRows(row, values);
    }
}

std::error_code StoreFile::Write(const Keys& keys, const Values& values) {
    if (Run("PRAGMA synchronous=OFF; BEGIN IMMEDIATE") && WriteEach(keys, values) && Run("COMMIT")) return {};
    return LastError();
}

bool StoreFile::WriteEach(const Keys& keys, const Values& values) {
    Statement write(m_Database, "INSERT OR REPLACE INTO preferences(key, value) VALUES(?1, ?2)");
    Statement remove(m_Database, "DELETE FROM preferences WHERE key = ?1");
    for (const std::string& key : keys) {
        const auto value = values.find(key);
        Statement& statement = value != values.end() ? write : remove;
        statement.Bind(1, key);
        if (value != values.end()) statement.Bind(2, value->second);
        if (statement.Step() != SQLITE_DONE) return false;
        statement.Reset();
    }
    return true;
}
