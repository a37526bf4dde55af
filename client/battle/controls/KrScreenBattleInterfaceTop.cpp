/*
 * Draws the upper part of a battle: both sides' values, the clock, the control buttons and what is
 * announced. Most refresh methods turn a player's slot into a mech with mechOf and into a side
 * with panelOf, then leave the drawing to that panel. The countdown and the watch for the next
 * turn share _clockTurn, and raising it cancels whatever callback is still pending. A lost battle
 * starts a wait in refreshHP, which onEnterFrameTrigger counts in ticks and
 * resetWaitingForBattleResult ends. The panels, buttons and bubbles are set up by the first
 * refreshScreen.
 */
#include "client/battle/controls/KrScreenBattleInterfaceTop.h"

#include "client/account/LoginData.h"
#include "client/battle/BattleCalls.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Loop.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenBattleInterfaceTop> KR_SCREEN_BATTLE_INTERFACE_TOP;

// The tick counter is compared with this for equality, so the notice comes up at most once in a
// wait.
constexpr uint32_t TICKS_WAITED_QUIETLY = 150;
constexpr int FINISH_TITLE_DONE = 59; // its frame

// The name serves both the button factory and getMember, so it has to match a name that the
// constructor registers with member.
struct Control {
    std::string_view name, kind, picture;
};
// Both createControls and enableControls walk this table, so a button added here is built, given
// its picture and sounds, and switched on and off with the rest.
constexpr Control CONTROLS[]{
    {"btnZoomIn", "pictureI", "interface_zoomIn"},
    {"btnZoomOut", "pictureI", "interface_zoomOut"},
    {"btnQuit", "pictureC", "interface_quit"},
    {"btnOptions", "pictureI", "interface_options"},
    {"btnEmotesOpen", "pictureI", "interface_emotesOpen"},
    {"btnEmotesClose", "pictureI", "interface_emotesClose"},
    {"btnPauseReplay", "pictureI", "interface_pause"},
    {"btnPlayReplay", "pictureI", "interface_play"},
};
}

// Names are matched at run time, so the compiler won't notice a string here that no longer agrees
// with CONTROLS or with a caller's tell or ask.
KrScreenBattleInterfaceTop::KrScreenBattleInterfaceTop() {
    member("btnQuit", btnQuit);
    member("btnOptions", btnOptions);
    member("btnZoomIn", btnZoomIn);
    member("btnZoomOut", btnZoomOut);
    member("btnEmotesOpen", btnEmotesOpen);
    member("btnEmotesClose", btnEmotesClose);
    member("btnPauseReplay", btnPauseReplay);
    member("btnPlayReplay", btnPlayReplay);
    handler("zoomInMouseOver", &KrScreenBattleInterfaceTop::zoomInMouseOver);
    handler("zoomOutMouseOver", &KrScreenBattleInterfaceTop::zoomOutMouseOver);
    handler("quitMouseOver", &KrScreenBattleInterfaceTop::quitMouseOver);
    handler("optionsMouseOver", &KrScreenBattleInterfaceTop::optionsMouseOver);
    handler("emotesOpenMouseOver", &KrScreenBattleInterfaceTop::emotesOpenMouseOver);
    handler("emotesCloseMouseOver", &KrScreenBattleInterfaceTop::emotesCloseMouseOver);
    handler("pauseReplayMouseOver", &KrScreenBattleInterfaceTop::pauseReplayMouseOver);
    handler("playReplayMouseOver", &KrScreenBattleInterfaceTop::playReplayMouseOver);
    handler("refreshHP", &KrScreenBattleInterfaceTop::refreshHP);
    handler("refreshEnergy", &KrScreenBattleInterfaceTop::refreshEnergy);
    handler("refreshHeat", &KrScreenBattleInterfaceTop::refreshHeat);
    handler("refreshBullets", &KrScreenBattleInterfaceTop::refreshBullets);
    handler("refreshRockets", &KrScreenBattleInterfaceTop::refreshRockets);
    handler("refreshResistance", &KrScreenBattleInterfaceTop::refreshResistance);
    handler("blinkResistance", &KrScreenBattleInterfaceTop::blinkResistance);
    handler("refreshAP", &KrScreenBattleInterfaceTop::refreshAP);
    handler("refreshLevelAndRank", &KrScreenBattleInterfaceTop::refreshLevelAndRank);
    handler("refreshOpponentBars", &KrScreenBattleInterfaceTop::refreshOpponentBars);
    handler("setNameAndFlag", &KrScreenBattleInterfaceTop::setNameAndFlag);
    handler("showAvatarImage", &KrScreenBattleInterfaceTop::showAvatarImage);
    handler("removeAvatarImage", &KrScreenBattleInterfaceTop::removeAvatarImage);
    handler("removeAvatarItem", &KrScreenBattleInterfaceTop::removeAvatarItem);
    handler("cleanTexts", &KrScreenBattleInterfaceTop::cleanTexts);
    handler("showOpponentInterface", &KrScreenBattleInterfaceTop::showOpponentInterface);
    handler("hideOpponentInterface", &KrScreenBattleInterfaceTop::hideOpponentInterface);
    handler("displayOpponentModules", &KrScreenBattleInterfaceTop::displayOpponentModules);
    handler("clearOpponentModules", &KrScreenBattleInterfaceTop::clearOpponentModules);
    handler("toolTipAreaMouseOverSub", &KrScreenBattleInterfaceTop::toolTipAreaMouseOverSub);
    handler("activateClock", &KrScreenBattleInterfaceTop::activateClock);
    handler("clockTimerNotice", &KrScreenBattleInterfaceTop::clockTimerNotice);
    handler("awaitNextTurn", &KrScreenBattleInterfaceTop::awaitNextTurn);
    handler("disableTimer", &KrScreenBattleInterfaceTop::disableTimer);
    handler("startClockDelay", &KrScreenBattleInterfaceTop::startClockDelay);
    handler("stopAndResetDelayTimer", &KrScreenBattleInterfaceTop::stopAndResetDelayTimer);
    handler("enableControls", &KrScreenBattleInterfaceTop::enableControls);
    handler("openEmotesClicked", &KrScreenBattleInterfaceTop::openEmotesClicked);
    handler("closeEmotesClicked", &KrScreenBattleInterfaceTop::closeEmotesClicked);
    handler("pauseReplayClicked", &KrScreenBattleInterfaceTop::pauseReplayClicked);
    handler("playReplayClicked", &KrScreenBattleInterfaceTop::playReplayClicked);
    handler("showReplayProgressBar", &KrScreenBattleInterfaceTop::showReplayProgressBar);
    handler("hideReplayProgressBar", &KrScreenBattleInterfaceTop::hideReplayProgressBar);
    handler("setReplayProgress", &KrScreenBattleInterfaceTop::setReplayProgress);
    handler("playFinishMoveTitle", &KrScreenBattleInterfaceTop::playFinishMoveTitle);
    handler("showTaunt", &KrScreenBattleInterfaceTop::showTaunt);
    // A pointer to a method carries no default arguments, so the header's defaults for seconds,
    // scale and wiggle are repeated here. Change both together.
    handler("showAnnouncerText", &KrScreenBattleInterfaceTop::showAnnouncerText, {2, 1, true});
    handler("isAnnouncing", &KrScreenBattleInterfaceTop::isAnnouncing);
    handler("isSpeaking", &KrScreenBattleInterfaceTop::isSpeaking);
    handler("activateTurnOwnerMessage", &KrScreenBattleInterfaceTop::activateTurnOwnerMessage);
    handler("deactivateTurnOwnerMessage", &KrScreenBattleInterfaceTop::deactivateTurnOwnerMessage);
    handler("activateDestroyMechBadge", &KrScreenBattleInterfaceTop::activateDestroyMechBadge);
    handler("resetDestroyMechBadges", &KrScreenBattleInterfaceTop::resetDestroyMechBadges);
    handler("finishMoveTextAnimationDone", &KrScreenBattleInterfaceTop::finishMoveTextAnimationDone);
    handler("sendMessageSuccess", &KrScreenBattleInterfaceTop::sendMessageSuccess);
    handler("resetWaitingForBattleResult", &KrScreenBattleInterfaceTop::resetWaitingForBattleResult);
}
KrScreenBattleInterfaceTop::~KrScreenBattleInterfaceTop() = default;

void KrScreenBattleInterfaceTop::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battleInterfaceTop");
}

// The badges are reset at each call, but the rest is set up only once: later calls leave the
// panels, clock and bubbles as the battle has made them.
void KrScreenBattleInterfaceTop::refreshScreen() {
    resetDestroyMechBadges();
    if (std::exchange(_isBuilt, true)) return;
    for (BattlePlayerPanel* panel : {&_left, &_right}) panel->initialize();
    replayBar.initialize(KrBar::COLOR_ORANGE, "right");
    createControls();
    mcClock.showDisabled();
    for (KrChatBubble* bubble : {&mcPlayer1ChatBubble, &mcPlayer2ChatBubble}) {
        bubble->initialize();
        bubble->closeMessage(true);
        bubble->setTakesInput(false);
        bubble->setChildrenTakeInput(false);
    }
    // What child returns converts to the type it is assigned to. With another call chained on
    // there is no such type, so the conversion is written out.
    TextField& title = mcFinishMove.child("mcTitle").operator Clip&().child("txtTitle");
    updateTextAndFormat(title, getScreenText("finishMove"));
    mcFinishMove.setTakesInput(false);
    mcFinishMove.setChildrenTakeInput(false);
    // Reaching this frame is what leads from the title to the finishing moves; without the script
    // the animation would end and the battle would not be told.
    mcFinishMove.setScript(FINISH_TITLE_DONE, this, &KrScreenBattleInterfaceTop::finishMoveTextAnimationDone);
}

void KrScreenBattleInterfaceTop::createControls() {
    for (const Control& control : CONTROLS) {
        screensM->buttonFactory->createButtonFromSizer(SCR_BATTLE_INTERFACE_TOP, control.name, control.kind);
        // Fetched only after the factory has made it. The cast to a reference throws if the member
        // is some other kind of object.
        auto& button = dynamic_cast<KrButton&>(*getMember(control.name));
        button.initialize("", "", externalAssetsM->getAsset("general", control.picture));
        screensM->buttonFactory->activateButtonSounds(button);
    }
}

// A name without a KrButton behind it is skipped, so the loop doesn't depend on each button being
// there.
void KrScreenBattleInterfaceTop::enableControls(bool enable) {
    for (const Control& control : CONTROLS)
        if (auto* button = dynamic_cast<KrButton*>(getMember(control.name))) enable ? button->enableMe() : button->disableMe();
}

// The badges move on at every tick, whether or not a result is awaited, so their step stands
// before the early returns.
void KrScreenBattleInterfaceTop::onEnterFrameTrigger() {
    _badges.step();
    if (!_isWaitingForResult || screensM->screenBlack()->isActive()) return;
    // The question to the battle comes before the increment, so ticks in which the notice isn't
    // allowed don't count. After 149 counted ticks and a long pause, the next allowed tick is the
    // 150th and goes on.
    if (!screensM->ask<bool>(SCR_BATTLE, "allowWaitingForBattleResultPopup") || ++_ticksWaitedForResult != TICKS_WAITED_QUIETLY) return;
    // This is looked at on that single tick only. If a result is already open then, the counter
    // moves past the limit and the notice stays away for the rest of this wait.
    const bool isShown = screensM->isScreenOpened(SCR_BATTLE_RESULT) || screensM->isScreenOpened(SCR_LADDER_STATUS);
    if (!isShown) screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

// The confirmation screen is touched only if a wait was on, so a second call does nothing. The
// wait may end before the notice has ever been shown.
void KrScreenBattleInterfaceTop::resetWaitingForBattleResult() {
    if (std::exchange(_isWaitingForResult, false)) screensM->screenConfirmation()->endWaiting();
}

// Both sides' values.

BattlePlayerPanel& KrScreenBattleInterfaceTop::panelOf(uint32_t playerID) {
    // Any interface number other than 1 falls to the right panel.
    return KrDataManager::getInterfacePlayerID(playerID) == 1 ? _left : _right;
}

/// None while the opponent is hidden: its values stay as they are.
Ref<KrMechBattleData> KrScreenBattleInterfaceTop::mechOf(uint32_t playerID) const {
    // Only side 2 can be hidden. Callers need a single null check for this case and for a battle
    // screen that isn't there.
    if (!_isOpponentShown && KrDataManager::getInterfacePlayerID(playerID) == 2) return nullptr;
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    return battle ? battle->getMechBattleData(playerID) : nullptr;
}

void KrScreenBattleInterfaceTop::refreshHP(uint32_t playerID, bool animate) {
    const auto mech = mechOf(playerID);
    if (!mech) return;
    panelOf(playerID).showHP(*mech, animate);
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    // A fallen mech alone doesn't start the wait; the fight must also name this player as the
    // loser. The battle needs no null check here, since mechOf has just found the mech through the
    // same screen.
    if (mech->HP > 0 || !isBattleWithResult() || battle->fight.getPlayerLostID() != playerID) return;
    _isWaitingForResult = true;
    // Another refresh of the loser's HP starts the count again from 0.
    _ticksWaitedForResult = 0;
}

void KrScreenBattleInterfaceTop::refreshEnergy(uint32_t playerID, bool animate) {
    if (const auto mech = mechOf(playerID)) panelOf(playerID).showEnergy(*mech, animate);
}

/// Nobody is warned of the heat when a mech falls in this action, his own or the one he has beaten.
void KrScreenBattleInterfaceTop::refreshHeat(uint32_t playerID, bool animate) {
    const auto mech = mechOf(playerID);
    // The bar is drawn for either side, and the panel's answer decides whether a warning is
    // considered at all. What follows concerns the user's own mech only.
    if (!mech || !panelOf(playerID).showHeat(*mech, animate)) return;
    if (!isBattleWithResult() || playerID != dataM->player1PlayerID) return;
    const Fight& fight = screensM->getScreen<KrScreenBattle>(SCR_BATTLE)->fight;
    // The HP is taken from the fight's turn data and not from the mech whose bar is drawn here.
    // Exactly 0 counts as fallen.
    const auto falls = [&](uint32_t fighterID) {
        return fight.turnData.get_HP(KrDataManager::getInterfacePlayerID(fighterID), fight.mech(fighterID).mechID) <= 0;
    };
    if (falls(dataM->player1PlayerID) || falls(dataM->player2PlayerID)) return;
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "setHeatCriticalAlertCountdownToMax");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "activateActionErrorMessage", "heatCritical");
}

// Decides both whether refreshHP may start the wait for a result and whether refreshHeat may warn.
// A tutorial does neither.
bool KrScreenBattleInterfaceTop::isBattleWithResult() const {
    return dataM->gameType == KrDataManager::GAME_TYPE_PVP || dataM->gameType == KrDataManager::GAME_TYPE_PVE;
}

void KrScreenBattleInterfaceTop::refreshBullets(uint32_t playerID, bool) {
    if (const auto mech = mechOf(playerID)) panelOf(playerID).showBullets(*mech);
}

void KrScreenBattleInterfaceTop::refreshRockets(uint32_t playerID, bool) {
    if (const auto mech = mechOf(playerID)) panelOf(playerID).showRockets(*mech);
}

void KrScreenBattleInterfaceTop::refreshResistance(uint32_t playerID, int32_t damageType, bool) {
    const auto mech = mechOf(playerID);
    // Damage types run from 1 to 3 and the panel's numbers from 0 to 2. The range is checked
    // before the cast, as a type of 0 would give -1 and turn into a huge size_t.
    if (mech && damageType >= 1 && damageType <= 3) panelOf(playerID).showResistance(*mech, size_t(damageType - 1));
}

void KrScreenBattleInterfaceTop::blinkResistance(uint32_t playerID, int32_t damageType) {
    const auto mech = mechOf(playerID);
    if (!mech || damageType < 1 || damageType > 3) return;
    const auto number = size_t(damageType - 1);
    // The array follows the order of the damage types: type 2 becomes number 1 and reads resist2.
    // A resistance of 0 doesn't blink.
    if (std::array{mech->resist1, mech->resist2, mech->resist3}[number] != 0) panelOf(playerID).blinkResistance(number);
}

void KrScreenBattleInterfaceTop::refreshAP(uint32_t playerID) {
    // The mech itself isn't needed; mechOf only keeps a hidden opponent's panel from being drawn.
    if (mechOf(playerID)) panelOf(playerID).showAP(playerID);
}

void KrScreenBattleInterfaceTop::refreshLevelAndRank(uint32_t playerID) {
    BattlePlayerPanel& panel = panelOf(playerID);
    // Removed before any check, so an old rank also goes when none is to take its place.
    panel.removeRank();
    if (!_isOpponentShown && &panel == &_right) return;
    const bool isAgainstPlayer = dataM->gameType == KrDataManager::GAME_TYPE_PVP || BattleTypeResolver::isReplay();
    // Against a player, or in a replay, both sides get a rank. In PVE only the left one does, and
    // in other game types neither.
    if (isAgainstPlayer || (dataM->gameType == KrDataManager::GAME_TYPE_PVE && &panel == &_left)) panel.showRank(playerID);
}

// Name, rank and AP aren't part of this. While the opponent is hidden each call ends at mechOf,
// and otherwise refreshHP can start the wait for the result just as a direct call would.
void KrScreenBattleInterfaceTop::refreshOpponentBars(bool animate) {
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    if (!battle) return;
    const uint32_t playerID = battle->fight.opponentPlayerID;
    refreshEnergy(playerID, animate);
    refreshHP(playerID, animate);
    refreshHeat(playerID, animate);
    refreshBullets(playerID, animate);
    refreshRockets(playerID, animate);
    for (const int32_t damageType : {1, 2, 3}) refreshResistance(playerID, damageType, animate);
}

void KrScreenBattleInterfaceTop::setNameAndFlag(uint32_t playerID, const std::string&) {
    if (mechOf(playerID)) panelOf(playerID).showName(playerID);
}

// Goes by side, 1 or 2, where the refresh methods go by player slot.
void KrScreenBattleInterfaceTop::showAvatarImage(bool, uint32_t side) {
    (side == 1 ? _left : _right).showAvatar(mechOf(side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID));
}

void KrScreenBattleInterfaceTop::removeAvatarItem(uint32_t side) { (side == 1 ? _left : _right).removeAvatar(); }
void KrScreenBattleInterfaceTop::removeAvatarImage(uint32_t) {} // players' own pictures aren't shown here

void KrScreenBattleInterfaceTop::cleanTexts() {
    for (BattlePlayerPanel* panel : {&_left, &_right}) panel->clearTexts();
}

void KrScreenBattleInterfaceTop::showOpponentInterface() { setOpponentShown(true); }
void KrScreenBattleInterfaceTop::hideOpponentInterface() { setOpponentShown(false); }

// From here on mechOf answers null for side 2, so values that come in while it is hidden are not
// drawn. No refresh is called on showing it again; refreshOpponentBars can bring the bars up to
// date.
void KrScreenBattleInterfaceTop::setOpponentShown(bool shown) {
    _isOpponentShown = shown;
    mcPlayer2Panel.setVisible(shown);
    mcPlayer2AvatarFrame.setVisible(shown);
    _right.setMechShown(shown);
}

// Staff see what the opponent carries inside.

void KrScreenBattleInterfaceTop::displayOpponentModules() {
    // Cleared before the staff check, so repeated calls don't pile pictures on top of each other.
    clearOpponentModules();
    if (!dataM->loginData->isPlayerIDAdmin(dataM->loginData->userID)) return;
    showModules(KrMechStructure::MODULE, MAX_MODULES, 0);
    // Kits stand one column to the left of the modules.
    showModules(KrMechStructure::KIT, MAX_KITS, 1);
}

/// From the top down, in a column that counts from the right.
void KrScreenBattleInterfaceTop::showModules(std::string_view type, uint32_t most, double column) {
    constexpr double SPACE = 3;
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    const auto mech = mechOf(dataM->player2PlayerID);
    const Node& place = child("mcSizer_player2Module");
    double y = place.y();
    // Slots are numbered from 1. A missing battle or mech ends the loop before its first round.
    for (uint32_t number = 1; battle && mech && number <= most; ++number) {
        const auto item = battle->fight.itemOf(*mech, KrMechStructure::getEquipmentSlotByTypeAndID(type, number));
        // An empty slot leaves no gap, because y only moves on after a picture has been placed.
        if (!item) continue;
        const auto picture = externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item->type), item->grp(), place.width(), place.height());
        // With a place 40 wide and 40 high at x 100, column 0 stands at 100 and column 1 at 100 -
        // 43 = 57, and each picture is 43 below the one before.
        picture->setPosition(place.x() - column * (place.width() + SPACE), y);
        mcAvatarsHolder.addChild(picture);
        _opponentModules.push_back(picture);
        y += place.height() + SPACE;
    }
}

void KrScreenBattleInterfaceTop::clearOpponentModules() {
    // The list is emptied as it is read, so a second call finds nothing to remove.
    for (const auto& picture : std::exchange(_opponentModules, {})) picture->removeFromParent();
}

/// "mcToolTip_player1_HP" and its like.
void KrScreenBattleInterfaceTop::toolTipAreaMouseOverSub(const std::string& area) {
    // "mcToolTip_player" has 16 characters, so the side's digit is at index 16, an underscore at
    // 17, and the statistic starts at 18. A name of 18 characters or fewer has no statistic and is
    // ignored.
    constexpr size_t SIDE = 16, STATISTIC = 18;
    if (area.size() <= STATISTIC) return;
    const uint32_t side = area[SIDE] == '1' ? 1 : 2;
    const std::string statistic = area.substr(STATISTIC);
    const auto mech = mechOf(side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID);
    if (!mech) return;
    // These statistics are explained only if the mech has them: with a rocketsMax of 0, "rockets"
    // shows nothing. One that isn't listed, such as "HP", is always explained.
    const std::map<std::string_view, int32_t> needed{{"bullets", mech->bulletsMax},
                                                     {"rockets", mech->rocketsMax},
                                                     {"resist1", mech->resist1},
                                                     {"resist2", mech->resist2},
                                                     {"resist3", mech->resist3}};
    const auto value = needed.find(statistic);
    if (value == needed.end() || value->second != 0) tooltip->showToolTip("battleInterface", statistic, side);
}

void KrScreenBattleInterfaceTop::explain(const std::string& text) { tooltip->showToolTip("regularText", text); }

// The clock.

void KrScreenBattleInterfaceTop::activateClock(uint32_t turn) {
    const auto& general = dataM->battleState->battleData.general;
    // Whole seconds since startClockDelay, or 0 when no delay is being measured.
    const double delay = _delayStart < 0 ? 0 : std::floor((Loop::current().now() - _delayStart) / 1000);
    // The first second of delay is free. With 30 seconds in a turn and 4.6 seconds of delay, 4
    // whole seconds count, 3 are taken off and 27 remain; in turn 1 the addon comes on top.
    _clockSeconds =
        int32_t(general.secondsInTurn) - int32_t(delay > 1 ? delay - 1 : 0) + (turn == 1 ? int32_t(general.firstTurnSecondsAddon) : 0);
    // At least 1, so the first callback counts down to 0 and not below it, where the cast to an
    // unsigned number would go wrong.
    _clockSeconds = std::clamp(_clockSeconds, 1, 99);
    _clockEnd = Loop::current().date() + 1000. * _clockSeconds;
    // The delay has been used above and must not be taken off another turn as well.
    stopAndResetDelayTimer();
    // Raises _clockTurn, so a callback left over from the previous clock returns without effect.
    // It has to happen before the number is handed to after, or the new countdown would cancel
    // itself.
    stopClock();
    // The total leaves out the first turn's addon, so the digits may start above it.
    mcClock.setSecondsTotal(general.secondsInTurn);
    mcClock.showDigits();
    mcClock.updateTimerDisplay(uint32_t(_clockSeconds));
    after(1, this, &KrScreenBattleInterfaceTop::secondPassed, _clockTurn);
}

/// The server counts on while the device sleeps.
void KrScreenBattleInterfaceTop::secondPassed(uint32_t turn) {
    // A newer clock, a stop or a wait for the next turn has raised the number since this callback
    // was set.
    if (turn != _clockTurn) return;
    --_clockSeconds;
    const double left = std::round((_clockEnd - Loop::current().date()) / 1000);
    // The count is only ever lowered to the date's value, never raised. If 19 is next but the date
    // leaves 11.6 seconds after a sleep, it jumps to 12. In a battle that isn't on the server the
    // callbacks alone count.
    if (BattleTypeResolver::isBattleOnServer() && left < _clockSeconds) _clockSeconds = int32_t(std::max(left, 0.));
    mcClock.updateTimerDisplay(uint32_t(_clockSeconds));
    if (_clockSeconds > 0) return void(after(1, this, &KrScreenBattleInterfaceTop::secondPassed, turn));
    // Stops the clock and starts the watch before the battle hears that time is up, so a new clock
    // started in answer would cancel that watch.
    awaitNextTurn();
    screensM->tell(SCR_BATTLE, "clientSideTimerEnded");
}

void KrScreenBattleInterfaceTop::clockTimerNotice() {
    // Stops the countdown first, so a pending secondPassed can't write digits over the ended
    // display.
    awaitNextTurn();
    mcClock.showTimeEnded();
}

/// The server ends a turn soon after its clock, and the computer acts at once. Who only watches asks for nothing, and would never notice
/// that the link is dead.
void KrScreenBattleInterfaceTop::awaitNextTurn() {
    // Also gives the watch below its own number: activateClock and disableTimer raise it again and
    // so call the watch off.
    stopClock();
    if (!BattleTypeResolver::isBattleOnServer()) return;
    // The callback keeps a reference to this object, so it has to outlive the wait.
    const BattleCalls& calls = *remoteM->socketM->battleCalls;
    after(OpenRequests::LONGEST_WAIT, this, [this, &calls, turn = _clockTurn, call = calls.currentBattleCall] {
        if (turn != _clockTurn || calls.isNextThere()) return;
        // If call 7 was current when the wait began and still is, nothing has moved and the
        // connection is given up. If it is 8 by now, the battle goes on and a fresh wait starts.
        calls.currentBattleCall == call ? remoteM->socketM->giveUp({}) : awaitNextTurn();
    });
}

void KrScreenBattleInterfaceTop::disableTimer() {
    // This calls off a running watch for the next turn too, not only the countdown.
    stopClock();
    mcClock.showDisabled();
}
void KrScreenBattleInterfaceTop::startClockDelay() { _delayStart = Loop::current().now(); }
// Anything below 0 means that no delay is being measured, which activateClock reads as 0 seconds.
void KrScreenBattleInterfaceTop::stopAndResetDelayTimer() { _delayStart = -1; }

// Emotes and replays.

void KrScreenBattleInterfaceTop::openEmotesClicked() {
    // With any other status the panel and both buttons stay as they are, so the visible button
    // keeps matching the state of the emotes.
    if (screensM->ask<std::string>(SCR_BATTLE_INTERFACE_EMOTES, "getStatus") != "closed") return;
    screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "openMe");
    btnEmotesOpen->setVisible(false);
    btnEmotesClose->setVisible(true);
}
void KrScreenBattleInterfaceTop::closeEmotesClicked() {
    if (screensM->ask<std::string>(SCR_BATTLE_INTERFACE_EMOTES, "getStatus") != "opened") return;
    screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "closeMe");
    btnEmotesOpen->setVisible(true);
    btnEmotesClose->setVisible(false);
}
void KrScreenBattleInterfaceTop::pauseReplayClicked() {
    if (!BattleTypeResolver::isReplay()) return;
    // The progress bar is shown for the length of the pause; playReplayClicked hides it again.
    showReplayProgressBar();
    dataM->battleState->battle_gamePaused = true;
    screensM->touchDispatch->ignoreSecondTap(); // the other button stands there now
    btnPlayReplay->setVisible(true);
    btnPauseReplay->setVisible(false);
}
void KrScreenBattleInterfaceTop::playReplayClicked() {
    if (!BattleTypeResolver::isReplay()) return;
    hideReplayProgressBar();
    dataM->battleState->battle_gamePaused = false;
    screensM->touchDispatch->ignoreSecondTap();
    btnPlayReplay->setVisible(false);
    btnPauseReplay->setVisible(true);
}
void KrScreenBattleInterfaceTop::showReplayProgressBar() {
    txtReplayProgress.setText(getScreenText("replayProgress"));
    mcReplay.setVisible(true);
}
void KrScreenBattleInterfaceTop::hideReplayProgressBar() { mcReplay.setVisible(false); }
void KrScreenBattleInterfaceTop::setReplayProgress(double share) { replayBar.setFill(share, true); }

// What is announced.

void KrScreenBattleInterfaceTop::showAnnouncerText(const std::string& text, uint32_t colour, double seconds, double scale, bool wiggle) {
    mcBattleAnnouncer.shout(text, {colour, seconds, scale, wiggle});
}

void KrScreenBattleInterfaceTop::activateTurnOwnerMessage(const std::string& kind) {
    Clip& background = mcTurnOwnerMessage.child("mcBackground");
    TextField& owner = mcTurnOwnerMessage.child("txtOwner");
    // The kind is also the background's stopping place, so it must be one that the clip knows. For
    // the text, whatever isn't "myTurn" is the enemy's turn.
    background.stopAt(kind);
    owner.setText(getScreenText(kind == "myTurn" ? "yourTurn" : "enemyTurn"));
    mcTurnOwnerMessage.setVisible(true);
}
void KrScreenBattleInterfaceTop::deactivateTurnOwnerMessage() { mcTurnOwnerMessage.setVisible(false); }

void KrScreenBattleInterfaceTop::activateDestroyMechBadge(uint32_t side) { _badges.activate(side); }
void KrScreenBattleInterfaceTop::resetDestroyMechBadges() { _badges.reset(); }

// Only starts the animation; the choice of moves opens later, from the script that refreshScreen
// sets on its last step.
void KrScreenBattleInterfaceTop::playFinishMoveTitle() { mcFinishMove.playFrom("animOn"); }
void KrScreenBattleInterfaceTop::finishMoveTextAnimationDone() { screensM->tell(SCR_BATTLE, "showFinishMovesInterface"); }

// What the sides say.

void KrScreenBattleInterfaceTop::sendMessageSuccess(const std::string& text, uint32_t battlePlayerID) {
    // A player's text is escaped so that it appears as typed and isn't read as markup. showTaunt
    // doesn't escape, so texts of our own may carry markup.
    showTaunt(escapeMarkup(text), battlePlayerID);
}

void KrScreenBattleInterfaceTop::showTaunt(const std::string& text, uint32_t battlePlayerID) {
    // A battlePlayerID is not a player slot, so it is compared with the one stored in the data of
    // the user's slot.
    const bool isUser = battlePlayerID == dataM->playersData[dataM->player1PlayerID]->battlePlayerID;
    if (isUser) return mcPlayer1ChatBubble.showNewMessage(text);
    // Only the other side's text is censored and announced with a sound; the user's own has
    // already returned above.
    mcPlayer2ChatBubble.showNewMessage(TextChanges::getCensoredString(text));
    soundM->createSound("messagePop");
}

// Takes a player slot, unlike showTaunt. Any slot but the user's reads the second bubble.
bool KrScreenBattleInterfaceTop::isSpeaking(uint32_t playerID) const {
    return (playerID == dataM->player1PlayerID ? mcPlayer1ChatBubble : mcPlayer2ChatBubble).messageActive();
}
