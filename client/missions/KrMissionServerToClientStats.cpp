/*
 * Turns the server's answer about the running mission into typed fields. Plain values are read by
 * key, lists are copied entry by entry, and the mechs arrive as one text that is cut at "|" into
 * mechs and then at "_" into numbers.
 */
#include "client/missions/KrMissionServerToClientStats.h"

#include "client/common/ServerLists.h"
#include "runtime/value/Numbers.h"

#include <sstream>

namespace {
using Stats = KrMissionMechStats;

/// In the order in which a mech's values are written: "620_180_45_160_40_30_8".
constexpr double Stats::*MECH_VALUES[]{&Stats::hp,      &Stats::energy, &Stats::energyRegeneration, &Stats::heat, &Stats::heatCooling,
                                       &Stats::bullets, &Stats::rockets};

/// What is missing, or no number, is 0.
Ref<Stats> readMech(const std::string& text) {
    // "620_180" gives hp 620 and energy 180, and the other fields keep their 0. Numbers after the
    // seventh are ignored. `hpMax` and the origin values aren't filled here.
    auto mech = make<Stats>();
    std::stringstream values(text);
    std::string value;
    for (const auto field : MECH_VALUES)
        if (std::getline(values, value, '_')) (*mech).*field = toInt32(parseNumber(value).value_or(0));
    return mech;
}
}

void KrMissionServerToClientStats::extractDataFromObject(const Value& missionData) {
    missionID = missionData["missionID"].toInt();
    colorID = missionData["colorID"].toUint();
    rows = missionData["rows"].toUint();
    columns = missionData["columns"].toUint();
    difficulty = missionData["difficulty"].toUint();
    gold = missionData["gold"].toInt();
    xp = missionData["xp"].toInt();
    layout = missionData["layout"].toText("");
    mode = missionData["mode"].toUint();
    playerPosition = missionData["playerPosition"].toInt();
    startingPosition = missionData["startingPosition"].toInt();
    themeID = missionData["themeID"].toUint();
    flag = missionData["flag"].toText("");
    raidMechsPerPlayer = missionData["raidMechsPerPlayer"].toUint();
    // The lists are appended to and never cleared, so call this on a fresh object.
    for (const Value& entry : missionData["loot"].items()) loot.push_back(entry);
    for (const Value& square : missionData["progress"].items()) progress.push_back(square.toInt());
    for (const Value& code : missionData["upgrades"].items()) upgrades.push_back(code.toText());

    if (missionData.has("damagedEnemies")) damagedEnemies = integers<int32_t>(missionData["damagedEnemies"]);

    std::stringstream mechs(missionData["mechData"].toText(""));
    // An empty text gives no mech, but "a||b" gives three, the middle one all 0, so later mechs
    // keep their index.
    for (std::string mech; std::getline(mechs, mech, '|');) mechsStats.push_back(readMech(mech));
}
