#pragma once

#include "client/battle/BattleSubject.h"

class KrFloorBuff;

/// The steps that help or harm whoever stands on them.
class BattleFloorBuffs final : public BattleSubject {
public:
    explicit BattleFloorBuffs(KrScreenBattle& screen);
    ~BattleFloorBuffs() override;

    void createFloorBuffs();
    void refreshFloorBuffEffects(); ///< whenever a mech has changed its step
    void removeFloorBuffs();
    KrFloorBuff* at(int32_t step) const; ///< nothing where there is none

private:
    std::map<int32_t, Ref<KrFloorBuff>> _floorBuffs; // by step
};
