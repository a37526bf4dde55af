#pragma once

#include "client/items/KrInventoryTileListItem.h"
#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/kit/lists/KrTileList.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrBaseScreen.h"

class KrButton;
class KrMechStructure;
class KrMechView;
class KrPlayerData;
class KrTutorialArrowController;
struct KrWorkshopCategoryData;

/// Where owned items are put on the mechs: dragged from the inventory onto a slot or onto the mech, and off it again. What has changed is
/// saved on the way out.
class KrScreenWorkshop final : public KrBaseScreen {
public:
    KrScreenWorkshop();
    ~KrScreenWorkshop() override;
    void initialize() override;
    void onEnterFrameTrigger() override;
    void backClicked() override;
    void notifyClientDataReloaded() override;
    void removeMe() override;

    void updateMech(Answer<> then = {});                         ///< saves; nothing follows a mech that can't fight
    void equipItem(uint32_t playerItemID, uint32_t equipmentID); ///< with all that may speak against it
    void unEquipItem(uint32_t playerItemID);
    void swapItemEquipmentPos(uint32_t entered, uint32_t left, const std::string& type);
    void selectCategory(int category);
    void onInventorySlotsBought();

    // The tutorial's.
    void tutorialTasksCompletedTaunt(Answer<> then = {}); ///< the mech glows and shows off
    void activateBackTutorialArrow();
    void activateNextMechArrow();
    void deactivateNextMechArrow();
    void disableInventory() { _isInventoryEnabled = false; }
    void disableMech() {}
    void disableCategories() { _areCategoriesEnabled = false; }

private:
    const KrWorkshopCategoryData& category() const;
    KrMechStructure& mech() const;

    // Slots.
    uint32_t slotToEquipmentID(int slot) const;
    std::string slotName(int slot) const;
    bool isEquipmentLocked(uint32_t equipmentID, std::string_view type) const;
    uint32_t unlockLevel(int slot) const;
    void refreshSlots();
    Ref<Node> slotContent(int slot);
    KrBasicSelectable& slotView(int slot) { return child("mcSlot" + std::to_string(slot)); }
    KrBasicSelectable& tab(int number) { return child("btnCategory" + std::to_string(number)); }
    void categoryClicked(const Event& event);

    // The inventory.
    std::vector<uint32_t> getInventoryPlayerItemIds() const;
    void refreshInventory();
    void refreshScrollButtons();
    void scrollUp();
    void scrollDown();

    // Dragging.
    bool isOwned(int64_t playerItemID) const;
    void onInventoryItemDown(int32_t tileID, int64_t playerItemID);
    void onSlotItemDown(int32_t tileID, int64_t playerItemID);
    void dragItem(std::string_view origin, uint32_t playerItemID);
    void released();
    int slotUnderPointer() const;
    void dropAtClosestEquipment(uint32_t playerItemID, const std::string& type);
    void stopDraggingItem();
    void showDropTargets(std::string_view type);

    // The mech.
    bool isRefused(uint32_t playerItemID, uint32_t equipmentID) const;
    bool isResistanceStacking(uint32_t playerItemID, uint32_t equipmentID) const;
    bool mayLeaveMech() const;
    void refreshAfterEquip();
    void refreshMechView();
    void showWeight();
    void showItem(uint32_t playerItemID);
    void switchMech(int direction);
    void nextMech() { switchMech(1); }
    void previousMech() { switchMech(-1); }
    void glow();

    TextField& txtTitle = child("txtTitle");
    TextField& txtWeight = child("txtWeight");
    TextField& txtItemName = child("txtItemName");
    TextField& txtItemValues = child("txtItemValues");
    Container& mechViewHolder = child("mechViewHolder");
    Container& inventoryPlaceHolder = child("inventoryPlaceHolder");
    Node& mcMechItemHitArea = child("mcMechItemHitArea");
    KrBasicButton& btnScrollUp = child("btnScrollUp");
    KrBasicButton& btnScrollDown = child("btnScrollDown");
    KrBasicButton& btnNextMech = child("btnNextMech");
    KrBasicButton& btnPrevMech = child("btnPrevMech");
    Clip& mcTutorialArrow = child("mcTutorialArrow");
    Clip& mcDraggingFinger = child("mcDraggingFinger");
    Ref<KrButton> btnBack;
    Ref<KrTileList> inventoryTileList;
    Ref<KrMechView> _mechView;

    uint32_t _mechID = 1;
    int _category = -1;
    Ref<KrPlayerData> _playerData;
    std::vector<MountedItem> _savedItems;
    bool _isInventoryEnabled = true, _areCategoriesEnabled = true;
    Ref<KrTutorialArrowController> _arrow;
    int32_t _glowTick = -1; // none runs
    Answer<> _afterGlow;
};
