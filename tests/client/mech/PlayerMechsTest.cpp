/*
 * Builds players from an inventory and checks what follows from it: which item sits in which slot,
 * weight, penalties, resistance and readiness for battle. The tests put items into the inventory
 * with own, set the profile or the settings, and then call createUser, which turns the inventory
 * into mechs; an item added later has no effect until the data is created again. Warnings and
 * errors are read from the log, from one call of logged to the next. The last test runs a whole
 * client in local mode instead.
 */
#include "client/mech/PlayerMechs.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/mech/MechSettings.h"

#include "client/battle/BattleState.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/utils/OvLogger.h"
#include "tests/client/TestClient.h"
#include "tests/client/TestGame.h"

namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;

struct PlayerMechsTest : testing::Test {
    static constexpr int32_t TORSO = 1, LEG = 2, WEAPON = 3, MODULE = 4, SHOTGUN = 5;

    PlayerMechsTest() {
        data.initialize();
        game.addItem(TORSO, {{"type", "torso"}, {"weight", 700}, {"HPBase", 100}, {"resist2", 5}});
        game.addItem(LEG, {{"type", "leg"}, {"weight", 300}, {"HPBase", 40}, {"resist2", 3}, {"stepsPerJump", 2}});
        // HPBase and resist2 are far higher here than on the other parts, so a sum that took in
        // the weapon would be plainly off.
        game.addItem(WEAPON, {{"type", "sideWeapon"}, {"weight", 14}, {"HPBase", 500}, {"resist2", 50}});
        game.addItem(MODULE, {{"type", "module"}, {"HPBase", 10}, {"resist2", 2}});
        game.addItem(SHOTGUN, {{"type", "topWeapon"}, {"pushSelf", -1}});
        game.profile();
    }
    /// An item as the server sends it: "torso" is in the inventory, "torso" and 1 on the first mech.
    void own(uint32_t playerItemID, int32_t itemID, std::string_view slotName, uint32_t mechID = 0,
             uint32_t playerID = Data::ONLINE_PLAYER_ID) {
        const auto item = make<KrPlayerItemData>();
        item->playerItemID = playerItemID;
        item->itemID = itemID;
        // 0 means that no mech carries it. This only fills the inventory; an ID used a second time
        // replaces the earlier item.
        item->equipped = mechID;
        item->setSlotName(slotName);
        data.playersInventory.at(playerID).set(playerItemID, item);
    }
    KrPlayerData& createUser() {
        data.playerMechs->createPlayerData(Data::ONLINE_PLAYER_ID);
        return game.player();
    }
    // Returns what was logged since the previous call and leaves a new marker, so a test calls it
    // once beforehand to skip older lines. Before the first marker rfind gives npos, and npos + 1
    // wraps round to 0, which yields the whole log.
    std::string logged() const {
        const std::string log = OvLogger::getLog();
        OvLogger::log("-- seen");
        return log.substr(log.rfind("-- seen") + 1);
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(PlayerMechsTest, areBuiltFromTheInventory) {
    own(4, TORSO, "torso", 1);
    own(9, WEAPON, "sideWeapon3", 1);
    own(2, LEG, "leg", 2);
    own(5, WEAPON, "sideWeapon0", 1);
    own(6, 77, "drone", 1);
    own(7, MODULE, "module");
    game.profile().initialSelectedMechID = 2;
    logged();
    const KrPlayerData& user = createUser();
    // One more than the highest ID, 9, although that item wasn't the last one added. Without items
    // the counter starts at 1.
    EXPECT_EQ(user.playerItemIDCounter, 10u);
    EXPECT_EQ(user.selectedMechID, 2u);
    EXPECT_EQ(game.mech(1).torso, 4u);
    EXPECT_EQ(game.mech(1).sideWeapon3, 9u);
    // Item 77 isn't in the catalogue, so the drone slot stays empty, and the module belongs to no
    // mech.
    EXPECT_EQ(game.mech(1).leg + game.mech(1).drone + game.mech(1).module1, 0u);
    EXPECT_EQ(game.mech(2).leg, 2u);
    // 700 + 14 + 14: the weapon with the refused slot sideWeapon0 still adds its weight.
    EXPECT_EQ(game.mech(1).mechWeight, 728u);
    EXPECT_THAT(logged(), AllOf(HasSubstr("ERROR - ITEM ID 77 DOES NOT EXIST"), HasSubstr("ERROR partName:sideWeapon0")));

    data.playersInventory.set(Data::ONLINE_PLAYER_ID, {});
    EXPECT_EQ(createUser().playerItemIDCounter, 1u);

    // A known slot of the wrong type stops the build with an exception, while the unknown item and
    // the unknown slot above are logged and passed over.
    own(1, TORSO, "leg", 1);
    EXPECT_THROW(createUser(), std::runtime_error);
}

TEST_F(PlayerMechsTest, aNewPlayerFindsTheFirstItemsInTheTutorialsOrder) {
    using Helper = KrCampaignMechsHelper;
    constexpr int32_t torso = Helper::getTutorial_hanger1_torso(), leg = Helper::getTutorial_hanger1_leg(),
                      weapon = Helper::getTutorial_hanger1_sideWeapon();
    const auto ids = [&] {
        std::vector<int32_t> ids;
        for (const auto& item : createUser().items) ids.push_back(item->itemID);
        return ids;
    };
    own(1, weapon, "sideWeapon");
    own(2, torso, "torso");
    own(3, leg, "leg");
    // From level 2 the items keep the order of their IDs; at level 1 the tutorial's order takes
    // over.
    game.profile().level = 2;
    EXPECT_THAT(ids(), ElementsAre(weapon, torso, leg));
    game.profile().level = 1;
    EXPECT_THAT(ids(), ElementsAre(torso, leg, weapon));
    // Replaces the weapon, which had ID 1 too. An item foreign to the tutorial goes behind the
    // others, even with the lowest ID.
    own(1, TORSO, "torso");
    EXPECT_THAT(ids(), ElementsAre(torso, leg, TORSO));
}

TEST_F(PlayerMechsTest, enemiesOfServerBattlesWearTheMissionsColour) {
    data.gameType = Data::GAME_TYPE_PVE_ON_SERVER;
    data.battleState->battleType = Campaign::BATTLE_TYPE_MISSION;
    game.profile().campaign->mission_colorID = 302;
    game.profile(Data::ONLINE_OPPONENT_ID);
    own(1, TORSO, "torso", 1, Data::ONLINE_OPPONENT_ID);
    const std::pair<std::string_view, uint32_t> cases[]{{Campaign::ENEMY_TYPE_MECH, 302},
                                                        {Campaign::ENEMY_TYPE_BOSS, Campaign::MISSION_COLOR_BOSS}};
    for (const auto& [enemy, colorID] : cases) {
        data.battleState->battleSubType = enemy;
        // The colour is put on the items while the player's data is created, so each case has to
        // create it again.
        data.playerMechs->createPlayerData(Data::ONLINE_OPPONENT_ID);
        EXPECT_EQ(data.getPlayerItemData(Data::ONLINE_OPPONENT_ID, 1)->colorID, colorID);
    }
}

TEST_F(PlayerMechsTest, theServersEquipmentHolds) {
    own(1, TORSO, "torso", 1);
    own(2, LEG, "leg", 1);
    own(3, TORSO, "torso", 3);
    own(4, WEAPON, "sideWeapon2", 2);
    createUser();
    const auto entry = [](uint32_t playerItemID, int32_t itemID, const char* slotName) {
        return Value::object({{"playerItemID", playerItemID}, {"itemID", itemID}, {"slotName", slotName}});
    };
    data.itemCatalogues->itemsDB_online = data.itemsDB;
    // The server names mech 2 alone. Item 1 must move there from mech 1, item 2 isn't listed and
    // comes off, item 4 is in place already, and 99 is an item the player doesn't have.
    const Value equipment =
        Value::object({{"2", Value::list({entry(1, TORSO, "torso"), entry(4, WEAPON, "sideWeapon2"), entry(99, LEG, "leg")})}});
    logged();
    data.playerMechs->syncPlayerItemsWithServerData(equipment);
    EXPECT_THAT(logged(), AllOf(HasSubstr("WARNING 2: pve player equipped mismatch for playerItemID: 1 "),
                                HasSubstr("WARNING 3: pve player equipment mismatch for playerItemID: 2 ")));
    EXPECT_EQ(game.mech(1).torso + game.mech(1).leg, 0u);
    EXPECT_EQ(game.mech(2).torso, 1u);
    EXPECT_EQ(game.mech(2).sideWeapon2, 4u);
    EXPECT_EQ(game.mech(3).torso, 3u) << "beyond the mechs that the server named";
    // 700 + 14; a leg mounted for 99 would have added 300.
    EXPECT_EQ(game.mech(2).mechWeight, 714u);

    // After the first call everything matches, so the same equipment brings no warning. An empty
    // answer brings none either: it doesn't count as an order to strip the mechs.
    data.playerMechs->syncPlayerItemsWithServerData(equipment);
    data.playerMechs->syncPlayerItemsWithServerData({});
    EXPECT_THAT(logged(), Not(HasSubstr("WARNING")));
}

TEST_F(PlayerMechsTest, needATorsoLegsAndAWeapon) {
    own(1, TORSO, "torso", 1);
    own(2, LEG, "leg", 1);
    own(3, SHOTGUN, "topWeapon2", 1);
    own(4, LEG, "leg", 3);
    createUser();
    // Mech 1 alone is complete, and its top weapon is enough as a weapon. Asking for two mechs
    // fails at the empty second one, while 0 and the default pass.
    EXPECT_TRUE(data.playerMechs->areMechsReadyForBattle(0));
    EXPECT_TRUE(data.playerMechs->areMechsReadyForBattle());
    EXPECT_FALSE(data.playerMechs->areMechsReadyForBattle(2));
    // A mech or a player that doesn't exist is simply not ready; neither question may throw.
    EXPECT_FALSE(data.playerMechs->isMechReadyForBattle(4));
    EXPECT_FALSE(data.playerMechs->isMechReadyForBattle(1, Data::ONLINE_OPPONENT_ID)) << "nobody is there";
    EXPECT_THAT(PlayerMechs::mechMissingPartsForBattle(game.mech(2)), ElementsAre("torso", "leg", "weapon"));
    EXPECT_THAT(PlayerMechs::mechMissingPartsForBattle(game.mech(3)), ElementsAre("torso", "weapon"));
}

TEST_F(PlayerMechsTest, payForOverweight) {
    data.mechSettings->weightMax = 1000;
    game.profile().level = 1;
    own(1, TORSO, "torso", 1);
    own(2, LEG, "leg", 1);
    own(3, WEAPON, "sideWeapon1", 1);
    own(4, MODULE, "module1", 1);
    own(5, WEAPON, "sideWeapon1", 2);
    own(6, WEAPON, "sideWeapon2", 1);
    createUser();
    // The answer is the number of the overweight mech, or 0. Mech 1 weighs 700 + 300 + 14 + 14 =
    // 1028 against 1000, as the module has no weight, and mech 2 weighs 14.
    EXPECT_EQ(data.playerMechs->mechIsOverWeight({2, 3, 4}), 0u) << "there is no fourth one";
    EXPECT_EQ(data.playerMechs->mechIsOverWeight({2, 1, 3}), 1u);
    // Raises the limit to 1028, and a mech that weighs exactly that much passes.
    data.setWeightOverload(28);
    game.profile().level = 1;
    EXPECT_EQ(data.playerMechs->mechIsOverWeight({1}), 0u);

    // The 150 are 100 + 40 + 10 from torso, leg and module; the weapons' points don't count.
    // Penalty 5 costs 140 and leaves 10, while 6 costs 168, more than the mech has.
    const std::pair<uint32_t, bool> cases[]{{0, false}, {5, false}, {6, true}}; // 150 points against 28 times the penalty
    for (const auto& [penalty, isInvalid] : cases) {
        data.mechSettings->weightOverloadHPPenalty = penalty;
        EXPECT_EQ(data.playerMechs->doesMechHaveInvalidHPDueToOverload(1), isInvalid) << penalty;
        EXPECT_FALSE(data.playerMechs->doesMechHaveInvalidHPDueToOverload(2)) << "it has no torso";
    }
    KrPlayerItemData heavy;
    heavy.weight = 505;
    // Together they weigh 1010, which is 10 above weightMax, and the penalty is still 6 from the
    // last case: 60. The permitted overload of 28 doesn't lessen it.
    EXPECT_EQ(data.playerMechs->getOverloadHPPenalty({&heavy, &heavy}, true), 60);
    EXPECT_EQ(data.playerMechs->getOverloadHPPenalty({&heavy, &heavy}, false), 0);
}

TEST_F(PlayerMechsTest, shotgunsNeedLegsThatJump) {
    game.addItem(6, {{"type", "leg"}});
    game.addItem(7, {{"type", "sideWeapon"}, {"pushSelf", -1}});
    own(1, LEG, "leg", 1);
    own(2, 6, "leg", 2);
    own(3, 6, "leg", 3);
    own(4, SHOTGUN, "topWeapon1", 1);
    own(5, SHOTGUN, "topWeapon1", 2);
    own(6, 7, "sideWeapon3", 2);
    own(7, WEAPON, "sideWeapon1", 3);
    createUser();
    // The order is that of the slots, side weapon before top weapon, and not that of the IDs.
    EXPECT_THAT(data.playerMechs->getMechFireJumpWeaponPlayerItemIDs(2), ElementsAre(6, 5));
    // Mech 1 has the legs with stepsPerJump, and mech 3 carries an ordinary weapon. Mech 2 alone
    // joins weapons that push with legs that can't jump.
    EXPECT_THAT(data.playerMechs->getStationaryMechsWithFireJumpWeapons({3, 2, 1}), ElementsAre(2));
}

TEST_F(PlayerMechsTest, resistWithTorsoLegsAndModules) {
    own(1, TORSO, "torso", 2);
    own(2, LEG, "leg", 2);
    own(3, MODULE, "module8", 2);
    own(4, WEAPON, "sideWeapon1", 2);
    own(5, MODULE, "module1", 1);
    game.profile().initialSelectedMechID = 2;
    createUser();
    // The number picks the kind, resist2, and not the mech, which is the selected one, 2. Torso,
    // leg and module give 5 + 3 + 2; the weapon's 50 and the module on mech 1 stay out. Nothing
    // has a resistance of kind 1.
    EXPECT_EQ(data.playerMechs->getResistance(Data::ONLINE_PLAYER_ID, 2), 10);
    EXPECT_EQ(data.playerMechs->getResistance(Data::ONLINE_PLAYER_ID, 1), 0);
}

TEST_F(PlayerMechsTest, someLegsRoll) {
    // Both conditions count: the type has to be leg, and the picture has to be one of those that
    // roll. That is why the same wheels7 fails on a torso.
    struct {
        std::string_view type, picture;
        bool expected;
    } const cases[]{{"leg", "wheels7", true}, {"leg", "leg1002_2", true}, {"leg", "leg1004_1", false}, {"torso", "wheels7", false}};
    for (const auto& [type, picture, expected] : cases) {
        KrItemData item;
        item.type = type;
        item.setGrp(picture);
        EXPECT_EQ(PlayerMechs::isWheels(item), expected) << picture;
    }
}

TEST(EquipSpecificItem, mountsOnTheFirstMechAndSaves) {
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    data.initializeLocalMode();
    const auto user = data.myPlayerData();
    const uint32_t another =
        data.addPlayerItemDataToInventory(Data::LOCAL_PLAYER_ID, KrCampaignMechsHelper::getTutorial_hanger2_torso(), 0);
    // The second argument is the number of the slot: 0 for the torso, which has a single one, and
    // 2 for sideWeapon2.
    data.playerMechs->equipSpecificItem(1, 0);
    data.playerMechs->equipSpecificItem(another, 0);
    data.playerMechs->equipSpecificItem(3, 2);
    EXPECT_EQ(user->mechStructures[1]->torso, another);
    EXPECT_EQ(user->mechStructures[1]->sideWeapon2, 3u);
    EXPECT_GT(user->mechStructures[1]->mechWeight, 0u);
    using Mounted = MountedItem;
    // Player item 1 is missing from the list, because `another` has taken the torso slot from it.
    EXPECT_THAT(data.playerMechs->createPlayerItemsArr(), ElementsAre(Mounted{"sideWeapon2", 1, 3}, Mounted{"torso", 1, another}));
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "pleaseWait");
}
}
