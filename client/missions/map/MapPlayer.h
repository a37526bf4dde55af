#pragma once

#include "client/missions/KrMapMech.h"
#include "client/missions/MapSubject.h"

/// The figure of the user: how it comes onto the map, and how it falls.
class MapPlayer final : public MapSubject {
public:
    explicit MapPlayer(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    Ref<KrMapMech> playerMech;
    bool isOnMap() const { return playerMech && playerMech->isVisible(); }
    void createPlayerMech(bool fromBattle = false, bool fromPackages = false, bool keepPlace = false);
    void removePlayerMech();
    void createTeleportEffectOnPlayerMech();
    void setPose(std::string_view status, std::string_view direction); ///< also of the figure that returns from a battle

    void startEntry(bool isGateClosed);
    bool isEntering() const { return _playerEntryActive; }
    void playerEntryHandler(); ///< every tick

    void startDestruction(); ///< all mechs are beaten
    void cancelDestruction() { _destroyingPlayerActive = false; }
    bool isBeingDestroyed() const { return _destroyingPlayerActive; }
    void destroyPlayerHandler(); ///< every tick

    void reset() override;

private:
    void blowGate();
    void blowGateComplete();
    void walkIn();
    void walkInComplete();

    bool _playerEntryActive = false, _playerEntryBlowGate = false;
    uint32_t _playerEntryFrameCounter = 0;
    bool _destroyingPlayerActive = false;
    uint32_t _destroyingPlayerFrameCounter = 0;
};
