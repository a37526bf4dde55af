/*
 * Creates a uniquely named folder when constructed and removes it with all its content when
 * destroyed.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

/// A new, empty folder in the system's place for such folders. It goes with this object.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = std::filesystem::temp_directory_path() / "torvane-XXXXXX";
        // mkdtemp() writes the final name over the X in this string, so the path is taken from it
        // only afterwards.
        if (!mkdtemp(name.data())) throw std::runtime_error("no folder " + name);
        _path = name;
    }
    ~TemporaryFolder() { std::filesystem::remove_all(_path); }
    // A copy's destructor would remove the folder while the other object still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& path() const { return _path; }
    operator const std::filesystem::path&() const { return _path; }
    friend std::filesystem::path operator/(const TemporaryFolder& folder, const std::filesystem::path& name) { return folder._path / name; }

private:
    std::filesystem::path _path;
};
