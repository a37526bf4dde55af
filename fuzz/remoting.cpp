// Packets of the session service: whatever is read can be written, and says the same when it's read again.
#include "runtime/net/RemotingPacket.h"

#include <stdexcept>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        Value::Bytes written = RemotingPacket::read({data, size}).write();
        if (RemotingPacket::read(written).write() != written) __builtin_trap();
    } catch (const std::runtime_error&) {
    }
    return 0;
}
