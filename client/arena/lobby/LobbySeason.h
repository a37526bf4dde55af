#pragma once

#include "client/rewards/KrRewardData.h"
#include "client/screens/ScreenSubject.h"
#include "runtime/time/Loop.h"

class KrScreenMultiPlayerLadder;

/// The season as the lobby knows it: how long it lasts, and, for a player who comes after its end, what it has brought. Three screens tell
/// it one after the other; until the last one closes, the lobby waits.
class LobbySeason final : public ScreenSubject {
public:
    explicit LobbySeason(KrScreenMultiPlayerLadder& lobby);
    void countDown(); ///< every second, until the lobby goes

    /// The server has paid already: rewards and boxes go together, one by one. It tells once more what may have got lost.
    void getLadderSeasonEndRewards(const Value& rewards, const Value& gachaMachineIDs, uint32_t highestLadderProgress,
                                   uint32_t newLadderProgress);
    void ladderSeasonSubScreenClosed(std::string_view screenName);
    bool isEndOnShow() const; ///< one of the three is open

private:
    KrScreenMultiPlayerLadder& lobby;
    Loop::CallId _nextSecond = 0;
    uint32_t _highestLadderProgress = 0; // of the last season; a login meanwhile tells of the new one
    std::vector<Ref<KrRewardData>> _rewards;
    std::vector<int32_t> _gachaMachineIDs;
};
