/*
 * Brings accounts and the entries of `players.json` into one form, so that whatever fights, ranks
 * or shows a player needn't ask which of the two it has. makeUp() and WorldPlayer::of() both fill
 * `mechs` with mounted items; items() turns those into battle items, and readiness, strength and
 * the fighter itself are worked out from that at each call. Opponents come from madeUpPlayers(),
 * ordered by how close their teamStrength() is to the player's. Methods that take a mech number
 * count from 1, while the array behind them counts from 0.
 */
#include "localserver/players/WorldPlayer.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/clans/Clans.h"
#include "runtime/base/Chance.h"

#include <numeric>

namespace {
constexpr uint32_t FIRST_MADE_UP_ID = 500001;
constexpr int CANDIDATES = 4;

const Value& madeUp() {
    static const Value players = LocalServer::data("players.json");
    return players;
}

/// The build's own items, and what fills its other slots as its owner gets on, as far as the mech can carry it.
std::vector<Value> mount(const Value& mech, uint32_t number, int32_t level) {
    // Gives each mech a range of its own for item numbers: mech 2 has 200, 201 and so on. They
    // stay unique within a player as long as no mech has more than 100 items.
    constexpr uint32_t ITEMS_PER_MECH = 100;
    static const int32_t mostWeight = LocalServer::general()["weightMax"].toInt();
    const Value& build = madeUp()["builds"][mech["build"].text()];
    Value chains = build;
    // The test asks `build`, not `chains`: an addition never displaces an item of the build, but
    // it does replace an earlier addition in the same slot. Of two for one slot, from levels 5 and
    // 12, a player of level 20 gets the one listed last.
    for (const Value& addition : madeUp()["additions"].items())
        if (level >= addition["fromLevel"].toInt() && !build.has(addition["slot"].text()))
            chains.set(addition["slot"].text(), addition["chain"]);
    std::vector<Value> mounted;
    int32_t weight = 0;
    for (const auto& [slot, chain] : chains.fields()) {
        const BattleItem* item = isSlotOpen(slot, level) ? BattleItem::ofChain(chain.toInt(), level) : nullptr;
        // An item that is too heavy is passed over without ending the loop, so a lighter one
        // behind it may still fit. With a limit of 1000 and 950 mounted, 80 is left out and 50
        // still goes in.
        if (!item || weight + item->weight > mostWeight) continue;
        weight += item->weight;
        const bool isBody = slot == "torso" || slot == "leg";
        mounted.push_back(Value::object({{"playerItemID", number * ITEMS_PER_MECH + uint32_t(mounted.size())},
                                         {"itemID", item->id},
                                         {"slotName", slot},
                                         {"equipped", number},
                                         {"power", 0},
                                         {"weight", item->weight},
                                         {"colorID", isBody ? mech["color"] : Value(0)}}));
    }
    return mounted;
}

// A likelihood that the data leaves out is 0, so a set of habits need only name what such a player
// does.
Habits readHabits(const Value& habits) {
    const auto likelihood = [&](std::string_view name) { return habits[name].toReal(0); };
    return {.accepts = likelihood("accepts"),
            .invites = likelihood("invites"),
            .taunts = likelihood("taunts"),
            .answers = likelihood("answers"),
            .dawdles = likelihood("dawdles"),
            .leaves = likelihood("leaves")};
}

WorldPlayer makeUp(size_t number) {
    const Value& record = madeUp()["players"][number];
    // The id follows from the place in the list: the first entry is 500001, the third 500003. An
    // entry put in between gives all those behind it another id.
    WorldPlayer player{.id = FIRST_MADE_UP_ID + uint32_t(number),
                       .name = record["name"].toText(),
                       .geo = record["geo"].toText(),
                       .level = record["level"].toInt(),
                       .ladderProgress = record["ladderProgress"].toInt(),
                       .habits = readHabits(madeUp()["habits"][record["habits"].text()])};
    // Made so that the defeats are three per level and the victories exceed them by the ladder
    // progress. Level 10 with progress 5 gives 35 wins in 65 battles, thus 30 defeats.
    player.wins = uint32_t(3 * player.level + player.ladderProgress);
    player.battles = 2 * player.wins - uint32_t(player.ladderProgress);
    for (uint32_t mech = 0; mech < player.mechs.size(); ++mech) player.mechs[mech] = mount(record["mechs"][mech], mech + 1, player.level);
    return player;
}
}

int32_t ladderRank(int32_t ladderProgress) {
    static const Value ranks = LocalServer::data("progress.json")["general"]["rankPerLadderProgressList"];
    // Progress counts from 1, so the entry at index 0 is never answered. In a list of 30, a
    // progress of 0 reads entry 1 and one of 40 reads entry 29.
    return ranks[std::clamp(ladderProgress, 1, int32_t(ranks.size()) - 1)].toInt();
}

bool isSlotOpen(std::string_view slot, int32_t level) {
    static const Value levels = LocalServer::data("progress.json")["general"]["equipmentUnlockDB"];
    return levels[slot]["level"].toInt() <= level;
}

WorldPlayer WorldPlayer::of(const Ref<Account>& account) {
    const Value& profile = account->profile();
    WorldPlayer player{.id = account->id,
                       .name = profile["name"].toText(),
                       .geo = profile["geo"].toText(),
                       .level = std::max(profile["level"].toInt(), 1),
                       .ladderProgress = std::max(profile["ladderProgress"].toInt(), 1),
                       .battles = profile["onlineBattles"].toUint(),
                       .wins = profile["onlineWins"].toUint(),
                       .account = account};
    for (const Value& item : account->state["inventory"].items()) {
        const uint32_t mech = item["equipped"].toUint();
        const BattleItem* known = BattleItem::find(item["itemID"].toInt());
        // Drops what BattleItem doesn't know and what is on none of the three mechs. The check for
        // 0 has to come before the index below, since `mech - 1` would wrap around.
        if (!known || mech < 1 || mech > player.mechs.size()) continue;
        Value mounted = item;
        mounted.set("weight", known->weight);
        // An item that names no slot goes by its type, which is also what isReady() looks for with
        // "torso" and "leg".
        mounted.set("slotName", item["slotName"].toText(known->type));
        player.mechs[mech - 1].push_back(mounted);
    }
    return player;
}

// A mech number outside 1 to 3 makes at() throw; 0 does too, because it wraps to a huge index.
BattleMech::Items WorldPlayer::items(uint32_t mech) const {
    BattleMech::Items items;
    for (const Value& mounted : mechs.at(mech - 1)) {
        const BattleItem* item = BattleItem::find(mounted["itemID"].toInt());
        if (item) items.emplace(mounted["slotName"].toText(), item);
    }
    return items;
}

BattleMech WorldPlayer::fighter(uint32_t mech) const { return BattleMech(items(mech), ArenaSkills(skillLevels())); }

bool WorldPlayer::isReady(uint32_t mech) const {
    const auto mounted = items(mech);
    // The bodies are looked up by slot, but a weapon by the type of its item, so it counts in
    // whichever slot it is mounted.
    const auto isArmed = [](const auto& entry) { return entry.second->type == "sideWeapon" || entry.second->type == "topWeapon"; };
    return mounted.contains("torso") && mounted.contains("leg") && std::ranges::any_of(mounted, isArmed);
}

// Skips mechs that aren't ready, unlike canBring(), which wants the first ones without a gap. With
// mechs 1 and 3 ready, readyMechs(2) answers both, while canBring(2) is false.
std::vector<uint32_t> WorldPlayer::readyMechs(uint32_t most) const {
    std::vector<uint32_t> ready;
    for (uint32_t mech = 1; mech <= mechs.size() && ready.size() < most; ++mech)
        if (isReady(mech)) ready.push_back(mech);
    return ready;
}

bool WorldPlayer::canBring(uint32_t count) const {
    if (count < 1 || count > mechs.size()) return false;
    for (uint32_t mech = 1; mech <= count; ++mech)
        if (!isReady(mech)) return false;
    return true;
}

Value WorldPlayer::skillLevels() const { return account ? account->state["skillsData"] : Value(); }

// Progress 10 with a quarter still to climb and 40 wins makes 375 + 120 = 495. `toClimb` must not
// exceed 1, as a negative number has no defined conversion to an unsigned one.
uint32_t WorldPlayer::arenaPoints() const { return uint32_t(50 * ladderProgress * (1 - toClimb)) + 3 * wins; }

std::string WorldPlayer::lastDevice() const {
    constexpr uint32_t DEVICES = 4; // two of them are phones
    return std::to_string(account ? 2 : id % DEVICES);
}

// An average of item levels in which bodies and weapons weigh four times as much as the rest. Take
// a torso of 10, a leg of 8, a side weapon of 20 and another item of 5, with `mostOfTorso` 1.5:
// the weapon counts as 15, the sum is 33 * 4 + 5 = 137, and divided by 13 that is 10. Without any
// items it is 0.
int32_t WorldPlayer::strength(uint32_t ofMechs, double mostOfTorso) const {
    constexpr std::string_view DECISIVE[]{"torso", "leg", "sideWeapon", "topWeapon"};
    int32_t sum = 0, count = 0;
    for (uint32_t mech = 1; mech <= ofMechs; ++mech) {
        const auto mounted = items(mech);
        const auto torso = mounted.find("torso");
        // A mech without a torso is capped as if it had one of level 1.
        const double most = (torso != mounted.end() ? torso->second->level : 1) * mostOfTorso;
        for (const auto& [slot, item] : mounted) {
            const int32_t weight = std::ranges::count(DECISIVE, item->type) > 0 ? 4 : 1;
            sum += int32_t(std::min(double(item->level), most)) * weight;
            count += weight;
        }
    }
    return count ? sum / count : 0;
}

/// Not every mech fights as well as its parts are. Who has lost more than once in a row counts for less, until he wins again; who wins
/// battle after battle counts for more, until he loses.
int32_t WorldPlayer::teamStrength(uint32_t mechs) const {
    constexpr double LESS_PER_DEFEAT = 0.15, LEAST = 0.4, MORE_PER_WIN = 0.1, MOST_ADDED = 20; // the strongest still find somebody
    constexpr int32_t USUAL_WINS = 9; // an achievement is for ten in a row, which must stay within reach
    // Both are whole numbers, and midpoint() then rounds towards its first argument, here the
    // first mech: 11 alone and 8 with its friends make 10, not 9.
    const double parts = std::midpoint(strength(), strength(mechs));
    const int32_t streak = account ? account->state["playerProfile"]["winLossStreak"].toInt() : 0;
    // The first defeat costs nothing because of the `+ 1`. From 30, nine defeats in a row would go
    // below zero, and the lower limit keeps it at 12.
    if (streak < 0) return int32_t(parts * std::max(1 + (streak + 1) * LESS_PER_DEFEAT, LEAST));
    // Up to nine wins the product is zero or less and is clamped to 0. From 30, twelve wins in a
    // row add 9, and sixteen would add 21 but stop at 20.
    return int32_t(parts + std::clamp(parts * (streak - USUAL_WINS) * MORE_PER_WIN, 0.0, MOST_ADDED));
}

Value WorldPlayer::record(LocalServer& server) const {
    const Clans& clans = server.area<Clans>();
    return Value::object({{"playerID", id},
                          {"playerName", name},
                          {"skills", skillLevels()},
                          {"level", level},
                          {"ladderProgress", ladderProgress},
                          {"geo", geo},
                          {"clanID", clans.idOf(id)},
                          {"clanFlag", clans.flagOf(id)},
                          {"lastDevice", lastDevice()}});
}

Value WorldPlayer::inventory() const {
    Value inventory = Value::object();
    for (size_t mech = 0; mech < mechs.size(); ++mech) inventory.set(std::to_string(mech + 1), Value::list(mechs[mech]));
    return inventory;
}

Value WorldPlayer::pictures() const {
    Value pictures = Value::list();
    for (const auto& mech : mechs) {
        Value items = Value::list();
        for (const Value& mounted : mech)
            items.add(Value::object({{"itemID", mounted["itemID"]}, {"colorID", mounted["colorID"]}, {"slotName", mounted["slotName"]}}));
        pictures.add(items);
    }
    return pictures;
}

// Built once, at the first call, and not changed afterwards. The pointers and references that the
// opponent functions hand out rely on that.
const std::vector<WorldPlayer>& madeUpPlayers() {
    static const std::vector<WorldPlayer> players = [] {
        std::vector<WorldPlayer> all;
        for (size_t number = 0; number < madeUp()["players"].size(); ++number) all.push_back(makeUp(number));
        return all;
    }();
    return players;
}

Value winNotice(std::string_view winner, std::string_view loser) {
    return Value::object({{"status", true},
                          {"fromID", 0},
                          {"toPlayerID", 0},
                          {"text", ""},
                          {"battleData", Value::object({{"winUsername", winner}, {"loseUsername", loser}})}});
}

std::vector<const WorldPlayer*> madeUpOpponents(const WorldPlayer& player, uint32_t mechs) {
    std::vector<const WorldPlayer*> opponents;
    for (const WorldPlayer& candidate : madeUpPlayers())
        if (candidate.id != player.id) opponents.push_back(&candidate);
    const int32_t strength = player.teamStrength(mechs);
    // The sort is stable, so candidates who are equally far off keep the order of the list,
    // whether they are stronger or weaker.
    std::ranges::stable_sort(opponents, {},
                             [&](const WorldPlayer* candidate) { return std::abs(candidate->teamStrength(mechs) - strength); });
    return opponents;
}

const WorldPlayer& findMadeUpOpponent(const WorldPlayer& player, uint32_t mechs) {
    // The best matches stand in front, so a low index is a close one. at() throws if the list has
    // nobody at the index drawn.
    return *madeUpOpponents(player, mechs).at(size_t(chance(CANDIDATES)));
}
