#pragma once

#include "client/missions/rules/MissionGrid.h"
#include "client/screens/ScreenSubject.h"

class KrScreenMissionBaseMap;

/// A subject of a mission's base map: `map.walking->playerWalkingHandler()` reaches another.
class MapSubject : public ScreenSubject {
protected:
    explicit MapSubject(KrScreenMissionBaseMap& screen);

    KrScreenMissionBaseMap& map;
    MissionGrid& grid;
};
