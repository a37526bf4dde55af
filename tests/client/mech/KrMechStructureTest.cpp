/*
 * Checks the record of what a mech wears in its slots: slot names are split and joined again, both
 * JSON forms of the server are parsed, and counts and flags are derived from the items. The same
 * fields hold either item IDs or the player's own item IDs, and the item type says which. The
 * later tests use TestGame, because a player item ID means something only through an inventory.
 */
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;
using Mech = KrMechStructure;

TEST(KrMechStructure, slotsHaveNames) {
    for (const std::string_view slotName : Mech::ALL_ITEMS) {
        const auto item = [&] {
            KrPlayerItemDataTemplate item;
            item.setSlotName(slotName);
            return item;
        }();
        EXPECT_EQ(item.equipmentID, Mech::extractEquipmentIDFromEquipmentSlot(slotName));
        EXPECT_EQ(Mech::getEquipmentSlotByTypeAndID(item.equipmentType, item.equipmentID), slotName);
    }
    // The torso has a single slot, so its number is left out of the name; a name without a digit
    // gives the number 0.
    EXPECT_EQ(Mech::getEquipmentSlotByTypeAndID("torso", 1), "torso");
    EXPECT_EQ(Mech::extractEquipmentIDFromEquipmentSlot("kit"), 0u);
}

TEST(KrMechStructure, isReadFromBothFormsOfTheServer) {
    // The second torso replaces the first, so 11 with colour 7 wins over 1. The unknown tail is
    // dropped, and the IDs come out in the order of the slots, not of the list.
    const auto listed = Mech::parseMechStructureFromArray(readJson(R"([
        {"itemID": 1, "slotName": "torso"}, {"itemID": 33, "slotName": "kit1"}, {"itemID": 44, "slotName": "perk"},
        {"itemID": 5, "slotName": "sideWeapon3", "colorID": 9}, {"itemID": 11, "slotName": "torso", "colorID": 7},
        {"itemID": 6, "slotName": "shield", "colorID": 5}, {"itemID": 22, "slotName": "leg"}, {"itemID": 99, "slotName": "tail"}])"));
    EXPECT_THAT(listed->mechItemIDs(), ElementsAre(22, 11, 5, 6, 33, 44));
    EXPECT_EQ(listed->torso_colorID, 7u);
    EXPECT_EQ(listed->sideWeapon3_colorID, 9u);
    EXPECT_TRUE(listed->canBeDisplayed());

    // One colour goes to the parts that are there; sideWeapon1 is absent and keeps 0. Kit and
    // perk, both 9, are not taken from this form.
    const auto named = Mech::parseMechStructureFromObject(
        readJson(R"({"colorID": 21, "leg": 2, "torso": 1, "drone": 3, "module8": 8, "kit1": 9, "perk": 9, "name": "Boss"})"));
    EXPECT_THAT(named->mechItemIDs(), ElementsAre(2, 1, 3, 8));
    for (const std::string_view coloured : {"leg", "torso", "drone"}) EXPECT_EQ(named->getColorID(coloured), 21u);
    EXPECT_EQ(named->sideWeapon1_colorID, 0u);
}

TEST(KrMechStructure, emptyIsNotTheSameAsUnarmed) {
    Mech mech(Mech::ITEM_TYPE_ITEM_ID);
    EXPECT_TRUE(mech.isEmpty());
    // A kit ends the emptiness but doesn't count as an item.
    mech.kit1 = 1;
    EXPECT_FALSE(mech.isEmpty() || mech.hasAtLeastOneItem());
    mech.harpoon = 2;
    EXPECT_TRUE(mech.hasAtLeastOneItem());
    EXPECT_FALSE(mech.canBeDisplayed());
}

TEST(KrMechStructure, copiesOfThePlayerBecomeItemsOfTheCatalogue) {
    TestGame game;
    game.own(7, 2, "torso");
    game.own(8, 2, "sideWeapon2", 5);
    game.own(9, 2, "kit2");
    game.mech(2).drone = 4000; // sold meanwhile
    EXPECT_THAT(game.mech(2).mechItemIDs(), ElementsAre(7, 8, 9));

    Mech mech(Mech::ITEM_TYPE_PLAYER_ITEM_ID);
    mech.initialize(KrDataManager::ONLINE_PLAYER_ID, 0);
    mech.kit6 = 1;
    // A slot filled only in the target survives the copy, so kit6 is still 1 at the end, and the
    // target keeps its own mechID 0.
    mech.copyMechStructure(game.mech(2));
    mech.convertPlayerItemIDsIntoItemIDs();
    EXPECT_EQ(mech.itemType(), Mech::ITEM_TYPE_ITEM_ID);
    EXPECT_EQ(mech.mechID, 0u);
    EXPECT_THAT(mech.mechItemIDs(), ElementsAre(7, 8, 9, 1));
    EXPECT_EQ(mech.sideWeapon2_colorID, 5u);
    // The IDs are item IDs by now and can't be looked up as player items again; the throw leaves
    // the slots as they were.
    EXPECT_THROW(mech.convertPlayerItemIDsIntoItemIDs(), std::logic_error);
    EXPECT_EQ(mech.torso, 7u);
}

TEST(KrMechStructure, knowsWhatItCarries) {
    TestGame game;
    game.addItem(1, {{"bullets", 10}, {"rockets", 2}});
    game.addItem(2, {{"bullets", 5}});
    game.addItem(3, {{"isDeprecated", true}, {"HPAddon", 20}});
    for (const uint32_t playerID : {KrDataManager::ONLINE_PLAYER_ID, KrDataManager::ONLINE_OPPONENT_ID}) {
        game.own(1, 1, "torso", 0, playerID);
        game.own(2, 1, "module8", 0, playerID);
        // Item 2 is mounted twice, yet its 5 bullets count once: 10 + 5 = 15.
        game.own(2, 1, "sideWeapon4", 0, playerID);
        game.own(3, 1, "shield", 0, playerID);
        Mech& mech = game.mech(1, playerID);
        mech.updateEquipmentIndicators();
        const bool isMine = playerID == KrDataManager::ONLINE_PLAYER_ID;
        EXPECT_EQ(mech.totalBullets, isMine ? 15 : 0);
        EXPECT_EQ(mech.totalRockets, isMine ? 2 : 0);
        EXPECT_TRUE(mech.has_sideWeapons && mech.has_specials);
        EXPECT_FALSE(mech.has_topWeapons || mech.has_kits);
        EXPECT_TRUE(mech.hasLegacyShield());
        EXPECT_FALSE(mech.hasRepairDrone());
        mech.drone = mech.shield;
        EXPECT_TRUE(mech.hasRepairDrone());
    }
}
