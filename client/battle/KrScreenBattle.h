#pragma once

#include "client/battle/flow/PhaseParameters.h"
#include "client/battle/rules/Fight.h"
#include "client/screens/KrBaseScreen.h"

class BattleCamera;
class BattleEnd;
class BattleFinishMoves;
class BattleFloorBuffs;
class BattleHits;
class BattleInspection;
class BattleLeaving;
class BattleMechSwitch;
class BattleMechViews;
class BattleMission;
class BattleMovement;
class BattlePhases;
class BattleQueue;
class BattleReplay;
class BattleScenery;
class BattleSetup;
class BattleShots;
class BattleSpecials;
class BattleSubject;
class BattleTaunts;
class BattleTurns;
class BattleUpkeep;
class KrActionRange;
class KrComputerManager;
class ShotPictures;
struct KeyboardOutput;

/// A battle of any kind, from its set-up to its result.
///
/// The screen puts it together and steps it; each subject has a class of its own, which the others reach here. What decides a battle knows
/// no picture and lies in `rules`: the subjects ask it, and show what it has answered.
class KrScreenBattle final : public KrBaseScreen {
public:
    static constexpr double FLOOR_STEP_SIZE = 200; ///< pixels of the field; a mech stands in the middle of its step
    static double stepCentre(int32_t step) { return (step + 0.5) * FLOOR_STEP_SIZE; }

    KrScreenBattle();
    ~KrScreenBattle() override;
    void initialize() override;
    void onEnterFrameTrigger() override; ///< nothing moves while a replay is paused, or before there is an opponent
    void startAnew();                    ///< every subject forgets the battle before

    Fight fight; ///< the sides, their mechs, the turn

private:
    std::vector<BattleSubject*> _subjects; // all of the next ones

public:
    // How a battle goes on.
    const std::unique_ptr<BattlePhases> phases;           ///< one step after another; what follows an action
    const std::unique_ptr<BattleTurns> turns;             ///< whose turn it is, clocks, when buttons work
    const std::unique_ptr<BattleQueue> queue;             ///< actions and the server's calls, as they wait; the gate
    const std::unique_ptr<BattleSetup> setup;             ///< up to the first turn
    const std::unique_ptr<BattleEnd> end;                 ///< result and rewards
    const std::unique_ptr<BattleLeaving> leaving;         ///< quitting, and the way out
    const std::unique_ptr<BattleReplay> replay;           ///< a past battle
    const std::unique_ptr<BattleMission> mission;         ///< all fights of a mission on one field
    const std::unique_ptr<BattleMechSwitch> mechSwitch;   ///< the next mech of a side
    const std::unique_ptr<BattleFinishMoves> finishMoves; ///< how the last one may go
    const std::unique_ptr<BattleTaunts> taunts;           ///< what the sides say
    const std::unique_ptr<KrComputerManager> computerM;   ///< plays the opponent, and the user on autopilot

    // What mechs do. Each action has a request, its calculation, and the success that shows it.
    const std::unique_ptr<BattleShots> shots;         ///< firing
    const std::unique_ptr<ShotPictures> shotPictures; ///< what flies
    const std::unique_ptr<BattleHits> hits;           ///< damage arriving, destruction
    const std::unique_ptr<BattleMovement> movement;   ///< walking, jumping, stomping, being pushed
    const std::unique_ptr<BattleSpecials> specials;   ///< teleport, charge, crash, harpoon
    const std::unique_ptr<BattleUpkeep> upkeep;       ///< shutdown, energy, kits, shield, drone

    // The field.
    const std::unique_ptr<BattleCamera> camera;
    const std::unique_ptr<BattleScenery> scenery; ///< theme, borders, markers
    const std::unique_ptr<BattleMechViews> mechViews;
    const std::unique_ptr<BattleFloorBuffs> floorBuffs;
    const std::unique_ptr<BattleInspection> inspection; ///< of the opponent's items, with a resting finger

    // Layers, from back to front. The camera moves `holder_main` with what lies in it; 0 is the floor line, and the left end of the field.
    Container& holder_backgrounds = child("holder_backgrounds");
    Container& holder_main = child("holder_main");
    const Ref<Container> holder_backgroundFloor, holder_drones, holder_mechs, holder_effects, holder_actionRange;
    const Ref<Container> holder_numbers;                             ///< no explosion covers them
    Container& holder_staticEffects = child("holder_staticEffects"); ///< on the screen, not on the field
    Container& mouseHitAreaHolder = child("mouseHitAreaHolder");
    Ref<KrActionRange> actionRange;

    void activateNextBattlePhase(std::string_view phase, const PhaseParameters& parameters = {}); ///< as `phases` does
    uint32_t currentPlayerID() const { return fight.currentPlayerID; }
    Ref<KrMechBattleData> getMechBattleData(uint32_t playerID) const; ///< on the field

    void optionsClicked();
    void playLevelMusic();
    void increaseMusicTrack() { ++_currentMusicTrack; }
    void keyboardOutput(KeyboardOutput keys); ///< in battles against other players

private:
    template<class Subject> std::unique_ptr<Subject> subject();
    void nameOperations();
    void triggerActiveMechs();

    size_t _currentMusicTrack = 0;
};
