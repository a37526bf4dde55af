#pragma once

#include "runtime/display/Clip.h"

#include <filesystem>
#include <functional>
#include <map>
#include <optional>

constexpr const char* LIBRARY_PROGRESS = "libraryProgress"; ///< `loaded` and `total`, in bytes
constexpr const char* LIBRARY_LOADED = "libraryLoaded";
constexpr const char* LIBRARY_FAILED = "libraryFailed"; ///< `problem` says why

/// Clips and what belongs to them, from some folders of `assets`: as one file, packed when the program is built, or file by file while
/// people draw.
///
/// Clips are found by their names in all libraries that are loaded, the newest first, as long as somebody holds the library.
class Library final : public EventSource {
public:
    [[nodiscard]] static Ref<Library> load(const std::filesystem::path& file); ///< a packed one, in the background
    [[nodiscard]] static Ref<Library> load(std::vector<uint8_t> file);         ///< one that was downloaded
    /// Every library that `libraries.txt` in this folder names, at once and file by file.
    [[nodiscard]] static std::vector<Ref<Library>> openLoose(const std::filesystem::path& assets);

    Library();
    ~Library() override;

    bool isLoaded() const { return !_files.empty(); }
    bool hasClip(std::string_view name) const;
    Ref<Clip> makeClip(std::string_view name) const; ///< an error when it isn't in this one

private:
    friend Ref<const ClipDesign> findDesign(std::string_view name, std::optional<Size> size);
    friend const std::string* findFile(std::string_view name);
    struct File {
        std::filesystem::path path; // of a loose one, which is read when it is needed
        std::string content;
    };
    using Files = std::map<std::string, File, std::less<>>;
    using Variant = std::pair<std::string, std::optional<Size>>;

    const std::string* file(std::string_view name) const;
    Ref<const ClipDesign> design(std::string_view name, std::optional<Size> size) const;
    void unpack(std::function<std::vector<uint8_t>()> read);

    mutable Files _files;
    mutable std::map<Variant, Ref<const ClipDesign>> _designs;
};

struct UnknownClip : std::runtime_error {
    explicit UnknownClip(std::string_view name) : runtime_error("there is no clip named \"" + std::string(name) + "\"") {}
};

// In all libraries that are loaded.
bool hasClip(std::string_view name);
Ref<const ClipDesign> findDesign(std::string_view name, std::optional<Size> size = {}); ///< an `UnknownClip` when there is none
const std::string* findFile(std::string_view name);                                     ///< its content; nothing when there is none
