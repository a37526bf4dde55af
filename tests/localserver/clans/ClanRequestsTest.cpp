/*
 * Lets two players, ranger and rival, meet in clans over links of their own and checks which
 * messages reach each side. One link asks, and heard() then tells what the other has been sent and
 * leaves the messages in its answers for a closer look. Many expectations name the exact list, so
 * whatever came earlier has to be heard before. Where a message isn't the point, tests change the
 * clan directly, and made-up players act by themselves when time passes.
 */
#include "localserver/ClientLink.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/LadderBattle.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"
#include "tests/localserver/ServerTest.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {
struct ClanRequestsTest : ServerTest {
    // Both are in the chat before a test begins, and what ranger has received by then is taken
    // away, so it can't mix with the messages a test waits for.
    ClanRequestsTest() {
        enter(ranger, "ranger");
        enter(rival, "rival");
        for (Link* link : {&ranger, &rival}) link->ask("KRV_CHAT_ENTER");
        heard(ranger);
    }
    ~ClanRequestsTest() override { setChance({}); }

    Clans& clans() { return server->area<Clans>(); }
    static Value player(const Account& account) { return Value::object({{"playerID", account.id}}); }
    // Makes ranger the leader of a new clan and gives its ID. It replaces ranger's last answers,
    // so read those first.
    uint32_t found() {
        ranger.ask("KRV_CLAN_CREATE", Value::object({{"name", "Ash and Oak"}}));
        return ranger.answers[0]["clanData"]["clanID"].toUint();
    }

    Link ranger{loop, server->gamePort()}, rival{loop, server->gamePort()};
};
}

TEST_F(ClanRequestsTest, twoPeopleMeetInAClan) {
    const Value clan = Value::object({{"clanID", found()}});
    EXPECT_THAT(ranger.ask("KRV_CLAN_UPDATE_FLAG", Value::object({{"flag", "3_1_5_2_7"}, {"minRank", 25}, {"joiningStatus", 0}})),
                ElementsAre("KRV_CLAN_UPDATE"));
    EXPECT_EQ(ranger.answers[0]["clanData"]["flag"], "3_1_5_2_7");
    // A part of the name is enough, and capitals don't matter: "oak" finds "Ash and Oak".
    rival.ask("KRV_CLAN_SEARCH_CLAN", Value::object({{"searchString", "oak"}}));
    EXPECT_EQ(rival.answers[0]["clansData"][0]["clanID"], clan["clanID"]);

    EXPECT_THAT(rival.ask("KRV_CLAN_REQUEST_TO_JOIN", clan), ElementsAre("KRV_CLAN_REQUEST_TO_JOIN"));
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_PLAYER_REQUESTS_TO_JOIN"));
    EXPECT_THAT(ranger.ask("KRV_CLAN_DECLINE_REQUEST", player(account("rival"))), ElementsAre("KRV_CLAN_DECLINE_REQUEST"));
    // Declining reaches him twice, as an event now and as a notification.
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_REQUEST_TO_JOIN_DECLINED", "KRV_LOBBY_NEW_NOTIFICATION"));

    EXPECT_THAT(ranger.ask("KRV_CLAN_SEND_INVITATION", player(account("rival"))), ElementsAre("KRV_CLAN_SEND_INVITATION"));
    EXPECT_THAT(heard(rival), ElementsAre("KRV_CLAN_GOT_INVITATION"));
    EXPECT_THAT(rival.ask("KRV_CLAN_ACCEPT_INVITATION", clan), Contains("KRV_CLAN_UPDATE"));
    // The exact order counts: first who has accepted, then the changed clan, then its war.
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CLAN_INVITATION_ACCEPTED", "KRV_CLAN_UPDATE", "KRV_CLAN_WAR_UPDATE"));
    ranger.ask("KRV_LOBBY_BUY_CHANGE_NAME", Value::object({{"newName", "Rowan"}}));
    EXPECT_THAT(heard(rival), Contains("KRV_CLAN_UPDATE"));
    // Ranger founded the clan and is first in its list. The new name has to come with the update,
    // without rival asking for it.
    EXPECT_EQ(rival.answers[0]["clanData"]["membersList"][0]["name"], "Rowan");
    // Settles a won ladder battle without playing it. The clan's list must then show the same
    // progress as the profile.
    settle(*server, account("ranger"), {.isWon = true});
    EXPECT_THAT(heard(rival), Contains("KRV_CLAN_UPDATE"));
    EXPECT_EQ(rival.answers[0]["clanData"]["membersList"][0]["ladderProgress"], account("ranger").profile()["ladderProgress"]);
    EXPECT_THAT(rival.ask("KRV_CLAN_KICK", player(account("ranger"))), ElementsAre("KRV_CLAN_NOT_LEADER"));
    EXPECT_THAT(rival.ask("KRV_CLAN_LEAVE"), ElementsAre("KRV_CLAN_LEAVE"));
    // The second time there is no clan to leave, which has an answer of its own.
    EXPECT_THAT(rival.ask("KRV_CLAN_LEAVE"), ElementsAre("KRV_CLAN_NOT_IN_CLAN"));
}

TEST_F(ClanRequestsTest, isFoundWithoutItsAccents) {
    ranger.ask("KRV_CLAN_CREATE", Value::object({{"name", "Żółte Øre"}}));
    // Name and search are compared without case and accents, and "ø" counts as "o". So "ZOLTE" and
    // "ore" both find "Żółte Øre".
    for (const char* typed : {"żółte", "ZOLTE", "ore", "øre"}) {
        rival.ask("KRV_CLAN_SEARCH_CLAN", Value::object({{"searchString", typed}}));
        EXPECT_EQ(rival.answers[0]["clansData"][0]["name"], "Żółte Øre") << typed;
    }
    // The same comparison guards new names: other capitals alone don't make another name.
    EXPECT_THAT(rival.ask("KRV_CLAN_CREATE", Value::object({{"name", "żółte øre"}})), ElementsAre("KRV_CLAN_NAME_UNAVAILABLE"));
}

TEST_F(ClanRequestsTest, whatTheClanWinsEverybodyGets) {
    // An open clan takes rival in as soon as he asks, so nobody has to accept him.
    clans().change(found()).settings.joining = Clan::Joining::Open;
    clans().ask(account("rival").id, clans().idOf(account("ranger").id));
    heard(rival);
    server->act("battles", [&] {
        for (int win = 0; win < 20; ++win) clans().foughtBattle(account("ranger").id, true);
    });
    server->keep();
    heard(rival);
    std::vector<std::string> rewards;
    // Collects the rewards in the order of their arrival, as type and value in one text, and
    // passes over all other messages.
    for (const Value& message : rival.answers)
        if (message["cmd"] == "KRV_CLAN_WIN_REWARD") rewards.push_back(message["rewardType"].toText() + message["rewardValue"].toText());
    EXPECT_THAT(rewards, ElementsAre("boost800", "gold1000")) << "for 10 victories, and for 20";
    // The boost won by ranger's victories is rival's own to open.
    rival.ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 800}}));
    EXPECT_EQ(rival.answers[0]["reward"]["items"].size(), 2u);
}

TEST_F(ClanRequestsTest, whatItsBoxesHoldIsGivenToWhoHasLeft) {
    Account& left = account("rival");
    left.state.at("playerInventorySizeState").set("maxSize", 0);
    // Three of these are opened below; 5 has to stay through the whole test.
    left.state.set("freeBoosts", "800,5,801,806");
    const int32_t gold = left.profile()["gold"].toInt();
    const size_t items = left.state["inventory"].size();
    const auto comeBack = [&] { // what he is told, once
        // Emptied first, so only this return is seen. The question is asked twice, and one text in
        // the result shows that nothing is given or told again.
        left.state.set("notificationsData", Value::list());
        for (int time = 0; time < 2; ++time) rival.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        std::vector<std::string> texts;
        for (const Value& notice : left.state["notificationsData"].items()) texts.push_back(notice["text"].toText());
        return texts;
    };
    const uint32_t clanID = found();
    // Put in directly, without a request or invitation.
    clans().change(clanID).members.push_back({left.id});
    EXPECT_THAT(comeBack(), IsEmpty()) << "its chat opens them";
    clans().leave(left.id);
    EXPECT_THAT(comeBack(), ElementsAre("In the boxes of your last clan:<BR>Gold: 17,000"));
    EXPECT_EQ(left.profile()["gold"], gold + 17'000);
    // 801 and 806 are gone and have brought the gold. 800 is kept because its items don't fit, and
    // now stands behind the 5.
    EXPECT_EQ(left.state["freeBoosts"], "5,800") << "there is no room for its items";
    left.state.at("playerInventorySizeState").set("maxSize", 1000);
    // With room for them the items follow at the next return, and the notice names only what is
    // new.
    EXPECT_THAT(comeBack(), ElementsAre("In the boxes of your last clan:<BR>Items: 2"));
    EXPECT_EQ(left.state["inventory"].size(), items + 2);
    EXPECT_EQ(left.state["freeBoosts"], "5");
}

TEST_F(ClanRequestsTest, whoWasAwayReadsWhatItHasWon) {
    clans().change(found()).members.push_back({account("rival").id});
    rival.socket->close();
    // The server has to know that he is gone before the victories come, or he would be sent them
    // like anybody present.
    loop.settle();
    const int32_t gold = account("rival").profile()["gold"].toInt();
    for (int win = 0; win < 40; ++win) clans().foughtBattle(account("ranger").id, true);
    Link back{loop, server->gamePort()};
    enter(back, "rival");
    for (int time = 0; time < 2; ++time) back.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    // The 40 victories are summed up in one notice, and the second question adds neither gold nor
    // text.
    EXPECT_EQ(account("rival").profile()["gold"], gold + 2000);
    const Value& notices = account("rival").state["notificationsData"];
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0]["text"], "Your clan won while you were away!<BR>Gold: 2,000");
    EXPECT_EQ(account("ranger").state["notificationsData"].size(), 0u) << "who was there has seen it";
}

TEST_F(ClanRequestsTest, madeUpPlayersSeekCompany) {
    seedChance(1);
    rival.ask("KRV_CHAT_EXIT"); // or it might be his turn
    // Needed for the battle invitations that are expected further down.
    account("ranger").isInArena = true;
    EXPECT_THAT(heard(ranger, 401), Contains("KRV_CLAN_GOT_INVITATION"));
    const auto invitesHim = [&](const auto& clan) { return clan.second.invitation(account("ranger").id) != nullptr; };
    // The clan isn't named in the test, so it is found by the invitation it holds for ranger. The
    // expectation above has to hold, as the result is used without checking for the end.
    const uint32_t clanID = std::ranges::find_if(clans().all(), invitesHim)->first;
    EXPECT_THAT(heard(ranger, 4000), AllOf(Not(Contains("KRV_CLAN_GOT_INVITATION")), Contains("KRV_LOBBY_BATTLE_INVITATION_RECEIVED")));
    // Battle invitations are told from other messages by their mechsPerPlayer.
    const auto isBattleOfClan = [&](const Value& message) { return message.has("mechsPerPlayer") && message["clanID"] == clanID; };
    EXPECT_FALSE(std::ranges::any_of(ranger.answers, isBattleOfClan)) << "a player's menu has room for one invitation";
    found();
    EXPECT_THAT(heard(ranger, 400), Contains("KRV_CLAN_PLAYER_REQUESTS_TO_JOIN"));
    const Value asking = Value::object({{"playerID", clans().of(account("ranger").id)->requests.front()}});
    // Set before the new member is accepted, since his thanks are written in the language of those
    // who read them.
    account("ranger").state.set("language", "ru");
    EXPECT_THAT(ranger.ask("KRV_CLAN_ACCEPT_NEW_MEMBER", asking), Contains("KRV_CLAN_UPDATE"));
    EXPECT_THAT(heard(ranger, 10), Contains("KRV_LOBBY_CHAT")) << "thanks";
    // Russian capitals begin with the byte D0 in UTF-8, so the first byte is enough to tell the
    // language.
    const auto isRussian = [](const Value& message) { return message["text"].text().starts_with("\xD0"); };
    EXPECT_TRUE(std::ranges::any_of(ranger.answers, isRussian)) << "as the clan's only reader is";
}

TEST_F(ClanRequestsTest, madeUpPlayersTakeNoForAnAnswer) {
    rival.ask("KRV_CHAT_EXIT");
    ASSERT_THAT(heard(ranger, 401), Contains("KRV_CLAN_GOT_INVITATION"));
    const auto isInvitation = [](const Value& message) { return message["cmd"] == "KRV_CLAN_GOT_INVITATION"; };
    const Value invitation = *std::ranges::find_if(ranger.answers, isInvitation);
    ranger.ask("KRV_CLAN_DECLINE_INVITATION", Value::object({{"clanID", invitation["clanID"]}}));
    // Twice the time that brought the first invitation now brings none. After the jump to Friday
    // they may ask again.
    EXPECT_THAT(heard(ranger, 801), Not(Contains("KRV_CLAN_GOT_INVITATION")));
    server->command("until Friday");
    EXPECT_THAT(heard(ranger, 401), Contains("KRV_CLAN_GOT_INVITATION"));

    found();
    std::set<uint32_t> refused;
    for (int wish = 0; wish < 4; ++wish) {
        heard(ranger, 400);
        // Walks through a copy, because each refusal changes the clan's list of requests.
        for (const uint32_t playerID : std::vector(clans().of(account("ranger").id)->requests)) {
            // Fails if somebody who was refused in an earlier round asks again.
            EXPECT_TRUE(refused.insert(playerID).second);
            ranger.ask("KRV_CLAN_DECLINE_REQUEST", Value::object({{"playerID", playerID}}));
        }
    }
    // Without this the test would also pass if nobody had asked at all.
    EXPECT_GT(refused.size(), 1u);
}
