/*
 * Checks how items look: the paint on their pictures, the marks and frames of tiles, and the dots
 * for a chain's rarities. Tests add records with the TestItems fixture, have data.itemPictures or
 * data.itemTiles draw them, and read the outcome back as single pixels or as the text of a named
 * mark. Some calls also change the profile or rely on it, such as the list of new purchases and
 * the size of the inventory, so the order of steps within a test matters.
 */
#include "client/items/ItemPictures.h"
#include "client/game/LocalStores.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItem.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/shop/PlayerShop.h"
#include "runtime/display/Graphics.h"
#include "runtime/value/ZipArchive.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
constexpr double SIZE = 100;

/// The text of a mark; nothing when the tile doesn't have it.
std::optional<std::string> markOf(const KrTileListItem& tile, std::string_view name) {
    // Only direct children are searched, so a mark nested deeper in the tile would count as
    // absent.
    for (const auto& child : tile.children()) {
        const auto* mark = dynamic_cast<const TextHolder*>(child.get());
        if (mark && mark->designName() == name) return mark->text();
    }
    return {};
}

/// A grey plate whose left half takes a colour, and a barrel that moves.
Ref<Clip> plate() {
    const auto clip = make<Clip>();
    // The plate is 40 wide and the coloured part covers only x 0 to 20. A pixel at x 30 therefore
    // shows the bare plate and one at x 10 shows the paint.
    clip->graphics().fill(0x808080).rect(0, 0, 40, 20);
    for (const char* name : {"mcBarrel", "mcColor"}) {
        const auto child = make<Clip>();
        child->setName(name);
        clip->addChild(child);
    }
    clip->find<Clip>("mcColor")->graphics().fill(0x808080).rect(0, 0, 20, 20);
    return clip;
}

struct ItemPicturesTest : TestItems {};

TEST_F(ItemPicturesTest, takeTheirColoursOnTheirPaint) {
    // Each call paints a plate of its own, so that no colour is laid over an earlier one.
    const auto colours = [&](uint32_t colorID) {
        const auto clip = plate();
        data.itemPictures->colorItemGrp(*clip, colorID);
        EXPECT_EQ(pixel(*clip, 30, 10), 0xFF808080) << "isn't painted";
        // mcColor is added last and thus covers the barrel. Any colour but 0 has to bring mcBarrel
        // to the front, while 0 leaves the order alone.
        EXPECT_EQ(clip->children().back()->name() == "mcBarrel", colorID != 0);
        return pixel(*clip, 10, 10) & 0xFFFFFF;
    };
    EXPECT_EQ(colours(0), 0x808080u);
    EXPECT_EQ(colours(209), 0xFF0101u) << "red, as overlay blends it with grey";
    EXPECT_EQ(colours(10), 0x010101u) << "the table has none";
    EXPECT_EQ(colours(599), 0x808080u) << "other players may have patterns of a later version";
    // A pattern has no single expected colour here. It is enough that it differs both from the
    // untouched grey and from the value for a colour that isn't in the table.
    const Colour stripe = colours(506);
    EXPECT_NE(stripe, 0x808080u);
    EXPECT_NE(stripe, 0x010101u);

    // A clip without mcColor has nothing to paint. It must come through without an exception and
    // without gaining a child.
    const auto bare = make<Clip>();
    data.itemPictures->colorItemGrp(*bare, 209);
    EXPECT_EQ(bare->childCount(), 0);
}

TEST_F(ItemPicturesTest, tilesTellAboutOwnedItems) {
    // The records differ only in upgradeToItemID. With no count, the first shows its level 7,
    // whereas the one with -1 shows a blank.
    const auto level7 = addItem("sideWeapon", "cannon1", {{"displayLevel", 7}, {"upgradeToItemID", 5}});
    const auto last = addItem("sideWeapon", "cannon1", {{"displayLevel", 7}, {"upgradeToItemID", -1}});
    struct {
        int32_t itemID;
        uint32_t count, equipped;
        std::string level;
        std::optional<std::string> mech;
    } const cases[]{
        {level7, 0, 0, "7", {}}, {level7, 3, 0, "x3", {}}, {level7, 150, 0, "99+", {}}, {last, 0, 2, " ", "2"}, {last, 4, 0, "x4", {}}};
    // A count above 0 takes the place of the level: 3 gives x3, and 150 is shortened to 99+. The
    // equipped mark carries the number passed to own and is absent for 0.
    for (const auto& [itemID, count, equipped, level, mech] : cases) {
        const auto tile = data.itemTiles->createInventoryTileListItem2(own(itemID, equipped), {}, SIZE, {}, {}, false, false, count);
        EXPECT_EQ(markOf(*tile, "listItemLevel"), level);
        EXPECT_EQ(markOf(*tile, "icon_itemEquipped2"), mech);
    }
    // The sixth argument asks for a plain tile, which loses its background and level but still
    // tells that the item is equipped.
    const auto plain = data.itemTiles->createInventoryTileListItem2(own(level7, 1), {}, SIZE, {}, {}, true);
    EXPECT_FALSE(plain->mcBg);
    EXPECT_FALSE(markOf(*plain, "listItemLevel"));
    EXPECT_TRUE(markOf(*plain, "icon_itemEquipped2"));
}

TEST_F(ItemPicturesTest, tilesMarkNewItemsOnce) {
    const uint32_t id = own(addItem("leg", "leg1"));
    // 7 belongs to no tile made here and has to stay in the list, which shows that only the ID of
    // the drawn tile is taken out.
    data.myProfile()->shop->newItemsPurchased = {7, id};
    // Making the tile is what uses up the mark: this call removes the ID, so the next tile for the
    // same item has none.
    EXPECT_EQ(markOf(*data.itemTiles->createInventoryTileListItem2(id, {}, SIZE), "listItemNew"), "NEW");
    EXPECT_FALSE(markOf(*data.itemTiles->createInventoryTileListItem2(id, {}, SIZE), "listItemNew"));
    EXPECT_THAT(data.myProfile()->shop->newItemsPurchased, testing::ElementsAre(7));
}

TEST_F(ItemPicturesTest, paintsAreTheirColourBeforeTheyAreOwned) {
    // The paint's colour ID travels as text in the animation field. The tile is made from the item
    // ID alone, as nobody owns the paint yet.
    const auto paint = [&](int colorID) {
        const int32_t itemID = addItem("kit", "kit_color1", {{"subType", "color"}, {"animation", std::to_string(colorID)}});
        return pixel(*data.itemTiles->createItemTileListItem(itemID, SIZE), 50, 45);
    };
    EXPECT_NE(paint(209), paint(0));
}

/// Lists and the first lesson mark and lock a tile as soon as they have it.
TEST_F(ItemPicturesTest, tilesOfExtraAssetsAreWholeAtOnce) {
    const std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg"><rect width="9" height="9" fill="#FFFFFF"/></svg>)";
    data.localStores->saveExternalLibraryLocalStoreData({{"newCannon.svg", {svg.begin(), svg.end()}}});
    const uint32_t id = own(addItem("sideWeapon", "newCannon"));
    const auto tile = data.itemTiles->createInventoryTileListItem2(id, {}, SIZE);
    // An assertion rather than an expectation, because the calls below need a tile that already
    // has its item.
    ASSERT_TRUE(tile->item());
    EXPECT_EQ(tile->tileListItemID(), id);
    tile->activateAnimatedMarker("special");
    tile->disableMe(true);
}

/// The server may have newer items than the assets on this device.
TEST_F(ItemPicturesTest, itemsWithoutAPictureHaveAKnownOne) {
    // A torso falls back to torso1 and a module to missingItemPicture, while a name with a known
    // picture is kept.
    EXPECT_EQ(data.itemsDB[addItem("torso", "torsoOfTomorrow")]->grp(), "torso1");
    EXPECT_EQ(data.itemsDB[addItem("module", "moduleOfTomorrow")]->grp(), "missingItemPicture");
    EXPECT_EQ(data.itemsDB[addItem("leg", "leg1")]->grp(), "leg1");
}

TEST_F(ItemPicturesTest, listTypesHaveTheirFrames) {
    constexpr Colour NONE = 0;
    // The frame depends on both the rarity and the list: rarity 4 has one colour as a reward and
    // another in mechGenerator. NONE means that the pixel stays fully transparent.
    struct {
        int32_t rarity;
        std::string_view listType;
        Colour frame;
    } const cases[]{{0, "reward", 0xFF545454}, {2, "mechGenerator", 0xFF9C3399},
                    {4, "reward", 0xFFFF6633}, {4, "mechGenerator", 0xFF3A0B00},
                    {10, "reward", NONE},      {1, "packageItem", NONE}};
    for (const auto& [rarity, listType, frame] : cases) {
        const auto itemID = addItem("module", "", {{"specialStatus", rarity}});
        const auto tile = data.itemTiles->createShopTileListItem_basedOnItemID(itemID, listType);
        // The point lies 2 from the left edge, where a frame would show.
        EXPECT_EQ(pixel(*tile, 2, 10), frame) << rarity << " " << listType;
    }
    // An unknown list type throws instead of giving a tile without a frame.
    EXPECT_THROW(data.itemTiles->createShopTileListItem_basedOnItemID(1, "drag"), std::out_of_range);
}

TEST_F(ItemPicturesTest, theLastTileLeadsToMoreRoom) {
    const ScreenClass<NotingScreen> full("KrScreenInventoryFull"), expand("KrScreenInventoryExpand");
    own(addItem("module", "module_heat1"));
    data.myProfile()->tutorialLevel = 100;
    // One item is owned. With room for 2 the tile reads 1/2 and leads to the expand screen; with
    // room for 1 it reads 1/1 and leads to the full one.
    for (const auto& [room, screen] : {std::pair(2, SCR_INVENTORY_EXPAND), {1, SCR_INVENTORY_FULL}}) {
        data.myProfile()->shop->inventorySizeState.maxSize = room;
        const auto tile = data.itemTiles->createInventorySizeTile(SIZE);
        EXPECT_EQ(dynamic_cast<TextHolder&>(*tile->item()->itemGrp).text(), "1/" + std::to_string(room));
        client.stage->addChild(tile);
        // The tile is 100 wide and stands at the stage's origin, so this hits its middle.
        client.touch({50, 50});
        EXPECT_TRUE(client.screens().isScreenOpened(screen));
        // Taken off the stage so that the touch of the next round meets only its own tile.
        tile->removeMe();
    }
}

TEST_F(ItemPicturesTest, dotsShowTheRaritiesOfAChain) {
    for (const int rarity : {1, 2, 3}) {
        const auto id = addItem("torso", "torso1", {{"chainID", 9}, {"specialStatus", rarity}, {"displayLevel", 1}});
        // The chain is keyed by power rating, which puts its items in order of rarity here.
        data.itemCatalogues->itemsByChainIDs[9].set(data.itemsDB[id]->powerRating(), id);
    }
    const auto dots = make<Clip>();
    data.itemPictures->showItemTransformRange(*data.itemsDB[2], *dots);
    // Moved down by 10 so that what is drawn around the clip's own y 0 can be read at y 10 of the
    // holder.
    dots->setPosition(0, 10);
    const auto holder = make<Container>();
    holder->addChild(dots);
    EXPECT_EQ(pixel(*holder, 5, 10), 0xFF000000);
    EXPECT_EQ(pixel(*holder, 20, 10), 0xFF9C3399) << "its own";
    EXPECT_EQ(pixel(*holder, 35, 10), 0xFF000000);
    EXPECT_EQ(pixel(*holder, 38, 10), 0xFFFF9900);
    EXPECT_EQ(pixel(*holder, 50, 10), 0u);

    data.itemsDB[2]->type = "shield"; // it can't be transformed
    // The same clip is filled again. The earlier dots must be gone, and the one that is left, in
    // the item's own colour, now stands at x 5.
    data.itemPictures->showItemTransformRange(*data.itemsDB[2], *dots);
    EXPECT_EQ(pixel(*holder, 5, 10), 0xFF9C3399);
    EXPECT_EQ(pixel(*holder, 20, 10), 0u);
}
} // namespace
