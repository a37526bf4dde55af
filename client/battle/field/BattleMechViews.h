#pragma once

#include "client/battle/BattleSubject.h"

class Clip;
class KrMechBattleData;

/// The mechs' pictures on the field, and what they do besides their actions: teasing, recoil, being hit, and the sounds of it.
class BattleMechViews final : public BattleSubject {
public:
    static constexpr double WALKING_LEG_X_DISTANCE = 40, MECH_WALKING_FRAMES = 18, MECH_JUMPING_FRAMES = 30;

    explicit BattleMechViews(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void createMechView(uint32_t playerID, uint32_t mechID, bool spawned = false);
    void setMechXPosition(KrMechBattleData& mech);
    Clip* getCurrentPlayerDrone() const; ///< what flies

    void activateMechTeaseAnimation();
    void deactivateMechTeaseAnimation();

    // Directions are "xAxisFront", "xAxisBack" and "yAxis".
    void activateWeaponFeedbackAndSound(uint32_t playerID, std::string_view direction, std::string_view sound);
    void activateGetHit(uint32_t playerID, std::string_view direction, bool explosion, bool explosionSound);
    void activateGetHitSounds(int32_t ticks);
    void createGetHitSound();
    void ejectBulletShells(std::string_view clip, int32_t ticks, Point from, std::string_view direction);

    // Every tick.
    void mechTeaseAnimationsHandler();
    void getHitSoundsHandler();
    void bulletShellsHandler();
    void droneXScaleHandler(); ///< drones face the other mech
};
