/*
 * Plays battles on a field of ten steps and checks the rules move by move, then lets made-up
 * players fight to the end. Each test builds two sides from the same constant items and passes
 * actions to act, which refuses them with a reason or carries them out and passes the turn when
 * the action points are spent. The side that begins has one action, later turns have two. What
 * happened is read either from the sides' state or from the calls that the battle collects, which
 * takeCalls hands out once.
 */
#include "localserver/battle/ArenaTactics.h"
#include "localserver/players/ArenaPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/value/Json.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using Kind = ArenaAction::Kind;
using Refusal = ArenaBattle::Refusal;

namespace {
ArenaItem item(std::string_view json) { return ArenaItem(readJson(json)); }

// The mechs below keep pointers to these items, so they must outlive every battle.
const ArenaItem TORSO = item(R"({"type": "torso", "HPBase": 100, "energyBase": 50, "energyAddon": 20, "heatBase": 50, "heatAddon": 20})");
const ArenaItem LEG = item(R"({"type": "leg", "stepsPerWalk": 1, "stepsPerJump": 3, "damageBase": 5, "rangeAddon": 1, "push": 1})");
// With rangeBase 1 it can't hit the neighbouring step, whereas the leg reaches just that one.
const ArenaItem CANNON =
    item(R"({"type": "sideWeapon", "damageBase": 30, "rangeBase": 1, "rangeAddon": 4, "costEnergy": 10, "costHeat": 15})");
// One hit brings 65 heat, more than the 50 that the torso holds, so it forces a shutdown.
const ArenaItem FURNACE = item(R"({"type": "sideWeapon", "damageBase": 1, "rangeAddon": 9, "damageHeat": 65})");
const ArenaItem DRONE = item(R"({"type": "drone", "damageBase": 7, "rangeAddon": 9, "uses": 1})");

ArenaMech mech() {
    return ArenaMech({{"torso", &TORSO},
                      {"leg", &LEG},
                      {"sideWeapon1", &CANNON},
                      {"sideWeapon2", &CANNON},
                      {"sideWeapon3", &FURNACE},
                      {"drone", &DRONE}});
}
ArenaBattle::Side side(int32_t step, int mechs = 1) { return {.mechs = std::vector<ArenaMech>(size_t(mechs), mech()), .step = step}; }
ArenaAction fire(std::string slot) { return {.kind = Kind::Fire, .slot = std::move(slot)}; }

// Empties the battle's list of calls, so each use shows only what has happened since the last.
std::vector<std::string> namesOf(ArenaBattle& battle) {
    std::vector<std::string> names;
    for (const auto& call : battle.takeCalls()) names.push_back(call.name.substr(std::string_view("KRV_BATTLE_").size()));
    return names;
}
}

TEST(ArenaBattle, passesTheTurnWhenAllActionsAreSpent) {
    ArenaBattle battle(10, side(2), side(5));
    EXPECT_EQ(battle.act(1, {}), Refusal::NotYourTurn);
    EXPECT_EQ(battle.act(0, fire("sideWeapon1")), Refusal::None) << "whoever begins has one action";
    EXPECT_EQ(battle.side(1).mech().hitPoints, 70);
    // 50 - 10 = 40, and 20 more would make 60, but the torso holds no more than 50.
    EXPECT_EQ(battle.side(0).mech().energy, 50) << "40 were left, and 20 come back";
    EXPECT_THAT(namesOf(battle), ElementsAre("FIRE_WEAPON", "ENERGY_REGENERATION"));

    EXPECT_EQ(battle.act(1, fire("sideWeapon1")), Refusal::None);
    // A refused action costs nothing: after all the refusals here the jump is still carried out as
    // the second action.
    EXPECT_EQ(battle.act(1, fire("sideWeapon1")), Refusal::NotAllowed) << "a weapon fires once a turn";
    EXPECT_EQ(battle.act(1, fire("topWeapon1")), Refusal::NoSuchItem);
    EXPECT_EQ(battle.act(1, fire("leg")), Refusal::NotInRange);
    // From step 5 to 3 is a distance of 2, and the leg walks only 1.
    EXPECT_EQ(battle.act(1, {.kind = Kind::Walk, .step = 3}), Refusal::NotInRange);
    EXPECT_EQ(battle.act(1, {.kind = Kind::Jump, .step = 2}), Refusal::NotInRange) << "somebody stands there";
    EXPECT_EQ(battle.act(1, {.kind = Kind::Jump, .step = 3}), Refusal::None);
    EXPECT_EQ(battle.current(), 0u);
    // The mechs stand on steps 2 and 3, at a distance of 1. That suits the leg, whose push of 1
    // then moves the other from 3 to 4.
    EXPECT_EQ(battle.act(0, fire("sideWeapon1")), Refusal::NotInRange) << "too near";
    EXPECT_EQ(battle.act(0, fire("leg")), Refusal::None);
    EXPECT_EQ(battle.side(1).step, 4) << "stomped away";
}

TEST(ArenaBattle, hitsAsHardAsAMechIs) {
    ArenaBattle::Side strong = side(2);
    strong.mechs[0].damageRatio = 1.55;
    ArenaBattle battle(10, strong, side(5));
    battle.act(0, fire("sideWeapon1"));
    // 30 * 1.55 = 46.5, rounded to 47.
    EXPECT_EQ(battle.side(1).mech().hitPoints, 100 - 47);
    // An empty action just spends a point, and two of them end the turn.
    battle.act(1, {});
    battle.act(1, {});
    battle.act(0, fire("sideWeapon3"));
    // The ratio applies to heat as well: 65 * 1.55 = 100.75, rounded to 101. The second action is
    // still open, so nothing has cooled yet.
    EXPECT_EQ(battle.side(1).mech().heat, 101);
}

TEST(ArenaBattle, coolsWhoeverIsTooHotAndFiresDrones) {
    ArenaBattle battle(10, side(2), side(5));
    battle.act(0, fire("sideWeapon3"));
    EXPECT_THAT(namesOf(battle), ElementsAre("FIRE_WEAPON", "ENERGY_REGENERATION", "SHUTDOWN")) << "one action is enough";
    // Cooling by 20 brings 65 down to 45, below the limit of 50, and costs one of the two actions.
    EXPECT_EQ(battle.side(1).actionPoints, 1);
    battle.act(1, {.kind = Kind::Drone});
    // Switching the drone on spends the last action; the drone then fires as the turn ends, before
    // energy comes back.
    EXPECT_THAT(namesOf(battle), ElementsAre("DRONE_ACTIVATE", "FIRE_WEAPON", "ENERGY_REGENERATION"));
    EXPECT_FALSE(battle.side(1).mech().isDroneOn) << "it has no more uses";
    battle.act(0, fire("sideWeapon3"));
    battle.act(0, {});
    battle.act(1, fire("sideWeapon3"));
    // Drops the earlier calls, so that the first one left belongs to the timer.
    battle.takeCalls();
    battle.timeIsUp();
    EXPECT_EQ(namesOf(battle).front(), "TIMER_ENDED");
}

TEST(ArenaBattle, bringsTheNextMechAndEndsWithTheLast) {
    ArenaBattle battle(10, side(2), side(5, 2));
    for (int shots = 0; shots < 4; ++shots) {
        while (battle.current() != 0) battle.act(1, {});
        // The second cannon is for the second action of a turn, when the first has already fired.
        battle.act(0, fire(battle.mayFire("sideWeapon1") == Refusal::None ? "sideWeapon1" : "sideWeapon2"));
    }
    EXPECT_EQ(battle.state()["player2"]["mechID"], 2);
    // Four shots of 30 make 120 against 100 hit points; the surplus of 20 isn't passed on to the
    // next mech.
    EXPECT_EQ(battle.side(1).mech().hitPoints, 100);
    // The bound of 40 lets the test fail instead of running for ever if nobody wins.
    for (int turns = 0; turns < 40 && !battle.isOver(); ++turns)
        battle.act(battle.current(),
                   battle.current() == 0 && battle.mayFire("sideWeapon1") == Refusal::None ? fire("sideWeapon1") : ArenaAction());
    EXPECT_TRUE(battle.isOver());
    EXPECT_EQ(battle.winner(), 0u);
    EXPECT_EQ(battle.act(battle.current(), {}), Refusal::NotYourTurn);
}

/// Whatever made-up players carry and do, somebody wins, and nobody leaves the field or stands on the other.
TEST(ArenaBattle, isWonBySomebody) {
    // A fixed seed gives the same choices in each run, so a failure can be repeated.
    seedChance(3);
    for (const ArenaPlayer& player : madeUpPlayers()) {
        const ArenaPlayer& opponent = findMadeUpOpponent(player);
        ArenaBattle::Side own{.step = 3}, other{.step = 6};
        for (const uint32_t mechID : {1, 2}) {
            ASSERT_TRUE(player.isReady(mechID)) << player.name;
            own.mechs.emplace_back(player.items(mechID));
            other.mechs.emplace_back(opponent.items(mechID));
        }
        ArenaBattle battle(10, own, other);
        for (int actions = 0; !battle.isOver() && actions < 2000; ++actions) {
            const size_t current = battle.current();
            // If the chosen action is refused, an empty one is played in its place, so the battle
            // still moves on.
            if (battle.act(current, chooseArenaAction(battle)) != Refusal::None) battle.act(current, {});
            ASSERT_NE(battle.side(0).step, battle.side(1).step);
            for (const size_t side : {0, 1}) ASSERT_TRUE(battle.side(side).step >= 0 && battle.side(side).step < 10);
        }
        EXPECT_TRUE(battle.isOver()) << player.name << " and " << opponent.name << " fight for ever";
    }
    // Later tests shouldn't draw from the seeded source.
    setChance({});
}
