/*
 * Finds the neighbours of the inspected player by rank, shows their names and opens them.
 * Everything starts from the player ID in the inspection notes: it decides which of the two
 * ranking lists is walked, and the neighbours are searched there anew on each call, so that
 * nothing here is cached. refresh() fills the clips from that search, while goTo() opens a
 * neighbour in the inspection and tells the ranking list screen to jump along.
 */
#include "client/arena/inspection/RankingWalk.h"

#include "client/arena/InspectionNotes.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/TextUtils.h"

RankingWalk::RankingWalk(KrScreenInspectPlayer& screen)
    : ScreenSubject(screen, "inspectPlayer"), inspection(screen), mcNeighbours(screen.child("mcNeighbours")),
      mcLadderRank(screen.child("mcLadderRank")) {}

/// The list may have changed since the player was opened: who has left it is still known from another one.
const LadderRanks::Players& RankingWalk::walkedList() const {
    const LadderRanks& ranks = *dataM->ladderRanks;
    const bool isOnline = screensM->ask<std::string>(SCR_RANKING_LIST, "getRankingType") == "playersOnline";
    const auto &list = isOnline ? ranks.rankingList_online : ranks.rankingList_weekly,
               &other = isOnline ? ranks.rankingList_weekly : ranks.rankingList_online;
    const uint32_t playerID = dataM->inspectionNotes->inspectPlayer_playerID;
    // When neither list has the player, the one that the ranking screen shows is kept.
    return !list.has(playerID) && other.has(playerID) ? other : list;
}

Ref<KrPlayerRankingListData> RankingWalk::player() const {
    const InspectionNotes& notes = *dataM->inspectionNotes;
    return notes.inspectPlayer_outsideRankingList ? nullptr : walkedList()[notes.inspectPlayer_playerID];
}

uint32_t RankingWalk::getNextPlayerID() const { return neighbour(true); }
uint32_t RankingWalk::getPreviousPlayerID() const { return neighbour(false); }

uint32_t RankingWalk::neighbour(bool isBetter) const {
    const auto from = player();
    if (!from) return 0;
    Ref<KrPlayerRankingListData> nearest;
    // The list needn't be sorted by rank, since one pass keeps the nearest candidate so far.
    // Looking for a better one from rank 8 among 3, 5, 8 and 9, it takes 3 and then replaces it
    // with 5, while 9 and rank 8 itself are not beyond.
    for (const auto& [id, candidate] : walkedList()) {
        const bool isBeyond = isBetter ? candidate->overallRank < from->overallRank : candidate->overallRank > from->overallRank;
        if (!isBeyond) continue;
        const bool isNearer =
            !nearest || (isBetter ? candidate->overallRank > nearest->overallRank : candidate->overallRank < nearest->overallRank);
        if (isNearer) nearest = candidate;
    }
    return nearest ? nearest->playerID : 0;
}

void RankingWalk::goTo(uint32_t playerID) {
    if (playerID == 0) return;
    // walkedList() goes by the player in the notes, so the clan is read before inspect() is called
    // for another one.
    const uint32_t clanID = walkedList()[playerID]->clanID;
    inspection.inspect(playerID, false, "", 0, 0, clanID);
    screensM->tell(SCR_RANKING_LIST, "jumpToPlayer", playerID);
}

/// Who was opened from elsewhere has a place on the ladder, but no neighbours.
void RankingWalk::refresh() {
    const auto shown = player();
    for (const char* button : {"btnUp", "btnDown"}) inspection.getMember(button)->setVisible(bool(shown));
    mcNeighbours.setVisible(bool(shown));
    mcLadderRank.setVisible(!shown);
    if (!shown) return;
    const auto write = [&](const char* field, const std::string& text) { inspection.write(mcNeighbours.child(field), text); };
    write("txtPlace", "#" + TextUtils::getNumberWithComma(shown->overallRank));
    write("txtPoints", TextUtils::getNumberWithComma(shown->arenaPoints));
    write("txtPointsTitle", getGeneralText("arenaPointsCaps"));
    // A neighbour ID of 0, as at either end of the list, gives an empty name instead of a lookup.
    const auto nameOf = [&](uint32_t playerID) { return playerID ? walkedList()[playerID]->playerName : ""; };
    inspection.writeName(mcNeighbours.child("txtNextPlayer"), nameOf(getNextPlayerID()));
    inspection.writeName(mcNeighbours.child("txtPreviousPlayer"), nameOf(getPreviousPlayerID()));
}
