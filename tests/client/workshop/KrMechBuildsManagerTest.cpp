/*
 * Feeds saved team lists, or mechs that already carry items, to a builds manager and checks which
 * items each build ends up holding. The fixture fills a TestGame first and creates the manager
 * last; parse then replaces the builds through parseData. In these tests 1 and 2 are catalogue
 * IDs, while game.own gives the ID of one owned item, and the builds hold the latter. Build IDs
 * count from 0, mech IDs from 1.
 */
#include "client/workshop/KrMechBuildsManager.h"

#include "tests/client/TestGame.h"

namespace {
/// A list for one mech: the first slots are torso, leg and sideWeapon1.
Value mech(std::initializer_list<uint32_t> slots) {
    // A list of another length isn't read as a mech and empties its whole build, so the remaining
    // slots are filled with 0, which means empty.
    Value list = Value::list();
    for (const uint32_t id : slots) list.add(id);
    while (list.size() < KrMechBuildData::arrayStructure.size()) list.add(0);
    return list;
}

struct MechBuilds : testing::Test {
    MechBuilds() {
        game.addItem(1, {{"type", "torso"}, {"weight", 100}});
        game.addItem(2, {{"type", "sideWeapon"}, {"weight", 20}});
        game.profile();
        builds = make<KrMechBuildsManager>();
    }
    // Only build 0 is given, so the manager has to supply the other eight itself.
    void parse(std::string name, const Value& mechs, int32_t selected = 0) {
        builds->parseData(Value::object(
            {{"selectedBuildID", selected}, {"builds", Value::list({Value::object({{"name", name}, {"mechStructures", mechs}})})}}));
    }
    uint32_t torsoOf(int32_t buildID, size_t mechID) { return builds->getBuildData(buildID)->mechStructures.at(mechID - 1)->torso; }

    TestGame game;
    Ref<KrMechBuildsManager> builds;
};

TEST_F(MechBuilds, begin_with_the_present_mechs) {
    const uint32_t torso = game.own(1, 2, "torso");
    EXPECT_TRUE(builds->isItemInAnyBuild(torso));
    EXPECT_EQ(torsoOf(0, 2), torso);
    EXPECT_EQ(builds->buildsData.size(), 9u);
    EXPECT_TRUE(builds->getBuildData(8)->isEmpty());
}

TEST_F(MechBuilds, hold_each_owned_item_once) {
    const uint32_t torso = game.own(1), weapon = game.own(2);
    // Index 0 is the torso and index 2 is sideWeapon1. The selected ID 12 lies beyond the last
    // build, 8, so 0 is expected instead.
    parse("Alpha", Value::list({mech({torso, 0, weapon}), mech({999}), mech({torso})}), 12);
    EXPECT_EQ(builds->selectedBuildID, 0) << "there is no team 13";
    EXPECT_EQ(torsoOf(0, 1), torso);
    EXPECT_EQ(torsoOf(0, 2), 0u) << "nobody owns it";
    EXPECT_EQ(torsoOf(0, 3), 0u) << "the first mech has it";
    EXPECT_EQ(builds->getMechStructureWeight(0, 1), 120u);

    const Value whole = builds->exportData();
    EXPECT_EQ(whole["builds"][0]["mechStructures"][0][2].toUint(), weapon);
    EXPECT_EQ(whole["builds"].size(), 9u);
    EXPECT_EQ(whole["builds"][1]["mechStructures"].size(), 0u);

    parse("Beta", Value::list({mech({torso}), Value::list({weapon}), mech({})}));
    // The torso in the first mech would be valid, yet one misshapen list drops all mechs of the
    // build, while the new name is kept.
    EXPECT_TRUE(builds->getBuildData(0)->isEmpty()) << "its second mech has another shape";
    EXPECT_EQ(builds->getBuildName(0), "Beta");
}

TEST_F(MechBuilds, lose_items_that_dont_fit) {
    const uint32_t weapon = game.own(2);
    parse("", Value::list({mech({weapon}), mech({}), mech({})})); // as a torso
    EXPECT_EQ(torsoOf(0, 1), 0u);
    EXPECT_FALSE(builds->isItemInAnyBuild(weapon));
}

TEST_F(MechBuilds, equip_the_players_mechs) {
    const uint32_t before = game.own(1, 1, "torso"), torso = game.own(1), weapon = game.own(2);
    // Index 3 is sideWeapon2. Loading must also take off the torso that mech 1 wears, since the
    // build leaves that mech empty.
    parse("", Value::list({mech({}), mech({torso, 0, 0, weapon}), mech({})}));
    builds->loadSelectedBuild();
    EXPECT_EQ(game.mech(1).torso, 0u);
    EXPECT_EQ(game.mech(2).sideWeapon2, weapon);
    const auto item = [&](uint32_t id) { return game.data.getPlayerItemData(0, id); };
    EXPECT_EQ(item(before)->equipped, 0u);
    EXPECT_EQ(item(weapon)->equipped, 2u);
    EXPECT_EQ(item(weapon)->getSlotName(), "sideWeapon2");
    builds->cloneBuild(0, 3);
    EXPECT_EQ(torsoOf(3, 2), torso);
}

TEST_F(MechBuilds, let_go_of_what_the_mechs_no_longer_carry) {
    const uint32_t torso = game.own(1, 2, "torso");
    ASSERT_TRUE(builds->isItemInAnyBuild(torso));
    game.data.getPlayerItemData(0, torso)->resetEquippedData();
    EXPECT_FALSE(builds->isItemInAnyBuild(torso));
    // The copy still takes the torso along although no mech wears it now, and in build 3 it counts
    // again.
    builds->cloneBuild(0, 3);
    EXPECT_TRUE(builds->isItemInAnyBuild(torso)) << "another team needs it";
}

TEST_F(MechBuilds, take_over_mechs_that_are_no_longer_used) {
    EXPECT_FALSE(builds->migrateMechs456ToBuild2());
    for (uint32_t mechID = 4; mechID <= 6; ++mechID)
        game.player().mechStructures.set(mechID, make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID));
    const uint32_t torso = game.own(1, 5, "torso");
    EXPECT_TRUE(builds->migrateMechs456ToBuild2());
    // Mechs 4 to 6 become mechs 1 to 3 of build 1, so mech 5 turns up as 5 - 3 = 2.
    EXPECT_EQ(torsoOf(1, 2), torso);
    EXPECT_EQ(game.mech(5).torso, 0u);
    EXPECT_EQ(game.data.getPlayerItemData(0, torso)->equipped, 0u);
}
}
