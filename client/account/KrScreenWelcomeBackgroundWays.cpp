// The ways from the welcome background into the game.

#include "client/account/KrScreenWelcomeBackground.h"
#include "client/account/PlayerAccount.h"
#include "client/account/StartingLocation.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrNavigatePlayerToRecommendedMissionResolver.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/MissionRequests.h"
#include "client/quests/Achievements.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/Analytics.h"
#include "client/services/KrGuestABTestManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/offers/Offers.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/base/Turn.h"

namespace {
using RecommendedMission = KrNavigatePlayerToRecommendedMissionResolver;

/// A setting that makes no sense recommends nothing.
bool isMissionRecommended() {
    // The slot starts at -1 and is only overwritten when the lookup inside guarded gets through,
    // so a lookup that breaks off counts as no recommendation. Slot 0 is a real mission: 0 > -1
    // gives true.
    int32_t slot = -1;
    guarded([&] { slot = RecommendedMission::targetMissionSlot(); });
    return slot > -1;
}

/// The greeting or a gift has just closed, and the title picture would flash up between its shade and the dark.
void stayInShade() {
    // The shade is only ever made darker. A cover at 0.2 is lifted to 0.75, one that has already
    // reached 0.9 stays there. The callers activate the cover first and call this right after.
    constexpr double SHADE = 0.75;
    const auto cover = KrScreensManager::gi()->screenBlack();
    cover->setAlpha(std::max(cover->alpha(), SHADE));
}

// Finds the button by its name on the choice screen and does nothing when that screen isn't there
// or the member is no KrButton. playingAsGuest locks it for an unknown guest, proceedToGuestMode
// opens it again.
void allowNewPlayers(bool allow) {
    const auto choice = KrScreensManager::gi()->getScreen(SCR_WELCOME_NEW_EXISITNG);
    auto* button = choice ? dynamic_cast<KrButton*>(choice->getMember("btnNewPlayer")) : nullptr;
    if (button) allow ? button->enableMe() : button->disableMe();
}
}

void KrScreenWelcomeBackground::welcomeBackHandlerSub() {
    if (screensM->screenNavigation->isDailyLoginStreakBonus()) return; // a new day has begun in the shop; it leads on when it closes
    // Both branches end in moveToNextScreen. The external library only puts a loading screen in
    // between, and a running tutorial goes on without it.
    if (externalAssetsM->shouldLoadExternalLibrary() && !tutorialM->isTutorialActive()) {
        screensM->addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
        screensM->tell(SCR_LOAD_EXTERNAL_LIBRARY, "setCallback", whileOpen(&KrScreenWelcomeBackground::moveToNextScreen));
    } else {
        moveToNextScreen();
    }
}

// Comes round more than once: after the greeting, after a claimed gift and after a mission that
// couldn't be had. It keeps no list of what has been shown but asks for the starting location anew
// each time.
void KrScreenWelcomeBackground::moveToNextScreen() {
    if (!externalAssetsM->generalLibraryExtensionLoaded()) {
        // Without the library's second part the step leaves itself here and returns before the
        // location is read, so the location is fresh when the step runs again. There is room for
        // one step only, and playingAsGuest uses the same field.
        _goOnWithExtension = &KrScreenWelcomeBackground::moveToNextScreen;
        return;
    }
    const std::string_view location = getPlayerStartingLocation(KrDataManager::ONLINE_PLAYER_ID);
    // Has to come before goTo, which may put up a "pleaseWait" of its own for the running mission.
    screensM->removeScreen(SCR_CONFIRMATION);
    // A recommended mission takes the place of all locations but two. With slot 2 recommended,
    // LOCATION_NEWS leads to the world map, while LOCATION_BASE_MAP still leads back to the
    // running mission.
    if (!isMissionRecommended() || location == LOCATION_FREE_PACKAGES || location == LOCATION_BASE_MAP) return goTo(location);
    // The claim screen is passed over on this way, so the reward is reset here instead of in goTo.
    if (location == LOCATION_VIP_SUBSCRIPTION) dataM->vipAccountData->resetReward();
    underCover(&KrScreenWelcomeBackground::proceedToWorldMapRecomendedMission);
}

// Gifts open over this screen, which stays. The other ways close it in their last step. A location
// that isn't named here ends at the main menu.
void KrScreenWelcomeBackground::goTo(std::string_view location) {
    if (location == LOCATION_DAILY_LOGIN_STREAK) {
        screensM->openRefreshed(SCR_DAILY_LOGIN_STREAK_BONUS);
    } else if (location == LOCATION_VIP_SUBSCRIPTION) {
        screensM->addScreen(SCR_VIP_SUBSCRIPTION_STATUS);
        // The claim screen gets the way back to moveToNextScreen, which then looks for the next
        // location. The reward is reset only after the claim screen has been told to show it.
        screensM->tell(SCR_VIP_SUBSCRIPTION_STATUS, "showClaim", Handler<>(this, whileOpen(&KrScreenWelcomeBackground::moveToNextScreen)));
        dataM->vipAccountData->resetReward();
    } else if (location == LOCATION_FREE_PACKAGES) {
        // No way back is handed over here. welcomeBackHandlerSub is public so that the login can
        // go on once the gift has been taken.
        dataM->offers->popupFreePackages();
    } else if (location == LOCATION_BASE_MAP) {
        goToRunningMission();
    } else if (location == LOCATION_STARTER_PACK) {
        underCover(&KrScreenWelcomeBackground::proceedToStarterPack);
    } else if (location == LOCATION_NEWS) {
        // The news are opened by proceedToOnlineTutorial, whatever its name says.
        underCover(&KrScreenWelcomeBackground::proceedToOnlineTutorial);
    } else {
        underCover(&KrScreenWelcomeBackground::proceedToMainMenu);
    }
}

void KrScreenWelcomeBackground::underCover(void (KrScreenWelcomeBackground::*proceed)()) {
    screensM->screenBlack()->activateBlackScreen(whileOpen(proceed));
    stayInShade();
}

/// A logout or a lost link may have led back to the login meanwhile: the way on isn't this screen's any more.
Answer<> KrScreenWelcomeBackground::whileOpen(void (KrScreenWelcomeBackground::*proceed)()) {
    // The check is made when the answer is called, not when it is created. If this screen has left
    // the display by then, the step is dropped silently.
    return [self = Ref(this), proceed] {
        if (self->isOnDisplay()) (self.get()->*proceed)();
    };
}

void KrScreenWelcomeBackground::proceedToMainMenu() {
    removeMe();
    screensM->screenTransitionsManager()->mainMenu(true);
}

void KrScreenWelcomeBackground::proceedToStarterPack() {
    // Noted before the offer opens, because this screen closes right afterwards and can't be the
    // one to return to.
    dataM->screenNotes->starterPack_goBackToScreen = "mainMenu";
    screensM->screenTransitionsManager()->openBuyStarterPackSub("Welcome");
    removeMe();
}

void KrScreenWelcomeBackground::proceedToWorldMapRecomendedMission() {
    removeMe();
    // The target is asked for again here, since a step under cover takes no arguments and
    // moveToNextScreen can't pass it on.
    screensM->screenTransitionsManager()->singlePlayerClicked(
        true, RecommendedMission::targetMissionStoryID(), RecommendedMission::targetMissionSlot(), RecommendedMission::targetMissionMode());
}

/// A reward may have come, or the link may have gone, while the cover was closing. Then something else is next.
void KrScreenWelcomeBackground::proceedToOnlineTutorial() {
    const std::string_view location = getPlayerStartingLocation(KrDataManager::ONLINE_PLAYER_ID);
    // goTo may need another cover or a claim, and their answers count only while this screen is on
    // display. That is why removeMe waits until the news are really open.
    if (location != LOCATION_NEWS) return goTo(location);
    screensM->screenTransitionsManager()->communityNewsClicked(true);
    remoteM->battle->enterSinglePlayerLobby();
    removeMe();
}

// The mission that was running when the player left.

void KrScreenWelcomeBackground::goToRunningMission() {
    // Set before the request goes out, because getOnlineMissionDataFailed ignores a failure that
    // nobody is waiting for.
    _isWaitingForMissionData = true;
    remoteM->socketM->missions->mission_getData();
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

void KrScreenWelcomeBackground::gotOnlineMissionData() {
    // From here on a late failure changes nothing. A newly created mission comes this way too,
    // without anyone having waited for it.
    _isWaitingForMissionData = false;
    screensM->removeScreen(SCR_CONFIRMATION);
    const auto proceed = whileOpen(&KrScreenWelcomeBackground::proceedToOnlineMissionBaseMap);
    if (dataM->gameOptions->useHiddenBaseMap())
        screensM->screenBlack()->activateBlackScreen({}, true, proceed);
    else
        screensM->screenBlack()->activateBlackScreen(proceed);
    stayInShade();
}

/// The server knows of no such mission: the player goes on to what comes next.
void KrScreenWelcomeBackground::getOnlineMissionDataFailed() {
    // Reads and clears the flag in one go, so a failure counts once. A second one, or one after
    // the data has come, returns here.
    if (!std::exchange(_isWaitingForMissionData, false)) return;
    // Cleared before moving on, as moveToNextScreen asks for the starting location again and
    // shouldn't be led back to a mission the server doesn't know.
    dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->campaign->clearMissionData();
    moveToNextScreen();
}

void KrScreenWelcomeBackground::proceedToOnlineMissionBaseMap() {
    // The base map must be open before it can be asked about the player and the mission. With a
    // visible base map neither question is put.
    openBaseMap(false);
    const auto isSo = [this](std::string_view question) { return screensM->ask<bool>(SCR_MISSION_BASE_MAP, question); };
    if (dataM->gameOptions->useHiddenBaseMap() && (isSo("doesPlayerNeedToRevive") || isSo("isMissionComplete")))
        screensM->screenBlack()->unBlockOpeningScreen(); // no battle will do it
    removeMe();
}

// With a hidden base map the battle screens take the place of the top bar, so isGuest makes no
// difference there. The mechs per player are set before those screens are added.
void KrScreenWelcomeBackground::openBaseMap(bool isGuest) {
    screensM->openRefreshed(SCR_MISSION_BASE_MAP, false);
    if (dataM->gameOptions->useHiddenBaseMap()) {
        dataM->battleState->zelmoraPerPlayer = dataM->computerBattles->getCurrentMissionMechsPerPlayer();
        screensM->screenNavigation->addBattleScreens();
    } else {
        screensM->openRefreshed(SCR_TOP_BAR, isGuest);
    }
}

// Guests.

/// The first missions need its pictures, too.
void KrScreenWelcomeBackground::playingAsGuest() {
    if (!externalAssetsM->generalLibraryExtensionLoaded()) {
        // Waits in the same way as moveToNextScreen, but with a progress message. As long as no
        // progress has been reported the field is -1, which is shown as 0.
        _goOnWithExtension = &KrScreenWelcomeBackground::playingAsGuest;
        return screensM->screenConfirmation()->displayQuestionOrNotification("loadingGeneralLibraryExtension",
                                                                             std::max(_generalLibraryExtensionLastProgress, 0));
    }
    screensM->removeScreen(SCR_CONFIRMATION);
    KrGuestABTestManager::fetchData();
    dataM->initializeLocalMode();
    const bool isKnownGuest = dataM->localStores->guestLocalStoreExists();
    // For a new guest the button stays locked while the opening sequence plays. It is released
    // when the sequence ends and proceedToGuestMode runs a second time, or at once if there is no
    // sequence.
    if (!isKnownGuest) allowNewPlayers(false);
    proceedToGuestMode();
    if (isKnownGuest) KrNotificationsManager::gi(); // it begins to work when it is first asked for
}

/// Once more when the opening sequence has ended, although this screen has closed then.
void KrScreenWelcomeBackground::proceedToGuestMode() {
    dataM->achievements->achievementsSortedDB.clear();
    const std::string_view location = getPlayerStartingLocation(KrDataManager::LOCAL_PLAYER_ID);
    if (location == LOCATION_OPENING_SEQUENCE) {
        startOpeningSequence();
    } else {
        if (location == LOCATION_WORKSHOP)
            goToGuestWorkshop();
        else if (location == LOCATION_BASE_MAP)
            openBaseMap(true);
        else
            proceedToMainMenu();
        allowNewPlayers(true);
    }
    removeMe();
}

void KrScreenWelcomeBackground::startOpeningSequence() {
    dataM->analytics->trackEvent(3, "Tutorial", "Begin");
    screensM->addScreen(SCR_CAMPAIGN_OPENING_SEQUENCE);
    // Bound directly and not through whileOpen: proceedToGuestMode closes this screen as soon as
    // the sequence has started, and whileOpen would then drop the answer that brings the guest
    // into the game.
    screensM->tell(SCR_CAMPAIGN_OPENING_SEQUENCE, "startAnimation", Answer<>(this, &KrScreenWelcomeBackground::proceedToGuestMode));
    dataM->playersProfile[KrDataManager::LOCAL_PLAYER_ID]->account->watchedOpeningSequenceThisSession = true;
}

/// With the first three parts to unpack, as long as there is nothing to fight with.
void KrScreenWelcomeBackground::goToGuestWorkshop() {
    screensM->screenTransitionsManager()->hangerMechClicked(true);
    const KrPlayerData& guest = *dataM->playersData[KrDataManager::LOCAL_PLAYER_ID];
    const bool hasFought = dataM->playersProfile[KrDataManager::LOCAL_PLAYER_ID]->battles->winsVSComputer > 0;
    // One win against the computer or a torso on the selected mech is enough to leave the workshop
    // as it is. Only with 0 wins and torso 0 do the cards open over it.
    if (hasFought || guest.mechStructures[guest.selectedMechID]->torso != 0) return;
    const std::vector<int32_t> itemIDs{KrCampaignMechsHelper::getTutorial_hanger1_torso(), KrCampaignMechsHelper::getTutorial_hanger1_leg(),
                                       KrCampaignMechsHelper::getTutorial_hanger1_sideWeapon()};
    screensM->openRefreshed(SCR_ITEM_CARDS, itemIDs, std::vector<uint32_t>{0, 1, 2}, KrShopManager::CUSTOM_ITEMS_BOX_ID, true);
}
