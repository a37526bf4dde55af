/*
 * Builds the pictures of items, mechs and languages that lists, tiles and dragging show. Item
 * pictures start in getItemClip, which may return a clip whose content is still loading; code that
 * changes the content itself has to wait for it, as useItemClip and createItem_basedOnPlayerItemID
 * do. For catalogue items, the list type's name selects size and frame from one table, and the
 * shop tile wraps the plain item in that frame. Mech icons are likewise finished in a callback,
 * once the mech is built and can be measured.
 */
#include "client/managers/data/ItemPictures.h"

#include "client/data/ItemRarityResolver.h"
#include "client/data/KrItemData.h"
#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/managers/KrLanguageManager.h"
#include "client/managers/assets/KrExternalAssetsManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"
#include "client/mobiles/items/KrItem.h"
#include "client/mobiles/lists/KrTileListItem.h"
#include "client/mobiles/mechView/KrMechView.h"
#include "client/mobiles/mechView/KrMechViewManualColors.h"
#include "client/utils/ColourText.h"
#include "runtime/display/Graphics.h"

namespace {
using Rarity = ItemRarityResolver;

/// How a list shows items of the catalogue.
struct ListType {
    std::string_view name;
    double size;
    bool hasFrames;
    // Mythical items take their frame colour from here instead of from their tier; stays empty for
    // lists without frames.
    std::string_view mythicalFrame;
};
constexpr std::array<ListType, 3> LIST_TYPES{{
    {"packageItem", ItemPictures::SHOP_REGULAR_TILE_LIST_ITEM_SIZE_MOBILE, false, ""},
    {"reward", ItemPictures::REWARD_TILE_LIST_ITEM_SIZE, true, Rarity::COLOR_MYTHICAL_ITEM},
    {"mechGenerator", ItemPictures::MECH_GENERATOR_TILE_LIST_ITEM_SIZE, true, Rarity::COLOR_MYTHICAL_ITEM_DARK},
}};
constexpr double TILE_CORNER = 5, PICTURE_MARGIN = 5; // its outline stays inside of the frame

const ListType& listTypeOf(std::string_view name) {
    const auto found = std::ranges::find(LIST_TYPES, name, &ListType::name);
    // A misspelt name fails here at once instead of giving a tile of the wrong size.
    if (found == LIST_TYPES.end()) throw std::out_of_range("there is no list type \"" + std::string(name) + '"');
    return *found;
}

std::string_view frameColour(const ListType& type, int32_t rarity) {
    // An empty colour stands for no frame. This test comes first, so a list without frames returns
    // before any rarity is looked at.
    if (!type.hasFrames || rarity == Rarity::RARITY_ASCENDED) return "";
    if (rarity == Rarity::RARITY_COMMON) return KrDataManager::COLOR_LIGHT_GRAY;
    return rarity == Rarity::RARITY_MYTHICAL ? type.mythicalFrame : Rarity::getItemTierColor(rarity);
}

void addThickOutline(Clip& picture) {
    picture.changeEffects([](Effects& effects) { effects.filters = {Filter::glow(0, 1, 4, 4, 7)}; });
}

/// Pictures of these types are small and dark; dragged over a screen they need an outline.
bool isLightType(const KrItemData& item) {
    constexpr std::array<std::string_view, 7> types{"enhancer", "module", "kit", "shield", "teleport", "charge", "harpoon"};
    return std::ranges::find(types, item.type) != types.end();
}
}

Ref<Clip> ItemPictures::getItemClip(const KrItemData& item) {
    const std::string grp = item.grp();
    // An item that names no picture gets the placeholder of its type's source.
    auto clip = KrExternalAssetsManager::gi()->getAsset(BuiltInTables::itemTypeSourceDB(item.type),
                                                        grp.empty() ? "missingItemPicture" : grp, 0, 0, true);
    // This part belongs to the switched-off look, so a new picture starts with it hidden.
    if (Node* shutdown = clip->find("mcShutdown")) shutdown->setVisible(false);
    return clip;
}

// The answer comes before this returns when the clip is ready, and later when it is loading, so
// callers can't rely on either order.
void ItemPictures::useItemClip(const KrItemData& item, Answer<Ref<Clip>> use) {
    const auto clip = getItemClip(item);
    if (KrExternalAssetsManager::isLoading(*clip))
        KrExternalAssetsManager::gi()->modifyExternalAssetDuplicationContainer(clip, true, 0, std::move(use));
    else
        use(clip);
}

Ref<KrItem> ItemPictures::createItem_basedOnItemID(int32_t itemID, std::string_view listType) {
    const ListType& type = listTypeOf(listType);
    const auto clip = getItemClip(*dataM->itemsDB[itemID]);
    addThickOutline(*clip);
    auto view = make<KrItem>();
    // The padding leaves room for the outline added above. A "mechGenerator" item of 60 with 5 on
    // each side has 50 left for its picture.
    view->initialize(itemID, type.size, type.size, clip, {.padding = PICTURE_MARGIN});
    return view;
}

Ref<KrTileListItem> ItemPictures::createShopTileListItem_basedOnItemID(int32_t itemID, std::string_view listType) {
    const ListType& type = listTypeOf(listType);
    auto tile = make<KrTileListItem>();
    // The item is made with the same list type as the tile, so both have the same size.
    tile->initialize(type.size, type.size, createItem_basedOnItemID(itemID, listType),
                     {.lineFrameColor = frameColour(type, dataM->itemsDB[itemID]->specialStatus), .cornerSize = TILE_CORNER});
    return tile;
}

Ref<KrItem> ItemPictures::createItem_basedOnPlayerItemID(uint32_t playerID, uint32_t playerItemID) {
    const auto playerItem = dataM->getPlayerItemData(playerID, playerItemID);
    const auto item = dataM->itemsDB[playerItem->itemID];
    if (!item) dataM->traceError("itemID " + std::to_string(playerItem->itemID) + " doesn't exist");
    auto clip = getItemClip(*item);
    auto view = make<KrItem>();
    // Shared by both paths below: runs at once for a ready picture, or as the loading callback. It
    // holds its own references to the view and the item data, so they live until it has run.
    const auto finish = [=, this](const Ref<Clip>& picture) {
        if (isLightType(*item)) addThickOutline(*picture);
        // Must come before colorItem, which colours whatever itemGrp points to at that moment.
        view->itemGrp = picture;
        // A colour chosen for this very item wins; 0 falls back to the one that goes with its
        // power.
        colorItem(*view, playerItem->colorID ? playerItem->colorID : dataM->getItemPowerColorID(playerID, playerItemID));
    };
    const bool isLoading = KrExternalAssetsManager::isLoading(*clip);
    if (isLoading) externalAssetsM->modifyExternalAssetDuplicationContainer(clip, false, 0, finish);
    view->initialize(playerItemID, DRAG_TILE_LIST_ITEM_SIZE, DRAG_TILE_LIST_ITEM_SIZE, clip, {.centre = true});
    // Waits until initialize has placed the clip, so that the outline and the colour don't take
    // part in its layout.
    if (!isLoading) finish(clip);
    return view;
}

Ref<KrItem> ItemPictures::createMechIcon(uint32_t playerID, uint32_t mechID, const Ref<KrMechStructure>& structure,
                                         const MechIconLook& look) {
    const auto sizer = externalAssetsM->getAsset("general", "icon_mechBackground");
    sizer->setScale(2);
    // Made transparent rather than left out, because its width and height still decide the mech's
    // size.
    if (look.hideSizer) sizer->setAlpha(0);
    const auto mech = make<KrMechView>();
    // Slot 0 has no inventory, so the structure's IDs are then read as catalogue IDs instead of
    // player item IDs.
    mech->initialize(playerID, "hanger", playerID ? KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID : KrMechStructure::ITEM_TYPE_ITEM_ID);
    mech->setManualColors(look.manualColors);
    mech->centerMech = true;
    const auto holder = make<Clip>();
    holder->addChild(sizer);
    holder->addChild(mech);
    const auto& shown = playerID ? dataM->playersData[playerID]->mechStructures[mechID] : structure;
    // The mech has its real size only after it is built, so fitting waits for this callback.
    // Centring comes after fitting, because the holder's size depends on the scaled mech.
    mech->buildMech(*shown, [=, this] {
        resizeMechViewBySizer(*mech, *sizer);
        if (look.centre) holder->moveBy(-holder->width() / 2, -holder->height() / 2);
    });

    auto view = make<KrItem>();
    view->initialize(0, look.size, look.size, holder,
                     {.innerPadding = look.innerPadding,
                      .background = look.noBackground ? nullptr : externalAssetsM->getAsset("general", "icon_mechBackground")});
    // Flipping happens around the left edge: an icon 80 wide then covers -80 to 0, and moving it
    // by its width brings it back to 0 to 80.
    if (look.mirror) {
        view->setScaleX(-1);
        view->moveBy(view->width(), 0);
    }
    return view;
}

/// Fits a mech that stands around its own middle.
void ItemPictures::resizeMechViewBySizer(KrMechView& mechView, const Clip& sizer) {
    // The smaller ratio keeps the proportions and lets both sides fit. A mech of 200 by 50 in a
    // sizer of 100 by 100 gets 0.5 rather than 2, and ends up 100 by 25.
    const double ratio = std::min(sizer.width() / mechView.width(), sizer.height() / mechView.height());
    // Multiplies the present scale, since the measured size already includes it; a mech that has
    // been fitted before can be fitted again.
    mechView.setScale(mechView.scaleX() * ratio, mechView.scaleY() * ratio);
    mechView.setPosition(sizer.width() / 2, sizer.height() / 2);
}

Ref<Clip> ItemPictures::getLanguageIcon(uint32_t languageID) {
    return getLocalGraphicIcon(KrLanguageManager::getFlagIconNameByLanguageID(languageID ? languageID : dataM->languageID));
}

Ref<Clip> ItemPictures::getLocalGraphicIcon(std::string_view grp) { return makeClip(grp); }

void ItemPictures::showItemTransformRange(const KrItemData& item, Clip& into) {
    constexpr double SPACING = 15, RADIUS = 5, HOLE = 3;
    const auto rarityAt = [&](uint32_t powerRating) {
        return dataM->itemsDB[dataM->singlePlayerM->getItemFromChainByPowerRating(item.itemID, powerRating)]->specialStatus;
    };
    // The largest possible rating asks for the end of the chain, whatever its length.
    const int32_t last = rarityAt(std::numeric_limits<uint32_t>::max());
    Graphics& graphics = into.graphics();
    graphics.clear();
    double x = RADIUS;
    // Has no end condition of its own: it relies on nextRarity reaching the last rarity from the
    // first. Dots sit at 5, 20, 35 and so on, and a chain with a single rarity still gets one.
    for (int32_t rarity = rarityAt(1);; rarity = Rarity::nextRarity(rarity), x += SPACING) {
        graphics.fill(colourOf(Rarity::getItemTierColor(rarity))).circle(x, 0, RADIUS);
        // A black hole turns the other rarities into rings, so the item's own is the one solid
        // dot.
        if (rarity != item.specialStatus) graphics.fill(0).circle(x, 0, HOLE);
        if (rarity == last) break;
    }
}
