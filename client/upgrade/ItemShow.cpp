/*
 * Builds the picture of an item for display, recoloured, outlined and fitted to a given box, and
 * wraps text in the colour of a rarity.
 */
#include "client/upgrade/ItemShow.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/utils/ColourText.h"

Ref<Container> showItem(const KrItemData& item, const ItemShow& show) {
    const auto holder = make<Container>();
    const auto picture = ItemPictures::getItemClip(item);
    KrDataManager::gi()->itemPictures->colorItemGrp(*picture, show.colorID);
    picture->changeEffects([&](Effects& effects) { effects.filters = {show.outline}; });
    const auto view = make<KrItem>();
    view->initialize(item.itemID, show.width, show.height, picture, {.padding = show.padding, .centre = true});
    holder->addChild(view);
    return holder;
}

std::string inRarityColour(int32_t rarity, std::string_view text) {
    constexpr std::string_view LIGHTER_EPIC = "D777D2";
    // Epic has a lighter shade of its own here, to stay readable on dark grounds; other rarities
    // keep the colour of their tier.
    return coloured(rarity == ItemRarityResolver::RARITY_EPIC ? LIGHTER_EPIC : ItemRarityResolver::getItemTierColor(rarity), text);
}
