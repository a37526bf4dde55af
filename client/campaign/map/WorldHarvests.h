#pragma once

#include "client/campaign/map/WorldMapSubject.h"

class KrWorldMapHarvestUI;

/// Completed missions that yield gold from time to time.
class WorldHarvests final : public WorldMapSubject {
public:
    explicit WorldHarvests(KrScreenMissionWorldMap& screen);
    ~WorldHarvests() override;

    void createHarvestingUI();
    void tap(Point at); ///< they lie beneath the area that gets the touches
    void resetHarvestUI(int32_t slot);
    void removeAll();

private:
    void activateHarvestTimer(int32_t slot, KrWorldMapHarvestUI& widget);
    void tryToHarvestMission(int32_t slot);
    double lastHarvest(int32_t slot) const; // in the server's seconds

    std::vector<Ref<KrWorldMapHarvestUI>> _widgets;
};
