/*
 * Keeps a clan's fight with its giant going from one period to the next. refresh compares the
 * stored boss with the period that start() works out, has pay settle an old one and arrive make
 * the next from how the last one ended. Tickets open a boss, damage reaches it through hit, and
 * prizes turns the damage into places, for which pay puts coins into the accounts. Nothing
 * replaces a boss by itself, so refresh runs when a player is welcomed, when a day begins and
 * before a battle. Made-up members act by the clock, in order of time, so that missed hours can be
 * made up later.
 */
#include "localserver/clans/ClanBosses.h"

#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/battle/BattleReport.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/clans/BossBattle.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Words.h"
#include "runtime/time/Timer.h"

#include <cmath>

namespace {
constexpr const char *COINS = "clanCoinsAvailableToCollect", *BATTLES = "clanBossBattlesToday", *DAY = "clanBossDay", // clients know two
                                                                                                    *FIRST_DAY = "clanBossFirstDay";
constexpr const char* PAID = "clanBossPaid";   // to an account, by whatever clan
constexpr const char* FIGHT = "clanBossFight"; // the account's last one that its client leads, until that has reported it
constexpr std::string_view REFUSED = "KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER";

// Read once, at the first use, and kept until the server ends; a change to the data shows only
// after a restart.
const Value& rules() {
    static const Value rules = LocalServer::data("clanBoss.json");
    return rules;
}
int32_t activeDays() { return LocalServer::general()["clanBossActiveDays"].toInt(); }
// At least 1, because start() divides by it.
int32_t days() { return std::max(activeDays() + LocalServer::general()["clanBossInactiveDays"].toInt(), 1); }
uint32_t battlesADay() { return LocalServer::general()["clanBossMaxDailyBattles"].toUint(); }

// The number in the boss only ever grows, and the remainder picks the titan: of 3 titans, number 7
// gives 7 % 3 = 1, the second in the list.
const Value& titanOf(const ClanBoss& boss) {
    const Value& titans = rules()["titans"];
    return titans[boss.titan % titans.size()];
}

/// Its items are as good as those of the clan.
Value itemsOf(const ClanBoss& boss) {
    static const Value loadouts = LocalServer::data("campaign.json")["missionBossData"];
    Value items = Value::list();
    // The loadout also has the fields "name" and "color", which are no slots; they and IDs that no
    // item has are passed over. An item with a chain is exchanged for the one of that chain which
    // fits the boss's strength, others stay as they are.
    for (const auto& [slot, itemID] : loadouts[titanOf(boss)["mechID"].text()].fields()) {
        const BattleItem* first = slot == "name" || slot == "color" ? nullptr : BattleItem::find(itemID.toInt());
        if (!first) continue;
        const BattleItem* item = first->chain > 0 ? BattleItem::ofChain(first->chain, boss.strength) : first;
        items.add(Value::object({{"itemID", item->id}, {"slotName", slot}, {"colorID", titanOf(boss)["colorID"]}}));
    }
    return items;
}

/// When a made-up member does something the next time, who does it so often a day. They don't all do it at the same time.
double nextTime(double since, double timesADay, int32_t done, uint32_t playerID) {
    // A share of a day's step between 0 and 0.99, fixed by the ID: player 5 gets 185 % 100 = 85,
    // so 0.85. At 2 times a day his first deed comes (0 + 1 - 0.85) / 2 = 0.075 days after since,
    // the second half a day later. As the time depends on nothing but the count of deeds, catching
    // up late gives the same times as playing along.
    const double offset = double(playerID * 37 % 100) / 100;
    return since + (done + 1 - offset) / timesADay * SECONDS_OF_A_DAY;
}

void raise(Value& number, int32_t by) { number = number.toInt() + by; }

/// By player, the best first.
std::vector<std::pair<uint32_t, int32_t>> prizes(const ClanBoss& boss, bool isWon) {
    // Damage is negated so that plain ascending order puts the highest first; with equal damage
    // the lower player ID comes first, which keeps the places the same at every call.
    std::vector<std::pair<int32_t, uint32_t>> fighters;
    for (const auto& [playerID, member] : boss.members)
        if (member.damage > 0) fighters.emplace_back(-member.damage, playerID);
    std::ranges::sort(fighters);
    // The level raises prizes by steps above the first: at 0.1 per level, level 3 pays 1 + 2 * 0.1
    // = 1.2 times the listed coins, and in defeat the share from the rules is multiplied on top.
    const double ratio =
        (isWon ? 1 : rules()["shareOfPrizeInDefeat"].toReal()) * (1 + (boss.level - 1) * rules()["prizePerLevel"].toReal());
    const Value& coins = rules()["prizes"];
    std::vector<std::pair<uint32_t, int32_t>> prizes;
    // The size of the list so far is the place of the next fighter. Whoever comes after the last
    // listed prize gets that last one too, and fractions are rounded up.
    for (const auto& [damage, playerID] : fighters)
        prizes.emplace_back(playerID, int32_t(std::ceil(coins[std::min(prizes.size(), coins.size() - 1)].toInt() * ratio)));
    return prizes;
}

const ServerAreaClass<ClanBosses> CLAN_BOSSES;
}

// Its days.

double ClanBosses::start() const {
    // The first day in the world's own record goes before the one in the rules, which lets order()
    // move the calendar. Periods follow one another from there: with first day 100 and 7 days
    // each, day 116 gives 100 + floor(16 / 7) * 7 = 114. The floor also holds for days before the
    // first: day 98 gives 93.
    const double first = _server.world()[FIRST_DAY].toReal(rules()["firstDay"].toReal());
    return first + std::floor((worldDay() - first) / days()) * days();
}
bool ClanBosses::isHere() const { return worldDay() - start() < activeDays(); }

bool ClanBosses::hasPeople(const Clan& clan) const {
    // Made-up players have no account, so one member with an account is enough.
    return std::ranges::any_of(clan.members, [&](const Clan::Member& member) { return bool(_server.accounts().withID(member.playerID)); });
}

/// Clans of made-up players alone have nobody to whom it would matter.
void ClanBosses::refresh() {
    for (const auto& [id, clan] : _server.area<Clans>().all()) refresh(clan);
}

// Brings one clan up to date and does nothing if its boss belongs to the present period. Callers
// go on reading the same clan afterwards, so it has to be the object that Clans holds, not a copy.
void ClanBosses::refresh(const Clan& clan) {
    const bool isPresent = clan.boss && isHere() && clan.boss->start == start();
    if (isPresent) return;
    if (clan.boss && !clan.boss->isPaid) {
        // Made-up members first finish what they would have done up to the end of its days,
        // because pay ranks by damage. Paid the other way round, their late battles would shift
        // places for which coins have already been given.
        letOthersPlay(clan);
        pay(_server.area<Clans>().change(clan.id));
    }
    // Between two periods the old boss stays with the clan, marked as paid; arrive needs its
    // level, titan and remaining hit points.
    if (!isHere() || !hasPeople(clan)) return;
    arrive(_server.area<Clans>().change(clan.id));
    letOthersPlay(clan); // its first player may have joined days after it came
}

/// As strong as its clan is now. A clan that has beaten the last one gets a better one, others a weaker one.
void ClanBosses::arrive(Clan& clan) {
    // A clan without an earlier boss is treated as if it had beaten one of level 0, as hitPoints
    // is 0 by default. It so begins at level 1, and with a titan that follows from its ID, so that
    // clans don't all meet the same one first.
    const ClanBoss last = clan.boss.value_or(ClanBoss{.titan = clan.id, .level = 0});
    // Level 4 with no hit points left leads to 5, with any left to 3; below 1 it never falls.
    const int32_t level = std::max(last.level + (last.hitPoints == 0 ? 1 : -1), 1);
    double strength = 0, hitPoints = 0;
    for (const Clan::Member& member : clan.members) {
        const auto player = findPlayer(_server, member.playerID);
        // Members who aren't ready add neither strength nor hit points, but they still count in
        // the mean strength below, which is taken over all members.
        if (!player || !player->isReady(1)) continue;
        strength += player->strength();
        hitPoints += player->fighter(1).hitPointsMax;
    }
    const double members = std::max(double(clan.members.size()), 1.0), battles = battlesADay() * activeDays();
    // The members' hit points are scaled by the battles one member can have in all its days. With
    // 3,000 together, 3 battles on each of 4 days, a share of 0.5 and 1.5 per battle that makes
    // 3,000 * 12 * 0.5 * 1.5 = 27,000; level 2 at 0.1 per level makes it 29,700.
    hitPoints *= battles * rules()["shareOfBattles"].toReal() * rules()["hitPointsPerBattle"].toReal();
    hitPoints *= 1 + (level - 1) * rules()["hitPointsPerLevel"].toReal();
    if (level == 1 && last.hitPoints > 0) { // there is no lower one, and some clans would lose for ever
        // The new one is measured by what the clan has managed to take off the last, but stays
        // between half and all of the computed value. With 10,000 computed and a share of 0.9,
        // 8,000 taken gives 7,200, while 3,000 taken gives 2,700 and is raised to 5,000.
        const double taken = (last.hitPointsMax - last.hitPoints) * rules()["shareOfDamageAfterDefeat"].toReal();
        hitPoints = std::clamp(taken, hitPoints / 2, hitPoints);
    }
    // Rounded up to whole hundreds and at least 500: 7,201 becomes 7,300. A clan in which nobody
    // is ready thus still gets a boss that has hit points.
    const auto most = int32_t(std::max(std::ceil(hitPoints / 100) * 100, 500.0));
    // Replaces the old boss as a whole, so tickets, members' deeds and isPaid start afresh. The
    // tickets wanted are fixed by the number of members now; who joins or leaves later doesn't
    // change them.
    clan.boss = ClanBoss{.start = start(),
                         .titan = last.titan + 1,
                         .level = level,
                         .strength = int32_t(std::ceil(strength / members)),
                         .hitPointsMax = most,
                         .hitPoints = most,
                         .ticketsRequired = int32_t(clan.members.size()) * rules()["ticketsPerMember"].toInt()};
}

/// A titan pays each player for one clan, the one that has brought the most: leaving and founding clans earns nothing.
void ClanBosses::pay(Clan& clan) {
    // May run more than once for the same boss, as hit calls it again for late damage. Made-up
    // players take a place among the prizes, but have no account to pay into.
    for (const auto& [playerID, coins] : prizes(*clan.boss, clan.boss->hitPoints == 0)) {
        const Ref<Account> account = _server.accounts().withID(playerID);
        if (!account) continue;
        const Value paid = account->state[PAID];
        // What was paid counts only if it was for the same period; all clans share its start. With
        // 30 coins from one clan, a prize of 50 in another adds 20, and one of 40 after that adds
        // nothing.
        const int32_t before = paid["start"] == clan.boss->start ? paid["coins"].toInt() : 0;
        if (coins <= before) continue;
        // The sum is noted before the skill's bonus and the bonus is put on the difference alone,
        // so a later payment compares plain prizes with plain prizes.
        account->state.set(PAID, Value::object({{"start", clan.boss->start}, {"coins", coins}}));
        raise(account->state.at(COINS), withSkill(*account, "clanCoins", coins - before));
    }
    clan.boss->isPaid = true;
}

/// Whoever has left it before, and is there, finds the coins with new data. Before he has taken them, he fights no titan of another clan.
void ClanBosses::clanEnds(const Clan& clan) {
    // Settles at once, even if its days aren't over; a boss that still has hit points then pays as
    // in defeat.
    if (!clan.boss || clan.boss->isPaid) return;
    pay(_server.area<Clans>().change(clan.id));
    for (const auto& [playerID, done] : clan.boss->members)
        if (const Ref<Account> account = _server.accounts().withID(playerID))
            _server.tell(*account, "KRV_SETTINGS_UPDATE_REQUIRED", Value::object());
}

/// Clients count the days, and what was paid, from what they have loaded.
void ClanBosses::beginDay() {
    // Comes before the push, since clients load their data again upon it and should find the new
    // boss and the coins of the old one.
    refresh();
    _server.push("KRV_SETTINGS_UPDATE_REQUIRED");
}

// For clients.

/// Where there is no clan, nobody hands the coins over.
void ClanBosses::welcome(Account& account) {
    // First, because it may pay for a boss whose days ended while the player was away; the coins
    // are looked at right after it.
    refresh();
    Clans& clans = _server.area<Clans>();
    if (account.state[COINS].toInt() > 0 && !clans.of(account.id)) clans.tellOfReward(account, takeCoins(account));
    // The count of battles is kept on a second visit on the same day and starts again at 0 on
    // another.
    if (account.state[DAY] == worldDay()) return;
    account.state.set(DAY, worldDay());
    account.state.set(BATTLES, 0);
}

void ClanBosses::addInitialData(ClientLink& client, Value& message) {
    message.at("general").set("clanBossStartDay", start());
    message.at("general").set("clanBossCurrentDay", worldDay());
    const Clan* clan = _server.area<Clans>().of(client.account->id);
    if (clan || !isHere()) return;
    const ClanBoss preview{// what a clan of players like this one would meet
                           .titan = uint32_t(start()),
                           .strength = int32_t(WorldPlayer::of(client.account).strength()),
                           .hitPointsMax = 20'000,
                           .hitPoints = 20'000};
    // An object without a list of members is enough here, as only the description of the boss is
    // taken out of it.
    Value described = Value::object();
    addTo(described, preview);
    message.set("clanBossPreviewData", described["bossData"]);
}

// Needs the membersList of clanData to be there already, because it writes each member's deeds and
// possible prizes into those rows. The boss's values come from the same mech that fights, so that
// clients show what they will meet.
void ClanBosses::addTo(Value& clanData, const ClanBoss& boss) const {
    const BattleMech mech = fighter(boss);
    Value data = titanOf(boss);
    for (const auto& [name, value] : rules()["place"].fields()) data.set(name, value);
    data.set("level", boss.level);
    data.set("damageMultiplier", mech.damageRatio);
    data.set("tickets", boss.ticketsRequired);
    data.set("HP", boss.hitPointsMax);
    data.set("energy", mech.energyMax);
    data.set("energyRegenration", mech.energyRegeneration); // clients spell it so
    data.set("heat", mech.heatMax);
    data.set("heatCooling", mech.heatCooling);
    for (size_t i = 0; i < mech.resistances.size(); ++i) data.set("resist" + std::to_string(i + 1), mech.resistances[i]);
    clanData.set("bossData", data);
    clanData.set("bossTickets", boss.tickets);
    clanData.set("bossHP", boss.hitPoints);

    // Clients show what each member would get either way, so both outcomes are worked out from the
    // damage so far. Who has done none is in neither list and gets 0. A skill's bonus isn't in
    // these numbers; pay adds it.
    const auto won = prizes(boss, true), lost = prizes(boss, false);
    Value& members = clanData.at("membersList");
    for (size_t i = 0; i < members.size(); ++i) {
        Value& member = members.at(i);
        const ClanBoss::Member done = boss.member(member["playerID"].toUint());
        member.set("bossTickets", done.tickets);
        member.set("bossDamage", done.damage);
        for (const auto& [name, all] : {std::pair("clanPointsWinPrize", &won), std::pair("clanPointsLosePrize", &lost)}) {
            const auto prize = std::ranges::find(*all, member["playerID"].toUint(), &std::pair<uint32_t, int32_t>::first);
            member.set(name, prize == all->end() ? 0 : prize->second);
        }
    }
}

void ClanBosses::tellClan(const Clan& clan) {
    _server.area<Clans>().tellMembers(clan, "KRV_CLAN_UPDATE", Value::object({{"clanData", clanData(clan, _server)}}));
}

// Tickets.

int32_t ClanBosses::foundTickets(Account& account, int32_t tickets) {
    const Clan* clan = _server.area<Clans>().of(account.id);
    // The start is compared because this doesn't refresh first: the clan may still hold the boss
    // of an earlier period, which takes no more tickets.
    if (!clan || !isHere() || !clan->boss || clan->boss->start != start() || clan->boss->isOpen()) return 0;
    ClanBoss& boss = *_server.area<Clans>().change(clan->id).boss;
    // All that were found count, even above the number wanted: with 19 of 20 there, 3 more make 22
    // and the answer is 3. As an open boss was turned away above, openSince is set just once here.
    boss.tickets += tickets;
    boss.members[account.id].tickets += tickets;
    if (boss.isOpen()) boss.openSince = worldTime();
    tellClan(*clan);
    return tickets;
}

// Battles.

BattleMech ClanBosses::fighter(const ClanBoss& boss) {
    const Value mounted = itemsOf(boss);
    BattleMech::Items items;
    for (const Value& item : mounted.items()) items.emplace(item["slotName"].toText(), BattleItem::find(item["itemID"].toInt()));
    BattleMech mech(std::move(items));
    // The mech goes into battle with what earlier battles have left of it, not with full hit
    // points.
    mech.hitPointsMax = std::max(boss.hitPointsMax, 1);
    mech.hitPoints = boss.hitPoints;
    for (int32_t* value : {&mech.energyMax, &mech.energyRegeneration}) *value *= rules()["energyOfMembers"].toInt();
    for (int32_t* value : {&mech.heatMax, &mech.heatCooling}) *value *= rules()["heatOfMembers"].toInt();
    // After the factor has been put on energyMax; otherwise it would begin with the energy of a
    // single ordinary mech.
    mech.energy = mech.energyMax;
    mech.damageRatio = rules()["damageRatio"].toReal();
    mech.standsFast = true;
    return mech;
}

BattleMech ClanBosses::playersMech(const Ref<Account>& account) {
    BattleMech mech = WorldPlayer::of(account).fighter(1);
    // The bonus is in percent: 100 would double the damage. reportBattle checks reports with the
    // same ratio, so both have to change together.
    mech.damageRatio = 1 + skillBonus(*account, "titanDamage") / 100;
    return mech;
}

uint32_t ClanBosses::battlesLeft(const Account& account) const {
    // A count from another day is worth nothing, also for a player who has stayed past the change
    // of day and wasn't welcomed again.
    const uint32_t fought = account.state[DAY] == worldDay() ? account.state[BATTLES].toUint() : 0;
    // The smaller number is taken away because these are unsigned: with 5 fought and 3 allowed,
    // the answer is 0 and not a huge number.
    return battlesADay() - std::min(fought, battlesADay());
}

void ClanBosses::startBattle(ClientLink& client, bool isOnServer) {
    Account& account = *client.account;
    const Clan* clan = _server.area<Clans>().of(account.id);
    if (clan && account.state[COINS].toInt() > 0) return client.send("KRV_LOBBY_CANNOT_START_BATTLE_NEED_TO_COLLECT_CLAN_COINS");
    // Afterwards, while isHere() holds, the clan has the present boss, as this player's account
    // makes sure that the clan has people. That is why the start isn't compared below.
    if (clan) refresh(*clan);
    const bool isThere = clan && isHere() && clan->boss && clan->boss->hitPoints > 0 && clan->boss->isOpen();
    if (!isThere || battlesLeft(account) == 0 || !WorldPlayer::of(client.account).isReady(1)) return client.send(REFUSED);

    // The count has to be set before the day, since battlesLeft reads both. With 3 a day and 3
    // fought yesterday it answers 3, and the new count is 3 - 3 + 1 = 1; with the day set first,
    // yesterday's 3 would count as today's. A battle is counted when it begins, however it ends.
    account.state.set(BATTLES, int32_t(battlesADay() - battlesLeft(account)) + 1);
    account.state.set(DAY, worldDay());
    const int32_t battleID = 1 + chance(std::numeric_limits<int32_t>::max() - 1);
    // Keeps the state of the boss at this moment. What the battle has done is later measured by
    // these hit points, and bossStart tells whether it is still the same boss.
    const Fight fight{double(battleID), Loop::current().date(), clan->id, clan->boss->start, clan->boss->hitPoints};
    Value message = Value::object({{"status", true},
                                   {"computerBattleID", battleID},
                                   {"difficultyMultiplier", 1},
                                   {"computerMechStructures", Value::list({Value::object({{"items", itemsOf(*clan->boss)}})})},
                                   {"playerMechStructures", mountedItems(account)}});
    _server.area<UnfinishedBattles>().beganTitanFight(account, !isOnServer);
    if (isOnServer) return make<BossBattle>(client, fight)->start(*clan->boss, std::move(message));
    account.state.set(FIGHT, Value::object({{"battleID", fight.battleID},
                                            {"start", fight.start},
                                            {"clanID", fight.clanID},
                                            {"bossStart", fight.bossStart},
                                            {"hitPoints", fight.hitPoints}}));
    client.leadsBattle = true;
    client.send("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", message);
}

bool ClanBosses::reportBattle(ClientLink& client, const Value& request) {
    Account& account = *client.account;
    const Value begun = account.state[FIGHT];
    if (!begun.isObject() || request["computerBattleID"] != begun["battleID"]) return false;
    const Fight fight{begun["battleID"].toReal(0), begun["start"].toReal(0), begun["clanID"].toUint(), begun["bossStart"].toReal(0),
                      begun["hitPoints"].toInt()};
    // Removed before the report is judged, so the same battle can't be reported a second time.
    account.state.remove(FIGHT);
    _server.area<UnfinishedBattles>().ended(account);
    const Clan* clan = _server.area<Clans>().find(fight.clanID);
    const BattleReport report(request["battleReport"]);
    const Value mechs = clan && clan->boss ? Value::list({Value::object({{"items", itemsOf(*clan->boss)}})}) : Value::list();
    const bool isLegal = clan && report.isAgainst(mechs) &&
                         report.isPossibleFor(WorldPlayer::of(client.account), playersMech(client.account).damageRatio) &&
                         report.isPossibleWithin((Loop::current().date() - fight.start) / 1000);
    // A win is measured by the hit points at the start of the battle, not by what is left now that
    // others may have fought too.
    const bool isWon = isLegal && request["playerWon"].toBool() && report.damage() >= fight.hitPoints;
    // No more counts than the boss had when the battle began: 700 reported against 500 counts as
    // 500. The cap also makes the 64-bit sum fit the smaller type.
    const int32_t damage = isLegal ? hit(fight, account.id, int32_t(std::min(report.damage(), int64_t(fight.hitPoints)))) : 0;
    if (isLegal) account.did("singleShotDamage", report.strongestShot());
    Value& profile = client.profile();
    profile.set("battlesVSComputer", profile["battlesVSComputer"].toInt() + 1);
    if (isWon) profile.set("winsVSComputer", profile["winsVSComputer"].toInt() + 1);
    // Made after hit, so that the clan data in the message already has this battle's damage.
    Value message = resultFor(account, damage);
    message.set("isBattleLegal", isLegal);
    message.set("playerQuit", request["playerQuit"].toBool());
    for (const char* reward : {"goldReward", "XPReward", "nukesReward"}) message.set(reward, 0);
    client.send("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", message);
    return true;
}

/// Others may have beaten it meanwhile; whoever has fought it all the same has dealt what he has dealt.
int32_t ClanBosses::hit(const Fight& fight, uint32_t playerID, int32_t damage) {
    const Clan* found = _server.area<Clans>().find(fight.clanID);
    if (!found || !found->boss || found->boss->start != fight.bossStart) return 0; // another has come meanwhile
    Clan& clan = _server.area<Clans>().change(fight.clanID);
    ClanBoss& boss = *clan.boss;
    const int32_t dealt = std::max(damage, 0);
    // Hit points stop at 0, while the member is credited in full: if he began against 500 and
    // others have left 300 meanwhile, his 500 take the last 300 and all 500 count for his place.
    boss.hitPoints -= std::min(dealt, boss.hitPoints);
    boss.members[playerID].damage += dealt;
    if (boss.isPaid) pay(clan); // its days ended during this battle, which began in time: whoever gets more by it is paid the rest
    return dealt;
}

Value ClanBosses::resultFor(const Account& account, int32_t damage) {
    Value message = Value::object(
        {{"status", true}, {"clanBossDamageDealt", damage}, {"ladderProgress", account.state["playerProfile"]["ladderProgress"]}});
    const Clan* clan = _server.area<Clans>().of(account.id);
    if (clan) message.set("clanData", clanData(*clan, _server));
    // The fighter reads the new state in his own result; the other members with accounts are told
    // only if something has changed.
    if (clan && damage > 0)
        for (const Clan::Member& member : clan->members)
            if (const Ref<Account> other = _server.accounts().withID(member.playerID); other && other->id != account.id)
                _server.tell(*other, "KRV_CLAN_UPDATE", Value::object({{"clanData", message["clanData"]}}));
    return message;
}

void ClanBosses::collectCoins(ClientLink& client) {
    client.send("KRV_CLAN_COLLECT_CLAN_BOSS_COINS", Value::object({{"clanCoins", takeCoins(*client.account)}}));
}

int32_t ClanBosses::takeCoins(Account& account) {
    // The waiting coins are set to 0 as they are read, so a second request gets 0.
    const int32_t coins = std::exchange(account.state.at(COINS), 0).toInt();
    const double goldPerCoin = generalSetting("clanBossCoinsToGoldRewardMultiplier").toReal(0);
    raise(account.state.at("clanCoins"), coins);
    // Gold is rounded up: 7 coins at 0.5 each give 4.
    gainGold(account, int32_t(std::ceil(coins * goldPerCoin)));
    return coins;
}

// Made-up members.

void ClanBosses::greet(ClientLink&) {
    // 0 means that no round is waiting; one chain of rounds serves all clients.
    if (_others == 0) _others = after(1, this, &ClanBosses::goOn);
}

void ClanBosses::goOn() {
    constexpr double PAUSE = 120;
    // This call is used up. Left as it was, greet would take it for a waiting one and never start
    // the rounds again after the last player has gone.
    _others = 0;
    bool isSomebodyThere = false;
    // Goes through a copy, which keeps the links alive during the round even if the server's list
    // changes. Several players of one clan do no harm, as the first has already let its made-up
    // members catch up.
    for (const Ref<ClientLink>& link : std::vector(_server.links())) {
        const Clan* clan = link->account ? _server.area<Clans>().of(link->account->id) : nullptr;
        isSomebodyThere |= bool(link->account);
        if (!clan || !isHere()) continue;
        refresh(*clan);
        if (letOthersPlay(*clan)) tellClan(*clan);
    }
    if (isSomebodyThere) _others = after(PAUSE, this, &ClanBosses::goOn);
}

/// What they would have done while nobody was here counts, too. Answers whether it was anything.
bool ClanBosses::letOthersPlay(const Clan& clan) {
    bool haveDone = false;
    while (!_othersWait && playForOne(clan)) haveDone = true;
    return haveDone;
}

/// One ticket or one battle, whatever comes first. Answers whether somebody did something; there may be more to do.
bool ClanBosses::playForOne(const Clan& clan) {
    if (!clan.boss || clan.boss->hitPoints == 0) return false;
    const bool isOpen = clan.boss->isOpen();
    const double came = clan.boss->start * SECONDS_OF_A_DAY, goes = came + activeDays() * SECONDS_OF_A_DAY;
    // The limit that a deed must come before: now, or the end of the boss's days if that is past.
    // ID 0 stands for nobody, and findPlayer then ends the method.
    std::pair<double, uint32_t> next{std::min(worldTime(), goes), 0};
    for (const Clan::Member& member : clan.members) {
        const ClanBoss::Member done = clan.boss->member(member.playerID);
        // Nobody acts before the boss has come, before he has joined or, for battles, before the
        // last ticket was there.
        const double since = std::max({came, isOpen ? clan.boss->openSince : came, member.since});
        // Some fight more often than others: with 3 battles a day at most, player 7 has 1 + 7 % 3
        // = 2.
        const double time = isOpen ? nextTime(since, 1 + member.playerID % battlesADay(), done.battles, member.playerID)
                                   : nextTime(since, rules()["ticketsADay"].toReal(), done.tickets, member.playerID);
        // The earliest deed of all goes first, so each battle finds what the one before it has
        // left. Players with accounts act for themselves.
        if (time < next.first && !_server.accounts().withID(member.playerID)) next = {time, member.playerID};
    }
    const auto player = findPlayer(_server, next.second);
    if (!player) return false;
    ClanBoss& boss = *_server.area<Clans>().change(clan.id).boss;
    ClanBoss::Member& done = boss.members[player->id];
    // Counted even if the player isn't ready and the battle is dropped; otherwise he would stay
    // due for ever and letOthersPlay wouldn't end.
    ++(isOpen ? done.battles : done.tickets);
    if (!isOpen) {
        ++boss.tickets;
        // The time of the ticket, not of the catching up, so that battles missed since then are
        // made up as well.
        if (boss.isOpen()) boss.openSince = next.first;
    } else if (player->isReady(1)) {
        Battle battle = Battle::somewhere({player->fighter(1)}, {fighter(boss)});
        fightOut(battle);
        // What the battle took is the difference: 5,000 before and 4,200 left give 800. hit needs
        // only the clan and the start of the boss, so the rest of Fight keeps its defaults.
        const int32_t left = std::max(battle.side(1).mech().hitPoints, 0);
        hit({.clanID = clan.id, .bossStart = boss.start}, player->id, boss.hitPoints - left);
    }
    return true;
}

bool ClanBosses::order(std::string_view verb, std::string_view text) {
    if (verb != "boss") return false;
    const std::string_view deed = upTo(' ', text);
    const int32_t number = Value(trimmed(text.substr(deed.size()))).toInt();
    if (deed == "arrives" || deed == "goes") {
        // Moves the first day and with it every period: "arrives 2" makes today the third day,
        // while "goes" puts the start just as far back as a boss stays, so that isHere() no longer
        // holds where days without one follow.
        _server.world().set(FIRST_DAY, worldDay() - (deed == "goes" ? activeDays() : number));
        _server.keepWorld();
        refresh();
        return true;
    }
    if (deed == "waits") return _othersWait = true;
    if (deed != "wants" && deed != "has") throw std::invalid_argument("no boss does that");
    for (const Ref<ClientLink>& link : _server.links()) {
        const Clan* clan = link->account ? _server.area<Clans>().of(link->account->id) : nullptr;
        if (!clan || !clan->boss) continue;
        ClanBoss& boss = *_server.area<Clans>().change(clan->id).boss;
        (deed == "wants" ? boss.ticketsRequired : boss.hitPoints) = number;
        tellClan(*clan);
    }
    return true;
}
