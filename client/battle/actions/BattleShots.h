#pragma once

#include "client/battle/BattleSubject.h"

class KrItemData;
class KrMechView;
struct WeaponAnimation;

/// Firing: the request, and the success that shows it. What a shot does is in rules/ShotRules.h, how it looks in ShotPictures.h, and what
/// happens when it hits in BattleHits.h.
class BattleShots final : public BattleSubject {
public:
    explicit BattleShots(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    // "sideWeapon" and "topWeapon" with their numbers; "leg" and "drone" with 0.
    void fireWeapon(std::string_view equipmentType, uint32_t equipmentID);
    void fireLocally(std::string_view equipmentType, uint32_t equipmentID);
    void fireLocallySub(std::string_view equipmentType, uint32_t equipmentID);
    void fireSuccess(std::string_view equipmentType, uint32_t equipmentID);

    /// The last one; other attacks put their own name here just before they hit.
    std::string lastWeaponEquipmentType;
    uint32_t lastWeaponEquipmentID = 0;
    int32_t lastWeaponDamageType = 0;
    bool lastMeleeJumpAttack = false;

    // Some weapons throw their mech back: it fires in the air.
    void activateFireJump(KrMechView& attacker, std::string_view equipmentType, uint32_t equipmentID, const KrItemData& weapon);
    bool isFireJumpInProgress() const { return _fireJumpActive || _fireJumpLandingActive; }
    bool triggerSocketAllowedOnFireJumpEnded = false;

private:
    const WeaponAnimation& animationOf(const KrItemData& item);
    void fireJumpStartFiring(const std::string& equipmentType, uint32_t equipmentID);
    void fireJumpMechLanded();

    bool _fireJumpActive = false;        // it has yet to fire
    bool _fireJumpLandingActive = false; // it has yet to land
};
