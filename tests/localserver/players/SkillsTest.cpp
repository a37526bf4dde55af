#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

TEST_F(ServerTest, sellsTheNextLevelOfASkillForArenaCoins) {
    const auto state = [&](std::string_view field) { return server->accounts().named("ranger")->state[field]; };
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    const auto buy = [&](std::string_view skill) {
        EXPECT_THAT(game.ask("KRV_UPGRADE_SKILL", Value::object({{"skillName", skill}})), ElementsAre("KRV_UPGRADE_SKILL"));
        const Value answer = game.answers.at(0);
        EXPECT_EQ(answer["status"].toBool(), answer["error"].toText().empty());
        return answer["status"].toBool();
    };
    const int32_t coins = state("arenaCoins").toInt();
    EXPECT_TRUE(buy("energyAddon"));
    EXPECT_TRUE(buy("energyAddon"));
    EXPECT_FALSE(buy("energyAddon")) << "it costs more than is left";
    EXPECT_FALSE(buy("wings"));
    EXPECT_FALSE(buy(""));
    EXPECT_EQ(state("arenaCoins").toInt(), coins - 100 - 400);
    EXPECT_EQ(state("skillsData")[1].toInt(), 2);
}
