/*
 * Colours item pictures through their "mcColor" layer. Colour IDs below PATTERN_COLORS_FIRST_ID
 * tint the layer, while the others lay a repeated pattern over it, cut to the layer's shape. Both
 * blend as an overlay, so the shading below still shows.
 */
#include "client/managers/assets/KrExternalAssetsManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/mobiles/items/KrItem.h"
#include "runtime/display/PictureNode.h"

namespace {
/// The pattern again and again, as far as the box reaches.
Ref<PictureNode> tile(const Clip& pattern, const Rect& box) {
    // Rounds up so that a fraction of a pixel at the edge is covered too. For a box 100 wide and a
    // pattern 40 wide, copies start at 0, 40 and 80.
    const auto picture = make<Picture>(int(std::ceil(box.width)), int(std::ceil(box.height)));
    for (double y = 0; y < box.height; y += pattern.height())
        for (double x = 0; x < box.width; x += pattern.width()) picture->draw(pattern, {.tx = x, .ty = y});
    auto shown = make<PictureNode>(picture);
    shown->setPosition(box.x, box.y);
    return shown;
}

/// Shows the pattern wherever the layer is drawn, in the layer's place.
void coverWithPattern(Clip& itemGrp, const Ref<Clip>& layer, const Clip& pattern) {
    const auto cover = make<Clip>();
    // Measured while the layer is still a child of itemGrp, in whose coordinates the tiles are
    // placed.
    const auto tiles = tile(pattern, layer->bounds(&itemGrp));
    itemGrp.replaceChild(layer.get(), cover);
    cover->addChild(tiles);
    cover->addChild(layer);
    tiles->setMask(layer.get());
    cover->changeEffects([](Effects& effects) { effects.blend = Blend::Overlay; });
}
}

/// The painter keeps the coloured picture. What lights up or moves later lies above it.
void ItemPictures::colorItemGrp(Clip& itemGrp, uint32_t colorID) {
    const Ref<Clip> layer = itemGrp.find<Clip>("mcColor");
    if (colorID == 0 || !layer) return;
    if (colorID >= BuiltInTables::PATTERN_COLORS_FIRST_ID)
        coverWithPattern(itemGrp, layer, *externalAssetsM->getAsset("general", "ColorPattern" + std::to_string(colorID)));
    else
        colorClip(*layer, colorID);
    // Adding a child again moves it to the top, above the colour; parts the picture lacks are
    // skipped.
    for (const char* part : {"mcShutdown", "mcBarrel", "mcGlow", "mcLight", "mcHandle"})
        if (Node* node = itemGrp.find(part)) itemGrp.addChild(node);
}

void ItemPictures::colorItem(KrItem& item, uint32_t colorID) { colorItemGrp(*item.itemGrp, colorID); }

void ItemPictures::colorClip(Clip& clip, uint32_t colorID) {
    if (colorID == 0) return;
    clip.changeEffects([&](Effects& effects) {
        // Keeps the 24 bits of red, green and blue. An ID without an entry tints black.
        effects.colours = ColourChange::tint(BuiltInTables::colorsDB(colorID).value_or(0) & 0xFFFFFF);
        effects.blend = Blend::Overlay;
    });
}
