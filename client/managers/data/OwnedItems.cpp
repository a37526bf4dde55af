/*
 * Finds an item of a player, and from it the item's own ID. A missing owner or item gives null, or
 * 0 for the ID.
 */
#include "client/managers/data/OwnedItems.h"

#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/managers/data/KrDataManager.h"

Ref<KrPlayerItemData> OwnedItems::getPlayerItemData(uint32_t playerID, uint32_t playerItemID) const {
    const KrDataManager& data = *KrDataManager::gi();
    // Player 0 stands for `player1PlayerID`, so callers may leave the player out.
    const auto owner = data.playersData[playerID ? playerID : data.player1PlayerID];
    return owner ? owner->getPlayerItemBy(playerItemID) : nullptr;
}

int32_t OwnedItems::getItemIDByPlayerItemID(uint32_t playerItemID, uint32_t playerID) const {
    const auto playerItem = playerItemID ? getPlayerItemData(playerID, playerItemID) : nullptr;
    return playerItem ? playerItem->itemID : 0;
}
