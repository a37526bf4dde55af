/*
 * Leads the versus screen from its opening to the battle. activateScreen resets the state and
 * opens the frame, openingEnded starts the search, and battleStarted reveals the opponent after a
 * wait; then either the picking of mechs goes on or the battle starts and the screen closes. A
 * wish to close that comes before the opening has ended is kept in _waitingToCloseScreen and
 * carried out by openingEnded. Waiting steps are tweens that belong to the screen, so stopTweensOf
 * ends them together with its movements.
 */
#include "client/battle/versus/KrScreenVS.h"

#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/battle/BattleState.h"
#include "client/battle/versus/VersusFrame.h"
#include "client/battle/versus/VersusFurtherMechs.h"
#include "client/battle/versus/VersusMechs.h"
#include "client/battle/versus/VersusPicking.h"
#include "client/battle/versus/VersusSearch.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/services/KrKinManager.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"
#include "runtime/text/Markup.h"

namespace {
const ScreenClass<KrScreenVS> KR_SCREEN_VS;

constexpr double SECONDS_BEFORE_REVEAL = 0.3, SECONDS_OF_REVEAL = 1.5;
constexpr int LONGEST_WAIT_FOR_BOT = 4; // seconds
constexpr std::string_view UNKNOWN_NAME = "???";
}

// The helpers are made before btnCancel and the picture references, which the class declares after
// them. Their constructors may keep the screen, but must not use those members yet.
KrScreenVS::KrScreenVS()
    : mechs(std::make_unique<VersusMechs>(*this)), frame(std::make_unique<VersusFrame>(*this)),
      search(std::make_unique<VersusSearch>(*this)), picking(std::make_unique<VersusPicking>(*this)),
      furtherMechs(std::make_unique<VersusFurtherMechs>(*this)) {
    member("btnCancel", btnCancel);
    handler("initialize", &KrScreenVS::initializeFor);
    handler("activateScreen", &KrScreenVS::activateScreen, {Argument()});
    handler("introduceAs", &KrScreenVS::introduceAs);
    handler("addStartPVEBattleFunction", &KrScreenVS::addStartPVEBattleFunction);
    handler("battleStarted", &KrScreenVS::battleStarted, {false, false});
    handler("notifyBattleFinishedBeforeStart", &KrScreenVS::notifyBattleFinishedBeforeStart);
    handler("notifyBattleResultsCeremonyFinished", &KrScreenVS::notifyBattleResultsCeremonyFinished);
    // Operations are bound straight to the helper that carries them out, handlers to the screen
    // itself. The helpers are const members and live as long as the screen, so these bindings stay
    // valid.
    operation("addSearchForBattleFunction", *search, &VersusSearch::addSearchForBattleFunction);
    operation("triggerSearchForBattleCall", *search, &VersusSearch::triggerSearchForBattleCall, {false});
    operation("cancelClicked", *search, &VersusSearch::cancelClicked);
    operation("cancelSearchForBattleFailed", *search, &VersusSearch::cancelSearchForBattleFailed);
    operation("cancelSearchForBattleSuccess", *search, &VersusSearch::cancelSearchForBattleSuccess);
    operation("startPickMechFlow", *picking, &VersusPicking::startPickMechFlow);
    operation("notifyMechSelectionConfirmed", *picking, &VersusPicking::notifyMechSelectionConfirmed);
    operation("addInstantMultipleMechs", *furtherMechs, &VersusFurtherMechs::addInstantMultipleMechs);
}
KrScreenVS::~KrScreenVS() = default;

void KrScreenVS::initializeFor(bool onlineBattle) {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("vs");
    _onlineBattle = onlineBattle;
    // Has to come before the next line, which uses btnCancel, the member registered under this
    // same name in the constructor.
    screensM->buttonFactory->createButtonFromSizer(SCR_VS, "btnCancel", "pictureE");
    btnCancel->initialize("", "", externalAssetsM->getAsset("general", "interface_back2"));
    frame->rememberPlaces();
    txtTip.setText("");
    mechs->createMyMech();
    if (onlineBattle) mechs->createFakeMech(false);
    btnCancel->setVisible(onlineBattle);
    mcBackground_top.find("mcBackBackground")->setVisible(onlineBattle);
    picking->prepare();
    setVisible(false);
}

void KrScreenVS::step(double seconds, std::function<void()> work) { tween(*this, this).delay(seconds).then(std::move(work)); }

// Opening.

void KrScreenVS::activateScreen(Answer<> cancelled) {
    // Must stay ahead of everything else here: hideMe stops all tweens of the screen, and further
    // down it would stop the new opening as well.
    if (isVisible()) hideMe(); // it was still closing after the last search, and would end this one unseen
    _canCloseScreen = _waitingToCloseScreen = isOpponentFound = isSearchAborted = false;
    search->begin(std::move(cancelled));
    picking->begin();
    mechs->createMyMech();
    // introduceAs replaces just the emblem of its own side, so the last opponent's would stay if
    // the holder weren't emptied. That has to happen before introduce(1) puts the player's emblem
    // in.
    mcRanksHolder.removeChildren();
    introduce(1);
    updateTextInBox(txtOpponentName, UNKNOWN_NAME);
    // Takes back what introduceAs did for the last opponent, when it hid this mark.
    mcUnknownRank.setVisible(true);
    setVisible(true);
    frame->open([this] { openingEnded(); });
}

void KrScreenVS::openingEnded() {
    frame->showCentre();
    // The opponent may have been found while the screen was still opening; then there is nothing
    // to search for and no title.
    if (_onlineBattle && !isOpponentFound && !picking->isOnlyShowing()) frame->showTitle(getScreenText("searching"));
    if (_onlineBattle) frame->showTip();
    // Leaves before the cancel button is enabled and the search starts, and removes the screen
    // instead of hiding it.
    if (_waitingToCloseScreen) return close(false);
    btnCancel->enableMe();
    _canCloseScreen = true;
    search->start();
}

// The opponent.

void KrScreenVS::addStartPVEBattleFunction(Answer<> start) { _startPVEBattle = std::move(start); }

void KrScreenVS::battleStarted(const Ref<KrMechStructure>& opponentMech, bool delayed, bool arena3v3Preview) {
    // During picking the opponent has been shown already, so this call just fills in the name and
    // rank and lets the picking close the screen, without a second reveal.
    if (picking->isPicking()) {
        introduce(2);
        return picking->mechsPickedCloseScreen();
    }
    if (arena3v3Preview) picking->showAllMechs();
    // Once set, it isn't cleared by a later call that is not delayed.
    search->isRevealDelayed = search->isRevealDelayed || delayed;
    const int wait = delayed ? 1 + chance(LONGEST_WAIT_FOR_BOT) : 0;
    // The step runs after this call has returned. Capturing by copy gives it a Ref of its own to
    // the mech, where the parameter is just a reference.
    step(wait + SECONDS_BEFORE_REVEAL, [=, this] {
        if (delayed) soundM->createSound("matchFound"); // else it has sounded with the message
        reveal(opponentMech);
    });
}

void KrScreenVS::reveal(const Ref<KrMechStructure>& opponentMech) {
    if (_onlineBattle) mechs->slideFakeMechOut(true);
    isOpponentFound = true;
    introduce(2);
    showOpponent(opponentMech, KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
}

void KrScreenVS::introduce(uint32_t side) {
    const KrPlayerProfile& player = *dataM->playersProfile[side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID];
    introduceAs(side, player.playerName, player.ladderProgress);
}

void KrScreenVS::introduceAs(uint32_t side, const std::string& name, int32_t ladderProgress) {
    // Names are plain text. Escaped, a character that means something in markup is shown as it is.
    updateTextInBox(side == 1 ? txtPlayerName : txtOpponentName, escapeMarkup(name));
    if (side == 2) mcUnknownRank.setVisible(false);
    // Negative progress counts as 0. Cast to unsigned directly, -1 would become 4294967295 and ask
    // for the rank of an enormous progress.
    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(uint32_t(std::max(ladderProgress, 0)));
    const Node& sizer = *mcBackground_top.find("mcSizer_rank" + std::to_string(side));
    // The emblem carries the name of its sizer, by which the next call for the same side finds and
    // removes it. Without that name emblems would pile up on each other.
    if (Node* last = mcRanksHolder.find(sizer.name())) last->removeFromParent();
    addRankEmblem(rank, mcRanksHolder, sizer)->setName(sizer.name());
}

void KrScreenVS::showOpponent(const Ref<KrMechStructure>& mech, KrMechStructure::ItemType type) {
    // All that follows waits for the callback, because the movement needs the view of the mech
    // that is being created.
    mechs->createOpponentMech(mech, type, [this] {
        constexpr double IN_SECONDS = 0.45, AWAY_SECONDS = 0.2;
        const double pause = _onlineBattle ? 0.2 : 0;
        tween(*mechs->view(2), this)
            .seconds(IN_SECONDS)
            .delay(pause)
            .ease(_onlineBattle ? Ease::quadraticOut : Ease::Function(Ease::cubicIn))
            .to(X, mechs->mainX(2))
            .eachStep([this] { mechs->takeShadowAlong(); });
        if (_onlineBattle) {
            frame->moveTitleAway();
            frame->moveCancelAway(AWAY_SECONDS);
        }
        // Counted from the start of the movement, not from its end. Online the mech arrives after
        // 0.2 + 0.45 = 0.65 seconds, so it stands still for 0.85 of the 1.5 seconds.
        step(SECONDS_OF_REVEAL, [this] {
            // While mechs are picked or only shown, the picking decides how to go on, and no
            // battle is started from here.
            if (picking->isPicking() || picking->isOnlyShowing()) return picking->opponentIsShown();
            opponentFoundCloseScreen();
        });
    });
}

// Closing.

void KrScreenVS::opponentFoundCloseScreen() {
    // The battle is started at once, even during the opening; only the closing waits.
    _startPVEBattle();
    if (_canCloseScreen)
        close(false);
    else
        _waitingToCloseScreen = true;
}

void KrScreenVS::closeWithoutBattle() {
    // Worked out before leaveWithoutBattle, which may change what the picking answers.
    const bool isAsNew = !picking->isPicking() && !picking->isOnlyShowing();
    if (picking->isPicking()) picking->leaveWithoutBattle();
    if (_canCloseScreen)
        close(isAsNew);
    else
        _waitingToCloseScreen = true;
}

void KrScreenVS::close(bool hideOnly) {
    frame->close([=, this] { hideOnly ? hideMe() : removeMe(); });
    // Sent outside the callback, so the battle screen hears of it without waiting for the frame to
    // finish closing.
    screensM->tell(SCR_BATTLE, "screenVSIsClosed");
}

void KrScreenVS::hideMe() {
    // A reveal or a closing that is still pending would otherwise go on working on the hidden
    // screen, or on its next search.
    stopTweensOf(this);
    mechs->removeOpponentMech();
    setVisible(false);
}

void KrScreenVS::notifyRemoved() {
    // Pending steps hold a bare pointer to the screen, so they have to end before it goes. The
    // helpers are cleared next, while the base class still has the screen intact.
    stopTweensOf(this);
    frame->removeSearching();
    picking->removePickMechsTimer();
    mechs->removeAll();
    KrBaseScreen::notifyRemoved();
}

/// The server knows nothing of a search before the new login.
void KrScreenVS::newPlayerData() {
    // Treated like a cancellation that the server has confirmed. An opened battle is left alone,
    // and an offline screen has no search to end.
    if (_onlineBattle && !screensM->screenNavigation->isBattleOpened()) search->cancelSearchForBattleSuccess();
}

// The battle has ended before it began.

void KrScreenVS::notifyBattleFinishedBeforeStart(const BattleOutcome& outcome) {
    picking->removePickMechsTimer();
    dataM->kinM->onBattleCancelled();
    BattleEnd::performFinishBattleOperations(BattleState::BATTLE_RESULT_OPPONENT_QUIT, outcome);
    // The flag is read and cleared in one step, so the way back is taken once for each invitation.
    if (std::exchange(dataM->battleState->battle_inBattleInvitation, false)) dataM->setGameTypeAndPlayersToDefault(); // back to the chat
}

void KrScreenVS::notifyBattleResultsCeremonyFinished() {
    // Holds the screens manager and not this screen, which is removed inside. For the same reason
    // the frames are counted on the manager: work tied to the screen would end with it.
    screensM->screenBlack()->activateBlackScreen([screens = Ref<KrScreensManager>(screensM.get())] {
        screens->removeScreen(SCR_MULTIPLAYER_LADDER);
        screens->removeScreen(SCR_VS);
        constexpr int FRAMES = 2;
        constexpr bool IMMEDIATELY = true;
        afterFrames(FRAMES, screens.get(), [screens] { screens->screenTransitionsManager()->multiplayerLadderClicked(IMMEDIATELY); });
    });
}
