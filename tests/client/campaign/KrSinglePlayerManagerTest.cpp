/*
 * Checks the campaign manager against the server's map and against a user's progress: which places
 * exist, what is playable or locked, how bosses are armed and whether mission layouts can be won.
 * `CampaignTest` puts the manager into the game data; tests write progress characters into the
 * user's map, one per slot and mode, and compare the manager's answers. Settings and repositories
 * are filled in by the test that needs them.
 */
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "localserver/JsonFile.h"
#include "runtime/value/Json.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Campaign = KrSinglePlayerManager;

struct CampaignTest : testing::Test {
    // Writes straight into the map, `from` and `to` included, without playing a mission. A slot
    // with 'v' counts as completed.
    void complete(int32_t from, int32_t to, uint32_t mode = 0, char progress = 'v') {
        for (int32_t slot = from; slot <= to; ++slot) user.getMapProgress(0, mode).set(slot, progress);
    }
    TestGame game;
    // Has to come after `game`: it puts the manager into the game's data and binds the reference
    // to that same object.
    Campaign& campaign = *(game.data.singlePlayerM = Campaign::gi());
    PlayerCampaign& user = *game.profile().campaign;
};

/// The client's map is built in, and the server has one of its own. Nobody may be sent where the other sees something else.
TEST_F(CampaignTest, hasThePlacesOfTheServersMapInEveryStory) {
    const Value map = readJsonFile("localserver/data/worldMap.json");
    for (const auto& [name, story] : map["stories"].fields()) {
        const uint32_t storyID = Value(name).toUint();
        const auto& places = campaign.getMissionsDB(storyID);
        size_t missions = 0, boxes = 0;
        for (const Value& chapter : map["chapters"].items()) {
            for (const Value& slot : chapter["path"].items()) {
                EXPECT_TRUE(places[slot.toInt()]->mainPath) << slot;
                EXPECT_EQ(places[slot.toInt()]->isBossMission(), slot == chapter["boss"]) << slot;
            }
            for (const auto& [slot, difficulty] : chapter["beside"].fields()) {
                const auto place = places[Value(slot).toInt()];
                EXPECT_FALSE(place->mainPath) << slot;
                EXPECT_EQ(place->difficulty, difficulty.toUint()) << slot;
            }
            EXPECT_EQ(places[chapter["boss"].toInt()]->difficulty, chapter["bossDifficulty"].toUint());
            const auto box = places[chapter["itemBox"].toInt()];
            EXPECT_EQ(box->type, KrWorldMapLocationData::TYPE_LOOT);
            EXPECT_EQ(box->itemBoxID, chapter["itemBoxID"].toUint()) << "0 for those that only the map has";
            EXPECT_EQ(box->onlineWinsByDefault, chapter["onlineWins"].toUint());
            EXPECT_TRUE(campaign.missionsItemBoxSlots[storyID].contains(chapter["itemBox"].toInt()));
            ++boxes;
            missions += chapter["path"].size() + chapter["beside"].size();
        }
        // Each chapter has one loot box, which is a place but not a mission. Equal sums mean that
        // the client has no place that the server's map lacks.
        EXPECT_EQ(places.size(), missions + boxes);
        EXPECT_EQ(campaign.getTotalMissions(storyID), missions);
        EXPECT_EQ(campaign.getTotalChapters(storyID), boxes);
        // Compares every pair of places, each with itself as well; that distance is 0, which is
        // why its bound is -1 and not 80.
        for (const auto& one : places)
            for (const auto& other : places)
                EXPECT_GT(std::hypot(double(one->xPos) - other->xPos, double(one->yPos) - other->yPos), one == other ? -1 : 80);
    }
}

TEST_F(CampaignTest, namesPlacesAsTheMapShowsThem) {
    std::vector<uint32_t> numbers;
    // Two counts run side by side: the path takes slots 8, 10, 11, 12, 15, 17 and 18 as 1 to 7,
    // and the missions beside it, 9, 13, 14 and 16, as 1 to 4.
    for (int32_t slot = 8; slot <= 18; ++slot) numbers.push_back(campaign.getSpecificMissionDB(0, slot)->displayNumber);
    EXPECT_THAT(numbers, ElementsAre(1, 1, 2, 3, 4, 2, 3, 5, 4, 6, 7));
    EXPECT_EQ(campaign.getSpecificMissionDB(3, 81)->bossID, "HELL GATE");
    EXPECT_TRUE(campaign.getSpecificMissionDB(1, 81)->isLastBossMission());
    EXPECT_TRUE(campaign.getMissionsDB(Campaign::STORY_ID_RAID).isEmpty());

    game.data.generalSettings.set("PvPWinsRequiredSlot7", 4);
    EXPECT_EQ(campaign.getSpecificMissionDB(0, 7)->onlineWinsRequired(), 4u);
    EXPECT_EQ(campaign.getSpecificMissionDB(1, 7)->onlineWinsRequired(), 2u);
}

TEST_F(CampaignTest, keepsTheSlotsOfDungeons) {
    // Both carry the ID 900, so the second takes over the slot of the first and the map has 84
    // places instead of 85. A new slot would part the dungeon from the progress stored under 83.
    for (const char* name : {"OLD", "NEW"})
        campaign.parseDungeons(Value::object({{"900", Value::object({{"name", name}, {"startDate", 100}, {"duration", 2}})}}));
    const auto dungeon = campaign.getSpecificMissionDB(0, 83);
    EXPECT_EQ(campaign.getMissionsDB(0).size(), 84u);
    EXPECT_EQ(dungeon->name, "NEW");
    // The duration counts hours: 100 + 2 * 3600 = 7300, the first second at which the dungeon is
    // over.
    EXPECT_TRUE(dungeon->isMissionActive(7299));
    EXPECT_FALSE(dungeon->isMissionActive(7300));
    user.updateMissionProgress(0, 83, 'v', 1);
    EXPECT_TRUE(campaign.didCompleteSlot(0, 83, 1));
}

TEST_F(CampaignTest, knowsHowFarTheUserIs) {
    const auto state = [this] {
        return std::vector<int32_t>{campaign.getHighestPlayableMissionSlot(0, 0),
                                    campaign.getHighestMissionCompletedSlot(0, 0),
                                    int32_t(campaign.getHighestChapterCompleted(0, 0)),
                                    int32_t(campaign.getTotalMissionsCompleted(0, 0)),
                                    campaign.getRecommendedMissionSlot(0),
                                    campaign.getNextBossLocationID(0)};
    };
    EXPECT_THAT(state(), ElementsAre(0, -1, 0, 0, 1, 6));
    EXPECT_EQ(campaign.getAllCampaignsProgress(), 0u);
    complete(0, 6);
    // Slot 7 is passed over: once the boss in 6 is beaten, play goes on at 8.
    EXPECT_THAT(state(), ElementsAre(8, 6, 1, 7, 8, 18));
    // With 'r' the highest playable slot falls back to 6 and the completed missions from 7 to 6,
    // but the chapter stays completed and 8 is still recommended.
    complete(6, 6, 0, 'r');
    EXPECT_THAT(state(), ElementsAre(6, 5, 1, 6, 8, 18)) << "the boss is fought again";
    complete(0, 82);
    // One of three modes is complete, which makes 33 percent.
    EXPECT_EQ(campaign.getStoryCompletionRatio(0), 33u);
    EXPECT_TRUE(campaign.didCompleteCampaign(0, 0));
    EXPECT_EQ(campaign.getRecommendedMissionSlot(0), 1) << "in hard mode";
    EXPECT_EQ(campaign.getNextBossLocationID(0), -1);
    EXPECT_EQ(campaign.getNextBossLocationID(1, 19, 2), -1);
}

TEST_F(CampaignTest, saysWhatHasToBeDoneFirst) {
    EXPECT_EQ(campaign.getMissionStartState(0, 10, 0), Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION);
    complete(8, 10);
    EXPECT_EQ(campaign.getMissionStartState(0, 10, 1), Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MODE_CHAPTER);
    // With the boss beaten the chapter counts as done in mode 0, although slots 11 to 17 are not.
    // Slot 11 then fails for want of mode 0, while slot 10, done there, fails only because slot 8
    // is not done in mode 1.
    complete(18, 18);
    EXPECT_EQ(campaign.getMissionStartState(0, 11, 1), Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION_DIFFICULTY);
    EXPECT_EQ(campaign.getMissionStartState(0, 10, 1), Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION);
    EXPECT_EQ(campaign.getMissionStartState(0, 9, 1), Campaign::MISSION_START_STATE_CAN_START) << "beside the path";
    // Slot 8 is enough to open slot 10: slot 9 between them lies beside the path and holds nothing
    // up.
    complete(8, 8, 1);
    EXPECT_EQ(campaign.getMissionStartState(0, 10, 1), Campaign::MISSION_START_STATE_CAN_START);
}

TEST_F(CampaignTest, findsTheMissionWithMostTickets) {
    using Choice = Campaign::MissionChoice;
    game.data.campaignSettings->campaignMissionRewardsRepository = make<KrMissionDefinitionRepository>();
    EXPECT_EQ(campaign.getAvailableMissionWithMostClanBossTickets(1), std::nullopt);
    EXPECT_EQ(campaign.getAvailableMissionWithMostClanBossTickets(), (Choice{0, 3, 0}));
}

TEST_F(CampaignTest, armsBossesForTheirMission) {
    for (const auto& [itemID, powerRating] : {std::pair(11, 1), {12, 2}, {14, 4}}) {
        game.addItem(itemID, {{"chainID", 5}, {"displayLevel", powerRating}});
        game.data.itemCatalogues->itemsByChainIDs[5].set(powerRating, itemID);
    }
    game.data.campaignSettings->campaignMissionRewardsRepository =
        make<KrMissionDefinitionRepository>(readJson(R"({"0": {"6": [{"enemyPowerRating": 2}]}})"));
    game.data.campaignSettings->missionBossData =
        readJson(R"({"RAMBOY": {"name": "RAMBOY", "color": 33, "torso": 11, "sideWeapon2": 12}})");
    const auto boss = campaign.getMissionBossData(0, 6, "", 0);
    std::vector<std::string> items;
    for (const auto& item : boss->getPlayerItemsData())
        items.push_back(item->equipmentType + std::to_string(item->equipmentID) + " " + std::to_string(item->itemID) + " " +
                        std::to_string(item->colorID));
    // Torso and weapon are defined as 11 and 12 but come out as 14, the item at 4 in the same
    // chain. The leg that the boss data leaves out is still listed, with item 0, and the perk
    // alone gets no colour.
    EXPECT_THAT(items, ElementsAre("torso0 14 33", "leg0 0 33", "sideWeapon2 14 33", "perk0 1159 0"));
}

TEST_F(CampaignTest, opensStoriesWhenTheServerSays) {
    game.data.setCurrentTime(1000);
    EXPECT_FALSE(campaign.is3V3CampaignEnabled());
    EXPECT_FALSE(campaign.isChapterLocked(3, 2));
    game.data.generalSettings.set("use3V3Campaign", 1);
    // The time is 1000. Chapter 1, released at 0, is open and chapter 2, released at 2000, is
    // locked. The story's own date of 999 has passed, so the lock on the whole story comes from
    // the required level.
    game.data.generalSettings.set("campaignChaptersReleaseData",
                                  R"({"storiesData": {"3": {"releaseDates": [0, 2000], "visibleFromDate": 999, "levelRequired": 9}}})");
    EXPECT_TRUE(campaign.is3V3CampaignEnabled()) << "though somebody has asked before";
    EXPECT_TRUE(campaign.isChapterLocked(3, 2));
    EXPECT_FALSE(campaign.isChapterLocked(3, 1));
    EXPECT_TRUE(campaign.isStoryLocked(3));
}

/// Every object has a square of its own, and what is to be done or taken can be walked to.
TEST_F(CampaignTest, laysOutMissionsThatCanBeWon) {
    for (size_t difficulty = 1; difficulty <= 3; ++difficulty) {
        const auto& layouts = campaign.missionLayouts_regular()[difficulty];
        EXPECT_EQ(layouts.size(), difficulty == 1 ? 15u : 7u);
        for (const auto& layout : layouts) {
            const auto squares = int32_t(layout.rows * layout.columns), columns = int32_t(layout.columns);
            std::map<int32_t, std::string> objects;
            std::stringstream groups(layout.layout);
            // A group is a code followed by its squares: `X_4_5` would put an X on squares 4 and
            // 5. `emplace` fails on a square that is taken, so two objects in one place are
            // noticed.
            for (std::string group; std::getline(groups, group, '|');) {
                std::stringstream words(group);
                std::string code, square;
                std::getline(words, code, '_');
                while (std::getline(words, square, '_')) EXPECT_TRUE(objects.emplace(std::stoi(square), code).second) << layout.layout;
            }
            EXPECT_TRUE(objects.begin()->first >= 1 && objects.rbegin()->first <= squares);
            EXPECT_FALSE(objects.contains(layout.startLocation));
            // Squares count from 1, row by row, so the start has to lie in the last row.
            EXPECT_GT(layout.startLocation, squares - columns);

            const auto isWall = [&](int32_t square) {
                const auto object = objects.find(square);
                return object != objects.end() && (object->second[0] == 'S' || object->second[0] == 'X');
            };
            // Floods the floor from the start, a step up, down, left or right at a time. A 0
            // stands for a neighbour beyond the side edge and is dropped by `next >= 1`. With 5
            // columns, square 6 is in column 0, so 5 is not its neighbour although the numbers
            // adjoin. `insert` lets each square in once, which ends the loop.
            std::set<int32_t> reached{layout.startLocation};
            for (std::vector<int32_t> open{layout.startLocation}; !open.empty();) {
                const int32_t at = open.back(), column = (at - 1) % columns;
                open.pop_back();
                for (const int32_t next : {at - columns, at + columns, column > 0 ? at - 1 : 0, column + 1 < columns ? at + 1 : 0})
                    if (next >= 1 && next <= squares && !isWall(next) && reached.insert(next).second) open.push_back(next);
            }
            for (const auto& [square, code] : objects) EXPECT_TRUE(isWall(square) || reached.contains(square)) << layout.layout;
        }
    }
}
} // namespace
