#pragma once

#include "client/missions/MapSubject.h"

/// What flies from a square to the panels: gold, experience, upgrades and loot.
class MapPickups final : public MapSubject {
public:
    explicit MapPickups(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void createMapPickups(MapSquare square, std::string_view type, std::string_view name, uint32_t count);
    void createSpecificInterfacePickup(std::string_view, std::string_view) {
        unbuilt("KrScreenMissionBaseMap.createSpecificInterfacePickup");
    }
    void createLootBoxArray() { unbuilt("KrScreenMissionBaseMap.createLootBoxArray"); } ///< once the map is built
    void createGoldReward();
    void createXpReward();
    void refreshLootGoldAndXp();
    void removeLootPickup();
    void removeAll();
    void tick();
};
