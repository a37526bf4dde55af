/*
 * Checks when the deeds of a player move his quests on, and when a finished quest is paid. Deeds
 * are either reported straight to the account with did or caused by requests over a game link, and
 * the results are read from the questBook in the account's state. Several tests remove that book
 * first, so that counting starts from nothing. Others change the account while nobody is linked,
 * as some progress is settled only when the player enters.
 */
#include "localserver/WorldClock.h"
#include "tests/localserver/ServerTest.h"

// False also for a quest that isn't in the book at all, so it doesn't tell an unfinished quest
// from one that hasn't come yet.
static bool isCompleted(const Account& player, std::string_view questID) {
    return std::ranges::any_of(player.state["questBook"]["achievements"].fields(), [&](const auto& achievement) {
        return achievement.value["questID"].toText() == questID && achievement.value["completed"].toBool();
    });
}

TEST_F(ServerTest, whatAChainAsksForLaterCountsBefore) {
    constexpr const char *FIVE_TRANSFORMS = "1063", *AN_EPIC_ONE = "1064", *A_LEGENDARY_ONE = "1065", *A_DIVINE_ONE = "1091";
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    Account& ranger = account("ranger");
    ranger.state.remove("questBook");
    // The request after the deed lets the server bring the book up to date before it is read.
    const auto transform = [&](int32_t rarity, int32_t times) {
        ranger.did("transformItem", times, Value::object({{"rarity", rarity}}));
        game.ask("KRV_TOKENS_REFRESH");
    };
    transform(2, 1);
    EXPECT_FALSE(isCompleted(ranger, AN_EPIC_ONE)) << "which comes after five of any kind";
    // One and four make five, which finishes the first quest. The next one is finished at the same
    // moment by the single transformation of rarity 2 from before.
    transform(1, 4);
    EXPECT_TRUE(isCompleted(ranger, FIVE_TRANSFORMS));
    EXPECT_TRUE(isCompleted(ranger, AN_EPIC_ONE));
    EXPECT_FALSE(isCompleted(ranger, A_LEGENDARY_ONE));
    transform(4, 1);
    // The last link of the chain can be reached only because the legendary one was finished by the
    // line before.
    transform(10, 1);
    EXPECT_TRUE(isCompleted(ranger, A_DIVINE_ONE));
}

TEST_F(ServerTest, whatOthersDoForSomebodyWhoIsAwayCountsAlsoWhenTheServerWasOff) {
    constexpr const char* JOIN_A_CLAN = "1055";
    server->command("member ranger asks Iron Choir");
    server->command("clan Iron Choir accepts ranger");
    // The old server must be gone before another opens the same folder. What the new one knows of
    // the clan then comes from what was stored, not from memory.
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    HttpRequest::trust(server->certificate());
    // Loading the account isn't enough; the clan is counted when ranger enters.
    EXPECT_FALSE(isCompleted(account("ranger"), JOIN_A_CLAN));
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    EXPECT_TRUE(isCompleted(account("ranger"), JOIN_A_CLAN));
}

TEST_F(ServerTest, aMechCountsHoweverItHasCome) {
    constexpr const char *MECHS = "1035", *HIT_POINTS = "1075";
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    Account& ranger = account("ranger");
    ranger.state.set("inventory", Value::list());
    ranger.state.remove("questBook");
    const auto progress = [&](std::string_view quest) { return ranger.state["questBook"]["progress"][quest].toInt(); };
    ranger.profile().set("gold", 1'000'000);
    game.ask("KRV_BUY_SHOP_MECH", Value::object({{"packageID", 1}}));
    // The purchase only leaves a mech to be redeemed, so nothing is counted until its parts arrive
    // with the next request.
    EXPECT_EQ(progress(MECHS), 0);
    game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", Value::object({{"targetMechID", 2}}));
    EXPECT_EQ(progress(MECHS), 1);
    const int32_t before = progress(HIT_POINTS);
    // Just enough for the first level of a skill.
    ranger.state.set("arenaCoins", 100);
    game.ask("KRV_UPGRADE_SKILL", Value::object({{"skillName", "hpAddon"}}));
    EXPECT_EQ(progress(HIT_POINTS), before + 25);
}

TEST_F(ServerTest, goldIsEarnedWhereverItIsNotBought) {
    constexpr const char* GOLD = "1045";
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    Account& ranger = account("ranger");
    ranger.state.remove("questBook");
    ranger.profile().set("bonusTokens", 1000);
    const auto progress = [&] { return ranger.state["questBook"]["progress"][GOLD].toInt(); };
    const int32_t before = ranger.profile()["gold"].toInt();
    game.ask("KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}}));
    EXPECT_GT(ranger.profile()["gold"].toInt(), before);
    EXPECT_EQ(progress(), 0);
    ranger.did("totalItemBoosts", 5);
    game.ask("KRV_TOKENS_REFRESH");
    // Goes over a copy, because claiming changes the book that the list comes from.
    for (const auto& [number, quest] : Value(ranger.state["questBook"]["daily"]).fields())
        if (quest["completed"].toBool()) game.ask("KRV_QUEST_CLAIM_REWARD", Value::object({{"playerQuestID", number}}));
    EXPECT_EQ(progress(), 3000) << "the reward of a quest";
}

TEST_F(ServerTest, theMissionsOfTheTutorialCount) {
    constexpr const char* MISSIONS = "1031";
    Account& ranger = account("ranger");
    // Back to the start of the tutorial, so that the progress made as a guest is taken over. The
    // request is sent by hand because it has to carry guestData.
    ranger.profile().set("tutorialLevel", 0);
    ranger.state.remove("questBook");
    Link game(loop, server->gamePort());
    game.ask("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", login("ranger", "torvane")["session"]["sid"]},
                                                    {"guestData", Value::object({{"missionsCompleted", 3}, {"tutorialLevel", 14}})}}));
    EXPECT_EQ(ranger.state["questBook"]["progress"][MISSIONS], 3);
}

TEST_F(ServerTest, whatEarlierChaptersHadCountedForOneInHardIsForgotten) {
    constexpr const char *FIRST = "1002", *SECOND = "1005";
    // Set before ranger enters, since the clearing is part of what happens while the game loads.
    account("ranger").state.at("questBook").at("progress").set(SECOND, 1);
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    EXPECT_EQ(account("ranger").state["questBook"]["progress"][SECOND], 0) << "it would look cleared";
    EXPECT_EQ(account("ranger").state["questBook"]["progress"][FIRST], 1) << "which has been";
}

TEST_F(ServerTest, whatIsFinishedIsPaidAfterItsDayOrSaleToo) {
    constexpr int BOX_WEEKEND = 2, FUEL_DAY = 5;
    constexpr const char *FIVE_BOOSTS = "3", *FIVE_BOXES = "6001";
    Account& ranger = account("ranger");
    ranger.state.remove("questBook");
    ranger.state.set("ownSale", BOX_WEEKEND); // one each day
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    const auto boostAndOpen = [&](int32_t times) {
        for (const char* deed : {"totalItemBoosts", "buyItemBoxes"}) ranger.did(deed, times);
        game.ask("KRV_TOKENS_REFRESH");
    };
    // Quests are claimed by their number, not by questID: the sale's quest is always "-1", a daily
    // one has the key it is listed under. If the quest isn't there, the number stays empty and the
    // claim is refused.
    const auto claim = [&](std::string_view questID) {
        game.ask("KRV_QUEST_GET_DATA");
        const Value data = game.answers.at(0);
        std::string number = data["playerSaleQuestData"]["questID"].toText() == questID ? "-1" : "";
        for (const auto& [id, quest] : data["playerDailyQuestData"].fields())
            if (quest["questID"].toText() == questID) number = id;
        game.ask("KRV_QUEST_CLAIM_REWARD", Value::object({{"playerQuestID", number}}));
        return game.answers.at(0)["status"].toBool();
    };
    // Five on the first day finish both quests, which stay unclaimed. The three of the second day
    // already belong to the quests that follow them.
    boostAndOpen(5);
    passWorldTime(SECONDS_OF_A_DAY);
    boostAndOpen(3);
    for (const char* quest : {FIVE_BOOSTS, FIVE_BOXES}) {
        EXPECT_TRUE(claim(quest)) << quest;
        EXPECT_FALSE(claim(quest)) << quest << ": the next has begun in its place";
    }
    // Makes 3 + 2 = 5, so the second quests are finished too.
    boostAndOpen(2);
    for (const char* quest : {FIVE_BOOSTS, FIVE_BOXES}) {
        EXPECT_TRUE(claim(quest)) << quest << ": what was done before counts";
        EXPECT_FALSE(claim(quest)) << quest;
    }
    // Two rounds of five on different days are left unclaimed, so two claims in a row must succeed
    // and the third must not.
    passWorldTime(SECONDS_OF_A_DAY);
    boostAndOpen(5);
    passWorldTime(2 * SECONDS_OF_A_DAY);
    boostAndOpen(5);
    for (const char* quest : {FIVE_BOOSTS, FIVE_BOXES}) {
        EXPECT_TRUE(claim(quest)) << quest;
        EXPECT_TRUE(claim(quest)) << quest << ": it was done already";
        EXPECT_FALSE(claim(quest)) << quest;
    }
    passWorldTime(SECONDS_OF_A_DAY);
    boostAndOpen(5);
    // The sale changes while a finished box quest is still waiting. It must be paid all the same,
    // and afterwards no sale quest is left.
    ranger.state.set("ownSale", FUEL_DAY);
    passWorldTime(SECONDS_OF_A_DAY);
    EXPECT_TRUE(claim(FIVE_BOXES)) << "also where no other comes";
    game.ask("KRV_QUEST_GET_DATA");
    EXPECT_TRUE(game.answers.at(0)["playerSaleQuestData"].isNothing());
}
