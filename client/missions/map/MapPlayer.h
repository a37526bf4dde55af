#pragma once

#include "client/missions/MapSubject.h"

/// The figure of the user: how it comes onto the map, and how it falls.
class MapPlayer final : public MapSubject {
public:
    explicit MapPlayer(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void createPlayerMech();
    void entryHandler(); ///< every tick
    void destroyPlayerMech();
};
