/*
 * Flies items onto the mech and pictures of them off it, by one fixed step per tick. Bringing an
 * item sets its holder away from its resting place and keeps the remaining way in _arriving, which
 * the equip handler shortens to zero. Sending one off draws its holder into a picture, listed in
 * _leaving, which the unequip handler moves until it is far enough out. A request made while the
 * view is loading waits in _waiting until it is replayed after the build.
 */
#include "client/mech/view/MechEquipping.h"

#include "client/items/KrItem.h"
#include "client/mech/view/MechBreathing.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"
#include "runtime/display/PictureNode.h"

using namespace parts;

namespace {
constexpr double DISTANCE = 300, SPEED = 20;
constexpr uint32_t BEHIND = LEG_2 | BACK_SIDES; // of the torso: these come from the right, and leave to there

// Slot number 0 means that the type has no number: "torso" with 0 stays "torso", "sideWeapon" with
// 3 becomes "sideWeapon3".
std::string holderOf(std::string_view type, uint32_t slotNumber) {
    return std::string(type) + (slotNumber ? std::to_string(slotNumber) : "");
}

// Stops at exactly 0 instead of overshooting, from either side: 300 takes 15 ticks, and -10 goes
// straight to 0. The equip handler's test for an exact Point{} relies on this.
double closer(double way) { return way > 0 ? std::max(0.0, way - SPEED) : std::min(0.0, way + SPEED); }
}

MechEquipping::MechEquipping(KrMechView& owner) : MechAnimation(owner) {}
MechEquipping::~MechEquipping() = default;

bool MechEquipping::isWorn(std::string_view type, uint32_t slotNumber) const {
    const auto& mech = view.mechStructure();
    const bool flies = type == Slots::TORSO || type == Slots::LEG || type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON;
    return flies && mech && mech->torso && mech->getSlot(holderOf(type, slotNumber));
}

// Onto the mech.

void MechEquipping::activateEquipmentAnimation(std::string_view type, uint32_t slotNumber, bool withAllItems, uint32_t delaySteps) {
    // One request is kept at a time; a later one replaces it.
    if (view.isLoading()) return void(_waiting = Request{std::string(type), slotNumber, withAllItems, delaySteps});
    if (!isWorn(type, slotNumber)) return;
    // A delay is extra way at the same speed, not waiting time: 3 steps make 360 instead of 300,
    // so 18 ticks instead of 15.
    const double distance = DISTANCE + SPEED * delaySteps;
    if (type == Slots::TORSO) {
        bring(Slots::TORSO, {0, -DISTANCE});
        if (!withAllItems) return;
        activateEquipmentAnimation(Slots::LEG);
        // Each call checks its own slot, so empty ones are skipped. The delays stagger the
        // arrivals: side weapons start at 360, 420, 480 and 540, top weapons at 600 and 660, and
        // the last lands after 33 ticks.
        for (uint32_t slot = 1; slot <= 4; ++slot) activateEquipmentAnimation(Slots::SIDE_WEAPON, slot, false, 3 * slot);
        for (uint32_t slot = 1; slot <= 2; ++slot) activateEquipmentAnimation(Slots::TOP_WEAPON, slot, false, 12 + 3 * slot);
    } else if (type == Slots::LEG) {
        bring(Slots::LEG_1, {-distance, 0});
        // Starts 60 farther out than the other leg and so lands three ticks after it.
        bring(Slots::LEG_2, {distance + 3 * SPEED, 0});
    } else if (type == Slots::SIDE_WEAPON) {
        bring(holderOf(type, slotNumber), {side(slotNumber) & BEHIND ? distance : -distance, 0});
    } else {
        bring(holderOf(type, slotNumber), {0, -distance});
    }
}

void MechEquipping::reactivateEquipmentAnimation() {
    // The request is taken out before it is replayed, so it runs once. If the view is loading
    // again, the call stores it anew, and clearing it afterwards would lose it.
    if (const auto request = std::exchange(_waiting, {}))
        activateEquipmentAnimation(request->type, request->slotNumber, request->withAllItems, request->delaySteps);
}

void MechEquipping::place(std::string_view holderName, Point away) const {
    // Counts from the resting place and not from the current position, so repeated calls don't add
    // up.
    each(of(holderName), [=, this](Holder& part) { part.setPosition(restOf(part).x + away.x, restOf(part).y + away.y); });
}

void MechEquipping::bring(std::string_view holderName, Point from) {
    view.breathing->breathingResetItem(holderName);
    place(holderName, from);
    // A holder that is already on its way starts over from the new point.
    _arriving.insert_or_assign(std::string(holderName), from);
}

void MechEquipping::equipAnimationHandler() {
    if (_arriving.empty()) return;
    for (auto& [name, way] : _arriving) {
        way = {closer(way.x), closer(way.y)};
        place(name, way);
        if (way == Point{}) KrSoundManager::gi()->createSound("getHit" + std::to_string(2 + chance(2)), 0.3);
    }
    // Erased after the loop, since removing an entry inside it would invalidate the iterator.
    // Breathing resumes when the last item has landed, not after each.
    std::erase_if(_arriving, [](const auto& arriving) { return arriving.second == Point{}; });
    if (_arriving.empty()) view.breathing->resumeBreathing();
}

// Off the mech: a picture flies, since the item itself is gone with the next build.

void MechEquipping::activateUnequipAnimation(std::string_view type, uint32_t slotNumber, bool withAllItems) {
    // Looks at the mech's current structure, so the item must still be in it when this is called.
    if (!isWorn(type, slotNumber)) return;
    const bool takesAll = type == Slots::TORSO && withAllItems;
    // The legs' holders are "leg1" and "leg2", not "leg", so the loop below finds them by their
    // part bits.
    if (type != Slots::LEG) sendOff(holderOf(type, slotNumber));
    for (const auto& holder : view.getItemsHolder()) {
        const bool isLeg = of(holder->name()) & LEGS;
        // The torso has been sent off above and is left out here. Holders without an item are
        // sorted out by sendOff().
        if ((isLeg && type == Slots::LEG) || (takesAll && !holder->hasName(Slots::TORSO))) sendOff(holder->name());
    }
}

void MechEquipping::sendOff(std::string_view holderName) {
    const auto holder = view.holder(holderName);
    auto* leaving = view.itemsHolder->find<Container>("unequip_" + std::string(holderName));
    if (!leaving || !holder->item) return;
    const Rect box = holder->ownBounds();
    const auto picture = make<Picture>(int(std::ceil(box.width)), int(std::ceil(box.height)));
    // Shifts the drawing so that the corner of its bounds falls on the picture's origin; the
    // container's position adds the shift back. With box.x at -20 and the holder at 100, the
    // container stands at 80 and the item appears where it was.
    picture->draw(*holder, {1, 0, 0, 1, -box.x, -box.y});
    const auto shown = make<PictureNode>(picture);
    leaving->removeChildren();
    leaving->addChild(shown);
    leaving->setPosition(holder->x() + box.x, holder->y() + box.y);
    // Replaces the entry of an earlier picture, which has just lost its parent. The handler
    // dereferences the parent of every listed picture, so the two must change together.
    _leaving.insert_or_assign(std::string(holderName), shown);
}

void MechEquipping::unequipAnimationHandler() {
    std::erase_if(_leaving, [](const auto& leaving) {
        const auto& [name, picture] = leaving;
        Container& holder = *picture->parent();
        const double direction = of(name) & (BEHIND | TOP_2) ? 1 : -1;
        holder.moveBy(direction * SPEED, 0);
        // Multiplying by the direction lets one test serve both sides: those going right end
        // beyond 300, those going left below -300.
        if (holder.x() * direction <= DISTANCE) return false;
        picture->removeFromParent();
        return true;
    });
}
