/*
 * Checks the tables that the client carries in its own code: lookups by name, help and tooltip
 * texts, and achievements. The fixture loads the languages before the data, because the tables
 * take their texts from the language manager. Some tables are rebuilt when the language changes,
 * others only when a screen asks for them, and the tests keep the two apart.
 */
#include "client/game/BuiltInTables.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/WeaponAnimations.h"
#include "client/missions/MissionMapObjects.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "tests/client/TestGame.h"

namespace {
using Data = KrDataManager;

struct BuiltInTablesTest : testing::Test {
    BuiltInTablesTest() {
        KrLanguageManager::gi()->initialize();
        data.initialize();
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(BuiltInTablesTest, answerByName) {
    // An animation can borrow the projectile of another, as heat3 does with heat2. Unknown names
    // do not fail: depending on the table they give null, 0 or an empty string.
    EXPECT_EQ(BuiltInTables::animationDB("heat3")->projectile, "heat2");
    EXPECT_FALSE(BuiltInTables::animationDB("heat4"));
    EXPECT_EQ(BuiltInTables::maxEquipment("module"), 8u);
    EXPECT_EQ(BuiltInTables::maxEquipment("torso"), 0u);
    EXPECT_EQ(BuiltInTables::itemTypeSourceDB("drone"), "items1");
    EXPECT_EQ(BuiltInTables::itemTypeSourceDB("taunt"), "");
    EXPECT_GT(BuiltInTables::itemTypeSortDB("enhancer"), BuiltInTables::itemTypeSortDB("kit"));
    EXPECT_EQ(BuiltInTables::colorsDB(12), 0x647869u);
    EXPECT_FALSE(BuiltInTables::colorsDB(10));
    EXPECT_EQ(BuiltInTables::missionMapObjectDB("B4")->grp, "specialBoss1");
    EXPECT_FALSE(BuiltInTables::missionMapObjectDB("TR"));
    // Goes there and back, so the two tables must stay in step when an entry is changed.
    EXPECT_EQ(BuiltInTables::missionUpgradesReverseDB(BuiltInTables::missionUpgradesDB("BL")), "BL");
    // From rank 25 to 17 the icon is 26 minus the rank, so 25 gives 1 and 17 gives 9. Rank 16
    // jumps to 13, and rank 1 has 62. Ranks outside the ladder, 0 and 26, fall back to icon 1.
    const std::pair<uint32_t, uint32_t> icons[]{{25, 1}, {17, 9}, {16, 13}, {1, 62}, {0, 1}, {26, 1}};
    for (const auto& [rank, icon] : icons) EXPECT_EQ(BuiltInTables::getLadderRankIconNumber(rank), icon) << rank;
}

TEST_F(BuiltInTablesTest, everyTextIsThere) {
    // The help table is filled only by this call, so it has to come before the checks.
    data.builtInTables->createHelpData();
    EXPECT_EQ(data.builtInTables->helpDB.size(), 17u);
    for (const auto& [type, name, tip] : data.builtInTables->helpDB) EXPECT_FALSE(name.empty() || tip.empty()) << type;
    for (const auto& [name, text] : data.builtInTables->infoTextDB) EXPECT_FALSE(text.empty()) << name;
    for (const auto& [name, text] : data.builtInTables->battleInterfaceToolTipDB)
        EXPECT_FALSE(text.title.empty() || text.text.empty()) << name;

    // Changing the language rewrites the info texts and the tooltips at once. The help table keeps
    // its old texts until createHelpData is called again.
    data.setLanguageID(KrLanguageManager::LANGUAGE_TT);
    EXPECT_EQ(data.builtInTables->infoTextDB["walkLeft"], "TT");
    EXPECT_EQ(data.builtInTables->battleInterfaceToolTipDB["HP"].title, "TT");
    EXPECT_NE(data.builtInTables->helpDB.front().name, "TT") << "made anew by the help screen";
}

TEST_F(BuiltInTablesTest, describeAchievements) {
    // The position is the ladder progress and the value is the rank. Progress 4 therefore reads as
    // rank 24 in the text.
    data.ladderRanks->rankPerLadderProgressList = {0, 25, 25, 24, 24};
    const auto describe = [&](const char* type, uint32_t requirement) {
        return data.builtInTables->getAchievmentDescriptionText({.type = type, .requirement = requirement});
    };
    const auto text = [](const char* key) { return KrLanguageManager::gi()->getText(key); };
    // A requirement of 1 has a text of its own, with the key ending in _1. Larger ones fill
    // %AMOUNT% in the common text, with a comma between thousands.
    EXPECT_EQ(describe("droneKills", 1), text("achievements_droneKills_1"));
    EXPECT_EQ(describe("droneKills", 1500), TextChanges::replaceStringInText(text("achievements_droneKills"), "%AMOUNT%", "1,500"));
    EXPECT_EQ(describe("highestLadderProgress", 4),
              TextChanges::replaceStringInText(text("achievements_highestLadderProgress"), "%AMOUNT%", "24"));

    // Sorting files the ids under type and then level: droneKills has id 7 at level 1 and id 9 at
    // level 3. The gap at level 2 reads as 0, so 0 means that there is no achievement.
    data.builtInTables->achievementsDB = {{7, {7, "droneKills", 1, 1}}, {9, {9, "droneKills", 3, 50}}};
    data.builtInTables->sortAchievements();
    EXPECT_EQ(data.builtInTables->achievementsSortedDB["droneKills"][3], 9);
    EXPECT_EQ(data.builtInTables->achievementsSortedDB["droneKills"][2], 0);
}
}
