#include "client/battle/rules/Duel.h"
#include "client/battle/BattleState.h"
#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/ShotRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Object.h"
#include "runtime/base/Turn.h"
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
