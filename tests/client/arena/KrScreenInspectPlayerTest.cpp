/*
 * Opens the inspection screen for a player, feeds it server messages through the registered
 * handlers, and reads back its buttons, texts and list rows. Messages that name their player go
 * straight to a handler, while the others are paired with a question opened beforehand. What has
 * been learnt about players stays in the inspection notes, so several tests open the screen twice
 * to see whether it uses those notes or waits for fresh news. The last tests check the medal clips
 * and the text about weekly wins without a screen.
 */
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/inspection/RankingWalk.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/clans/KrClanData.h"
#include "client/clans/MedalRow.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/link/MessageHandlers.h"
#include "client/link/OpenRequests.h"
#include "client/quests/Achievements.h"
#include "runtime/value/Json.h"
#include "tests/client/TestItems.h"

namespace {
using testing::ElementsAre;

// The name has to be a registered one, because the result of find is dereferenced at once.
void receive(std::string_view name, std::string_view message) { (*MessageHandlers::all().find(name))(readJson(message)); }
/// The answer doesn't say whom or what it is about.
void receiveAnswer(const Value& question, std::string_view name, std::string_view message) {
    OpenRequests& requests = *KrRemoteManager::gi()->openRequests;
    // The question has to be open before handle runs, as the answer passed to it carries nothing
    // but a cmd. The handler works inside the callback, while the requests still deal with this
    // answer.
    requests.open(question);
    requests.handle(Value::object({{"cmd", name}}), [&] { receive(name, message); });
}
void receiveMechs(uint32_t playerID, std::string_view message) {
    constexpr const char* NAME = "KRV_LOBBY_GET_PLAYER_MECHS";
    receiveAnswer(Value::object({{"cmd", NAME}, {"playerID", playerID}}), NAME, message);
}

struct Inspection : TestItems {
    KrScreenInspectPlayer& inspect(uint32_t playerID, std::string_view tab = "", uint32_t clanID = 0, bool allowReplays = true) {
        client.open(SCR_INSPECT_PLAYER, playerID, true, "Gasket", 5, 20, clanID, tab, allowReplays);
        // A cast to a reference throws std::bad_cast if another class of screen was opened, so a
        // test can't go on with the wrong one.
        return dynamic_cast<KrScreenInspectPlayer&>(client.screen(SCR_INSPECT_PLAYER));
    }
    std::string text(const Clip& clip, std::string_view name) { return clip.child(name).operator TextField&().text(); }
    bool isEnabled(std::string_view button) {
        return dynamic_cast<KrButton&>(*client.screen(SCR_INSPECT_PLAYER).getMember(button)).buttonCore->isButtonEnabled();
    }
    /// Of the tab's list.
    std::vector<Ref<KrTileListItem>> rows() {
        const auto& holder = client.screen(SCR_INSPECT_PLAYER).child("mcButtonsHolder").operator Container&();
        // The holder has other children too, perhaps, so the first one that is a tile list is
        // taken. With no list the result is empty, which a test can't tell from a list without
        // rows.
        for (const auto& child : holder.children())
            if (auto* list = dynamic_cast<KrTileList*>(child.get())) {
                std::vector<Ref<KrTileListItem>> rows;
                for (int32_t place = 0; place < list->getItemsAmount(); ++place) rows.push_back(list->findTileListItemByTileID(place));
                return rows;
            }
        return {};
    }
    InspectionNotes& notes = *data.inspectionNotes;
};

TEST_F(Inspection, showsMechsThatCouldFight) {
    // The inventories below refer to these three as itemID 1, 2 and 3, so their order matters.
    // Nothing is added for itemID 999, which has to be passed over without harm to mech 1.
    addItem("torso", "torso1");
    addItem("leg", "leg1");
    addItem("sideWeapon", "cannon1");
    inspect(10);
    EXPECT_FALSE(isEnabled("btnMechs")) << "it waits";
    client.screens().removeScreen(SCR_INSPECT_PLAYER);
    // Player 20 is now on the screen while the question about player 10 is still unanswered. The
    // answer for 10 has to be kept for later without ending the wait for 20.
    inspect(20);
    // The answers come late. The second mech has no weapon.
    receiveMechs(10, R"({"status": true, "inventory": [
        {"playerItemID": 1, "itemID": 1, "equipped": 1}, {"playerItemID": 2, "itemID": 2, "equipped": 1},
        {"playerItemID": 3, "itemID": 3, "equipped": 1, "slotName": "sideWeapon1"},
        {"playerItemID": 4, "itemID": 1, "equipped": 2}, {"playerItemID": 5, "itemID": 2, "equipped": 2},
        {"playerItemID": 6, "itemID": 1, "equipped": 3}, {"playerItemID": 7, "itemID": 2, "equipped": 3},
        {"playerItemID": 8, "itemID": 3, "equipped": 3, "slotName": "sideWeapon2"}, {"playerItemID": 9, "itemID": 999, "equipped": 1}]})");
    EXPECT_FALSE(isEnabled("btnMechs")) << "that was the other player";
    // An empty inventory is an answer as well: the wait ends, though there is no mech to show.
    receiveMechs(20, R"({"status": true, "inventory": []})");
    EXPECT_TRUE(isEnabled("btnMechs"));
    EXPECT_THAT(notes.inspectPlayerData[20].activeMechIDs, ElementsAre());

    // No further answer is sent for player 10, so the mechs come from the one that arrived while
    // player 20 was being looked at.
    auto& screen = inspect(10);
    const auto mechAfter = [&](std::string_view operation) {
        screen.call(operation);
        return notes.inspectPlayer_currentMechID;
    };
    EXPECT_EQ(notes.inspectPlayer_currentMechID, 1u);
    // Mechs 1 and 3 have a torso, a leg and a weapon, so stepping on from 1 skips 2. After 3 it
    // wraps round to 1, and stepping back from 1 wraps to 3.
    EXPECT_EQ(mechAfter("nextMechClicked"), 3u);
    EXPECT_EQ(mechAfter("nextMechClicked"), 1u);
    EXPECT_EQ(mechAfter("previousMechClicked"), 3u);
}

TEST_F(Inspection, showsTheUsersOwnClanAsItIsNow) {
    data.myProfile()->clan->clanID = 7;
    for (const uint32_t clanID : {7, 8}) {
        const auto clan = make<KrClanData>();
        clan->clanID = clanID;
        // Both clans are in the notes before the screen opens. For clan 8 that is enough, but the
        // user's own clan 7 may have changed, so the screen waits all the same.
        notes.AddInspectPlayersClanData(clan);
        inspect(10, "clan", clanID);
        EXPECT_EQ(isEnabled("btnBack"), clanID != 7) << "it waits for news of the clan";
    }
}

TEST_F(Inspection, showsTheUsersOwnMechsAsTheyAreNow) {
    data.loginData->userID = 10;
    for (const uint32_t playerID : {10, 20}) {
        inspect(playerID);
        receiveMechs(playerID, R"({"status": true, "inventory": []})");
        // Closing the screen makes the next inspect a fresh visit, with the answer already noted.
        // Player 20 is shown from it at once, while player 10, who is the user, is asked about
        // again.
        client.screens().removeScreen(SCR_INSPECT_PLAYER);
        inspect(playerID);
        EXPECT_EQ(isEnabled("btnMechs"), playerID != 10) << "it waits for news of the user";
    }
}

TEST_F(Inspection, doesNotWaitForEver) {
    inspect(10, "achievements");
    // No answer is sent in this test, so the wait has to end by itself within these 700. The text
    // field named for replays also serves the achievements tab.
    client.tick(20 * 35);
    EXPECT_TRUE(isEnabled("btnBack"));
    EXPECT_TRUE(client.screen(SCR_INSPECT_PLAYER).find("txtNoReplays")->isVisible());
}

TEST_F(Inspection, leadsOnFromAClanThatHasEnded) {
    inspect(10, "clan", 7);
    EXPECT_FALSE(isEnabled("btnBack"));
    // The refusal comes under a cmd of its own instead of the question's, and it has to end the
    // wait just as clan data would.
    receiveAnswer(Value::object({{"cmd", "KRV_CLAN_GET_CLAN_DATA"}, {"clanID", 7}}), "KRV_CLAN_CLAN_DOES_NOT_EXIST", "{}");
    EXPECT_TRUE(isEnabled("btnBack"));
    EXPECT_TRUE(isEnabled("btnMechs"));
}

TEST_F(Inspection, listsBattlesThatWereFought) {
    // Replays 2, 4, 5 and 6 are expected, in the order of their IDs and not as entered here.
    // Number 3 drops out because player 10 quit in the first turn, and 7 because he took no part.
    // In 5 he quit after two turns, which counts as a loss. Number 6 has one turn too, but nobody
    // quit, and it is listed as a win.
    const struct {
        uint32_t id, one, other, turns, winner, quitter;
    } battles[]{{4, 10, 30, 9, 10, 0}, {2, 30, 10, 9, 30, 0}, {3, 10, 30, 1, 0, 10},
                {5, 10, 30, 2, 0, 10}, {6, 10, 30, 1, 0, 0},  {7, 30, 40, 9, 30, 0}};
    for (const auto& battle : battles) {
        const auto replay = make<KrReplayData>();
        replay->replayID = battle.id;
        replay->playerID1 = battle.one;
        replay->playerID2 = battle.other;
        replay->playerName1 = battle.one == 10 ? "Gasket" : "Maple";
        replay->playerName2 = battle.other == 10 ? "Gasket" : "Maple";
        replay->numberOfTurns = battle.turns;
        replay->wonPlayerID = battle.winner;
        replay->quitPlayerID = battle.quitter;
        data.replays->replaysDB_inspect.set(battle.id, replay);
    }
    // Enters the player among those whose replays are at hand, since this test sends no answer
    // with replays.
    notes.replayInspectedPlayerIDs.insert(10);
    inspect(10, "replays");
    std::vector<std::string> shown;
    for (const auto& cell : rows()) {
        const auto& row = dynamic_cast<Clip&>(*cell->item()->itemGrp->children().front());
        shown.push_back(text(row, "txtDescription") + " " + text(row, "txtWinLoss"));
    }
    EXPECT_THAT(shown, ElementsAre("1 - VS Maple Loss", "2 - VS Maple Win", "3 - VS Maple Loss", "4 - VS Maple Win"));
}

TEST_F(Inspection, countsAchievements) {
    // With 25 drone kills the goals of 1 and 25 are both met and the one for sword combos is not.
    // That makes 2 of 3, and 66.67 percent is cut down to 66.
    data.achievements->achievementsDB = {{1, {1, "droneKills", 1, 1}}, {2, {2, "droneKills", 2, 25}}, {3, {3, "swordCombos", 1, 1}}};
    inspect(10, "achievements");
    // This answer names its player, so it needs no open question. Player 11 isn't the one on the
    // screen, and the list must stay empty.
    receive("KRV_LOBBY_GET_PLAYER_STATISTICS", R"({"status": true, "playerID": 11, "statistics": {"droneKills": 25}})");
    EXPECT_EQ(rows().size(), 0u);
    receive("KRV_LOBBY_GET_PLAYER_STATISTICS", R"({"status": true, "playerID": 10, "statistics": {"droneKills": 25}})");
    EXPECT_EQ(rows().size(), 2u);
    EXPECT_THAT(text(client.screen(SCR_INSPECT_PLAYER), "txtInfo"), testing::HasSubstr("2 / 3  (66%)"));
}

TEST_F(Inspection, showsTheClanAndLeadsToItsMembers) {
    inspect(10, "clan", 7);
    receive("KRV_CLAN_GET_CLAN_DATA", R"({"clanData": {"clanID": 7, "name": "A <B> C", "leaderID": 30, "ladderWins": 7, "ladderBattles": 9,
        "flag": "1_2_3_4_5", "membersList": [{"playerID": 10, "name": "Gasket", "ladderProgress": 9},
        {"playerID": 30, "name": "Maple", "ladderProgress": 3}]}})");
    // The angle brackets in the name have to appear as they are and not be taken for markup.
    EXPECT_THAT(text(client.screen(SCR_INSPECT_PLAYER), "txtInfo"), testing::StartsWith("A <B> C"));
    // 7 wins in 9 battles are 77.8 percent, rounded up to 78 here, whereas the achievements cut
    // the fraction off. The spaces around the slash are non-breaking ones.
    EXPECT_THAT(text(client.screen(SCR_INSPECT_PLAYER), "txtInfo"), testing::HasSubstr("7\u00A0/\u00A09 (78%)"));
    EXPECT_EQ(rows().size(), 2u);

    // Where a replay would take the place of a mission, nobody's can be watched, whoever leads to whom.
    notes.playersGeneralData[30] = {.playerID = 30, .name = "Maple"};
    inspect(10, "clan", 7, false);
    // Row 1 is Maple, player 30. The point lies a little inside the row and is turned into stage
    // coordinates, because the pointer works on the stage.
    const Point member = rows()[1]->toGlobal({20, 10});
    client.stage->pointerMove(member);
    client.tick(20);
    client.touch(member);
    EXPECT_EQ(notes.inspectPlayer_playerID, 30u);
    receiveMechs(30, R"({"status": true, "inventory": []})");
    EXPECT_TRUE(isEnabled("btnAchievements"));
    // The ban on replays was given when player 10's clan was opened, and it has to carry over to
    // the member reached from there.
    EXPECT_FALSE(isEnabled("btnReplays"));
}

TEST_F(Inspection, walksUpAndDownTheRankingList) {
    // By rank the order is 12, 13, then 10 and 11 together on 3, then 15 and 14, with gaps at 4
    // and 6. From player 10 the walk goes up to 13 and down to 15, passing over 11, who shares his
    // rank. A 0 stands for the end of the list.
    const std::pair<uint32_t, uint32_t> places[]{{10, 3}, {11, 3}, {12, 1}, {13, 2}, {14, 7}, {15, 5}};
    for (const auto& [playerID, place] : places) {
        const auto player = make<KrPlayerRankingListData>();
        player->playerID = playerID;
        player->overallRank = place;
        data.ladderRanks->rankingList_weekly.set(playerID, player);
    }
    const struct { uint32_t playerID, above, below; } cases[]{{10, 13, 15}, {12, 0, 13}, {14, 15, 0}};
    for (const auto& [playerID, above, below] : cases) {
        client.open(SCR_INSPECT_PLAYER, playerID, false, "", 0, 0, 0);
        const auto& screen = dynamic_cast<KrScreenInspectPlayer&>(client.screen(SCR_INSPECT_PLAYER));
        // Next leads towards the better rank, which is the smaller number, and previous towards
        // the larger one.
        EXPECT_EQ(screen.walk->getNextPlayerID(), above);
        EXPECT_EQ(screen.walk->getPreviousPlayerID(), below);
    }
}

TEST(MedalRow, standsForManyWeeks) {
    const auto clips = [](uint32_t first, uint32_t third) { return MedalRow::clipsOf({"medal", {.places = {0, first, 0, third}}}); };
    // The largest clip that still fits is taken first, out of 10, 5, 3 and 1, and a single week
    // has no suffix. Thus 8 gives 5 and 3, 7 gives 5, 1 and 1, and 23 gives 10, 10 and 3. Third
    // places stand before first places.
    EXPECT_THAT(clips(2, 4), ElementsAre("medal3_3", "medal3", "medal1", "medal1"));
    EXPECT_THAT(clips(7, 8), ElementsAre("medal3_5", "medal3_3", "medal1_5", "medal1", "medal1"));
    EXPECT_THAT(clips(23, 0), ElementsAre("medal1_10", "medal1_10", "medal1_3"));
}

TEST_F(Inspection, tellsOfWeeksThatWereWon) {
    // The position in places is the place itself, so the 2 at index 1 means two first places.
    // Places with a count of 0 get no line, and without a win even the heading is left out.
    EXPECT_EQ(weeklyWinsText("Player", {{5, {.places = {0, 2, 0, 0}}}}, 5),
              "Solo weekly wins:<BR>   First place: <FONT COLOR='#FF9900'>2</FONT>");
    EXPECT_EQ(weeklyWinsText("Player", {{5, {}}}, 5), "");
}
}
