/*
 * Checks the rules behind the upgrade screen without opening it: what a boost yields and costs,
 * what each material is worth, which items are listed and proposed, and when a boost is
 * recommended. The fixture writes a small item database and a player into game.data, and
 * KrUpgradeManager, a singleton, reads both from there. Tests therefore change the data first and
 * then ask the manager. The tutorial tests also switch the game type, which lets a boost happen at
 * once on the client.
 */
#include "client/upgrade/KrUpgradeManager.h"

#include "client/mech/MechSettings.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrBoostConfigDB.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/upgrade/KrOneClickBoostProperties.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

/// A chain from 1 to 3, whose last level evolves into 4, and from 5, which ascends into 6, the very last.
struct UpgradeTest : testing::Test {
    // Power counts on through the chain: A goes from 0 to 100 for 50 gold, which is 0.5 for each
    // point, and B from 100 to 250 for 90, which is 0.6. The expected costs in the tests rest on
    // these two rates. RARE ends with 0 and ASCENDED with -1, so both ways of having no next item
    // occur.
    UpgradeTest() {
        data.initialize();
        game.profile().gold = 1000;
        game.profile().level = 20;
        game.player();
        add(A, {{"upgradeToItemID", B}, {"powerToUpgrade", 100}, {"upgradeGoldCost", 50}, {"displayLevel", 1}});
        add(B, {{"upgradeToItemID", C}, {"minPowerToHave", 100}, {"powerToUpgrade", 250}, {"upgradeGoldCost", 90}, {"displayLevel", 2}});
        add(C, {{"upgradeToItemID", RARE}, {"minPowerToHave", 250}, {"evolutionGoldCost", 400}, {"displayLevel", 3}});
        add(RARE, {{"upgradeToItemID", 0}, {"specialStatus", 1}, {"displayLevel", 1}});
        add(MYTHICAL, {{"upgradeToItemID", ASCENDED}, {"ascensionGoldCost", 700}, {"specialStatus", 4}, {"displayLevel", 9}});
        add(ASCENDED, {{"upgradeToItemID", -1}, {"specialStatus", 10}, {"displayLevel", 1}});
        addKit(POWER, "power", 10);
        addKit(BIG_POWER, "power", 70);
        addKit(PAINT, "color", 5);
        addKit(RELIC, "ascension", 1);
    }
    void add(int32_t itemID, std::map<std::string_view, Value> fields) {
        // insert() leaves keys alone that are already there. These are thus defaults, and what the
        // caller passes wins, such as the type "kit" from addKit().
        fields.insert({{"itemID", itemID}, {"type", "sideWeapon"}, {"subType", "physical"}, {"damageType", 1}, {"chainID", 1}});
        game.addItem(itemID, {});
        for (const auto& [name, value] : fields) data.itemsDB[itemID]->setField(name, value);
    }
    void addKit(int32_t itemID, const char* kind, int32_t power) {
        // damageType 0 keeps kits from counting as the same element as a weapon. The animation is
        // what a paint hands on as colour, see the 7 expected in the tutorial test.
        add(itemID, {{"type", "kit"}, {"subType", kind}, {"damageType", 0}, {"materialPowerContribution", power}, {"animation", "7"}});
    }
    // With a mechID the item is worn in that mech's first side weapon slot, with 0 it lies in the
    // inventory.
    uint32_t own(int32_t itemID, double power = 0, uint32_t mechID = 0) {
        const uint32_t id = game.own(itemID, mechID, mechID ? "sideWeapon1" : "");
        data.getPlayerItemData(0, id)->power = power;
        data.getPlayerItemData(0, id)->equipmentType = data.itemsDB[itemID]->type;
        return id;
    }

    static constexpr int32_t A = 1, B = 2, C = 3, RARE = 4, MYTHICAL = 5, ASCENDED = 6, POWER = 11, BIG_POWER = 12, PAINT = 13, RELIC = 14;
    // The order matters, since members are initialized as declared: data refers into game, so game
    // must come first.
    TestGame game;
    KrDataManager& data = game.data;
    KrUpgradeManager& upgrades = *KrUpgradeManager::gi();
};
}

TEST_F(UpgradeTest, powerFillsLevelsAndEachCostsItsShare) {
    // From A at 40 with 150 added, 60 points fill A for 30 gold and 90 go into B for 54, together
    // 84. With 400 added, A takes 30 gold and B its full 90, and the 190 points left over are
    // lost. Seven points cost 3.5, which is rounded up to 4. Evolving needs no added power, and
    // ascending happens only if asked for.
    struct {
        int32_t itemID, power, added;
        bool noEvolve, ascend;
        int32_t expectedItemID, expectedPower, expectedCost;
    } const cases[]{
        {A, 40, 0, false, false, A, 40, 0},
        {A, 40, 7, false, false, A, 47, 4},
        {A, 0, 14, false, false, A, 14, 7}, // a whole price stays one
        {A, 40, 60, false, false, B, 100, 30},
        {A, 40, 150, false, false, B, 190, 84},
        {A, 40, 400, false, false, C, 250, 120}, // the rest is lost
        {C, 250, 0, false, false, RARE, 0, 400},
        {C, 250, 90, true, false, C, 250, 0},
        {MYTHICAL, 0, 90, false, false, MYTHICAL, 0, 0},
        {MYTHICAL, 0, 0, false, true, ASCENDED, 0, 700},
    };
    for (const auto& [itemID, power, added, noEvolve, ascend, expectedItemID, expectedPower, expectedCost] : cases) {
        const auto result = upgrades.getUpgradeData(itemID, power, added, noEvolve, ascend);
        EXPECT_EQ(result.newItemData->itemID, expectedItemID) << itemID << " with " << added;
        EXPECT_EQ(result.newPower, expectedPower) << itemID << " with " << added;
        EXPECT_EQ(result.cost, expectedCost) << itemID << " with " << added;
    }
    // Counts to the end of the chain at C. RARE, into which C evolves, starts again at level 1 and
    // is not included.
    EXPECT_EQ(upgrades.getItemMaxLevel(A), 3);

    // 99 is not in the database. B can then neither be left nor evolve, however much power is
    // added.
    data.itemsDB[B]->upgradeToItemID = 99;
    EXPECT_EQ(upgrades.getUpgradeData(A, 0, 400).newItemData->itemID, B) << "a chain with a gap ends there";
}

TEST_F(UpgradeTest, materialsThatResembleTheItemGiveMore) {
    data.itemsDB[A]->materialPowerContribution = 10;
    const uint32_t target = own(A, 40);
    const std::vector<uint32_t> materials{own(A), own(A), own(A)};
    // Without a boost configuration there are no bonuses: three times 10.
    EXPECT_EQ(upgrades.calcSourcePower(target, materials), 30);
    data.mechSettings->boostConfigDB =
        make<KrBoostConfigDB>(Value::object({{"elementContributionBonus", 0.1}, {"subtypeContributionBonus", 0.25}}));
    data.generalSettings.set("materialPowerContributionMultiplier", "1.5");
    // The bonuses are added up, 1 + 0.1 + 0.25 = 1.35, and with the setting's 1.5 each material
    // gives 20.25, rounded to 20. Rounding the sum of 60.75 would give 61.
    EXPECT_EQ(upgrades.calcSourcePower(target, materials), 60) << "each is rounded, not the sum";
    EXPECT_EQ(upgrades.calcSourcePower(target, {own(POWER)}), 15) << "no element is no resemblance";

    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    game.profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_FUSION;
    // 10 times 1.35 is 13.5, rounded to 14 for each of the three.
    EXPECT_EQ(upgrades.calcSourcePower(target, materials), 42) << "the setting doesn't count in the tutorial";
    // In the tutorial this is 10, whatever the chain says; outside it was 3.
    EXPECT_EQ(upgrades.getItemMaxLevel(A), 10);
}

TEST_F(UpgradeTest, theLargestMaterialsThatTheGoldAllowsAreProposed) {
    const uint32_t target = own(A), small = own(POWER), big = own(BIG_POWER), other = own(BIG_POWER);
    // The target is among the candidates on purpose and must not be proposed as its own material.
    const std::vector<uint32_t> all{small, target, big, other};
    const auto propose = [&](int32_t gold, bool smallestFirst = false) {
        game.profile().gold = gold;
        return upgrades.getPotentialBoostInfo(target, all, smallestFirst).playerItemIDsToAddToSource;
    };
    EXPECT_THAT(propose(1000), ElementsAre(big, other, small));
    EXPECT_THAT(propose(1000, true), ElementsAre(small, big, other));
    // The second big kit would bring the cost to 74, so it is passed over, but the search goes on
    // and finds the small one. Together they cost exactly 40, which is still allowed.
    EXPECT_THAT(propose(40), ElementsAre(big, small)) << "35 for the first, 5 for the last";
    EXPECT_THAT(propose(0), ElementsAre());
    game.profile().gold = 1000;
    // 70 + 70 + 10 is 150 points, past the 100 where B begins and short of the 250 for C.
    EXPECT_EQ(upgrades.getPotentialBoostInfo(target, all).targetItemDisplayLevelAfterBoost, 2u);
}

TEST_F(UpgradeTest, listsHaveWhatFitsInItsOrder) {
    game.profile().level = 5;
    // Has the highest rarity used here, yet is expected last in the lists: being deprecated
    // outweighs it.
    add(20, {{"isDeprecated", true}, {"specialStatus", 10}});
    const uint32_t worn = own(B, 0, 1), better = own(B), plain = own(A), rare = own(RARE), mythical = own(MYTHICAL), paint = own(PAINT),
                   ascended = own(ASCENDED), retired = own(20), power = own(POWER), hidden = own(A, 0, 3);
    // After the ascended item come what is worn, then paint, then rarity from high to low, then
    // level from high to low. Power kits follow, and deprecated items close the list.
    EXPECT_THAT(upgrades.getPlayerItemIdsForTarget(), ElementsAre(ascended, worn, paint, mythical, rare, better, plain, power, retired))
        << "the third mech is still locked";
    EXPECT_THAT(upgrades.getPlayerItemIdsForTarget(std::vector<std::string>{"kit"}), ElementsAre(paint, power));
    // The target is listed even though its mech is locked. worn is absent, since an item in use is
    // no material for another.
    EXPECT_THAT(upgrades.getPlayerItemIdsForBoost(hidden),
                ElementsAre(ascended, hidden, paint, mythical, rare, better, plain, power, retired));
    EXPECT_THAT(upgrades.getPlayerItemIdsForTransform(worn), ElementsAre(worn, better, plain, paint)) << "no power, no other rarity";
    EXPECT_THAT(upgrades.getPlayerItemIdsColoringKits(std::vector<std::string>{"torso"}), ElementsAre(paint));
    EXPECT_THAT(upgrades.getPlayerItemIdsForEnhance(worn), ElementsAre());
    // The limit is inclusive, as the player is at level 5. What is on the locked mech stays out
    // here too.
    data.generalSettings.set("maxPlayerLevelToOnlyAllowBoostingEquippedItems", "5");
    EXPECT_THAT(upgrades.getPlayerItemIdsForTarget(), ElementsAre(worn));
}

TEST_F(UpgradeTest, theTutorialNeedsNoServer) {
    data.playersProfile.set(KrDataManager::LOCAL_PLAYER_ID, data.myProfile());
    data.playersData.set(KrDataManager::LOCAL_PLAYER_ID, data.myPlayerData());
    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    game.profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_FUSION;
    const uint32_t target = own(A, 40), big = own(BIG_POWER), paint = own(PAINT);
    // Completing without a request must do nothing, neither take gold nor fail.
    upgrades.onUpgardeComplete();
    EXPECT_EQ(game.profile().gold, 1000) << "nothing was asked for";
    // The paint adds its 5 points as well: 40 + 70 + 5 = 115. That is 60 points in A for 30 gold
    // and 15 in B for 9, the 39 taken below.
    upgrades.doUpgarde(target, {big, paint}, true, 0);
    const auto item = data.getPlayerItemData(0, target);
    EXPECT_EQ(item->itemID, B);
    EXPECT_EQ(item->power, 115);
    EXPECT_EQ(item->colorID, 7u);
    EXPECT_EQ(game.profile().gold, 1000 - 39);
    EXPECT_EQ(game.player().items.size(), 1u) << "both are used up";
    // The result must be stored by the boost itself, not on leaving the result screen.
    EXPECT_EQ(Store::open("torvaneGuest")->data["items"][0]["itemID"].toInt(), B) << "also if the game is closed at the result";
}

TEST_F(UpgradeTest, aDefeatedPlayerIsOfferedOneBoost) {
    KrMechBoostRecommender& recommender = *data.mechBoostRecommender;
    const uint32_t worn = own(A, 0, 1);
    // The kits give 140 points together, enough for B but not for C. One equal weapon lies in the
    // inventory and one is on the second mech; the one on the first mech is to be chosen.
    own(A), own(A, 0, 2), own(BIG_POWER), own(BIG_POWER);
    data.generalSettings.set("recommendBoostMaterialsMaxLevel", "20");
    const auto properties = make<KrOneClickBoostProperties>();
    properties->recommendationMaxLevel = 20;
    // The player has no torso, so the search must go on to the next type.
    properties->itemTypesRecommendationOrder = {"torso", "sideWeapon"};
    data.mechSettings->oneClickBoostData = properties;

    // Each call allows one recommendation. Asking uses it up, which the second question in a row
    // below shows.
    const auto afterDefeat = [&](uint32_t minLevels) {
        properties->minBoostLevelsForBoost = minLevels;
        recommender.allowNextRecommendationByClient();
        return recommender.getRecommendedPlayerItemIDForBoost();
    };
    EXPECT_EQ(recommender.getRecommendedPlayerItemIDForBoost(), KrMechBoostRecommender::NO_RECOMMENDATION);
    EXPECT_EQ(afterDefeat(1), worn);
    EXPECT_EQ(recommender.getRecommendedPlayerItemIDForBoost(), KrMechBoostRecommender::NO_RECOMMENDATION) << "until the next defeat";
    EXPECT_EQ(afterDefeat(2), KrMechBoostRecommender::NO_RECOMMENDATION) << "the kits bring only one level";
    game.profile().level = 21;
    // One level above the limit of 20 rules a recommendation out, even with no minimum of levels
    // to gain.
    EXPECT_EQ(afterDefeat(0), KrMechBoostRecommender::NO_RECOMMENDATION);
}

// A bonus that isn't given is read as 1, not as 0.
TEST(KrBoostConfigDB, missingBonusesAreOne) {
    const KrBoostConfigDB config(Value::object({{"elementContributionBonus", 0.5}}));
    EXPECT_EQ(config.elementContributionBonus, 0.5);
    EXPECT_EQ(config.subtypeContributionBonus, 1);
}
