/*
 * Sets up a small battle on the client's battle screen, with NotingScreen in place of both bars,
 * so that tests can change figures and look at the outcome. The members come up in the order of
 * their declaration: client, data, bar classes, then the battle screen. The constructor body runs
 * after them and fills in players and mechs. Tests then call the battle directly or advance it by
 * ticks.
 */
#pragma once

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

/// A battle against the computer, as the client calculates it: the user's mech on step 2, the computer's on step 5. Its figures are the
/// test's own; its bars note what they are told.
struct TestBattle : testing::Test {
    TestBattle() {
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVE);
        data.battleState->battleData.map.stepsTotal = 10;
        for (const uint32_t playerID : {USER, COMPUTER}) {
            data.playersProfile.at(playerID) = make<KrPlayerProfile>();
            data.playersData.at(playerID) = make<KrPlayerData>();
            data.playersData[playerID]->AP = data.playersData[playerID]->APMax = 2;
            addMech(playerID, 1);
        }
        battle.fight.currentPlayerID = USER;
        battle.fight.opponentPlayerID = COMPUTER;
        battle.setup->opponentAvailable = true;
        // Drops what the setup has made the bars note, so that a test finds just its own notes.
        NotingScreen::takeNotes();
    }

    // The returned mech is the one that the fight holds, so later changes to it count. A player's
    // further mechs stand on the same step as his first.
    KrMechBattleData& addMech(uint32_t playerID, uint32_t mechID) {
        const auto mech = make<KrMechBattleData>();
        mech->initialize();
        mech->playerID = playerID;
        mech->mechID = mechID;
        mech->mechStructure = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
        mech->currentStepCode = mech->currentStepVisual = playerID == USER ? 2 : 5;
        mech->HP = mech->HPMax = mech->energy = mech->energyMax = mech->heatMax = 100;
        battle.fight.mechBattleDatas[Fight::getMechSlot(playerID, mechID)] = mech;
        return *mech;
    }
    void tick(int ticks = 1) {
        while (ticks-- > 0) battle.onEnterFrameTrigger();
    }

    static constexpr uint32_t USER = KrDataManager::ONLINE_PLAYER_ID, COMPUTER = KrDataManager::ONLINE_OPPONENT_ID;
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    const ScreenClass<NotingScreen> top{"KrScreenBattleInterfaceTop"}, bottom{"KrScreenBattleInterfaceBottom"};
    // Adds the bars before the battle screen, and needs top and bottom to be declared above it.
    KrScreenBattle& battle = [this]() -> KrScreenBattle& {
        client.screens().addScreen(SCR_BATTLE_INTERFACE_TOP);
        client.screens().addScreen(SCR_BATTLE_INTERFACE_BOTTOM);
        client.screens().addScreen(SCR_BATTLE);
        return *client.screens().getScreen<KrScreenBattle>(SCR_BATTLE);
    }();
};
