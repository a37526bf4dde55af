/*
 * Drives the global shop screen, its cards and the purchase dialog through a test client. The Shop
 * tests fill the row with numbered cards, then tap or drag on the stage, and read the result from
 * the row's position and from the IDs that the select callback collects. The ShopCard tests fill
 * one card's data first and build a view from it afterwards, or hand the card to the item info
 * screen together with a callback for buying.
 */
#include "client/game/KrPlayerProfile.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/mech/KrMechStructure.h"
#include "client/shop/KrGlobalShopTab.h"
#include "client/shop/KrScreenGlobalShop.h"
#include "client/shop/KrScreenShopItemInfo.h"
#include "client/shop/KrShopItemView.h"
#include "client/texts/KrLanguageManager.h"
#include "tests/client/TestItems.h"

namespace {
using testing::ElementsAre;
using Card = KrShopItemViewData;

template<class Part> Part& part(const Clip& of, std::string_view name) { return of.child(name); }

struct Shop : TestItems {
    Shop() {
        client.tick(60); // until the cover has gone
        shop.onSelect({client.client.get(), [this](const Ref<Card>& card) { picked.push_back(card->id); }});
    }
    // Cards get the IDs 1 to count, so a target of 0 points at none of them. The second one is
    // disabled, which tells a tap on it from a tap on its neighbours.
    void show(int count, bool resetScroll = true, int32_t target = 0) {
        ShopCards cards;
        for (int id = 1; id <= count; ++id) {
            cards.push_back(make<Card>());
            cards.back()->id = id;
            cards.back()->isDisabled = id == 2;
        }
        shop.setItems(cards, resetScroll, target);
        client.tick();
    }
    /// Moves a finger along the row by so much in each tick.
    void drag(std::initializer_list<double> steps) {
        Point at{400, 300};
        client.stage->pointerDown(at);
        client.tick();
        for (const double step : steps) {
            // Steps add up: {30, -30} goes from 400 to 430 and back to 400. With a tick after each
            // move, a step is also the finger's speed per tick.
            client.stage->pointerMove(at = {at.x + step, at.y});
            client.tick();
        }
        client.stage->pointerUp(at);
    }

    KrScreenGlobalShop& shop = dynamic_cast<KrScreenGlobalShop&>(client.open(SCR_GLOBAL_SHOP));
    const Node& row = shop.child("mcTileListHolder");
    // The row's place before any cards are shown. Members are initialised in the order of
    // declaration, so shop and row have to stand above it.
    const double origin = row.x();
    std::vector<double> picked;
};

TEST_F(Shop, picksTheCardUnderATap) {
    show(10);
    client.touch({300, 300}); // the second one is disabled
    client.touch({500, 300});
    client.touch({500, 465}); // beneath the cards
    EXPECT_THAT(picked, ElementsAre(3));

    shop.blockNextMobileClick = true; // something closed over the shop by this touch
    client.touch({500, 300});
    client.tick();
    client.touch({60, 300});
    EXPECT_THAT(picked, ElementsAre(3, 1));

    drag({30, -30}); // there and back is no tap
    EXPECT_EQ(picked.size(), 2u);
}

TEST_F(Shop, rowFollowsTheFingerAndGlidesOn) {
    show(10);
    drag({-60, -60, -60, -60, -60, -60});
    const double released = row.x();
    client.tick(100);
    EXPECT_LT(row.x(), released - 1000) << "from the highest speed it glides far";
    // Ten cards of 218 make 2180, of which 784 are in view, so the row may go at most 1396 to the
    // left.
    EXPECT_GE(row.x(), origin - (2180 - 784));
    client.touch({400, 300});
    EXPECT_EQ(picked.size(), 1u) << "at rest";
    drag({60, 60, 60});
    client.tick(3);
    // The row still glides after three ticks, so this touch without movement ends the glide and
    // picks nothing.
    drag({0, 0, 0, 0});
    EXPECT_EQ(picked.size(), 1u) << "a finger only stops it";

    const double scrolled = row.x();
    show(10, false);
    EXPECT_EQ(row.x(), scrolled);
    show(10);
    EXPECT_EQ(row.x(), origin);
    show(2);
    // Two cards take 436 of 784; half of the remaining 348 puts the row 174 to the right.
    EXPECT_EQ(row.x(), origin + (784 - 2 * 218) / 2.0) << "a few stand in the middle";
    drag({-60, -60, -60});
    EXPECT_EQ(row.x(), origin + (784 - 2 * 218) / 2.0);
    EXPECT_EQ(picked.size(), 1u) << "a swipe is no tap here either";
    client.touch({220, 300});
    EXPECT_EQ(picked.size(), 2u) << "nothing glides that would have to stop first";
}

TEST_F(Shop, rowBringsTheCardThatItPointsAtIntoSight) {
    show(10, true, 3);
    EXPECT_EQ(row.x(), origin);
    show(10, true, 5);
    // Card 5 ends at 1090, 306 beyond the view, and the row moves just that far. Card 3 above ends
    // at 654 and needs no move.
    EXPECT_EQ(row.x(), origin - (5 * 218 - 784));
    show(10, false, 2);
    // Card 2 begins at 218, left of the view after the move by 306, so now its left edge is
    // brought to the border.
    EXPECT_EQ(row.x(), origin - 218) << "from the other side";
}

TEST_F(Shop, iconTabsMakeRoomForTheMarkedOne) {
    data.generalSettings = Value::object({{"useShopIconTabs", 1}});
    shop.setTabs({{0, "Tokens"}, {1, "Item boxes", 150}, {2, "Gold", 3}, {3, "Customize"}});
    shop.selectCategoryTab(1);
    Container& holder = shop.child("mcTabsHolder");
    std::map<int32_t, double> places;
    for (int i = 0; i < holder.childCount(); ++i) {
        const auto& tab = dynamic_cast<KrGlobalShopTab&>(*holder.childAt(i));
        places[tab.id] = tab.x();
    }
    // A plain tab takes 76 and the marked one 230: 76 + 230 = 306, then 306 + 76 = 382.
    EXPECT_THAT(places, ElementsAre(std::pair(0, 0), std::pair(1, 76), std::pair(2, 306), std::pair(3, 382)));
    EXPECT_EQ(dynamic_cast<KrGlobalShopTab&>(*holder.childAt(holder.childCount() - 1)).id, 1) << "on top";
}

struct ShopCard : TestItems {
    Ref<KrShopItemView> view() {
        const auto view = make<KrShopItemView>();
        view->setData(card);
        return view;
    }
    static std::string text(const KrShopItemView& view, std::string_view field) { return part<TextField>(view, field).text(); }
    const Ref<Card> card = make<Card>();
};

TEST_F(ShopCard, countsDownInThePlaceOfThePrice) {
    card->timerEnd = 3600;
    card->timerCompleteText = "CLAIM";
    const auto view = this->view();
    EXPECT_EQ(text(*view, "txtTimeLeftBottom"), "1:00:00");
    EXPECT_FALSE(part<Node>(*view, "mcPriceWithIcon").isVisible());
    client.loop.advance(1000);
    EXPECT_EQ(text(*view, "txtTimeLeftBottom"), "59:59");

    card->timerEnd = 2;
    const auto ending = this->view();
    client.loop.advance(2000);
    EXPECT_EQ(text(*ending, "txtTimeLeftBottom"), "CLAIM");
}

TEST_F(ShopCard, showsTheFormerPriceAndTheDiscount) {
    card->applayCostTokens(900, 1200);
    // The percentage is shown as given, not worked out from the prices: 900 instead of 1200 would
    // be 25% off.
    card->applyChainDiscount(15, 60);
    const auto view = this->view();
    EXPECT_TRUE(part<Node>(*view, "mcPriceWithIcon").isVisible());
    EXPECT_TRUE(part<Node>(*view, "mcDefaultPriceWithIcon").isVisible());
    EXPECT_EQ(part<TextHolder>(*view, "mcSaleTitle").text(), "15% OFF");
    EXPECT_EQ(part<TextHolder>(*view, "mcSaleTimer").text(), "01:00");
}

TEST_F(ShopCard, longNamesOfADiscountStandBesideItsCountdown) {
    data.setLanguageID(KrLanguageManager::LANGUAGE_HUNGARIAN);
    card->applyChainDiscount(20, 60);
    const auto view = this->view();
    const auto &title = part<Clip>(*view, "mcSaleTitle"), &timer = part<Clip>(*view, "mcSaleTimer");
    const TextField& sign = title.child("textField");
    // Middle of the text in the card's coordinates, taking it as centred in its field; half the
    // text width to either side gives its edges.
    const double middle = title.x() + sign.x() + sign.width() / 2;
    EXPECT_EQ(sign.text(), "20% KEDVEZMÉNY");
    EXPECT_LT(middle + sign.textWidth() / 2, timer.x());
    EXPECT_GT(middle - sign.textWidth() / 2, 0);
}

TEST_F(ShopCard, isBoughtByWhoCanPay) {
    std::vector<uint32_t> bought;
    const BuyShopCard buy{client.client.get(), [&](const Ref<Card>&, uint32_t count) { bought.push_back(count); }};
    // 10,000 gold pays for one at 3,400 but not for the 17,000 of several, so the second press
    // leaves the screen open and doesn't reach the callback.
    card->price = "3,400";
    data.myProfile()->gold = 10000;
    const auto press = [&](const char* className, std::string_view button) {
        client.screens().addScreen(SCR_SHOP_ITEM_INFO, true, className);
        client.screens().tell(SCR_SHOP_ITEM_INFO, "refreshScreen", card, buy);
        part<Node>(client.screen(SCR_SHOP_ITEM_INFO), button).dispatch(HIT);
    };
    press("KrScreenShopItemInfo", "btnBuy");
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_SHOP_ITEM_INFO));
    press("KrScreenShopItemInfoTwoOptions", "btnBuySeveral"); // 17,000
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_SHOP_ITEM_INFO));
    EXPECT_THAT(bought, ElementsAre(1));
}
}
