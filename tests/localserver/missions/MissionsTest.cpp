/*
 * Plays missions against a running local server and checks both its answers and the account behind
 * them. The usual path is create() to begin a mission, objects() to find what stands on its map, a
 * battle for each enemy, clear() to take the object away, and KRV_MISSION_COMPLETE for the pay. A
 * battle is either led by the client, with fight() and isBelieved(), or by the server, with meet()
 * and fightToTheEnd(). Answers are read from game.answers before the next request, and time is
 * moved on with loop.advance(). Some tests change the account or the mission directly to reach a
 * state quickly.
 */
#include "localserver/Mechs.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/clans/Clans.h"
#include "localserver/missions/EnemyMechs.h"
#include "localserver/missions/Mission.h"
#include "runtime/base/Chance.h"
#include "tests/localserver/ServerTest.h"

#include <set>

using testing::ElementsAre;

namespace {
struct MissionsTest : ServerTest {
    // Chance is seeded before the player enters, so that whatever is drawn from then on can be
    // repeated. The link is declared further down, but it exists already, because members are
    // built before the body of the constructor runs.
    MissionsTest() {
        seedChance(1);
        enter(game, "ranger");
    }

    // Looks the account up anew on each call, so that it finds the right one even after a test has
    // replaced the server.
    Ref<Account> account() const { return server->accounts().named("ranger"); }
    int32_t profile(std::string_view field) const { return account()->profile()[field].toInt(); }

    /// The mission as the client hears of it.
    Value create(uint32_t slot, uint32_t mode = 0) {
        // If the server refuses, the result is an empty value, which the tests for closed missions
        // rely on. The whole answer stays in game.answers for those who need more than the
        // mission, such as the fuel that is left.
        const Value request = Value::object({{"storyID", 0}, {"missionSlot", slot}, {"mode", mode}, {"isRaid", false}});
        return game.ask("KRV_MISSION_CREATE", request).at(0) == "KRV_MISSION_CREATE" ? game.answers[0]["missionData"] : Value();
    }
    /// Positions by code.
    static std::map<int32_t, std::string> objects(const Value& mission) {
        std::map<int32_t, std::string> objects;
        // The layout is a list of groups divided by '|', each with a code and a position: "CB1_17"
        // becomes objects[17] = "CB1". As the map is sorted, loops over it go from the lowest
        // position to the highest.
        std::stringstream groups(mission["layout"].toText());
        for (std::string group; std::getline(groups, group, '|');)
            objects[Value(group.substr(group.find('_') + 1)).toInt()] = group.substr(0, group.find('_'));
        return objects;
    }
    // The first letter of a code decides; what follows it makes no difference here.
    static bool isEnemy(char kind) { return std::string_view("JTMB").find(kind) != std::string_view::npos; }
    // The "cmd" of the answer tells how it went: KRV_MISSION_ADD_PROGRESS if the server agrees,
    // KRV_MISSION_GET_DATA if it sends the mission again instead, as it does for an enemy that
    // nobody has beaten.
    Value clear(int32_t position) {
        game.ask("KRV_MISSION_ADD_PROGRESS", Value::object({{"position", position}}));
        return game.answers.at(0);
    }
    /// As an honest client tells it: two shots in each turn, until the enemy has had enough.
    Value fight(int32_t position, double secondsPerTurn = 5) {
        // Twenty turns with two shots of 120 each make 40 shots and 4800 points of damage. The
        // report is only returned, not sent, so that a test can falsify it or send it twice;
        // isBelieved() sends it.
        constexpr int TURNS = 20;
        game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"position", position}}));
        const Value start = game.answers.at(0);
        Value equipment = Value::list(), damage = Value::list();
        // The report has to name the enemy's items as the server has just sent them. With one of
        // them missing, it isn't believed.
        for (const Value& item : start["computerMechStructures"][0]["items"].items())
            equipment.add(Value::object({{"itemID", item["itemID"]}, {"equipped", 1}}));
        std::string replay;
        for (int turn = 0; turn < TURNS; ++turn) {
            // A turn has two FW actions of player 1 and one SH of player 2, and turns are joined
            // by '_'. Each FW needs its own entry in the damage list, so these two lines must
            // change together.
            replay += std::string(turn > 0 ? "_" : "") + "1-FW-S1_1-FW-S2_2-SH";
            for (const int32_t playerItemID : {3, 4}) damage.add(Value::object({{"playerItemID", playerItemID}, {"damage", 120}}));
        }
        // The server compares the report with the time that has passed. The usual 5 seconds make
        // 20 * 5 * 1000 = 100000 milliseconds; with 0 seconds, the same report is refused.
        loop.advance(TURNS * secondsPerTurn * 1000);
        return Value::object(
            {{"playerWon", true},
             {"computerBattleID", start["computerBattleID"]},
             {"battleReport", Value::object({{"computerEquipment", equipment}, {"playerDamage", damage}, {"replay", replay}})}});
    }
    bool isBelieved(const Value& report) {
        game.ask("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", report);
        return game.answers.at(0)["isBattleLegal"].toBool();
    }
    // Wins the battle only. The enemy stays on the map until clear() is called for his position.
    void win(int32_t position) { EXPECT_TRUE(isBelieved(fight(position))); }
    // The map is sorted, so this is the enemy with the lowest position. The mission has to have
    // one, as the result of the search is used at once.
    static int32_t firstEnemy(const Value& mission) {
        const auto all = objects(mission);
        return std::ranges::find_if(all, [](const auto& object) { return isEnemy(object.second[0]); })->first;
    }
    /// In a battle that the server leads.
    int32_t meet(uint32_t slot) {
        // Begins the mission as well, and so costs fuel. Afterwards, the start of the battle is in
        // game.answers; for another battle in the same mission, use meetAt().
        const int32_t position = firstEnemy(create(slot));
        meetAt(position);
        return position;
    }
    // It is "isOnlineBattle" that makes the server lead the battle. Without it, the same request
    // starts one that the client reports on with KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER.
    void meetAt(int32_t position) {
        game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"position", position}, {"isOnlineBattle", true}}));
    }
    /// Answers the last message of the battle.
    Value fightToTheEnd(bool isFighting) {
        // With isFighting, each round tries all four weapons; without it, the player just shuts
        // down and waits to be beaten. If no result has come after 300 rounds, an empty value is
        // returned, so callers find out by looking at it.
        constexpr const char* WEAPONS[]{"sideWeapon1", "sideWeapon2", "topWeapon1", "topWeapon2"};
        uint32_t calls = 0;
        for (int turns = 0; turns < 300; ++turns) {
            // One round asks several times, and each request has its own answers. They are
            // gathered in order here, so that none is missed when the messages are counted.
            std::vector<Value> heard;
            const auto ask = [&](std::string_view name, const Value& request = Value::object()) {
                game.ask(name, request);
                heard.insert(heard.end(), game.answers.begin(), game.answers.end());
            };
            for (const char* weapon : WEAPONS)
                if (isFighting) ask("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", weapon}}));
            ask("KRV_BATTLE_SHUTDOWN");
            loop.advance(10'000);
            ask("KRV_BATTLE_SHUTDOWN");
            for (const Value& message : heard) {
                if (message["totalCalls"].isNothing()) continue;
                // The messages of a battle are numbered 1, 2, 3 and so on without a gap. The
                // counter lives outside the loop because the numbers go on from round to round;
                // messages without a number don't count.
                EXPECT_EQ(message["totalCalls"], ++calls);
                if (message["cmd"] == "KRV_BATTLE_RESULT") return message;
            }
        }
        return {};
    }

    // Needs the loop and the server of the base class, which are ready before the members of this
    // one are built.
    Link game{loop, server->gamePort()};
};
}

TEST_F(MissionsTest, isPlayedToItsEndAndPaysWhatItPromises) {
    const int32_t gold = profile("gold"), experience = profile("XP"), fuel = profile("battleCredits");
    const Value mission = create(12), terms = CampaignMission::find(0, 12, 0)->terms();
    // A mission of this kind costs 2 units of fuel. Other tests depend on that when they set
    // "battleCredits" to 8, which is enough for four.
    EXPECT_EQ(game.answers[0]["battleCredits"], fuel - 2);
    EXPECT_EQ(game.answers[0]["playerMechStructures"]["1"].size(), 22u);
    // The map's progress is a text with one letter for each slot. The letter of slot 12 is 'r'
    // while the mission goes on and becomes 'v' once it is completed.
    EXPECT_EQ(account()->profile()["mapProgress"].text()[12], 'r') << "it was done before";

    for (const auto& [position, code] : objects(mission)) {
        // Only enemies and objects with an L have to be cleared. Everything else, such as crates,
        // is left where it is, which is why the gold at the end must be exactly the promised
        // minimum.
        if (!isEnemy(code[0]) && code[0] != 'L') continue;
        // Asked again before each object that is still to be cleared, so the server has to refuse
        // even when just one of them is left.
        EXPECT_THAT(game.ask("KRV_MISSION_COMPLETE"), ElementsAre("KRV_MISSION_GET_DATA")) << "not yet";
        if (isEnemy(code[0])) {
            EXPECT_EQ(clear(position)["cmd"], "KRV_MISSION_GET_DATA") << "nobody has beaten it";
            win(position);
        }
        EXPECT_EQ(clear(position)["cmd"], "KRV_MISSION_ADD_PROGRESS");
    }
    EXPECT_EQ(game.ask("KRV_MISSION_COMPLETE").at(0), "KRV_MISSION_COMPLETE"); // quests may go on, too
    EXPECT_EQ(profile("gold") - gold, terms["min"]["gold"].toInt()) << "only what had to be done";
    EXPECT_EQ(game.answers[0]["lootData"][0]["amount"], profile("gold") - gold);
    EXPECT_GE(profile("XP") - experience, terms["min"]["xp"].toInt());
    EXPECT_EQ(account()->profile()["mapProgress"].text()[12], 'v');
    EXPECT_THAT(game.ask("KRV_MISSION_COMPLETE"), ElementsAre("KRV_MISSION_GET_DATA_FAILED")) << "it pays once";
}

TEST_F(MissionsTest, onAHiddenMapPaysWhatItPromisesForTheEnemies) {
    server->command("set hideBaseMaps 1");
    const int32_t gold = profile("gold");
    bool hasLoot = false;
    for (const auto& [position, code] : objects(create(12))) {
        // The loot is noticed but left alone. The mission must be complete without it, and the
        // enemies alone must bring the whole minimum.
        hasLoot |= code[0] == 'L';
        if (!isEnemy(code[0])) continue;
        win(position);
        clear(position);
    }
    EXPECT_TRUE(hasLoot);
    game.ask("KRV_MISSION_COMPLETE");
    // Set back before the terms are read, so that the pay is compared with what the mission
    // promises when its map is shown.
    server->command("set hideBaseMaps 0");
    EXPECT_EQ(profile("gold") - gold, CampaignMission::find(0, 12, 0)->terms()["min"]["gold"].toInt());
}

TEST_F(MissionsTest, ammunitionIsFoundAndRefillsTheMech) {
    account()->profile().set("battleCredits", 8);
    create(12);
    // A reference into the account's own mission, so what is set here is what the server works
    // with. The mission has to be created first, or there would be nothing to change.
    Value& data = account()->mission;
    const Value whole = Value::object({{"hp", 100}, {"bullets", 5}, {"rockets", 0}}), empty = Value::object({{"hp", 100}, {"bullets", 0}});
    data.set("wholeMechs", Value::list({whole}));
    data.set("mechs", Value::list({empty}));
    data.set("upgrades", Value::list({"BL", "BL"}));
    // Each use takes one "BL", hence the two of them in the list. The first fills 0 bullets up to
    // 3; the second stops at 5, the number that the whole mech has.
    for (const int32_t bullets : {3, 5}) {
        game.ask("KRV_MISSION_USE_UPGRADE", Value::object({{"type", "BL"}, {"mechID", 1}}));
        EXPECT_EQ(account()->mission["mechs"][0]["bullets"], bullets);
    }
}

TEST_F(MissionsTest, aCrateHoldsWhatIsPaintedOnIt) {
    // The contents are gathered over twenty missions, because a map needn't have both crates. A
    // set with exactly one element shows that the crate was met at least once and never held
    // anything else.
    std::map<std::string, std::set<std::string>> found;
    for (int played = 0; played < 20; ++played) {
        account()->profile().set("battleCredits", 8);
        for (const auto& [position, code] : objects(create(28)))
            if (code[0] == 'C') found[code].insert(clear(position)["upgrade"].toText());
    }
    EXPECT_THAT(found["CB1"], ElementsAre("EN"));
    EXPECT_THAT(found["CB2"], ElementsAre("HP"));
}

TEST_F(MissionsTest, anItemIsAmongTheLootNowAndThen) {
    const size_t owned = account()->state["inventory"].size();
    // The progress of the quests has to start from nothing, so that the counter at the end can be
    // compared with the items found here.
    account()->state.remove("questBook");
    size_t found = 0;
    constexpr int MISSIONS = 24;
    for (int played = 0; played < MISSIONS; ++played) {
        account()->profile().set("battleCredits", 8);
        for (const auto& [position, code] : objects(create(1))) {
            // An enemy has to be beaten before he can be cleared, while loot can be taken at once.
            if (isEnemy(code[0])) win(position);
            if (isEnemy(code[0]) || code[0] == 'L') clear(position);
        }
        game.ask("KRV_MISSION_COMPLETE");
        for (const Value& loot : game.answers.at(0)["lootData"].items()) found += loot["items"].size();
    }
    // An item must turn up at least once, but on average in less than one mission out of one. Each
    // one found must also be in the inventory, so this number is checked from three sides.
    EXPECT_GT(found, 0u);
    EXPECT_LT(found, MISSIONS);
    EXPECT_EQ(account()->state["inventory"].size(), owned + found);
    constexpr const char* BOXES_OPENED = "1048";
    EXPECT_EQ(account()->state["questBook"]["progress"][BOXES_OPENED], found) << "it comes in one";
}

TEST_F(MissionsTest, bossesOfTheHarderModesBringFragments) {
    const auto owned = [&] { return account()->state["boxFragments"]["41"].toInt(); };
    // Opens the boss for nukes in the harder mode, where they are refused unless the mission has
    // been won.
    setMissionMark(*account(), 0, 6, 1, MissionMark::Done);
    // The easier mode has to come first. It must bring no fragments, and therefore what is owned
    // after the harder one is equal to what was found there. Each mode launches 5 * 4 = 20 nukes,
    // so that chance has room to give something.
    for (const int mode : {0, 1}) {
        int32_t found = 0;
        for (int times = 0; times < 5; ++times) {
            account()->state.set("nukes", 4);
            account()->profile().set("battleCredits", 100);
            game.ask("KRV_MISSION_USE_NUKE", Value::object({{"story", 0}, {"slot", 6}, {"mode", mode}, {"times", 4}}));
            found += game.answers.at(0)["reward"]["boxFragments"]["41"].toInt();
        }
        EXPECT_EQ(found > 0, mode == 1);
        EXPECT_EQ(owned(), found);
    }
    // Twenty fragments are the price of one box: with exactly that many, the claim succeeds and
    // none are left.
    account()->state.set("boxFragments", Value::object({{"41", 20}}));
    game.ask("KRV_CLAIM_FRAGMENT_BOX", Value::object({{"gachaMachineID", 41}}));
    EXPECT_EQ(game.answers.at(0)["reward"]["items"][0]["itemID"], 2311060);
    EXPECT_EQ(owned(), 0);
}

/// As the mission promises: one each time in the first mode.
TEST_F(MissionsTest, nukesBringTheTicketsForTheTitan) {
    // The boss has to be there and the player has to be in a clan, as the tickets are kept with
    // the clan's boss.
    server->command("boss arrives");
    game.ask("KRV_CLAN_CREATE", Value::object({{"name", "Ash and Oak"}}));
    account()->state.set("nukes", 3);
    account()->profile().set("battleCredits", 100);
    const auto launch = [&](int times) {
        // Takes in what has arrived until now, such as news about the clan, before the nukes are
        // launched. The reward is then looked for in the last answer.
        game.received();
        game.ask("KRV_MISSION_USE_NUKE", Value::object({{"story", 0}, {"slot", 0}, {"mode", 0}, {"times", times}}));
        return game.answers.back()["reward"]["clanBossTickets"].toInt();
    };
    EXPECT_EQ(launch(2), 2);
    EXPECT_EQ(server->area<Clans>().of(account()->id)->boss->tickets, 2);
}

/// In the harder modes, they can be cleared in any order.
TEST_F(MissionsTest, aChapterClearedInHardCountsForItselfOnly) {
    constexpr const char *FIRST = "1002", *SECOND = "1005", *THIRD = "1008";
    constexpr uint32_t HARD = 1, BOSS_OF_THE_THIRD = 29;
    account()->state.at("questBook").set("progress", Value::object());
    create(BOSS_OF_THE_THIRD, HARD);
    // A mission without squares counts as finished, so it can be completed without a single
    // battle. This must come after create(), which fills them.
    account()->mission.set("squares", Value::list()); // nobody is left
    game.ask("KRV_MISSION_COMPLETE");
    const Value& progress = account()->state["questBook"]["progress"];
    EXPECT_EQ(progress[THIRD], 1) << "it is one";
    // A quest that hasn't moved may have no entry at all, so the value is turned into a number
    // first, and a missing one counts as 0.
    for (const char* other : {FIRST, SECOND}) EXPECT_EQ(progress[other].toInt(), 0) << other;
}

TEST_F(MissionsTest, theWholeCampaignInHardIsAllOfItsChapters) {
    constexpr const char *WHOLE_2V2 = "1191", *MISSIONS_IN_HARD = "1100", *MISSIONS_OF_1V1 = "1031";
    constexpr uint32_t STORY_2V2 = 1, HARD = 1, LAST_BOSS = 81;
    // The last boss is marked as beaten in the first mode, which opens the second mode for him.
    setMissionMark(*account(), STORY_2V2, LAST_BOSS, 0, MissionMark::Done);
    account()->state.remove("questBook");
    // The request is written out because create() always asks for story 0. A mission of story 1
    // must count for the quests of its own campaign and for those of any campaign, but not for
    // those of 1v1.
    game.ask("KRV_MISSION_CREATE", Value::object({{"storyID", STORY_2V2}, {"missionSlot", LAST_BOSS}, {"mode", HARD}, {"isRaid", false}}));
    account()->mission.set("squares", Value::list()); // nobody is left
    game.ask("KRV_MISSION_COMPLETE");
    const Value& progress = account()->state["questBook"]["progress"];
    EXPECT_EQ(progress[WHOLE_2V2], 1) << "of seven";
    EXPECT_EQ(progress[MISSIONS_IN_HARD], 1) << "in whichever campaign";
    EXPECT_EQ(progress[MISSIONS_OF_1V1].toInt(), 0);
}

TEST_F(MissionsTest, goesOnAfterTheServerHasStartedAgain) {
    const Value mission = create(3);
    const auto all = objects(mission);
    const auto crate = std::ranges::find_if(all, [](const auto& object) { return object.second[0] == 'C'; });
    const std::string upgrade = clear(crate->first)["upgrade"].toText();
    // The old server has to be gone before the new one opens the same folder. A single assignment
    // would build the new one while the old one is still alive.
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    // The new server has its own certificate and port, so it needs to be trusted again and reached
    // by a new link.
    HttpRequest::trust(server->certificate());
    Link again(loop, server->gamePort());
    enter(again, "ranger");
    again.ask("KRV_MISSION_GET_DATA");
    const Value known = again.answers.at(0)["missionData"];
    EXPECT_EQ(known["layout"], mission["layout"]);
    EXPECT_THAT(known["progress"].items(), ElementsAre(Value(crate->first)));
    EXPECT_THAT(known["upgrades"].items(), ElementsAre(Value(upgrade)));

    const Value use = Value::object({{"type", upgrade}, {"mechID", 1}});
    EXPECT_THAT(again.ask("KRV_MISSION_USE_UPGRADE", use), ElementsAre("KRV_MISSION_USE_UPGRADE"));
    EXPECT_THAT(again.ask("KRV_MISSION_USE_UPGRADE", use), ElementsAre("KRV_MISSION_GET_DATA")) << "it is used up";
    // Reviving follows a defeat and costs 10 tokens. The account is the one of the new server
    // here, since profile() looks it up each time.
    again.ask("KRV_MISSION_PLAYER_LOST");
    const int32_t tokens = profile("bonusTokens");
    EXPECT_THAT(again.ask("KRV_MISSION_REVIVE"), ElementsAre("KRV_MISSION_REVIVE"));
    EXPECT_EQ(profile("bonusTokens"), tokens - 10);
    EXPECT_THAT(again.ask("KRV_MISSION_ABORT"), ElementsAre("KRV_MISSION_ABORT"));
    EXPECT_EQ(profile("missionID"), 0);
}

TEST_F(MissionsTest, whoComesBackAfterAVictoryFindsTheEnemyGone) {
    const int32_t position = firstEnemy(create(0));
    // The report is prepared before the player enters again and sent afterwards, so the battle
    // must outlive the old session.
    const Value report = fight(position);
    enter(game, "ranger"); // the link was dead before the report was heard
    EXPECT_TRUE(isBelieved(report));
    // Nobody calls clear() here: the server itself must take the beaten enemy off the map when the
    // mission is asked for. The second visit shows that his gold isn't added again.
    for (int visit = 0; visit < 2; ++visit) {
        game.ask("KRV_MISSION_GET_DATA");
        const Value& mission = game.answers.at(0)["missionData"];
        EXPECT_EQ(mission["progress"], Value::list({position}));
        EXPECT_EQ(mission["gold"], account()->mission["contents"][std::to_string(position)]["gold"]) << "it pays once";
    }
}

TEST_F(MissionsTest, isEnteredByWhoMayAndHasFuel) {
    EXPECT_TRUE(create(43).isAbsent()) << "the way isn't open yet";
    EXPECT_TRUE(create(7).isAbsent()) << "a box";
    EXPECT_TRUE(create(12, 2).isAbsent()) << "the chapter's boss comes first, one mode below";
    EXPECT_TRUE(create(12, 3).isAbsent());
    // Four missions at 2 units each use up the fuel of a new player, and the fifth is refused.
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(create(1).isObject());
    EXPECT_TRUE(create(1).isAbsent()) << "no fuel is left";
    // One unit comes back in 1200 seconds. Two of them take 2 * 1200 * 1000 = 2400000 milliseconds
    // and pay for one more mission.
    loop.advance(2 * 1200 * 1000);
    EXPECT_TRUE(create(1).isObject()) << "it comes back";
}

TEST_F(MissionsTest, areNotPlayedOnTheMapsOfTheLastOnes) {
    constexpr uint32_t FIRST_BOSS = 6; // has a single map
    constexpr ptrdiff_t REMEMBERED = 3;
    const auto squaresOf = [&](uint32_t slot) {
        // Begins the mission directly instead of by a request, so that thirty of them in a row
        // need no fuel. The squares serve to tell one map from another.
        Mission(*account()).begin(*CampaignMission::find(0, slot, 0));
        return account()->mission["squares"];
    };
    // With a single map, there is nothing else to choose, so it must be played again rather than
    // none at all.
    EXPECT_EQ(squaresOf(FIRST_BOSS), squaresOf(FIRST_BOSS));
    std::vector<Value> maps;
    for (int i = 0; i < 30; ++i) {
        const Value map = squaresOf(1);
        // Compares with the last three maps, or with fewer at the start: round 2 looks at maps 0
        // and 1, round 10 at maps 7 to 9. Slot 1 therefore needs at least four different maps.
        EXPECT_EQ(std::count(maps.end() - std::min(std::ssize(maps), REMEMBERED), maps.end(), map), 0) << i;
        maps.push_back(map);
    }
}

TEST_F(MissionsTest, bringNoMechTwiceInARow) {
    // Kept outside both loops, so that the first mech of a mission is also compared with the last
    // one of the mission before.
    std::string latest;
    for (uint32_t slot = 1; slot <= 5; ++slot) {
        Mission mission(*account());
        mission.begin(*CampaignMission::find(0, slot, 0));
        // Positions start at 1, so the last one is equal to the number of squares.
        for (int32_t position = 1; std::cmp_less_equal(position, account()->mission["squares"].size()); ++position) {
            if (mission.enemyAt(position) != "mech") continue;
            std::string torso;
            for (const Value& item : mission.enemysMechs(position)[0]["items"].items())
                if (item["slotName"] == "torso") torso = itemOf(item["itemID"].toInt())["grp"].toText();
            // The exchange hands back the previous torso and remembers the new one in one step. At
            // the first mech, the previous one is an empty text, so the check also fails if no
            // torso was found.
            EXPECT_NE(std::exchange(latest, torso), torso) << "mission " << slot;
        }
    }
}

TEST_F(MissionsTest, aDungeonIsOpenForSomeDaysAndThenNewAgain) {
    constexpr uint32_t CELLAR = 1001;
    const auto dataAfter = [&](std::string_view moment) {
        server->command("until " + std::string(moment));
        game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        return game.answers.back();
    };
    EXPECT_EQ(dataAfter("Thursday")["general"]["dungeonsData"].size(), 0u);
    account()->state.set("language", "ru");
    Value data;
    // The dungeons take turns from week to week, so it may take up to three weekends until this
    // one is open. The loop stops at the first that has it.
    for (int week = 0; week < 3 && !data["general"]["dungeonsData"].has("1001"); ++week) data = dataAfter("Saturday");
    EXPECT_EQ(data["general"]["dungeonsData"]["1001"]["bossID"], "CYBER GOAT");
    EXPECT_EQ(data["general"]["dungeonsData"]["1001"]["name"], "Зона 7");
    EXPECT_TRUE(create(CELLAR, 2).isObject()) << "in any difficulty";
    setMissionMark(*account(), 0, CELLAR, 2, MissionMark::Done);
    // The key is made of the slot and the mode: dungeon 1001 in mode 2 is "1001_2".
    EXPECT_EQ(dataAfter("Sunday")["playerDungeonsData"]["1001_2"], "v");

    // The dungeon is listed beyond its days only for the mission that was begun on Saturday. That
    // doesn't open it for a new one, as the next line shows.
    EXPECT_TRUE(dataAfter("Tuesday")["general"]["dungeonsData"].has("1001")) << "his mission isn't over";
    EXPECT_TRUE(create(CELLAR).isNothing());
    // After three more weekends it is the same dungeon's turn again, and its mark must have been
    // taken back by then.
    for (int week = 0; week < 3; ++week) data = dataAfter("Saturday");
    EXPECT_FALSE(isMissionDone(*account(), 0, CELLAR, 2));
    EXPECT_TRUE(create(CELLAR).isObject());
}

TEST_F(MissionsTest, doesNotBelieveWhatCannotBe) {
    const int32_t position = firstEnemy(create(12));
    // Each lie changes one thing in an otherwise honest report. It gets the whole request and, for
    // convenience, the report inside it; both are references, so the change reaches what is sent.
    const std::pair<const char*, void (*)(Value & request, Value & report)> lies[]{
        {"another battle", [](Value& request, Value&) { request.set("computerBattleID", 5); }},
        {"another enemy", [](Value&, Value& report) { report.at("computerEquipment").removeAt(0); }},
        {"a weapon that he hasn't got", [](Value&, Value& report) { report.at("playerDamage").at(0).set("playerItemID", 999); }},
        {"a shot that is too strong", [](Value&, Value& report) { report.at("playerDamage").at(0).set("damage", 5000); }},
        {"too many shots in a turn",
         [](Value&, Value& report) {
             // The first turn is "1-FW-S1_1-FW-S2_2-SH", and its last action starts at character
             // 16. Replacing it gives the turn a third shot. The extra damage entry keeps both
             // counts equal at 41, so that only the number of shots in one turn is wrong.
             report.set("replay", report["replay"].toText().replace(16, 4, "1-FW"));
             report.at("playerDamage").add(report["playerDamage"][0]);
         }},
        {"more shots than actions", [](Value&, Value& report) { report.at("playerDamage").add(report["playerDamage"][0]); }},
        {"no harm done",
         [](Value&, Value& report) {
             // Both are emptied, so shots and actions still agree, and the report fails because
             // the enemy hasn't been harmed.
             report.set("playerDamage", Value::list());
             report.set("replay", "");
         }},
        {"nothing", [](Value&, Value& report) { report = {}; }}};
    for (const auto& [name, lie] : lies) {
        // A new battle for each lie, so that no report is refused merely because its battle is
        // over already. The enemy must still be uncleared each time.
        Value request = fight(position);
        lie(request, request.at("battleReport"));
        EXPECT_FALSE(isBelieved(request)) << name;
        EXPECT_EQ(clear(position)["cmd"], "KRV_MISSION_GET_DATA") << name;
    }
    const int32_t wins = profile("winsVSComputer");
    const Value honest = fight(position);
    EXPECT_TRUE(isBelieved(honest));
    // A battle can be reported once. The counter of victories must go up by one for the honest
    // report and not at all for its repetition or for the lies.
    EXPECT_FALSE(isBelieved(honest)) << "told twice";
    EXPECT_EQ(profile("winsVSComputer"), wins + 1);

    Value next = fight(position);
    Value& replay = next.at("battleReport").at("replay");
    // Puts a turn in front that has no FW and no damage entry. The shots still match their
    // entries, so the report has to be accepted.
    replay = "1-DA_2-SH_" + replay.toText();
    EXPECT_TRUE(isBelieved(next)) << "with a drone that was on before";

    constexpr double IN_A_MOMENT = 0;
    EXPECT_FALSE(isBelieved(fight(position, IN_A_MOMENT)));
}

TEST_F(MissionsTest, explosionsWeakenWhoStandsNearby) {
    std::map<int32_t, std::string> all;
    const auto positionOf = [&](std::string_view code) {
        const auto found = std::ranges::find_if(all, [&](const auto& object) { return object.second.starts_with(code); });
        // Positions start at 1, so 0 can mean that there is no such object on the map.
        return found == all.end() ? 0 : found->first;
    };
    // Not every map has an SX, so missions are begun until one does, each with new fuel. The
    // search sees each new map because it refers to the variable.
    while (positionOf("SX") == 0) {
        account()->profile().set("battleCredits", 8);
        all = objects(create(12));
    }
    const int32_t enemy = std::ranges::find_if(all, [](const auto& object) { return isEnemy(object.second[0]); })->first;
    const auto hitPoints = [&] {
        // The enemy is named twice on purpose: he may be weakened only once.
        game.ask("KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS", Value::object({{"enemiesToDamage", Value::list({enemy, enemy})}}));
        return Mission(*account()).enemysFighters(enemy).at(0).hitPoints;
    };
    const int32_t whole = hitPoints();
    clear(positionOf("SX"));
    // 70 percent, rounded up by adding 99 before the division: from 655 hit points, (45850 + 99) /
    // 100 leaves 459. The value before the explosion has to be measured first, as it is the base
    // for this.
    EXPECT_EQ(hitPoints(), (whole * 70 + 99) / 100);
    EXPECT_EQ(Mission(*account()).record()["damagedEnemies"], Value::list({enemy})) << "also for who comes back";
}

TEST_F(MissionsTest, letsTheServerLeadItsBattles) {
    const int32_t position = meet(12);
    const Value start = game.answers.at(0);
    EXPECT_LT(start["player1Step"].toInt(), start["player2Step"].toInt());
    const int32_t wins = profile("onlineWins"), gold = profile("gold");
    const Value result = fightToTheEnd(true);
    ASSERT_TRUE(result.isObject());
    EXPECT_LE(result["syncData"]["player2"]["mechs"]["1"]["HP"].toInt(), 0);
    // The mech goes on through the mission with what the battle has left of it.
    EXPECT_EQ(account()->mission["mechs"][0]["hp"], result["syncData"]["player1"]["mechs"]["1"]["HP"]);
    EXPECT_EQ(profile("onlineWins"), wins + 1);
    EXPECT_EQ(profile("gold"), gold) << "the mission pays";
    // No report is needed after a battle that the server has led: it knows the winner itself.
    EXPECT_EQ(clear(position)["cmd"], "KRV_MISSION_ADD_PROGRESS");
}

TEST_F(MissionsTest, knowsWhatIsLeftOfAMechWhenABattleIsNotWon) {
    const int32_t position = meet(41);
    const Value enemy = game.answers.at(0)["computerMechStructures"];
    game.ask("KRV_BATTLE_SHUTDOWN");
    // Gives the enemy 20 seconds to strike before the player surrenders, as the test needs a
    // damaged mech.
    loop.advance(20'000);
    EXPECT_THAT(game.ask("KRV_BATTLE_SURRENDER"), testing::Contains("KRV_BATTLE_SURRENDER"));
    const auto hitPoints = [&] { return account()->mission["mechs"][0]["hp"].toInt(); };
    const int32_t whole = account()->mission["wholeMechs"][0]["hp"].toInt();
    EXPECT_LT(hitPoints(), whole);
    EXPECT_EQ(clear(position)["cmd"], "KRV_MISSION_GET_DATA") << "he still stands there";

    meetAt(position);
    // The enemy's mechs are drawn once and kept with the mission. Otherwise, surrendering would be
    // a way to get a weaker opponent.
    EXPECT_EQ(game.answers.at(0)["computerMechStructures"], enemy) << "with the same mech";
    game.ask("KRV_BATTLE_SHUTDOWN");
    loop.advance(20'000);
    game.received();
    server->dropLinks();
    loop.settle();
    EXPECT_LT(hitPoints(), whole) << "who loses the link doesn't get his hit points back";
}

TEST_F(MissionsTest, bearsPlacesFarOutside) {
    // The smallest number there is: neither its negation nor its distance to a positive step fits
    // into 32 bits. The server has to refuse such a place without calculating with it.
    constexpr int32_t FAR = std::numeric_limits<int32_t>::min();
    meet(12);
    const Value request = Value::object({{"targetStep", FAR}, {"motionType", "walk"}});
    EXPECT_THAT(game.ask("KRV_BATTLE_MOVE_MECH_TO_STEP", request), ElementsAre("KRV_BATTLE_ERROR_WEAPON_NOT_IN_RANGE"));
    EXPECT_EQ(clear(FAR)["cmd"], "KRV_MISSION_ADD_PROGRESS") << "as for no square";
    meetAt(FAR);
    EXPECT_EQ(game.answers.at(0)["cmd"], "KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
}

/// Only the maps have these: one in the box of the sixth chapter, two in that of the last.
TEST_F(MissionsTest, theBoxesOfTheLastChaptersHoldMythicalCards) {
    account()->state.at("statistics").set("ladderWins", 1000);
    // Each entry has the slot of the box, the boss in front of it and the smallest number of cards
    // expected. The boss has to be marked as beaten before the box can be claimed.
    for (const auto& [slot, boss, cards] : {std::tuple(71, 70, 1), {82, 81, 2}}) {
        setMissionMark(*account(), 0, uint32_t(boss), 0, MissionMark::Done);
        game.ask("KRV_MISSION_CLAIM_ITEM_BOX", Value::object({{"storyID", 0}, {"missionSlot", slot}}));
        const Value items = game.answers.at(0)["rewardData"]["items"];
        constexpr int MYTHICAL = 4;
        EXPECT_GE(std::ranges::count_if(items.items(),
                                        [](const Value& item) { return itemOf(item["itemID"].toInt())["specialStatus"] == MYTHICAL; }),
                  cards);
    }
}

/// The raid's story has no map, and neither boxes nor anything to win once more.
TEST_F(MissionsTest, aRaidIsNoPlaceOnTheMap) {
    account()->state.set("nukes", 5);
    // One request for both commands: nukes read "story" and "slot", boxes "storyID" and
    // "missionSlot". As there are nukes enough, the refusal has to come from the story.
    const Value place = Value::object({{"storyID", 2}, {"story", 2}, {"missionSlot", 7}, {"slot", 0}, {"mode", 0}, {"times", 1}});
    EXPECT_THAT(game.ask("KRV_MISSION_USE_NUKE", place), ElementsAre("KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS"));
    EXPECT_THAT(game.ask("KRV_MISSION_CLAIM_ITEM_BOX", place), ElementsAre("KRV_MISSION_ITEM_BOX_ALREADY_CLAIMED"));
}

TEST_F(MissionsTest, isNotInterruptedByInvitations) {
    Link friendly(loop, server->gamePort());
    enter(friendly, "patron");
    const auto invite = [&] {
        const Value request = Value::object({{"playerID", account()->id}, {"mechsPerPlayer", 1}});
        return friendly.ask("KRV_LOBBY_BATTLE_INVITATION_CREATE", request);
    };
    game.ask("KRV_CHAT_ENTER");
    EXPECT_THAT(invite(), ElementsAre("KRV_LOBBY_BATTLE_INVITATION_CREATE"));
    EXPECT_EQ(game.received().size(), 1u);
    // The battle starts while the invitation is still open. Accepting it now must cancel it for
    // the player and tell the inviter that it was declined.
    const int32_t position = meet(12);
    const Value inviter = Value::object({{"playerID", server->accounts().named("patron")->id}});
    EXPECT_THAT(game.ask("KRV_LOBBY_BATTLE_INVITATION_ACCEPTED", inviter), ElementsAre("KRV_LOBBY_BATTLE_INVITATION_CANCELED"));
    EXPECT_EQ(friendly.received().at(0)["cmd"], "KRV_LOBBY_BATTLE_INVITATION_DECLINED");
    EXPECT_THAT(invite(), ElementsAre("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION"));

    game.ask("KRV_BATTLE_SURRENDER");
    EXPECT_THAT(invite(), ElementsAre("KRV_LOBBY_BATTLE_INVITATION_CREATE"));
    game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"position", position}})); // which the client leads
    EXPECT_THAT(invite(), ElementsAre("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION"));
    // Sent without any report, so it can't count as a victory, but it must end the battle all the
    // same. Otherwise the player could not be invited again.
    game.ask("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER"); // whatever is believed of it
    EXPECT_THAT(invite(), ElementsAre("KRV_LOBBY_BATTLE_INVITATION_CREATE"));

    game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"position", position}}));
    // The battle is left without an end. Entering on another link must clear it away, or the
    // player would count as busy from then on.
    Link next(loop, server->gamePort()); // nobody reports the end
    enter(next, "ranger");
    next.ask("KRV_CHAT_ENTER");
    EXPECT_THAT(invite(), ElementsAre("KRV_LOBBY_BATTLE_INVITATION_CREATE"));
}

/// Whoever gives up a mission in the middle of a battle has neither any more.
TEST_F(MissionsTest, endsWithItsBattle) {
    meet(12);
    game.ask("KRV_MISSION_ABORT");
    EXPECT_THAT(game.ask("KRV_BATTLE_SURRENDER"), testing::Contains("KRV_BATTLE_SURRENDER"));
    // Asked after the battle has ended, to show that its end doesn't bring back the mission that
    // was given up.
    EXPECT_THAT(game.ask("KRV_MISSION_GET_DATA"), ElementsAre("KRV_MISSION_GET_DATA_FAILED"));
}

TEST_F(MissionsTest, repairsNoMechBecauseAClientSaysSo) {
    create(12);
    const auto report = [&](int32_t hitPoints) {
        const Value mechs = Value::list({Value::object({{"hp", hitPoints}})});
        // Position 0 is no square, so the request changes nothing but the state of the mechs. Hit
        // points can only go down: 300 is taken over, 800 leaves the 300, and -5 becomes 0.
        game.ask("KRV_MISSION_ADD_PROGRESS", Value::object({{"position", 0}, {"mechsStats", mechs}}));
        return account()->mission["mechs"][0]["hp"].toInt();
    };
    EXPECT_EQ(report(300), 300);
    EXPECT_EQ(report(800), 300);
    EXPECT_EQ(report(-5), 0);
}

TEST_F(MissionsTest, measuresMechsAsTheClientDoesWhenItComesBack) {
    create(12);
    const int32_t whole = account()->mission["wholeMechs"][0]["hp"].toInt();
    const auto comeBack = [&](double premiumEnd) {
        account()->profile().set("dPremium", premiumEnd);
        game.ask("KRV_MISSION_GET_DATA");
        return account()->mission["wholeMechs"][0]["hp"].toInt();
    };
    // A premium account gives a fifth more, rounded up: 501 hit points become 602. The calculation
    // starts from the plain mech each time, so that the value returns to the old one when premium
    // time is over.
    EXPECT_EQ(comeBack(1e12), int32_t(std::ceil(whole * 1.2))) << "a premium account was bought during the mission";
    // Just the upper limit has grown; what the mech has at the moment stays as it was.
    EXPECT_EQ(account()->mission["mechs"][0]["hp"], whole);
    EXPECT_EQ(comeBack(0), whole);
}

TEST_F(MissionsTest, premiumTimeThatIsBoughtOnTheWayStrengthensTheMechsOnce) {
    create(12);
    const int32_t whole = account()->mission["wholeMechs"][0]["hp"].toInt(), bonus = int32_t(std::ceil(whole * 1.2)) - whole;
    server->command("hurt ranger 100");
    // The first purchase adds the bonus to the limit and to what is left of the mech; the second
    // only prolongs the time. With 500 hit points, the bonus is 100, so the hurt mech has 200
    // after either purchase.
    for (int purchase = 1; purchase <= 2; ++purchase) {
        game.ask("KRV_BUY_PREMIUM_PACKAGE", Value::object({{"packageID", 1}}));
        EXPECT_EQ(account()->mission["wholeMechs"][0]["hp"], whole + bonus) << purchase;
        EXPECT_EQ(account()->mission["mechs"][0]["hp"], 100 + bonus) << purchase;
    }
}

TEST_F(MissionsTest, takesAwayAKitThatABattleHasUsedUp) {
    constexpr int32_t REPAIR_KIT = 1201;
    const uint32_t kitID = account()->addItem(REPAIR_KIT, 0);
    const auto kit = [&]() -> Value {
        for (const Value& item : account()->state["inventory"].items())
            if (item["playerItemID"] == kitID) return item;
        return {};
    };
    // The new item is expected at the end of the inventory, and is put into its slot there. The
    // assertion below makes sure that it was the kit and no other item that was changed.
    Value& inventory = account()->state.at("inventory");
    for (const auto& [name, value] : {std::pair<const char*, Value>("equipped", 1), {"slotName", "kit1"}})
        inventory.at(inventory.size() - 1).set(name, value);
    ASSERT_EQ(kit()["slotName"], "kit1");
    const int32_t position = firstEnemy(create(12));
    // The mech is hurt between the creation of the mission and the battle, since it enters the
    // battle with what the mission says. From 100 hit points, the kit must bring it to between 145
    // and 165.
    server->command("hurt ranger 100");
    meetAt(position);
    game.ask("KRV_BATTLE_USE_KIT", Value::object({{"slotName", "kit1"}}));
    EXPECT_THAT(game.answers.at(0)["syncData"]["player1"]["mechs"]["1"]["HP"].toInt(), testing::AllOf(testing::Ge(145), testing::Le(165)));
    EXPECT_TRUE(kit().isNothing());
}

TEST_F(MissionsTest, needsSomebodyWhoCanFight) {
    const int32_t position = firstEnemy(create(12)); // not every map has a mech
    server->command("hurt ranger 1");
    meetAt(position);
    // With 1 hit point left and no shot fired, the player is sure to lose. Then the enemy can't be
    // cleared and no battle can start until the mech is revived.
    EXPECT_LE(fightToTheEnd(false)["syncData"]["player1"]["mechs"]["1"]["HP"].toInt(), 0);
    EXPECT_EQ(clear(position)["cmd"], "KRV_MISSION_GET_DATA");
    meetAt(position);
    EXPECT_EQ(game.answers.at(0)["cmd"], "KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
    game.ask("KRV_MISSION_REVIVE");
    meetAt(position);
    EXPECT_EQ(game.answers.at(0)["cmd"], "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER");
}

/// Whoever draws a map must leave a way to everything on it, and time to look at it.
TEST(MissionMaps, canBeCrossed) {
    const Value data = LocalServer::data("missions.json");
    for (const Value& map : data["maps"].items()) {
        std::vector<std::vector<std::string>> rows;
        std::set<std::pair<int, int>> reached, todo;
        for (const Value& row : map["map"].items()) {
            std::stringstream codes(row.toText());
            rows.emplace_back(std::istream_iterator<std::string>(codes), std::istream_iterator<std::string>());
            // All rows must be equally long, because the first one stands for the width of the map
            // further down.
            EXPECT_EQ(rows.back().size(), rows.front().size()) << map;
            for (int column = 0; std::cmp_less(column, rows.back().size()); ++column)
                if (rows.back()[size_t(column)] == "@") todo.emplace(int(rows.size()) - 1, column);
        }
        // There must be exactly one entrance. Its column is needed next, and the search for a way
        // starts from it.
        EXPECT_EQ(todo.size(), 1u) << map;
        for (const auto& row : rows) {
            const std::string& code = row[size_t(todo.begin()->second)];
            EXPECT_FALSE(code.starts_with("GA") && code.ends_with('D')) << "a turret aims at the entrance of " << map;
        }
        const auto codeAt = [&](int row, int column) {
            const bool isInside = row >= 0 && column >= 0 && std::cmp_less(row, rows.size()) && std::cmp_less(column, rows[0].size());
            // Whatever is outside the map counts as a wall, so the search needs no checks at the
            // edges.
            return isInside ? rows[size_t(row)][size_t(column)] : "XX";
        };
        while (!todo.empty()) {
            // Moves a square from those still to visit to those reached. As neighbours that have
            // been reached aren't added again, each square is visited once and the loop ends.
            // Steps go in four directions, not diagonally.
            const auto [row, column] = *reached.insert(todo.extract(todo.begin()).value()).first;
            for (const auto& [down, right] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
                const std::pair next(row + down, column + right);
                if (codeAt(next.first, next.second)[0] != 'X' && !reached.contains(next)) todo.insert(next);
            }
        }
        for (int row = 0; std::cmp_less(row, rows.size()); ++row)
            for (int column = 0; std::cmp_less(column, rows[0].size()); ++column)
                EXPECT_TRUE(std::string("X.").find(codeAt(row, column)[0]) != std::string::npos || reached.contains({row, column})) << map;
    }
}

TEST_F(MissionsTest, sendsAnEnemyForEachOfThePlayersMechs) {
    const Value request = Value::object({{"storyID", 1}, {"missionSlot", 12}, {"mode", 0}, {"isRaid", false}});
    game.ask("KRV_MISSION_CREATE", request);
    // The objects are a copy of their own, so the requests in the loop may replace game.answers
    // without disturbing it.
    for (const auto& [position, code] : objects(game.answers.at(0)["missionData"])) {
        if (!isEnemy(code[0])) continue;
        game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"position", position}}));
        const Value& mechs = game.answers.at(0)["computerMechStructures"];
        ASSERT_EQ(mechs.size(), 2u) << code;
        for (const Value& mech : mechs.items()) {
            std::map<std::string, std::string> pictures;
            for (const Value& item : mech["items"].items())
                pictures[item["slotName"].toText()] = itemOf(item["itemID"].toInt())["grp"].toText();
            // Only enemies whose code starts with J or T have wheels, and both of their mechs
            // must. A slot without an item would give an empty text, which the next check relies
            // on.
            EXPECT_EQ(pictures["leg"].starts_with("wheels"), code[0] == 'J' || code[0] == 'T') << code;
            EXPECT_FALSE(pictures["torso"].empty() || pictures["sideWeapon1"].empty()) << code;
        }
    }
}

TEST_F(MissionsTest, sendsBeginnersNobodyWithPartsOfStrongPlayers) {
    const CampaignMission mission = CampaignMission::find(0, 1, 0).value();
    // The parts are drawn by chance, so a hundred draws are looked at. For a player of level 3, no
    // part may have a higher level than 3.
    for (int enemy = 0; enemy < 100; ++enemy) {
        const Value mechs = drawEnemyMechs(3, mission, "regular");
        for (const Value& item : mechs[0]["items"].items()) EXPECT_LE(itemOf(item["itemID"].toInt())["level"].toInt(), 3);
    }
}
