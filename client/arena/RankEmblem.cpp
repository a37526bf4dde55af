#include "client/arena/RankEmblem.h"

#include "client/arena/LadderRanks.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"

Ref<Clip> makeLadderRankIcon(uint32_t ladderProgress) {
    const uint32_t rank = KrDataManager::gi()->ladderRanks->getLadderRankByProgress(ladderProgress);
    return KrExternalAssetsManager::gi()->getAsset("general", LadderRanks::rankPicture(rank));
}

/// Wherever the emblem has its origin: those of low ranks lie farther in, those of high ones reach out.
Ref<Clip> addRankEmblem(uint32_t rank, Container& holder, const Node& sizer) {
    const auto emblem = KrExternalAssetsManager::gi()->getAsset("general", LadderRanks::rankPicture(rank), sizer.width(), sizer.height());
    holder.addChild(emblem);
    const Rect drawn = emblem->bounds(&holder);
    emblem->moveBy(sizer.x() - drawn.x, sizer.y() - drawn.y);
    return emblem;
}
