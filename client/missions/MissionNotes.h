#pragma once

#include "client/common/HoldsPlayerData.h"
#include "runtime/base/Object.h"

class KrMissionMechStats;

/// The map of a mission, before and after its battles.
struct MissionNotes final : HoldsPlayerData {
    MissionNotes();
    ~MissionNotes();
    void forgetPlayer() override;

    std::string mission_playerMechStatus, mission_playerMechDirection;
    bool mission_battleEnded = false;
    bool mission_battleEnded_playerWon = false;
    std::vector<Ref<KrMissionMechStats>> mission_battleEnded_mechsStats;
    uint32_t mission_battleRow = 0, mission_battleColumn = 0; ///< of the enemy fought, 0 for none
    std::string mission_battleEnemyType;
    bool mission_destroyingMapObjectActive = false;
    uint32_t mission_destroyingMapObjectRow = 0, mission_destroyingMapObjectColumn = 0, mission_destroyingMapObjectFrameCounter = 0;
    int32_t missionWorldMap_lastBossDialogShown = -1;
    int32_t missionWorldMap_lastStoryDialogShown = -1; ///< the slot at which the pilot has spoken
};
