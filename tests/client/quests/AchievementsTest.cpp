/*
 * Checks the sentences that describe achievements and the index that finds them by type and step.
 * The language texts and game data have to be initialized first, because descriptions are built
 * from both.
 */
#include "client/quests/Achievements.h"
#include "client/arena/LadderRanks.h"
#include "client/texts/KrLanguageManager.h"
#include "localserver/JsonFile.h"
#include "tests/client/TestGame.h"

TEST(Achievements, areDescribedAndSorted) {
    TestGame game;
    KrLanguageManager::gi()->initialize();
    game.data.initialize();
    // Progress 4 reads entry 4 of this list, 24, which is the rank the ladder text below must
    // name.
    game.data.ladderRanks->rankPerLadderProgressList = {0, 25, 25, 24, 24};
    Achievements& achievements = *game.data.achievements;
    const auto describe = [&](const char* type, uint32_t requirement) {
        return achievements.getAchievmentDescriptionText({.type = type, .requirement = requirement});
    };
    EXPECT_EQ(describe("droneKills", 1), "Destroy a mech with a drone");
    EXPECT_EQ(describe("droneKills", 1500), "Destroy 1,500 mechs with a drone");
    EXPECT_EQ(describe("highestLadderProgress", 4), "Reach arena rank 24");

    const Value served = readJsonFile("localserver/data/achievements.json")["achievements"];
    EXPECT_GT(served.size(), 0u);
    for (const Value& achievement : served.items()) {
        const std::string text = describe(achievement["type"].toText().c_str(), achievement["requirement"].toUint());
        // A leftover percent sign would mean that a placeholder was not filled in.
        EXPECT_TRUE(!text.empty() && text.find('%') == text.npos) << achievement << ": " << text;
    }

    achievements.achievementsDB = {{7, {7, "droneKills", 1, 1}}, {9, {9, "droneKills", 3, 50}}};
    achievements.sortAchievements();
    EXPECT_EQ(achievements.achievementsSortedDB["droneKills"][3], 9);
    // Step 2 was never stored, so the gap reads as 0.
    EXPECT_EQ(achievements.achievementsSortedDB["droneKills"][2], 0);
}
