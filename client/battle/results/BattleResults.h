#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/Value.h"

#include <optional>
#include <vector>

class KrLevelUpData;
class KrPlayerItemData;
class KrRewardData;

/// The server's answer to a finished battle against the computer.
struct ComputerBattleResult {
    bool isBattleLegal = false;
    int32_t gold = 0;
    int32_t xp = 0;
    int32_t nukes = 0;
    int32_t arenaCoins = 0;
    std::vector<Ref<KrPlayerItemData>> items;
    Ref<KrLevelUpData> levelUpData;
    std::optional<double> premiumAccountEnd; ///< in the server's seconds, when it has changed
    bool playerQuit = false;
    std::optional<uint32_t> ladderProgress;
    std::optional<uint32_t> rankingListPosition; ///< after matches that count for the ladder
    Value clanData;
    uint32_t clanBossDamage = 0;
    uint32_t clanWarScore = 0;
};

/// What battles and missions bring: it is credited, shown, and leads to the next screen.
class BattleResults final : public ManagerArea {
public:
    void handleResultForFinishBattleVSComputer(const ComputerBattleResult& result);
    /// Takes the mission's loot or, where there is none, the reward. Whether to offer the next mission is asked when this one counts.
    void missionCompletedSuccess(uint32_t storyID, const Value& loot, const Value& reward, const Ref<KrLevelUpData>& levelUpData = {},
                                 const std::function<bool()>& offersNextMission = {});
    void showMissionReward(const Ref<KrRewardData>& reward, bool nextMission = false); ///< which has been credited
    void battle_afterBattleFunctions(uint32_t gameType);                               ///< the type that the battle had
    void openBuyTokensPage(std::string_view source, double value = NOT_SET);

private:
    void returnToMission();
    void returnToOpponent();
};
