/*
 * Plays the campaign's world map through a client linked to a test server, checking which screens
 * open, where the map scrolls, and what the server is asked. A fixture builds the player's
 * profile, mech and mission costs. Tests then change progress, clan or clock through the shared
 * `user`, `data` and `campaign`, usually before open() so that the map starts from that state.
 * Taps and answers settle the event loop before returning, while movement and delayed notices need
 * ticks or advanced time. open() also drains the requests sent on opening, so later checks count
 * only what the tested action sends.
 */
#include "client/account/KrLoginManager.h"
#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/campaign/KrScreenMissionDifficulty.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldArrows.h"
#include "client/campaign/map/WorldMissions.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/campaign/map/WorldNukes.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/missions/MissionNotes.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/shop/ShopTables.h"
#include "client/sound/KrSoundManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/input/WheelEvent.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/NotingScreen.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;

/// Of a player with one whole mech who has finished the tutorial.
struct WorldMapScreen : testing::Test {
    // The profile has to exist before `user` can be fetched from it, and every later step that
    // touches `user` depends on that order.
    WorldMapScreen() {
        linked.client.waitForBlackScreen();
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ann", 3);
        user = data.playersProfile[Data::ONLINE_PLAYER_ID];
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.battleCreditsManager->activateMe();
        user->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        // Both entries cost 2 battle credits. Tests read the price back through
        // getBattleCreditsCost() and set the player's credits relative to it, so they hold if this
        // number changes.
        const Value terms = Value::object({{"battleCreditsCost", 2}});
        data.campaignSettings->campaignMissionRewardsRepository = make<KrMissionDefinitionRepository>(
            Value::object({{"0", Value::object({{"0", Value::list({terms})}, {"8", Value::list({terms})}})}}));
        const auto player = make<KrPlayerData>();
        const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
        mech->initialize(Data::ONLINE_PLAYER_ID, 1);
        // Torso and leg must both be set for the mech to count as whole: a later test sets the leg
        // to 0 and is refused with "mechIsNotReady".
        mech->torso = mech->leg = 1;
        mech->setSlot("sideWeapon1", 1);
        player->mechStructures.set(1, mech);
        data.playersData.set(Data::ONLINE_PLAYER_ID, player);
    }
    // Marks slots 0 to `last` inclusive with 'v' in mode 0, so complete(0, 6) finishes seven
    // missions. Call it before open() if the opening position or the first view depends on the
    // progress.
    void complete(uint32_t storyID, int32_t last) {
        for (int32_t slot = 0; slot <= last; ++slot) user->campaign->getMapProgress(storyID, 0).set(slot, 'v');
    }
    // Settles the loop first, because requests sent while opening must have reached the server
    // before the discarded requests() call can clear them. The reference is valid only while the
    // screen lives.
    KrScreenMissionWorldMap& open(uint32_t storyID = 0) {
        auto& map = dynamic_cast<KrScreenMissionWorldMap&>(linked.client.open(SCR_MISSION_WORLD_MAP, storyID));
        linked.client.loop.settle();
        linked.requests();
        return map;
    }
    // Missions have map coordinates and touches have stage coordinates, so the scroll position is
    // added to x; the map doesn't scroll in y. `beside` shifts the finger sideways: the tests
    // expect 39 to hit a mission and 41 to miss it. The mission must be in view, or the touch
    // lands off the stage.
    void tapPlace(KrScreenMissionWorldMap& map, int32_t slot, double beside = 0) {
        const auto place = campaign.getSpecificMissionDB(map.storyID(), slot);
        linked.client.touch({place->xPos + map.scrolling->position() + beside, double(place->yPos)});
        linked.client.loop.settle();
    }
    // Settling delivers whatever the last action has sent. With nothing received it returns an
    // empty Value, since back() on an empty container is undefined.
    Value lastRequest() {
        linked.client.loop.settle();
        const auto received = linked.server->received();
        return received.empty() ? Value() : received.back();
    }
    // Wraps the fields in the "data" envelope and settles, so the client has handled the message
    // by the time this returns.
    void answer(std::initializer_list<std::pair<std::string_view, Value>> message) {
        linked.server->send(Value::object({{"data", Value::object(message)}}));
        linked.client.loop.settle();
    }
    const std::string& question() { return linked.client.screens().screenConfirmation()->getQuestionOrNotificationType(); }

    // Members are constructed in order and destroyed in reverse. Standing before `linked`, these
    // two are in place before the client starts and outlast it.
    const ScreenClass<NotingScreen> baseMap{"KrScreenMissionBaseMap"}, refill{"KrScreenFillBattleCredits"};
    LinkedClient linked;
    // The singletons are looked up after `linked` has been constructed; moving these lines above
    // it would ask for them before the client exists.
    Data& data = *Data::gi();
    Campaign& campaign = *Campaign::gi();
    Ref<KrPlayerProfile> user;
};

// Follows one mission from the tap to the base map, with a refusal in between. Slots 0 to 6 are
// done; slot 7 is a box, and leaving it unopened doesn't bar slot 8.
TEST_F(WorldMapScreen, leadsIntoAMissionThroughItsPanel) {
    complete(0, 6);
    auto& map = open();
    tapPlace(map, 8, 39);
    EXPECT_TRUE(map.screenMissionDifficulty.isOpen());
    // Selecting a mission slides it to stage x 400. One at map x 1000 needs a scroll position of
    // 400 - 1000 = -600, and 1000 - 600 is 400 again.
    linked.client.tick(20);
    EXPECT_EQ(map.scrolling->position(), 400.0 - campaign.getSpecificMissionDB(0, 8)->xPos) << "the mission is in the middle";

    const uint32_t cost = map.missions->getBattleCreditsCost(8);
    KrBasicButton& battle = map.screenMissionDifficulty.child("battleBtn");
    // Exactly the price is enough. The case of one credit less is in asksForFuelFirst.
    user->battleCredits = cost;
    battle.injectClick();
    const Value request = lastRequest();
    EXPECT_EQ(request["cmd"], "KRV_MISSION_CREATE");
    EXPECT_EQ(request["missionSlot"], 8);
    EXPECT_EQ(request["themeID"], 2);
    EXPECT_EQ(request["difficulty"], 1);
    EXPECT_EQ(request["mode"], 0);
    // The slot is marked 'c' as soon as the request is sent, before any answer, which is why a
    // refusal has to take the mark back.
    EXPECT_EQ(user->campaign->getNormalMapProgress(0)[8], 'c');
    EXPECT_EQ(question(), "pleaseWait");

    answer({{"cmd", "KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS"}});
    EXPECT_EQ(user->campaign->getNormalMapProgress(0)[8], 'x') << "it has never begun";
    // The balance of 1 comes from the message. Subtracting the price here from credits equal to it
    // would have left 0.
    answer({{"cmd", "KRV_MISSION_CREATE"}, {"missionData", Value::object({{"missionID", 4}})}, {"battleCredits", 1}});
    linked.client.waitForBlackScreen();
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_MISSION_BASE_MAP));
    EXPECT_EQ(user->campaign->missionID, 4);
    EXPECT_EQ(user->battleCredits, 1u);
}

// The answer names a mission ID but no slot, so the map has to remember the slot it asked for.
// Fresh player data arriving in between overwrite both the progress and the current slot.
TEST_F(WorldMapScreen, remembersWhichMissionWasAskedForDuringALogin) {
    complete(0, 6);
    auto& map = open();
    user->campaign->setCurrentMissionSlot(8);
    map.missions->enterMission();
    // Seven 'v's cover slots 0 to 6 and wipe out the 'c' that the request had put on slot 8. The
    // answer must bring it back.
    user->campaign->setMapProgress(0, "vvvvvvv", 0); // the server's data are older than the request
    user->campaign->setCurrentMissionSlot(6);
    answer({{"cmd", "KRV_MISSION_CREATE"}, {"missionData", Value::object({{"missionID", 4}})}, {"battleCredits", 1}});
    EXPECT_EQ(user->campaign->currentMissionSlot(), 8);
    EXPECT_EQ(user->campaign->getNormalMapProgress(0)[8], 'c');
}

TEST_F(WorldMapScreen, offersNoPremiumTimeThatALoginHasBrought) {
    auto& map = open();
    const Node& offer = map.screenMissionDifficulty.child("premiumBtn");
    EXPECT_TRUE(offer.isVisible());
    // Premium time is stored as the moment it ends, here an hour ahead. The button follows only
    // after newPlayerData(), as no tick runs in this test.
    data.shopTables->premiumAccountTime = data.currentTime() + 3600;
    map.newPlayerData();
    EXPECT_FALSE(offer.isVisible());
}

// The login prompt has the lowest priority: an open boss panel, a recommendation, a waiting
// director task and the campaign's ending all come before it. The last loop proves that the prompt
// was due all along and was only held back.
TEST_F(WorldMapScreen, asksToSaveProgressOnlyWhoeverHasNothingElseBeforeHim) {
    const ScreenClass<NotingScreen> titan{"KrScreenClanBossMissionDetails"}, boost{"KrScreenBoostItemRecommendation"},
        choice{"KrScreenWelcomeLoginAs"}, ending{"KrScreenCampaignEndingSequence"};
    KrScreensManager& screens = linked.client.screens();
    KrLoginManager::gi()->endLoginFlow();
    user->level = 5;
    // Each rival screen is added before the map opens and removed afterwards, so each is shown to
    // hold the prompt back by itself.
    for (const std::string_view other : {SCR_CLAN_BOSS_MISSION_DETAILS, SCR_BOOST_ITEM_RECOMMENDATION}) {
        screens.addScreen(other);
        open();
        EXPECT_FALSE(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS)) << other;
        screens.removeScreen(other);
    }
    // A task that waits one second stands for a player being led elsewhere. Advancing 1100 ms
    // below takes the director just past it.
    screens.screensDirector->addSequenceTask(KrScreensDirectorTask::SEQUENCE_WAIT, 1);
    user->campaign->showEpilogueForMode = 0;
    open();
    for (const std::string_view news : {SCR_CAMPAIGN_ENDING_SEQUENCE, SCR_WELCOME_LOGIN_AS})
        EXPECT_FALSE(screens.isScreenOpened(news)) << "he is led on to the clan's boss, whose panel isn't open yet";
    linked.client.loop.advance(1100);
    // The order matters: one refresh opens one screen, the ending first. Only when that has been
    // removed does the next refresh reach the login prompt.
    for (const std::string_view news : {SCR_CAMPAIGN_ENDING_SEQUENCE, SCR_WELCOME_LOGIN_AS}) {
        linked.client.screen(SCR_MISSION_WORLD_MAP).call("refreshScreen");
        linked.client.loop.settle();
        EXPECT_TRUE(screens.isScreenOpened(news));
        screens.removeScreen(news);
    }
}

// A mission ID without mission data means that a start was requested and its answer lost. The map
// then asks for the data instead of creating the mission again.
TEST_F(WorldMapScreen, goesOnWithAMissionWhoseStartWasNeverAnswered) {
    auto& map = open();
    // The raid shares the same mission ID field, so the story has to be checked too, or the map
    // would fetch a raid as if it were a campaign mission.
    user->campaign->currentStoryID = Campaign::STORY_ID_RAID;
    user->campaign->missionID = 4;
    map.call("newPlayerData");
    EXPECT_THAT(linked.requests(), ElementsAre()) << "the raid has a menu of its own";
    user->campaign->currentStoryID = 0;
    map.call("newPlayerData");
    EXPECT_THAT(linked.requests(), ElementsAre("KRV_MISSION_GET_DATA"));
    answer({{"cmd", "KRV_MISSION_GET_DATA"}, {"missionData", Value::object({{"missionID", 4}})}});
    linked.client.waitForBlackScreen();
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_MISSION_BASE_MAP));
}

// Coming from a finished mission, the screen is still black when the next one is entered. If
// uncollected coins stop the entry, the cover must lift, or the player would never see the
// question.
TEST_F(WorldMapScreen, comesIntoViewWhenTheTitansCoinsAreInTheWayOfTheNextMission) {
    auto& map = open();
    user->clan->clanID = 5;
    user->clan->clan_bossCoinsToCollect = 20;
    const auto cover = linked.client.screens().screenBlack();
    cover->activateBlackScreen({}, true);
    linked.client.tick(20);
    user->campaign->setCurrentMissionSlot(0);
    map.missions->enterMission();
    linked.client.tick(20);
    EXPECT_FALSE(cover->isActive());
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_CONFIRMATION));
    EXPECT_THAT(linked.requests(), ElementsAre());
}

// With base maps hidden, the base map does open, but the cover stays fully opaque over it. Only
// unBlockOpeningScreen() lets it fade, so a player never glimpses the map in between.
TEST_F(WorldMapScreen, staysCoveredOnTheWayFromOneHiddenMissionToTheNextUntilTheFightIsReady) {
    data.generalSettings = Value::object({{"hideBaseMaps", 1}});
    auto& map = open();
    const auto cover = linked.client.screens().screenBlack();
    cover->activateBlackScreen({}, true);
    linked.client.tick(20);
    map.missions->newMissionCreated();
    linked.client.tick(20);
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_MISSION_BASE_MAP));
    EXPECT_EQ(cover->alpha(), 1);
    cover->unBlockOpeningScreen(); // as the fight does
    linked.client.tick(20);
    EXPECT_FALSE(cover->isActive());
}

TEST_F(WorldMapScreen, showsANewLevelAsSoonAsNothingIsInTheWay) {
    KrScreensManager& screens = linked.client.screens();
    // The level is pending before the map opens, so only the open confirmation can be what delays
    // its screen.
    user->levelUpData = make<KrLevelUpData>(nullptr, 12, 0, 4);
    screens.screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    open();
    linked.client.tick(10);
    EXPECT_FALSE(screens.isScreenOpened(SCR_LEVEL_UP_NEW));
    screens.removeScreen(SCR_CONFIRMATION);
    // One tick without a refresh is enough, so the map must look for a pending level on its own
    // while it runs.
    linked.client.tick();
    EXPECT_TRUE(screens.isScreenOpened(SCR_LEVEL_UP_NEW));
}

TEST_F(WorldMapScreen, asksForFuelFirst) {
    complete(0, 6);
    auto& map = open();
    tapPlace(map, 8);
    // One credit short of the price, the smallest shortage there is.
    user->battleCredits = map.missions->getBattleCreditsCost(8) - 1;
    KrBasicButton& battle = map.screenMissionDifficulty.child("battleBtn");
    battle.injectClick();
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_FILL_BATTLE_CREDITS));
    EXPECT_THAT(linked.requests(), ElementsAre());
    // Keeps the map alive through removeMe(), which takes it off the screens and could otherwise
    // drop the last reference while its own method is still running.
    const Ref<KrScreenMissionWorldMap> left(&map);
    map.removeMe(); // as for a mech that was bought in the shop above
    EXPECT_FALSE(linked.client.screens().isScreenOpened(SCR_FILL_BATTLE_CREDITS));
}

// Two leftovers must not decide where the map opens: a selection made in another story, and a
// current slot whose portal has closed. In both cases the recommended mission of the opened story
// is used.
TEST_F(WorldMapScreen, opensWhereThePlayerIsInThisCampaign) {
    complete(0, 29);
    complete(1, 2);
    open(1).missions->selectMission(2);
    linked.client.screens().removeScreen(SCR_MISSION_WORLD_MAP);
    const int32_t next = campaign.getRecommendedMissionSlot(0);
    EXPECT_EQ(open().scrolling->position(), 400.0 - campaign.getSpecificMissionDB(0, next)->xPos);
    linked.client.screens().removeScreen(SCR_MISSION_WORLD_MAP);
    // The duration is in hours: from 3600, two hours last until 3600 + 2 * 3600 = 10800. The
    // portal is reached as slot 83.
    const Value portal = Value::object({{"location", Value::list({190, 130})}, {"startDate", 3600}, {"duration", 2}});
    campaign.parseDungeons(Value::object({{"900", portal}}));
    // Exactly the end time, which already counts as closed.
    data.setCurrentTime(10800);
    user->campaign->currentStoryID = 0;
    user->campaign->setCurrentMissionSlot(83);
    EXPECT_EQ(open().scrolling->position(), 400.0 - campaign.getSpecificMissionDB(0, next)->xPos) << "that portal has closed";
}

// Readiness is checked when the battle starts, not only on a tap, because manuallySelectMission()
// gets to the panel without one.
TEST_F(WorldMapScreen, wantsAWholeMechAlsoForAMissionThatWasChosenElsewhere) {
    complete(0, 6);
    auto& map = open();
    data.myPlayerData()->mechStructures[1]->leg = 0;
    map.missions->manuallySelectMission(8);
    KrBasicButton& battle = map.screenMissionDifficulty.child("battleBtn");
    // Plenty of fuel, so that the missing leg is the only possible reason for the refusal.
    user->battleCredits = 100;
    battle.injectClick();
    EXPECT_EQ(question(), "mechIsNotReady");
    EXPECT_THAT(linked.requests(), ElementsAre());
    // Starting a mission locks the map. A refused start must leave it usable, as no answer will
    // come to unlock it.
    EXPECT_FALSE(map.isMapLocked());

    linked.client.screens().removeScreen(SCR_CONFIRMATION);
    data.myPlayerData()->mechStructures[1]->leg = 1;
    // This campaign needs a second mech, which the fixture's player doesn't have, so even a whole
    // first one leads to a question. Agreeing to go to the hangar queues director tasks.
    auto& ofTwoMechs = open(1);
    tapPlace(ofTwoMechs, 0);
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_CONFIRMATION));
    linked.client.screens().screenConfirmation()->hangerClicked();
    EXPECT_TRUE(linked.client.screens().screensDirector->hasTasks()) << "which lead to the second mech";
}

TEST_F(WorldMapScreen, noStarLiesOnAMissionsNumber) {
    complete(0, 81);
    auto& map = open();
    // Every third slot from 0 to 81 brings each stretch of the map into view in turn, with 20
    // ticks for the scrolling to end.
    for (int32_t slot = 0; slot < 82; slot += 3) {
        map.scrolling->scrollTo(*campaign.getSpecificMissionDB(0, slot));
        linked.client.tick(20);
        for (const auto& number : map.numbersLayer->children()) {
            // A box of 10 by 16 around the number's position: at (100, 50) it covers x 95 to 105
            // and y 42 to 58. The stars' bounds are taken in the numbers' layer, so both are in
            // the same coordinates.
            const Rect digit{number->x() - 5, number->y() - 8, 10, 16};
            for (const auto& stars : map.starsLayer->children())
                EXPECT_FALSE(stars->bounds(map.numbersLayer.get()).touches(digit)) << number->x() << ", " << number->y();
        }
    }
}

TEST_F(WorldMapScreen, takesWhatLiesUnderTheFinger) {
    // Slots 0 to 3 are done, which makes 4 the next mission and leaves 5 closed.
    complete(0, 3);
    auto& map = open();
    tapPlace(map, 4, 41);
    EXPECT_FALSE(map.screenMissionDifficulty.isOpen());
    tapPlace(map, 5);
    EXPECT_FALSE(map.screenMissionDifficulty.isOpen()) << "it isn't open yet";
    tapPlace(map, 4);
    EXPECT_TRUE(map.screenMissionDifficulty.isOpen());
    // Going back closes the panel first; the map itself stays open.
    map.backClicked();
    EXPECT_FALSE(map.screenMissionDifficulty.isOpen());
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_MISSION_WORLD_MAP));
}

TEST_F(WorldMapScreen, closesThePanelOfAPortalThatCloses) {
    complete(0, 6);
    // 7200 lies within the portal's hours, 3600 to 10800, so its panel can open at first.
    data.setCurrentTime(7200);
    const Value portal = Value::object({{"location", Value::list({190, 130})}, {"startDate", 3600}, {"duration", 2}});
    campaign.parseDungeons(Value::object({{"900", portal}}));
    auto& map = open();
    map.missions->selectMission(83);
    linked.client.tick();
    EXPECT_TRUE(map.screenMissionDifficulty.isOpen());
    data.setCurrentTime(10800);
    // No refresh or new data, only a tick: the open panel has to follow the clock by itself.
    linked.client.tick();
    EXPECT_FALSE(map.screenMissionDifficulty.isOpen());
}

// The boss's marker is attached to the map only when he may speak, so the tests look at its parent
// and not at its visibility. New player data alone don't suffice; the initial data must have been
// answered.
TEST_F(WorldMapScreen, letsABossSpeakOnceItsItemsAreKnown) {
    auto& map = open();
    const Node& marker = map.child("mcBossDialogMissionMarker");
    linked.client.screens().tell(SCR_MISSION_WORLD_MAP, "newPlayerData");
    EXPECT_FALSE(marker.parent()) << "they are on their way";
    answer({{"cmd", "KRV_GET_INITIAL_DATA"}, {"status", true}});
    linked.client.screens().tell(SCR_MISSION_WORLD_MAP, "newPlayerData");
    EXPECT_TRUE(marker.parent());

    user->levelUpData = make<KrLevelUpData>(nullptr, 12, 0, 4);
    map.refresh();
    linked.client.tick(10);
    EXPECT_FALSE(marker.parent()) << "the new level lies over the map";
    // Cleared before its screen is removed, since a level still pending would be shown again on
    // the next tick and keep the marker away.
    user->levelUpData = nullptr;
    linked.client.screens().removeScreen(SCR_LEVEL_UP_NEW);
    linked.client.tick();
    EXPECT_TRUE(marker.parent());
}

// In story 0 the pilot speaks first and the marker appears on a refresh after he has finished; in
// stories 1 and 3 the boss's marker is there at once.
TEST_F(WorldMapScreen, letsThePilotTellNewcomersTheStoryAndBossesSpeakInLaterOnes) {
    data.generalSettings.set("showCampaignStory", 1);
    for (const uint32_t storyID : {0, 1, 3}) {
        complete(storyID, 1);
        auto& map = open(storyID);
        answer({{"cmd", "KRV_GET_INITIAL_DATA"}, {"status", true}});
        linked.client.screens().tell(SCR_MISSION_WORLD_MAP, "newPlayerData");
        const Node& marker = map.child("mcBossDialogMissionMarker");
        EXPECT_EQ(marker.parent() != nullptr, storyID != 0) << storyID;
        if (storyID == 0) {
            linked.client.tick(50);
            map.refresh();
            EXPECT_TRUE(marker.parent()) << "the pilot has been heard";
        }
        // The next story has to start with a new map, without the marker of this one.
        linked.client.screens().removeScreen(SCR_MISSION_WORLD_MAP);
        linked.client.loop.settle();
    }
}

TEST_F(WorldMapScreen, hasThePilotPraiseWhoHasJustWon) {
    data.generalSettings.set("showCampaignStory", 1);
    complete(0, 7); // the first boss, and the box behind him
    auto& map = open();
    answer({{"cmd", "KRV_GET_INITIAL_DATA"}, {"status", true}});
    // The loss comes first because it must leave the value at -1; after the win it would find 8.
    // That 8 is the next slot, as 0 to 7 are done.
    for (const auto& [result, heard] : {std::pair(BattleState::BATTLE_RESULT_LOSS, -1), {BattleState::BATTLE_RESULT_WIN, 8}}) {
        user->battles->lastBattleResult = result;
        map.refresh();
        linked.client.tick(50);
        EXPECT_EQ(data.missionNotes->missionWorldMap_lastStoryDialogShown, heard) << result;
    }
}

TEST_F(WorldMapScreen, pointsAtATitanOnlyAsLongAsItIsThere) {
    data.generalSettings.set("clanBossEnabled", 1);
    // Both limits become 3. Far to the right at x 5000, the titan is out of view, which is what
    // the pointer is for.
    data.clanSettings->clanBossActiveDays = data.clanSettings->clanBossBattlesMax = 3;
    data.generalSettings.set("clanBossOnboardingMinXPLevel", 1); // who has no clan sees one, too
    data.questsManager->dailyQuestsLastResetTime = data.currentTime() - 3600;
    user->clan->clan_bossHP = 10;
    user->clan->clanBossData = make<KrClanBossData>(Value::object({{"xPos", 5000}}));
    auto& map = open();
    Container& pointer = map.child("mcClanBossPointer");
    const Node& battlesLeft = *pointer.find("mcCounter");
    linked.client.tick(20);
    EXPECT_TRUE(pointer.isVisible());
    EXPECT_FALSE(battlesLeft.isVisible());
    // Nothing tells the map about the new clan; it reads the clan again as it ticks. Only members
    // have a count of battles left.
    user->clan->clanID = 5; // let in while looking at the map
    linked.client.tick(20);
    EXPECT_TRUE(battlesLeft.isVisible());
    // Days count from 0, so with 3 active days the last is day 2, and on day 3 the titan has gone.
    data.clanSettings->clanBossCurrentDay = 3;
    linked.client.tick(20);
    EXPECT_FALSE(pointer.isVisible());
}

TEST_F(WorldMapScreen, aTitanThatOthersHaveBeatenReplacesNoQuestion) {
    user->clan->clanID = 5;
    user->clan->clan_bossHP = 10;
    open();
    linked.client.screens().removeScreen(SCR_WELCOME_BACKGROUND); // as for whoever has logged in
    linked.client.screens().screenConfirmation()->displayQuestionOrNotification("mechIsNotReady");
    // Health falls from 10 to 0 without this player's doing. The news has to wait while another
    // question is open, and appears some ticks after that one has been removed.
    user->clan->updateClanData(Value::object({{"clanID", 5}, {"bossHP", 0}}));
    EXPECT_EQ(question(), "mechIsNotReady");
    linked.client.screens().removeScreen(SCR_CONFIRMATION);
    linked.client.tick(50);
    EXPECT_EQ(question(), "customMessage");
}

TEST_F(WorldMapScreen, opensATitanByATapOnItsBody) {
    const ScreenClass<NotingScreen> details{"KrScreenClanBossMissionDetails"};
    data.generalSettings.set("clanBossEnabled", 1);
    data.clanSettings->clanBossActiveDays = data.clanSettings->clanBossBattlesMax = 3;
    data.questsManager->dailyQuestsLastResetTime = data.currentTime() - 3600;
    user->clan->clanID = 5;
    user->clan->clan_bossHP = 10;
    // The titan stands at y 185. The tap at 120, 65 above that point, hits its body; the one at
    // 20, 165 above, goes over its head.
    user->clan->clanBossData = make<KrClanBossData>(Value::object({{"xPos", 366}, {"yPos", 185}}));
    auto& map = open();
    const auto tap = [&](double y) {
        linked.client.touch({366 + map.scrolling->position(), y});
        linked.client.loop.settle();
    };
    tap(20); // over its head
    EXPECT_FALSE(linked.client.screens().isScreenOpened(SCR_CLAN_BOSS_MISSION_DETAILS));
    tap(120);
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_CLAN_BOSS_MISSION_DETAILS));
}

// A claim that came closer than 40 to any mission would compete with it for the same tap, as a
// mission takes touches up to about that distance.
TEST_F(WorldMapScreen, claimsOfHarvestsLieBesideAllMissions) {
    for (const int32_t harvested : {11, 29}) {
        const auto widget = makeClip("KrWorldMapHarvestUI");
        widget->setPosition(campaign.getSpecificMissionDB(0, harvested)->xPos, campaign.getSpecificMissionDB(0, harvested)->yPos - 76.0);
        // Without a parent the widget's position counts as its place on the map, so the box can be
        // compared directly with the missions' coordinates.
        const Rect box = widget->find("mcClaimHitArea")->bounds(nullptr);
        // Goes on to the first slot that doesn't exist. The harvested mission itself isn't
        // skipped, since its own claim must leave it free as well.
        for (int32_t slot = 0; campaign.doesMissionExist(0, slot); ++slot) {
            const auto place = campaign.getSpecificMissionDB(0, slot);
            // Clamping gives the point of the box nearest to the mission: for a box from x 100 to
            // 160, a mission at 90 yields 100 and one at 130 yields 130. A mission inside the box
            // would have distance 0 and fail.
            const Point nearest{std::clamp<double>(place->xPos, box.x, box.right()), std::clamp<double>(place->yPos, box.y, box.bottom())};
            EXPECT_GE(std::hypot(place->xPos - nearest.x, place->yPos - nearest.y), 40) << harvested << " beside " << slot;
        }
    }
}

TEST_F(WorldMapScreen, entersTheFirstMissionsAtOnce) {
    auto& map = open();
    tapPlace(map, 0);
    EXPECT_FALSE(map.screenMissionDifficulty.isOpen());
    EXPECT_EQ(lastRequest()["missionSlot"], 0);
    // The map stays locked while the answer is awaited, so a second tap can't ask twice.
    EXPECT_TRUE(map.isMapLocked());
}

TEST_F(WorldMapScreen, wantsWinsForItsLastBox) {
    complete(3, 81);
    data.generalSettings.set("PvPWinsRequiredStoryID3Slot82", 12);
    user->battles->ladderWins = 9;
    auto& map = open(3);
    // Slot 82 is far from where the map may open, and a tap only works on what is in view.
    map.scrolling->scrollTo(*campaign.getSpecificMissionDB(3, 82));
    linked.client.tick(20);
    tapPlace(map, 82);
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_YES_NO_POPUP));
    EXPECT_THAT(linked.requests(), ElementsAre());
    linked.client.screens().removeScreen(SCR_YES_NO_POPUP);
    // Exactly the required 12 wins are enough; with 9 the popup opened and nothing was sent.
    user->battles->ladderWins = 12;
    linked.client.tick(25);
    tapPlace(map, 82);
    EXPECT_THAT(linked.requests(), ElementsAre("KRV_MISSION_CLAIM_ITEM_BOX"));
}

// Children are drawn in order, so rising x values mean that each landscape covers the right end of
// the one before it.
TEST_F(WorldMapScreen, laysEachLandscapeOverTheEndOfTheLast) {
    complete(0, 40);
    auto& map = open();
    // The jumps go both ways, so landscapes have to be put in before existing ones as well as
    // after them.
    for (const int32_t slot : {31, 8, 0, 20}) {
        map.scrolling->scrollTo(*campaign.getSpecificMissionDB(0, slot));
        linked.client.tick(20);
        std::vector<double> places;
        for (int i = 0; i < map.terrainLayer->childCount(); ++i) places.push_back(map.terrainLayer->childAt(i)->x());
        // An empty list counts as sorted and would let the next check pass without proving
        // anything.
        EXPECT_GT(places.size(), 0u);
        EXPECT_TRUE(std::ranges::is_sorted(places)) << slot;
    }
}

TEST_F(WorldMapScreen, slidesOnAfterAFlickAndComesBack) {
    complete(0, 2);
    auto& map = open();
    // Moves the finger once per tick so that the map can measure a speed. Eight steps of -60 make
    // a drag of 480 to the left, and the speed at release carries the map on.
    const auto drag = [&](double from, double step, int ticks) {
        linked.client.stage->pointerDown({from, 440});
        for (int i = 1; i <= ticks; ++i) {
            linked.client.stage->pointerMove({from + step * i, 440});
            linked.client.tick();
        }
        linked.client.stage->pointerUp({from + step * ticks, 440});
    };
    drag(700, -60, 8);
    const double released = map.scrolling->position();
    linked.client.tick();
    EXPECT_LT(released, -100);
    linked.client.tick(200);
    // The flick goes beyond the part that is open, and the map then springs back to its limit.
    EXPECT_NEAR(map.scrolling->position(), -50, 2) << "the second chapter can't be played yet";
    drag(100, 80, 8);
    linked.client.tick(100);
    EXPECT_EQ(map.scrolling->position(), 0);
    // Pulling against the left edge leaves no movement behind, so the very next tap selects a
    // mission instead of being used up for stopping.
    drag(100, 80, 8);
    tapPlace(map, 1);
    EXPECT_TRUE(map.missions->isMissionSelected()) << "it stands at its edge, and there is nothing to stop";
    map.missions->unSelectMission();
    linked.client.tick(20); // the mission has come to the middle

    linked.client.stage->pointerDown({700, 440});
    // The release arrives while the map is locked and must still be noticed. Otherwise the move
    // after unlocking would drag the map with no finger down.
    map.lockMap(); // while a finger is on it
    linked.client.stage->pointerUp({700, 440});
    map.unlockMap();
    linked.client.stage->pointerMove({300, 440});
    linked.client.tick(2);
    EXPECT_EQ(map.scrolling->position(), 0) << "the finger isn't down any more";
    turnWheel(*linked.client.stage, -1);
    linked.client.tick();
    EXPECT_LT(map.scrolling->position(), -10);

    // A short flick leaves the map sliding. The first tap only stops it, and a second one, after
    // 30 ticks, selects.
    drag(700, -20, 4);
    tapPlace(map, 1);
    EXPECT_FALSE(map.missions->isMissionSelected()) << "a finger only stops it";
    linked.client.tick(30);
    tapPlace(map, 1);
    EXPECT_TRUE(map.missions->isMissionSelected());
}

TEST_F(WorldMapScreen, noNoticeCoversTheNameOfAChapter) {
    open();
    auto& screens = linked.client.screens();
    screens.removeScreen(SCR_WELCOME_BACKGROUND); // as for whoever has logged in
    screens.addScreen(SCR_QUEST_STATUS_UPDATE);
    screens.tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", KrQuestStatusUpdateData{.body = "First", .isCompleted = true});
    // The notice is held above the stage, at negative y, while the chapter's name is showing, and
    // has come down 70 ticks later.
    linked.client.tick(70);
    EXPECT_LT(linked.client.screen(SCR_QUEST_STATUS_UPDATE).y(), 0);
    linked.client.tick(70);
    EXPECT_GE(linked.client.screen(SCR_QUEST_STATUS_UPDATE).y(), 0);
}

TEST_F(WorldMapScreen, letsNobodyStayWhoHasToGo) {
    auto& map = open();
    // From here on missions can't be entered, and going back leads to the main menu.
    map.arrows->forceUserToExitScreen();
    tapPlace(map, 0);
    EXPECT_THAT(linked.requests(), ElementsAre());
    map.backClicked();
    linked.client.waitForBlackScreen();
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_MAIN_MENU));
}

TEST_F(WorldMapScreen, theEpilogueShowsItsScenesOneByOneWithItsOwnMusic) {
    TestClient& client = linked.client;
    KrSoundManager& sounds = *KrSoundManager::gi();
    // The last battle's track may still be known to the sound manager; the epilogue must start its
    // own all the same.
    sounds.createMusic("music3", "music3"); // of a short last battle
    sounds.removeAllMusic();
    client.screens().addScreen(SCR_CAMPAIGN_ENDING_SEQUENCE);
    EXPECT_EQ(sounds.lastTrack(), "music8_loop");
    client.screens().tell(SCR_CAMPAIGN_ENDING_SEQUENCE, "startAnimation", 1);
    // Being visible isn't enough: a scene may also be fully transparent, or lie left, right or
    // above the stage.
    const auto isSeen = [&](const char* name) {
        const Node& scene = *client.screen(SCR_CAMPAIGN_ENDING_SEQUENCE).find(name);
        const Rect box = scene.bounds(nullptr);
        return scene.isVisible() && scene.alpha() > 0 && box.right() > 0 && box.x < STAGE_WIDTH && box.bottom() > 0;
    };
    const struct {
        double until; // seconds
        bool first, second, third;
    } course[]{{2, true, false, false}, {8, false, true, false}, {11, false, false, true}};
    double now = 0;
    for (const auto& [until, first, second, third] : course) {
        // `until` counts from the start of the animation, so only the difference is advanced:
        // 2000, then 6000, then 3000 ms.
        client.loop.advance((until - now) * 1000);
        now = until;
        EXPECT_EQ(std::tuple(isSeen("mcScene1B"), isSeen("mcScene2"), isSeen("mcScene3")), std::tuple(first, second, third)) << until;
    }
}

TEST_F(WorldMapScreen, launchesAsManyNukesAsThereIsFuelFor) {
    user->nukes = 5;
    user->battleCredits = 12;
    data.campaignSettings->battleCreditsMax = 20;
    auto& nukes = linked.client.open(SCR_LAUNCH_NUKES);
    // Story 0, slot 4, mode 1 and a price of 5 credits each. The 12 credits pay for 12 / 5 = 2
    // whole nukes of the 5 owned, and 2 are selected at first.
    nukes.call("setData", std::array<Argument, 4>{0, 4, 1, 5});
    const TextField& txtSelected = nukes.child("txtSelected");
    EXPECT_EQ(txtSelected.text(), "2 / 5");
    linked.requests();
    KrBasicButton& launch = nukes.child("btnLaunch");
    launch.injectClick();
    const Value request = lastRequest();
    EXPECT_EQ(request["cmd"], "KRV_MISSION_USE_NUKE");
    EXPECT_EQ(request["times"], 2);
    EXPECT_EQ(request["mode"], 1);
    answer({{"cmd", "KRV_MISSION_USE_NUKE"}, {"reward", Value::object({{"gold", 10}})}});
    // The two launched are taken from the five once the server has confirmed them.
    EXPECT_EQ(user->nukes, 3u);
    EXPECT_EQ(std::pair(user->campaign->currentMissionSlot(), user->campaign->currentMissionMode()), std::pair(4, 1u))
        << "that one is won, not the one fought last";
}

// The slider reaches as far as the larger of the present fuel and a full tank pays for, never
// beyond the nukes owned. Choosing more than the present fuel covers leads to the refill screen.
TEST_F(WorldMapScreen, offersNoMoreNukesThanAFullTankPaysFor) {
    user->nukes = 5;
    data.campaignSettings->battleCreditsMax = 8;
    struct Case {
        uint32_t fuel, cost;
        const char* most;
        bool needsRefill;
    };
    // The tank holds 8. With 6 credits at a price of 4, a full tank would pay for 2, which cost 8,
    // so a refill is needed. With 5 at 5, 8 / 5 gives 1, already covered. With 13 at 4, the fuel
    // exceeds the tank and pays for 3.
    for (const auto& [fuel, cost, most, needsRefill] :
         {Case{8, 4, "2 / 5", false}, Case{6, 4, "2 / 5", true}, Case{5, 5, "1 / 5", false}, Case{13, 4, "3 / 5", false}}) {
        SCOPED_TRACE(fuel);
        user->battleCredits = fuel;
        auto& nukes = linked.client.open(SCR_LAUNCH_NUKES);
        nukes.call("setData", std::array<Argument, 4>{0, 4, 1, cost});
        linked.client.loop.advance(1000); // a tap at once would be lost
        const Node& slider = nukes.child("mcScroller");
        const Rect range = slider.bounds(nullptr);
        // Two pixels inside the right edge, at half height, so that the touch still hits the
        // slider and asks for its maximum.
        const Point end{range.right() - 2, range.y + range.height / 2};
        linked.client.stage->pointerDown(end);
        linked.client.loop.advance(100);
        linked.client.stage->pointerUp(end);
        const TextField& txtSelected = nukes.child("txtSelected");
        EXPECT_EQ(txtSelected.text(), most);
        KrBasicButton& launch = nukes.child("btnLaunch");
        launch.injectClick();
        EXPECT_EQ(linked.client.screens().isScreenOpened(SCR_FILL_BATTLE_CREDITS), needsRefill);
        // Whatever the launch has opened must go, or the next case would find a refill screen left
        // over from this one.
        for (const std::string_view screen : {SCR_CONFIRMATION, SCR_FILL_BATTLE_CREDITS, SCR_LAUNCH_NUKES})
            linked.client.screens().removeScreen(screen);
    }
}

// The reward is paid when the rocket lands, 100 + 10 = 110. If new player data arrive during the
// flight, they already contain it, and the landing must add nothing.
TEST_F(WorldMapScreen, paysForANukeOnce) {
    complete(0, 6);
    auto& map = open();
    for (const bool isLoggedInAgain : {false, true}) {
        user->gold = 100;
        map.nukes->createNukeAnimationAndGiveRewards(4, Value::object({{"gold", 10}}));
        if (isLoggedInAgain) map.newPlayerData(); // with a profile that has the reward already
        linked.client.loop.advance(3000);
        EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_BATTLE_RESULT));
        EXPECT_EQ(user->gold, isLoggedInAgain ? 100 : 110);
        linked.client.screens().removeScreen(SCR_BATTLE_RESULT);
    }
}
}

// The game may be closed, or the link lost, before the rocket has landed.
TEST_F(WorldMapScreen, keepsTheLevelThatANukeBringsFromItsLaunchOn) {
    complete(0, 6);
    const Value level = Value::object({{"newLevel", 4}, {"reward", Value::object({{"gold", 500}})}});
    open().nukes->createNukeAnimationAndGiveRewards(4, Value::object({{"gold", 10}, {"levelUpData", level}}));
    // Checked before any time has passed: the level is pending from the launch. The test stops
    // here if it isn't, because `levelUpData` is dereferenced below.
    ASSERT_TRUE(user->hasPandingLevelUp());
    linked.client.loop.advance(3000);
    EXPECT_TRUE(linked.client.screens().isScreenOpened(SCR_BATTLE_RESULT));
    // Still 500 after the landing; had the level been added a second time, its gold would have
    // become 1000.
    EXPECT_EQ(user->levelUpData->getGoldAmount(), 500u) << "once";
}
