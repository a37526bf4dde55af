/*
 * Leads the player from one area to the next and sees that changes to his mechs are sent on the
 * way. goTo keeps a single journey, which passes through saveChanges, changeServer and changeArea;
 * the first two may stop for an answer, and a callback resumes them. A newer goTo replaces the
 * journey under way. Changed mounts and a changed order wait in mechItemsDataToSave and
 * mechOrderToSave until sendChanges takes them. What a dying link may have swallowed is kept in
 * _unheardMechs and sent again when newPlayerData comes in.
 */
#include "client/screens/KrScreenTransitionsManager.h"

#include "client/account/GuestData.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/workshop/InventoryRequests.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenTransitionsManager> KR_SCREEN_TRANSITIONS_MANAGER;

using Server = GameArea::Server;
constexpr GameArea MAIN_MENU{.screen = SCR_MAIN_MENU, .isUnderCover = true}; // it has a top bar of its own
constexpr GameArea WORKSHOP{.screen = SCR_WORKSHOP, .isUnderCover = true};
constexpr GameArea WORLD_MAP{.screen = SCR_MISSION_WORLD_MAP, .isUnderCover = true, .server = Server::SinglePlayer};
constexpr GameArea LOBBY{.screen = SCR_MULTIPLAYER_LADDER, .isUnderCover = true, .hasTopBar = true, .server = Server::MultiPlayer};
constexpr GameArea CHAT_ROOM{.screen = SCR_MULTIPLAYER_CHAT, .server = Server::MultiPlayer};
constexpr GameArea RAID_MENU{.screen = SCR_RAID_MENU, .isUnderCover = true, .server = Server::SinglePlayer};
constexpr GameArea UPGRADE{.screen = SCR_HANGER_UPGRADE, .isUnderCover = true};
// The clan menu and the clan search share a key, so prevScreen names the same origin whichever of
// them was left.
constexpr GameArea CLAN_MENU{.screen = SCR_CLAN_MENU, .key = "communityClan"};
constexpr GameArea CLAN_SEARCH{.screen = SCR_SEACH_FOR_CLAN, .key = "communityClan"};
constexpr GameArea CLAN_WAR_BASE{.screen = SCR_CLAN_WAR_BASE};
constexpr GameArea MECH_BUILDS{.screen = SCR_MECH_BUILDS, .hasOrigin = true};
constexpr GameArea LEGACY_ITEMS{.screen = SCR_CONVERT_LEGACY_ITEMS};
constexpr GameArea CONTENT_PACKS{.screen = SCR_CONTENT_PACK_LIBRARY, .hasOrigin = true};
constexpr GameArea ARENA_SHOP{.screen = SCR_ARENA_SHOP};
constexpr GameArea BASE{.screen = SCR_BASE_BUILDING_MAIN, .hasTopBar = true};
constexpr GameArea OPTIONS{.screen = SCR_EXTRA_OPTIONS};
constexpr GameArea PROFILE{.screen = SCR_PROFILE_INFO};
constexpr GameArea GAME_OPTIONS{.screen = SCR_PROFILE_OPTIONS};
constexpr GameArea HELP{.screen = SCR_HELP};
constexpr GameArea ACCOUNTS{.screen = SCR_PROFILE_ACCOUNTS};
constexpr GameArea REPLAYS{.screen = SCR_REPLAYS};
constexpr GameArea NEWS{.screen = SCR_NEWS};
constexpr GameArea RANKING_LIST{.screen = SCR_RANKING_LIST, .hasOrigin = true};

constexpr std::string_view MECHS = "KRV_INVENTORY_UPDATE_MECHS", MECHS_ORDER = "KRV_INVENTORY_CHANGE_MECHS_ORDER";
constexpr double LONGEST_WAIT_FOR_SAVING = 5; // seconds
constexpr uint32_t MOST_LOGINS_TO_TRY = 3;    // a server that ends the link over them must keep nobody out

/// What of it the player still has, and nothing else.
void mountAgain(KrDataManager& data, const std::vector<MountedItem>& mechs) {
    // The loop goes through what the player owns, so a listed item that he no longer has is passed
    // over. Each owned item is unmounted first; one that isn't on the list therefore ends up
    // unmounted, whatever the server said of it.
    for (const auto& item : data.myPlayerData()->items) {
        const auto place = std::ranges::find(mechs, item->playerItemID, &MountedItem::playerItemID);
        item->resetEquippedData();
        if (place == mechs.end()) continue;
        item->equipped = place->equipped;
        item->setSlotName(place->slotName);
    }
    data.playerMechs->updateMechs(data.myPlayerID());
}

/// Where a starter pack leads back to.
constexpr std::pair<std::string_view, std::string_view> WAYS_BACK_FROM_OFFER[]{
    {SCR_WORKSHOP, "hanger"},
    {SCR_MISSION_WORLD_MAP, "singlePlayer"},
    {SCR_MULTIPLAYER_LADDER, "multiplayerLadder"},
    {SCR_MULTIPLAYER_CHAT, "multiplayerChat"},
    {SCR_MAIN_MENU, "mainMenu"},
};
}

KrScreenTransitionsManager::KrScreenTransitionsManager() = default;

// From one area to the next.

void KrScreenTransitionsManager::goTo(const GameArea& area, bool immediate, std::function<void()> arrive) {
    if (!arrive) arrive = [this, screen = area.screen] { screensM->openRefreshed(screen); };
    // Example: a way to the workshop has asked for the cover, and a way to the news replaces it.
    // The news need no cover, but their journey must inherit the hold, or nobody would release it
    // and the display would stay black.
    const bool holdsCover = (area.isUnderCover && !immediate) || (_journey && _journey->holdsCover); // of the one that is given up
    _journey = Journey{area, std::move(arrive), holdsCover};
    // An immediate change sends what is to be saved, but waits for no answer and doesn't switch
    // servers.
    if (immediate) {
        sendChanges();
        changeArea();
    } else if (area.isUnderCover) {
        // Saving begins once all is black, and the cover is held until changeArea or removeMe
        // releases it.
        screensM->screenBlack()->activateBlackScreen({}, true, [this] { saveChanges(); });
    } else {
        saveChanges();
    }
}

void KrScreenTransitionsManager::saveChanges() {
    // Two ways begun under the same cover leave two of these calls. The first may already have
    // finished the newer journey, and removeMe may have dropped it.
    if (!_journey) return;
    sendChanges();
    if (!_isSavingItems && !_isSavingOrder) return changeServer();
    // Under the cover nobody would see the box, and KrScreenBlack asks for patience by itself.
    if (!_journey->holdsCover) screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    cancel(_endOfWaiting);
    _endOfWaiting = after(LONGEST_WAIT_FOR_SAVING, this, [this] {
        _isSavingItems = _isSavingOrder = false; // they may have been refused
        goOnWhenSaved();
    });
}

void KrScreenTransitionsManager::closeGapBetweenMechs() {
    // Nothing is done while another turn waits to be sent or answered: places worked out now would
    // refer to slots that are about to change.
    if (mechOrderToSave.empty() && !remoteM->openRequests->isOpen(MECHS_ORDER)) mechOrderToSave = dataM->playerMechs->placesWithoutGap();
}

/// Who has turned them again meanwhile saw them as they had stood before.
void KrScreenTransitionsManager::mechsHaveTurned(const std::vector<uint32_t>& newSlots) {
    const auto turnedSince = mechOrderToSave;
    // Index is the slot where a mech stands, value the slot where it shall go. With newSlots {0,
    // 2, 1, 3} and a waiting order {0, 3, 1, 2}, the mech from slot 1 now stands in 2 and still
    // wants 3; the result is {0, 1, 3, 2}. The copy is needed because entries are overwritten
    // while others are still to be read.
    for (size_t mech = 1; mech < turnedSince.size(); ++mech) mechOrderToSave.at(newSlots.at(mech)) = turnedSince[mech];
    // In a sorted order each mech stays where it is, so there is nothing left to send.
    if (std::ranges::is_sorted(mechOrderToSave)) mechOrderToSave.clear();
}

/// Whatever happens, the player must not be kept where he is.
void KrScreenTransitionsManager::sendChanges() {
    guarded([this] {
        // Taken out before sending, so a second call on the same way doesn't send the same mounts
        // again.
        const auto items = std::exchange(mechItemsDataToSave, {});
        if (items) {
            _isSavingItems = true; // the answer may come at once
            remoteM->inventory->inventory_updateMechs(true, {}, *items, false, 1);
        }
        const bool isTurning = remoteM->openRequests->isOpen(MECHS_ORDER); // until somebody says so, nobody can tell where they stand
        // The new order stays in mechOrderToSave, but the journey has to wait for the earlier
        // answer. goOnWhenSaved then goes through saveChanges once more and sends it.
        if (isTurning && !mechOrderToSave.empty()) _isSavingOrder = true;
        const auto order = isTurning ? std::vector<uint32_t>() : std::exchange(mechOrderToSave, {});
        const bool isKeptOnDevice = tutorialM->isTutorialActive() || (isGameOnDevice() && !remoteM->useSocket());
        if (isKeptOnDevice || (!items && order.empty())) return;
        // The mounts are numbered by the slots before the turn. If the link is lost, both are
        // needed to tell where the mechs belong, so an order that is still unanswered is read back
        // from its request.
        const auto unheardOrder = isTurning ? InventoryRequests::newSlotsIn(remoteM->openRequests->asked(MECHS_ORDER)) : order;
        // Even if only the order has changed the mounts go into the record, because sending it
        // again mounts everything anew.
        const auto mechs = items ? *items : dataM->playerMechs->createPlayerItemsArr();
        const KrMechBuildsManager& teams = *dataM->mechBuildsM;
        // Teams that haven't changed are stored as nothing, which keepUnheardMechs later turns
        // back into haveTeamsChanged.
        UnheardMechs sent{dataM->loginData->userID, mechs, unheardOrder, teams.selectedBuildID,
                          haveTeamsChanged ? teams.exportData() : Value()};
        if (!remoteM->useSocket()) { // the link was lost on the way, and the next login sends them
            // The new record replaces the older one, whose order has not been heard either and
            // would be lost with it.
            if (_unheardMechs && order.empty()) sent.order = _unheardMechs->order;
            _unheardMechs = std::move(sent);
            return;
        }
        if (!order.empty()) {
            // Set before the call, as with the items, because an answer that comes at once clears
            // it.
            _isSavingOrder = true;
            remoteM->socketM->inventory->inventory_changeMechsOrder(order);
        }
        keepUntilHeard(sent);
    });
}

void KrScreenTransitionsManager::keepUntilHeard(const UnheardMechs& sent) {
    // Runs when a request is over, in whatever way. The record is a copy, so it still holds what
    // was sent then, even if the player has changed his mechs since. It is kept only if the link
    // is gone and the same user is logged in.
    const auto over = [this, sent] {
        const bool isLost = !remoteM->socketM->isConnected(); // perhaps it was dead before the server heard of them
        const bool hasLoggedOut = dataM->loginData->userID != sent.userID;
        if (isLost && !hasLoggedOut) _unheardMechs = sent;
    };
    for (const std::string_view request : {MECHS, MECHS_ORDER}) remoteM->openRequests->whenOver(request, this, over);
}

/// The dispatcher still has to take over what was saved: the next area is opened after that.
void KrScreenTransitionsManager::onMechItemsSaved() {
    _isSavingItems = false;
    after(0, this, &KrScreenTransitionsManager::goOnWhenSaved);
}

void KrScreenTransitionsManager::onMechOrderSaved() {
    _isSavingOrder = false;
    after(0, this, &KrScreenTransitionsManager::goOnWhenSaved);
}

/// An answer that got lost with the link isn't waited for on the next way. Who is on the way now goes on after the usual wait. An open
/// workshop has more to add to its mechs.
void KrScreenTransitionsManager::newPlayerData() {
    if (!_journey) _isSavingItems = _isSavingOrder = false;
    if (!screensM->isScreenOpened(SCR_WORKSHOP)) keepUnheardMechs();
}

void KrScreenTransitionsManager::keepUnheardMechs() {
    auto unheard = std::exchange(_unheardMechs, {});
    // Mechs of one account must never be mounted in another that has logged in since.
    if (unheard && unheard->userID != dataM->loginData->userID) unheard.reset();
    haveTeamsChanged = unheard && !unheard->teams.isNothing(); // this link may be dead, too
    if (unheard && !unheard->order.empty()) {
        // With the workshop open the order becomes a waiting turn and the mounts keep their old
        // slots. Otherwise the slots are translated at once: under the order {0, 2, 1} an item of
        // mech 1 moves to mech 2. An order that was already waiting is then adjusted to the new
        // places.
        if (screensM->isScreenOpened(SCR_WORKSHOP)) {
            mechOrderToSave = unheard->order; // it shows them as they stood before, and they turn on the way out
        } else {
            for (MountedItem& item : unheard->mechs) item.equipped = unheard->order.at(item.equipped);
            mechsHaveTurned(unheard->order);
        }
        // The order has been used in both cases. Left in the record, it would turn the mechs a
        // second time at the next login.
        unheard->order.clear();
    }
    KrMechBuildsManager& teams = *dataM->mechBuildsM;
    // Mounts changed here since then are newer than the lost ones and replace them, while the
    // chosen team and the changed teams of the lost record are kept.
    if (mechItemsDataToSave)
        unheard = {dataM->loginData->userID,
                   *std::exchange(mechItemsDataToSave, {}),
                   {},
                   unheard ? unheard->selectedTeam : teams.selectedBuildID,
                   unheard ? unheard->teams : Value()};
    if (!unheard) return;
    if (teams.isEnabled()) teams.updateCurrentBuild(); // another device may have rebuilt the one that it chose
    mountAgain(*dataM.get(), unheard->mechs);
    if (teams.isEnabled()) {
        teams.parseData(unheard->teams);
        teams.selectedBuildID = unheard->selectedTeam; // or its mechs would replace the one that was chosen on another device
        teams.updateCurrentBuild();
        remoteM->socketM->inventory->inventory_updateMechBuilds(teams.exportData()); // before the mechs, whose answer is waited for
    }
    // The list is made anew after mountAgain, so items that the player no longer has aren't sent.
    remoteM->inventory->inventory_updateMechs(true, {}, dataM->playerMechs->createPlayerItemsArr(), false, 1);
    // A record that starts at 0 is kept again after the first and the second login that send it;
    // at the third the count reaches 3 and it is given up.
    if (++unheard->loginsTried < MOST_LOGINS_TO_TRY) keepUntilHeard(*unheard);
}

void KrScreenTransitionsManager::goOnWhenSaved() {
    // The timer's id is set only while a journey waits, so an answer that comes at another time
    // leads nowhere. Both savings must be over, as either may be answered first.
    if (!_endOfWaiting || _isSavingItems || _isSavingOrder) return;
    const bool hadToWait = !mechOrderToSave.empty() && !remoteM->openRequests->isOpen(MECHS_ORDER); // for the last one
    // The order that was held back can be sent now. This starts another wait with its full time.
    if (_journey && hadToWait) return saveChanges();
    cancel(std::exchange(_endOfWaiting, 0));
    // Another message may have replaced the box meanwhile, and that one must stay.
    if (screensM->screenConfirmation()->isShowing("pleaseWait")) screensM->removeScreen(SCR_CONFIRMATION);
    changeServer();
}

void KrScreenTransitionsManager::changeServer() {
    if (!_journey) return;
    const GameArea& area = _journey->area;
    // The journey stays stored during the update, as changeArea still needs it afterwards.
    if (area.screen == SCR_MAIN_MENU && loginM->settingsUpdateRequired && loginM->isConnected())
        return loginM->updateSettings(); // and `onSettingsUpdateComplete` goes on
    if (area.server == Server::Any) return changeArea();
    // The open requests are noted before the switch, because they vanish with the old link.
    // Whether they were open then and are no longer on arrival tells if the answer was lost.
    const auto arrive = [this, isSaving = areMechsOpen(), order = remoteM->openRequests->asked(MECHS_ORDER)] {
        // The other link took the answer with it, and perhaps the mechs, which stay here as the player has built and turned them.
        if (isSaving && !areMechsOpen()) {
            // The turn is carried out here as if the server had confirmed it. Only then is the
            // list of mounts made, so it has the new slots, and sendChanges below sends it over
            // the new link.
            remoteM->socketM->inventory->onChangeMechsOrderSuccess(order);
            if (!order.isAbsent()) mechsHaveTurned(InventoryRequests::newSlotsIn(order));
            mechItemsDataToSave = dataM->playerMechs->createPlayerItemsArr();
        }
        sendChanges();
        changeArea();
    };
    loginM->switchToServer(area.server == Server::MultiPlayer, arrive);
}

bool KrScreenTransitionsManager::areMechsOpen() const {
    return remoteM->openRequests->isOpen(MECHS) || remoteM->openRequests->isOpen(MECHS_ORDER);
}

void KrScreenTransitionsManager::onSettingsUpdateComplete() { changeArea(); }

void KrScreenTransitionsManager::changeArea() {
    if (!_journey) return;
    // The journey is cleared before arrive runs. arrive may call goTo, as an outdated offer does
    // to reach the main menu, and clearing afterwards would wipe out that new journey.
    const Journey journey = *std::exchange(_journey, {});
    // This only lifts the hold. The cover starts to open in a later frame, by which time the new
    // area has been put beneath it.
    if (journey.holdsCover) screensM->screenBlack()->unBlockOpeningScreen();
    // The origin belongs to the area that is left. If that area has none, what was noted for the
    // one ahead stays.
    if (_currentArea.hasOrigin) static_cast<AreaOrigins&>(*this) = {};
    // Must come before removeCurrentScreen, which empties _currentArea.
    prevScreen = _currentArea.key;
    removeCurrentScreen();

    _currentArea = journey.area;
    if (journey.area.hasTopBar) screensM->addScreen(SCR_TOP_BAR);
    // The exchange stands first so that the flag is cleared even if the area has a top bar anyway.
    if (std::exchange(refreshTopBarAfterBattle, false) || journey.area.hasTopBar) screensM->tell(SCR_TOP_BAR, "refreshScreen", false, true);
    journey.arrive(); // which may lead on to another area
}

void KrScreenTransitionsManager::removeCurrentScreen() {
    // Emptied before the screen is told to go, so that a call from its removal finds no current
    // area and doesn't remove it twice.
    const GameArea area = std::exchange(_currentArea, {});
    if (area.screen.empty()) return;
    screensM->removeScreen(SCR_INSPECT_PLAYER); // who is looked at there
    // The player may have closed the screen already. It is told rather than taken away, so that
    // its own removeMe runs.
    if (screensM->isScreenOpened(area.screen)) screensM->tell(area.screen, "removeMe");
    if (area.hasTopBar) screensM->removeScreen(SCR_TOP_BAR);
}

// Forgets what belongs to the player's stay, but not the journey, which removeMe ends.
// _unheardMechs outlasts both, so the next login of the same user can still send it.
void KrScreenTransitionsManager::reset() {
    static_cast<AreaOrigins&>(*this) = {};
    prevScreen.clear();
    refreshTopBarAfterBattle = false;
    mechItemsDataToSave.reset();
    mechOrderToSave.clear();
    _currentArea = {};
    _currentCampaign = 0;
}

// Gives up the journey without arriving. The hold on the cover must be released here, since
// changeArea will no longer do it, and the timer must not fire for a way that has ended.
void KrScreenTransitionsManager::removeMe() {
    const auto journey = std::exchange(_journey, {});
    if (journey && journey->holdsCover) screensM->screenBlack()->unBlockOpeningScreen();
    _isSavingItems = _isSavingOrder = false;
    cancel(std::exchange(_endOfWaiting, 0));
}

// Main areas.

void KrScreenTransitionsManager::mainMenu(bool immediate) { goTo(MAIN_MENU, immediate); }
void KrScreenTransitionsManager::mainScreenSub() { mainMenu(true); }
void KrScreenTransitionsManager::hangerMechClicked(bool immediate) { goTo(WORKSHOP, immediate); }
void KrScreenTransitionsManager::buildMechClicked(uint32_t mechID) {
    // An arrive of one's own replaces the default, so it has to open the screen itself before it
    // can tell it anything.
    goTo(WORKSHOP, false, [this, mechID] {
        screensM->openRefreshed(SCR_WORKSHOP);
        screensM->tell(SCR_WORKSHOP, "switchMech", mechID);
    });
}
void KrScreenTransitionsManager::openWorkshopSub() { hangerMechClicked(true); }
void KrScreenTransitionsManager::upgrade() { goTo(UPGRADE); }
void KrScreenTransitionsManager::convertLegacyItems() { goTo(LEGACY_ITEMS); }
void KrScreenTransitionsManager::contentPackLibraryClicked() { goTo(CONTENT_PACKS); }
void KrScreenTransitionsManager::arenaShopClicked() { goTo(ARENA_SHOP); }
void KrScreenTransitionsManager::multiplayerLadderClicked(bool immediate) { goTo(LOBBY, immediate); }
void KrScreenTransitionsManager::multiplayerChatClicked(bool immediate) { goTo(CHAT_ROOM, immediate); }
void KrScreenTransitionsManager::raidMenuClicked(bool immediate) { goTo(RAID_MENU, immediate); }

void KrScreenTransitionsManager::singlePlayerClicked(bool immediate, uint32_t storyID, int32_t missionSlot, uint32_t missionMode,
                                                     bool enterMission) {
    goTo(WORLD_MAP, immediate, [=, this] {
        // Noted on arrival, so a journey that is given up doesn't change where backToCampaign
        // leads.
        _currentCampaign = storyID;
        screensM->openRefreshed(SCR_MISSION_WORLD_MAP, storyID);
        // A negative slot opens the map alone. Otherwise the mission is selected first, and
        // entered only on request, after its mode has been set.
        if (missionSlot < 0) return;
        screensM->tell(SCR_MISSION_WORLD_MAP, "manuallySelectMission", missionSlot, missionMode);
        if (!enterMission) return;
        dataM->myProfile()->campaign->setCurrentMissionMode(missionMode);
        screensM->tell(SCR_MISSION_WORLD_MAP, "enterMission");
    });
}

void KrScreenTransitionsManager::backToCampaign() { singlePlayerClicked(false, _currentCampaign); }

void KrScreenTransitionsManager::baseBuildingClicked() {
    goTo(BASE, false, [this] {
        screensM->addScreen(SCR_BASE_BUILDING_MAIN);
        screensM->screenLayers->addScreenIntoLayer(SCR_TOP_BAR); // it would lie beneath the yard
    });
}

void KrScreenTransitionsManager::communityClanClicked(bool immediate, uint32_t tab) {
    const auto profile = dataM->myProfile();
    // Without a profile or a clan there is no menu to show, so the search opens and the tab is
    // dropped.
    if (!profile || profile->clan->clanID == 0) return goTo(CLAN_SEARCH, immediate);
    goTo(CLAN_MENU, immediate, [this, tab] {
        screensM->addScreen(SCR_CLAN_MENU);
        // The tab has to be known before the refresh, which is why the screen is added and
        // refreshed in separate steps. Tab 0 asks for nothing special.
        if (tab != 0) screensM->tell(SCR_CLAN_MENU, "setPendingTab", tab);
        screensM->tell(SCR_CLAN_MENU, "refreshScreen");
    });
}

void KrScreenTransitionsManager::clanWarBaseClicked(std::string_view alignment, uint32_t playerID, bool afterBattle) {
    // The alignment is copied into a string because the caller's text may be gone by the time of
    // arrival.
    const auto showSide = [this, alignment = std::string(alignment), playerID] {
        screensM->tell(SCR_CLAN_WAR_BASE, "setBaseAlignment", alignment);
        if (playerID != 0) screensM->tell(SCR_CLAN_WAR_BASE, "inspectPlayerByID", playerID);
    };
    // An open base only changes the side it shows; a journey would close it and open it again.
    if (screensM->isScreenOpened(SCR_CLAN_WAR_BASE)) return showSide();
    goTo(CLAN_WAR_BASE, afterBattle, [this, showSide] {
        screensM->openRefreshed(SCR_CLAN_WAR_BASE);
        showSide();
    });
}

void KrScreenTransitionsManager::mechBuildsClicked(uint32_t mechsPerBattle, bool threeReadyMechs) {
    goTo(MECH_BUILDS, false, [=, this] {
        dataM->mechBuildsM->updateCurrentBuild(); // it shows the build, not the mechs
        screensM->openRefreshed(SCR_MECH_BUILDS);
        // With 0 mechs per battle the screen opens in its usual mode, without the selection for a
        // battle.
        if (mechsPerBattle != 0) screensM->tell(SCR_MECH_BUILDS, "activateSelectOnlyMode", mechsPerBattle, threeReadyMechs);
    });
}

// Options, profile and community.

void KrScreenTransitionsManager::extraOptions() { goTo(OPTIONS); }
void KrScreenTransitionsManager::profileInfoClicked() { goTo(PROFILE); }
void KrScreenTransitionsManager::profileOptionsClicked() { goTo(GAME_OPTIONS); }
void KrScreenTransitionsManager::profileHelpClicked() { goTo(HELP); }
void KrScreenTransitionsManager::profileAccountsClicked() { goTo(ACCOUNTS); }
void KrScreenTransitionsManager::profileReplaysClicked(bool immediate) { goTo(REPLAYS, immediate); }
void KrScreenTransitionsManager::communityNewsClicked(bool immediate) { goTo(NEWS, immediate); }

void KrScreenTransitionsManager::communityRankingListClicked(bool immediate, bool clans) {
    goTo(RANKING_LIST, immediate, [this, clans] { screensM->openRefreshed(SCR_RANKING_LIST, clans); });
}

void KrScreenTransitionsManager::communityForumClicked() {
    const std::string address = dataM->getGeneralSetting("forumAddress", "").toText();
    if (address.empty())
        screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    else
        dataM->outsideLinks->openURL(address);
}

void KrScreenTransitionsManager::openProfileLogout() { screensM->screenConfirmation()->displayQuestionOrNotification("logout"); }

// Offers.

void KrScreenTransitionsManager::openBuyStarterPack(std::string_view source) {
    // The first open screen in the table's order decides the way back. If none of them is open,
    // the note keeps what it had.
    for (const auto& [screen, wayBack] : WAYS_BACK_FROM_OFFER) {
        if (!screensM->isScreenOpened(screen)) continue;
        dataM->screenNotes->starterPack_goBackToScreen = wayBack;
        break;
    }
    openBuyStarterPackSub(source);
}

void KrScreenTransitionsManager::openBuyStarterPackSub(std::string_view source) {
    using Chooser = KrBuyStarterPackScreenChooser;
    const std::string_view screen = Chooser::getBuyStarterPackScreenName();
    // The offer is chosen at the start but checked again on arrival, because saving may take a
    // while. The way to the main menu is then immediate, and it removes this area, which is
    // already the current one.
    goTo({.screen = screen, .hasTopBar = true}, false, [this, screen, source = std::string(source)] {
        // Another mech may have been turned to the front, and there may be nothing better for it.
        if (screen == SCR_BUY_STARTER_PACK_IMPROVE_YOUR_MECH && !Chooser::isStarterPackLegit()) return mainMenu(true);
        screensM->openRefreshed(screen, source);
    });
}
