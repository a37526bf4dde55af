/*
 * Lights up weapons and tints items. A weapon's glow consists of two pictures, one behind the item
 * and one on the weapon, which are drawn at the first shot, kept as named children, and afterwards
 * only set to full strength and faded out. Tints go through tint(), which changes the colours of a
 * slot's holder and refuses the one slot that is locked.
 */
#include "client/mech/view/MechGlows.h"

#include "client/battle/KrScreenBattle.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/display/PictureNode.h"
#include "runtime/time/Property.h"
#include "runtime/time/Tween.h"

namespace {
constexpr std::array<std::string_view, 10> ALL{"torso",       "leg1",        "leg2",       "sideWeapon1", "sideWeapon2",
                                               "sideWeapon3", "sideWeapon4", "topWeapon1", "topWeapon2",  "drone"};
constexpr double MARGIN = 30, SECONDS = 0.5;
constexpr uint32_t EPIC = 2, LEGENDARY = 3;
constexpr std::string_view INNER = "innerGlow", OUTER = "outerGlow";

// Tiers 2 and 3 have colours of their own; any other tier gets 0x0099FF.
Filter glowOf(uint32_t tier, bool isBig) {
    const Colour colour = tier == EPIC ? 0x9C3399 : tier == LEGENDARY ? 0xFF9900 : 0x0099FF;
    return isBig ? Filter::glow(colour, 1, 10, 10, 5, 3) : Filter::glow(colour, 1, 6, 6, 3, 3);
}

/// Filters cost much, so each glow is drawn once; shots only fade its picture.
Ref<PictureNode> pictureOf(const Node& node, const Rect& box, double scale, std::string_view name) {
    // Drawn at the given scale and shown at its inverse, so the size stays the same: a box 100
    // wide at scale 0.5 gives a picture of 50 pixels, shown doubled. The scale must not be zero.
    const auto picture = make<Picture>(int(std::ceil(box.width * scale)), int(std::ceil(box.height * scale)));
    picture->draw(node, {scale, 0, 0, scale, -box.x * scale, -box.y * scale});
    const auto shown = make<PictureNode>(picture);
    shown->setName(name);
    shown->setPosition(box.x, box.y);
    shown->setScale(1 / scale);
    shown->setCountsInParentBounds(false); // the legs' height doesn't change
    return shown;
}

/// On the weapon: the shape that its design has for it.
Node* innerGlow(Clip& weapon, uint32_t tier) {
    // A glow that was drawn before is found by name and reused, so the tier matters only for the
    // first drawing.
    if (Node* drawn = weapon.find(INNER)) return drawn;
    // The Ref keeps the shape alive while it changes parents. The caller has checked that "mcGlow"
    // exists.
    const Ref<Node> shape = weapon.find("mcGlow");
    const int position = weapon.positionOf(shape.get());
    const Effects before = shape->effects();
    const double alpha = shape->alpha();
    const auto alone = make<Container>();
    // Alone in a container, the shape is drawn without the rest of the weapon. Its depth, effects
    // and alpha are noted above and restored below, so the weapon looks as before.
    alone->addChild(shape);
    shape->setAlpha(1);
    shape->setEffects({.filters = {glowOf(tier, false)}});
    // The margin leaves room for the glow, which spreads beyond the shape's own bounds.
    const auto glow = pictureOf(*alone, alone->ownBounds().grownBy(MARGIN), 1, INNER);
    shape->setEffects(before);
    shape->setAlpha(alpha);
    weapon.addChildAt(shape, position);
    weapon.addChild(glow);
    return glow.get();
}

/// Behind the weapon: its outline, burning.
Node* outerGlow(Container& item, Node& weapon, uint32_t tier) {
    if (Node* drawn = item.find(OUTER)) return drawn;
    const Effects before = weapon.effects();
    weapon.setEffects({.filters = {Filter::glow(0xFFFFFF, 1, 5, 5, 4, 3), glowOf(tier, true)}});
    // A mirrored item has a negative scale, but the picture needs a positive size. Dividing the
    // margin by the scale keeps it at 30 pixels in the picture: at 0.5 it is 60 in the item's
    // units.
    const double scale = std::abs(item.scaleX());
    const auto glow = pictureOf(item, item.ownBounds().grownBy(MARGIN / scale), scale, OUTER);
    weapon.setEffects(before);
    // Index 0 puts it behind everything else in the item.
    item.addChildAt(glow, 0);
    return glow.get();
}
}

void MechGlows::activateWeaponGlow(std::string_view slotName, uint32_t tier, double delay) {
    KrDataManager& data = *KrDataManager::gi();
    if (data.getGeneralSetting("ascensionGlowEnabled", 1).toInt() == 0) return;
    if (data.myProfile()->getSetting("particles") < data.getGeneralSetting("ascensionGlowMinParticleLevel", 0).toInt()) return;
    Ref<Container> item;
    Ref<Clip> weapon;
    // The drone comes from the battle screen and not from a holder of this view, so it can't glow
    // unless that screen is open.
    if (slotName == Slots::DRONE) {
        KrScreensManager& screens = *KrScreensManager::gi();
        if (!screens.isScreenOpened(SCR_BATTLE)) return;
        item = screens.getScreen<KrScreenBattle>(SCR_BATTLE)->mechViews->getCurrentPlayerDrone();
        weapon = item ? item->find<Clip>("mcDrone") : nullptr;
    } else {
        const auto holder = view.holder(slotName == Slots::LEG ? Slots::LEG_1 : slotName);
        item = holder->item;
        weapon = holder->item ? holder->item->itemGrp : nullptr;
    }
    if (!weapon || !weapon->find("mcGlow")) return;
    // Braces evaluate from left to right, so the outline is drawn before the inner glow becomes a
    // child of the weapon. The other way round, the inner glow would be drawn into the outline.
    for (Node* glow : {outerGlow(*item, *weapon, tier), innerGlow(*weapon, tier)}) {
        // An earlier fade that still runs would darken the glow during the new delay.
        stopTweens(*glow);
        glow->setAlpha(1);
        tween(*glow, &view).delay(delay).seconds(SECONDS).to(ALPHA, 0);
    }
}

// Tints.

void MechGlows::tint(std::string_view slotName, const ColourChange& colours) {
    // Holds for adding and removing alike, so a locked slot also keeps its tint when all others
    // are cleared.
    if (slotName == _locked) return;
    const auto change = [&](std::string_view name) {
        // Slots without a holder are skipped. Only the colours are replaced; the holder's other
        // effects stay.
        if (const auto holder = view.holder(name)) holder->changeEffects([&](Effects& effects) { effects.colours = colours; });
    };
    if (slotName != Slots::LEG) return change(slotName);
    change(Slots::LEG_1);
    change(Slots::LEG_2);
}

void MechGlows::addItemStaticGlow(std::string_view slotName, std::string_view glow) {
    // A name that isn't listed gets a black tint too, but a weaker one, 0.4 instead of 0.65.
    tint(slotName, glow == "lightGreen"    ? ColourChange::tint(0xCCFFCC, 0.4)
                   : glow == "strongGreen" ? ColourChange::tint(0x00FF00, 0.35)
                   : glow == "black"       ? ColourChange::tint(0x000000, 0.65)
                                           : ColourChange::tint(0x000000, 0.4));
}
void MechGlows::addItemStaticGlowToEntireMech(std::string_view glow) {
    for (const std::string_view slot : ALL) addItemStaticGlow(slot, glow);
}
void MechGlows::removeItemStaticGlow(std::string_view slotName) { tint(slotName, {}); }
void MechGlows::removeAllItemsStaticGlow() {
    for (const std::string_view slot : ALL) removeItemStaticGlow(slot);
}
// There is one lock; locking another slot releases the first without touching its tint.
void MechGlows::addItemStaticGlowLock(std::string_view slotName) { _locked = slotName; }
void MechGlows::removeItemStaticGlowLock() {
    // The lock is cleared before the tint is removed, as tint() would otherwise refuse this very
    // slot. Without a lock nothing happens.
    if (const std::string slot = std::exchange(_locked, ""); !slot.empty()) removeItemStaticGlow(slot);
}
