/*
 * Checks the fixed tables of the game and the functions that search them: unique keys, fields that
 * are absent rather than empty, answers for unknown names and for numbers out of range, and the
 * word filter. The tests compare chosen rows with expected values, so a changed row can fail here
 * although the code is the same.
 */
#include "client/arena/LadderRanks.h"
#include "client/battle/ComputerNames.h"
#include "client/battle/WeaponAnimations.h"
#include "client/items/ItemTypes.h"
#include "client/mech/Colors.h"
#include "client/missions/MissionMapObjects.h"
#include "client/shop/Boosts.h"
#include "client/shop/GachaMachines.h"
#include "client/shop/ShopSubTypes.h"
#include "client/shop/TokenPackages.h"
#include "client/texts/TextChanges.h"
#include "client/texts/WordFilter.h"
#include "client/upgrade/PowerLevels.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <set>

// Finds a row by one of its fields and returns a reference into the table, so the table has to
// outlive the result. A missing row throws, which fails the test instead of reading past the end.
static const auto& row(const auto& table, auto field, const auto& key) {
    const auto found = std::ranges::find(table, key, field);
    if (found == table.end()) throw std::out_of_range("no such row");
    return *found;
}

// A key that stands twice would hide a row once the tables become maps.
TEST(Tables, keysAreUnique) {
    // The key is a pointer to a member or std::identity, and std::invoke handles both. insert
    // reports false in second when the key was there already.
    const auto check = [](const auto& table, auto key) {
        std::set<std::decay_t<decltype(std::invoke(key, table[0]))>> keys;
        for (const auto& entry : table) EXPECT_TRUE(keys.insert(std::invoke(key, entry)).second) << std::invoke(key, entry);
    };
    check(weaponAnimations, &WeaponAnimation::name);
    check(itemTypes, &ItemType::name);
    check(colors, &ColorEntry::id);
    check(boosts, &BoostRow::boostID);
    check(gachaMachines, &GachaMachineRow::gachaMachineID);
    check(tokenPackages, &TokenPackageRow::packageID);
    check(shopSubTypes, &ShopSubType::name);
    check(missionMapObjects, &MissionMapObject::code);
    check(mandatoryMissionMapObjects, std::identity{});
    check(computerNames, std::identity{});
    check(wordFilter, std::identity{});
}

TEST(Tables, absentIsNotEmpty) {
    const auto& beam = row(weaponAnimations, &WeaponAnimation::name, "beamYellow2");
    EXPECT_FALSE(beam.fireEffect || beam.projectile);
    EXPECT_EQ(beam.effectColor, "orange");
    EXPECT_EQ(beam.size, 2u);
    EXPECT_EQ(beam.effectShape, "straight");
    // An optional without a value never equals a string, so this shows that the field is there and
    // empty, unlike in beamYellow2.
    EXPECT_EQ(row(weaponAnimations, &WeaponAnimation::name, "wand2").fireEffect, "");
    EXPECT_EQ(row(weaponAnimations, &WeaponAnimation::name, "machineGun3").bulletShellsFrames, "mcBulletShell1");
    EXPECT_EQ(row(weaponAnimations, &WeaponAnimation::name, "artilleryBarrage1").rocket, "rocket1");
    EXPECT_FALSE(row(itemTypes, &ItemType::name, "torso").maxEquipment);
    EXPECT_EQ(row(missionMapObjects, &MissionMapObject::code, "SX1").megaExplosion, false);
    EXPECT_EQ(row(missionMapObjects, &MissionMapObject::code, "SA1").megaExplosion, std::nullopt);
    EXPECT_EQ(row(missionMapObjects, &MissionMapObject::code, "GA3L").direction, "left");
    EXPECT_EQ(row(missionMapObjects, &MissionMapObject::code, "FA1").damageFrames, 20);
}

TEST(Tables, answerByName) {
    EXPECT_EQ(animationDB("heat3")->projectile, "heat2");
    EXPECT_FALSE(animationDB("heat4"));
    EXPECT_EQ(maxEquipment("module"), 8u);
    // The torso's row has no maximum, and the function turns that into 0.
    EXPECT_EQ(maxEquipment("torso"), 0u);
    EXPECT_EQ(itemTypeSourceDB("drone"), "items1");
    EXPECT_EQ(itemTypeSourceDB("taunt"), "");
    EXPECT_GT(itemTypeSortDB("enhancer"), itemTypeSortDB("kit"));
    EXPECT_EQ(colorsDB(12), 0x647869u);
    EXPECT_FALSE(colorsDB(10));
    EXPECT_EQ(missionMapObjectDB("B4")->grp, "specialBoss1");
    EXPECT_FALSE(missionMapObjectDB("TR"));
    EXPECT_EQ(missionUpgradesReverseDB(missionUpgradesDB("BL")), "BL");
    // Rank 25 has icon 1 and rank 17 icon 9, one step for each rank, but rank 16 jumps to 13.
    // Ranks outside 1 to 25 fall back to icon 1.
    const std::pair<uint32_t, uint32_t> icons[]{{25, 1}, {17, 9}, {16, 13}, {1, 62}, {0, 1}, {26, 1}};
    for (const auto& [rank, icon] : icons) EXPECT_EQ(LadderRanks::getLadderRankIconNumber(rank), icon) << rank;
}

TEST(Tables, powerLevelsGoOnBeyondTheirRows) {
    // Levels below 1 and far above it still get a row instead of failing.
    for (const int level : {-3, 0, 1, 36, 45, 240}) EXPECT_EQ(powerLevel(powerLevelsRegular, level).bonusHP, 5);
}

TEST(WordFilter, masksWordsAndSparesOthers) {
    const auto censored = TextChanges::getCensoredString;
    // A digit can stand for a letter, as 1 does for i. The mask is three signs long whatever the
    // length of the word, and the punctuation around it stays.
    EXPECT_EQ(censored("you b1tch"), "you ###");
    EXPECT_EQ(censored("holy bullshit!"), "holy ###!");
    // These contain filtered words as parts of longer, harmless ones and must come back unchanged.
    for (const std::string text :
         {"first class assassin", "a grape for the analyst", "charles dickens", "phuket", "peacock and cocktail", "auf dem marsch",
          "glass, brass and grass", "pass the button", "a circumstance", "what the document says", "nutter"})
        EXPECT_EQ(censored(text), text);
    // In naziğim the word is followed by a letter outside ASCII, which has to count as a letter,
    // or the word would seem to end there.
    for (const std::string text : {"wristwatch", "brochure", "combinazione", "odporność", "naziğim", "Tischlampe"})
        EXPECT_EQ(censored(text), text);
    // Quotation marks outside ASCII and digits do end a word, so nazi88 keeps its 88 behind the
    // mask.
    EXPECT_EQ(censored("Porno, «nazi» nazi88 penis"), "###, «###» ###88 ###") << "they stand alone";
    // A word behind a shorter one that it contains would never be found.
    for (std::size_t i = 0; i < wordFilter.size(); ++i)
        for (std::size_t before = 0; before < i; ++before)
            EXPECT_EQ(wordFilter[i].find(wordFilter[before]), std::string_view::npos) << wordFilter[i];
}
