#pragma once

#include "runtime/value/Value.h"

#include <filesystem>
#include <map>
#include <memory>
#include <vector>

struct sqlite3;

/// What the server remembers: values by name, such as "player1001", in one SQLite file. What was set since the last time is kept together,
/// or not at all, whenever the program ends.
class Records {
public:
    /// What is damaged is put aside, be it the file or a record, and all that can be read goes on. Players who have got lost come back as
    /// they are in the last copy.
    explicit Records(const std::filesystem::path& file);
    ~Records();
    const std::vector<std::filesystem::path>& putAside() const { return _putAside; } ///< files with what was damaged
    void putAside(std::string_view name);                                            ///< a record that makes no sense

    Value operator[](std::string_view name) const;                        ///< as it was set last; absent for what never was
    void set(std::string_view name, const Value& value);                  ///< an absent one is forgotten
    void damage(std::string_view name);                                   ///< on purpose: it can't be read again
    std::vector<std::string> namesWith(std::string_view beginning) const; ///< of what is kept
    void addBookEntry(const Value& entry);                                ///< player, date, reason, changes: see Books.h
    std::vector<Value> bookEntries() const;
    using Changes = std::map<std::string, Value, std::less<>>;
    const Changes& changes() const { return _changes; } ///< that aren't kept yet
    void takeBack(const Changes& before) { _changes = before; }
    bool hasChanged() const { return !_changes.empty() || !_entries.empty(); }
    void keep(); ///< an error when it can't be kept; another try may follow

    /// Leaves a copy beside the file, for those who get lost from it. Nothing happens while the last one is of the same day. Takes a while,
    /// and may run in another thread; an error leaves the last one as it was.
    static void copyDaily(const std::filesystem::path& file);

private:
    struct Closing {
        void operator()(sqlite3* database) const;
    };
    using Database = std::unique_ptr<sqlite3, Closing>;
    static Database connect(const std::filesystem::path& file, bool makesIt = false);
    void open();
    bool hasPlayers() const;
    void rescue();
    bool takeOver(const std::filesystem::path& source);
    void keepAside(const std::string& name, std::string_view content);
    std::string contentInCopy(std::string_view name) const;

    const std::filesystem::path _file;
    std::vector<std::filesystem::path> _putAside;
    Database _database;
    Changes _changes;
    std::vector<Value> _entries;
};
