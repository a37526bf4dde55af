#pragma once

#include "client/battle/BattleSubject.h"
#include "runtime/display/Geometry.h"

class KrMechBattleData;

/// Brings what was calculated to both sides' mechs and bars, the defender's when the attack reaches it; and what a hit looks like, down to
/// the mech's destruction.
class BattleHits final : public BattleSubject {
public:
    explicit BattleHits(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void setNewDataForAttacker();
    void setNewUsesForAttacker(std::string_view equipmentType, uint32_t equipmentID);
    void setNewDataForDefender(bool keepSelectedMech = true);

    void attackEnded(bool delayNewAction);
    void attackEndedSub(bool delayNewAction);
    struct Hit {
        bool usePushDistance = true;
        bool pushRefreshesView = true;
    };
    void takeDamage(const Hit& hit);
    void destroyDefendingMech(uint32_t destruction, uint32_t delayTicks = 0);
    bool isDestructionAnnounced() const { return isFinishMoveDue() || !praise().empty(); } ///< once the defender has fallen

    int32_t lastHPBeforeRepairDrone = 0;
    std::string takeDamage_effectType; ///< of the last shot
    std::optional<Point> lastDestroyedMechScreenPosition;

private:
    void showNewData(uint32_t playerID);
    void limp(KrMechBattleData& mech);
    void repair();
    void showShield(const KrMechBattleData& defender);
    void showHit(const KrMechBattleData& defender);
    void showDestruction();
    bool hasMechsLeft() const; // the defender's side
    bool isFinishMoveDue() const;
    std::string_view praise() const; // of the blow that has felled the defender; empty for an ordinary one
    void mechDestroyedAnimationDone();
    std::string sparkColour() const;
    int32_t pushDirection() const;                     // -1 when the weapon pulls
    bool _refreshBars = false, _performAction = false; // at the end of the attack
};
