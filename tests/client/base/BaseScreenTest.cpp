/*
 * Checks the base-building screen from the outside: taps go in through structureClicked and
 * flowerMenuButtonClicked, and the outcome is read from the visible ring buttons, the open
 * question, the gold and the open requests. BaseScreenTest swaps in a whole base with useBase or
 * have, and plays both ends of the link with ask and answer. BaseLessonTest instead follows the
 * tutorial by clicking whatever it points at. Both work on the one KrDataManager. Where time
 * matters, a test sets the clock first and then publishes MESSAGE_SECOND_PASSED.
 */
#include "client/account/KrLoginManager.h"
#include "client/base/BaseOrders.h"
#include "client/base/KrBaseBuildingStructureData.h"
#include "client/base/KrScreenBaseBuildingMain.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/OpenRequests.h"
#include "runtime/input/PointerEvent.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/base/TestBase.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// LinkedClient is a base class, so it is fully built before the data member asks for
// KrDataManager::gi() and before the constructor body runs.
struct BaseScreenTest : testing::Test, LinkedClient {
    BaseScreenTest() {
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.set(data.player1PlayerID, make<KrPlayerProfile>());
        data.myProfile()->gold = 10'000;
        // The mine has dug for 1000 seconds, which at 300 an hour is about 83 gold, and the
        // factory's three items have no time left, so both places have something to collect.
        useBase({{"1", mineSince(1000)}, {"2", factoryWith(3, 0)}}, 2);
        client.screens().addScreen(SCR_BASE_BUILDING_MAIN);
        requests();
    }
    // Looked up anew at each call; the cast to a reference throws std::bad_cast if another class
    // of screen stands there.
    KrScreenBaseBuildingMain& screen() { return dynamic_cast<KrScreenBaseBuildingMain&>(client.screen(SCR_BASE_BUILDING_MAIN)); }
    // Gives the names of the buttons that can be seen, disabled variants included, so a test also
    // notices a button that should not be there. A closed ring gives an empty list.
    std::vector<std::string> offered() {
        std::vector<std::string> names;
        if (!screen().mcFlowerMenu.isVisible()) return names;
        for (const auto& button : screen().mcFlowerMenu.children())
            if (button->isVisible() && button->name().starts_with("btn")) names.push_back(button->name());
        return names;
    }
    void have(std::initializer_list<std::pair<std::string_view, Value>> structures, int hqLevel = 1) {
        useBase(structures, hqLevel);
        client.loop.settle(); // which closes what was said about the old one
    }
    // Settles the loop first, because a question may open only after queued work has run. An empty
    // string means that no confirmation screen is open.
    std::string question() {
        client.loop.settle();
        return client.screens().isScreenOpened(SCR_CONFIRMATION) ? client.screens().screenConfirmation()->getQuestionOrNotificationType()
                                                                 : "";
    }
    // Sends the request straight through the socket manager, without the ring, so a test can
    // choose fields and order freely.
    void ask(const char* name, std::initializer_list<std::pair<std::string_view, Value>> fields) {
        remote.socketM->sendObjectToSocket(name, fields);
        client.loop.settle();
    }
    // Plays the server's reply. A state that is nothing makes the status false and leaves
    // baseState out, which is how the tests express a refusal.
    void answer(const char* name, const Value& state, const char* error = "") {
        Value message = Value::object({{"cmd", name}, {"status", !state.isNothing()}, {"error", error}});
        if (!state.isNothing()) message.set("baseState", state);
        server->send(Value::object({{"data", message}}));
        client.loop.settle();
    }
    int32_t gold() { return data.myProfile()->gold; }
    KrDataManager& data = *KrDataManager::gi();
};

TEST_F(BaseScreenTest, theRingOffersWhatCanBeDoneThere) {
    screen().structureClicked(2);
    EXPECT_THAT(offered(), UnorderedElementsAre("btnInfo", "btnCollectItems", "btnProduce", "btnUpgradeDisabled"));
    client.tick(20);
    // A set of whole-number positions: two buttons at the same spot would count once, and the size
    // would fall below four.
    std::set<std::pair<int, int>> places;
    for (const std::string& name : offered()) {
        const Node& button = screen().mcFlowerMenu.button(name);
        places.emplace(int(button.x()), int(button.y()));
    }
    EXPECT_EQ(places.size(), 4u) << "none hides another";
    screen().structureClicked(2);
    EXPECT_THAT(offered(), IsEmpty()) << "a second tap closes it";
    screen().structureClicked(5);
    EXPECT_THAT(offered(), ElementsAre("btnBuild"));
    screen().flowerMenuButtonClicked(KrBaseBuildingFlowerMenu::BTN_BUILD);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_BASE_BUILDING_STRUCTURES_MENU));
    EXPECT_THAT(offered(), IsEmpty());
}

TEST_F(BaseScreenTest, saysWhatIsInTheWay) {
    // Taps a place, presses a button of its ring and returns the type of the question that this
    // raised.
    const auto refusalOf = [&](uint32_t position, std::string_view button) {
        screen().structureClicked(position);
        screen().flowerMenuButtonClicked(button);
        return question();
    };
    EXPECT_EQ(refusalOf(2, KrBaseBuildingFlowerMenu::BTN_UPGRADE), "customMessage");
    // The queue is empty from here on, so the refusals that follow can't come from items lying in
    // it.
    have({{"2", factoryWith(0, 0)}}, 1);
    EXPECT_EQ(refusalOf(2, KrBaseBuildingFlowerMenu::BTN_UPGRADE), "baseBuilding_hqLevelTooLow");
    // The explicit place 0 replaces the level 1 headquarters that useBase puts in first. Its own
    // upgrade has 99 seconds left.
    have({{"0", hqOf(2, TEST_TIME + 99)}, {"2", factoryWith(0, 0)}});
    EXPECT_EQ(refusalOf(2, KrBaseBuildingFlowerMenu::BTN_UPGRADE), "baseBuilding_anotherUpgradeInProgress");
    have({{"1", mineSince(0)}, {"2", factoryWith(0, 0)}}, 1);
    // Place 7 is empty, and the tap alone raises the question, with no button pressed.
    screen().structureClicked(7);
    EXPECT_EQ(question(), "baseBuilding_cannotBuildAnotherStructure");
    have({{"1", mineSince(0)}, {"3", mineSince(0)}, {"2", factoryWith(0, 0)}, {"4", factoryWith(0, 0)}}, 3);
    screen().structureClicked(7);
    EXPECT_EQ(question(), "customMessage") << "there is no level to name";
}

TEST_F(BaseScreenTest, anOpenRingKnowsWhatHasEnded) {
    // Takes the structure by value, so the helper can set the end of the upgrade on its own
    // parameter and hand it back.
    const auto upgraded = [](Value structure, double end) {
        structure.set("upgradeFinishTime", end);
        return structure;
    };
    have({{"1", upgraded(mineSince(0), TEST_TIME + 99)}, {"2", upgraded(factoryWith(0, 0), TEST_TIME + 9)}});
    screen().structureClicked(2);
    EXPECT_THAT(offered(), UnorderedElementsAre("btnInfo", "btnProduceDisabled", "btnSkip"));
    // One second past the factory's end at TEST_TIME + 9, while the mine's upgrade runs on to
    // TEST_TIME + 99. The ring is not tapped again: the published second alone has to change its
    // buttons.
    data.setCurrentTime(TEST_TIME + 10);
    KrPubSub::pub(MESSAGE_SECOND_PASSED);
    client.loop.settle();
    EXPECT_THAT(offered(), UnorderedElementsAre("btnInfo", "btnProduce", "btnUpgradeDisabled"));
    EXPECT_EQ(screen().display(2).find<Clip>("mcBase")->currentLabel(), "selected");

    screen().structureClicked(1);
    EXPECT_THAT(offered(), UnorderedElementsAre("btnInfo", "btnSkip"));
    // 12 seconds at 300 an hour make 1 gold, and 1200 seconds below make 100. Only the larger sum
    // takes btnSkip out of the ring, which stays open through both changes of base.
    have({{"1", upgraded(mineSince(12), TEST_TIME + 99)}});
    EXPECT_THAT(offered(), UnorderedElementsAre("btnInfo", "btnCollectGold", "btnSkip")) << "a little gold is no reason to wait";
    have({{"1", upgraded(mineSince(1200), TEST_TIME + 99)}});
    EXPECT_THAT(offered(), UnorderedElementsAre("btnInfo", "btnCollectGold"));
}

/// A new player who has come to the base, and what he is led to.
struct BaseLessonTest : testing::Test {
    // An offline newcomer in the tutorial. The settings, the profile and the tutorial level are in
    // place before the base screen is added, so the screen finds them when it opens.
    BaseLessonTest() {
        data.generalSettings.set("enableBaseBuilding", 1);
        data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
        data.player1PlayerID = KrDataManager::LOCAL_PLAYER_ID;
        data.playersProfile.set(data.player1PlayerID, make<KrPlayerProfile>());
        data.myProfile()->gold = 10'000;
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_SHOP1;
        data.setCurrentTime(TEST_TIME);
        client.screens().addScreen(SCR_BASE_BUILDING_MAIN);
    }
    // Moves the clock by any span in one jump and publishes a single second, as if the game had
    // slept in between.
    void pass(double seconds) {
        data.setCurrentTime(data.currentTime() + seconds);
        KrPubSub::pub(MESSAGE_SECOND_PASSED);
        client.tick(100);
    }
    /// Taps on what the lesson shows, which has to be there.
    void follow() {
        client.tick(100);
        // The Ref keeps the node alive through its own click, even if the click makes the tutorial
        // point elsewhere.
        const Ref<Node> shown = KrTutorialManager::gi()->onlyClickableClip;
        // A failed ASSERT leaves only this method, so the calling test goes on with its next step.
        ASSERT_TRUE(shown && shown->isOnDisplay() && shown->isVisible());
        // A place in the base is clicked through its hit area. Anything else has to be a
        // KrBasicButton, or the cast throws.
        if (auto* place = dynamic_cast<KrBaseBuildingStructureDisplay*>(shown.get()))
            place->find("mcGeneralHitArea")->dispatch(POINTER_CLICK);
        else
            dynamic_cast<KrBasicButton&>(*shown).injectClick();
        client.loop.settle();
    }
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
};

// He may put the device away for as long as he likes, at every step.
TEST_F(BaseLessonTest, waitsForThePlayer) {
    constexpr double HOURS = 3600;
    // Eight steps with nine hours before each, 72 hours in all. Together they have to finish
    // exactly one tutorial level and cost 5000 gold; this fixture does not load testRules, so that
    // sum is not made of its prices.
    for (int step = 0; step < 8; ++step) {
        SCOPED_TRACE(step);
        pass(9 * HOURS);
        follow();
    }
    EXPECT_EQ(data.myProfile()->tutorialLevel, KrTutorialManager::TUTORIAL_LEVEL_SHOP1 + 1);
    EXPECT_EQ(data.myProfile()->gold, 5000);
}

// The ring stays open while the server sends another base.
TEST_F(BaseScreenTest, bearsThatAStructureIsGone) {
    screen().structureClicked(2);
    // Leaves nothing but the headquarters at place 0, so the open ring belongs to a place that no
    // longer has a structure.
    useBase({});
    client.loop.settle();
    using Menu = KrBaseBuildingFlowerMenu;
    // The first press meets the ring of the vanished factory, and the later ones come when it is
    // already closed. None may bring it back or open the info screen.
    for (const std::string_view button : {Menu::BTN_UPGRADE, Menu::BTN_COLLECT_ITEMS, Menu::BTN_PRODUCE, Menu::BTN_INFO}) {
        screen().flowerMenuButtonClicked(button);
        EXPECT_THAT(offered(), IsEmpty()) << button;
    }
    EXPECT_THAT(client.screens().getOpenedScreens(), testing::Not(testing::Contains(SCR_BASE_BUILDING_STRUCTURE_INFO)));
}

TEST_F(BaseScreenTest, everyAnswerTakesThePriceOfItsOwnRequest) {
    const Value built = Value::object({{"0", hqOf(2)}, {"3", mineSince(0)}});
    // Type 2 is the mine, which costs 250. The gold stays at 10'000 while the request is open and
    // falls to 9750 with the answer; a refused request costs nothing.
    ask("KRV_BASE_BUILD_STRUCTURE", {{"position", 3}, {"type", 2}});
    EXPECT_EQ(gold(), 10'000);
    answer("KRV_BASE_BUILD_STRUCTURE", built);
    EXPECT_EQ(gold(), 9750);
    ask("KRV_BASE_BUILD_STRUCTURE", {{"position", 4}, {"type", 2}});
    answer("KRV_BASE_BUILD_STRUCTURE", {}, "No room");
    EXPECT_EQ(gold(), 9750);
    EXPECT_EQ(question(), "customMessage");

    const Value one = Value::object({{"0", hqOf(2)}, {"2", factoryWith(1, 900)}});
    ask("KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", {{"position", 2}, {"itemType", 1}, {"amount", 1}});
    // Both requests are open at once. The first answer takes the 2500 that a level 1 factory asks
    // for an item, 9750 to 7250, and the second gives the same 2500 back.
    ask("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", {{"position", 2}, {"amount", 1}});
    answer("KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", one);
    EXPECT_EQ(gold(), 7250);
    answer("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", built);
    EXPECT_EQ(gold(), 9750);
    EXPECT_EQ(question(), "") << "a new base closes what was said about the old one";
    answer("KRV_BASE_UPGRADE_STRUCTURE", built);
    EXPECT_EQ(gold(), 9750) << "nobody has asked";
    answer("KRV_BASE_OPT_IN", {}, "for the log");
    EXPECT_EQ(question(), "customMessage");
    // Clears away the question of the refusal before, so that the urgent message is the only one
    // open when the next base arrives.
    for (const auto name : {SCR_CONFIRMATION, SCR_WELCOME_BACKGROUND}) client.screens().removeScreen(name);
    client.screens().screenConfirmation()->displayUrgentMessage("playerHasBeenKicked");
    client.tick(20);
    answer("KRV_BASE_UPDATE_STATE", one);
    EXPECT_EQ(question(), "playerHasBeenKicked") << "which has nothing to do with the base";
}

TEST_F(BaseScreenTest, fasterTapsThanAnswersTakeNoItemTwice) {
    KrLoginManager::gi()->endLoginFlow();
    // Two items with 1800 seconds left, at 900 seconds each, so neither is finished and both can
    // still be removed.
    have({{"2", factoryWith(2, 1800)}});
    screen().structureClicked(2);
    // No answer comes between the taps, so the queue still shows two items at each of them.
    // Requests already open have to be counted against it, or four would go out.
    for (int tap = 0; tap < 4; ++tap) screen().orders->notifyRemoveItemFromQueueRequested(1);
    EXPECT_EQ(remote.openRequests->count("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE"), 2u);
}

TEST_F(BaseScreenTest, changesWhenItsTimeHasCome) {
    // 598 seconds make 49.8 gold and 600 make 50, so the sign has to appear between the two.
    useBase({{"1", mineSince(598)}});
    client.loop.settle();
    const auto& sign = *screen().display(1).mcCollectIndicator;
    EXPECT_FALSE(sign.isVisible());
    data.setCurrentTime(TEST_TIME + 2);
    KrPubSub::pub(MESSAGE_SECOND_PASSED);
    client.loop.settle();
    // Asks for the display again instead of using the earlier reference, so the check holds
    // whatever the update did with the old sign.
    EXPECT_TRUE(screen().display(1).mcCollectIndicator->isVisible());
}
