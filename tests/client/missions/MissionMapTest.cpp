/*
 * Plays the mission map without a battle: walking, blasts, enemies, the boss, the gate, and the
 * return from a battle. A test builds a map from rows, columns and a layout text, lets the mech
 * come in with enter(), and then moves time on with tick(). In the layout, each code is followed
 * by its squares, counted from 1 along the rows, so with 3 columns ME_5 stands on row 2, column 2.
 * Many expectations are exact counts of ticks, so a change to the length of an animation shows up
 * here.
 */
#include "client/effects/KrEffecstManager.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPickups.h"
#include "client/shop/ShopTables.h"
#include "runtime/base/Chance.h"
#include "runtime/input/PointerEvent.h"
#include "tests/client/missions/TestMission.h"

#include <gmock/gmock.h>

namespace {
using MissionMap = TestMission;

// Asks before it ticks, so the result is 0 if the condition holds already. The limit of 1000 ends
// the wait for something that never happens, and the caller's comparison then fails instead of
// hanging.
int ticksUntil(KrScreenMissionBaseMap& map, const std::function<bool()>& isSo) {
    int ticks = 0;
    while (ticks < 1000 && !isSo()) {
        MissionMap::tick(map);
        ticks++;
    }
    return ticks;
}

TEST_F(MissionMap, isWalkedToWhatIsBlownUp) {
    auto& shown = map({3, 3, "SA1_2|JP_5|L1_1"}, 8);
    shown.walking->mapHitAreaClicked(1, 2);
    EXPECT_FALSE(shown.walking->isWalking()) << "nobody leads a mech that is still coming in";
    enter(shown);
    EXPECT_EQ(shown.player->playerMech->position(), shown.grid.centreOf({3, 2}));

    shown.walking->mapHitAreaClicked(1, 2);
    // The enemy on square 5 blocks the direct way, so the mech goes by (3,3) and (2,3) to (1,3):
    // three steps of 18 ticks and one tick more, 55.
    EXPECT_EQ(ticksUntil(shown, [&] { return !shown.walking->isWalking(); }), 55);
    EXPECT_EQ(shown.walking->playerSquare(), (MapSquare{1, 3}));
    // Square 3 is row 1, column 3, the same place as a number.
    EXPECT_EQ(mission().mission_playerPosition, 3);
    EXPECT_EQ(shown.player->playerMech->getDirection(), "left");
    EXPECT_EQ(shown.grid.codeAt({1, 2}), "SA1");
    // The object outlasts the arrival: it is gone 74 ticks after the click, 19 after the mech has
    // stopped beside it.
    EXPECT_EQ(ticksUntil(shown, [&] { return shown.grid.codeAt({1, 2}).empty(); }), 74 - 55);
    EXPECT_FALSE(shown.objects->objectOn({1, 2}));
}

TEST_F(MissionMap, showsAGreatBlastWhereItsCauseStood) {
    auto& shown = map({3, 3, "SX4_2|ME_7"}, 8);
    shown.objects->destroyMapObject({1, 2}, true);
    // The blast belongs to the layer of its own row, so it is looked for in row 1 and not in the
    // layer of effects.
    const auto* blast = shown.rowLayer(1).find<Container>("holder_blast");
    ASSERT_TRUE(blast);
    EXPECT_EQ(blast->position(), shown.grid.centreOf({1, 2}));
    EXPECT_GT(blast->childCount(), 0);
}

TEST_F(MissionMap, debrisFallsAroundWhatHasBurst) {
    constexpr int IT_LIES = 45;
    // The pieces fly by chance, so the seed is fixed to get the same flight in each run.
    seedChance(1); // now and then a piece bounces higher
    auto& shown = map({3, 3, "CA1_9|ME_2"}, 8);
    shown.objects->destroyMapObject({3, 3}, true);
    // The effects have a manager of their own, which is ticked here without the map.
    for (int ticks = 0; ticks < IT_LIES; ticks++) KrEffecstManager::gi()->onEnterFrameTrigger();
    ASSERT_GT(shown.mcMapEffectsHolder.childCount(), 0);
    for (int piece = 0; piece < shown.mcMapEffectsHolder.childCount(); piece++)
        EXPECT_NEAR(shown.mcMapEffectsHolder.childAt(piece)->y(), shown.grid.centreOf({3, 3}).y + 20, 40);
}

TEST_F(MissionMap, changesTheWayAfterTheStepThatIsUnderWay) {
    auto& shown = map({3, 3, "ME_1"}, 8);
    enter(shown);
    shown.walking->mapHitAreaClicked(1, 2);
    tick(shown, 5);
    shown.walking->mapHitAreaClicked(3, 3);
    // The click comes 5 ticks into the step to (2,2). That step is finished and two more lead to
    // (3,3), so three steps take 3 * 18 + 1 = 55 ticks, of which 5 have passed.
    EXPECT_EQ(ticksUntil(shown, [&] { return !shown.walking->isWalking(); }), 3 * 18 + 1 - 5);
    EXPECT_EQ(shown.walking->playerSquare(), (MapSquare{3, 3}));
}

TEST_F(MissionMap, premiumTimeThatIsBoughtOnTheWayStrengthensTheMechsOnce) {
    auto& shown = map({3, 3, "ME_1"}, 8, 2);
    KrMissionMechStats &first = *mission().mission_mechStats[0], &beaten = *mission().mission_mechStats[1];
    first.hpMax = beaten.hpMax = 501;
    first.hp = 300;
    beaten.hp = 0;
    data.setCurrentTime(1000);
    data.shopTables->premiumAccountTime = 5000;
    // The message comes twice, and the values must be the same after both. A fifth of 501 is
    // 100.2, rounded up to 101: the maximum becomes 602 and the health rises by as much, from 300
    // to 401. A beaten mech stays at 0, as the bonus must not revive it.
    for (int purchase = 1; purchase <= 2; ++purchase) {
        KrPubSub::pub(MESSAGE_PREMIUM_PACKAGE_BOUGHT, data.shopTables->premiumAccountTime);
        client.tick();
        EXPECT_EQ(first.hpMax, 602);
        EXPECT_EQ(first.hp, 401);
        EXPECT_EQ(beaten.hp, 0);
    }
    EXPECT_TRUE(shown.mcMechStats.find("txtHpBonus")->isVisible());
}

TEST_F(MissionMap, letsABeatenEnemyFallWhereItStood) {
    // Sets up what a won battle leaves behind: the enemy on (2,2), which is square 5, the player
    // on square 6 to its right and looking left, and the health after the battle in the notes. The
    // map has to take these over when it is shown.
    MissionNotes& notes = *data.missionNotes;
    notes.mission_battleEnded = notes.mission_battleEnded_playerWon = true;
    notes.mission_battleRow = notes.mission_battleColumn = 2;
    notes.mission_battleEnemyType = "ME";
    notes.mission_playerMechStatus = "stand";
    notes.mission_playerMechDirection = "left";
    notes.mission_battleEnded_mechsStats = {make<KrMissionMechStats>()};
    notes.mission_battleEnded_mechsStats[0]->hp = 40;
    mission().mission_mechStats = {make<KrMissionMechStats>()};
    mission().mission_rows = mission().mission_columns = 3;
    mission().mission_layout = "ME_5|L1_1";
    mission().mission_playerPosition = 6;

    auto& shown = show(true);
    EXPECT_FALSE(shown.player->isEntering());
    EXPECT_EQ(shown.player->playerMech->getDirection(), "left");
    // The health was carried from the notes into the mission.
    EXPECT_EQ(mission().mission_mechStats[0]->hp, 40);
    // The beaten enemy is still on the map at first and leaves its square after 30 ticks; the
    // notes are cleared so that it falls only once.
    EXPECT_EQ(ticksUntil(shown, [&] { return shown.grid.codeAt({2, 2}).empty(); }), 30);
    EXPECT_EQ(notes.mission_battleEnemyType, "");
}

TEST_F(MissionMap, offersARepairWhenTheServerKnowsOfTheLoss) {
    MissionNotes& notes = *data.missionNotes;
    // mission_playerWon is left unset here, so the map treats the battle as lost.
    notes.mission_battleEnded = true;
    notes.mission_battleEnded_mechsStats = {make<KrMissionMechStats>()};
    mission().mission_mechStats = {make<KrMissionMechStats>()};
    mission().mission_mechStats[0]->hp = 100;
    mission().mission_rows = mission().mission_columns = 3;
    mission().mission_layout = "ME_5";
    mission().mission_playerPosition = 6;
    auto& shown = show(true);
    // However long it takes, the mech stays in this state until the server's answer arrives
    // through playerLostSuccessful().
    tick(shown, 100);
    EXPECT_TRUE(shown.player->isBeingDestroyed());
    shown.enemies->playerLostSuccessful();
    tick(shown);
    EXPECT_FALSE(shown.player->isBeingDestroyed());
}

TEST_F(MissionMap, opensItsWallForOneOrTwoSquares) {
    struct Wall {
        Layout layout;
        double gateX;
        uint32_t gateSize;
    };
    // The codes fill the bottom row except for the entry. Of 21 to 25 only 23 is free, one square;
    // of 17 to 20 both 18 and 19 are free, so the gate is two squares wide and its x differs.
    for (const Wall& wall : {Wall{{5, 5, "XX_21_22_24_25|ME_1"}, -112.5, 1}, Wall{{5, 4, "XX_17_20|ME_1"}, -150, 2}}) {
        auto& shown = map(wall.layout, 18);
        EXPECT_EQ(shown.objects->mcGate->x(), wall.gateX);
        EXPECT_EQ(shown.objects->playerEntryGateSize, wall.gateSize);
        EXPECT_EQ(ticksUntil(shown, [&] { return !shown.objects->mcGate->isVisible(); }), 35);
    }
}

TEST_F(MissionMap, liesOnGroundThatFillsTheStage) {
    constexpr uint32_t THEMES = 9;
    auto& shown = map({3, 3, "ME_5"}, 8);
    // The floor is drawn anew for each theme, and its bounds must be exactly the stage, with no
    // gap and nothing beyond it.
    for (uint32_t theme = 1; theme <= THEMES; theme++) {
        mission().mission_themeID = theme;
        shown.objects->refreshFloor();
        EXPECT_EQ(shown.mcFloorHolder.bounds(nullptr), (Rect{0, 0, 800, 480})) << "theme " << theme;
    }
}

TEST_F(MissionMap, asksForAMissionThatItDoesNotKnow) {
    auto& shown = show(false);
    const auto isAsking = [&] { return client.screens().isScreenOpened(SCR_CONFIRMATION); };
    EXPECT_TRUE(isAsking());
    tick(shown);
    // The refresh came and the mission is still unknown. Asking again here would go on without
    // end.
    shown.handleRefreshedMissionData();
    EXPECT_FALSE(isAsking()) << "a server that doesn't know it, isn't asked for ever";
}

TEST_F(MissionMap, hasAFigureForEachMechOnEverySquareOfAnEnemyOnPatrol) {
    data.generalSettings = Value::object({{"missionGameplayImprovements", 1}, {"highestMissionPerStoryID", "9,9,9,9"}});
    mission().currentStoryID = 3;
    auto& shown = map({3, 7, "JP_11|TK_1"}, 18, 3);
    // Three mechs a side and two enemies on the layout make 2 * 3 = 6 figures.
    ASSERT_EQ(shown.enemies->enemies().size(), 6u);
    const auto& jeeps = shown.enemies->enemies();
    tick(shown, 200);
    const auto distance = [&](size_t one, size_t other) { return jeeps[other]->view->x() - jeeps[one]->view->x(); };
    // The last three figures belong to one enemy and keep 15 apart even after 200 ticks of patrol.
    EXPECT_EQ(distance(3, 4), 15);
    EXPECT_EQ(distance(4, 5), 15);
    EXPECT_EQ(shown.objects->getMapStepCodeForWalking({2, 4}), "") << "the player may go there";
    // Removing one enemy takes all three of its figures, so 6 become 3.
    shown.objects->destroyMapObject({2, 4}, false);
    EXPECT_EQ(shown.enemies->enemies().size(), 3u);
}

TEST_F(MissionMap, throwsBackWhoComesForTheBossBeforeTheOthers) {
    auto& shown = map({3, 3, "BS_5|ME_1"}, 9);
    enter(shown);
    // The boss stands on square 5 while an enemy on square 1 is left, so the mech is turned away
    // instead of starting a battle.
    shown.walking->mapHitAreaClicked(2, 2);
    EXPECT_LT(ticksUntil(shown, [&] { return shown.enemies->isBossStomping(); }), 30);
    // The boss's usual picture is hidden while it stomps and has to come back afterwards, or the
    // square would look empty.
    EXPECT_FALSE(shown.objects->objectOn({2, 2})->mcGrp->isVisible());
    EXPECT_EQ(ticksUntil(shown, [&] { return !shown.enemies->isBossStomping(); }), 24) << "one has passed";
    EXPECT_EQ(shown.walking->playerSquare(), (MapSquare{3, 3}));
    EXPECT_EQ(shown.player->playerMech->position(), shown.grid.centreOf({3, 3}));
    EXPECT_TRUE(shown.objects->objectOn({2, 2})->mcGrp->isVisible());
    EXPECT_FALSE(shown.enemies->isStartingBattle());
}

TEST_F(MissionMap, showsWhatABossSaysBelowTheTopBar) {
    auto& shown = map({7, 3, "BS_2|ME_1"}, 20);
    enter(shown);
    shown.enemies->tauntPlayer({1, 2});
    // The bubble was added last and so is the last child; its height is read after a tick because
    // the map places it.
    const Node& bubble = *shown.children().back();
    tick(shown);
    EXPECT_EQ(bubble.y(), 48);
}

TEST_F(MissionMap, showsWhatTheUpperRowsBringBelowTheTopBar) {
    constexpr int HIGHEST_AFTER = 24;
    auto& shown = map({7, 3, "L1_2|ME_1"}, 20);
    enter(shown);
    shown.pickups->createFlyingReward("mcFlyingGold", 120, {1, 2});
    tick(shown, HIGHEST_AFTER);
    // Taken once, since the iterator that is found and the end it is compared with must come from
    // the same container.
    const auto effects = shown.mcMapEffectsHolder.children(); // dust, too
    const auto gold = std::ranges::find_if(effects, [](const Ref<Node>& effect) {
        const Clip* clip = dynamic_cast<const Clip*>(effect.get());
        return clip && clip->designName() == "mcFlyingGold";
    });
    ASSERT_NE(gold, effects.end());
    // Compared on the stage and not within the holder, as the map itself may be shifted.
    EXPECT_NEAR(shown.mcMapEffectsHolder.toGlobal((*gold)->position()).y, 65, 5);
}

TEST_F(MissionMap, sendsAnotherMechOnInTheMiddleOfAStep) {
    mission().currentStoryID = 1;
    auto& shown = map({3, 3, "ME_1"}, 8, 2);
    enter(shown);
    shown.player->setPose("stand", "left"); // to what it has blown up before
    shown.walking->mapHitAreaClicked(1, 2);
    tick(shown, 7);
    // Holding the old figure keeps it alive after it is replaced, so its position and step can
    // still be compared.
    const Ref<KrMapMech> before = shown.player->playerMech;
    mission().mission_mechStats[1]->hp = 0;
    Clip& tabs = shown.mcMechStats.child("mcMech2V2Tabs");
    Node& second = tabs.child("mcTab2HitArea");
    second.dispatch(POINTER_CLICK);
    EXPECT_EQ(shown.player->playerMech, before) << "it is beaten";
    mission().mission_mechStats[1]->hp = 50;
    second.dispatch(POINTER_CLICK);
    // Mech ids count from 1 and the stats from 0, so the mech at index 1 has id 2.
    EXPECT_EQ(mission().missionCurrentMechID, 2u);
    EXPECT_NE(shown.player->playerMech, before);
    EXPECT_EQ(shown.player->playerMech->position(), before->position());
    const auto state = shown.player->playerMech->exportMechState();
    // The new figure goes on with the same step; starting at 0 would make it jump or walk too far.
    EXPECT_EQ(state.walkingFrameCounter, before->exportMechState().walkingFrameCounter);
    EXPECT_EQ(state.status, "walk");
    EXPECT_EQ(state.direction, "up");
}
} // namespace
