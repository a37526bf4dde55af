/*
 * Checks the helpers that build parts of screens: buttons and icons put in the place of design
 * placeholders, and texts or icons drawn into a single picture. Panel supplies the placeholders,
 * the holders and the named members that the button factory fills. The picture tests use loose
 * fields and clips without a screen, and check size, pixels and that the sources are left as they
 * were.
 */
#include "client/kit/buttons/KrButton.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/ScreenBitmaps.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

namespace {
/// A screen whose design has places for a button and an icon.
struct Panel final : KrBaseScreen {
    Panel() {
        for (const auto name : {"mcButtonsHolder", "mcIconsHolder"}) addNamed(make<Clip>(), name);
        for (const auto name : {"mcSizer_btnBack", "mcSizer_icon_gold"}) {
            const auto sizer = make<Clip>();
            // The rectangle isn't meant to be seen. It gives the placeholder its size of 120 by
            // 40, which the button has to take over.
            sizer->graphics().fill(0, 0).rect(0, 0, 120, 40);
            sizer->setPosition(100, 50);
            addNamed(sizer, name);
        }
        // Binds the names to the fields, so the factory can set them by text. After that,
        // getMember() and the field give the same object.
        member("btnBack", btnBack);
        member("mc_icon_gold", mc_icon_gold);
    }
    void addNamed(const Ref<Node>& node, std::string_view name) {
        node->setName(name);
        addChild(node);
    }
    Ref<KrButton> btnBack;
    Ref<Clip> mc_icon_gold;
};

Ref<TextField> text(double x, double y) {
    const auto field = make<TextField>();
    field->setSize(40, 20);
    field->setPosition(x, y);
    field->setDefaultFormat({.size = 16, .colour = 0xFFFFFF});
    field->setText("IIII");
    return field;
}
}

TEST(ButtonFactory, fillsPlaceholders) {
    TestClient client;
    const ScreenClass<Panel> panelClass("KrScreenNews");
    auto& panel = dynamic_cast<Panel&>(client.open(SCR_NEWS));
    client.screens().buttonFactory->createButtonFromSizer(SCR_NEWS, "btnBack", "pictureE");
    EXPECT_EQ(panel.btnBack->bounds(&panel), Rect(100, 50, 120, 40));
    EXPECT_EQ(panel.btnBack->parent()->name(), "mcButtonsHolder");
    EXPECT_EQ(panel.getMember("btnBack"), panel.btnBack.get());
    EXPECT_ANY_THROW(client.screens().buttonFactory->createButtonFromSizer(SCR_NEWS, "btnBack", "pictureZ"));
    // The panel has no "mcSizer_btnNext", so there is no place to put the button.
    EXPECT_THROW(client.screens().buttonFactory->createButtonFromSizer(SCR_NEWS, "btnNext", "pictureE"), MissingChild);

    // The short name stands for two others: the place is "mcSizer_icon_gold" and the member that
    // gets the icon "mc_icon_gold".
    client.screens().buttonFactory->createIconFromSizer(SCR_NEWS, "icon_gold", true);
    EXPECT_EQ(panel.mc_icon_gold->parent()->name(), "mcIconsHolder");
}

TEST(ScreenBitmaps, showTextsAsOnePictureWithAnOutline) {
    TestClient client;
    const auto holder = make<Container>();
    const std::vector<Ref<TextField>> fields{text(10, 40), text(50, 20), text(30, 60)};
    const auto draw = [&](std::string_view glow) {
        client.screens().screenBitmaps->createMultipleTextsBitmap("news_title", {fields[0].get(), fields[1].get(), fields[2].get()}, glow,
                                                                  *holder);
        EXPECT_EQ(holder->childCount(), 1) << "the newer picture replaces the older";
        return dynamic_cast<PictureNode*>(holder->childAt(0));
    };
    // Counts pixels that are opaque and fully black. The texts are white, so such pixels can come
    // only from the outline.
    const auto darkPixels = [](const Picture& picture) {
        int count = 0;
        for (int x = 0; x < picture.width(); x++)
            for (int y = 0; y < picture.height(); y++) count += picture.pixel(x, y) == 0xFF000000;
        return count;
    };
    EXPECT_GT(darkPixels(*draw("")->picture()), 20);
    // The area around the three fields of 40 by 20: x runs from 10 to 50 + 40 = 90 and y from 20
    // to 60 + 20 = 80, which gives 80 by 60.
    EXPECT_EQ(draw("")->bounds(holder.get()), Rect(10, 20, 80, 60));
    EXPECT_EQ(darkPixels(*draw(" ")->picture()), 0);
    // Drawing must neither move a field nor leave it in a container.
    EXPECT_EQ(fields[2]->position(), Point(30, 60));
    EXPECT_FALSE(fields[2]->parent());

    client.screens().screenBitmaps->removeMultipleTextsBitmap("news_title");
    // Removing a title that is already gone does nothing, so callers needn't keep track.
    client.screens().screenBitmaps->removeMultipleTextsBitmap("news_title");
    EXPECT_EQ(holder->childCount(), 0);
}

TEST(ScreenBitmaps, haveRoomAroundIcons) {
    TestClient client;
    const auto icon = make<Clip>();
    icon->graphics().fill(0xFF0000).rect(0, 0, 40, 20);
    icon->setPosition(100, 200);
    const auto shown = client.screens().screenBitmaps->createAssetsBitmap({icon.get()}, {}, 15, 15);
    // The margin of 15 goes on all sides: 100 - 15 = 85, 200 - 15 = 185, 40 + 30 = 70 and 20 + 30
    // = 50. The icon's first pixel is therefore at 15, 15 in the picture.
    EXPECT_EQ(shown->bounds(nullptr), Rect(85, 185, 70, 50));
    EXPECT_EQ(shown->picture()->pixel(15, 15), 0xFFFF0000);
    EXPECT_EQ(icon->position(), Point(100, 200));
    // Without assets there is still a node to work with, but it has no picture.
    EXPECT_FALSE(client.screens().screenBitmaps->createAssetsBitmap({}, {}, 15, 15)->picture());
}
