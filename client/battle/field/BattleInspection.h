#pragma once

#include "client/battle/BattleSubject.h"

/// What a finger that rests on the field shows: an item of the opponent's mech with its reach, or a floor buff.
class BattleInspection final : public BattleSubject {
public:
    static constexpr int32_t MOBILE_MOUSE_DOWN_FRAMES_FOR_BATTLE_TOOLTIP = 5;

    explicit BattleInspection(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void opponentMechTooltipHandler(); ///< every tick
    bool ignoreLegTooltip = false;     ///< of turrets, tanks and jeeps

private:
    std::string _tooltipType, _lastTooltipType; // "sideWeapon", "topWeapon", "leg", "drone"
    uint32_t _tooltipEquipmentID = 0;
    int32_t _lastFloorBuffStep = -1;
};
