#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// Gold for tokens.
class KrGoldPackageData final : public Object {
public:
    int32_t goldPackageID = 0;
    std::string title;
    std::string bonus; ///< a line below the title
    uint32_t costTokens = 0;
    uint32_t costTokensDefault = 0;
    uint32_t gold = 0;
    uint32_t visual = 0;
    uint32_t banner = 0;
    uint32_t sortID = 0;
};
