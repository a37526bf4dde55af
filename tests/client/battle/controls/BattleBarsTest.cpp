/*
 * Checks what is laid over a battle: speech bubbles, shouts, the emote panel, the marked reach of
 * the opponent, finishing moves and the lower bar. Much of it changes with time, so the tests
 * drive ticks or the client's loop by hand and look at the state before and after each change.
 * Where a control speaks to the bars, the notes of NotingScreen show what they were told.
 */
#include "client/battle/PlayerBattles.h"
#include "client/battle/controls/KrBattleAnnouncer.h"
#include "client/battle/controls/KrChatBubble.h"
#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"
#include "client/battle/controls/KrScreenBattleInterfaceEmotes.h"
#include "client/battle/field/BattleInspection.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "tests/client/battle/TestBattle.h"

#include <gmock/gmock.h>

namespace {
using testing::Contains;

struct BattleBarsTest : TestBattle {};

TEST_F(BattleBarsTest, aBubbleStaysOnTheScreenAndClosesByItself) {
    const auto bubble = make<KrChatBubble>();
    bubble->initialize();
    bubble->showNewMessage("HELLO");
    EXPECT_LT(bubble->y() + bubble->height(), 0) << "a frame may be drawn before its mech's place is known";
    // Counts the ticks until the bubble closes; the limit of 1000 ends the loop if it doesn't.
    const auto ticksShown = [&](double x) {
        int ticks = 0;
        for (; bubble->messageActive() && ticks < 1000; ++ticks) bubble->onEnterFrameTrigger({x, 200});
        return ticks;
    };
    // This tick places the bubble and isn't in the counts below. HELLO is therefore ticked 123
    // times in all, and the message with two rows 185 times.
    bubble->onEnterFrameTrigger({5, 200});
    // So close to the edge, the bubble is held at 0 instead of running off to the left.
    EXPECT_EQ(bubble->x(), 0);
    EXPECT_EQ(bubble->y(), 200 - 27) << "one row";
    EXPECT_EQ(ticksShown(400), 119 + 3);
    bubble->showNewMessage("WAKE ME UP WHEN<BR>YOU'RE READY");
    bubble->onEnterFrameTrigger({799, 200});
    // The second row adds its height of 19 to the 27 of a single one.
    EXPECT_EQ(bubble->y(), 200 - 46);
    EXPECT_EQ(bubble->child("txtMessage").operator TextField&().rowHeight(0), 19) << "the last row is on the background, too";
    EXPECT_LT(bubble->x(), 700);
    EXPECT_EQ(ticksShown(400), 179 + 5);
}

/// What is shown in the same moment has to make room already.
TEST_F(BattleBarsTest, theArenaShoutsFromTheFirstMoment) {
    const auto announcer = make<KrBattleAnnouncer>();
    EXPECT_FALSE(announcer->isShouting());
    // With or without wiggling, a shout lasts beyond 1500 and is gone by 2500.
    for (const bool wiggles : {true, false}) {
        announcer->shout("ENERGY BREAK", {.wiggles = wiggles});
        EXPECT_TRUE(announcer->isShouting());
        client.loop.advance(1500);
        EXPECT_TRUE(announcer->isShouting());
        client.loop.advance(1000);
        EXPECT_FALSE(announcer->isShouting());
    }
}

TEST_F(BattleBarsTest, emotesNeedAMoment) {
    data.gameType = KrDataManager::GAME_TYPE_PVP;
    client.screens().addScreen(SCR_BATTLE_INTERFACE_EMOTES, false);
    auto& emotes = *client.screens().getScreen<KrScreenBattleInterfaceEmotes>(SCR_BATTLE_INTERFACE_EMOTES);
    emotes.refreshScreen();
    // 30 ticks are enough for the panel to open or close completely.
    const auto slide = [&] {
        for (int tick = 0; tick < 30; ++tick) emotes.onEnterFrameTrigger();
    };
    const auto isReady = [&] { return dynamic_cast<KrButtonEmote&>(*emotes.getMember("btnEmote3")).buttonCore->isButtonEnabled(); };
    client.client->addChild(&emotes); // the upper bar is a stand-in
    emotes.openMe();
    emotes.emoteClicked(3);
    EXPECT_EQ(emotes.getStatus(), "opening") << "a sliding panel takes no taps";
    slide();
    EXPECT_TRUE(isReady());
    // Sending an emote closes the panel and locks the buttons for a while: after two slides, 60
    // ticks, they are still locked, and 150 ticks later they are free.
    emotes.emoteClicked(3);
    EXPECT_EQ(emotes.getStatus(), "closing");
    slide();
    client.client->addChild(&emotes);
    emotes.openMe();
    slide();
    EXPECT_FALSE(isReady());
    for (int tick = 0; tick < 150; ++tick) emotes.onEnterFrameTrigger();
    EXPECT_TRUE(isReady());
    emotes.chatDisableClicked();
    EXPECT_FALSE(isReady());

    emotes.refreshScreen();
    // Closed again before it could slide open, the panel has to end up closed, even though it is
    // added to the client twice more.
    emotes.openMe();
    emotes.closeMe(); // the last mech has fallen
    client.client->addChild(&emotes);
    slide();
    client.client->addChild(&emotes);
    slide();
    EXPECT_EQ(emotes.getStatus(), "closed");
    TextField& line = emotes.child("txtChatInput");
    line.setText("better not");
    emotes.chatEnterClicked();
    EXPECT_EQ(line.text(), "better not") << "nobody sends what was put away";

    emotes.chatEnableClicked();
    data.gameType = KrDataManager::GAME_TYPE_PVE; // no server repeats what is said
    // Empties the notes, so that the count below covers just these two messages.
    NotingScreen::takeNotes();
    for (const char* said : {"gg", " "}) {
        line.setText(said);
        emotes.sendChatMessageClicked();
    }
    const auto notes = NotingScreen::takeNotes();
    EXPECT_EQ(std::ranges::count_if(notes, [](const auto& note) { return note.find("sendMessageSuccess") != note.npos; }), 1)
        << "blanks say nothing";
}

TEST_F(BattleBarsTest, theOpponentsReachEndsWithTheField) {
    // The reach begins one step beyond base and spans addon steps towards the player, cut off at
    // steps 0 and 9. From 6 towards 8 with base 2 and addon 3 it would be 9 to 11, of which 9 is
    // left. From 1 towards 0 with base 3 it would begin at -3, so nothing is left. An addon of 999
    // gives no reach at all.
    const struct {
        int32_t opponent, player, base, addon, first, steps;
    } cases[]{{5, 2, 0, 1, 4, 1}, {6, 8, 2, 3, 9, 1}, {1, 0, 0, 4, 0, 1}, {1, 0, 3, 2, 0, 0}, {2, 6, 1, 2, 4, 2}, {5, 2, 0, 999, 0, 0}};
    for (const auto& [opponent, player, base, addon, first, steps] : cases) {
        const auto reach = BattleInspection::getOpponentReach(opponent, player, base, addon, 10);
        EXPECT_EQ(reach.steps, steps) << opponent << " to " << player;
        // Without any steps, firstStep has no meaning and isn't compared.
        EXPECT_TRUE(steps == 0 || reach.firstStep == first) << opponent << " to " << player;
    }
}

TEST_F(BattleBarsTest, aDefeatedMechWaitsForItsFinish) {
    battle.fight.defender().HP = 0;
    battle.finishMoves->allowFinishMoves = true;
    battle.finishMoves->awaitFinishMove();
    EXPECT_THAT(NotingScreen::takeNotes(), Contains("BattleInterfaceTop.playFinishMoveTitle"));
    client.screens().tell(SCR_BATTLE, "showFinishMovesInterface");
    EXPECT_THAT(NotingScreen::takeNotes(), Contains("BattleInterfaceBottom.showSpecificInterfaceType finish"));
    // The kinds of finish run from 1 to 8, so 9 is ignored and the wait goes on.
    battle.finishMoves->activateFinishMove(9);
    EXPECT_TRUE(battle.finishMoves->waitingForFinishMove);
    battle.finishMoves->activateFinishMove(1);
    EXPECT_FALSE(battle.finishMoves->waitingForFinishMove);
}

/// It would wait there for ever, with the choice out of sight.
TEST_F(BattleBarsTest, theAutopilotIsNotOfferedWhileAFinishIsChosen) {
    const auto bar = make<KrScreenBattleInterfaceBottom>();
    bar->initialize();
    bar->refreshScreen();
    const Node& panel = bar->child("mcAutoplayAndGameSpeedPanel");
    // Puts the whole panel away until the next battle brings it back.
    bar->endAutopilot();
    EXPECT_FALSE(panel.isVisible());
    bar->newBattleStarted();
    EXPECT_TRUE(panel.isVisible());
}

/// Most count at once, and the next one may follow: the row had flickered at each of them.
TEST_F(BattleBarsTest, theRowTurnsGreyOnlyWhereAnActionTakesTime) {
    const auto bar = make<KrScreenBattleInterfaceBottom>();
    bar->initialize();
    bar->refreshScreen();
    data.myProfile()->battles->winsVSComputer = 9; // a beginner's row has a weapon in any case
    // The grey cover of one button stands for the whole row.
    const Container& grey = dynamic_cast<Clip&>(*bar->getMember("btn2")).child("disabledEffect");
    const auto isGreyAfter = [&](int ticks) {
        while (ticks-- > 0) bar->onEnterFrameTrigger();
        return grey.isVisible();
    };
    // Disabling starts a delay: after 1 tick the row isn't grey yet, after 10 it is. Enabling it
    // within the delay calls the change off, which prevents the flicker.
    bar->enableInterface();
    bar->disableInterface();
    EXPECT_FALSE(isGreyAfter(1));
    bar->enableInterface();
    EXPECT_FALSE(isGreyAfter(10));
    bar->disableInterface();
    EXPECT_TRUE(isGreyAfter(10));
    bar->enableInterface();
    EXPECT_FALSE(isGreyAfter(1));
    // The row had been grey and was then enabled for a single tick, so it turns grey at once,
    // without the delay. After 10 ticks enabled, the delay applies again.
    bar->disableInterface();
    EXPECT_TRUE(grey.isVisible()) << "the next action had been chosen already";
    bar->enableInterface();
    EXPECT_FALSE(isGreyAfter(10));
    bar->disableInterface();
    EXPECT_FALSE(grey.isVisible());
}
}
