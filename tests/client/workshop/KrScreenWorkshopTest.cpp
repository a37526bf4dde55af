/*
 * Runs the workshop screen against a linked client and server and checks what it shows, what it
 * saves and where it lets the player go. A test first prepares the mechs and settings, then opens
 * the screen, because much is decided on opening, such as the mech and the page shown. Leaving
 * goes through a black screen, so requests are read after waiting for it. Several tests change the
 * player's data behind the open screen and check that it catches up. Which mech or item comes up
 * next depends on state that outlives the screen, in KrUpgradeManager and in screenNotes.
 */
#include "client/workshop/KrScreenWorkshop.h"
#include "client/account/KrLoginManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/workshop/WorkshopDragging.h"
#include "client/workshop/WorkshopEquipment.h"
#include "client/workshop/WorkshopInventory.h"
#include "tests/client/workshop/TestWorkshop.h"

#include <gmock/gmock.h>

TEST_F(TestWorkshop, keepsAPlayerWhoseOtherMechIsTooHeavy) {
    own("torso", {{"weight", 100}, {"HPBase", 300}}, 1, "torso");
    ownReadyMech(2);
    data.mechSettings->weightMax = 1000;
    data.setWeightOverload(0);
    // Mech 2 now weighs 300 + 900 = 1200 with a limit of 1000 and no overload, while mech 1, which
    // is shown first, stays well below.
    own("sideWeapon", {{"weight", 900}}, 2, "sideWeapon2");
    linked.client.screens().addScreen(SCR_WORKSHOP);
    auto& workshop = dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP));
    ASSERT_EQ(workshop.currentMechID(), 1u);
    workshop.backClicked();
    EXPECT_TRUE(isOpened(SCR_WORKSHOP));
    // The screen has turned to the mech that holds the player up, so that he sees which one to
    // change.
    EXPECT_EQ(workshop.currentMechID(), 2u);
    EXPECT_EQ(linked.client.screens().screenConfirmation()->getQuestionOrNotificationType(), "weightBlock");
}

TEST_F(TestWorkshop, goesToAMechThatIsLeftWhenTheServerAllowsFewer) {
    // Opens the second mech from level 1 on, so that the button can lead there.
    data.playerLevels->equipmentUnlockDB["mech2"] = {.total = 2, .level = 1};
    linked.client.screens().addScreen(SCR_WORKSHOP);
    auto& workshop = dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP));
    button(SCR_WORKSHOP, "btnNextMech").dispatch(HIT);
    ASSERT_EQ(workshop.currentMechID(), 2u);
    data.mechSettings->inventoryMaxMechs = 1;
    // The player's data is replaced while mech 2 is still shown, so newPlayerData must move the
    // screen to a mech within the new limit.
    data.playerMechs->createPlayerData(Data::ONLINE_PLAYER_ID); // by a login
    workshop.newPlayerData();
    EXPECT_EQ(workshop.currentMechID(), 1u);
    EXPECT_FALSE(button(SCR_WORKSHOP, "btnNextMech").isVisible());
}

TEST_F(TestWorkshop, keepsWhatWasSentInTheBackgroundAndNeverHeard) {
    ownReadyMech(1);
    const uint32_t weapon = own("sideWeapon", {{"weight", 100}});
    linked.client.screens().addScreen(SCR_WORKSHOP);
    auto& workshop = dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP));
    // Keeps the old data alive after the login has replaced it, as the list of items is read from
    // it.
    const auto before = data.myPlayerData();
    // Plays a login from a server that hasn't heard of the last change: all items come back as
    // they were, with the weapon still unmounted.
    const auto logIn = [&] {
        data.playerMechs->createPlayerData(Data::ONLINE_PLAYER_ID);
        for (const auto& item : before->items) {
            const bool isMounted = item->playerItemID != weapon;
            data.addPlayerItemDataToInventory(Data::ONLINE_PLAYER_ID, item->itemID, item->playerItemID, isMounted, isMounted);
        }
        workshop.newPlayerData();
    };
    const auto mounted = data.getPlayerItemData(Data::ONLINE_PLAYER_ID, weapon);
    // The weapon is mounted in the data alone; keepChanges has to find the difference by itself.
    mounted->equipped = 1;
    mounted->setSlotName("sideWeapon2");
    EXPECT_TRUE(workshop.keepChanges());
    logIn();
    // The item is fetched anew, because the variable mounted still points into the data from
    // before the login.
    EXPECT_EQ(data.getPlayerItemData(Data::ONLINE_PLAYER_ID, weapon)->equipped, 1u);

    EXPECT_TRUE(workshop.keepChanges());
    workshop.changesKept();
    EXPECT_FALSE(workshop.keepChanges()) << "the server knows it now";
}

TEST_F(TestWorkshop, asksBeforeABoughtMechTakesThePlaceOfOneThatWasBuilt) {
    const auto pack = make<KrStarterPackData>();
    data.shopSettings->starterPackData.set(7, pack);
    data.myProfile()->starterPacks->pendingStarterPackMech = 7;
    // Presses the button for a pack with the given torso and tells which dialog came up. The old
    // confirmation is removed first, or its type could be taken for the new answer.
    const auto question = [&](uint32_t torso) {
        pack->torso = pack->leg = torso;
        linked.client.screens().removeScreen(SCR_CONFIRMATION);
        button(SCR_WORKSHOP, "redeemMechBtn").dispatch(HIT);
        return linked.client.screens().screenConfirmation()->getQuestionOrNotificationType();
    };
    linked.client.screens().addScreen(SCR_WORKSHOP);
    EXPECT_EQ(question(1), "pleaseWait") << "the first mech is empty";
    ownReadyMech(1);
    // The question is left unanswered, so the mech stays as it is and the last case can be tried
    // on it.
    EXPECT_EQ(question(1), "customYesNoQuestion");
    // A pack without a torso and leg brings no whole mech, so nothing that was built is displaced
    // and no question is needed.
    EXPECT_EQ(question(0), "pleaseWait") << "single parts";
}

TEST_F(TestWorkshop, showsTheSameMechAgainAfterAnUpgrade) {
    data.mechSettings->weightMax = 1000;
    const uint32_t torso = own("torso", {{"weight", 100}, {"HPBase", 300}}, 2, "torso");
    // Each call replaces the screen, so a reference from an earlier call mustn't be used
    // afterwards.
    const auto open = [&]() -> KrScreenWorkshop& {
        linked.client.screens().removeScreen(SCR_WORKSHOP);
        linked.client.screens().addScreen(SCR_WORKSHOP);
        return dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP));
    };
    open();
    linked.client.screens().tell(SCR_WORKSHOP, "switchMech", 2U);
    KrUpgradeManager::gi()->selectedPlayerItemID = torso;
    tap(SCR_WORKSHOP, "upgardeBtn");
    EXPECT_EQ(open().currentMechID(), 2u);
    // The mech is remembered for one return only; the opening before has used it up.
    EXPECT_EQ(open().currentMechID(), 1u) << "on any other way";

    data.generalSettings.set("mechBuildsMinXPLevel", 1);
    own("torso", {{"weight", 100}, {"HPBase", 300}}, 3, "torso");
    // Empties mech 2, in the item and then in the mech's structure, so that a gap lies before mech
    // 3. Going to the teams closes it, and the mech that was shown as 3 is found again as 2.
    data.getPlayerItemData(0, torso)->resetEquippedData();
    data.playerMechs->updateMechStructure(data.player1PlayerID, 2);
    linked.client.screens().tell(SCR_WORKSHOP, "switchMech", 3U);
    tap(SCR_WORKSHOP, "btnMechBuilds");
    EXPECT_EQ(open().currentMechID(), 2u) << "the same after a look at the teams, where it has moved up";
}

TEST_F(TestWorkshop, offersToConvertALegacyItemThatHasComeOffTheMech) {
    ownReadyMech(1);
    const uint32_t old = own("module", {{"isDeprecated", true}}, 1, "module1");
    linked.client.screens().addScreen(SCR_WORKSHOP);
    EXPECT_FALSE(button(SCR_WORKSHOP, "btnConvertLegacyItems").isVisible());
    // While the module was on the mech the button stayed hidden; taking it off must show the
    // button at once, without reopening the screen.
    dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP)).equipment->unEquipItem(old);
    EXPECT_TRUE(button(SCR_WORKSHOP, "btnConvertLegacyItems").isVisible());
}

TEST_F(TestWorkshop, showsWhatTheShopAboveItHasBrought) {
    const ScreenClass<NotingScreen> shop{"KrScreenGlobalShop"};
    ownReadyMech(1);
    linked.client.screens().addScreen(SCR_WORKSHOP);
    linked.client.screens().addScreen(SCR_GLOBAL_SHOP); // unclaimed boxes wait there
    linked.client.tick(2);
    // The leg and the pending mech go straight into the data while the shop covers the workshop.
    // Nothing tells the workshop, so it has to look again when the shop closes.
    const uint32_t leg = own("leg", {});
    data.myProfile()->starterPacks->pendingStarterPackMech = 7;
    linked.client.screens().removeScreen(SCR_GLOBAL_SHOP);
    linked.client.tick(2);
    const auto& list = *dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP)).inventory->inventoryTileList;
    // A tile ID below 0 would mean that the leg isn't in the list.
    EXPECT_GE(list.findTileIDByTileListItemID(leg), 0);
    EXPECT_TRUE(button(SCR_WORKSHOP, "redeemMechBtn").isVisible());
}

TEST_F(TestWorkshop, isSavedOnTheWayFromAFullInventoryToTheUpgrades) {
    KrLoginManager::gi()->endLoginFlow();
    linked.client.screens().removeScreen(SCR_WELCOME_BACKGROUND); // the player is in the game
    ownReadyMech(1);
    const uint32_t module = own("module", {}, 1, "module1");
    linked.client.screens().addScreen(SCR_WORKSHOP);
    // Leaves a change that isn't saved yet, which the way to the upgrades must not lose.
    dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP)).equipment->unEquipItem(module);
    linked.client.screens().addScreen(SCR_INVENTORY_FULL);
    // Clears what was sent so far, so that the update found below must come from pressing
    // btnUpgrade.
    linked.requests();
    button(SCR_INVENTORY_FULL, "btnUpgrade").dispatch(HIT);
    linked.client.waitForBlackScreen();
    EXPECT_THAT(linked.requests(), testing::Contains("KRV_INVENTORY_UPDATE_MECHS"));
    EXPECT_GE(KrUpgradeManager::gi()->selectedPlayerItemID, 0) << "the way back leads to the workshop";
}

TEST_F(TestWorkshop, leavesNoGapBeforeASecondMechOnTheThirdPlatform) {
    KrLoginManager::gi()->endLoginFlow();
    linked.client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
    own("torso", {{"weight", 100}, {"HPBase", 300}}, 1, "torso");
    own("torso", {{"weight", 100}, {"HPBase", 300}}, 3, "torso");
    // Opens the workshop, goes back and returns only what was sent on leaving. The first call of
    // requests drops what opening has sent.
    const auto requestsOnTheWayBack = [&] {
        linked.client.screens().addScreen(SCR_WORKSHOP);
        linked.requests();
        dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP)).backClicked();
        linked.client.waitForBlackScreen();
        return linked.requests();
    };
    // Place 2 is empty between mechs 1 and 3, so a new order is sent.
    EXPECT_THAT(requestsOnTheWayBack(), testing::Contains("KRV_INVENTORY_CHANGE_MECHS_ORDER"));
    own("torso", {{"weight", 100}}, 2, "torso"); // one that is being built keeps its place
    EXPECT_THAT(requestsOnTheWayBack(), testing::Not(testing::Contains("KRV_INVENTORY_CHANGE_MECHS_ORDER")));
}

TEST_F(TestWorkshop, leavesNoGapInTheTeamsEither) {
    KrLoginManager::gi()->endLoginFlow();
    linked.client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
    own("torso", {{"weight", 100}, {"HPBase", 300}}, 1, "torso");
    ownReadyMech(3);
    data.generalSettings.set("mechBuildsMinXPLevel", 1);
    linked.client.screens().addScreen(SCR_WORKSHOP);
    linked.client.screens().tell(SCR_WORKSHOP, "switchMech", 3U);
    linked.requests();
    // Here the way leads to the teams and not back, and the order must be sent all the same, as
    // the teams are built from the mechs' places.
    tap(SCR_WORKSHOP, "btnMechBuilds");
    EXPECT_THAT(linked.requests(), testing::Contains("KRV_INVENTORY_CHANGE_MECHS_ORDER"));
    EXPECT_EQ(data.screenNotes->workshop_mechID, 2u) << "where the same mech stands when he comes back";
}

TEST_F(TestWorkshop, opensAtThePageOfTheItemThatIsSelected) {
    constexpr int32_t ITEMS = 60, ROWS = 3;
    std::vector<uint32_t> weapons;
    for (int i = 0; i < ITEMS; ++i) weapons.push_back(own("sideWeapon", {}));
    // The middle item, index 30 of 60, lies far enough down that the first page can't show it.
    KrUpgradeManager::gi()->selectedPlayerItemID = weapons[ITEMS / 2]; // as the upgrades leave it
    linked.client.screens().addScreen(SCR_WORKSHOP);
    const KrTileList& list = *dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP)).inventory->inventoryTileList;
    const int32_t row = list.getItemRow(list.findTileIDByTileListItemID(weapons[ITEMS / 2]));
    // On the first page the check below would hold even if the list had never moved.
    EXPECT_GE(row, ROWS);
    // Whole division gives the first row of the page that holds the item: row 7, for example,
    // gives 7 / 3 * 3 = 6.
    EXPECT_EQ(list.getCurrentRow(), row / ROWS * ROWS);
}

/// What the main menu has sent while the player stayed there.
TEST_F(TestWorkshop, isntAwaitedAnyMoreWhenTheLinkIsBack) {
    const ScreenClass<NotingScreen> options{"KrScreenExtraOptions"};
    KrLoginManager::gi()->endLoginFlow();
    const auto hub = linked.client.screens().screenTransitionsManager();
    // Index 0 is no mech; the entries for places 1 and 2 are exchanged, so there is an order to
    // send.
    hub->mechOrderToSave = {0, 2, 1, 3, 4, 5, 6};
    hub->sendChanges();
    ASSERT_THAT(linked.requests(), testing::ElementsAre("KRV_INVENTORY_CHANGE_MECHS_ORDER"));
    // No answer to the order ever comes. New player data must end the waiting, or the next screen
    // wouldn't open.
    HoldsPlayerData::tellOfNewData();
    hub->extraOptions();
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_EXTRA_OPTIONS));
}

TEST_F(TestWorkshop, takesNoItemThatHasNoSlot) {
    ownReadyMech(1);
    const uint32_t enhancer = own("enhancer", {});
    // The group that own gives to side weapons replaces the enhancer's own.
    data.getItemByPlayerItemID(enhancer)->setGrp("sword1");
    linked.client.screens().addScreen(SCR_WORKSHOP);
    auto& workshop = dynamic_cast<KrScreenWorkshop&>(linked.client.screen(SCR_WORKSHOP));
    KrDraggingManager::gi()->initialize();
    // The pointer moves in stage coordinates, so the area is asked for in them too; its centre is
    // surely over the mech.
    const Rect mech = workshop.mcMechItemHitArea.bounds(nullptr);
    workshop.dragging->dragItem(WorkshopDragging::DRAG_TYPE_INVENTORY, enhancer, 0);
    linked.client.stage->pointerMove({mech.x + mech.width / 2, mech.y + mech.height / 2});
    workshop.dragging->release();
    EXPECT_EQ(data.getPlayerItemData(Data::ONLINE_PLAYER_ID, enhancer)->equipped, 0);
}
