#pragma once

#include "runtime/display/Clip.h"
#include "runtime/time/Tween.h"

#include <set>

/// A platform of the turntable, which may carry a mech.
class ScreenMainMenuPlatform final : public Clip {
public:
    Clip& mcAssets = child("mcAssets"); ///< all but the lock: it can be lit, and grows dark with distance
    Node& mcLocked = child("mcLocked");
    uint32_t orgIndex = 0; ///< the mech slot, from 1
    uint32_t mechID = 0;   ///< 0 without a mech
};

/// Places clips around a circle that is seen from the front, and turns it by whole steps. What is farther back is smaller, darker and
/// behind the others.
class CarouselAnimator final : public Container {
public:
    static constexpr const char* ON_MOVE_COMPLETE = "ON_MOVE_COMPLETE";
    static constexpr double LOCKED_MECH_TINT = 0.9;
    using Platform = ScreenMainMenuPlatform;

    Point radius;
    double scale = 0.45; ///< how much the farthest one shrinks
    double tint = LOCKED_MECH_TINT;

    void setItems(std::vector<Ref<Platform>> items, int inFront = 0);
    double angle() const { return _angle; } ///< of the first item, in degrees; the front is at -90
    void setAngle(double angle);

    // A turn that would lead half a circle or more away from here isn't begun.
    void moveBy(int steps, double seconds = 1); ///< 1 brings the next item to the front
    void moveToAngle(double target, double seconds = 1);

    int selectedIndex() const { return _selected; } ///< in front, or on the way there
    uint32_t selectedMechID() const { return getSelectedItem().mechID; }
    Platform& getSelectedItem() const { return getItemByIndex(_selected); }
    Platform& getItemByIndex(int index) const { return *_items.at(size_t(modIndex(index))); }
    int modIndex(int index) const;
    void setSelectedItemLightOn() { getSelectedItem().mcAssets.stopAt("lightOn"); }
    void setSelectedItemLightOff() { getSelectedItem().mcAssets.stopAt("lightOff"); }

    // Mechs that look locked whatever their slot.
    void forceLockedVisualEffectForMech(uint32_t mechID) { _forcedLocked.insert(mechID); } ///< from the next placement on
    void removeForceLockedVisualEffectForMechs();

private:
    double step() const { return 360.0 / double(_items.size()); }
    bool looksLocked(const Platform& item) const;
    void moveCompleted();

    std::vector<Ref<Platform>> _items;
    double _angle = -90, _moveToAngle = 0;
    int _selected = 0;
    std::set<uint32_t> _forcedLocked;
    Tween _turn;
};
