/*
 * Checks how server JSON becomes reward, level-up and battle result objects. Parts that are absent
 * turn into empty rewards and zero amounts, so callers can ask for them without checking first,
 * whereas a message that isn't a successful battle result is refused with an exception.
 */
#include "client/rewards/KrRewardData.h"
#include "client/battle/results/KrBattleResultData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/ShopTables.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

TEST(KrRewardData, knowsWhetherThereIsAnythingToShow) {
    // The flags are independent: tickets and nukes are content without being currency, and
    // fragments don't count as items or boxes. A fragment count of 0 and an empty levelUpData are
    // no content at all. The count "1" arrives as a string and is still understood.
    struct {
        std::string_view reward;
        bool hasContent, hasCurrency, hasItemsOrBoxes, hasFragments;
    } const cases[] = {
        {"null", false, false, false, false},
        {R"({"gold": 500})", true, true, false, false},
        {R"({"nukes": "1"})", true, false, false, false},
        {R"({"clanBossTickets": 2})", true, false, false, false},
        {R"({"boxes": [7]})", true, false, true, false},
        {R"({"boxFragments": {"5": 0}})", false, false, false, false},
        {R"({"boxFragments": {"5": 3}})", true, false, false, true},
        {R"({"levelUpData": {}})", false, false, false, false},
        {R"({"levelUpData": {"newLevel": 5}})", true, false, false, false},
    };
    for (const auto& expected : cases) {
        const auto reward = make<KrRewardData>(readJson(expected.reward));
        EXPECT_EQ(reward->hasContent(), expected.hasContent) << expected.reward;
        EXPECT_EQ(reward->hasCurrencyReward(), expected.hasCurrency) << expected.reward;
        EXPECT_EQ(reward->hasItemsOrBoxes(), expected.hasItemsOrBoxes) << expected.reward;
        EXPECT_EQ(reward->hasBoxFragments(), expected.hasFragments) << expected.reward;
    }
}

TEST(KrRewardData, holdsGrantedItemsAndFragments) {
    TestGame game;
    const auto box = make<KrGachaMachineData>();
    // Only box 5 is known to hold one particular item, so its picture can stand for the fragments.
    box->isSingleItem = true;
    box->imageID = 77;
    game.data.shopTables->gachaMachinesDB.set(5, box);
    const auto reward = make<KrRewardData>(readJson(R"({"boxFragments": {"2": 0, "4": 2, "5": 3}, "boxes": [8, 8],
        "items": [{"itemID": 30, "playerItemID": 300, "power": 12, "colorID": 4}, {"itemID": 20, "playerItemID": 200}]})"));
    // The entry for box 2 is dropped because its count is 0, which leaves 2 + 3 = 5 fragments.
    EXPECT_THAT(reward->boxFragments, ElementsAre(testing::Pair(4, 2), testing::Pair(5, 3)));
    EXPECT_EQ(reward->numBoxFragments(), 5u);
    EXPECT_EQ(reward->fragmentItemID(), 77) << "box 4 gives any item";
    // Duplicates stay, since two boxes of the same kind are two boxes.
    EXPECT_THAT(reward->boxes, ElementsAre(8, 8));
    EXPECT_THAT(reward->getItemIds(), ElementsAre(30, 20));
    EXPECT_THAT(reward->getPlayerItemIds(), ElementsAre(300, 200));
    EXPECT_EQ(reward->items[0]->power, 12);
    // A field the server leaves out reads as 0.
    EXPECT_EQ(reward->items[1]->equipped, 0u);
}

TEST(KrLevelUpData, mayComeWithoutAReward) {
    // Even without data there is an object to ask, and it answers as an empty reward.
    const auto none = KrLevelUpData::create(nullptr);
    EXPECT_EQ(none->getGoldAmount(), 0u);
    EXPECT_FALSE(none->hasItemsOrBoxes() || none->hasContent());

    const auto levelUp = KrLevelUpData::create(readJson(R"({"newLevel": 5, "reward": {"gold": 100}})"));
    EXPECT_EQ(levelUp->getGoldAmount(), 100u);
    // Takes away the reward but keeps the level reached.
    levelUp->reset();
    EXPECT_EQ(levelUp->getGoldAmount(), 0u);
    // The JSON doesn't mention this value, so 8 is what it holds by default.
    EXPECT_EQ(levelUp->battleCreditsMax, 8u);
    EXPECT_EQ(levelUp->newLevel, 5u);
}

TEST(KrBattleResultData, takesOnlyResults) {
    const auto result = make<KrBattleResultData>(
        readJson(R"({"cmd": "KRV_BATTLE_RESULT", "status": true, "totalPlayerGold": 1200, "replay": {"replayID": 4}})"));
    EXPECT_EQ(result->totalPlayerGold, 1200);
    EXPECT_EQ(result->replay["replayID"], 4);
    // The message has no reward, yet the pointer is set and leads to an empty one.
    EXPECT_FALSE(result->reward->hasContent());
    // The first has the right command but failed, and the second succeeded but is another command.
    // Each must be refused.
    for (const auto* message : {R"({"cmd": "KRV_BATTLE_RESULT", "status": false})", R"({"cmd": "KRV_BATTLE_START", "status": true})"}) {
        try {
            KrBattleResultData wrong(readJson(message));
            // Reached only if the constructor accepted the message.
            ADD_FAILURE() << message;
        } catch (const std::invalid_argument& error) {
            EXPECT_THAT(error.what(), testing::StartsWith("Data not match for battle result: {"));
        }
    }
}
