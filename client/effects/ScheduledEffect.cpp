/*
 * Builds an effect around one designed clip and offers the small changes that subclasses make to
 * its named parts in step(). Each helper goes through change(), so a part that the clip lacks is
 * skipped without a word.
 */
#include "client/effects/ScheduledEffect.h"

#include "client/libraries/KrExternalAssetsManager.h"

ScheduledEffect::ScheduledEffect(std::string_view clipName, Point at, bool flipped)
    : clip(KrExternalAssetsManager::gi()->getAsset("general", clipName)) {
    setPosition(at);
    // Mirrors the whole effect, not the clip, so steps work on the clip's parts as if unflipped.
    if (flipped) setScaleX(-1);
    addChild(clip);
}

void ScheduledEffect::show(std::string_view part, bool visible) {
    change(part, [&](Node& node) { node.setVisible(visible); });
}
void ScheduledEffect::lift(std::string_view part, double pixels) {
    // The y axis points down, so lifting subtracts.
    change(part, [&](Node& node) { node.moveBy(0, -pixels); });
}
void ScheduledEffect::turn(std::string_view part, double degrees) {
    change(part, [&](Node& node) { node.setRotation(node.rotation() + degrees); });
}
void ScheduledEffect::fade(std::string_view part, double share) {
    // Stops at 0, so a schedule may go on fading a part that is already invisible.
    change(part, [&](Node& node) { node.setAlpha(std::max(0.0, node.alpha() - share)); });
}
void ScheduledEffect::shrink(std::string_view part, double scale) {
    change(part, [&](Node& node) { node.setScale(std::max(0.0, node.scaleX() - scale), std::max(0.0, node.scaleY() - scale)); });
}
void ScheduledEffect::shrinkPixels(std::string_view part, double pixels) {
    change(part, [&](Node& node) { node.setSize(std::max(0.0, node.width() - pixels), std::max(0.0, node.height() - pixels)); });
}

std::string numbered(std::string_view name, int number) { return std::string(name) + std::to_string(number); }
