/*
 * Holds the values of both sides apart from the mechs while an action is calculated. Setters and
 * getters go through `sideOf` and `mechOf`, which turn numbers counted from 1 into array places
 * and throw for one out of range. Mech number 0 follows the side's `selectedMechID`, so that must
 * be set before 0 is used, and changing it redirects later calls to another mech.
 */
#pragma once

#include "runtime/value/Numbers.h"

#include <array>

// Declared only, which is enough for a return type; whoever calls `get_replayStatus` needs the
// full header.
struct KrReplayStatus;

/// The values of both sides on which one action is calculated. Its success then brings them to the mechs.
///
/// Sides are 1, the left one, and 2. Mechs are numbered from 1; 0 is the one that the side has on the field. Numbers are cut to whole ones.
class KrBattleTurnData {
public:
    // Clears the selected mech too, so mech number 0 throws for this side until
    // `set_selectedMechID` is called.
    void resetPlayerData(uint32_t side) { sideOf(side) = {}; }

    // What may be too little stays at 0; hit points and resistances may be lower.
    void set_AP(uint32_t side, double value) { sideOf(side).AP = atLeast0(value); }
    void set_selectedMechID(uint32_t side, uint32_t mechID) { sideOf(side).selectedMechID = mechID; }
    void set_step(uint32_t side, double value) { sideOf(side).step = toInt32(value); }
    // A mech with 5 hit points that loses 8 is recorded at -3, so test for 0 or less, not for 0
    // alone.
    void set_HP(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).HP = toInt32(value); }
    // A cost of 8 from 5 energy leaves 0, so whoever needs the shortfall must work it out before
    // the call.
    void set_energy(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).energy = atLeast0(value); }
    void set_heat(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).heat = atLeast0(value); }
    void set_bullets(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).bullets = atLeast0(value); }
    void set_rockets(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).rockets = atLeast0(value); }
    void set_resist1(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).resist1 = toInt32(value); }
    void set_resist2(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).resist2 = toInt32(value); }
    void set_resist3(uint32_t side, double value, uint32_t mechID = 0) { mechOf(side, mechID).resist3 = toInt32(value); }
    void set_shieldActive(uint32_t side, bool active, uint32_t mechID = 0) { mechOf(side, mechID).shieldActive = active; }
    void set_droneActive(uint32_t side, bool active, uint32_t mechID = 0) { mechOf(side, mechID).droneActive = active; }
    void set_droneFired(uint32_t side, bool fired, uint32_t mechID = 0) { mechOf(side, mechID).droneFired = fired; }

    int32_t get_AP(uint32_t side) const { return sideOf(side).AP; }
    uint32_t get_selectedMechID(uint32_t side) const { return sideOf(side).selectedMechID; }
    int32_t get_step(uint32_t side) const { return sideOf(side).step; }
    int32_t get_HP(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).HP; }
    int32_t get_energy(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).energy; }
    int32_t get_heat(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).heat; }
    int32_t get_bullets(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).bullets; }
    int32_t get_rockets(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).rockets; }
    int32_t get_resist1(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).resist1; }
    int32_t get_resist2(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).resist2; }
    int32_t get_resist3(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).resist3; }
    bool get_shieldActive(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).shieldActive; }
    bool get_droneActive(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).droneActive; }
    bool get_droneFired(uint32_t side, uint32_t mechID = 0) const { return mechOf(side, mechID).droneFired; }

    KrReplayStatus get_replayStatus(uint32_t side) const; ///< of the mech on the field

private:
    struct Mech {
        int32_t HP = 0, energy = 0, heat = 0, bullets = 0, rockets = 0;
        int32_t resist1 = 0, resist2 = 0, resist3 = 0;
        bool shieldActive = false, droneActive = false, droneFired = false;
    };
    struct Side {
        int32_t AP = 0, step = 0;
        uint32_t selectedMechID = 0;
        std::array<Mech, 3> mechs;
    };

    // Cut first, then limited: 2.9 becomes 2 and -3 becomes 0.
    static int32_t atLeast0(double value) { return std::max(toInt32(value), 0); }
    // Side 0 wraps around to a huge unsigned index, which `at` rejects with an exception.
    Side& sideOf(uint32_t side) { return _sides.at(side - 1); }
    const Side& sideOf(uint32_t side) const { return _sides.at(side - 1); }
    const Mech& mechOf(uint32_t side, uint32_t mechID) const {
        // With 2 selected, mech 0 leads to array place 1. If nothing is selected, 0 - 1 wraps
        // around and `at` throws.
        return sideOf(side).mechs.at((mechID ? mechID : sideOf(side).selectedMechID) - 1);
    }
    // Dropping the const is allowed, as this overload is called on a record that may be changed.
    Mech& mechOf(uint32_t side, uint32_t mechID) { return const_cast<Mech&>(std::as_const(*this).mechOf(side, mechID)); }

    std::array<Side, 2> _sides;
};
