/*
 * Fights whole duels between drawn mechs to their end, and checks single rules of pushing,
 * harpoons and clan bosses on a prepared duel. The fixture loads the server's item catalogue into
 * the client's data, and prepareDuel sets up a fight from it. The battle's type and subtype are
 * changed only after that, in the battle state the fixture shares with the rules.
 */
#include "client/battle/rules/Duel.h"
#include "client/battle/BattleState.h"
#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/ShotRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Object.h"
#include "runtime/base/Turn.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

/// Mechs of the whole catalogue, whatever they carry.
struct Duels : testing::Test {
    Duels() {
        data.initialize();
        const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
        data.itemCatalogues->itemsDB_online = catalogue.items;
        data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
        data.itemCatalogues->setItemsCategoriesData(true);
    }
    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(Duels, endWithAResult) {
    for (int32_t battle = 0; battle < 200; ++battle) {
        const Turn turn;
        // The battle's number is the seed, so a battle named in a failure can be fought again
        // alone.
        seedChance(uint64_t(battle));
        Fight fight;
        prepareDuel(fight, battle);
        const bool hasEnded = fightToTheEnd(fight) != 0;
        // Two mechs without any cooling may both stay too hot to act.
        const auto isStuck = [](const MechFigures& mech) { return mech.heat > mech.heatMax && mech.heatCooling == 0; };
        EXPECT_TRUE(hasEnded || (isStuck(fight.attacker()) && isStuck(fight.defender()))) << "battle " << battle;
    }
    setChance({});
}

TEST_F(Duels, leaveTurretsWhereTheyStand) {
    const Turn turn;
    Fight fight;
    prepareDuel(fight, 1);
    const int32_t step = fight.defender().currentStepCode;
    // Pushes by -1 and tells how far the defender has come down from his first step: 0 if he
    // stays, 1 if he went from 5 to 4. Both calls measure from the same start, so the turret has
    // to come first.
    const auto pulled = [&] {
        calculatePush(fight, fight.currentPlayerID, fight.opponentPlayerID, -1);
        return step - fight.defender().currentStepCode;
    };
    data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    data.battleState->battleSubType = "turret";
    EXPECT_EQ(pulled(), 0);
    data.battleState->battleSubType = "mech";
    EXPECT_EQ(pulled(), 1);
}

TEST_F(Duels, canBeEndedAlsoWhenTheClanHasJustBeatenItsBoss) {
    const Turn turn;
    Fight fight;
    prepareDuel(fight, 1);
    data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS;
    PlayerClan& clan = *data.myProfile()->clan;
    clan.clanID = 1;
    clan.initClanBossData(readJson(R"({"HP": 3000})"));
    clan.clan_bossHP = 0;
    // The sides were prepared before the boss lost his last hit point, so they are prepared again;
    // he then enters with 1 instead of 0.
    prepareSides(fight);
    EXPECT_EQ(fight.defender().HP, 1) << "nobody could hit it";
    EXPECT_NE(fightToTheEnd(fight), 0u);
}

TEST_F(Duels, harpoonsPullOnlyWhoCanBeMoved) {
    const Turn turn;
    Fight fight;
    prepareDuel(fight, 1);
    const auto& items = data.itemsDB;
    const auto harpoon = std::ranges::find_if(items, [](const auto& entry) { return entry.second->type == KrMechStructure::HARPOON; });
    ASSERT_NE(harpoon, items.end());
    fight.attacker().mechStructure->harpoon = data.addPlayerItemDataToInventory(fight.currentPlayerID, harpoon->first, 0);
    // A pulled mech ends one step beyond the attacker: with the attacker on 2 and the defender on
    // 6, it lands on 3.
    const int32_t step = fight.defender().currentStepVisual, beside = fight.attacker().currentStepVisual + 1;
    // Were the defender beside the attacker already, pulled and unmoved would look alike.
    ASSERT_GT(step, beside);
    const struct {
        std::string_view type, subType;
        int32_t step;
    } cases[]{{KrSinglePlayerManager::BATTLE_TYPE_MISSION, "turret", step},
              {KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS, "clanBoss", step},
              {KrSinglePlayerManager::BATTLE_TYPE_MISSION, "mech", beside}};
    // The movable mech comes last, since the first two cases expect the defender's starting step.
    // Hit points are read anew each time, because the harpoon must hurt also where it cannot pull.
    for (const auto& [type, subType, expected] : cases) {
        data.battleState->battleType = type;
        data.battleState->battleSubType = subType;
        const int32_t hitPoints = fight.defender().HP;
        calculateHarpoon(fight);
        EXPECT_EQ(fight.turnData.get_step(2), expected) << subType;
        EXPECT_LT(fight.turnData.get_HP(2), hitPoints) << subType;
    }
}
