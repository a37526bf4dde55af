/*
 * Takes a shot from the weapon to its target and reports to the volley it shares with others.
 * After its delay a shot gets launch once and fly from that same tick on, in which subclasses use
 * the helpers here. It joins the holder only in leaveWeapon, and arrive relies on that parent to
 * see whether the shot is still in the field.
 */
#include "client/effects/FlyingShot.h"

#include "client/effects/KrEffecstManager.h"
#include "runtime/base/Turn.h"

namespace {
constexpr int EXHAUST_APPEARS = 4, EXHAUST_IS_LONG = 10; // ticks in the air
}

void Volley::launched(std::string_view direction) const {
    guarded([&] { _callbacks.launched(look.attackerID, direction, look.sound); });
}

void Volley::hit(std::string_view direction, bool explosions, bool explosionSound) const {
    guarded([&] { _callbacks.hit(look.defenderID, direction, explosions, explosionSound); });
}

void Volley::arrived() {
    if (--_left == 0) _callbacks.ended();
}

FlyingShot::FlyingShot(const Ref<Volley>& volley, Container& holder, const Ref<Clip>& clip, Point from, uint32_t delayTicks)
    : volley(volley), holder(&holder), clip(clip), _startFrames(delayTicks) {
    setPosition(from);
}

void FlyingShot::runFrame() {
    if (_startFrames > 0) return void(--_startFrames);
    if (_tick == 0) launch();
    fly(_tick++);
}

void FlyingShot::leaveWeapon(std::string_view direction, bool flipped, double rotation) {
    volley->launched(direction);
    holder->addChild(this);
    addChild(clip);
    if (!volley->look.muzzleEffect.empty())
        KrEffecstManager::gi()->createFireEffect(volley->look.muzzleEffect, position(), flipped, rotation, *holder);
}

void FlyingShot::burn(int tick) {
    Node* exhaust = clip->find("mcFire");
    if (!exhaust) return;
    if (tick == 0) exhaust->setVisible(false);
    if (tick == EXHAUST_APPEARS) {
        exhaust->setVisible(true);
        _exhaust = {exhaust->scaleX(), exhaust->scaleY()};
    }
    // Six steps, in ticks 4 to 9, bring the exhaust to 7 times its designed length and 2.2 times
    // its height. The designed scales are stored in tick 4, so that tick mustn't be skipped.
    if (tick >= EXHAUST_APPEARS && tick < EXHAUST_IS_LONG)
        exhaust->setScale(exhaust->scaleX() + _exhaust.x, exhaust->scaleY() + 0.2 * _exhaust.y);
}

bool FlyingShot::reaches(double distance, double speed) const {
    // The direction turns the comparison round for shots to the left: at x = -190 with speed -15
    // and distance -200, (-5) * -1 = 5, so it is reached.
    return (clip->x() + speed - distance) * volley->direction() >= -INEXACTNESS;
}

void FlyingShot::arrive() {
    end();
    if (parent()) volley->arrived(); // what it has hit may have cleared the field
}
