/*
 * Copies a member from the server's object field by field, overwriting all that an earlier call
 * had set. The name is censored on the way in, so readers can show it as it stands.
 */
#include "client/clans/KrClanMemberData.h"

#include "client/texts/TextChanges.h"

void KrClanMemberData::SetData(const Value& serverMember) {
    playerID = serverMember["playerID"].toUint();
    name = TextChanges::getCensoredString(serverMember["name"].toText());
    level = serverMember["level"].toUint();
    ladderProgress = serverMember["ladderProgress"].toUint();
    geo = serverMember["geo"].toText();
    lastLogin = serverMember["lastLogin"].toText();
    // Not taken from the message: whoever knows the online state must set it after this call.
    isOnline = false;
    bossTickets = serverMember["bossTickets"].toUint();
    bossDamage = serverMember["bossDamage"].toUint();
    clanCoinPrize = serverMember["clanCoinPrize"].toUint();
    clanPointsWinPrize = serverMember["clanPointsWinPrize"].toUint();
    clanPointsLosePrize = serverMember["clanPointsLosePrize"].toUint();
    rankedValue = serverMember["rankedValue"].toUint();
    ladderWins = serverMember["ladderWins"].toUint();
    lastDevice = serverMember["lastDevice"].toText();
}
