#pragma once

#include "client/screens/KrBaseScreen.h"
#include "client/upgrade/KrScreenHangerUpgradeBtn.h"
#include "client/upgrade/KrUpgradeBasePanel.h"

class KrScreenYesNoPopup;
class KrTutorialArrowController;
class MassSelection;
class UpgradeInventory;

/// Where items are fed to one another. The player chooses an item, the target, from the list; then the list offers what can be used up for
/// it. One of three panels shows both: boost, transform or enhance.
class KrScreenHangerUpgrade final : public KrBaseScreen {
public:
    KrScreenHangerUpgrade();
    ~KrScreenHangerUpgrade() override;
    void initialize() override;
    void onEnterFrameTrigger() override;
    void backClicked() override { leave(false); }
    void newPlayerData() override;
    void notifyRemoved() override;

    const std::unique_ptr<UpgradeInventory> inventory;  ///< the list of items
    const std::unique_ptr<MassSelection> massSelection; ///< materials chosen by what they are

    KrUpgradeBasePanel* currentUpgradePanel() const { return _currentUpgradePanel; } ///< none while a target is being chosen
    bool isBoosting() const { return _currentUpgradePanel == &upgradeBoostPanel; }
    bool isTransforming() const { return _currentUpgradePanel == &upgradeTransformPanel; }
    bool isEnhancing() const { return _currentUpgradePanel == &upgradeEnhancePanel; }
    uint32_t targetPlayerItemID() const { return _targetPlayerItemID; } ///< 0 for none

    void doInventoryItemClicked(uint32_t playerItemID, bool forced = false); ///< offered as the target, or as a material
    void addBatch(const std::vector<uint32_t>& playerItemIDs);               ///< that the screen has chosen, not the player
    bool hasPickedMaterials() const { return _addedIndividualItemsToSourceItemList; }
    void showPanels(bool shown) { upgradePanels.setVisible(shown); }

    void onUpgradeSuccess();                          ///< the server has confirmed
    void onUpgradeComplete(bool afterUpgrade = true); ///< the player has seen the result
    void refreshGold();

    // The tutorial's.
    void activateBackTutorialArrow_back();
    void activateBackTutorialArrow_boost();
    void deactivateTutorialArrow_boost();

private:
    void leave(bool toMainMenu);

    // The target.
    void selectTargetItem(uint32_t playerItemID, bool ascend = false, bool enhance = false);
    void selectRecommendedMaterials();
    void selectAscensionMaterials();
    void resetUpgradeState();
    void usePanel(KrUpgradeBasePanel* panel, int position);
    void panelsMoved();

    // Materials.
    bool isMisplacedKit(const KrItemData& item);
    void offerMaterial(uint32_t playerItemID);
    void refreshButton();
    void sourceRemoved(const Event& event);
    void allSourcesRemoved();
    void targetRemoved();
    void ascendClicked() { selectTargetItem(_targetPlayerItemID, true); }
    void enhanceClicked() { selectTargetItem(_targetPlayerItemID, false, true); }
    Value getSourcePlayerItemIDs() const;

    // The upgrade.
    void onUpgradeHit();
    bool asksBefore();
    void doUpgrade();
    void offerUnclaimedBoxes();
    void getGoldClicked();

    TextField& txtTitle = child("txtTitle");
    TextField& txtGold = child("txtGold");
    Clip& upgradePanels = child("upgradePanels");
    Clip& upgradeIntroPanel = upgradePanels.child("upgradeIntroPanel");
    KrUpgradeBasePanel& upgradeBoostPanel = upgradePanels.child("upgradeBoostPanel");
    KrUpgradeBasePanel& upgradeTransformPanel = upgradePanels.child("upgradeTransformPanel");
    KrUpgradeBasePanel& upgradeEnhancePanel = upgradePanels.child("upgradeEnhancePanel");
    KrScreenHangerUpgradeBtn& btnUpgrade = child("btnUpgrade");
    Ref<KrButton> btnBack, btnGetGold;
    const double panelsStartX = upgradePanels.x();

    uint32_t _targetPlayerItemID = 0;
    Weak<KrScreenYesNoPopup> _question; // before an upgrade
    KrUpgradeBasePanel* _currentUpgradePanel = nullptr;
    bool _wasShopOpen = false;
    size_t _itemsAtShop = 0; // when it was last opened or left
    bool _addedIndividualItemsToSourceItemList = false;
    bool _wasInventoryFull = false; // before the last upgrade
    Ref<KrTutorialArrowController> _backArrow, _boostArrow;
};
