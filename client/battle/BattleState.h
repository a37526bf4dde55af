#pragma once

#include "client/battle/BattleData.h"
#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

class KrMechStructure;
class KrReplayData;
class SyncRandom;

/// The battle that is being set up or fought.
class BattleState final : public ManagerArea {
public:
    BattleState();
    ~BattleState() override;
    void forgetPlayer() override;
    void newPlayerData() override;

    static constexpr std::string_view BATTLE_RESULT_WIN = "youWon", BATTLE_RESULT_LOSS = "youLost",
                                      BATTLE_RESULT_OPPONENT_QUIT = "opponentQuit", BATTLE_RESULT_PLAYER_QUIT = "playerQuit";

    std::string battleType = "none"; ///< a BATTLE_TYPE of the campaign
    std::string battleSubType;       ///< the kind of enemy
    bool isEnemyVehicle() const;     ///< a jeep or a tank
    uint32_t zelmoraPerPlayer = 1;   ///< mechs a side
    BattleData battleData;
    FloorBuffs battle_floorBuffsData;
    Value battle_syncData;
    Ref<SyncRandom> battle_syncRandom;
    Ref<KrReplayData> battle_replayData; ///< the replay being played
    uint32_t battle_backgroundID = 1;    ///< of the next battle, 1 to 8
    bool battle_gamePaused = false;
    bool battle_inBattleInvitation = false;
    bool battle_beganInLobby = false; ///< of the arena, and not in the chat: there the player returns
    bool battle_goToChatAfterBattle = false;
    bool battle_inviteToClanAfterBattle = false;

    // The field is drawn mirrored when the user stands on the server's right.
    bool battle_clientInverted = false;
    int32_t getClientInvertedStep(int32_t step) const;
    std::string_view getClientInvertedDirection(std::string_view direction) const; ///< "left" or "right"

    // Against players: picking mechs.
    std::string battle_battleID;
    bool battle_isCurrentBattlePvPWithPickMechs = false;
    void startPvPPickMechFlow(std::string_view battleID, const std::vector<Ref<KrMechStructure>>& opponentMechs);
    void pickMechs(const std::vector<uint32_t>& mechIDs);
    void notifyServerConfirmedPickMechSelection();
    int32_t get1v1to2v2TransitionRank() const;
    int32_t getTopRankBattlesMinimumRank() const;
    int32_t getTopRankBattlesMechsPerPlayer() const;
};
