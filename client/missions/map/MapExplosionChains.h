#pragma once

#include "client/missions/MapSubject.h"

/// Explosives that set off what stands beside them.
class MapExplosionChains final : public MapSubject {
public:
    explicit MapExplosionChains(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void activateExplosionChain(MapSquare square);
    void explosionChainHandler(); ///< every tick
    bool isActive() const { return unbuilt("KrScreenMissionBaseMap.explosionChainActive"); }
    void explosiveChainProgressUpdate(const std::vector<uint32_t>& rewards);
};
