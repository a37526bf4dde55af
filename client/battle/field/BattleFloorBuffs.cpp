/*
 * Keeps the pads on the field that mark steps with a buff, one for each step, and lights those a
 * mech stands on. createFloorBuffs() turns the received steps into the client's view of the field
 * and stores them back in the battle state, so pads and state share the same numbering from then
 * on. It must run once for each set of received data, as a second run would convert steps already
 * converted.
 */
#include "client/battle/field/BattleFloorBuffs.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/field/KrFloorBuff.h"
#include "client/game/KrDataManager.h"

BattleFloorBuffs::BattleFloorBuffs(KrScreenBattle& screen) : BattleSubject(screen) {}
BattleFloorBuffs::~BattleFloorBuffs() = default;

void BattleFloorBuffs::createFloorBuffs() {
    BattleState& state = *dataM->battleState;
    FloorBuffs seen;
    for (auto [sent, buff] : state.battle_floorBuffsData) {
        // Steps outside the field are dropped, from the pads and from the state.
        if (sent < 0 || sent >= state.battleData.map.stepsTotal) continue;
        buff.step = state.battle_clientInverted ? state.getClientInvertedStep(sent) : sent;
        seen.emplace(buff.step, buff);
        const auto pad = make<KrFloorBuff>();
        pad->setX(KrScreenBattle::stepCentre(buff.step));
        pad->initialize(buff, *battle.holder_effects);
        battle.holder_drones->addChild(pad);
        _floorBuffs.emplace(buff.step, pad);
    }
    // Replaced only after the loop, because the loop still walks the old map.
    state.battle_floorBuffsData = std::move(seen);
}

void BattleFloorBuffs::refreshFloorBuffEffects() {
    for (const auto& [step, pad] : _floorBuffs) {
        const bool isOccupied =
            std::ranges::any_of(std::array{dataM->player1PlayerID, dataM->player2PlayerID}, [&, step = step](uint32_t player) {
                const auto mech = fight.getMechBattleData(player);
                // Compares the step where the mech is seen, not the one the rules already use, so
                // a pad lights up in time with the picture.
                return mech && mech->currentStepVisual == step;
            });
        isOccupied ? pad->activateBuff() : pad->deactivateBuff();
    }
}

void BattleFloorBuffs::removeFloorBuffs() {
    // The map is emptied before the pads go, so at() cannot return one that is being removed.
    for (const auto& [step, pad] : std::exchange(_floorBuffs, {})) pad->removeMe();
    dataM->battleState->battle_floorBuffsData.clear();
}

KrFloorBuff* BattleFloorBuffs::at(int32_t step) const {
    const auto pad = _floorBuffs.find(step);
    return pad == _floorBuffs.end() ? nullptr : pad->second.get();
}
