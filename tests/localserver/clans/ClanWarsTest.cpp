/*
 * Takes ranger through weeks of clan wars by jumping from weekday to weekday and logging in again.
 * Teams join from Monday on, the first round is seen on Thursday and the second on Saturday, and
 * by the next Monday the war is over and its reward waits. Most checks read the war from the data
 * of a login, so comeBack() and comeBackOn() both move the test on and return what it looks at.
 * These replace the link, so its earlier answers are gone afterwards.
 */
#include "localserver/clans/ClanWars.h"

#include "localserver/ClientLink.h"
#include "localserver/clans/Clans.h"
#include "localserver/clans/FirstClans.h"
#include "localserver/clans/WarWeek.h"
#include "localserver/players/WorldPlayer.h"
#include "tests/localserver/ServerTest.h"

namespace {
struct ClanWarsTest : ServerTest {
    // Begins on a Monday, so that the week's war can still be joined. Ranger then enters the first
    // of the clans that are there from the start, invited by its leader, and the messages about it
    // are taken off the link.
    ClanWarsTest() {
        server->command("until Monday");
        comeBack();
        clans().invite(choir().leader().playerID, rangerID);
        EXPECT_EQ(clans().acceptInvitation(rangerID, choir().id), "");
        link->received();
    }
    Clans& clans() { return server->area<Clans>(); }
    const Clan& choir() { return *clans().find(firstClans().front().id); }
    // Kept as an ID and looked up each time, because one test replaces the server and its accounts
    // with it.
    Account& ranger() { return *server->accounts().withID(rangerID); }

    Value comeBack() {
        // The old link is destroyed before the new one is made, so this is a real return and not a
        // second login beside the first.
        link.emplace(loop, server->gamePort());
        enter(*link, "ranger");
        link->ask("KRV_CHAT_ENTER");
        link->ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        for (const Value& answer : link->answers)
            if (answer["cmd"] == "KRV_GET_INITIAL_DATA") return answer;
        // Without such an answer the value is empty, and a test fails at its own expectation.
        return {};
    }
    Value comeBackOn(const char* weekday) {
        // He leaves before the clock jumps, and the loop settles so that the server knows it. What
        // happens meanwhile happens without him and shows at the login.
        link.reset();
        loop.settle();
        server->command(std::string("until ") + weekday);
        return comeBack();
    }
    /// The mechs that he has.
    Value teams() {
        // One list for each of his mechs 1 to 3, with a copy for each slot in the order of
        // warTeamSlots(). An empty slot is 0, so the places don't shift.
        Value teams = Value::list();
        for (uint32_t mech = 1; mech <= 3; ++mech) {
            Value copies = Value::list();
            for (const std::string_view slot : warTeamSlots()) {
                const auto& items = ranger().state["inventory"].items();
                const auto found =
                    std::ranges::find_if(items, [&](const Value& item) { return item["equipped"] == mech && item["slotName"] == slot; });
                copies.add(found == items.end() ? Value(0) : (*found)["playerItemID"]);
            }
            teams.add(copies);
        }
        return teams;
    }
    std::vector<std::string> join() { return link->ask("KRV_CLAN_WAR_JOIN", Value::object({{"teams", teams()}})); }
    std::vector<std::string> attack(const Value& defender) {
        return link->ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER",
                         Value::object({{"isOnlineBattle", true}, {"clanWarOpponentID", defender["playerID"]}}));
    }
    static int32_t attacksLeft(const Value& data, size_t round, uint32_t playerID) {
        // Each player's entry has two parts: the number of attacks left, and what he scored
        // against each enemy by ID. Rounds count from 0.
        return data["clanWarData"]["attacksData"][round][std::to_string(playerID)][0].toInt();
    }

    const uint32_t rangerID = server->accounts().named("ranger")->id;
    std::optional<Link> link;
};
}

TEST_F(ClanWarsTest, aWeekHasAWar) {
    EXPECT_THAT(join(), testing::ElementsAre("KRV_CLAN_WAR_JOIN"));
    const Value joined = link->answers[0]["warData"];
    EXPECT_GT(joined["joinedEra"].toInt(), 0);
    // Before Thursday the clan only gathers its teams and has no opponent.
    EXPECT_FALSE(joined.has("enemyInfo"));
    join();
    const auto own = [&](const Value& team) { return team["playerID"] == rangerID; };
    // Joining again replaces his team instead of adding another.
    EXPECT_EQ(std::ranges::count_if(link->answers[0]["warData"]["teams"].items(), own), 1);

    const Value round1 = comeBackOn("Thursday")["clanWarData"];
    EXPECT_EQ(round1["joinedEra"], joined["joinedEra"]);
    ASSERT_TRUE(round1["enemyInfo"].isObject());
    EXPECT_GT(round1["teams"].size(), joined["teams"].size()) << "others have joined meanwhile";
    link->ask("KRV_LOBBY_BUY_CHANGE_NAME", Value::object({{"newName", "Zed"}}));
    const auto isNews = [](const Value& message) { return message["cmd"] == "KRV_CLAN_WAR_UPDATE"; };
    const auto news = std::ranges::find_if(link->answers, isNews);
    ASSERT_NE(news, link->answers.end());
    const auto isZed = [](const Value& team) { return team["name"] == "Zed"; };
    // The new name has to be in the war's list as well, and just once.
    EXPECT_EQ(std::ranges::count_if((*news)["warData"]["teams"].items(), isZed), 1);
    const Value& enemy = round1["enemyTeams"][0];
    EXPECT_THAT(attack(enemy), testing::Contains("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"));
    EXPECT_EQ(link->answers[0]["computerMechStructures"].size(), 3u);
    EXPECT_THAT(link->ask("KRV_BATTLE_SURRENDER"), testing::Contains("KRV_BATTLE_SURRENDER"));
    // With the one above these are three attacks. Giving up uses an attack like any other end.
    for (int more = 0; more < 2; ++more) {
        attack(enemy);
        link->ask("KRV_BATTLE_SURRENDER");
    }
    EXPECT_THAT(attack(enemy), testing::ElementsAre("KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER")) << "three are enough";

    const Value round2 = comeBackOn("Saturday");
    // The first round keeps its count of 0, while the second has three attacks of its own, also
    // against the enemy of the first.
    EXPECT_EQ(attacksLeft(round2, 0, rangerID), 0);
    EXPECT_EQ(attacksLeft(round2, 1, rangerID), 3);
    EXPECT_THAT(attack(enemy), testing::Contains("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"));

    // Read before the war ends, to be compared once the reward has been collected.
    const int32_t coins = ranger().state["clanCoins"].toInt();
    const Value after = comeBackOn("Monday");
    EXPECT_EQ(after["lastClanWarData"]["clan1Info"]["id"], choir().id);
    EXPECT_GT(after["lastClanWarData"]["scores"][0][0].toInt(), 0) << "the others have fought";
    EXPECT_LE(after["lastClanWarData"]["scores"][0][0].toInt(), after["lastClanWarData"]["maxScores"][1].toInt());
    // He takes part only in the war that he has joined, so the new week begins with 0.
    EXPECT_EQ(after["clanWarData"]["joinedEra"], 0);
    const Value reward = after["clanWarRewardToCollect"];
    ASSERT_EQ(reward["boxes"].size(), 1u);
    link->ask("KRV_CLAN_WAR_COLLECT_REWARD");
    const std::string boxes = ranger().state["freeBoosts"].toText();
    // New boxes are put behind those he already has, so his text must end with this one.
    EXPECT_THAT(boxes, testing::EndsWith(reward["boxes"][0].toText()));
    link->ask("KRV_CLAN_WAR_COLLECT_REWARD");
    EXPECT_EQ(ranger().state["freeBoosts"].toText(), boxes) << "once";
    EXPECT_EQ(ranger().state["clanCoins"], coins + reward["clanCoins"].toInt());
    // Once collected, the reward is no longer in the data of the next login.
    EXPECT_FALSE(comeBack().has("clanWarRewardToCollect"));
}

TEST_F(ClanWarsTest, nobodyAttacksWhomAFriendHasBeatenWhileOthersStand) {
    comeBackOn("Thursday");
    // By Saturday the first round is complete, and it is the one looked at below.
    const Value war = comeBackOn("Saturday")["clanWarData"];
    uint32_t beaten = 0;
    for (const Value& enemy : war["enemyTeams"].items()) {
        WarTeam team;
        for (const Value& mech : enemy["teams"].items()) team.push_back(mech.toText());
        const auto hasBeaten = [&](const Value& friendOfMine) {
            const Value& record = war["attacksData"][0][friendOfMine["playerID"].toText()];
            // An enemy counts as beaten when the score against him reaches that of his whole team;
            // anything less leaves him standing.
            return record[1][enemy["playerID"].toText()].toUint() >= warTeamScore(team);
        };
        const auto winners = std::ranges::count_if(war["teams"].items(), hasBeaten);
        // A second winner would mean that somebody attacked him although he was beaten already.
        EXPECT_LE(winners, 1) << enemy["name"].toText();
        beaten += winners > 0;
    }
    // Without a beaten enemy the limit above would prove nothing.
    EXPECT_GT(beaten, 0u);
}

TEST_F(ClanWarsTest, aClanOfBeginnersMeetsNobodyWhoWouldBeatItAlone) {
    clans().leave(rangerID);
    // Ranger is alone in this clan, so his own three mechs are all its strength.
    ASSERT_EQ(clans().found(ranger(), "Two Friends"), "");
    join();
    const Value war = comeBackOn("Thursday")["clanWarData"];
    // Adds up the scores of a player's mechs. An enemy with more than ranger's sum could beat the
    // whole clan by himself.
    const auto strength = [](const Value& player) {
        uint32_t sum = 0;
        for (const Value& mech : player["teams"].items()) sum += warMechScore(mech.text());
        return sum;
    };
    ASSERT_EQ(war["teams"].size(), 1u);
    ASSERT_GT(war["enemyTeams"].size(), 0u);
    for (const Value& enemy : war["enemyTeams"].items()) EXPECT_LE(strength(enemy), strength(war["teams"][0])) << enemy["name"].text();
}

TEST_F(ClanWarsTest, aClanMeetsAnotherOneThanInItsLastWars) {
    std::set<std::string> met;
    for (int week = 0; week < 4; ++week) {
        const std::string enemy = comeBackOn("Thursday")["clanWarData"]["enemyInfo"]["name"].toText();
        // The insertion fails for a name that is already there, so four weeks need four different
        // enemies.
        EXPECT_TRUE(met.insert(enemy).second) << enemy;
        // Lets the war end, so the next Thursday belongs to another one.
        comeBackOn("Monday");
    }
}

TEST_F(ClanWarsTest, aRealAttackHasItsScore) {
    join();
    const Value war = comeBackOn("Thursday")["clanWarData"];
    attack(war["enemyTeams"][0]);
    // He only waits; the enemy's mechs beat his, and perhaps themselves.
    for (int turns = 0; turns < 400 && server->linkOf(ranger())->battle; ++turns) {
        // Ending his turn is all he does. The loop stops when the server has no battle for him,
        // and the limit of 400 keeps an endless one from hanging the test.
        link->ask("KRV_BATTLE_SHUTDOWN");
        loop.advance(5000);
    }
    EXPECT_FALSE(server->linkOf(ranger())->battle);
    const Value scores = comeBack()["clanWarData"]["attacksData"][0][std::to_string(rangerID)];
    // One of three attacks is used, and the lost battle still has its entry against this enemy.
    EXPECT_EQ(scores[0], 2);
    EXPECT_TRUE(scores[1].has(war["enemyTeams"][0]["playerID"].toText()));

    attack(war["enemyTeams"][1]);
    // The link goes first, in the middle of the second attack, then the server. The new one reads
    // the same folder.
    link.reset();
    server = nullptr; // the game is closed that brings it
    server = make<LocalServer>(folder / "server");
    HttpRequest::trust(server->certificate());
    const Value after = comeBack();
    // Two of the three are gone: an attack cut off by closing the game isn't given back, and a
    // notice tells him so.
    EXPECT_EQ(after["clanWarData"]["attacksData"][0][std::to_string(rangerID)][0], 1) << "it is used up";
    EXPECT_EQ(after["notificationsData"][0]["kind"], "attackEnded");
}

TEST_F(ClanWarsTest, anAttackThatBeganInTimeCounts) {
    join();
    const Value war = comeBackOn("Sunday 23:59")["clanWarData"];
    attack(war["enemyTeams"][0]);
    // Two minutes from 23:59 lead to 00:01 on Monday, when the war would otherwise be over.
    loop.advance(120'000);
    EXPECT_FALSE(ranger().state.has("clanWarRewardToCollect")) << "the war waits for it";
    Link other(loop, server->gamePort());
    enter(other, "rival"); // who doesn't know how it ends
    // Takes the messages of the login, so that the one looked for at the end must come from the
    // war's end.
    other.received();
    for (int turns = 0; turns < 400 && server->linkOf(ranger())->battle; ++turns) {
        // This time he fights back with three weapons before ending each turn.
        for (const char* slot : {"sideWeapon1", "sideWeapon2", "topWeapon1"})
            link->ask("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", slot}}));
        link->ask("KRV_BATTLE_SHUTDOWN");
        loop.advance(5000);
    }
    EXPECT_GT(ranger().state["clanWarRewardToCollect"]["clanCoins"].toInt(), 0);
    const auto asksToUpdate = [](const Value& message) { return message["cmd"] == "KRV_SETTINGS_UPDATE_REQUIRED"; };
    // The end changes what other players see as well, and they are asked to load it again.
    EXPECT_TRUE(std::ranges::any_of(other.received(), asksToUpdate));
}

TEST_F(ClanWarsTest, whoeverHasLeftIsPaidAndNobodyFindsWeeksOfWars) {
    join();
    comeBackOn("Friday");
    // On Friday the war is under way, so he has taken part in it and leaves before its end.
    clans().leave(rangerID);
    link.reset();
    loop.advance(21 * SECONDS_OF_A_DAY * 1000);
    // Read after the three weeks but before the login, so the longer text shows that the login
    // itself hands over the boxes.
    const std::string before = ranger().state["freeBoosts"].toText();
    const Value after = comeBack();
    EXPECT_FALSE(after.has("clanWarData") || after.has("clanWarRewardToCollect"));
    EXPECT_GT(ranger().state["freeBoosts"].toText().size(), before.size()) << "there is nobody to hand it over";
    // The war is paid for, and those of the weeks since weren't his.
    EXPECT_FALSE(comeBackOn("Monday").has("clanWarRewardToCollect"));
}

TEST_F(ClanWarsTest, whoeverJoinsAClanInTheMiddleOfAWarCanWatchIt) {
    clans().leave(rangerID);
    // Without a clan there is no war to show, not even an empty one.
    EXPECT_FALSE(comeBackOn("Friday").has("clanWarData"));
    clans().invite(choir().leader().playerID, rangerID);
    EXPECT_EQ(clans().acceptInvitation(rangerID, choir().id), "");
    link->received();
    const Value question = Value::object({{"clanID", choir().id}});
    link->ask("KRV_CLAN_GET_CLAN_DATA", question);
    const Value war = link->answers[0]["warData"];
    EXPECT_TRUE(war["enemyInfo"].isObject());
    // He sees the enemy but has no team in this war.
    EXPECT_EQ(war["joinedEra"], 0);
    link->ask("KRV_CLAN_GET_CLAN_DATA", question);
    // Asking for the clan must not set up another war or change this one.
    EXPECT_EQ(link->answers[0]["warData"], war) << "there is one war";
}

TEST_F(ClanWarsTest, onlyOwnMechsThatCanFightDefendAClan) {
    Value wrong = teams();
    // The second mech now names the very items of the first, and one copy can't be in two mechs.
    wrong.at(1) = wrong[0]; // the same copies twice
    link->ask("KRV_CLAN_WAR_JOIN", Value::object({{"teams", wrong}}));
    EXPECT_THAT(link->answers.at(0)["error"].toText(), testing::HasSubstr("3 battle ready mechs"));
    // The refusal leaves no trace: he hasn't joined with the remaining mechs either.
    EXPECT_EQ(comeBack()["clanWarData"]["joinedEra"], 0);
    comeBackOn("Thursday");
    // These teams are right, so it is the day alone that is refused.
    join();
    EXPECT_THAT(link->answers.at(0)["error"].toText(), testing::HasSubstr("already begun"));
}

TEST_F(ClanWarsTest, whoeverLeavesTheClanIsMissingInItsNextWarAtOnce) {
    // On Wednesday the teams have gathered but the war hasn't begun. Ranger never joined, so the
    // first team is somebody else's.
    const auto teams = comeBackOn("Wednesday")["clanWarData"]["teams"];
    ASSERT_GT(teams.size(), 1u);
    clans().leave(teams[0]["playerID"].toUint());
    EXPECT_THAT(heard(*link), testing::Contains("KRV_CLAN_WAR_UPDATE"));
    // The update must come at once and with exactly one team less.
    EXPECT_EQ(link->answers.back()["warData"]["teams"].size(), teams.size() - 1);
}
