#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

class Value;

/// The boss that a clan fights together.
class KrClanBossData final : public Object {
public:
    explicit KrClanBossData(const Value& serverObject);
    uint32_t ticketsRequired = 0;
    uint32_t hpMax = 0;
    std::string name;
    uint32_t colorID = 0; ///< of every part of its mech
};
