/*
 * Checks what getGuestData() makes of the local player's profile: the progress on the map, the
 * gold and the items. The fixture connects the single player manager and creates the guest; each
 * test then changes the profile and reads the value that results.
 */
#include "client/account/GuestData.h"
#include "client/campaign/PlayerCampaign.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "tests/client/TestGame.h"

#include <gtest/gtest.h>

namespace {
constexpr uint32_t GUEST = KrDataManager::LOCAL_PLAYER_ID;

struct GuestDataTest : testing::Test {
    GuestDataTest() {
        game.data.singlePlayerM = KrSinglePlayerManager::gi();
        game.player(GUEST);
    }
    TestGame game;
    KrPlayerProfile& profile = game.profile(GUEST);
};

TEST_F(GuestDataTest, tellsHowFarTheGuestHasCome) {
    auto& missions = game.data.singlePlayerM->missionsDB.at(0);
    missions.clear();
    for (const auto& [type, difficulty] : {std::pair(1, 1), {1, 2}, {1, 1}, {2, 3}, {1, 3}, {1, 1}}) {
        const auto location = make<KrWorldMapLocationData>();
        location->type = uint32_t(type);
        location->difficulty = uint32_t(difficulty);
        missions.add(location);
    }
    // Each mark belongs to the mission at the same place, and 'v' means completed. The second,
    // type 1 with difficulty 2, counts as hard; the fourth, of type 2, as an item box. The fifth
    // is the insane one and has an 'x', hence 0. The open missions at the end are cut off, which
    // leaves "xvxv".
    for (const char progress : std::string_view("xvxvxx")) profile.campaign->getNormalMapProgress(0).add(progress);
    const Value guest = getGuestData();
    EXPECT_EQ(guest["mapProgress"].text(), "xvxv");
    EXPECT_EQ(guest["missionsCompleted_hard"], Value(1));
    EXPECT_EQ(guest["missionsCompleted_insane"], Value(0));
    EXPECT_EQ(guest["itemBoxesPickedUp"], Value(1));
}

TEST_F(GuestDataTest, creditsTheFreeGoldOnce) {
    const auto boost = make<KrBoostData>();
    boost->bonusGold = 500;
    game.data.shopTables->boostsDB.set(2, boost);
    profile.gold = 100;
    // Only package 2 has a boost here, so 100 + 500 makes 600. Reading must leave the profile as
    // it was, or the second call would give 1100.
    profile.shop->freePackages = {8, 2};
    EXPECT_EQ(getGuestData()["gold"], Value(600));
    EXPECT_EQ(getGuestData()["gold"], Value(600)) << "the link was lost, and the request is repeated";
}

TEST_F(GuestDataTest, namesTheSlotsOfMountedItems) {
    game.addItem(7, {{"type", "sideWeapon"}});
    game.own(7, 0, "", 0, GUEST);
    game.own(7, 1, "sideWeapon2", 0, GUEST);
    const auto& mounted = game.player(GUEST).items.back();
    // Type and number together make up the slot's name.
    mounted->equipmentType = "sideWeapon";
    mounted->equipmentID = 2;
    const Value items = getGuestData()["items"];
    EXPECT_EQ(items[0]["slotName"].text(), "");
    EXPECT_EQ(items[1]["slotName"].text(), "sideWeapon2");
}

} // namespace
