/*
 * Checks the figures of the player's base: skipping costs, gold mines, item factories, upgrade
 * states, unlocks and notification times. Each test builds a base with useBase, which takes
 * structures keyed by their position and often a headquarters level, then compares the answers
 * with tables worked out by hand. Times are given relative to TEST_TIME, so results don't depend
 * on the real clock. Repeated useBase calls replace the state behind the same figures object,
 * which is why a reference taken earlier shows the new base.
 */
#include "client/base/KrBaseBuildingNotificationHelper.h"
#include "client/base/KrBaseBuildingStructureData.h"
#include "client/base/KrBaseBuildingTutorialHelper.h"
#include "client/base/KrItemFactoryItemTypeData.h"
#include "client/game/KrPlayerProfile.h"
#include "localserver/JsonFile.h"
#include "tests/client/TestClient.h"
#include "tests/client/base/TestBase.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

struct BaseFiguresTest : testing::Test {
    BaseFiguresTest() {
        // The player's ID and profile must be in place before myProfile is used, as it looks up
        // this entry.
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.set(data.player1PlayerID, make<KrPlayerProfile>());
        data.myProfile()->gold = 1000;
    }
    TestClient client;
    // Members are built in the order of their declaration, so the client exists before the data
    // manager is fetched.
    KrDataManager& data = *KrDataManager::gi();
};

TEST_F(BaseFiguresTest, pricesOfSkippingNeverExceedOneLongerPeriod) {
    const auto& db = useBase({}).db;
    const struct {
        // The price is 1 token per started minute, 20 per hour and 300 per day, and a remainder
        // never costs more than the next longer period. So 1261 seconds are 22 started minutes but
        // cost 20, and 200,000 seconds are 2 days, 7 hours and 2000 seconds: 600 + 140 + 20 = 760.
        // Upgrades with less than 300 seconds left are free.
        uint32_t seconds, tokens, ofUpgrade;
    } cases[]{{0, 0, 0},      {1, 1, 0},          {299, 5, 0},        {300, 5, 5},        {1261, 20, 20},     {3700, 22, 22},
              {9010, 60, 60}, {86'399, 300, 300}, {86'401, 301, 301}, {90'061, 322, 322}, {200'000, 760, 760}};
    for (const auto& [seconds, tokens, ofUpgrade] : cases) {
        EXPECT_EQ(db.getTokensCostToSkipQueue(seconds, false), tokens) << seconds;
        EXPECT_EQ(db.getTokensCostToSkipQueue(seconds, true), ofUpgrade) << seconds;
    }
}

TEST_F(BaseFiguresTest, rulesAnswerNothingBeyondTheirTables) {
    const auto& db = useBase({}).db;
    EXPECT_EQ(db.getGoldRequiredToUpgradeStructure(2, 0), 250u);
    // An index past the end of a table, or an unknown structure type, answers 0 or an empty text
    // and does not fail.
    EXPECT_EQ(db.getGoldRequiredToUpgradeStructure(2, 2), 0u);
    EXPECT_EQ(db.getGoldRequiredToUpgradeStructure(7, 0), 0u);
    EXPECT_EQ(db.getGoldMineMiningRate(0), 0u);
    EXPECT_EQ(db.getItemFactoryLevelTitle(21), "");
    EXPECT_EQ(db.getStructureMaxLevel(3), 20u);
}

TEST_F(BaseFiguresTest, aMineFillsAndStaysFull) {
    // Both levels mine 300 gold an hour, one every 12 seconds, up to 1000 at level 1 and 1250 at
    // level 2. Gold and percent are rounded down: 599 seconds give 49 gold and 4 %. At level 2, 5
    // % is 62.5 gold, so 63 are needed, which takes 756 seconds; after 750, 6 are left. A start
    // that lies in the future yields zeros throughout.
    const struct {
        double since;
        int level;
        uint32_t gold, percent, toFive, toFull, collectType;
    } cases[]{
        {-60, 1, 0, 0, 0, 0, 0},         {0, 1, 0, 0, 600, 12'000, 0},    {599, 1, 49, 4, 1, 11'401, 10}, {600, 1, 50, 5, 0, 11'400, 11},
        {1000, 1, 83, 8, 0, 11'000, 11}, {3960, 1, 330, 33, 0, 8040, 12}, {11'999, 1, 999, 99, 0, 1, 13}, {1e6, 1, 1000, 100, 0, 0, 14},
        {750, 2, 62, 4, 6, 14'250, 10}}; // 5 % of 1250 is no whole number of gold
    for (const auto& [since, level, gold, percent, toFive, toFull, collectType] : cases) {
        SCOPED_TRACE(since);
        const auto& base = useBase({{"4", mineSince(since, level)}});
        EXPECT_EQ(base.getGoldReadyToBeCollected(4), gold);
        EXPECT_EQ(base.getGoldPercentReadyToBeCollected(4), percent);
        EXPECT_EQ(base.getSecondsLeftToFillGoldMine(4, 5), toFive);
        EXPECT_EQ(base.getSecondsLeftToFillGoldMine(4), toFull);
        EXPECT_EQ(KrBaseBuildingStructureData(4).collectType, collectType);
        // The next event is the 5 % mark while the mine is below it, and the full mine after that.
        // A full mine has no event, which is written as 0.
        const uint32_t next = percent < 5 && toFive > 0 ? toFive : toFull;
        EXPECT_EQ(base.getNextEventTime(), next ? uint32_t(TEST_TIME) + next : 0);
    }
}

TEST_F(BaseFiguresTest, aFactoryFinishesOneItemAfterTheOther) {
    const struct {
        int items;
        double left;
        // An item takes 900 seconds and the time left is that of the whole queue. With 3 items and
        // 1000 seconds left, two are unfinished, one is ready and the next comes in 1000 - 900 =
        // 100. A time that has long passed counts as finished.
        uint32_t ready, inProduction, next;
    } cases[]{{0, 0, 0, 0, 0}, {3, 1000, 1, 2, 100}, {3, 2700, 0, 3, 900}, {3, 1, 2, 1, 1}, {3, 0, 3, 0, 0}, {3, -5000, 3, 0, 0}};
    for (const auto& [items, left, ready, inProduction, next] : cases) {
        SCOPED_TRACE(left);
        const auto& base = useBase({{"2", factoryWith(items, left)}});
        EXPECT_EQ(base.getNumberOfItemsReadyToBeCollected(2), ready);
        EXPECT_EQ(base.getNumberOfItemsStillInQueue(2), inProduction);
        EXPECT_EQ(base.getSecondsLeftToItemFactoryNextItemReadyTime(2), next);
        // One ready item is not enough for the badge: the whole queue has to be done.
        EXPECT_EQ(KrBaseBuildingNotificationHelper::shouldShowMainMenuItemsBadge(), items > 0 && left <= 0);
    }
}

TEST_F(BaseFiguresTest, anUpgradeWaitsForWhatIsInItsWay) {
    using Base = BaseFigures;
    const auto upgradeOf = [&](int32_t gold, int hqLevel, const Value& structure) {
        data.myProfile()->gold = gold;
        return useBase({{"2", structure}}, hqLevel).getStructureUpgradeState(2);
    };
    // After 590 seconds the mine holds 49 gold, below 5 %, and this little does not block the
    // upgrade. Ten seconds later it is 50 gold, exactly 5 %, and must be collected first.
    EXPECT_EQ(upgradeOf(9000, 2, mineSince(590)), Base::STRUCTURE_UPGRADE_STATE_CAN_UPGRADE);
    EXPECT_EQ(upgradeOf(9000, 2, mineSince(600)), Base::STRUCTURE_UPGRADE_STATE_MUST_COLLECT_FIRST);
    EXPECT_EQ(upgradeOf(9000, 1, mineSince(0)), Base::STRUCTURE_UPGRADE_STATE_HQ_LEVEL_TOO_LOW);
    EXPECT_EQ(upgradeOf(9000, 3, mineSince(0, 2)), Base::STRUCTURE_UPGRADE_STATE_MAX_LEVEL);
    EXPECT_EQ(upgradeOf(249, 2, mineSince(0)), Base::STRUCTURE_UPGRADE_STATE_NOT_ENOUGH_GOLD);
    // With two items and 100 seconds left, the first is ready, so collecting comes before waiting.
    // With a single item nothing is ready yet, and the running craft is the obstacle.
    EXPECT_EQ(upgradeOf(9000, 2, factoryWith(2, 100)), Base::STRUCTURE_UPGRADE_STATE_MUST_COLLECT_FIRST);
    EXPECT_EQ(upgradeOf(9000, 2, factoryWith(1, 100)), Base::STRUCTURE_UPGRADE_STATE_CRAFT_IN_PROGRESS);
    EXPECT_EQ(useBase({}).getStructureUpgradeState(5), Base::STRUCTURE_UPGRADE_STATE_MAX_LEVEL) << "nothing stands there";

    // The headquarters are on their way to level 2 for another 500 seconds. Until then they count
    // as level 1, and no structure may start an upgrade. Skipping costs 9, as 500 seconds are 9
    // started minutes.
    const auto& base = useBase({{"0", hqOf(2, TEST_TIME + 500)}, {"1", mineSince(0)}, {"2", factoryWith(0, 0)}});
    for (const uint32_t position : {0, 1, 2})
        EXPECT_EQ(base.getStructureUpgradeState(position), Base::STRUCTURE_UPGRADE_STATE_OTHER_UPGRADE_IN_PROGRESS);
    EXPECT_EQ(base.getStructureLevel(0), 1u);
    EXPECT_EQ(base.getCostTokensToSkipStructure(0), 9u);
    EXPECT_TRUE(KrBaseBuildingStructureData(0).canSkip);
    EXPECT_FALSE(KrBaseBuildingStructureData(0).canUpgrade);
    EXPECT_TRUE(KrBaseBuildingStructureData(5).buildDisabled);
}

TEST_F(BaseFiguresTest, theHeadquartersAllowMoreWithEveryLevel) {
    const auto& base = useBase({{"1", mineSince(0)}}, 1);
    EXPECT_THAT(base.getStructureTypesThatCanBeBuilt(), ElementsAre(3u));
    EXPECT_EQ(base.getHQLevelRequiredToBuildNextInstanceOfStructure(2), 2);
    EXPECT_EQ(base.getHQLevelToUnlockNextStructure(), 2u);
    useBase({{"1", mineSince(0)}, {"3", mineSince(0)}, {"2", factoryWith(0, 0)}, {"4", factoryWith(0, 0)}}, 3);
    EXPECT_TRUE(base.getStructureTypesThatCanBeBuilt().empty());
    // With two mines and two factories the limits of the tables are reached, so no level allows
    // another mine, and -1 says so.
    EXPECT_EQ(base.getHQLevelRequiredToBuildNextInstanceOfStructure(2), -1);
    EXPECT_EQ(base.getHQLevelToUnlockNextStructure(), BaseFigures::ALL_UNLOCKED);
    EXPECT_EQ(base.getNumberOfStructuresAvailableAtHQLevel(2), 3u);
}

TEST_F(BaseFiguresTest, theLessonNamesTheLevelThatAllowsTheNextMine) {
    const auto nextMineAt = [](const Value& rules) { return rules["base_definition"]["2"]["levelsUnlocked"][1].toUint(); };
    const Value shown = KrBaseBuildingTutorialHelper::getTutorialBaseBuildingDBData();
    // The lesson carries its own copy of the rules, so this fails when the server's file changes
    // and the copy doesn't. The path is relative and depends on the directory the tests run in.
    EXPECT_EQ(nextMineAt(shown), nextMineAt(readJsonFile("localserver/data/base.json")["rules"]));
}

// Servers write tables that are keyed by numbers as lists, too, and leave out what is 0.
TEST_F(BaseFiguresTest, aBaseMayBeAList) {
    const auto& base = useBase({});
    // The list index is the position. The empty entry in the middle is dropped but still takes up
    // position 1, so the mine stays at 2.
    data.baseBuildingManager->updateState(Value::list({Value::object({{"type", 1}, {"level", 2}}), Value(), mineSince(1000)}));
    EXPECT_EQ(base.state.structures().size(), 2u);
    EXPECT_EQ(base.getGoldReadyToBeCollected(2), 83u);
    data.baseBuildingManager->updateState({});
    EXPECT_EQ(base.state.structures().size(), 2u) << "no state changes nothing";
    data.baseBuildingManager->forgetPlayer();
    EXPECT_FALSE(base.isEnabled());
    EXPECT_TRUE(base.isOptInAllowed());
}

TEST_F(BaseFiguresTest, aFactoryListsWhatIsOpenAndWhatComesNext) {
    const auto levels = [](uint32_t position) {
        std::vector<uint32_t> levels;
        for (const auto& type : getItemFactoryItemTypesData(position)) levels.push_back(type.level);
        return levels;
    };
    useBase({{"2", factoryWith(5, 2700 - 100, 4, 3)}}, 3);
    // A level 4 factory lists its four open types, the next two, and the last one, 20, as a
    // distant goal. At level 18 the next two already reach 20, so the list has 20 entries and no
    // duplicate.
    EXPECT_THAT(levels(2), ElementsAre(1, 2, 3, 4, 5, 6, 20));
    const auto types = getItemFactoryItemTypesData(2);
    EXPECT_TRUE(types[2].interactable);
    EXPECT_EQ(types[2].amountReady, 2u);
    // Of the five items, 2600 seconds are left: two full items of 900 and 800 of the current one.
    // That makes three unfinished and two ready.
    EXPECT_EQ(types[2].endBuildTime, uint32_t(TEST_TIME) + 800);
    EXPECT_FALSE(types[0].interactable) << "the factory is busy";
    EXPECT_FALSE(types[0].locked);
    EXPECT_EQ(types[4].lockedLevel, 5u);
    useBase({{"2", factoryWith(3, 0, 18)}}, 3);
    EXPECT_EQ(levels(2).size(), 20u);
    EXPECT_TRUE(getItemFactoryItemTypesData(2)[3].interactable);
    EXPECT_TRUE(levels(7).empty());
}

TEST_F(BaseFiguresTest, notificationsWaitForTheNextOfEachKind) {
    useBase({{"1", mineSince(1e6)}, {"3", mineSince(9000)}, {"4", mineSince(10'800)}, {"2", factoryWith(2, 100)}});
    const auto nearest = KrBaseBuildingNotificationHelper::nearestTimes();
    EXPECT_EQ(nearest.upgrade, 0u);
    // The full mine at position 1 has no event left and is passed over. The others need 3000 and
    // 1200 more seconds, and the smaller counts. No upgrade is running, hence the 0 above.
    EXPECT_EQ(nearest.goldMine, 1200u);
    EXPECT_EQ(nearest.itemFactory, 100u);
    EXPECT_TRUE(KrBaseBuildingNotificationHelper::shouldShowMainMenuGoldBadge());
}
