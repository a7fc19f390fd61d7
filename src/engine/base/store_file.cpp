#include "engine/base/store_file.h"

#include <cerrno>
#include <fcntl.h>
#include <fstream>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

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

void CheckpointOnClose(sqlite3* database, bool on) {
    if (database) sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, on ? 0 : 1, nullptr);
}

// Pages beyond the end of a cut file read as zeros, which no text of the game contains.
void TakeIntactRows(Statement& rows, StoreFile::Values& values) {
    while (rows.Step() == SQLITE_ROW)
        if (std::string value = rows.Text(1); value.find('\0') == value.npos) values[rows.Text(0)] = std::move(value);
}

}  // namespace

bool StoreFile::Create(const fs::path& file, const Values& values) {
    const fs::path unfinished = file.string() + ".new";
    if (!std::ofstream(unfinished, std::ios::trunc)) return false;
    Keys keys;
    for (const auto& [key, value] : values) keys.insert(key);
    {
        StoreFile store(unfinished);
        const bool hasTable = store.Run(
            "PRAGMA journal_mode=OFF; PRAGMA synchronous=OFF;"
            "CREATE TABLE preferences(key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID; PRAGMA synchronous=FULL");
        if (!hasTable || !store.Write(keys, values)) return false;
    }
    std::error_code error;
    for (const char* log : {"-wal", "-shm"}) fs::remove(file.string() + log, error);  // they belong to the old file
    fs::rename(unfinished, file, error);
    return !error;
}

StoreFile::StoreFile(const fs::path& file) {
    sqlite3_open_v2(file.c_str(), &m_Database, SQLITE_OPEN_READWRITE, nullptr);
    CheckpointOnClose(m_Database, false);
}

StoreFile::~StoreFile() { sqlite3_close_v2(m_Database); }

bool StoreFile::Run(const char* statements) {
    return sqlite3_exec(m_Database, statements, nullptr, nullptr, nullptr) == SQLITE_OK;
}

StoreFile::Health StoreFile::Diagnose() {
    m_LastError = sqlite3_errmsg(m_Database);
    switch (sqlite3_errcode(m_Database)) {
        case SQLITE_CANTOPEN:
        case SQLITE_PERM:
        case SQLITE_READONLY:
        case SQLITE_BUSY:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_NOMEM:
            return Health::Inaccessible;
        default:
            return Health::Damaged;
    }
}

StoreFile::Health StoreFile::Load(Values& values) {
    {
        Statement check(m_Database, "PRAGMA integrity_check(1)");
        if (check.Step() != SQLITE_ROW || check.Text(0) != "ok") return Diagnose();
    }
    {
        Statement rows(m_Database, "SELECT key, value FROM preferences");
        int result = 0;
        while ((result = rows.Step()) == SQLITE_ROW) values[rows.Text(0)] = rows.Text(1);
        if (result != SQLITE_DONE) return Diagnose();
    }
    // A write-ahead log takes one write to the disk for each flush; FULL makes that write wait for the disk.
    if (!Run("PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL")) return Diagnose();
    CheckpointOnClose(m_Database, true);
    return Health::Sound;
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

bool StoreFile::Write(const Keys& keys, const Values& values) {
    if (Run("BEGIN IMMEDIATE") && WriteEach(keys, values) && Run("COMMIT")) return true;
    m_LastError = sqlite3_errmsg(m_Database);
    Run("ROLLBACK");
    return false;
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

FileLock::FileLock(const fs::path& file)
    : m_Descriptor(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)),
      m_IsHeldElsewhere(m_Descriptor >= 0 && flock(m_Descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}

FileLock::~FileLock() {
    if (m_Descriptor >= 0) close(m_Descriptor);
}
