/*
 * Reads every regular file below a folder into memory and later makes the folder hold the same
 * files and contents again, writing only those that differ.
 */
#include "robots/KeptFolder.h"

#include "runtime/store/SafeFile.h"

#include <fcntl.h>
#include <system_error>
#include <unistd.h>

namespace {
std::vector<std::filesystem::path> filesIn(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    return files;
}

/// Not in a new file that takes its name.
void overwrite(const std::filesystem::path& file, const Value::Bytes& content) {
    std::filesystem::create_directories(file.parent_path());
    // Without O_TRUNC the old bytes stay until they are written over, and ftruncate then cuts the
    // rest: 5 bytes over 8 leave 5.
    const int opened = open(file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    const bool isWritten = opened >= 0 && pwrite(opened, content.data(), content.size(), 0) == ssize_t(content.size()) &&
                           ftruncate(opened, off_t(content.size())) == 0;
    // Kept before close, which may change errno.
    const int problem = errno;
    close(opened);
    if (!isWritten) throw std::system_error(problem, std::generic_category(), file);
}
}

KeptFolder::KeptFolder(std::filesystem::path folder) : _folder(std::move(folder)) {
    for (const auto& file : filesIn(_folder)) _files[file] = readFile(file).value();
}

// Files that came later are removed, but folders that came later stay.
void KeptFolder::restore() const {
    for (const auto& file : filesIn(_folder))
        if (!_files.contains(file)) std::filesystem::remove(file);
    for (const auto& [file, content] : _files)
        if (readFile(file) != content) overwrite(file, content);
}
