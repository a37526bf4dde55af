#include "client/battle/WeaponAnimations.h"
#include "client/missions/MissionMapObjects.h"
#include "client/texts/KrLanguageManager.h"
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
    EXPECT_EQ(Data::animationDB("heat3")->projectile, "heat2");
    EXPECT_FALSE(Data::animationDB("heat4"));
    EXPECT_EQ(Data::maxEquipment("module"), 8u);
    EXPECT_EQ(Data::maxEquipment("torso"), 0u);
    EXPECT_EQ(Data::itemTypeSourceDB("drone"), "items1");
    EXPECT_EQ(Data::itemTypeSourceDB("taunt"), "");
    EXPECT_GT(Data::itemTypeSortDB("enhancer"), Data::itemTypeSortDB("kit"));
    EXPECT_EQ(Data::colorsDB(12), 0x647869u);
    EXPECT_FALSE(Data::colorsDB(10));
    EXPECT_EQ(Data::missionMapObjectDB("B4")->grp, "specialBoss1");
    EXPECT_FALSE(Data::missionMapObjectDB("TR"));
    EXPECT_EQ(Data::missionUpgradesReverseDB(Data::missionUpgradesDB("BL")), "BL");
    const std::pair<uint32_t, uint32_t> icons[]{{25, 1}, {17, 9}, {16, 13}, {1, 62}, {0, 1}, {26, 1}};
    for (const auto& [rank, icon] : icons) EXPECT_EQ(Data::getLadderRankIconNumber(rank), icon) << rank;
}

TEST_F(BuiltInTablesTest, everyTextIsThere) {
    data.createHelpData();
    EXPECT_EQ(data.helpDB.size(), 17u);
    for (const auto& [type, name, tip] : data.helpDB) EXPECT_FALSE(name.empty() || tip.empty()) << type;
    for (const auto& [name, text] : data.infoTextDB) EXPECT_FALSE(text.empty()) << name;
    for (const auto& [name, text] : data.battleInterfaceToolTipDB) EXPECT_FALSE(text.title.empty() || text.text.empty()) << name;

    data.setLanguageID(KrLanguageManager::LANGUAGE_TT);
    EXPECT_EQ(data.infoTextDB["walkLeft"], "TT");
    EXPECT_EQ(data.battleInterfaceToolTipDB["HP"].title, "TT");
    EXPECT_NE(data.helpDB.front().name, "TT") << "made anew by the help screen";
}

TEST_F(BuiltInTablesTest, describeAchievements) {
    data.rankPerLadderProgressList = {0, 25, 25, 24, 24};
    const auto describe = [&](const char* type, uint32_t requirement) {
        return data.getAchievmentDescriptionText({.type = type, .requirement = requirement});
    };
    const auto text = [](const char* key) { return KrLanguageManager::gi()->getText(key); };
    EXPECT_EQ(describe("droneKills", 1), text("achievements_droneKills_1"));
    EXPECT_EQ(describe("droneKills", 1500), Data::replaceStringInText(text("achievements_droneKills"), "%AMOUNT%", "1,500"));
    EXPECT_EQ(describe("highestLadderProgress", 4),
              Data::replaceStringInText(text("achievements_highestLadderProgress"), "%AMOUNT%", "24"));

    data.achievementsDB = {{7, {7, "droneKills", 1, 1}}, {9, {9, "droneKills", 3, 50}}};
    data.sortAchievements();
    EXPECT_EQ(data.achievementsSortedDB["droneKills"][3], 9);
    EXPECT_EQ(data.achievementsSortedDB["droneKills"][2], 0);
}
}
