#pragma once

#include "client/campaign/WorldMap.h"
#include "client/screens/ScreenSubject.h"

class KrScreenMissionWorldMap;
class KrSinglePlayerManager;
class PlayerCampaign;

/// A subject of the world map's screen: `worldMap.scrolling->mapMotionHandler()` reaches another.
class WorldMapSubject : public ScreenSubject {
protected:
    explicit WorldMapSubject(KrScreenMissionWorldMap& screen);

    KrSinglePlayerManager& campaign() const;
    PlayerCampaign& user() const;
    const WorldMap::Locations& places() const;             ///< of the story shown, by slot
    Ref<KrWorldMapLocationData> place(int32_t slot) const; ///< or nothing
    Point positionOf(const KrWorldMapLocationData& place) const { return {double(place.xPos), double(place.yPos)}; }
    char progressOf(int32_t slot) const; ///< in normal mode

    KrScreenMissionWorldMap& worldMap;
};
