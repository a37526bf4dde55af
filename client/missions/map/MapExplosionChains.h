#pragma once

#include "client/missions/MapSubject.h"
#include "client/missions/rules/ExplosionChain.h"

/// Explosives that set off what stands beside them, and hurt enemies nearby.
class MapExplosionChains final : public MapSubject {
public:
    explicit MapExplosionChains(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void activateExplosionChain(MapSquare square); ///< of an explosive that has just gone
    bool isActive() const { return _chain.isActive(); }
    void explosionChainHandler();                                            ///< every tick, unless a dialog is open
    void explosiveChainProgressUpdate(const std::vector<uint32_t>& rewards); ///< the gold of each structure

private:
    std::vector<int32_t> damageEnemies(MapSquare square);

    ExplosionChain _chain; // a mission that is built again doesn't end it
};
