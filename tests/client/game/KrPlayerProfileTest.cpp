/*
 * Checks the rules of the player's profile and its shop: spending tokens, the cap on experience,
 * settings packed into a string, free packages, chain discounts and the level used for
 * matchmaking. The fixture supplies the game, the profile and NOW. Limits are read from the
 * general or battle settings, so the tests change those before they call the profile.
 */
#include "client/battle/BattleSettings.h"
#include "client/events/KrPubSub.h"
#include "client/shop/PlayerShop.h"
#include "runtime/value/Json.h"
#include "tests/client/game/TestProfile.h"

using testing::ElementsAre;

namespace {

TEST_F(PlayerProfileTest, spendsGivenTokensFirst) {
    // The bonus tokens go first. A price of 12 takes all 10 of them and 2 of the 5 supporter
    // tokens, so 3 are left and tokensSpent grows from 100 to 102; a price of 10 leaves it at 100.
    struct {
        uint32_t price;
        int32_t given, bought;
    } const cases[] = {{7, 3, 5}, {10, 0, 5}, {12, 0, 3}};
    for (const auto& expected : cases) {
        profile.tokens_bonus = 10;
        profile.tokens_supporter = 5;
        profile.tokens = 15;
        profile.shop->tokensSpent = 100;
        profile.removeFromTokens(expected.price);
        EXPECT_EQ(profile.tokens_bonus, expected.given);
        EXPECT_EQ(profile.tokens_supporter, expected.bought);
        EXPECT_EQ(profile.tokens, expected.given + expected.bought);
        EXPECT_EQ(profile.shop->tokensSpent, 100u + 5 - uint32_t(expected.bought)) << "who has paid stays known as such";
    }
}

TEST_F(PlayerProfileTest, experienceIsCapped) {
    game.data.generalSettings.set("maxXPAllowed", "5000");
    profile.setXP(4900);
    // 4900 + 1300 would be 6200, so the cap of 5000 cuts it. A limit of 0 or -1 means no cap, and
    // 6200 then stays.
    profile.addXP(1300);
    EXPECT_EQ(profile.XP(), 5000);
    for (const int32_t none : {0, -1}) {
        game.data.generalSettings.set("maxXPAllowed", none);
        profile.setXP(6200);
        EXPECT_EQ(profile.XP(), 6200);
    }
}

TEST_F(PlayerProfileTest, settingsAreDigits) {
    EXPECT_TRUE(profile.getSettingAsBoolean("breathing"));
    EXPECT_EQ(profile.getSetting("quality"), 0);
    // Each setting has its own place in the string. An empty string is first filled with defaults,
    // which is where the ones come from that nobody set here.
    profile.gameSettings = "";
    profile.setSetting("quality", 3);
    profile.setSetting("music", 0);
    EXPECT_EQ(profile.gameSettings, "01113100");
    EXPECT_TRUE(profile.getSettingAsBoolean("seePerks"));
    // A character that isn't a digit and a place past the end both read as 0. Writing past the end
    // fills the gap with 0, so setting the fourth place to 2 turns 1x into 1x02.
    profile.gameSettings = "1x";
    EXPECT_EQ(profile.getSetting("sound"), 0);
    EXPECT_EQ(profile.getSetting("particles"), 0);
    EXPECT_EQ(profile.getSetting("unknown"), 1) << "the first";
    profile.setSetting("particles", 2);
    EXPECT_EQ(profile.gameSettings, "1x02");
}

TEST_F(PlayerProfileTest, changesOfFreePackagesArePublished) {
    std::vector<std::vector<uint32_t>> published;
    KrPubSub::sub(MESSAGE_FREE_PACKAGES_UPDATED,
                  [&](std::string_view, const Argument& data) { published.push_back(data.as<std::vector<uint32_t>>()); });
    // Setting the whole list publishes nothing, while adding and removing do, even when 5 isn't
    // there to remove. Removing 8 takes out its first copy: 8,9,8 becomes 9,8. Each message keeps
    // the list as it was at that change.
    profile.shop->setFreePackages("8,9");
    profile.shop->addFreePackages({8});
    EXPECT_EQ(profile.shop->getFreePackageAmount(8), 2u);
    profile.shop->removeFreePackage(8);
    profile.shop->removeFreePackage(5);
    EXPECT_EQ(profile.shop->getFreePackagesString(), "9,8");
    profile.shop->setFreePackages("");
    EXPECT_EQ(profile.shop->getFreePackagesString(), "");
    game.loop.settle();
    EXPECT_THAT(published, ElementsAre(ElementsAre(8, 9, 8), ElementsAre(9, 8), ElementsAre(9, 8)));
}

TEST_F(PlayerProfileTest, chainDiscountsBeginWithThePurchase) {
    profile.shop->setChainDiscountsStatus(readJson(R"([{"gachaMachineID": 3, "startDate": 5, "purchases": 2}, {"gachaMachineID": 4}])"));
    // Machine 3 has an old entry already. The newest entry starts at NOW - 2, and removing the
    // machine afterwards leaves no entry of it behind, old or new.
    profile.shop->addNewChainDiscountStatus(3);
    EXPECT_EQ(profile.shop->chainDiscountsStatus.back().startDate, NOW - 2);
    profile.shop->removeChainDiscountStatus(3);
    ASSERT_EQ(profile.shop->chainDiscountsStatus.size(), 1u);
    EXPECT_EQ(profile.shop->chainDiscountsStatus[0].gachaMachineID, 4);
}

TEST_F(PlayerProfileTest, matchmakingLevelFollowsTheSelectedMech) {
    game.addItem(1, {{"level", 12}});
    game.addItem(2, {{"level", 30}});
    game.own(1, 1, "torso");
    game.own(2, 2, "torso");
    game.own(99, 1, "leg"); // not in the catalogue
    game.data.battleSettings->advancedMatchmakingBlockLevel = 20;
    // At level 20 the mech's own 12 counts. Above the block level the result is at least 20, so 12
    // is lifted to 20 and 30 stays. The noLimitation value keeps what the items gave, and the
    // unknown leg doesn't change it.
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

}
