#pragma once

#include "runtime/value/Value.h"

#include <optional>

/// What a miner in the web page around the program does.
struct KrMinerData {
    explicit KrMinerData(const Value& data);
    bool isRunning;
    double hashesPerSecond;
    uint32_t currentMinerTotalHashes;
    uint32_t lifetimeAcceptedHashes;
    double throttle;
    uint32_t numThreads;
};

/// The tokens that a player has mined.
struct KrMineUserData {
    explicit KrMineUserData(const Value& data);
    uint32_t tokens; ///< waiting to be claimed
    uint32_t balance;
    uint32_t total;
    uint32_t withdrawn;
};

struct KrMineWithdrawData {
    explicit KrMineWithdrawData(const Value& data);
    uint32_t tokens;
    uint32_t hashes;
};

/// Mining tokens in the web page around the program. It is switched off: nobody starts it, asks the server about it, or sees anything of
/// it.
class KrMiningManager {
public:
    KrMiningManager() = delete;
    static constexpr bool isAvailable() { return false; }
    static void initialize(uint32_t userID, double number, std::string_view text);
    static void openMiningPopup();
    static std::optional<KrMinerData> getCurrentMinerData();
    static void getAvailableToClaimTokensCount(); ///< the bus tells, as of the next
    static void claimTokens();
};
