#pragma once

#include "client/common/Singleton.h"

/// What is known before any manager exists.
class GlobalAccess final : public Object, public Singleton<GlobalAccess> {
public:
    std::string overrideHost; ///< of the game server, as the authentication socket said; "" for none
    uint32_t overridePort = 0;
    uint32_t userbase = 0;
    std::string mcamp_id; ///< the marketing campaign that led here
    bool isInForeground = true;
};
