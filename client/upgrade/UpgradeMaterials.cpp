/*
 * Chooses and sorts the player's items for the steps of an upgrade. Each public method builds a
 * test, pairs it with a key function and hands both to listItems, which walks the owned items,
 * joins each to its catalogue entry and returns the ids in display order. Nothing is kept between
 * calls, so a list is only as fresh as the player data at the time it was asked for.
 */
#include "client/upgrade/UpgradeMaterials.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"

#include <algorithm>
#include <array>

namespace {
using Rarity = ItemRarityResolver;
using Types = UpgradeMaterials::Types;

/// An owned item and what the catalogue says of it.
struct Candidate {
    // Both are references, so a candidate is good only while the list is walked and mustn't be
    // stored.
    const KrPlayerItemData& owned;
    const KrItemData& item;

    // Perks rank as common, whatever the number of their own status.
    int32_t rarity() const { return item.specialStatus == Rarity::RARITY_PERK ? Rarity::RARITY_COMMON : item.specialStatus; }
    bool isLoose() const { return owned.equipped == 0; }
};

/// The candidates that the test lets through, those with the largest keys first.
template<class Test, class Keys> std::vector<uint32_t> listItems(const KrDataManager& data, const Types& types, Test&& test, Keys&& keys) {
    // The key type is taken from what keys returns, so a test can be paired with a plain number or
    // an array.
    std::vector<std::pair<decltype(keys(std::declval<Candidate>())), uint32_t>> found;
    for (const auto& owned : data.myPlayerData()->items) {
        const auto item = data.itemsDB[owned->itemID];
        // Unset types let everything through, but a list that is set and empty lets nothing
        // through.
        const bool isOfType = !types || std::ranges::find(*types, owned->equipmentType) != types->end();
        // An item without a catalogue entry is dropped here, before Candidate would dereference
        // it.
        if (!item || !isOfType || !test(Candidate{*owned, *item})) continue;
        found.emplace_back(keys(Candidate{*owned, *item}), owned->playerItemID);
    }
    // Only the keys are compared, and the sort is stable, so items with equal keys stay in the
    // order of the player's items.
    std::ranges::stable_sort(found, std::ranges::greater(), &decltype(found)::value_type::first);
    std::vector<uint32_t> playerItemIDs;
    for (const auto& entry : found) playerItemIDs.push_back(entry.second);
    return playerItemIDs;
}

/// Ascended items, then what mechs carry and colours, then the others by rarity, and retired ones last.
std::array<int64_t, 6> byGroup(const Candidate& candidate) {
    // Lower mech numbers come first: mech 1 gives 99, mech 2 gives 98, and a loose item 0.
    constexpr int64_t MOUNTED_AND_COLOURS = 5, FIRST_MECH = 100;
    const auto& [owned, item] = candidate;
    const bool isMountedOrColour = owned.equipped > 0 || item.isColorKit();
    // Arrays compare from the first element on, so each later key only settles ties. Retired items
    // share group 0 with anything of rarity 0, and the second key puts them below it.
    return {item.isDeprecated   ? 0
            : isMountedOrColour ? MOUNTED_AND_COLOURS
                                : candidate.rarity(),
            !item.isDeprecated,
            candidate.rarity(),
            item.displayLevel,
            owned.equipped > 0 ? FIRST_MECH - int64_t(owned.equipped) : 0,
            item.chainID};
}

// Keeps a chain together, its highest level first, with retired items at the end.
std::array<int64_t, 3> byChain(const Candidate& candidate) {
    return {!candidate.item.isDeprecated, candidate.item.chainID, candidate.item.displayLevel};
}

/// Enhancers feed on their own kind. Only this ability belongs to a category; others stand for themselves.
std::string enhancerCategoryOf(const KrItemData& item) {
    return item.isEnhancer() && item.subType == "criticalHit" ? item.enhancerCategory() : item.subType;
}
bool isFoodFor(const KrItemData& target, const KrItemData& item) {
    // Ordinary targets take anything; only enhancers and their kits are choosy.
    if (!target.isEnhancer() && !target.isEnhancerKit()) return true;
    // A kit can feed an enhancer or another kit, but a target that is only a kit doesn't take
    // enhancers.
    const bool isOfKind = item.isEnhancerKit() || (target.isEnhancer() && item.isEnhancer());
    return isOfKind && enhancerCategoryOf(item) == enhancerCategoryOf(target);
}
}

std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForTarget(const Types& types) const {
    // Up to and including this level, loose items aren't offered.
    const bool onlyMounted = dataM->myProfile()->level <= int64_t(dataM->getMaxPlayerLevelToOnlyAllowBoostingEquippedItems());
    const uint32_t mechs = KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked();
    const auto isOffered = [=](const Candidate& candidate) {
        // The equipped number is that of the mech: with 2 mechs unlocked, an item on mech 3 is
        // left out, while a loose one with 0 passes.
        return candidate.item.canBeUpgarded() && !(onlyMounted && candidate.isLoose()) && candidate.owned.equipped <= mechs;
    };
    return listItems(*dataM.get(), types, isOffered, byGroup);
}

std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForBoost(uint32_t target, const Types& types) const {
    // The target has to be an owned item, as its entry is read for the loose candidates.
    const auto targetItem = dataM->getItemByPlayerItemID(target);
    const auto isOffered = [&](const Candidate& candidate) {
        // The target passes even when mounted, but listItems checks the types first, so a list of
        // other types leaves it out.
        const bool isTarget = candidate.owned.playerItemID == target;
        return isTarget || (candidate.isLoose() && isFoodFor(*targetItem, candidate.item));
    };
    return listItems(*dataM.get(), types, isOffered, byGroup);
}

std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsColoringKits(const Types&) const {
    return listItems(
        *dataM.get(), {}, [](const Candidate& candidate) { return candidate.item.isColorKit(); }, [](const auto&) { return 0; });
}

std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForTransform(uint32_t target, const Types& types) const {
    const auto targetItem = dataM->getItemByPlayerItemID(target);
    const bool isMythical = targetItem->specialStatus == Rarity::RARITY_MYTHICAL;
    // A mythical target needs kits of its natural tier, with legendary as the ceiling. For other
    // targets the 0 isn't used.
    const int32_t kitRarity = isMythical ? std::min<int32_t>(int32_t(targetItem->naturalTier()), Rarity::RARITY_LEGENDARY) : 0;
    const auto isOffered = [&](const Candidate& candidate) {
        const KrItemData& item = candidate.item;
        if (item.subType == "power" || (!candidate.isLoose() && candidate.owned.playerItemID != target)) return false;
        if (isMythical) return item.isAscensionKit() && item.specialStatus == kitRarity;
        return item.specialStatus == targetItem->specialStatus && !item.isAscensionKit();
    };
    return listItems(*dataM.get(), types, isOffered, byChain);
}

std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForEnhance(uint32_t) const {
    return listItems(
        *dataM.get(), {}, [](const Candidate& candidate) { return candidate.isLoose() && candidate.item.isEnhancer(); }, byChain);
}
