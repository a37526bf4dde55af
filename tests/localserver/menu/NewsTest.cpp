/*
 * Checks what players find in the news after logging in, and the pages and letters that the server
 * handles over HTTP. Tests change accounts, the clock or the season and then log in again, since
 * news is put together and prizes are paid for the player at that time. Web requests run on the
 * same loop as the server, so it has to settle before their status can be read.
 */
#include "localserver/WorldClock.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/clans/Clans.h"
#include "runtime/value/Json.h"
#include "tests/localserver/ServerTest.h"

#include <set>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
struct NewsTest : ServerTest {
    /// What a player gets who logs in now.
    Value initialData(std::string_view userName) {
        // The link ends with this call, so each call is a login of its own and a second one shows
        // what happens only once.
        Link game{loop, server->gamePort()};
        enter(game, userName);
        game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        for (const Value& answer : game.answers)
            if (answer["cmd"] == "KRV_GET_INITIAL_DATA") return answer;
        // Marks the test as failed without ending it. The empty value lets the caller go on, and
        // its lookups find nothing.
        ADD_FAILURE() << "no data";
        return {};
    }
    int statusOf(const std::string& address) {
        const auto request = make<HttpRequest>(address);
        request->get();
        loop.settle();
        return request->status();
    }
};
}

TEST_F(NewsTest, tellsWhoHasWonTheSeasonAndPaysThem) {
    const Ref<Account> ranger = server->accounts().named("ranger");
    // Figures that put ranger, and with him the clan he founds, at the head of both rankings, so
    // that the winner is known beforehand.
    ranger->profile().set("ladderProgress", 64);
    ranger->profile().set("onlineWins", 100000);
    ranger->profile().set("onlineBattles", 100000);
    ASSERT_EQ(server->area<Clans>().found(*ranger, "Ash and Oak"), "");
    const Value before = initialData("ranger");
    // Counted after the clan is founded and before the season ends, so that the differences below
    // are the prizes alone.
    const size_t items = ranger->state["inventory"].size();
    const int32_t gold = ranger->profile()["gold"].toInt();
    server->command("season 1");
    // The command puts the end of the season just ahead, and these two seconds carry the clock
    // past it.
    loop.advance(2000);

    const Value after = initialData("ranger");
    EXPECT_EQ(after["weeklyResetEras"].items().back()["topList"].text().substr(0, 4), "1001");
    EXPECT_FALSE(after["weeklyResetEras"].items().back()["clanRank1PlayerIDs"].text().empty()) << "the best clan's members have medals";
    ASSERT_EQ(after["news"].size(), before["news"].size() + 1);
    EXPECT_THAT(after["news"][0]["newsText"].toText(), HasSubstr("[PNAME]" + ranger->profile()["name"].toText() + "[PGOLD]12500"));
    EXPECT_EQ(ranger->profile()["gold"].toInt(), gold + 12500);
    // Three items for the player's own place and three more for that of his clan.
    EXPECT_EQ(ranger->state["inventory"].size(), items + 3 + 3) << "he is in the best clan, too";
    initialData("ranger");
    EXPECT_EQ(ranger->profile()["gold"].toInt(), gold + 12500) << "once";

    // Two seasons end without a login. The next one pays for both, which makes 3 * 12500 = 37500
    // with the first.
    for (int seasons = 0; seasons < 2; ++seasons) {
        server->command("season 1");
        loop.advance(2000);
    }
    initialData("ranger");
    EXPECT_EQ(ranger->profile()["gold"].toInt(), gold + 3 * 12500) << "whoever stays away loses none";
}

TEST_F(NewsTest, theWeekIsWonByWhoLedTheRankingAtItsEnd) {
    Link game{loop, server->gamePort()};
    enter(game, "ranger");
    std::set<std::string> winners, clans;
    for (int week = 0; week < 6; ++week) {
        server->command("season 1");
        // The ranking is read between the command and the end of the season, so it is the one that
        // decides. Read later, it might already belong to the next week.
        game.ask("KRV_LOBBY_RANKING_LIST");
        const Value rankings = game.answers.back();
        const std::string player = rankings["rankings"]["rankedPlayers"][0]["name"].toText(),
                          clan = rankings["clanRankings"]["rankedClans"][0]["name"].toText();
        loop.advance(2000);
        // The latest season stands first in the records.
        const std::string text = server->records()["news"]["seasons"][0]["text"].toText();
        EXPECT_THAT(text, testing::StartsWith("[WEEKLY][CNAME]" + clan + "[CFLAG]"));
        EXPECT_THAT(text, HasSubstr("[PNAME]" + player + "[PGOLD]12500"));
        winners.insert(player);
        clans.insert(clan);
    }
    // Six weeks have to bring at least two different winners, for players and for clans, or the
    // ranking would be standing still.
    EXPECT_GT(winners.size(), 1u) << "not always the same";
    EXPECT_GT(clans.size(), 1u);
}

TEST_F(NewsTest, whatComesWithAChapterIsNewToWhoHasJustClearedIt) {
    const Ref<Account> apprentice = server->accounts().named("apprentice");
    // Returns 0 when the item isn't among the news, which no real start date equals.
    const auto startOfPortals = [&]() -> double {
        const Value data = initialData("apprentice");
        for (const Value& item : data["news"].items())
            if (item["newsTitle"] == "Portals open at the weekend") return item["startDate"].toReal();
        return 0;
    };
    initialData("ranger"); // on the first day of this world
    loop.skip(5 * SECONDS_OF_A_DAY * 1000);
    EXPECT_EQ(startOfPortals(), 0);
    const double lastRead = worldTime();
    // Time has to pass between the last reading and the victory, as the start date must be later
    // than the reading, not equal to it.
    loop.advance(2000);
    setMissionMark(*apprentice, 0, LocalServer::data("worldMap.json")["chapters"][1]["boss"].toUint(), 0, MissionMark::Done);
    const double start = startOfPortals();
    EXPECT_GT(start, lastRead) << "clients greet him with it";
    loop.skip(SECONDS_OF_A_DAY * 1000);
    // The date stays that of the first time he was told. If it moved with each login, the item
    // would be new to him every day.
    EXPECT_EQ(startOfPortals(), start) << "once";
}

TEST_F(NewsTest, speakThePlayersLanguage) {
    language = "de";
    const Value data = initialData("ranger");
    std::vector<std::string> titles;
    for (const Value& item : data["news"].items()) titles.push_back(item["newsTitle"].toText());
    EXPECT_THAT(titles, testing::Contains("Willkommen auf deinem eigenen Server"));

    // Collects all texts from the data itself, so a piece of news added later without its 11
    // translations fails here by name.
    const Value file = LocalServer::data("news.json");
    std::vector<Value> texts;
    for (const auto& [section, words] : file["sales by saleStoreSection"].fields()) texts.push_back(words);
    for (const Value& piece : file["news"].items())
        for (const char* text : {"newsTitle", "newsText"})
            if (piece.has(text)) texts.push_back(piece[text]);
    for (const Value& text : texts) EXPECT_EQ(file["translations"][text.toText()].size(), 11u) << text.toText();
}

TEST_F(NewsTest, picturesAndPagesAreThere) {
    const Value data = initialData("bargainer");
    int sales = 0;
    for (const Value& item : data["news"].items()) {
        // An item without a picture passes. For the others the address is really fetched.
        EXPECT_TRUE(!item.has("imageUrl") || statusOf(item["imageUrl"].toText()) == 200) << item["imageUrl"].toText();
        sales += item["category"] == 1;
    }
    EXPECT_EQ(sales, 1);
    EXPECT_FALSE(data["activeSale"].has("newsImageLink")) << "it would greet him again and again";
    for (const char* page :
         {"/tos/index.php?p=tos", "/wiki/index.php?title=Main_Page", "/android_beta", "/forum/", "/community/", "/videos/"})
        EXPECT_EQ(statusOf(server->pages() + page), 200) << page;
    EXPECT_EQ(statusOf(server->pages() + "/services/amfphp/gateway.php"), 404) << "passwords go over the other one";
}

TEST_F(NewsTest, takesLettersToTheSupport) {
    const auto send = [this](const std::string& letter) {
        const auto request = make<HttpRequest>("https://" + server->webDomain() + "/api/zendesk_proxy.php");
        request->post({letter.begin(), letter.end()}, "application/json");
        loop.settle();
        return request->status();
    };
    EXPECT_EQ(send(R"({"ticket": {"requester": {"email": "a@b.cd"}, "subject": "Hello", "comment": {"body": "Help!"}}})"), 200);
    // What is kept is the inside of "ticket", without the wrapper.
    EXPECT_EQ(server->records()["letters"][0]["comment"]["body"], "Help!");
    // Nothing at all, a list, unfinished JSON and a ticket that is no object: each must be
    // answered as a bad request.
    for (const char* nonsense : {"", "[]", "{", R"({"ticket": 3})"}) EXPECT_EQ(send(nonsense), 400);
}

TEST_F(NewsTest, asksOnceWhetherPlayersTestForIt) {
    server->command("beta");
    Link game{loop, server->gamePort()};
    enter(game, "ranger");
    // The question comes in place of the data, so the client has to ask for the data again once
    // the player has agreed.
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"), ElementsAre("KRV_BETA_OPT_IN_REQUIRED"));
    EXPECT_THAT(game.ask("KRV_BETA_OPT_IN"), ElementsAre("KRV_BETA_OPT_IN"));
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"), testing::Contains("KRV_GET_INITIAL_DATA"));
}
