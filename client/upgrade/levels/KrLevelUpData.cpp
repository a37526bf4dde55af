/*
 * Holds what one level brings and turns it into a Value and back, so that it can be kept on the
 * device. The reward may be null, and the getters then answer 0 or false. Rewards of levels that
 * were not seen yet can be merged into a later one.
 */
#include "client/upgrade/levels/KrLevelUpData.h"

#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"
#include "runtime/value/Value.h"

KrLevelUpData::KrLevelUpData(Ref<KrRewardData> reward, uint32_t battleCreditsMax, uint32_t inventorySlots, uint32_t newLevel)
    : reward(std::move(reward)), battleCreditsMax(battleCreditsMax), inventorySlots(inventorySlots), newLevel(newLevel) {}
KrLevelUpData::~KrLevelUpData() = default;

Ref<KrLevelUpData> KrLevelUpData::create(const Value& serverObject) {
    return make<KrLevelUpData>(serverObject.isObject() ? make<KrRewardData>(serverObject["reward"]) : nullptr,
                               serverObject["battleCreditsMax"].toUint(), serverObject["inventorySlots"].toUint(),
                               serverObject["newLevel"].toUint());
}

uint32_t KrLevelUpData::getGoldAmount() const { return reward ? uint32_t(reward->gold) : 0; }
uint32_t KrLevelUpData::getTokensAmount() const { return reward ? uint32_t(reward->tokens) : 0; }
bool KrLevelUpData::hasItems() const { return reward && reward->hasItems(); }
bool KrLevelUpData::hasBoxes() const { return reward && reward->hasBoxes(); }
bool KrLevelUpData::hasContent() const {
    return (reward && reward->hasContent()) || newLevel > 0 || battleCreditsMax > 0 || inventorySlots > 0;
}

void KrLevelUpData::addRewardOf(const KrLevelUpData& earlier) {
    // A paid reward is already with the player; adding it here would pay it out a second time.
    if (!earlier.reward || earlier.isPaid) return;
    if (!reward) reward = make<KrRewardData>();
    reward->gold += earlier.reward->gold;
    reward->tokens += earlier.reward->tokens;
    // Earlier things go in front, so the order of the levels is kept: {1, 2} from the earlier and
    // {3} from this one give {1, 2, 3}.
    reward->items.insert(reward->items.begin(), earlier.reward->items.begin(), earlier.reward->items.end());
    reward->boxes.insert(reward->boxes.begin(), earlier.reward->boxes.begin(), earlier.reward->boxes.end());
}

void KrLevelUpData::reset() {
    // A fresh object rather than an emptied one: whoever still holds the old reward keeps its
    // contents.
    reward = make<KrRewardData>();
    battleCreditsMax = 8;
}

// The keys must match those that create reads. isPaid and isFuelThere are not written, so whoever
// reads the value back has to set them.
Value KrLevelUpData::toValue() const {
    Value items = Value::list(), boxes = Value::list();
    if (reward) {
        for (const auto& item : reward->items) items.add(Value::object({{"itemID", item->itemID}, {"playerItemID", item->playerItemID}}));
        for (const uint32_t box : reward->boxes) boxes.add(box);
    }
    return Value::object(
        {{"newLevel", newLevel},
         {"battleCreditsMax", battleCreditsMax},
         {"inventorySlots", inventorySlots},
         {"reward", Value::object({{"gold", getGoldAmount()}, {"tokens", getTokensAmount()}, {"items", items}, {"boxes", boxes}})}});
}
