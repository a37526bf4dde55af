#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

/// The way into every battle of a mission, against a clan boss, and in a clan war: the wait for the opponent, and the screens around it.
class BattleDoor {
public:
    /// Types are a BATTLE_TYPE and an ENEMY_TYPE of the campaign. Without a versus screen the black cover hides the change.
    void startBattle_phase1(std::string_view battleType, std::string_view battleSubType, bool openVSScreen = false,
                            bool damagedEnemy = false, bool isOnlineBattle = false, uint32_t clanWarOpponentID = 0);
    bool isFightingDamagedEnemy() const { return _fightingDamagedEnemy; } ///< an explosion on the base map has reached it before

private:
    void goOn(); // once the server has answered and the cover is black
    void rememberOpponent() const;
    void openVersusScreen();
    void startBattle_phase3() const;

    int32_t _battlePosition = 0;
    bool _showBlackScreen = false;
    bool _isClanBoss = false, _isClanWar = false;
    bool _isCoverBlack = false;
    bool _isNextWave = false; // of a mission on a hidden map: its battle screen is open
    std::optional<bool> _answer;
    bool _fightingDamagedEnemy = false;
};
