/*
 * Plays the hangar steps of the tutorial without real screens. The fixture starts local data with
 * an empty inventory and opens the workshop with a screen that takes notes. A test sets the
 * tutorial level and the items, has the manager refresh, and then asks it which item may be
 * dragged or chosen. The refresh comes first because the answers follow from what it found.
 */
#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerProfile.h"
#include "client/managers/KrTutorialManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/singlePlayer/KrCampaignMechsHelper.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
using Mechs = KrCampaignMechsHelper;

struct TutorialSteps : testing::Test {
    TutorialSteps() {
        data.initializeLocalMode();
        data.myPlayerData()->items.clear();
        client.open(SCR_WORKSHOP);
        // Notes from opening the workshop are thrown away, so a later count holds just what the
        // test caused.
        NotingScreen::takeNotes();
    }
    KrPlayerItemData& give(int32_t itemID, uint32_t mech = 0) {
        auto item = make<KrPlayerItemData>();
        item->itemID = itemID;
        item->equipped = mech;
        data.myPlayerData()->items.push_back(item);
        // The inventory shares the item, so the reference stays good and a test can equip it
        // afterwards.
        return *item;
    }
    int32_t& level() { return data.myProfile()->tutorialLevel; }

    // Declared before the client, so these names lead to the noting screen from the moment it is
    // built.
    const ScreenClass<NotingScreen> workshop{"KrScreenWorkshop"}, upgrade{"KrScreenHangerUpgrade"};
    TestClient client;
    KrDataManager& data = *KrDataManager::getInstance();
    KrTutorialManager& tutorial = *KrTutorialManager::getInstance();
};
}

TEST_F(TutorialSteps, haveTheFirstMechBuiltItemByItem) {
    auto& torso = give(Mechs::getTutorial_hanger1_torso());
    auto& leg = give(Mechs::getTutorial_hanger1_leg());
    auto& weapon = give(Mechs::getTutorial_hanger1_sideWeapon());
    level() = 0;
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(level(), 1);
    EXPECT_EQ(tutorial.workshop_equipItemID(), torso.itemID);
    // With torso and leg both on mech 1, the side weapon is the one piece left to ask for.
    torso.equipped = leg.equipped = 1;
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(tutorial.workshop_equipItemID(), weapon.itemID);
    EXPECT_EQ(tutorial.workshop_equipItemEquipmentID(), 1) << "wherever it is dropped";
    EXPECT_FALSE(tutorial.workshop_upgradeButtonVisible());

    weapon.equipped = 1;
    tutorial.refreshWorkshopTutorial();
    tutorial.refreshWorkshopTutorial(); // while the mech is celebrated
    EXPECT_EQ(level(), 2);
    EXPECT_EQ(tutorial.workshop_equipItemID(), 9999) << "nothing more can be dragged";
    EXPECT_EQ(NotingScreen::takeNotes().size(), 1u) << "one celebration, or two battles would begin";
}

TEST_F(TutorialSteps, leaveTheWorkshopAloneBetweenThem) {
    level() = 7;
    tutorial.refreshWorkshopTutorial();
    // -1 means that no item is asked for here, unlike the 9999 above, which matches no item and so
    // blocks dragging.
    EXPECT_EQ(tutorial.workshop_equipItemID(), -1);
    level() = 1; // but the items haven't been handed out
    tutorial.refreshWorkshopTutorial();
    EXPECT_EQ(tutorial.workshop_equipItemID(), -1);
}

TEST_F(TutorialSteps, haveATorsoBoostedWithTheTwoOldOnes) {
    level() = KrTutorialManager::TUTORIAL_LEVEL_FUSION;
    tutorial.refreshUpgradeTutorial();
    EXPECT_TRUE(tutorial.upgrade_canSelectTargetItem(Mechs::getTutorial_hanger5_torso()));
    EXPECT_FALSE(tutorial.upgrade_canSelectTargetItem(Mechs::getTutorial_hanger1_torso()));
    EXPECT_FALSE(tutorial.upgrade_canSelectSourceItem(Mechs::getTutorial_hanger2_torso(), 0)) << "one after the other";
    EXPECT_TRUE(tutorial.upgrade_canSelectSourceItem(Mechs::getTutorial_hanger1_torso(), 0));
    // The second argument decides which torso is due: at 0 it is the one from hangar 1, at 2 that
    // one is refused.
    EXPECT_FALSE(tutorial.upgrade_canSelectSourceItem(Mechs::getTutorial_hanger1_torso(), 2));
    tutorial.hangerUpgradeClicked();
    EXPECT_EQ(level(), KrTutorialManager::TUTORIAL_LEVEL_MISSION3);
    EXPECT_FALSE(tutorial.upgrade_isInventoryEnabled());
    // The level has moved on to the third mission, so even the torso that was the right target is
    // refused now.
    tutorial.refreshUpgradeTutorial();
    EXPECT_FALSE(tutorial.upgrade_canSelectTargetItem(Mechs::getTutorial_hanger5_torso()));
}
