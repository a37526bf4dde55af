/*
 * Keeps named values in files of one folder, shared through a single OpenStores object.
 * Store::open() answers from its map, or picks the folder, builds the file's name and loads what
 * lies there. Callers change the data freely; flush() compares it with the last written state,
 * serialises it, locks it if the store is protected, and replaces the file. Whatever is unwritten
 * when the folder is changed or the program ends goes through the same flush(). A file that can't
 * be read is moved aside, and its store begins empty.
 */
#include "runtime/store/Store.h"

#include "runtime/base/Turn.h"
#include "runtime/store/SafeFile.h"
#include "runtime/store/StoreFile.h"
#include "runtime/store/Vault.h"

#include <SDL.h>
#include <fstream>
#include <unistd.h>

namespace {

/// "" where the user has none that can be written.
std::filesystem::path usersFolder() {
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home == '\0')
        unsetenv("XDG_DATA_HOME"); // or it would mean the disk's root
    // SDL allocates this string, so it has to be freed by SDL_free.
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath("", "torvane"), &SDL_free);
    // Creating files in a folder takes the right to write and the right to enter it, so both are
    // asked for.
    if (path && access(path.get(), W_OK | X_OK) == 0) return path.get();
    reportError(std::make_exception_ptr("nothing will be remembered: " + std::string(path ? path.get() : SDL_GetError())));
    return {};
}

/// Nobody else can have prepared it, or read it.
std::filesystem::path newPrivateFolder() {
    // mkdtemp() replaces the six X in the string itself, hence a string that can be changed, and
    // creates the folder for this user alone.
    std::string name = std::filesystem::temp_directory_path() / "torvane-XXXXXX";
    if (!mkdtemp(name.data())) throw std::system_error(errno, std::system_category(), name);
    return name;
}

/// As the desktop's settings name it, such as XDG_DOCUMENTS_DIR="$HOME/Documents".
std::filesystem::path usersDocuments() {
    const char* home = std::getenv("HOME");
    if (!home || *home == '\0') return {};
    const char* settings = std::getenv("XDG_CONFIG_HOME");
    std::ifstream file((settings && *settings ? std::filesystem::path(settings) : std::filesystem::path(home) / ".config") /
                       "user-dirs.dirs");
    constexpr std::string_view NAME = "XDG_DOCUMENTS_DIR=\"", HOME = "$HOME";
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(NAME)) continue;
        // The value lies between the two quotes: in the example above the first 19 characters are
        // cut off and the 15 of "$HOME/Documents" remain. Without a closing quote, rfind() meets
        // the opening one, the length wraps to the largest number and the rest of the line is
        // taken.
        const std::string path = line.substr(NAME.size(), line.rfind('"') - NAME.size());
        return path.starts_with(HOME) ? home + path.substr(HOME.size()) : path;
    }
    // Reached when the settings file is missing or has no such line.
    return std::filesystem::path(home) / "Documents";
}

struct OpenStores {
    ~OpenStores() {
        setErrorHook({}); // the program ends, and what it calls may have gone
        leaveFolder();
    }

    void leaveFolder() {
        // Must come before the folder is removed: flush() creates the folder it needs, and would
        // bring a removed one back.
        writeAll();
        std::error_code ignored;
        // A forked child inherits this object but has another process id, so it leaves its
        // parent's folder alone. With owner 0 nothing is removed.
        if (owner == getpid()) std::filesystem::remove_all(folder, ignored);
        owner = 0;
        putAside.clear();
    }

    void writeAll() {
        for (auto& [name, store] : byName) {
            if (auto problem = store->flush()) reportError(std::make_exception_ptr("store " + name + ": " + *problem));
        }
        // Drops only the map's references. A store still held elsewhere lives on, but the next
        // open() of its name makes another.
        byName.clear();
    }

    // The folder is chosen at the first call and then kept. Only the temporary one gets an owner,
    // which is also how isLasting() tells them apart.
    const std::filesystem::path& place() {
        if (folder.empty()) folder = usersFolder();
        if (folder.empty()) folder = newPrivateFolder(), owner = getpid();
        return folder;
    }

    std::filesystem::path folder, documents;
    pid_t owner = 0; // of a folder that goes with the program
    std::vector<std::filesystem::path> putAside;
    std::map<std::string, Ref<Store>, std::less<>> byName;
};

OpenStores& openStores() {
    static OpenStores stores;
    return stores;
}

/// Letters, digits, "-" and "_" stay; everything else is written as its number.
std::string fileName(std::string_view name) {
    std::string file;
    for (char c : name) {
        if (std::isalnum(uint8_t(c)) || c == '-' || c == '_') {
            file += c;
        } else {
            // "a/b" becomes "a%2Fb.store": "/" is 0x2F, its upper half gives "2" and its lower
            // half 15 gives "F". "%" itself is written as "%25", so two names can't end up with
            // the same file.
            constexpr std::string_view digits = "0123456789ABCDEF";
            file += {'%', digits[uint8_t(c) >> 4], digits[c & 15]};
        }
    }
    return file + ".store";
}

} // namespace

void Store::useFolder(const std::filesystem::path& folder) {
    // Has to come first: it writes the open stores and removes a temporary folder while the old
    // path is still set.
    openStores().leaveFolder();
    openStores().folder = folder;
    openStores().documents = folder / "documents";
}

// place() is called for its effect: owner says nothing until a folder has been chosen.
bool Store::isLasting() { return openStores().place(), openStores().owner == 0; }

bool Store::hasRoom() {
    constexpr uintmax_t LEAST = 1 << 20;
    std::error_code isUnknown; // then it seems to have any amount
    return std::filesystem::space(openStores().folder, isUnknown).available >= LEAST;
}

const std::vector<std::filesystem::path>& Store::putAside() { return openStores().putAside; }

const std::filesystem::path& Store::folder() { return openStores().place(); }

std::filesystem::path Store::cacheFolder() { return openStores().place() / "cache"; }

std::filesystem::path Store::documentsFolder() {
    if (openStores().documents.empty()) openStores().documents = usersDocuments();
    return openStores().documents.empty() ? folder() : openStores().documents;
}

Ref<Store> Store::open(std::string_view name) {
    auto& byName = openStores().byName;
    if (auto known = byName.find(name); known != byName.end()) return known->second;
    auto store = Ref<Store>::adopt(new Store(openStores().place() / fileName(name)));
    byName.emplace(name, store);
    return store;
}

Ref<Store> Store::openProtected(std::string_view name) {
    Ref<Store> store = open(name);
    const bool wasProtected = std::exchange(store->_isProtected, true);
    // With no written state to match, the next flush() writes the data again, now encrypted, even
    // if nobody changes it. A store loaded from a locked file is already marked as protected and
    // skips this.
    if (!wasProtected && store->data.size() > 0) store->_written = {}; // it lies there unprotected
    return store;
}

Store::Store(std::filesystem::path file) : _file(std::move(file)) {
    try {
        load();
    } catch (...) {
        reportError(std::current_exception());
        std::error_code ignored;
        const std::filesystem::path aside = nameAside(_file);
        std::filesystem::rename(_file, aside, ignored);
        openStores().putAside.push_back(aside);
    }
    // A store that nobody changes is thus never written, and opening a name that has no file
    // creates none.
    _written = data;
    _known = lastWritten();
}

std::filesystem::file_time_type Store::lastWritten() const {
    // A missing file gives the earliest possible time instead of an exception, so a file that
    // appears later counts as changed.
    std::error_code isMissing;
    return std::filesystem::last_write_time(_file, isMissing);
}

bool Store::isOthers() const { return lastWritten() != _known; }

Value Store::othersData() const {
    if (!isOthers()) return {};
    try {
        const auto file = readFile(_file);
        return file ? contentsOf(*file) : Value();
    } catch (...) {
        reportError(std::current_exception());
        return {};
    }
}

void Store::leave() {
    data = Value::object();
    // Both share the same empty object, so flush() sees nothing to write and the file keeps its
    // content.
    _written = data;
}

void Store::load() {
    auto file = readFile(_file);
    if (!file) return;
    // Set before the content is unlocked: if that fails, the store that begins anew is still
    // written encrypted.
    _isProtected = Vault::isLocked(*file);
    data = contentsOf(*file);
}

Value Store::contentsOf(const Value::Bytes& file) const {
    return readStoreFile(Vault::isLocked(file) ? Vault(_file.parent_path()).unlock(file) : file);
}

std::optional<std::string> Store::flush() {
    // Compares which object it is, not the content, so it costs the same for large data. Data
    // without an identity are written each time.
    bool isWritten = data.identity() && data.identity() == _written.identity();
    if (isWritten) return {};
    try {
        Value::Bytes file = writeStoreFile(data);
        std::filesystem::create_directories(_file.parent_path());
        replaceFile(_file, _isProtected ? Vault(_file.parent_path()).lock(file) : file);
        // Reached only once the file is in place; after an exception the old state stays and the
        // data still count as unwritten. The time is read after writing, or isOthers() would take
        // our own file for another program's.
        _written = data;
        _known = lastWritten();
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}
