/*
 * Puts the given clip, itself tinted and moved rather than copied, into a new holder that carries
 * the glow.
 */
#include "client/items/KrItemShadowImage.h"

Ref<Clip> KrItemShadowImage::createItemShadowImage(const Ref<Clip>& item, std::optional<Colour> tint, Colour glowColour, bool centre) {
    if (tint) item->changeEffects([&](Effects& effects) { effects.colours = ColourChange::tint(*tint); });
    // A clip 40 wide moves to x -20.
    if (centre) item->setPosition(-item->width() / 2, -item->height() / 2);
    const auto holder = make<Clip>();
    holder->addChild(item);
    holder->setEffects({.filters = {Filter::glow(glowColour, 1, 2, 2, 10, 3)}});
    return holder;
}
