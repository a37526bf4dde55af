/*
 * Runs the arena's lobby, from which the player goes to other screens or looks for a battle.
 * refreshLobby() is the way in: it wires the buttons once, enters the server's lobby and leaves
 * the buttons disabled, or notes a debt in _owesEntry when there is no connection. LadderFight
 * handles the fight button and knows whether the rank sets the size of the battle. The outcome of
 * a search comes back through the handlers registered in the constructor, which either give the
 * buttons back or change over to the battle screens.
 */
#include "client/arena/KrScreenMultiPlayerLadder.h"

#include "client/arena/KrPlayerSkillsManager.h"
#include "client/arena/LadderFight.h"
#include "client/battle/BattleState.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/workshop/KrMechBuildsManager.h"

namespace {
const ScreenClass<KrScreenMultiPlayerLadder> KR_SCREEN_MULTI_PLAYER_LADDER;
}

KrScreenMultiPlayerLadder::KrScreenMultiPlayerLadder() : fight(std::make_unique<LadderFight>(*this)) {
    // Others reach these methods by name, as with screensM->tell(). The name "refreshScreen" leads
    // to refreshLobby() here, so renaming a method is harmless but changing a string is not.
    handler("refreshScreen", &KrScreenMultiPlayerLadder::refreshLobby, {true});
    handler("backClicked", &KrScreenMultiPlayerLadder::backClicked);
    handler("backClickedSub", &KrScreenMultiPlayerLadder::backClickedSub, {false});
    handler("enterMultiplayerLobbySuccess", &KrScreenMultiPlayerLadder::enterMultiplayerLobbySuccess);
    handler("enterChatIfDidNotEnterOnInit", &KrScreenMultiPlayerLadder::enterChatIfDidNotEnterOnInit);
    handler("cancelSearchForBattleSuccess", &KrScreenMultiPlayerLadder::cancelSearchForBattleSuccess, {false});
    handler("handleSearchForBattleFailed", &KrScreenMultiPlayerLadder::handleSearchForBattleFailed);
    handler("findBattleSuccess", &KrScreenMultiPlayerLadder::findBattleSuccess);
    // These names go straight to the fight object, which the initializer list has already created.
    operation("zelmoraPerPlayerSelected", *fight, &LadderFight::zelmoraPerPlayerSelected);
    operation("transitionWarningGoToHanger", *fight, &LadderFight::transitionWarningGoToHanger);
    operation("transitionWarningPlay1V1", *fight, &LadderFight::transitionWarningPlay1V1);
}
KrScreenMultiPlayerLadder::~KrScreenMultiPlayerLadder() = default;

void KrScreenMultiPlayerLadder::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("multiplayerLadder");
}

// The ways.

void KrScreenMultiPlayerLadder::chatClicked() { screensM->screenTransitionsManager()->multiplayerChatClicked(); }
void KrScreenMultiPlayerLadder::leagueClicked() { screensM->screenTransitionsManager()->communityRankingListClicked(); }
void KrScreenMultiPlayerLadder::clanClicked() { screensM->screenTransitionsManager()->communityClanClicked(); }
void KrScreenMultiPlayerLadder::shopClicked() { screensM->screenTransitionsManager()->arenaShopClicked(); }
void KrScreenMultiPlayerLadder::replaysClicked() { screensM->screenTransitionsManager()->profileReplaysClicked(); }
void KrScreenMultiPlayerLadder::changeMechsOrderClicked() { screensM->openRefreshed(SCR_CHANGE_MECHS_ORDER); }
void KrScreenMultiPlayerLadder::fightClicked() { fight->searchForBattleClicked(); }

void KrScreenMultiPlayerLadder::mechBuildsClicked() {
    screensM->screenTransitionsManager()->mechBuildsClicked(fight->getSelectedMechsPerBattle(true));
    // Set after the call, so mechBuildsClicked() itself still sees the earlier value.
    screensM->screenTransitionsManager()->cameFromMultiplayerLadder = true;
}

// Coming in.

void KrScreenMultiPlayerLadder::setUp() {
    dataM->setGameTypeAndPlayersToDefault();
    using Lobby = KrScreenMultiPlayerLadder;
    // Both fight buttons lead the same way, as just one of them is visible at a time; see
    // refreshSearchForBattleButton().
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
                                                              {btnSearchForBattle_withMechsPerBattle, &Lobby::fightClicked}};
    for (const auto& [button, way] : ways) button.on(HIT, this, way);
    sub("WeeklyResetOccured", &KrScreenMultiPlayerLadder::refreshSearchForBattleButton);

    btnClan.setText(getScreenText("clan"));
    btnShop.setText(getSpecificText("mainMenu_shop"));
    btnChatRoom.setText(getScreenText("chat"));
    btnReplays.setText(getScreenText("replays"));
    btnLeague.setText(getScreenText("league"));
    for (KrBasicButton* button : {&btnSearchForBattle, &btnSearchForBattle_withMechsPerBattle}) button->setText(getScreenText("fight"));
    const bool hasSkills = dataM->playerSkillsManager->arePlayerSkillsEnabled();
    // Clan and shop exclude each other: with skills to buy the shop is shown, without them the
    // clan.
    btnClan.setVisible(!hasSkills);
    btnShop.setVisible(hasSkills);
}

void KrScreenMultiPlayerLadder::refreshLobby(bool withChat) {
    // setUp() runs on the first refresh alone; a second run would attach the button handlers
    // again.
    if (!std::exchange(_isSetUp, true)) setUp();
    const bool isConnected = remoteM->socketM->isConnected();
    if (withChat && isConnected) dataM->chatData->enterChat();
    searchingForBattleInProgress = false;
    refreshSearchForBattleButton();
    refreshMechsPerBattleButtons();
    if (dataM->playerMechs->areMechsReadyForBattle()) screensM->addIfNotOpened(SCR_VS); // hidden: its pictures are built meanwhile
    // Without a connection the entry is owed, and enterChatIfDidNotEnterOnInit() makes up for it.
    // A refresh with a connection clears an older debt, so the lobby is not entered twice.
    _owesEntry = !isConnected;
    if (isConnected) enterLobby();
    // Has to follow refreshMechsPerBattleButtons(), which enables the buttons for the unlocked
    // sizes.
    disableAllButtons();
    dataM->mechBoostRecommender->showBoostRecommendation(KrMechBoostRecommender::ORIGIN_PVP);
}

void KrScreenMultiPlayerLadder::enterLobby() { remoteM->enterMultiplayerLobby(); }

void KrScreenMultiPlayerLadder::enterChatIfDidNotEnterOnInit() {
    // Reads and clears the debt in one go, so a repeated call does nothing.
    if (!std::exchange(_owesEntry, false)) return;
    dataM->chatData->enterChat();
    enterLobby();
}

void KrScreenMultiPlayerLadder::notifyClientDataReloaded() {
    // The cancelling comes first because it enables the buttons; after refreshLobby() it would
    // undo the disabling there.
    cancelSearchForBattleSuccess();
    refreshLobby();
}

// Buttons.

std::vector<KrBasicButton*> KrScreenMultiPlayerLadder::ways() {
    // Shared by disabling and enabling, so a button added here is covered by both. The fight and
    // size buttons are treated apart.
    return {&btnClan, &btnShop, &btnLeague, &btnReplays, &btnBack, &btnChangeMechsOrder, &btnMechBuilds, &btnChatRoom};
}

void KrScreenMultiPlayerLadder::disableAllButtons() {
    for (KrBasicButton* button : ways()) button->disableMe();
    for (KrBasicButton* button : {&btnSearchForBattle, &btnSearchForBattle_withMechsPerBattle}) button->disableMe();
    for (KrBasicSelectable* button : {&btn1V1, &btn2V2, &btn3V3}) button->disableMe();
}

void KrScreenMultiPlayerLadder::enableAllButtons() {
    for (KrBasicButton* button : ways()) button->enableMe();
    for (KrBasicButton* button : {&btnSearchForBattle, &btnSearchForBattle_withMechsPerBattle}) button->enableMe();
    // The size buttons are not simply enabled: this call leaves those beyond the unlocked mech
    // slots locked.
    refreshMechsPerBattleButtons();
}

void KrScreenMultiPlayerLadder::refreshMechsPerBattleButtons() {
    const uint32_t unlocked = KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked(),
                   chosen = dataM->myProfile()->lastSelectedMechsPerBattle;
    const bool hasBuilds = dataM->mechBuildsM->isEnabled();
    btnMechBuilds.setVisible(hasBuilds);
    // The order can be changed here only where builds are not enabled, and it takes two mechs to
    // have an order.
    btnChangeMechsOrder.setVisible(!hasBuilds && unlocked >= 2);
    for (const auto& [button, mechs] : {std::pair(&btn1V1, 1U), std::pair(&btn2V2, 2U), std::pair(&btn3V3, 3U)}) {
        button->setVisible(!fight->isRankBased());
        button->setText(std::to_string(mechs) + " VS " + std::to_string(mechs));
        button->setSelected(mechs == chosen);
        // With 2 slots unlocked, 1 VS 1 and 2 VS 2 can be pressed and 3 VS 3 is locked. The lower
        // bound keeps 1 VS 1 open even if the count is 0.
        if (mechs <= std::max(unlocked, 1U)) {
            button->enableMe();
        } else {
            button->lock();
            button->disableMe();
        }
    }
}

// The choice is kept in the profile, not in the buttons; the refresh reads it from there to mark
// the selected one.
void KrScreenMultiPlayerLadder::chooseMechs(uint32_t mechsPerBattle) {
    dataM->myProfile()->lastSelectedMechsPerBattle = mechsPerBattle;
    refreshMechsPerBattleButtons();
}

// In rank-based play the rank decides the number of mechs, so the size buttons give way to one
// fight button that names it, such as "Top ranks: 3 VS 3". The number is held between 1 and 3.
void KrScreenMultiPlayerLadder::refreshSearchForBattleButton() {
    btnSearchForBattle.setVisible(!fight->isRankBased());
    btnSearchForBattle_withMechsPerBattle.setVisible(fight->isRankBased());
    if (!fight->isRankBased()) return;
    const std::string number = std::to_string(std::clamp(fight->getNumberOfMechsPerPlayerInRank(), 1, 3));
    btnSearchForBattle_withMechsPerBattle.setSubText((fight->isTopRank() ? "Top ranks: " : "") + number + " VS " + number);
}

// The search ends.

void KrScreenMultiPlayerLadder::cancelSearchForBattleSuccess(bool closeVersusScreen) {
    enableAllButtons();
    if (closeVersusScreen) screensM->removeScreen(SCR_VS);
    searchingForBattleInProgress = false;
}

void KrScreenMultiPlayerLadder::handleSearchForBattleFailed() {
    // The versus screen is told first, while it may still be open. Then this screen ends its own
    // search, and refreshLobby() enters the lobby anew; the message comes last, on top of the
    // restored state.
    screensM->tell(SCR_VS, "cancelSearchForBattleSuccess");
    cancelSearchForBattleSuccess();
    refreshLobby();
    screensM->screenConfirmation()->displayCustomMessage("Could not search for battle, please try again");
}

void KrScreenMultiPlayerLadder::findBattleSuccess() {
    // Holds the screens manager and not this screen, since the steps inside remove the current
    // screen and may run later, as the black screen's callback. The battle screens are added
    // before the old ones go.
    const auto leave = [screens = Ref<KrScreensManager>(screensM.get())] {
        screens->screenNavigation->addBattleScreens();
        screens->screenTransitionsManager()->removeCurrentScreen();
        screens->screenTransitionsManager()->removeMe();
        screens->removeScreen(SCR_CONFIRMATION);
    };
    // With the versus screen open the change happens at once; otherwise it is handed to the black
    // screen.
    screensM->isScreenOpened(SCR_VS) ? leave() : screensM->screenBlack()->activateBlackScreen(leave);
}

// Leaving.

void KrScreenMultiPlayerLadder::backClickedSub(bool toUpgrade) {
    const auto hub = screensM->screenTransitionsManager();
    toUpgrade ? hub->upgrade() : hub->mainMenu();
}

void KrScreenMultiPlayerLadder::removeMe() {
    const auto versus = screensM->getScreen(SCR_VS);
    // Takes away the versus screen that refreshLobby() prepared and nobody got to see. A visible
    // one is left alone, because it is in use.
    if (versus && !versus->isVisible()) screensM->removeScreen(SCR_VS);
    tooltip->hideToolTip();
    KrBaseScreen::removeMe();
}
