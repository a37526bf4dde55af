/*
 * Leads the player between the areas of the game and, at logout, back to the login. Going to the
 * main menu is left to the open area's own handler where it has one, and is put off while the
 * black screen is active. Messages for screens that aren't open wait here until `screenOpened`
 * reports them. The way to the login runs under the black screen: disconnect, close the screens,
 * clear the session, then build the welcome background again.
 */
#include "client/managers/screens/ScreenNavigation.h"

#include "client/data/KrClanRankingListData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/data/KrPlayerRankingListData.h"
#include "client/managers/KrExternalAssetsManager.h"
#include "client/managers/KrLoginManager.h"
#include "client/managers/KrTutorialManager.h"
#include "client/managers/battle/KrBattleCreditsManager.h"
#include "client/managers/chat/KrChatData.h"
#include "client/managers/clanWars/KrClanWarsManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/mechBuilds/KrMechBuildsManager.h"
#include "client/managers/news/KrNewsHandler.h"
#include "client/managers/screens/KrScreensDirector.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/managers/shop/KrSpecialOffersManager.h"
#include "client/mobiles/tooltip/KrToolTip.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenConfirmation.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "runtime/display/Stage.h"

namespace {
/// Areas that have a way of their own to the main menu, or a reason why there is none. The first one that is open counts.
constexpr struct {
    // Each row fills either `backHandler` or `refusal`, never both. A refusal makes `goToMainMenu`
    // throw; otherwise the screen is told its handler.
    std::string_view screen;
    std::string_view backHandler;
    bool toMainMenu; // given to handlers that might lead elsewhere
    std::string_view refusal;
} WAYS_TO_MAIN_MENU[]{
    {SCR_MISSION_WORLD_MAP, "backClicked", false, ""},
    {SCR_HANGER_UPGRADE, "backClicked", true, ""},
    {SCR_WORKSHOP, "backClicked", false, ""},
    {SCR_MULTIPLAYER_LADDER, "backClickedSub", false, ""},
    {SCR_MULTIPLAYER_CHAT, "backClicked", true, ""},
    {SCR_RAID_MENU, "closeClickedSub", false, ""},
    {SCR_MISSION_BASE_MAP, "", false, "cannot return to menu from base map"},
    {SCR_BATTLE, "", false, "cannot return to menu from battle"},
    {SCR_NEWS, "backClicked", true, ""},
    {SCR_CLAN_MENU, "closeClickedSub", false, ""},
};

// If one of these is open, `refreshSecondaryBattleScreensCheck` sets both of its flags.
constexpr std::string_view SECONDARY_BATTLE_SCREENS[]{SCR_VS, SCR_BATTLE_OPTIONS, SCR_CONFIRMATION, SCR_BATTLE_RESULT, SCR_POPUP};

/// Screens that hold more than themselves, and how they are closed when the player is logged out.
constexpr std::pair<std::string_view, std::string_view> CLOSED_BY_THEMSELVES[]{
    {SCR_RAID_MENU, "removeMe"},         {SCR_GLOBAL_SHOP, "closeClicked"},
    {SCR_INSPECT_PLAYER, "backClicked"}, {SCR_CONTENT_PACK_LIBRARY, "removeMe"},
    {SCR_KIN_SHOP, "removeMe"},
};

// These are removed without a handler of their own being called. The global shop is also in the
// table above, so it hears `closeClicked` first and is removed here afterwards.
constexpr std::string_view REMOVED_AT_LOGOUT[]{
    SCR_SERVER_RESTART_COUNTDOWN,
    SCR_MECH_BUILDS,
    SCR_LAUNCH_NUKES,
    SCR_LOST_CONNECTION,
    SCR_ADMIN_TOOLS,
    SCR_ADMIN_ITEM_TIER_LIST,
    SCR_LADDER_SEASON_INFO,
    SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS,
    SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS,
    SCR_LADDER_SEASON_END_REWARD,
    SCR_CONFIRMATION,
    SCR_WELCOME_NEW_EXISITNG,
    SCR_POPUP,
    SCR_LEVEL_UP_NEW,
    SCR_WEB_VIEW,
    SCR_INVENTORY_EXPAND,
    SCR_BETA_OPT_IN,
    SCR_INVENTORY_FULL,
    SCR_GET_ITEMS_NO_SPACE,
    SCR_UNCLAIMED_BOXES,
    SCR_MAIN_MENU,
    SCR_LEGAL_AND_TERMS,
    SCR_PROFILE_ACCOUNTS,
    SCR_SUPPORT_TICKET,
    SCR_GLOBAL_SHOP,
    SCR_QUESTS,
    SCR_VIP_SUBSCRIPTION_STATUS,
    SCR_WELCOME_LOGIN_WARNING,
    SCR_DIFFICULTY_UNLOCKED,
    SCR_ONE_TIME_SPECIAL_OFFERS,
    SCR_ITEM_SPECIAL_OFFERS,
};

// Screens that aren't open are passed over, so callers may list whatever could be open.
void closeIfOpened(std::string_view screenName, std::string_view operation = "removeMe") {
    auto* screens = KrScreensManager::getInstance();
    if (screens->isScreenOpened(screenName)) screens->tell(screenName, operation);
}
}

// Between the areas.

void ScreenNavigation::goToMainMenu() {
    // While the black screen is active the wish is only noted; `blackScreenInactive` takes it up
    // again.
    if (screensM->screenBlack()->isActive()) {
        _returnToMainMenuWhenBlackScreenIsInactive = true;
        return;
    }
    // The order of the rows decides when several screens are open: with both the ladder and the
    // chat open, the ladder's row comes first and `backClickedSub` is sent.
    const auto way = std::ranges::find_if(WAYS_TO_MAIN_MENU, [this](const auto& way) { return screensM->isScreenOpened(way.screen); });
    if (way == std::end(WAYS_TO_MAIN_MENU)) return screensM->screenTransitionsManager()->mainMenu();
    // Thrown before any screen is told, so a refused call changes nothing on display.
    if (!way->refusal.empty()) throw std::logic_error("screensM goToMainMenu >> " + std::string(way->refusal));
    screensM->tell(way->screen, way->backHandler, way->toMainMenu);
}

void ScreenNavigation::blackScreenInactive() {
    // The flag is cleared before the call because `goToMainMenu` may set it again; clearing it
    // afterwards would lose that new wish.
    if (std::exchange(_returnToMainMenuWhenBlackScreenIsInactive, false)) goToMainMenu(); // and waits again if need be
}

void ScreenNavigation::exitMissionBaseMapIfOpened() { closeIfOpened(SCR_MISSION_BASE_MAP); }

void ScreenNavigation::addBattleScreens() {
    dataM->loadNextAdvertisement();
    constexpr std::string_view MAPS[]{SCR_RAID_MENU, SCR_MISSION_WORLD_MAP, SCR_MISSION_BASE_MAP, SCR_WELCOME_BACKGROUND};
    // Asked before the battle screens are added, so it tells where the player came from.
    const bool comesFromMap = std::ranges::any_of(MAPS, [this](std::string_view name) { return screensM->isScreenOpened(name); });
    const bool isReplay = dataM->gameType == GameTypes::GAME_TYPE_REPLAY;

    screensM->addScreen(SCR_BATTLE);
    screensM->addScreen(SCR_BATTLE_INTERFACE_TOP);
    if (!isReplay) screensM->addScreen(SCR_BATTLE_INTERFACE_BOTTOM);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshScreen");

    // The short start needs all three: no replay, a map or the welcome background open before, and
    // the hidden base map in use. Every other battle goes through the phases.
    if (!isReplay && comesFromMap && dataM->useHiddenBaseMap()) {
        screensM->tell(SCR_BATTLE, "startNewBattleSuccess", false); // without waiting for its opponent
    } else {
        screensM->tell(SCR_BATTLE, "activateNextBattlePhase", "initiate_startNewBattle");
        // A replay gets the phase call alone; other battles are also told that the versus screen
        // has started closing.
        if (!isReplay) screensM->tell(SCR_BATTLE, "screenVSStartedClosing");
    }
    if (!isReplay) screensM->stagePointer->setFocus(nullptr); // keys are the battle's
}

bool ScreenNavigation::isBattleOpened() const { return screensM->isScreenOpened(SCR_BATTLE); }

bool ScreenNavigation::isDailyLoginStreakBonus() const { return screensM->isScreenOpened(SCR_DAILY_LOGIN_STREAK_BONUS); }

void ScreenNavigation::refreshSecondaryBattleScreensCheck() {
    // Worked out afresh from the open screens, so it has to be called again after one of them
    // opens or closes.
    secondaryBattleScreensOpened =
        std::ranges::any_of(SECONDARY_BATTLE_SCREENS, [this](std::string_view name) { return screensM->isScreenOpened(name); });
    // Both flags are equal after this call; a difference made elsewhere is overwritten.
    secondaryBattleScreensOpenedIgnoringBattleBonus = secondaryBattleScreensOpened;
}

void ScreenNavigation::notifyClientDataReloaded() {
    auto names = screensM->getOpenedScreens();
    // Screens hear of the new data in ascending order of layer, and those of the same layer keep
    // the order in which they were listed.
    std::ranges::stable_sort(names, [this](const std::string& first, const std::string& second) {
        return screensM->sortCompareByLayer(screensM->getScreen(first).get(), screensM->getScreen(second).get()) < 0;
    });
    for (const std::string& name : names) screensM->tell(name, "notifyClientDataReloaded");
}

void ScreenNavigation::openWebView(std::string_view address) {
    // The screen has to be there before it can be told the address.
    screensM->addScreen(SCR_WEB_VIEW);
    screensM->tell(SCR_WEB_VIEW, "show", address);
}

void ScreenNavigation::displayMessageWhenScreenIsOpened(std::string_view screenName, std::string_view message) {
    // An open screen gets its message at once; for others it is stored under the screen's name.
    if (screensM->isScreenOpened(screenName))
        screensM->screenConfirmation()->displayCustomMessage(message);
    else
        _messagesByScreen.emplace(screenName, message);
}

void ScreenNavigation::screenOpened(const Value& data) {
    const std::string_view name = data["screen"].text();
    // Searches anew after each message, because erasing makes the iterator invalid. The entry is
    // erased only after its text has been handed over, and the loop ends when none is left for
    // this screen.
    for (auto message = _messagesByScreen.find(name); message != _messagesByScreen.end(); message = _messagesByScreen.find(name)) {
        screensM->screenConfirmation()->displayCustomMessage(message->second);
        _messagesByScreen.erase(message);
    }
}

// Back to the login.

void ScreenNavigation::forceBackToLoginScreen() {
    // The reset is handed to the black screen as a callback instead of being run here.
    screensM->screenBlack()->activateBlackScreen([this] { forceBackToLoginScreenSub(); });
}

void ScreenNavigation::forceBackToLoginScreenSub() {
    // Comes first because `closeArea` checks whether the welcome background is open, and opening
    // it earlier would lead into the wrong branch.
    resetClient();
    // Removed and added again, so that the login starts with a new background instead of the one
    // used before.
    screensM->removeScreen(SCR_WELCOME_BACKGROUND);
    screensM->addScreen(SCR_WELCOME_BACKGROUND);
    screensM->tell(SCR_WELCOME_BACKGROUND, "refreshScreen", true);
    screensM->tell(SCR_WELCOME_BACKGROUND, "resetWelcomeBack");
}

void ScreenNavigation::resetClient() {
    loginM->disconnect();
    // Screens close before `resetSession` clears the player's values, so handlers such as
    // `cleanBattle` still find them.
    resetScreens();
    externalAssetsM->resetExternalLibraryParams();
    resetSession();
    // A wish to see the main menu from before the logout must not survive: `blackScreenInactive`
    // would otherwise lead away from the login.
    _returnToMainMenuWhenBlackScreenIsInactive = false;
    if (dataM->battleCreditsManager) dataM->battleCreditsManager->clearBattleCreditsChangeCallbacks();
    if (const auto confirmation = screensM->screenConfirmation()) confirmation->resetUrgentMessage();
    screensM->screensDirector->dropAllTasks(); // nobody would end them, and buttons would stay dead
    loginM->reset();
    tutorialM->onlyClickableClip = nullptr;
}

void ScreenNavigation::resetScreens() {
    if (const auto hub = screensM->screenTransitionsManager()) {
        hub->removeCurrentScreen();
        hub->reset();
        hub->removeMe();
    }
    // Goes before the lists below, while the area's screens are still open. With the ladder open,
    // its season screens thus get `removeMe` instead of only being removed.
    closeArea();
    for (const auto& [name, operation] : CLOSED_BY_THEMSELVES) closeIfOpened(name, operation);
    for (const std::string_view name : REMOVED_AT_LOGOUT) screensM->removeScreen(name);
    if (screensM->isScreenOpened(SCR_WELCOME_LOGIN)) screensM->removeScreen(SCR_WELCOME_LOGIN); // a hidden one stays
    tooltip->hideToolTip();
    KrSpecialOffersManager::gi()->removeSpecialOffer();
}

/// The area that the player is in, with what lies over it.
void ScreenNavigation::closeArea() {
    // Only the first matching branch runs. The battle is checked before the base map because both
    // can be open, and this branch then closes the map as well.
    if (isBattleOpened()) {
        screensM->removeScreen(SCR_LADDER_STATUS);
        closeIfOpened(SCR_BATTLE_RESULT);
        screensM->tell(SCR_BATTLE, "cleanBattle", true);
        screensM->removeScreen(SCR_BATTLE_OPTIONS);
        if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) {
            closeIfOpened(SCR_MISSION_BASE_MAP);
            closeIfOpened(SCR_DISPLAY_REWARD);
        }
    } else if (screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) {
        // The background itself stays open here; `forceBackToLoginScreenSub` replaces it later.
        for (const auto name : {SCR_DAILY_LOGIN_STREAK_BONUS, SCR_DISPLAY_REWARD, SCR_CHANGE_NAME}) closeIfOpened(name);
    } else if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) {
        // Reached only without a battle; unlike the battle's branch, this one also removes the top
        // bar.
        closeIfOpened(SCR_MISSION_BASE_MAP);
        closeIfOpened(SCR_DISPLAY_REWARD);
        screensM->removeScreen(SCR_TOP_BAR);
    } else if (const auto offer = screensM->getBuyStarterPackScreenName(); !offer.empty()) {
        // The offer is told to close while it still exists, and is then removed. An empty name
        // means that no such screen was found.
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

/// What the game state forgets with the player. Everything else is kept.
void ScreenNavigation::resetSession() {
    dataM->userID = 0;
    dataM->avatarLink.clear();
    dataM->advertisingCampaignID = 0;
    dataM->premiumAccountTime = 0;
    dataM->register_termsOfUseChecked = false;
    dataM->tutorialSkipped = false;

    dataM->battle_gamePaused = false;
    // An empty object rather than an empty `Value`, so it can be read by key like a filled one.
    dataM->battle_syncData = Value::object();
    dataM->battle_goToChatAfterBattle = false;
    dataM->battle_inviteToClanAfterBattle = false;
    dataM->mission_battleEnded = false;
    dataM->userAutopilot = dataM->lastUserAutopilotInCampaign = false;
    // The current speed goes through its setter, while the campaign's remembered speed is a plain
    // field. Both return to normal, so the next player doesn't inherit them.
    dataM->setGeneralSpeedRatio(GameOptions::GENERAL_SPEED_RATIO_NORMAL);
    dataM->lastGeneralSpeedRatioInCampaign = GameOptions::GENERAL_SPEED_RATIO_NORMAL;

    dataM->mechEquipment_playerItemIDsUpgraded.clear();
    dataM->newItemsCreated.clear();
    dataM->onlinePlayersInspect_playerID = 0;
    dataM->replays_loaded = false;
    dataM->callingRankingListEnabled = true;
    dataM->rankingList_allTime = dataM->rankingList_weekly = dataM->rankingList_online = {};
    dataM->clansAroundMyLadderProgress = {};
    dataM->nextWeeklyReset.clear();

    dataM->missionWorldMap_lastBossDialogShown = -1;
    dataM->topBar_levelUpInProgress = false;
    dataM->mainMenuLastMechID = dataM->mainMenuLastMechDisplayPowerRating = -1;
    dataM->minedTokens_mainMenuAvailabilityChecks = 0;
    dataM->minedTokens_showIndicatorInShopTab = false;
    dataM->getTokens_displayAfterOnlineBattleCounter = dataM->getTokens_displayAfterSinglePlayerMissionCounter = 0;
    dataM->starterPack_displayAfterOnlineBattleCounter = dataM->starterPack_displayAfterSinglePlayerMissionCounter = 3;

    dataM->mechBuildsM->resetOnLogout();
    dataM->clanWarsM->didQuitAClanThisSession = false;
    dataM->battleCreditsManager->deactivateMe();
    dataM->newsHandler->resetNewsDisplayedThisSession();

    KrChatData& chat = *dataM->chatData;
    // A chat that wasn't initialized is left alone. Otherwise the flag is already false when
    // `initialize` runs, so the chat starts over.
    if (std::exchange(chat.initialized, false)) chat.initialize();
    // Set after `initialize`, so these values hold whatever it did: no ban, invitations enabled
    // and no old invitations or blocks from the previous player.
    chat.amIBannedFromChat = false;
    chat.battleInvitationsEnabled = true;
    chat.battleInvitations.clear();
    chat.blockedBattleInvitations.clear();
    chat.clanInvitations.clear();
}
