#pragma once

#include <cstdint>

/// Ports of the game's servers, and what is always told to analytics.
class KrvClientLaunchConsts {
public:
    KrvClientLaunchConsts() = delete;
    static constexpr uint32_t devPort = 915, betaPort = 931, defaultAuthPort = 944, betaAuthPort = 946;
    static constexpr bool usingBeta = false;
    static constexpr uint32_t usedPortForDev = usingBeta ? betaPort : devPort;
    static constexpr uint32_t usedAuthPort = usingBeta ? betaAuthPort : defaultAuthPort;
    static constexpr int32_t minimalAnalyticsPriorityToAlwaysSend = 1;
};
