/*
 * Plays whole visits to the upgrade screen on a linked client and server. The fixture gives the
 * online player three equal weapons, a paint and a relic, open() brings the screen up, and tap()
 * hands it inventory clicks. The first tap picks the target, later ones put materials in or take
 * them out, and a tap on the target lets it go again. The button sends a request, and outside the
 * tutorial gold and items change when the server's answer arrives, which confirm() plays.
 */
#include "client/upgrade/KrScreenHangerUpgrade.h"

#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/mech/MechSettings.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/shop/KrShopManager.h"
#include "client/upgrade/BoostFigures.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/upgrade/KrOneClickBoostProperties.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/MassSelection.h"
#include "client/upgrade/UpgradeCosts.h"
#include "client/upgrade/UpgradeInventory.h"
#include "tests/client/workshop/TestWorkshop.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Data = KrDataManager;

struct UpgradeScreenTest : TestWorkshop {
    UpgradeScreenTest() {
        user().gold = 10000;
        user().level = 5;
        // The first pair is spelled out so that the list's element type can be deduced from it;
        // the second can then be a bare brace list. Both kits are entered here first, as the
        // inventory items made below refer to them by itemID.
        for (const auto& [itemID, kind] : {std::pair(PAINT, "color"), {RELIC, "ascension"}}) {
            const auto kit = make<KrItemData>();
            kit->itemID = itemID;
            kit->type = "kit";
            kit->subType = kind;
            kit->setGrp("kit_power1");
            data.itemsDB.set(itemID, kit);
        }
        // The comma operator runs these calls from left to right, so the ids rise from weapon to
        // relic.
        weapon = own(WEAPON), other = own(WEAPON), spare = own(WEAPON), paint = own(PAINT), relic = own(RELIC);
    }
    KrPlayerProfile& user() { return *data.playersProfile[Data::ONLINE_PLAYER_ID]; }
    // Hides the base class's own(), which takes a type and fields, so tests that want that one
    // must write TestWorkshop::own. lastID is raised before use and therefore holds the id of the
    // newest item made here; the scrolling test counts back from it.
    uint32_t own(int32_t itemID) { return data.addPlayerItemDataToInventory(Data::ONLINE_PLAYER_ID, itemID, ++lastID); }
    // Goes through the real transition: the screen exists once the black screen has passed, and
    // gets 20 more frames before a test touches it. The cast throws if another class is open under
    // that name. What requests() returns is dropped, so tests look at what is sent after opening.
    KrScreenHangerUpgrade& open() {
        linked.client.screens().screenTransitionsManager()->upgrade();
        linked.client.waitForBlackScreen();
        auto& screen = dynamic_cast<KrScreenHangerUpgrade&>(linked.client.screen(SCR_HANGER_UPGRADE));
        linked.client.tick(20);
        linked.requests();
        return screen;
    }
    // Calls the click handler directly, without a touch on the stage. For an item that isn't
    // listed the tile id is negative, yet the handler still gets the item's id, so tests can also
    // try items that the list doesn't offer.
    void tap(KrScreenHangerUpgrade& screen, uint32_t playerItemID) {
        KrTileList& list = *screen.inventory->inventoryTileList;
        screen.inventory->onInventoryItemClicked(list.findTileIDByTileListItemID(playerItemID), playerItemID);
    }
    static KrIntractable& button(KrScreenHangerUpgrade& screen) { return screen.child("btnUpgrade"); }
    // The answer names the command and nothing else. What was boosted, with what and for how much
    // must therefore still be known to the client from its own request.
    void confirm() {
        linked.server->send(Value::object({{"data", Value::object({{"cmd", "KRV_LOBBY_FUSION_MULTIPLE_ITEMS"}})}}));
        linked.client.loop.settle();
    }

    static constexpr int32_t WEAPON = 29655, PAINT = 1301, RELIC = 1216;
    // As members these last for the whole test: they are made after the TestWorkshop base and
    // before the constructor's body, and go before the base does.
    const ScreenClass<NotingScreen> result{"KrScreenHangerBoostComplete"}, shop{"KrScreenGlobalShop"}, workshop{"KrScreenWorkshop"};
    uint32_t weapon, other, spare, paint, relic;
};
}

// Follows one boost from choice to result. A request must go out once, nothing may change before
// the answer, and afterwards the same item stays chosen.
TEST_F(UpgradeScreenTest, asksTheServerOnceAndWaitsForItsWord) {
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    EXPECT_TRUE(screen.isBoosting());
    // A target alone isn't enough, the button needs a material too.
    EXPECT_FALSE(button(screen).isEnabled());
    tap(screen, other);
    tap(screen, spare);
    tap(screen, other); // and back again
    tap(screen, relic); // refused
    // other went in and out again and the relic was never accepted, which leaves spare. Were a
    // second tap not to take an item out, other would be listed here as well.
    EXPECT_THAT(screen.currentUpgradePanel()->getSourcePlayerItemIDs(), ElementsAre(spare));
    linked.client.screens().removeScreen(SCR_CONFIRMATION);

    // The second click comes while the first request is still unanswered and must not send
    // another; the count of one below depends on it.
    button(screen).injectClick();
    button(screen).injectClick();
    linked.client.loop.settle();
    const auto requests = linked.server->received();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0], Value::object({{"cmd", "KRV_LOBBY_FUSION_MULTIPLE_ITEMS"},
                                          {"sourcePlayerItemIDs", Value::list({spare})},
                                          {"targetPlayerItemID", weapon}}));
    // Player 0 has the inventory that own() fills. The weapon must keep its old itemID here, or
    // the client would have run ahead of the server.
    EXPECT_EQ(data.getPlayerItemData(0, weapon)->itemID, WEAPON) << "not yet";

    // Read before the answer, because the sources that make up the cost are cleared when the boost
    // is completed.
    const int32_t cost = screen.currentUpgradePanel()->cost();
    confirm();
    EXPECT_EQ(data.getPlayerItemData(0, weapon)->itemID, data.itemsDB[WEAPON]->upgradeToItemID);
    EXPECT_EQ(user().gold, 10000 - cost);
    EXPECT_FALSE(data.getPlayerItemData(0, spare));
    // Called by hand in place of the result screen's end. The player item keeps its id through the
    // boost although its itemID is now that of the next level, so it can stay the target.
    screen.call("onUpgradeComplete");
    EXPECT_EQ(screen.targetPlayerItemID(), weapon) << "to go on with";
    EXPECT_EQ(screen.currentUpgradePanel()->getNumOfSource(), 0u);
    tap(screen, weapon);
    EXPECT_FALSE(screen.currentUpgradePanel());
}

// A request that is dropped must not leave the button locked. The item is removed before
// newPlayerData is called, since that is when the screen compares its choice with the inventory:
// target and spare are kept, other is dropped.
TEST_F(UpgradeScreenTest, aLostLinkSetsItFreeAndLeavesTheChoice) {
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    tap(screen, other);
    tap(screen, spare);
    button(screen).injectClick();
    KrUpgradeManager::gi()->forgetRequest(); // as new data do
    data.removePlayerItemData(Data::ONLINE_PLAYER_ID, other);
    screen.call("newPlayerData");
    EXPECT_EQ(screen.targetPlayerItemID(), weapon);
    EXPECT_THAT(screen.currentUpgradePanel()->getSourcePlayerItemIDs(), ElementsAre(spare)) << "what is still there";
    EXPECT_TRUE(button(screen).isEnabled());
}

// The shop lies over the upgrade screen while gold and inventory change. Once it is removed, the
// screen below must show both, although its target was chosen before.
TEST_F(UpgradeScreenTest, showsWhatTheShopHasCostAndBrought) {
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    linked.client.screens().addScreen(SCR_GLOBAL_SHOP); // as unclaimed boxes do
    linked.client.tick(2);
    // Only the id is taken here, and the purchase below brings the item in under it. The weapon
    // from the box is added by own() instead, so both ways into the inventory are tried.
    const uint32_t bought = ++lastID;
    data.itemsDB[PAINT]->costGold = 6000;
    KrShopManager::gi()->buyItemSuccess({bought}, PAINT);
    const uint32_t fromBox = own(WEAPON);
    linked.client.screens().removeScreen(SCR_GLOBAL_SHOP);
    linked.client.tick(2);
    const TextField& gold = screen.child("txtGold");
    // 10000 less the price of 6000, written with a separator for thousands.
    EXPECT_EQ(gold.text(), "4,000");
    // Found tiles count from 0, a negative id means that the item isn't listed.
    for (const uint32_t id : {bought, fromBox}) EXPECT_GE(screen.inventory->inventoryTileList->findTileIDByTileListItemID(id), 0);
}

TEST_F(UpgradeScreenTest, offersOnlyWhatTheItemTakes) {
    // Having powerToUpgrade and a price is what makes this module boostable; the next one has
    // neither and must be offered no materials.
    const uint32_t module = TestWorkshop::own("module", {{"upgradeGoldCost", 10}, {"powerToUpgrade", 100}});
    const uint32_t maxed = TestWorkshop::own("module", {}), powerKit = TestWorkshop::own("kit", {{"subType", "power"}});
    KrScreenHangerUpgrade& screen = open();
    tap(screen, powerKit);
    EXPECT_FALSE(screen.currentUpgradePanel()) << "it is for others";
    // Chooses the target, notes which kinds of material are listed, and taps it again. Without
    // that second tap the next target would be taken for a material of this one. The space after
    // "items" stays when no paint follows, hence the "items " expected for the module.
    const auto offered = [&](uint32_t target) {
        tap(screen, target);
        const auto has = [&](uint32_t id) { return screen.inventory->inventoryTileList->findTileIDByTileListItemID(id) >= 0; };
        const std::string kinds = std::string(has(other) ? "items " : "") + (has(paint) ? "paint" : "");
        tap(screen, target); // back again
        return kinds;
    };
    EXPECT_EQ(offered(weapon), "items paint");
    EXPECT_EQ(offered(module), "items ");
    EXPECT_EQ(offered(maxed), "");
}

// Twelve fields are set and twelve rows are expected. The count is checked along with the height,
// since a panel that left rows out would fit too.
TEST_F(UpgradeScreenTest, hasRoomForTheFiguresOfAnyItem) {
    const uint32_t leg = TestWorkshop::own("leg", {{"weight", 140},
                                                   {"HPBase", 400},
                                                   {"damageBase", 166},
                                                   {"resist1", 7},
                                                   {"resist2", 7},
                                                   {"resist3", 7},
                                                   {"rangeAddon", 1},
                                                   {"push", 1},
                                                   {"costEnergy", 83},
                                                   {"costHeat", 83},
                                                   {"stepsPerWalk", 2},
                                                   {"stepsPerJump", 4}});
    KrItemInfoPanel& info = open().child("itemInfo");
    info.showItemInfo(*data.getPlayerItemData(0, leg));
    constexpr double PANEL_BOTTOM = 334, FRAME = 8;
    // Measured in the coordinates of the info panel, as PANEL_BOTTOM is. The lowest row has to end
    // above 334 - 8 = 326.
    const Rect figures = info.propertiesPanel.bounds(&info);
    EXPECT_EQ(info.propertiesPanel.propertiesCount(), 12u);
    EXPECT_LT(figures.y + figures.height, PANEL_BOTTOM - FRAME);
}

TEST_F(UpgradeScreenTest, keepsWhatALegGainsWithinItsColumn) {
    // Every figure grows with the factor, so from leg(1) to leg(2) the gain equals the first leg's
    // value, for instance 1100 for HPBase. That gives long numbers to fit in.
    const auto leg = [&](int factor) {
        const uint32_t owned = TestWorkshop::own("leg", {{"displayLevel", factor},
                                                         {"HPBase", 1100 * factor},
                                                         {"damageBase", 240 * factor},
                                                         {"damageAddon", 90 * factor},
                                                         {"resist1", 11 * factor},
                                                         {"costEnergy", 80 * factor},
                                                         {"costHeat", 90 * factor}});
        return data.getItemByPlayerItemID(owned);
    };
    const auto figures = make<BoostFigures>();
    figures->show(*leg(1), 0, {leg(2), 0, 0});
    const auto& rows = dynamic_cast<Container&>(*figures->child("mcProperties").operator Container&().childAt(1));
    // Stops the test if rows are lacking, because the loop below would pass without looking at
    // anything if there were none.
    ASSERT_EQ(rows.childCount(), 5);
    for (const auto& row : rows.children()) {
        const Clip& gain = dynamic_cast<Clip&>(*row).child("txtBonus");
        // textWidth() is in the field's own units. The clip around it may be scaled down to fit,
        // so its scale has to be applied before comparing with the row's width.
        const double width = gain.child("textField").operator TextField&().textWidth() * gain.scaleX();
        // The tenth allows for rounding in the scaled width.
        EXPECT_LE(gain.x() + width, dynamic_cast<Clip&>(*row).child("mcGeneralSizer").operator Node&().width() + .1);
    }
}

TEST_F(UpgradeScreenTest, showsHigherCostsInRed) {
    // Damage and heat both rise with the level, by 132 and 40 from the first to the second. A
    // higher number is good for the one and bad for the other, so the sign of the change can't
    // decide the colour.
    const auto weaponOf = [&](int level) {
        return data.getItemByPlayerItemID(
            TestWorkshop::own("sideWeapon", {{"displayLevel", level}, {"damageBase", 132 * level}, {"costHeat", 40 * level}}));
    };
    const auto figures = make<BoostFigures>();
    figures->show(*weaponOf(1), 0, {weaponOf(2), 0, 0});
    for (const auto& panel : figures->child("mcProperties").operator Container&().children()) { // with names, and without
        std::vector<Colour> colours;
        for (const auto& row : dynamic_cast<Container&>(*panel).children()) {
            const Clip& gain = dynamic_cast<Clip&>(*row).child("txtBonus");
            // A field without a colour counts as 0, which matches neither of the expected ones.
            colours.push_back(gain.child("textField").operator TextField&().defaultFormat().colour.value_or(0));
        }
        // The order counts: damage gained comes first, then the heat that it costs.
        EXPECT_THAT(colours, ElementsAre(0xA8EA4E, 0xFF6A48));
    }
}

// pushSelf is 2 at both levels, so damage is the one figure that grows. Two rows are expected all
// the same.
TEST_F(UpgradeScreenTest, aWeaponThatNeedsJumpingCanBeBoosted) {
    const auto jumping = [&](int level) {
        return data.getItemByPlayerItemID(
            TestWorkshop::own("sideWeapon", {{"displayLevel", level}, {"damageBase", 132 * level}, {"pushSelf", 2}}));
    };
    const auto figures = make<BoostFigures>();
    figures->show(*jumping(1), 0, {jumping(2), 0, 0});
    linked.client.loop.settle();
    const auto& rows = dynamic_cast<Container&>(*figures->child("mcProperties").operator Container&().childAt(1));
    EXPECT_EQ(rows.childCount(), 2);
}

TEST_F(UpgradeScreenTest, leadsBackToWhereItWasOpened) {
    // Leaves the screen and tells which of the three areas is open afterwards. If none is, the
    // empty view matches no expected name and the check fails.
    const auto back = [&] {
        linked.client.screen(SCR_HANGER_UPGRADE).call("backClicked");
        linked.client.waitForBlackScreen();
        for (const std::string_view area : {SCR_MAIN_MENU, SCR_WORKSHOP, SCR_MULTIPLAYER_LADDER})
            if (linked.client.screens().isScreenOpened(area)) return area;
        return std::string_view();
    };
    open();
    EXPECT_EQ(back(), SCR_MAIN_MENU);
    // An item chosen in the workshop does two things: it is the target as soon as the screen
    // opens, and it turns the way back from the main menu to the workshop.
    KrUpgradeManager::gi()->selectedPlayerItemID = weapon;
    EXPECT_EQ(open().targetPlayerItemID(), weapon);
    EXPECT_EQ(back(), SCR_WORKSHOP);
    // A recommendation with ORIGIN_PVP goes before the workshop's choice, both for the target and
    // for the way back. Leaving must clear it, or it would decide the next visit too.
    data.mechBoostRecommender->setActiveRecommendation(other, KrMechBoostRecommender::ORIGIN_PVP);
    EXPECT_EQ(open().targetPlayerItemID(), other) << "rather than the workshop's";
    EXPECT_EQ(back(), SCR_MULTIPLAYER_LADDER);
    EXPECT_EQ(data.mechBoostRecommender->activeRecommendationPlayerItemID(), KrMechBoostRecommender::NO_RECOMMENDATION);
}

// Starts from the recommendation instead of open(): the button on it has to bring up the screen
// with target and materials already chosen.
TEST_F(UpgradeScreenTest, aProposalLeadsHereWithItsMaterials) {
    const auto kit = make<KrItemData>();
    kit->itemID = 301;
    kit->type = "kit";
    kit->subType = "power";
    kit->materialPowerContribution = 300;
    kit->setGrp("kit_power1");
    data.itemsDB.set(kit->itemID, kit);
    const uint32_t power = own(kit->itemID);
    // Being equipped sets other apart from the two equal weapons, and it is the one that is
    // recommended.
    data.getPlayerItemData(0, other)->equipped = 1;
    // The player's level is 5 and both limits are 5 as well. They are inclusive, so a
    // recommendation is still made.
    data.generalSettings.set("recommendBoostMaterialsMaxLevel", "5");
    data.mechSettings->oneClickBoostData = make<KrOneClickBoostProperties>();
    data.mechSettings->oneClickBoostData->recommendationMaxLevel = 5;
    data.mechSettings->oneClickBoostData->itemTypesRecommendationOrder = {"sideWeapon"};

    // Has to come first, since the recommender offers nothing until it has been allowed to, and
    // then once.
    data.mechBoostRecommender->allowNextRecommendationByClient();
    data.mechBoostRecommender->showBoostRecommendation(KrMechBoostRecommender::ORIGIN_PVP);
    KrBasicButton& boost = dynamic_cast<Clip&>(linked.client.screen(SCR_BOOST_ITEM_RECOMMENDATION)).child("btnBoost");
    boost.injectClick();
    linked.client.waitForBlackScreen();
    auto& screen = dynamic_cast<KrScreenHangerUpgrade&>(linked.client.screen(SCR_HANGER_UPGRADE));
    EXPECT_EQ(screen.targetPlayerItemID(), other);
    // The kit alone is proposed, although weapon and spare are in the inventory too.
    EXPECT_THAT(screen.currentUpgradePanel()->getSourcePlayerItemIDs(), ElementsAre(power));
}

/// The right items one after another, and nothing else. No server hears of it.
TEST_F(UpgradeScreenTest, theTutorialLeadsThroughABoost) {
    using Mechs = KrCampaignMechsHelper;
    // The tutorial accepts particular items, so the player needs these besides the fixture's
    // weapons, which serve as wrong choices below.
    const uint32_t target = own(Mechs::getTutorial_hanger5_torso()), first = own(Mechs::getTutorial_hanger1_torso()),
                   second = own(Mechs::getTutorial_hanger2_torso());
    data.removeMultipleInventoryItems({paint, relic});
    // The same profile and inventory are put under the local id as well. That is why user(), which
    // reads the online one, sees the tutorial level advance.
    data.playersProfile.set(Data::LOCAL_PLAYER_ID, data.myProfile());
    data.playersData.set(Data::LOCAL_PLAYER_ID, data.myPlayerData());
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
    user().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_FUSION;
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    EXPECT_FALSE(screen.currentUpgradePanel());
    tap(screen, target);
    // The second material is refused as long as the first isn't in, and with just the first the
    // button stays disabled.
    tap(screen, second);
    EXPECT_EQ(screen.currentUpgradePanel()->getNumOfSource(), 0u);
    tap(screen, first);
    EXPECT_FALSE(button(screen).isEnabled());
    tap(screen, second);
    button(screen).injectClick();
    // No answer is played here: right after the click the material is gone and the tutorial has
    // moved on, and no request was sent.
    EXPECT_FALSE(data.getPlayerItemData(0, first));
    EXPECT_EQ(user().tutorialLevel, KrTutorialManager::TUTORIAL_LEVEL_MISSION3);
    EXPECT_THAT(linked.requests(), ElementsAre());
}

TEST_F(UpgradeScreenTest, takesMassesOfWhatIsChosen) {
    user().level = 30;
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    KrBasicButton &select = screen.child("btnMassSelection"), &clear = screen.child("btnClearMassSelection");
    select.injectClick();
    // Neither the target nor the paint and the relic are taken. The order is left open.
    EXPECT_THAT(screen.currentUpgradePanel()->getSourcePlayerItemIDs(), testing::UnorderedElementsAre(other, spare));
    // A change of the chosen types acts on the sources at once. Choosing them again gives the
    // clear button something to empty, and it has to close the window too.
    screen.massSelection->massSelectionData->deselectAllItemTypes();
    EXPECT_EQ(screen.currentUpgradePanel()->getNumOfSource(), 0u);
    screen.massSelection->massSelectionData->selectAllItemTypes();
    clear.injectClick();
    EXPECT_EQ(screen.currentUpgradePanel()->getNumOfSource(), 0u);
    EXPECT_FALSE(screen.massSelection->isWindowOpen());
    tap(screen, other);
    EXPECT_FALSE(select.isEnabled()) << "it would undo what was picked by hand";
}

// With this many items a change of the selection is applied some frames later, behind a notice.
// Going over to enhancing in between must close the window and leave no notice behind.
TEST_F(UpgradeScreenTest, enhancersTakeThePlaceOfAMassSelection) {
    user().level = 30;
    data.generalSettings.set("useEnahcers", 1);
    for (int i = 0; i < 60; ++i) own(WEAPON); // enough for a notice before each change
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    static_cast<KrBasicButton&>(screen.child("btnMassSelection")).injectClick();
    // Lets the first selection come through, so that just the change made below is pending.
    linked.client.tick(10);
    ASSERT_TRUE(screen.massSelection->isWindowOpen());
    screen.massSelection->massSelectionData->deselectAllItemTypes(); // the last change is still to come
    Clip& panels = screen.child("upgradePanels");
    panels.find<Node>("upgradeBoostPanel")->dispatch(ON_ENHANCE_CLICKED);
    ASSERT_TRUE(screen.isEnhancing());
    EXPECT_FALSE(screen.massSelection->isWindowOpen());
    linked.client.tick(10);
    EXPECT_FALSE(linked.client.screens().isScreenOpened(SCR_CONFIRMATION));
}

// The list is filled anew whenever a target is chosen or let go, which would lose the scroll
// position. It is kept for the way back, but only used if there are still items at that place.
TEST_F(UpgradeScreenTest, whoGoesFromItemToItemFindsTheListWhereHeLeftIt) {
    constexpr int32_t ROW = 9;
    for (int i = 0; i < 100; ++i) own(WEAPON);
    KrScreenHangerUpgrade& screen = open();
    KrTileList& list = *screen.inventory->inventoryTileList;
    list.jumpToRow(ROW, false);
    tap(screen, weapon);
    EXPECT_EQ(list.getCurrentRow(), 0) << "its materials";
    tap(screen, weapon); // back again
    EXPECT_EQ(list.getCurrentRow(), ROW);

    tap(screen, weapon);
    // Takes the newest 90 of the hundred while the target is chosen, so the remembered row was
    // valid when it was left and no longer is on return.
    for (int i = 0; i < 90; ++i) data.removePlayerItemData(Data::ONLINE_PLAYER_ID, lastID - i);
    tap(screen, weapon);
    EXPECT_EQ(list.getCurrentRow(), 0) << "there are only free places where he was";
}

// A list this long is filled after a notice has been shown. The tap on other comes while the
// notice is still up and must not be lost.
TEST_F(UpgradeScreenTest, showsHundredsOfItemsAfterANotice) {
    for (int i = 0; i < 600; ++i) own(WEAPON);
    KrScreenHangerUpgrade& screen = open();
    tap(screen, weapon);
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_CONFIRMATION));
    tap(screen, other);
    // Ten frames are enough for the list to be filled and the notice to go.
    linked.client.tick(10);
    EXPECT_FALSE(linked.client.screens().isScreenOpened(SCR_CONFIRMATION));
    EXPECT_GT(screen.inventory->inventoryTileList->getItemsAmount(), 600);
    EXPECT_THAT(screen.currentUpgradePanel()->getSourcePlayerItemIDs(), ElementsAre(other));
}
