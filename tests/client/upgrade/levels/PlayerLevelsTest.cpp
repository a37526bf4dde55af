/*
 * Checks the tables that turn experience into levels, and levels into equipment slots and mechs.
 * The fixture starts with the tables that initialize sets up, and the tests replace them or shift
 * single unlocks. A table that can't be used is ignored and the earlier one stays in force. The
 * level in the player's profile decides how many mechs are open and to which level an unlock is
 * moved.
 */
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

namespace {
using Data = KrDataManager;

struct PlayerLevelsTest : testing::Test {
    PlayerLevelsTest() { data.initialize(); }
    void setLevel(int32_t level) { game.profile().level = level; }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(PlayerLevelsTest, comeFromExperience) {
    EXPECT_EQ(data.playerLevels->LEVEL_MAX, 4u);
    // The same thresholds as a list and as an object with its keys out of order; both must give
    // the same levels.
    for (const char* table : {"[0, 100, 300, 600, 1000]", R"({"10": 1000, "1": 0, "3": 300, "2": 100, "4": 600})"}) {
        data.playerLevels->updateLevelUpDB(readJson(table));
        EXPECT_EQ(data.playerLevels->LEVEL_MAX, 5u);
        // A threshold belongs to the level that it opens: 99 is still level 1 and 100 is level 2.
        // Experience beyond the last threshold stays at level 5.
        const std::pair<int32_t, uint32_t> levels[]{{0, 1}, {99, 1}, {100, 2}, {299, 2}, {300, 3}, {10000, 5}};
        for (const auto& [xp, level] : levels) EXPECT_EQ(data.playerLevels->getLevelForXp(xp), level) << xp;
        EXPECT_EQ(data.playerLevels->getXpForLevel(3), 300);
        EXPECT_EQ(data.playerLevels->getXpForLevel(9), 1000);
    }
    // Passing 2 doesn't lift the result: 50 is below the threshold of 100, so it is level 1.
    EXPECT_EQ(data.playerLevels->getLevelForXp(50, 2), 1u);
    data.playerLevels->updateLevelUpDB(readJson("[0, 100, 200]"));
    EXPECT_EQ(data.playerLevels->LEVEL_MAX, 5u) << "prices can't be reckoned with three levels";
}

TEST_F(PlayerLevelsTest, openSlotsAndMechs) {
    const struct {
        uint32_t level;
        std::string_view type;
        uint32_t slots;
    } cases[]{{1, "sideWeapon", 2}, {6, "shield", 1}, {50, "module", 8}, {0, "module", 8}, {5, "perk", 0}, {5, "kit", 0}};
    for (const auto& [level, type, slots] : cases)
        EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(level, type), slots) << level << type;
    // The list has one entry per slot, so sideWeapon with its two slots comes twice.
    EXPECT_THAT(data.playerLevels->getEquipmentUnlockedListAtLevel(1),
                testing::UnorderedElementsAre("torso", "leg", "sideWeapon", "sideWeapon"));
    setLevel(9);
    EXPECT_EQ(data.playerLevels->getNumberOfMechsUnlocked(), 1u);
    // In this table the second and the third mech open together at level 10.
    setLevel(10);
    EXPECT_EQ(data.playerLevels->getNumberOfMechsUnlocked(), 3u);
}

TEST_F(PlayerLevelsTest, openWhatThePlayerUsesAlready) {
    setLevel(2);
    data.playerLevels->makeSurePlayerCanEquipThisItem("drone", 0);
    EXPECT_EQ(data.playerLevels->equipmentUnlockDB["drone"].level, 2u);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(2, "drone"), 0u);
    setLevel(3);
    // The third slot is found by a lookup for level 3, the player's level during this call, while
    // a lookup for level 4 still gives 2.
    data.playerLevels->makeSurePlayerCanEquipThisItem("sideWeapon", 3);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(3, "sideWeapon"), 3u);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(4, "sideWeapon"), 2u);
    setLevel(20);
    data.playerLevels->makeSurePlayerCanEquipThisItem("kit", 2);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(20, "kit"), 0u);

    setLevel(5);
    // While this setting is present, the second mech stays at level 10. Once it is removed, mech 1
    // still changes nothing, but mech 3 pulls that level down to the player's 5.
    data.generalSettings.set("unlockedMechsByMissionChapters", "1,2");
    data.playerLevels->makeSurePlayerCanEquipThisMech(3);
    EXPECT_EQ(data.playerLevels->SECOND_MECH_UNLOCK_LEVEL, 10u);
    data.generalSettings.remove("unlockedMechsByMissionChapters");
    data.playerLevels->makeSurePlayerCanEquipThisMech(1);
    EXPECT_EQ(data.playerLevels->SECOND_MECH_UNLOCK_LEVEL, 10u);
    data.playerLevels->makeSurePlayerCanEquipThisMech(3);
    EXPECT_EQ(data.playerLevels->SECOND_MECH_UNLOCK_LEVEL, 5u);
    // Only the second mech has moved; the third isn't open at level 5, hence 2 and not 3.
    EXPECT_EQ(data.playerLevels->getNumberOfMechsUnlocked(), 2u);
}

TEST_F(PlayerLevelsTest, keepTheLastUsefulTable) {
    // Neither table is taken over: the first has no mech2, and the second puts torso at level 99.
    const char* tables[]{R"({"torso": {"name": "torso", "total": 1, "level": 1}})",
                         R"({"mech2": {"name": "mech2", "total": 2, "level": 4}, "torso": {"name": "torso", "total": 1, "level": 99}})"};
    for (const char* table : tables) data.playerLevels->createEquipmentUnlockedDB(readJson(table));
    EXPECT_EQ(data.playerLevels->SECOND_MECH_UNLOCK_LEVEL, 10u);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(14, "module"), 8u);

    // Numbers may come as strings, and an entry is found by its name and not by its key, so kit1
    // counts for kit.
    data.playerLevels->createEquipmentUnlockedDB(readJson(R"({"mech2": {"name": "mech2", "total": "2", "level": "4"},
                                               "kit1": {"name": "kit", "total": 1, "level": 3}})"));
    EXPECT_EQ(data.playerLevels->SECOND_MECH_UNLOCK_LEVEL, 4u);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(2, "kit"), 0u);
    EXPECT_EQ(data.playerLevels->getEquipmentUnlockByLevel(14, "kit"), 1u);
}
}
