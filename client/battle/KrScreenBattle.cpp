/*
 * Puts a battle together from its subjects, gives them a common clock and makes their methods
 * reachable by name. The constructor creates the subjects and the layers of the field, then
 * registers the names; `initialize` adds what the field shows, and `startAnew` clears the fight
 * and the subjects for another battle. On each tick, one table of steps runs before the mechs on
 * the field move and another after them. The subjects share `fight` and reach each other through
 * the screen. Music, keys and the options are handled by the screen itself.
 */
#include "client/battle/KrScreenBattle.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrComputerManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/actions/ShotPictures.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleInspection.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleMechSwitch.h"
#include "client/battle/flow/BattleMission.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleReplay.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTaunts.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"

#include <span>

namespace {
const ScreenClass<KrScreenBattle> KR_SCREEN_BATTLE;

// Subtracted from the floor line at 0, since upwards is negative: the range lies at -9.
constexpr double ACTION_RANGE_ABOVE_FLOOR = 9;

/// What is played first, and what is repeated after it.
constexpr std::array<std::pair<std::string_view, std::string_view>, 8> musicDB{{{"music3", "music3"},
                                                                                {"music4", "music4"},
                                                                                {"music5", "music5"},
                                                                                {"music6", "music6"},
                                                                                {"music7", "music7"},
                                                                                {"music2", "music2"},
                                                                                {"music8_base", "music8_loop"},
                                                                                {"music9_base", "music9_loop"}}};

using Battle = KrScreenBattle;
using Step = void (*)(Battle&);

/// What a tick does, in an order that counts: the pause after an action ends before the next one is taken, and mechs are moved before they
/// move themselves.
constexpr Step BEFORE_MECHS[]{
    // The lambdas capture nothing, so they can be kept as plain function pointers in a constant
    // table; the battle they work on comes in as the argument.
    [](Battle& battle) { battle.camera->battleViewHandler(); },
    [](Battle& battle) { battle.scenery->lowHPAndHighHeatHandler(); },
    [](Battle& battle) { battle.phases->delayNewActionHandler(); },
    [](Battle& battle) { battle.mechViews->mechTeaseAnimationsHandler(); },
    [](Battle& battle) { battle.specials->teleportDamageHandler(); },
    [](Battle& battle) { battle.movement->mechWalkingHandler(); },
    [](Battle& battle) { battle.movement->mechJumpingHandler(); },
    [](Battle& battle) { battle.turns->endTurnDelayHandler(); },
    [](Battle& battle) { battle.replay->replayActionCooldownHandler(); },
};
// These steps find the mechs as this tick has left them. The queue is handled here, after
// `delayNewActionHandler` in the first table, so a pause that runs out need not cost the next
// action another tick.
constexpr Step AFTER_MECHS[]{
    [](Battle& battle) { battle.scenery->turnMarkerHandler(); },
    [](Battle& battle) { battle.queue->socketCallsHandler(); },
    [](Battle& battle) { battle.inspection->opponentMechTooltipHandler(); },
    [](Battle& battle) { battle.mechViews->getHitSoundsHandler(); },
    [](Battle& battle) { battle.mechViews->droneXScaleHandler(); },
    [](Battle& battle) { battle.taunts->chatBubblesHandler(); },
    [](Battle& battle) { battle.mechViews->bulletShellsHandler(); },
    [](Battle& battle) { battle.mechSwitch->resumeBattleAfterSpawningHandler(); },
    [](Battle& battle) { battle.setup->forcePlayerJumpFramesDelayHandler(); },
};

// Layers lie in the order in which they are added, so the order of the calls decides what covers
// what.
Ref<Container> layerIn(Container& holder) {
    const auto layer = make<Container>();
    holder.addChild(layer);
    return layer;
}
}

// The member that receives the pointer owns the subject; `_subjects` only lists it for
// `startAnew`. The list must therefore be declared before the subjects, or it would not exist yet
// when the first one is entered. A subject's constructor gets a screen that is still being built
// and must not reach for subjects declared after it.
template<class Subject> std::unique_ptr<Subject> KrScreenBattle::subject() {
    auto subject = std::make_unique<Subject>(*this);
    _subjects.push_back(subject.get());
    return subject;
}

// Members are initialised in the order of their declaration, whatever the order here.
// `holder_main` is declared before the layers that are put into it, and `holder_numbers` after the
// other layers, which keeps it in front.
KrScreenBattle::KrScreenBattle()
    : phases(subject<BattlePhases>()), turns(subject<BattleTurns>()), queue(subject<BattleQueue>()), setup(subject<BattleSetup>()),
      end(subject<BattleEnd>()), leaving(subject<BattleLeaving>()), replay(subject<BattleReplay>()), mission(subject<BattleMission>()),
      mechSwitch(subject<BattleMechSwitch>()), finishMoves(subject<BattleFinishMoves>()), taunts(subject<BattleTaunts>()),
      computerM(subject<KrComputerManager>()), shots(subject<BattleShots>()), shotPictures(subject<ShotPictures>()),
      hits(subject<BattleHits>()), movement(subject<BattleMovement>()), specials(subject<BattleSpecials>()),
      upkeep(subject<BattleUpkeep>()), camera(subject<BattleCamera>()), scenery(subject<BattleScenery>()),
      mechViews(subject<BattleMechViews>()), floorBuffs(subject<BattleFloorBuffs>()), inspection(subject<BattleInspection>()),
      holder_backgroundFloor(layerIn(holder_main)), holder_drones(layerIn(holder_main)), holder_mechs(layerIn(holder_main)),
      holder_effects(layerIn(holder_main)), holder_actionRange(layerIn(holder_main)), holder_numbers(layerIn(holder_main)) {
    // Has to wait for the body, because it dereferences the subjects.
    nameOperations();
}
// Defined here because the owning pointers need the complete subject classes. Members go in
// reverse order, so `fight` outlasts the subjects.
KrScreenBattle::~KrScreenBattle() = default;

/// For all who don't know the classes: the way to the server, its messages, touches, questions, sounds, and other rooms.
void KrScreenBattle::nameOperations() {
    // `handler` names methods of the screen, `operation` those of a subject. The strings are what
    // callers use, so renaming a method leaves them valid, while changing a string breaks whoever
    // asks for it.
    handler("optionsClicked", &KrScreenBattle::optionsClicked);
    handler("playLevelMusic", &KrScreenBattle::playLevelMusic);
    handler("increaseMusicTrack", &KrScreenBattle::increaseMusicTrack);
    handler("currentPlayerID", &KrScreenBattle::currentPlayerID);
    handler("getMechBattleData", &KrScreenBattle::getMechBattleData);
    // The name leads to `activateNamedPhase`, not to the screen's own `activateNextBattlePhase`,
    // which takes `PhaseParameters` and is meant for callers that know the class.
    operation("activateNextBattlePhase", *phases, &BattlePhases::activateNamedPhase, {Value()});
    operation("releaseFromError", *phases, &BattlePhases::releaseFromError);
    operation("autopilotSwitchedOn", *phases, &BattlePhases::autopilotSwitchedOn);
    operation("timerNotice", *turns, &BattleTurns::timerNotice);
    operation("timerEnded", *turns, &BattleTurns::timerEnded);
    operation("clientSideTimerEnded", *turns, &BattleTurns::clientSideTimerEnded);
    operation("notMyTurn", *turns, &BattleTurns::notMyTurn);
    operation("clientDisconnected", *queue, &BattleQueue::clientDisconnected);
    operation("checkForReEnablingBottomInterface", *queue, &BattleQueue::checkForReEnablingBottomInterface);
    operation("startNewBattleSuccess", *setup, &BattleSetup::startNewBattleSuccess, {true});
    operation("startNewBattleSuccessSub", *setup, &BattleSetup::startNewBattleSuccessSub);
    operation("screenVSStartedClosing", *setup, &BattleSetup::screenVSStartedClosing);
    operation("screenVSIsClosed", *setup, &BattleSetup::screenVSIsClosed);
    operation("stompUnlockedPopUpClosed", *setup, &BattleSetup::stompUnlockedPopUpClosed);
    operation("finishBattleVSComputerLocally", *end, &BattleEnd::finishBattleVSComputerLocally);
    operation("finishBattleVSComputerSuccess", *end, &BattleEnd::finishBattleVSComputerSuccess);
    operation("battleResultSuccess", *end, &BattleEnd::battleResultSuccess);
    operation("interrupted", *end, &BattleEnd::interrupted);
    operation("quitClicked", *leaving, &BattleLeaving::quitClicked);
    operation("resultArrived", *leaving, &BattleLeaving::resultArrived);
    operation("quitCancelled", *leaving, &BattleLeaving::quitCancelled);
    operation("surrenderSuccess", *leaving, &BattleLeaving::surrenderSuccess);
    operation("opponentQuitBattle", *leaving, &BattleLeaving::opponentQuitBattle);
    operation("allowWaitingForBattleResultPopup", *leaving, &BattleLeaving::allowWaitingForBattleResultPopup);
    operation("closeScreen", *leaving, &BattleLeaving::closeScreen);
    operation("cleanBattle", *leaving, &BattleLeaving::cleanBattle, {false});
    operation("applyDurabilityChangesAtTheEndOfBattle", *leaving, &BattleLeaving::applyDurabilityChangesAtTheEndOfBattle);
    operation("endReplay", *replay, &BattleReplay::endReplay);
    operation("initWaveText", *mission, &BattleMission::initWaveText);
    operation("initUpgradeAnimation", *mission, &BattleMission::initUpgradeAnimation);
    operation("baseUpgradeUsed", *mission, &BattleMission::baseUpgradeUsed);
    operation("hiddenBaseMissionCompleted", *mission, &BattleMission::hiddenBaseMissionCompleted);
    operation("switchMechLocally", *mechSwitch, &BattleMechSwitch::switchMechLocally);
    operation("switchMechSuccess", *mechSwitch, &BattleMechSwitch::switchMechSuccess);
    operation("mechDestroyedSuccess", *mechSwitch, &BattleMechSwitch::mechDestroyedSuccess);
    operation("showFinishMovesInterface", *finishMoves, &BattleFinishMoves::showFinishMovesInterface);
    operation("activateTaunt", *taunts, &BattleTaunts::activateTaunt);
    operation("tauntClicked", *taunts, &BattleTaunts::tauntClicked);
    // For shots, steps, teleport, charge, harpoon and kits, this list names only the local
    // request. Shield and drone also have their success here.
    operation("fireLocally", *shots, &BattleShots::fireLocally);
    operation("moveMechToStepLocally", *movement, &BattleMovement::moveMechToStepLocally);
    operation("teleportLocally", *specials, &BattleSpecials::teleportLocally);
    operation("chargeLocally", *specials, &BattleSpecials::chargeLocally);
    operation("harpoonLocally", *specials, &BattleSpecials::harpoonLocally);
    operation("shutDownLocally", *upkeep, &BattleUpkeep::shutDownLocally, {1});
    operation("forceShutDownSuccess", *upkeep, &BattleUpkeep::forceShutDownSuccess);
    operation("forceShutDownEndedSuccess", *upkeep, &BattleUpkeep::forceShutDownEndedSuccess);
    operation("forceShutDownEndedLocally", *upkeep, &BattleUpkeep::forceShutDownEndedLocally);
    operation("activateShieldLocally", *upkeep, &BattleUpkeep::activateShieldLocally);
    operation("deactivateShieldLocally", *upkeep, &BattleUpkeep::deactivateShieldLocally);
    operation("activateShieldSuccess", *upkeep, &BattleUpkeep::activateShieldSuccess);
    operation("deactivateShieldSuccess", *upkeep, &BattleUpkeep::deactivateShieldSuccess);
    operation("activateDroneLocally", *upkeep, &BattleUpkeep::activateDroneLocally);
    operation("deactivateDroneLocally", *upkeep, &BattleUpkeep::deactivateDroneLocally);
    operation("activateDroneSuccess", *upkeep, &BattleUpkeep::activateDroneSuccess);
    operation("deactivateDroneSuccess", *upkeep, &BattleUpkeep::deactivateDroneSuccess);
    operation("useKitLocally", *upkeep, &BattleUpkeep::useKitLocally);
    operation("zoomClicked", *camera, &BattleCamera::zoomClicked);
    operation("createGetHitSound", *mechViews, &BattleMechViews::createGetHitSound);
}

void KrScreenBattle::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battle");
    scenery->initialize();
    // Created here and not in the constructor, so the range can't be used before `initialize` has
    // run.
    actionRange = make<KrActionRange>();
    actionRange->setY(-ACTION_RANGE_ABOVE_FLOOR);
    holder_actionRange->addChild(actionRange);
    // A random start among the eight entries; `playLevelMusic` checks the index before using it.
    _currentMusicTrack = size_t(chance(int(musicDB.size())));
}

void KrScreenBattle::startAnew() {
    // The fight is emptied first, so a subject's `reset` already finds the new, empty one. The
    // subjects follow in the order of their creation, `phases` first. The music track is not
    // touched here.
    fight = {};
    for (BattleSubject* subject : _subjects) subject->reset();
}

void KrScreenBattle::activateNextBattlePhase(std::string_view phase, const PhaseParameters& parameters) {
    phases->activateNextBattlePhase(phase, parameters);
}

// Can be null when the player has no mech on the field, so callers have to test it.
Ref<KrMechBattleData> KrScreenBattle::getMechBattleData(uint32_t playerID) const { return fight.getMechBattleData(playerID); }

// Every tick.

void KrScreenBattle::onEnterFrameTrigger() {
    // A step may take the battle off the display, so this is asked again before each one and the
    // rest of the table is then skipped. Each step has its own `guarded` call instead of one
    // around the whole table.
    const auto run = [this](std::span<const Step> steps) {
        for (const Step step : steps)
            if (isOnDisplay()) guarded([&] { step(*this); });
    };
    // The whole tick is dropped, the queue included. Whatever makes the opponent available must
    // therefore not depend on a step of these tables.
    if (dataM->battleState->battle_gamePaused || !setup->opponentAvailable) return;
    run(BEFORE_MECHS);
    // Stands between the tables so that walking and jumping have already placed the mechs when
    // their own motions and pictures advance.
    triggerActiveMechs();
    run(AFTER_MECHS);
}

/// Only those on the field; all others stand still.
void KrScreenBattle::triggerActiveMechs() {
    // The display is checked for each side, as the first mech's step may have ended the battle's
    // stay there. A side without a mech is passed over.
    for (const uint32_t playerID : {dataM->player1PlayerID, dataM->player2PlayerID})
        if (const auto mech = isOnDisplay() ? fight.getMechBattleData(playerID) : nullptr) guarded([&] { mech->onEnterFrameTrigger(); });
}

// Music, keys and options.

void KrScreenBattle::playLevelMusic() {
    if (soundM->isMusicPlaying()) return; // a replay and an invited player's battle ask again when the versus screen closes
    // `increaseMusicTrack` only counts up, so the return to the start happens here: after index 7
    // comes 8, which becomes 0.
    if (_currentMusicTrack >= musicDB.size()) _currentMusicTrack = 0;
    const auto& [track, loop] = musicDB.at(_currentMusicTrack);
    soundM->createMusic(track, loop);
}

void KrScreenBattle::keyboardOutput(KeyboardOutput keys) {
    // The ID of the loser is 0 while nobody has lost; from then on keys do nothing here.
    if (screensM->screenNavigation->secondaryBattleScreensOpened || fight.getPlayerLostID()) return;
    if (keys.enter && dataM->gameType == KrDataManager::GAME_TYPE_PVP) screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "chatEnterClicked");
    // Player 1 is the user's own side. The debugger opens only in that side's turn and while the
    // queue lets actions through, but in any game type, unlike the chat.
    const bool isOwnTurn = fight.currentPlayerID == dataM->player1PlayerID;
    if (keys.debuggerActivated && queue->isSocketActionAllowed() && isOwnTurn) screensM->openRefreshed(SCR_DEBUGGER);
}

void KrScreenBattle::optionsClicked() {
    screensM->openRefreshed(SCR_BATTLE_OPTIONS);
    // Ends a choice of step that was begun before, so it doesn't stay open beneath the options.
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "cancelMoveToStepSelectionClicked");
}
