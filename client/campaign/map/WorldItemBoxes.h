#pragma once

#include "client/campaign/map/WorldMapSubject.h"

/// Item boxes on the map: they sparkle, and some need wins in the arena first.
class WorldItemBoxes final : public WorldMapSubject {
public:
    explicit WorldItemBoxes(KrScreenMissionWorldMap& screen) : WorldMapSubject(screen) {}

    void tryToOpenItemBox(int32_t slot);
    void itemBoxSparksHandler(); ///< every tick

private:
    void showNotEnoughLadderWinsYesNoPopup(uint32_t required, uint32_t remaining);
    void openLadderClicked();

    std::vector<Ref<Node>> _sparks;
};
