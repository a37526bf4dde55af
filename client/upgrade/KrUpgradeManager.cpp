/*
 * Sends an upgrade to the server and changes the player's own data once it is confirmed. doUpgarde
 * stores the target and the sources, and onUpgardeComplete takes them over, clears them and
 * applies the result before it tells the upgrade screen. In the tutorial doUpgarde calls
 * onUpgardeComplete itself and sends nothing. There is room for one request at a time, and
 * isWaiting tells whether it is taken.
 */
#include "client/upgrade/KrUpgradeManager.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/InventoryRequests.h"

KrUpgradeManager::KrUpgradeManager() { generateSingletonClassesPointers(); }

void KrUpgradeManager::doUpgarde(uint32_t target, const std::vector<uint32_t>& sources, bool isBoost, int32_t cost) {
    std::string list;
    for (const uint32_t source : sources) list += (list.empty() ? "" : ",") + std::to_string(source);
    OvLogger::log("KrUpgradeManager :: doUpgarde target:" + std::to_string(target) + " source:" + list);
    // Stored before the paths part, since both onUpgardeComplete and reportSpending read these
    // members.
    _targetPlayerItemID = target;
    _sourcePlayerItemIDs = sources;
    if (tutorialM->isTutorialActive()) {
        onUpgardeComplete();
        dataM->localStores->saveGuestData("upgradeManager"); // the step is over already, so nobody will boost again
        return screensM->tell(SCR_HANGER_BOOST_COMPLETE, "activateBackTutorialArrow");
    }
    // The sources come first here, the other way round than in doUpgarde.
    remoteM->socketM->inventory->lobby_fusionMultipleItems(sources, target);
    if (dataM->gameOfWhalesM->isEnabled()) reportSpending(isBoost, cost);
}

void KrUpgradeManager::reportSpending(bool isBoost, int32_t cost) {
    // A transformation is reported with the rarity it leads to: from status 2 that is 3.
    if (!isBoost) return dataM->gameOfWhalesM->usedTransform(cost, dataM->getItemByPlayerItemID(_targetPlayerItemID)->specialStatus + 1);
    int32_t power = 0;
    for (const uint32_t source : _sourcePlayerItemIDs) power += dataM->getItemByPlayerItemID(source)->materialPowerContribution;
    dataM->gameOfWhalesM->usedBoost(cost, power);
}

void KrUpgradeManager::onUpgardeComplete() {
    OvLogger::log("KrUpgradeManager :: onUpgardeComplete");
    // Copies, because forgetRequest clears the members. Forgetting comes before the check below,
    // so the manager isn't left waiting when the target is gone.
    const uint32_t target = _targetPlayerItemID;
    const auto sources = _sourcePlayerItemIDs;
    forgetRequest();
    if (!dataM->getPlayerItemData(0, target)) return OvLogger::log("KrUpgradeManager :: updateUpgradeChanges error no item data");
    updateUpgradeChanges(target, sources);
    screensM->tellIfOpened(SCR_HANGER_UPGRADE, "onUpgradeSuccess");
}

void KrUpgradeManager::forgetRequest() {
    _targetPlayerItemID = 0;
    _sourcePlayerItemIDs.clear();
}

/// The target and the first material decide what kind of upgrade it is, whatever panel sent it.
void KrUpgradeManager::updateUpgradeChanges(uint32_t target, const std::vector<uint32_t>& sources) {
    const auto owned = dataM->getPlayerItemData(0, target);
    const bool ascend = !sources.empty() && dataM->getItemByPlayerItemID(sources.front())->isAscensionKit();
    // This must come before the loop: the materials are looked up for their power and kind, and
    // the loop removes them. It also needs the target's old id and power, which are replaced last.
    const auto result = getUpgradeData(owned->itemID, int32_t(owned->power), calcSourcePower(target, sources), false, ascend);
    dataM->myProfile()->gold -= result.cost;
    dataM->analytics->trackEvent(3, "Fusion", "activate");
    for (const uint32_t source : sources) {
        const auto material = dataM->getItemByPlayerItemID(source);
        // The colour is read before the kit is removed, and its number stands as text in the
        // animation field.
        if (material->isColorKit()) owned->colorID = Value(material->animation).toUint();
        dataM->removePlayerItemData(dataM->myPlayerID(), source);
    }
    owned->itemID = result.newItemData->itemID;
    owned->power = result.newPower;
}
