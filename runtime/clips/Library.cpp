/*
 * Keeps the files of libraries by their bare names and turns clip files into designs when they are
 * asked for. Loose libraries start with paths and read a file at its first use; packed ones are
 * unzipped in the background and take over all their files at once when that is done. Each library
 * enters a common list when it is made and leaves it when it is destroyed, and the free functions
 * search this list. Designs are kept by name and size, so each is read once.
 */
#include "runtime/clips/Library.h"

#include "runtime/clips/ClipReader.h"
#include "runtime/time/Loop.h"
#include "runtime/value/ZipArchive.h"

#include <fstream>
#include <sstream>

namespace {
constexpr size_t STEP = 256 << 10; // bytes read between two reports of progress

/// Those that somebody holds, the newest last.
std::vector<Library*>& libraries() {
    // Not destroyed at exit, so that a library held by some static object can still take itself
    // out of the list.
    static auto& all = *new std::vector<Library*>;
    return all;
}

std::string clipFile(std::string_view name) { return std::string(name) + ".svg"; }

// A file of 600 KiB is read in three steps and reported at 256, 512 and 600. If it can't be opened
// the size is 0, the loop is skipped and the check at the end throws; an empty file gives empty
// bytes.
template<class Bytes> Bytes readInSteps(const std::filesystem::path& path, const std::function<void(size_t, size_t)>& progress = {}) {
    std::ifstream file(path, std::ios::binary);
    const size_t size = file ? size_t(std::filesystem::file_size(path)) : 0;
    Bytes bytes(size, 0);
    for (size_t done = 0; done < size && file;) {
        const size_t part = std::min(STEP, size - done);
        file.read(reinterpret_cast<char*>(bytes.data()) + done, std::streamsize(part));
        done += part;
        if (progress) progress(done, size);
    }
    if (!file) throw std::runtime_error("\"" + path.string() + "\" can't be read");
    return bytes;
}
} // namespace

Library::Library() { libraries().push_back(this); }

Library::~Library() { std::erase(libraries(), this); }

// A line "main ui shared" makes one library from the folders ui and shared; "main" appears in
// errors only. Files lose their folders, so the same file name twice in one library is an error.
// Later lines make newer libraries, which are searched first.
std::vector<Ref<Library>> Library::openLoose(const std::filesystem::path& assets) {
    std::vector<Ref<Library>> opened;
    std::istringstream list(readInSteps<std::string>(assets / "libraries.txt"));
    for (std::string line; std::getline(list, line);) {
        std::istringstream words(line);
        std::string name, folder;
        if (!(words >> name) || name.starts_with('#')) continue;
        opened.push_back(make<Library>());
        while (words >> folder)
            for (const auto& entry : std::filesystem::recursive_directory_iterator(assets / folder))
                if (entry.is_regular_file() && !opened.back()->_files.try_emplace(entry.path().filename(), File{entry.path(), ""}).second)
                    throw std::runtime_error("The library \"" + name + "\" has two files \"" + entry.path().filename().string() + "\"");
    }
    return opened;
}

Ref<Library> Library::load(const std::filesystem::path& file) {
    auto library = make<Library>();
    Library* self = library.get(); // held until the background work is done
    library->unpack([self, file] {
        return readInSteps<std::vector<uint8_t>>(file, [self](size_t done, size_t total) {
            // The reading runs in the background, so the event is posted to the loop instead of
            // being dispatched from there.
            Loop::current().post([self, done, total] {
                self->dispatch(LIBRARY_PROGRESS, Value::object({{"loaded", double(done)}, {"total", double(total)}}));
            });
        });
    });
    return library;
}

Ref<Library> Library::load(std::vector<uint8_t> file) {
    auto library = make<Library>();
    library->unpack([file = std::move(file)] { return file; });
    return library;
}

// The work fills a shared Result, and `_files` is exchanged in the completion alone. An exception
// crosses over as text, and an empty text means success.
void Library::unpack(std::function<std::vector<uint8_t>()> read) {
    struct Result {
        Files files;
        std::string problem;
    };
    const auto result = std::make_shared<Result>();
    const auto work = [result, read = std::move(read)] {
        try {
            for (auto& entry : readZip(read())) {
                // "ui/button.svg" becomes "button.svg", and "ui/" leaves nothing. Without a slash,
                // npos + 1 is 0 and the name stays whole. Of two entries with the same name the
                // later one remains.
                const std::string name = entry.name.substr(entry.name.rfind('/') + 1);
                if (!name.empty()) result->files[name] = {{}, std::string(entry.bytes.begin(), entry.bytes.end())}; // else a folder
            }
        } catch (const std::exception& error) {
            result->problem = error.what();
        }
    };
    Loop::current().background(work, [result, self = Ref<Library>(this)] {
        if (!result->problem.empty()) return self->dispatch(LIBRARY_FAILED, Value::object({{"problem", result->problem}}));
        self->_files = std::move(result->files);
        self->dispatch(LIBRARY_LOADED);
    });
}

const std::string* Library::file(std::string_view name) const {
    const auto found = _files.find(name);
    if (found == _files.end()) return nullptr;
    File& file = found->second;
    if (file.content.empty() && !file.path.empty()) file.content = readInSteps<std::string>(file.path);
    return &file.content;
}

bool Library::hasClip(std::string_view name) const { return _files.contains(clipFile(name)); }

Ref<Clip> Library::makeClip(std::string_view name) const {
    const auto found = design(name, {});
    if (!found) throw UnknownClip(name);
    return ::makeClip(found);
}

Ref<const ClipDesign> Library::design(std::string_view name, std::optional<Size> size) const {
    const auto found = _files.find(clipFile(name));
    if (found == _files.end()) return {};
    // Sizes mean nothing to a design that isn't a template, so all of them share the entry without
    // a size.
    if (size && !design(name, {})->isTemplate) size.reset();
    // The empty entry marks a design that is being read. If its content asks for the same clip
    // again, that entry is found still empty, which ends the recursion.
    const auto [entry, isNew] = _designs.try_emplace({std::string(name), size});
    if (!isNew && !entry->second) throw std::runtime_error("\"" + std::string(name) + "\" can't be a part of itself");
    if (!isNew) return entry->second;
    try {
        entry->second = readClip(name, *file(found->first), size);
    } catch (...) {
        // Left in place, the empty entry would make the next attempt look like a clip that
        // contains itself.
        _designs.erase(entry);
        throw;
    }
    // A template keeps its text, since each further size is read from it anew.
    if (!entry->second->isTemplate) found->second.content = {}; // nobody reads it again
    return entry->second;
}

Ref<const ClipDesign> findDesign(std::string_view name, std::optional<Size> size) {
    // A clip in a newer library hides one of the same name in an older library.
    for (auto library = libraries().rbegin(); library != libraries().rend(); ++library)
        if (auto design = (*library)->design(name, size)) return design;
    throw UnknownClip(name);
}

const std::string* findFile(std::string_view name) {
    for (auto library = libraries().rbegin(); library != libraries().rend(); ++library)
        if (const auto* file = (*library)->file(name)) return file;
    return nullptr;
}

bool hasClip(std::string_view name) {
    return std::any_of(libraries().begin(), libraries().end(), [&](const Library* library) { return library->hasClip(name); });
}
