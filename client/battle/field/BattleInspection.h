#pragma once

#include "client/battle/BattleSubject.h"

/// What a finger that rests on the field shows: an item of the opponent's mech with its reach, or a floor buff.
class BattleInspection final : public BattleSubject {
public:
    explicit BattleInspection(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void opponentMechTooltipHandler(); ///< every tick
    bool ignoreLegTooltip = false;     ///< of turrets, tanks and jeeps

    /// Steps in the reach of an item of the opponent, towards the player; none where the field ends before.
    struct Reach {
        int32_t firstStep = 0, steps = 0;
    };
    static Reach getOpponentReach(int32_t opponentStep, int32_t playerStep, int32_t rangeBase, int32_t rangeAddon, int32_t stepsTotal);

private:
    struct Item {
        std::string type; // "sideWeapon", "topWeapon", "leg", "drone"; "" for none
        uint32_t equipmentID = 0;
        uint32_t mechID = 0; // the next mech has others in the same places
        bool operator==(const Item&) const = default;
    };
    bool mayInspect(Point finger) const;
    Item nearestItem(Point onField) const;
    void show(const Item& item);
    void showReach(const Item& item) const;
    void hide();
    void inspectFloorBuffs(Point onField, bool mayInspect);
    void clearGlows() const;

    Item _shown;
    int32_t _lastFloorBuffStep = -1;
};
