/*
 * Leads a player's mission from the drawn map to the last cleared square, with its whole state
 * kept in the account. `begin` draws the map, saves the mechs and hides the rewards; after that,
 * squares are cleared and their content collected. An enemy's square takes a won battle first:
 * `battleWon` marks it as beaten, and `clear` uses the mark up. `squares` never changes during a
 * mission; what is gone stands in `progress`, and `codeAt` puts the two together. `mechs` holds
 * what the player's mechs have now, `wholeMechs` what they are measured against.
 */
#include "localserver/missions/Mission.h"

#include "localserver/Accounts.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LastOnes.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldSettings.h"
#include "localserver/missions/EnemyMechs.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Words.h"
#include "runtime/time/Loop.h"

#include <cmath>
#include <ranges>

namespace {
const Value& missions() {
    static const Value missions = LocalServer::data("missions.json");
    return missions;
}

/// By the first letter of its code on the map.
std::string_view kindOf(std::string_view code) {
    if (code.empty()) return "";
    switch (code.front()) {
    case 'J':
        return "jeep";
    case 'T':
        return "tank";
    case 'M':
        return "mech";
    case 'B':
        return "boss";
    case 'L':
        return "loot";
    case 'C':
        return "crate";
    case 'S':
    case 'G':
        return "structure";
    default:
        return ""; // floors, blocks and walls stay as they are
    }
}
// Whoever has a share of experience is an enemy, so this table also decides which squares need a
// won battle and keep the mission from being done.
bool isEnemyCode(std::string_view code) { return missions()["sharesOfExperience"].has(kindOf(code)); }
// By its first letter an explosive is a structure as well, so one can set off the next.
bool isExplosive(std::string_view code) { return code.starts_with("SX"); }

int32_t drawn(const Value& terms, std::string_view reward) {
    const int32_t least = terms["min"][reward].toInt(), most = terms["max"][reward].toInt();
    // Both ends can be drawn: from 10 to 15, `chance(6)` adds 0 to 5. If the most lies below the
    // least, the least is given.
    return least + chance(std::max(most - least, 0) + 1);
}

/// What a mech has, in the order in which it is sent.
struct Field {
    std::string_view name;
    int32_t MechValues::*value;
};
// `record` joins the values in this order without their names, so moving a line changes what the
// client reads in each place.
constexpr Field FIELDS[]{
    {"hp", &MechValues::hp},          {"energy", &MechValues::energy},           {"energyRegeneration", &MechValues::energyRegeneration},
    {"heat", &MechValues::heat},      {"heatCooling", &MechValues::heatCooling}, {"bullets", &MechValues::bullets},
    {"rockets", &MechValues::rockets}};

Value saved(const MechValues& mech) {
    Value record = Value::object();
    for (const Field& field : FIELDS) record.set(field.name, mech.*field.value);
    return record;
}

/// For a while, or because a video was watched.
bool hasHpBonus(const Account& account) { return isPremium(account) || account.state["playerProfile"]["nextMissionBonus"] == 1; }

MechValues mechForMission(const Account& account, uint32_t mechID, bool isRaid) {
    constexpr double HP_BONUS = 1.2;
    MechValues mech = wholeMech(account, mechID);
    // The bonus is rounded up: 101 hit points become 122. It goes into the saved values, so
    // `wholeMechs` contains it too.
    if (!isRaid && hasHpBonus(account)) mech.hp = int32_t(std::ceil(mech.hp * HP_BONUS));
    return mech;
}

void raise(Value& value, const Value& whole, double percent) { value = value.toInt() + int32_t(std::ceil(whole.toInt() * percent / 100)); }
// Unlike `raise`, this stops at the whole value. With 240 of 255 and 10 percent, `raise` adds 26
// and gives 266, while `refill` gives 255.
void refill(Value& value, const Value& whole, double percent) {
    raise(value, whole, percent);
    value = std::min(value.toInt(), whole.toInt());
}

/// What an upgrade refills, if it is ammunition.
std::string_view ammunitionOf(std::string_view upgrade) { return upgrade == "BL" ? "bullets" : upgrade == "RK" ? "rockets" : ""; }
}

// `_data` refers to the mission inside the account, so each change is made there at once, and the
// account has to outlive this object.
Mission::Mission(Account& account) : _account(account), _data(account.mission) {}

bool Mission::isRunning() const { return _data.isObject(); }
// At least 1, because `explode` divides by it.
int32_t Mission::columns() const { return std::max(_data["columns"].toInt(), 1); }

CampaignMission Mission::place() const {
    // Looked up anew each time; `value()` throws if the saved numbers no longer name a mission.
    // For a raid, the fields below are filled in from what was saved, with the chapter under the
    // name "theme".
    CampaignMission place = CampaignMission::find(_data["storyID"].toUint(), _data["slot"].toUint(), _data["mode"].toUint()).value();
    if (!place.isRaid()) return place;
    place.raidMechs = uint32_t(_data["mechs"].size());
    place.playersLevel = _account.profile()["level"].toInt();
    place.chapter = _data["theme"].toUint();
    return place;
}

// Beginning and end.

void Mission::begin(const CampaignMission& mission) {
    // The order matters: `hideRewards` reads the squares that `drawMap` lays out, and through
    // `usefulUpgrades` the `wholeMechs` added in the loop. Until those mechs are there, `place`
    // would count too few for a raid, so the steps use the parameter instead.
    const int32_t started = _account.state["statistics"]["missionsStarted"].toInt() + 1;
    _account.state.at("statistics").set("missionsStarted", started);
    _data = Value::object({{"missionID", started}, {"storyID", mission.storyID}, {"slot", mission.slot}, {"mode", mission.mode}});
    _data.set("progress", Value::list());
    _data.set("upgrades", Value::list());
    if (mission.isRaid()) _data.set("theme", mission.chapter);
    drawMap(mission);
    for (uint32_t mechID = 1; mechID <= mission.mechs(); ++mechID) {
        const Value mech = saved(mechForMission(_account, mechID, mission.isRaid()));
        _data.at("mechs").add(mech);
        _data.at("wholeMechs").add(mech);
    }
    hideRewards(mission);
    _account.profile().set("missionID", started);
    _account.state.set("currentStoryID", mission.storyID);
    _account.state.set("currentMissionSlot", mission.slot);
}

/// A raid has made no use of the next mission's bonus.
void Mission::end() {
    // `place` reads `_data`, so this has to be asked before the mission is emptied.
    if (!place().isRaid()) _account.profile().set("nextMissionBonus", 0);
    _data = {};
    _account.profile().set("missionID", 0);
}

const Value& mapOf(const CampaignMission& mission, const Value& latest) {
    std::vector<const Value*> fitting;
    for (const Value& map : missions()["maps"].items()) {
        const bool hasBoss =
            std::ranges::any_of(map["map"].items(), [](const Value& row) { return row.text().find("BS") != std::string_view::npos; });
        if (hasBoss == mission.isBoss && map["difficulty"] == mission.difficulty && map["fromChapter"].toUint() <= mission.chapter)
            fitting.push_back(&map["map"]);
    }
    // A given number wraps around: 7 with five fitting maps takes the one at index 2.
    if (mission.map) return *fitting.at(*mission.map % fitting.size());
    // Strikes out the latest maps from the newest back, but stops while one is left. If A, B and C
    // fit and were played in that order, C and B go, and A comes again.
    for (const Value& rows : latest.items() | std::views::reverse)
        if (fitting.size() > 1) std::erase_if(fitting, [&](const Value* map) { return *map == rows; });
    return *fitting.at(size_t(chance(int(fitting.size()))));
}

void Mission::drawMap(const CampaignMission& mission) {
    Value& latest = _account.state.at("latestMaps");
    const Value rows = mapOf(mission, latest);
    noteLast(latest, rows);
    Value squares = Value::list(); // by position, from 0
    for (const Value& row : rows.items()) {
        for (const std::string_view code : words(row.text())) {
            // Floor and starting point become empty texts but still take up a square; otherwise
            // the numbers of all later squares would shift.
            squares.add(code == "." || code == "@" ? "" : code);
            // The size after adding is the position counted from 1: in rows of five, an "@" that
            // is third in the second row gives 8.
            if (code == "@") _data.set("startingPosition", uint32_t(squares.size()));
        }
    }
    _data.set("squares", squares);
    _data.set("rows", uint32_t(rows.size()));
    // This holds only if all rows have equally many codes.
    _data.set("columns", uint32_t(squares.size() / rows.size()));
    _data.set("playerPosition", _data["startingPosition"]);
}

/// Who does only what has to be done gets the least that the mission promises; everything else on the map adds up to the most.
void Mission::hideRewards(const CampaignMission& mission) {
    const Value terms = mission.terms(), squares = _data["squares"];
    // Spreads `total` over the squares by their parts without losing anything to rounding, since
    // each gets the difference between two running sums. A total of 10 over three equal parts
    // gives sums of 3, 6 and 10, hence 3, 3 and 4. If no square has a part, nothing is divided or
    // set.
    const auto share = [&](std::string_view reward, int32_t total, const std::function<int32_t(std::string_view kind)>& part) {
        int64_t all = 0, before = 0;
        for (const Value& code : squares.items()) all += part(kindOf(code.text()));
        for (size_t i = 0; i < squares.size(); ++i) {
            const int32_t own = part(kindOf(squares[i].text()));
            if (own == 0) continue;
            const auto upTo = [&](int64_t parts) { return int32_t(total * parts / all); };
            _data.at("contents").at(std::to_string(i + 1)).set(reward, upTo(before + own) - upTo(before));
            before += own;
        }
    };
    const int32_t least = terms["min"]["gold"].toInt(), most = terms["max"]["gold"].toInt();
    share("gold", least, [](std::string_view kind) { return missions()["sharesOfGold"][kind].toInt(); });
    // A kind should get gold from only one of these two rounds, because `set` replaces an amount
    // that is already there instead of adding to it.
    share("gold", std::max(most - least, 0), [](std::string_view kind) { return kind == "structure" ? 1 : 0; });
    share("xp", drawn(terms, "xp"), [](std::string_view kind) { return missions()["sharesOfExperience"][kind].toInt(); });
    const std::vector<Value> upgrades = usefulUpgrades();
    for (size_t i = 0; i < squares.size(); ++i) {
        if (kindOf(squares[i].text()) != "crate") continue;
        // A crate whose code has an upgrade in this table holds just that one, even ammunition
        // that nobody can use. The others draw from the useful ones.
        const Value& shown = missions()["upgradesThatCratesShow"][squares[i].text()];
        const Value upgrade = shown.isText() ? shown : upgrades[size_t(chance(int(upgrades.size())))];
        _data.at("contents").at(std::to_string(i + 1)).set("upgrade", upgrade);
    }
}

/// Nobody finds ammunition for weapons that he hasn't got.
std::vector<Value> Mission::usefulUpgrades() const {
    // Upgrades that aren't ammunition stay in any case. Bullets or rockets stay if at least one
    // mech carries them when whole, even if he has none left.
    const auto isUseful = [this](const Value& upgrade) {
        const std::string_view ammunition = ammunitionOf(upgrade.text());
        return ammunition.empty() ||
               std::ranges::any_of(wholeMechs().items(), [&](const Value& mech) { return mech[ammunition].toInt() > 0; });
    };
    std::vector<Value> useful;
    std::ranges::copy_if(missions()["upgradesInCrates"].items(), std::back_inserter(useful), isUseful);
    return useful;
}

Value Mission::record() const {
    Value record = Value::object({{"missionID", _data["missionID"]},
                                  {"colorID", 1},
                                  {"rows", _data["rows"]},
                                  {"columns", _data["columns"]},
                                  {"difficulty", place().difficulty},
                                  {"gold", _data["gold"].toInt()},
                                  {"xp", _data["xp"].toInt()},
                                  {"loot", Value::list()},
                                  {"mode", _data["mode"]},
                                  {"playerPosition", _data["playerPosition"]},
                                  {"progress", _data["progress"]},
                                  {"startingPosition", _data["startingPosition"]},
                                  {"themeID", place().chapter},
                                  {"upgrades", _data["upgrades"]},
                                  {"damagedEnemies", _data["weakened"].isList() ? _data["weakened"] : Value::list()},
                                  {"flag", ""},
                                  {"raidMechsPerPlayer", place().raidMechs}});
    std::string layout, mechs;
    // Cleared squares stay in the layout, since `squares` is read directly; `progress` tells the
    // client which they are. A code "J1" on the seventh square becomes "J1_7".
    for (size_t i = 0; i < _data["squares"].size(); ++i) {
        const std::string_view code = _data["squares"][i].text();
        if (!code.empty()) layout += (layout.empty() ? "" : "|") + std::string(code) + "_" + std::to_string(i + 1);
    }
    for (const Value& mech : _data["mechs"].items()) {
        mechs += mechs.empty() ? "" : "|";
        for (const Field& field : FIELDS) mechs += (field.name == FIELDS[0].name ? "" : "_") + mech[field.name].toText();
    }
    record.set("layout", layout);
    record.set("mechData", mechs);
    return record;
}

// The map.

std::string Mission::codeAt(int32_t position) const {
    if (position < 1 || std::cmp_greater(position, _data["squares"].size())) return "";
    // A cleared square looks like empty floor from here on. Callers who need to know what stood
    // there read `squares` themselves.
    const bool isCleared = std::ranges::count(_data["progress"].items(), Value(position)) > 0;
    return isCleared ? "" : _data["squares"][position - 1].toText();
}

std::string_view Mission::enemyAt(int32_t position) const {
    const std::string code = codeAt(position);
    return isEnemyCode(code) ? kindOf(code) : "";
}

bool Mission::clear(int32_t position) {
    const std::string code = codeAt(position);
    // Refuses floor, walls, squares already cleared, and an enemy other than the one whom
    // `battleWon` noted last.
    if (kindOf(code).empty() || (isEnemyCode(code) && _data["beaten"] != position)) return false;
    if (isEnemyCode(code)) _data.remove("beaten");
    _data.at("progress").add(position);
    return true;
}

/// Only what stands beside an explosive that has gone off.
bool Mission::explode(int32_t position) {
    if (kindOf(codeAt(position)) != "structure") return false;
    // Keeps the neighbours in the same row: with five columns, 6 has none on its left and 10 none
    // on its right, and 0 stands for them. With a single column the remainder is always 0, hence
    // the extra test.
    const bool isFirst = position % columns() == 1 || columns() == 1, isLast = position % columns() == 0;
    const int32_t beside[]{position - columns(), isFirst ? 0 : position - 1, isLast ? 0 : position + 1, position + columns()};
    // An empty `codeAt` alone proves nothing, as bare floor and places off the map have it too.
    // The neighbour must have been an explosive and be cleared.
    const bool isReached = std::ranges::any_of(
        beside, [&](int32_t neighbour) { return isExplosive(_data["squares"][neighbour - 1].text()) && codeAt(neighbour).empty(); });
    // Clearing an explosive here lets it reach its own neighbours in later calls, so a chain has
    // to be gone through outwards from the first one.
    return isReached && clear(position);
}

Value Mission::contentOf(int32_t position) const { return _data["contents"][std::to_string(position)]; }

void Mission::collect(const Value& content) {
    // Nothing is struck from the square's content, so this is to be called once for each square
    // that was cleared.
    for (const std::string_view reward : {"gold", "xp"}) _data.set(reward, _data[reward].toInt() + content[reward].toInt());
    if (content["upgrade"].isText()) _data.at("upgrades").add(content["upgrade"]);
}

bool Mission::isDone() const {
    const bool isMapHidden = generalSetting("hideBaseMaps").toInt() == 1;
    // Crates and structures may be left standing, and so may loot when the map is hidden.
    for (int32_t position = 1; std::cmp_less_equal(position, _data["squares"].size()); ++position)
        if (!enemyAt(position).empty() || (!isMapHidden && kindOf(codeAt(position)) == "loot")) return false;
    return true;
}

// Battles.

void Mission::setBattle(double battleID, int32_t position) {
    _data.set("battle", Value::object({{"battleID", battleID}, {"position", position}, {"start", Loop::current().date()}}));
}

const Value& Mission::enemysMechs(int32_t position) {
    // A reference into the saved mission: what is drawn below is stored under the position and
    // found again at the next meeting.
    Value& mechs = _data.at("enemysMechs").at(std::to_string(position));
    if (mechs.isNothing()) mechs = _data["enemiesByKind"][enemyAt(position)]; // all of a kind are alike in a raid
    if (!mechs.isNothing()) return mechs;
    const std::string_view kind = enemyAt(position);
    // Kept for each kind in the account, not in the mission, so a build isn't repeated at the
    // start of the next mission either.
    Value latest = _account.state["latestEnemies"][kind];
    mechs = drawEnemyMechs(&_account, place(), kind, latest);
    _account.state.at("latestEnemies").set(kind, latest);
    return mechs;
}

std::vector<BattleMech> Mission::enemysFighters(int32_t position) {
    const int32_t lost = generalSetting("missionExplosiveChainDamageReduction").toInt();
    std::vector<BattleMech> fighters = enemyFighters(enemysMechs(position), _account, place(), enemyAt(position));
    if (std::ranges::count(_data["weakened"].items(), Value(position)) > 0)
        for (BattleMech& mech : fighters) mech.hitPoints = (mech.hitPoints * (100 - lost) + 99) / 100;
    return fighters;
}

/// Enemies walk about, so only the client knows who was near. Without an explosion, nobody was.
void Mission::weaken(int32_t position) {
    // An enemy is weakened once, however many explosions there are.
    if (std::ranges::count(_data["weakened"].items(), Value(position)) > 0) return;
    // Reads `squares`, because `codeAt` is empty for an explosive that has been cleared.
    const auto hasGoneOff = [&](const Value& cleared) { return isExplosive(_data["squares"][cleared.toInt() - 1].text()); };
    if (!enemyAt(position).empty() && std::ranges::any_of(_data["progress"].items(), hasGoneOff)) _data.at("weakened").add(position);
}

void Mission::battleWon(int32_t position) { _data.set("beaten", position); }
int32_t Mission::beatenEnemy() const { return _data["beaten"].toInt(); }

std::optional<Mission::Fight> Mission::endBattle(double battleID) {
    // A copy, as the battle is removed before it is looked at. It is gone even if the number
    // doesn't match, so no second try can end it.
    const Value battle = _data["battle"];
    _data.remove("battle");
    if (!battle.isObject() || battle["battleID"] != battleID) return {};
    return Fight{battle["position"].toInt(), (Loop::current().date() - battle["start"].toReal(0)) / 1000};
}

// Mechs.

/// They only dwindle, unless something was repaired in a battle; and nobody has more than a whole mech.
void Mission::takeValues(const Value& mechs) {
    // Copied before the loop changes `mechs`. With 300 of 1000 hit points left, a reported 350 is
    // cut to 300, but after `allowRepairs` it is taken as it is. Fields that aren't reported keep
    // their values.
    const Value most = _data[_data["hadRepairs"].toBool() ? "wholeMechs" : "mechs"];
    for (size_t i = 0; i < most.size(); ++i)
        for (const std::string_view field : {"hp", "bullets", "rockets"})
            if (!mechs[i][field].isNothing())
                _data.at("mechs").at(i).set(field, std::clamp(mechs[i][field].toInt(), 0, std::max(most[i][field].toInt(), 0)));
    // The permission serves for one report; an empty one doesn't use it up.
    if (mechs.size() > 0) _data.remove("hadRepairs");
}

void Mission::allowRepairs() { _data.set("hadRepairs", true); }

bool Mission::useUpgrade(std::string_view code, uint32_t mechID) {
    const Value& ratios = LocalServer::general();
    Value& held = _data.at("upgrades");
    const auto place = std::ranges::find(held.items(), Value(code));
    // All checks come before the removal, so a refused upgrade isn't lost. Of several equal ones,
    // only the first is taken out.
    if (place == held.items().end() || mechID < 1 || mechID > _data["mechs"].size()) return false;
    held.removeAt(size_t(place - held.items().begin()));
    Value& mech = _data.at("mechs").at(mechID - 1);
    const Value& whole = _data["wholeMechs"][mechID - 1];
    if (code == "HP") {
        refill(mech.at("hp"), whole["hp"], ratios["missionUpgrade_hpRatio"].toReal());
    } else if (code == "EN") {
        // Energy and heat may rise above the whole mech's values, unlike hit points and
        // ammunition.
        raise(mech.at("energy"), whole["energy"], ratios["missionUpgrade_energyRatio"].toReal());
        raise(mech.at("energyRegeneration"), whole["energyRegeneration"], ratios["missionUpgrade_energyRatio"].toReal());
    } else if (code == "HT") {
        raise(mech.at("heat"), whole["heat"], ratios["missionUpgrade_heatRatio"].toReal());
        raise(mech.at("heatCooling"), whole["heatCooling"], ratios["missionUpgrade_heatRatio"].toReal());
    } else if (const std::string_view ammunition = ammunitionOf(code); !ammunition.empty()) {
        refill(mech.at(ammunition), whole[ammunition], ratios["missionUpgrade_ammoRatio"].toReal());
    }
    return true;
}

bool Mission::canFight() const {
    return std::ranges::any_of(mechs().items(), [](const Value& mech) { return mech["hp"].toInt() > 0; });
}

void Mission::leaveHitPoints(int32_t hitPoints) {
    for (size_t i = 0; i < _data["mechs"].size(); ++i) _data.at("mechs").at(i).set("hp", hitPoints);
}

void Mission::repairMechs() { _data.set("mechs", _data["wholeMechs"]); }

void Mission::strengthenMechs() {
    // A copy, because `measureMechs` replaces `wholeMechs`. If the whole grows from 1000 to 1200,
    // a mech with 400 hit points gets 600; one with none stays out of the fight.
    const Value before = wholeMechs();
    measureMechs();
    for (size_t i = 0; i < before.size(); ++i) {
        Value& hitPoints = _data.at("mechs").at(i).at("hp");
        if (hitPoints.toInt() > 0) hitPoints = hitPoints.toInt() + std::max(wholeMechs()[i]["hp"].toInt() - before[i]["hp"].toInt(), 0);
    }
}

void Mission::measureMechs() {
    const bool isRaid = place().isRaid();
    for (uint32_t mechID = 1; mechID <= _data["mechs"].size(); ++mechID) {
        const Value whole = saved(mechForMission(_account, mechID, isRaid));
        if (whole["hp"].toInt() <= 0) continue; // he is being rebuilt
        _data.at("wholeMechs").at(mechID - 1) = whole;
        Value& mech = _data.at("mechs").at(mechID - 1);
        // Only lowers: when the whole falls from 1200 to 1000, 1100 becomes 1000 and 900 stays.
        // Energy and heat aren't cut, since upgrades may have raised them above the whole.
        for (const std::string_view field : {"hp", "bullets", "rockets"})
            mech.set(field, std::min(mech[field].toInt(), whole[field].toInt()));
    }
}
