#pragma once

#include "client/missions/MapSubject.h"
#include "client/upgrade/KrLevelUpData.h"

/// Giving up, going on with repaired mechs, and leaving.
class MapExit final : public MapSubject {
public:
    explicit MapExit(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void abortClickedSub();
    void abortMissionClicked();
    void abortingMission();
    void missionAborted(uint32_t gold, int32_t xp, const Ref<KrLevelUpData>& levelUpData);
    void openReviveDialog();
    bool playerNeedsToReviveBlock = false;                                ///< the map waits for it
    void savingEnded() { unbuilt("KrScreenMissionBaseMap.savingEnded"); } ///< carries out an answer that had to wait
    void reviveClicked();
    void reviveCancelled();
    void reviveSuccessful();
    void notifyUserSelectedNextMission();
    void exitScreen();
};
