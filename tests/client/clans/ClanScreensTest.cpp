/*
 * Runs the clan screens in a linked client against a test server and checks what they show and
 * which requests they send. A test usually puts a clan into the user's profile, opens a screen,
 * pushes messages with tell or touches a row, and then reads texts, buttons, the open question or
 * the last request. The data manager is a singleton that the fixture prepares and the tests change
 * directly, so settings have to be in place before the screen or message that reads them. Touches
 * and delayed notices need ticks of the client in between.
 */
#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/clans/ClanListRow.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/KrClanRewardData.h"
#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/QuestionContent.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/kit/lists/KrTileList.h"
#include "client/kit/widgets/KrBar.h"
#include "client/link/OpenRequests.h"
#include "client/quests/KrQuestsManager.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Json.h"
#include "tests/client/LinkedClient.h"

#include <gmock/gmock.h>

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct ClanScreens : LinkedClient, testing::Test {
    static constexpr uint32_t USER = 1001;
    ClanScreens() {
        data.loginData->userID = USER;
        // The player ID is set first because the next line uses it as the key under which the
        // fresh profile is stored.
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
        data.myProfile()->playerID = KrDataManager::ONLINE_PLAYER_ID;
        data.clanSettings->clanMaxMembers = 6;
    }

    // Wraps the message as the server sends it, with the command inside "data", and settles the
    // loop, so that callers can check the effect right after the call.
    void tell(std::string_view name, Value message = Value::object()) {
        message.set("cmd", name);
        server->send(Value::object({{"data", message}}));
        client.loop.settle();
    }
    static Value player(uint32_t id, uint32_t ladderProgress = 1, std::string_view lastLogin = "") {
        return Value::object(
            {{"playerID", id}, {"name", "P" + std::to_string(id)}, {"ladderProgress", ladderProgress}, {"lastLogin", lastLogin}});
    }
    // The user leads this clan, whoever is on the member list. The result is the whole message
    // body; updateClanData takes only its "clanData" part.
    static Value clan(const std::vector<Value>& members, std::string_view flag = "1_1_1_1_1") {
        return Value::object({{"clanData", Value::object({{"clanID", 4},
                                                          {"name", "Iron"},
                                                          {"leaderID", USER},
                                                          {"flag", flag},
                                                          {"membersList", Value::list({members.begin(), members.end()})}})}});
    }
    // The profile gets its clan before the menu opens, and the same members then arrive once more
    // as the server's answer, when the members tab is already selected.
    void openMembers(const std::vector<Value>& members) {
        clanOf().updateClanData(clan(members)["clanData"]);
        client.open(SCR_CLAN_MENU);
        client.screens().tell(SCR_CLAN_MENU, "selectMembersTab");
        tell("KRV_CLAN_GET_CLAN_DATA", clan(members));
    }

    PlayerClan& clanOf() { return *data.myProfile()->clan; }
    KrTileList& list(std::string_view screen, const char* holder) {
        // Takes the first tile list among the holder's children and throws when there is none, so
        // a screen built differently fails the test at once.
        for (const auto& child : client.screen(screen).find<Container>(holder)->children())
            if (auto* tiles = dynamic_cast<KrTileList*>(child.get())) return *tiles;
        throw std::logic_error("no list");
    }
    std::string text(KrTileList& rows, uint32_t id, const char* field) {
        return TextRow::of(*rows.findTileListItemByTileListItemID(id)).child(field).operator TextField&().text();
    }
    /// As a tap on its row does.
    void choose(uint32_t playerID) {
        KrTileList& rows = list(SCR_CLAN_MEMBERS, "mcButtonsHolder");
        // The ticks before the touch let the list settle, since the touch goes to the place where
        // the row is at that moment; those after it let the tap take effect.
        client.tick(20);
        const Rect row = rows.findTileListItemByTileListItemID(playerID)->bounds(nullptr);
        client.touch({row.x + 200, row.y + row.height / 2});
        client.tick(3);
    }
    bool shows(std::string_view button) { return client.screen(SCR_CLAN_MEMBERS).getMember(button)->isVisible(); }
    // An empty string means that no confirmation is open, so comparing with "" checks that nothing
    // is being asked.
    std::string question() {
        return client.screens().isScreenOpened(SCR_CONFIRMATION) ? client.screens().screenConfirmation()->getQuestionOrNotificationType()
                                                                 : "";
    }
    // Keeps the last match among the requests received. Without a match the default Value comes
    // back, whose fields read as empty text.
    Value lastRequest(std::string_view name) {
        client.loop.settle();
        Value last;
        for (const Value& request : server->received())
            if (request["cmd"] == name) last = request;
        return last;
    }

    KrDataManager& data = *KrDataManager::gi();
};
}

TEST_F(ClanScreens, whatOthersDoForTheClanIsSeenAtOnce) {
    Value now = clan({player(USER), player(7)});
    clanOf().updateClanData(now["clanData"]);
    client.open(SCR_CLAN_MENU);
    tell("KRV_CLAN_GET_CLAN_DATA", now);
    // Only ladderWins differs from the first message and the screen isn't opened again, so the 3
    // can come only from the update.
    now.at("clanData").set("ladderWins", 3);
    tell("KRV_CLAN_UPDATE", now);
    EXPECT_THAT(client.screen(SCR_CLAN_CHAT).child("txtWinsValue").operator TextField&().text(), HasSubstr("3"));
}

TEST_F(ClanScreens, anotherPlayersClanThatArrivesLateIsNotTheUsersOwn) {
    openMembers({player(USER)});
    Value other = clan({player(7)});
    // The user is in clan 4. An answer about clan 5 comes under the same command, so the ID is
    // what tells the two apart.
    other.at("clanData").set("clanID", 5);
    tell("KRV_CLAN_GET_CLAN_DATA", other);
    EXPECT_EQ(clanOf().clanID, 4u);
}

TEST_F(ClanScreens, theOpenTabIsLitAlsoWhenALoginHasBroughtWars) {
    openMembers({player(USER)});
    const Clip& tabs = client.screen(SCR_CLAN_MENU).child("mcTabs");
    ASSERT_TRUE(tabs.isVisible());
    // The war settings change while the menu is already open, and the marks of the tabs must still
    // follow each selection, with one lit and the other dark.
    data.generalSettings.set("clanWarsEnabled", 1);
    data.generalSettings.set("clanWarsData", R"({"daysToPhases": [0, 0, 0, 0, 1, 1, 2, 2]})");
    for (const bool isChat : {true, false}) {
        client.screens().tell(SCR_CLAN_MENU, "selectTab", isChat ? KrScreenClanMenu::TAB_CHAT : KrScreenClanMenu::TAB_MEMBERS);
        EXPECT_EQ(tabs.find("mcTab1Selected")->isVisible(), isChat);
        EXPECT_EQ(tabs.find("mcTab2Selected")->isVisible(), !isChat);
    }
}

TEST_F(ClanScreens, membersAreSaidToHaveBeenThereAMomentOrDaysAgo) {
    const double now = Loop::current().date() / 1000;
    const struct {
        int age;
        const char* text;
    } cases[] = {{-5, "1 minute ago"},  {0, "1 minute ago"},     {3599, "59 minutes ago"}, {3600, "1 hour ago"},
                 {7200, "2 hours ago"}, {86399, "23 hours ago"}, {86400, "1 day ago"},     {3 * 86400, "3 days ago"}};
    std::vector<Value> members{player(USER, 1, "2026-01-01 00:00:00")};
    data.clanSettings->clanMaxMembers = 20;
    constexpr double LOGIN = 1'767'225'600; // 2026-01-01 00:00:00
    for (const auto& [age, text] : cases) {
        // Shifts the server's clock so that it stands exactly age seconds after the login:
        // subtracting the difference from now leaves LOGIN + age. At 3599 that is 59 full minutes,
        // and at 3600 it turns into an hour. A login that seems to lie 5 seconds ahead still reads
        // as one minute.
        data.serverTimeDifferece = now - LOGIN - age;
        openMembers({player(USER), player(7, 1, "2026-01-01 00:00:00")});
        // The method needs this-> because the text of the case hides it here.
        EXPECT_EQ(this->text(list(SCR_CLAN_MEMBERS, "mcButtonsHolder"), 7, "txtLastOnline"), text) << age;
        // Closes the menu, so that the next pass builds the rows anew with its own clock.
        client.screens().tell(SCR_CLAN_MENU, "removeMe");
    }
}

TEST_F(ClanScreens, aChoiceStaysWithItsPlayer) {
    openMembers({player(USER, 90), player(7, 50), player(8, 40)});
    for (const uint32_t id : {21, 22, 23}) tell("KRV_CLAN_PLAYER_REQUESTS_TO_JOIN", Value::object({{"playerData", player(id)}}));
    // 22 stands between two other requests, so when 21 goes its row moves. The choice has to be
    // kept by player ID, not by position, or the buttons would then act on somebody else.
    choose(22);
    EXPECT_TRUE(shows("btnAcceptRequest") && shows("btnInspect") && !shows("btnKickMember"));
    tell("KRV_CLAN_PLAYER_CANCELLED_REQUEST_TO_JOIN", Value::object({{"playerID", 21}}));
    EXPECT_TRUE(shows("btnAcceptRequest")) << "another one has gone";
    tell("KRV_CLAN_PLAYER_CANCELLED_REQUEST_TO_JOIN", Value::object({{"playerID", 22}}));
    EXPECT_FALSE(shows("btnAcceptRequest")) << "nobody is let in who wasn't chosen";

    choose(8);
    // Player 8 rises from 40 to 80 and passes player 7 with 50, so the two rows change places
    // between the choice and the kick. The request must still name 8.
    tell("KRV_CLAN_UPDATE", clan({player(USER, 90), player(7, 50), player(8, 80)})); // who leads 7 now
    client.screens().tell(SCR_CLAN_MEMBERS, "kickMemberClicked");
    client.screens().screenConfirmation()->confirmClicked();
    EXPECT_EQ(lastRequest("KRV_CLAN_KICK")["playerID"], 8);

    tell("KRV_CLAN_UPDATE", clan({player(USER, 90), player(7, 50)}));
    // A confirmation left open would get in the way of choose, which works by a touch on the list.
    client.screens().removeScreen(SCR_CONFIRMATION);
    choose(23);
    client.screens().tell(SCR_CLAN_MEMBERS, "acceptRequestClicked");
    EXPECT_EQ(lastRequest("KRV_CLAN_ACCEPT_NEW_MEMBER")["playerID"], 23);
    // 21 and 22 have withdrawn and 23 has just been accepted, so the list is empty before the
    // server has answered.
    EXPECT_THAT(clanOf().clan_playersRequestedToJoin, IsEmpty());
    tell("KRV_CLAN_REQUEST_NO_LONGER_VALID");
    EXPECT_EQ(question(), "joinClanRequestNotValid");
}

TEST_F(ClanScreens, onlyALeaderDecidesAndAFullClanShowsNobodyWhoAsks) {
    // Two members fill this clan, so the request of player 21 adds no third row.
    data.clanSettings->clanMaxMembers = 2;
    openMembers({player(USER), player(7)});
    tell("KRV_CLAN_PLAYER_REQUESTS_TO_JOIN", Value::object({{"playerData", player(21)}}));
    EXPECT_EQ(list(SCR_CLAN_MEMBERS, "mcButtonsHolder").getItemsAmount(), 2);
    choose(USER);
    EXPECT_FALSE(shows("btnKickMember")) << "not oneself";
    choose(7);
    EXPECT_TRUE(shows("btnKickMember"));
    // The leader's ID in the clan data stays USER, so from here on the user is an ordinary member
    // looking at the leader: inspecting and leaving remain, kicking does not.
    data.loginData->userID = 7;
    choose(USER);
    EXPECT_TRUE(shows("btnInspect") && shows("btnLeaveClan") && !shows("btnKickMember"));
}

TEST_F(ClanScreens, theClanSaysWhoHasComeAndGone) {
    clanOf().updateClanData(clan({player(USER), player(7)})["clanData"]);
    const struct {
        std::vector<Value> members;
        const char* name;
    } cases[] = {{{player(USER), player(7), player(8), player(9)}, "P9"},
                 {{player(USER), player(7), player(8), player(10)}, "P9"}, // one for another: no news
                 {{player(USER), player(8), player(10)}, "P7"}};
    // The order of the cases matters, as each list is compared with the one before. From 7 to 8
    // and 9 two have come and the last is named. Swapping 9 for 10 leaves the count at four, so
    // the old name stays. Then 7 is missing and is named as the one who left.
    for (const auto& [members, name] : cases) {
        tell("KRV_CLAN_UPDATE", clan(members));
        EXPECT_EQ(client.screens().screenConfirmation()->urgentMessageClanMemberName, name);
    }
    tell("KRV_CLAN_YOU_WERE_KICKED");
    EXPECT_FALSE(clanOf().isInClan());
}

TEST_F(ClanScreens, whoIsLetIntoAClanWhileHeFoundsOneIsWelcomedThere) {
    client.open(SCR_CLAN_CREATE);
    remote.socketM->clans->clan_create("Iron 2");
    // The update arrives while the request to found a clan is still unanswered, and it makes the
    // user a member of a clan that somebody else has let him into.
    tell("KRV_CLAN_UPDATE", clan({player(7), player(USER)}));
    // With both IDs 0 the message answers the user's own request to found a clan, not an
    // invitation, and must close that request.
    tell("KRV_CLAN_INVITED_PLAYER_ALREADY_IN_CLAN", Value::object({{"playerID", 0}, {"clanID", 0}}));
    EXPECT_FALSE(remote.openRequests->isOpen("KRV_CLAN_CREATE"));
    client.screens().removeScreen(SCR_WELCOME_BACKGROUND); // as for whoever has logged in
    client.tick(50);
    EXPECT_EQ(question(), "playerHasJoinedAClan");
}

TEST_F(ClanScreens, whatBecomesOfAnEarlierInvitationReplacesNoQuestion) {
    client.screens().removeScreen(SCR_WELCOME_BACKGROUND); // as for whoever has logged in
    const Value joinedAnother = Value::object({{"playerID", 7}, {"clanID", 5}});
    // The first row alone names std::tuple; the list's element type is deduced from it, and the
    // braced rows are converted to that type.
    for (const auto& [answer, message, notice] :
         {std::tuple("KRV_CLAN_INVITED_PLAYER_DECLINED", Value::object(), "playerHasDeclinedInvitation"),
          {"KRV_CLAN_INVITED_PLAYER_ALREADY_IN_CLAN", joinedAnother, "playerAlreadyInClan"},
          {"KRV_CLAN_FULL", Value::object(), "clanIsFull"}}) {
        // A question about something else is open, so the notice has to wait. It appears only once
        // the question is removed and some ticks have passed.
        client.screens().screenConfirmation()->displayQuestionOrNotification("tryToLeaveClan");
        tell(answer, message);
        EXPECT_EQ(question(), "tryToLeaveClan");
        client.screens().removeScreen(SCR_CONFIRMATION);
        client.tick(50);
        EXPECT_EQ(question(), notice);
        // This dialog is the one that waits for the answer to the invitation, so here the notice
        // takes its place at once, without any ticks.
        client.screens().screenConfirmation()->displayQuestionOrNotification("invitingPlayerToClan");
        tell(answer, message);
        EXPECT_EQ(question(), notice) << "it is waited for";
    }
}

TEST_F(ClanScreens, whoWaitsForABattleStaysInTheChatRoomWhenAClanTakesHim) {
    client.open(SCR_MULTIPLAYER_CHAT);
    client.screens().screenConfirmation()->displayQuestionOrNotification("battleInvitationSent");
    // Joining a clan normally brings a notice, but here it may neither close the chat room nor
    // replace the dialog that waits for the battle, even after 50 ticks.
    tell("KRV_CLAN_UPDATE", clan({player(USER), player(7)}));
    client.tick(50);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_MULTIPLAYER_CHAT));
    EXPECT_EQ(question(), "battleInvitationSent");
}

TEST_F(ClanScreens, aNewClanChoosesItsFlagFirst) {
    data.myProfile()->gold = 6000;
    data.clanSettings->createClanCost = 5000;
    client.open(SCR_CLAN_CREATE);
    TextField& name = client.screen(SCR_CLAN_CREATE).child("txtInputName");
    // Types the name, presses create and returns the name that was sent, or an empty text when the
    // screen has held the request back.
    const auto create = [&](std::string_view wanted) {
        name.setText(wanted);
        client.screens().tell(SCR_CLAN_CREATE, "createClicked");
        return lastRequest("KRV_CLAN_CREATE")["name"].toText();
    };
    EXPECT_EQ(create("Ir"), "");
    EXPECT_EQ(question(), "clanNameTooShort");
    client.screens().tell(SCR_CONFIRMATION, "confirmClicked");
    EXPECT_EQ(name.stage()->focus(), &name) << "one types on at once";
    EXPECT_EQ(create("Iron"), "Iron");
    tell("KRV_CLAN_NAME_UNAVAILABLE");
    // The same name went out a moment ago, so the empty result also relies on received() not
    // handing out that earlier request a second time.
    EXPECT_EQ(create("Iron"), "") << "it is known to be taken";
    EXPECT_EQ(create("Iron 2"), "Iron 2");
    // The new clan comes with an empty flag. That leads to the settings screen, which shows no
    // close button here, and the price is taken from the gold: 6000 - 5000 = 1000.
    tell("KRV_CLAN_CREATE", clan({player(USER)}, ""));
    EXPECT_EQ(data.myProfile()->gold, 1000);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_CLAN_SETTINGS));
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_CLAN_CREATE));
    EXPECT_FALSE(client.screen(SCR_CLAN_SETTINGS).find("btnClose")->isVisible());
    // One coin less than the price is the highest amount that must be refused.
    data.myProfile()->gold = 4999;
    client.open(SCR_CLAN_CREATE);
    client.screens().tell(SCR_CLAN_CREATE, "createClicked");
    EXPECT_EQ(question(), "clanNotEnoughGold");
    client.screens().removeScreen(SCR_CONFIRMATION); // a login has taken it away
    // The dialog was removed without being confirmed, so newPlayerData has to leave the back
    // button usable.
    client.screens().tell(SCR_CLAN_CREATE, "newPlayerData");
    EXPECT_TRUE(dynamic_cast<KrButton&>(*client.screen(SCR_CLAN_CREATE).getMember("btnBack")).buttonCore->isButtonEnabled());
}

TEST_F(ClanScreens, whoeverLeavesInAWarHearsThatItGoesOn) {
    // Builds the question anew on each call, because its wording depends on settings that change
    // between the checks.
    const auto asks = [&] { return contentOf({.type = "tryToLeaveClan"}).message; };
    EXPECT_THAT(asks(), Not(HasSubstr("war")));
    data.generalSettings.set("clanWarsEnabled", 1);
    data.generalSettings.set("clanWarsData", R"({"daysToPhases": [0, 0, 0, 0, 1, 1, 2, 2]})");
    data.generalSettings.set("currentClanWarID", 5);
    data.generalSettings.set("currentClanWarDayOfWeek", 4);
    EXPECT_THAT(asks(), Not(HasSubstr("war"))) << "nobody is against the clan";
    // The day and the war ID alone are not enough; only with an enemy's data does the message
    // mention the war.
    data.clanWarsM->setClanWarData(readJson(R"({"enemyInfo": {"id": 9}})"), {});
    EXPECT_THAT(asks(), HasSubstr("The war goes on without you"));
}

TEST_F(ClanScreens, whoeverWaitsForTheNextWarIsTakenThereWhenItBegins) {
    data.generalSettings.set("clanWarsEnabled", 1);
    data.generalSettings.set("clanWarsData", R"({"daysToPhases": [0, 0, 0, 0, 1, 1, 2, 2]})");
    data.generalSettings.set("currentClanWarDayOfWeek", 7);
    // With the last reset at 0, the day ends after 86,400 seconds. The first touch comes a minute
    // before that and the second exactly then, at the same point.
    constexpr int MIDNIGHT = 86'400;
    data.questsManager->dailyQuestsLastResetTime = 0;
    data.clanWarsM->newPlayerData();
    data.setCurrentTime(MIDNIGHT - 60);
    openMembers({player(USER)});
    const Point war{530, 25};
    client.tick(20);
    client.touch(war);
    EXPECT_EQ(question(), "customMessage") << "nobody is against the clan";
    client.screens().removeScreen(SCR_CONFIRMATION);
    client.tick(20);
    data.setCurrentTime(MIDNIGHT);
    client.touch(war);
    // No server message announces the new day: the clock alone changes what the tap does, from a
    // plain message to waiting for an answer.
    EXPECT_EQ(question(), "pleaseWait");
}

TEST_F(ClanScreens, clansCanBeAskedOnceTheRankIsReached) {
    const auto row = [](uint32_t id, uint32_t rank, uint32_t members, uint32_t requiredRank) {
        return Value::object(
            {{"clanID", id}, {"rank", rank}, {"name", "<B>C</B>"}, {"members", members}, {"requiredRankToJoin", requiredRank}});
    };
    clanOf().clan_tryingToJoinClanID = 3;
    client.open(SCR_SEACH_FOR_CLAN);
    EXPECT_THAT(requests(), Contains("KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS"));
    // Clan 4 has 6 members, which is clanMaxMembers in this fixture, so it is left out. Clan 3
    // comes first because the user has asked it; the others follow by rank, 2 with rank 1 before 5
    // with rank 4.
    tell("KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS",
         Value::object({{"clansData", Value::list({row(2, 1, 5, 1), row(3, 3, 5, 25), row(4, 2, 6, 25), row(5, 4, 1, 25)})}}));
    KrTileList& clans = list(SCR_SEACH_FOR_CLAN, "mcMainHolder");
    EXPECT_THAT(clans.getAllTileListItemIDs(), ElementsAre(3, 2, 5)) << "the one that was asked first, and no full one";
    EXPECT_EQ(text(clans, 2, "txtName"), "<B>C</B>") << "a name is no markup";
    EXPECT_EQ(text(clans, 3, "txtMembers"), " ");

    const auto tap = [&](uint32_t clanID) {
        // An earlier question is removed before the tap, so that the returned one can come only
        // from this tap.
        client.screens().removeScreen(SCR_CONFIRMATION);
        client.tick(20);
        const Rect cell = clans.findTileListItemByTileListItemID(clanID)->bounds(nullptr);
        client.touch({cell.x + 300, cell.y + cell.height / 2});
        client.tick(3);
        return question();
    };
    // Clan 2 requires rank 1, which the user has not reached, while the 25 of clan 5 lets him ask.
    EXPECT_EQ(tap(2), "clanRequiredRankToJoinTooHigh");
    EXPECT_EQ(tap(3), "") << "it has been asked already";
    EXPECT_EQ(tap(5), "doYouWantToJoinThisClan");
    client.screens().screenConfirmation()->confirmClicked();
    EXPECT_EQ(lastRequest("KRV_CLAN_REQUEST_TO_JOIN")["clanID"], 5);
    // The refusal both frees the user to ask another clan and closes the dialog that was waiting.
    tell("KRV_CLAN_REQUEST_TO_JOIN_DECLINED");
    EXPECT_EQ(clanOf().clan_tryingToJoinClanID, 0u);
    EXPECT_EQ(question(), "") << "nobody waits any more";

    tap(5);
    client.screens().screenConfirmation()->confirmClicked();
    tell("KRV_CLAN_FULL");
    EXPECT_EQ(question(), "clanIsFull");
    // Clan 5 is gone from the list, and clan 3 has lost its place at the top since it is no longer
    // the one being asked, so rank decides again.
    EXPECT_THAT(clans.getAllTileListItemIDs(), ElementsAre(2, 3)) << "it isn't offered again";

    client.screens().removeScreen(SCR_CONFIRMATION);
    // The only clan found is full. The user is told so, and the list keeps its former rows instead
    // of becoming empty.
    tell("KRV_CLAN_SEARCH_CLAN", Value::object({{"clansData", Value::list({row(4, 1, 6, 25)})}}));
    EXPECT_EQ(question(), "clanIsFull") << "the one that was looked for";
    EXPECT_THAT(clans.getAllTileListItemIDs(), ElementsAre(2, 3));
}

TEST_F(ClanScreens, aTitanPromisesTheWinnersPrizeUntilItHasEscaped) {
    data.generalSettings.set("clanBossEnabled", 1);
    data.clanSettings->clanBossActiveDays = 5;
    Value member = player(USER);
    member.set("clanPointsWinPrize", 120);
    member.set("clanPointsLosePrize", 48);
    Value titan = clan({member});
    titan.at("clanData").set("bossData", Value::object({{"battleAvatar", "titanAnvil"}, {"HP", 500}}));
    // Five active days are over on day 5. Until then the winner's 120 is shown, and afterwards
    // only if the titan has no hit points left. On day 5 with 500 left it has escaped, and the 48
    // is shown.
    const struct {
        uint32_t day;
        int hitPoints;
        const char* prize;
    } cases[]{{0, 500, "120"}, {4, 0, "120"}, {5, 0, "120"}, {5, 500, "48"}};
    for (const auto& [day, hitPoints, prize] : cases) {
        data.clanSettings->clanBossCurrentDay = day;
        titan.at("clanData").set("bossHP", hitPoints);
        clanOf().updateClanData(titan["clanData"]);
        client.open(SCR_CLAN_BOSS);
        EXPECT_EQ(text(list(SCR_CLAN_BOSS, "mcListHolder"), USER, "txtPrize_clanCoins"), prize) << day << " " << hitPoints;
        client.screens().removeScreen(SCR_CLAN_BOSS);
    }
}

TEST_F(ClanScreens, theBarLeadsFromOneRewardToTheNext) {
    for (const uint32_t wins : {10, 25, 50}) {
        const auto reward = make<KrClanRewardData>();
        reward->winsRequired = wins;
        // The reward holds both gold and a box, which lets the test see that the box suppresses
        // the amount of 500.
        reward->reward = make<KrRewardData>(readJson(R"({"gold": 500, "boxes": [800]})"));
        data.clanSettings->clanRewards.push_back(reward);
    }
    Value own = clan({player(USER)})["clanData"];
    // The fill counts from the last reward reached, not from zero: 20 wins lie between 10 and 25,
    // which gives (20 - 10) / (25 - 10). Beyond the last reward the text keeps 50 as its goal, the
    // bar is full and no next reward is shown.
    const struct {
        uint32_t wins;
        const char* text;
        double fill;
        bool hasNext;
    } cases[] = {{0, "0 / 10 WINS", 0, true},
                 {10, "10 / 25 WINS", 0, true},
                 {20, "20 / 25 WINS", 10.0 / 15, true},
                 {1234, "1,234 / 50 WINS", 1, false}};
    for (const auto& [wins, text, fill, hasNext] : cases) {
        own.set("ladderWins", wins);
        clanOf().updateClanData(own);
        KrBaseScreen& home = client.open(SCR_CLAN_CHAT);
        EXPECT_EQ(home.find<TextField>("txtWinsValue")->text(), text);
        EXPECT_DOUBLE_EQ(home.find<KrBar>("winsBar")->getFillRatio(), fill);
        EXPECT_EQ(home.find("mcReward")->isVisible(), hasNext);
        const std::string amount = home.find<Container>("mcReward")->find<TextField>("txtValues")->text();
        EXPECT_TRUE(!hasNext || amount == " ") << "a box needs no number";
        client.screens().removeScreen(SCR_CLAN_CHAT);
    }
}

TEST_F(ClanScreens, rulesHaveRoomInEveryLanguage) {
    constexpr double MARGINS = 6; // of a text in its box
    data.generalSettings.set("clanWarsData", R"({"daysToPhases": [0, 0, 0, 0, 1, 1, 2, 2]})");
    for (const uint32_t language : KrLanguageManager::ALL_LANGUAGES) {
        data.setLanguageID(language);
        for (const std::string_view name : {SCR_RAID_RULES, SCR_CLAN_WAR_JOIN}) {
            client.screens().addScreen(name);
            const Clip &list = client.screen(name).child("txtRules"), &rows = list.child("mcRules");
            const Node& room = list.child("mcSizer_rules");
            // Measured in the coordinates of the list, which also holds the sizer, so the lower
            // edges of both can be compared directly.
            const Rect last = rows.children().back()->bounds(&list);
            EXPECT_GT(rows.childCount(), 4);
            EXPECT_LE(last.y + last.height, room.y() + room.height() + MARGINS) << name << " in language " << language;
            client.screens().removeScreen(name);
        }
    }
}
