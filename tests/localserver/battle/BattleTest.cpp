/*
 * Plays small battles on a line of numbered steps and checks whose turn it is, what a hit, a floor
 * or an ability changes, and which calls are queued. A few items are built once; mech() and side()
 * make fresh fighters of them, and act() takes one action after another. Whoever begins has one
 * action in the first turn, later turns have two, so a single act() often ends a turn. takeCalls()
 * empties the queue, so a look at it shows what happened since the last one.
 */
#include "localserver/ClientLink.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/battle/LiveBattle.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/value/Json.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using Kind = TurnAction::Kind;
using Refusal = Battle::Refusal;

namespace {
BattleItem item(std::string_view json) { return BattleItem(readJson(json)); }

// The expectations follow from these figures: 100 hit points, at most 50 energy with 20 back at
// the end of a turn, and a heat limit of 50 with 20 cooled at a time.
const BattleItem TORSO = item(R"({"type": "torso", "HPBase": 100, "energyBase": 50, "energyAddon": 20, "heatBase": 50, "heatAddon": 20})");
const BattleItem LEG = item(R"({"type": "leg", "stepsPerWalk": 1, "stepsPerJump": 3, "damageBase": 5, "rangeAddon": 1, "push": 1})");
const BattleItem CANNON =
    item(R"({"type": "sideWeapon", "damageBase": 30, "rangeBase": 1, "rangeAddon": 4, "costEnergy": 10, "costHeat": 15})");
const BattleItem FURNACE = item(R"({"type": "sideWeapon", "damageBase": 1, "rangeAddon": 9, "damageHeat": 65})");
const BattleItem RAM = item(R"({"type": "sideWeapon", "damageBase": 30, "rangeAddon": 9, "push": 2, "resist1": 4, "damageEnergy": 20})");
const BattleItem KIT = item(R"({"type": "kit", "HPBase": 30, "heatBase": 50, "resist2": 7})");
const BattleItem DRONE = item(R"({"type": "drone", "damageBase": 7, "rangeAddon": 9, "uses": 1})");

BattleMech mech() {
    return BattleMech({{"torso", &TORSO},
                       {"leg", &LEG},
                       {"sideWeapon1", &CANNON},
                       {"sideWeapon2", &CANNON},
                       {"sideWeapon3", &FURNACE},
                       {"drone", &DRONE}});
}
Battle::Side side(int32_t step, int mechs = 1) { return {.mechs = std::vector<BattleMech>(size_t(mechs), mech()), .step = step}; }
TurnAction fire(std::string slot) { return {.kind = Kind::Fire, .slot = std::move(slot)}; }

std::vector<std::string> namesOf(Battle& battle) {
    std::vector<std::string> names;
    for (const auto& call : battle.takeCalls()) names.push_back(call.name.substr(std::string_view("KRV_BATTLE_").size()));
    return names;
}
}

TEST(Battle, passesTheTurnWhenAllActionsAreSpent) {
    Battle battle(10, side(2), side(5));
    EXPECT_EQ(battle.act(1, {}), Refusal::NotYourTurn);
    EXPECT_EQ(battle.act(0, fire("sideWeapon1")), Refusal::None) << "whoever begins has one action";
    EXPECT_EQ(battle.side(1).mech().hitPoints, 70);
    EXPECT_EQ(battle.side(0).mech().energy, 50) << "40 were left, and 20 come back";
    EXPECT_THAT(namesOf(battle), ElementsAre("FIRE_WEAPON", "ENERGY_REGENERATION"));

    EXPECT_EQ(battle.act(1, fire("sideWeapon1")), Refusal::None);
    // The refusals from here on cost no action: the second action of this turn is still there for
    // the jump to step 3.
    EXPECT_EQ(battle.act(1, fire("sideWeapon1")), Refusal::NotAllowed) << "a weapon fires once a turn";
    EXPECT_EQ(battle.act(1, fire("topWeapon1")), Refusal::NoSuchItem);
    EXPECT_EQ(battle.act(1, fire("leg")), Refusal::NotInRange);
    EXPECT_EQ(battle.act(1, {.kind = Kind::Walk, .step = 3}), Refusal::NotInRange);
    EXPECT_EQ(battle.act(1, {.kind = Kind::Jump, .step = 2}), Refusal::NotInRange) << "somebody stands there";
    EXPECT_EQ(battle.act(1, {.kind = Kind::Jump, .step = 3}), Refusal::None);
    EXPECT_EQ(battle.current(), 0u);
    EXPECT_EQ(battle.act(0, fire("sideWeapon1")), Refusal::NotInRange) << "too near";
    EXPECT_EQ(battle.act(0, fire("leg")), Refusal::None);
    EXPECT_EQ(battle.side(1).step, 4) << "stomped away";
}

TEST(Battle, hitsAsHardAsAMechIs) {
    Battle::Side strong = side(2);
    strong.mechs[0].damageRatio = 1.55;
    Battle battle(10, strong, side(5));
    battle.act(0, fire("sideWeapon1"));
    // 30 * 1.55 is 46.5, and the half is rounded up to 47.
    EXPECT_EQ(battle.side(1).mech().hitPoints, 100 - 47);
    battle.act(1, {});
    battle.act(1, {});
    battle.act(0, fire("sideWeapon3"));
    // 65 * 1.55 is 100.75, rounded to 101. Side 0 still has an action left, so the heat is seen
    // before a shutdown cools it.
    EXPECT_EQ(battle.side(1).mech().heat, 101);
}

TEST(Battle, coolsWhoeverIsTooHotAndFiresDrones) {
    Battle battle(10, side(2), side(5));
    battle.act(0, fire("sideWeapon3"));
    EXPECT_THAT(namesOf(battle), ElementsAre("FIRE_WEAPON", "ENERGY_REGENERATION", "SHUTDOWN")) << "one action is enough";
    // 65 heat less 20 is 45, within the limit of 50, so the shutdown takes one of the two actions
    // and leaves the other.
    EXPECT_EQ(battle.side(1).actionPoints, 1);
    battle.act(1, {.kind = Kind::Drone});
    EXPECT_THAT(namesOf(battle), ElementsAre("DRONE_ACTIVATE", "FIRE_WEAPON", "ENERGY_REGENERATION"));
    EXPECT_FALSE(battle.side(1).mech().isDroneOn) << "it has no more uses";
    battle.act(0, fire("sideWeapon3"));
    battle.act(0, {});
    battle.act(1, fire("sideWeapon3"));
    battle.takeCalls();
    battle.timeIsUp();
    EXPECT_EQ(namesOf(battle).front(), "TIMER_ENDED");
}

TEST(Battle, leavesAnActionToWhomTheFloorCoolsEnough) {
    for (const auto& [floor, actions] : {std::pair("HC", 1), std::pair("ER", 2)}) { // the latter cools nobody, and his whole turn is lost
        Battle::Side hot = side(5);
        // This is 50 + 20 + 5 = 75. An ordinary cooling by 20 leaves 55, still too hot, and the
        // second action goes as well; "HC" cools by 30, leaves 45, and saves one action.
        hot.mech().heat = hot.mech().heatMax + hot.mech().heatCooling + 5;
        Battle battle({10, {{5, BattleGround::floor(floor)}}}, side(2), hot);
        battle.act(0, {});
        EXPECT_EQ(namesOf(battle).back(), actions == 1 ? "SHUTDOWN" : "ENERGY_REGENERATION") << floor;
        EXPECT_EQ(battle.current(), actions == 1 ? 1u : 0u) << floor;
    }
}

/// Clients show the lost turn first, and begin the next one with a full clock.
TEST(Battle, givesAWholeTurnToWhoFollowsOneWhoWasTooHot) {
    // Nobody acts here: the computer is kept asleep, so the turns of side 0 end by the clock
    // alone, and ends notes the seconds at which that happens.
    struct Sleepers final : LiveBattle {
        Sleepers() : LiveBattle({}) {
            Battle::Side hot = side(5);
            hot.mech().heat = 1000;
            prepare(Battle(10, side(2), hot));
            play({.turn = 30});
        }
        bool isComputerAwake() override { return false; }
        void happened(const Battle::Call& call) override {
            if (call.name == "KRV_BATTLE_TIMER_ENDED") ends.push_back(Loop::current().now() / 1000);
        }
        void ended(size_t, size_t) override {}
        std::vector<double> ends;
    };
    // Virtual time moves with advance(), so nobody waits 100 seconds. The loop is declared before
    // the battle that uses it, and is therefore destroyed after it.
    Loop loop(Loop::Time::Virtual);
    const auto sleepers = make<Sleepers>();
    loop.advance(100'000);
    ASSERT_GE(sleepers->ends.size(), 2u);
    // The next turn of side 0 lasts its full 30 seconds and starts only after the lost turn has
    // been shown, which adds at least 5.
    EXPECT_GE(sleepers->ends[1] - sleepers->ends[0], 35);
}

/// The first one, on step 2, is hurt and hot; the other one, on step 5, resists 10.
struct BattleTerms : testing::Test {
    // Battles work on copies of own and other, so each case of a table starts from these same
    // figures. Mechs hold the address of ram, however, so a change to it also reaches a battle
    // that has begun.
    BattleTerms() {
        own.mech().hitPoints = 50;
        own.mech().energy = 10;
        own.mech().heat = 40;
        own.mech().items["topWeapon1"] = &ram;
        other.mech().resistances = {10, 10, 10};
        other.mech().heatMax = 200;
    }
    BattleItem ram = RAM;
    Battle::Side own = side(2, 2), other = side(5);
    const TurnAction cannon = fire("sideWeapon1"), furnace = fire("sideWeapon3"), coolDown = {};
};
/// What a case looks at.
using Figure = int32_t BattleMech::*;

TEST_F(BattleTerms, changeWithTheFloor) {
    constexpr Figure HP = &BattleMech::hitPoints, HEAT = &BattleMech::heat, ENERGY = &BattleMech::energy;
    struct Case {
        const char* floor;
        int32_t step;
        TurnAction action;
        size_t side;
        Figure figure;
        int32_t expected;
    };
    // Without effect the cannon does 30 - 10 resistance = 20 damage and leaves 80, as D1 does
    // under the one who is hit. Under the one who fires, the figures fit a quarter more, rounded
    // up, before resistance: 37.5 becomes 38 and leaves 72, 65 heat becomes 82, and 20 energy
    // becomes 25.
    for (const Case& test :
         {Case{"D1", 2, cannon, 1, HP, 72}, Case{"D2", 2, cannon, 1, HP, 80}, Case{"D1", 5, cannon, 1, HP, 80},
          Case{"DH", 2, furnace, 1, HEAT, 82}, Case{"DE", 2, fire("topWeapon1"), 1, ENERGY, 25}, Case{"IR", 5, cannon, 1, HP, 70},
          Case{"RI", 5, cannon, 1, HP, 99}, Case{"RD", 5, cannon, 1, HP, 30}, Case{"RD", 2, cannon, 1, HP, 80},
          Case{"ER", 2, coolDown, 0, ENERGY, 40}, Case{"HC", 2, coolDown, 0, HEAT, 10}, Case{"RH", 2, coolDown, 0, HP, 100}}) {
        // The single action ends the turn of side 0, so its energy is already regenerated: 10 +
        // 20, and 10 more on ER, make 40. Side 1 has regenerated nothing yet.
        Battle battle({10, {{test.step, BattleGround::floor(test.floor)}}}, own, other);
        EXPECT_EQ(battle.act(0, test.action), Refusal::None);
        EXPECT_EQ(battle.side(test.side).mech().*test.figure, test.expected) << test.floor << " on " << test.step;
    }
}

TEST_F(BattleTerms, changeWithSpecialAbilities) {
    // Runs one battle in which the ability is certain to happen. The likelihood goes back to 0
    // only after act(), because the abilities of ram are read through its address, but before the
    // next case, which must not inherit it.
    const auto numbersAfter = [&](BattleAbility ability, BattleAbilities& carrier, const TurnAction& action, auto&& check) {
        carrier.likelihood(ability) = 100;
        Battle battle(10, own, other);
        EXPECT_EQ(battle.act(0, action), Refusal::None);
        carrier.likelihood(ability) = 0;
        const std::string number = std::to_string(int(ability));
        check(battle, "with ability " + number);
        EXPECT_TRUE(std::ranges::any_of(battle.takeCalls(), [&](const auto& call) { return call.fields["specialAbilities"][0] == number; }))
            << number;
    };
    constexpr Figure HP = &BattleMech::hitPoints, HEAT = &BattleMech::heat, ENERGY = &BattleMech::energy;
    struct Case {
        BattleAbility ability;
        BattleAbilities& carrier;
        TurnAction action;
        size_t side;
        Figure figure;
        int32_t expected;
    };
    BattleAbilities &mine = own.mech().abilities, &others = other.mech().abilities;
    const TurnAction attack = fire("topWeapon1");
    // For comparison, the ram without abilities does 30 - 10 = 20 damage and takes 20 energy. A
    // critical hit fits 30 * 1.5 - 10 = 35 and leaves 65; the heat shield halves 65 to 32, rounded
    // down.
    for (const Case& test :
         {Case{BattleAbility::CriticalHit, ram.abilities, attack, 1, HP, 65},
          Case{BattleAbility::IgnoreResistance, ram.abilities, attack, 1, HP, 70},
          Case{BattleAbility::DamageShield, others, attack, 1, HP, 86},
          Case{BattleAbility::EnergyDamageShield, others, attack, 1, ENERGY, 40},
          Case{BattleAbility::HeatDamageShield, others, furnace, 1, HEAT, 32},
          Case{BattleAbility::IncreasedEnergyRegeneration, mine, coolDown, 0, ENERGY, 40},
          Case{BattleAbility::IncreasedHeatCooling, mine, coolDown, 0, HEAT, 10}, Case{BattleAbility::Repair, mine, coolDown, 0, HP, 55}})
        numbersAfter(test.ability, test.carrier, test.action, [&](const Battle& battle, const std::string& which) {
            EXPECT_EQ(battle.side(test.side).mech().*test.figure, test.expected) << which;
        });
    numbersAfter(BattleAbility::ResistanceDrainShield, others, attack,
                 [](const Battle& battle, const auto&) { EXPECT_EQ(battle.side(1).mech().resistances[0], 10); });
    numbersAfter(BattleAbility::PushPullShield, others, attack,
                 [](const Battle& battle, const auto&) { EXPECT_EQ(battle.side(1).step, 5); });
    numbersAfter(BattleAbility::ExtraAP, mine, attack, [](const Battle& battle, const auto&) { EXPECT_EQ(battle.current(), 0u); });
    numbersAfter(BattleAbility::FreeMechChange, mine, {.kind = Kind::SwitchMech, .mech = 2},
                 [](const Battle& battle, const auto&) { EXPECT_EQ(battle.current(), 0u); });
}

TEST_F(BattleTerms, areMendedWithKits) {
    own.mech().items["kit1"] = &KIT;
    Battle battle(10, own, other);
    EXPECT_EQ(battle.act(0, {.kind = Kind::Kit, .slot = "kit2"}), Refusal::NoSuchItem);
    EXPECT_EQ(battle.act(0, {.kind = Kind::Kit, .slot = "leg"}), Refusal::NoSuchItem);
    EXPECT_EQ(battle.act(0, {.kind = Kind::Kit, .slot = "kit1"}), Refusal::None);
    const BattleMech& mended = battle.side(0).mech();
    // 50 + 30 hit points make 80, while 40 - 50 heat stops at 0. resist2 goes to index 1, and the
    // kit is gone once used.
    EXPECT_EQ(mended.hitPoints, 80);
    EXPECT_EQ(mended.heat, 0);
    EXPECT_THAT(mended.resistances, ElementsAre(0, 7, 0));
    EXPECT_EQ(mended.item("kit1"), nullptr);
}

TEST(Battle, bringsTheNextMechAndEndsWithTheLast) {
    Battle battle(10, side(2), side(5, 2));
    // Four hits of 30 exceed 100 hit points. A weapon fires once a turn, so the second shot of a
    // turn comes from the other cannon; the 20 points left over don't hurt the next mech, which
    // starts at 100.
    for (int shots = 0; shots < 4; ++shots) {
        while (battle.current() != 0) battle.act(1, {});
        battle.act(0, fire(battle.mayFire("sideWeapon1") == Refusal::None ? "sideWeapon1" : "sideWeapon2"));
    }
    EXPECT_EQ(battle.state()["player2"]["mechID"], 2);
    EXPECT_EQ(battle.side(1).mech().hitPoints, 100);
    // The limit keeps the loop finite should nobody win; the empty action cools down and moves the
    // turn on.
    for (int turns = 0; turns < 40 && !battle.isOver(); ++turns)
        battle.act(battle.current(),
                   battle.current() == 0 && battle.mayFire("sideWeapon1") == Refusal::None ? fire("sideWeapon1") : TurnAction());
    EXPECT_TRUE(battle.isOver());
    EXPECT_EQ(battle.winner(), 0u);
    EXPECT_EQ(battle.act(battle.current(), {}), Refusal::NotYourTurn);
}

/// Whatever made-up players carry and do, somebody wins, and nobody leaves the field or stands on the other.
TEST(Battle, isWonBySomebody) {
    constexpr int BATTLES_OF_EACH = 50;
    // A fixed seed makes the battles the same in each run, so a failure can be repeated.
    seedChance(3);
    for (const WorldPlayer& player : madeUpPlayers()) {
        const WorldPlayer& opponent = findMadeUpOpponent(player);
        for (int battles = 0; battles < BATTLES_OF_EACH; ++battles) {
            std::array<std::vector<BattleMech>, 2> mechs;
            for (const uint32_t mech : player.readyMechs(1 + uint32_t(chance(3)))) {
                mechs[0].push_back(player.fighter(mech));
                mechs[1].push_back(opponent.fighter(mech));
            }
            Battle battle = Battle::somewhere(mechs[0], mechs[1]);
            for (int actions = 0; !battle.isOver() && actions < 2000; ++actions) {
                const size_t current = battle.current();
                // A refused choice is replaced by cooling down, so that a computer player who
                // picks something impossible still uses up an action.
                if (battle.act(current, chooseAction(battle)) != Refusal::None) battle.act(current, {});
                battle.takeCalls();
                ASSERT_NE(battle.distance(), 0);
                for (const size_t side : {0, 1}) ASSERT_TRUE(battle.field().has(battle.side(side).step));
            }
            EXPECT_TRUE(battle.isOver()) << player.name << " and " << opponent.name << " fight for ever";
        }
    }
    setChance({});
}
