#pragma once

#include "client/link/RequestSender.h"
#include "client/mech/MountedItem.h"

/// Requests that change the player's items and mechs on the server.
class InventoryRequests final : public FeatureRequests {
public:
    using MountedItems = std::vector<MountedItem>;

    void inventory_buyItem(int32_t itemID, uint32_t amount = 1);
    void inventory_updateMech(uint32_t torsoPlayerItemID, const MountedItems& items);
    void inventory_updateMechs(bool updateMechs, const std::vector<uint32_t>& torsoPlayerItemIDs, const MountedItems& items,
                               bool updateSelectedMechIDs, uint32_t selectedMechIDs);
    void inventory_updateMechBuilds(const Value& mechBuilds);
    void inventory_buyExpansion();
    void lobby_deleteItem(uint32_t playerItemID);
    void lobby_addItemsForNewPlayer() {} ///< the server does it by itself
    void lobby_fusionMultipleItems(const std::vector<uint32_t>& sourcePlayerItemIDs, uint32_t targetPlayerItemID);
    void lobby_setSelectedMechID(uint32_t selectedMechID);
    void lobby_redeemStarterPackMech(uint32_t targetMechID);
    void convertLegacyItems(uint32_t rarity);

    void inventory_changeMechsOrder(const std::vector<uint32_t>& mechsNewLocations); ///< places 1 to 6: the new slots of mechs 1 to 6
    static std::vector<uint32_t> newSlotsIn(const Value& request);                   ///< the same places, as they were asked for
    void onChangeMechsOrderSuccess(const Value& request);                            ///< moves the items to their new mechs
};
