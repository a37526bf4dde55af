/*
 * Lets three signed-in players talk through a server and checks who hears what, who is listed as
 * present, and who is kept from talking. The fixture brings ranger, rival and scout into the chat
 * and throws away what that caused. hear() then gives the lines of real accounts, while other
 * tests read the raw messages, because made-up players speak there too. Both ways use up what a
 * link has received, so a test has to look in the order in which things happen. Time passes
 * through loop.advance().
 */
#include "localserver/chat/ChatRoom.h"
#include "localserver/chat/SmallTalk.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/Rankings.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct ChatTest : ServerTest {
    ChatTest() {
        for (const auto& [link, name] : {std::pair(&ranger, "ranger"), std::pair(&rival, "rival"), std::pair(&scout, "scout")}) {
            enter(*link, name);
            link->ask("KRV_CHAT_ENTER");
        }
        hear();
    }
    uint32_t idOf(std::string_view name) { return server->accounts().named(name)->id; }
    void say(Link& link, uint32_t channel, std::string_view text) {
        link.send(Value::object({{"cmd", "KRV_CHAT_TO_ALL"}, {"toPlayerID", channel}, {"text", text}}));
    }
    /// Who has heard which line of another, since the last time. Made-up players talk, too.
    std::vector<std::string> hear() {
        std::vector<std::string> lines;
        // The lines come link by link, ranger first, not in the order of time. Made-up players
        // have no account, so withID() finds nothing for them and their lines drop out.
        for (const auto& [link, name] : {std::pair(&ranger, "ranger"), std::pair(&rival, "rival"), std::pair(&scout, "scout")})
            for (const Value& message : link->received())
                if (message["cmd"] == "KRV_LOBBY_CHAT" && server->accounts().withID(message["fromPlayerID"].toUint()))
                    lines.push_back(name + (" " + message["text"].toText()));
        return lines;
    }
    Link ranger{loop, server->gamePort()}, rival{loop, server->gamePort()}, scout{loop, server->gamePort()};
};
}

TEST_F(ChatTest, everyChannelHasItsListeners) {
    // Angle brackets and the line break are taken out; the rest of the markup stays as plain text.
    say(ranger, 3, "<b>Hello</b>\n there");
    EXPECT_THAT(hear(), ElementsAre("ranger bHello/b there", "rival bHello/b there", "scout bHello/b there"));
    say(ranger, idOf("rival"), "in private");
    EXPECT_THAT(hear(), ElementsAre("ranger in private", "rival in private"));
    rival.ask("KRV_CHAT_EXIT");
    hear();
    EXPECT_THAT(ranger.ask("KRV_CHAT_TO_ALL", Value::object({{"toPlayerID", idOf("rival")}, {"text", "still there?"}})),
                ElementsAre("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_NOT_IN_CHAT"));
    EXPECT_THAT(hear(), IsEmpty());
}

TEST_F(ChatTest, whoeverLeavesIsListedNoMore) {
    const auto listed = [this] {
        std::vector<std::string> names;
        // Ranger asks for nothing here: the new list is sent to whoever stays when somebody goes.
        // heard() must come first, since it fills the answers read below.
        EXPECT_THAT(heard(ranger), ElementsAre("KRV_CHAT_ENTER"));
        for (const Value& player : ranger.answers.at(0)["playersInChannel"].items())
            if (const Ref<Account> account = server->accounts().withID(player["playerID"].toUint())) names.push_back(account->userName);
        return names;
    };
    rival.ask("KRV_CHAT_EXIT");
    EXPECT_THAT(listed(), ElementsAre("ranger", "scout"));
    // A closed connection has to count as leaving, even without a KRV_CHAT_EXIT.
    scout.socket->close();
    EXPECT_THAT(listed(), ElementsAre("ranger"));
}

/// Made-up players come and go by the hour.
TEST_F(ChatTest, whoStaysInTheRoomSeesWhoIsThere) {
    const auto isThere = [this](uint32_t id) { return isOnline(*findPlayer(*server, id), *server); };
    server->command("until Friday 01:00");
    loop.advance(60'000);
    const std::vector<Value> messages = ranger.received();
    // Searched from the back, because several lists may have come in and only the last one has to
    // agree with who is online now.
    const auto last =
        std::ranges::find(messages.rbegin(), messages.rend(), "KRV_CHAT_ENTER", [](const Value& each) { return each["cmd"].text(); });
    ASSERT_NE(last, messages.rend());
    for (const Value& player : (*last)["playersInChannel"].items()) EXPECT_TRUE(isThere(player["playerID"].toUint()));
}

TEST_F(ChatTest, whoeverSpeaksOrInvitesIsThere) {
    account("ranger").isInArena = true;
    loop.advance(1'200'000);
    std::map<std::string, int> heard;
    for (const Value& message : ranger.received()) {
        const std::string name = message["cmd"].toText();
        // A chat line names its speaker in fromPlayerID, an invitation in playerID; 0 is skipped,
        // as there is no player to look up.
        const uint32_t id = message[name == "KRV_LOBBY_CHAT" ? "fromPlayerID" : "playerID"].toUint();
        if ((name != "KRV_LOBBY_CHAT" && name != "KRV_LOBBY_BATTLE_INVITATION_RECEIVED") || id == 0) continue;
        ++heard[name];
        EXPECT_TRUE(isOnline(*findPlayer(*server, id), *server)) << name;
    }
    EXPECT_EQ(heard.size(), 2u);
}

TEST_F(ChatTest, everybodyHearsAtOnceWhatSomebodyIsCalledNow) {
    rival.ask("KRV_LOBBY_BUY_CHANGE_NAME", Value::object({{"newName", "Rowan"}}));
    EXPECT_THAT(heard(ranger), ElementsAre("KRV_CHAT_ENTER"));
    const auto isRenamed = [this](const Value& player) { return player["playerID"] == idOf("rival") && player["playerName"] == "Rowan"; };
    EXPECT_TRUE(std::ranges::any_of(ranger.answers.at(0)["playersInChannel"].items(), isRenamed));
}

TEST_F(ChatTest, aClanRemembersItsLastLines) {
    EXPECT_THAT(ranger.ask("KRV_CHAT_TO_ALL", Value::object({{"toPlayerID", 10}, {"text", "anybody?"}})),
                ElementsAre("KRV_CLAN_NOT_IN_CLAN"));
    Clans& clans = server->area<Clans>();
    clans.found(*server->accounts().named("ranger"), "Ash and Oak");
    clans.invite(idOf("ranger"), idOf("rival"));
    clans.acceptInvitation(idOf("rival"), clans.idOf(idOf("ranger")));
    // The pauses keep ranger below the limit on talking too much; 40 lines at once would not all
    // be heard. Ranger and rival hear 40 each, which makes 80, and scout none.
    for (int line = 1; line <= 40; ++line) {
        say(ranger, ChatRoom::CLAN, std::to_string(line));
        loop.advance(1500);
    }
    EXPECT_EQ(hear().size(), 80u) << "of two";
    ranger.ask("KRV_LOBBY_CHANGE_NAME", Value::object({{"name", "Ada"}}));
    rival.ask("KRV_CHAT_ENTER");
    const Value& lines = rival.answers.at(0)["recentClanMessages"];
    // Of the 40 lines the last 30 are kept, 11 to 40, oldest first, so index 29 is the newest.
    EXPECT_EQ(lines.size(), 30u);
    EXPECT_EQ(lines[29]["text"], "40");
    EXPECT_EQ(lines[29]["fromPlayerName"], "Ada") << "as she is called today";
    clans.leave(idOf("rival"));
    rival.ask("KRV_CHAT_ENTER");
    EXPECT_TRUE(rival.answers.at(0)["recentClanMessages"].isAbsent());
}

TEST_F(ChatTest, whoTalksTooMuchIsNotHeard) {
    for (int line = 0; line < 50; ++line) say(ranger, 0, std::string(5000, 'a'));
    const auto heard = hear();
    // Of 50 lines sent at once, 8 reach each of the three listeners, cut from 5000 characters to
    // fewer than 300, name included.
    EXPECT_EQ(heard.size(), 3u * 8);
    EXPECT_LT(heard.at(0).size(), 300u);
}

TEST_F(ChatTest, madeUpPlayersAnswerWhoeverSpeaksToThem) {
    const WorldPlayer& mate = *std::ranges::find_if(madeUpPlayers(), [this](const auto& player) { return isOnline(player, *server); });
    // Lets ten seconds pass, then counts what mate has said to ranger, or to others if isAnswer is
    // false. Each call uses up the link's messages, so the next one counts only newer lines.
    const auto linesOfMate = [&](Link& link, bool isAnswer) { // he may also talk to everybody, of his own accord
        loop.advance(10'000);
        return std::ranges::count_if(link.received(), [&](const Value& message) {
            return message["fromPlayerID"] == mate.id && (message["toPlayerID"] == idOf("ranger")) == isAnswer;
        });
    };
    say(ranger, mate.id, "are you there?");
    EXPECT_EQ(linesOfMate(ranger, true), 1);
    EXPECT_EQ(linesOfMate(rival, true), 0);
    server->command("player " + mate.name + " says hello");
    EXPECT_GE(linesOfMate(rival, false), 1);
}

TEST_F(ChatTest, newcomersOfAClanAreGreetedByWhoeverIsThere) {
    Clans& clans = server->area<Clans>();
    const auto isThere = [&](uint32_t id) { return isOnline(*findPlayer(*server, id), *server); };
    // Looks for a clan whose leader is away while another member is online, so that the greeting
    // can't simply come from the leader in whose name the invitation is sent.
    const auto found = std::ranges::find_if(clans.all(), [&](const auto& each) {
        const Clan& clan = each.second;
        return !isThere(clan.leader().playerID) &&
               std::ranges::any_of(clan.members, [&](const Clan::Member& member) { return isThere(member.playerID); });
    });
    ASSERT_NE(found, clans.all().end());
    std::vector<uint32_t> there;
    for (const Clan::Member& member : found->second.members)
        if (isThere(member.playerID)) there.push_back(member.playerID);
    clans.invite(found->second.leader().playerID, idOf("ranger"));
    clans.acceptInvitation(idOf("ranger"), found->first);
    loop.advance(10'000);
    std::vector<uint32_t> speakers;
    for (const Value& message : ranger.received())
        if (message["cmd"] == "KRV_LOBBY_CHAT" && message["toPlayerID"] == ChatRoom::CLAN)
            speakers.push_back(message["fromPlayerID"].toUint());
    ASSERT_EQ(speakers.size(), 1u);
    EXPECT_THAT(there, testing::Contains(speakers[0]));
}

TEST_F(ChatTest, madeUpPlayersDontRepeatEachOther) {
    SmallTalk& talk = server->area<SmallTalk>();
    constexpr int FIGHTS = 200;
    for (int fight = 0; fight < FIGHTS; ++fight) {
        const auto& winner = madeUpPlayers().at(size_t(fight) % 20);
        // Twenty speakers take turns with the same occasion, and the name "Somebody" marks their
        // lines among the other talk.
        talk.say(winner, 0, "lost", "Somebody");
    }
    loop.advance(10'000);
    std::vector<std::string> lines;
    for (const Value& message : ranger.received())
        if (message["text"].text().find("Somebody") != std::string_view::npos) lines.push_back(message["text"].toText());
    EXPECT_GT(lines.size(), 2u);
    // Equal lines lie side by side once sorted, so adjacent_find catches a repetition however far
    // apart the two were said.
    std::ranges::sort(lines);
    EXPECT_EQ(std::ranges::adjacent_find(lines), lines.end());
}

TEST_F(ChatTest, whoIsReportedByManyIsSilentForADay) {
    const auto report = [this](Link& link) { link.send(Value::object({{"cmd", "KRV_CHAT_BLOCK_PLAYER"}, {"playerID", idOf("ranger")}})); };
    // Four reports, but one is a repetition and one is ranger's own, which leaves two other
    // players, too few to silence anybody.
    for (Link* link : {&rival, &rival, &scout, &ranger}) report(*link);
    say(ranger, 0, "one");
    EXPECT_THAT(hear(), ElementsAre("ranger one", "rival one", "scout one"));
    Link fourth{loop, server->gamePort()};
    enter(fourth, "warden");
    account("warden").state.at("statistics").set("ladderWins", 0);
    fourth.send(Value::object({{"cmd", "KRV_LOBBY_SET_TUTORIAL_LEVEL"}, {"tutorialLevel", TUTORIAL_COMPLETED}})); // as any client may say
    report(fourth);
    ranger.received();
    EXPECT_THAT(ranger.ask("KRV_CHAT_TO_ALL", Value::object({{"toPlayerID", 0}, {"text", "more"}})), ElementsAre("KRV_LOBBY_CHAT"))
        << "new accounts cost nothing, and don't count";
    // The win on the server's record makes the report count, unlike the tutorial level claimed
    // above. That the first report was ignored doesn't stop the same player from reporting again.
    account("warden").state.at("statistics").set("ladderWins", 1);
    report(fourth);
    hear();
    EXPECT_THAT(ranger.ask("KRV_CHAT_TO_ALL", Value::object({{"toPlayerID", 0}, {"text", "two"}})),
                ElementsAre("KRV_CHAT_YOU_ARE_BLOCKED"));
    // The block on channel 0 leaves private lines alone: ranger and rival both get this one.
    say(ranger, idOf("rival"), "three");
    EXPECT_EQ(hear().size(), 2u) << "in private";
}
