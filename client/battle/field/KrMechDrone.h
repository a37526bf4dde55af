#pragma once

#include "client/common/KrBaseClass.h"

class KrMechBattleData;

/// The drone beside a mech: it flies out of the torso while it is active, hovers behind the mech's shoulder, and returns.
///
/// This object stands among the mechs; what it moves lies in the field's layer of drones, beneath them.
class KrMechDrone final : public KrBaseClass {
public:
    static constexpr double DRONE_X_DISTANCE_FROM_TORSO = -80, DRONE_Y_DISTANCE_FROM_TORSO = -90; ///< in the torso's coordinates

    KrMechDrone();
    void initialize(std::string_view graphic, KrMechBattleData& owner, Clip& torso, double sizeRatio, uint32_t colorID);
    void onEnterFrameTrigger();
    void removeMe();

    Ref<Clip> droneGrp;           ///< what flies over the field
    Ref<Clip> droneGrpSub;        ///< the item's clip in it, with the points that it fires from
    Ref<Container> specialParent; ///< instead of the battle's layer, before `initialize`

    void haltVerticalMotion(uint32_t ticks) { _hoverMotionCooldown += int32_t(ticks); }
    void addOnHoldFrames(uint32_t ticks) { _onHoldFrames = ticks; } ///< it stands still to fire
    void activateFinishMove(double distanceX, double distanceY);    ///< into the opponent
    void addStaticGlow(std::string_view colour);                    ///< "lightGreen", "strongGreen" or "black"
    void removeStaticGlow();

private:
    Point torsoPoint(Point own) const; // on the field
    Point dock() const;
    void follow();
    void hover();
    void returnToTorso();
    void finishFlight();
    bool isUnseen() const;

    Weak<KrMechBattleData> _owner;
    Ref<Clip> _torso;
    Point _lastStep;
    double _hoverHeight = 0;
    double _bobTarget = 0; // 0 before the first swing
    int32_t _hoverMotionCooldown = 0;
    uint32_t _onHoldFrames = 0;
    bool _isOut = false;

    struct FinishMove {
        Point origin, target;
        int32_t ticks = 0;
    };
    std::optional<FinishMove> _finishMove;
    bool _isSpent = false; // after its last flight
};
