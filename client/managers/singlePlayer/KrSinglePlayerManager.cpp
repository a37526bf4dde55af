/*
 * Swaps an item for the one in its chain that has a wanted power rating.
 */
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"

#include "client/data/KrItemData.h"
#include "client/managers/data/KrDataManager.h"

#include <ranges>

int32_t KrSinglePlayerManager::getItemFromChainByPowerRating(int32_t itemID, uint32_t powerRating) const {
    if (itemID == 0 || powerRating == 0) return itemID;
    const KrDataManager* game = KrDataManager::gi();
    const Ref<KrItemData> item = game->itemsDB[itemID];
    const auto found = game->itemsByChainIDs.find(item->chainID);
    if (item->powerRating() == powerRating || found == game->itemsByChainIDs.end()) return itemID;

    const SparseList<int32_t>& chain = found->second;
    // A position in the chain is a power rating, and 0 marks a gap. If rating 5 is a gap, an item
    // of rating 8 becomes the first filled entry, not the nearest, and one of rating 3 becomes the
    // last.
    if (chain[powerRating] != 0) return chain[powerRating];
    const auto isThere = [](int32_t id) { return id != 0; };
    if (item->powerRating() > powerRating) return *std::ranges::find_if(chain, isThere);
    return *std::ranges::find_if(std::views::reverse(chain), isThere);
}
