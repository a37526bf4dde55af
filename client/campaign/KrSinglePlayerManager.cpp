/*
 * Swaps an item for one of its chain with the wanted power rating. Chains are indexed by rating,
 * with 0 where no item has that rating; an item without a chain, or already at the rating, comes
 * back unchanged.
 */
#include "client/campaign/KrSinglePlayerManager.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemCatalogues.h"
#include "client/items/KrItemData.h"

int32_t KrSinglePlayerManager::getItemFromChainByPowerRating(int32_t itemID, uint32_t powerRating) const {
    // Zero in either means there is nothing to look for.
    if (itemID == 0 || powerRating == 0) return itemID;
    const KrDataManager* game = KrDataManager::gi();
    const Ref<KrItemData> item = game->itemsDB[itemID];
    const auto found = game->itemCatalogues->itemsByChainIDs.find(item->chainID);
    if (item->powerRating() == powerRating || found == game->itemCatalogues->itemsByChainIDs.end()) return itemID;

    const SparseList<int32_t>& chain = found->second;
    if (chain[powerRating] != 0) return chain[powerRating];
    int32_t nearest = itemID;
    for (const int32_t id : chain) {
        if (id == 0) continue;
        nearest = id;
        if (item->powerRating() > powerRating) break; // the first is the nearest from above
    }
    return nearest;
}
