/*
 * Follows a login from the first request to a filled game state, with a test peer as the server.
 * The items and the initial data come as separate messages, and the client works through them over
 * several frames, so the tests pass frames before they look at profile, inventory and settings.
 * Other tests cut this short with missing data, a new link or a logout. Errors are gathered by a
 * hook, and most checks go through the singletons that the test client has set up.
 */
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/battle/BattleSettings.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrWorldMapHarvestData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/ClanSettings.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/CatalogueLoad.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/MechSettings.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/PremiumRewards.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/value/Json.h"
#include "tests/client/TestClient.h"
#include "tests/client/link/TestPeer.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

/// As much as a login can't do without.
Value smallestData() {
    // Tests add to this or take from it. Without oneTimeSpecialOffers or rankPerLadderProgressList
    // the login stops with an error, as a test below shows.
    return readJson(R"({
        "status": true, "itemsVersion": "v1", "statistics": {}, "freeBoosts": "", "gachaMachinesData": [], "news": [],
        "playerProfile": {"name": "Ann", "level": 4, "selectedMechIDs": "213", "winsVSComputer": 3, "tutorialLevel": 14},
        "general": {"version_android": 7610, "currentTime": 1767225600, "seasonEndRewardsData": [], "oneTimeSpecialOffers": {},
                    "equipmentUnlockDB": {"torso": {"name": "torso", "total": 1, "level": 1}, "mech2": {"name": "mech", "total": 2, "level": 5}},
                    "rankPerLadderProgressList": [0, 25, 25, 24], "inventoryMaxMechs": 3}})");
}

// Item 4 has no type, and item 99, which several tests mention, is left out on purpose.
const Value ITEMS = readJson(R"([{"itemID": 1, "type": "torso", "weight": 30, "costTokens": 5},
                                 {"itemID": 2, "type": "sideWeapon"},
                                 {"itemID": 3, "type": "kit", "subType": "repair", "HPBase": 10},
                                 {"itemID": 4, "subType": "power", "HPBase": 0}])");

/// A client that has asked a server for its data.
struct InitialDataTest : testing::Test {
    InitialDataTest() {
        // Set before connecting, so that errors of the login itself are gathered too.
        setErrorHook([this](std::exception_ptr error) { errors.push_back(describeError(error)); });
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        connect();
    }
    ~InitialDataTest() override {
        // The hook refers to this fixture and the launch parameters are static, so both would
        // otherwise reach into the next test.
        setErrorHook({});
        KrvClientLaunchVars::programParameters.clear();
    }
    void connect() {
        // The client learns the port from its launch parameters, so they must be set before it
        // connects.
        KrvClientLaunchVars::programParameters["port"] = std::to_string(server->port());
        socketM->mvSocketApp();
        client.loop.settle();
        // The first thing the client says on a new link. Calling connect() again replaces it, and
        // at() throws if nothing was sent.
        request = server->received().at(0);
    }
    /// The names of the requests that the message leads to.
    std::vector<std::string> receive(std::string_view name, Value message = Value::object()) {
        // The message is a copy, so adding the command leaves the caller's value alone.
        message.set("cmd", name);
        server->send(Value::object({{"data", message}}));
        client.loop.settle();
        return requests();
    }
    std::vector<std::string> requests() {
        std::vector<std::string> names;
        // Taking the names also empties the peer's list: a name is returned once, either here or
        // through receive().
        for (const Value& sent : server->received()) names.push_back(sent["cmd"].toText());
        return names;
    }
    // The extra millisecond carries the clock past the last frame, where the bare quotient would
    // stop at its edge or just short of it.
    void passFrames(int frames) { client.loop.advance(frames * 1000 / FRAMES_PER_SECOND + 1); }
    void load(const Value& message) {
        // The items go first because the initial data can't be used without them.
        receive("KRV_COMPACT_ITEM_DATA", Value::object({{"items", ITEMS}}));
        receive("KRV_GET_INITIAL_DATA", message);
        // Six frames are enough for a login that brings its items. What the client sends during
        // them is left for the next call of requests().
        passFrames(6);
    }
    // Needs a finished login; until then the entry is empty and must not be dereferenced.
    KrPlayerProfile& profile() { return *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]; }
    std::string question() { return client.screens().screenConfirmation()->getQuestionOrNotificationType(); }

    std::vector<std::string> errors;
    // Stands before the members below, whose initialisers ask the singletons for the socket
    // manager and the data.
    TestClient client;
    const Ref<TestPeer> server = make<TestPeer>();
    const Ref<KrSocketManager> socketM = KrRemoteManager::gi()->socketM;
    KrDataManager& data = *KrDataManager::gi();
    Value request;
};

TEST_F(InitialDataTest, isPreparedInPhases) {
    const auto version = [](int number) { return Value::object({{"general", Value::object({{"version_android", number}})}}); };
    EXPECT_THAT(receive("KRV_SETUP_PHASE_1_IS_DONE", version(7611)), IsEmpty());
    EXPECT_EQ(question(), "clientIsNotUpToDate");
    EXPECT_THAT(receive("KRV_SETUP_PHASE_1_IS_DONE", version(7610)), ElementsAre("KRV_GET_INITIAL_DATA_SETUP_PHASE_2"));
    // The newer version held up the first attempt with a question, but it doesn't hold up this
    // later one.
    EXPECT_THAT(receive("KRV_SETUP_PHASE_1_IS_DONE", version(7611)), ElementsAre("KRV_GET_INITIAL_DATA_SETUP_PHASE_2"));
    EXPECT_THAT(receive("KRV_SETUP_PHASE_2_IS_DONE"), ElementsAre("KRV_GET_INITIAL_DATA_SETUP_PHASE_3"));
    EXPECT_THAT(receive("KRV_SETUP_PHASE_3_IS_DONE"), ElementsAre("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"));
    EXPECT_THAT(receive("KRV_BETA_OPT_IN"), ElementsAre("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"));

    load(smallestData());
    // Throws away what the finished login sent, so that the checks below see nothing but replies
    // to the unasked messages.
    requests();
    for (const char* unasked : {"KRV_SETUP_PHASE_1_IS_DONE", "KRV_SETUP_PHASE_2_IS_DONE", "KRV_SETUP_PHASE_3_IS_DONE"})
        EXPECT_THAT(receive(unasked), IsEmpty()) << "a battle or a replay may be open";
}

TEST_F(InitialDataTest, fillsTheGameState) {
    // With no items on the device there is no version to name.
    EXPECT_TRUE(request["itemsVersion"].isNothing());
    Value message = smallestData();
    message.set("inventory", readJson(R"([{"playerItemID": 11, "itemID": 1, "equipped": 2, "slotName": "torso", "power": 40},
                                          {"playerItemID": 12, "itemID": 2, "equipped": 2, "slotName": "sideWeapon3"},
                                          {"playerItemID": 13, "itemID": 2, "equipped": 0, "slotName": "sideWeapon3"},
                                          {"playerItemID": 14, "itemID": 3}, {"playerItemID": 15, "itemID": 4},
                                          {"playerItemID": 16, "itemID": 99}])"));
    // The same flag is given as 0 here and as 1 in the general settings, and is later read with 2
    // as the fallback, so the result tells which source was used.
    message.set("abTestFlags", Value::object({{"raidEnabled", 0}}));
    message.at("general").set(
        "generalSettings",
        Value::object({{"raidEnabled", 1},
                       {"singlePlayerHarvestingData", R"({"first": {"slot": 3, "cooldown": 60, "gold": 5}, "2": {"slot": 7}})"}}));
    // 99 isn't in ITEMS and is missing from the expected list, which is 1 and 2.
    message.at("general").set("weeklyTopClanRewards", "1,99,2");
    message.at("playerProfile").set("settings", "101301");
    message.at("playerProfile").set("tokensSpent", 101);
    // The mission is part of the field's name. Slot 3 gets this date, and slot 7, which has none,
    // gets 0.
    message.at("playerProfile").set("mission3LastHarvestDate", 5000);
    receive("KRV_ITEM_DATA", Value::object({{"items", Value::list()}})); // the last one counts
    receive("KRV_COMPACT_ITEM_DATA", Value::object({{"items", ITEMS}}));
    receive("KRV_GET_INITIAL_DATA", message);
    // The work is spread over frames: after four there is no profile yet, after six there is.
    passFrames(4);
    EXPECT_FALSE(data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]) << "the text comes first";
    passFrames(2);

    EXPECT_THAT(errors, IsEmpty());
    // Sent once the login is through, which makes it the sign of success in other tests as well.
    EXPECT_THAT(requests(), ElementsAre("KRV_LOBBY_SET_LAST_DEVICE"));
    EXPECT_EQ(profile().playerName, "Ann");
    // The first digit of "213".
    EXPECT_EQ(profile().initialSelectedMechID, 2u);
    EXPECT_EQ(data.currentTime(), 1767225600);
    EXPECT_EQ(data.shopSettings->DISPLAY_GET_TOKENS_COUNTER_MAX, 12);
    EXPECT_THAT(data.clanSettings->weeklyTopClanRewards, ElementsAre(1, 2));
    EXPECT_EQ(data.getGeneralSetting("raidEnabled", 2), Value(0)) << "the test group's flag counts";
    EXPECT_TRUE(KrSoundManager::gi()->music());
    EXPECT_FALSE(KrSoundManager::gi()->sound());
    EXPECT_EQ(data.gameOptions->clipParticleEffectsLevel, 3);
    EXPECT_EQ(client.stage->quality(), Stage::Quality::Low);
    // The entry was filed under "first", but the slot inside it is the key that counts.
    EXPECT_EQ(data.campaignSettings->singlePlayerHarvestingData[3]->gold, 5u);
    EXPECT_THAT(profile().campaign->lastHarvestingDatesByMissionSlot, ElementsAre(testing::Pair(3, 5000), testing::Pair(7, 0)));

    std::vector<std::string> slots;
    for (const auto& [id, item] : data.playersInventory[KrDataManager::ONLINE_PLAYER_ID])
        slots.push_back(std::to_string(id) + " " + item->equipmentType + std::to_string(item->equipmentID));
    // Pieces 14, a repair kit, and 16, of the unknown item 99, aren't taken in. Piece 15 counts as
    // a kit although its item names no type. Piece 13 names the same slot as 12, but it isn't
    // equipped and so gets 0.
    EXPECT_THAT(slots, ElementsAre("11 torso0", "12 sideWeapon3", "13 sideWeapon0", "15 kit0"));
}

TEST_F(InitialDataTest, takesKnownItemsFromTheDevice) {
    Value message = smallestData();
    message.set("inventory", readJson(R"([{"playerItemID": 11, "itemID": 1}])"));
    // Changes item 1 for this login. The change to the unknown item 99 has to pass without an
    // error, which the check of `errors` further down covers.
    message.set("itemsOverride", readJson(R"({"1": {"costTokens": 1, "weight": 99}, "99": {"costTokens": 1}})"));
    load(message);
    EXPECT_EQ(data.itemCatalogues->itemsDB_online[1]->costTokens, 1);
    EXPECT_EQ(data.itemCatalogues->itemsDB_online[1]->weight, 99);
    EXPECT_EQ(data.playersInventory[KrDataManager::ONLINE_PLAYER_ID][11]->weight, 30u) << "the inventory comes before the changes";
    EXPECT_EQ(data.itemCatalogues->subTypeDB.at("drone").unlockLevel, 999);
    passFrames(1);
    // The frame after the login is enough for the dumper to be done and gone.
    EXPECT_FALSE(socketM->catalogueLoad->itemDBDumper);

    connect();
    // Now the client names the version it has, and the server may leave out the items.
    EXPECT_EQ(request["itemsVersion"].text(), "v1");
    message = smallestData();
    // No items are sent this time, so the four counted below come from the device.
    receive("KRV_GET_INITIAL_DATA", message);
    passFrames(1);
    EXPECT_EQ(data.itemCatalogues->itemsDB_online.size(), 4u) << "screens open while the items are read";
    passFrames(3);
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_EQ(data.itemCatalogues->itemsDB_online.size(), 4u);
    // The first login had lowered the price to 1. The 5 shows that the items were kept as they
    // came, without the override.
    EXPECT_EQ(data.itemCatalogues->itemsDB_online[1]->costTokens, 5) << "what a login changes doesn't last";
    EXPECT_THAT(requests(), ElementsAre("KRV_LOBBY_SET_LAST_DEVICE"));
}

TEST_F(InitialDataTest, stopsWhereItCannotGoOn) {
    struct {
        // The empty name stands for the case without items. It has to stay the first row, because
        // load() in the others gives the client its items.
        std::string_view missing, problem;
    } const cases[]{{"", "No items in request and in cache"},
                    {"oneTimeSpecialOffers", "oneTimeSpecialOffers"},
                    {"rankPerLadderProgressList", "rankPerLadderProgressList"}};
    for (const auto& [missing, problem] : cases) {
        Value message = smallestData();
        message.at("general").remove(missing);
        // The rows share one client, so the errors of the row before must go.
        errors.clear();
        if (missing.empty()) {
            receive("KRV_GET_INITIAL_DATA", message);
            passFrames(1);
        } else {
            load(message);
        }
        EXPECT_THAT(errors, ElementsAre(testing::HasSubstr(problem)));
        // The request that follows a successful login must be missing.
        EXPECT_THAT(requests(), IsEmpty());
    }
}

TEST_F(InitialDataTest, comesBeforeWhatFollows) {
    receive("KRV_COMPACT_ITEM_DATA", Value::object({{"items", ITEMS}}));
    receive("KRV_GET_INITIAL_DATA", smallestData());
    // Arrives while the login is still in progress and there is no profile to credit. It has to
    // wait for it, and then gives 30 + 4 = 34 tokens.
    receive("KRV_PLAYER_UPDATE_TOKENS", Value::object({{"status", true}, {"bonusTokens", 30}, {"supporterTokens", 4}}));
    passFrames(8);
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_EQ(profile().tokens, 34);
}

TEST_F(InitialDataTest, isInterruptedByWhyTheLinkEnds) {
    data.loginData->sessionManager()->createSession();
    receive("KRV_GET_INITIAL_DATA", smallestData());
    receive("KRV_PLAYER_UPDATE_TOKENS", Value::object({{"status", true}, {"bonusTokens", 30}, {"supporterTokens", 4}}));
    // Unlike the tokens before it, this message isn't held back until the login is through: link
    // and question are checked before a single frame is passed.
    receive("KRV_ERROR_ALREADY_LOGGED_IN");
    EXPECT_FALSE(socketM->isConnected());
    EXPECT_EQ(question(), "loggingOut");
    passFrames(10);
    // No items were sent, which stops a login with an error after one frame. That none is reported
    // shows that the login was dropped along with the tokens waiting behind it.
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_FALSE(data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]);
}

TEST_F(InitialDataTest, endsWithItsLink) {
    receive("KRV_GET_INITIAL_DATA", smallestData());
    // A new link while the data of the old one is still waiting. That data must neither fill a
    // profile nor complain about the missing items.
    connect();
    passFrames(10);
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_FALSE(data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]);
}

TEST_F(InitialDataTest, keepsDefaultsByTheRuleOfEachSetting) {
    // Set to values that differ from the expected ones, to show that a setting the message doesn't
    // mention falls back instead of staying: 10 becomes 1, and useNameChange becomes false.
    data.shopSettings->maxItemsPerOnePurchase = 10;
    data.programSettings->useNameChange = true;
    Value message = smallestData();
    Value& general = message.at("general");
    general.set("useRateBox", 1);
    general.set("rateBoxRankRequired", 3);
    // A 0 doesn't switch this setting off; it is still expected to be true.
    general.set("showMythicalsStats", 0);
    general.set("dailyLoginStreakData", readJson(R"({"1": "a", "7": "b"})"));
    // Two packs with the same ID: the later one wins, so the bonus is 2.
    general.set("starterPacks", readJson(R"([{"packID": 5, "bonusGold": 1}, {"packID": 5, "bonusGold": 2}])"));
    load(message);
    EXPECT_EQ(data.programSettings->rateBoxRankRequired, 3u);
    EXPECT_TRUE(data.mechSettings->showMythicalsStats);
    EXPECT_EQ(data.shopSettings->goldPerToken, 0u);
    EXPECT_EQ(data.shopSettings->maxItemsPerOnePurchase, 1u);
    EXPECT_EQ(data.battleSettings->floorBuff_regenHP, 100);
    EXPECT_FALSE(data.programSettings->useNameChange);
    EXPECT_EQ(data.shopSettings->dailyLoginStreakData.at(7), Value("b"));
    EXPECT_EQ(data.shopSettings->starterPackData[5]->bonusGold, 2u);
}

TEST_F(InitialDataTest, theDaysRewardWaitsAlsoWhenAnotherLoginFollows) {
    // A reference, so the checks after each login see the current state.
    const auto& bonus = data.shopSettings->dailyLoginStreakBonus;
    const auto logIn = [&](const char* told) {
        Value message = smallestData();
        message.set("dailyLoginStreakBonus", readJson(told));
        load(message);
    };
    logIn(R"({"dailyLoginStreak": 3, "reward": {"gold": 4000}, "vipReward": {"tokens": 25}})");
    // Says nothing of a reward, and so must not take away the one that waits.
    logIn(R"({"dailyLoginStreak": 3})"); // as on the way to the campaign
    ASSERT_TRUE(bonus.reward && bonus.vipReward);
    EXPECT_EQ(bonus.reward->gold, 4000);
    // After this, a login without a reward leaves neither of the two behind.
    data.vipAccountData->forgetPlayer();
    logIn(R"({"dailyLoginStreak": 1})");
    EXPECT_FALSE(bonus.reward || bonus.vipReward) << "of another player";
}

TEST_F(InitialDataTest, tokensAreSoldAsTheServerSays) {
    Value message = smallestData();
    // Package 2 below names this pack as its starterPackID, and the pack takes its price and its
    // 80 tokens from there.
    message.set("starterPackData", Value::object({{"packID", 12}, {"offerDuration", 60}}));
    message.set("tokenPackages", readJson(R"([
        {"packageID": 1, "platformID": 3, "isActive": 1, "sortID": 10, "buyerSortID": 1, "tokens": 500, "price": "$4.99"},
        {"packageID": 2, "platformID": 3, "isActive": 1, "sortID": 9, "buyerSortID": 2, "starterPackID": 12, "tokens": 80, "price": "$1.99"},
        {"packageID": 3, "platformID": 3, "isActive": 0, "sortID": 1}, {"packageID": 4, "platformID": 1, "isActive": 1, "sortID": 1}])"));
    const auto packageIDs = [this] {
        std::vector<uint32_t> ids;
        for (const auto& package : data.shopTables->allTokenPackages) ids.push_back(package->packageID);
        return ids;
    };
    load(message);
    // Package 3 is inactive and package 4 has another platformID, so neither is offered. The
    // others are ordered by sortID: 9 comes before 10.
    EXPECT_THAT(packageIDs(), ElementsAre(2, 1));
    EXPECT_EQ(profile().starterPacks->starterPackData->price, "$1.99");
    EXPECT_EQ(profile().starterPacks->starterPackData->bonusTokens, 80u);

    // A single supporter token makes this a player who has paid, and then buyerSortID decides: 1
    // comes before 2.
    message.at("playerProfile").set("supporterTokens", 1);
    load(message);
    EXPECT_THAT(packageIDs(), ElementsAre(1, 2)) << "who has paid before sees another order";
    // This login brings no packages, so the list stays as it was, in the order of the last one.
    load(smallestData());
    EXPECT_THAT(packageIDs(), ElementsAre(1, 2));
}

TEST_F(InitialDataTest, premiumRewardsGiveTokensOrGold) {
    load(smallestData());
    data.setGameTypeAndPlayersToDefault();
    // Holds both tokens and gold, yet the tokens alone are given: 10 arrive and the gold stays at
    // 0. The empty levelUpData leaves the level at 4.
    KrRewardData reward(readJson(R"({"tokens": 10, "gold": 500, "levelUpData": {}})"));
    EXPECT_THAT(socketM->premiumRewards->applyRewardPremium(reward).itemIDs, IsEmpty());
    EXPECT_EQ(data.myProfile()->tokens_bonus, 10);
    EXPECT_EQ(data.myProfile()->gold, 0);
    EXPECT_EQ(data.myProfile()->level, 4);
    EXPECT_EQ(question(), "rewardVideosGotTokens");
}

} // namespace
