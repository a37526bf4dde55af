/*
 * Checks a single tile: which ids it reports for a click, what it draws for its look and its
 * states, and how its highlight pulses. makeTile puts an item into a tile on the client's stage,
 * and Owner collects what the click handler passes on. Drawing is judged by single pixels.
 */
#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/screens/KrScreensDirector.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
struct TileListItemTest : TestItems {
    struct Owner final : Object {
        void hear(int32_t tileID, int64_t id) { heard.emplace_back(tileID, id); }
        std::vector<std::pair<int32_t, int64_t>> heard;
    };
    Ref<KrTileListItem> makeTile(const KrTileListItemLook& look = {}, bool runAsMobile = false) {
        const auto item = make<KrItem>();
        item->initialize(77, 40, 40, make<Clip>());
        auto tile = make<KrTileListItem>();
        tile->initialize(40, 40, item, look, {.click = {owner.get(), &Owner::hear}}, runAsMobile);
        tile->tileID = 3;
        client.stage->addChild(tile);
        return tile;
    }
    const Ref<Owner> owner = make<Owner>();
};

TEST_F(TileListItemTest, tellsWhichOneWasClicked) {
    const auto tile = makeTile();
    client.touch({20, 20});
    EXPECT_THAT(owner->heard, testing::ElementsAre(std::pair(3, 77)));
    tile->disableMe(true);
    // Neither this touch on a disabled tile nor the later one during a director's task is
    // reported, so one entry remains.
    client.touch({20, 20});
    tile->enableMe();
    client.screens().screensDirector->addSequenceTask("seq_wait", 1);
    client.touch({20, 20});
    EXPECT_EQ(owner->heard.size(), 1u);
    tile->removeMe();
    tile->removeMe();
    EXPECT_FALSE(tile->parent());
}

TEST_F(TileListItemTest, showsColoursAndOverlays) {
    const auto tile = makeTile({.backgroundColor = "0099FF", .lineFrameColor = "FF9900", .cornerSize = 4}, true);
    // Alpha comes first in a pixel, so the six digits of the colour follow an opaque FF.
    EXPECT_EQ(pixel(*tile, 20, 20), 0xFF0099FF);
    EXPECT_EQ(pixel(*tile, 2, 20), 0xFFFF9900);
    EXPECT_EQ(pixel(*tile, 1, 1), 0u) << "the corners are cut";
    tile->disableMe(true);
    EXPECT_NE(pixel(*tile, 20, 20), 0xFF0099FF);
    tile->enableMe();
    EXPECT_EQ(pixel(*tile, 20, 20), 0xFF0099FF);
    EXPECT_EQ(pixel(*makeTile({.backgroundColor = "000000"}), 20, 20), 0u) << "black can't be had";
}

TEST_F(TileListItemTest, pulsesWhileItIsHighlighted) {
    const auto tile = makeTile();
    const auto strength = [&](int frames) {
        client.loop.advance(frames * 1000 / FRAMES_PER_SECOND);
        return pixel(*tile, 20, 20) >> 24;
    };
    // Without a background, the alpha here comes from the marker alone. It waits for 20 frames,
    // then rises for 30 and falls for 30: about 38 halfway and 77, some 30% of 255, at the top.
    tile->activateAnimatedMarker("special", 20);
    EXPECT_EQ(strength(20), 0u);
    EXPECT_NEAR(strength(15), 38, 2);
    EXPECT_NEAR(strength(15), 77, 1);
    EXPECT_NEAR(strength(30), 0, 3);
    EXPECT_NEAR(strength(30), 77, 3);
    tile->deactivateAnimatedMarker();
    EXPECT_EQ(strength(10), 0u);
}
} // namespace
