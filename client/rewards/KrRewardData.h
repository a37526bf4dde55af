#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <map>
#include <vector>

class KrLevelUpData;
class KrPlayerItemData;
class Value;

/// What a battle, a quest, a gift or a level gives.
class KrRewardData final : public Object {
public:
    KrRewardData();
    explicit KrRewardData(const Value& serverObject);
    ~KrRewardData() override;

    int32_t xp = 0;
    int32_t gold = 0;
    int32_t tokens = 0;
    uint32_t battleCredits = 0;
    int32_t arenaCoins = 0;
    int32_t clanCoins = 0;
    int32_t clanBossTickets = 0;
    uint32_t vanityCoins = 0;
    int32_t nukes = 0;
    Ref<KrLevelUpData> levelUpData;           ///< a level-up that comes with it
    std::map<int32_t, uint32_t> boxFragments; ///< by item box
    std::vector<Ref<KrPlayerItemData>> items; ///< granted already
    std::vector<uint32_t> boxes;              ///< to be opened later, by the ids of their boosts

    void parseItems(const Value& list);

    bool hasItems() const { return !items.empty(); }
    bool hasBoxes() const { return !boxes.empty(); }
    bool hasItemsOrBoxes() const { return hasItems() || hasBoxes(); }
    bool hasBoxFragments() const { return !boxFragments.empty(); }
    bool hasContent() const;
    bool hasCurrencyReward() const; ///< other than clan boss tickets and nukes
    std::vector<int32_t> getItemIds() const;
    std::vector<uint32_t> getPlayerItemIds() const;
    uint32_t numBoxFragments() const;
    int32_t fragmentItemID() const; ///< the item of the first box among the fragments that holds a single one, else 0
    bool hasSpecificItemFragments() const { return fragmentItemID() > 0; }
};
