#pragma once

#include "client/items/KrItemInfoPanel.h"
#include "client/kit/lists/KrDropdownList.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/screens/ScreenSubject.h"

#include <map>

class KrScreenHangerUpgrade;

/// The upgrade screen's list of items: what can be upgraded, then what can be used up for it. A tap offers an item to the screen, a finger
/// that stays on one shows what it is.
class UpgradeInventory final : public ScreenSubject {
public:
    explicit UpgradeInventory(KrScreenHangerUpgrade& screen);

    void initialize();
    void step(); ///< every tick
    void remove();

    void onInventoryChanged(); ///< lists anew what suits the screen's state
    void onInventorySlotsBought();
    void onInventoryItemClicked(int32_t tileID, int64_t playerItemID);

    // Markers.
    void mark(uint32_t playerItemID) { setMark(playerItemID, MATERIAL); } ///< as a material
    void unmark(uint32_t playerItemID);
    void unmarkAll();

    void showItemTypes(bool shown); ///< while they are hidden, the list has all types
    void showList(bool shown);
    Ref<KrTileList> inventoryTileList;

private:
    enum Mark { MATERIAL = 1, TARGET = 2 };

    // What is listed.
    void createItemTypes();
    void itemTypeChosen();
    uint32_t selectedItemType() const;
    void forceItemType();
    std::vector<uint32_t> findEntries();
    void setInventoryList();
    KrTileList::Item cellOf(uint32_t playerItemID, uint32_t count);
    void setInventoryMarkers();
    void setMark(uint32_t playerItemID, Mark mark);
    Ref<Clip> createMarker(uint32_t playerItemID, Mark mark) const;

    // What an item is.
    void onInventoryItemDown(int32_t tileID, int64_t playerItemID);
    void showItemHint(uint32_t playerItemID);
    void hideItemHint();

    KrScreenHangerUpgrade& upgrade;
    Clip& mcTileListHolder;
    Node& mcInventoryTileListPosition;
    Container& mcFingerWheelingHitArea;
    Container& itemTypesPlaceHolder;
    KrItemInfoPanel& itemInfo;

    std::vector<uint32_t> _entries;
    std::map<uint32_t, Mark> _marks; // also of cells that aren't in view yet
    bool _isBuildPending = false;
    bool _isForTarget = false; // rather than for materials
    int32_t _rowOfTargets = 0; // at the top when one was chosen
    Ref<KrDropdownList> _itemTypeDropdown;
    int32_t _lastDropdownListItemID = -1; // the player's choice, while another is forced
    Ref<KrFingerWheeling> _fingerWheeling;

    uint32_t _mouseDownPlayerItemID = 0; // held, and not yet shown
    double _mouseDownTime = 0;
    bool _itemInfoVisibleLastFrame = false;
    Ref<Node> _hintPicture;
};
