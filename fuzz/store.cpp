// Files of stores, damaged in any way: the store opens, and remembers what is put into it.
#include "runtime/store/Store.h"
#include "runtime/base/Turn.h"
#include "runtime/store/SafeFile.h"

#include <zlib.h>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const std::filesystem::path folder = []() -> std::filesystem::path {
        setErrorHook([](std::exception_ptr) {});    // damage is reported
        char name[] = "/dev/shm/fuzz-store-XXXXXX"; // in memory: it is written all the time
        return mkdtemp(name);
    }();

    Value::Bytes file(data, data + size);
    constexpr size_t sumAt = 8, contentAt = 12;
    if (size > contentAt) { // else no damage would get past the checksum
        auto sum = crc32_z(0, data + contentAt, size - contentAt);
        for (size_t i = 0; i < 4; i++) file[sumAt + i] = uint8_t(sum >> (24 - 8 * i));
    }
    replaceFile(folder / "a.store", file);
    Store::useFolder(folder);
    Store::open("a")->data.set("key", 1);
    Store::useFolder(folder);
    if (Store::open("a")->data["key"] != 1) __builtin_trap();
    Store::useFolder(folder);
    return 0;
}
