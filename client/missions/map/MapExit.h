#pragma once

#include "client/missions/MapSubject.h"
#include "client/upgrade/levels/KrLevelUpData.h"

/// Giving up, going on with repaired mechs, and leaving.
class MapExit final : public MapSubject {
public:
    explicit MapExit(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    // Giving up.
    void abortClickedSub();
    void abortMissionClicked(); ///< the player has thought better of it
    void offerVideoOrAbort();
    void abortingMission();
    void missionAborted(uint32_t gold, int32_t xp, const Ref<KrLevelUpData>& levelUpData);

    // Going on. While the map is saving, answers wait.
    void openReviveDialog();
    void askAtEntrance(bool isMechDestroyed); ///< what has come before the map, such as a new level, is read first
    void reviveDialogHandler();
    void reopenReviveDialog();
    void reviveClicked();
    void reviveCancelled();
    void reviveSuccessful();
    void savingEnded();                    ///< carries out an answer that had to wait
    bool playerNeedsToReviveBlock = false; ///< the map waits for it

    // Leaving.
    void notifyUserSelectedNextMission() { _continueToNextMission = true; }
    void rewardTaken(); ///< the way out of a mission's result, which may tell of a new mode first
    void exitScreen();

private:
    void exitScreenSub();

    bool _triggerReviveClickedAfterSaving = false, _triggerReviveCancelledAfterSaving = false;
    bool _continueToNextMission = false, _isReviveDialogPostponed = false;
};
