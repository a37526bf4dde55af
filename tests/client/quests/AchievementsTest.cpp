#include "client/quests/Achievements.h"
#include "client/arena/LadderRanks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "tests/client/TestGame.h"

TEST(Achievements, areDescribedAndSorted) {
    TestGame game;
    KrLanguageManager::gi()->initialize();
    game.data.initialize();
    game.data.ladderRanks->rankPerLadderProgressList = {0, 25, 25, 24, 24};
    Achievements& achievements = *game.data.achievements;
    const auto describe = [&](const char* type, uint32_t requirement) {
        return achievements.getAchievmentDescriptionText({.type = type, .requirement = requirement});
    };
    const auto text = [](const char* key) { return KrLanguageManager::gi()->getText(key); };
    EXPECT_EQ(describe("droneKills", 1), text("achievements_droneKills_1"));
    EXPECT_EQ(describe("droneKills", 1500), TextChanges::replaceStringInText(text("achievements_droneKills"), "%AMOUNT%", "1,500"));
    EXPECT_EQ(describe("highestLadderProgress", 4),
              TextChanges::replaceStringInText(text("achievements_highestLadderProgress"), "%AMOUNT%", "24"));

    achievements.achievementsDB = {{7, {7, "droneKills", 1, 1}}, {9, {9, "droneKills", 3, 50}}};
    achievements.sortAchievements();
    EXPECT_EQ(achievements.achievementsSortedDB["droneKills"][3], 9);
    EXPECT_EQ(achievements.achievementsSortedDB["droneKills"][2], 0);
}
