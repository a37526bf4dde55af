#pragma once

#include "client/common/KrBaseClass.h"

/// A rank with its stars, large, as the season's end shows it before turning rays.
class KrLadderRankDisplayer final : public KrBaseClass {
public:
    KrLadderRankDisplayer();
    void setLadderRank(uint32_t ladderProgress);

private:
    void showStars(uint32_t total, uint32_t full);

    Container& mcRankIconHolder = child("mcRankIconHolder");
    Container& mcStarsBackground = child("mcStarsBackground");
    Container& mcRankStarsHolder = child("mcRankStarsHolder");
    Node& mcSizer_rank = child("mcSizer_rank");
    Node& mcRays = child("mcRays");
    TextField& txtRank = child("txtRank");
};
