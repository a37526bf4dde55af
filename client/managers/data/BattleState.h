#pragma once

#include "client/common/ManagerAccess.h"
#include "client/managers/data/BattleData.h"
#include "runtime/base/Answer.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/Value.h"

class KrMechStructure;
class KrReplayData;
class SyncRandom;

/// The battle that is being set up or fought: its start against the computer or a player, and the way out of it.
class BattleState : protected virtual ManagerAccess {
public:
    BattleState();
    ~BattleState();

    static constexpr std::string_view BATTLE_RESULT_WIN = "youWon", BATTLE_RESULT_LOSS = "youLost",
                                      BATTLE_RESULT_OPPONENT_QUIT = "opponentQuit", BATTLE_RESULT_PLAYER_QUIT = "playerQuit";

    std::string battleType = "none"; ///< a BATTLE_TYPE of the campaign
    std::string battleSubType;       ///< the kind of enemy
    uint32_t zelmoraPerPlayer = 1;   ///< mechs a side
    BattleData battleData;
    FloorBuffs battle_floorBuffsData;
    Value battle_syncData;
    Ref<SyncRandom> battle_syncRandom;
    Ref<KrReplayData> battle_replayData; ///< the replay being played
    uint32_t battle_backgroundID = 1;    ///< of the next battle, 1 to 8
    bool battle_gamePaused = false;
    bool battle_inBattleInvitation = false;
    bool battle_goToChatAfterBattle = false;
    bool battle_inviteToClanAfterBattle = false;

    // The field is drawn mirrored when the user stands on the server's right.
    bool battle_clientInverted = false;
    int32_t getClientInvertedStep(int32_t step) const;
    std::string_view getClientInvertedDirection(std::string_view direction) const; ///< "left" or "right"

    // Against the computer.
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
    uint32_t getCurrentMissionMechsPerPlayer() const;
    void createMissionLocally(int32_t missionSlot, uint32_t difficulty); ///< of the tutorial
    struct BattleKind {
        std::string_view type;
        std::string_view subType;
    };
    static BattleKind getTargetBattleType(); ///< what the world map checks before a mission

    // Against players: picking mechs.
    std::string battle_battleID;
    bool battle_isCurrentBattlePvPWithPickMechs = false;
    void startPvPPickMechFlow(std::string_view battleID, const std::vector<Ref<KrMechStructure>>& opponentMechs);
    void pickMechs(const std::vector<uint32_t>& mechIDs);
    void notifyServerConfirmedPickMechSelection();
    int32_t get1v1to2v2TransitionRank() const;
    int32_t getTopRankBattlesMinimumRank() const;
    int32_t getTopRankBattlesMechsPerPlayer() const;

private:
    void requestStart(const ComputerBattle& battle);
    void completeStart();
    void placePlayers(int32_t playerStep, int32_t opponentStep); // unless the first is below 0
    struct PendingStart;
    std::unique_ptr<PendingStart> _pendingStart; // until the server answers
};
