/*
 * Declares the upkeep actions as groups of matching steps. Clicked, activateDeactivate and useKit
 * start from the player's choice, Locally queues the action, LocallySub calculates it, and Success
 * shows what turnData holds. The class has no fields of its own: its state lives in the fight and
 * screen it gets through BattleSubject.
 */
#pragma once

#include "client/battle/BattleSubject.h"

class KrItemData;
class KrMechBattleData;
struct MechFigures;

/// What a mech does to itself: shutting down to cool, regaining energy, kits, and its shield and drone.
class BattleUpkeep final : public BattleSubject {
public:
    explicit BattleUpkeep(KrScreenBattle& screen) : BattleSubject(screen) {}

    void shutDownClicked();
    // The multiplier is how many shutdowns to do in one action; the Sub step lowers it to the AP
    // left.
    void shutDownLocally(int32_t multiplier = 1);
    void shutDownLocallySub(int32_t multiplier);
    void shutDownSuccess();
    void forceShutDownSuccess(const Value& call); ///< the server's
    void forceShutDownEndedSuccess();
    void forceShutDownEndedLocally();

    void energyRegenerationPhase();
    void energyRegenerationLocally();
    void energyRegenerationLocallySub();
    void energyRegenerationSuccess();

    void activateDeactivateShield();
    void activateShieldLocally();
    void deactivateShieldLocally();
    void activateShieldLocallySub();
    void deactivateShieldLocallySub();
    void activateShieldSuccess();
    void deactivateShieldSuccess();
    void showShield(KrMechBattleData& mech, bool wasActive); ///< switched by an action or by damage

    void activateDeactivateDrone();
    void activateDroneLocally();
    void deactivateDroneLocally();
    void activateDroneLocallySub();
    void deactivateDroneLocallySub();
    void activateDroneSuccess();
    void deactivateDroneSuccess();

    void useKit(uint32_t kitNumber);
    void useKitLocally(uint32_t kitNumber);
    void useKitLocallySub(uint32_t kitNumber);
    void useKitSuccess(uint32_t kitNumber);

private:
    void announceOverheat(bool isDouble);
    // For replays only, and before regenerate.
    void regenerateOnFloor();
    void regenerate();
    void shieldSwitched();
    void droneSwitched();
    // Needs the mech's figures from before the kit.
    void showGain(const MechFigures& mech, const KrItemData& kit);
    // Also called directly when the mech has no view.
    void shutDownAnimationEnded();
    void shutDownEndedFinalFunctions();
};
