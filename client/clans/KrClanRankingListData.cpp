/*
 * Turns the server's rows about clans into records, one by one with read or as a table by clan id
 * with readAll. Names are censored while reading, so later users get them ready to show.
 */
#include "client/clans/KrClanRankingListData.h"

#include "client/common/ServerFields.h"
#include "client/texts/TextChanges.h"

namespace {
using Clan = KrClanRankingListData;
// "clanName" and "name" fill the same member, as lists may use either key, while "rankedValue"
// fills both rankedValue and arenaPoints.
constexpr ServerField<Clan> FIELDS[]{{"clanID", &Clan::clanID},
                                     {"rank", &Clan::rank},
                                     {"clanName", &Clan::clanName},
                                     {"name", &Clan::clanName},
                                     {"leaderName", &Clan::leaderName},
                                     {"leaderID", &Clan::leaderID},
                                     {"ladderProgress", &Clan::ladderProgress},
                                     {"rankedValue", &Clan::rankedValue},
                                     {"members", &Clan::members},
                                     {"ladderBattles", &Clan::ladderBattles},
                                     {"ladderWins", &Clan::ladderWins},
                                     {"overallRank", &Clan::overallRank},
                                     {"rankedValue", &Clan::arenaPoints},
                                     {"flag", &Clan::flag},
                                     {"requiredRankToJoin", &Clan::requiredRankToJoin}};
}

Ref<Clan> Clan::read(const Value& serverRow) {
    const auto clan = make<Clan>();
    // Only fields that the row has are copied; the others keep their defaults, such as 999 for
    // requiredRankToJoin.
    copyPresentFields(serverRow, *clan, FIELDS);
    // Done after copying, so it covers the clan's name whichever key brought it.
    for (std::string* name : {&clan->clanName, &clan->leaderName}) *name = TextChanges::getCensoredString(*name);
    return clan;
}

RecordTable<Clan, uint32_t> Clan::readAll(const Value& serverRows) {
    RecordTable<Clan, uint32_t> clans;
    for (const Value& row : serverRows.items()) {
        const auto clan = read(row);
        // The key is the id just read, so a row without "clanID" is filed under 0.
        clans.set(clan->clanID, clan);
    }
    return clans;
}
