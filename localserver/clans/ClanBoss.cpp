/*
 * Turns a clan's boss into a record and back, and looks up what a single player has done against
 * him. Both directions use the same keys, some of them shorter than the fields, such as "hp" for
 * hitPoints; a new field needs its line in both, or it is lost when the record is read again.
 */
#include "localserver/clans/ClanBoss.h"

ClanBoss::Member ClanBoss::member(uint32_t playerID) const {
    const auto found = members.find(playerID);
    // Players who haven't fought yet get an empty Member, and aren't added to the map. The answer
    // is a copy: changing it changes nothing in the boss.
    return found == members.end() ? Member() : found->second;
}

Value ClanBoss::record() const {
    Value done = Value::object();
    // Fields of a record have text for names, so the player 42 is kept as "42"; read() makes a
    // number of it again.
    for (const auto& [playerID, member] : members)
        done.set(std::to_string(playerID),
                 Value::object({{"tickets", member.tickets}, {"battles", member.battles}, {"damage", member.damage}}));
    return Value::object({{"start", start},
                          {"titan", titan},
                          {"level", level},
                          {"strength", strength},
                          {"hpMax", hitPointsMax},
                          {"hp", hitPoints},
                          {"ticketsRequired", ticketsRequired},
                          {"tickets", tickets},
                          {"openSince", openSince},
                          {"isPaid", isPaid},
                          {"members", done}});
}

ClanBoss ClanBoss::read(const Value& record) {
    ClanBoss boss{.start = record["start"].toReal(0),
                  .titan = record["titan"].toUint(),
                  .level = record["level"].toInt(),
                  .strength = record["strength"].toInt(),
                  .hitPointsMax = record["hpMax"].toInt(),
                  .hitPoints = record["hp"].toInt(),
                  .ticketsRequired = record["ticketsRequired"].toInt(),
                  .tickets = record["tickets"].toInt(),
                  .openSince = record["openSince"].toReal(0),
                  .isPaid = record["isPaid"].toBool(),
                  .members = {}};
    for (const auto& [playerID, done] : record["members"].fields())
        boss.members[Value(playerID).toUint()] = {
            .tickets = done["tickets"].toInt(), .battles = done["battles"].toInt(), .damage = done["damage"].toInt()};
    return boss;
}
