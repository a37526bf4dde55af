/*
 * Checks which slot the recommender picks for a newly owned item, and what happens on screen when
 * the player accepts or declines the proposal. The slot tests dress mech 1 through own and then
 * ask slotFor about items that stay in the inventory, so one question doesn't change the mech for
 * the next. The others call the recommender, press the buttons of the proposal and look at the
 * mech, the open screens or the count of finished runs.
 */
#include "client/workshop/KrMechEquipmentRecommender.h"

#include "client/screens/KrScreenTransitionsManager.h"
#include "tests/client/workshop/TestWorkshop.h"

namespace {
constexpr std::string_view PROPOSAL = SCR_EQUIP_BETTER_ITEM_RECOMMENDATION;

struct Recommendation : TestWorkshop {
    // The player of TestWorkshop has level 20 and so just falls within this limit.
    Recommendation() { data.generalSettings.set("equipRecommendationMaxLevel", "20"); }
    // The result tells whether there was something to propose. The callback runs once when the
    // last proposal is answered, or at once if there is none.
    bool recommend(std::vector<uint32_t> playerItemIDs) {
        return data.mechEquipmentRecommander->recommendEquippingBetterItems(
            std::move(playerItemIDs), [this] { ++finished; }, true);
    }
    // The recommender is asked by catalogue ID, so the ID of the owned item is translated first.
    // An empty answer means that nothing is recommended.
    std::string slotFor(uint32_t playerItemID) {
        return data.mechEquipmentRecommander->getRecommendedSlotForItemID(data.getItemIDByPlayerItemID(playerItemID));
    }
    int finished = 0;
};
}

TEST_F(Recommendation, prefersAnEmptySlotAndThenTheWorstItemWithinTheWeight) {
    own("torso", {{"weight", 900}}, 1, "torso");
    own("sideWeapon", {{"weight", 30}, {"specialStatus", 1}, {"rangeBase", 1}, {"rangeAddon", 3}, {"uses", 10}}, 1, "sideWeapon1");
    own("sideWeapon", {{"weight", 5}, {"rangeBase", 1}, {"rangeAddon", 3}, {"uses", 3}}, 1, "sideWeapon2");
    own("sideWeapon", {{"weight", 5}, {"specialStatus", 4}}, 1, "sideWeapon3");
    own("sideWeapon", {{"weight", 5}, {"specialStatus", 4}}, 1, "sideWeapon4");
    const Fields farther{{"weight", 70}, {"specialStatus", 2}, {"rangeBase", 1}, {"rangeAddon", 4}};
    // The mech weighs 900 + 30 + 5 + 5 + 5 = 945. In place of sideWeapon2 the new weapon would
    // make it 945 - 5 + 70 = 1010, in place of sideWeapon1 only 985.
    EXPECT_EQ(slotFor(own("sideWeapon", farther)), "sideWeapon1") << "instead of the common one it would be too heavy";
    // At weight 30 the mech comes to 970 even when the common weapon goes, so now the worst one is
    // replaced.
    EXPECT_EQ(slotFor(own("sideWeapon", {{"weight", 30}, {"specialStatus", 2}, {"rangeBase", 1}, {"rangeAddon", 4}})), "sideWeapon2");
    // Only rangeBase differs from the weapon before, and that is enough to rule it out.
    EXPECT_EQ(slotFor(own("sideWeapon", {{"weight", 30}, {"specialStatus", 2}, {"rangeBase", 2}, {"rangeAddon", 4}})), "");
    EXPECT_EQ(slotFor(own("topWeapon", {{"weight", 5}})), "topWeapon1");
    EXPECT_EQ(slotFor(own("shield", {{"weight", 5}, {"specialStatus", 4}})), "");
}

TEST_F(Recommendation, proposesNothingThatTheWorkshopRefuses) {
    own("leg", {{"stepsPerJump", 3}}, 1, "leg");
    const Fields against{{"resist1", 3}}, betterAgainst{{"resist1", 5}, {"specialStatus", 1}};
    own("module", {}, 1, "module1");
    own("module", against, 1, "module2");
    EXPECT_EQ(slotFor(own("module", against)), "") << "another module resists the same";
    // It has to replace the module with the same resistance, because the two can't be worn
    // together; the free module3 is no choice.
    EXPECT_EQ(slotFor(own("module", betterAgainst)), "module2") << "though others are free";
    EXPECT_EQ(slotFor(own("module", {{"resist2", 3}})), "module3");

    own("sideWeapon", {{"pushSelf", 1}}, 1, "sideWeapon1");
    EXPECT_EQ(slotFor(own("leg", {{"specialStatus", 1}})), "") << "the weapon throws its mech back, which has to jump";
    // It jumps less far than the present leg, 2 steps against 3, but it can jump at all and has
    // the higher specialStatus.
    EXPECT_EQ(slotFor(own("leg", {{"specialStatus", 1}, {"stepsPerJump", 2}})), "leg");
}

TEST_F(Recommendation, proposesNothingThatTheMechCouldNeverFire) {
    own("torso", {{"energyBase", 100}}, 1, "torso");
    own("module", {{"energyBase", 20}}, 1, "module1");
    own("torso", {{"energyBase", 500}}, 2, "torso");
    // Torso and module of mech 1 hold 100 + 20 = 120 energy, so a cost of 120 can just be paid and
    // 121 can't. The torso with 500 is on mech 2 and doesn't help.
    EXPECT_EQ(slotFor(own("sideWeapon", {{"costEnergy", 120}})), "sideWeapon1");
    EXPECT_EQ(slotFor(own("sideWeapon", {{"costEnergy", 121}})), "");
    EXPECT_EQ(slotFor(own("leg", {{"costEnergy", 121}})), "leg") << "which also walk";
}

TEST_F(Recommendation, asksForOneItemAfterAnother) {
    const uint32_t present = own("torso", {{"weight", 100}}, 1, "torso");
    const uint32_t refused = own("torso", {{"weight", 90}, {"specialStatus", 1}}), worse = own("torso", {{"weight", 90}}),
                   accepted = own("sideWeapon", {{"weight", 90}});
    // Two proposals are expected from three items: the torso named worse has no higher
    // specialStatus than the present one and is lighter, so it is passed over.
    EXPECT_TRUE(recommend({refused, worse, accepted}));
    tap(PROPOSAL, "btnNo");
    ASSERT_TRUE(isOpened(PROPOSAL));
    EXPECT_EQ(finished, 0);
    tap(PROPOSAL, "btnEquip");
    EXPECT_FALSE(isOpened(PROPOSAL));
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(mech(1).torso, present);
    EXPECT_EQ(mech(1).sideWeapon1, accepted);
}

TEST_F(Recommendation, liesOverCardsThatNothingPointsAtAnyMore) {
    const uint32_t weapon = own("sideWeapon", {{"weight", 10}});
    linked.client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
    constexpr bool TAP_TO_OPEN = false, EXTRA_CARD = true;
    Clip& cards = linked.client.open(SCR_ITEM_CARDS, std::vector<int32_t>{data.getItemIDByPlayerItemID(weapon)},
                                     std::vector<uint32_t>{weapon}, 1, TAP_TO_OPEN, EXTRA_CARD);
    linked.client.tick(100);
    linked.client.screens().tell(SCR_ITEM_CARDS, "itemCardClicked", 0);
    linked.client.tick(60);
    ASSERT_TRUE(isOpened(SCR_YES_NO_POPUP));
    // The button gets its event directly and the popup is removed by hand, after which the
    // proposal must be what lies over the cards.
    linked.client.screen(SCR_YES_NO_POPUP).child("btnNo").operator Node&().dispatch(HIT);
    linked.client.screens().removeScreen(SCR_YES_NO_POPUP);
    ASSERT_TRUE(isOpened(PROPOSAL));
    linked.client.tick(100);
    EXPECT_EQ(cards.find<Clip>("mcTutorialArrow_card")->currentLabel(), "animOff");
}

TEST_F(Recommendation, letsThePlayerGoOnWhenTheMechIsSaved) {
    ASSERT_TRUE(recommend({own("sideWeapon", {{"weight", 10}})}));
    tap(PROPOSAL, "btnEquip");
    EXPECT_TRUE(isOpened(SCR_CONFIRMATION));
    // The confirmation stays open until the server reports that the mechs are saved, so the answer
    // is sent here by the test.
    linked.server->send(Value::object({{"data", Value::object({{"cmd", "KRV_INVENTORY_UPDATE_MECHS"}, {"status", true}})}}));
    linked.client.loop.settle();
    EXPECT_FALSE(isOpened(SCR_CONFIRMATION));
}

TEST_F(Recommendation, leadsThroughTheWorkshopBackToTheSameCampaign) {
    const ScreenClass<NotingScreen> map{"KrScreenMissionWorldMap"}, workshop{"KrScreenWorkshop"};
    linked.client.screens().screenTransitionsManager()->singlePlayerClicked(true, 1);
    data.mechEquipmentRecommander->recommendEquippingBetterItems({own("sideWeapon", {{"weight", 10}})});
    // Drops the notes made on the way to the map, so that the refresh found below can only come
    // from the way back.
    NotingScreen::takeNotes();
    tap(PROPOSAL, "btnEquip");
    linked.client.tick(400);
    EXPECT_TRUE(std::ranges::count(NotingScreen::takeNotes(), "MissionWorldMap.refreshScreen 1"));
}

TEST_F(Recommendation, isMountedAtOnceWhereASeasonsEndWouldHideTheWorkshop) {
    linked.client.screens().addScreen(SCR_LADDER_SEASON_END_REWARD);
    const uint32_t weapon = own("sideWeapon", {{"weight", 10}});
    // Without a callback the way would lead through the workshop; here the weapon must be on the
    // mech right after the tap.
    data.mechEquipmentRecommander->recommendEquippingBetterItems({weapon});
    tap(PROPOSAL, "btnEquip");
    EXPECT_EQ(mech(1).sideWeapon1, weapon);
}

TEST_F(Recommendation, isForYoungPlayersOnly) {
    data.myProfile()->level = 21;
    EXPECT_FALSE(recommend({own("torso", {})}));
    // The callback is still owed when the level is too high, or whoever waits for it would never
    // go on.
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(isOpened(PROPOSAL));
}
