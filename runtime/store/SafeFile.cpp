/*
 * Reads whole files and replaces them so that a crash leaves the old content or the new, not a
 * mixture: the bytes go to a file beside the target, are forced to disk, and only then take its
 * name. A failed open, read, write or sync throws with the path.
 */
#include "runtime/store/SafeFile.h"

#include <fcntl.h>
#include <system_error>
#include <unistd.h>

namespace {

/// A file that is open as long as this lives.
class OpenFile {
public:
    OpenFile(const std::filesystem::path& path, int how) : _path(path), _file(open(path.c_str(), how | O_CLOEXEC, 0600)) { check(_file); }
    ~OpenFile() { close(_file); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    size_t read(std::span<uint8_t> part) { return size_t(check(::read(_file, part.data(), part.size()))); }
    void write(std::span<const uint8_t> bytes) {
        while (!bytes.empty()) bytes = bytes.subspan(size_t(check(::write(_file, bytes.data(), bytes.size()))));
    }
    void sync() { check(fdatasync(_file)); }

private:
    ssize_t check(ssize_t result) {
        if (result < 0) throw std::system_error(errno, std::system_category(), _path.string());
        return result;
    }

    // Only a reference: the path has to outlive this object.
    const std::filesystem::path& _path;
    int _file;
};

} // namespace

std::optional<Value::Bytes> readFile(const std::filesystem::path& path) {
    if (!std::filesystem::exists(path)) return {};
    OpenFile file(path, O_RDONLY);
    Value::Bytes bytes(std::filesystem::file_size(path));
    // The file may have shrunk since it was measured.
    bytes.resize(file.read(bytes));
    return bytes;
}

void replaceFile(const std::filesystem::path& path, std::span<const uint8_t> bytes) {
    std::filesystem::path fresh = path;
    fresh += ".new";
    // The temporary closes the file at the end of this line, before `putInPlace()` opens it again.
    OpenFile(fresh, O_WRONLY | O_CREAT | O_TRUNC).write(bytes);
    putInPlace(fresh, path);
}

void putInPlace(const std::filesystem::path& fresh, const std::filesystem::path& path) {
    // Without it the new name could reach the disk before the content.
    OpenFile(fresh, O_WRONLY).sync();
    std::filesystem::rename(fresh, path);
}

// For "a" it answers "a.damaged", or "a.damaged2" if that is taken, and creates nothing.
std::filesystem::path nameAside(const std::filesystem::path& path) {
    const std::string name = path.string() + ".damaged";
    std::filesystem::path aside = name;
    for (int number = 2; std::filesystem::exists(aside); ++number) aside = name + std::to_string(number);
    return aside;
}
