/*
 * Leads the player between the main menu, the maps and battles by opening, closing and calling
 * screens by name through `screensM`. What can't happen at once is remembered: a return to the
 * main menu waits for the black screen to go, a battle for the cover to close, a message for its
 * screen to be made. `initialize` has to run first, since the two bus messages it subscribes to
 * carry out the waiting return and deliver the waiting messages. Roads into battle end in
 * `addBattleScreens`, which picks the way the battle starts from the game type and the maps that
 * are open.
 */
#include "client/screens/ScreenNavigation.h"

#include "client/account/KrLoginManager.h"
#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenTable.h"
#include "client/services/Adverts.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/KrShopManager.h"
#include "client/utils/IsOneOf.h"
#include "runtime/base/Turn.h"
#include "runtime/device/WebView.h"
#include "runtime/display/Stage.h"

namespace {
/// Areas that have a way of their own to the main menu, or a reason why there is none. The first one that is open counts.
constexpr struct {
    std::string_view screen;
    std::string_view backHandler;
    bool toMainMenu; // given to handlers that might lead elsewhere
    // When this isn't empty, `goToMainMenu` throws it as an error and never calls the handler,
    // which is why such rows leave `backHandler` empty.
    std::string_view refusal;
} WAYS_TO_MAIN_MENU[]{
    {SCR_MISSION_WORLD_MAP, "leave", false, ""},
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

// While one of these is open, `refreshSecondaryBattleScreensCheck` sets both public flags.
constexpr std::string_view SECONDARY_BATTLE_SCREENS[]{SCR_VS, SCR_BATTLE_OPTIONS, SCR_CONFIRMATION, SCR_BATTLE_RESULT, SCR_POPUP};

}

// The first message retries a postponed return to the menu, the second comes from
// `ScreenRegistry::createScreen` and releases stored messages.
void ScreenNavigation::initialize() {
    KrPubSub::sub(MESSAGE_BLACK_SCREEN_INACTIVE, this, &ScreenNavigation::blackScreenInactive);
    KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &ScreenNavigation::screenOpened);
}

// Nothing that waits may reach the next player: a pending return is dropped, a callback from
// `leaveForBattle` finds its flag down and gives up, and undelivered messages are lost.
void ScreenNavigation::forgetPlayer() {
    _returnToMainMenuWhenBlackScreenIsInactive = _isBattleComing = false;
    _messagesByScreen.clear();
}

/// The server has ended the battle with the last link.
void ScreenNavigation::newPlayerData() { _isBattleComing = false; }

// Under an active black screen only the wish is noted, and `blackScreenInactive` calls this again
// later. Otherwise the first open area in the table decides, and with none open the transitions
// manager leads to the menu.
void ScreenNavigation::goToMainMenu() {
    if (screensM->screenBlack()->isActive()) {
        _returnToMainMenuWhenBlackScreenIsInactive = true;
        return;
    }
    // The order of the rows matters. If SCR_HANGER_UPGRADE and SCR_BATTLE are both open, the
    // upgrade's row comes first, so its `backClicked` is called with true and the battle's refusal
    // is never reached.
    const auto way = std::ranges::find_if(WAYS_TO_MAIN_MENU, [this](const auto& way) { return screensM->isScreenOpened(way.screen); });
    if (way == std::end(WAYS_TO_MAIN_MENU)) return screensM->screenTransitionsManager()->mainMenu();
    if (!way->refusal.empty()) throw std::logic_error("screensM goToMainMenu >> " + std::string(way->refusal));
    screensM->tell(way->screen, way->backHandler, way->toMainMenu);
}

void ScreenNavigation::blackScreenInactive() {
    // The flag is cleared before the call, because `goToMainMenu` may set it again, and clearing
    // it afterwards would lose that second wait.
    if (std::exchange(_returnToMainMenuWhenBlackScreenIsInactive, false)) goToMainMenu(); // and waits again if need be
}

void ScreenNavigation::exitMissionBaseMapIfOpened() { screensM->tellIfOpened(SCR_MISSION_BASE_MAP, "removeMe"); }

// The base map is opened even for a mission that hides it. `addBattleScreens` then finds it among
// its maps and, unless the game type is PVP, starts the battle at once.
void ScreenNavigation::enterMission() {
    screensM->openRefreshed(SCR_MISSION_BASE_MAP, false);
    if (!dataM->gameOptions->useHiddenBaseMap()) return;
    // Has to be set before `addBattleScreens`, which already starts the battle.
    dataM->battleState->zelmoraPerPlayer = dataM->computerBattles->getCurrentMissionMechsPerPlayer();
    addBattleScreens();
}

// Expects `dataM->gameType` to be set, since it decides on the lower interface, the start and the
// keyboard focus. SCR_BATTLE is added first because the calls below would be silently dropped if
// the screen didn't exist.
void ScreenNavigation::addBattleScreens() {
    dataM->adverts->loadNextAdvertisement();
    constexpr std::string_view MAPS[]{SCR_RAID_MENU, SCR_MISSION_WORLD_MAP, SCR_MISSION_BASE_MAP, SCR_WELCOME_BACKGROUND};
    // An open map doesn't count in PVP: with SCR_RAID_MENU open, a PVP battle still gets false
    // here and takes the phased start below.
    const bool comesFromMap = dataM->gameType != GameTypes::GAME_TYPE_PVP &&
                              std::ranges::any_of(MAPS, [this](std::string_view name) { return screensM->isScreenOpened(name); });
    const bool isReplay = dataM->gameType == GameTypes::GAME_TYPE_REPLAY;

    screensM->addScreen(SCR_BATTLE);
    screensM->addScreen(SCR_BATTLE_INTERFACE_TOP);
    if (!isReplay) screensM->addScreen(SCR_BATTLE_INTERFACE_BOTTOM);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshScreen");

    // The direct start needs all three conditions. A replay, a PVP battle or one without a hidden
    // base map goes through `activateNextBattlePhase`, and all but the replay are also told that
    // the versus screen is closing.
    if (!isReplay && comesFromMap && dataM->gameOptions->useHiddenBaseMap()) {
        screensM->tell(SCR_BATTLE, "startNewBattleSuccess", false); // without waiting for its opponent
    } else {
        screensM->tell(SCR_BATTLE, "activateNextBattlePhase", "initiate_startNewBattle");
        if (!isReplay) screensM->tell(SCR_BATTLE, "screenVSStartedClosing");
    }
    if (!isReplay) screensM->screenLayers->stagePointer->setFocus(nullptr); // keys are the battle's
}

// Raises the flag behind `isBattleComing`, then runs the change of screens either at once or when
// the black screen calls back. Until then the battle can still be called off.
void ScreenNavigation::leaveForBattle() {
    _isBattleComing = true;
    // The callback may run much later, so it holds a reference to the screens manager and reaches
    // this object through it.
    const auto leave = [screens = Ref<KrScreensManager>(screensM.get())] {
        // Reading and lowering the flag in one step also ends `isBattleComing`. If `newPlayerData`
        // or `forgetPlayer` has lowered it during the wait, no screen is touched.
        const bool isStillOn = std::exchange(screens->screenNavigation->_isBattleComing, false);
        if (!isStillOn || !KrLoginManager::gi()->isConnected()) return; // the link is lost, and the battle with it
        for (const std::string_view look : {SCR_INSPECT_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT, SCR_CAMPAIGN_CHAT})
            screens->tellIfOpened(look, "backClicked"); // it would lie over the battle
        // Prizes go before the battle screens are added, so none of them is left lying over the
        // first turns.
        screens->screenNavigation->closePrizes();
        screens->screenNavigation->addBattleScreens();
        screens->screenTransitionsManager()->removeCurrentScreen();
        screens->screenTransitionsManager()->removeMe();
        screens->removeScreen(SCR_CONFIRMATION);
        if (screens->isScreenOpened(SCR_GLOBAL_SHOP)) KrShopManager::gi()->close(); // it was opened while an opponent was sought
    };
    // A visible versus screen already covers the change, so no black screen is needed. One that
    // exists but is hidden doesn't count.
    const auto versus = screensM->getScreen(SCR_VS);
    versus && versus->isVisible() ? leave() : screensM->screenBlack()->activateBlackScreen(leave);
}

/// The player has them already. Somebody who opens boxes while an opponent is sought would miss the first turns.
void ScreenNavigation::closePrizes() {
    // `removeScreen` does nothing for a screen that doesn't exist, so no check is needed here.
    for (const std::string_view question :
         {SCR_EQUIP_BETTER_ITEM_RECOMMENDATION, SCR_YES_NO_POPUP, SCR_INVENTORY_FULL, SCR_INVENTORY_EXPAND, SCR_UNCLAIMED_BOXES})
        screensM->removeScreen(question);
    // These two are closed through operations of their own instead of being removed from outside.
    screensM->tellIfOpened(SCR_ITEM_CARDS, "removeScreenInstantly");
    screensM->tellIfOpened(SCR_DISPLAY_REWARD, "leave", false);
    screensM->removeScreen(SCR_LEVEL_UP_NEW); // the level waits until the player is back
}

bool ScreenNavigation::isBattleOpened() const { return screensM->isScreenOpened(SCR_BATTLE); }

// A dialog is an open, visible screen in the top layer or above that is neither in the harmless
// list nor the one named by `except`. The default "" is no screen's name and so excludes nothing.
bool ScreenNavigation::isDialogOpened(std::string_view except) const {
    constexpr std::array HARMLESS{SCR_BLACK, SCR_DEBUGGER, SCR_QUEST_STATUS_UPDATE, SCR_SERVER_RESTART_COUNTDOWN};
    return std::ranges::any_of(screensM->getOpenedScreens(), [&](const std::string& screen) {
        return layerOfScreen(screen) >= ScreenLayers::TOP_LAYER && !isOneOf(screen, HARMLESS) && screen != except &&
               screensM->getScreen(screen)->isVisible();
    });
}

bool ScreenNavigation::isPrizeShown() const {
    constexpr std::array PRIZES{SCR_RAID_CLAIM_REWARD, SCR_CLAN_BOSS_CLAIM_REWARD, SCR_DISPLAY_REWARD, SCR_ITEM_CARDS, SCR_LEVEL_UP_NEW};
    return std::ranges::any_of(PRIZES, [this](std::string_view screen) { return screensM->isScreenOpened(screen); });
}

bool ScreenNavigation::isDailyLoginStreakBonus() const { return screensM->isScreenOpened(SCR_DAILY_LOGIN_STREAK_BONUS); }

// `ScreenRegistry` calls this after each change to its list of open screens. Code that changes
// that list elsewhere has to do the same, or the flags go stale.
void ScreenNavigation::refreshSecondaryBattleScreensCheck() {
    secondaryBattleScreensOpened =
        std::ranges::any_of(SECONDARY_BATTLE_SCREENS, [this](std::string_view name) { return screensM->isScreenOpened(name); });
    secondaryBattleScreensOpenedIgnoringBattleBonus = secondaryBattleScreensOpened;
}

// Works on a copy of the names, as a screen may open or close others while it takes the data. The
// stable sort keeps screens of equal rank in the order in which they were opened.
void ScreenNavigation::showNewPlayerData() {
    auto names = screensM->getOpenedScreens();
    std::ranges::stable_sort(names, [this](const std::string& first, const std::string& second) {
        return screensM->screenLayers->sortCompareByLayer(screensM->getScreen(first).get(), screensM->getScreen(second).get()) < 0;
    });
    // `tellIfOpened` looks again just before each call and skips a screen that has gone since the
    // copy was made.
    for (const std::string& name : names) guarded([&] { screensM->tellIfOpened(name, "newPlayerData"); }); // another one may have closed it
}

// Without a web view on the device the address goes to `openURL`, and no screen is added.
void ScreenNavigation::openWebView(std::string_view address) {
    if (!WebView::current().isSupported()) return dataM->outsideLinks->openURL(address);
    screensM->addScreen(SCR_WEB_VIEW);
    screensM->tell(SCR_WEB_VIEW, "show", address);
}

// A message for a closed screen is kept until that screen is created. Several for the same screen
// are all kept, as the map allows equal keys.
void ScreenNavigation::displayMessageWhenScreenIsOpened(std::string_view screenName, std::string_view message) {
    if (screensM->isScreenOpened(screenName))
        screensM->screenConfirmation()->displayCustomMessage(message);
    else
        _messagesByScreen.emplace(screenName, message);
}

// Each message is erased once it has been displayed, so it appears a single time. The search
// starts afresh after each one and ends when nothing is left under this name.
void ScreenNavigation::screenOpened(const Value& data) {
    const std::string_view name = data["screen"].text();
    for (auto message = _messagesByScreen.find(name); message != _messagesByScreen.end(); message = _messagesByScreen.find(name)) {
        screensM->screenConfirmation()->displayCustomMessage(message->second);
        _messagesByScreen.erase(message);
    }
}
