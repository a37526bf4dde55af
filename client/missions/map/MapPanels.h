#pragma once

#include "client/missions/MapSubject.h"

/// The panels around the map: mechs, tabs, arrows.
class MapPanels final : public MapSubject {
public:
    explicit MapPanels(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void refresh();
    void changeMech(uint32_t mechID);
};
