#pragma once

#include "client/common/ManagerAccess.h"

#include <array>
#include <vector>

class KrItemData;
class KrMassSelectionData;
class KrPlayerItemData;
struct KrPlayerItemDataTemplate;

/// The items of every player slot, and what follows from owning them. Slot 0 stands for the user's own.
class OwnedItems : protected virtual ManagerAccess {
public:
    Ref<KrPlayerItemData> getPlayerItemData(uint32_t playerID, uint32_t playerItemID) const;
    int32_t getItemIDByPlayerItemID(uint32_t playerItemID, uint32_t playerID = 0) const;
    Ref<KrItemData> getItemByPlayerItemID(uint32_t playerItemID, uint32_t playerID = 0) const;

    // The inventory that `createPlayerData` will build a player's data from, where the server doesn't send it. Items that the catalogue
    // lacks, 0 among them, add nothing. A colour, when given, is everybody's.
    void startInventory(uint32_t playerID); ///< empty, with player item ids from 1
    void addInventoryItem(uint32_t playerID, const KrPlayerItemDataTemplate& item);
    void addMultipleInventoryItems(uint32_t playerID, const std::vector<KrPlayerItemDataTemplate>& items, uint32_t colorID = 0);

    // The player's data itself. A player item id of 0 is replaced by the next one, and marks the item as new; the id is answered.
    uint32_t addPlayerItemDataToInventory(uint32_t playerID, int32_t itemID, uint32_t playerItemID, uint32_t equipmentID = 0,
                                          uint32_t equipped = 0, double power = 0, uint32_t colorID = 0);
    void addMultiplePlayerItemDatasToInventory(uint32_t playerID, const std::vector<Ref<KrPlayerItemData>>& items);
    void removePlayerItemData(uint32_t playerID, uint32_t playerItemID);
    void removeMultipleInventoryItems(const std::vector<uint32_t>& playerItemIDs, uint32_t playerID = 0);

    bool isPowerKit(int32_t itemID) const;
    static int32_t getItemPowerLevel(const KrItemData& item);
    int32_t getItemCurrentPowerLevel(uint32_t playerID, uint32_t playerItemID) const;

    // Colours that show an item's level.
    static uint32_t getItemColorByLevel(int32_t rarity, int32_t displayLevel);
    uint32_t getItemIDPowerColorID(int32_t itemID) const;
    uint32_t getItemPowerColorID(uint32_t playerID, uint32_t playerItemID) const;
    /// How mechs of a slot are coloured: "power" by the items' levels, "colorID" only by colours of their own.
    std::string_view getColoringType(uint32_t playerID) const;

    // Items to be spent on others.
    bool recommendBoostMaterials() const;
    std::vector<uint32_t> getRecommendedBoostMaterialPlayerItemIDs() const;
    uint32_t getMaxPlayerLevelToOnlyAllowBoostingEquippedItems() const;
    std::vector<uint32_t> getMassBoostMaterialPlayerItemIDs(const KrMassSelectionData& selection) const;

    // Retired items that no mech carries, by rarity 0 to 4. Colour kits have a worth and no place in the amounts.
    std::array<int32_t, 5> getLegacyItemsMaterialPowerContributionPerRarity() const;
    std::array<uint32_t, 5> getLegacyItemsAmountPerRarity() const;
    std::array<uint32_t, 5> getLegacyItemsOfOtherTeamsPerRarity() const; ///< who would lack them
    uint32_t getLegacyItemsAmountTotal() const;

    // How many there is room for. An allowed grace period makes room for any number.
    uint32_t getNumOfInventoryItemsForInventorySize() const;
    bool isInventoryFull(bool allowGracePeriod, uint32_t extra = 0) const;
    bool isAboveInventoryLimit() const;
    void inventoryBuyExpansion();
};
