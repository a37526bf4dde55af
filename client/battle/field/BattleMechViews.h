#pragma once

#include "client/battle/BattleSubject.h"

class Clip;
class KrMechBattleData;
class KrMechView;

/// The mechs' pictures on the field, and what they do besides their actions: teasing, recoil, being hit, and the sounds of it.
class BattleMechViews final : public BattleSubject {
public:
    static constexpr double WALKING_LEG_X_DISTANCE = 50; ///< a quarter of a step: a foot on the ground stays where it is
    static constexpr double MECH_WALKING_FRAMES = 18, MECH_JUMPING_FRAMES = 30;

    explicit BattleMechViews(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void createMechView(uint32_t playerID, uint32_t mechID, bool spawned = false);
    void setMechXPosition(KrMechBattleData& mech);
    Point torsoPosition(const KrMechView& view) const;                                  ///< on the field
    void showNumber(uint32_t playerID, std::string_view text, std::string_view colour); ///< rises from the mech
    Clip* getCurrentPlayerDrone() const;                                                ///< what flies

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

private:
    void mechViewBuilt(uint32_t playerID, uint32_t mechID, bool spawned);

    bool _isTeasing = false;
    int32_t _teaseCounter = 0;
    int32_t _getHitSoundsTicks = 0, _nextGetHitSound = 0;
    struct {
        std::string clip;
        std::string direction;
        Point from;
        int32_t ticks = 0;
    } _bulletShells;
};
