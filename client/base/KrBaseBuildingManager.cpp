/*
 * Sends the player's wishes about the base to the server and works the answers into the local
 * profile. A request changes neither the gold nor the base here. When the answer comes, its notify
 * method first settles what was paid or gained, and then `updateState` puts the new base in place
 * of the old one, replans the device's notifications and tells the bus. Prices are looked up in
 * the old state, so settling has to come before the update. The rest decides whether there is a
 * base at all, and offers one to players who have none.
 */
#include "client/base/KrBaseBuildingManager.h"

#include "client/base/BaseRequests.h"
#include "client/base/KrBaseBuildingNotificationHelper.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/ItemRarityResolver.h"
#include "client/link/KrRemoteManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/ShopTables.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"

// Overwrites the whole `BaseFigures` part with a fresh one, so that nothing of the last player's
// stays in it. `_wasOffered` lies outside that part and has to be reset on its own.
void KrBaseBuildingManager::forgetPlayer() {
    static_cast<BaseFigures&>(*this) = {};
    _wasOffered = false;
}

void KrBaseBuildingManager::parseRules(const Value& rules) {
    if (!rules.isNothing()) db.initializeFromData(rules);
}

// The state is replaced first, because the notification helper reads it back through this manager,
// and listeners on the bus may do so too. When there is no notifications manager yet, only the
// planning is left out; the message still goes out.
void KrBaseBuildingManager::updateState(const Value& baseState) {
    if (baseState.isNothing()) return;
    state.updateFromData(baseState);
    if (KrNotificationsManager::hasInstance()) KrBaseBuildingNotificationHelper::updateLocalNotifications(*KrNotificationsManager::gi());
    KrPubSub::pub(MESSAGE_BASE_BUILDING_STATE_MODIFIED);
}

// Whether the player has a base.

static bool doBasesExist() { return KrDataManager::gi()->getGeneralSetting("enableBaseBuilding", 0) == 1; }

// A base without structures counts as none, except while the tutorial runs: there an empty one is
// enabled too.
bool KrBaseBuildingManager::isEnabled() const {
    return doBasesExist() && (!state.structures().empty() || KrTutorialManager::gi()->isTutorialActive());
}

bool KrBaseBuildingManager::isOptInAllowed() const { return doBasesExist() && !isEnabled(); }

// Asking has effects: the answer true also marks the offer as made, so the caller has to show the
// dialog then. The order of the tests matters. `_wasOffered` is set only once opting in is
// allowed, so that asking too early doesn't use up the offer. After that each call returns false
// until `forgetPlayer`.
bool KrBaseBuildingManager::shouldShowEnableBaseBuildingDialogInMainMenu() {
    if (!isOptInAllowed() || std::exchange(_wasOffered, true) || dataM->localStores->userWasOfferedToEnableBaseBuilding()) return false;
    dataM->localStores->setUserWasOfferedToEnableBaseBuilding(true);
    return true;
}

void KrBaseBuildingManager::showEnableBaseBuildingDialog() {
    const auto text = [](const char* key) { return KrLanguageManager::gi()->getText(std::string("enableBaseBuilding_") + key); };
    // The texts carry the markers %COLOR% and %COLOREND%, which become the opening tag of the
    // given colour and its closing tag.
    const auto coloured = [&text](const char* key, std::string_view colour) {
        return TextChanges::fillText(text(key), {{"%COLOR%", colourTag(colour)}, {"%COLOREND%", "</FONT>"}});
    };
    const std::string offer = coloured("desc1", ItemRarityResolver::COLOR_LEGENDARY_ITEM) + "<BR>" +
                              coloured("desc2", ItemRarityResolver::COLOR_EPIC_ITEM) + "<BR>" + text("desc3") + "<BR><BR><BR>" +
                              text("desc4") + "<BR>" + text("desc5");
    // The popup has to be added before it is fetched by its id below to be filled.
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup7_baseBuilding");
    const auto accept = [this] {
        screensM->screenConfirmation()->displayWaiting();
        optInToFeature();
    };
    screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
        ->displayYesNoPopup(text("title"), offer, "", accept, {}, text("enable"), KrLanguageManager::gi()->getText("itemCards_noThanks"));
}

// Requests.

void KrBaseBuildingManager::buildStructure(uint32_t position, uint32_t type) { remoteM->base->baseBuilding_buildStructure(position, type); }
void KrBaseBuildingManager::upgradeStructure(uint32_t position) { remoteM->base->baseBuilding_upgradeStructure(position); }
void KrBaseBuildingManager::collectResources(uint32_t position) { remoteM->base->baseBuilding_collectResources(position); }
void KrBaseBuildingManager::addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount) {
    remoteM->base->baseBuilding_addToItemFactoryBuildQueue(position, itemType, amount);
}
void KrBaseBuildingManager::removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount) {
    remoteM->base->baseBuilding_removeFromItemFactoryBuildQueue(position, amount);
}
// The price falls with time, so it is worked out at the moment of sending and goes along with the
// request. The tokens are taken only when the server has agreed.
void KrBaseBuildingManager::skipStructureQueueWithTokens(uint32_t position) {
    remoteM->base->baseBuilding_skipBaseBuildingQueue(position, getCostTokensToSkipStructure(position));
}
void KrBaseBuildingManager::swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition) {
    remoteM->base->baseBuilding_swapStructurePositions(srcPosition, dstPosition);
}
void KrBaseBuildingManager::optInToFeature() { remoteM->base->baseBuilding_optIn(); }

// Answers. Until the new state replaces it, the old one is what the server had when the request came to it.

void KrBaseBuildingManager::notifyBuildStructureSucceeded(const Value& baseState, const Value& request) {
    // A new structure is priced like an upgrade from level 0. The type comes from the request,
    // since the old state has nothing at that place yet.
    payGold(db.getGoldRequiredToUpgradeStructure(request["type"].toUint(), 0));
    updateState(baseState);
}

void KrBaseBuildingManager::notifyUpgradeStructureSucceeded(const Value& baseState, const Value& request) {
    // The price belongs to the level before the upgrade. A structure of level 3 pays what is
    // listed for 3; after `updateState` it would already say 4, the level to come. If the place is
    // unknown, no gold is taken, but the new state still counts.
    if (const auto* structure = state.getStructureState(request["position"].toUint()); structure && request.isObject())
        payGold(db.getGoldRequiredToUpgradeStructure(structure->type, structure->level));
    updateState(baseState);
}

void KrBaseBuildingManager::notifyAddToItemFactoryQueueSucceeded(const Value& baseState, const Value& request) {
    payGold(int64_t(getItemFactoryProductionPriceForPlayer(request["itemType"].toUint())) * request["amount"].toUint());
    const auto* factory = state.getStructureState(request["position"].toUint());
    // Must be found out before `updateState`, which empties the map that `factory` points into;
    // the pointer may not be used after it.
    const bool wasIdle = factory && factory->itemFactoryItemTypeInQueue == 0;
    updateState(baseState);
    if (wasIdle) screensM->touchDispatch->ignoreSecondTap(); // the button skips the wait from now on
}

void KrBaseBuildingManager::notifyRemoveFromItemFactoryQueueSucceeded(const Value& baseState, const Value& request) {
    // A negative price gives the gold back. The cast stands before the minus so that the product
    // with the unsigned amount stays signed: 3 items at 20 gold give -60. What was being made is
    // read from the old queue, as the new one may be empty.
    if (const auto* factory = state.getStructureState(request["position"].toUint()))
        payGold(-int64_t(getItemFactoryProductionPriceForPlayer(factory->itemFactoryItemTypeInQueue)) * request["amount"].toUint());
    updateState(baseState);
}

void KrBaseBuildingManager::notifyCollectResourcesSucceeded(const Value& baseState, const Ref<KrRewardData>& reward) {
    // Gold alone is added here, by paying a negative price: a reward of 500 raises the gold by
    // 500. A reward with items is left whole to `giveItems`. There has to be a reward, while
    // `giveItems` also accepts none.
    if (reward->gold > 0 && !reward->hasItems()) payGold(-reward->gold);
    giveItems(reward);
    updateState(baseState);
}

void KrBaseBuildingManager::notifySkipQueueWithTokensSucceeded(const Value& baseState, const Ref<KrRewardData>& reward, uint32_t tokens) {
    // The tokens are handed in and not worked out again, because the price may have fallen since
    // the request was sent.
    dataM->myProfile()->removeFromTokens(tokens);
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen");
    giveItems(reward);
    updateState(baseState);
}

// A positive price lowers the gold and a negative one raises it. The top bar is told at once, so
// that it doesn't go on showing the old sum.
void KrBaseBuildingManager::payGold(int64_t price) {
    dataM->myProfile()->gold -= int32_t(price);
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen");
}

void KrBaseBuildingManager::giveItems(const Ref<KrRewardData>& reward) {
    // Does nothing without a reward or for one without items, so answers can pass on whatever they
    // got.
    if (reward && reward->hasItems()) dataM->rewards->handleGotRewardData(reward, ShopTables::REGULAR_GACHA_MACHINE_ID, "BaseBuilding");
}

void KrBaseBuildingManager::notifyOptInSucceeded() { screensM->returnToLogin->forceBackToLoginScreen(); }
void KrBaseBuildingManager::notifyOptInFailed() { handleGenericError("<BR>ENABLING BASE FAILED"); }
void KrBaseBuildingManager::handleGenericError(std::string_view error) { screensM->screenConfirmation()->displayCustomMessage(error); }
