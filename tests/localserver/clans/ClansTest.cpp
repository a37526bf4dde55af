/*
 * Drives the clans of a local server by direct calls to Clans, by requests over client links and
 * by operator commands. Calls such as found, ask and invite return a text, empty for success and
 * otherwise a code that says why not, while what players are told is read with heard(). Such a
 * reading covers what has come since the one before, so the order of calls and readings matters.
 * Some tests also keep the server, drop it and open another on the same folder to see what
 * outlasts a restart.
 */
#include "localserver/clans/Clans.h"
#include "localserver/ClientLink.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/FirstClans.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "tests/localserver/ServerTest.h"

#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
const Clan::Settings OPEN{.flag = "1_1_1_1_1", .joining = Clan::Joining::Open, .worstRank = 25};

// Both players are logged in before a test begins. Their links are read once here, because tests
// compare heard() with exact lists and the messages of the login would otherwise stand in the
// first of them.
struct ClansTest : ServerTest {
    ClansTest() {
        enter(ranger, "ranger");
        enter(rival, "rival");
        heard(ranger);
        heard(rival);
    }
    // A test may have put its own source of chance in place, which would outlive it and decide
    // what happens in the tests that follow.
    ~ClansTest() override { setChance({}); }

    Clans& clans() { return server->area<Clans>(); }
    // Looks the clan up anew at each call, so it stays right after a restart. It dereferences the
    // result, so ranger must be in a clan.
    const Clan& rangers() { return *clans().of(rangerID); }
    // Ranks stand in the order of the member list, not by importance: a promotion changes the
    // values but not their places.
    std::vector<ClanRank> ranks() {
        std::vector<ClanRank> all;
        for (const Clan::Member& member : rangers().members) all.push_back(member.rank);
        return all;
    }

    Link ranger{loop, server->gamePort()}, rival{loop, server->gamePort()};
    const uint32_t rangerID = account("ranger").id, rivalID = account("rival").id;
    const uint32_t novaID = madeUpPlayers().front().id; // who is in a clan
};
}

TEST_F(ClansTest, theWorldBeginsWithSome) {
    std::set<uint32_t> players;
    for (const auto& [id, clan] : clans().all()) {
        EXPECT_TRUE(clan.members.size() >= 5 && clan.members.size() <= 15) << clan.name;
        EXPECT_EQ(std::ranges::count(clan.members, ClanRank::Leader, &Clan::Member::rank), 1) << clan.name;
        EXPECT_TRUE(isClanFlag(clan.settings.flag)) << clan.name;
        // The set is shared by all clans, so insert() fails as soon as a player turns up a second
        // time, in whichever clan.
        for (const Clan::Member& member : clan.members) EXPECT_TRUE(players.insert(member.playerID).second) << "in two clans";
    }
    EXPECT_EQ(clans().all().size(), 12u);
    const Value ranking = clanList(rankClans(*server), *server);
    EXPECT_GE(ranking[0]["rankedValue"].toUint(), ranking[1]["rankedValue"].toUint());
    // Ranks count from 1 while the list counts from 0, so entry 1 has rank 2.
    EXPECT_EQ(ranking[1]["overallRank"], 2);
    EXPECT_EQ(clanList(clansNamed("iron", *server), *server)[0]["name"], "Iron Choir");
}

TEST_F(ClansTest, peopleFoundOneAndLetEachOtherIn) {
    const int32_t gold = account("ranger").profile()["gold"].toInt();
    // Names are compared without regard to case: "iron CHOIR" collides with "Iron Choir". The
    // refusal costs nothing, as the gold below is down by a single fee of 5000.
    EXPECT_EQ(clans().found(account("ranger"), "iron CHOIR"), "KRV_CLAN_NAME_UNAVAILABLE");
    EXPECT_EQ(clans().found(account("ranger"), "<Ash> & Oak"), "");
    // The signs <, > and & are dropped from the name, and the gap left by "&" closes to one space.
    EXPECT_EQ(rangers().name, "Ash Oak");
    EXPECT_EQ(account("ranger").profile()["gold"], gold - 5000);

    // A new clan isn't open, so an empty answer means here that the request waits for a decision,
    // not that rival is in.
    EXPECT_EQ(clans().ask(rivalID, rangers().id), "");
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_PLAYER_REQUESTS_TO_JOIN"));
    EXPECT_EQ(ranger.answers[0]["playerData"]["playerID"], rivalID);
    EXPECT_EQ(clans().accept(rivalID, rivalID), "KRV_CLAN_NOT_IN_CLAN") << "he isn't one who decides";
    EXPECT_EQ(clans().accept(rangerID, rivalID), "");
    // Accepting uses the request up, so a second click gets a code instead of a second membership.
    EXPECT_EQ(clans().accept(rangerID, rivalID), "KRV_CLAN_REQUEST_NO_LONGER_VALID");
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_UPDATE", "KRV_CLAN_WAR_UPDATE"));
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_UPDATE"));
    EXPECT_EQ(rival.answers[0]["clanData"]["membersList"].size(), 2u);

    EXPECT_EQ(clans().kick(rivalID, rangerID), "KRV_CLAN_NOT_LEADER");
    clans().promote(rangerID, rivalID);
    EXPECT_THAT(ranks(), ElementsAre(ClanRank::Leader, ClanRank::Officer));
    // The first promotion makes an officer of a member. The second hands over the lead, and the
    // former leader becomes an officer, so there is one leader at any time.
    clans().promote(rangerID, rivalID);
    EXPECT_THAT(ranks(), ElementsAre(ClanRank::Officer, ClanRank::Leader));
    clans().leave(rivalID);
    EXPECT_THAT(ranks(), ElementsAre(ClanRank::Leader)) << "somebody has to lead";

    const uint32_t clanID = rangers().id;
    server->keep();
    // The old server has to go before the next is made. With a single assignment the new one would
    // be built first, and two servers would share the folder for a moment.
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    ASSERT_TRUE(clans().of(rangerID));
    EXPECT_EQ(clans().of(rangerID)->id, clanID);
    clans().ask(rivalID, clanID);
    // The links of the fixture were opened to the server that is gone, so a new one is needed to
    // ask its successor.
    Link again(loop, server->gamePort());
    enter(again, "ranger");
    again.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    const Value& data = again.answers.back();
    EXPECT_EQ(data["myClanData"]["clanID"], clanID);
    EXPECT_EQ(data["clanPlayerRequests"][0]["playerID"], rivalID);
    EXPECT_EQ(data["playerProfile"]["lastLogin"], dateText(worldTime()));
    // With its last member the clan itself ends, and rival's open request must go with it rather
    // than point at a clan that no longer exists.
    clans().leave(rangerID);
    EXPECT_FALSE(clans().find(clanID)) << "nobody is in it";
    EXPECT_FALSE(clans().askedBy(rivalID));
}

TEST_F(ClansTest, madeUpMembersWinBattlesWhileTheGameIsClosed) {
    loop.settle();
    // A copy, since the clan goes away with the server and the comparison comes after the restart.
    const Clan before = *clans().of(novaID);
    server->keep();
    server = nullptr;
    loop.advance(3 * SECONDS_OF_A_DAY * 1000);
    server = make<LocalServer>(folder / "server");
    loop.settle();
    // Each member adds one victory for each day missed: a clan of 8 has 3 * 8 = 24 more after
    // three days.
    EXPECT_EQ(clans().find(before.id)->wins, before.wins + 3 * before.members.size());
}

TEST_F(ClansTest, invitationsAndRequestsEndWhenSomebodyJoins) {
    clans().found(account("ranger"), "Ash and Oak");
    const uint32_t other = firstClans().front().id;
    EXPECT_EQ(clans().ask(rivalID, other), "");
    // The second request replaces the first, so a player never waits for two clans.
    EXPECT_EQ(clans().ask(rivalID, firstClans()[1].id), "");
    EXPECT_EQ(clans().askedBy(rivalID)->id, firstClans()[1].id) << "one at a time";
    EXPECT_EQ(clans().invite(rangerID, rivalID), "");
    EXPECT_EQ(clans().invite(rangerID, novaID), "KRV_CLAN_INVITED_PLAYER_ALREADY_IN_CLAN");
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_GOT_INVITATION"));
    rival.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    EXPECT_EQ(rival.answers.back()["cmd"], "KRV_CLAN_GOT_INVITATION") << "which waits for him";
    EXPECT_EQ(clans().acceptInvitation(rivalID, other), "KRV_CLAN_REQUEST_NO_LONGER_VALID") << "which hasn't invited him";
    EXPECT_EQ(clans().acceptInvitation(rivalID, rangers().id), "");
    EXPECT_FALSE(clans().askedBy(rivalID));
    EXPECT_EQ(clans().acceptInvitation(rivalID, rangers().id), "KRV_CLAN_REQUEST_NO_LONGER_VALID");
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_INVITATION_ACCEPTED", "KRV_CLAN_UPDATE", "KRV_CLAN_WAR_UPDATE"));

    EXPECT_EQ(clans().kick(rangerID, rivalID), "");
    // Covers two events, as rival's link wasn't read in between: the update from joining, then the
    // notice of the kick.
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_UPDATE", "KRV_CLAN_YOU_WERE_KICKED"));
    clans().invite(rangerID, rivalID);
    clans().declineInvitation(rivalID, rangers().id);
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_UPDATE", "KRV_CLAN_WAR_UPDATE", "KRV_CLAN_INVITED_PLAYER_DECLINED"));
    // An invitation and a request for the same clan meet in either order. Here the invitation is
    // first, so asking lets him in at once. Further down the request is first, and the invitation
    // does the same.
    clans().invite(rangerID, rivalID);
    EXPECT_EQ(clans().ask(rivalID, rangers().id), "");
    EXPECT_TRUE(rangers().has(rivalID)) << "the clan has invited him already";
    clans().kick(rangerID, rivalID);
    clans().ask(rivalID, rangers().id);
    heard(rival);
    ranger.ask("KRV_CLAN_SEND_INVITATION", Value::object({{"playerID", rivalID}}));
    EXPECT_TRUE(rangers().has(rivalID)) << "he has asked already";
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_UPDATE")) << "and needn't answer";
    clans().kick(rangerID, rivalID);

    clans().invite(rangerID, rivalID);
    heard(ranger);
    // Founding a clan of his own settles the open invitation, and the one who sent it is told.
    clans().found(account("rival"), "Copper Owls");
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_INVITED_PLAYER_ALREADY_IN_CLAN")) << "who waits for the answer";
    clans().leave(rivalID);

    clans().invite(rangerID, rivalID);
    // Twenty members are the limit. The list is filled directly, after the invitation was sent, so
    // that the clan is full only when rival accepts.
    clans().change(rangers().id).members.resize(20); // others have come meanwhile
    EXPECT_EQ(clans().acceptInvitation(rivalID, rangers().id), "KRV_CLAN_FULL");
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_FULL")) << "who waits for the answer, too";
    // Cuts the list back to its first entry, the founder, so that the clan has room again for the
    // steps below.
    clans().change(rangers().id).members.resize(1);

    // A smaller number is a stricter demand: 1 turns rival away, 25 lets him in.
    clans().set(rangerID, {.worstRank = 1});
    heard(rival);
    EXPECT_EQ(clans().ask(rivalID, rangers().id), "KRV_CLAN_REQUEST_TO_JOIN_DECLINED");
    EXPECT_THAT(heard(rival), ElementsAre("KRV_LOBBY_NEW_NOTIFICATION")) << "his list may be older than the demand";
    // Unusable values don't make the call fail. The unknown flag is left empty and 99 is brought
    // down to 25, while the rest of the settings takes effect.
    EXPECT_EQ(clans().set(rangerID, {.flag = "28_1_1_1_1", .joining = Clan::Joining::Open, .worstRank = 99}), "");
    EXPECT_EQ(rangers().settings.flag, "") << "there is no such shape";
    EXPECT_EQ(rangers().settings.worstRank, 25u);
    EXPECT_EQ(clans().ask(rivalID, rangers().id), "");
    EXPECT_TRUE(rangers().has(rivalID)) << "an open clan asks nobody";
}

TEST_F(ClansTest, whoIsAwayReadsOfItWhenHeComes) {
    const Value message = Value::object({{"text", "Iron Choir doesn't let you in."}});
    account("rival").state.set("clanNews",
                               Value::list({Value::object({{"name", "KRV_SERVER_MESSAGE"}, {"message", message}})})); // as it was
    clans().found(account("ranger"), "Ash and Oak");
    rival.socket->close();
    // Lets the server notice the closed link first. Otherwise rival would still count as present
    // and get the news directly.
    loop.settle();
    clans().ask(rivalID, rangers().id);
    clans().refuse(rangerID, rivalID);
    clans().ask(rivalID, rangers().id);
    clans().accept(rangerID, rivalID);
    clans().kick(rangerID, rivalID);
    Link back{loop, server->gamePort()};
    enter(back, "rival");
    const auto read = [&] {
        back.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        const auto data = std::ranges::find(back.answers, Value("KRV_GET_INITIAL_DATA"), [](const Value& answer) { return answer["cmd"]; });
        std::vector<std::string> texts;
        for (const Value& notice : (*data)["notificationsData"].items()) {
            const std::string text = notice["text"].toText(notice["kind"].text());
            // Keeps what follows the last '>'. Without one, rfind gives npos, and npos + 1 wraps
            // to 0, so a plain text or a kind stays whole.
            texts.push_back(text.substr(text.rfind('>') + 1)); // the last row
        }
        return texts;
    };
    clans().tellOfReward(account("rival"), 13122);
    const std::vector<std::string> news{"Ask another clan!", "letIntoClan", "kickedFromClan", "13,122 clan coins",
                                        "Iron Choir doesn't let you in."};
    EXPECT_EQ(read(), news);
    EXPECT_EQ(read(), news) << "his link may have been lost at once";
    // Notices are numbered from 1. They go only when the client deletes them, since merely sending
    // them doesn't prove that he has read them.
    for (uint32_t number = 1; number <= news.size(); ++number)
        back.ask("KRV_LOBBY_DELETE_NOTIFICATION", Value::object({{"notificationID", number}}));
    EXPECT_THAT(read(), IsEmpty());
}

TEST_F(ClansTest, madeUpPlayersAnswerAndFollowOrders) {
    setChance([] { return 0.0; }); // they accept
    const Clan& choir = *clans().find(firstClans().front().id);
    clans().ask(rivalID, choir.id);
    EXPECT_THAT(heard(rival, 10), ElementsAre("KRV_CLAN_UPDATE"));
    EXPECT_TRUE(choir.has(rivalID));
    server->command("clan Iron Choir kicks rival");
    EXPECT_FALSE(choir.has(rivalID));
    server->command("clan Iron Choir invites rival");
    server->command("member rival accepts Iron Choir");
    EXPECT_TRUE(choir.has(rivalID));
    // Commands report failure by an exception, unlike the calls to Clans, which return a code.
    EXPECT_THROW(server->command("member rival asks Night Shift"), std::invalid_argument);
}

TEST_F(ClansTest, whoeverLeadsNextAnswersThoseWhoHaveAsked) {
    setChance([] { return 0.0; }); // made-up players accept, and come in
    const uint32_t waitingID = std::ranges::find_if(madeUpPlayers(), [&](const WorldPlayer& player) { return !clans().of(player.id); })->id;
    clans().found(account("ranger"), "Ash and Oak");
    clans().ask(rivalID, rangers().id);
    clans().accept(rangerID, rivalID);
    clans().ask(waitingID, rangers().id);
    heard(rival);
    // The lead passes to rival, who has never heard of the waiting request, so it is announced to
    // him again.
    clans().leave(rangerID);
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_UPDATE", "KRV_CLAN_WAR_UPDATE", "KRV_CLAN_PLAYER_REQUESTS_TO_JOIN"));

    clans().accept(rivalID, waitingID);
    clans().ask(rangerID, clans().idOf(rivalID));
    // Now only the made-up player is left. He takes over the lead together with ranger's open
    // request, and the fixed chance makes him accept.
    clans().leave(rivalID);
    heard(ranger, 10);
    EXPECT_TRUE(clans().of(rangerID)) << "by the one who is left";
}

TEST_F(ClansTest, whoeverWaitsIsInWhenTheClanOpens) {
    clans().found(account("ranger"), "Ash and Oak");
    clans().ask(rivalID, rangers().id);
    // Empties the link, so that the next reading shows what opening the clan causes and nothing
    // else.
    heard(rival);
    EXPECT_EQ(clans().set(rangerID, OPEN), "");
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_UPDATE"));
    EXPECT_EQ(rangers().members.size(), 2u);
    EXPECT_THAT(rangers().requests, IsEmpty());
}

TEST_F(ClansTest, damagedRecordsCostNoOtherClan) {
    ranger.ask("KRV_CLAN_CREATE", Value::object({{"name", "Ash and Oak"}}));
    rival.ask("KRV_CLAN_CREATE", Value::object({{"name", "Night Shift"}}));
    const uint32_t own = clans().idOf(rangerID), others = clans().idOf(rivalID), first = firstClans().front().id;
    const size_t count = clans().all().size();
    const auto begin = [&](std::initializer_list<std::string> lost) {
        // The list of clans is replaced by nothing at all, the record of a single clan by an empty
        // object, so both kinds of damage are tried.
        for (const std::string& record : lost) server->records().set(record, record == "clans" ? Value() : Value::object());
        server->keep();
        server = nullptr;
        server = make<LocalServer>(folder / "server");
    };
    begin({"clans"});
    EXPECT_EQ(clans().all().size(), count) << "each clan says itself that it is there";
    EXPECT_EQ(clans().idOf(rangerID), own);

    begin({"clan" + std::to_string(others), "clan" + std::to_string(first)});
    EXPECT_FALSE(clans().of(rivalID));
    EXPECT_EQ(clans().idOf(rangerID), own);
    EXPECT_EQ(clans().find(first)->members.size(), firstClans().front().members.size()) << "made-up players found theirs anew";
    server->act("found", [&] { EXPECT_EQ(clans().found(account("rival"), "Early Birds"), ""); });
    // A number may still be remembered elsewhere, so the next clan gets a higher one even though
    // the record of the lost clan is useless.
    EXPECT_GT(clans().idOf(rivalID), others) << "nobody gets the number of a lost clan";
}

TEST_F(ClansTest, whatARequestDidThatFailedIsTakenBack) {
    // Adds a request that changes two clans, a new one and one of the first, and then throws. Both
    // changes have to be undone, not just the last. Being static, it lasts until the process ends.
    static const RequestArea failing({{"FAIL_IN_CLAN", [](ClientLink& client, const Value&) {
                                           Clans& clans = client.server.area<Clans>();
                                           clans.found(*client.account, "Ash and Oak");
                                           clans.leave(madeUpPlayers().front().id);
                                           throw std::runtime_error("in the middle");
                                       }}});
    // Takes the expected exception while the request runs. It is emptied right afterwards, so that
    // it doesn't swallow the errors of other tests.
    setErrorHook([](std::exception_ptr) {});
    ranger.ask("FAIL_IN_CLAN");
    setErrorHook({});
    EXPECT_FALSE(clans().of(rangerID));
    EXPECT_TRUE(clans().of(novaID));
}
