/*
 * Plays the steps of the tutorial in the workshop, at the upgrade and on the way into a battle.
 * The level in the profile and the `equipped` of the items decide what KrTutorialManager asks for
 * next, so the tests change these, refresh the manager and read its answers. Steps replaces both
 * screens with ones that just take notes. Where the dragging finger or the end of a celebration
 * matters, Workshop takes the place of the first.
 */
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/kit/lists/KrTileList.h"
#include "client/screens/ScreenNavigation.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/device/EventTracker.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"
#include "tests/runtime/clips/Drawn.h"

namespace {
using Mechs = KrCampaignMechsHelper;

/// Celebrates until the test says that it has ended.
struct Workshop final : KrBaseScreen {
    Workshop() {
        member("inventoryTileList", inventoryTileList);
        member("mcDraggingFinger", mcDraggingFinger);
        member("inventoryPlaceHolder", inventoryPlaceHolder);
        member("mechViewHolder", mechViewHolder);
        handler("tutorialTasksCompletedTaunt", &Workshop::tutorialTasksCompletedTaunt);
        // The finger's way is reckoned from these two places: it starts at the list's and ends
        // near the mech's.
        inventoryPlaceHolder->setPosition({500, 50});
        mechViewHolder->setPosition({200, 300});
    }
    // Keeps the answer instead of giving it, so that a test can look at the time before the
    // celebration ends.
    void tutorialTasksCompletedTaunt(Answer<> followUp) { celebrationEnded = std::move(followUp); }
    void show(std::initializer_list<uint32_t> playerItemIDs) {
        KrTileList::Items cells;
        for (const uint32_t id : playerItemIDs)
            cells.push_back({id, [] {
                                 const auto cell = make<KrTileListItem>();
                                 cell->initialize(50, 40, nullptr, {}, {}, false);
                                 return cell;
                             }});
        inventoryTileList = make<KrTileList>();
        // Three rows in one column, each cell 50 wide and 40 high, so the second item lies 40
        // further down.
        inventoryTileList->initialize(cells, 3, 1, 50, 40);
    }

    Ref<KrTileList> inventoryTileList;
    // The states are the labels for the items to drag. The shape covers the point that a test
    // probes for input, which would otherwise miss the finger anyway.
    Ref<Clip> mcDraggingFinger = drawn("<g id='mcShutdown'><rect width='400' height='400'/></g>", "data-states='torso1 leg1 weapon1'");
    Ref<Container> inventoryPlaceHolder = make<Container>(), mechViewHolder = make<Container>();
    Answer<> celebrationEnded;
};

struct Steps : testing::Test {
    Steps() {
        data.initializeLocalMode();
        // Each test starts without items, so it knows exactly what the player owns.
        data.myPlayerData()->items.clear();
        client.open(SCR_WORKSHOP);
        // Throws away what opening the screen has noted; later counts begin at zero.
        NotingScreen::takeNotes();
    }
    KrPlayerItemData& give(int32_t itemID, uint32_t mech = 0) {
        auto item = make<KrPlayerItemData>();
        item->itemID = itemID;
        item->equipped = mech;
        // The first item gets 1, the next 2; the numbers stay distinct as long as nothing is
        // removed from the list.
        item->playerItemID = uint32_t(data.myPlayerData()->items.size()) + 1;
        data.myPlayerData()->items.push_back(item);
        // The list holds references to items, so this one stays valid when the list grows.
        return *item;
    }
    // Writing through this reference goes past setTutorialLevel, so no items are handed out and
    // nothing is reported.
    int32_t& level() { return data.myProfile()->tutorialLevel; }

    // Declared before the client, so the replacements are in place before it is made and outlast
    // it.
    const ScreenClass<NotingScreen> workshop{"KrScreenWorkshop"}, upgrade{"KrScreenHangerUpgrade"};
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    KrTutorialManager& tutorial = *KrTutorialManager::gi();
};
}

TEST_F(Steps, haveTheFirstMechBuiltItemByItem) {
    auto& torso = give(Mechs::getTutorial_hanger1_torso());
    auto& leg = give(Mechs::getTutorial_hanger1_leg());
    auto& weapon = give(Mechs::getTutorial_hanger1_sideWeapon());
    level() = 0;
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(level(), 1);
    EXPECT_EQ(tutorial.workshop_equipItemID(), torso.itemID);
    // With torso and leg mounted the weapon is what remains, as the order is torso, leg, weapon.
    torso.equipped = leg.equipped = 1;
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(tutorial.workshop_equipItemID(), weapon.itemID);
    EXPECT_EQ(tutorial.workshop_equipItemEquipmentID(), 1) << "wherever it is dropped";
    EXPECT_FALSE(tutorial.workshop_upgradeButtonVisible());

    weapon.equipped = 1;
    tutorial.refreshWorkshopTutorial();
    // By now the level has risen to 2, and a repeated refresh mustn't start the celebration again.
    tutorial.refreshWorkshopTutorial(); // while the mech is celebrated
    EXPECT_EQ(level(), 2);
    EXPECT_EQ(tutorial.workshop_equipItemID(), 9999) << "nothing more can be dragged";
    EXPECT_EQ(NotingScreen::takeNotes().size(), 1u) << "one celebration, or two battles would begin";
}

TEST_F(Steps, leaveTheWorkshopAloneBetweenThem) {
    level() = 7;
    tutorial.refreshWorkshopTutorial();
    // Here -1 says that the tutorial asks for no item, unlike the 9999 that locks them all during
    // a celebration.
    EXPECT_EQ(tutorial.workshop_equipItemID(), -1);
    level() = 1; // but the items haven't been handed out
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(tutorial.workshop_equipItemID(), -1);
}

/// A battle may be lost, and the game closed before its reward has been seen.
TEST_F(Steps, bringWhatTheyNeedOnceEach) {
    const auto count = [&](int32_t itemID) {
        return std::ranges::count(data.myPlayerData()->items, itemID, [](const auto& item) { return item->itemID; });
    };
    // No battle is fought and no reward shown, so whatever a step needs has to come from
    // setTutorialLevel itself.
    for (int32_t next = 1; next <= KrTutorialManager::TUTORIAL_LEVEL_FUSION; ++next) tutorial.setTutorialLevel(next);
    for (const int32_t itemID :
         {Mechs::getTutorial_hanger1_torso(), Mechs::getTutorial_hanger2_torso(), Mechs::getTutorial_hanger3_sideWeapon(),
          Mechs::getTutorial_hanger4_module(), Mechs::getTutorial_hanger5_drone()})
        EXPECT_EQ(count(itemID), 1) << itemID;
    // A set drops duplicates, so equal sizes prove that no two items share their number.
    std::set<uint32_t> ids;
    for (const auto& item : data.myPlayerData()->items) ids.insert(item->playerItemID);
    EXPECT_EQ(ids.size(), data.myPlayerData()->items.size());
}

TEST_F(Steps, haveATorsoBoostedWithTheTwoOldOnes) {
    level() = KrTutorialManager::TUTORIAL_LEVEL_FUSION;
    tutorial.refreshUpgradeTutorial();
    EXPECT_TRUE(tutorial.upgrade_canSelectTargetItem(Mechs::getTutorial_hanger5_torso()));
    EXPECT_FALSE(tutorial.upgrade_canSelectTargetItem(Mechs::getTutorial_hanger1_torso()));
    EXPECT_FALSE(tutorial.upgrade_canSelectSourceItem(Mechs::getTutorial_hanger2_torso(), 0)) << "one after the other";
    // The oldest torso has to go first, and into place 0; the same one is refused for place 2.
    EXPECT_TRUE(tutorial.upgrade_canSelectSourceItem(Mechs::getTutorial_hanger1_torso(), 0));
    EXPECT_FALSE(tutorial.upgrade_canSelectSourceItem(Mechs::getTutorial_hanger1_torso(), 2));
    // The click alone moves the level on, and with that the inventory is closed at once.
    tutorial.hangerUpgradeClicked();
    EXPECT_EQ(level(), KrTutorialManager::TUTORIAL_LEVEL_MISSION3);
    EXPECT_FALSE(tutorial.upgrade_isInventoryEnabled());
    tutorial.refreshUpgradeTutorial();
    EXPECT_FALSE(tutorial.upgrade_canSelectTargetItem(Mechs::getTutorial_hanger5_torso()));
}

TEST_F(Steps, showHowAnItemIsDragged) {
    const ScreenClass<Workshop> workshopWithList{"KrScreenWorkshop"};
    // The open screen is still of the noting kind; it has to go before the new class can take its
    // place.
    client.screens().removeScreen(SCR_WORKSHOP);
    auto& screen = dynamic_cast<Workshop&>(client.open(SCR_WORKSHOP));
    const Clip& finger = *screen.mcDraggingFinger;
    auto& torso = give(Mechs::getTutorial_hanger1_torso());
    auto& leg = give(Mechs::getTutorial_hanger1_leg());
    auto& weapon = give(Mechs::getTutorial_hanger1_sideWeapon());

    screen.show({leg.playerItemID, torso.playerItemID});
    tutorial.refreshWorkshopTutorial();
    // The torso is second in the list, so its cell starts at 40 below the placeholder's 50, which
    // gives 90.
    EXPECT_EQ(finger.position(), (Point{500, 90}));
    EXPECT_FALSE(screen.mcDraggingFinger->inputAt({5, 5})) << "the item beneath can be taken at once";
    client.loop.advance(830);
    EXPECT_EQ(finger.position(), (Point{200, 200}));
    // A minute is far more than the leg's finger gets below: the first item's hint goes on until
    // the player has followed it.
    client.loop.advance(60000);
    EXPECT_TRUE(finger.isVisible()) << "until the torso is mounted";

    torso.equipped = 1;
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(finger.currentLabel(), "leg1");
    client.loop.advance(5000);
    EXPECT_TRUE(finger.isVisible());
    // That makes 6.5 seconds for the leg, by which time its rounds are over.
    client.loop.advance(1500);
    EXPECT_FALSE(finger.isVisible()) << "four times";

    leg.equipped = 1;
    tutorial.refreshWorkshopTutorial();
    // The list was filled with leg and torso alone. The weapon is still asked for, but there is no
    // cell from which the finger could start.
    EXPECT_EQ(tutorial.workshop_equipItemID(), weapon.itemID) << "although the list shows other items";
    EXPECT_FALSE(finger.isVisible());
}

TEST_F(Steps, leadFromTheFirstMechIntoABattle) {
    const ScreenClass<Workshop> workshopThatCelebrates{"KrScreenWorkshop"};
    const ScreenClass<NotingScreen> battle{"KrScreenBattle"};
    client.screens().removeScreen(SCR_WORKSHOP);
    level() = KrTutorialManager::TUTORIAL_LEVEL_LONE_BATTLE1;
    auto& screen = dynamic_cast<Workshop&>(client.open(SCR_WORKSHOP));
    tutorial.refreshWorkshopTutorial();
    EXPECT_FALSE(client.screens().screenNavigation->isBattleOpened());
    // The answer is moved out of the screen before it runs, because it closes the workshop that
    // holds it.
    std::exchange(screen.celebrationEnded, {})();
    EXPECT_TRUE(client.screens().screenNavigation->isBattleOpened());
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_WORKSHOP));
}

TEST_F(Steps, areReportedOnceEach) {
    struct Tracker final : EventTracker {
        bool isSupported() const override { return true; }
        void setAttribute(const std::string&, const std::string&, bool) override {}
        void trackAction(const Action& action) override {
            // Other actions may be tracked on the way, so just those that set a level are kept.
            if (action.action == "SetLevel") levels.push_back(int(action.value));
        }
        std::vector<int> levels;
    };
    const auto tracker = make<Tracker>();
    EventTracker::use(tracker);
    level() = 0;
    for (int step = 1; step <= KrTutorialManager::TUTORIAL_LEVEL_COMPLETED; ++step) {
        tutorial.setTutorialLevel(step);
        // The repetition must add nothing to the list.
        tutorial.setTutorialLevel(step);
    }
    // The tracker is set for the whole program, so it has to be taken back before other tests run.
    EventTracker::use(nullptr);
    // The last step is reported as 14, although the profile stores it as 114.
    EXPECT_THAT(tracker->levels, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14));
    EXPECT_EQ(level(), 114);
}
