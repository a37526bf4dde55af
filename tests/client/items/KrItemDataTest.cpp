/*
 * Checks item records from their fields up to the table they are made from. Records are built
 * through setField, the way that converts loose values, and are compared as a whole by the bytes
 * that writeExternal gives. Further tests cover what is worked out from the fields, such as power
 * rating, element and kind, and what is looked up in KrDataManager. Those that use the manager
 * drop the singletons before and after, since settings and catalogues are shared state. The rest
 * deals with slot names, the order of rarities and the local table.
 */
#include "client/items/KrItemData.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/items/catalogue/LocalItemsDB.h"
#include "runtime/value/ByteBuffer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

Ref<KrItemData> item(Fields fields) {
    auto item = make<KrItemData>();
    for (const auto& [name, value] : fields) item->setField(name, value);
    return item;
}

// Comparing these bytes compares all stored fields at once, without naming them.
Value::Bytes stored(const KrItemData& item) {
    ByteWriter output;
    item.writeExternal(output);
    return output.take();
}

TEST(KrItemData, fieldsAreConvertedStoredAndCopied) {
    // Values are converted, not refused: the text 7 becomes a number, -2.9 loses its fraction,
    // 4294967297 is 2 to the 32nd plus 1 and wraps to 1, and a text that is no number gives 0. An
    // unknown field name is ignored.
    const auto gun = item({{"itemID", "7"},
                           {"fullName", "Größe"},
                           {"upgradeToItemID", -1},
                           {"push", -2.9},
                           {"resist1", 4294967297.0},
                           {"level", "none"},
                           {"animation", Value()},
                           {"grp", "rifle1"},
                           {"isInShop", 1},
                           {"chainID", 3000000000.0},
                           {"noSuchField", 1}});
    EXPECT_EQ(gun->itemID, 7);
    EXPECT_EQ(gun->push, -2);
    EXPECT_EQ(gun->resist1, 1) << "wrapped";
    EXPECT_EQ(gun->level, 0);
    EXPECT_TRUE(gun->isInShop);
    // This field wasn't set above; 1 is what a new record starts with.
    EXPECT_EQ(gun->sortID, 1);

    const Value::Bytes bytes = stored(*gun);
    // Besides the fixed 214 bytes, each of five texts takes two bytes for its length. The name has
    // 7 bytes in UTF-8, as two of its letters take two each, and rifle1 has 6, which makes 237 in
    // all.
    EXPECT_EQ(bytes.size(), 214 + 5 * 2 + std::string("Größe").size() + std::string("rifle1").size());
    EXPECT_THAT(std::vector(bytes.begin(), bytes.begin() + 6), testing::ElementsAre(0, 0, 0, 7, 0, 7)) << "the id, then bytes of the name";
    ByteReader input(bytes);
    const KrItemData again(input);
    EXPECT_EQ(stored(again), bytes);
    // More than a signed 32-bit number can hold, so the field has to be unsigned both in memory
    // and when read back.
    EXPECT_EQ(again.chainID, 3000000000u);
    EXPECT_EQ(again.fullName, "Größe");

    const auto copy = gun->clone();
    EXPECT_EQ(stored(*copy), bytes);
    // Changing the copy must not reach the record it was made from.
    copy->push = 5;
    EXPECT_EQ(gun->push, -2);
}

TEST(KrItemData, aTextThatIsTooLongIsCutBetweenCharacters) {
    // The single x makes the size odd. The limit of 65535 bytes is 1 + 2 * 32767 and so falls
    // exactly between two characters.
    std::string name = "x";
    while (name.size() < 70000) name += "ß";
    const Value::Bytes bytes = stored(*item({{"fullName", name}}));
    ByteReader input(bytes);
    EXPECT_EQ(KrItemData(input).fullName, name.substr(0, 65535));
    // Without the x, byte 65535 would be the first half of a character. The cut moves back to
    // 65534, hence one byte less.
    EXPECT_EQ(stored(*item({{"fullName", name.substr(1)}})).size(), bytes.size() - 1);

    // Even one missing byte at the end throws, so a shortened record is never taken for a whole
    // one.
    ByteReader endsEarly({bytes.data(), bytes.size() - 1});
    EXPECT_THROW(KrItemData{endsEarly}, EndOfData);
}

TEST(KrItemData, powerRatingAndElement) {
    // In these rows the rating is a base for the rarity plus displayLevel: 10, 30, 60 and 100 for
    // rarities 1 to 4, and 150 + 1 for the drone of rarity 10. The perk has its level alone. For a
    // torso the larger of energy and heat decides the element, so 8 against 9 is heat, while a tie
    // of 9 and 9 counts as physical. Three equal resistances give a module no element.
    struct {
        Fields fields;
        uint32_t powerRating;
        int32_t element;
    } const cases[] = {
        {{{"type", "perk"}, {"specialStatus", 5}, {"displayLevel", 3}}, 3, KrItemData::ELEMENT_NONE},
        {{{"type", "drone"}, {"specialStatus", 10}, {"displayLevel", 1}, {"damageType", 3}}, 151, KrItemData::ELEMENT_ENERGY},
        {{{"type", "module"}, {"specialStatus", 4}, {"resist1", 5}, {"resist2", 5}, {"resist3", 5}, {"HPBase", 100}},
         100,
         KrItemData::ELEMENT_NONE},
        {{{"type", "module"}, {"specialStatus", 3}, {"heatAddon", 5}}, 60, KrItemData::ELEMENT_HEAT},
        {{{"type", "torso"}, {"specialStatus", 2}, {"energyBase", 9}, {"heatBase", 9}}, 30, KrItemData::ELEMENT_PHYSICAL},
        {{{"type", "torso"}, {"specialStatus", 1}, {"energyBase", 8}, {"heatBase", 9}}, 10, KrItemData::ELEMENT_HEAT},
        {{{"type", "kit"}, {"energyBase", 8}}, 0, KrItemData::ELEMENT_NONE},
    };
    for (const auto& expected : cases) {
        const auto record = item(expected.fields);
        EXPECT_EQ(record->powerRating(), expected.powerRating) << record->shortDescription();
        EXPECT_EQ(record->getItemElement(), expected.element) << record->shortDescription();
    }
}

TEST(KrItemData, kinds) {
    // Both weapons push their user by 2; the animation decides which of the two kinds they are.
    // Without pushSelf, laser1 alone isn't enough.
    EXPECT_TRUE(item({{"pushSelf", 2}, {"animation", "shotgun2"}})->isRecoilWeapon());
    EXPECT_TRUE(item({{"pushSelf", 2}, {"animation", "laser1"}})->isFireJumpWeapon());
    EXPECT_FALSE(item({{"animation", "laser1"}})->isFireJumpWeapon());

    const auto springs = item({{"type", "leg"}, {"stepsPerJump", 3}});
    // Neither may hold: legs that can jump aren't stationary, even if they have no steps for
    // walking.
    EXPECT_FALSE(springs->isStationaryLeg() || springs->isNoJumpingLeg());
    const auto pillars = item({{"type", "leg"}});
    EXPECT_TRUE(pillars->isStationaryLeg() && pillars->isNoJumpingLeg());

    const auto hat = item({{"type", "perk"}, {"subType", "hat"}, {"animation", "crown"}, {"specialStatus", 5}});
    EXPECT_EQ(hat->perkMechAsset(), "crown");
    // A perk's rarity of 5 isn't meant for display and is given as 0.
    EXPECT_EQ(hat->specialStatusForDisplay(), 0);
    EXPECT_FALSE(hat->canBeUpgarded());
    EXPECT_THROW(hat->enhancerKitCategory(), std::logic_error);

    const auto last = item({{"upgradeToItemID", 12}, {"ascensionGoldCost", 100}});
    EXPECT_TRUE(last->canAscend());
    EXPECT_FALSE(last->canEvolve());
    // Being deprecated outweighs the ascension cost, which is still set.
    last->isDeprecated = true;
    EXPECT_FALSE(last->canAscend());
    // Questions that have no answer for a record throw; a caller has to know that the item fits
    // before it asks.
    EXPECT_THROW(last->naturalTier(), std::logic_error);
    EXPECT_THROW(item({{"specialStatus", 10}})->numOfItemsForTransform(), std::logic_error);
}

TEST(KrItemData, asksTheServersSettings) {
    // Starts with a new manager, so that settings left by another test can't change the pictures
    // or slots.
    forgetSingletons();
    KrDataManager* dataM = KrDataManager::gi();
    const auto rifle = item({{"type", "sideWeapon"}, {"grp", "cannon1"}});
    EXPECT_EQ(rifle->grp(), "cannon1");
    const Value::Bytes bytes = stored(*rifle);
    dataM->generalSettings.set("grpOverride_cannon1", "cannon12");
    // The override is looked up at each call and isn't written into the record. That is why the
    // same object answers differently now, while its stored bytes stay as they were.
    EXPECT_EQ(rifle->grp(), "cannon12");
    EXPECT_EQ(stored(*rifle), bytes);

    const auto torso = item({{"type", "torso"}});
    EXPECT_TRUE(torso->enhancerSlots().empty());
    // The same torso gets its slots as soon as the setting is on. One category may occur twice, as
    // 0 does here.
    dataM->generalSettings.set("useEnahcers", "1");
    EXPECT_THAT(torso->enhancerSlots(), testing::ElementsAre(0, 0, 1, 2, 3));
    EXPECT_EQ(item({{"type", "enhancer"}, {"subType", "criticalHit"}})->enhancerCategory(), "offensive");
    // The override and the setting would otherwise still be there for later tests.
    forgetSingletons();
}

TEST(KrItemData, mythicalItemsNeedAsManyAsTheirChainBeganWith) {
    forgetSingletons();
    KrDataManager* dataM = KrDataManager::gi();
    dataM->singlePlayerM = KrSinglePlayerManager::gi();
    const auto first = item({{"itemID", 1}, {"specialStatus", 2}, {"chainID", 9}});
    const auto mythical = item({{"itemID", 2}, {"specialStatus", 4}, {"chainID", 9}});
    dataM->itemsDB.set(1, first);
    dataM->itemsDB.set(2, mythical);
    // The keys order the chain, and the item with the lowest one is where it began. Here that is
    // item 1, of rarity 2.
    dataM->itemCatalogues->itemsByChainIDs[9].set(1, 1);
    dataM->itemCatalogues->itemsByChainIDs[9].set(100, 2);
    EXPECT_EQ(first->numOfItemsForTransform(), 4);
    EXPECT_EQ(mythical->numOfItemsForTransform(), 4);
    // The mythical item itself is unchanged. Its number rises from 4 to 5 only because the chain
    // now begins with a mythical one.
    first->specialStatus = 4;
    EXPECT_EQ(mythical->numOfItemsForTransform(), 5);
    forgetSingletons();
}

TEST(KrPlayerItemData, namesItsSlot) {
    // The slot name is split into the type module and the number 8. The missing colorID is read as
    // 0.
    auto item = KrPlayerItemDataTemplate::parsePlayerItemData(Value::object({{"itemID", 7}, {"slotName", "module8"}}));
    EXPECT_EQ(item.equipmentType, "module");
    EXPECT_EQ(item.equipmentID, 8u);
    EXPECT_EQ(item.colorID, 0u);
    EXPECT_EQ(item.getSlotName(), "module8");
    item.resetEquippedData();
    // Resetting clears the number but keeps the type.
    EXPECT_EQ(item.getSlotName(), "module0");
    item.setSlotName("drone");
    // A slot without a number comes back without one, not as drone0.
    EXPECT_EQ(item.getSlotName(), "drone");
}

TEST(ItemRarityResolver, ordersRarities) {
    using Resolver = ItemRarityResolver;
    EXPECT_EQ(Resolver::nextRarity(Resolver::RARITY_MYTHICAL), Resolver::RARITY_ASCENDED);
    EXPECT_EQ(Resolver::previousRarity(Resolver::RARITY_ASCENDED), Resolver::RARITY_MYTHICAL);
    // The highest rarity has no next one. Perks stand outside the order, and 6 is no rarity at
    // all, so these throw in both directions.
    for (int32_t without : {Resolver::RARITY_ASCENDED, Resolver::RARITY_PERK, 6})
        EXPECT_THROW(Resolver::nextRarity(without), std::logic_error);
    for (int32_t without : {Resolver::RARITY_COMMON, Resolver::RARITY_PERK, 6})
        EXPECT_THROW(Resolver::previousRarity(without), std::logic_error);
    // A perk has no neighbours in the order but does have a colour.
    EXPECT_EQ(Resolver::getItemTierColor(Resolver::RARITY_PERK), "FFFF33");
    EXPECT_THROW(Resolver::getItemTierColor(6), std::logic_error);
}

TEST(LocalItemsDB, makesRecordsOfTheTable) {
    const auto items = LocalItemsDB::getItemsArray();
    EXPECT_EQ(items.size(), 329u);
    // Looking up an ID that isn't in the table gives an empty reference.
    EXPECT_FALSE(items[1]);
    const auto booster = items[25606];
    EXPECT_EQ(booster->fullName, "Metal Booster");
    EXPECT_EQ(booster->finalSortID, 0) << "not a new record's 1";
    // The power at which an item is upgraded is the least that its successor can have, so the two
    // records have to agree.
    EXPECT_EQ(items[booster->upgradeToItemID]->minPowerToHave, booster->powerToUpgrade);
    // Each call makes new records, so changing one doesn't affect those of another call.
    EXPECT_NE(LocalItemsDB::getItemsArray()[25606], booster);
    for (const auto& [id, item] : items) {
        // Holds for the whole table: the default cost is the same as the cost, and the three
        // fields below are left at zero.
        EXPECT_EQ(item->costTokensDefault, item->costTokens);
        EXPECT_FALSE(item->isDeprecated || item->chainID || item->pushSelf);
    }
}

}
