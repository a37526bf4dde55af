// Messages of the server: whatever is read can be written, and says the same when it's read again.
#include "runtime/value/Amf3.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        Value::Bytes written = writeAmf3(readAmf3({data, size}));
        if (writeAmf3(readAmf3(written)) != written) __builtin_trap();
    } catch (const std::runtime_error&) {
    }
    return 0;
}
