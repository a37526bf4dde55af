/*
 * Reads a clan and its members from a server message and answers questions about them. SetData can
 * be called again on the same object; it replaces the member list, and lookups then search the new
 * one.
 */
#include "client/clans/KrClanData.h"

#include "client/clans/KrClanMemberData.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"

KrClanData::KrClanData() = default;
KrClanData::~KrClanData() = default;

void KrClanData::SetData(const Value& serverClan) {
    clanID = serverClan["clanID"].toUint();
    name = TextChanges::getCensoredString(serverClan["name"].toText());
    leaderID = serverClan["leaderID"].toUint();
    // A message without a leader's name leaves the one read earlier in place.
    if (const std::string leader = serverClan["leaderName"].toText(); !leader.empty()) _leaderName = TextChanges::getCensoredString(leader);
    ladderProgress = serverClan["ladderProgress"].toUint();
    ladderBattles = serverClan["ladderBattles"].toUint();
    ladderWins = serverClan["ladderWins"].toUint();
    // Cleared before the check for the list, so a message without members leaves neither old
    // members nor an old flag behind.
    flag.clear();
    members.clear();
    const Value& membersList = serverClan["membersList"];
    if (membersList.isNothing()) {
        OvLogger::log("Warning!!! KrClanData SetData membersList data is null");
        return;
    }
    flag = serverClan["flag"].toText();
    for (const Value& serverMember : membersList.items()) {
        auto member = make<KrClanMemberData>();
        member->SetData(serverMember);
        members.push_back(std::move(member));
    }
    // Stable, so members with equal progress stay in the server's order.
    std::ranges::stable_sort(members, std::greater(), [](const auto& member) { return member->ladderProgress; });
}

// Prefers the name sent with the clan and otherwise looks for the leader among the members; empty
// if neither is there.
std::string KrClanData::leaderName() const {
    if (!_leaderName.empty()) return _leaderName;
    const auto leader = getClanMemberByPlayerID(leaderID);
    return leader ? leader->name : "";
}

Ref<KrClanMemberData> KrClanData::getClanMemberByPlayerID(uint32_t playerID) const {
    const auto member = std::ranges::find_if(members, [=](const auto& candidate) { return candidate->playerID == playerID; });
    return member != members.end() ? *member : nullptr;
}
