/*
 * Has computer opponents built from a made-up catalogue and checks their strength, modules,
 * colours and tutorial versions. The fixture fills the item table, hands it to the online
 * catalogue and sorts it into categories; a test that adds items for the computer to choose from
 * must repeat those last two steps. Some tests look at a mech structure directly, others have an
 * inventory filled and read it back through itemIDs and colours. Chance is seeded or fixed where a
 * result depends on it.
 */
#include "client/mech/ComputerMechs.h"
#include "client/battle/BattleState.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/MechSettings.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "runtime/base/Chance.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <set>

namespace {
using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;

/// Items that tell their kind and power by their id: 2017 is a leg of power rating 17.
struct ComputerMechsTest : testing::Test {
    // The kinds are 1000 apart and powers end at 100, so no two ids can meet.
    static constexpr int32_t TORSO = 1000, LEG = 2000, WEAPON = 3000, OTHER_WEAPON = 4000, ARMOR = 5000, HEAT = 6000, ENERGY = 7000;

    ComputerMechsTest() {
        data.initialize();
        data.playersProfile.set(Data::ONLINE_PLAYER_ID, make<KrPlayerProfile>());
        for (int32_t power = 1; power <= 100; ++power) {
            game.addItem(TORSO + power, {{"type", "torso"}, {"displayLevel", power}});
            game.addItem(LEG + power, {{"type", "leg"}, {"displayLevel", power}, {"weight", 1000}});
            game.addItem(WEAPON + power, {{"type", "sideWeapon"}, {"displayLevel", power}});
            game.addItem(OTHER_WEAPON + power, {{"type", "sideWeapon"}, {"displayLevel", power}, {"damageType", 1}});
            game.addItem(ARMOR + power, {{"type", "module"}, {"displayLevel", power}, {"level", power}, {"HPBase", 1}});
            game.addItem(HEAT + power, {{"type", "module"}, {"displayLevel", power}, {"level", power}, {"heatBase", 1}});
            game.addItem(ENERGY + power, {{"type", "module"}, {"displayLevel", power}, {"level", power}, {"energyBase", 1}});
        }
        data.itemCatalogues->itemsDB_online = data.itemsDB;
        data.itemCatalogues->setItemsCategoriesData(true);
        // High limits keep modules from being cut down. Where a test lowers the one for armor to
        // 12, a mech of power 50 gets ARMOR + 12.
        for (auto& [kind, level] : data.itemCatalogues->itemsMaxLevelsDB) level = 100;
    }
    // The source of chance is shared by the whole program, so one set by a test mustn't reach the
    // next.
    ~ComputerMechsTest() override { setChance({}); }

    /// The items that a slot's inventory got, and their colours.
    std::vector<int32_t> itemIDs(uint32_t playerID) const {
        // The ids come in the order of the inventory; the mission test relies on the torso being
        // first.
        std::vector<int32_t> ids;
        for (const auto& [id, item] : data.playersInventory[playerID]) ids.push_back(item->itemID);
        return ids;
    }
    std::vector<uint32_t> colours(uint32_t playerID) const {
        std::vector<uint32_t> colours;
        for (const auto& [id, item] : data.playersInventory[playerID]) colours.push_back(item->colorID);
        return colours;
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(ComputerMechsTest, randomOnesAreAsStrongAsWanted) {
    for (uint64_t seed = 1; seed <= 30; ++seed) {
        seedChance(seed);
        const auto mech = data.computerMechs->createSpecificMechStructure_ItemBased({40, 42});
        EXPECT_THAT(mech->torso, AllOf(Ge(TORSO + 40u), Le(TORSO + 42u)));
        EXPECT_THAT(mech->leg, AllOf(Ge(LEG + 40u), Le(LEG + 42u)));
        const std::set<uint32_t> weapons{mech->sideWeapon1, mech->sideWeapon2, mech->sideWeapon3, mech->sideWeapon4};
        // Three powers of two weapon kinds make six candidates for four slots, so different
        // weapons are possible for each seed. A set drops duplicates, hence its size.
        EXPECT_EQ(weapons.size(), 4u) << "no weapon twice";
        EXPECT_EQ(weapons.count(0), 0u);
        // The catalogue has neither kits nor perks, so these slots stay 0.
        EXPECT_EQ(mech->kit1 + mech->perk, 0u);
    }
    // No item reaches 160, so the choice falls back to the highest power, 100.
    EXPECT_EQ(data.computerMechs->createSpecificMechStructure_ItemBased({160, 200})->torso, TORSO + 100u) << "the strongest there is";
}

TEST_F(ComputerMechsTest, randomOnesHaveModulesThatTheirShieldNeeds) {
    setChance([] { return 0.9; }); // no resistance
    // Without a shield the eight modules are four for heat and four for armor. A repeated id has
    // to be matched by as many separate items, so this counts them; the superset leaves room for
    // torso, legs and weapons.
    EXPECT_THAT(data.computerMechs->createSpecificMechStructure_ItemBased({50, 50})->mechItemIDs(),
                testing::IsSupersetOf({HEAT + 50, HEAT + 50, HEAT + 50, HEAT + 50, ARMOR + 50, ARMOR + 50, ARMOR + 50, ARMOR + 50}));
    // The one shield in the catalogue uses energy for each block, so at least three energy modules
    // now take places that went to heat and armor.
    game.addItem(1, {{"type", "shield"}, {"displayLevel", 50}, {"energyPerBlock", 2}});
    data.itemCatalogues->itemsDB_online = data.itemsDB;
    data.itemCatalogues->setItemsCategoriesData(true);
    EXPECT_THAT(data.computerMechs->createSpecificMechStructure_ItemBased({50, 50})->mechItemIDs(),
                testing::IsSupersetOf({ENERGY + 50, ENERGY + 50, HEAT + 50, ENERGY + 50, ARMOR + 50}));
    data.itemCatalogues->itemsMaxLevelsDB.at("module_armor") = 12;
    EXPECT_EQ(data.computerMechs->createSpecificMechStructure_ItemBased({50, 50})->module8, ARMOR + 12u);
}

TEST_F(ComputerMechsTest, someItemsAreKeptFromThem) {
    game.addItem(1, {{"type", "topWeapon"}, {"displayLevel", 5}, {"animation", "sword2"}});
    game.addItem(2, {{"type", "topWeapon"}, {"displayLevel", 5}, {"chainID", 7}});
    game.addItem(3, {{"type", "topWeapon"}, {"displayLevel", 4}, {"damageType", 2}});
    game.addItem(4, {{"type", "topWeapon"}, {"displayLevel", 6}});
    data.itemCatalogues->itemsDB_online = data.itemsDB;
    data.itemCatalogues->setItemsCategoriesData(true);
    // The order is by power: item 3 has 4, items 1 and 2 have 5. Item 4 has 6 and is too strong.
    EXPECT_THAT(data.computerMechs->getReleventItemIDsFromItemsDB("topWeapon", {1, 5}), ElementsAre(3, 1, 2));
    // With false the item with the sword animation, 1, is left out, while the wider range lets
    // item 4 in.
    EXPECT_THAT(data.computerMechs->getReleventItemIDsFromItemsDB("topWeapon", {-1, 6}, false), ElementsAre(3, 2, 4));
    // Item 2 belongs to chain 7, so it drops out although its power is 5.
    data.mechSettings->notReleasedItemChainIDs = {7};
    EXPECT_THAT(data.computerMechs->getReleventItemIDsFromItemsDB("topWeapon", {5, 5}, true, {1}), ElementsAre(1));
    // Item 3 has the right power but damage type 2, and the same last argument that let item 1
    // pass turns it away.
    EXPECT_THAT(data.computerMechs->getReleventItemIDsFromItemsDB("topWeapon", {4, 4}, true, {1}), ElementsAre());
}

TEST_F(ComputerMechsTest, missionsSayHowStrongTheyAre) {
    data.battleState->battleType = Campaign::BATTLE_TYPE_MISSION;
    data.battleState->battleSubType = Campaign::ENEMY_TYPE_MECH;
    data.gameType = Data::GAME_TYPE_PVE;
    // The strength is found in steps: the story and slot 4 lead to this location, and its campaign
    // 8 leads to the missions defined below.
    const auto location = make<KrWorldMapLocationData>();
    location->campaignID = 8;
    data.singlePlayerM->missionsDB.at(Campaign::STORY_ID_CAMPAIGN_2V2).set(4, location);
    KrPlayerProfile& user = game.profile();
    user.campaign->currentStoryID = Campaign::STORY_ID_CAMPAIGN_2V2;
    user.campaign->setCurrentMissionSlot(4);
    game.own(LEG + 40, 1, "leg"); // a mech of power rating 40

    // The maximum is the mission's rating, and the rows fit a minimum that is a fifth lower,
    // rounded, but by 3 at most: 13 gives 10, 12 gives 10, 2 stays 2 and 30 gives 27. In mode 0
    // the multiplier turns 5 into 10, so 8 to 10, but 30 isn't doubled to 60 against a player's
    // mech of 40.
    struct {
        int32_t powerRating;
        uint32_t mode;
        int32_t minimum, maximum;
    } const cases[]{{13, 1, 10, 13}, {12, 1, 10, 12}, {3, 1, 2, 3}, {2, 1, 2, 2}, {5, 1, 4, 5}, {5, 0, 8, 10}, {30, 0, 27, 30}};
    for (const auto& [powerRating, mode, minimum, maximum] : cases) {
        const std::string mission = R"({"enemyPowerRating": )" + std::to_string(powerRating) + R"(, "difficultyMultipliers": 2})";
        data.campaignSettings->campaignMissionRewardsRepository =
            make<KrMissionDefinitionRepository>(readJson(R"({"1": {"8": [)" + mission + "," + mission + "]}}"));
        user.campaign->setCurrentMissionMode(mode);
        // The set is sorted, so its ends are the weakest and strongest torso drawn. Both limits
        // must really turn up, which is why there are 60 seeds for at most four torsos.
        std::set<int32_t> torsos;
        for (uint64_t seed = 1; seed <= 60; ++seed) {
            seedChance(seed);
            data.computerMechs->createComputerOpponentInventoryLocally(Data::ONLINE_OPPONENT_ID);
            torsos.insert(itemIDs(Data::ONLINE_OPPONENT_ID).front());
        }
        EXPECT_EQ(*torsos.begin(), TORSO + minimum) << powerRating;
        EXPECT_EQ(*torsos.rbegin(), TORSO + maximum) << powerRating;
    }
}

TEST_F(ComputerMechsTest, wearTheColourOfTheirBattle) {
    // The table is no simple rise, and a difference that isn't whole, like 1.5, gets colour 0.
    const std::pair<double, uint32_t> cases[]{{-2, 3}, {0, 4}, {1, 1}, {2, 8}, {3, 5}, {5, 9}, {1.5, 0}};
    for (const auto& [difference, colorID] : cases) EXPECT_EQ(ComputerMechs::getComputerColorID(difference), colorID) << difference;

    data.gameType = Data::GAME_TYPE_PVE;
    KrPlayerProfile& user = game.profile();
    user.campaign->mission_colorID = 302;
    user.levelByItems = 20;
    user.clan->clanBossData = make<KrClanBossData>(Value::object({{"colorID", 102}}));
    // Level 22 against the user's 20 is a difference of 2, which gives colour 8 in the regular
    // battle below.
    game.profile(Data::ONLINE_OPPONENT_ID).level = 22;
    const auto coloursIn = [&](std::string_view battleType, std::string_view enemy, uint32_t playerID = Data::ONLINE_OPPONENT_ID) {
        data.battleState->battleType = battleType;
        data.battleState->battleSubType = enemy;
        const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID);
        mech->torso = TORSO + 1;
        mech->torso_colorID = 15;
        mech->sideWeapon2 = WEAPON + 1;
        mech->drone = WEAPON + 2;
        mech->drone_colorID = 16;
        mech->module3 = ARMOR + 1;
        // Starts the inventory anew, or the items of the previous case would be counted too.
        data.startInventory(playerID);
        data.computerMechs->createMechStructures_playerItemBased(playerID, 2, mech, {});
        return colours(playerID);
    };
    // The four colours are those of torso, side weapon, drone and module, in that order. The
    // mission's colour replaces the torso's own 15, and a module stays at 0.
    EXPECT_THAT(coloursIn("mission", "tank"), ElementsAre(302, 302, 302, 0));
    // A boss keeps the 15 of its torso, which also goes to the weapon and to the drone, in spite
    // of the drone's own 16.
    EXPECT_THAT(coloursIn("mission", "boss"), ElementsAre(15, 15, 15, 0));
    EXPECT_THAT(coloursIn("clanBoss", "clanBoss"), ElementsAre(102, 102, 102, 0));
    EXPECT_THAT(coloursIn("regular", "mech"), ElementsAre(8, 8, 8, 0));
    EXPECT_THAT(coloursIn("regular", "mech", Data::REPLAY_PLAYER1_ID), ElementsAre(15, 0, 0, 0)) << "players have colours of their own";
    // Inventory ids count from 1 in the order of building, so 2 is the weapon after the torso. It
    // is equipped on mech 2, the number given to createMechStructures_playerItemBased.
    const auto weapon = data.playersInventory[Data::REPLAY_PLAYER1_ID][2];
    EXPECT_EQ(weapon->getSlotName(), "sideWeapon2");
    EXPECT_EQ(weapon->equipped, 2u);
}

TEST_F(ComputerMechsTest, theTutorialHasItsOwn) {
    using Helper = KrCampaignMechsHelper;
    // This game type is played between the local ids, so profile and inventories are looked up
    // under those and not the online ones.
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL_PVE);
    KrPlayerProfile& user = game.profile(Data::LOCAL_PLAYER_ID);
    user.campaign->mission_colorID = 303;
    const auto opponent = [&](std::string_view enemy, uint32_t missionsCompleted) {
        data.battleState->battleSubType = enemy;
        user.campaign->missionsCompleted = missionsCompleted;
        data.computerMechs->createComputerOpponentInventoryLocally(Data::LOCAL_OPPONENT_ID);
        return itemIDs(Data::LOCAL_OPPONENT_ID);
    };
    EXPECT_EQ(opponent(Campaign::ENEMY_TYPE_MECH, 0).size(), 3u);
    // Tutorial mechs wear 301 whatever the mission says; the jeep below takes the mission's 303.
    EXPECT_THAT(colours(Data::LOCAL_OPPONENT_ID), Each(301));
    EXPECT_EQ(opponent(Campaign::ENEMY_TYPE_MECH, 1).size(), 4u);
    // The tutorial has mechs for none and for one completed mission. After two the inventory is
    // left empty and doesn't keep the previous opponent.
    EXPECT_EQ(opponent(Campaign::ENEMY_TYPE_MECH, 2).size(), 0u);
    EXPECT_EQ(opponent(Campaign::ENEMY_TYPE_JEEP, 1).size(), 3u);
    EXPECT_THAT(colours(Data::LOCAL_OPPONENT_ID), Each(303));
    EXPECT_GE(opponent(Campaign::ENEMY_TYPE_TANK, 1).size(), 2u);

    // The player starts with the three pieces that the first hangar step has him put together.
    data.computerMechs->createPlayerInventoryLocally();
    EXPECT_THAT(itemIDs(Data::LOCAL_PLAYER_ID), ElementsAre(Helper::getTutorial_hanger1_torso(), Helper::getTutorial_hanger1_leg(),
                                                            Helper::getTutorial_hanger1_sideWeapon()));
}
}
