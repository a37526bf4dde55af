/*
 * Fills the client's data with rankings, clans and replays, or sends them as messages, and checks
 * what the list screens make of them. The tests open a screen, tell it of events by name, and read
 * the rows, their background labels and the text fields. Lists are mostly looked up again after an
 * event, so that a rebuilt list does no harm. Also covered are the countdown, the replay codes,
 * the conditions for a search and the replay channel.
 */
#include "client/account/LoginData.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/KrScreenRankingList.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/kit/lists/KrTileList.h"
#include "client/kit/lists/TextRow.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/OpenRequests.h"
#include "client/screens/ScreenNotes.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

struct RankingScreens : TestItems {
    static constexpr uint32_t USER = 7;
    RankingScreens() {
        // Rows about the user are recognised by this ID, so it is set before any screen opens.
        data.loginData->userID = USER;
        data.myProfile()->playerName = "Ada";
    }
    /// The list that a screen shows in one of its holders.
    KrTileList& list(std::string_view screen, const char* holder) {
        Container& found = client.screen(screen).child(holder);
        for (const auto& child : found.children())
            if (auto* tiles = dynamic_cast<KrTileList*>(child.get())) return *tiles;
        // A missing list ends the test with an exception, since there would be no object to refer
        // to.
        throw std::logic_error("no list");
    }
    /// Rows are made when they come into view.
    static std::string text(const KrTileListItem& cell, const char* field) {
        return TextRow::of(cell).child(field).operator TextField&().text();
    }
    static std::string ground(const KrTileListItem& cell) {
        // The label of the background tells which kind of row it is, such as "self" or "top10".
        return std::string(TextRow::of(cell).find<Clip>("mcBackground")->currentLabel());
    }
    std::string text(std::string_view screen, const char* field) { return client.screen(screen).child(field).operator TextField&().text(); }
};

TEST_F(RankingScreens, rankingsMarkTheBestTheOnlineAndOneself) {
    for (uint32_t rank = 1; rank <= 13; ++rank) {
        const auto player = make<KrPlayerRankingListData>();
        // Apart from the user's, the IDs fall as the rank rises, so a list sorted by ID would fail
        // the test.
        player->playerID = rank == 11 ? USER : 100 - rank;
        player->overallRank = rank;
        player->isOnline = rank == 10 || rank == 12;
        player->arenaPoints = 5000 - rank;
        data.ladderRanks->rankingList_weekly.set(player->playerID, player);
    }
    client.open(SCR_RANKING_LIST);
    KrTileList& players = list(SCR_RANKING_LIST, "mcMainHolder");
    std::vector<std::string> grounds;
    // Rows count from 0, so these are ranks 1, 10, 11, 12 and 13. Being online changes the label
    // both within the top ten and below it, and the user at rank 11 gets one of his own.
    for (const int row : {0, 9, 10, 11, 12}) grounds.push_back(ground(*players.findTileListItemByTileID(row)));
    EXPECT_THAT(grounds, ElementsAre("top10", "top10_online", "self", "online", "regular2"));
    EXPECT_EQ(text(*players.findTileListItemByTileID(0), "txtName"), "Empty");
    EXPECT_EQ(text(*players.findTileListItemByTileID(0), "txtArenaPoints"), "4,999");

    // The clans get the IDs 50, 53, 56 and 57. The one with rank 0 is left out of the list, as it
    // has no place in the ranking.
    for (const uint32_t rank : {0, 3, 6, 7}) {
        const auto clan = make<KrClanRankingListData>();
        clan->clanID = 50 + rank;
        clan->rank = rank;
        data.ladderRanks->clansRankingList.set(clan->clanID, clan);
    }
    // Has to be set before the clans are shown, because it decides their order. Clan 57 comes
    // first in spite of its rank 7, and its row gets a regular background where clan 56 gets that
    // of the top ten.
    data.myProfile()->clan->clan_tryingToJoinClanID = 57;
    client.screens().tell(SCR_RANKING_LIST, "clansClicked");
    KrTileList& clans = list(SCR_RANKING_LIST, "mcMainHolder");
    EXPECT_THAT(clans.getAllTileListItemIDs(), ElementsAre(57, 53, 56)) << "the one that the player wants to join comes first";
    EXPECT_EQ(ground(*clans.findTileListItemByTileID(0)), "regular2");
    EXPECT_EQ(ground(*clans.findTileListItemByTileID(2)), "top10");
}

/// Others fight meanwhile, and a lost link brings the lists once more.
TEST_F(RankingScreens, whoeverHasScrolledStaysWhereHeReads) {
    constexpr uint32_t PLAYERS = 40;
    for (uint32_t rank = 1; rank <= PLAYERS; ++rank) {
        const auto player = make<KrPlayerRankingListData>();
        player->playerID = rank == 20 ? USER : 100 + rank;
        player->overallRank = rank;
        data.ladderRanks->rankingList_weekly.set(player->playerID, player);
    }
    client.open(SCR_RANKING_LIST);
    client.screens().tell(SCR_RANKING_LIST, "getRankingListSuccess", "");
    // The user has rank 20, which is row 19, so a list that begins at row 15 leaves four rows
    // above him.
    EXPECT_EQ(list(SCR_RANKING_LIST, "mcMainHolder").getCurrentRow(), 15) << "the player's own row is in the middle";

    Value raiders = Value::list();
    // These players have the IDs 101 to 140, so the user isn't among them and the board has no row
    // of his to turn to.
    for (uint32_t rank = 1; rank <= PLAYERS; ++rank) raiders.add(Value::object({{"playerID", 100 + rank}, {"rank", rank}, {"score", 1}}));
    client.open(SCR_RAID_LEADERBOARD);
    client.screens().tell(SCR_RAID_LEADERBOARD, "gotData", raiders);

    for (const auto& [screen, holder] : {std::pair(SCR_RANKING_LIST, "mcMainHolder"), {SCR_RAID_LEADERBOARD, "mcTileListHolder"}}) {
        // Row 7 is neither the beginning nor the place of the user's own row, so a list that jumps
        // to either of them is noticed.
        list(screen, holder).jumpToRow(7, false);
        // Twice, because the position has to survive a second refresh as well as the first.
        for (int login = 0; login < 2; ++login) {
            client.screens().tell(screen, "newPlayerData");
            EXPECT_EQ(list(screen, holder).getCurrentRow(), 7) << screen;
        }
    }
    // The same message moved the list to the user's row before, and now it must leave the reader
    // at row 7.
    client.screens().tell(SCR_RANKING_LIST, "getRankingListSuccess", "");
    EXPECT_EQ(list(SCR_RANKING_LIST, "mcMainHolder").getCurrentRow(), 7);
}

TEST_F(RankingScreens, rankingsSayWhenTheyBeginAnew) {
    const struct {
        int seconds;
        // From a day upwards days and hours are shown and the rest is dropped, so 300 seconds past
        // a day still read 0 Hour. Exactly three hours are given in words, but one second less
        // turns into a clock. A moment that has passed gets a sentence of its own.
        const char* text;
    } cases[]{{86400 + 300, "Ranking resets in 1 Day and 0 Hour"},
              {2 * 86400 + 7200, "Ranking resets in 2 Days and 2 Hours"},
              {3 * 3600, "Ranking resets in 3 Hours"},
              {3 * 3600 - 1, "Ranking resets in 02:59:59"},
              {-1, "Ranking has been reset!"}};
    for (const auto& [seconds, expected] : cases) {
        data.ladderRanks->nextWeeklyReset = std::to_string(int64_t(data.currentTime()) + seconds);
        // A screen that is still open could keep its old countdown, so each case starts with a new
        // one.
        client.screens().removeScreen(SCR_RANKING_LIST);
        client.open(SCR_RANKING_LIST);
        EXPECT_EQ(text(SCR_RANKING_LIST, "txtCountdown"), expected);
    }
}

TEST_F(RankingScreens, replaysAreListedFromTheUsersSide) {
    const struct {
        uint32_t id;
        const char *first, *second;
        uint32_t won, quit, mechs;
        // The user's opponent is named whichever side the user was on. If there is no winner, the
        // one who quit has lost: 1300 is a loss because the user left, and 1400 a win because the
        // other did. In the last battle the user took no part, so both names are shown.
        const char *description, *type, *result;
    } cases[]{{900, "Ada", "Rok", USER, 0, 1, "1 - VS Rok", "1V1", "Win"},
              {1200, "Ada", "Rok", 9, 0, 2, "2 - VS Rok", "2V2", "Loss"},
              {1300, "Rok", "Ada", 0, USER, 3, "3 - VS Rok", "3V3", "Loss"},
              {1400, "Ada", "Rok", 0, 9, 1, "4 - VS Rok", "1V1", "Win"},
              {12345678, "Rok", "Ulla", 9, 0, 1, "5 - Rok VS Ulla", "1V1", "Loss"}};
    // The replays still carry the old name, so the user's side has to be found by ID.
    data.myProfile()->playerName = "Ada the Second"; // a name taken since
    for (const auto& each : cases) {
        const auto replay = make<KrReplayData>();
        replay->replayID = each.id;
        replay->playerName1 = each.first;
        replay->playerName2 = each.second;
        replay->playerID1 = each.first == std::string_view("Ada") ? USER : 9;
        replay->playerID2 = each.second == std::string_view("Ada") ? USER : 10;
        replay->wonPlayerID = each.won;
        replay->quitPlayerID = each.quit;
        replay->zelmoraPerPlayer = each.mechs;
        data.replays->replaysDB_online.set(each.id, replay);
    }
    // Tells the screen that the replays set above are complete, so that it can list them without
    // an answer from the server.
    data.screenNotes->replays_loaded = true;
    client.open(SCR_REPLAYS);
    KrTileList& replays = list(SCR_REPLAYS, "mcButtonsHolder");
    for (size_t i = 0; i < std::size(cases); ++i) {
        const KrTileListItem& row = *replays.findTileListItemByTileID(int32_t(i));
        EXPECT_EQ(text(row, "txtDescription"), cases[i].description);
        EXPECT_EQ(text(row, "txtType"), cases[i].type);
        EXPECT_EQ(text(row, "txtWinLoss"), cases[i].result);
    }
    EXPECT_EQ(ground(*replays.findTileListItemByTileID(0)), "selected");
    // The first row is selected on opening, and 384 is its ID 900 written in hexadecimal.
    EXPECT_EQ(text(SCR_REPLAYS, "txtReplayCode"), "384");
    client.screens().tell(SCR_REPLAYS, "playClicked");
    EXPECT_NE(data.gameType, KrDataManager::GAME_TYPE_REPLAY) << "this one lacks its beginning";
}

TEST_F(RankingScreens, replaysThatTheLobbyHasAskedForStayOutOfTheUsersList) {
    constexpr const char* NAME = "KRV_LOBBY_GET_PLAYER_REPLAYS";
    OpenRequests& requests = *KrRemoteManager::gi()->openRequests;
    const auto receive = [&](uint32_t playerID, uint32_t replayID) {
        requests.open(Value::object({{"cmd", NAME}, {"playerID", playerID}}));
        // The answer doesn't name the player. Whose replays these are follows from the question
        // opened just before, so the two have to go in pairs.
        const Value answer = Value::object({{"cmd", NAME}, {"replays", Value::list({Value::object({{"replayID", replayID}})})}});
        requests.handle(answer, [&] { (*MessageHandlers::all().find(NAME))(answer); });
    };
    client.open(SCR_REPLAYS);
    receive(77, 900);
    // Had the answer for player 77 counted as the user's, the screen would take the list for
    // complete and never ask for the right one.
    EXPECT_FALSE(data.screenNotes->replays_loaded) << "the user's own are still to come";
    receive(USER, 901);
    EXPECT_THAT(list(SCR_REPLAYS, "mcButtonsHolder").getAllTileListItemIDs(), ElementsAre(901));

    // A battle may have ended without a link: the list stays as it is looked at, and the next visit asks anew.
    const auto isWaiting = [&] { return client.screens().isScreenOpened(SCR_CONFIRMATION); };
    // The notes are told first and the open screen after them. The screen may not begin to wait at
    // this point, although its list is out of date, and it asks when it is refreshed.
    data.screenNotes->newPlayerData();
    client.screens().tell(SCR_REPLAYS, "newPlayerData");
    EXPECT_FALSE(isWaiting());
    client.screens().tell(SCR_REPLAYS, "refreshScreen");
    EXPECT_TRUE(isWaiting());

    // So does who asks for one by its code, until the answer comes.
    constexpr const char* BY_CODE = "KRV_LOBBY_GET_REPLAY_BY_CODE";
    client.screens().removeScreen(SCR_REPLAYS);
    // The code 386 is 902 in hexadecimal, the ID of the replay that the answer brings.
    requests.open(Value::object({{"cmd", BY_CODE}, {"code", "386"}}));
    const Value answer = Value::object({{"cmd", BY_CODE}, {"replays", Value::list({Value::object({{"replayID", 902}})})}});
    requests.handle(answer, [&] { (*MessageHandlers::all().find(BY_CODE))(answer); });
    EXPECT_FALSE(isWaiting());
}

TEST(ReplayCode, isMadeOfTheLastSixDigits) {
    // The remainder after division by 1000000 is written in hexadecimal, with capitals and without
    // leading zeros. From 12345678 remains 345678, which is 5464E, and from 7000123 remains 123,
    // which is 7B. IDs that lie a million apart share a code, as 1000000 and 0 would.
    const std::pair<uint32_t, const char*> cases[]{{12345678, "5464E"}, {7000123, "7B"}, {999999, "F423F"},
                                                   {1000000, "0"},      {54321, "D431"}, {8004096, "1000"}};
    for (const auto& [id, code] : cases) EXPECT_EQ(Replays::GetReplayIDHexCode(id), code);
}

TEST_F(RankingScreens, aSearchNeedsThreeLettersOrFourDigits) {
    KrBaseScreen& search = client.open(SCR_SEARCH_FOR_PLAYER);
    TextField &name = search.child("txtInputName"), &number = search.child("txtInputPlayerID");
    const auto isEnabled = [&] { return dynamic_cast<KrButton*>(search.getMember("btnSearch"))->buttonCore->isButtonClickable(); };
    const auto type = [&](TextField& field, const char* typed) {
        // The text is cleared directly, but the new one is typed through the stage into the
        // focused field, as a user would do it. The button is then judged by what the screen makes
        // of that input.
        field.setText("");
        client.stage->setFocus(&field);
        client.stage->typed(typed);
    };
    // Spaces at the ends don't count, so " ab " is too short, while spaces between letters do no
    // harm. Cyrillic letters are accepted as well.
    const std::pair<const char*, bool> names[]{{"ab", false}, {" ab ", false}, {"a b c", true}, {"абв", true}};
    for (const auto& [typed, isEnough] : names) {
        type(name, typed);
        EXPECT_EQ(isEnabled(), isEnough) << typed;
    }
    type(number, "123");
    // Typing a number empties the name, so a search goes by one of the two.
    EXPECT_EQ(name.text(), "");
    EXPECT_FALSE(isEnabled());
    type(number, "1234");
    EXPECT_TRUE(isEnabled());

    const auto player = [](uint32_t id) { return Value::object({{"playerID", id}, {"name", "P" + std::to_string(id)}, {"clanID", 3}}); };
    // The three lists are the players, their clans and the IDs to be put in front. Player 2 is in
    // the last one and gets the first row and a green background, the others keep their order, and
    // the user himself is left out. The clan's name is found through clanID 3.
    client.screens().tell(SCR_SEARCH_FOR_PLAYER, "playersFound", Value::list({player(1), player(USER), player(2), player(4)}),
                          Value::list({Value::object({{"clanID", 3}, {"name", "Choir"}})}), Value::list({2}));
    KrTileList& found = list(SCR_SEARCH_FOR_PLAYER, "mcTileListHolder");
    std::vector<std::string> rows;
    for (int32_t place = 0; place < found.getItemsAmount(); ++place) {
        const auto row = found.findTileListItemByTileID(place);
        rows.push_back(text(*row, "txtName") + " " + ground(*row) + " " + text(*row, "txtClan"));
    }
    EXPECT_THAT(rows, ElementsAre("P2 green Choir", "P1 regular1 Choir", "P4 regular2 Choir"));
}

TEST_F(RankingScreens, theReplayChannelTakesALongBattleOfATopPlayer) {
    data.ladderRanks->rankPerLadderProgressList = SparseList<uint32_t>();
    // Progress 1 stands for rank 7 and progress 2 for rank 6, so the players entered below differ
    // in rank.
    for (const auto& [progress, rank] : {std::pair(1u, 7u), {2u, 6u}}) data.ladderRanks->rankPerLadderProgressList.set(progress, rank);
    for (const auto& [id, progress] : {std::pair(1u, 1u), {USER, 2u}, {20u, 2u}}) {
        const auto player = make<KrPlayerRankingListData>();
        player->ladderProgress = progress;
        data.ladderRanks->rankingList_allTime.set(id, player);
    }
    const auto add = [&](uint32_t id, uint32_t turns, uint32_t quitter) {
        const auto replay = make<KrReplayData>();
        replay->numberOfTurns = turns;
        replay->quitPlayerID = quitter;
        data.replays->replaysDB_inspect.set(id, replay);
    };
    // Nine turns are too few and ten, added further down, are enough. The replay with 30 turns is
    // long enough but has a quitter, so neither of the first two may be shown.
    add(1, 9, 0);
    add(2, 30, 5);
    client.screens().addScreen(SCR_TQTV, false);
    client.screens().tell(SCR_TQTV, "addMe", "multiplayerLadder");
    client.screens().tell(SCR_TQTV, "refreshWatchReplay");
    const auto picture = [&] {
        // The label of the inner clip tells what the channel is showing at the moment.
        return std::string(dynamic_cast<Clip*>(client.screen(SCR_TQTV).getMember("mcTQTV"))->find<Clip>("mcScreens")->currentLabel());
    };
    client.screens().tell(SCR_TQTV, "gotOnlinePlayerReplays", "test");
    client.tick(160);
    EXPECT_EQ(picture(), "youtube") << "one was too short, the other broken off";
    client.screens().removeScreen(SCR_TQTV);

    // The earlier replays stay in the data, so the new one has to be picked from among three. The
    // old screen was removed, and this one starts afresh.
    add(3, 10, 0);
    client.screens().addScreen(SCR_TQTV, false);
    client.screens().tell(SCR_TQTV, "addMe", "multiplayerLadder");
    client.screens().tell(SCR_TQTV, "gotOnlinePlayerReplays", "test");
    // The arrival of the replays doesn't change the picture at once. It does so in the course of
    // the ticks that follow, which is why the check is made both before and after them.
    EXPECT_EQ(picture(), "youtube");
    client.tick(160);
    EXPECT_EQ(picture(), "vsBattles");
}
}
