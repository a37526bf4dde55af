#pragma once

#include "client/campaign/map/WorldMapSubject.h"

/// What a tap on the map does, and the way into a mission.
class WorldMissions final : public WorldMapSubject {
public:
    explicit WorldMissions(KrScreenMissionWorldMap& screen) : WorldMapSubject(screen) {}

    void mapClicked();

    // The mission whose panel is open.
    void selectMission(int32_t slot, int32_t mode = -1);         ///< -1 for the mode that was chosen last
    void manuallySelectMission(int32_t slot, int32_t mode = -1); ///< and points at it
    void unSelectMission();
    void leaveClosedPortal(); ///< every tick: nobody is let in any more
    bool isMissionSelected() const { return _selectedSlot >= 0; }

    void enterMission(); ///< the user's current one
    void newMissionCreated();
    void notEnoughBattleCredits();
    void goOnWithRunningMission(); ///< one that the server has created, though its answer never came
    uint32_t getBattleCreditsCost(int32_t slot, uint32_t mode = 0) const;

    // The clan's reward comes first.
    bool mustCollectClanCoins(); ///< then it says so
    void sendPlayerToClan();

private:
    int32_t nearestPlace(Point at) const; ///< a slot in view, or -1
    bool isEnterable(int32_t slot) const;
    void openPlace(int32_t slot);
    bool areMechsReady(); ///< else it says so
    void tapMission(int32_t slot);
    void stay();
    void markProgress();
    void takeMarkBack();
    void enterNewMission();

    int32_t _selectedSlot = -1;
    struct Mark {
        uint32_t storyID = 0;
        int32_t slot = -1;
        uint32_t mode = 0;
        char progress = 0;
    };
    Mark _before; // the progress of the mission that the server may refuse
};
