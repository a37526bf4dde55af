/*
 * Fills a boost with many materials at once. A tap on either selection button opens or closes the
 * window, whose settings live in massSelectionData. When these change, its callback collects
 * matching materials, has getPotentialBoostInfo cut them down to what the gold allows and hands
 * the rest to the upgrade screen as one batch. Which controls are visible follows from the state
 * of the screen and the window, so the refresh comes after both have been changed.
 */
#include "client/upgrade/MassSelection.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrMassSelectionData.h"
#include "client/upgrade/KrScreenHangerUpgrade.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/UpgradeInventory.h"

MassSelection::MassSelection(KrScreenHangerUpgrade& screen)
    : ScreenSubject(screen, "massSelect"), massSelectionData(make<KrMassSelectionData>()), upgrade(screen),
      btnMassSelection(screen.child("btnMassSelection")), btnMassSelectionHighlighted(screen.child("btnMassSelectionHighlighted")),
      btnClearMassSelection(screen.child("btnClearMassSelection")), mcMassSelectionPosition(screen.child("mcMassSelectionPosition")) {}

void MassSelection::initialize() {
    massSelectionData->setUpdateCallback(onEach(*this, &MassSelection::handleMassSelectionChanged));
    // Both buttons lead to the same handler, which asks whether the window is open; which of the
    // two was tapped makes no difference.
    for (KrBasicButton* button : {&btnMassSelection, &btnMassSelectionHighlighted}) {
        button->setText(getScreenText("title"));
        button->addListener(HIT, Callback(&upgrade, this, &MassSelection::massSelectionClicked));
    }
    btnClearMassSelection.addListener(HIT, Callback(&upgrade, this, &MassSelection::clearMassSelectionClicked));
}

bool MassSelection::useMassSelection() const {
    // Where the setting is absent the limit is 30: a player of level 29 keeps the list of types,
    // one of level 30 gets these buttons.
    return upgrade.isBoosting() && !tutorialM->isTutorialActive() &&
           dataM->myProfile()->level >= dataM->getGeneralSetting("minPlayerLevelForMassSelection", 30).toInt();
}

bool MassSelection::isWindowOpen() const { return screensM->isScreenOpened(SCR_HANGER_UPGRADE_MASS_SELECTION); }

void MassSelection::hideMassSelectionWindow() {
    if (!isWindowOpen()) return;
    screensM->removeScreen(SCR_HANGER_UPGRADE_MASS_SELECTION);
    upgrade.inventory->showList(true);
}

void MassSelection::refreshItemDropdownAndMassSelectionInterface() {
    const bool isUsed = useMassSelection(), isOpen = isWindowOpen();
    // Hiding the list of types also lifts its filter, because selectedItemType answers with all
    // types while its holder is invisible.
    upgrade.inventory->showItemTypes(!isUsed);
    btnClearMassSelection.setVisible(isUsed);
    btnMassSelection.setVisible(isUsed && !isOpen);
    btnMassSelectionHighlighted.setVisible(isUsed && isOpen);
    if (!isUsed) return;
    const bool hasPicked = upgrade.currentUpgradePanel()->getNumOfSource() > 0 && upgrade.hasPickedMaterials();
    hasPicked ? btnMassSelection.disableMe() : btnMassSelection.enableMe();
}

void MassSelection::itemRemovedFromBoostSource() {
    if (!upgrade.currentUpgradePanel() || upgrade.currentUpgradePanel()->isSourceEmpty())
        refreshItemDropdownAndMassSelectionInterface();
    else
        btnMassSelection.disableMe();
}

void MassSelection::massSelectionClicked() {
    if (isWindowOpen())
        hideMassSelectionWindow();
    else {
        screensM->addScreen(SCR_HANGER_UPGRADE_MASS_SELECTION);
        screensM->tell(SCR_HANGER_UPGRADE_MASS_SELECTION, "moveMe", mcMassSelectionPosition.x(), mcMassSelectionPosition.y());
        upgrade.inventory->showList(false);
        // The reset precedes refreshAllState, so that the window refreshes from the defaults and
        // not from the choice made when it was last open.
        massSelectionData->setDefault();
        screensM->tell(SCR_HANGER_UPGRADE_MASS_SELECTION, "refreshAllState");
    }
    refreshItemDropdownAndMassSelectionInterface();
}

void MassSelection::clearMassSelectionClicked() {
    hideMassSelectionWindow();
    if (upgrade.currentUpgradePanel()) upgrade.currentUpgradePanel()->removeAllSourceItems();
    refreshItemDropdownAndMassSelectionInterface();
}

/// The materials are chosen anew, as many as the gold allows and the item can take.
void MassSelection::handleMassSelectionChanged() {
    if (!upgrade.isBoosting()) return screensM->screenConfirmation()->endWaiting(); // the notice may have outlived the choice
    upgrade.onUpgradeComplete(false);
    const KrUpgradeBasePanel* panel = upgrade.currentUpgradePanel();
    // getPotentialBoostInfo looks for the last level only after it has taken a material, so a
    // target that is already there is turned away here.
    if (!panel || panel->isTargetMaxLevel()) return;
    const auto candidates = dataM->getMassBoostMaterialPlayerItemIDs(*massSelectionData);
    if (candidates.empty()) return;
    // The materials are picked from the largest down but added from the smallest up, which is what
    // the last argument asks for.
    upgrade.addBatch(
        KrUpgradeManager::gi()->getPotentialBoostInfo(upgrade.targetPlayerItemID(), candidates, true).playerItemIDsToAddToSource);
}
