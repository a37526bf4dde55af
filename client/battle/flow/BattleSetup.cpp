/*
 * Puts a battle together and brings the opponent in. The first stage prepares what needs no
 * opponent; the second, run at once or when a hidden base has its next fight, sets who begins,
 * both sides' mechs, the bars, the music and the turn record. The user's mechs can outlive a
 * fight: `playerDataAndMechsCreated` decides whether they are built or carried on. The first turn
 * depends on several things that finish in no fixed order, so each of them calls
 * tryToStartFirstTurn() when it is done. The opponent's entry may be played before that turn or
 * put off until the user's mech has jumped into place.
 */
#include "client/battle/flow/BattleSetup.h"

#include "client/account/PlayerAccount.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleInspection.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleMission.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTaunts.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/BattleMechs.h"
#include "client/battle/rules/MovementRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechEntries.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr int32_t AP_MAX = 2, AP_ONE = 1;
constexpr int32_t TICKS_BEFORE_FORCED_JUMP = 10;
constexpr uint32_t TAUNTS_OF_BOSSES = 8;

constexpr std::string_view VALUE_BARS[]{"refreshHP", "refreshEnergy", "refreshHeat", "refreshBullets", "refreshRockets"};
}

// The two flags of the stomp pop-up are left alone: that it has been shown must outlast the
// battle.
void BattleSetup::reset() {
    activatePlayer2Entry = activatePlayer2DelayedEntry = false;
    screenInitiated = initialMechsBuilt = playerDataAndMechsCreated = false;
    _mechPicturesBuilt = 0;
}

// Without an opponent, as at the start of a hidden base, this stops after the map's backgrounds,
// and startNewBattleSuccessSub() has to be called once there is one.
void BattleSetup::startNewBattleSuccess(bool isOpponentAvailable) {
    const bool isAgainstPlayer = dataM->gameType == KrDataManager::GAME_TYPE_PVP;
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "refreshScreen");
    if (isAgainstPlayer) {
        screensM->addScreen(SCR_BATTLE_INTERFACE_EMOTES); // which takes itself off the display until it is opened
        screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "refreshScreen");
    }
    if (!isOpponentAvailable) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "hideOpponentInterface");
    screensM->tell(SCR_FPS_TRACKER, "resetMinAndMaxFPS");
    dataM->gameOptions->setPVPAndReplaysDoubleSpeed();

    battle.startAnew();
    opponentAvailable = isOpponentAvailable;
    dataM->battleState->battle_goToChatAfterBattle = dataM->battleState->battle_inviteToClanAfterBattle = false;
    for (const std::string_view cleared : {"hideReplayProgressBar", "cleanTexts", "deactivateTurnOwnerMessage"})
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, cleared);
    initStompUnlocked();
    if (!isOpponentAvailable) battle.mission->initHiddenBaseMission();
    battle.scenery->createMapBackgrounds();
    if (isOpponentAvailable) startNewBattleSuccessSub();
}

/// Each step reads what those above it have set; `screenInitiated` comes last, since several of them try to start the first turn.
void BattleSetup::startNewBattleSuccessSub() {
    // Nothing has been changed up to here, so the call can simply be repeated when the wait is
    // over.
    if (battle.mission->isHiddenBaseMission() && battle.mission->isToWaitForDirector()) return;
    opponentAvailable = true;

    // Who begins: the mechs' action points depend on it.
    const bool isOwnStart = dataM->battleState->battleData.startingPlayer == 1;
    // Any starting player other than 1 means that the opponent begins.
    fight.currentPlayerID = isOwnStart ? dataM->player1PlayerID : dataM->player2PlayerID;
    fight.opponentPlayerID = isOwnStart ? dataM->player2PlayerID : dataM->player1PlayerID;
    fight.turn = 0;
    battle.leaving->reset(); // a mission's last fight was decided
    battle.end->reset();

    battle.scenery->addMapBorders();
    battle.floorBuffs->createFloorBuffs();

    // A replay must not change what the profile remembers of the last real battle.
    if (!BattleTypeResolver::isReplay()) dataM->myProfile()->campaign->wonLastBattleVSComputer = false;
    if (dataM->gameType == KrDataManager::GAME_TYPE_PVP) ++dataM->myProfile()->battles->onlineBattles; // counts for the finish moves

    // Both sides' mechs. In a hidden base the player's own are there already, and go on as they are.
    const bool isNextFight = playerDataAndMechsCreated;
    // `isNextFight` keeps the flag's old value, as it is set anew below. It is also true for the
    // first fight of a hidden base, whose mechs preparePlayerForWaves() has built;
    // `screenInitiated` tells that one apart, being still false. The user is then reset once more,
    // now that it is known who begins.
    if (isNextFight && !screenInitiated) resetPlayer(dataM->player1PlayerID); // a login has made a new one if the link was lost until now
    isNextFight ? updateExistingPlayerData(dataM->player1PlayerID) : initPlayerData(dataM->player1PlayerID);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showOpponentInterface"); // while it is hidden, it takes no values
    initPlayerData(dataM->player2PlayerID);
    // Kept up in hidden bases alone; elsewhere the next battle builds the user's mechs anew.
    playerDataAndMechsCreated = battle.mission->isHiddenBaseMission();
    battle.floorBuffs->refreshFloorBuffEffects(); // by who stands on them
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "resetWaitingForBattleResult");
    if (isNextFight) resetStatsForNextBattle(fight.currentPlayerID);
    showPlayer(fight.currentPlayerID);
    // Shown after both sides have their mechs, since the bars take their values from them.
    showPlayer(fight.opponentPlayerID);

    // What surrounds them.
    battle.actionRange->initialize(dataM->battleState->battleData.map.stepsTotal, KrScreenBattle::FLOOR_STEP_SIZE, *battle.holder_effects);
    initTopInterfaceButtons();
    trackScreenView();
    const BattleState& state = *dataM->battleState;
    const bool hasNoLegs = state.battleSubType == Campaign::ENEMY_TYPE_TURRET || state.isEnemyVehicle();
    // Concerns the opponent in missions: turrets and vehicles are treated as having no legs.
    battle.inspection->ignoreLegTooltip = state.battleType == Campaign::BATTLE_TYPE_MISSION && hasNoLegs;
    battle.scenery->refreshMechsView();
    resetBottomInterface();
    initMusic();
    tryToAllowOpponentEntry(); // may open the queue's gate, which is closed below
    isOwnStart ? battle.mechViews->activateMechTeaseAnimation() : battle.mechViews->deactivateMechTeaseAnimation();
    battle.scenery->refreshTurnMarkersSizeAndPosition();
    initKeyboard();
    dataM->localStores->saveGuestData("battle startNewBattleSuccess");
    battle.finishMoves->setAllowFinishMoves();
    battle.queue->setSocketAllowedStatus(false);
    for (const uint32_t side : {1, 2}) battle.scenery->refreshMechCodeStepMarker(side);
    if (battle.mission->isHiddenBaseMission() || dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE) {
        battle.camera->follow();
        battle.camera->battleViewHandler(); // at once: after a repair, and on the way from the first workshop, nothing covers the field
    }

    // Has to follow the creation and the refreshing of the mechs, or the record would begin with
    // figures of the fight before. The report is started after it.
    fight.resetBattleTurnDataLocally(); // from the mechs as they stand now
    fight.report.initialize(fight);
    screenInitiated = true;
    battle.turns->tryToStartFirstTurn();
}

// Both sides.

void BattleSetup::resetPlayer(uint32_t playerID) {
    // Needs `currentPlayerID` and `opponentAvailable` to be set already, as the points and the
    // selected mech depend on them.
    KrPlayerData& player = fight.player(playerID);
    const bool isUser = playerID == dataM->player1PlayerID;
    player.resetSwitchMechUses();
    player.APMax = AP_MAX;
    // Whoever begins has one point in the first turn, the other side two. Against the computer the
    // user has one in either case: if the computer begins, both have one; if the user begins, the
    // computer has two.
    player.AP = playerID == fight.currentPlayerID || (isUser && dataM->playingVSComputer()) ? AP_ONE : AP_MAX;
    player.mechsDestroyed = 0;
    player.selectedMechID = 1;
    const bool isBeforeWaves = !opponentAvailable; // no battle has a kind yet
    // `isBeforeWaves` is asked first, so that the resolver isn't questioned before there is a
    // battle. In a campaign or raid the user goes on with the mission's current mech, and a stored
    // 0 becomes mech 1.
    if (isUser && (isBeforeWaves || BattleTypeResolver::isCampaign() || BattleTypeResolver::isRaid()))
        player.selectedMechID = std::max(1U, dataM->myProfile()->campaign->missionCurrentMechID);
}

// The reset comes first because it chooses the mech that gets a view. All mechs of the side get
// their data, those in reserve without a view from here.
void BattleSetup::initPlayerData(uint32_t playerID) {
    resetPlayer(playerID);
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID) createMechBattleData(fight, playerID, mechID);
    battle.mechViews->createMechView(playerID, fight.player(playerID).selectedMechID);
}

// Builds the user's side of a hidden base before any opponent exists. The step -1 marks mechs that
// stand nowhere yet: updateExistingPlayerData() then puts the selected one on its start directly
// instead of letting it jump there. The flag at the end makes the first fight take over these
// mechs.
void BattleSetup::preparePlayerForWaves() {
    constexpr int32_t NOWHERE = -1;
    const uint32_t playerID = dataM->player1PlayerID;
    initPlayerData(playerID);
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID)
        if (const auto mech = fight.getMechBattleData(playerID, mechID)) mech->currentStepCode = mech->currentStepVisual = NOWHERE;
    fight.getMechBattleData(playerID)->mechView->setVisible(false); // until it has a place
    showPlayer(playerID);
    initTopInterfaceButtons();
    resetBottomInterface();
    playerDataAndMechsCreated = true;
}

// Takes the user's mechs into the next fight. HP is not touched here, so damage is carried along.
void BattleSetup::updateExistingPlayerData(uint32_t playerID) {
    const int32_t start = getPlayerInitialStep(playerID);
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID) {
        const auto mech = fight.getMechBattleData(playerID, mechID);
        const bool isSelected = mechID == fight.player(playerID).selectedMechID;
        // A selected mech that already stands on the field isn't moved here. Its target is left
        // with the phases, and the countdown gives it 10 ticks before the first turn is tried.
        if (isSelected && mech->currentStepCode != -1) {
            battle.phases->forcePlayerJumpToStep = start;
            forcePlayerJumpFramesDelay = TICKS_BEFORE_FORCED_JUMP;
            mech->energy = mech->energyMax;
            mech->heat = 0;
            mech->setAllResistances();
            for (const std::string_view bar : {"refreshEnergy", "refreshHeat"})
                screensM->tell(SCR_BATTLE_INTERFACE_TOP, bar, playerID, false);
            for (const int32_t damageType : {1, 2, 3})
                screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshResistance", playerID, damageType, false);
        } else {
            // Reserve mechs, and a selected one without a place, are put on the start at once.
            // Making the view visible undoes the hiding in preparePlayerForWaves().
            mech->currentStepCode = mech->currentStepVisual = start;
            battle.mechViews->setMechXPosition(*mech);
            if (mech->mechView) mech->mechView->setVisible(true);
        }
        // What follows concerns drones that were out when the last fight ended. A reserve mech's
        // is reset; the selected mech keeps its own, which may fire again, and the user gets one
        // point.
        if (!mech->droneActive) continue;
        if (!isSelected) {
            mech->resetDrone();
            continue;
        }
        fight.player(playerID).AP = AP_ONE;
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshAP", playerID);
        mech->droneFired = false;
    }
}

// Covers the reserve mechs too, whereas updateExistingPlayerData() refills energy and clears heat
// for the selected one alone. HP is left as it is.
void BattleSetup::resetStatsForNextBattle(uint32_t playerID) {
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID) {
        const auto mech = fight.getMechBattleData(playerID, mechID);
        mech->resetAlreadyFired();
        mech->setUses();
        mech->energy = mech->energyMax;
        mech->heat = 0;
    }
    fight.player(playerID).resetSwitchMechUses();
}

void BattleSetup::showPlayer(uint32_t playerID) {
    const bool isAgainstPlayer = dataM->gameType == KrDataManager::GAME_TYPE_PVP;
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshLevelAndRank", playerID);
    for (const std::string_view bar : VALUE_BARS) screensM->tell(SCR_BATTLE_INTERFACE_TOP, bar, playerID, false);
    for (const int32_t damageType : {1, 2, 3}) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshResistance", playerID, damageType, false);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshAP", playerID);
    // The profile is looked up for battles against another player alone; in all others no country
    // is passed.
    const std::string country = isAgainstPlayer ? dataM->playersProfile[playerID]->account->geo : "";
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "setNameAndFlag", playerID, country);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAvatarImage", false, Fight::sideOf(playerID));
}

// Counts the two mechs that open the battle. The comparison is with exactly 2, so a third or later
// picture, for instance after a switch, doesn't try to start the first turn again.
void BattleSetup::mechPictureBuilt() {
    if (++_mechPicturesBuilt != 2) return;
    initialMechsBuilt = true;
    battle.turns->tryToStartFirstTurn();
}

// Fires once, on the tick that takes the countdown from 1 to 0; at 0 it rests until
// updateExistingPlayerData() sets it again.
void BattleSetup::forcePlayerJumpFramesDelayHandler() {
    if (forcePlayerJumpFramesDelay > 0 && --forcePlayerJumpFramesDelay == 0) battle.turns->tryToStartFirstTurn();
}

// The bars, the keys, the music.

void BattleSetup::initTopInterfaceButtons() {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    if (!top) return;
    battle.camera->manualZoomOut = false;
    // In the first tutorial battles the user can neither quit nor zoom, so those buttons are
    // hidden.
    const bool isBeginner = dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE &&
                            dataM->myProfile()->battles->winsVSComputer < KrDataManager::TUTORIAL_BATTLES;
    const bool isAgainstPlayer = dataM->gameType == KrDataManager::GAME_TYPE_PVP;
    // Both zoom buttons depend on the same state with opposite signs, so at most one of them is
    // seen; likewise a replay starts with pause shown and play hidden.
    const std::pair<std::string_view, bool> buttons[]{
        {"btnQuit", !isBeginner},
        {"btnZoomOut", !isBeginner && !battle.camera->isZoomedOut()}, // from a mission's last fight
        {"btnZoomIn", !isBeginner && battle.camera->isZoomedOut()},
        {"btnOptions", BattleTypeResolver::isPvE() && !BattleTypeResolver::isTutorial()},
        {"btnEmotesOpen", isAgainstPlayer},
        {"btnEmotesClose", false},
        {"btnPauseReplay", BattleTypeResolver::isReplay()},
        {"btnPlayReplay", false},
    };
    for (const auto& [name, isVisible] : buttons)
        if (auto* button = dynamic_cast<KrButton*>(top->getMember(name))) {
            // Visible buttons are disabled as well: the bar is not to be used while the battle is
            // being set up. A name that isn't a KrButton of the bar is passed over.
            button->setVisible(isVisible);
            button->disableMe();
        }
    if (!isAgainstPlayer) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
}

// Battle types other than mission and regular are not reported. Among the regular ones an
// invitation is asked for first, so it counts as private whoever the opponent is.
void BattleSetup::trackScreenView() {
    if (BattleTypeResolver::isReplay()) return dataM->analytics->trackScreenView("battle_MP_replay"); // it has no battle type
    const std::string_view type = dataM->battleState->battleType;
    if (type == Campaign::BATTLE_TYPE_MISSION) return dataM->analytics->trackScreenView("battle_SP_mission");
    if (type != Campaign::BATTLE_TYPE_REGULAR) return;
    dataM->analytics->trackScreenView(dataM->battleState->battle_inBattleInvitation ? "battle_MP_private"
                                      : dataM->playingVSComputer()                  ? "battle_SP_regular"
                                                                                    : "battle_MP_ladder");
}

// Used for the user's early preparation as well as for each fight, so that no message or countdown
// of the fight before remains.
void BattleSetup::resetBottomInterface() {
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "hideInterface");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "newBattleStarted");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "resetActionErrorMessage");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "setHeatCriticalAlertCountdown", 0);
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "setShuttingDownAlertCountdown", 0);
}

// A replay starts its music here. For the others silence is made, and the music begins when the
// versus screen closes.
void BattleSetup::initMusic() {
    if (battle.mission->isHiddenBaseMission()) return; // it goes on from one wave to the next
    // If no music is there after this call, the next line clears everything, as it does for a
    // battle that isn't a replay.
    if (BattleTypeResolver::isReplay()) battle.playLevelMusic();
    if (!BattleTypeResolver::isReplay() || !soundM->music()) soundM->removeAllMusic();
}

// Keys are connected for battles against another player alone.
void BattleSetup::initKeyboard() {
    if (dataM->gameType != KrDataManager::GAME_TYPE_PVP) return;
    keyboardM->setKeyboardOutputFunction({&battle, [this](KeyboardOutput keys) { battle.keyboardOutput(keys); }}, SCR_BATTLE);
    keyboardM->activateMe(SCR_BATTLE);
}

// The versus screen closes, and the opponent comes in.

void BattleSetup::initStompUnlocked() {
    // Due at exactly one win against the computer. If the user loses the second tutorial battle
    // and tries again, the count is still 1, and `_stompUnlocked_alreadyDisplayed` keeps the
    // pop-up from coming twice. `displayNow` is therefore worked out before that flag is raised.
    const bool isDue = dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE && dataM->myProfile()->battles->winsVSComputer == 1;
    _stompUnlocked_displayNow = isDue && !_stompUnlocked_alreadyDisplayed;
    _stompUnlocked_alreadyDisplayed = _stompUnlocked_alreadyDisplayed || isDue;
}

// For clan bosses, vehicles and invitations the music sets in while the versus screen is still
// closing; for the others it waits for screenVSIsClosed().
void BattleSetup::screenVSStartedClosing() {
    const BattleState& state = *dataM->battleState;
    if (state.battleSubType == Campaign::ENEMY_TYPE_CLAN_BOSS || state.isEnemyVehicle() || state.battle_inBattleInvitation)
        battle.playLevelMusic();
    // The exchange uses the pop-up up. Without one the opponent's entry follows as a phase; with
    // one that phase isn't started here, which is why the gate is opened below.
    if (!std::exchange(_stompUnlocked_displayNow, false)) return battle.activateNextBattlePhase("initiate_player2Entry");
    screensM->openRefreshed(SCR_POPUP);
    showInBottomBar("btn4", false); // until a copy of it has flown there
    showInBottomBar("mcTutorialArrow_interface", false);
    battle.queue->setSocketAllowedStatus(true);
}

void BattleSetup::screenVSIsClosed() { battle.playLevelMusic(); }
void BattleSetup::stompUnlockedPopUpClosed() { showInBottomBar("mcTutorialArrow_interface", true); }

// The bar may be missing, but a member asked for has to exist in it, as it is used unchecked.
void BattleSetup::showInBottomBar(std::string_view member, bool isShown) {
    if (const auto bar = screensM->getScreen(SCR_BATTLE_INTERFACE_BOTTOM)) bar->getMember(member)->setVisible(isShown);
}

// Decides whether the opponent gets an entry, which takes a local battle and a user who is through
// with the tutorial battles. The mech is hidden at once, so that it isn't seen standing there
// before it comes in. In a hidden base the entry is started right here.
void BattleSetup::tryToAllowOpponentEntry() {
    const bool isLocal = dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE || dataM->gameType == KrDataManager::GAME_TYPE_PVE;
    if (!isLocal || dataM->myProfile()->battles->winsVSComputer < KrDataManager::TUTORIAL_BATTLES) return;
    if (canMechMakeSpecialEntry()) {
        activatePlayer2Entry = true;
        fight.getMechBattleData(dataM->player2PlayerID)->mechView->setVisible(false);
    }
    if (battle.mission->isHiddenBaseMission()) createPlayer2Entry();
}

bool BattleSetup::canMechMakeSpecialEntry() const {
    // A vehicle may come in this way on the hidden base's map alone, a special boss on no map.
    return (!dataM->battleState->isEnemyVehicle() || dataM->gameOptions->useHiddenBaseMap()) && !isOpponentSpecialBoss(fight);
}

// Can be called twice for one opponent. With no entry due it just opens the gate. If the user's
// mech still has to jump, the first call reports the entry as ended, without a taunt, so that the
// first turn can start, and notes that it is owed. The second call finds that note, skips these
// checks and plays it.
void BattleSetup::createPlayer2Entry() {
    if (!activatePlayer2DelayedEntry) {
        if (!activatePlayer2Entry) return battle.queue->setSocketAllowedStatus(true);
        if (battle.phases->forcePlayerJumpToStep > -1) {
            // This clears `activatePlayer2Entry`, so from here on the delayed flag alone remembers
            // that the mech has yet to appear.
            player2EntryAnimationEnded(false);
            activatePlayer2DelayedEntry = true; // after the player's jump
            return;
        }
    }
    const auto view = fight.getMechBattleData(dataM->player2PlayerID)->mechView;
    view->setVisible(true);
    // The flag is read when the animation ends, not now, and chooses which of the two endings
    // runs.
    auto ended = onEnd([this] { activatePlayer2DelayedEntry ? player2DelayedEntryAnimationEnded() : player2EntryAnimationEnded(); });
    // One of three entries is drawn; `ended` is moved in the branch taken and must not be used
    // after the switch.
    switch (chance(3)) {
    case 0:
        return view->entries->activateEntry1(true, std::move(ended));
    case 1:
        return view->entries->activateEntry2(true, std::move(ended));
    default:
        return view->entries->activateEntry3(std::move(ended));
    }
}

// The gate is open and the flag down before the first turn is tried. `taunt` is false when nothing
// has been shown yet, in the delayed case.
void BattleSetup::player2EntryAnimationEnded(bool taunt) {
    battle.queue->setSocketAllowedStatus(true);
    if (taunt) activatePlayer2Taunt();
    activatePlayer2Entry = false;
    battle.turns->tryToStartFirstTurn();
}

// The counterpart for an entry after the user's jump. It doesn't try the first turn but goes on as
// after an action, through "turn_actionPerformed", and enables the interface beforehand.
void BattleSetup::player2DelayedEntryAnimationEnded() {
    activatePlayer2DelayedEntry = false;
    battle.turns->interfaceEnabled = true;
    activatePlayer2Taunt();
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

// Does nothing unless the opponent is a boss in a mission, so both endings can call it without
// asking.
void BattleSetup::activatePlayer2Taunt() {
    const BattleState& state = *dataM->battleState;
    if (state.battleType == Campaign::BATTLE_TYPE_MISSION && state.battleSubType == Campaign::ENEMY_TYPE_BOSS)
        battle.taunts->activateTaunt(2, TAUNTS_OF_BOSSES);
}
