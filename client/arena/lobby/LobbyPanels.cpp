/*
 * Fills the lobby around the fight button: the wall of winners, the number of players, the place
 * shared by offer and replay channel, the wallet, and hints at the next step. The refresh methods
 * read the current state from the managers and set their panels anew, so they can be called
 * whenever something has changed. Only the winners and the tutorial arrow are kept here, and the
 * winners are held as finished lines, which is why setTexts() drops them. remove() takes away the
 * screens that were opened beside the lobby and stills the arrow.
 */
#include "client/arena/lobby/LobbyPanels.h"

#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/campaign/KrMultiplayerCallToActionHelper.h"
#include "client/campaign/KrNukesResolver.h"
#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrKinManager.h"
#include "client/services/KrKinPanels.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/utils/RandomUtils.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

namespace {
constexpr size_t WINNING_WALL_MAX_MESSAGES = 5;
constexpr double SUN_RAYS_ALPHA_MIN = 0.1, SUN_RAYS_ALPHA_MAX = 0.5;
constexpr double SIZE_OF_BANNER = 0.818, FROM_THE_RIGHT = 180;
constexpr uint32_t TICKS_TO_ARROW = 10;
}

LobbyPanels::LobbyPanels(KrScreenMultiPlayerLadder& lobby) : ScreenSubject(lobby, "multiplayerLadder"), lobby(lobby) {}
LobbyPanels::~LobbyPanels() = default;

void LobbyPanels::setTexts() {
    _winners.clear(); // they are in the old language
    showWinners();
    lobby.write("txtSeasonTitle", getScreenText("seasonEndsIn"));
    refreshPlayersInLobbyText();
}

void LobbyPanels::remove() {
    // The offer and the two panels are not taken away with the lobby's own nodes, so they are
    // closed one by one. getScreen() may find nothing, as the channel is there only when no offer
    // took its place.
    KrSpecialOffersManager::gi()->removeSpecialOffer();
    for (const std::string_view panel : {SCR_YOUTUBE_VIDS_GUID, SCR_TQTV})
        if (const auto screen = screensM->getScreen(panel)) screen->removeMe();
    // The controller is kept, and showReminders() uses it again. Before its first call there is
    // none.
    if (_arrow) _arrow->deactivateTutorialArrow();
}

// The sun.

void LobbyPanels::turnSunRays() {
    // The middle ray starts dark and brightens while the outer two start bright and dim, so they
    // don't pulse together.
    for (const auto& [ray, isBrightening] : {std::pair("mcRay1", false), std::pair("mcRay2", true), std::pair("mcRay3", false)}) {
        lobby.find(ray)->setAlpha(isBrightening ? SUN_RAYS_ALPHA_MIN : SUN_RAYS_ALPHA_MAX);
        fade(ray, isBrightening);
    }
}

/// And back again, for ever.
void LobbyPanels::fade(std::string_view ray, bool isBrightening) {
    // Length and pause are drawn anew for each direction, so the rays drift apart over time. The
    // callback keeps ray as a view, so the name must outlive the tween; the literals in
    // turnSunRays() do.
    tween(*lobby.find(ray), &lobby)
        .seconds(RandomUtils::getRandom(2., 4.))
        .delay(RandomUtils::getRandom(1., 2.))
        .to(ALPHA, isBrightening ? SUN_RAYS_ALPHA_MAX : SUN_RAYS_ALPHA_MIN)
        .then([=, this] { fade(ray, !isBrightening); });
}

// Who is there.

void LobbyPanels::addWinningWallMessage(std::string_view line) {
    _winners.emplace_back(line);
    // The sixth line pushes out the first. showWinners() may drop more if the lines are long.
    if (_winners.size() > WINNING_WALL_MAX_MESSAGES) _winners.pop_front();
    showWinners();
}

void LobbyPanels::showWinners() {
    std::string all;
    for (const std::string& winner : _winners) all += (all.empty() ? "" : "<BR>") + winner;
    TextField& wall = lobby.child("txtWinningWall");
    lobby.write("txtWinningWall", all, true);
    // Scrolls to the end, so the newest line is in view. If the first visible row is still 0 after
    // that, everything fits.
    wall.setFirstVisibleRow(wall.lastFirstRow());
    if (wall.firstVisibleRow() == 0 || _winners.size() == 1) return;
    // A line dropped here is gone for good, not just hidden. Each round removes one and writes the
    // rest again; if only the last three of five fit, two rounds go by. A single line stays even
    // if it is too long, which also ends the recursion.
    _winners.pop_front(); // rather than half a sentence at the top
    showWinners();
}

void LobbyPanels::refreshPlayersInLobbyText() {
    lobby.write("txtPlayersInLobby", TextChanges::replaceStringInText(getScreenText("playersInLobby"), "%PLAYERS%",
                                                                      TextUtils::getNumberWithComma(dataM->chatData->totalPlayersInLobby)));
}

// Offers and the replay channel.

void LobbyPanels::refreshSpecialOffers() {
    dataM->screenNotes->starterPack_goBackToScreen = "multiplayerLadder";
    // The banner is tried first, and only then is hasSpecialOffers() asked which of the two gets
    // the place.
    KrSpecialOffersManager& offers = *KrSpecialOffersManager::gi();
    offers.showBigBanner(*lobby.find("mcSpecialOffersLocation"), SIZE_OF_BANNER);
    if (offers.hasSpecialOffers()) {
        if (const auto channel = screensM->getScreen(SCR_TQTV)) channel->removeMe();
        return;
    }
    offers.removeSpecialOffer(); // one that has ended would lie under the channel
    // An open channel is left alone, so a refresh doesn't start it again. A new one is added
    // first, as the two messages after it are meant for the open screen.
    if (!screensM->isScreenOpened(SCR_TQTV)) {
        screensM->addScreen(SCR_TQTV, false);
        screensM->tell(SCR_TQTV, "addMe", "multiplayerLadder");
        screensM->tell(SCR_TQTV, "refreshWatchReplay");
    }
}

void LobbyPanels::mechsOrderChanged() {
    if (dataM->myProfile()->starterPacks->improveYourMechStarterPackOffer.isNothing()) return;
    // The offer screen goes first, so that refreshSpecialOffers() sets up the banner anew for the
    // changed order. Without an offer to improve a mech the order doesn't matter, and nothing is
    // touched.
    screensM->removeScreen(SCR_SPECIAL_OFFERS);
    refreshSpecialOffers();
}

// The wallet.

void LobbyPanels::refreshKin() {
    KrKinBetPanel& bet = lobby.child("mcKinBetPanel");
    KrKinClaimPanel& claim = lobby.child("mcKinClaimPanel");
    Node& shop = *lobby.find("btnKinShop");
    // All three are hidden first, so each way out below only has to show its own. A wallet that is
    // not enabled leaves none of them.
    for (Node* panel : std::initializer_list<Node*>{&bet, &claim, &shop}) panel->setVisible(false);
    KrKinManager& wallet = *dataM->kinM;
    if (!wallet.isEnabled()) return;
    // Claiming goes before betting: while there is Kin to claim, betting is switched off and
    // neither the bet panel nor the shop button shows.
    if (wallet.canClaimKin()) {
        wallet.deactivateBetting(false);
        claim.setVisible(true);
        claim.refreshData();
        return;
    }
    wallet.activateBetting(true);
    bet.setVisible(true);
    bet.refreshData();
    shop.setVisible(true);
}

// What to do next.

void LobbyPanels::showReminders() {
    const KrPlayerSkillsManager& skills = *dataM->playerSkillsManager;
    const auto shopReminder = lobby.find("mcArenaShopReminder");
    shopReminder->setVisible(skills.arePlayerSkillsEnabled() && skills.canPlayerBuyHighestLevelAvailableSkill());
    shopReminder->setTakesInput(false); // a tap on it is meant for the shop's button beneath
    // Made at the first call and kept, so later calls only switch the same arrow on or off.
    if (!_arrow) {
        Clip& arrow = lobby.child("mcTutorialArrow");
        arrow.stopAt("animOn");
        _arrow = make<KrTutorialArrowController>(&arrow);
    }
    if (!KrMultiplayerCallToActionHelper::shouldDirectPlayerToMultiplayer()) return _arrow->deactivateTutorialArrow();
    const Node& fight = lobby.btnSearchForBattle;
    // The arrow points at a spot inside the button, a third of the way across and two fifths down.
    // For a button 240 wide and 100 high that is 80 to the right of its corner and 40 below it.
    _arrow->activateTutorialArrowWithTimer(lobby, {fight.x() + fight.width() / 3, fight.y() + fight.height() * 0.4}, FROM_THE_RIGHT,
                                           TICKS_TO_ARROW);
}

/// Whoever is in the Kin store by now stays there: it would lie over the place that this leads to, without a way out.
void LobbyPanels::showEntryPopup() {
    if (screensM->isScreenOpened(SCR_KIN_SHOP)) return;
    // The order is the priority: a level-up comes before a new content pack, and both end the
    // method, so whatever is further down waits for another entry.
    if (dataM->myProfile()->hasPandingLevelUp()) return KrLevelUpManager::gi()->displayLevelUpPopUp();
    if (dataM->contentPackResolver->didUnlockNewContentPackID()) {
        KrScreenTransitionsManager& hub = *screensM->screenTransitionsManager();
        hub.contentPackLibraryClicked();
        // Set after the click has been handled, so this value stands whatever the call did with
        // the flag.
        hub.cameFromMultiplayerLadder = true;
        return;
    }
    dataM->mechBoostRecommender->showBoostRecommendation(KrMechBoostRecommender::ORIGIN_PVP);
    // showBoostRecommendation() isn't asked for a result; whether it had something to recommend
    // shows in its screen being open.
    if (screensM->isScreenOpened(SCR_BOOST_ITEM_RECOMMENDATION)) return;
    KrNukesResolver::gi()->displayNukesMaxedPopup();
    after(0, &lobby, [this] { dataM->offers->tryToShowStarterPackAfterOnlineBattles(); }); // what the player comes from is still there
}
