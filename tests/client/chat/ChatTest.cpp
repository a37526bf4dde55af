/*
 * Runs the chat against a server played by the test: messages go to the client through tell or
 * say, the loop settles, and the test looks at the stored logs, at the lines and counters of the
 * open room, or at the requests sent back. Screens and tests share one chat data object, so a test
 * can set a channel or a cooldown directly. Reading the requests also empties them, which is why
 * some tests first discard the earlier ones. The last test needs no client and checks the order of
 * the player list.
 */
#include "client/account/LoginData.h"
#include "client/chat/KrChatData.h"
#include "client/chat/KrChatInterface.h"
#include "client/chat/KrMiniChat.h"
#include "client/chat/OnlinePlayersList.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrBaseScreen.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "tests/client/LinkedClient.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
constexpr uint32_t OWN = 1001, MARLA = 500003, BRAKK = 500004, CLAN = KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;

// The members are initialised after the LinkedClient base and before the constructor's body, which
// can therefore use data and chat although they are declared below it.
struct Chat : LinkedClient, testing::Test {
    Chat() {
        data.loginData->userID = OWN;
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Ann", 30);
        data.setGameTypeAndPlayersToDefault();
        data.myProfile()->ladderProgress = 50;
        chat.initialize();
    }
    // Lets the loop settle after sending, so the client has handled the message when this returns
    // and tests can check at once.
    void tell(std::string_view name, Value fields) {
        fields.set("cmd", name);
        server->send(Value::object({{"data", fields}}));
        client.loop.settle();
    }
    // The receiver decides where a line lands: 0 and 1 are public channels, CLAN is the clan's,
    // and OWN makes it private, filed under the sender's ID.
    void say(uint32_t fromID, uint32_t toID, std::string_view text) {
        tell("KRV_LOBBY_CHAT", Value::object({{"status", true},
                                              {"fromID", fromID},
                                              {"from", fromID == MARLA ? "Marla <3" : "Brakk"},
                                              {"toPlayerID", toID},
                                              {"text", text}}));
    }
    void openRoom(uint32_t channelID = 0) {
        chat.differentUserConnected = false;
        chat.lastChatChannel = channelID;
        client.open(SCR_MULTIPLAYER_CHAT);
        client.tick(2);
    }
    template<class T = TextField> T& part(std::string_view name) { return *client.screen(SCR_MULTIPLAYER_CHAT).find<T>(name); }
    KrChatInterface& view() { return part<KrChatInterface>("chatInterface"); }
    /// The lines that can be seen.
    std::string history() {
        // Each line gets one line break, so tests can count the breaks to count the lines.
        std::string lines;
        for (const auto& child : view().find<Container>("mcChatLines")->children()) lines += dynamic_cast<TextField&>(*child).text() + "\n";
        return lines;
    }
    /// What is waiting in a channel, as its row in the list shows it.
    std::string pending(std::string_view channel) {
        // Three answers are told apart: there is no such row, the row's counter is hidden (an
        // empty string), or the counter shows a number.
        std::string count = "no such row";
        // It has to be a std::function because it calls itself. The search goes on after a match,
        // so the last row of that name wins.
        const std::function<void(Container&)> look = [&](Container& container) {
            for (const auto& child : container.children()) {
                auto* inner = dynamic_cast<Container*>(child.get());
                if (!inner) continue;
                const auto* name = inner->find<TextField>("txtName");
                Clip* counter = inner->find<Clip>("mcCounter");
                if (name && counter && name->text() == channel)
                    count = counter->isVisible() ? counter->find<TextField>("txtMessages")->text() : "";
                look(*inner);
            }
        };
        look(part<Container>("channelsList"));
        return count;
    }

    KrDataManager& data = *KrDataManager::gi();
    KrChatData& chat = *data.chatData;
};
}

TEST_F(Chat, aChannelKeepsItsLastLines) {
    // Of 100 lines the last 30 stay, so the oldest is 100 - 30 + 1 = 71. Slots must be numbered
    // anew when lines drop out, to equal the index again.
    for (int line = 1; line <= 100; ++line) say(BRAKK, 0, std::to_string(line));
    const auto& log = chat.log(0);
    ASSERT_EQ(log.size(), 30u);
    EXPECT_EQ(log.front()->message, "71");
    for (uint32_t slot = 0; slot < log.size(); ++slot) EXPECT_EQ(log[slot]->slot, slot);
}

TEST_F(Chat, whatOthersWriteIsNoMarkupAndBreaksNothing) {
    openRoom();
    for (const char* text :
         {"<Announce gotItem,999999999>", "<Announce gotItem>", "<Announce clearedChapter,1>", "<Announce ", "<Announce >"})
        say(BRAKK, 0, text);
    say(MARLA, 0, "<FONT COLOR='#FF0000'>&lt;b</FONT>");
    EXPECT_THAT(history(), AllOf(HasSubstr("Brakk"), HasSubstr("Marla <3 : <FONT COLOR='#FF0000'>&lt;b</FONT>")));
}

TEST_F(Chat, anArabicSentenceStaysInOrderBehindALatinName) {
    openRoom();
    say(BRAKK, 0, "هل Ann هنا؟");
    const auto& line = dynamic_cast<TextField&>(*view().find<Container>("mcChatLines")->childAt(0));
    // One more character follows the sentence, so its question mark is at length() - 2. The
    // sentence has 11 characters: ten back is the first Arabic letter, and begin + 3 is the A of
    // Ann. Where text runs from right to left, x falls.
    const int end = line.length() - 2, begin = end - 10;
    EXPECT_GT(line.characterBounds(begin).x, line.characterBounds(begin + 3).x) << "Ann comes behind the first word, to the left of it";
    EXPECT_GT(line.characterBounds(begin + 3).x, line.characterBounds(end).x) << "the question mark is the last";
    EXPECT_LT(line.characterBounds(0).x, line.characterBounds(end).x) << "lines begin with who speaks";

    say(BRAKK, 0, "Ann هنا الآن!");
    const auto& next = dynamic_cast<TextField&>(*view().find<Container>("mcChatLines")->childAt(1));
    const int mark = next.length() - 2;
    EXPECT_GT(next.characterBounds(mark - 12).x, next.characterBounds(mark).x) << "also when the sentence begins with a name";

    say(BRAKK, 0, "привет, علي!");
    const auto& greeting = dynamic_cast<TextField&>(*view().find<Container>("mcChatLines")->childAt(2));
    // The sentence has twelve characters, so eleven back is its first Cyrillic letter, and here x
    // must rise.
    const int last = greeting.length() - 2;
    EXPECT_LT(greeting.characterBounds(last - 11).x, greeting.characterBounds(last).x) << "an Arabic name doesn't turn others' sentences";

    // The player is made known first, so that the chat can tell her name from speech: its three
    // Latin words outnumber the one Arabic word that has to set the direction.
    chat.addPlayerToChatPlayersData(MARLA, "Warden of Oz", 30, 0);
    say(BRAKK, 0, "أهلًا Warden of Oz!");
    const auto& welcome = dynamic_cast<TextField&>(*view().find<Container>("mcChatLines")->childAt(3));
    const int exclamation = welcome.length() - 2;
    EXPECT_GT(welcome.characterBounds(exclamation - 14).x, welcome.characterBounds(exclamation).x) << "a long name is no Latin sentence";
}

TEST_F(Chat, theSmallOneHasRoomForItsLargestLetters) {
    data.languageID = KrLanguageManager::LANGUAGE_SPANISH;
    say(BRAKK, 0, "gg");
    const auto clip = makeClip("KrMiniChat");
    dynamic_cast<KrMiniChat&>(*clip).addGlobalChatMessage(0, 0);
    client.tick(40); // until it has grown
    const auto& line = *clip->find<TextField>("txtMessage");
    EXPECT_THAT(line.text(), HasSubstr("gg"));
    EXPECT_GE(line.height(), line.textHeight() + 4);
}

TEST_F(Chat, linesElsewhereAreCountedAndTold) {
    openRoom();
    say(BRAKK, 1, "Hallo");
    EXPECT_EQ(pending("German"), "1");
    EXPECT_THAT(history(), IsEmpty());
    say(MARLA, OWN, "psst");
    EXPECT_EQ(pending("Marla <3"), "1");
    EXPECT_THAT(history(), HasSubstr("New private message from Marla <3"));
    EXPECT_EQ(chat.log(MARLA).at(0)->message, "psst");
    chat.blockPlayer(MARLA, true);
    EXPECT_THAT(history(), IsEmpty()) << "the notice was about her";
    // While she is blocked her log doesn't grow, but the older line stays in it, so the notice can
    // return when she is unblocked.
    say(MARLA, OWN, "hey!");
    EXPECT_EQ(chat.log(MARLA).size(), 1u);
    chat.unBlockPlayer(MARLA, true);
    EXPECT_THAT(history(), HasSubstr("Marla"));
}

/// What is typed next must not be read by everybody.
TEST_F(Chat, afterALostLinkTheConversationGoesOn) {
    chat.addPlayerToChatPlayersData(MARLA, "Marla", 30, 0);
    chat.addChannel(MARLA, "Marla");
    openRoom(MARLA);
    tell("KRV_CHAT_ENTER", Value::object());
    chat.isInChatChannel = false; // as the login finds it
    // Discards what was received so far. After it there must be one new entry to the chat, then
    // one line still addressed to MARLA and not to channel 0.
    server->received();
    TextField& input = *view().find<TextField>("txtChatInput");
    input.type("secret");
    client.screen(SCR_MULTIPLAYER_CHAT).newPlayerData();
    EXPECT_THAT(requests(), ElementsAre("KRV_CHAT_ENTER"));
    view().sendToCurrentChannel(input.text());
    client.loop.settle();
    const auto sent = server->received();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0]["toPlayerID"], MARLA);
}

/// The link may have been dead for a while.
TEST_F(Chat, aLineThatNobodyHasHeardIsThereToBeSentAgain) {
    openRoom();
    TextField& input = *view().find<TextField>("txtChatInput");
    view().sendToCurrentChannel("heard");
    // The echo, a line from the player's own ID, marks the text as heard. Text without an echo
    // goes back into the input when newPlayerData runs.
    say(OWN, 0, "heard");
    chat.newPlayerData();
    EXPECT_EQ(input.text(), "");
    chat.sendMessageCooldown = 0;
    view().sendToCurrentChannel("unheard");
    EXPECT_EQ(input.text(), "");
    chat.newPlayerData();
    input.type("!");
    EXPECT_EQ(input.text(), "unheard!");

    chat.sendMessageCooldown = 0;
    // Text for the clan is dropped, not put back, because the player may be in a public channel
    // when he returns.
    chat.currentChannelPlayerID = CLAN;
    view().sendToCurrentChannel("secret");
    chat.newPlayerData(); // thrown out meanwhile
    EXPECT_EQ(input.text(), "") << "everybody would read it";
}

TEST_F(Chat, aBanMayHaveEndedWhenThePlayerIsBack) {
    openRoom();
    tell("KRV_CHAT_YOU_ARE_BLOCKED", Value::object());
    EXPECT_TRUE(chat.amIBannedFromChat);
    chat.newPlayerData();
    EXPECT_FALSE(chat.amIBannedFromChat) << "or the server says so again";
}

TEST_F(Chat, aBanReplacesNoQuestion) {
    client.screens().removeScreen(SCR_WELCOME_BACKGROUND); // as for whoever has logged in
    KrScreenConfirmation& box = *client.screens().screenConfirmation();
    box.displayQuestionOrNotification("tryToLeaveClan");
    // The notice has to wait while a question stands, and comes up some ticks after the box was
    // closed.
    tell("KRV_CHAT_YOU_ARE_BLOCKED", Value::object());
    client.tick(50);
    EXPECT_TRUE(box.isShowing("tryToLeaveClan"));
    client.screens().removeScreen(SCR_CONFIRMATION);
    client.tick(50);
    EXPECT_TRUE(box.isShowing("youWereChatBlocked"));
}

TEST_F(Chat, linesAreSentOneAfterTheOther) {
    openRoom();
    client.waitForBlackScreen();
    requests();
    TextField& input = *view().find<TextField>("txtChatInput");
    // Letters go in one by one because several at once count as pasted, which the public channel
    // refuses.
    for (const char letter : std::string_view("hi!")) input.type(std::string(1, letter));
    client.stage->keyDown(Key::ENTER, 13);
    EXPECT_THAT(requests(), ElementsAre("KRV_CHAT_TO_ALL"));
    EXPECT_EQ(input.text(), "");
    client.tick(2);
    client.stage->typed("a");
    client.stage->keyDown(Key::ENTER, 13);
    EXPECT_THAT(requests(), IsEmpty()) << "too early";
    EXPECT_EQ(input.text(), "a") << "but not lost";
    client.tick(KrChatInterface::SEND_MESSAGE_COOLDOWN_FRAMES);
    EXPECT_EQ(client.stage->focus(), &input);
    input.setText("");
    input.type("pasted");
    EXPECT_EQ(input.text(), "") << "in front of everybody";
    for (const char letter : std::string_view("hi there")) input.type(std::string(1, letter));
    // Takes out the six characters from 2 to 8 in one step. Only text that grows by several
    // characters may be refused.
    input.select(2, 8);
    client.stage->keyDown(Key::BACKSPACE, 8);
    EXPECT_EQ(input.text(), "hi") << "what is deleted at once isn't pasted";
    // Puts the clan's channel, where pasting is allowed, in place of the public one and keeps the
    // latter, to be restored before the next letter.
    const uint32_t channel = std::exchange(chat.currentChannelPlayerID, KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID);
    input.type(" pasted");
    chat.currentChannelPlayerID = channel;
    input.type("!");
    EXPECT_EQ(input.text(), "hi pasted!") << "the player has changed the channel before he ended his line";
    input.setText("");
    view().sendToCurrentChannel("   ");
    EXPECT_THAT(requests(), IsEmpty());
}

TEST_F(Chat, aTapOnALineFindsWhoWroteIt) {
    openRoom();
    say(BRAKK, 0, std::string("a long story ") + std::string(90, 'x') + " " + std::string(60, 'y')); // takes three rows
    say(MARLA, 0, "short");
    const auto playerAt = [this](double row) {
        const Clip& area = *view().find<Clip>("mcChatMouseHitArea");
        client.stage->pointerMove(area.toGlobal({50, (row + 0.5) * KrChatInterface::ROW_HEIGHT}));
        view().chatHistoryMouseOverHandler();
        return view().getRollOverPlayerID();
    };
    // The count is read from the log, as it depends on where the text wraps. BRAKK's line takes
    // rows 0 to rows - 1, MARLA's the one after.
    const auto rows = chat.log(0).at(0)->rowsInLog[KrChatInterface::CHAT_TYPE_MULTIPLAYER_LOBBY];
    ASSERT_GT(rows, 1u);
    EXPECT_EQ(playerAt(0), BRAKK);
    EXPECT_EQ(playerAt(rows - 1), BRAKK);
    EXPECT_EQ(playerAt(rows), MARLA);
    EXPECT_EQ(playerAt(rows + 1), 0u);
    chat.blockPlayer(BRAKK, true);
    EXPECT_EQ(playerAt(0), MARLA);

    constexpr int ROWS = 15;
    for (int line = 1; line <= 50; ++line) say(MARLA, 0, "line " + std::to_string(line));
    chat.unBlockPlayer(BRAKK, true);
    say(BRAKK, 0, "last");
    EXPECT_EQ(playerAt(ROWS - 1), BRAKK);
    EXPECT_EQ(playerAt(ROWS - 2), MARLA);
    EXPECT_EQ(std::ranges::count(history(), '\n'), ROWS) << "others can't be seen";
}

TEST_F(Chat, longLinesInHigherLettersAreWhole) {
    openRoom();
    std::string arabic;
    for (int i = 0; i < 40; ++i) arabic += "\u0645\u0631\u062D\u0628\u0627 ";
    say(MARLA, 0, arabic);
    const auto& line = dynamic_cast<TextField&>(*view().find<Container>("mcChatLines")->children()[0]);
    // Several rows are required first, or the check would prove little: the lower edge of the last
    // one must still lie inside the field.
    ASSERT_GT(line.rowCount(), 2);
    const Rect last = line.characterBounds(line.length() - 2);
    EXPECT_LE(last.y + last.height, line.height());
}

TEST_F(Chat, fewPlayersAreReportedAndEachOnce) {
    chat.useChatBlocks = true;
    // Eight calls name seven players, 1 being named twice. Six requests go out, so the repeat is
    // dropped and the seventh player is beyond the limit.
    for (const uint32_t player : {1, 1, 2, 3, 4, 5, 6, 7}) chat.reportPlayer(500000 + player);
    EXPECT_EQ(requests().size(), 6u);
}

TEST_F(Chat, theClansLastLinesComeWithEveryEntry) {
    const Value line =
        Value::object({{"fromPlayerID", BRAKK}, {"fromPlayerName", "Brakk"}, {"toPlayerID", CLAN}, {"text", "war at eight"}});
    // The list replaces the clan's log: two entries with two lines each leave 2, not 4. Equal
    // lines are both kept, and an entry without a list changes nothing.
    for (int entry = 0; entry < 2; ++entry) tell("KRV_CHAT_ENTER", Value::object({{"recentClanMessages", Value::list({line, line})}}));
    EXPECT_EQ(chat.log(CLAN).size(), 2u);
    tell("KRV_CHAT_ENTER", Value::object());
    EXPECT_EQ(chat.log(CLAN).size(), 2u);
}

TEST_F(Chat, theRoomTellsWhoHasWrittenMeanwhile) {
    data.myProfile()->clan->clanID = 5;
    chat.currentChannelPlayerID = CLAN;
    client.screens().addScreen(SCR_CLAN_CHAT); // which shows nothing else
    say(MARLA, OWN, "hello");
    client.screens().removeScreen(SCR_CLAN_CHAT);
    say(BRAKK, CLAN, "war at eight");
    say(MARLA, OWN, "are you there?");
    EXPECT_EQ(chat.takeMissedAlerts().size(), 3u); // the lobby has shown that there is something, and its bubbles weren't tapped
    for (int visit = 0; visit < 2; ++visit) {
        openRoom();
        EXPECT_THAT(history(), AllOf(HasSubstr("New clan message from Brakk\n"), HasSubstr("New private message from Marla <3\n")));
        EXPECT_EQ(std::ranges::count(history(), '\n'), 2) << "each once";
        // The counter shows 2 at the first visit and is hidden at the second, while the notices
        // remain, one per sender and not one per line.
        EXPECT_EQ(pending("Marla <3"), visit == 0 ? "2" : "");
        client.screens().removeScreen(SCR_MULTIPLAYER_CHAT);
    }
    say(MARLA, OWN, "hey!");
    chat.blockPlayer(MARLA, false);
    openRoom();
    EXPECT_EQ(pending("Marla <3"), "") << "nobody could read it";
}

TEST_F(Chat, whatHasBeenReadIsNoNewsInTheLobby) {
    data.myProfile()->clan->clanID = 5;
    say(BRAKK, CLAN, "war at eight");
    say(MARLA, OWN, "hello");
    // Opening the room in the clan's channel counts as reading its line, so just MARLA's alert is
    // left. Taking it empties the list for the check below.
    openRoom(CLAN);
    client.screens().removeScreen(SCR_MULTIPLAYER_CHAT);
    const auto missed = chat.takeMissedAlerts();
    ASSERT_EQ(missed.size(), 1u);
    EXPECT_EQ(missed[0].playerID, MARLA);
    say(BRAKK, CLAN, "war at nine");
    tell("KRV_CLAN_YOU_WERE_KICKED", Value::object());
    EXPECT_TRUE(chat.takeMissedAlerts().empty());
}

TEST_F(Chat, aNewSeasonsRankAsksWhoIsNearIt) {
    tell("KRV_CHAT_ENTER", Value::object());
    requests();
    // Progress goes from 50 to 8, so the list of players fetched for the old rank no longer fits
    // and the chat enters again.
    tell("KRV_ENTER_MULTIPLAYER_LOBBY", Value::object({{"seasonResult", Value::object({{"newLadderProgress", 8}})}}));
    EXPECT_THAT(requests(), ElementsAre("KRV_CHAT_ENTER"));
}

TEST_F(Chat, whoLeavesTheClanLeavesItsChannel) {
    data.myProfile()->clan->clanID = 5;
    openRoom(CLAN);
    tell("KRV_CLAN_YOU_WERE_KICKED", Value::object());
    EXPECT_EQ(chat.currentChannelPlayerID, 0u);
    EXPECT_EQ(part("txtCurrentChannel").text(), "Channel: English");
    EXPECT_EQ(pending("Clan"), "no such row");
}

/// As for everybody whose room doesn't open with the English channel.
TEST_F(Chat, invitationsThatWaitAreReadInTheChannelThatOpens) {
    constexpr uint32_t GERMAN = 1, IRON_WOLVES = 3;
    chat.battleInvitation_add(MARLA, "Marla", 30, 0, 2);
    chat.battleInvitation_add(BRAKK, "Brakk", 30, 0, 1);
    chat.battleInvitation_remove(BRAKK);
    chat.clan_addInvitation(IRON_WOLVES, "Iron Wolves", BRAKK, "Brakk");
    // Lines of waiting invitations move to the channel in which the room opens, here 1. BRAKK's
    // was taken back before, so it isn't carried along and is the one line left in log 0.
    openRoom(GERMAN);
    EXPECT_THAT(history(), AllOf(HasSubstr("Marla invites you to a 2V2 battle!"), HasSubstr("join the clan Iron Wolves!")));
    EXPECT_EQ(std::ranges::count(history(), '\n'), 2);
    EXPECT_EQ(chat.log(0).size(), 1u) << "what has been answered";

    chat.addChannel(MARLA, "Marla");
    openRoom(MARLA);
    EXPECT_THAT(history(), HasSubstr("Marla invites you to a 2V2 battle!")) << "after a look at what she has written";

    chat.battleInvitation_remove(MARLA);
    chat.battleInvitation_add(MARLA, "Marla", 30, 0, 1);
    openRoom(GERMAN);
    EXPECT_THAT(history(), AllOf(HasSubstr("Marla invites you to a 1V1 battle!"), Not(HasSubstr("2V2")))) << "only the last one waits";
}

TEST_F(Chat, theSmallOneIsMutedForOnePlayer) {
    chat.setCampaignChatBlocked(true);
    chat.forgetPlayer();
    EXPECT_FALSE(chat.campaignChatBlocked());
}

TEST_F(Chat, whoHasLeftIsNotListed) {
    const auto player = [](uint32_t id, uint32_t progress) {
        return Value::object({{"playerID", id}, {"playerName", "P"}, {"ladderProgress", progress}});
    };
    Value all = Value::list();
    for (uint32_t i = 0; i < 30; ++i) all.add(player(600000 + i, 55));
    all.add(player(700000, 61));
    tell("KRV_CHAT_ENTER", Value::object({{"playersInChannel", all}}));
    EXPECT_EQ(chat.totalPlayersInLobby, 31u);
    EXPECT_EQ(chat.playersData.size(), 14u);
    tell("KRV_CHAT_ENTER", Value::object({{"playersInChannel", Value::list({player(600001, 55)})}}));
    // Whoever is missing from the newer list stays in the map, marked as removed. Counting the
    // entries whose mark is false therefore finds 600001 alone.
    EXPECT_EQ(std::ranges::count(chat.playersData, false, [](const auto& entry) { return entry.second.removed; }), 1);
}

TEST_F(Chat, whoHasInvitedThePlayerFirstIsListedWithHisFlagAndDevice) {
    chat.addPlayerToChatPlayersData(MARLA, "Marla", 30, 0);
    // The entry exists already, without flag or device, and the second call has to fill them in
    // although the ID is known.
    chat.addPlayerToChatPlayersData(MARLA, "Marla", 30, 0, 55, "ES", "1");
    EXPECT_EQ(chat.playersData.at(MARLA).geo + chat.playersData.at(MARLA).lastDevice, "ES1");
}

TEST_F(Chat, whoHasTakenAnotherNameIsKnownByIt) {
    const auto enterAs = [this](std::string_view name) {
        tell("KRV_CHAT_ENTER",
             Value::object({{"playersInChannel",
                             Value::list({Value::object({{"playerID", MARLA}, {"playerName", name}, {"ladderProgress", 50}})})}}));
    };
    enterAs("Marla");
    openRoom();
    say(MARLA, OWN, "soon I'm somebody else");
    enterAs("Wolf");
    chat.currentChannelPlayerID = MARLA;
    EXPECT_EQ(chat.playersData.at(MARLA).playerName, "Wolf");
    EXPECT_THAT(chat.getCurrentChannelText(), HasSubstr("Wolf"));
}

TEST(OnlinePlayers, areListedAroundTheOwnPlace) {
    using Kind = OnlinePlayer::Kind;
    // An entry is an ID and a place, equal here so that results read as places. The admin comes
    // first, then those from the own place 100 upwards, highest first, then clan mates, then
    // whoever is below.
    const std::vector<OnlinePlayer> players{
        {97, 97}, {100, 100}, {105, 105}, {111, 111}, {20, 20, Kind::ClanMate}, {300, 300, Kind::ClanMate}, {104, 104, Kind::Admin}};
    EXPECT_THAT(orderOnlinePlayers(players, 100, false), ElementsAre(104, 111, 105, 100, 300, 20, 97));
    EXPECT_THAT(orderOnlinePlayers(players, 100, true), ElementsAre(300, 20));
    std::vector<OnlinePlayer> crowd;
    // IDs 1 to 5 have the places 91 to 95, the others 106 to 140. Of 30 seats the lower five take
    // theirs, and 25 are left for the nearest above, IDs 6 to 30.
    for (uint32_t i = 1; i <= 40; ++i) crowd.push_back({i, i <= 5 ? 90 + i : 100 + i});
    const auto listed = orderOnlinePlayers(crowd, 100, false);
    EXPECT_EQ(listed.size(), 30u);
    EXPECT_EQ(listed.front(), 30u) << "the nearest above";
    EXPECT_EQ(listed.back(), 1u);
}
