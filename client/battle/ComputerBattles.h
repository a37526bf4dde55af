#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/base/Answer.h"
#include "runtime/value/Numbers.h"

#include <memory>
#include <vector>

class KrMechStructure;

/// The start of battles against the computer, and the missions that they belong to.
class ComputerBattles final : public ManagerArea {
public:
    ComputerBattles();
    ~ComputerBattles() override;
    void forgetPlayer() override;

    struct ComputerBattle {
        std::string_view type;                      ///< a BATTLE_TYPE of the campaign
        std::string_view subType = "";              ///< the kind of enemy
        int32_t playerStep = -1, opponentStep = -1; ///< -1 for those that the battle's kind gives
        int32_t position = -1;                      ///< of the enemy on the mission's base map
        bool onServer = false;                      ///< the server runs the battle
        uint32_t clanWarOpponentID = 0;
    };
    /// Sets the battle up. The answer tells whether it can begin; outside the tutorial the server decides that.
    void startBattleVSComputer(const ComputerBattle& battle, Answer<bool> started = {});
    void startedBattleVSComputer(double battleID, const std::vector<Ref<KrMechStructure>>& computerMechs, double difficultyMultiplier,
                                 int32_t playerStep = -1, int32_t opponentStep = -1, const std::vector<std::string>& computerActions = {});
    void startedBattleVSComputerFailed();
    double computerBattleID = 0; ///< the server's, 0 until it answers
    uint32_t campaignBattleDifficulty = 0;
    std::vector<Ref<KrMechStructure>> computerMechStructures;
    double computerDifficultyMultiplier = NOT_SET;
    std::vector<std::string> computerActions; ///< what the server has the computer do; empty when it decides itself

    // Missions.
    uint32_t getCurrentMissionMechsPerPlayer() const;
    void createMissionLocally(int32_t missionSlot, uint32_t difficulty); ///< of the tutorial
    struct BattleKind {
        std::string_view type;
        std::string_view subType;
    };
    static BattleKind getTargetBattleType(); ///< what the world map checks before a mission

private:
    void requestStart(const ComputerBattle& battle);
    void completeStart();
    void placePlayers(int32_t playerStep, int32_t opponentStep); // unless the first is below 0
    struct PendingStart;
    std::unique_ptr<PendingStart> _pendingStart; // until the server answers
};
