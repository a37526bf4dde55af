/*
 * Decides when a player's starter packs may be shown, runs the clock of the main one, and leads
 * bought mechs and free boxes to the player. The packs live in the profile; isStarterPackActive is
 * the gate that the clock and the automatic opening pass before they touch the main one. Unpacking
 * a mech is a round trip: the request sets unpackingMechManually, and finishUnpackingMechManually
 * or unpackingMechRefused clears it. A free box waits on the bus while a reward is on screen.
 */
#include "client/shop/offers/Offers.h"

#include "client/account/KrLoginManager.h"
#include "client/campaign/KrForceBuyPremiumBoxTutorialManager.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/mech/KrMechStructure.h"
#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/InventoryRequests.h"

namespace {
bool isOffered(const Ref<KrStarterPackData>& pack) {
    return pack && pack->packID != 0 && pack->starterPackStatus == KrStarterPackData::STATUS_OFFERED;
}
}

void Offers::forgetPlayer() {
    unpackingMechManually = false;
    // The token is emptied as it is read, so the subscription is removed once and the next player
    // can wait anew.
    if (const auto token = std::exchange(_waitForDisplayRewardToCloseToken, {})) KrPubSub::remove(*token);
}

void Offers::newPlayerData() {
    unpackingMechManually = false;
    KrSpecialOffersManager::gi()->refreshSpecialOffersBoostIDs();
}

// Starter packs.

namespace {
// The argument goes unused: the method reads the profile and the token packages, so both must be
// filled before this step.
const InitialDataArea STARTER_PACK(InitialDataStep::Features,
                                   [](const Value&) { KrDataManager::gi()->offers->updateProfileStarterPackData(); });
}

bool Offers::isStarterPackActive() const {
    // hasPlayerProfile is asked here because myProfile() is dereferenced right below.
    if (FeatureFlags::BLOCK_SPECIAL_OFFERS || !loginM->isConnected() || tutorialM->isTutorialActive() || !dataM->hasPlayerProfile())
        return false;
    const auto pack = dataM->myProfile()->starterPacks->starterPackData;
    return isOffered(pack) && KrBuyStarterPackScreenChooser::isStarterPackLegit();
}

bool Offers::mayStarterPackOpen() const {
    // The second half may dereference the pack, since isStarterPackActive has found it present.
    return isStarterPackActive() && dataM->myProfile()->starterPacks->starterPackData->canBeBought(dataM->currentTime());
}

bool Offers::isPostMythicalStarterPackActive() const {
    return loginM->isConnected() && !tutorialM->isTutorialActive() && dataM->hasPlayerProfile() &&
           isOffered(dataM->myProfile()->starterPacks->postMythicalStarterPackData);
}

void Offers::updateStarterPackActive() {
    if (!isStarterPackActive()) return;
    KrStarterPackData& pack = *dataM->myProfile()->starterPacks->starterPackData;
    // The date is set here as well as sent to the server, so the end below is counted from now and
    // the next call doesn't start the clock again.
    if (pack.starterPackStartDate == 0) {
        remoteM->socketM->shop->lobby_setStarterPackStartDate();
        pack.starterPackStartDate = dataM->currentTime();
    }
    // An offer begun at 1000 that lasts 3600 seconds is over at exactly 4600. The new status makes
    // isStarterPackActive false, so later calls don't send the time-out again.
    if (pack.starterPackEndDate() <= dataM->currentTime()) {
        remoteM->socketM->shop->lobby_setStarterPackTimeOut();
        pack.starterPackStatus = KrStarterPackData::STATUS_TIMED_OUT;
    }
}

// The constructor of a pack leaves its price alone, so price, bonus tokens and package id are
// copied from the token package here. A pack that already has a tokenPackageID stays as it is, and
// one without a matching package is only logged.
void Offers::updateProfileStarterPackData() {
    const auto pack = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->starterPacks->starterPackData;
    if (pack->packID == 0 || pack->tokenPackageID != 0) return;
    const auto package = dataM->shopTables->getTokenPackageByStarterPackID(pack->packID);
    if (!package)
        return OvLogger::log("KrDataManager :: updateProfileStarterPackData ERROR could not find starterPackID " +
                             std::to_string(pack->packID) + " in allTokenPackages");
    pack->tokenPackageID = package->packageID;
    pack->bonusTokens = package->tokens;
    pack->price = package->price;
}

bool Offers::tryToShowStarterPackAfterMissions() {
    return tryToShowStarterPackAfter(dataM->screenNotes->starterPack_displayAfterSinglePlayerMissionCounter, "SinglePlayer");
}

bool Offers::tryToShowStarterPackAfterOnlineBattles() {
    return tryToShowStarterPackAfter(dataM->screenNotes->starterPack_displayAfterOnlineBattleCounter, "MultiPlayer");
}

bool Offers::tryToShowStarterPackAfter(int32_t battles, std::string_view source) {
    constexpr int32_t BATTLES_BETWEEN = 3;
    // Counts below 3 are refused. mayStarterPackOpen must come before isPlayerBusy, which reads
    // the profile unchecked.
    if (battles < BATTLES_BETWEEN || !mayStarterPackOpen() || isPlayerBusy()) return false;
    screensM->screenTransitionsManager()->openBuyStarterPack(source);
    return true;
}

bool Offers::isPlayerBusy() const {
    return screensM->screensDirector->hasTasks() || dataM->myProfile()->hasPandingLevelUp() ||
           dataM->singlePlayerM->premiumBoxTutorialManager->isLeading() || screensM->screenNavigation->isDialogOpened();
}

// Mechs.

bool Offers::tryToUnpackMechAutomatically() {
    if (dataM->myProfile()->starterPacks->pendingStarterPackMech <= 0) return false;
    const auto& mechs = dataM->myPlayerData()->mechStructures;
    // Slots are tried from 1 to 3. When all are filled, nothing is sent and the mech stays
    // pending.
    for (const uint32_t mechID : {1, 2, 3}) {
        if (!mechs[mechID]->isEmpty()) continue;
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
        unpackingMechManually = true;
        // The slot is remembered because finishUnpackingMechManually looks it up again once the
        // server has answered.
        unpackingMechManually_mechID = mechID;
        dataM->playerLevels->makeSurePlayerCanEquipThisMech(mechID);
        remoteM->socketM->inventory->lobby_redeemStarterPackMech(mechID);
        return true;
    }
    return false;
}

void Offers::finishUnpackingMechManually() {
    using Task = KrScreensDirectorTask;
    unpackingMechManually = false;
    screensM->removeScreen(SCR_CONFIRMATION);
    const bool isInBattle = screensM->screenNavigation->isBattleOpened();
    // During a battle the player is left alone; on its result screen or the mission map, a note
    // replaces the trip to the workshop.
    if (isInBattle && !screensM->isScreenOpened(SCR_BATTLE_RESULT)) return;
    if (isInBattle || screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) // it waits in the workshop
        return screensM->screenConfirmation()->displayQuestionOrNotification("starterPackBought");
    KrScreensDirector& director = *screensM->screensDirector;
    // Tasks are queued in the order of the walk: main menu, workshop, then the slot. Slot 1 gets
    // no switch; slot 3 queues one with mechID 3.
    if (!screensM->isScreenOpened(SCR_MAIN_MENU)) director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addLocationTask(Task::LOCATION_WORKSHOP);
    const uint32_t mechID = screensM->screenTransitionsManager()->newSlotOf(unpackingMechManually_mechID); // they may turn on the way there
    if (mechID > 1) director.addUserActionTask(Task::USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X, Value::object({{"mechID", mechID}}));
}

// Boxes.

bool Offers::gotPopupFreePackages() const { return KrNotificationsManager::gi()->isPromised(); }

void Offers::popupFreePackages() {
    if (!gotPopupFreePackages()) return;
    if (screensM->isScreenOpened(SCR_DISPLAY_REWARD)) {
        // One subscription is enough, however often this is called while the reward is open.
        if (!_waitForDisplayRewardToCloseToken)
            _waitForDisplayRewardToCloseToken = KrPubSub::sub(MESSAGE_SCREEN_CLOSED, this, &Offers::screenClosed);
        return;
    }
    const auto notification = KrNotificationsManager::gi()->getRedeemableNotification();
    if (!notification) return;
    const auto box = make<KrDisplayRewardData>();
    box->type = KrDisplayRewardData::REWARD_TYPE_FREE_BOX;
    box->boostID = uint32_t(notification->boostID);
    box->id = uint32_t(notification->id);
    box->title = notification->popupText;
    dataM->rewards->displayRewards({box}, "FreePackages", true);
}

// Runs for closed screens of other names too, and ignores those. The token is cleared before the
// retry, because popupFreePackages subscribes again only when it holds none.
void Offers::screenClosed(const Value& message) {
    if (message["screen"].text() != SCR_DISPLAY_REWARD) return;
    KrPubSub::remove(*std::exchange(_waitForDisplayRewardToCloseToken, std::nullopt));
    popupFreePackages();
}
