/*
 * Plays missions together with a game server, to check which reports go out and how answers change
 * the mission. The fixture connects the client to a TestPeer, and requests() returns the names of
 * the commands received since it was last called, so tests call it once to discard old ones before
 * the part they examine. Answers are mostly played by calling the method that handles them, such
 * as progressAdded() or upgradeUsed(). Between a report and its answer the map is saving, and some
 * actions have to wait for that. Two plain tests at the end time a turret and a burning floor
 * without a client.
 */
#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapExit.h"
#include "client/missions/map/MapExplosionChains.h"
#include "client/missions/map/MapHazards.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPickups.h"
#include "client/missions/map/MapReports.h"
#include "client/services/Adverts.h"
#include "runtime/device/AdNetwork.h"
#include "runtime/value/Json.h"
#include "tests/client/link/TestPeer.h"
#include "tests/client/missions/TestMission.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
/// With a game server that hears what is reported.
struct MissionPlay : TestMission {
    MissionPlay() {
        // The port has to be among the launch parameters before the socket is opened. The server
        // member is built before this body, so its port is known.
        KrvClientLaunchVars::programParameters["port"] = std::to_string(server->port());
        KrRemoteManager::gi()->socketM->mvSocketApp();
        client.loop.settle();
        // Discards what connecting has sent.
        requests();
    }
    // The parameters are static, so the port would stay set for later tests.
    ~MissionPlay() override { KrvClientLaunchVars::programParameters.clear(); }
    std::vector<std::string> requests() {
        client.loop.settle();
        std::vector<std::string> names;
        for (const Value& request : server->received()) names.push_back(request["cmd"].toText());
        return names;
    }
    const Ref<TestPeer> server = make<TestPeer>();
};

/// They go on until the test ends them.
struct Films final : AdNetwork {
    bool isSupported() const override { return true; }
    void setUp(const std::string&) override {}
    void loadInterstitial() override {}
    bool isVideoAvailable() const override { return true; }
    // Reports nothing, so the video counts as running until a test dispatches VIDEO_CLOSED.
    void showVideo(const std::string&) override {}
};

// Stands in for a designed clip: an object looks up its parts by name, so empty children with the
// right names are enough.
Ref<Clip> picture(Point at, std::initializer_list<const char*> children = {}) {
    const auto clip = make<Clip>();
    clip->setPosition(at);
    for (const char* name : children) {
        const auto child = make<Clip>();
        child->setName(name);
        clip->addChild(child);
    }
    return clip;
}

TEST_F(MissionPlay, paysForWhatIsCleared) {
    auto& shown = map({3, 3, "CA1_5|SA1_9|ME_1"}, 8);
    enter(shown);
    requests();
    shown.reports->addProgress(5);
    EXPECT_THAT(requests(), ElementsAre("KRV_MISSION_ADD_PROGRESS"));
    EXPECT_TRUE(shown.isSaving());
    // The progress is noted when the report goes out, not when it is answered.
    EXPECT_THAT(mission().mission_progress, ElementsAre(5));

    shown.reports->progressAdded("", 120, 15);
    EXPECT_FALSE(shown.isSaving());
    EXPECT_EQ(mission().mission_gold, 120);
    EXPECT_EQ(mission().mission_xp, 15);
    shown.reports->progressAdded("HP", 0);
    EXPECT_THAT(mission().mission_upgrades, ElementsAre("HP"));
    // An answer that brings gold adds no upgrade, even if it names one.
    shown.reports->progressAdded("EN", 10);
    EXPECT_THAT(mission().mission_upgrades, ElementsAre("HP")) << "gold or an upgrade";
    tick(shown, 200);
}

TEST_F(MissionPlay, leavesThePurchaseOpenThatIsMadeWhileProgressIsSaved) {
    map({3, 3, "CA1_5|ME_1"}, 8);
    for (const bool isInShop : {false, true}) {
        if (isInShop) client.screens().addScreen(SCR_GLOBAL_SHOP);
        client.screens().screenConfirmation()->displayQuestionOrNotification("pleaseWait");
        (*MessageHandlers::all().find("KRV_MISSION_ADD_PROGRESS"))(Value::object());
        EXPECT_EQ(client.screens().isScreenOpened(SCR_CONFIRMATION), isInShop);
    }
}

TEST_F(MissionPlay, isOverWhenNoEnemyAndNoLootIsLeft) {
    auto& shown = map({3, 3, "ME_5|L1_1|SA1_3"}, 8);
    enter(shown);
    shown.objects->destroyMapObject({2, 2}, false);
    // The loot on square 1 is still there. The object on square 3 isn't needed, as the mission is
    // complete while it stands.
    EXPECT_FALSE(shown.reports->isMissionComplete());
    EXPECT_EQ(shown.reports->getEnemiesTotal(), 1u);
    EXPECT_EQ(shown.reports->getEnemiesDestroyed(), 1u);
    shown.objects->destroyMapObject({1, 1}, false);
    EXPECT_TRUE(shown.reports->isMissionComplete());
    requests();
    // The map reports the end by itself while it ticks, and only once in 200 ticks.
    tick(shown, 200);
    EXPECT_THAT(requests(), ElementsAre("KRV_MISSION_COMPLETE"));
    shown.reports->missionCompletedSuccess(readJson(R"([{"type": "gold", "amount": 300}])"));
    EXPECT_EQ(data.myProfile()->gold, 300);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_BATTLE_RESULT));
    EXPECT_EQ(data.myProfile()->battles->lastBattleResult, BattleState::BATTLE_RESULT_WIN) << "no battle since the program's start";

    client.screens().addScreen(SCR_TOP_BAR);
    shown.exit->exitScreen();
    client.waitForBlackScreen();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_TOP_BAR)) << "it would lie over the buttons of the campaign's map";
}

TEST_F(MissionPlay, leadsOnlyToAMissionThatIsOpenInThisMode) {
    constexpr uint32_t NORMAL = 0, HARD = 1;
    constexpr int32_t BOSS = 6, NEXT = 8, NEXT_BOSS = 18;
    // Marks the slots from 0 up to and including the last as done in one mode.
    const auto complete = [this](int32_t last, uint32_t mode) {
        for (int32_t slot = 0; slot <= last; ++slot) mission().updateMissionProgress(0, slot, 'v', mode);
    };
    data.generalSettings.set("allowNextMissionButtonInBattleResult", 1);
    data.singlePlayerM->finishMissionForFirstTime = true;
    data.campaignSettings->campaignMissionRewardsRepository = make<KrMissionDefinitionRepository>();
    complete(BOSS, NORMAL);
    complete(BOSS, HARD);
    mission().setCurrentMissionSlot(BOSS);
    const MapReports& reports = *map({3, 3, "ME_5"}, 8).reports;
    EXPECT_EQ(reports.getNextMissionRecommendationSlot(), NEXT);
    mission().setCurrentMissionMode(HARD);
    // In hard mode slot 8 is still closed, although the boss before it is beaten there, because
    // normal mode has only been played up to slot 6.
    EXPECT_EQ(reports.getNextMissionRecommendationSlot(), -1);
    complete(NEXT_BOSS, NORMAL);
    EXPECT_EQ(reports.getNextMissionRecommendationSlot(), NEXT);
    // Only slot 18 is marked, so the slots between 6 and 18 stay open in hard mode, and slot 8
    // must still be offered.
    mission().updateMissionProgress(0, NEXT_BOSS, 'v', HARD);
    EXPECT_EQ(reports.getNextMissionRecommendationSlot(), NEXT) << "a later chapter was played first";
}

TEST_F(MissionPlay, theTopBarCountsOnlyWhatThisMissionBrings) {
    data.myProfile()->battles->lastXPGained = 40; // by the mission before
    // A new mission sets the count back to 0, while show(true) below comes back to a running one
    // and must leave it alone.
    map({3, 3, "ME_1"}, 8);
    EXPECT_EQ(data.myProfile()->battles->lastXPGained, 0);
    data.myProfile()->battles->lastXPGained = 15;
    show(true);
    EXPECT_EQ(data.myProfile()->battles->lastXPGained, 15) << "a battle's is still to be counted";
}

TEST_F(MissionPlay, lootThatComesWithANewLoginCountsOnce) {
    auto& shown = map({3, 3, "CA1_5|SA1_9|ME_1"}, 8);
    enter(shown);
    // While an object is being destroyed the loot of the answer is held back. The new login then
    // brings totals that already contain it, so creating the rewards afterwards must not lead to
    // 240 gold and 30 xp.
    data.missionNotes->mission_destroyingMapObjectActive = true;
    shown.reports->progressAdded("", 120, 15); // waits until the enemy has fallen
    mission().mission_gold = 120;
    mission().mission_xp = 15;
    shown.newPlayerData();
    shown.pickups->createGoldReward();
    shown.pickups->createXpReward();
    tick(shown, 200);
    EXPECT_EQ(mission().mission_gold, 120);
    EXPECT_EQ(mission().mission_xp, 15);
}

TEST_F(MissionPlay, anEndThatTheServerDoesNotSeeIsReportedThreeTimes) {
    auto& shown = map({3, 3, "ME_5"}, 8);
    enter(shown);
    shown.objects->destroyMapObject({2, 2}, false);
    // The enemy is gone and its square already saved, so only the end of the mission is left to
    // report.
    mission().mission_progress = {5};
    requests();
    int64_t reports = 0;
    // Ends when the screen turns black, which means the map is being left. The limit of 10 rounds
    // keeps the test from running on if that never happens.
    for (int i = 0; i < 10 && !client.screens().screenBlack()->isActive(); ++i) {
        shown.handleRefreshedMissionData();
        tick(shown, 200);
        reports += std::ranges::count(requests(), "KRV_MISSION_COMPLETE");
    }
    EXPECT_EQ(reports, 3) << "then the player leaves the map";
}

TEST_F(MissionPlay, upgradesHelpTheMechInUse) {
    auto& shown = map({3, 3, "ME_1"}, 8);
    enter(shown);
    KrMissionMechStats& mech = shown.mechValues->currentMechStats();
    mech.hp = 700;
    mech.hpMax = 780;
    mech.energy = mech.energyOrigin = 180;
    mech.energyRegeneration = mech.energyRegenerationOrigin = 45;
    mech.bullets = mech.bulletsOrigin = 5;
    // The clicks below all go to index 0. An upgrade leaves the list in upgradeUsed(), and the
    // next one moves up: BL, HP, EN, HP.
    mission().mission_upgrades = {"BL", "HP", "EN", "HP"};
    requests();
    EXPECT_FALSE(shown.mechValues->upgradesClickedSub(0)) << "it has all its bullets";
    mech.bullets = 1;
    EXPECT_TRUE(shown.mechValues->upgradesClickedSub(0));
    shown.mechValues->upgradeUsed();
    // Half of 5 is 2.5, rounded up to 3, and with the one bullet left that makes 4.
    EXPECT_EQ(mech.bullets, 4) << "half of all, rounded up";
    EXPECT_TRUE(shown.mechValues->upgradesClickedSub(0));
    // The repair already shows after the click and stops at the maximum of 780; upgradeUsed() only
    // ends the wait for the server.
    EXPECT_EQ(mech.hp, 780);
    EXPECT_FALSE(shown.mechValues->upgradesClickedSub(0)) << "while the server hasn't answered";
    shown.mechValues->upgradeUsed();
    EXPECT_TRUE(shown.mechValues->upgradesClickedSub(0));
    shown.mechValues->upgradeUsed();
    // Both grow by a quarter: 180 + 45 = 225, and 45 + 11.25 = 56.25, rounded up to 57.
    EXPECT_EQ(mech.energy, 225);
    EXPECT_EQ(mech.energyRegeneration, 57);
    EXPECT_FALSE(shown.mechValues->upgradesClickedSub(0)) << "a whole mech needs no repair";
    EXPECT_THAT(mission().mission_upgrades, ElementsAre("HP"));
    EXPECT_THAT(requests(), testing::Each("KRV_MISSION_USE_UPGRADE"));

    shown.mechValues->damageCurrentMech(2000);
    EXPECT_EQ(mech.hp, 1) << "nothing on the map destroys it";
    // The lower limit of 1 holds only for a living mech; applied to a beaten one it would revive
    // it.
    mech.hp = 0;
    shown.mechValues->damageCurrentMech(10);
    EXPECT_EQ(mech.hp, 0);
}

TEST_F(MissionPlay, offersToReviveMechsOrEnds) {
    auto& shown = map({3, 3, "ME_1"}, 8);
    enter(shown);
    shown.mechValues->currentMechStats().hp = 0;
    shown.exit->openReviveDialog();
    ASSERT_TRUE(client.screens().isScreenOpened(SCR_BUY_CONFIRMATION));
    requests();
    // A report is on its way, so the click is remembered and its request goes out when the saving
    // ends.
    shown.activateSaving();
    shown.exit->reviveClicked();
    EXPECT_THAT(requests(), IsEmpty()) << "it waits for the last report";
    shown.deactivateSaving();
    EXPECT_THAT(requests(), ElementsAre("KRV_MISSION_REVIVE"));
    shown.exit->reviveSuccessful();
    EXPECT_EQ(shown.mechValues->currentMechStats().hp, shown.mechValues->currentMechStats().hpMax);

    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_MISSION1;
    shown.mechValues->currentMechStats().hp = 0;
    shown.exit->reviveCancelled();
    EXPECT_THAT(requests(), IsEmpty()) << "no server knows of the tutorial's missions";
    data.gameType = KrDataManager::GAME_TYPE_DEFAULT;

    // Gives the mission a mark to lose: aborting turns the 'c' into an 'x'.
    mission().updateCurrentMissionProgress(0, 'c');
    shown.exit->reviveCancelled();
    EXPECT_THAT(requests(), ElementsAre("KRV_MISSION_ABORT"));
    EXPECT_EQ(mission().getCurrentMissionProgress(0), 'x');
    mission().mission_gold = 900;
    // The gold from the answer goes to the profile, and the 900 counted on the map are dropped, so
    // they can't be paid as well.
    shown.exit->missionAborted(200, 30, KrLevelUpData::create({}));
    EXPECT_EQ(data.myProfile()->gold, 200);
    EXPECT_EQ(mission().mission_gold, 0);
}

TEST_F(MissionPlay, asksAgainWhenTheAnswerToADefeatGotLost) {
    map({3, 3, "ME_1"}, 8);
    auto& shown = show(true);
    shown.mechValues->currentMechStats().hp = 0;
    shown.exit->openReviveDialog();
    client.screens().removeScreen(SCR_BUY_CONFIRMATION);
    shown.exit->reviveClicked();
    // No answer to the revival has come, but a new login has. As the mech is still at 0, the
    // question must be asked again.
    shown.newPlayerData();
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_BUY_CONFIRMATION));

    client.screens().removeScreen(SCR_BUY_CONFIRMATION);
    // The second login finds no stats to judge by, so an absent mech must not be taken for a
    // beaten one.
    mission().clearMissionData();
    shown.newPlayerData();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_BUY_CONFIRMATION)) << "nothing is known of the mechs until the mission has come";
}

TEST_F(MissionPlay, isNotLeftForTheUpgrades) {
    map({3, 3, "ME_1"}, 8);
    client.screens().addScreen(SCR_INVENTORY_FULL); // over the shop
    EXPECT_FALSE(client.screens().getScreen(SCR_INVENTORY_FULL)->find<KrBasicButton>("btnUpgrade")->isEnabled());
}

TEST_F(MissionPlay, goesOnWithTheMechThatIsLeft) {
    mission().currentStoryID = 1;
    map({3, 3, "ME_1"}, 8, 2);
    data.missionNotes->mission_battleEnded = true;
    // Only the second mech gets health here, so the map has to choose it when it takes over the
    // stats.
    data.missionNotes->mission_battleEnded_mechsStats = {make<KrMissionMechStats>(), make<KrMissionMechStats>()};
    data.missionNotes->mission_battleEnded_mechsStats[1]->hp = 60;
    client.screens().removeScreen(SCR_MISSION_BASE_MAP);
    // The notes are read while the map is being shown, so they are filled in and the old map
    // removed before this.
    auto& shown = show(true);
    EXPECT_EQ(shown.mechValues->currentMechStats().hp, 60) << "the player left the battle while his first mech fell";

    Clip& tabs = shown.mcMechStats.child("mcMech2V2Tabs");
    Clip& selected = tabs.child("mcTab2Selected");
    const Node &first = selected.child("txtTab1"), &second = selected.child("txtTab2");
    EXPECT_LT(first.alpha(), 1) << "nobody can choose it";
    EXPECT_EQ(second.alpha(), 1);
    mission().mission_mechStats[0]->hp = 50;
    // The tabs don't follow the stats by themselves; the refresh brings the label back to full
    // strength.
    shown.mechValues->refreshCurrentMechStats();
    EXPECT_EQ(first.alpha(), 1) << "it was repaired";
}

TEST_F(MissionPlay, playsByItselfWhereNobodySeesTheMap) {
    data.generalSettings = Value::object({{"hideBaseMaps", 1}});
    auto& shown = map({3, 3, "CA2_2|CA1_1|BS_3|L1_4"}, 8);
    // Square 4 is row 2, column 1. Its loot is left out here, since nobody would see it.
    EXPECT_EQ(shown.grid.codeAt({2, 1}), "") << "only what has to be done";
    requests();
    for (int ticks = 0; ticks < 100 && mission().mission_progress.size() < 2; ++ticks) {
        tick(shown);
        // Takes the place of the server's answer, so that the next report need not wait.
        shown.deactivateSaving();
    }
    // The order of the layout is kept, 2 before 1, and the boss on square 3 is left for the end.
    EXPECT_THAT(mission().mission_progress, ElementsAre(2, 1));
    EXPECT_THAT(requests(), ElementsAre("KRV_MISSION_ADD_PROGRESS", "KRV_MISSION_ADD_PROGRESS"));
    EXPECT_EQ(shown.grid.codeAt({1, 3}), "BS") << "last";
}

TEST_F(MissionPlay, turretsHitWhoStandsBesideThem) {
    // The mech starts on square 5. The turrets stand to its left on 4, to its right on 6 and above
    // it on 2, and each one faces it.
    for (const char* turret : {"GA1R_4|ME_9", "GA1L_6|ME_9", "GA1D_2|ME_9"}) {
        auto& shown = map({3, 3, turret}, 5);
        const int32_t before = mission().mission_mechStats.at(0)->hp;
        enter(shown);
        tick(shown, 60);
        EXPECT_LT(mission().mission_mechStats.at(0)->hp, before) << turret;
    }
}

TEST_F(MissionPlay, dangersWaitForWhoeverCannotFlee) {
    auto& shown = map({3, 3, "GA1R_4|ME_9"}, 5);
    enter(shown);
    constexpr int TURN = 120; // of a turret
    const int32_t before = mission().mission_mechStats.at(0)->hp;
    for (const std::string_view inTheWay : {SCR_GLOBAL_SHOP, SCR_LEVEL_UP_NEW, SCR_KIN_SHOP}) {
        client.screens().addScreen(inTheWay);
        // One turn spans a whole cycle of the turret, so it would certainly have fired at the mech
        // next to it.
        tick(shown, TURN);
        EXPECT_EQ(mission().mission_mechStats.at(0)->hp, before) << inTheWay;
        client.screens().removeScreen(inTheWay);
    }
    const auto films = make<Films>();
    AdNetwork::use(films);
    const auto& adverts = KrDataManager::gi()->adverts;
    adverts->showRewardedVideo("Shop");
    ASSERT_TRUE(adverts->isShowingAdvertisement());
    tick(shown, TURN);
    EXPECT_EQ(mission().mission_mechStats.at(0)->hp, before) << "a film lies over the map";
    films->dispatch(VIDEO_CLOSED);
    // The network is set for the whole program and films is local, so it is taken out again before
    // the test ends.
    AdNetwork::use(nullptr);
    tick(shown, TURN);
    // With nothing in the way the same time does cost health, which proves that the equal values
    // above came from waiting.
    EXPECT_LT(mission().mission_mechStats.at(0)->hp, before);
}

TEST_F(MissionPlay, noBattleBeginsBehindTheShop) {
    auto& shown = map({3, 3, "ME_1"}, 8);
    enter(shown);
    requests();
    shown.walking->mapHitAreaClicked(1, 1);
    // The shop opens while the mech is still walking towards the enemy. It may arrive, but the
    // battle has to wait until the shop is closed, and then one tick is enough.
    client.screens().addScreen(SCR_GLOBAL_SHOP);
    tick(shown, 200);
    EXPECT_THAT(requests(), IsEmpty());
    client.screens().removeScreen(SCR_GLOBAL_SHOP);
    tick(shown);
    EXPECT_THAT(requests(), Contains("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"));
}

TEST(KrBaseMapTurret, firesItsCannonsInTurn) {
    KrBaseMapTurret turret({1, 1}, KrBaseMapTurret::DIRECTION_LEFT, picture({100, 50}, {"mcFire1", "mcFire2", "mcFire3"}));
    std::vector<int> shots;
    for (int tick = 0; tick <= 140; ++tick) {
        if (tick > 0) turret.onEnterFrameTrigger();
        if (!turret.canFire()) continue;
        shots.push_back(tick);
        turret.turretFired();
    }
    // The three cannons fire 10 ticks apart, the first at once. After the third the turret rests
    // for 100 ticks, so a round begins every 120.
    EXPECT_THAT(shots, ElementsAre(0, 10, 20, 120, 130, 140));
    // To the left the range has no near end, but it is narrow: the turret is at y 50 and reaches
    // less than 30 below, so 79 is hit and 80 is not.
    EXPECT_TRUE(turret.isInFiringRange({-5000, 79}));
    EXPECT_FALSE(turret.isInFiringRange({-5000, 80}));
    EXPECT_FALSE(turret.isInFiringRange({101, 50})) << "behind it";
}

TEST(KrBaseMapDamageFloor, flaresUpAfterEachQuietTime) {
    KrBaseMapDamageFloor floor({2, 3}, {.cooldownFrames = 125, .damageFrames = 20, .delayFrames = 20}, picture({}));
    std::vector<int> changes;
    for (int tick = 1; tick <= 300; ++tick) {
        const bool wasBurning = floor.isDealingDamage();
        floor.onEnterFrameTrigger();
        if (wasBurning != floor.isDealingDamage()) changes.push_back(tick);
    }
    // The delay counts only once: the first fire starts at 125 + 20 = 145 and ends after 20 ticks
    // at 165. The next one follows after the cooldown alone, at 165 + 125 = 290.
    EXPECT_THAT(changes, ElementsAre(145, 165, 290));
}
} // namespace
