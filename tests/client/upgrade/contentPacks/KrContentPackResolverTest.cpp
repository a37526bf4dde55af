/*
 * Checks how content packs open in sequence, when an unlock is reported as new, and which items
 * are listed under each pack. The fixture loads the game data, installs two requirements and
 * starts at rank 16. The tests then change map progress, ladder progress or the account's
 * contentPackID, and the resolver works from the new state on its next call. A new unlock is found
 * by comparing with a status noted earlier, so that status has to be taken before the progress is
 * made.
 */
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/account/PlayerAccount.h"
#include "client/arena/LadderRanks.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Resolver = KrContentPackResolver;

struct ContentPacksTest : testing::Test {
    ContentPacksTest() {
        for (const uint32_t rank : {25, 16, 15}) game.data.ladderRanks->rankPerLadderProgressList.add(rank); // by progress, from 0
        // Each entry opens the pack after the one before it, and pack 0 needs no entry, so two
        // requirements make three packs. Type 1 asks for a cleared chapter, type 2 for an arena
        // rank.
        packs.setRequirementData(readJson(R"([{"requirementType": 1, "requirementThreshold": 2},
                                              {"requirementType": 2, "requirementThreshold": 15}])"));
        setRank(16);
    }
    void clearChapters(int32_t lastSlot) {
        for (int32_t slot = 0; slot <= lastSlot; ++slot) game.profile().campaign->getMapProgress(0, 0).set(slot, 'v');
    }
    // Writes an index into the list 25, 16, 15 and not a rank: 16 becomes progress 1, and any
    // other argument becomes progress 2, which is rank 15.
    void setRank(int32_t rank) { game.profile().ladderProgress = rank == 16 ? 1 : 2; }

    static constexpr int32_t END_OF_CHAPTER_1 = 6, END_OF_CHAPTER_2 = 18;
    TestGame game;
    // Members are initialised in the order of their declaration, so game has to stand above this
    // one. The lambda loads texts and data before the constructor's body adds ranks and
    // requirements to them.
    Resolver& packs = *[this] {
        KrLanguageManager::gi()->initialize();
        game.data.initialize();
        game.profile();
        return game.data.contentPackResolver;
    }();
};

TEST_F(ContentPacksTest, openOneAfterTheOther) {
    EXPECT_EQ(packs.getMaxPacks(), 3u);
    setRank(15);
    // Rank 15 meets the second requirement, but slots 0 to 6 don't meet the first, which asks for
    // chapter 2, so the chain stops at pack 0.
    clearChapters(END_OF_CHAPTER_1);
    EXPECT_EQ(packs.getMyHighestContentPackID(), 0u);
    EXPECT_FALSE(packs.isPackUnlocked(2)) << "its own condition holds, but not that of the pack before it";
    clearChapters(END_OF_CHAPTER_2);
    EXPECT_EQ(packs.getMyHighestContentPackID(), 2u);
    setRank(16);
    EXPECT_EQ(packs.getMyHighestContentPackID(), 1u);
    game.profile().account->contentPackID = 2;
    EXPECT_EQ(packs.getMyHighestContentPackID(), 2u) << "what was shown as open stays open";
    // Three packs have the IDs 0 to 2, so 3 is past the last one.
    EXPECT_FALSE(packs.isPackUnlocked(3));

    EXPECT_EQ(packs.getPackTitleText(1), "Armory level 2");
    EXPECT_EQ(packs.getLockedMessage(0), "");
    EXPECT_EQ(packs.getLockedMessage(1), "Clear Chapter 2 to Unlock");
    EXPECT_EQ(packs.getLockedMessage(2), "Reach Arena Rank 15 to Unlock");
    packs.setRequirementData({});
    EXPECT_FALSE(packs.contentPacksEnabled());
}

TEST_F(ContentPacksTest, areNewOnce) {
    EXPECT_FALSE(packs.didUnlockNewContentPackID()) << "it only takes note";
    clearChapters(END_OF_CHAPTER_2);
    EXPECT_TRUE(packs.didUnlockNewContentPackID());
    EXPECT_FALSE(packs.didUnlockNewContentPackID());
    // Fetching the ID also stores it in the account, and a second fetch finds nothing until
    // another pack opens.
    EXPECT_EQ(packs.getNewUnlockedContentPackIDAndReset(), 1);
    EXPECT_EQ(game.profile().account->contentPackID, 1u);
    EXPECT_EQ(packs.getNewUnlockedContentPackIDAndReset(), Resolver::NO_NEW_CONTENT_PACK_ID_UNLOCKED);
    setRank(15);
    EXPECT_TRUE(packs.didUnlockNewContentPackID());
}

TEST_F(ContentPacksTest, areNewAlsoBehindTheLoginThatLeadsToTheArena) {
    packs.setLastStatusData();
    clearChapters(END_OF_CHAPTER_2);
    packs.setRequirementData(readJson(R"([{"requirementType": 1, "requirementThreshold": 2}])"));
    game.profile().account->contentPackID = 1; // the server knows
    // The account already says 1 and the status is taken a second time, yet the unlock made since
    // the first status must still be reported.
    packs.setLastStatusData();
    EXPECT_TRUE(packs.didUnlockNewContentPackID());
    EXPECT_EQ(packs.getNewUnlockedContentPackIDAndReset(), 1);
}

TEST_F(ContentPacksTest, showTheFirstLevelsOfTheirItems) {
    const struct {
        int32_t itemID;
        const char *type, *subType;
        int32_t pack, chain, rarity, level;
        bool isDeprecated = false;
    } items[]{{11, "torso", "", 0, 7, 1, 1},    {10, "torso", "", 0, 7, 0, 1},    {12, "torso", "", 0, 7, 0, 2},
              {20, "torso", "", 0, 5, 0, 1},    {30, "harpoon", "", 0, 9, 0, 1},  {40, "module", "", 0, 3, 0, 1},
              {50, "kit", "color", 0, 1, 0, 1}, {51, "kit", "power", 0, 2, 0, 1}, {60, "perk", "hat", 0, 4, 0, 1},
              {70, "leg", "", 1, 6, 0, 1},      {80, "leg", "", 9, 8, 0, 1},      {90, "leg", "", 0, 11, 0, 1, true}};
    game.data.itemsDB.clear();
    for (const auto& [itemID, type, subType, pack, chain, rarity, level, isDeprecated] : items)
        game.addItem(itemID, {{"itemID", itemID},
                              {"type", type},
                              {"subType", subType},
                              {"contentPackID", pack},
                              {"chainID", chain},
                              {"specialStatus", rarity},
                              {"displayLevel", level},
                              {"isDeprecated", isDeprecated}});
    using Row = Resolver::Row;
    // Chain 5 comes before chain 7, and 10 and 11, both level 1 of chain 7, share a row. Left out
    // are 12 at level 2, 51, 60, the deprecated 90, and 80, whose pack 9 is beyond the three.
    // Negative rows stand before the items of a type. Pack 2 stays as an empty list, so the index
    // remains the pack ID.
    EXPECT_THAT(packs.getItemsByContentPacks(),
                ElementsAre(ElementsAre(Row{-1}, Row{20}, Row{10, 11}, Row{-6}, Row{30}, Row{-5}, Row{40}, Row{-999}, Row{50}),
                            ElementsAre(Row{-2}, Row{70}), ElementsAre()));
    EXPECT_EQ(packs.getItemTypeTitleText(-6), "Special Items");
    EXPECT_EQ(packs.getItemTypeTitleText(-999), "");
}
}
