/*
 * Keeps the mechs of a battle and the turn record in agreement. `resetBattleTurnDataLocally`
 * copies both sides from the mechs into a clean record, the rule functions then change that
 * record, and `apply` or its two halves write the result back. Mechs are found under a key of
 * player and mech number, where 0 stands for the one on the field, so a changed `selectedMechID`
 * changes what `mech`, `attacker` and `defender` answer. Who has lost is found by looking for
 * mechs with hit points left.
 */
#include "client/battle/rules/Fight.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"

Fight::Fight() = default;
Fight::~Fight() = default;

uint32_t Fight::sideOf(uint32_t playerID) { return KrDataManager::getInterfacePlayerID(playerID); }
KrPlayerData& Fight::player(uint32_t playerID) const { return *KrDataManager::gi()->playersData[playerID]; }

// Mechs.

std::string Fight::getMechSlot(uint32_t playerID, uint32_t mechID) {
    // Player 1 with mech 2 selected gets "1_2" for mech 0 as well as for mech 2, so both lead to
    // the same entry.
    if (mechID == 0) mechID = KrDataManager::gi()->playersData[playerID]->selectedMechID;
    return std::to_string(playerID) + "_" + std::to_string(mechID);
}

Ref<KrMechBattleData> Fight::getMechBattleData(uint32_t playerID, uint32_t mechID) const {
    const auto found = mechBattleDatas.find(getMechSlot(playerID, mechID));
    return found != mechBattleDatas.end() ? found->second : nullptr;
}

// Dereferences the lookup without a check, so the mech must exist; use `getMechBattleData` where
// it may be missing.
MechFigures& Fight::mech(uint32_t playerID, uint32_t mechID) const { return *getMechBattleData(playerID, mechID); }

Ref<KrItemData> Fight::itemOf(const MechFigures& mech, std::string_view slotName) const {
    const uint32_t id = mech.mechStructure->getSlot(slotName);
    return id ? player(mech.playerID).getItemBy(id) : nullptr;
}

// The turn record.

void Fight::resetBattleTurnDataLocally() {
    turnData = {};
    fillTurnData(currentPlayerID);
    fillTurnData(opponentPlayerID);
}

void Fight::fillTurnData(uint32_t playerID) {
    const uint32_t side = sideOf(playerID);
    MechFigures& onField = mech(playerID);
    turnData.set_selectedMechID(side, player(playerID).selectedMechID);
    turnData.set_AP(side, player(playerID).AP);
    turnData.set_step(side, onField.currentStepVisual);
    // Each calculation starts from the shown position; a step that an earlier one left in
    // `currentStepCode` is dropped here.
    onField.currentStepCode = onField.currentStepVisual;
    // Every number up to `zelmoraPerPlayer` needs an entry in the map, and the record has room for
    // three mechs a side.
    for (uint32_t mechID = 1; mechID <= KrDataManager::gi()->battleState->zelmoraPerPlayer; ++mechID) {
        const MechFigures& figures = mech(playerID, mechID);
        turnData.set_HP(side, figures.HP, mechID);
        turnData.set_energy(side, figures.energy, mechID);
        turnData.set_heat(side, figures.heat, mechID);
        turnData.set_bullets(side, figures.bullets, mechID);
        turnData.set_rockets(side, figures.rockets, mechID);
        turnData.set_resist1(side, figures.resist1, mechID);
        turnData.set_resist2(side, figures.resist2, mechID);
        turnData.set_resist3(side, figures.resist3, mechID);
        turnData.set_shieldActive(side, figures.shieldActive, mechID);
        turnData.set_droneActive(side, figures.droneActive, mechID);
        turnData.set_droneFired(side, figures.droneFired, mechID);
    }
}

void Fight::applyToAttacker() {
    KrPlayerData& player = this->player(currentPlayerID);
    player.selectedMechID = turnData.get_selectedMechID(currentSide());
    player.AP = turnData.get_AP(currentSide());
    applyValues(currentPlayerID, true);
}

void Fight::applyToDefender(bool keepSelectedMech) {
    if (!keepSelectedMech) player(opponentPlayerID).selectedMechID = turnData.get_selectedMechID(opponentSide());
    applyValues(opponentPlayerID, false);
    const auto dataM = KrDataManager::gi();
    const bool isBeginner = dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE && opponentPlayerID == dataM->player1PlayerID;
    // A mech with 0 hit points would count as lost in `getNextMechID`, so the beginner's is kept
    // at 1.
    if (isBeginner && defender().HP == 0) defender().HP = 1;
}

void Fight::applyValues(uint32_t playerID, bool ammunition) {
    const uint32_t side = sideOf(playerID);
    for (uint32_t mechID = 1; mechID <= KrDataManager::gi()->battleState->zelmoraPerPlayer; ++mechID) {
        MechFigures& figures = mech(playerID, mechID);
        figures.HP = turnData.get_HP(side, mechID);
        figures.energy = turnData.get_energy(side, mechID);
        figures.heat = turnData.get_heat(side, mechID);
        figures.resist1 = turnData.get_resist1(side, mechID);
        figures.resist2 = turnData.get_resist2(side, mechID);
        figures.resist3 = turnData.get_resist3(side, mechID);
        figures.shieldActive = turnData.get_shieldActive(side, mechID);
        // Only the attacker pays with ammunition, so the defender's bullets and rockets stay as
        // they are.
        if (!ammunition) continue;
        figures.bullets = turnData.get_bullets(side, mechID);
        figures.rockets = turnData.get_rockets(side, mechID);
    }
}

void Fight::apply() {
    applyToAttacker();
    applyToDefender();
    // By now a switch has changed `selectedMechID`, so the mech that comes in takes over the step
    // recorded for its side.
    for (const uint32_t playerID : {currentPlayerID, opponentPlayerID}) {
        MechFigures& onField = mech(playerID);
        onField.currentStepCode = onField.currentStepVisual = turnData.get_step(sideOf(playerID));
        onField.droneActive = turnData.get_droneActive(sideOf(playerID));
    }
}

// Who is left.

std::string Fight::getPlayerAliveMechSlot(uint32_t playerID) const {
    const uint32_t mechID = getNextMechID(playerID);
    return mechID ? getMechSlot(playerID, mechID) : "";
}

uint32_t Fight::getNextMechID(uint32_t playerID) const {
    for (uint32_t mechID = 1; mechID <= KrDataManager::gi()->battleState->zelmoraPerPlayer; ++mechID) {
        const auto mech = getMechBattleData(playerID, mechID);
        // The lowest number wins, even if another mech is on the field: with 0, 40 and 25 hit
        // points the answer is 2.
        if (mech && mech->HP > 0) return mechID;
    }
    return 0;
}

uint32_t Fight::getPlayerLostID() {
    const auto dataM = KrDataManager::gi();
    lastPlayerLostID = 0;
    // Player 1 comes last and overwrites the answer, which decides the case where neither side has
    // a mech left.
    for (const uint32_t playerID : {dataM->player2PlayerID, dataM->player1PlayerID})
        if (getNextMechID(playerID) == 0) lastPlayerLostID = playerID;
    return lastPlayerLostID;
}
