/*
 * Holds the clan's screens together: a strip of tabs with one screen below it, the badges of the
 * war, and the handing out of rewards. refreshScreen() asks for the clan's data, and gotClanData()
 * ends the wait and builds the strip if no tab is selected yet. From then on changes of tab go
 * through selectTab(), which lights the tab, removes the former screen and adds the new one.
 * claimRewards() is a loop over callbacks: it starts one reward, and the end of the boss ceremony
 * calls it again. removeMe() takes all the tabs' screens down before the menu itself.
 */
#include "client/clans/KrScreenClanMenu.h"

#include "client/account/KrLoginManager.h"
#include "client/chat/KrChatData.h"
#include "client/clans/ClanListRow.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/Countdown.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/KrShopManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TimeUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

namespace {
using Menu = KrScreenClanMenu;
using Task = KrScreensDirectorTask;
const ScreenClass<Menu> KR_SCREEN_CLAN_MENU;

/// By the numbers of the tabs: the screen that is shown below the strip, and which of the strip's tabs is lit.
struct Tab {
    std::string_view screen;
    int place, placeBesideWar;
};
// Indexed by the TAB_ numbers, so the order must follow them. The empty entry is for no tab; its
// place 0 lights nothing. The three screens of the war share place 4, which pushes the shop from 4
// to 5 when there is a war tab.
constexpr Tab TABS[]{{},
                     {SCR_CLAN_CHAT, 1, 1},
                     {SCR_CLAN_MEMBERS, 2, 2},
                     {SCR_CLAN_BOSS, 3, 3},
                     {SCR_CLAN_SHOP, 4, 5},
                     {SCR_CLAN_WAR_JOIN, 4, 4},
                     {SCR_CLAN_WAR_PREPARATION, 4, 4},
                     {SCR_CLAN_WAR_BATTLE, 4, 4}};

constexpr int MOST_TABS = 5;
std::string partOfTab(std::string_view start, int place, std::string_view end) {
    return std::string(start) + std::to_string(place) + std::string(end);
}
}

Menu::KrScreenClanMenu() {
    handler("setPendingTab", &Menu::setPendingTab);
    handler("gotClanData", &Menu::gotClanData);
    handler("selectTab", &Menu::selectTab);
    handler("selectMembersTab", &Menu::selectMembersTab);
    handler("openClanWarPreparation", &Menu::openClanWarPreparation, {false});
    handler("showLastWar", &Menu::showLastWar);
    handler("warChanged", &Menu::warChanged);
    handler("refreshClanData", &Menu::refreshClanData);
    handler("playerRequestsToJoin", &Menu::playerRequestsToJoin);
    handler("playerCancelledRequestToJoin", &Menu::playerCancelledRequestToJoin);
    handler("youWereKickedFromClan", &Menu::youWereKickedFromClan);
    handler("clanBossCoinsClaimed", &Menu::clanBossCoinsClaimed);
    handler("inspectPlayer", &Menu::inspectPlayer);
    handler("goToClanRankingList", &Menu::goToClanRankingList);
    handler("closeClickedSub", &Menu::closeClickedSub);
    handler("backClicked", &Menu::backClicked);
}

void Menu::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clan");
    btnClose.on(HIT, this, &Menu::closeClickedSub);
    // Remembered once, so the strip keeps its layout even if the feature is switched while the
    // menu is open. hasWars() combines this with the present state.
    _hasWarTab = dataM->clanWarsM->isFeatureEnabled();
    mcTabs.setVisible(false);
    mcTabs5.setVisible(false);
    mcClanWarJoinBadge.setTakesInput(false); // a tap on it is meant for the tab beneath
    // Both sets of tap areas, for four and for five tabs, start hidden; buildTabs() shows those of
    // the set in use. Areas that the layout doesn't have are skipped.
    for (int place = 1; place <= MOST_TABS; ++place)
        for (const char* start : {"mcTab", "mcTabB"})
            if (Node* area = find(partOfTab(start, place, "HitArea"))) area->setVisible(false);
    claimRewards();
}

/// Also after a login, which may have brought that the player is in no clan any more.
void Menu::refreshScreen() {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    if (!clan.isInClan()) return closeClickedSub();
    refreshBadgesAndCounters();
    dataM->chatData->enterChat(KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID);
    // Stays up until gotClanData() ends it.
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->clans->clan_getClanData(clan.clanID);
}

/// Coins that were asked for on a link that has ended are asked for again.
void Menu::newPlayerData() {
    refreshScreen();
    // If the claim screen is already up, the reward is being shown, and asking again would start
    // it twice.
    if (dataM->myProfile()->clan->hasClanBossReward() && !screensM->isScreenOpened(SCR_CLAN_BOSS_CLAIM_REWARD)) claimRewards();
}

// Passes the frame on to the chat's screen if that is open.
void Menu::onEnterFrameTrigger() { screensM->tellIfOpened(SCR_CLAN_CHAT, "onEnterFrameTrigger"); }

// The strip of tabs.

bool Menu::hasWars() const { return _hasWarTab && dataM->clanWarsM->isFeatureEnabled(); }

void Menu::gotClanData() {
    screensM->screenConfirmation()->endWaiting();
    refreshBadgesAndCounters();
    // Data that comes later must not throw the player back to the first tab.
    if (_selectedTab == TAB_NONE) buildTabs();
}

void Menu::buildTabs() {
    std::vector<std::string> captions{getSpecificText("multiplayerLadder_chat"), getSpecificText("rankingList_members"),
                                      getSpecificText("clanBoss_title"), getSpecificText("packages_title")};
    std::vector<void (Menu::*)()> clicks{&Menu::chatTabClicked, &Menu::selectMembersTab, &Menu::bossTabClicked, &Menu::shopTabClicked};
    if (_hasWarTab) {
        // Put before the last entry, giving chat, members, boss, war, shop. The captions and the
        // clicks are matched by index below, so both lists need the same insertion.
        captions.insert(captions.end() - 1, getScreenText("warCaps"));
        clicks.insert(clicks.end() - 1, &Menu::warTabClicked);
    }
    strip().setVisible(true);
    for (int place = 1; place <= int(captions.size()); ++place) {
        // The areas differ between the layouts and the lit clips don't: the fourth tab is
        // "mcTabB4HitArea" with wars and "mcTab4HitArea" without, but "mcTab4Selected" inside
        // either strip.
        Node& area = child(partOfTab(_hasWarTab ? "mcTabB" : "mcTab", place, "HitArea"));
        area.setVisible(true);
        area.on(POINTER_CLICK, this, clicks[size_t(place - 1)]);
        Clip& lit = strip().child(partOfTab("mcTab", place, "Selected"));
        // Each lit clip carries the captions of the whole strip, so all of them are filled in each
        // one.
        for (int caption = 1; caption <= int(captions.size()); ++caption)
            updateTextInBox(lit.child("txtTab" + std::to_string(caption)), captions[size_t(caption - 1)]);
    }
    // A tab asked for while the strip wasn't there goes first and is used up by this. Then comes
    // the pending tab, then the chat.
    if (const uint32_t wanted = std::exchange(_tabSelectedExternally, TAB_NONE)) return selectTab(wanted);
    if (_pendingTab >= TAB_WAR_JOIN) return warChanged(); // to the one of this phase
    selectTab(_pendingTab != TAB_NONE ? _pendingTab : TAB_CHAT);
    const auto profile = dataM->myProfile();
    // A leader without a flag is sent to the settings, but just when the menu opens on the chat,
    // whose screen has to be there to get the message.
    if (_selectedTab == TAB_CHAT && profile->isClanLeader() && profile->clan->clanFlag().empty())
        screensM->tell(SCR_CLAN_CHAT, "openSettings");
}

void Menu::selectTab(uint32_t tab) {
    // Numbers outside the table are ignored. The current tab is ignored too while its screen is
    // open; if that screen has gone, it is added again.
    if (tab >= std::size(TABS) || (tab == _selectedTab && screensM->isScreenOpened(TABS[tab].screen))) return;
    // The new number is stored first because showSelectedTab() reads it. The former screen goes
    // before the new one comes, and with no tab as the target nothing is added.
    const uint32_t previous = std::exchange(_selectedTab, tab);
    showSelectedTab();
    removeTab(previous);
    if (tab != TAB_NONE) screensM->addScreen(TABS[tab].screen);
}

void Menu::showSelectedTab() {
    const Tab& tab = TABS[_selectedTab];
    // Runs until a place has no lit clip, so it fits strips of either length.
    for (int place = 1; Node* lit = strip().find(partOfTab("mcTab", place, "Selected")); ++place)
        lit->setVisible(place == (_hasWarTab ? tab.placeBesideWar : tab.place));
}

void Menu::removeTab(uint32_t tab) {
    // Tabs that aren't open are skipped, which lets removeMe() call this for all of them.
    if (tab == TAB_NONE || !screensM->isScreenOpened(TABS[tab].screen)) return;
    screensM->tell(TABS[tab].screen, "removeMe");
    if (tab == TAB_SHOP) KrShopManager::gi()->close();
}

void Menu::chatTabClicked() { selectTab(TAB_CHAT); }

void Menu::selectMembersTab() {
    // Before the strip is built the wish is just noted; buildTabs() picks it up.
    if (_selectedTab == TAB_NONE)
        _tabSelectedExternally = TAB_MEMBERS;
    else
        selectTab(TAB_MEMBERS);
}

void Menu::bossTabClicked() { dataM->clanBossEnabled() ? selectTab(TAB_BOSS) : showComingSoon(); }
void Menu::shopTabClicked() { dataM->clanBossEnabled() ? selectTab(TAB_SHOP) : showComingSoon(); }

void Menu::showComingSoon() {
    // The callback holds a reference to the menu, so the menu stays alive until the message is
    // answered.
    screensM->screenConfirmation()->displayCustomMessage("<BR><BR>" + getGeneralText("comingSoon"),
                                                         [self = Ref(this)](bool) { self->selectTab(TAB_CHAT); });
}

// The war.

std::string_view Menu::whyNoWar() const {
    const KrClanWarsManager& wars = *dataM->clanWarsM;
    if (wars.didQuitAClanThisSession) return "clanWar_spectatorCannotFight";
    return wars.didMyClanFailToFindOpponent() ? "clanWar_noOpponent" : "";
}

uint32_t Menu::currentWarTab() const {
    const KrClanWarsManager& wars = *dataM->clanWarsM;
    // The phase decides first: during the war even somebody who hasn't joined gets the battle.
    // Before it, those who have joined see the preparation and the others the invitation.
    if (wars.isWarPhase()) return TAB_WAR_BATTLE;
    return wars.didIJoin() ? TAB_WAR_PREPARATION : TAB_WAR_JOIN;
}

void Menu::warTabClicked() {
    const std::string_view reason = whyNoWar();
    if (reason.empty()) return selectTab(currentWarTab());
    const auto untilNext = int32_t(dataM->clanWarsM->getNextWarStartSecLeft());
    // With no time left to count down, or with an update already due, the menu is reloaded instead
    // of showing a countdown.
    if (untilNext == 0 || loginM->settingsUpdateRequired) return refreshClanData(); // there may be one by now
    screensM->screenConfirmation()->displayCustomMessage(getSpecificText(reason) + "<BR>" +
                                                         coloured(KrDataManager::COLOR_GOLD, TimeUtils::formatTimeLeftWithDays(untilNext)));
}

// Leads to the screen of the current phase, or to the chat if there is no war for this player. It
// leaves whichever tab was open.
void Menu::warChanged() { selectTab(hasWars() && whyNoWar().empty() ? currentWarTab() : TAB_CHAT); }

void Menu::refreshBadgesAndCounters() {
    const KrClanWarsManager& wars = *dataM->clanWarsM;
    // Without wars the counter is hidden whatever the manager says.
    const uint32_t attacks = hasWars() ? wars.attacksWaiting() : 0;
    mcClanWarAttacksCounter.setVisible(attacks > 0);
    if (attacks > 0) mcClanWarAttacksCounter.setText(std::to_string(attacks));
    mcClanWarJoinBadge.setVisible(hasWars() && wars.isWaitingForMe());
}

void Menu::openClanWarPreparation(bool refreshBadges) {
    screensM->removeScreen(SCR_CONFIRMATION);
    selectTab(TAB_WAR_PREPARATION);
    if (refreshBadges) refreshBadgesAndCounters();
}

void Menu::showLastWar() { screensM->addScreen(SCR_CLAN_WAR_LAST_WAR); }

// Leaves for the main menu and comes back to the chat with an update requested. A confirmation
// that is already open ends the try; a prize on show postpones it, and the method calls itself
// again later.
void Menu::refreshClanData() {
    if (screensM->isScreenOpened(SCR_CONFIRMATION)) return;
    if (screensM->screenNavigation->isPrizeShown()) return void(after(1, this, &Menu::refreshClanData));
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    loginM->settingsUpdateRequired = true;
    KrScreensDirector& director = *screensM->screensDirector;
    // The director gets the steps in the order they should run: wait, main menu, clan, and last
    // the closing of the notice opened above.
    director.addSequenceTask(Task::SEQUENCE_WAIT, 1);
    director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addLocationTask(Task::LOCATION_CLAN, Value::object({{"tab", TAB_CHAT}}));
    director.addSequenceTask(Task::SEQUENCE_CLOSE_CONFIRMATION_SCREEN);
}

// What the clan has won: first the coins for fights against the boss, then the reward of a war. Whoever is thrown out meanwhile takes
// it all the same, when this menu has gone.

void Menu::claimRewards() {
    // One reward at a time, the boss's first. When neither is left, the shop opens, but just if
    // the menu is still there with a tab selected; during initialize() that keeps the start from
    // jumping to the shop.
    if (dataM->myProfile()->clan->hasClanBossReward()) {
        screensM->screenConfirmation()->displayWaiting();
        // Goes on in clanBossCoinsClaimed() once the answer is there.
        remoteM->socketM->clans->clan_collectClanBossCoins();
    } else if (dataM->clanWarsM->hasPendingReward()) {
        clanWarRewardClaimed();
    } else if (_selectedTab != TAB_NONE && screensM->isScreenOpened(SCR_CLAN_MENU)) {
        selectTab(TAB_SHOP);
    }
}

void Menu::clanBossCoinsClaimed() {
    const uint32_t coins = dataM->myProfile()->clan->clan_bossCoinsToCollect;
    const double goldPerCoin = dataM->getGeneralSetting("clanBossCoinsToGoldRewardMultiplier", "0").toReal();
    // Rounded up: 15 coins at 0.5 make 7.5 and so 8 gold. Without the setting the factor is 0 and
    // there is no gold.
    const uint32_t gold = goldPerCoin > 0 ? toUint32(std::ceil(coins * goldPerCoin)) : 0;
    if (gold > 0) dataM->gameOfWhalesM->resourceAcquired("gold", gold, "clanBoss", "clanBoss");
    if (coins > 0) dataM->gameOfWhalesM->resourceAcquired("clanCoins", coins, "clanBoss", "clanBoss");
    screensM->addScreen(SCR_CLAN_BOSS_CLAIM_REWARD);
    screensM->tell(SCR_CLAN_BOSS_CLAIM_REWARD, "showReward", getSpecificText("clanBoss_bossBattlesReward"), coins, gold, 0,
                   Answer<>(this, &Menu::clanBossRewardCeremonyFinished));
}

void Menu::clanBossRewardCeremonyFinished() {
    // Has to come first, because claimRewards() asks again whether coins are waiting and would
    // otherwise request the same ones.
    dataM->myProfile()->clan_collectBossCoins();
    claimRewards();
}

// Needs a pending reward, which claimRewards() has checked. The ceremony shows the first box
// alone, with 0 for none.
void Menu::clanWarRewardClaimed() {
    const auto reward = dataM->clanWarsM->pendingReward();
    screensM->addScreen(SCR_CLAN_BOSS_CLAIM_REWARD);
    screensM->tell(SCR_CLAN_BOSS_CLAIM_REWARD, "showReward", getSpecificText("clanWar_clanWarReward"), reward->clanCoins, 0,
                   reward->boxes.empty() ? 0u : uint32_t(reward->boxes.front()), Answer<>(this, &Menu::clanWarRewardCeremonyFinished));
}

void Menu::clanWarRewardCeremonyFinished() {
    // Marked as collected on this side before the request is sent. Unlike after the boss's coins,
    // claimRewards() isn't called here.
    dataM->clanWarsM->rewardCollected();
    remoteM->socketM->clans->clanWar_collectReward();
}

// Who asks to join.

void Menu::playerRequestsToJoin() {
    // On another tab nothing is lost: the members' screen collects its rows from the profile when
    // it is initialized.
    if (_selectedTab == TAB_MEMBERS) screensM->tell(SCR_CLAN_MEMBERS, "addAndRefreshMembersTileList");
}

void Menu::playerCancelledRequestToJoin(uint32_t playerID) {
    if (_selectedTab == TAB_MEMBERS) screensM->tell(SCR_CLAN_MEMBERS, "removePlayerFromTileList", playerID);
}

void Menu::inspectPlayer(uint32_t playerID) {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    // Members are searched first, then those who ask to join. If the player is in neither list any
    // more, nothing opens.
    auto player = clan.getClanMemberByPlayerID(playerID);
    for (const auto& asking : clan.clan_playersRequestedToJoin)
        if (!player && asking->playerID == playerID) player = asking;
    if (!player) return;
    constexpr bool IS_OUTSIDE_RANKING_LIST = true;
    screensM->openRefreshed(SCR_INSPECT_PLAYER, playerID, IS_OUTSIDE_RANKING_LIST, player->name, player->level, player->ladderProgress,
                            clan.clanID);
}

// The first match wins: a request, the leader, the selected row, then the stripes, where row 0
// gets REGULAR2 and row 1 REGULAR1. A selected leader therefore keeps the leader's colour here,
// which is why the members' screen tests its choice before calling this.
std::string_view Menu::getMemberRowBackground(int32_t selectedRow, bool isRequest, uint32_t playerID, int32_t row) {
    if (isRequest) return ClanListRow::BACKGROUND_ONLINE;
    if (playerID == KrDataManager::gi()->myProfile()->clan->clanLeaderID()) return ClanListRow::BACKGROUND_TOP10;
    if (row == selectedRow) return ClanListRow::BACKGROUND_SELF;
    return row % 2 == 0 ? ClanListRow::BACKGROUND_REGULAR2 : ClanListRow::BACKGROUND_REGULAR1;
}

// Leaving.

void Menu::youWereKickedFromClan() { closeClickedSub(); }
void Menu::closeClickedSub() { screensM->screenTransitionsManager()->mainMenu(); }

// Closes what lies on top first: an open last war goes alone, and the menu is left just when there
// is none.
void Menu::backClicked() {
    if (screensM->isScreenOpened(SCR_CLAN_BOSS_CLAIM_REWARD)) return; // it is claimed first
    if (!screensM->isScreenOpened(SCR_CLAN_WAR_LAST_WAR)) return closeClickedSub();
    screensM->tell(SCR_CLAN_WAR_LAST_WAR, "removeMe");
}

void Menu::goToClanRankingList() {
    const auto hub = screensM->screenTransitionsManager();
    // Set before the switch, so that the hub already knows where the player came from when the
    // ranking list opens.
    hub->cameFromClan = true;
    hub->communityRankingListClicked(false, true);
}

void Menu::removeMe() {
    // Goes through all the tabs and not just the selected one, starting behind the empty entry.
    // The menu removes itself last, once its dependents have been told.
    for (uint32_t tab = TAB_CHAT; tab < std::size(TABS); ++tab) removeTab(tab);
    for (const auto screen : {SCR_CLAN_WAR_LAST_WAR, SCR_CLAN_WAR_INSPECT_PLAYER}) screensM->tellIfOpened(screen, "removeMe");
    screensM->removeScreen(SCR_CLAN_MENU);
}
