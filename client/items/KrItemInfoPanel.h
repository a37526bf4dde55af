#pragma once

#include "client/items/KrItemPropertiesPanel.h"

class KrPlayerItemData;

/// What an owned item is: its name, power level, the tiers that it can go through and its figures. Or a summary of a mech.
class KrItemInfoPanel final : public KrBaseClass {
public:
    KrItemInfoPanel();
    void showItemInfo(const KrPlayerItemData& playerItem);
    void showMech(const KrMechStructure& mech);
    uint32_t playerItemID() const { return _playerItemID; } ///< the item that was shown last

    KrItemPropertiesPanel& propertiesPanel = child("propertiesPanel");
    TextField& txtItemName = child("txtItemName");
    TextField& txtPowerLevel = child("txtPowerLevel");
    Node* itemPropertiesPos = optionalChild("itemPropertiesPos");

private:
    void setName(std::string_view name, std::string_view colour);
    void showTiers(const KrItemData& item);
    void growFor(uint32_t rows);
    void fitProperties();

    TextField* txtTransform = optionalChild("txtTransform");
    Node* mcItemLine = optionalChild("mcItemLine"); // below what only items have
    Clip* itemTiersHolder = optionalChild("itemTiersHolder");
    Node* mechPropertiesPos = optionalChild("mechPropertiesPos");
    Clip* mcBackground = optionalChild("mcBackground"); // with room for more rows, or even more

    uint32_t _playerItemID = 0;
    double _tiersHolderXOffset = 0;    // of the language
    std::optional<double> _originYPos; // as designed
};
