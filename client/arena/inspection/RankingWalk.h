#pragma once

#include "client/arena/LadderRanks.h"
#include "client/arena/inspection/InspectionTab.h"

/// The way up and down the ranking list that the inspection was opened from.
class RankingWalk final : public ScreenSubject {
public:
    explicit RankingWalk(KrScreenInspectPlayer& screen);
    void refresh();
    Ref<KrPlayerRankingListData> player() const; ///< nothing outside of the ranking list

    uint32_t getNextPlayerID() const;     ///< the next better one; 0 for none
    uint32_t getPreviousPlayerID() const; ///< the next worse one
    void upClicked() { goTo(getNextPlayerID()); }
    void downClicked() { goTo(getPreviousPlayerID()); }

private:
    const LadderRanks::Players& walkedList() const;
    uint32_t neighbour(bool isBetter) const;
    void goTo(uint32_t playerID);

    KrScreenInspectPlayer& inspection;
    Clip& mcNeighbours;
    Clip& mcLadderRank;
};
