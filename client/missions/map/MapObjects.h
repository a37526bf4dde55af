#pragma once

#include "client/effects/SparkEffects.h"
#include "client/missions/KrMapObject.h"
#include "client/missions/MapSubject.h"
#include "runtime/display/Clip.h"

#include <map>

struct MissionMapObject;

/// What stands on the squares, as one sees it, and how it is blown up.
class MapObjects final : public MapSubject {
public:
    explicit MapObjects(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void createMap(bool fromBattle);
    void cleanMap();
    KrMapObject* objectOn(MapSquare square) const;                ///< with its picture, or nothing
    std::string getMapStepCodeForWalking(MapSquare square) const; ///< what is in the way, or ""
    bool isMapInteractable() const;
    Point centreOf(MapSquare square) const { return grid.centreOf(square); }
    void createDirt(Point at, uint32_t size); ///< from 1 to 3

    // Blowing up. The square and the ticks are in the mission's notes, since a battle may lie between.
    void startDestruction(MapSquare square, uint32_t ticks); ///< ends at once on a hidden map
    void destroyMapObject(MapSquare square, bool withEffects);
    void destroyMapObjectHandler(); ///< every tick
    void destroyMapObjectHandlerComplete();
    void createExplosion(Point at, Container* layer = nullptr); ///< none is above all rows
    void createSparks(SparkEffects::Sparks sparks);

    void refreshFloor(); ///< the ground around the grid
    void removeFloor();
    void removeWalls();
    void createMarker();                                               ///< and the layers beneath all rows, once for each screen
    void activateMapMarker(MapSquare square, std::string_view colour); ///< "green" or "red"

    // How the player comes in.
    Ref<Clip> mcGate;                        ///< only maps with walls have one
    uint32_t playerEntryGateSize = 0;        ///< squares
    Point gateOpening(double squares) const; ///< from the gate's left end

private:
    void placeFloorSquares();
    void restoreProgress();
    void createMapObject(MapSquare square);
    std::string pictureName(const MissionMapObject& object) const;
    uint32_t colourOf(const MissionMapObject& object) const;
    void createWalls();
    void addWall(std::string_view name, int32_t length, Point squares, Container& layer, double width = 0, double height = 0);
    void giveTutorialReward(MapSquare square, const KrMapObject& object);
    void explode(const KrMapObject& object, const MissionMapObject& kind);

    std::map<int32_t, Ref<KrMapObject>> _mapObjects; // by position
    Ref<Container> holder_floorSquares, holder_dirt, holder_damageFloors;
    Ref<Clip> mapMarker, mcFloor;
    std::vector<Ref<Clip>> _walls;
};
