#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

/// A folder of a test's own, in the system's place for such folders. It goes with the test.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = std::filesystem::temp_directory_path() / "torvane-test-XXXXXX";
        if (!mkdtemp(name.data())) throw std::runtime_error("no folder " + name);
        _path = name;
    }
    ~TemporaryFolder() { std::filesystem::remove_all(_path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& path() const { return _path; }
    operator const std::filesystem::path&() const { return _path; }
    friend std::filesystem::path operator/(const TemporaryFolder& folder, const std::filesystem::path& name) { return folder._path / name; }

private:
    std::filesystem::path _path;
};
