#pragma once

#include "client/battle/BattleSubject.h"
#include "client/rewards/KrRewardData.h"
#include "client/upgrade/levels/KrLevelUpData.h"

class KrPlayerItemData;
struct ComputerBattleReport;

/// What the user has after a battle.
struct BattleOutcome {
    int32_t gold = 0;
    Ref<KrLevelUpData> levelUpData;
    int32_t XP = 0;
    int32_t nukes = 0;
    int32_t rank = 0;
    int32_t ladderProgress = 0;
    Ref<KrRewardData> reward;
};

/// The end of a battle: who has won, what the server hears and answers, and the screen that shows it.
class BattleEnd final : public BattleSubject {
public:
    explicit BattleEnd(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    std::string battleResult; ///< a BATTLE_RESULT of the game state, or "" while it goes on
    void battleIsOver();
    void finishBattleVSComputerLocally();
    void finishBattleVSComputerSuccess(int32_t gold, int32_t XP, int32_t nukes, int32_t arenaCoins,
                                       const std::vector<Ref<KrPlayerItemData>>& items, int32_t ladderProgress,
                                       const Ref<KrLevelUpData>& levelUpData);
    void battleResultSuccess(const BattleOutcome& outcome); ///< shown when the battle has ended here, too
    /// Also for a battle that has ended before it began.
    static void performFinishBattleOperations(std::string_view result, const BattleOutcome& outcome);
    static void sendEndBattleAnalyticsEvent(std::string_view result);
    static bool isFightingClanBoss();
    void sendResult();  ///< to the server, which answers with the rewards
    void decided();     ///< by the last blow: it counts from then on, also for who doesn't see the end
    void interrupted(); ///< by whoever closes the game, or has to log in again: as if he gave up

    // What a mission goes on with.
    void resetBattleEndedPlayerMechStats();
    void updateBattleEndedPlayerMechStats();

private:
    bool isWon() const;
    void activateWinningTease(Answer<> ended);
    void winningTeaseEnded();
    void finishBattleVSComputer();
    void keepReport(std::string_view result) const;
    static bool mustBeHeard(std::string_view result); ///< what a mission has won, and what a Titan has lost
    ComputerBattleReport reportForServer(std::string_view result) const;
    void disableScreenAfterBattleHasEnded();
    static void credit(const BattleOutcome& outcome, bool isWon);
    static void count(std::string_view result, bool isWon);
    static void updateLevel();
    static void openNextScreen(const BattleOutcome& outcome);
    std::optional<BattleOutcome> _battleResult; // the server's, until it may be shown
    bool _triggerOnSpot = false;                // it may be shown at once
};
