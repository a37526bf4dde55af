#pragma once

#include <cstdint>
#include <string>

/// A notice that a quest has come further, or is completed.
struct KrQuestStatusUpdateData {
    std::string title;
    std::string body;
    bool isCompleted = false;
    uint32_t lastProgress = 0;
    uint32_t currentProgress = 0;
    uint32_t progressRequired = 0;
    bool isKin = false;   ///< of the wallet's bets instead of a quest
    uint32_t questID = 0; ///< 0 for what is no quest
};
