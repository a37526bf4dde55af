/*
 * Runs the weekly wars of clans. catchUp() drives it: it ends a past week, pairs clans once the
 * fighting phases have begun, and lets made-up players attack up to now. All state is in the
 * server's records: the one named WEEK holds the week, the names of its wars and the clans without
 * an enemy, and each war has a record of its own, which is read, changed and written back whole. A
 * player's attack is counted by attack(), and its outcome comes back through attackEnded() or
 * attackCalledOff(). settle() leaves rewards in accounts until they are collected.
 */
#include "localserver/clans/ClanWars.h"

#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LastOnes.h"
#include "localserver/LocalServer.h"
#include "localserver/Rewards.h"
#include "localserver/WorldSettings.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/clans/Clans.h"
#include "localserver/clans/WarBattle.h"
#include "localserver/clans/WarHabits.h"
#include "localserver/clans/WarWeek.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Chance.h"

#include <ranges>

namespace {
constexpr const char *WEEK = "clanWars", *REWARD = "clanWarRewardToCollect"; // clients read the second
constexpr const char* MET = "met";                                           // clans, in one's last wars

const Value& rules() {
    static const Value rules = LocalServer::data("clanWar.json");
    return rules;
}

/// The place among the prizes, the lowest first, that a clan of that standing fights for.
size_t prizeFor(uint32_t ladderProgress) {
    // Goes up while the next prize's threshold is reached, so the prizes must be in ascending
    // order. With thresholds 0, 100 and 300, a progress of 250 gives place 1.
    size_t place = 0;
    while (place + 1 < rules()["prizes"].size() && ladderProgress >= rules()["prizes"][place + 1]["fromLadderProgress"].toUint()) ++place;
    return place;
}

std::vector<BattleMech> mechsOf(const WarTeam& team, const Value& skills) {
    std::vector<BattleMech> mechs;
    // The skills belong to the player, so all mechs of the team get the same.
    for (const std::string& mech : team) mechs.emplace_back(itemsOfWarMech(mech), ArenaSkills(skills));
    return mechs;
}

/// The player is on the left, as in missions.
Battle meet(std::vector<BattleMech> attackers, std::vector<BattleMech> defenders) {
    constexpr int32_t HALF = 5;
    // The distance is 0 to 3, and both sides stand equally far from the middle: at 0 on steps 4
    // and 5, next to each other, at 3 on steps 1 and 8 of the 10.
    const int32_t distance = chance(HALF - 1);
    return {BattleGround(2 * HALF),
            {.mechs = std::move(attackers), .step = HALF - 1 - distance},
            {.mechs = std::move(defenders), .step = HALF + distance}};
}

/// Made-up players who are stronger than anybody of the other clan leave the war to their friends: one of them would decide it alone.
ClanWar::Side withoutGiants(ClanWar::Side side, const ClanWar::Side& others) {
    const auto strength = [](const ClanWar::Fighter& fighter) { return warTeamScore(fighter.team); };
    // std::ranges::max needs at least one element, so the other side must have fighters. begin()
    // sees to it by taking in no side without strength.
    const uint32_t most = std::ranges::max(others.fighters | std::views::transform(strength));
    const auto isGiant = [&](const ClanWar::Fighter& fighter) { return strength(fighter) > most; };
    // If the enemy's best has 500, then of 400 and 700 the second leaves. Of 600 and 700 both
    // stay, because otherwise nobody would be left to fight.
    if (!std::ranges::all_of(side.fighters, isGiant)) std::erase_if(side.fighters, isGiant);
    return side;
}

/// What the client shows of a team in a battle.
Value picturesOf(const WarTeam& team) {
    Value mechs = Value::list();
    for (const std::string& mech : team) {
        Value items = Value::list();
        for (const auto& [slot, item] : itemsOfWarMech(mech))
            items.add(Value::object({{"itemID", item->id}, {"slotName", slot}, {"colorID", colourInWarMech(mech, slot)}}));
        mechs.add(Value::object({{"items", items}}));
    }
    return mechs;
}

// As clients read it.

Value participants(const std::vector<ClanWar::Fighter>& fighters) {
    Value list = Value::list();
    for (const ClanWar::Fighter& fighter : fighters)
        list.add(Value::object({{"playerID", fighter.playerID},
                                {"name", fighter.name},
                                {"ladderProgress", fighter.ladderProgress},
                                {"teams", Value::list({fighter.team.begin(), fighter.team.end()})},
                                {"skillsArray", fighter.skills},
                                {"maxAttacks", attacksPerRound()},
                                {"isFake", false}}));
    return list;
}

Value attacksIn(const ClanWar& war, size_t round) {
    Value attacks = Value::object();
    for (const ClanWar::Side& side : war.sides)
        for (const ClanWar::Fighter& fighter : side.fighters) {
            const ClanWar::Round& done = fighter.rounds.at(round);
            Value scores = Value::object();
            for (const auto& [defenderID, score] : done.scores) scores.set(std::to_string(defenderID), score);
            // The client gets the attacks that are left, not those made: with three allowed and
            // one begun it is 2. Fighters of both sides share one object, by player.
            attacks.set(std::to_string(fighter.playerID), Value::list({attacksPerRound() - done.attacks, scores}));
        }
    return attacks;
}

Value resultOf(const ClanWar& war) {
    Value result = Value::object(
        {{"clan1Info", war.sides[0].info()}, {"clan2Info", war.sides[1].info()}, {"scores", Value::list()}, {"maxScores", Value::list()}});
    for (size_t side = 0; side < war.sides.size(); ++side) {
        result.at("scores").add(Value::list({war.score(side, 0), war.score(side, 1)}));
        // This is the strength of the side itself, so it is the most that the other side can score
        // against it in one round, while the scores above are the side's own.
        result.at("maxScores").add(war.sides.at(side).strength());
    }
    return result;
}

const ServerAreaClass<ClanWars> CLAN_WARS;
}

// The week.

void ClanWars::catchUp() {
    Records& records = _server.records();
    const double now = worldTime();
    const WarWeek today = WarWeek::at(now);
    // Without a record the default is the present week, so nothing counts as past.
    if (const Value state = records[WEEK]; state["week"].toInt(today.number) < today.number) {
        // Returning here leaves the old week as it is. attackEnded() comes back through
        // attackIsOver() and then ends it. Once the new week's fighting phases begin, it is ended
        // without waiting.
        if (today.phase() == 0 && isAttackUnderWay()) return; // it began in time, and counts
        endWeek(state["week"].toInt());
    }
    // Called each time during these phases, because clans may have got their first real member
    // since. begin() returns early if no clan is waiting.
    if (today.phase() > 0) begin(today.number);
    // Before the fighting begins there are no wars to store, but the number of the week has to be
    // known, or its end would go unnoticed.
    if (records[WEEK].isNothing()) records.set(WEEK, Value::object({{"week", today.number}}));
    const Value state = records[WEEK];
    for (const Value& name : state["wars"].items()) fight(name.toText(), now);
    if (records.hasChanged()) _server.keepSoon();
}

bool ClanWars::isAttackUnderWay() const {
    return std::ranges::any_of(_server.links(), [](const Ref<ClientLink>& link) {
        // A link without a battle gives a null pointer, and dynamic_cast also yields null for
        // battles of another kind, so one test covers both.
        const auto* attack = dynamic_cast<const WarBattle*>(link->battle.get());
        return attack && !attack->isOver();
    });
}

/// Nobody may have been here since its beginning.
void ClanWars::endWeek(int32_t week) {
    Records& records = _server.records();
    // If nobody came while the week was being fought, its clans were never paired. That is done
    // now, and the state is read after it.
    if (!records[WEEK]["wars"].isList()) begin(week);
    const Value state = records[WEEK];
    for (const Value& name : state["wars"].items()) {
        // Made-up players get the attacks up to the start of the next week, not up to now. This
        // has to come before settle(), which pays by the scores, and the record can go once that
        // is done.
        fight(name.toText(), WarWeek::startOf(week + 1, 1));
        settle(read(name.text()));
        records.set(name.text(), {});
    }
    records.set(WEEK, {});
}

/// Clans with people in them find the one that is most like them. Who joins a clan in the middle of a war finds one there, too.
void ClanWars::begin(int32_t week) {
    struct Candidate {
        ClanWar::Side side;
        bool isWaiting;
        // A side with people in it fights complete. Others are fitted to their enemy, so their
        // strength depends on whom they meet.
        ClanWar::Side against(const ClanWar::Side& others) const { return isWaiting ? side : withoutGiants(side, others); }
    };
    // May run several times in a week: what is there already is kept and added to, and the state
    // is written back at the end.
    Value state = _server.records()[WEEK];
    if (!state["wars"].isList()) state = Value::object({{"week", week}, {"wars", Value::list()}});
    if (!state["alone"].isList()) state.set("alone", Value::list()); // those without an enemy
    // Clans that have a war or are known to have no enemy. Neither kind is paired again this week.
    std::set<uint32_t> settled;
    for (const Value& clanID : state["alone"].items()) settled.insert(clanID.toUint());
    for (const Value& name : state["wars"].items())
        for (const ClanWar::Side& side : read(name.text()).sides) settled.insert(side.clanID);
    const auto& clans = _server.area<Clans>().all();
    const auto isWaiting = [&](const Clan& clan) { return !settled.contains(clan.id) && hasPeople(clan); };
    // Without a waiting clan, the costly sides aren't worked out and the record isn't touched.
    if (std::ranges::none_of(clans, [&](const auto& entry) { return isWaiting(entry.second); })) return;
    std::vector<Candidate> candidates;
    for (const auto& [id, clan] : clans) {
        if (settled.contains(id)) continue;
        ClanWar::Side side = sideFor(clan, week);
        // A side without fighters can't be anybody's enemy. If it has people it is noted as alone,
        // so that it isn't looked at again; other clans are just left out.
        if (side.strength() > 0)
            candidates.push_back({std::move(side), isWaiting(clan)});
        else if (isWaiting(clan))
            state.at("alone").add(id);
    }
    // Each pass takes one waiting clan and its enemy out of the list. The search starts anew every
    // time, since erase() makes iterators into a vector invalid.
    for (auto next = std::ranges::find_if(candidates, &Candidate::isWaiting); next != candidates.end() && candidates.size() > 1;
         next = std::ranges::find_if(candidates, &Candidate::isWaiting)) {
        const ClanWar::Side own = std::move(next->side);
        candidates.erase(next);
        const Value met = clans.at(own.clanID).war[MET];
        const auto enemy = std::ranges::min_element(candidates, {}, [&](const Candidate& other) {
            // Signed 64-bit numbers, because a difference of unsigned ones would wrap around when
            // the enemy is weaker.
            const int64_t strength = own.strength(), difference = std::abs(int64_t(other.against(own).strength()) - strength);
            const bool isMetAgain = std::ranges::count(met.items(), other.side.clanID) > 0;
            // A clan met before costs a quarter of one's own strength more. With a strength of
            // 400, a new enemy of 480 costs 80 and is preferred to an old one of 390, which costs
            // 10 + 100.
            return difference + (isMetAgain ? strength / 4 : 0); // unless others are far stronger or weaker
        });
        const std::string name = "clanWar" + std::to_string(own.clanID);
        // Both sides have to be copied before the enemy is erased below. Attacks are counted from
        // the start of the week, so the first fight() catches up with all that are due.
        const ClanWar war{.week = week, .foughtUntil = WarWeek::startOf(week, 1), .sides = {own, enemy->against(own)}};
        candidates.erase(enemy);
        _server.records().set(name, war.record());
        state.at("wars").add(name);
    }
    // The loop stops with at most one clan left if any is still waiting, and that one has no enemy
    // this week.
    for (const Candidate& last : candidates)
        if (last.isWaiting) state.at("alone").add(last.side.clanID);
    _server.records().set(WEEK, state);
}

// Who takes part.

bool ClanWars::hasPeople(const Clan& clan) const {
    return std::ranges::any_of(clan.members,
                               [this](const Clan::Member& member) { return bool(_server.accounts().withID(member.playerID)); });
}

std::vector<ClanWar::Fighter> ClanWars::joined(const Clan& clan, int32_t week, double until) const {
    // Teams that were handed in for another week don't count.
    const Value teams = clan.war["week"] == week ? clan.war["teams"] : Value::object();
    std::vector<ClanWar::Fighter> fighters;
    for (const Clan::Member& member : clan.members) {
        const auto player = findPlayer(_server, member.playerID);
        if (!player) continue;
        ClanWar::Fighter fighter{.playerID = player->id,
                                 .name = player->name,
                                 .ladderProgress = uint32_t(std::max(player->ladderProgress, 0)),
                                 .team = {},
                                 .skills = player->skillLevels(),
                                 .rounds = {}};
        if (player->account) {
            // Real players take part when they have handed in a team, made-up ones when they can
            // bring enough mechs and their time to join has come. If they have no such time, until
            // + 1 stands in for it and is always too late.
            for (const Value& mech : teams[std::to_string(player->id)].items()) fighter.team.push_back(mech.toText());
        } else if (player->canBring(MECHS_OF_A_WAR_TEAM) && timeOfJoining(week, player->id).value_or(until + 1) <= until) {
            for (const auto& mech : player->mechs) fighter.team.push_back(warMechText(mech));
        }
        // Whoever has no team by now doesn't take part.
        if (!fighter.team.empty()) fighters.push_back(std::move(fighter));
    }
    return fighters;
}

ClanWar::Side ClanWars::sideFor(const Clan& clan, int32_t week) const {
    const auto leader = findPlayer(_server, clan.leader().playerID);
    ClanWar::Side side{.clanID = clan.id,
                       .leaderID = clan.leader().playerID,
                       .ladderProgress = 0,
                       .name = clan.name,
                       .flag = clan.settings.flag,
                       .leaderName = leader ? leader->name : "",
                       .fighters = joined(clan, week, WarWeek::startOf(week, WarWeek::firstDayOf(1)))};
    // The mean of those who take part, not of the whole clan, rounded down: 100 and 205 give 152.
    // It decides the prize. A side without fighters keeps 0 and avoids the division.
    for (const ClanWar::Fighter& fighter : side.fighters) side.ladderProgress += fighter.ladderProgress;
    if (!side.fighters.empty()) side.ladderProgress /= uint32_t(side.fighters.size());
    return side;
}

/// With a team of the player's own items, each in a slot of its kind.
ClanWars::Joining ClanWars::join(Account& account, const Value& mechs) {
    // All tests come before the first change, so a refused team leaves an earlier one as it was.
    const int32_t leastLevel = generalSetting("mechBuildsMinXPLevel").toInt();
    Clans& clans = _server.area<Clans>();
    const WarWeek today = WarWeek::at(worldTime());
    const Clan* clan = clans.of(account.id);
    if (!clan || account.profile()["level"].toInt() < leastLevel) return Joining::NotAllowed;
    if (today.phase() > 0) return Joining::TooLate;
    if (mechs.size() != MECHS_OF_A_WAR_TEAM) return Joining::NotReady;
    Value team = Value::list();
    // Shared by all mechs of the team: one copy of an item can't be mounted twice, not even in
    // different mechs.
    std::set<uint32_t> used;
    for (const Value& mech : mechs.items()) {
        std::vector<Value> mounted;
        // Entries beyond the known slots are ignored, and a shorter list leaves the last slots
        // empty. A 0 also means an empty slot.
        for (size_t slot = 0; slot < std::min(mech.size(), warTeamSlots().size()); ++slot) {
            const uint32_t copy = mech[slot].toUint();
            if (copy == 0) continue;
            const auto& inventory = account.state["inventory"].items();
            const auto owned = std::ranges::find_if(inventory, [=](const Value& item) { return item["playerItemID"] == copy; });
            const BattleItem* item = owned == inventory.end() ? nullptr : BattleItem::find((*owned)["itemID"].toInt());
            // The name of a slot begins with the type of item that fits into it. insert() tells
            // whether the copy is new here, and is reached just for items that fit.
            if (!item || !warTeamSlots()[slot].starts_with(item->type) || !used.insert(copy).second) return Joining::NotReady;
            mounted.push_back(*owned);
            mounted.back().set("slotName", warTeamSlots()[slot]);
        }
        team.add(warMechText(mounted));
        if (!isReadyForWar(team.items().back().text())) return Joining::NotReady;
    }
    Value& war = clans.change(clan->id).war;
    // The first to join in a week clears the teams of the week before. The last result and the
    // clans met are carried over, because clients and begin() still need them.
    if (war["week"] != today.number)
        war = Value::object({{"week", today.number}, {"teams", Value::object()}, {"last", war["last"]}, {MET, war[MET]}});
    // Joining again replaces the player's earlier team.
    war.at("teams").set(std::to_string(account.id), team);
    tellOthers(clan->id, account.id);
    return Joining::Done;
}

// Attacks.

std::string ClanWars::warOf(uint32_t clanID) const {
    const Value state = _server.records()[WEEK];
    for (const Value& name : state["wars"].items()) {
        const ClanWar war = read(name.text());
        if (war.sides[0].clanID == clanID || war.sides[1].clanID == clanID) return name.toText();
    }
    return "";
}

/// Players may have taken other names since it began.
ClanWar ClanWars::read(std::string_view name) const {
    ClanWar war = ClanWar::read(_server.records()[name]);
    const auto refresh = [this](std::string& playerName, uint32_t playerID) {
        // Made-up players have no account and keep the name from the record. New names are stored
        // too whenever the war is written back.
        if (const Ref<Account> account = _server.accounts().withID(playerID)) playerName = account->state["playerProfile"]["name"].toText();
    };
    for (ClanWar::Side& side : war.sides) {
        refresh(side.leaderName, side.leaderID);
        for (ClanWar::Fighter& fighter : side.fighters) refresh(fighter.name, fighter.playerID);
    }
    return war;
}

/// Each of them in its time, against whom nobody has attacked yet, or the weakest who isn't beaten.
void ClanWars::fight(const std::string& name, double until) {
    ClanWar war = read(name);
    struct Plan {
        double time;
        size_t side, round;
        uint32_t playerID;
    };
    // Takes made-up players alone, and times after foughtUntil up to and including the new limit,
    // so that no attack is made twice by calls that follow each other.
    std::vector<Plan> plans;
    for (size_t side = 0; side < war.sides.size(); ++side)
        for (const ClanWar::Fighter& fighter : war.sides.at(side).fighters)
            for (size_t round = 0; round < ClanWar::ROUNDS && !_server.accounts().withID(fighter.playerID); ++round)
                for (const double time : timesOfAttacks(war.week, uint32_t(round) + 1, fighter.playerID))
                    if (time > war.foughtUntil && time <= until) plans.push_back({time, side, round, fighter.playerID});
    // foughtUntil may stay behind here: the next call looks through the same span again and finds
    // nothing in it.
    if (plans.empty()) return;
    // The attacks of both sides and rounds are put in one order, since each may change which
    // target the next one picks.
    std::ranges::sort(plans, {}, &Plan::time);
    for (const auto& [time, side, round, playerID] : plans) {
        ClanWar::Fighter& attacker = *war.sides.at(side).fighter(playerID);
        ClanWar::Round& done = attacker.rounds.at(round);
        std::vector<const ClanWar::Fighter*> targets;
        // Nobody attacks the same defender twice in a round. Who has had them all lets the attack
        // go.
        for (const ClanWar::Fighter& enemy : war.sides.at(1 - side).fighters)
            if (!done.scores.contains(enemy.playerID)) targets.push_back(&enemy);
        if (targets.empty()) continue;
        const ClanWar::Fighter& target = **std::ranges::min_element(targets, {}, [&](const ClanWar::Fighter* enemy) {
            const uint32_t best = war.bestScore(side, round, enemy->playerID), strength = warTeamScore(enemy->team);
            // false sorts before true, so the beaten come last and the untouched first, then the
            // weakest. Among one of 100 who is beaten, one of 300 untouched and one of 50 partly
            // beaten, the one of 300 is chosen, then the one of 50.
            return std::tuple(best >= strength, best > 0, strength);
        });
        Battle battle = meet(mechsOf(attacker.team, attacker.skills), mechsOf(target.team, target.skills));
        fightOut(battle);
        ++done.attacks;
        // meet() puts the attacker on side 0, so side 1 holds what has become of the defenders.
        done.scores[target.playerID] = scoreOfAttack(target.team, battle.side(1).mechs);
    }
    war.foughtUntil = until;
    _server.records().set(name, war.record());
}

/// What the message says of the battle, the request knows already.
bool ClanWars::attack(ClientLink& client, uint32_t defenderID, Value message) {
    const uint32_t attackerID = client.account->id;
    const WarWeek today = WarWeek::at(worldTime());
    // An empty name stands for both no fighting today and no war for this clan.
    const std::string name = today.phase() > 0 ? warOf(_server.area<Clans>().idOf(attackerID)) : "";
    const WorldPlayer player = WorldPlayer::of(client.account);
    if (name.empty() || !player.canBring(MECHS_OF_A_WAR_TEAM)) return false;
    ClanWar war = read(name);
    // Phase 1 is round 0. Who isn't on side 0 is looked up on side 1, and if he isn't there
    // either, the test below turns him away.
    const size_t side = war.sides[0].fighter(attackerID) ? 0 : 1, round = today.phase() - 1;
    ClanWar::Fighter* attacker = war.sides.at(side).fighter(attackerID);
    const ClanWar::Fighter* defender = war.sides.at(1 - side).fighter(defenderID);
    if (!attacker || !defender) return false;
    ClanWar::Round& done = attacker->rounds.at(round);
    // The limit counts attacks that were begun, and each defender can be attacked once a round by
    // the same player.
    if (done.attacks >= attacksPerRound() || done.scores.contains(defenderID)) return false;
    // Counted and stored before the battle starts, so that breaking it off doesn't give a free
    // try. attackCalledOff() takes it back.
    ++done.attacks;
    _server.records().set(name, war.record());

    std::vector<BattleMech> mechs;
    // The attacker fights with the mechs he has now, numbered from 1, while the defender stands
    // with the team recorded for the war.
    for (uint32_t mech = 1; mech <= MECHS_OF_A_WAR_TEAM; ++mech) mechs.push_back(player.fighter(mech));
    message.set("computerMechStructures", picturesOf(defender->team));
    const WarAttack attack{.war = name, .round = round, .attackerID = attackerID, .defenderID = defenderID};
    make<WarBattle>(client, attack, defender->team)
        ->start(meet(std::move(mechs), mechsOf(defender->team, defender->skills)), std::move(message));
    return true;
}

/// The next war may have begun meanwhile.
void ClanWars::attackEnded(const WarAttack& attack, uint32_t score) {
    // endWeek() empties the record of a war once it is settled, and a late score must not bring it
    // back.
    if (_server.records()[attack.war].isNothing()) return;
    ClanWar war = read(attack.war);
    for (ClanWar::Side& side : war.sides)
        if (ClanWar::Fighter* attacker = side.fighter(attack.attackerID))
            attacker->rounds.at(attack.round).scores[attack.defenderID] = score;
    // The score has to be stored before attackIsOver(), because that may end the week and pay by
    // what is recorded.
    _server.records().set(attack.war, war.record());
    attackIsOver();
    for (const ClanWar::Side& side : war.sides) tellOthers(side.clanID, attack.attackerID);
}

/// The week may have waited for it. Whoever has come into the next one before finds his reward in the menu.
void ClanWars::attackIsOver() {
    // Remembered before catchUp(), which may move on to the next week. Clients are told to update
    // just when it did.
    const Value week = _server.records()[WEEK]["week"];
    catchUp();
    if (_server.records()[WEEK]["week"] != week) _server.push("KRV_SETTINGS_UPDATE_REQUIRED");
}

void ClanWars::attackCalledOff(const WarAttack& attack) {
    ClanWar war = read(attack.war);
    // Undoes the count that attack() made. No score was entered, so nothing else has to go.
    for (ClanWar::Side& side : war.sides)
        if (ClanWar::Fighter* attacker = side.fighter(attack.attackerID)) --attacker->rounds.at(attack.round).attacks;
    if (!_server.records()[attack.war].isNothing()) _server.records().set(attack.war, war.record());
}

// The end.

void ClanWars::settle(const ClanWar& war) {
    Clans& clans = _server.area<Clans>();
    for (size_t side = 0; side < war.sides.size(); ++side) {
        const ClanWar::Side& own = war.sides.at(side);
        // The clan may be gone by now. Its fighters are paid all the same, since the loop below
        // goes by the war's own list, which also covers those who have left.
        if (clans.find(own.clanID)) {
            Clan& clan = clans.change(own.clanID);
            if (!clan.war.isObject()) clan.war = Value::object();
            clan.war.set("last", resultOf(war));
            // begin() reads this list to prefer enemies who weren't met lately.
            noteLast(clan.war.at(MET), war.sides.at(1 - side).clanID);
        }
        for (const ClanWar::Fighter& fighter : own.fighters)
            if (const Ref<Account> account = _server.accounts().withID(fighter.playerID)) pay(*account, war, side);
    }
}

ClanWars::Reward ClanWars::rewardFor(uint32_t ladderProgress, uint32_t score, bool hasWon) {
    // hasWon counts as 0 or 1, so winners get the next higher prize, and the last one is the
    // limit: of five, place 2 becomes 3 and place 4 stays 4.
    const size_t prize = std::min(prizeFor(ladderProgress) + hasWon, rules()["prizes"].size() - 1);
    const double perPoint = rules()["settings"]["clanWarsData"]["rewards"]["scoreToClanCoinsRatio"].toReal(0);
    // Rounded down before it is doubled: 55 points at 0.1 give 5, and 10 for a winner, not 11. In
    // a draw neither side gets double.
    return {int32_t(score * perPoint) * (hasWon ? 2 : 1), rules()["prizes"][prize]["box"]};
}

/// It waits until the player takes it, beside what may wait already.
void ClanWars::pay(Account& account, const ClanWar& war, size_t side) {
    const ClanWar::Side& own = war.sides.at(side);
    // The fighter is always found, because settle() calls this for members of this very list.
    const Reward earned = rewardFor(own.ladderProgress, own.fighter(account.id)->score(), war.hasWon(side));
    Value& reward = account.state.at(REWARD);
    if (!reward.isObject()) reward = Value::object({{"clanCoins", 0}, {"boxes", Value::list()}});
    // The bonus from skills applies to the new coins alone, as those that wait have had theirs.
    reward.set("clanCoins", reward["clanCoins"].toInt() + withSkill(account, "clanCoins", earned.clanCoins));
    reward.at("boxes").add(earned.box);
}

void ClanWars::collectReward(Account& account) {
    const Value reward = account.state[REWARD];
    if (!reward.isObject()) return;
    // Removed before it is handed over, so asking again finds nothing.
    account.state.remove(REWARD);
    giveReward(account, reward);
}

// What players hear.

/// Where there is no clan, nobody hands anything over.
void ClanWars::welcome(Account& account) {
    // Comes first, since the end of a week may just now put a reward into this account.
    catchUp();
    Clans& clans = _server.area<Clans>();
    if (clans.of(account.id)) return;
    // Told before it is collected, because collecting removes the amount. Members of a clan keep
    // their reward waiting until they ask for it.
    clans.tellOfReward(account, account.state[REWARD]["clanCoins"].toInt());
    collectReward(account);
}

Value ClanWars::warData(uint32_t playerID) const {
    const Clan* clan = _server.area<Clans>().of(playerID);
    if (!clan) return {};
    const double now = worldTime();
    const WarWeek today = WarWeek::at(now);
    // A joinedEra of 0 means that the player doesn't take part; addOwn() puts in the week if he is
    // among the fighters.
    Value data = Value::object({{"joinedEra", 0}, {"teams", Value::list()}, {"enemyTeams", Value::list()}, {"attacksData", Value::list()}});
    const auto addOwn = [&](const std::vector<ClanWar::Fighter>& fighters) {
        data.set("teams", participants(fighters));
        if (std::ranges::count(fighters, playerID, &ClanWar::Fighter::playerID) > 0) data.set("joinedEra", today.number);
    };
    if (today.phase() == 0) {
        // While clans still gather, the list shows who has joined up to this moment. Later the
        // fighters come from the record of the war, which stays as it was.
        addOwn(joined(*clan, today.number, now));
        return data;
    }
    const std::string name = warOf(clan->id);
    // A clan without an enemy gets the empty lists.
    if (name.empty()) return data;
    const ClanWar war = read(name);
    const size_t side = war.sideOf(clan->id);
    const ClanWar::Side& enemy = war.sides.at(1 - side);
    addOwn(war.sides.at(side).fighters);
    data.set("enemyTeams", participants(enemy.fighters));
    data.set("enemyInfo", enemy.info());
    // The prize as it stands without a victory; rewardFor() goes one higher for winners.
    data.set("prizeTier", rules()["prizes"][prizeFor(war.sides.at(side).ladderProgress)]["tier"]);
    for (size_t round = 0; round < ClanWar::ROUNDS; ++round) data.at("attacksData").add(attacksIn(war, round));
    return data;
}

void ClanWars::addNews(uint32_t playerID, Value& message) {
    catchUp();
    describe(playerID, message);
}

/// Who looks on sees it, and attacks nobody whom a friend has beaten already.
void ClanWars::tellOthers(uint32_t clanID, uint32_t doerID) const {
    const Clan* clan = _server.area<Clans>().find(clanID);
    if (!clan) return;
    for (const Clan::Member& member : clan->members) {
        // The one who did it is left out, and so are made-up members, who have no account.
        const Ref<Account> account = member.playerID == doerID ? nullptr : _server.accounts().withID(member.playerID);
        if (!account || !_server.isOnline(*account)) continue;
        Value message = Value::object();
        // Built anew for each member, because joinedEra depends on who reads it.
        describe(member.playerID, message);
        _server.tell(*account, "KRV_CLAN_WAR_UPDATE", message);
    }
}

/// The client may still live in yesterday, and has to know what day this is about.
void ClanWars::describe(uint32_t playerID, Value& message) const {
    const WarWeek today = WarWeek::at(worldTime());
    message.set("warData", warData(playerID));
    message.set("currentClanWarID", today.number);
    message.set("currentClanWarDayOfWeek", today.day);
}

/// A script may have set some of it otherwise.
void ClanWars::addInitialData(ClientLink& client, Value& message) {
    const WarWeek today = WarWeek::at(worldTime());
    Value& settings = message.at("general").at("generalSettings");
    // Values that are there already win over those of the rules, but the week and day below are
    // always overwritten. Players without a clan get these settings, too.
    for (const auto& [name, value] : rules()["settings"].fields())
        if (!settings.has(name)) settings.set(name, value);
    settings.set("currentClanWarID", today.number);
    settings.set("currentClanWarDayOfWeek", today.day);
    const Clan* clan = _server.area<Clans>().of(client.account->id);
    if (!clan) return;
    message.set("clanWarData", warData(client.account->id));
    if (clan->war["last"].isObject()) message.set("lastClanWarData", clan->war["last"]);
}
