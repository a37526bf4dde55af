#include "client/managers/KrExternalAssetsManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/mobiles/items/KrItem.h"
#include "client/utils/ImageUtils.h"
#include "runtime/display/Graphics.h"

namespace {
/// Shows the pattern wherever the layer is drawn, in the layer's place.
void coverWithPattern(Clip& itemGrp, const Ref<Clip>& layer, const Clip& pattern) {
    const auto holder = make<Clip>();
    const auto cover = make<Container>();
    cover->graphics().fill(ImageUtils::getClipAsBitmap(pattern)).rect(layer->bounds(&itemGrp));
    itemGrp.replaceChild(layer.get(), holder);
    holder->addChild(cover);
    holder->addChild(layer);
    cover->setMask(layer.get());
    holder->changeEffects([](Effects& effects) { effects.blend = Blend::Overlay; });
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
    for (const char* part : {"mcShutdown", "mcBarrel", "mcGlow", "mcLight", "mcHandle"})
        if (Node* node = itemGrp.find(part)) itemGrp.addChild(node);
}

void ItemPictures::colorItem(KrItem& item, uint32_t colorID) { colorItemGrp(*item.itemGrp, colorID); }

void ItemPictures::colorClip(Clip& clip, uint32_t colorID) {
    if (colorID == 0) return;
    clip.changeEffects([&](Effects& effects) {
        effects.colours = ColourChange::tint(BuiltInTables::colorsDB(colorID).value_or(0) & 0xFFFFFF);
        effects.blend = Blend::Overlay;
    });
}
