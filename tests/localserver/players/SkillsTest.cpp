/*
 * Buys skill levels through the game link and checks the price, the refusals and what a new level
 * or spent tokens do to fuel. Fuel is worked out from the time of the last addition, so the second
 * test moves that time back instead of waiting.
 */
#include "localserver/FuelAndLevels.h"
#include "localserver/WorldClock.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

TEST_F(ServerTest, sellsTheNextLevelOfASkillForArenaCoins) {
    const auto state = [&](std::string_view field) { return server->accounts().named("ranger")->state[field]; };
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    const auto buy = [&](std::string_view skill) {
        EXPECT_THAT(game.ask("KRV_UPGRADE_SKILL", Value::object({{"skillName", skill}})), ElementsAre("KRV_UPGRADE_SKILL"));
        const Value answer = game.answers.at(0);
        // An error text must come with each refusal and with no success.
        EXPECT_EQ(answer["status"].toBool(), answer["error"].toText().empty());
        return answer["status"].toBool();
    };
    const int32_t coins = state("arenaCoins").toInt();
    EXPECT_TRUE(buy("energyAddon"));
    EXPECT_TRUE(buy("energyAddon"));
    EXPECT_FALSE(buy("energyAddon")) << "it costs more than is left";
    EXPECT_FALSE(buy("wings"));
    EXPECT_FALSE(buy(""));
    // The levels cost 100 and 400; the three refused purchases took nothing.
    EXPECT_EQ(state("arenaCoins").toInt(), coins - 100 - 400);
    EXPECT_EQ(state("skillsData")[1].toInt(), 2);
}

/// As clients count it, second by second: time at the maximum isn't saved up, and what has come earlier came more slowly.
TEST_F(ServerTest, fuelComesFasterAndHasMoreRoomFromTheMomentThatBringsIt) {
    Account& ranger = *server->accounts().named("ranger");
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    // The change comes between the waiting and refuel, so it has to settle the time before it at
    // the old terms.
    const auto fuelAfter = [&](int32_t before, double seconds, const auto& change) {
        ranger.profile().set("tokensSpent", 0);
        ranger.profile().set("battleCredits", before);
        ranger.profile().set("lastBattleCreditAddon", worldTime() - seconds);
        change();
        refuel(ranger);
        return ranger.profile()["battleCredits"].toInt();
    };
    const auto learn = [&] { game.ask("KRV_UPGRADE_SKILL", Value::object({{"skillName", "battleCreditsMax"}})); };
    // At 8 the tank was full, so 7000 seconds bring nothing even though there is room for 9 now.
    EXPECT_EQ(fuelAfter(8, 7000, learn), 8);
    EXPECT_EQ(mostFuel(ranger), 9);

    const auto spend = [&] {
        // Without bonus tokens the payment must come from supporterTokens.
        ranger.profile().set("bonusTokens", 0);
        ranger.profile().set("supporterTokens", 10);
        EXPECT_TRUE(ranger.payTokens(10));
    };
    // At one per 1200 seconds, 6010 seconds make 5; the faster pace must not reach back over them.
    EXPECT_EQ(fuelAfter(0, 5 * 1200 + 10, spend), 5);
}
