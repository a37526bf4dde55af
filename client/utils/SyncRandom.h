#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

/// The random sequence of a battle, the same here and on the server. Seeded with the battle's id.
class SyncRandom final : public Object {
public:
    explicit SyncRandom(int32_t seed) : _seed(seed) {}
    double next();
    uint32_t randrange(uint32_t a, uint32_t b); ///< a whole number between them

private:
    int32_t _seed;
};
