/*
 * A plain record without logic of its own: the numbers start at zero and the title empty until
 * filled in.
 */
#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// Premium time for tokens.
class KrPremiumPackageData final : public Object {
public:
    uint32_t id = 0;
    std::string title;
    uint32_t durationHours = 0;
    uint32_t tokens = 0;
    uint32_t costTokensDefault = 0;
    uint32_t specialBanner = 0;
    uint32_t sortID = 0;
    uint32_t visualID = 0;
};
