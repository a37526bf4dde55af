#pragma once

#include "client/common/KrBaseClass.h"

struct PreviewLine;

/// What an action would do, at one side of the field: its costs beside the mech that does it, its effects beside the other.
class KrMechBattleTooltip final : public KrBaseClass {
public:
    void initialize(uint32_t side);
    void setTargetXPos(double x) { _targetX = x; } ///< where it rests
    double getTargetXPos() const { return _targetX; }
    void displayToolTip(uint32_t playerID, std::string_view actionType, uint32_t equipmentID);
    void hideToolTip(bool immediately = false);
    void onEnterFrameTrigger(); ///< every tick while it is visible: slides in, rests, slides out

private:
    static constexpr size_t TOTAL_ROWS = 7;

    void fill(const std::vector<PreviewLine>& lines, bool isHarm);
    void showUses(int32_t uses, int32_t usesMax);
    void clear();
    void place(double shareOutside);

    Container& mcBackground = child("mcBackground");
    Container& mcIcons = child("mcIcons");
    uint32_t _side = 1;
    double _targetX = 0;
    bool _isHiding = true;
    int32_t _showCount = 0;
    std::optional<int32_t> _hideCount; // none before it was hidden for the first time
};
