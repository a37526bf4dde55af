#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <filesystem>
#include <optional>
#include <vector>

/// What the program remembers under a name from one start to the next. There is one live store per name.
class Store final : public Object {
public:
    static Ref<Store> open(std::string_view name);          ///< any name: "/" leads to no other folder
    static Ref<Store> openProtected(std::string_view name); ///< encrypted, for what must stay secret

    Value data = Value::object(); ///< to be read and changed as you like; what wasn't flushed is written when the program ends

    /// Writes the data now. Where that fails, it answers why; the next flush and the end of the program try again.
    std::optional<std::string> flush();
    bool isOthers() const;    ///< another program of this user has written it since
    Value othersData() const; ///< what that one has written; nothing when there is none
    void leave();             ///< forgets the data here, and leaves the file as it is

    /// To be called once at the start, else it's the user's folder for such data. Tests take one of their own: the stores that were open
    /// are written, and opening one reads its file.
    static void useFolder(const std::filesystem::path& folder);
    static const std::filesystem::path& folder();
    static bool isLasting(); ///< false where the user's folder can't be written: all then goes with the program
    static bool hasRoom();   ///< false where its disk is as good as full
    static const std::vector<std::filesystem::path>& putAside(); ///< damaged files of this run, which have begun anew
    static std::filesystem::path cacheFolder();                  ///< for files that can be fetched again; it may not be there yet
    static std::filesystem::path documentsFolder(); ///< the user's own, for files to take away; beside stores in a folder of their own

private:
    explicit Store(std::filesystem::path file);
    void load();
    Value contentsOf(const Value::Bytes& file) const; ///< unlocked where that is needed
    std::filesystem::file_time_type lastWritten() const;

    std::filesystem::path _file;
    std::filesystem::file_time_type _known; ///< when the file was read or written here
    Value _written;                         ///< shares the data until they change
    bool _isProtected = false;
};
