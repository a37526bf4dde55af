#pragma once

#include "client/effects/KrEffect.h"
#include "client/effects/ShotCallbacks.h"

/// What the shots of one attack share: who fires at whom, and who wants to know. An error in one callback keeps no other from being called.
class Volley final : public Object {
public:
    struct Look {
        uint32_t attackerID = 0, defenderID = 0;
        std::string sound, muzzleEffect;
        bool flipped = false;
    };
    Volley(Look look, size_t shots, ShotCallbacks callbacks) : look(std::move(look)), _left(shots), _callbacks(std::move(callbacks)) {}

    void launched(std::string_view direction) const;
    void hit(std::string_view direction, bool explosions, bool explosionSound) const;
    void arrived(); ///< each shot's last word; the last shot ends the attack
    bool isLast() const { return _left == 1; }
    double direction() const { return look.flipped ? -1 : 1; }

    const Look look;

private:
    size_t _left;
    ShotCallbacks _callbacks;
};

/// Something that waits, leaves a weapon, and flies until it hits. Its clip moves in the coordinates of the point that it starts from.
class FlyingShot : public KrEffect {
public:
    void runFrame() final;

protected:
    FlyingShot(const Ref<Volley>& volley, Container& holder, const Ref<Clip>& clip, Point from, uint32_t delayTicks);
    virtual void launch() = 0; ///< on its first tick in the air
    virtual void fly(int tick) = 0;

    void leaveWeapon(std::string_view direction, bool flipped, double rotation); ///< recoil, sound and fire at the muzzle
    void burn(int tick);                                                         ///< the exhaust gets longer
    bool reaches(double distance, double speed) const;                           ///< in this tick, either way
    Point place() const { return {x() + clip->x(), y() + clip->y()}; }           ///< in the holder
    void arrive();

    const Ref<Volley> volley;
    const Ref<Container> holder;
    const Ref<Clip> clip;

private:
    uint32_t _startFrames;
    int _tick = 0;
    Point _exhaust; // its scales as designed
};

constexpr double INEXACTNESS = 1e-6; ///< of distances that are sums of small steps
