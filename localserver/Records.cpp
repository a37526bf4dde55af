#include "localserver/Records.h"

#include "runtime/value/Json.h"

#include <sqlite3.h>
#include <stdexcept>

namespace {
constexpr const char* SET_UP = R"(
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;
    CREATE TABLE IF NOT EXISTS records(name TEXT PRIMARY KEY, content TEXT NOT NULL);
    CREATE TABLE IF NOT EXISTS books(player INTEGER, date REAL, reason TEXT, changes TEXT NOT NULL);
)";

struct Damage : std::runtime_error {
    using runtime_error::runtime_error;
};

void check(sqlite3* database, int result) {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
    const std::string problem = std::string("the server's memory: ") + sqlite3_errmsg(database);
    if (result == SQLITE_NOTADB || result == SQLITE_CORRUPT) throw Damage(problem);
    throw std::runtime_error(problem);
}

void run(sqlite3* database, const char* commands) { check(database, sqlite3_exec(database, commands, nullptr, nullptr, nullptr)); }

/// A command with its values, which stand for the question marks in it.
class Command {
public:
    Command(sqlite3* database, std::string_view text, const std::vector<Value>& values = {}) : _database(database) {
        check(_database, sqlite3_prepare_v2(_database, text.data(), int(text.size()), &_statement, nullptr));
        for (int place = 1; const Value& value : values) {
            if (value.isNumber())
                sqlite3_bind_double(_statement, place++, value.toReal());
            else
                sqlite3_bind_text(_statement, place++, value.text().data(), int(value.text().size()), SQLITE_TRANSIENT);
        }
    }
    ~Command() { sqlite3_finalize(_statement); }
    Command(const Command&) = delete;

    /// False after the last row.
    bool next() {
        const int result = sqlite3_step(_statement);
        check(_database, result);
        return result == SQLITE_ROW;
    }
    double number(int column) const { return sqlite3_column_double(_statement, column); }
    std::string_view text(int column) const {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
        return {text, size_t(sqlite3_column_bytes(_statement, column))};
    }

private:
    sqlite3* _database;
    sqlite3_stmt* _statement = nullptr;
};
}

void Records::Closing::operator()(sqlite3* database) const { sqlite3_close(database); }

Records::Records(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    try {
        open(file);
    } catch (const Damage&) {
        _database = nullptr;
        std::filesystem::rename(file, file.string() + ".damaged");
        for (const char* rest : {"-wal", "-shm"}) std::filesystem::remove(file.string() + rest);
        open(file);
    }
}

Records::~Records() = default;

void Records::open(const std::filesystem::path& file) {
    constexpr int LONGEST_WAIT = 5000; // for another program that reads
    sqlite3* database = nullptr;
    const int result = sqlite3_open(file.c_str(), &database);
    _database.reset(database);
    check(database, result);
    sqlite3_busy_timeout(database, LONGEST_WAIT);
    run(database, SET_UP);
    if (Command(database, "SELECT 1 FROM records WHERE NOT json_valid(content)").next()) throw Damage("a record can't be read");
}

Value Records::operator[](std::string_view name) const {
    if (const auto change = _changes.find(name); change != _changes.end()) return change->second;
    Command command(_database.get(), "SELECT content FROM records WHERE name = ?", {name});
    return command.next() ? readJson(command.text(0)) : Value();
}

void Records::set(std::string_view name, const Value& value) { _changes[std::string(name)] = value; }
void Records::addBookEntry(const Value& entry) { _entries.push_back(entry); }

std::vector<Value> Records::bookEntries() const {
    std::vector<Value> entries;
    for (Command command(_database.get(), "SELECT player, date, reason, changes FROM books ORDER BY rowid"); command.next();)
        entries.push_back(Value::object({{"player", uint32_t(command.number(0))},
                                         {"date", command.number(1)},
                                         {"reason", command.text(2)},
                                         {"changes", readJson(command.text(3))}}));
    return entries;
}

void Records::keep() {
    sqlite3* database = _database.get();
    run(database, "BEGIN IMMEDIATE");
    try {
        for (const auto& [name, value] : _changes) {
            if (value.isAbsent())
                Command(database, "DELETE FROM records WHERE name = ?", {name}).next();
            else
                Command(database, "INSERT OR REPLACE INTO records VALUES(?, ?)", {name, writeJson(value)}).next();
        }
        for (const Value& entry : _entries)
            Command(database, "INSERT INTO books VALUES(?, ?, ?, ?)",
                    {entry["player"], entry["date"], entry["reason"], writeJson(entry["changes"])})
                .next();
        run(database, "COMMIT");
    } catch (...) {
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
    _changes.clear();
    _entries.clear();
}
