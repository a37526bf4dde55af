/*
 * Holds one mission's state after a single extraction from the server's message; the defaults
 * stand only until then, as each plain field is overwritten.
 */
#pragma once

#include "client/missions/KrMissionMechStats.h"
#include "runtime/value/Value.h"

/// The running mission as the server knows it.
class KrMissionServerToClientStats final : public Object {
public:
    int32_t missionID = 0;
    uint32_t colorID = 1;
    uint32_t rows = 0, columns = 0;
    uint32_t difficulty = 1;
    int32_t gold = 0;
    int32_t xp = 0;
    std::string layout;
    uint32_t mode = 0;
    int32_t playerPosition = 0, startingPosition = 0;
    uint32_t themeID = 1;
    std::string flag;
    // In the order of the server's text; the mechs are shared by reference.
    std::vector<Ref<KrMissionMechStats>> mechsStats;
    std::vector<Value> loot;
    std::vector<int32_t> progress;
    std::optional<std::vector<int32_t>> damagedEnemies; ///< not all servers tell
    std::vector<std::string> upgrades;
    uint32_t raidMechsPerPlayer = 1;

    void extractDataFromObject(const Value& missionData);
};
