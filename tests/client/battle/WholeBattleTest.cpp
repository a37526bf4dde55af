/*
 * Plays battles on the battle screen and checks that they come to an end, that mechs are drawn
 * where the rules place them, and that a recorded battle replays to the same result. Each test
 * prepares a fight in the shared game data first; start() then opens the screen and begins the
 * battle, and runUntil() ticks it until a condition holds. Numbered battles seed chance with their
 * number, so a failing one can be played again by itself. The tests of hidden maps call the steps
 * of the setup directly instead.
 */
#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleMission.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/ReplayReader.h"
#include "client/battle/rules/Duel.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "client/sound/KrSoundManager.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "tests/client/TestClient.h"

#include <regex>

struct WholeBattle : testing::Test {
    WholeBattle() {
        // The path is relative, so the tests have to run from the directory that holds
        // localserver.
        const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
        data.itemCatalogues->itemsDB_online = catalogue.items;
        data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
        data.itemCatalogues->setItemsCategoriesData(true);
    }
    // Chance outlives the fixture: without this, the seed of one test would carry over to the
    // next.
    ~WholeBattle() override { setChance({}); }

    // Adds the screen for each battle, which is why tests with several battles remove it after
    // each round. The message about the closing VS screen is sent by hand, so no test has to wait
    // for it.
    Ref<KrScreenBattle> start() {
        client.screens().addScreen(SCR_BATTLE);
        const auto battle = client.screens().getScreen<KrScreenBattle>(SCR_BATTLE);
        battle->activateNextBattlePhase("initiate_startNewBattle");
        client.screens().tell(SCR_BATTLE, "screenVSStartedClosing");
        return battle;
    }
    // Asks isOver before the first tick and once more at the end, so the condition has to stay
    // true once it is met. The limit of 60'000 ticks turns a battle that hangs into a failed test
    // instead of an endless one.
    static bool runUntil(KrScreenBattle& battle, const std::function<bool()>& isOver) {
        for (int ticks = 0; !isOver() && ticks < 60'000; ++ticks) {
            const Turn turn;
            battle.onEnterFrameTrigger();
            KrEffecstManager::gi()->onEnterFrameTrigger();
        }
        return isOver();
    }

    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
};

/// Both sides are played by the computer, on the screen that the player sees.
TEST_F(WholeBattle, isFoughtOnTheScreenUntilSomebodyHasLost) {
    data.gameOptions->userAutopilot = true;
    for (int32_t number = 1; number <= 12; ++number) {
        seedChance(uint64_t(number));
        {
            Fight prepared;
            prepareDuel(prepared, number);
        }
        const auto battle = start();
        std::string misplaced; // who isn't drawn where he stands when a turn begins
        EXPECT_TRUE(runUntil(*battle,
                             [&, turn = uint32_t()]() mutable {
                                 // The exchange stores the current turn and hands back the one of
                                 // the tick before. If they are equal, only the result is asked
                                 // for; the first tick of a new turn goes on to check the places.
                                 // As turn starts at 0, turn 1 counts as new, too.
                                 if (std::exchange(turn, battle->fight.turn) == battle->fight.turn)
                                     return !battle->end->battleResult.empty();
                                 for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID}) {
                                     // currentStepCode is where the rules have the mech,
                                     // currentStepVisual where it is drawn. Differences within a
                                     // turn are not looked at.
                                     const MechFigures& mech = battle->fight.mech(playerID);
                                     if (mech.currentStepVisual != mech.currentStepCode) misplaced += std::to_string(turn) + " ";
                                 }
                                 return false;
                             }))
            << "battle " << number << " stands still in turn " << battle->fight.turn;
        EXPECT_EQ(misplaced, "") << "battle " << number;
        client.screens().removeScreen(SCR_BATTLE);
    }
}

/// On a slow server, whoever sees nothing gives up again.
TEST_F(WholeBattle, ofAMissionWithoutAMapWaitsVisiblyForTheAnswerToGivingUp) {
    Fight prepared;
    prepareDuel(prepared, 1);
    const auto battle = start();
    battle->mission->initHiddenBaseMission();
    battle->activateNextBattlePhase("endBattle_quit");
    // No tick runs between the confirmation and the checks, so the dialog has to turn into the
    // waiting notice at once.
    client.screens().screenConfirmation()->confirmClicked();
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_CONFIRMATION));
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "pleaseWait");
}

/// Whoever has fallen stays away, and the last one decides the battle.
TEST_F(WholeBattle, isFoughtByTeamsToTheLastMech) {
    data.gameOptions->userAutopilot = true;
    std::set<std::string> results;
    for (int32_t number = 1; number <= 6; ++number) {
        seedChance(uint64_t(number));
        Fight prepared;
        prepareDuel(prepared, number);
        // Odd numbers fight with three mechs a side, even ones with two.
        data.battleState->zelmoraPerPlayer = 2 + uint32_t(number % 2);
        for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID}) {
            // The inventory is started before the mechs are created, and the player's data follow
            // once all his mechs exist.
            data.startInventory(playerID);
            for (uint32_t mechID = 1; mechID <= data.battleState->zelmoraPerPlayer; ++mechID)
                data.computerMechs->createMechStructures_playerItemBased(playerID, mechID, nullptr, {10, 14});
            data.playerMechs->createPlayerData(playerID);
        }
        const auto battle = start();
        const auto isOver = [&, turn = uint32_t()]() mutable {
            // Unlike in the duel above, a new turn doesn't put off the question for the result; it
            // just adds the check that the mech to move still stands.
            if (std::exchange(turn, battle->fight.turn) != battle->fight.turn) {
                EXPECT_GT(battle->fight.attacker().HP, 0) << "battle " << number << ", turn " << turn;
            }
            return !battle->end->battleResult.empty();
        };
        EXPECT_TRUE(runUntil(*battle, isOver)) << "battle " << number << " stands still in turn " << battle->fight.turn;
        EXPECT_NE(battle->fight.getPlayerLostID(), 0u) << number;
        results.insert(std::string(battle->end->battleResult));
        client.screens().removeScreen(SCR_BATTLE);
    }
    // The set keeps equal results once, so the six battles have to bring both outcomes. The seeds
    // settle who wins: a change in how chance is used may call for other numbers.
    EXPECT_EQ(results.size(), 2u) << "both sides can win";
}

TEST_F(WholeBattle, hasOneMusicForAllWavesOfAHiddenMap) {
    Fight prepared;
    prepareDuel(prepared, 1);
    client.screens().addScreen(SCR_BATTLE);
    const auto battle = client.screens().getScreen<KrScreenBattle>(SCR_BATTLE);
    battle->setup->startNewBattleSuccess(false);
    // The music starts between the two halves of the setup. The second half still has to finish,
    // with music playing afterwards.
    battle->playLevelMusic();
    battle->setup->startNewBattleSuccessSub();
    EXPECT_TRUE(battle->setup->screenInitiated);
    EXPECT_TRUE(KrSoundManager::gi()->isMusicPlaying());
}

TEST_F(WholeBattle, isFoughtOnAHiddenMapByTheMechThatIsLeft) {
    Fight prepared;
    prepareDuel(prepared, 1);
    data.battleState->zelmoraPerPlayer = 2;
    data.computerMechs->createMechStructures_playerItemBased(data.player1PlayerID, 2, nullptr, {10, 14});
    data.gameType = KrDataManager::GAME_TYPE_DEFAULT; // until the first enemy comes
    // With mech 2 named as the mission's current one, mech 1 must get no view, although the fight
    // has its data.
    data.myProfile()->campaign->missionCurrentMechID = 2;
    client.screens().addScreen(SCR_BATTLE);
    const auto battle = client.screens().getScreen<KrScreenBattle>(SCR_BATTLE);
    battle->setup->startNewBattleSuccess(false);
    const auto isShown = [&](uint32_t mechID) { return bool(battle->fight.getMechBattleData(data.player1PlayerID, mechID)->mechView); };
    EXPECT_FALSE(isShown(1));
    EXPECT_TRUE(isShown(2));
}

/// What the client reports of a battle can be watched, and comes to the same end.
TEST_F(WholeBattle, isWatchedAgain) {
    for (int32_t number = 1; number <= 8; ++number) {
        seedChance(uint64_t(number));
        Fight fought;
        prepareDuel(fought, number);
        // Pointers into the mechs, each with its value before the fight, so that the kits can be
        // put back before the replay starts.
        std::vector<std::pair<uint32_t*, uint32_t>> kits; // they get used up
        for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID})
            for (uint32_t* kit : {&fought.mech(playerID).mechStructure->kit1, &fought.mech(playerID).mechStructure->kit2})
                kits.emplace_back(kit, *kit);
        ASSERT_NE(fightToTheEnd(fought, 5000), 0u);
        for (const auto& [kit, item] : kits) *kit = item;
        const Value report = fought.report.value();
        // Puts a dash behind the letter: FW-S3 becomes FW-S-3.
        const std::string actions = std::regex_replace(report["replay"].toText(), std::regex("FW-([ST])"), "FW-$1-"); // as replays have it
        const auto replay = readReplay(Value::object({{"playerID2", 2},
                                                      {"actions", actions},
                                                      {"status1", report["status1"]},
                                                      {"status2", report["status2"]},
                                                      {"mapStepsTotal", data.battleState->battleData.map.stepsTotal}}),
                                       data);
        for (auto* statuses : {&replay->status1, &replay->status2}) // reports have these two the other way round
            for (KrReplayStatus& status : *statuses) std::swap(status.heat, status.energy);
        data.battleState->battle_replayData = replay;
        data.gameType = KrDataManager::GAME_TYPE_REPLAY;
        const auto battle = start();
        // A replay counts as over when a dialog opens; battleResult isn't asked here.
        EXPECT_TRUE(runUntil(*battle, [&] { return client.screens().isScreenOpened(SCR_CONFIRMATION); }))
            << "replay " << number << " stands still in turn " << battle->fight.turn;
        for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID}) {
            const MechFigures &seen = battle->fight.mech(playerID), &real = fought.mech(playerID);
            EXPECT_EQ(std::tuple(seen.HP, seen.currentStepCode, seen.bullets), std::tuple(real.HP, real.currentStepCode, real.bullets))
                << number;
        }
        // A confirmation left open would meet the condition of the next replay before its first
        // tick.
        client.screens().removeScreen(SCR_CONFIRMATION);
        client.screens().removeScreen(SCR_BATTLE);
    }
}
