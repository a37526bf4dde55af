/*
 * Runs the arena lobby: it draws the player's rank and the ways out, asks the server for entry and
 * starts or ends the search for a battle. Other code calls it by operation name, and the
 * constructor routes these names to the screen itself or to its helpers for the fight, chat
 * alerts, season and panels. refreshLobby is the centre: it redraws, sends the entry request and
 * locks the buttons, which enterMultiplayerLobbySuccess opens again. Without a link the entry is
 * owed and made up by enterChatIfDidNotEnterOnInit. The helpers share
 * searchingForBattleInProgress, which tells whether a search is running.
 */
#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"

#include "client/arena/lobby/KrPVPWinningRewardPredicationDisplay.h"
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/arena/lobby/LadderFight.h"
#include "client/arena/lobby/LobbyChatAlerts.h"
#include "client/arena/lobby/LobbyPanels.h"
#include "client/arena/lobby/LobbySeason.h"
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/battle/versus/KrScreenVS.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/PlayerMechs.h"
#include "client/menu/KrLadderRankDisplay.h"
#include "client/quests/QuestRequests.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrKinPanels.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
const ScreenClass<KrScreenMultiPlayerLadder> KR_SCREEN_MULTI_PLAYER_LADDER;
}

// The helpers are declared first in the class, so they are built before the references to the
// buttons are bound. Their constructors may keep the reference to the screen, but must not use its
// buttons yet.
KrScreenMultiPlayerLadder::KrScreenMultiPlayerLadder()
    : fight(std::make_unique<LadderFight>(*this)), chatAlerts(std::make_unique<LobbyChatAlerts>(*this)),
      season(std::make_unique<LobbySeason>(*this)), panels(std::make_unique<LobbyPanels>(*this)),
      mcLadderRankDisplay(child("mcLadderRankDisplay")), mcKinBetPanel(child("mcKinBetPanel")),
      winningRewardPredicationDisplay(child("winningRewardPredicationDisplay")) {
    // A call through a member pointer can't use the default arguments of the declaration, so they
    // are given again in braces. Keep both in step.
    handler("refreshScreen", &KrScreenMultiPlayerLadder::refreshLobby, {true});
    handler("backClicked", &KrScreenMultiPlayerLadder::backClicked);
    handler("backClickedSub", &KrScreenMultiPlayerLadder::backClickedSub, {false});
    handler("enterMultiplayerLobbySuccess", &KrScreenMultiPlayerLadder::enterMultiplayerLobbySuccess);
    handler("enterChatIfDidNotEnterOnInit", &KrScreenMultiPlayerLadder::enterChatIfDidNotEnterOnInit);
    handler("cancelSearchForBattleSuccess", &KrScreenMultiPlayerLadder::cancelSearchForBattleSuccess, {false});
    handler("handleSearchForBattleFailed", &KrScreenMultiPlayerLadder::handleSearchForBattleFailed);
    handler("findBattleSuccess", &KrScreenMultiPlayerLadder::findBattleSuccess);
    // Operations go straight to a helper. The unique_ptrs are const, so the object bound here
    // stays the same for the screen's whole life.
    operation("zelmoraPerPlayerSelected", *fight, &LadderFight::zelmoraPerPlayerSelected);
    operation("transitionWarningGoToHanger", *fight, &LadderFight::transitionWarningGoToHanger);
    operation("transitionWarningPlay1V1", *fight, &LadderFight::transitionWarningPlay1V1);
    handler("searchingForBattleInProgress", &KrScreenMultiPlayerLadder::isSearching);
    handler("gotPVPWinningRewardPredictionData", &KrScreenMultiPlayerLadder::gotPVPWinningRewardPredictionData);
    operation("chatAlerts", *chatAlerts, &LobbyChatAlerts::chatAlerts);
    operation("addChatAlert", *chatAlerts, &LobbyChatAlerts::addChatAlert);
    operation("chatAlertClicked", *chatAlerts, &LobbyChatAlerts::chatAlertClicked);
    operation("getLadderSeasonEndRewards", *season, &LobbySeason::getLadderSeasonEndRewards);
    operation("ladderSeasonSubScreenClosed", *season, &LobbySeason::ladderSeasonSubScreenClosed);
    operation("addWinningWallMessage", *panels, &LobbyPanels::addWinningWallMessage);
    operation("refreshPlayersInLobbyText", *panels, &LobbyPanels::refreshPlayersInLobbyText);
    operation("refreshSpecialOffers", *panels, &LobbyPanels::refreshSpecialOffers);
    operation("mechsOrderChanged", *panels, &LobbyPanels::mechsOrderChanged);
    operation("refreshKin", *panels, &LobbyPanels::refreshKin);
}
// Defined here and not in the header, because the header only forward-declares the helpers and
// unique_ptr needs their full types to delete them.
KrScreenMultiPlayerLadder::~KrScreenMultiPlayerLadder() = default;

void KrScreenMultiPlayerLadder::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("multiplayerLadder");
    for (const auto* text : {"txtSeasonTitle", "txtSeasonTimeLeft", "txtPlayersInLobby"}) TextUtils::outline(child(text));
    sub(MESSAGE_KIN_READY_FOR_DISPLAY, &KrScreenMultiPlayerLadder::refreshKin);
    sub(MESSAGE_SHOP_CLOSED, &KrScreenMultiPlayerLadder::askForNewRewards);   // premium time may have been bought
    sub(MESSAGE_SECOND_PASSED, &KrScreenMultiPlayerLadder::askForNewRewards); // or be over
}

// The ways.

void KrScreenMultiPlayerLadder::chatClicked() { screensM->screenTransitionsManager()->multiplayerChatClicked(); }
void KrScreenMultiPlayerLadder::leagueClicked() { screensM->screenTransitionsManager()->communityRankingListClicked(); }
void KrScreenMultiPlayerLadder::clanClicked() { screensM->screenTransitionsManager()->communityClanClicked(); }
void KrScreenMultiPlayerLadder::shopClicked() { screensM->screenTransitionsManager()->arenaShopClicked(); }
void KrScreenMultiPlayerLadder::replaysClicked() { screensM->screenTransitionsManager()->profileReplaysClicked(); }
void KrScreenMultiPlayerLadder::changeMechsOrderClicked() { screensM->openRefreshed(SCR_CHANGE_MECHS_ORDER); }
void KrScreenMultiPlayerLadder::fightClicked() { fight->searchForBattleClicked(); }
void KrScreenMultiPlayerLadder::kinShopClicked() { screensM->openRefreshed(SCR_KIN_SHOP, "shop"); }

// Passing true counts the second mech as ready. In a rank of two mechs the builds screen therefore
// gets 2 even while that mech can't fight, where the search itself would go on with 1.
void KrScreenMultiPlayerLadder::mechBuildsClicked() {
    screensM->screenTransitionsManager()->mechBuildsClicked(fight->getSelectedMechsPerBattle(true));
    screensM->screenTransitionsManager()->cameFromMultiplayerLadder = true;
}

// Coming in.

void KrScreenMultiPlayerLadder::setUp() {
    // Runs once, on the first refreshLobby. A second run would register each listener and the
    // subscription again.
    dataM->setGameTypeAndPlayersToDefault();
    using Lobby = KrScreenMultiPlayerLadder;
    // The pairs hold references, so the buttons themselves get the listeners. Both fight buttons
    // lead to the same method, since which of them is visible depends only on whether the rank
    // sets the number of mechs.
    const std::pair<KrBasicButton&, void (Lobby::*)()> ways[]{{btnChatRoom, &Lobby::chatClicked},
                                                              {btnLeague, &Lobby::leagueClicked},
                                                              {btnClan, &Lobby::clanClicked},
                                                              {btnShop, &Lobby::shopClicked},
                                                              {btnReplays, &Lobby::replaysClicked},
                                                              {btnBack, &Lobby::backClicked},
                                                              {btnChangeMechsOrder, &Lobby::changeMechsOrderClicked},
                                                              {btnMechBuilds, &Lobby::mechBuildsClicked},
                                                              {btn1V1, &Lobby::oneMechClicked},
                                                              {btn2V2, &Lobby::twoMechsClicked},
                                                              {btn3V3, &Lobby::threeMechsClicked},
                                                              {btnSearchForBattle, &Lobby::fightClicked},
                                                              {btnSearchForBattle_withMechsPerBattle, &Lobby::fightClicked},
                                                              {btnKinShop, &Lobby::kinShopClicked}};
    for (const auto& [button, way] : ways) button.on(HIT, this, way);
    mcTopRanksInfoButton.on(POINTER_CLICK, this, &Lobby::topRanksInfoClicked);
    sub(MESSAGE_WEEKLY_RESET_OCCURED, &Lobby::refreshSearchForBattleButton);
    // Clan and shop exclude each other: exactly one is visible. The setting is read only in this
    // one-time step, so a later change doesn't reach the buttons of this screen.
    const bool hasSkills = dataM->playerSkillsManager->arePlayerSkillsEnabled();
    btnClan.setVisible(!hasSkills);
    btnShop.setVisible(hasSkills);
    winningRewardPredicationDisplay.initialize({this, &Lobby::reloadDataForWinningRewardPredication});
}

void KrScreenMultiPlayerLadder::setTexts() {
    btnClan.setText(getScreenText("clan"));
    btnShop.setText(getSpecificText("mainMenu_shop"));
    btnChatRoom.setText(getScreenText("chat"));
    btnKinShop.setText(getSpecificText("kin_storeTitle"));
    btnReplays.setText(getScreenText("replays"));
    btnLeague.setText(getScreenText("league"));
    // The same caption serves both, because refreshMechsPerBattleButtons never shows the two
    // together.
    for (KrBasicButton* button : {&btnMechBuilds, &btnChangeMechsOrder}) button->setText(getSpecificText("inspectPlayer_mechs"));
    for (KrBasicButton* button : {&btnSearchForBattle, &btnSearchForBattle_withMechsPerBattle}) button->setText(getScreenText("fight"));
    panels->setTexts();
}

// May be called at any time to start the lobby afresh, also after a failed search or a new login.
// It ends with locked buttons, whatever their state was before.
void KrScreenMultiPlayerLadder::refreshLobby(bool withChat) {
    // exchange returns the old value, so setUp runs only while the flag is still false. It has to
    // come first, since the steps below work on the finished buttons.
    if (!std::exchange(_isSetUp, true)) setUp();
    languageUpdate();
    mcLadderRankDisplay.addRank();
    mcLadderRankDisplay.keepsStars = true;
    mcLadderRankDisplay.showRankInfo();
    // Read once, so that chat, the owed entry and the entry request all go by the same answer even
    // if the link changes meanwhile.
    const bool isConnected = remoteM->socketM->isConnected();
    if (withChat && isConnected) dataM->chatData->enterChat();
    panels->refreshSpecialOffers();
    searchingForBattleInProgress = false;
    chatAlerts->refresh();
    refreshSearchForBattleButton();
    refreshMechsPerBattleButtons();
    if (dataM->playerMechs->areMechsReadyForBattle()) screensM->addIfNotOpened(SCR_VS); // hidden: its pictures are built meanwhile
    panels->turnSunRays();
    season->countDown();
    // Without a link nothing is requested now, and the flag lets enterChatIfDidNotEnterOnInit do
    // it later. A refresh with a link clears an older debt, so the lobby isn't entered twice.
    _owesEntry = !isConnected;
    if (isConnected) enterLobby();
    panels->refreshKin();
    // Must come after refreshMechsPerBattleButtons, which enables the sizes the player has
    // unlocked. The other way round, 1 VS 1 could be clicked before the server has let the player
    // in.
    disableAllButtons();
    panels->showReminders();
    // Everything below depends on this service, so steps that the lobby needs in any case belong
    // above this line.
    if (!dataM->gameOfWhalesM->isEnabled()) return;
    dataM->gameOfWhalesM->updateUserProfile();
    dataM->gameOfWhalesM->getOffers();
}

void KrScreenMultiPlayerLadder::onEnterFrameTrigger() {
    // Off display the alerts and the rank's animation stand still and go on from where they were.
    if (!isOnDisplay()) return;
    chatAlerts->step();
    mcLadderRankDisplay.onEnterFrameTrigger();
}

void KrScreenMultiPlayerLadder::refreshKin() { panels->refreshKin(); }

void KrScreenMultiPlayerLadder::enterLobby() { remoteM->battle->enterMultiplayerLobby(); }

/// The login that led here is over. What is new waits until the player has heard of the last season.
void KrScreenMultiPlayerLadder::enterMultiplayerLobbySuccess() {
    enableAllButtons();
    askForNewRewards();
    if (!season->isEndOnShow()) panels->showEntryPopup();
}

// Pays the debt left by refreshLobby. The flag is cleared in the same step, so a repeated call
// does nothing. The chat is entered here even if that refresh was asked to leave it out.
void KrScreenMultiPlayerLadder::enterChatIfDidNotEnterOnInit() {
    if (!std::exchange(_owesEntry, false)) return;
    dataM->chatData->enterChat();
    enterLobby();
}

// The search is cancelled first, because that enables the buttons, and refreshLobby then locks
// them until the new entry is answered. In the opposite order they would be open too early. The
// versus screen isn't removed here, as closeVersusScreen keeps its default of false.
void KrScreenMultiPlayerLadder::newPlayerData() {
    cancelSearchForBattleSuccess();
    refreshLobby();
    const bool hasHighRewards = dataM->pvpWinningRewardPredictionData->highRewardsLeftToday() > 0;
    if (hasHighRewards) winningRewardPredicationDisplay.showRewardPrediction(); // premium time or a new day may have come with the login
}

// What a win brings.

void KrScreenMultiPlayerLadder::reloadDataForWinningRewardPredication() {
    // The player has asked for this, so a waiting message is put up.
    // gotPVPWinningRewardPredictionData takes it down when the data is there.
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->quests->getQuestsData();
}

// Called every second through the subscription in initialize, so it has to be quiet most of the
// time. Data that is still current stops it, and so does an open request: with an answer that
// takes five seconds, about five requests would otherwise go out.
void KrScreenMultiPlayerLadder::askForNewRewards() {
    if (dataM->pvpWinningRewardPredictionData->isOutdated() && !remoteM->openRequests->isOpen("KRV_QUEST_GET_DATA"))
        remoteM->socketM->quests->getQuestsData();
}

// Answers both the player's own reload and the silent requests of askForNewRewards, so endWaiting
// is also called when this screen has put up no waiting message.
void KrScreenMultiPlayerLadder::gotPVPWinningRewardPredictionData() {
    screensM->screenConfirmation()->endWaiting();
    winningRewardPredicationDisplay.showRewardPrediction();
    if (!searchingForBattleInProgress) panels->refreshKin(); // a new day brings more; a bet that has been placed stays
}

// Buttons.

std::vector<KrBasicButton*> KrScreenMultiPlayerLadder::ways() {
    // A new button belongs in this list, or it stays usable while the lobby is locked. Hidden
    // buttons are included, so their state is right when they appear. The fight and its sizes are
    // handled apart, because the sizes also depend on what is unlocked.
    return {&btnClan, &btnShop, &btnLeague, &btnReplays, &btnBack, &btnChangeMechsOrder, &btnMechBuilds, &btnChatRoom, &btnKinShop};
}

void KrScreenMultiPlayerLadder::disableAllButtons() {
    mcKinBetPanel.disableMe();
    for (KrBasicButton* button : ways()) button->disableMe();
    for (KrBasicButton* button : {&btnSearchForBattle, &btnSearchForBattle_withMechsPerBattle}) button->disableMe();
    for (KrBasicSelectable* button : {&btn1V1, &btn2V2, &btn3V3}) button->disableMe();
    // The offers are a screen of their own that may not be open, hence the call that reaches it
    // only if it is.
    screensM->tellIfOpened(SCR_SPECIAL_OFFERS, "disableMe");
}

void KrScreenMultiPlayerLadder::enableAllButtons() {
    mcKinBetPanel.enableMe();
    for (KrBasicButton* button : ways()) button->enableMe();
    for (KrBasicButton* button : {&btnSearchForBattle, &btnSearchForBattle_withMechsPerBattle}) button->enableMe();
    screensM->tellIfOpened(SCR_SPECIAL_OFFERS, "enableMe");
    // The three sizes are left to this call instead of a loop that enables them all. With one mech
    // unlocked, 2 VS 2 and 3 VS 3 must stay disabled.
    refreshMechsPerBattleButtons();
}

// Besides drawing, this enables the unlocked sizes. Whoever calls it while the lobby is locked has
// to disable the buttons afterwards, as refreshLobby does.
void KrScreenMultiPlayerLadder::refreshMechsPerBattleButtons() {
    const uint32_t unlocked = KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked(),
                   chosen = dataM->myProfile()->lastSelectedMechsPerBattle;
    const bool hasBuilds = dataM->mechBuildsM->isEnabled();
    btnMechBuilds.setVisible(hasBuilds);
    // With a single mech there is nothing to reorder, and where builds are enabled their button
    // takes this place.
    btnChangeMechsOrder.setVisible(!hasBuilds && unlocked >= 2);
    for (const auto& [button, mechs] : {std::pair(&btn1V1, 1U), std::pair(&btn2V2, 2U), std::pair(&btn3V3, 3U)}) {
        // When the rank sets the number of mechs the player has no choice, so the sizes are
        // hidden. Their state is still kept up to date below.
        button->setVisible(!fight->isRankBased());
        button->setText(std::to_string(mechs) + " VS " + std::to_string(mechs));
        button->setSelected(mechs == chosen);
        // The lower bound of 1 keeps 1 VS 1 open even if no mech counts as unlocked. With two
        // unlocked, 1 and 2 pass, and 3 is locked and disabled.
        if (mechs <= std::max(unlocked, 1U)) {
            button->enableMe();
        } else {
            button->lock();
            button->disableMe();
        }
    }
}

// Stores the choice in the profile, where LadderFight reads it when the search starts. The value
// isn't checked, as the three callers pass 1, 2 and 3.
void KrScreenMultiPlayerLadder::chooseMechs(uint32_t mechsPerBattle) {
    dataM->myProfile()->lastSelectedMechsPerBattle = mechsPerBattle;
    refreshMechsPerBattleButtons();
}

// Shows one of two fight buttons: the plain one where the player picks the size, the other where
// the rank sets it. The weekly reset calls this too, outside any refresh of the lobby.
void KrScreenMultiPlayerLadder::refreshSearchForBattleButton() {
    const bool isTopRank = fight->isRankBased() && fight->isTopRank();
    mcTopRanksInfoButton.setVisible(isTopRank);
    btnSearchForBattle.setVisible(!fight->isRankBased());
    btnSearchForBattle_withMechsPerBattle.setVisible(fight->isRankBased());
    if (!fight->isRankBased()) return;
    const int32_t mechs = fight->getNumberOfMechsPerPlayerInRank();
    // Anything but 2 or 3 is shown as 1, so a setting of 0 or 4 reads 1 VS 1. The -1 for free
    // choice can't arrive here, because of the return above.
    const std::string number = std::to_string(mechs == 2 || mechs == 3 ? mechs : 1), size = number + " VS " + number;
    btnSearchForBattle_withMechsPerBattle.setSubText(isTopRank ? "" : size);
    // Both texts are written each time, one of them empty. A player who leaves the top ranks thus
    // loses the old subtitle, and one who enters them loses the old size line.
    updateTextInBox(btnSearchForBattle_withMechsPerBattle.child("txtTopRanksSubTitle"),
                    isTopRank ? getScreenText("topRanks") + "<BR>" + size : "");
    // The conversion is spelled out because a member call doesn't trigger an implicit one, unlike
    // binding child to a reference as the fields do.
    btnSearchForBattle_withMechsPerBattle.child("mcBattleTypeBackground").operator Clip&().stopAt(isTopRank ? "topRanks" : "regular");
}

void KrScreenMultiPlayerLadder::topRanksInfoClicked() {
    // Added before it is looked up, so that getScreen finds the popup and its pointer can be used
    // at once.
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup9_topRanks");
    screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
        ->displayYesNoPopup(getScreenText("topRanksTitle"), getScreenText("topRanksInfo"), "", {}, {}, getGeneralText("OK"));
}

// The search ends.

void KrScreenMultiPlayerLadder::cancelSearchForBattleSuccess(bool closeVersusScreen) {
    // Works without a running search too, as newPlayerData needs: the buttons open and the flag
    // falls in any case.
    enableAllButtons();
    if (closeVersusScreen) screensM->removeScreen(SCR_VS);
    searchingForBattleInProgress = false;
}

// The versus screen is told first, so that it ends its own part. refreshLobby then asks for entry
// again, which locks the buttons just enabled until the server answers.
void KrScreenMultiPlayerLadder::handleSearchForBattleFailed() {
    screensM->tell(SCR_VS, "cancelSearchForBattleSuccess");
    cancelSearchForBattleSuccess();
    refreshLobby();
    screensM->screenConfirmation()->displayCustomMessage(getScreenText("searchFailed"));
}

// The search flag stays true on this way. If the lobby is removed now, notifyRemoved sees no
// aborted search and leaves a visible versus screen standing.
void KrScreenMultiPlayerLadder::findBattleSuccess() { screensM->screenNavigation->leaveForBattle(); }

// Leaving.

void KrScreenMultiPlayerLadder::backClickedSub(bool toUpgrade) {
    const auto hub = screensM->screenTransitionsManager();
    toUpgrade ? hub->upgrade() : hub->mainMenu();
}

void KrScreenMultiPlayerLadder::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    screensM->removeScreen(SCR_SELECT_ZELMORA_PER_PLAYER);
    // May be null: refreshLobby adds this screen only when the mechs are ready.
    const auto versus = screensM->getScreen<KrScreenVS>(SCR_VS);
    const bool isClosing = versus && versus->isSearchAborted && !searchingForBattleInProgress; // it would stay, hidden
    // A hidden one was only prepared and goes with the lobby. A visible one stays while its search
    // runs, and goes if that search was aborted and the flag has fallen.
    if (versus && (!versus->isVisible() || isClosing)) screensM->removeScreen(SCR_VS);
    panels->remove();
    chatAlerts->removeAll();
    tooltip->hideToolTip();
    // Otherwise a tween could go on changing a screen that has been taken down.
    stopTweensOf(this);
}
