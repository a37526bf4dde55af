#pragma once

#include "client/battle/rules/BattleReport.h"
#include "client/battle/rules/KrBattleTurnData.h"
#include "runtime/base/Object.h"

#include <map>

class KrItemData;
class KrMechBattleData;
class KrPlayerData;
struct MechFigures;

/// What the server hears about how the player has won.
struct FightStatistics {
    bool droneOnlyWin = true, meleeOnlyWin = true;
    std::array<int32_t, 3> opponentResistances{}; ///< after the player's last shot
    uint32_t maxSingleShotDamage = 0;
    uint32_t singleOverheats = 0, doubleOverheats = 0; ///< of the opponent
};

/// A battle as its rules see it: two sides and their mechs, whose turn it is, and the record on which the next action is calculated. It
/// knows no picture and no clock.
///
/// Every action is calculated on a fresh turn record, by one of the functions beside this file. Whoever shows it brings the result to the
/// mechs bit by bit, as its effects reach them; without a picture `apply()` does it at once.
class Fight {
public:
    Fight();
    ~Fight();

    // By player slot, as everywhere in the game. The turn record counts sides instead: 1 is the left one.
    uint32_t currentPlayerID = 0;  ///< whose turn it is
    uint32_t opponentPlayerID = 0; ///< the other
    uint32_t turn = 0;             ///< of both sides together, from 1
    static uint32_t sideOf(uint32_t playerID);
    uint32_t currentSide() const { return sideOf(currentPlayerID); }
    uint32_t opponentSide() const { return sideOf(opponentPlayerID); }
    KrPlayerData& player(uint32_t playerID) const;

    // Mechs. Number 0 is the one that the player has on the field.
    std::map<std::string, Ref<KrMechBattleData>, std::less<>> mechBattleDatas; ///< by `getMechSlot`
    static std::string getMechSlot(uint32_t playerID, uint32_t mechID = 0);
    Ref<KrMechBattleData> getMechBattleData(uint32_t playerID, uint32_t mechID = 0) const; ///< nothing for a mech that isn't there
    MechFigures& mech(uint32_t playerID, uint32_t mechID = 0) const;                       ///< an error for one that isn't there
    MechFigures& attacker() const { return mech(currentPlayerID); }
    MechFigures& defender() const { return mech(opponentPlayerID); }
    Ref<KrItemData> itemOf(const MechFigures& mech, std::string_view slotName) const; ///< nothing for an empty slot

    KrBattleTurnData turnData;
    void resetBattleTurnDataLocally(); ///< anew, from the mechs
    void applyToAttacker();
    void applyToDefender(bool keepSelectedMech = true); ///< all but its ammunition
    void apply();

    // Who is left.
    std::string getPlayerAliveMechSlot(uint32_t playerID) const; ///< the first that can fight, or ""
    uint32_t getNextMechID(uint32_t playerID) const;             ///< the same by its number, or 0
    uint32_t getPlayerLostID();                                  ///< 0 while both sides can fight; when neither can, the left one has lost
    uint32_t lastPlayerLostID = 0;                               ///< what it answered last

    BattleReport report;
    FightStatistics statistics;

private:
    void fillTurnData(uint32_t playerID);
    void applyValues(uint32_t playerID, bool ammunition);
};
