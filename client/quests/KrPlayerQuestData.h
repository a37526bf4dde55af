#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

class KrQuestData;
class Value;

/// A quest that the player has.
class KrPlayerQuestData final : public Object {
public:
    KrPlayerQuestData(int32_t playerQuestID, const Value& entry);

    int32_t playerQuestID;
    uint32_t questID;
    uint32_t created;
    bool completed, rewarded;

    Ref<KrQuestData> data() const; ///< may be missing
    bool isReadyToClaim() const { return completed && !rewarded; }
};
