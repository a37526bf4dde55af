/*
 * Feeds the local server's progress file to the client's own tables for levels, unlocks and ranks,
 * so that a change on either side that no longer fits is noticed.
 */
#include "client/arena/LadderRanks.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <fstream>

// What the local server sends must suit the client's tables.
TEST(LocalProgress, hasEveryLevelAndRank) {
    // The path is relative, so the working directory has to be the one that holds localserver.
    std::ifstream file("localserver/data/progress.json");
    const Value progress = readJson(std::string(std::istreambuf_iterator(file), {}));
    const Value& general = progress["general"];
    TestGame game;
    KrDataManager& data = game.data;
    data.initialize();

    data.playerLevels->updateLevelUpDB(progress["experience"]);
    EXPECT_EQ(data.playerLevels->LEVEL_MAX, 150u);
    EXPECT_TRUE(std::ranges::is_sorted(data.playerLevels->levelUpDB));
    // Cleared first, so that the 10 below can come only from the file.
    data.playerLevels->SECOND_MECH_UNLOCK_LEVEL = 0;
    data.playerLevels->createEquipmentUnlockedDB(general["equipmentUnlockDB"]);
    EXPECT_EQ(data.playerLevels->SECOND_MECH_UNLOCK_LEVEL, 10u);

    // The ladder data are derived from this list, so it is filled first. Every rank from 1 to 25
    // must span at least one step of progress.
    for (const Value& rank : general["rankPerLadderProgressList"].items()) data.ladderRanks->rankPerLadderProgressList.add(rank.toUint());
    data.ladderRanks->createLadderProgressData();
    for (uint32_t rank = 1; rank <= 25; ++rank)
        EXPECT_GT(data.ladderRanks->getLadderProgressMaxByRank(rank), data.ladderRanks->getLadderProgressBaseByRank(rank)) << rank;
    data.ladderRanks->setLadderSeasonEndRewardsData(general["seasonEndRewardsData"]);
    EXPECT_FALSE(data.ladderRanks->ladderSeasonEndRewardsData.empty());
}
