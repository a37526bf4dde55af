/*
 * Starts a session as a guest or online, answers questions about linked accounts, and switches the
 * language. Both starts choose the game type first, since that decides whose profile myProfile
 * finds, and create the player's data afterwards. The online start hands over to the guest start
 * while the player is still early in the tutorial. The account questions all come down to asking
 * the session manager about one service at a time.
 */
#include "client/game/GameModes.h"

#include "client/account/InstallationData.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/account/session/LoginServices.h"
#include "client/battle/BattleTexts.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenTick.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/text/Capitals.h"

namespace {
// Given only when no stored guest is found; a stored one is loaded instead.
constexpr int32_t GOLD_OF_NEW_GUEST = 4100;
constexpr int32_t SAVE_PROGRESS_FROM_LEVEL = 5;
}

// Modes.

void GameModes::initializeLocalMode() {
    constexpr uint32_t GUEST = KrDataManager::LOCAL_PLAYER_ID;
    // Has to come first: it makes the local player the current one, and myProfile below relies on
    // that to find the guest's profile.
    dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_TUTORIAL, 0, "initializeLocalMode");
    dataM->battleCreditsManager->activateMe();
    screensM->screenTick->startCurrentTimeTimer();
    // The profile must exist before the branches below, as the new guest's gold and credits are
    // written straight into it.
    dataM->createProfile(GUEST, dataM->loginData->userName, 1);
    // Comes before the question whether a store exists, which concerns the guest found here.
    dataM->localStores->findGuestOfPlayer();
    if (dataM->localStores->guestLocalStoreExists()) {
        dataM->localStores->loadLocalStoreGuestData();
    } else {
        const auto profile = dataM->myProfile();
        profile->gold = GOLD_OF_NEW_GUEST;
        profile->battleCredits = dataM->campaignSettings->battleCreditsMax;
        dataM->computerMechs->createPlayerInventoryLocally();
    }
    // Last, when the inventory has been either loaded or created.
    dataM->playerMechs->createPlayerData(GUEST);
}

// Expects the online player's profile to be there already, since its tutorial level is read
// without a test for null.
void GameModes::initializeOnlineMode() {
    constexpr uint32_t PLAYER = KrDataManager::ONLINE_PLAYER_ID;
    dataM->battleCreditsManager->activateMe();
    if (dataM->playersProfile[PLAYER]->tutorialLevel < KrTutorialManager::TUTORIAL_LEVEL_MISSION3) {
        initializeLocalMode();
    } else {
        screensM->screenTick->startCurrentTimeTimer(); // also for who hasn't won a battle yet
        // The link may have been lost just before a replay, which goes on without the server.
        const bool isReplayOpened = screensM->isScreenOpened(SCR_VS) || screensM->screenNavigation->isBattleOpened();
        // Both this and the kind are noted before the game type is set to default, which
        // overwrites them.
        const bool isReplay = dataM->gameType == KrDataManager::GAME_TYPE_REPLAY && isReplayOpened;
        const uint32_t replayKind = dataM->gameSubType;
        dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT, 0, "initializeOnlineMode");
        dataM->playerMechs->createPlayerData(PLAYER);
        dataM->mechBuildsM->parseDataIfPending();
        // Goes back to the replay only after the player's data was made under the default type.
        // Switching to a replay keeps the item catalogue, so the online one chosen just above
        // stays in use.
        if (isReplay) dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_REPLAY, replayKind, "initializeOnlineMode");
    }
    // Reached from both branches, so also after a fall back to the guest start.
    dataM->gameOfWhalesM->init(dataM->loginData->geoipCountryCode);
}

// Accounts.

std::vector<std::string> GameModes::getConnectedServices() const {
    // The result follows the order of ALL_SERVICES, not the order of linking.
    std::vector<std::string> services;
    for (const std::string_view service : LoginServices::ALL_SERVICES) {
        if (isConnectedToService(service)) services.emplace_back(service);
    }
    return services;
}

bool GameModes::isConnectedToService(std::string_view service) const {
    return dataM->loginData->sessionManager()->isExternalLoggedIn(service);
}

bool GameModes::isConnectedToMajorService() const {
    return std::ranges::any_of(LoginServices::MAJOR_SERVICES, [this](std::string_view service) { return isConnectedToService(service); });
}

bool GameModes::canDisconnectFromService(std::string_view service) const {
    // The account that the player comes in with can't be unlinked; Facebook counts as such only
    // when the game runs there.
    const bool isOwnAccount = service == LoginServices::TORVANE || (service == LoginServices::FACEBOOK && KrPlatformUtils::isFaceBook);
    // At least one link must remain: with a single connected service, 1 > 1 is false. The given
    // service itself isn't tested for being connected.
    return !isOwnAccount && getConnectedServices().size() > 1;
}

bool GameModes::isGeneratedUser() const { return dataM->installationData->lastLoginService() == LoginServices::GENERATED_USER; }

// True only if the reminder hasn't been seen, the level is 5 or more, and no major service is
// linked. The profile is read only when the first test passes.
bool GameModes::isNeedToSaveProgress() const {
    return !dataM->localStores->saveProgressSeen() && dataM->myProfile()->level >= SAVE_PROGRESS_FROM_LEVEL && !isConnectedToMajorService();
}

// Language.

void GameModes::setLanguageID(uint32_t id) {
    // Stands before the early return so that the flag is set even when the language already is the
    // current one, as at a start with the default id.
    capitalOfIHasDot = id == KrLanguageManager::LANGUAGE_TURKISH;
    if (id == languageID) return;
    languageID = id;
    // Runs only on a real change, with the new id already in place, and the choice is saved last.
    dataM->battleTexts->createInfoTextDB();
    dataM->battleTexts->createBattleInterfaceToolTipDB();
    dataM->localStores->saveLanguageData();
}
