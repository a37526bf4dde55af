/*
 * Follows invitations to battles and clans from the server's message to the chat data, the logs,
 * the confirmation box and the inspection screen. Each test sends messages through tell, or calls
 * the chat data directly for clans, and checks what is stored and which buttons are visible. A
 * lost link is imitated by newPlayerData, after which the server may repeat an invitation that
 * must not be told twice. Some tests let ticks pass, because boxes queue up and new buttons ignore
 * touches at first.
 */
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "tests/client/LinkedClient.h"

namespace {
// Brings the client past the login: the welcome background is removed and the login flow ended
// before a test begins.
struct Invitations : LinkedClient, testing::Test {
    Invitations() {
        data.loginData->userID = 1001;
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Ann", 30);
        data.setGameTypeAndPlayersToDefault();
        client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
        KrLoginManager::gi()->endLoginFlow();
    }
    // Sends one of the battle invitation messages, of which name is the ending. isRepeated tells
    // an invitation sent again after a lost link from a new one.
    void tell(std::string_view name, uint32_t playerID, bool isRepeated = false) {
        const Value message = Value::object({{"cmd", "KRV_LOBBY_BATTLE_INVITATION_" + std::string(name)},
                                             {"status", true},
                                             {"playerID", playerID},
                                             {"playerName", "Marla"},
                                             {"level", 30},
                                             {"isRepeated", isRepeated}});
        server->send(Value::object({{"data", message}}));
        client.loop.settle();
    }
    bool isWaiting() { return client.screens().isScreenOpened(SCR_CONFIRMATION); }

    KrDataManager& data = *KrDataManager::gi();
    KrChatData& chat = *data.chatData;
};
}

TEST_F(Invitations, othersComeAndGoWhileOneIsWaitedFor) {
    constexpr uint32_t INVITED = 7, OTHER = 8;
    // Makes 7 the player who was invited and whose answer is awaited. What 8 does must leave the
    // box and the flag alone.
    data.inspectionNotes->onlinePlayersInspect_playerID = INVITED;
    chat.acceptingBattleInvitation = true;
    tell("CREATE", 0);
    tell("RECEIVED", OTHER);
    // The message has no number of mechs, so one per player is assumed.
    EXPECT_EQ(chat.battleInvitations.at(OTHER).mechsPerPlayer, 1u);
    EXPECT_EQ(chat.playersData.at(OTHER).playerName, "Marla");
    tell("CANCELED", OTHER);
    EXPECT_FALSE(chat.battleInvitations.contains(OTHER));
    tell("RECEIVED", INVITED);
    // He had also sent an invitation himself, and this takes back that one. The player's own
    // invitation to him stands, so the box must stay open.
    tell("CANCELED", INVITED);
    EXPECT_FALSE(chat.battleInvitations.contains(INVITED)) << "which was one of his own";
    tell("DECLINED", 1001);
    EXPECT_TRUE(chat.acceptingBattleInvitation) << "the player's own answer to somebody";
    EXPECT_TRUE(isWaiting());
    client.screens().screenConfirmation()->displayUrgentMessage("playerHasBeenKicked");
    client.tick(50);
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "battleInvitationSent");

    client.screens().screenConfirmation()->cancelClicked();
    // With no invitation of his left to take back, the same message now ends the waiting. The
    // urgent message, held back until then, gets the box next.
    tell("CANCELED", INVITED);
    EXPECT_FALSE(isWaiting());
    EXPECT_FALSE(chat.acceptingBattleInvitation);
    client.tick(50);
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "playerHasBeenKicked");
}

TEST_F(Invitations, whoeverIsLookedAtCanBeAnsweredAtOnce) {
    constexpr uint32_t PLAYER = 7;
    chat.addPlayerToChatPlayersData(PLAYER, "Marla", 30, 0);
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER);
    const auto canAccept = [&] {
        return client.screens().getScreen(SCR_MENU_MULTIPLAYER_INSPECT)->getMember("btnAcceptBattleInvitation")->isVisible();
    };
    EXPECT_FALSE(canAccept());
    tell("RECEIVED", PLAYER);
    EXPECT_TRUE(canAccept());
    tell("CANCELED", PLAYER);
    EXPECT_FALSE(canAccept());
}

TEST_F(Invitations, oneThatComesUnderTheFingerIsntAnsweredByIt) {
    constexpr uint32_t PLAYER = 7;
    chat.addPlayerToChatPlayersData(PLAYER, "Marla", 30, 0);
    client.screens().addScreen(SCR_MULTIPLAYER_CHAT);
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER);
    // Lets the pause pass in which a freshly opened menu ignores touches, so that the first touch
    // below can be refused only because of the new button.
    client.tick(20);
    tell("RECEIVED", PLAYER);
    const Rect decline = client.screen(SCR_MENU_MULTIPLAYER_INSPECT).getMember("btnDeclineBattleInvitation")->bounds(nullptr);
    const auto declines = [&] {
        client.touch({decline.x + decline.width / 2, decline.y + decline.height / 2});
        return !chat.battleInvitations.contains(PLAYER);
    };
    EXPECT_FALSE(declines()) << "the button to invite stood there";
    client.tick(20);
    EXPECT_TRUE(declines());
}

TEST_F(Invitations, whoTapsOnAsTheMenuOpensBlocksNobody) {
    constexpr uint32_t PLAYER = 7;
    chat.addPlayerToChatPlayersData(PLAYER, "Marla", 30, 0);
    client.screens().addScreen(SCR_MULTIPLAYER_CHAT);
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER);
    // The place is measured once and touched twice. No ticks pass before the first touch, which
    // must do nothing, while the second comes after the pause.
    const Rect block = client.screen(SCR_MENU_MULTIPLAYER_INSPECT).getMember("btnBlock")->bounds(nullptr);
    const auto blocks = [&] {
        client.touch({block.x + block.width / 2, block.y + block.height / 2});
        return chat.isPlayerBlocked(PLAYER);
    };
    EXPECT_FALSE(blocks()) << "the finger was on its way to what lies beneath";
    client.tick(20);
    EXPECT_TRUE(blocks());
}

TEST_F(Invitations, theClansAnswerLeavesTheBattlesToBeGiven) {
    constexpr uint32_t PLAYER = 7, CLAN = 5;
    tell("RECEIVED", PLAYER);
    // One player has now sent both kinds. The answer to either must bring up the buttons of the
    // other, in whichever order they are settled.
    chat.clan_addInvitation(CLAN, "Iron Wolves", PLAYER, "Marla");
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER, false, true);
    const auto canAccept = [&](const char* what) {
        return client.screens().getScreen(SCR_MENU_MULTIPLAYER_INSPECT)->getMember("btnAccept" + std::string(what))->isVisible();
    };
    EXPECT_TRUE(canAccept("ClanInvitation"));
    client.screens().tell(SCR_MENU_MULTIPLAYER_INSPECT, "declineClanInvitationClicked");
    EXPECT_TRUE(canAccept("BattleInvitation"));
    chat.clan_addInvitation(CLAN, "Iron Wolves", PLAYER, "Marla");
    tell("CANCELED", PLAYER);
    EXPECT_TRUE(canAccept("ClanInvitation"));
}

TEST_F(Invitations, oneToABattleIsReadInTheClansChatAndAnsweredFromTheLobby) {
    constexpr uint32_t PLAYER = 7;
    client.screens().addScreen(SCR_CLAN_CHAT);
    tell("RECEIVED", PLAYER);
    // With the clan's chat open, the line is written to its log and not to channel 0, where the
    // player wouldn't see it.
    EXPECT_EQ(chat.log(KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID).size(), 1u);
    EXPECT_EQ(chat.log(0).size(), 0u);
    chat.newPlayerData(); // the way there leads over another server, which repeats it
    tell("RECEIVED", PLAYER, true);
    // Unlike alerts for messages, which are gone once taken, that of a battle invitation comes
    // back until the invitation is answered or withdrawn.
    EXPECT_EQ(chat.takeMissedAlerts().size(), 1u);
    EXPECT_EQ(chat.takeMissedAlerts().size(), 1u) << "after a look at the mechs";
    tell("CANCELED", PLAYER);
    EXPECT_TRUE(chat.takeMissedAlerts().empty());
}

TEST_F(Invitations, onesAreReadOnTheCampaignsMapByWhoComesFromHisClansChat) {
    data.generalSettings.set("useCampaignChat", 1);
    client.screens().addScreen(SCR_MISSION_WORLD_MAP);
    chat.currentChannelPlayerID = KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;
    tell("RECEIVED", 7);
    EXPECT_THAT(client.screen(SCR_MISSION_WORLD_MAP).find<Clip>("miniChat")->find<TextField>("txtMessage")->text(),
                testing::HasSubstr("Marla"));
}

TEST_F(Invitations, oneToABattleIsWrittenOnceThoughTheLinkWasLost) {
    tell("RECEIVED", 7);
    chat.newPlayerData();
    // The repeated one restores the invitation without a second line in the log. Without the mark
    // it counts as new and is written again.
    tell("RECEIVED", 7, true);
    EXPECT_EQ(chat.log(0).size(), 1u);
    EXPECT_TRUE(chat.battleInvitations.contains(7));
    tell("RECEIVED", 7);
    EXPECT_EQ(chat.log(0).size(), 2u) << "another one";
}

TEST_F(Invitations, whoIsBlockedHearsThatTheyWereDeclined) {
    constexpr uint32_t BLOCKED = 7;
    chat.addPlayerToChatPlayersData(BLOCKED, "Marla", 30, 0);
    tell("RECEIVED", BLOCKED);
    requests();
    // Two refusals go out: one for the invitation that was waiting when the player was blocked,
    // one for that which comes afterwards.
    chat.blockPlayer(BLOCKED, true);
    tell("RECEIVED", BLOCKED);
    const std::string DECLINED = "KRV_LOBBY_BATTLE_INVITATION_DECLINED";
    EXPECT_THAT(requests(), testing::ElementsAre(DECLINED, DECLINED));
    EXPECT_TRUE(chat.battleInvitations.empty());
}

TEST_F(Invitations, aClansIsToldOnce) {
    constexpr uint32_t CLAN = 5, LEADER = 7;
    const auto invite = [&] { chat.clan_addInvitation(CLAN, "Iron Wolves", LEADER, "Marla"); };
    const auto logInAgain = [&] { // before the server repeats it
        chat.clanInvitations.at(CLAN).isOfLastLink = true;
        chat.newPlayerData();
    };
    invite();
    logInAgain();
    // The invitation is known from the last link, so the repeat adds no line: the log stays at
    // one.
    invite();
    EXPECT_EQ(chat.log(0).size(), 1u);
    const auto missed = chat.takeMissedAlerts();
    ASSERT_EQ(missed.size(), 1u) << "for the lobby, where he comes next";
    EXPECT_EQ(missed[0].playerID, LEADER);
    EXPECT_TRUE(chat.takeMissedAlerts().empty());
    logInAgain();
    // No repeat comes within these five seconds, so the invitation is dropped. The next one then
    // counts as new and brings the second line.
    client.loop.advance(5000);
    EXPECT_TRUE(chat.clanInvitations.empty()) << "it was withdrawn meanwhile";
    invite();
    EXPECT_EQ(chat.log(0).size(), 2u);
}

TEST_F(Invitations, aNameIsShownAsWritten) {
    constexpr uint32_t PLAYER = 9;
    const std::string name = "<B>&amp;</B>";
    chat.addPlayerToChatPlayersData(PLAYER, name, 30, 0);
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER);
    EXPECT_EQ(client.screens().getScreen(SCR_MENU_MULTIPLAYER_INSPECT)->find<TextField>("txtName")->text(), name);
}

TEST_F(Invitations, theLongestNameIsShownWhole) {
    constexpr uint32_t PLAYER = 9;
    const std::string name = "The greatest mech warrior ever";
    chat.addPlayerToChatPlayersData(PLAYER, name, 30, 0);
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER);
    client.screens().openRefreshed(SCR_INSPECT_PLAYER, PLAYER, true, name, 30, 1, 0);
    // The name has 30 characters. Both screens must fit it into their own field, so the text is
    // measured against each field's width.
    for (const std::string_view screen : {SCR_MENU_MULTIPLAYER_INSPECT, SCR_INSPECT_PLAYER}) {
        const TextField& shown = *client.screens().getScreen(screen)->find<TextField>("txtName");
        EXPECT_LE(shown.textWidth(), shown.width()) << screen;
    }
}
