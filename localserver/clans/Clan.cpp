/*
 * Answers who belongs to a clan and what he may do, and turns the clan into a record and back. The
 * lookups give null for players who aren't found. record() and read() belong together: a key
 * changed in one must change in the other, or kept clans lose that value. isClanFlag() stands
 * alone, and checks the text of a flag.
 */
#include "localserver/clans/Clan.h"

#include "runtime/base/Words.h"

namespace {
// A template, so that the const and the changing lookup share one search. The pointer leads into
// the vector, and is no longer valid once members are added or removed.
template<class Members> auto memberIn(Members& members, uint32_t playerID) {
    const auto found = std::ranges::find(members, playerID, &Clan::Member::playerID);
    return found == members.end() ? nullptr : &*found;
}
}

const Clan::Member* Clan::member(uint32_t playerID) const { return memberIn(members, playerID); }
Clan::Member* Clan::member(uint32_t playerID) { return memberIn(members, playerID); }

const Clan::Member& Clan::leader() const {
    const auto found = std::ranges::find(members, ClanRank::Leader, &Member::rank);
    // Callers rely on a leader being there; findLeader() has to run first where he may be missing.
    if (found == members.end()) throw std::logic_error(name + " has no leader");
    return *found;
}

// Of equal ranks the first is taken, who has been there longest: Member, Officer, Officer makes
// the second one leader. A leader who is there already just stays. There must be at least one
// member.
void Clan::findLeader() { std::ranges::max_element(members, {}, &Member::rank)->rank = ClanRank::Leader; }

bool Clan::isAsked(uint32_t playerID) const { return std::ranges::count(requests, playerID) > 0; }

const Clan::Invitation* Clan::invitation(uint32_t playerID) const {
    const auto found = std::ranges::find(invitations, playerID, &Invitation::playerID);
    return found == invitations.end() ? nullptr : &*found;
}

bool Clan::may(uint32_t playerID, ClanRank atLeast) const {
    const Member* asking = member(playerID);
    // Ranks compare in the order of the enum. Players from outside may do nothing, not even what a
    // plain member may.
    return asking && asking->rank >= atLeast;
}

Value Clan::record() const {
    Value kept = Value::object({{"id", id},
                                {"name", name},
                                {"flag", settings.flag},
                                {"joining", int32_t(settings.joining)},
                                {"worstRank", settings.worstRank},
                                {"battles", battles},
                                {"wins", wins},
                                {"war", war},
                                {"boss", boss ? boss->record() : Value()},
                                {"members", Value::list()},
                                {"requests", Value::list()},
                                {"invitations", Value::list()}});
    // Ranks are kept as numbers, so reordering ClanRank would give members in old records another
    // rank; the same goes for Joining.
    for (const Member& member : members)
        kept.at("members").add(Value::object({{"playerID", member.playerID}, {"rank", int32_t(member.rank)}, {"since", member.since}}));
    for (const uint32_t playerID : requests) kept.at("requests").add(playerID);
    for (const Invitation& invitation : invitations)
        kept.at("invitations").add(Value::object({{"playerID", invitation.playerID}, {"byID", invitation.byID}}));
    return kept;
}

Clan Clan::read(const Value& record) {
    Clan clan{.id = record["id"].toUint(),
              .name = record["name"].toText(),
              .settings = {record["flag"].toText(), Joining(record["joining"].toInt()), record["worstRank"].toUint()},
              .battles = record["battles"].toUint(),
              .wins = record["wins"].toUint(),
              .war = record["war"],
              .boss = {}};
    // A clan without a boss has an empty value here, which is no object, and so stays without one.
    if (record["boss"].isObject()) clan.boss = ClanBoss::read(record["boss"]);
    for (const Value& member : record["members"].items())
        clan.members.push_back({member["playerID"].toUint(), ClanRank(member["rank"].toInt()), member["since"].toReal(0)});
    for (const Value& playerID : record["requests"].items()) clan.requests.push_back(playerID.toUint());
    for (const Value& invitation : record["invitations"].items())
        clan.invitations.push_back({invitation["playerID"].toUint(), invitation["byID"].toUint()});
    return clan;
}

bool isClanFlag(std::string_view flag) {
    constexpr std::array<uint32_t, 5> MOST{27, 11, 18, 18, 18};
    std::string same;
    size_t count = 0;
    for (const std::string_view part : partsOf(flag, '_')) {
        const uint32_t number = Value(part).toUint();
        // The count is checked first: a sixth part is turned away before it could read beyond the
        // five limits. "28_1_1_1_1" fails, because the first may be 27 at most.
        if (count == MOST.size() || number < 1 || number > MOST[count]) return false;
        // The flag is written anew from its numbers, and must come out the same. "01_2_3_4_5" has
        // good numbers but becomes "1_2_3_4_5", and is refused; so each flag has just one
        // spelling.
        same += (count++ ? "_" : "") + std::to_string(number);
    }
    return count == MOST.size() && same == flag;
}
