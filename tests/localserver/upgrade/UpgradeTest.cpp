#include "localserver/Mechs.h"
#include "tests/localserver/ServerTest.h"

namespace {
/// The ready account's items have the numbers of `veteran.json`.
struct UpgradeRequestTest : ServerTest {
    UpgradeRequestTest() { enter(game, "ranger"); }

    Ref<Account> account() const { return server->accounts().named("ranger"); }
    int32_t gold() const { return account()->profile()["gold"].toInt(); }
    Value item(int32_t playerItemID) const {
        for (const Value& item : account()->state["inventory"].items())
            if (item["playerItemID"] == playerItemID) return item;
        return {};
    }
    bool fuse(int32_t target, std::initializer_list<Value> sources) {
        const auto answers = game.ask("KRV_LOBBY_FUSION_MULTIPLE_ITEMS",
                                      Value::object({{"targetPlayerItemID", target}, {"sourcePlayerItemIDs", Value::list(sources)}}));
        return !answers.empty() && answers[0] == "KRV_LOBBY_FUSION_MULTIPLE_ITEMS";
    }

    Link game{loop, server->gamePort()};
    static constexpr int32_t FRESH_WEAPON = 78, SAME_KIND = 77, OTHER_KIND = 80, WORN = 3, POWER_KIT = 89, PAINT = 97, RARE_TORSO = 66,
                             SHIELD = 10, FULL_MYTHICAL = 106, TORSOS[] = {63, 64, 65};
};
}

TEST_F(UpgradeRequestTest, anItemIsBoostedForItsPrice) {
    const int32_t before = gold();
    ASSERT_TRUE(fuse(FRESH_WEAPON, {POWER_KIT, PAINT}));
    EXPECT_EQ(item(FRESH_WEAPON)["itemID"], 15246) << "200 of 100 + 140";
    EXPECT_EQ(item(FRESH_WEAPON)["power"], 200);
    EXPECT_EQ(item(FRESH_WEAPON)["colorID"], 3);
    EXPECT_TRUE(item(POWER_KIT).isAbsent());
    EXPECT_EQ(before - gold(), 150 + 150) << "a whole level and 100 of 140 of the next, for 210";
}

TEST_F(UpgradeRequestTest, anItemOfAHigherLevelGoesOnFromThere) {
    constexpr int32_t LEVEL_6 = 15250;
    const auto given = int32_t(account()->addItem(LEVEL_6, 0));
    const int32_t before = gold(), start = item(given)["power"].toInt();
    EXPECT_EQ(start, itemOf(LEVEL_6)["minPowerToHave"].toInt());
    ASSERT_TRUE(fuse(given, {POWER_KIT}));
    EXPECT_EQ(item(given)["power"], start + 100);
    EXPECT_LT(before - gold(), itemOf(LEVEL_6)["upgradeGoldCost"].toInt()) << "a part of a level";
}

/// Saved teams name items by their numbers.
TEST_F(UpgradeRequestTest, aNewItemDoesNotTakeThePlaceOfAUsedOneInATeam) {
    constexpr int32_t KNIFE = 45600;
    const uint32_t used = account()->addItem(KNIFE, 0);
    const Value mechs = Value::list({Value::list({0, used})});
    const Value team = Value::object({{"name", "Second"}, {"mechStructures", mechs}});
    game.ask("KRV_INVENTORY_UPDATE_MECH_BUILDS", Value::object({{"mechBuilds", Value::object({{"builds", Value::list({team})}})}}));
    ASSERT_TRUE(fuse(FRESH_WEAPON, {used}));
    const uint32_t next = account()->addItem(KNIFE, 0);
    EXPECT_NE(next, used);
    EXPECT_NE(account()->addItem(KNIFE, 0), next);
}

TEST_F(UpgradeRequestTest, threeRareItemsTransformAFourth) {
    EXPECT_TRUE(fuse(RARE_TORSO, {TORSOS[0], TORSOS[1], TORSOS[2]}));
    EXPECT_EQ(item(RARE_TORSO)["power"], 0);
}

/// Whoever asks for it loses the link, and has all items still.
TEST_F(UpgradeRequestTest, whatNoHonestClientAsksForIsRefused) {
    const Value before = account()->state["inventory"];
    const std::vector<std::pair<int32_t, std::vector<Value>>> cases{
        {FRESH_WEAPON, {}},
        {FRESH_WEAPON, {FRESH_WEAPON}},
        {FRESH_WEAPON, {WORN}},
        {FRESH_WEAPON, {99999}},
        {FRESH_WEAPON, {SAME_KIND, SAME_KIND}},
        {99999, {SAME_KIND}},
        {FRESH_WEAPON, {SAME_KIND}}, // too expensive
        {SHIELD, {SAME_KIND}},
        {FULL_MYTHICAL, {SAME_KIND}}, // which would be wasted
        {RARE_TORSO, {TORSOS[0]}},
        {RARE_TORSO, {TORSOS[0], TORSOS[1], OTHER_KIND}},
    };
    account()->profile().set("gold", 100);
    for (const auto& [target, sources] : cases) {
        Link cheat{loop, server->gamePort()};
        enter(cheat, "ranger");
        cheat.ask("KRV_LOBBY_FUSION_MULTIPLE_ITEMS",
                  Value::object({{"targetPlayerItemID", target}, {"sourcePlayerItemIDs", Value::list(sources)}}));
        EXPECT_EQ(account()->state["inventory"], before) << target;
        EXPECT_FALSE(cheat.socket->isConnected()) << target;
    }
}
