#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

class KrRewardData;
class Value;

/// What a new level brings.
class KrLevelUpData final : public Object {
public:
    KrLevelUpData(Ref<KrRewardData> reward, uint32_t battleCreditsMax, uint32_t inventorySlots, uint32_t newLevel);
    ~KrLevelUpData() override;
    static Ref<KrLevelUpData> create(const Value& serverObject); ///< an empty one where there is no object

    Ref<KrRewardData> reward;
    uint32_t battleCreditsMax;
    uint32_t inventorySlots;
    uint32_t newLevel;
    bool isFuelThere = false; ///< the server has told since how much there is
    bool isPaid = false;      ///< the player has it all, and is only to hear of it

    uint32_t getGoldAmount() const;
    uint32_t getTokensAmount() const;
    bool hasItems() const;
    bool hasBoxes() const;
    bool hasItemsOrBoxes() const { return hasItems() || hasBoxes(); }
    bool hasContent() const;
    void addRewardOf(const KrLevelUpData& earlier); ///< which nobody has seen
    void reset();
    Value toValue() const; ///< for `create`
};
