#pragma once

#include "client/common/KrBaseClass.h"

/// What an action would do, at one side of the field: damage, costs, cooling, with floor buffs counted.
class KrMechBattleTooltip final : public KrBaseClass {
public:
    void initialize(uint32_t side);
    void setTargetXPos(double x) { _targetX = x; } ///< where it rests
    double getTargetXPos() const { return _targetX; }
    void displayToolTip(uint32_t playerID, std::string_view actionType, uint32_t equipmentID);
    void hideToolTip(bool immediately = false);
    void onEnterFrameTrigger();

private:
    double _targetX = 0;
};
