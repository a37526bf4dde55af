/*
 * Sets up a floor buff's pad and switches it between its lit and unlit looks. initialize copies
 * the buff's data, chooses icon and light by its kind, and moves both parts out of the pad into a
 * layer in front. From then on the pad and these parts have different parents, so removeMe has to
 * take out each of them. buffAcive remembers the current look and keeps repeated calls from
 * restarting the animation.
 */
#include "client/battle/field/KrFloorBuff.h"

#include "client/libraries/KrExternalAssetsManager.h"

namespace {
const std::map<std::string_view, std::string_view> ICONS{{"damage1", "icon_damageType_physical"},
                                                         {"damage2", "icon_damageType_explosive"},
                                                         {"damage3", "icon_damageType_electric"},
                                                         {"damageHeat", "icon_heat"},
                                                         {"damageEnergy", "icon_energy"},
                                                         {"ignoreResistance", "icon_resist_ignore"},
                                                         {"energyRegeneration", "icon_energyRegeneration"},
                                                         {"heatCooling", "icon_heatCooling"},
                                                         {"resistanceIncrease", "icon_resist_all"},
                                                         {"resistanceDecrease", "icon_resist_ignore"},
                                                         {"regenHP", "icon_HP"}};
}

KrFloorBuff::KrFloorBuff() {
    generateSingletonClassesPointers();
    setTakesInput(false);
    setChildrenTakeInput(false);
    deactivateMouseOverEffect();
}

void KrFloorBuff::initialize(const FloorBuff& buff, Container& frontLayer) {
    step = buff.step;
    type = buff.type;
    subType = buff.subType;
    // Only damage is told apart by subtype: type "damage" with subtype 2 becomes "damage2". The
    // same key names the light's frame, so two kinds that share an icon can still differ in light.
    // A kind without an entry gets no icon.
    const std::string kind = type == "damage" ? type + std::to_string(subType) : type;
    if (const auto icon = ICONS.find(kind); icon != ICONS.end()) {
        const Node& sizer = mcIconHolder.child("mcSizer_icon");
        const auto picture = externalAssetsM->getAsset("general", icon->second, sizer.width(), sizer.height(), true);
        picture->setPosition(sizer.position());
        mcIconHolder.addChild(picture);
        Clip& light = mcLightAnim.child("mcLight");
        light.stopAt(std::string_view(kind));
    }
    for (Clip* part : {&mcLightAnim, &mcIconHolder}) {
        // The parts leave the pad's coordinates for the layer's, so the pad's x is added to keep
        // them above it. The pad must therefore have its x before initialize is called.
        part->moveBy(x(), 0);
        frontLayer.addChild(part);
    }
}

void KrFloorBuff::activateBuff() {
    // The exchange sets the flag and returns the old one, so the light starts only on a real
    // change, even if this is called every tick.
    if (std::exchange(buffAcive, true)) return;
    mcPad.stopAt("active");
    mcLightAnim.playFrom("active");
}

void KrFloorBuff::deactivateBuff() {
    if (!std::exchange(buffAcive, false)) return;
    mcPad.stopAt("inactive");
    mcLightAnim.playFrom("inactive");
}

void KrFloorBuff::removeMe() {
    for (Clip* part : {&mcLightAnim, &mcIconHolder}) part->removeFromParent();
    removeFromParent();
}
