/*
 * Plays a small battle by hand to see which deeds are counted for each side, then asks a running
 * server about players and clans. In the battle test the calls of each action go straight from the
 * battle into the deeds, so the counts follow the turns. The server tests share one link that has
 * entered as ranger, and compare what comes back for a made-up player, for ranger himself and for
 * an id that nobody has.
 */
#include "localserver/clans/FirstClans.h"
#include "localserver/players/Deeds.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/value/Json.h"
#include "tests/localserver/ServerTest.h"

using testing::Pair;
using testing::UnorderedElementsAre;

namespace {
BattleItem item(std::string_view json) { return BattleItem(readJson(json)); }
const BattleItem TORSO = item(R"({"type": "torso", "HPBase": 25, "energyBase": 50, "energyAddon": 20, "heatBase": 50, "heatAddon": 20})");
const BattleItem GUN = item(R"({"type": "sideWeapon", "grp": "machineGun12", "damageBase": 10, "rangeAddon": 9})");
const BattleItem DRONE = item(R"({"type": "drone", "damageBase": 7, "rangeAddon": 9})");

Battle::Side side(int32_t step) {
    return {.mechs = {BattleMech({{"torso", &TORSO}, {"sideWeapon1", &GUN}, {"sideWeapon2", &GUN}, {"drone", &DRONE}})}, .step = step};
}
}

TEST(Deeds, areCombosAndWhatSpecialItemsDestroy) {
    Battle battle(10, side(2), side(5));
    Deeds deeds;
    // A failed ASSERT leaves only this lambda, so after a refused action the test itself goes on.
    const auto act = [&](size_t side, const TurnAction& action) {
        ASSERT_EQ(battle.act(side, action), Battle::Refusal::None);
        for (const auto& call : battle.takeCalls()) deeds.add(battle, call);
    };
    const auto fire = [](const char* slot) { return TurnAction{.kind = TurnAction::Kind::Fire, .slot = slot}; };
    act(0, fire("sideWeapon1")); // whoever begins has one action
    // After the opening action a turn has two, and an empty action takes up one of them. Side 1
    // fires no gun in this turn, so the 18 hit points checked below are 25 less the drone's 7.
    act(1, {.kind = TurnAction::Kind::Drone});
    act(1, {});
    act(0, fire("sideWeapon1"));
    EXPECT_THAT(deeds.of(0), UnorderedElementsAre()) << "two hits in two turns";
    act(0, {});
    EXPECT_EQ(battle.side(0).mech().hitPoints, 18);
    act(1, fire("sideWeapon1"));
    act(1, fire("sideWeapon2"));
    EXPECT_TRUE(battle.side(0).isBeaten() || battle.side(0).mech().hitPoints < 8);
    EXPECT_EQ(deeds.of(1).at("machineGunCombos"), 1u);
}

struct PlayersTest : ServerTest {
    PlayersTest() : game(loop, server->gamePort()) { enter(game, "ranger"); }
    // The reference points into game.answers, which holds the replies to the latest request, so
    // use it or copy it before asking again.
    const Value& ask(const char* name, const char* field, uint32_t id) {
        game.ask(name, Value::object({{field, id}}));
        return game.answers.at(0);
    }
    Link game;
};

TEST_F(PlayersTest, areKnownToEachOther) {
    const WorldPlayer& player = madeUpPlayers().back();
    for (const uint32_t id : {player.id, server->accounts().named("ranger")->id}) {
        EXPECT_GT(ask("KRV_LOBBY_GET_PLAYER_MECHS", "playerID", id)["inventory"].size(), 4u);
        EXPECT_TRUE(ask("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", "playerID", id)["status"].toBool());
        EXPECT_GT(ask("KRV_LOBBY_GET_PLAYER_STATISTICS", "playerID", id)["statistics"]["highestLadderProgress"].toUint(), 1u);
    }
    EXPECT_FALSE(ask("KRV_LOBBY_GET_PLAYER_MECHS", "playerID", 12345)["status"].toBool());
    EXPECT_EQ(ask("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", "playerID", 12345)["cmd"], "KRV_LOBBY_PLAYER_DOES_NOT_EXIST");
    const Clan& clan = firstClans().front();
    EXPECT_EQ(ask("KRV_CLAN_GET_CLAN_DATA", "clanID", clan.id)["clanData"]["membersList"].size(), clan.members.size());
}
