/*
 * Sets up a client whose player has finished the tutorial and owns three mechs, and puts a
 * mission's base map on the screen. map() fills the campaign with a mission and leaves the showing
 * to show(); enter() then ticks the map until the player stands on it. Everything works on the one
 * KrDataManager, so what a test changes through mission() stays for a later show().
 */
#pragma once

#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapWalking.h"
#include "tests/client/TestClient.h"

/// The base map of a mission after the tutorial: `map({3, 3, "ME_5|L1_1_3"}, 8)`. Ticks are its own, and come only when a test wants them.
struct TestMission : testing::Test {
    // Objects are groups split at "|", each a code and its squares, counted from 1 row by row. In
    // a grid of 3 by 3, "ME_5|L1_1_3" puts ME in the middle and L1 in both upper corners.
    struct Layout {
        uint32_t rows, columns;
        const char* objects;
    };

    TestMission() {
        client.waitForBlackScreen();
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        data.playersProfile.at(USER) = make<KrPlayerProfile>();
        data.playersData.at(USER) = make<KrPlayerData>();
        for (uint32_t mechID = 1; mechID <= 3; mechID++) {
            const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
            mech->initialize(USER, mechID);
            data.playersData[USER]->mechStructures.set(mechID, mech);
        }
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        mission().currentStoryID = 0;
        mission().setCurrentMissionSlot(4);
    }

    // Follows the profile without a check, so the constructor has to set that profile before its
    // first use of this.
    PlayerCampaign& mission() { return *data.myProfile()->campaign; }

    /// Shown, with the player where the mission has him.
    KrScreenMissionBaseMap& map(const Layout& layout, int32_t position, uint32_t mechs = 1) {
        mission().missionID = 1;
        mission().mission_rows = layout.rows;
        mission().mission_columns = layout.columns;
        mission().mission_layout = layout.objects;
        mission().mission_playerPosition = position;
        mission().mission_themeID = mission().mission_difficulty = 1;
        for (uint32_t i = 0; i < mechs; i++) {
            mission().mission_mechStats.push_back(make<KrMissionMechStats>());
            mission().mission_mechStats.back()->hp = mission().mission_mechStats.back()->hpMax = 100;
        }
        return show(false);
    }
    // Shows the campaign as it stands, so a test can call it again with true to come back from a
    // battle without filling in the mission anew.
    KrScreenMissionBaseMap& show(bool fromBattle) {
        client.screens().addScreen(SCR_MISSION_BASE_MAP);
        auto& shown = *client.screens().getScreen<KrScreenMissionBaseMap>(SCR_MISSION_BASE_MAP);
        shown.refresh(fromBattle);
        return shown;
    }
    static void tick(KrScreenMissionBaseMap& map, int ticks = 1) {
        while (ticks-- > 0) map.onEnterFrameTrigger();
    }
    /// Until the player has come in.
    static void enter(KrScreenMissionBaseMap& map) {
        // The limit ends the loop even if the player never arrives.
        for (int ticks = 0; ticks < 500 && map.player->isEntering(); ticks++) tick(map);
        // Set after the loop, so the entry itself still runs at the map's own pace.
        map.walking->walkingFrames = MapWalking::WALKING_FRAMES_DOUBLE_SPEED;
    }

    static constexpr uint32_t USER = KrDataManager::ONLINE_PLAYER_ID;
    TestClient client;
    // Has to stay below the client: fields are built in the order of their declaration, so the
    // client exists before the manager is fetched.
    KrDataManager& data = *KrDataManager::gi();
};
