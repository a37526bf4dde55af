/*
 * Answers questions about one player's items and mechs by going from a player item to its `itemID`
 * and from there to the catalogue in `itemsDB`. `items` is the source; the set of existing ids,
 * the mech weights and the mythical counts are derived from it and go stale until their update
 * methods run again. Power ratings are added up as whole thousandths and become fractions only at
 * the end.
 */
#include "client/game/KrPlayerData.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }

// A setting the server has not sent counts as "0", so nothing is blocked by default.
bool isBlocked(std::string_view setting) { return data().getGeneralSetting(setting, "0").toInt() == 1; }

uint32_t powerRatingOffset() { return data().getGeneralSetting("itemPROffset", 0).toUint(); }

// What an item adds to the rating of its mech, in thousandths.
uint32_t ratingThousandths(int32_t itemID, uint32_t offset) {
    // An id that the catalogue lacks adds nothing, not even the offset. Otherwise a rating of 20
    // with offset 5 and weight 40 gives 1000 thousandths, which is 1.0.
    const auto item = data().itemsDB[itemID];
    return item ? (item->powerRating() + offset) * uint32_t(item->weight) : 0;
}

// The server counts in the same order: 140 thousandths are shown as 8, not 7.
uint32_t displayPowerRating(double rating) { return toUint32(std::ceil(rating * 50)); }
}

KrPlayerData::KrPlayerData() = default;
KrPlayerData::~KrPlayerData() = default;

void KrPlayerData::updateExistingPlayerItemIDs() {
    // Rebuilt from nothing so that ids of items that are gone disappear; several copies of one
    // item leave a single entry.
    existingItemsIDs.clear();
    for (const auto& playerItem : items) existingItemsIDs.insert(playerItem->itemID);
}

void KrPlayerData::updateMechsWeight() {
    // All mechs start again from zero, also those that carry nothing now. Without this, a second
    // call would add the same weights twice.
    for (const auto& mech : mechStructures) {
        if (mech) mech->mechWeight = mech->totalMythicalItems = 0;
    }
    for (const auto& playerItem : items) {
        const auto mech = mechStructures[playerItem->equipped];
        const auto item = data().itemsDB[playerItem->itemID];
        // Skips items that are on no existing mech and items the catalogue does not know.
        if (!mech || !item) continue;
        mech->mechWeight += uint32_t(item->weight);
        if (item->specialStatus == ItemRarityResolver::RARITY_MYTHICAL) mech->totalMythicalItems++;
    }
}

void KrPlayerData::resetSwitchMechUses() { switchMech1Uses = switchMech2Uses = switchMech3Uses = 0; }

Ref<KrPlayerItemData> KrPlayerData::getPlayerItemBy(uint32_t playerItemID) const {
    const auto found = std::ranges::find_if(items, [=](const auto& item) { return item->playerItemID == playerItemID; });
    return found != items.end() ? *found : nullptr;
}

Ref<KrItemData> KrPlayerData::getItemBy(uint32_t playerItemID) const {
    const auto playerItem = getPlayerItemBy(playerItemID);
    return playerItem ? data().itemsDB[playerItem->itemID] : nullptr;
}

bool KrPlayerData::hasItemOfSpecificRarity(int32_t rarity) const {
    return std::ranges::any_of(items, [=](const auto& playerItem) {
        const auto item = data().itemsDB[playerItem->itemID];
        return item && item->specialStatus == rarity;
    });
}

// The lowest mech number with a forbidden part decides, and shields are checked before drones only
// within one mech. If mech 1 has a repair drone and mech 2 a legacy shield, the answer is about
// drones.
std::string_view KrPlayerData::isBlockedFromPlayingInCompetitveBattles(uint32_t mechCount) const {
    const bool noLegacyShields = isBlocked("blockLegacyShieldsInCompetitivePlay");
    const bool noRepairDrones = isBlocked("blockRepairDronesInCompetitivePlay");
    for (uint32_t mechID = 1; mechID <= mechCount; ++mechID) {
        const auto mech = mechStructures[mechID];
        if (!mech) continue;
        if (noLegacyShields && mech->hasLegacyShield()) return "cannotPlayWithLegacyShields";
        if (noRepairDrones && mech->hasRepairDrone()) return "cannotPlayWithRepairDrones";
    }
    return "";
}

// Slots hold player item ids in a player's own mechs, but may hold plain item ids in other
// structures; the flag must match, or the wrong items are rated.
double KrPlayerData::getMechStructurePowerRatingPrecise(const KrMechStructure& structure, bool ignoreOffset,
                                                        bool slotsHoldPlayerItemIDs) const {
    const uint32_t offset = ignoreOffset ? 0 : powerRatingOffset();
    uint32_t sum = 0;
    for (const std::string_view slotName : KrMechStructure::ALL_PARTS) {
        const uint32_t id = structure.getSlot(slotName);
        sum += ratingThousandths(slotsHoldPlayerItemIDs ? data().getItemIDByPlayerItemID(id) : int32_t(id), offset);
    }
    // Keep this division apart from the later multiplication by 50: 0.14 * 50 lands just above 7
    // as a double, and rounding up makes it 8, while 140 / 20 would give exactly 7.
    return sum / 1000.0;
}

// The mech must exist, since its structure is dereferenced directly.
double KrPlayerData::getMechPowerRatingPrecise(uint32_t mechID, bool ignoreOffset) const {
    return getMechStructurePowerRatingPrecise(*mechStructures[mechID], ignoreOffset, true);
}

double KrPlayerData::getMechPowerRating(uint32_t mechID, bool ignoreOffset, bool roundUp) const {
    const double rating = getMechPowerRatingPrecise(mechID, ignoreOffset);
    return roundUp ? std::ceil(rating) : rating;
}

// Starts from the precise rating: 1.21 is shown as 61, whereas rounding up first would make it
// 100.
uint32_t KrPlayerData::getMechDisplayPowerRating(uint32_t mechID) const {
    return displayPowerRating(getMechPowerRatingPrecise(mechID, false));
}

// Rounds up per item, so shown items can add up to more than their mech: two of 130 thousandths
// show 7 each, together 13.
uint32_t KrPlayerData::getItemDisplayPowerRating(int32_t itemID) const {
    return displayPowerRating(ratingThousandths(itemID, powerRatingOffset()) / 1000.0);
}
