#pragma once

#include "client/missions/MapSubject.h"
#include "runtime/display/Geometry.h"

/// What stands on the squares, as one sees it, and how it is blown up.
class MapObjects final : public MapSubject {
public:
    explicit MapObjects(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void createMap(bool fromBattle);
    void cleanMap();
    std::string getMapStepCodeForWalking(MapSquare square) const; ///< what is in the way, or ""
    Point centreOf(MapSquare square) const;
    void createDirt(Point at, uint32_t size);
    void destroyMapObject(MapSquare square, bool withEffects);
    void destroyMapObjectHandler(); ///< every tick
    void destroyMapObjectHandlerComplete();
    void createExplosion(Point at);
    void refreshFloor();
    void removeFloor();
    void activateMapMarker(MapSquare square, std::string_view colour); ///< "green" or "red"
};
