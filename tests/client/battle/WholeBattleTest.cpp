#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/rules/Duel.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemCatalogues.h"
#include "client/link/initialData/ItemCatalogue.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "tests/client/TestClient.h"

/// Both sides are played by the computer, on the screen that the player sees.
TEST(WholeBattle, isFoughtOnTheScreenUntilSomebodyHasLost) {
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
    data.itemCatalogues->itemsDB_online = catalogue.items;
    data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
    data.itemCatalogues->setItemsCategoriesData(true);
    data.gameOptions->userAutopilot = true;
    for (int32_t number = 1; number <= 12; ++number) {
        seedChance(uint64_t(number));
        {
            Fight prepared;
            prepareDuel(prepared, number);
        }
        client.screens().addScreen(SCR_BATTLE);
        const auto battle = client.screens().getScreen<KrScreenBattle>(SCR_BATTLE);
        battle->activateNextBattlePhase("initiate_startNewBattle");
        client.screens().tell(SCR_BATTLE, "screenVSStartedClosing");
        int ticks = 0;
        for (; battle->end->battleResult.empty() && ticks < 60'000; ++ticks) {
            const Turn turn;
            battle->onEnterFrameTrigger();
            KrEffecstManager::gi()->onEnterFrameTrigger();
        }
        EXPECT_NE(battle->end->battleResult, "") << "battle " << number << " stands still in turn " << battle->fight.turn;
        client.screens().removeScreen(SCR_BATTLE);
    }
    setChance({});
}
