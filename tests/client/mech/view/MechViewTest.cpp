/*
 * Builds mechs from a handful of item IDs and checks what the view shows: where the parts sit,
 * which of them are replaced, their paint, breathing, icon and battle extras. The tests measure
 * the display tree itself, with y 0 in the view's parent as the ground. A build whose clips are at
 * hand has finished when buildMech returns, while one that needs an external clip finishes once
 * the client's loop has run. Every test gets a new fixture, so a change to the shared mech stays
 * within its test.
 */
#include "client/game/GameOptions.h"
#include "client/game/LocalStores.h"
#include "client/items/ItemPictures.h"
#include "client/items/KrItem.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechBreathing.h"
#include "runtime/value/ZipArchive.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using Mech = KrMechStructure;

struct MechViewTest : TestItems {
    Ref<KrMechView> makeView(std::string_view viewType = "hanger", double sizeRatio = 1, bool legsShadow = false) {
        auto view = make<KrMechView>();
        view->useLegsShadow = legsShadow;
        view->initialize(100, viewType, Mech::ITEM_TYPE_ITEM_ID, sizeRatio);
        return view;
    }
    Ref<Mech> makeMech(std::initializer_list<std::pair<std::string_view, int32_t>> slots) {
        auto mech = make<Mech>(Mech::ITEM_TYPE_ITEM_ID);
        mech->initialize(100, 0);
        for (const auto& [slot, id] : slots) mech->setSlot(slot, uint32_t(id));
        return mech;
    }
    void tick(KrMechView& view, int ticks) {
        while (ticks-- > 0) view.onEnterFrameTrigger();
    }

    // These IDs have to be declared before the mech below, because members are initialized in the
    // order of their declaration and its slots are filled from them.
    const int32_t torso = addItem("torso", "torso1"), legs = addItem("leg", "leg1"), cannon = addItem("sideWeapon", "cannon1"),
                  launcher = addItem("topWeapon", "rocketLauncher1");
    const Ref<Mech> whole =
        makeMech({{Mech::TORSO, torso}, {Mech::LEG, legs}, {Mech::SIDE_WEAPON_1, cannon}, {Mech::TOP_WEAPON_2, launcher}});
};

TEST_F(MechViewTest, hangsItemsOnTheTorso) {
    for (const double ratio : {1., 0.6}) {
        const auto view = makeView("hanger", ratio);
        bool isBuilt = false;
        view->buildMech(*whole, [&] { isBuilt = true; });
        EXPECT_TRUE(isBuilt);
        const auto pointOf = [&](std::string_view holder, std::string_view anchor) {
            // Maps the anchor's own origin into the coordinates of itemsHolder, so that anchors
            // inside different items can be compared as points of one space.
            return view->holder(holder)->item->itemGrp->find(anchor)->matrixTo(view->itemsHolder.get()).apply(Point{});
        };
        for (const auto& [holder, anchor] : {std::pair(Mech::LEG_1, "mcLeg1"),
                                             {Mech::LEG_2, "mcLeg2"},
                                             {Mech::SIDE_WEAPON_1, "mcSide1"},
                                             {Mech::TOP_WEAPON_2, "mcTop2"}}) {
            // Each item has its joint at mcTorso, and the torso has one anchor for each slot. An
            // item hangs correctly if both fall on the same point, for example mcTorso of the
            // first leg and mcLeg1 of the torso.
            const Point joint = pointOf(holder, "mcTorso"), place = pointOf(Mech::TORSO, anchor);
            EXPECT_NEAR(joint.x, place.x, 1e-6) << holder;
            EXPECT_NEAR(joint.y, place.y, 1e-6) << holder;
        }
        // The bounds are in the view's own coordinates, so adding its y gives the lowest edge as
        // the parent sees it.
        EXPECT_NEAR(view->bounds(view.get()).bottom() + view->y(), 0, 1e-6) << "it stands on the ground";
        EXPECT_TRUE(view->hasSideWeaponAt(1));
        EXPECT_FALSE(view->hasSideWeaponAt(2));
    }
}

TEST_F(MechViewTest, standsOnTheGroundAgainAfterTwoPartLegs) {
    const auto view = makeView();
    // One view is used for both legs on purpose. The first pair ends 20 below the ground, and the
    // second must come back to 0 without keeping anything of that push.
    for (const auto& [leg, push] : {std::pair("legBoss2A", 20), {"leg1", 0}}) {
        view->buildMech(*makeMech({{Mech::TORSO, torso}, {Mech::LEG, addItem("leg", leg)}}));
        EXPECT_NEAR(view->bounds(view.get()).bottom() + view->y(), push, 1e-6) << leg;
    }
}

TEST_F(MechViewTest, changesOnlyWhatIsNew) {
    const auto view = makeView();
    view->buildMech(*whole);
    const auto items = [&] { return std::pair(view->holder(Mech::TORSO)->item, view->holder(Mech::SIDE_WEAPON_1)->item); };
    const auto first = items();
    // Only the side weapon differs and the top weapon is gone. The torso item must therefore stay
    // the same object, the cannon must give way to a new one, and the empty slot must lose its
    // item.
    view->buildMech(*makeMech({{Mech::TORSO, torso}, {Mech::LEG, legs}, {Mech::SIDE_WEAPON_1, addItem("sideWeapon", "sword3")}}));
    const auto second = items();
    EXPECT_EQ(second.first, first.first);
    EXPECT_NE(second.second, first.second);
    EXPECT_FALSE(view->holder(Mech::TOP_WEAPON_2)->item);
    // The flag replaces the torso although its ID is unchanged; the sword is not affected by it
    // and must be kept.
    view->forceRebuildingTorso = true;
    view->rebuildMechStructure();
    EXPECT_NE(items().first, first.first);
    EXPECT_EQ(items().second, second.second);
    view->buildMech(*makeMech({{Mech::LEG, legs}}));
    EXPECT_FALSE(view->holder(Mech::LEG_1)->item) << "nothing without a torso";
}

TEST_F(MechViewTest, takesColoursFromWhereverTheyAre) {
    // Builds a new view for each question, so no paint is left over from the last one. It returns
    // -1 if the torso's colour part is unpainted, otherwise the amount of red that is added.
    const auto redOf = [&](const Ref<KrMechViewManualColors>& colours) {
        const auto view = makeView();
        view->setManualColors(colours);
        view->buildMech(*whole);
        const auto& paint = view->holder(Mech::TORSO)->item->itemGrp->find("mcColor")->effects().colours;
        return paint == ColourChange() ? -1 : int(paint.add[0]);
    };
    const auto colours = make<KrMechViewManualColors>();
    EXPECT_EQ(redOf(nullptr), -1);
    whole->torso_colorID = 209;
    EXPECT_EQ(redOf(nullptr), 0xFF);
    EXPECT_EQ(redOf(colours), -1) << "those that are set by hand count alone";
    colours->setSpecificColorForAll(208);
    EXPECT_EQ(redOf(colours), 0x99);
    // Copies the mech's own colour 209 over the 208 set by hand, so the red goes from 0x99 back to
    // 0xFF.
    colours->setByMechStructure(*whole);
    EXPECT_EQ(redOf(colours), 0xFF);
}

TEST_F(MechViewTest, breathesWithItsFeetOnTheGround) {
    const auto view = makeView();
    view->buildMech(*whole);
    view->breathing->activateBreathing();
    const auto torso = view->holder(Mech::TORSO), leg = view->holder(Mech::LEG_1), arm = view->holder(Mech::SIDE_WEAPON_1);
    // The values at rest must be read before the first tick, since breathing changes both of them.
    const double height = leg->height(), armAtRest = arm->x();
    tick(*view, 40);
    EXPECT_NEAR(torso->y(), -3, 1e-9);
    EXPECT_NEAR(arm->x(), armAtRest - 2.5, 1e-9);
    EXPECT_NEAR(leg->height(), 1.05 * height, 1e-9);
    // The leg moves up by just what it grows, 5% of its height, which is what keeps the foot in
    // place while the body rises.
    EXPECT_NEAR(leg->y(), leg->origin->y - 0.05 * height, 1e-9);
    // Switching the option off freezes the pose instead of resetting it. Once it is on again, 40
    // ticks lead from the held pose back to rest.
    data.gameOptions->breathingEffect = false;
    tick(*view, 10);
    EXPECT_NEAR(torso->y(), -3, 1e-9) << "holds its breath";
    data.gameOptions->breathingEffect = true;
    tick(*view, 40);
    EXPECT_EQ(torso->y(), 0);
    tick(*view, 41);
    EXPECT_NEAR(torso->y(), -3, 1e-9);

    // The local torso is the holder, so the item ID of the same name needs this->. The holder was
    // last seen at -3 and has to be at 0 after this build.
    view->buildMech(*makeMech({{Mech::TORSO, this->torso}}));
    view->breathing->activateBreathing();
    tick(*view, 40);
    EXPECT_EQ(torso->y(), 0) << "not without legs";
    EXPECT_EQ(torso->item->itemGrp->find("mcShutdown")->alpha(), 1);
}

/// A build that waits for a clip must neither show half a mech nor disturb the next one.
TEST_F(MechViewTest, waitsForExtraAssets) {
    // The mcTorso group is the joint by which the weapon is hung on the torso.
    const std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg"><rect width="9" height="9" fill="#FFFFFF"/><g id="mcTorso"/></svg>)";
    // The clip is stored under the item's name with .svg added, which is how the build for
    // newCannon comes to find it.
    data.localStores->saveExternalLibraryLocalStoreData({{"newCannon.svg", {svg.begin(), svg.end()}}});
    const auto later = makeMech({{Mech::TORSO, torso}, {Mech::LEG, legs}, {Mech::SIDE_WEAPON_1, addItem("sideWeapon", "newCannon")}});
    const auto view = makeView();
    std::string built;
    view->buildMech(*later, [&] { built += "later "; });
    // The torso's clip is at hand, but nothing may appear before the cannon's is too.
    EXPECT_FALSE(view->holder(Mech::TORSO)->item);
    client.loop.settle();
    EXPECT_EQ(built, "later ");
    EXPECT_TRUE(view->hasSideWeaponAt(1));

    // A forced torso and a second cannon give the next build something to do. It is overtaken by
    // the build of the other mech before the loop runs, so its callback must never be called and
    // its second weapon never appear.
    view->forceRebuildingTorso = true;
    later->sideWeapon2 = later->sideWeapon1;
    view->buildMech(*later, [&] { built += "given up "; });
    view->buildMech(*whole, [&] { built += "now "; });
    client.loop.settle();
    EXPECT_EQ(built, "later now ");
    EXPECT_FALSE(view->hasSideWeaponAt(2));
}

TEST_F(MechViewTest, standsInTheMiddleOfItsIcon) {
    const auto icon = data.itemPictures->createMechIcon(0, 0, whole, {.size = 90, .noBackground = true, .mirror = true});
    // Mirroring turns a picture over to the other side of its origin, so without a shift to make
    // up for it the box would not begin at 0.
    const Rect box = icon->bounds(nullptr);
    EXPECT_NEAR(box.x, 0, 1e-6) << "mirrored in its place";
    EXPECT_NEAR(box.width, 90, 1e-6);
    const Node* mech = dynamic_cast<Container&>(*icon->itemGrp).childAt(1);
    const Rect inside = mech->bounds(icon.get());
    EXPECT_NEAR(inside.x + inside.width / 2, 45, 2);
    EXPECT_NEAR(inside.height, 90, 2);
}

TEST_F(MechViewTest, carriesHarpoonAndShadowInBattle) {
    const auto view = makeView("battle", 1, true);
    view->buildMech(*whole);
    // The second build of the same mech shows that the harpoon is not added twice.
    view->buildMech(*whole);
    EXPECT_EQ(view->holder(Mech::HARPOON)->childCount(), 1);
    EXPECT_FALSE(view->holder(Mech::HARPOON)->isVisible());
    const auto below = make<Container>();
    below->addChild(view);
    // Puts the view in the middle of the 200 pixels that are scanned below. Setting y to 0 undoes
    // its height above the ground, so resetYPos has to follow.
    view->setPosition(100, 0);
    view->resetYPos();
    int shadow = 0;
    // Row 5 lies below the ground on which the feet stand, so whatever is painted there is counted
    // as shadow.
    for (int x = 0; x < 200; ++x) shadow += pixel(*below, x, 5) != 0;
    EXPECT_GT(shadow, 40);
}
} // namespace
