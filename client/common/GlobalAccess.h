#pragma once

#include <cstdint>
#include <string>

/// What is known before any manager exists.
class GlobalAccess {
public:
    GlobalAccess() = delete;
    static inline std::string overrideHost; ///< of the game server, as the authentication socket said; "" for none
    static inline uint32_t overridePort = 0;
    static inline uint32_t userbase = 0;
    static inline std::string mcamp_id; ///< the marketing campaign that led here
};
