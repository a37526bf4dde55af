/*
 * Drives a player's base through requests on a link and checks answers, gold and saved state. Each
 * test starts from a newly founded base with 10,000 gold and 100 tokens, where place 0 holds the
 * headquarters, 1 a mine and 2 a factory. ask sends a request and keeps its answer for the checks;
 * wait lets production and building go on. Amounts carry over from one step to the next, so the
 * order of the lines matters.
 */
#include "localserver/Texts.h"
#include "localserver/WorldClock.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

/// A player with a base of his own, who asks for one thing after the other.
struct BaseTest : ServerTest {
    BaseTest() {
        enter(game, "ranger");
        // OPT_IN is refused where there is a base already, so an earlier one has to go first.
        account->state.remove("baseState");
        account->profile().set("gold", 10'000);
        account->profile().set("bonusTokens", 100);
        EXPECT_TRUE(ask("OPT_IN"));
    }
    /// Answers whether it has been done.
    bool ask(const std::string& what, std::initializer_list<std::pair<std::string_view, Value>> fields = {}) {
        const std::string name = "KRV_BASE_" + what;
        // Exactly one message may come back, so wait has to read away what has piled up before the
        // next request.
        EXPECT_THAT(game.ask(name, Value::object(fields)), ElementsAre(name));
        answer = game.answers.at(0);
        const std::string error = answer["error"].toText();
        EXPECT_EQ(answer["status"].toBool(), error.empty());
        EXPECT_TRUE(error.empty() || textIn("de", error) != error) << "not translated: " << error;
        return answer["status"].toBool();
    }
    void wait(double seconds) {
        loop.advance(seconds * 1000);
        game.received(); // what new days bring
    }
    int32_t gold() { return account->profile()["gold"].toInt(); }
    size_t items() { return account->state["inventory"].size(); }
    const Value& place(int position) { return account->state["baseState"][std::to_string(position)]; }

    Link game{loop, server->gamePort()};
    const Ref<Account> account = server->accounts().named("ranger");
    Value answer;
};

TEST_F(BaseTest, aMineGivesWhatItHoldsOnce) {
    EXPECT_FALSE(ask("COLLECT_RESOURCES", {{"position", 1}})) << "it is new";
    wait(3600);
    EXPECT_TRUE(ask("COLLECT_RESOURCES", {{"position", 1}}));
    EXPECT_EQ(answer["reward"]["gold"].toInt(), 300);
    EXPECT_FALSE(ask("COLLECT_RESOURCES", {{"position", 1}}));
    EXPECT_EQ(gold(), 10'300);
    // At 300 an hour a month would give 216,000; the mine holds 1,000, so 10,300 becomes 11,300.
    wait(30 * 86'400);
    EXPECT_TRUE(ask("COLLECT_RESOURCES", {{"position", 1}}));
    EXPECT_EQ(gold(), 11'300) << "a month has filled it once";
    EXPECT_FALSE(ask("COLLECT_RESOURCES", {{"position", 5}}));
    EXPECT_FALSE(ask("COLLECT_RESOURCES", {{"position", -1}}));
    EXPECT_FALSE(ask("OPT_IN")) << "there is one already";
}

TEST_F(BaseTest, buildsOneThingAtATimeWhereTheHeadquartersAllowIt) {
    const auto build = [&](int position, int type) { return ask("BUILD_STRUCTURE", {{"position", position}, {"type", type}}); };
    EXPECT_FALSE(build(3, 2)) << "the second mine needs level 4";
    account->state.at("baseState").at("0").set("level", 6);
    EXPECT_FALSE(build(1, 2)) << "taken";
    EXPECT_FALSE(build(9, 2));
    EXPECT_FALSE(build(3, 1)) << "a second headquarters";
    EXPECT_TRUE(build(3, 2));
    // 250 for the mine; the refused attempts before it have cost nothing.
    EXPECT_EQ(gold(), 9750);
    EXPECT_FALSE(build(4, 3)) << "something is being built";
    EXPECT_FALSE(ask("UPGRADE_STRUCTURE", {{"position", 2}}));
    wait(61);
    const auto skip = [&] { return ask("SKIP_QUEUE_WITH_TOKENS", {{"position", 3}, {"expectedCostTokens", 0}}); };
    EXPECT_TRUE(skip()) << "a free skip that comes a moment late";
    EXPECT_TRUE(ask("UPGRADE_STRUCTURE", {{"position", 2}}));
    // The new level stands in the state as soon as the upgrade is ordered, before its time is
    // over.
    EXPECT_EQ(place(2)["level"].toInt(), 2);
    EXPECT_EQ(gold(), 8950);
    wait(31);
    EXPECT_FALSE(skip());
    account->profile().set("gold", 499);
    EXPECT_FALSE(build(4, 3));
    EXPECT_EQ(gold(), 499);
    EXPECT_TRUE(ask("SWAP_STRUCTURE_POSITIONS", {{"srcPosition", 3}, {"dstPosition", 8}}));
    EXPECT_TRUE(place(3).isNothing());
    EXPECT_FALSE(ask("SWAP_STRUCTURE_POSITIONS", {{"srcPosition", 0}, {"dstPosition", 3}})) << "the headquarters stay";
}

TEST_F(BaseTest, aFactoryMakesWhatIsPaidFor) {
    const auto add = [&](int type, int amount) {
        return ask("ADD_TO_ITEM_FACTORY_QUEUE", {{"position", 2}, {"itemType", type}, {"amount", amount}});
    };
    const size_t before = items();
    EXPECT_FALSE(add(2, 1)) << "not open yet";
    EXPECT_FALSE(add(1, 0));
    // One item costs 2,500: five would take 12,500 of 10,000, three leave 2,500.
    EXPECT_FALSE(add(1, 5)) << "too dear";
    EXPECT_TRUE(add(1, 3));
    EXPECT_EQ(gold(), 2500);
    // An item takes 900 seconds, so one is done and the second is 100 seconds under way.
    wait(1000);
    EXPECT_TRUE(ask("COLLECT_RESOURCES", {{"position", 2}}));
    EXPECT_EQ(answer["reward"]["items"].size(), 1u);
    EXPECT_FALSE(ask("COLLECT_RESOURCES", {{"position", 2}}));
    EXPECT_FALSE(ask("UPGRADE_STRUCTURE", {{"position", 2}})) << "it is at work";
    // Takes one of the two left and pays back its 2,500; the later request for 2 fails, since one
    // remains.
    EXPECT_TRUE(ask("REMOVE_FROM_ITEM_FACTORY_QUEUE", {{"position", 2}, {"amount", 1}}));
    EXPECT_EQ(gold(), 5000);
    EXPECT_FALSE(ask("REMOVE_FROM_ITEM_FACTORY_QUEUE", {{"position", 2}, {"amount", 2}}));
    wait(100);
    // The expected price has to match: 1 is refused, while 12 is taken from the 100 tokens and
    // leaves 88.
    EXPECT_FALSE(ask("SKIP_QUEUE_WITH_TOKENS", {{"position", 2}, {"expectedCostTokens", 1}}));
    EXPECT_TRUE(ask("SKIP_QUEUE_WITH_TOKENS", {{"position", 2}, {"expectedCostTokens", 12}}));
    EXPECT_EQ(account->profile()["bonusTokens"].toInt(), 88);
    EXPECT_FALSE(ask("SKIP_QUEUE_WITH_TOKENS", {{"position", 2}, {"expectedCostTokens", 0}}));
    EXPECT_EQ(items(), before + 2);
    EXPECT_EQ(place(2)["itemsInQueue"].toInt(), 0);
}

// What a level of the skill changes must neither finish nor lose anything.
TEST_F(BaseTest, itemsInProductionFollowTheSkill) {
    EXPECT_TRUE(ask("ADD_TO_ITEM_FACTORY_QUEUE", {{"position", 2}, {"itemType", 1}, {"amount", 3}}));
    // Half of the second item is done: 1,350 / 900 = 1.5 made and 1.5 to go. After the skill has
    // shortened an item the same 1.5 must remain, so at 800 seconds each, say, 1,200 are left.
    wait(1350);
    account->state.set("arenaCoins", 100'000);
    const auto names = game.ask("KRV_UPGRADE_SKILL", Value::object({{"skillName", "baseCraftingTime"}}));
    EXPECT_THAT(names, ElementsAre("KRV_UPGRADE_SKILL", "KRV_BASE_UPDATE_STATE"));
    const double each = place(2)["secondsPerItem"].toReal();
    EXPECT_LT(each, 900);
    EXPECT_NEAR(place(2)["queueFinishTime"].toReal() - (worldTime() + each * 1.5), 0, 2);
    EXPECT_TRUE(ask("COLLECT_RESOURCES", {{"position", 2}}));
    EXPECT_EQ(answer["reward"]["items"].size(), 1u);
}
