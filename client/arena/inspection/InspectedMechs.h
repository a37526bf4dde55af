/*
 * Declares the tab with the inspected player's mechs; the screen forwards arrow clicks, server
 * answers and ticks to it.
 */
#pragma once

#include "client/arena/inspection/InspectionTab.h"
#include "runtime/display/Geometry.h"

class Clip;
class KrButton;
class KrItem;
class KrMechView;

/// The player's mechs that could fight, one at a time, with the drone beside it.
class InspectedMechs final : public InspectionTab {
public:
    explicit InspectedMechs(KrScreenInspectPlayer& screen);
    ~InspectedMechs() override;
    void show() override;
    void hide() override;
    void step() override;

    void mechsLoaded(uint32_t playerID);
    void previousMechClicked() { choose(-1); }
    void nextMechClicked() { choose(1); }
    // Public because the screen registers them among its own members.
    Ref<KrButton> btnPreviousMech, btnNextMech;

private:
    void choose(int direction);
    void displayPlayerMech();
    void mechBuilt();
    void addDrone();
    void showLamps();
    void removeMech();
    void hoverOn();

    Clip& mcBlackScreen;
    Clip& mcMechLamps;
    Container& mcIconsHolder;
    Ref<KrMechView> mechView;
    Ref<KrItem> drone;
    Point _droneTarget;
    // Above 0 the drone stands still and this counts down; at 0 it heads for _droneTarget.
    int _droneRestsFor = 0; // ticks
};
