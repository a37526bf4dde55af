/*
 * Draws the enemies of campaign missions once on the server, lets client and server each work out
 * their figures from that draw, and compares the two lists. inClient goes through battle state,
 * inventories and player data, which it overwrites for each comparison, while onServer only reads
 * fighters that are already built. The player's level and wins are set on both sides before the
 * draw, so that both start from the same player.
 */
#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/rules/BattleMechs.h"
#include "client/battle/rules/Fight.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/missions/EnemyMechs.h"
#include "runtime/store/TemporaryFolder.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>

// Who an enemy of a mission is, the server decides; how strong he is, both work out for themselves.

namespace {
using Figures = std::vector<double>;

// Builds the enemies as for a battle and lists twelve figures for each. The order matters: the
// mech structures come first, then the inventories, then the player data, and only then the
// figures are taken.
Figures inClient(KrDataManager& data, const CampaignMission& mission, std::string_view kind, const Value& mechs) {
    constexpr uint32_t ENEMY = KrDataManager::ONLINE_OPPONENT_ID;
    data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    data.battleState->battleSubType = kind;
    data.battleState->zelmoraPerPlayer = uint32_t(mechs.size());
    ComputerBattles& battles = *data.computerBattles;
    battles.computerDifficultyMultiplier = mission.terms()["difficultyMultipliers"].toReal();
    // The same data serves every comparison, so the enemies of the one before have to go.
    battles.computerMechStructures.clear();
    for (const Value& mech : mechs.items())
        battles.computerMechStructures.push_back(KrMechStructure::parseMechStructureFromArray(mech["items"]));
    for (uint32_t mechID = 1; mechID <= mechs.size(); ++mechID) data.computerMechs->createComputerOpponentInventoryLocally(ENEMY, mechID);
    data.playerMechs->createPlayerData(ENEMY);

    Fight fight;
    Figures figures;
    for (uint32_t mechID = 1; mechID <= mechs.size(); ++mechID) {
        const auto mech = createMechBattleData(fight, ENEMY, mechID);
        // Keep the order of onServer, as only the place in the list tells which figure it is:
        // counted from 0, number 15 is the energy regeneration of the second mech.
        for (const double figure : {double(mech->HP), double(mech->HPMax), double(mech->energy), double(mech->energyRegeneration),
                                    double(mech->heatMax), double(mech->heatCooling), double(mech->bullets), double(mech->rockets),
                                    double(mech->resist1), double(mech->resist2), double(mech->resist3), mech->generalDamageRatio})
            figures.push_back(figure);
    }
    return figures;
}

Figures onServer(const std::vector<BattleMech>& mechs) {
    Figures figures;
    for (const BattleMech& mech : mechs)
        for (const double figure :
             {double(mech.hitPoints), double(mech.hitPointsMax), double(mech.energy), double(mech.energyRegeneration), double(mech.heatMax),
              double(mech.heatCooling), double(mech.bullets), double(mech.rockets), double(mech.resistances[0]),
              double(mech.resistances[1]), double(mech.resistances[2]), mech.damageRatio})
            figures.push_back(figure);
    return figures;
}
}

TEST(SameEnemies, areAsStrongInTheClientAsOnTheServer) {
    struct Player {
        int32_t level;
        uint32_t wins;
    };
    TestGame game;
    const TemporaryFolder folder;
    const auto server = make<LocalServer>(folder / "server");
    const Ref<Account> account = server->accounts().named("ranger");
    Value latest;
    KrDataManager& data = game.data;
    data.initialize();
    const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
    data.itemCatalogues->itemsDB_online = catalogue.items;
    data.itemCatalogues->setItemsCategoriesData(true);
    data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVE);
    data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "", 1);
    data.createProfile(KrDataManager::ONLINE_OPPONENT_ID, "", 1);

    for (const auto& [level, wins] : {Player{1, 0}, {2, 3}, {3, 5}, {4, 9}, {40, 300}}) {
        // Client and server keep the player apart, so both have to be told his level and wins.
        data.myProfile()->level = level;
        data.myProfile()->battles->winsVSComputer = wins;
        account->profile().set("level", level);
        account->profile().set("winsVSComputer", wins);
        for (const uint32_t storyID : {0, 1, 3}) {
            for (const uint32_t slot : {0, 6, 12, 41, 81}) {
                // The remainder only varies the third argument: slot 41 takes 2, the other four
                // take 0. A mission that cannot be found ends the test here, as value() throws.
                const CampaignMission mission = CampaignMission::find(storyID, slot, slot % 3).value();
                for (const char* kind : {"jeep", "tank", "mech", "boss"}) {
                    const Value mechs = drawEnemyMechs(account, mission, kind, latest);
                    // Compares without any tolerance, so both must calculate in a way that rounds
                    // alike. Both get the same drawn mechs, for a second draw might bring others.
                    EXPECT_EQ(inClient(data, mission, kind, mechs), onServer(enemyFighters(mechs, *account, mission, kind)))
                        << kind << " of mission " << slot << " in story " << storyID << " against level " << level;
                }
            }
        }
    }
}
