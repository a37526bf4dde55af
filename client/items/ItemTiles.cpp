/*
 * Builds the square tiles that lists show for owned items, catalogue items, shop entries and empty
 * places. The item tiles wrap a picture in a KrItem view, hand that to the tile's initialize and
 * then lay frames and marks over it. For an owned item the work is split: the public method makes
 * the tile and its frame, and OwnedTile fills in the rest. Empty places and the inventory counter
 * share createEmptyTile, which puts its frame at the bottom instead. Building an owned tile also
 * changes state, as it takes the item off the shop's list of new purchases.
 */
#include "client/items/ItemTiles.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemShadowImage.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerShop.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/display/Graphics.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double PADDING = 7, CORNER = 5;
constexpr double FRAME_MARGIN = 1.5, ROUNDING = .19; // so that the corners end beneath those of the frame
// The limit is itself still shown in full: 99 reads "x99" and 100 reads "99+".
constexpr uint32_t HIGHEST_COUNT = 99;
constexpr Colour INK = 0x1A1317, FULL = 0xFF0000;

// Replaces whatever filters the picture had, so it must come before any filter that should last. A
// picture opts out by having a child of the name tested here.
void addThinOutline(Clip& picture) {
    if (picture.find("mcIgnoreBlackBorder")) return;
    picture.changeEffects([](Effects& effects) { effects.filters = {Filter::glow(0, 1, 2, 2, 5)}; });
}

// The frame is inset on all sides: for a size of 90 it is 87 wide and starts at 1.5.
Ref<Clip> makeFrame(const std::string& name, double size) {
    const double side = size - 2 * FRAME_MARGIN;
    auto frame = KrExternalAssetsManager::gi()->getAsset("general", name, side, side, true);
    frame->setPosition(FRAME_MARGIN, FRAME_MARGIN);
    return frame;
}

/// A mark that covers the whole tile.
Ref<Clip> addMark(KrTileListItem& tile, std::string_view name, double size) {
    auto mark = KrExternalAssetsManager::gi()->getAsset("general", name, size, size, true);
    tile.addChild(mark);
    return mark;
}

// The asset of this name has to be a TextHolder, or the cast throws. The returned reference
// outlives the local Ref because addMark has made the mark a child of the tile.
TextHolder& addTextMark(KrTileListItem& tile, std::string_view name, double size) {
    return dynamic_cast<TextHolder&>(*addMark(tile, name, size)); // the tile holds it
}

Ref<Clip> createItemBackgroundByDamageType(const KrItemData& item) {
    auto background = KrExternalAssetsManager::gi()->getAsset("general", "listItemDamageType");
    // Stop 1 is for deprecated items whatever their element; otherwise element 2, for example,
    // leads to stop 3.
    background->stopAt(item.isDeprecated ? 1 : 1 + item.getItemElement());
    return background;
}

/// Packages and the best rarity have no frame.
std::string_view frameColour(std::string_view listType, int32_t rarity) {
    if (listType == "packageItem" || rarity == ItemRarityResolver::RARITY_ASCENDED) return "";
    if (rarity == ItemRarityResolver::RARITY_COMMON) return KrDataManager::COLOR_LIGHT_GRAY;
    // Only the mech generator swaps in the dark tone, and only for mythical. Perks fall through to
    // their ordinary tier colour.
    const bool isDark = rarity == ItemRarityResolver::RARITY_MYTHICAL && listType == "mechGenerator";
    return isDark ? ItemRarityResolver::COLOR_MYTHICAL_ITEM_DARK : ItemRarityResolver::getItemTierColor(rarity);
}

/// What stands on the tile of an item that the user owns.
struct OwnedTile {
    Ref<KrInventoryTileListItem> tile;
    Ref<KrPlayerItemData> playerItem;
    Ref<KrItemData> item;
    KrTileListItem::Handlers handlers;
    double size;
    // 0 means that no count was given, so the level is shown.
    uint32_t count;
    // Set from noBackground; it leaves out the damage type background and the level, but not the
    // other marks.
    bool isPlain;
    // Lets an item that no mech carries be marked for being in a saved build.
    bool considersBuilds;

    // The order gives the layers: the view goes in through initialize, then come the frame and the
    // marks, so that these aren't covered by the picture.
    void build(const Ref<Clip>& picture) const {
        const auto dataM = KrDataManager::gi();
        addThinOutline(*picture);
        const auto view = make<KrItem>();
        view->initialize(playerItem->playerItemID, size, size, picture,
                         {.padding = PADDING, .innerPadding = item->isColorKit() ? 0 : PADDING});
        if (!isPlain) view->addBg(createItemBackgroundByDamageType(*item));
        // A colour chosen for this very item wins; with colour 0 the one that its power brings is
        // used.
        dataM->itemPictures->colorItem(*view, playerItem->colorID
                                                  ? playerItem->colorID
                                                  : dataM->getItemPowerColorID(dataM->player1PlayerID, playerItem->playerItemID));
        tile->initialize(size, size, view, {.cornerSize = CORNER}, handlers, false);
        // createInventoryTileListItem2 sets no frame when the caller wants no background, hence
        // the test.
        if (tile->mcBg) tile->addChild(tile->mcBg);
        if (!isPlain) addLevel();
        if (item->canEvolve()) tween(*addMark(*tile, "listItemTransform", size), tile.get()).seconds(0.3).to(Y, -2).repeat(-1, true);
        addPlaceOfUse();
        addNewMark();
    }

    void addLevel() const {
        TextHolder& label = addTextMark(*tile, "listItemLevel", size);
        // A count takes precedence: a fully evolved item shown with a count gets the count and not
        // the "last" look.
        const bool isLast = count == 0 && item->isMaxEvolved();
        if (isLast) label.stopAt("last");
        // Examples: count 120 gives "99+", 5 gives "x5", and 0 gives the display level, or no text
        // once fully evolved.
        label.setText(count > HIGHEST_COUNT ? std::to_string(HIGHEST_COUNT) + "+"
                      : count > 0           ? "x" + std::to_string(count)
                      : isLast              ? ""
                                            : std::to_string(item->displayLevel));
    }

    /// The mech that carries it, or a sign that a saved build has it.
    void addPlaceOfUse() const {
        auto& builds = *KrDataManager::gi()->mechBuildsM;
        const bool isMounted = playerItem->equipped > 0;
        // Being mounted is enough by itself. The builds are searched only if the caller asked for
        // it and they are enabled.
        if (!isMounted && !(considersBuilds && builds.isEnabled() && builds.isItemInAnyBuild(playerItem->playerItemID))) return;
        TextHolder& mark = addTextMark(*tile, "icon_itemEquipped2", size);
        // Number and icon exclude each other: a mounted item shows its equipped value, one that is
        // merely in a build shows the icon.
        mark.setText(isMounted ? std::to_string(playerItem->equipped) : "");
        mark.mcIcon->setVisible(!isMounted);
    }

    /// Once for each new item.
    void addNewMark() const {
        // Erasing is both the test and the memory: the first tile built for the item removes its
        // ID and gets the mark, and the next one finds nothing to erase. Building a tile that is
        // never displayed therefore uses up the mark too.
        if (std::erase(KrDataManager::gi()->myProfile()->shop->newItemsPurchased, playerItem->playerItemID) == 0) return;
        addTextMark(*tile, "listItemNew", size).setText(KrLanguageManager::gi()->getText("general_newCaps"));
    }
};
}

Ref<KrInventoryTileListItem> ItemTiles::createInventoryTileListItem2(uint32_t playerItemID, const TileHandler& click, double size,
                                                                     const TileHandler& press, const TileHandler& release,
                                                                     bool noBackground, bool considerBuilds, uint32_t count) {
    const auto playerItem = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
    const auto item = dataM->itemsDB[playerItem->itemID];
    const auto tile = make<KrInventoryTileListItem>();
    // The rounding grows with the tile, to 17.1 for a size of 90. Without a background the shape
    // is still drawn, but with an opacity of 0.
    tile->graphics().fill(INK, noBackground ? 0 : 1).rect(0, 0, size, size, ROUNDING * size);
    tile->setTileListItemID(playerItemID);
    // This has to precede content.build, which looks at mcBg to decide whether there is a frame to
    // lay over the view.
    if (!noBackground) tile->addChild(tile->mcBg = makeFrame("icon_tier" + std::to_string(item->specialStatus), size));
    const OwnedTile content{tile, playerItem, item,         {.click = click, .down = press, .up = release},
                            size, count,      noBackground, considerBuilds};
    content.build(ItemPictures::getItemClip(*item));
    return tile;
}

// Items of the catalogue.

Ref<KrInventoryTileListItem> ItemTiles::createItemTileListItem(int32_t itemID, double size, uint32_t colorID, bool silhouette,
                                                               const TileHandler& click, const TileHandler& press,
                                                               const TileHandler& release, bool ownPointerInput, bool fragmentStyle) {
    const auto item = dataM->itemsDB[itemID];
    auto tile = make<KrInventoryTileListItem>();
    Ref<Clip> picture = ItemPictures::getItemClip(*item);
    // A silhouette is filled with the colour of the item's rarity and gets no outline.
    if (silhouette)
        picture = KrItemShadowImage::createItemShadowImage(picture, 0, colourOf(ItemRarityResolver::getItemTierColor(item->specialStatus)));
    else
        addThinOutline(*picture);
    const auto view = make<KrItem>();
    view->initialize(itemID, size, size, picture, {.padding = PADDING, .innerPadding = PADDING});
    view->addBg(createItemBackgroundByDamageType(*item));
    dataM->itemPictures->colorItem(*view, colorID ? colorID : dataM->getItemIDPowerColorID(itemID)); // as it looks in the inventory
    tile->initialize(size, size, view, {.cornerSize = CORNER}, {.click = click, .down = press, .up = release}, !ownPointerInput);
    // The name joins rarity and style, so a legendary item as a fragment asks for
    // "icon_tier3_forFragment".
    tile->mcBg = makeFrame("icon_tier" + std::to_string(item->specialStatus) + (fragmentStyle ? "_forFragment" : "_forLibrary"), size);
    tile->addChild(tile->mcBg);
    return tile;
}

// Passes colour 0, so the tile takes the colour that goes with the item's power.
Ref<KrInventoryTileListItem> ItemTiles::createItemFragmentTileListItem(int32_t itemID, double size, const TileHandler& click,
                                                                       bool ownPointerInput) {
    return createItemTileListItem(itemID, size, 0, false, click, {}, {}, ownPointerInput, true);
}

Ref<KrTileListItem> ItemTiles::createShopTileListItem_basedOnItemID(int32_t itemID, std::string_view listType, const TileHandler& click) {
    const double size = ItemPictures::sizeInList(listType);
    auto tile = make<KrTileListItem>();
    // The same list type sets the size of the tile, the picture inside it and the frame colour, so
    // the three stay in step.
    tile->initialize(size, size, dataM->itemPictures->createItem_basedOnItemID(itemID, listType),
                     {.lineFrameColor = frameColour(listType, dataM->itemsDB[itemID]->specialStatus), .cornerSize = CORNER},
                     {.click = click}, !click);
    return tile;
}

// Places without an item.

Ref<KrTileListItem> ItemTiles::createEmptyInvntoryTileList2(double size, uint32_t tier, double tintAmount) {
    return createEmptyTile(size, tier, tintAmount);
}

Ref<KrTileListItem> ItemTiles::createUnoccupiedTile(double size) { return createEmptyTile(size, 0, 0); }

Ref<KrTileListItem> ItemTiles::createEmptyTile(double size, uint32_t tier, double tintAmount, const Ref<KrItem>& item,
                                               const TileHandler& click) {
    const auto tile = make<KrTileListItem>();
    // Without a click handler neither the tile nor its children take input.
    tile->setTakesInput(bool(click));
    tile->setChildrenTakeInput(bool(click));
    tile->initialize(size, size, item, {.cornerSize = CORNER}, {.click = click}, false);
    const auto frame = makeFrame("icon_tier_empty" + std::to_string(tier), size);
    frame->changeEffects([&](Effects& effects) { effects.colours = ColourChange::tint(0, tintAmount); });
    // Index 0 puts the frame beneath the item, if there is one, whereas the tiles with items above
    // add theirs on top.
    tile->addChildAt(frame, 0);
    return tile;
}

Ref<KrTileListItem> ItemTiles::createInventorySizeTile(double size) {
    const auto badge = externalAssetsM->getAsset("general", "KrWorkshopInventorySizeTile");
    auto& text = dynamic_cast<TextHolder&>(*badge);
    if (dataM->isInventoryFull(false)) text.setTextColor(FULL);
    text.setText(std::to_string(dataM->getNumOfInventoryItemsForInventorySize()) + "/" +
                 std::to_string(dataM->myProfile()->shop->inventorySizeState.maxSize));
    const auto view = make<KrItem>();
    // There is no item behind this view, so -1 stands in for its ID.
    view->initialize(-1, size, size, badge);
    const bool isLocked = tutorialM->isTutorialActive();
    // An empty handler during the tutorial makes createEmptyTile switch input off as well.
    return createEmptyTile(size, 0, 0, view, isLocked ? TileHandler() : TileHandler(this, &ItemTiles::onInventorySizeTileClick));
}

void ItemTiles::onInventorySizeTileClick(int32_t, int64_t) {
    // The tutorial is checked again because the handler was chosen when the tile was built, and
    // the tutorial may have started since.
    if (!tutorialM->isTutorialActive()) screensM->addScreen(dataM->isInventoryFull(false) ? SCR_INVENTORY_FULL : SCR_INVENTORY_EXPAND);
}
