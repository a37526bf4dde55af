/*
 * Checks how the data manager reads the settings that the server sends. Each test changes
 * generalSettings and asks again, so an answer has to follow the current value and not one taken
 * at initialize.
 */
#include "tests/client/TestGame.h"

namespace {
using Data = KrDataManager;

struct ServerSettingsTest : testing::Test {
    ServerSettingsTest() { data.initialize(); }
    void set(std::string_view key, const Value& value) { data.generalSettings.set(key, value); }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(ServerSettingsTest, keepWhatTheServerSent) {
    // The fallback 7 serves only while the key is absent. A stored 0 or null is an answer of its
    // own, and the text 1 equals the number.
    EXPECT_EQ(data.getGeneralSetting("raidEnabled", 7), 7);
    set("raidEnabled", 0);
    EXPECT_EQ(data.getGeneralSetting("raidEnabled", 7), 0);
    set("raidEnabled", nullptr);
    EXPECT_TRUE(data.getGeneralSetting("raidEnabled", 7).isNothing());
    set("raidEnabled", "1");
    EXPECT_EQ(data.getGeneralSetting("raidEnabled", 7), 1);
    EXPECT_FALSE(data.clanBossEnabled());
    set("clanBossEnabled", "1");
    EXPECT_TRUE(data.clanBossEnabled());
}

TEST_F(ServerSettingsTest, missionsImproveUpToASlotOfEachStory) {
    set("highestMissionPerStoryID", "5,3");
    EXPECT_FALSE(data.useMissionGameplayImprovements(0, 1)) << "switched off";
    set("missionGameplayImprovements", "1");
    // The list gives the last improved slot by story: 5 for story 0 and 3 for story 1, both
    // included. Story 3 has no entry, so not even slot 0 is improved.
    const struct {
        uint32_t story;
        int32_t slot;
        bool improved;
    } cases[]{{0, 5, true}, {0, 6, false}, {1, 3, true}, {1, 4, false}, {3, 0, false}};
    for (const auto& [story, slot, improved] : cases)
        EXPECT_EQ(data.useMissionGameplayImprovements(story, slot), improved) << story << slot;
    set("highestMissionPerStoryID", "");
    EXPECT_FALSE(data.useMissionGameplayImprovements(0, 0));
}

TEST_F(ServerSettingsTest, overloadBeginsWithALevel) {
    EXPECT_EQ(data.weightOverload(), 0u);
    data.setWeightOverload(50);
    // Level 9 is enough while no level is required, but lies below the 10 set next, which turns
    // the overload off.
    game.profile().level = 9;
    EXPECT_EQ(data.weightOverload(), 50u);
    set("weightOverloadXPLevelRequired", "10");
    EXPECT_EQ(data.weightOverload(), 0u);
}
}
