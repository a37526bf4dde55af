/*
 * Takes the client from any state back to the login. The connection is dropped first, then the
 * screens are closed, then the holders of player data are told, and the login manager is reset
 * last. Closing goes from the particular to the general: the transitions hub, the current area,
 * the screens with a closing operation of their own, and finally whatever is still open and not
 * listed as staying. The public methods differ in how much they add to `resetClient`.
 */
#include "client/screens/ReturnToLogin.h"

#include "client/account/KrLoginManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/utils/IsOneOf.h"

namespace {
/// Screens that hold more than themselves, and how they are closed when the player is logged out.
constexpr std::pair<std::string_view, std::string_view> CLOSED_BY_THEMSELVES[]{
    {SCR_RAID_MENU, "removeMe"},         {SCR_GLOBAL_SHOP, "closeClicked"},
    {SCR_INSPECT_PLAYER, "backClicked"}, {SCR_CONTENT_PACK_LIBRARY, "removeMe"},
    {SCR_KIN_SHOP, "removeMe"},          {SCR_CHANGE_NAME, "removeMe"},
    {SCR_DISPLAY_REWARD, "removeMe"},
};

/// Everything else is the player's, or began with the session.
constexpr std::array STAYING_AT_LOGOUT{
    SCREEN_TRANSITIONS_MANAGER, SCR_BLACK,         SCR_FPS_TRACKER,      SCR_DEBUGGER,          SCR_RECONNECTING,
    SCR_WELCOME_BACKGROUND,     SCR_WELCOME_LOGIN, SCR_WELCOME_LOGIN_AS, SCR_LANGUAGE_SELECTION};

// Does nothing for a screen that isn't open, so the same name may safely turn up in several
// closing steps.
void closeIfOpened(std::string_view screenName, std::string_view operation = "removeMe") {
    KrScreensManager::gi()->tellIfOpened(screenName, operation);
}
}

// The work runs as a callback of the black screen, which has to exist already: the result of
// `screenBlack()` is used without a test.
void ReturnToLogin::forceBackToLoginScreen() {
    screensM->screenBlack()->activateBlackScreen([this] { forceBackToLoginScreenSub(); });
}

// The welcome background is among the staying screens and may have survived `resetClient`, so it
// is removed before it is opened again. It is told to reset only once it is open.
void ReturnToLogin::forceBackToLoginScreenSub() {
    resetClient();
    screensM->removeScreen(SCR_WELCOME_BACKGROUND);
    screensM->removeScreen(SCR_WELCOME_LOGIN_AS); // which stood on it
    screensM->openRefreshed(SCR_WELCOME_BACKGROUND, true);
    screensM->tell(SCR_WELCOME_BACKGROUND, "resetWelcomeBack");
}

// Screens close before `tellOfLogout`, so their closing operations run before the holders are told
// to forget the player.
void ReturnToLogin::resetClient() {
    loginM->disconnect();
    resetScreens();
    externalAssetsM->resetExternalLibraryParams();
    HoldsPlayerData::tellOfLogout();
    if (const auto confirmation = screensM->screenConfirmation()) confirmation->resetUrgentMessage();
    screensM->screensDirector->dropAllTasks(); // nobody would end them, and buttons would stay dead
    loginM->reset();
}

void ReturnToLogin::resetScreens() {
    if (!screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) screensM->removeScreen(SCR_WELCOME_LOGIN_AS); // it stood over the game
    // The hub may not exist yet, for instance when the libraries haven't been loaded.
    if (const auto hub = screensM->screenTransitionsManager()) {
        hub->removeCurrentScreen();
        hub->reset();
        hub->removeMe();
    }
    closeArea();
    // These operations must come before the sweep below, which would otherwise remove the screens
    // without calling them.
    for (const auto& [name, operation] : CLOSED_BY_THEMSELVES) closeIfOpened(name, operation);
    for (const std::string& name : screensM->getOpenedScreens())
        if (!isOneOf(name, STAYING_AT_LOGOUT)) screensM->removeScreen(name);
    // The sweep spares this screen by its list, so an open one has to be removed here.
    if (screensM->isScreenOpened(SCR_WELCOME_LOGIN)) screensM->removeScreen(SCR_WELCOME_LOGIN); // a hidden one stays
    tooltip->hideToolTip();
}

/// The area that the player is in, with what lies over it.
void ReturnToLogin::closeArea() {
    // Only the first matching branch runs. Battle is asked first because the mission map can be
    // open at the same time, and that case needs both closed.
    if (screensM->screenNavigation->isBattleOpened()) {
        screensM->removeScreen(SCR_LADDER_STATUS);
        closeIfOpened(SCR_BATTLE_RESULT);
        // The battle is told of the interruption before it is told to clean up.
        screensM->tell(SCR_BATTLE, "interrupted");
        screensM->tell(SCR_BATTLE, "cleanBattle", true);
        screensM->removeScreen(SCR_BATTLE_OPTIONS);
        if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) {
            closeIfOpened(SCR_MISSION_BASE_MAP);
            closeIfOpened(SCR_DISPLAY_REWARD);
        }
    } else if (screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) {
        for (const auto name : {SCR_DAILY_LOGIN_STREAK_BONUS, SCR_DISPLAY_REWARD}) closeIfOpened(name);
    } else if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) {
        closeIfOpened(SCR_MISSION_BASE_MAP);
        closeIfOpened(SCR_DISPLAY_REWARD);
        screensM->removeScreen(SCR_TOP_BAR);
    } else if (const auto offer = screensM->getBuyStarterPackScreenName(); !offer.empty()) {
        // The offer gets its own closing call while it still exists, and is removed after that.
        screensM->tell(offer, "closeScreen");
        screensM->removeScreen(offer);
        screensM->removeScreen(SCR_TOP_BAR);
    } else if (screensM->isScreenOpened(SCR_MULTIPLAYER_LADDER)) {
        for (const auto name :
             {SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS, SCR_LADDER_SEASON_END_REWARD, SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS})
            closeIfOpened(name);
        screensM->removeScreen(SCR_MULTIPLAYER_LADDER);
    }
}
