#include "localserver/Records.h"

#include "runtime/store/SafeFile.h"
#include "runtime/value/Json.h"

#include <sqlite3.h>
#include <stdexcept>

namespace {
constexpr const char* TABLES = R"(
    CREATE TABLE IF NOT EXISTS records(name TEXT PRIMARY KEY, content TEXT NOT NULL);
    CREATE TABLE IF NOT EXISTS books(player INTEGER, date REAL, reason TEXT, changes TEXT NOT NULL);
)";
const std::string IS_PLAYER = "+name GLOB 'player[0-9]*'"; // in the order of the pages: an index may be damaged, too

struct Damage : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Of the last day, beside the file.
std::filesystem::path copyOf(const std::filesystem::path& file) { return file.string() + ".copy"; }

void check(sqlite3* database, int result) {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
    const std::string problem = std::string("the server's memory: ") + sqlite3_errmsg(database);
    for (const int sign : {SQLITE_NOTADB, SQLITE_CORRUPT, SQLITE_ERROR}) // the last where only the first page's head is bad
        if (result == sign) throw Damage(problem);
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
    Value value(int column) const { return sqlite3_column_type(_statement, column) == SQLITE_TEXT ? Value(text(column)) : number(column); }
    std::string_view text(int column) const {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
        return {text, size_t(sqlite3_column_bytes(_statement, column))};
    }

private:
    sqlite3* _database;
    sqlite3_stmt* _statement = nullptr;
};

/// Those that can be read, from both ends up to what is damaged. What is there already stays.
void copyRows(sqlite3* from, sqlite3* to, const std::string& table, std::initializer_list<const char*> columns,
              const std::string& which = "TRUE") {
    std::string names, places;
    for (const std::string column : columns) {
        names += (names.empty() ? "" : ", ") + column;
        places += places.empty() ? "?" : ", ?";
    }
    for (const std::string order : {"", " DESC"}) {
        std::vector<std::vector<Value>> rows;
        try {
            Command command(from, "SELECT " + names + " FROM " + table + " WHERE " + which + " ORDER BY rowid" + order);
            while (command.next()) {
                std::vector<Value>& row = rows.emplace_back();
                for (int column = 0; column < int(columns.size()); ++column) row.push_back(command.value(column));
            }
        } catch (const std::runtime_error&) { // the others lie behind it
        }
        for (const auto& row : rows) Command(to, "INSERT OR IGNORE INTO " + table + "(" + names + ") VALUES(" + places + ")", row).next();
    }
}
}

void Records::Closing::operator()(sqlite3* database) const { sqlite3_close(database); }

Records::Records(const std::filesystem::path& file) : _file(file) {
    std::filesystem::create_directories(file.parent_path());
    std::error_code isMissing;
    if (!std::filesystem::exists(file)) // somebody has deleted it, and wants nobody back
        std::filesystem::rename(copyOf(file), file.string() + ".former", isMissing);
    try {
        open();
        if (std::filesystem::exists(copyOf(file)) && !hasPlayers()) throw Damage("the server's memory has lost everybody");
    } catch (const Damage&) {
        rescue();
    }
}

Records::~Records() = default;

/// What is wrong with the file shows at the first command.
Records::Database Records::connect(const std::filesystem::path& file, bool makesIt) {
    sqlite3* database = nullptr;
    sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE | (makesIt ? SQLITE_OPEN_CREATE : 0), nullptr);
    return Database(database);
}

void Records::open() {
    constexpr int LONGEST_WAIT = 5000; // for another program that reads
    _database = connect(_file, true);
    sqlite3* database = _database.get();
    sqlite3_busy_timeout(database, LONGEST_WAIT);
    run(database, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
    run(database, TABLES);
    if (Command pages(database, "PRAGMA integrity_check(1)"); pages.next() && pages.text(0) != "ok") // or it would show much later
        throw Damage("the server's memory: " + std::string(pages.text(0)));
    std::map<std::string, std::string> damaged;
    for (Command command(database, "SELECT name, content FROM records WHERE NOT json_valid(content)"); command.next();)
        damaged.emplace(command.text(0), command.text(1));
    for (const auto& [name, content] : damaged) keepAside(name, content);
}

bool Records::hasPlayers() const {
    return Command(_database.get(), "SELECT 1 FROM records WHERE json_valid(content) AND " + IS_PLAYER).next();
}

/// Puts a new file in its place, with all that the damaged one still tells. Until then nothing is lost, though the disk may be full.
void Records::rescue() {
    const std::filesystem::path rescued = _file.string() + ".new", aside = nameAside(_file);
    std::filesystem::remove(rescued); // half of it, of a program that has ended meanwhile
    _database = connect(rescued, true);
    run(_database.get(), TABLES);
    if (takeOver(_file)) // clans may have ended since the copy
        copyRows(connect(copyOf(_file)).get(), _database.get(), "records", {"name", "content"}, IS_PLAYER);
    else
        takeOver(copyOf(_file));
    _database = nullptr;

    std::error_code problem;
    std::filesystem::create_hard_link(_file, aside, problem);       // it stays in its place, too: where none is, everybody begins anew
    if (problem) std::filesystem::copy_file(_file, aside, problem); // not every disk has links
    std::filesystem::rename(_file.string() + "-wal", aside.string() + "-wal", problem); // what was kept last, if it is still there
    std::filesystem::remove(_file.string() + "-shm", problem);
    putInPlace(rescued, _file);
    _putAside.push_back(aside);
    open(); // some of its records may be damaged, too
}

/// What can be read of another file. False where there are no players; the rest alone is worth nothing.
bool Records::takeOver(const std::filesystem::path& source) {
    const Database from = connect(source);
    run(_database.get(), "BEGIN IMMEDIATE");
    copyRows(from.get(), _database.get(), "records", {"name", "content"});
    copyRows(from.get(), _database.get(), "books", {"rowid", "player", "date", "reason", "changes"});
    const bool isWorthIt = hasPlayers();
    run(_database.get(), isWorthIt ? "COMMIT" : "ROLLBACK");
    return isWorthIt;
}

void Records::copyDaily(const std::filesystem::path& file) {
    constexpr std::chrono::hours SHORTEST_DAY(20); // who plays in the evening begins a little earlier now and then
    constexpr uintmax_t ROOM = 64 << 20;           // that is left to the game, which goes on meanwhile
    const std::filesystem::path copy = copyOf(file), fresh = copy.string() + ".new";
    std::error_code isMissing;
    const auto age = std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(copy, isMissing);
    if (!isMissing && age >= age.zero() && age < SHORTEST_DAY) return;
    std::filesystem::remove(fresh); // of a program that has ended meanwhile
    if (std::filesystem::space(file.parent_path()).available < std::filesystem::file_size(file) + ROOM)
        throw std::runtime_error("the disk has no room");
    try {
        // Both read all, so that a damaged file takes no good copy's place.
        const Database database = connect(file);
        if (Command(database.get(), "SELECT 1 FROM records WHERE NOT json_valid(content)").next()) throw Damage("a record is damaged");
        Command(database.get(), "VACUUM INTO ?", {fresh.string()}).next();
        putInPlace(fresh, copy);
    } catch (...) {
        std::filesystem::remove(fresh, isMissing);
        throw;
    }
}

/// Of a player, as the last day's copy knows him; "" where it doesn't.
std::string Records::contentInCopy(std::string_view name) const {
    try {
        const Database copy = connect(copyOf(_file));
        Command command(copy.get(), "SELECT content FROM records WHERE name = ? AND json_valid(content) AND " + IS_PLAYER, {name});
        return command.next() ? std::string(command.text(0)) : "";
    } catch (const std::runtime_error&) { // it is missing, or damaged
        return "";
    }
}

void Records::keepAside(const std::string& name, std::string_view content) {
    const std::filesystem::path aside = nameAside(_file.parent_path() / (name + ".json"));
    replaceFile(aside, {reinterpret_cast<const uint8_t*>(content.data()), content.size()});
    _putAside.push_back(aside);
    const std::string before = contentInCopy(name);
    if (before.empty() || before == content)
        Command(_database.get(), "DELETE FROM records WHERE name = ?", {name}).next();
    else
        Command(_database.get(), "UPDATE records SET content = ? WHERE name = ?", {before, name}).next();
}

void Records::putAside(std::string_view name) {
    Command command(_database.get(), "SELECT content FROM records WHERE name = ?", {name});
    if (command.next()) keepAside(std::string(name), std::string(command.text(0)));
}

void Records::damage(std::string_view name) {
    Command(_database.get(), "UPDATE records SET content = substr(content, 1, 1000) WHERE name = ?", {name}).next();
}

std::vector<std::string> Records::namesWith(std::string_view beginning) const {
    std::vector<std::string> names;
    for (Command command(_database.get(), "SELECT name FROM records WHERE substr(name, 1, length(?1)) = ?1 ORDER BY name", {beginning});
         command.next();)
        names.emplace_back(command.text(0));
    return names;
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
