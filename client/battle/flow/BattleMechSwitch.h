#pragma once

#include "client/battle/BattleSubject.h"

/// Another mech takes the place of the one on the field: because the player wants it, or because that one is destroyed.
class BattleMechSwitch final : public BattleSubject {
public:
    explicit BattleMechSwitch(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override { _resumeBattleAfterSpawning = false; }

    void switchMechClicked(uint32_t mechID);
    void switchMechLocally(uint32_t mechID);
    void switchMechLocallySub(uint32_t mechID);
    void switchMechSuccess(uint32_t mechID);
    void spawnMech(uint32_t playerID, uint32_t mechID);
    void resumeBattleAfterSpawningHandler(); ///< every tick
    void mechDestroyedSuccess();

private:
    bool _resumeBattleAfterSpawning = false;
    int32_t _resumeBattleAfterSpawningCountdown = 0;
};
