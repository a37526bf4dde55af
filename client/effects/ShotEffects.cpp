#include "client/effects/ShotEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/PlayedEffect.h"
#include "client/libraries/KrExternalAssetsManager.h"

namespace {
constexpr uint32_t LONGEST_FLIGHT = 120; // ticks

/// What all shots of a salvo share: the last one that hits ends the attack.
struct Salvo final : Object {
    Salvo(const ShotEffects::Flight& flight, size_t shots, ShotCallbacks callbacks)
        : attackerID(flight.attackerID), defenderID(flight.defenderID), sound(flight.sound), muzzle(flight.muzzleEffect),
          impact(flight.impactEffect), flipped(flight.flipped), left(shots), callbacks(std::move(callbacks)) {}
    void fire(Container& holder, Point from) {
        if (!muzzle.empty()) KrEffecstManager::gi()->createFireEffect(muzzle, from, flipped, 0, holder);
        callbacks.launched(attackerID, "xAxisFront", sound);
    }
    void hit(Container& holder, Point at) {
        if (!impact.empty()) KrEffecstManager::gi()->addAnimatedEffect(impact, holder, at);
        callbacks.hit(defenderID, "xAxisFront", false, true);
        if (--left == 0) callbacks.ended();
    }

    uint32_t attackerID, defenderID;
    std::string sound, muzzle, impact;
    bool flipped;
    size_t left;
    ShotCallbacks callbacks;
};

/// From the muzzle to the target; `rise` bends its way upwards.
class Projectile final : public KrEffect {
public:
    Projectile(const Ref<Salvo>& salvo, Container& holder, const ShotEffects::Flight& flight, Point from, uint32_t delay, double rise)
        : _salvo(salvo), _holder(&holder),
          _from(from), _to{from.x + (flight.flipped ? -flight.distance : flight.distance), from.y + flight.offset},
          _speed(std::max(1.0, flight.speed)), _acceleration(flight.acceleration), _rise(rise), _delay(delay) {
        setPosition(from);
        _clip = KrExternalAssetsManager::gi()->getAsset("general", flight.clip);
        if (flight.flipped) _clip->setScaleX(-1);
    }
    void runFrame() override {
        if (_delay > 0) return void(--_delay);
        if (!_clip->parent()) {
            addChild(_clip);
            _salvo->fire(*_holder, _from);
        }
        _way += _speed;
        _speed += _acceleration;
        const double length = std::max(1.0, std::hypot(_to.x - _from.x, _to.y - _from.y)), share = std::min(1.0, _way / length);
        const Point last = position();
        setPosition(_from.x + (_to.x - _from.x) * share, _from.y + (_to.y - _from.y) * share - _rise * 4 * share * (1 - share));
        if (_rise > 0) setRotation(std::atan2(y() - last.y, std::abs(x() - last.x)) * 57.2958 * (_clip->scaleX() < 0 ? -1 : 1));
        if (share < 1 && ++_ticks < LONGEST_FLIGHT) return;
        end();
        _salvo->hit(*_holder, position());
    }

private:
    Ref<Salvo> _salvo;
    Ref<Container> _holder;
    Ref<Clip> _clip;
    Point _from, _to;
    double _speed, _acceleration, _rise, _way = 0;
    uint32_t _delay, _ticks = 0;
};

void launch(Container& holder, const ShotEffects::Flight& flight, const std::vector<Point>& from, uint32_t firstDelay, double rise,
            ShotCallbacks callbacks) {
    const auto salvo = make<Salvo>(flight, from.size(), std::move(callbacks));
    for (size_t shot = 0; shot < from.size(); ++shot) {
        const auto projectile = make<Projectile>(salvo, holder, flight, from[shot], firstDelay + uint32_t(shot) * flight.delayStep, rise);
        holder.addChild(projectile);
        KrEffecstManager::gi()->addEffect(projectile);
    }
}

/// One after the other, beside one another.
std::vector<Point> placesOf(const ShotEffects::Barrage& barrage) {
    std::vector<Point> from;
    for (uint32_t row = 0; row < barrage.rows; ++row)
        for (uint32_t column = 0; column < barrage.columns; ++column) {
            const double place = column - barrage.columns / 2.0;
            from.push_back({barrage.from.x + place * barrage.spacing.x, barrage.from.y + place * barrage.spacing.y});
        }
    return from;
}
}

void ShotEffects::createProjectileShots(Container& holder, const Flight& flight, uint32_t firstDelay, const std::vector<Point>& from,
                                        ShotCallbacks callbacks) {
    const bool isThrown = flight.clip.starts_with("grenade") || flight.clip == "chicken";
    launch(holder, flight, from, firstDelay, isThrown ? flight.distance / 4 : 0, std::move(callbacks));
}

void ShotEffects::createMegaProjectile(Container& holder, const Flight& flight, std::string_view, const std::vector<Point>& from,
                                       ShotCallbacks callbacks) {
    launch(holder, flight, from, 0, 0, std::move(callbacks));
}

void ShotEffects::createRocketBarrage(Container& holder, const Flight& flight, const Barrage& barrage, ShotCallbacks callbacks) {
    launch(holder, flight, placesOf(barrage), 0, 0, std::move(callbacks));
}

/// High over the field.
void ShotEffects::createArtilleryBarrage(Container& holder, const Flight& flight, const Barrage& barrage, Point, bool,
                                         ShotCallbacks callbacks) {
    launch(holder, flight, placesOf(barrage), 0, 300, std::move(callbacks));
}
