#pragma once

#include "runtime/base/Object.h"

#include <map>
#include <string>
#include <vector>

/// Hints for moments of waiting.
class KrTipsManager final : public Object {
public:
    static constexpr uint32_t TIP_TYPE_DEFAULT = 1, TIP_TYPE_PVE_LOSS = 2;
    std::string getTip(bool prefix = true, uint32_t type = TIP_TYPE_DEFAULT); ///< another one than the last time

private:
    const std::vector<std::string>& tips(uint32_t type);

    std::map<std::pair<uint32_t, uint32_t>, std::vector<std::string>> _tips; // by language and type
    int _lastSlot = -1;
    uint32_t _lastType = TIP_TYPE_DEFAULT;
};
