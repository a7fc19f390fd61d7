#include "engine/base/preferences.h"

#include <sqlite3.h>

#include "engine/base/log.h"

namespace {

Preferences* g_Current = nullptr;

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

bool Run(sqlite3* database, const char* text) {
    return sqlite3_exec(database, text, nullptr, nullptr, nullptr) == SQLITE_OK;
}

}  // namespace

void Preferences::Close::operator()(sqlite3* database) const { sqlite3_close_v2(database); }

Preferences::~Preferences() {
    if (g_Current == this) g_Current = nullptr;
}

Preferences& Preferences::Current() { return *g_Current; }

Preferences::Preferences() : m_InMemory(true) { g_Current = this; }

Preferences::Preferences(const std::filesystem::path& file) {
    g_Current = this;
    if (Open(file) && ReadAll()) return;
    Log::Error("Settings and saved games cannot be kept: {} cannot be used ({})", file.string(),
               m_Database ? sqlite3_errmsg(m_Database.get()) : "the folder cannot be written");
    m_Database.reset();
}

bool Preferences::Open(const std::filesystem::path& file) {
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    sqlite3* database = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    m_Database.reset(database);
    // A write-ahead log takes one write through to the disk a flush; FULL makes that write wait for the disk.
    return result == SQLITE_OK && Run(database,
                                      "PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL;"
                                      "CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value TEXT)"
                                      "WITHOUT ROWID;");
}

bool Preferences::ReadAll() {
    Statement rows(m_Database.get(), "SELECT key, value FROM preferences");
    int result;
    while ((result = rows.Step()) == SQLITE_ROW) m_Values[rows.Text(0)] = rows.Text(1);
    return result == SQLITE_DONE;
}

std::string Preferences::Get(std::string_view key) const {
    const auto found = m_Values.find(key);
    return found == m_Values.end() ? std::string() : found->second;
}

void Preferences::Set(std::string_view key, std::string value) {
    const auto found = m_Values.find(key);
    if (found != m_Values.end() && found->second == value) return;
    m_Values.insert_or_assign(std::string(key), std::move(value));
    m_Changed.insert_or_assign(std::string(key), true);
}

void Preferences::Remove(std::string_view key) {
    const auto found = m_Values.find(key);
    if (found == m_Values.end()) return;
    m_Values.erase(found);
    m_Changed.insert_or_assign(std::string(key), false);
}

bool Preferences::Flush() {
    if (m_InMemory) {
        m_Changed.clear();
        return true;
    }
    if (m_Changed.empty()) return m_Database != nullptr;
    if (!m_Database) return false;
    if (Run(m_Database.get(), "BEGIN IMMEDIATE") && WriteChanges() && Run(m_Database.get(), "COMMIT")) {
        m_Changed.clear();
        return true;
    }
    Log::Error("Saving failed: {}", sqlite3_errmsg(m_Database.get()));
    Run(m_Database.get(), "ROLLBACK");
    return false;
}

bool Preferences::WriteChanges() {
    Statement write(m_Database.get(), "INSERT OR REPLACE INTO preferences(key, value) VALUES(?1, ?2)");
    Statement remove(m_Database.get(), "DELETE FROM preferences WHERE key = ?1");
    for (const auto& [key, isSet] : m_Changed) {
        Statement& statement = isSet ? write : remove;
        statement.Bind(1, key);
        if (isSet) statement.Bind(2, m_Values.find(key)->second);
        if (statement.Step() != SQLITE_DONE) return false;
        statement.Reset();
    }
    return true;
}
