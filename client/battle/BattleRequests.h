#pragma once

#include "client/link/RequestSender.h"

#include <array>

/// What the server is told of a finished battle against the computer.
struct ComputerBattleReport {
    bool playerWon = false;
    bool playerQuit = false;
    std::string battleType;
    std::string battleSubType;
    uint32_t difficulty = 0;
    double computerBattleID = 0;
    Value battleReport; ///< equipment, damage, actions and statuses
    uint32_t enemyLevel = 0;
    int32_t position = 0; ///< on the mission's base map
    bool droneOnlyWin = false;
    bool meleeOnlyWin = false;
    std::array<int32_t, 3> opponentResistances{}; ///< after the player's last shot
    uint32_t maxSingleShotDamage = 0;
    uint32_t singleOverheats = 0;
    uint32_t doubleOverheats = 0;
};

/// Requests of the arena, and of battles that run on the server. Steps are the server's.
class BattleRequests final : public FeatureRequests {
public:
    void enterSinglePlayerLobby();
    void enterMultiplayerLobby();
    void lobby_searchForBattle(uint32_t mechsPerPlayer, std::string_view kinTransactionID = "");
    void lobby_cancelSearchForBattle();
    void battle_pickMechs(std::string_view battleID, const std::vector<uint32_t>& pickedMechs);
    void lobby_battleInvitation_create(uint32_t playerID, uint32_t mechsPerPlayer);
    void lobby_battleInvitation_accepted(uint32_t playerID, uint32_t mechsPerPlayer);
    void lobby_battleInvitation_declined(uint32_t playerID);
    void lobby_battleInvitation_canceled();

    // Actions. Motions are "walk" and "jump", directions "left" and "right".
    void battle_moveMech(std::string_view motionType, std::string_view direction);
    void battle_moveMechToStep(std::string_view motionType, int32_t targetStep);
    void battle_fireWeapon(std::string_view equipmentType, uint32_t equipmentID);
    void battle_useKit(uint32_t kitNumber);
    void battle_teleport(int32_t targetStep);
    void battle_charge();
    void battle_harpoon();
    void battle_stomp();
    void battle_activateDrone();
    void battle_deactivateDrone();
    void battle_activateShield();
    void battle_deactivateShield();
    void battle_droneActivate() { battle_activateDrone(); }
    void battle_droneDeactivate() { battle_deactivateDrone(); }
    void battle_shieldActivate() { battle_activateShield(); }
    void battle_shieldDeactivate() { battle_deactivateShield(); }
    void battle_shutDown();
    void battle_forceShutDownEnded();
    void battle_switchMech(uint32_t mechID);
    void battle_taunt(uint32_t tauntID);
    void battle_sendMessage(std::string_view message);
    void battle_battleResult();
    void battle_surrender(double computerBattleID = 0); ///< 0 unless the opponent is a bot

    // Against the computer.
    void lobby_startedBattleVSComputer(int32_t position);
    void lobby_startedOnlineBattleVSComputer(int32_t position, uint32_t missionCurrentMechID = 1, bool isClanBoss = false,
                                             uint32_t clanWarOpponentID = 0);
    void lobby_startedClanBossBattle();
    /// Answers the request, which may have to be sent again, or is only sent later.
    Value lobby_finishBattleVSComputer(const ComputerBattleReport& report, bool isSentNow = true);
};
