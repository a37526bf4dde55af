#pragma once

#include "client/battle/BattleSubject.h"

class Clip;
class Container;
class KrMechBattleData;

/// What stands on the field besides the mechs: its theme, its ends, the marks of the turn, and the sparks of mechs in need.
class BattleScenery final : public BattleSubject {
public:
    explicit BattleScenery(KrScreenBattle& screen);
    ~BattleScenery() override;
    void initialize();

    void createMapBackgrounds();
    void addMapBorders();
    void removeMapBackgrounds();

    void refreshMechsView(); ///< turns them to face each other
    void refreshTurnMarkersSizeAndPosition();
    void refreshMechCodeStepMarker(uint32_t side); ///< the camera follows these points
    void createEarthQuake() {}                     ///< not on phones

    // Every tick.
    void lowHPAndHighHeatHandler();
    void turnMarkerHandler();

    Ref<Container> mech1CodeStepMarker, mech2CodeStepMarker;

private:
    uint32_t theme();
    void throwSparks(const KrMechBattleData& mech, std::string_view colour, std::string_view electricity, double range);

    Ref<Container> _floor;
    Ref<Clip> _mapBorder1, _mapBorder2;
    Ref<Clip> _mcTurnMarker1, _mcTurnMarker2;
};
