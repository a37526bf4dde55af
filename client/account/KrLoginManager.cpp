#include "client/account/KrLoginManager.h"

#include "client/account/InstallationData.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/FacebookManager.h"
#include "client/account/session/KrGoogleGamesManager.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/account/session/LoginServices.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/catalogue/CatalogueLoad.h"
#include "client/items/catalogue/ItemDBDumper.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Analytics.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"
#include "runtime/time/Timer.h"

namespace {
constexpr int32_t MOST_LOGINS_IN_A_ROW = 3;
constexpr int MAX_SECONDS_BETWEEN_NEAR_LOSSES = 120;
constexpr double SECONDS_UNTIL_RECONNECT = 2.0 / 30;
constexpr int32_t LEVEL_OF_PLAYERS_WITH_ACCOUNT = 3;

void log(const std::string& text) { OvLogger::log("KrLoginManager :: " + text); }
}

KrLoginManager::KrLoginManager() = default;
KrLoginManager::~KrLoginManager() = default;

void KrLoginManager::initialize() { generateSingletonClassesPointers("loginManager"); }

// Logging in and out.

void KrLoginManager::startLoginFlow() {
    log("startLoginFlow");
    setLoginState(STATE_LOGGING_IN);
    logIn();
}

void KrLoginManager::startSilentReLoginFlow() {
    log("startSilentReLoginFlow " + std::to_string(_disconnectCount));
    setLoginState(STATE_SILENT_LOGGING_IN);
    logIn();
}

/// On its first start, an installation asks the platform who the player is. Later there is a session, also where the installation's own
/// data were lost: a guest has no other way back to his game.
void KrLoginManager::logIn() {
    const bool isFirstEver =
        !dataM->loginData->welcomeScreenInitialized && dataM->installationData->isInstallSession() && dataM->loginData->userID == 0;
    if (isFirstEver) {
        doExternalLogin(LoginServices::GOOGLE_PLAY);
    } else {
        KrLoadingTimer::gi()->showLoading();
        dataM->loginData->sessionManager()->authenticate();
    }
    dataM->analytics->trackEvent(5, "LoginFlow", "Start", isFirstEver ? "google_first_install" : "authenticate");
}

void KrLoginManager::legacyTryToLogin(std::string_view userName, std::string_view password) {
    setLoginState(STATE_LOGGING_IN);
    KrLoadingTimer::gi()->showLoading();
    dataM->loginData->sessionManager()->tryToLogin(userName, password);
}

void KrLoginManager::endLoginFlow() {
    const std::string_view state = loginState();
    log("endLoginFlow " + std::string(state));
    KrLoadingTimer::gi()->hideLoading();
    _disconnectCount = 0;
    _disableAutoRetryLogin = false;
    consumeNextDisconnectDescriptionMessage(); // it was about the link before

    if (state == STATE_LOGGING_IN) endLoginAsFlow();
    if (isConnectedOrLoggingIn() || state == STATE_SETTINGS_UPDATE)
        gotPlayerData();
    else if (!dataM->hasPlayerProfile() && screensM->isScreenOpened(SCR_WELCOME_BACKGROUND) &&
             screensM->touchDispatch->getTargetScreens().empty())
        screensM->openRefreshed(SCR_WELCOME_NEW_EXISITNG); // the loading indicator has closed it
    if (state == STATE_LOGGING_IN) dataM->analytics->trackEvent(2, "LoginFlow", "End");
    setLoginState(STATE_CONNECTED);
    if (state == STATE_SWITCH_SERVER) return switchToServerFinish(); // the items are as before, so an update is still required
    if (std::exchange(settingsUpdateRequired, false)) screensM->screenTransitionsManager()->onSettingsUpdateComplete();
}

void KrLoginManager::gotPlayerData() {
    dataM->initializeOnlineMode();
    const bool isWelcoming = screensM->isScreenOpened(SCR_WELCOME_BACKGROUND);
    if (dataM->gameType != GameTypes::GAME_TYPE_TUTORIAL) {
        dataM->localStores->forgetGuestOfAccount();
        keepGuest(dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->playerName);
        KrNotificationsManager::gi()->refreshRetentionNotifications();
        if (isWelcoming) screensM->tell(SCR_WELCOME_BACKGROUND, "showWelcomeBack");
    } else if (dataM->myProfile()->level < LEVEL_OF_PLAYERS_WITH_ACCOUNT && dataM->myProfile()->tutorialLevel > 0) {
        screensM->tell(SCR_WELCOME_BACKGROUND, "playingAsGuest");
    } else if (isWelcoming) {
        screensM->openRefreshed(SCR_WELCOME_NEW_EXISITNG);
    }
    dataM->gameOfWhalesM->alertLogin();
}

void KrLoginManager::keepGuest(std::string_view name) {
    if (!dataM->isGeneratedUser()) return;
    if (dataM->getConnectedServices().empty())
        dataM->installationData->keepGuest(name);
    else
        dataM->installationData->forgetGuest(); // the answer that said so was lost
}

void KrLoginManager::generateLogout() {
    log("generateLogout");
    KrGoogleGamesManager::gi()->logOutLocal();
    FacebookManager::gi()->logout(false);
    if (dataM->hasPlayerProfile()) dataM->myProfile()->campaign->resetMissionSlotAndMode();
    const bool isGuest = dataM->isGeneratedUser() && dataM->getConnectedServices().empty();
    if (!isGuest) dataM->installationData->setLastLoginService(""); // a guest has no other way back to his game
    StoreUtils::clear(*dataM->loginData->krvSessionLocalStore, "KrLoginManager");
    remoteM->doDisco();
    dataM->loginData->sessionManager()->logout();
    dataM->loginData->sessionManager()->resetLoggedInIndicator();
    setLoginState(STATE_LOGGING_OUT);
}

/// Who logs in at the welcome screen goes where that leads, whoever the device still knows. In the game a login only adds to the account.
void KrLoginManager::forgetSessionAtWelcome() {
    if (!screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) return;
    disconnect();
    // The tutorial that one of them has open would keep back what only players after it have.
    dataM->setGameTypeAndPlayers(GameTypes::GAME_TYPE_NONE, GameTypes::GAME_SUB_TYPE_NONE, "forgetSessionAtWelcome");
    dataM->loginData->sessionManager()->forgetSession();
}

void KrLoginManager::leadToLogin() {
    dataM->loginData->logOutClicked = true;
    if (!dataM->loginData->isLoggedInElsewhere)
        dataM->localStores->savePasswordData(""); // at once, for the game may be closed before it is there
    screensM->screenConfirmation()->displayQuestionOrNotification("loggingOut");
}

// A lost link.

void KrLoginManager::doDisconnectFlow() {
    log("doDisconnectFlow");
    const std::string_view state = loginState();
    disconnect();
    screensM->screenBlack()->unBlockOpeningScreen();
    KrLoadingTimer::gi()->hideLoading();
    if (tutorialM->isTutorialActive()) {
        // Where every login fails, the next ones wait for the watchdog instead of following each other without a pause.
        if (state == STATE_LOGGING_IN && ++_disconnectCount > MOST_LOGINS_IN_A_ROW) return KrLoadingTimer::gi()->showLoading();
        return screensM->returnToLogin->forceBackToLoginScreenSub();
    }
    if (!mayLogInAgain()) return showLostConnection();
    if (state == STATE_LOGGING_IN)
        startLoginFlow();
    else
        startSilentReLoginFlow();
    ++_disconnectCount;
}

/// A battle can't go on with other data; a replay needs none. Where the disk is full, the game's own server answers nobody.
bool KrLoginManager::mayLogInAgain() const {
    const bool isFighting = screensM->screenNavigation->isBattleOpened() && !BattleTypeResolver::isReplay();
    return !_disableAutoRetryLogin && !isFighting && _disconnectCount < MOST_LOGINS_IN_A_ROW && KrvSessionManager::gi()->isAlive() &&
           Store::hasRoom();
}

void KrLoginManager::showLostConnection() { screensM->openRefreshed(SCR_LOST_CONNECTION); }

int KrLoginManager::countNearLosses() {
    const double now = Loop::current().now();
    const bool isNear = _lastLossTime > 0 && int((now - _lastLossTime) / 1000) < MAX_SECONDS_BETWEEN_NEAR_LOSSES;
    _lastLossTime = now;
    _nearLosses = isNear ? _nearLosses + 1 : 1;
    return _nearLosses;
}

void KrLoginManager::disableAutoRetryLogin() { _disableAutoRetryLogin = true; }

void KrLoginManager::disconnect() {
    log("disconnect");
    setLoginState(STATE_DISCONNECTED);
    remoteM->doDisco();
    dataM->loginData->sessionManager()->doDisconnect();
}

void KrLoginManager::reset() {
    log("reset");
    setLoginState(STATE_DISCONNECTED);
}

// Another server, or the data once more.

void KrLoginManager::updateSettings() {
    setLoginState(STATE_SETTINGS_UPDATE);
    KrLoadingTimer::gi()->showLoading();
    reconnectTo(dataM->loginData->sessionManager()->currentServerIsMultiplayer());
}

void KrLoginManager::switchToServer(bool multiplayer, Answer<> switched) {
    if (_switched) OvLogger::log("KrLoginManager::switchToServer warning: another call is allready in progress");
    _switched = std::move(switched);
    if (loginState() == STATE_SILENT_LOGGING_IN) return _switched(); // and whoever waits for the lost link goes on waiting
    if (!isConnected() || dataM->loginData->sessionManager()->currentServerIsMultiplayer() == multiplayer) return switchToServerFinish();
    setLoginState(STATE_SWITCH_SERVER);
    KrLoadingTimer::gi()->showLoading();

    const Ref<ItemDBDumper> dumper = remoteM->socketM->catalogueLoad->itemDBDumper;
    if (!dumper || dumper->isFinished()) return reconnectTo(multiplayer);
    OvLogger::log("KrLoginManager::Data Dumping is running, scheduling switchToServer");
    dumper->on(ItemDBDumper::FINISHED, this, &KrLoginManager::changeServerAfterDump);
}

/// The link may have been lost meanwhile, or the player gone elsewhere.
void KrLoginManager::changeServerAfterDump() {
    if (loginState() == STATE_SWITCH_SERVER) reconnectTo(!dataM->loginData->sessionManager()->currentServerIsMultiplayer());
}

void KrLoginManager::reconnectTo(bool multiplayer) {
    remoteM->socketM->silentDisconnect();
    after(SECONDS_UNTIL_RECONNECT, this, [this, multiplayer] { dataM->loginData->sessionManager()->switchToServer(multiplayer); });
}

void KrLoginManager::switchToServerFinish() {
    KrLoadingTimer::gi()->hideLoading();
    screensM->tellIfOpened(SCR_MAIN_MENU, "refreshStarterPackMechCounter");
    _switched();
}
