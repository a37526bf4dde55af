#include "client/data/KrPlayerProfile.h"
#include "client/data/KrClanMemberData.h"
#include "client/data/KrStarterPackData.h"
#include "client/data/KrTokenPackage.h"
#include "client/events/KrPubSub.h"
#include "client/managers/quests/KrQuestsManager.h"
#include "client/managers/shop/KrGachaMachineData.h"
#include "client/managers/singlePlayer/KrMissionServerToClientStats.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct PlayerProfile : testing::Test {
    PlayerProfile() {
        profile.playerID = KrDataManager::ONLINE_PLAYER_ID;
        game.data.setCurrentTime(NOW);
    }

    static constexpr uint32_t NOW = 1800000000;
    TestGame game;
    KrPlayerProfile profile;
};

TEST_F(PlayerProfile, spendsGivenTokensFirst) {
    struct {
        uint32_t price;
        int32_t given, bought;
    } const cases[] = {{7, 3, 5}, {10, 0, 5}, {12, 0, 3}};
    for (const auto& expected : cases) {
        profile.tokens_bonus = 10;
        profile.tokens_supporter = 5;
        profile.tokens = 15;
        profile.removeFromTokens(expected.price);
        EXPECT_EQ(profile.tokens_bonus, expected.given);
        EXPECT_EQ(profile.tokens_supporter, expected.bought);
        EXPECT_EQ(profile.tokens, expected.given + expected.bought);
    }
}

TEST_F(PlayerProfile, experienceIsCapped) {
    game.data.generalSettings.set("maxXPAllowed", "5000");
    profile.setXP(4900);
    profile.addXP(1300);
    EXPECT_EQ(profile.XP(), 5000);
    for (const int32_t none : {0, -1}) {
        game.data.generalSettings.set("maxXPAllowed", none);
        profile.setXP(6200);
        EXPECT_EQ(profile.XP(), 6200);
    }
}

TEST_F(PlayerProfile, settingsAreDigits) {
    EXPECT_TRUE(profile.getSettingAsBoolean("breathing"));
    EXPECT_EQ(profile.getSetting("quality"), 0);
    profile.gameSettings = "";
    profile.setSetting("quality", 3);
    profile.setSetting("music", 0);
    EXPECT_EQ(profile.gameSettings, "01113100");
    EXPECT_TRUE(profile.getSettingAsBoolean("seePerks"));
    profile.gameSettings = "1x";
    EXPECT_EQ(profile.getSetting("sound"), 0);
    EXPECT_EQ(profile.getSetting("particles"), 0);
    EXPECT_EQ(profile.getSetting("unknown"), 1) << "the first";
    profile.setSetting("particles", 2);
    EXPECT_EQ(profile.gameSettings, "1x02");
}

TEST_F(PlayerProfile, changesOfFreePackagesArePublished) {
    std::vector<std::vector<uint32_t>> published;
    KrPubSub::sub(MESSAGE_FREE_PACKAGES_UPDATED,
                  [&](std::string_view, const Argument& data) { published.push_back(data.as<std::vector<uint32_t>>()); });
    profile.setFreePackages("8,9");
    profile.addFreePackages({8});
    EXPECT_EQ(profile.getFreePackageAmount(8), 2u);
    profile.removeFreePackage(8);
    profile.removeFreePackage(5);
    EXPECT_EQ(profile.getFreePackagesString(), "9,8");
    profile.setFreePackages("");
    EXPECT_EQ(profile.getFreePackagesString(), "");
    game.loop.settle();
    EXPECT_THAT(published, ElementsAre(ElementsAre(8, 9, 8), ElementsAre(9, 8), ElementsAre(9, 8)));
}

TEST_F(PlayerProfile, chainDiscountsBeginWithThePurchase) {
    profile.setChainDiscountsStatus(readJson(R"([{"gachaMachineID": 3, "startDate": 5, "purchases": 2}, {"gachaMachineID": 4}])"));
    profile.addNewChainDiscountStatus(3);
    EXPECT_EQ(profile.chainDiscountsStatus.back().startDate, NOW - 2);
    profile.removeChainDiscountStatus(3);
    ASSERT_EQ(profile.chainDiscountsStatus.size(), 1u);
    EXPECT_EQ(profile.chainDiscountsStatus[0].gachaMachineID, 4);
}

TEST_F(PlayerProfile, matchmakingLevelFollowsTheSelectedMech) {
    game.addItem(1, {{"level", 12}});
    game.addItem(2, {{"level", 30}});
    game.own(1, 1, "torso");
    game.own(2, 2, "torso");
    game.own(99, 1, "leg"); // not in the catalogue
    game.data.advancedMatchmakingBlockLevel = 20;
    struct {
        uint32_t mechID;
        int32_t level;
        double levelByItems, found;
    } const cases[] = {{1, 20, 12, 12}, {1, 21, 20, 12}, {2, 21, 30, 30}};
    for (const auto& expected : cases) {
        game.player().selectedMechID = expected.mechID;
        profile.level = expected.level;
        profile.updateLevelByItems();
        EXPECT_EQ(profile.levelByItems, expected.levelByItems);
        EXPECT_EQ(profile.levelByItems_noLimitation, expected.found);
    }
}

struct PlayerCampaign : PlayerProfile {
    /// Ten missions; slot 5 is a dungeon, slot 7 the last boss.
    PlayerCampaign() {
        using Location = KrWorldMapLocationData;
        for (uint32_t slot = 0; slot < 10; ++slot) {
            auto location = make<Location>();
            location->locationID = 100 + slot;
            location->chapterID = Location::LAST_CHAPTER;
            location->subType = slot == 5   ? Location::SUB_TYPE_MISSION_DUNGEON
                                : slot == 7 ? Location::SUB_TYPE_MISSION_BOSS
                                            : Location::SUB_TYPE_MISSION_REGULAR;
            KrSinglePlayerManager::gi()->missionsDB.at(0).add(location);
        }
    }
    std::string progress(uint32_t mode = 0) {
        const auto& characters = profile.getMapProgress(0, mode);
        std::string text(characters.begin(), characters.end());
        std::ranges::replace(text, '\0', ' ');
        return text;
    }
};

TEST_F(PlayerCampaign, progressIsLoadedUpToTheLastVisitedLocation) {
    for (const auto& [text, expected] : {std::pair("vvxvxx", "vvxv"), {"xxx", ""}, {"vvc", "vvc"}, {"vvvvvvvvxrvv", "vvvvvvvvxr"}}) {
        profile.setMapProgress(0, text, 2);
        EXPECT_EQ(progress(2), expected);
    }
    profile.setMapProgress(1, "vv"); // a story without missions
    EXPECT_TRUE(profile.getNormalMapProgress(1).isEmpty());
    for (const auto& [story, mode] : {std::pair(2, 0), {4, 0}, {0, 3}})
        EXPECT_THROW(profile.getMapProgress(story, mode), std::invalid_argument);
}

TEST_F(PlayerCampaign, progressOfTheCurrentMission) {
    profile.updateCurrentMissionProgress(0, 'v');
    EXPECT_EQ(profile.getCurrentMissionProgress(0), 0);
    profile.setMapProgress(0, "vvvv", 1);
    profile.setCurrentMissionMode(1);
    profile.setCurrentMissionSlot(7);
    for (const auto& [before, epilogueFor] : {std::pair('r', -1), {'c', 1}}) {
        profile.updateCurrentMissionProgress(0, before);
        profile.updateCurrentMissionProgress(0, 'v');
        EXPECT_EQ(profile.showEpilogueForMode, epilogueFor) << before;
    }
    EXPECT_EQ(progress(1), "vvvv   v");
    EXPECT_EQ(profile.getCurrentMissionProgress(0), 'v');

    profile.setCurrentMissionSlot(KrSinglePlayerManager::CLAN_BOSS_MISSION_SLOT);
    profile.updateCurrentMissionProgress(0, 'c');
    EXPECT_EQ(progress(1), "vvvv   v") << "the clan boss is on no map";
    EXPECT_FALSE(profile.getCurrentMission());
}

TEST_F(PlayerCampaign, dungeonsHaveAProgressOfTheirOwn) {
    profile.setDungeonsProgress(readJson(R"({"105_1": "v", "12_0": ""})"));
    profile.setCurrentMissionSlot(5);
    EXPECT_EQ(profile.getCurrentMissionProgress(0), 0);
    profile.setCurrentMissionMode(1);
    EXPECT_EQ(profile.getCurrentMissionProgress(0), 'v');
    profile.updateCurrentMissionProgress(0, 'r');
    EXPECT_EQ(profile.getDungeonProgress(0, 105, 1), 'r');
    EXPECT_EQ(profile.getDungeonProgress(3, 105, 1), 0);
    EXPECT_EQ(progress(1), "");
}

TEST_F(PlayerCampaign, remembersWhatWasChosenOnTheMap) {
    EXPECT_EQ(profile.getLastSelectedMissionSlot(0), -1);
    profile.setLastSelectedMissionSlotAndMode(0, 4, 2);
    profile.setLastSelectedMissionSlotAndMode(0, 150, 2);
    EXPECT_EQ(profile.getLastSelectedMissionSlot(0), 150);
    EXPECT_EQ(profile.getLastMissionMode(0, 150), 0u);
    EXPECT_EQ(profile.getLastMissionMode(0, 4), 2u);
    EXPECT_EQ(profile.getLastMissionMode(1, 4), 0u);
}

TEST_F(PlayerCampaign, theRunningMissionIsACopy) {
    EXPECT_FALSE(profile.missionCurrentMechStats());
    EXPECT_EQ(profile.getMissionLiveMechID(), 1u);
    KrMissionServerToClientStats stats;
    stats.missionID = 8;
    stats.gold = 50;
    stats.mode = 2;
    stats.playerPosition = 14;
    for (const int32_t hp : {0, 0, 35}) {
        stats.mechsStats.push_back(make<KrMissionMechStats>());
        stats.mechsStats.back()->hp = hp;
    }
    profile.mission_loot = {Value("old")};
    profile.updateMissionData(stats);
    EXPECT_EQ(profile.mission_startingPosition, 14);
    EXPECT_EQ(profile.currentMissionMode(), 2u);
    EXPECT_TRUE(profile.mission_loot.empty());
    EXPECT_EQ(profile.getMissionLiveMechID(), 3u);
    EXPECT_EQ(profile.missionMechsAlive(), 1u);
    profile.missionCurrentMechID = 3;
    EXPECT_EQ(profile.missionCurrentMechStats()->hp, 35);

    profile.clearMissionData();
    EXPECT_EQ(profile.missionID, 0);
    EXPECT_EQ(profile.mission_gold, 50) << "not paid yet";
    EXPECT_FALSE(profile.missionCurrentMechStats());
}

struct PlayerClan : PlayerProfile {
    PlayerClan() {
        game.data.userID = 7;
        game.data.questsManager = make<KrQuestsManager>();
        game.data.questsManager->dailyQuestsLastResetTime = NOW - 86400; // the day ends now
        game.data.generalSettings.set("clanBossEnabled", 1);
        game.data.clanBossStartDay = 100;
        game.data.clanBossActiveDays = 3;
        game.data.clanBossInactiveDays = 4;
        game.data.clanBossCurrentDay = 100;
    }
    static Value clan() {
        return readJson(R"({"clanID": 4, "name": "Iron", "leaderID": 7, "leaderName": "Elsewhere", "rankedValue": 90, "bossTickets": 2,
            "bossHP": -5, "bossData": {"tickets": 5, "HP": 3000}, "onlineMembers": [8],
            "membersList": [{"playerID": 7, "name": "Ada"}, {"playerID": 8, "name": "Bo"}]})");
    }
};

TEST_F(PlayerClan, isTakenFromTheServer) {
    profile.updateClanData(clan());
    EXPECT_EQ(profile.clanName(), "Iron");
    EXPECT_EQ(profile.leaderName(), "Ada") << "the member's name";
    EXPECT_TRUE(profile.isClanLeader());
    EXPECT_EQ(profile.clan_arenaPoints, 90u);
    EXPECT_EQ(profile.clan_bossHP, 0u);
    EXPECT_FALSE(profile.getClanMemberByPlayerID(7)->isOnline);
    EXPECT_TRUE(profile.getClanMemberByPlayerID(8)->isOnline);

    profile.clanID = 0; // left
    EXPECT_EQ(profile.clanName(), "");
    EXPECT_EQ(profile.clanMembers(), 0);
    game.data.userID = 0;
    EXPECT_FALSE(profile.isClanLeader());
}

TEST_F(PlayerClan, aBossComesAndGoes) {
    constexpr uint32_t DAY = 86400;
    profile.updateClanData(clan());
    struct {
        uint32_t day;
        bool isActive, isLast;
        uint32_t fullDaysLeft, activeTimeLeft, inactiveTimeLeft;
    } const cases[] = {{100, true, false, 2, 2 * DAY, 0},
                       {102, true, true, 0, 0, 4 * DAY},
                       {103, false, false, 0, 0, 3 * DAY},
                       {106, false, false, 0, 0, 0}};
    for (const auto& expected : cases) {
        game.data.clanBossCurrentDay = expected.day;
        EXPECT_EQ(profile.isClanBossActive(), expected.isActive) << expected.day;
        EXPECT_EQ(profile.isClanBossLastActiveDay(), expected.isLast) << expected.day;
        EXPECT_EQ(profile.clanBossActiveFullDaysLeft(), expected.fullDaysLeft) << expected.day;
        EXPECT_EQ(profile.clanBossActiveTimeLeft(), expected.activeTimeLeft) << expected.day;
        EXPECT_EQ(profile.clanBossInactiveTimeLeft(), expected.inactiveTimeLeft) << expected.day;
        EXPECT_EQ(profile.clanBossDataEndDate(), NOW + expected.activeTimeLeft) << expected.day;
        EXPECT_EQ(profile.hasClanBoss(), expected.activeTimeLeft > 0) << expected.day;
    }
}

TEST_F(PlayerClan, collectsTicketsForTheBoss) {
    EXPECT_FALSE(profile.isClanBossCollectingTicketsPhase());
    EXPECT_THROW(profile.clanHasEnoughBossTickets(), std::logic_error);
    profile.updateClanData(clan());
    EXPECT_TRUE(profile.isClanBossCollectingTicketsPhase());
    profile.clan_bossTickets = 5;
    EXPECT_FALSE(profile.isClanBossCollectingTicketsPhase());
    game.data.clanBossBattlesMax = 3;
    profile.clan_bossBattlesDoneToday = 4;
    EXPECT_EQ(profile.clan_bossBattlesLeft(), 0u);

    game.data.clanBossCurrentDay = 103;
    EXPECT_THROW(profile.clanHasEnoughBossTickets(), std::logic_error);
}

TEST_F(PlayerClan, aPlayerWithoutOneSeesAFreshBoss) {
    profile.initClanBossData({}, readJson(R"({"HP": 3000})"));
    game.data.generalSettings.set("clanBossOnboardingMinXPLevel", 10);
    profile.level = 9;
    EXPECT_FALSE(profile.hasClanBossPreview());
    profile.level = 10;
    EXPECT_TRUE(profile.hasClanBossPreview() && profile.isClanBossAlive());
    EXPECT_EQ(profile.clanBossHP(), 3000u);
    profile.initClanBossData({});
    EXPECT_FALSE(profile.hasClanBossPreview());
}

TEST_F(PlayerClan, bossCoinsMayBringGold) {
    for (const auto& [multiplier, gold] : {std::pair("2.5", 100), {"0", 0}}) {
        game.data.generalSettings.set("clanBossCoinsToGoldRewardMultiplier", multiplier);
        profile.clanCoins = 1;
        profile.gold = 0;
        profile.clan_bossCoinsToCollect = 40;
        profile.clan_collectBossCoins();
        EXPECT_EQ(profile.clanCoins, 41u);
        EXPECT_EQ(profile.gold, gold);
        EXPECT_EQ(profile.clan_bossCoinsToCollect, 0u);
    }
}

struct PlayerOffer : PlayerProfile {
    PlayerOffer() {
        for (const auto& [packageID, tokens, starterPackID] : {std::tuple(1, 500, 9), {2, 500, 0}}) {
            auto package = make<KrTokenPackage>();
            package->packageID = uint32_t(packageID);
            package->tokens = uint32_t(tokens);
            package->starterPackID = uint32_t(starterPackID);
            package->price = "US$ 4.99";
            game.data.allTokenPackages.push_back(package);
        }
        for (const int32_t id : {2, 3, 5}) {
            auto machine = make<KrGachaMachineData>();
            machine->costTokens = 99;
            game.data.gachaMachinesDB.set(id, machine);
        }
    }
};

TEST_F(PlayerOffer, becomesAStarterPack) {
    profile.createStarterPackDataOverride("tokens500", 1, 0.2, NOW - 10, 60);
    EXPECT_TRUE(profile.starterPackData->isGameOfWhalesOffer());
    EXPECT_EQ(profile.starterPackData->bonusTokens, 100u);
    EXPECT_EQ(profile.starterPackData->tokenPackageID, 2u);
    EXPECT_EQ(profile.starterPackData->price, "US$ 4.99");
    EXPECT_EQ(profile.starterPackData->starterPackEndDate(), NOW + 50);

    profile.createStarterPackDataOverride("buyGacha5", 0.5, 1, NOW, 60);
    EXPECT_EQ(profile.starterPackData->boostID, 5u);
    EXPECT_EQ(profile.starterPackData->price, "50");
    EXPECT_EQ(profile.starterPackData->priceType, KrStarterPackData::PRICE_TYPE_TOKENS);

    profile.setStarterPackData(readJson(R"({"packID": 3})"));
    EXPECT_TRUE(profile.starterPackData->isGameOfWhalesOffer()) << "stays for the life of the profile";
}

TEST_F(PlayerOffer, isRefusedWhenNothingFits) {
    profile.setStarterPackData(readJson(R"({"packID": 3, "starterPackStatus": 1, "starterPackStartDate": 5})"));
    struct {
        std::string_view product;
        uint32_t startDate;
        std::string_view problem;
    } const cases[] = {
        {"tokens400", NOW, "could not create GameOfWhales for tokens400"},
        {"buyGacha3", NOW, "could not create GameOfWhales for buyGacha3"},
        {"mech", NOW, "could not create GameOfWhales for mech"},
        {"buyGacha2", NOW + 1, "not scheduled properly"},
        {"buyGacha2", NOW - 61, "not scheduled properly"},
    };
    for (const auto& expected : cases) {
        profile.createStarterPackDataOverride(expected.product, 1, 1, expected.startDate, 60);
        EXPECT_EQ(profile.starterPackData->packID, 3u);
        EXPECT_THAT(OvLogger::getLog(), HasSubstr(expected.problem));
    }
    EXPECT_EQ(profile.starterPackData->starterPackStatus, KrStarterPackData::STATUS_BOUGHT);
}

}
