#pragma once

#include "client/missions/MapSubject.h"

/// Taps on the map, and the way there.
class MapWalking final : public MapSubject {
public:
    explicit MapWalking(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void mapHitAreaClicked(int32_t row = -1, int32_t column = -1, bool fromPointer = false);
    void playerWalkingHandler(); ///< every tick
    bool isWalking() const;
};
