#pragma once

#include "runtime/value/Value.h"

/// Notes who or what has come, so that others come the next times. The latest of them stands at the end.
inline void noteLast(Value& lastOnes, const Value& newest) {
    constexpr size_t REMEMBERED = 3;
    lastOnes.add(newest);
    if (lastOnes.size() > REMEMBERED) lastOnes.removeAt(0);
}
