#include "tests/localserver/ServerTest.h"

TEST_F(ServerTest, whatAChainAsksForLaterCountsBefore) {
    constexpr const char *FIVE_TRANSFORMS = "1063", *AN_EPIC_ONE = "1064", *A_LEGENDARY_ONE = "1065", *A_DIVINE_ONE = "1091";
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    Account& ranger = account("ranger");
    ranger.state.remove("questBook");
    const auto transform = [&](int32_t rarity, int32_t times) {
        ranger.did("transformItem", times, Value::object({{"rarity", rarity}}));
        game.ask("KRV_TOKENS_REFRESH");
    };
    const auto isCompleted = [&](std::string_view questID) {
        return std::ranges::any_of(ranger.state["questBook"]["achievements"].fields(),
                                   [&](const auto& achievement) { return achievement.value["questID"].toText() == questID; });
    };
    transform(2, 1);
    EXPECT_FALSE(isCompleted(AN_EPIC_ONE)) << "which comes after five of any kind";
    transform(1, 4);
    EXPECT_TRUE(isCompleted(FIVE_TRANSFORMS));
    EXPECT_TRUE(isCompleted(AN_EPIC_ONE));
    EXPECT_FALSE(isCompleted(A_LEGENDARY_ONE));
    transform(4, 1);
    transform(10, 1);
    EXPECT_TRUE(isCompleted(A_DIVINE_ONE));
}
