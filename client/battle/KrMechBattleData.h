#pragma once

#include "client/battle/rules/MechFigures.h"
#include "runtime/base/Answer.h"

#include <memory>

class KrMechDrone;
class KrMechView;
class MechMotions;

/// A mech in the running battle: its figures, and its picture once it has entered the field. Without a picture it can fight all the same.
class KrMechBattleData final : public Object, public MechFigures {
public:
    static constexpr uint32_t DESTRUCTION_REGULAR = 1, DESTRUCTION_FLYING_WEAPONS = 2, DESTRUCTION_TORSO_ONLY = 3;

    KrMechBattleData();
    ~KrMechBattleData() override;
    void initialize();
    void onEnterFrameTrigger(); ///< its motions, then its picture and its drone
    void removeMe();            ///< takes picture and drone off the field

    Ref<KrMechView> mechView;
    Ref<KrMechDrone> drone;
    bool useHeatBombExplosionOnDeath = false;

    // Statistics, summed up from the items and the player's skills. The current values are filled up.
    void setHPMax();
    void setEnergyMaxAndRegeneration();
    void setHeatMaxAndCooling();
    void setBulletsMax();
    void setRocketsMax();
    void setMovementParameters();
    void setUses();
    void setAllResistances();
    void setSpecificResistanc(int32_t damageType);
    void resetDrone();
    void applyDifficultyMutliplier(double multiplier, bool damageOnly = false);

    // Motions of the picture, in pixels of the field. Each ends a push that is under way.
    void createDrone(KrMechStructure::ItemType itemType);
    void addDroneStaticGlow(std::string_view colour);
    void removeDroneStaticGlow();
    void autoDeactivateDroneInXFrames(uint32_t ticks);
    void activateShield();
    void deactivateShield();
    /// "regular" or "finish"; pulls the target to the "left" or "right".
    void launchHarpoon(std::string_view kind, double reach, double pullDistance, std::string_view direction,
                       const Ref<KrMechBattleData>& target, Answer<> reached, Answer<> ended);
    void pushMe(double distance, bool fromBehind, Answer<> ended); ///< backwards, or forwards when it comes from behind
    void endCurrentPush();
    bool mechBeingPushed() const;
    void destroyMech(uint32_t destruction, uint32_t delayTicks, Answer<> ended);
    void charge(double targetX, Answer<> arrived);
    void crash(double targetX, Answer<> arrived);

private:
    std::unique_ptr<MechMotions> _motions;
};
