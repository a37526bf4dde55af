/*
 * Makes the pictures of items and mechs for lists, dragging and icons. getItemClip finds the
 * picture, the create methods wrap it in a KrItem of the wanted size, and colorItemGrp paints its
 * colour layer with a tint or a pattern. Mech icons differ: they are fitted in a callback once the
 * mech is built. Colour 0 stands for unpainted throughout.
 */
#include "client/items/ItemPictures.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/Colors.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/services/Analytics.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"

namespace {
using Rarity = ItemRarityResolver;

constexpr double PICTURE_MARGIN = 5; // its outline stays inside of the frame

void addThickOutline(Clip& picture) {
    // The list of filters is replaced, so any that the picture had before are gone.
    picture.changeEffects([](Effects& effects) { effects.filters = {Filter::glow(0, 1, 4, 4, 7)}; });
}

/// Pictures of these types are small and dark; dragged over a screen they need an outline.
bool isLightType(const KrItemData& item) {
    constexpr std::array<std::string_view, 7> types{"enhancer", "module", "kit", "shield", "teleport", "charge", "harpoon"};
    return std::ranges::find(types, item.type) != types.end();
}

// Patterns as colours.

/// The pattern again and again, as far as the box reaches.
Ref<PictureNode> tile(const Clip& pattern, const Rect& box) {
    // Rounded up so that a fraction of a pixel at the edge is covered too: a box 40.3 wide gets a
    // picture of 41.
    const auto picture = make<Picture>(int(std::ceil(box.width)), int(std::ceil(box.height)));
    // A pattern 16 wide in a box of 40 is drawn at 0, 16 and 32, and the picture's edge cuts off
    // the rest. Width and height are the steps of the loops, so both must be above 0.
    for (double y = 0; y < box.height; y += pattern.height())
        for (double x = 0; x < box.width; x += pattern.width()) picture->draw(pattern, {.tx = x, .ty = y});
    auto shown = make<PictureNode>(picture);
    shown->setPosition(box.x, box.y);
    return shown;
}

/// Shows the pattern wherever the layer is drawn, in the layer's place.
void coverWithPattern(Clip& itemGrp, const Ref<Clip>& layer, const Clip& pattern) {
    const auto cover = make<Clip>();
    // Measured while the layer is still a child of the item, because the box has to be in the
    // item's coordinates. The next line takes it out.
    const auto tiles = tile(pattern, layer->bounds(&itemGrp));
    itemGrp.replaceChild(layer.get(), cover);
    cover->addChild(tiles);
    cover->addChild(layer);
    // The layer is no longer seen for itself but gives the tiles their shape. It sits in the cover
    // beside them, so that both share one set of coordinates.
    tiles->setMask(layer.get());
    cover->changeEffects([](Effects& effects) { effects.blend = Blend::Overlay; });
}
}

Ref<Clip> ItemPictures::getItemClip(const KrItemData& item) {
    const std::string grp = item.grp(), front = grp + "_front"; // some bosses' legs are two pictures
    const std::string picture = grp.empty() ? "missingItemPicture" : hasClip(front) ? front : grp;
    auto clip = KrExternalAssetsManager::gi()->getAssetAtOnce(itemTypeSourceDB(item.type), picture, 0, 0, true);
    // The part that shows an item as shut down is hidden at first, as these pictures show items at
    // rest.
    if (Node* shutdown = clip->find("mcShutdown")) shutdown->setVisible(false);
    return clip;
}

double ItemPictures::sizeInList(std::string_view listType) {
    if (listType == "packageItem") return SHOP_REGULAR_TILE_LIST_ITEM_SIZE_MOBILE;
    if (listType == "reward") return REWARD_TILE_LIST_ITEM_SIZE;
    if (listType == "mechGenerator") return MECH_GENERATOR_TILE_LIST_ITEM_SIZE;
    // An unknown list type is a mistake in the calling code, so it throws instead of choosing some
    // size.
    throw std::out_of_range("there is no list type \"" + std::string(listType) + '"');
}

Ref<KrItem> ItemPictures::createItem_basedOnItemID(int32_t itemID, std::string_view listType) {
    // Found first, so that an unknown list type throws before any picture is made.
    const double size = sizeInList(listType);
    const auto clip = getItemClip(*dataM->itemsDB[itemID]);
    addThickOutline(*clip);
    auto view = make<KrItem>();
    view->initialize(itemID, size, size, clip, {.padding = PICTURE_MARGIN});
    return view;
}

Ref<KrItem> ItemPictures::createItem_basedOnPlayerItemID(uint32_t playerID, uint32_t playerItemID) {
    const auto playerItem = dataM->getPlayerItemData(playerID, playerItemID);
    const auto item = dataM->itemsDB[playerItem->itemID];
    if (!item) dataM->analytics->traceError("itemID " + std::to_string(playerItem->itemID) + " doesn't exist");
    const auto clip = getItemClip(*item);
    auto view = make<KrItem>();
    view->initialize(playerItemID, DRAG_TILE_LIST_ITEM_SIZE, DRAG_TILE_LIST_ITEM_SIZE, clip, {.centre = true});
    if (isLightType(*item)) addThickOutline(*clip);
    // The colour that the player chose comes first; with none, that of the item's power is used.
    // If that is 0 as well, colorItem changes nothing.
    colorItem(*view, playerItem->colorID ? playerItem->colorID : dataM->getItemPowerColorID(playerID, playerItemID));
    return view;
}

Ref<KrItem> ItemPictures::createMechIcon(uint32_t playerID, uint32_t mechID, const Ref<KrMechStructure>& structure,
                                         const MechIconLook& look) {
    const auto sizer = externalAssetsM->getAsset("general", "icon_mechBackground");
    sizer->setScale(2);
    // Invisible but still there: the mech is fitted to its size, so it can't simply be left out.
    if (look.hideSizer) sizer->setAlpha(0);
    const auto mech = make<KrMechView>();
    // A playerID of 0 means a mech that nobody owns. Its structure then names catalogue items
    // instead of owned ones.
    mech->initialize(playerID, "hanger", playerID ? KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID : KrMechStructure::ITEM_TYPE_ITEM_ID);
    mech->setManualColors(look.manualColors);
    mech->centerMech = true;
    const auto holder = make<Clip>();
    holder->addChild(sizer);
    holder->addChild(mech);
    // With a player, the mech is looked up by mechID and the given structure is ignored. Without
    // one, the structure must be given, as it is dereferenced below.
    const auto& shown = playerID ? dataM->playersData[playerID]->mechStructures[mechID] : structure;
    // The mech's size is known only when it is built, so fitting waits for the callback. It
    // captures by value: its references keep the clips alive until then, and it has its own copy
    // of the look.
    mech->buildMech(*shown, [=, this] {
        resizeMechViewBySizer(*mech, *sizer);
        // After the fitting, since the holder's size includes the mech's.
        if (look.centre) holder->moveBy(-holder->width() / 2, -holder->height() / 2);
    });

    auto view = make<KrItem>();
    view->initialize(0, look.size, look.size, holder,
                     {.innerPadding = look.innerPadding,
                      .background = look.noBackground ? nullptr : externalAssetsM->getAsset("general", "icon_mechBackground")});
    // A scale of -1 flips the view around its left edge. One that is 100 wide then reaches from
    // -100 to 0, and moving it by its width brings it back to 0 to 100.
    if (look.mirror) {
        view->setScaleX(-1);
        view->moveBy(view->width(), 0);
    }
    return view;
}

/// Fits a mech that stands around its own middle.
void ItemPictures::resizeMechViewBySizer(KrMechView& mechView, const Clip& sizer) {
    // The smaller ratio makes both sides fit. A mech of 200 by 100 in a sizer of 100 by 80 has
    // ratios of 0.5 and 0.8 and is scaled by 0.5, which leaves it 100 by 50. The ratio multiplies
    // the present scale, so a second call doesn't shrink it again.
    const double ratio = std::min(sizer.width() / mechView.width(), sizer.height() / mechView.height());
    mechView.setScale(mechView.scaleX() * ratio, mechView.scaleY() * ratio);
    mechView.setPosition(sizer.width() / 2, sizer.height() / 2);
}

Ref<Clip> ItemPictures::getLanguageIcon(uint32_t languageID) {
    // 0 asks for the flag of the language in use.
    return getLocalGraphicIcon(KrLanguageManager::getFlagIconNameByLanguageID(languageID ? languageID : dataM->languageID));
}

Ref<Clip> ItemPictures::getLocalGraphicIcon(std::string_view grp) { return makeClip(grp); }

void ItemPictures::showItemTransformRange(const KrItemData& item, Clip& into) {
    constexpr double SPACING = 15, RADIUS = 5, HOLE = 3;
    const auto rarityAt = [&](uint32_t powerRating) {
        if (!item.canBeUpgarded()) return item.specialStatus; // shields have a chain, but nothing transforms them
        return dataM->itemsDB[dataM->singlePlayerM->getItemFromChainByPowerRating(item.itemID, powerRating)]->specialStatus;
    };
    // The highest possible rating asks for the end of the chain, as 1 below asks for its
    // beginning.
    const int32_t last = rarityAt(std::numeric_limits<uint32_t>::max());
    Graphics& graphics = into.graphics();
    // The same clip can be drawn into again, for another item.
    graphics.clear();
    double x = RADIUS;
    // One dot for each rarity from the first to the last, at 5, 20, 35 and so on. The loop ends
    // only at the last, so nextRarity must lead there from the first. An item that can't be
    // upgraded has the same rarity at both ends and gets a single dot.
    for (int32_t rarity = rarityAt(1);; rarity = Rarity::nextRarity(rarity), x += SPACING) {
        graphics.fill(colourOf(Rarity::getItemTierColor(rarity))).circle(x, 0, RADIUS);
        // A black hole makes a ring of the other rarities, so the item's own is the only full dot.
        if (rarity != item.specialStatus) graphics.fill(0).circle(x, 0, HOLE);
        if (rarity == last) break;
    }
}

// Colours.

/// The painter keeps the coloured picture. What lights up or moves later lies above it.
void ItemPictures::colorItemGrp(Clip& itemGrp, uint32_t colorID) {
    const Ref<Clip> layer = itemGrp.find<Clip>("mcColor");
    // Pictures without a colour layer stay as they are.
    if (colorID == 0 || !layer) return;
    const std::string pattern = "ColorPattern" + std::to_string(colorID);
    // Smaller IDs are plain tints, those from this limit on are patterns with a clip of their own,
    // named after the ID.
    if (colorID < PATTERN_COLORS_FIRST_ID)
        colorClip(*layer, colorID);
    else if (hasClip(pattern)) // other players may wear some that this version lacks
        coverWithPattern(itemGrp, layer, *externalAssetsM->getAsset("general", pattern));
    // Adding a child again moves it to the top. The parts are therefore stacked in the order of
    // this list, with "mcHandle" uppermost, and those that the picture lacks are skipped.
    for (const char* part : {"mcShutdown", "mcBarrel", "mcGlow", "mcLight", "mcHandle"})
        if (Node* node = itemGrp.find(part)) itemGrp.addChild(node);
}

void ItemPictures::colorItem(KrItem& item, uint32_t colorID) { colorItemGrp(*item.itemGrp, colorID); }

void ItemPictures::colorClip(Clip& clip, uint32_t colorID) {
    if (colorID == 0) return;
    clip.changeEffects([&](Effects& effects) {
        // Only the lower 24 bits are the tint, so 0xFF3366CC becomes 0x3366CC. A colour that isn't
        // in the table tints with black.
        effects.colours = ColourChange::tint(colorsDB(colorID).value_or(0) & 0xFFFFFF);
        effects.blend = Blend::Overlay;
    });
}
