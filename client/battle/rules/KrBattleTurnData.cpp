/*
 * Gathers a side's recorded values into a replay status, taking the mech on the field, so
 * `selectedMechID` must have been set for that side, or `mechOf` throws.
 */
#include "client/battle/rules/KrBattleTurnData.h"

#include "client/battle/replays/KrReplayStatus.h"

KrReplayStatus KrBattleTurnData::get_replayStatus(uint32_t side) const {
    const Mech& mech = mechOf(side, 0);
    return {.mechID = get_selectedMechID(side),
            .AP = get_AP(side),
            .HP = mech.HP,
            .energy = mech.energy,
            .heat = mech.heat,
            .bullets = mech.bullets,
            .rockets = mech.rockets,
            .step = get_step(side),
            .shield = mech.shieldActive,
            .drone = mech.droneActive,
            .resist1 = mech.resist1,
            .resist2 = mech.resist2,
            .resist3 = mech.resist3};
}
