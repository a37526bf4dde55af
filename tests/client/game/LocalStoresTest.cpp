/*
 * Checks what the local stores keep from one start of the program to the next: a guest's game, the
 * last login, a record for each user and the files of the external library. The tests write
 * through one data manager, start again, and read through the new one, so a value that merely
 * stayed in memory would not pass. A guest's game can pass to an account, after which the next
 * guest begins anew. The start helpers bring the data manager, the profiles and the login into the
 * state that the stores expect.
 */
#include "client/game/LocalStores.h"
#include "client/account/GuestProgress.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/shop/PlayerShop.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/device/DeviceFacts.h"
#include "runtime/store/SafeFile.h"
#include "runtime/time/Loop.h"
#include "runtime/value/ZipArchive.h"
#include "tests/client/TestStores.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;
using testing::HasSubstr;

/// Every start of the program finds what the last one left.
struct LocalStoresTest : testing::Test {
    // Begins a new run on the same stores. The tests take the returned reference afresh after each
    // start instead of going on with the one from the run before.
    Data& start() {
        stores.restart();
        Data& data = *Data::gi();
        data.initialize();
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 20);
        return data;
    }
    // The game type comes first and then the local profile, since saveGuestData writes only while
    // somebody plays as a guest.
    Data& startAsGuest() {
        Data& data = start();
        data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
        data.createProfile(Data::LOCAL_PLAYER_ID, "", 1);
        return data;
    }
    // The user ID is set before the login flow ends, because the record of a user is found by that
    // ID.
    Data& startAsUser(uint32_t userID) {
        Data& data = start();
        data.loginData->userID = userID;
        KrLoginManager::gi()->initialize();
        KrLoginManager::gi()->endLoginFlow();
        return data;
    }

    // Members are built in this order and destroyed in reverse, so the loop exists before the
    // stores and outlives them.
    Loop loop{Loop::Time::Virtual};
    TestStores stores;
};

TEST_F(LocalStoresTest, guestsFindTheirProgress) {
    constexpr int32_t TORSO = 22535, LEG = 9355, WEAPON = 15245;
    Data* data = &startAsGuest();
    EXPECT_FALSE(data->localStores->guestLocalStoreExists());
    data->playerMechs->createPlayerData(Data::LOCAL_PLAYER_ID);
    // The three items differ in what has to survive: the torso carries power 33, the leg colour
    // 12, and the weapon slot number 3, which comes back as sideWeapon3.
    data->addPlayerItemDataToInventory(Data::LOCAL_PLAYER_ID, TORSO, 4, 0, 1, 33);
    data->addPlayerItemDataToInventory(Data::LOCAL_PLAYER_ID, LEG, 9, 0, 0, 0, 12);
    data->addPlayerItemDataToInventory(Data::LOCAL_PLAYER_ID, WEAPON, 2, 3, 1);
    Ref<KrPlayerProfile> profile = data->myProfile();
    profile->gold = 77;
    profile->setXP(150);
    profile->campaign->mission_layout = "x_y";
    profile->campaign->missionsCompleted = 2;
    profile->campaign->mission_startingPosition = 3;
    profile->campaign->mission_playerPosition = 14;
    profile->campaign->mission_progress = {3, 4};
    profile->campaign->getNormalMapProgress(0) = {'v', 'c'};
    profile->campaign->setCurrentMissionSlot(1);
    profile->campaign->missionID = 1;
    profile->campaign->missionCurrentMechID = 1;
    profile->campaign->mission_mechStats = {make<KrMissionMechStats>()};
    profile->campaign->mission_mechStats[0]->hp = 620;
    data->localStores->saveGuestData("test");
    data->setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
    // Had this save gone through, the gold found at the next start would be 0 instead of 77.
    profile->gold = 0;
    data->localStores->saveGuestData("test"); // nobody plays as a guest now

    data = &startAsGuest();
    EXPECT_FALSE(KrLanguageManager::gi()->offerUserToSwitchToDetectedLanguage);
    data->localStores->loadLocalStoreGuestData();
    std::vector<std::tuple<uint32_t, int32_t, std::string, uint32_t, double>> items;
    for (const auto& [id, item] : data->playersInventory[Data::LOCAL_PLAYER_ID])
        items.emplace_back(id, item->itemID, item->getSlotName(), item->colorID, item->power);
    EXPECT_EQ(items[0], std::tuple(1u, TORSO, "torso", 0u, 33.0));
    EXPECT_EQ(std::get<3>(items[1]), 12u);
    EXPECT_EQ(std::get<2>(items[2]), "sideWeapon3");
    profile = data->myProfile();
    EXPECT_EQ(profile->gold, 77);
    EXPECT_EQ(profile->XP(), 150);
    EXPECT_EQ(profile->campaign->missionsCompleted, 2u) << "his account counts them";
    EXPECT_EQ(profile->campaign->mission_playerPosition, 14);
    EXPECT_THAT(profile->campaign->mission_progress, ElementsAre(3, 4));
    EXPECT_EQ(profile->campaign->getNormalMapProgress(0)[1], 'c');
    // Mech IDs count from 1, so mission_mechStats[0] belongs to missionCurrentMechID 1.
    EXPECT_EQ(profile->campaign->missionCurrentMechStats()->hp, 620);
    // After loading, the clock shows the loop's date, turned from milliseconds into seconds and
    // rounded up.
    EXPECT_EQ(data->currentTime(), std::ceil(loop.date() / 1000));

    // Slot 1 is the current mission slot. It was saved as c before and came back with its mission;
    // now that it is v, loading has to drop the mission and give missionID 0.
    profile->campaign->getNormalMapProgress(0) = {'v', 'v'}; // its reward is paid, and still on show
    data->playerMechs->createPlayerData(Data::LOCAL_PLAYER_ID);
    data->localStores->saveGuestData("test");
    data = &startAsGuest();
    data->localStores->loadLocalStoreGuestData();
    EXPECT_EQ(data->myProfile()->campaign->missionID, 0) << "the mission isn't completed once more";

    data->localStores->resetGuestLocalStore("test");
    // A new start makes sure that the store is gone from the device and not just from memory.
    EXPECT_FALSE(start().localStores->guestLocalStoreExists());
}

TEST_F(LocalStoresTest, playersOfOneDeviceKeepTheirGames) {
    // The rows build on each other and can't be reordered. The guest's 10 goes to account 7 when
    // it registers, so the next guest finds 0 and leaves 30. Account 9 doesn't register and finds
    // 0, and its 50 doesn't replace the guest's 30, which account 8 then takes over. Account 7
    // still finds its own 40, and the last guest finds 0 because the guest's game has gone to 8.
    struct {
        const char *player, *account; // "" for a guest
        bool registers;
        int32_t found, left;
    } const cases[]{{"a guest", "", false, 0, 10},
                    {"who registers", "7", true, 10, 20},
                    {"another guest", "", false, 0, 30},
                    {"the first one again", "7", false, 20, 40},
                    {"a visitor, whose account has no game yet", "9", false, 0, 50},
                    {"the other one, with an account", "8", true, 30, 60},
                    {"the first one", "7", false, 40, 70},
                    {"nobody yet", "", false, 0, 80}};
    for (const auto& [player, account, registers, found, left] : cases) {
        Data& data = startAsGuest();
        data.loginData->krvSessionLocalStore = Store::openProtected("KrvSessionSO");
        data.loginData->krvSessionLocalStore->data =
            Value::object({{"userData", Value::object({{"user_id", account}, {"username", account}})}});
        // The heir is named before the login ends and the guest is looked up, so the lookup can
        // already hand the game to the new account.
        if (registers) data.localStores->nameHeirOfGuest(account);
        KrLoginManager::gi()->initialize();
        if (*account) KrLoginManager::gi()->endLoginFlow();
        // This settles whose game is meant, so it has to come before the loading.
        data.localStores->findGuestOfPlayer();
        data.localStores->loadLocalStoreGuestData();
        EXPECT_EQ(data.myProfile()->gold, found) << player;
        data.myProfile()->gold = left;
        data.playerMechs->createPlayerData(Data::LOCAL_PLAYER_ID);
        data.localStores->saveGuestData("test");
    }
}

TEST_F(LocalStoresTest, guestsOfEarlierVersionsAreUnderstood) {
    KrPlayerProfile older;
    // If both names are there, campaignWins beats ladderWins: 5, not 2. If only the ladder name is
    // there, as with the streak, its value is taken over.
    restoreGuestProfile(older, Value::object({{"ladderWins", 2}, {"campaignWins", 5}, {"ladderLosesStreak", 3}}));
    EXPECT_EQ(older.campaign->campaignWins, 5u);
    EXPECT_EQ(older.campaign->campaignLosesStreak, 3u);
    // A record without freePackages gets 8 and 9, whereas an empty string, as below, means that
    // there are none left.
    EXPECT_THAT(older.shop->freePackages, ElementsAre(8u, 9u));
    EXPECT_TRUE(older.campaign->mission_mechStats.empty());
    EXPECT_EQ(older.campaign->currentStoryID, -1);

    KrPlayerProfile withoutPackages;
    restoreGuestProfile(withoutPackages, Value::object({{"freePackages", ""}}));
    EXPECT_TRUE(withoutPackages.shop->freePackages.empty());
}

TEST_F(LocalStoresTest, theLastLoginIsKeptInSecret) {
    Data* data = &start();
    EXPECT_FALSE(data->localStores->perUserLocalStoreExists());
    EXPECT_EQ(data->localStores->getLocalStoreLastLoginUsername(), "");
    data->localStores->saveLastLogin("ada@example.com", "engine-1843");
    data->setLanguageID(KrLanguageManager::LANGUAGE_GERMAN);
    data->localStores->setSaveProgressSeen(true);
    data->localStores->setABBucket("blue");

    data = &start();
    EXPECT_TRUE(data->localStores->perUserLocalStoreExists());
    EXPECT_EQ(data->localStores->getLocalStoreLastLoginUsername(), "ada@example.com");
    EXPECT_EQ(data->localStores->getLocalStoreLastPassword(), "engine-1843");
    EXPECT_EQ(data->languageID, KrLanguageManager::LANGUAGE_GERMAN);
    EXPECT_TRUE(data->localStores->saveProgressSeen());
    EXPECT_EQ(data->localStores->abBucketName(), "blue");
    for (const auto& file : std::filesystem::directory_iterator(stores.folder())) {
        const auto bytes = readFile(file.path()).value();
        // Built from the range of bytes, the string keeps zero bytes, so the search covers the
        // whole file and doesn't stop at the first one.
        const std::string content(bytes.begin(), bytes.end());
        EXPECT_THAT(content, testing::Not(testing::AnyOf(HasSubstr("engine-1843"), HasSubstr("ada@example.com")))) << file.path();
    }
}

TEST_F(LocalStoresTest, theDevicesLanguageIsRecommended) {
    struct Device final : DeviceFacts {
        std::vector<std::string> languages() const override { return {"pl-PL", "de-DE"}; }
    };
    // The facts are replaced before the start that reads them and put back at the end, since they
    // are shared by the whole process. The first of the device's languages is recommended, but the
    // language in use stays English.
    DeviceFacts::use(make<Device>());
    EXPECT_EQ(start().recommendedLanguageID, KrLanguageManager::LANGUAGE_POLISH);
    EXPECT_EQ(Data::gi()->languageID, KrLanguageManager::LANGUAGE_ENGLISH);
    DeviceFacts::use(nullptr);
}

TEST_F(LocalStoresTest, everyUserHasARecord) {
    Data* data = &startAsUser(7);
    for (const uint32_t id : {1, 2}) data->replays->replaysDB_inspect.set(id, make<KrReplayData>());
    data->replays->replaysDB_inspect[2]->watched = true;
    // The test doesn't call savePerUserLocalStoreData in this first run, so the streak and the
    // watched mark have to reach the store without it.
    data->playersProfile[Data::ONLINE_PLAYER_ID]->campaign->campaignLosesStreak = 4;
    data->localStores->setUserWasOfferedToEnableBaseBuilding(true);
    EXPECT_FALSE(data->localStores->userWasOfferedToEnableBaseBuilding()) << "what the first start writes counts from the next one on";
    EXPECT_FALSE(data->localStores->isReplayWatched(2));

    data = &startAsUser(7);
    data->localStores->loadPerUserLocalStoreData();
    EXPECT_EQ(data->playersProfile[Data::ONLINE_PLAYER_ID]->campaign->campaignLosesStreak, 4u);
    EXPECT_TRUE(data->localStores->userWasOfferedToEnableBaseBuilding());
    EXPECT_TRUE(data->localStores->isReplayWatched(2));
    EXPECT_FALSE(data->localStores->isReplayWatched(1));
    // This run has no replays of its own, so a save that wrote the list anew would lose replay 2.
    data->localStores->savePerUserLocalStoreData();
    EXPECT_TRUE(data->localStores->isReplayWatched(2)) << "watched replays are only added";
    // The same question under another user ID finds nothing, as the records are kept apart.
    data->loginData->userID = 8;
    EXPECT_FALSE(data->localStores->isReplayWatched(2));
}

TEST_F(LocalStoresTest, extraAssetsStayOnTheDevice) {
    Data* data = &start();
    EXPECT_FALSE(data->localStores->externalLibraryLocalStoreExists());
    data->localStores->saveExternalLibraryLocalStoreData({{"old.svg", {1}}});
    // The save takes no URL as an argument; it stores the one from the general settings, which
    // therefore has to be set first. The second save replaces the whole set, so old.svg is gone,
    // and a file that isn't there reads as empty.
    data->generalSettings.set("externalLibraryURL", "https://assets.example.com/external_2.zip");
    data->localStores->saveExternalLibraryLocalStoreData({{"version.txt", {'1', '2'}}, {"torso.svg", {5, 6}}});

    data = &start();
    EXPECT_TRUE(data->localStores->externalLibraryLocalStoreExists());
    EXPECT_EQ(data->localStores->storedExternalLibraryURL(), "https://assets.example.com/external_2.zip");
    EXPECT_THAT(data->localStores->getExternalLibraryFile("torso.svg"), ElementsAre(5, 6));
    EXPECT_TRUE(data->localStores->getExternalLibraryFile("old.svg").empty());
}
}
