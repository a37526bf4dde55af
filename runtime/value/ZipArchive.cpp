/*
 * Unpacks a whole archive from memory, with one allowance of bytes for all entries together. Each
 * entry is read in parts against what the earlier ones have left, and any failure throws, so a
 * caller gets all entries or none.
 */
#include "runtime/value/ZipArchive.h"

#include <stdexcept>
#include <zip.h>

namespace {

[[noreturn]] void fail(const std::string& problem) { throw std::runtime_error("zip archive: " + problem); }

Value::Bytes readEntry(zip_t& archive, zip_uint64_t number, size_t most) {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(&archive, number, 0), &zip_fclose);
    if (!file) fail(zip_strerror(&archive));
    Value::Bytes bytes;
    uint8_t part[16384];
    while (zip_int64_t count = zip_fread(file.get(), part, sizeof part)) {
        if (count < 0) fail(zip_file_strerror(file.get()));
        // Checked before the part is added, so bytes never outgrows most and the subtraction can't
        // wrap.
        if (size_t(count) > most - bytes.size()) fail("too large");
        bytes.insert(bytes.end(), part, part + count);
    }
    return bytes;
}

} // namespace

std::vector<ZipEntry> readZip(std::span<const uint8_t> data, size_t mostEntries, size_t mostBytes) {
    zip_error_t error{};
    // The zero leaves the data with the caller; it isn't copied.
    zip_source_t* source = zip_source_buffer_create(data.data(), data.size(), 0, &error);
    std::unique_ptr<zip_t, decltype(&zip_discard)> archive(source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr,
                                                           &zip_discard);
    if (!archive) {
        // An opened archive owns its source, but after a failure it is still ours to free.
        zip_source_free(source);
        fail(zip_error_strerror(&error));
    }

    size_t count = size_t(zip_get_num_entries(archive.get(), 0));
    if (count > mostEntries) fail("too many entries");
    std::vector<ZipEntry> entries;
    for (size_t i = 0; i < count; i++) {
        const char* name = zip_get_name(archive.get(), i, ZIP_FL_ENC_GUESS);
        if (!name) fail("an entry without a name");
        entries.push_back({name, readEntry(*archive, i, mostBytes)});
        // With 10 bytes allowed, entries of 6 and 5 fail: 5 is more than the 4 left.
        mostBytes -= entries.back().bytes.size();
    }
    return entries;
}
