/*
 * Draws what the enemies of a mission wear and later turns it into mechs that can fight. The
 * `drawEnemyMechs` functions settle a level, choose a build, a vehicle or a boss for it, and give
 * back plain records of item and slot. The `enemyFighters` functions read such records, look the
 * items up again and apply difficulty and the easing for beginners. `latest` is handed from draw
 * to draw, so that a build isn't drawn twice in a row while another fits.
 */
#include "localserver/missions/EnemyMechs.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"

#include <cmath>

namespace {
const Value& enemies() {
    static const Value enemies = LocalServer::data("enemies.json");
    return enemies;
}

/// The item itself when it has no other levels.
const BattleItem* atLevel(const Value& itemID, int32_t level) {
    const BattleItem* item = BattleItem::find(itemID.toInt());
    return item && item->chain > 0 ? BattleItem::ofChain(item->chain, level) : item;
}

/// Whoever comes new to a mission finds an enemy who can hurt him.
int32_t enemyLevel(const Ref<Account>& account, const CampaignMission& mission) {
    if (mission.isRaid()) return raidersLevel(WorldPlayer::of(account), mission);
    const int32_t level = mission.terms()["enemyPowerRating"].toInt();
    // Only a mission of mode 0 that isn't done yet goes by the player's strength; others keep
    // their own rating. The share is rounded up and can only raise the level: a strength of 11 and
    // a share of 0.5 would give 6, but a rating of 8 would stand.
    if (mission.mode != 0 || isMissionDone(*account, mission.storyID, mission.slot, 0)) return level;
    const double own = WorldPlayer::of(account).strength();
    return std::max(level, int32_t(std::ceil(own * enemies()["leastShareOfPlayersLevel"].toReal())));
}

/// The elements come into the first campaign one after another.
bool isAllowed(const BattleItem& item, const CampaignMission& mission) {
    const bool isWeapon = item.type == "sideWeapon" || item.type == "topWeapon" || item.type == "drone";
    // In the campaign with `storyID` 0, a weapon of `damageType` 2 is held back until chapter 2.
    // Parts that are no weapons pass everywhere.
    return !isWeapon || mission.storyID != 0 || item.damageType <= int32_t(mission.chapter);
}

/// Slots with their items. The builds are those of made-up players; some of these have parts that no weak enemy can have.
using Mech = std::map<std::string, const BattleItem*>;

/// Of another build than the latest one, which is named; then this one is.
Mech drawMech(const CampaignMission& mission, int32_t level, Value& latest) {
    static const Value builds = LocalServer::data("players.json")["builds"];
    std::vector<std::pair<std::string_view, Mech>> candidates;
    for (const auto& [name, build] : builds.fields()) {
        Mech mech;
        for (const auto& [slot, chain] : build.fields()) {
            const BattleItem* item = isSlotOpen(slot, level) ? atLevel(chain, level) : nullptr;
            if (item && isAllowed(*item, mission)) mech.emplace(slot, item);
        }
        // An item without a chain comes back from `atLevel` with its own level, which may be too
        // high. That rules out the whole build, not just the part. Every candidate also has a
        // "sideWeapon1", on which `drawVehicle` relies.
        const bool isOfLevel = std::ranges::all_of(mech, [&](const auto& part) { return part.second->level <= level; });
        if (isOfLevel && mech.contains("sideWeapon1")) candidates.emplace_back(name, mech);
    }
    auto drawn = size_t(chance(int(candidates.size())));
    // A repeated build gives way to the next one, and the last to the first: of three, 2 becomes
    // 0. A single candidate is simply drawn again, since 1 % 1 is 0.
    if (latest == candidates.at(drawn).first) drawn = (drawn + 1) % candidates.size();
    latest = candidates[drawn].first;
    return candidates[drawn].second;
}

/// Two weapons on a body with wheels. The second one lies on its back, or at its side.
Mech drawVehicle(const CampaignMission& mission, const Value& bodies, int32_t level, Value& latest) {
    // Only the weapons of this mech are used, but drawing a whole one keeps the rules for level,
    // elements and `latest` valid for vehicles too.
    Mech armed = drawMech(mission, level, latest), vehicle;
    // Later bodies overwrite earlier ones, so the last in the list whose `fromLevel` has been
    // reached is taken. The list has to ascend if the strongest is to win.
    for (const Value& body : bodies.items())
        if (body["fromLevel"].toInt() <= level)
            for (const char* part : {"torso", "leg"}) vehicle[part] = atLevel(body[part], level);
    vehicle["sideWeapon1"] = armed["sideWeapon1"];
    const bool hasTopWeapon = armed["topWeapon1"] && chance(2) == 0;
    if (hasTopWeapon)
        vehicle["topWeapon2"] = armed["topWeapon1"];
    else if (armed["sideWeapon2"])
        vehicle["sideWeapon2"] = armed["sideWeapon2"];
    return vehicle;
}

Value record(const Mech& mech, const Value& colorID = 0) {
    Value items = Value::list();
    for (const auto& [slot, item] : mech) items.add(Value::object({{"itemID", item->id}, {"slotName", slot}, {"colorID", colorID}}));
    return Value::object({{"items", items}});
}

/// Two levels above the others, and a giant. Later ones carry more, so a raid has them by its tier, whatever the day.
Value makeBoss(const CampaignMission& mission, int32_t level) {
    constexpr int32_t STRONGER_THAN_OTHERS = 2, GIANT = 1159;
    static const Value bosses = LocalServer::data("campaign.json")["missionBossData"];
    // The list of bosses is counted from 0: raids use their slot as it is, while chapter 1 has to
    // become 0.
    const uint32_t number = mission.isRaid() ? mission.slot : mission.chapter - 1;
    const Value& boss = bosses[enemies()["bosses"][std::to_string(mission.storyID)][number].text()];
    Mech mech{{"perk", BattleItem::find(GIANT)}};
    for (const auto& [slot, itemID] : boss.fields()) {
        if (slot == "name" || slot == "color" || slot == "fixed_hp") continue;
        // `emplace` leaves a slot alone that is already filled, so the perk set above stays even
        // if the boss's data name another. Items that aren't found are left out.
        if (const BattleItem* item = atLevel(itemID, level + STRONGER_THAN_OTHERS)) mech.emplace(slot, item);
    }
    return record(mech, boss["color"]);
}
}

namespace {
Value drawEnemyMechs(int32_t level, int32_t bossLevel, const CampaignMission& mission, std::string_view kind, Value& latest) {
    const Value& bodies = enemies()["vehicles"][kind];
    Value mechs = Value::list();
    // The boss counts as one of the mission's mechs: with three of them, two others are drawn to
    // go with him.
    if (kind == "boss") mechs.add(makeBoss(mission, bossLevel));
    while (mechs.size() < mission.mechs())
        mechs.add(record(bodies.isList() ? drawVehicle(mission, bodies, level, latest) : drawMech(mission, level, latest)));
    return mechs;
}
}

Value drawEnemyMechs(const Ref<Account>& account, const CampaignMission& mission, std::string_view kind, Value& latest) {
    // A boss who fights alone outside raids goes by the mission's own rating, not by the level
    // raised for a strong player. With a rating of 8 and a raised level of 10, his items are
    // sought at level 10, because `makeBoss` adds 2, and not at 12.
    const bool isAlone = mission.mechs() == 1 && !mission.isRaid();
    const int32_t level = enemyLevel(account, mission);
    return drawEnemyMechs(level, isAlone ? mission.terms()["enemyPowerRating"].toInt() : level, mission, kind, latest);
}

Value drawEnemyMechs(int32_t level, const CampaignMission& mission, std::string_view kind) {
    Value latest;
    return drawEnemyMechs(level, level, mission, kind, latest);
}

/// The tiers are as hard for everybody. A great weapon on a weak body makes them no harder, since its owner lasts no longer with it.
int32_t raidersLevel(const WorldPlayer& player, const CampaignMission& raid) {
    static const Value rules = LocalServer::data("raids.json");
    const int32_t strength = player.strength(raid.mechs(), rules["mostOfTorsosLevel"].toReal());
    // Rounded up and at least 1, so that even the weakest player meets enemies of a valid level: a
    // strength of 10 and a share of 0.75 give 8.
    return std::max(int32_t(std::ceil(strength * rules["tiers"][raid.slot]["shareOfPlayersLevel"].toReal())), 1);
}

namespace {
/// Weight doesn't matter to the computer.
int32_t hitPointsOf(const BattleMech& mech) {
    int32_t sum = 0;
    for (const auto& [slot, item] : mech.items)
        if (item->type == "torso" || item->type == "leg" || item->type == "module") sum += item->hitPoints;
    return sum;
}

int32_t easedHitPoints(int32_t hitPoints, const Value& player, std::string_view kind) {
    constexpr std::array<int32_t, 5> OF_FIRST_ENEMIES{50, 80, 100, 60, 120};
    const uint32_t wins = player["winsVSComputer"].toUint();
    // The first five wins, counted from 0, have fixed hit points whatever the enemy wears. `wins`
    // is unsigned, so this one comparison guards the index.
    if (wins < OF_FIRST_ENEMIES.size()) return OF_FIRST_ENEMIES.at(wins);
    const int32_t level = player["level"].toInt(), percent = level <= 3 ? 65 : 75;
    // The percentage and the rounding are done in one integer step: 333 hit points at 65 percent
    // are 21645, with 499 added 22144, divided by 500 it is 44, and times 5 it is 220.
    return kind == "mech" && level <= 4 ? (hitPoints * percent + 499) / 500 * 5 : hitPoints; // to the next five
}
}

std::vector<BattleMech> enemyFighters(const Value& mechs, double difficulty) {
    std::vector<BattleMech> fighters;
    for (const Value& record : mechs.items()) {
        BattleMech::Items items;
        for (const Value& item : record["items"].items())
            if (const BattleItem* known = BattleItem::find(item["itemID"].toInt())) items.emplace(item["slotName"].toText(), known);
        BattleMech& mech = fighters.emplace_back(std::move(items));
        mech.damageRatio = difficulty;
        mech.hitPointsMax = hitPointsOf(mech);
        // Rounds halves up: 101 at a difficulty of 1.5 is 151.5 and becomes 152. The present hit
        // points and energy are set after this loop, because they start at the scaled maximum.
        for (int32_t* value : {&mech.hitPointsMax, &mech.heatMax, &mech.heatCooling, &mech.energyMax, &mech.energyRegeneration})
            *value = int32_t(std::floor(*value * difficulty + 0.5));
        mech.hitPoints = mech.hitPointsMax;
        mech.energy = mech.energyMax;
    }
    return fighters;
}

std::vector<BattleMech> enemyFighters(const Value& mechs, const Account& account, double difficulty, std::string_view kind) {
    std::vector<BattleMech> fighters = enemyFighters(mechs, difficulty);
    // Easing comes after the difficulty, so the fixed hit points of the first battles aren't
    // multiplied by it. Damage, heat and energy keep the mission's difficulty.
    for (BattleMech& mech : fighters)
        mech.hitPoints = mech.hitPointsMax = easedHitPoints(mech.hitPointsMax, account.state["playerProfile"], kind);
    return fighters;
}

std::vector<BattleMech> enemyFighters(const Value& mechs, const Account& account, const CampaignMission& mission, std::string_view kind) {
    return enemyFighters(mechs, account, mission.terms()["difficultyMultipliers"].toReal(), kind);
}
