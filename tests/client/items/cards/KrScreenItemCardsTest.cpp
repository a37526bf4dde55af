/*
 * Plays through the screen that lets item cards out of a box, from the falling box to the moment
 * the screen closes. The fixture opens it with newly made items, and the tests then advance the
 * client tick by tick until cards or the OK button appear. Clicks are made by calling the screen's
 * own handlers by name. Other screens are replaced by a NotingScreen where a test has to know what
 * they were told or must keep the real one away.
 */
#include "client/items/cards/KrScreenItemCards.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using testing::Contains;
using testing::ElementsAre;
using Cards = KrScreenItemCards;

struct ItemCards : TestItems {
    ItemCards() {
        client.waitForBlackScreen();
        client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
        data.playersProfile.at(data.player1PlayerID)->level = 20;
        // Drops what was noted during the start, so that a test reads its own notes.
        NotingScreen::takeNotes();
    }
    int32_t item(int32_t rarity, std::string_view type = "torso") { return addItem(type, "torso1", {{"specialStatus", rarity}}); }
    // Makes a new catalogue item for each rarity and owns one copy of it, so both lists run in
    // parallel and a place in one belongs to the same place in the other. The cast throws if
    // another kind of screen was opened.
    Cards& openBox(const std::vector<int32_t>& rarities, int32_t packageID = 1001, bool tapToOpen = false, bool extraCard = false) {
        std::vector<int32_t> items;
        std::vector<uint32_t> playerItems;
        for (const int32_t rarity : rarities) {
            items.push_back(item(rarity));
            playerItems.push_back(own(items.back()));
        }
        return dynamic_cast<Cards&>(client.open(SCR_ITEM_CARDS, items, playerItems, packageID, tapToOpen, extraCard));
    }
    /// Until it happens; answers how many ticks it took.
    int wait(const std::function<bool()>& happened) {
        // Ends a wait for something that never comes. The failed expectation doesn't stop the
        // test, so the caller goes on with 400 as the answer.
        constexpr int LONGEST = 400;
        int ticks = 0;
        // The condition is asked before the first tick, so something that has happened already
        // takes 0 ticks.
        for (; ticks < LONGEST && !happened(); ticks++) client.tick();
        EXPECT_LT(ticks, LONGEST) << "it never happened";
        return ticks;
    }
    void turnAll(Cards& screen) {
        wait([&] { return !screen.cards.itemCards().empty(); });
        // The cards must be out before this loop, since their number is read from the screen and
        // an empty list would turn nothing.
        for (size_t i = 0; i < screen.cards.itemCards().size(); i++) screen.call("itemCardClicked", std::vector<Argument>{i});
    }
    bool isOpened() { return client.screens().isScreenOpened(SCR_ITEM_CARDS); }
    // The front may still be null, so it is tested before its visibility.
    static bool isFaceUp(const KrItemCard& card) { return card.mcCardFront && card.mcCardFront->isVisible() && !card.isBackVisible(); }
};

TEST_F(ItemCards, areTurnedByTapsAndThenTheOpenerIsTold) {
    const ScreenClass<NotingScreen> reward("KrScreenDisplayReward");
    client.screens().addScreen(SCR_DISPLAY_REWARD);
    Cards& screen = openBox({0, 3});
    EXPECT_EQ(screen.highestRarity(), 3u);
    const int ticks = wait([&] { return !screen.cards.itemCards().empty(); });
    // The four stages add up to 73 ticks, and 69 to 77 are accepted.
    EXPECT_NEAR(ticks, 12 + 10 + 34 + 17, 4) << "falls, stands, opens, gives";
    turnAll(screen);
    wait([&] { return screen.btnOK->isVisible(); });
    for (const auto& card : screen.cards.itemCards()) {
        EXPECT_TRUE(isFaceUp(*card));
        // Turning moves and scales a card, so these two show that it has come to rest in its
        // place.
        EXPECT_EQ(card->scaleX(), 1);
        EXPECT_EQ(card->y(), 0);
    }
    screen.call("OKClicked");
    EXPECT_FALSE(isOpened());
    EXPECT_THAT(NotingScreen::takeNotes(), Contains("DisplayReward.itemCardsScreenClosed"));
}

TEST_F(ItemCards, comeOutOfABoxThatWaitsForItsTap) {
    Cards& screen = openBox({1}, 1001, true);
    client.tick(8);
    EXPECT_FALSE(screen.box.waitingForBoxClick()) << "it is still falling";
    // This tap comes too early and must not be remembered. An unattended box gives its cards after
    // about 73 ticks, so one that still waits after 120 more has ignored it.
    screen.box.itemBoxClickedSub();
    client.tick(120);
    EXPECT_TRUE(screen.box.waitingForBoxClick());
    EXPECT_TRUE(screen.child("mcFinger").operator Node&().isVisible());
    screen.box.itemBoxClickedSub();
    EXPECT_FALSE(screen.box.waitingForBoxClick());
    wait([&] { return !screen.cards.itemCards().empty(); });
}

// Skipping brings the card of package 1 at once, so the wait below takes 0 ticks. Package 4 still
// has no card after the skip and needs more than 4300 milliseconds, counted in ticks.
TEST_F(ItemCards, canBeHadAtOnceExceptFromTheFortuneBox) {
    for (const int32_t packageID : {1, 4}) {
        Cards& screen = openBox({4}, packageID);
        client.tick(2);
        screen.box.skip();
        EXPECT_EQ(screen.cards.itemCards().size(), packageID == 1 ? 1u : 0u);
        const int ticks = wait([&] { return !screen.cards.itemCards().empty(); });
        EXPECT_EQ(ticks > 4300 / TestClient::MILLISECONDS_PER_TICK, packageID == 4) << "its light runs first";
        client.screens().removeScreen(SCR_ITEM_CARDS);
    }
}

// Nobody clicks a card here, and the OK button appears all the same.
TEST_F(ItemCards, ofALargeBoxLieInTwoRowsAndTurnThemselvesTheBestLast) {
    Cards& screen = openBox({4, 0, 2, 1, 0, 3});
    wait([&] { return screen.btnOK->isVisible(); });
    std::vector<uint32_t> rarities;
    for (const auto& card : screen.cards.itemCards()) rarities.push_back(card->rarity);
    EXPECT_THAT(rarities, ElementsAre(0, 0, 1, 2, 3, 4));
    // The item of rarity 4 was owned first and got id 100. Sorting moves it to the end, and its id
    // has to move with it, or cards and owned items would no longer match.
    EXPECT_EQ(screen.playerItemIDs.back(), 100u) << "what the player owns goes along";
    EXPECT_EQ(screen.cards.itemCards().back()->parent()->scaleX(), 0.65);
}

TEST_F(ItemCards, ofAVeryLargeBoxAreDealtInHandsThatCanBeRead) {
    std::vector<int32_t> rarities(39, 0);
    rarities.push_back(4);
    Cards& screen = openBox(rarities);
    // The highest rarity is that of the whole box, known before the hand with that card is dealt.
    EXPECT_EQ(screen.highestRarity(), 4u);
    // Forty cards are shared out evenly over three hands, the larger one first. OK leads to the
    // next hand and closes the screen after the last.
    for (const size_t hand : {14, 13, 13}) {
        ASSERT_TRUE(isOpened());
        wait([&] { return screen.btnOK->isVisible(); });
        EXPECT_EQ(screen.cards.itemCards().size(), hand);
        EXPECT_EQ(screen.cards.itemCards()[0]->parent()->scaleX(), 0.65);
        screen.call("OKClicked");
    }
    EXPECT_FALSE(isOpened());

    // Sixteen cards and the extra one make seventeen, so the box is split and the first hand holds
    // eight.
    Cards& withExtraCard = openBox(std::vector<int32_t>(16), 1001, false, true);
    wait([&] { return withExtraCard.btnOK->isVisible(); });
    EXPECT_EQ(withExtraCard.cards.itemCards().size(), 8u) << "a seventeenth would lie beyond the edge";
}

/// The parts in the box are compared with its parts.
TEST_F(ItemCards, findTheMechInFrontToBeTheFirst) {
    // The assignment yields the member itself, so order refers to the manager's own list and shows
    // when opening the screen has emptied it.
    auto& order = client.screens().screenTransitionsManager()->mechOrderToSave = {0, 2, 1, 3, 4, 5, 6};
    openBox({0});
    EXPECT_TRUE(order.empty()) << "it is on its way to the server";
}

TEST_F(ItemCards, nameTheRarity) {
    // The name follows specialStatus: the item with 5 is a torso, too, but is called a perk.
    for (const auto& [rarity, name] : {std::pair{0, "Common"}, {4, "Mythical"}, {5, "Perk"}, {10, "Divine"}}) {
        const auto card = make<KrItemCard>();
        card->initialize(item(rarity), false, true);
        const TextField& shown = card->child("txtRarity");
        EXPECT_EQ(shown.text(), name);
    }
}

// What the server says counts for nothing before the video has been seen.
TEST_F(ItemCards, oneMoreCanBeHadForAVideo) {
    enum Way { Item, NoItem, Refused };
    for (const Way way : {Item, NoItem, Refused}) {
        SCOPED_TRACE(way);
        const ScreenClass<NotingScreen> video("KrScreenWatchRewardedVideo");
        Cards& screen = openBox({1, 0}, 1, false, true);
        turnAll(screen);
        wait([&] { return client.screens().isScreenOpened(SCR_YES_NO_POPUP); });
        EXPECT_EQ(screen.cards.itemCards().size(), 3u);
        EXPECT_EQ(screen.cards.itemCards()[2]->rarity, KrItemCard::EXTRA_CARD);
        EXPECT_FALSE(screen.btnOK->isVisible());
        // Closes the question without an answer. A click on the extra card has to bring it back,
        // because the OK button is hidden as long as the offer stands.
        client.screens().removeScreen(SCR_YES_NO_POPUP);
        screen.call("itemCardClicked", std::vector<Argument>{2});
        ASSERT_TRUE(client.screens().isScreenOpened(SCR_YES_NO_POPUP)) << "there would be no way on";
        auto& popup = client.screen(SCR_YES_NO_POPUP);
        popup.child(way == Refused ? "btnNo" : "btnYes").operator Node&().dispatch(HIT);
        client.screens().removeScreen(SCR_YES_NO_POPUP);
        if (way == Item) {
            // Holding the old back keeps it alive, so a new clip can't get the same address and
            // pass for the old one.
            const Ref<Clip> offer = screen.cards.itemCards()[2]->mcCardBack;
            screen.call("onVideoWatched", std::vector<Argument>{std::vector<int32_t>{item(2)}, std::vector<uint32_t>{777}});
            EXPECT_NE(screen.cards.itemCards()[2]->mcCardBack, offer) << "it would still ask for a video";
            screen.call("itemCardClicked", std::vector<Argument>{2});
            wait([&] { return screen.btnOK->isVisible(); });
            EXPECT_TRUE(isFaceUp(*screen.cards.itemCards()[2]));
            EXPECT_EQ(screen.playerItemIDs.back(), 777u);
            screen.call("OKClicked");
        } else if (way == NoItem) {
            // After a failed video the screen closes by itself. In the Refused round the answer No
            // is enough for that.
            KrPubSub::pub(MESSAGE_REWARDED_VIDEO_FAILED);
        }
        client.tick();
        EXPECT_FALSE(isOpened());
    }
}

TEST_F(ItemCards, giveWayToADirectorAndIgnoreUnknownItems) {
    const ScreenClass<NotingScreen> reward("KrScreenDisplayReward");
    client.screens().addScreen(SCR_DISPLAY_REWARD);
    client.screens().openRefreshed(SCR_ITEM_CARDS, std::vector<int32_t>{99999}, std::vector<uint32_t>{1}, 1);
    EXPECT_FALSE(isOpened()) << "a box without anything that this version knows";
    NotingScreen::takeNotes();
    openBox({1, 2});
    // Long enough for the cards to be out when the director starts. The screen then closes without
    // telling the reward screen, unlike after a click on OK.
    client.tick(100);
    KrPubSub::pub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS);
    client.tick();
    EXPECT_FALSE(isOpened());
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Not(Contains("DisplayReward.itemCardsScreenClosed")));
}
}
