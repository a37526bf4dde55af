// Settings and answers from outside: whatever is read can be written, and says the same when it's read again.
#include "runtime/value/Json.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        std::string written = writeJson(readJson({reinterpret_cast<const char*>(data), size}));
        if (writeJson(readJson(written)) != written) __builtin_trap();
    } catch (const JsonError&) {
    }
    return 0;
}
