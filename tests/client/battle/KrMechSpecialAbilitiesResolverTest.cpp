/*
 * Runs the critical hit calculation through a table of chance, bonus and roll, each case on a
 * fresh mech.
 */
#include "client/battle/KrMechSpecialAbilitiesResolver.h"

#include "client/battle/KrMechBattleData.h"

#include <gtest/gtest.h>

TEST(SpecialAbilities, criticalHitsNeedAChanceAndABonus) {
    // A bonus of 500 adds half: 41 * 1.5 = 61.5, which is rounded to 62.
    struct {
        int32_t chance, bonus;
        double roll;
        uint32_t expected;
    } const cases[]{{200, 500, 150, 62}, {200, 500, 201, 41}, {200, 0, 150, 41}, {0, 500, 0, 41}};
    for (const auto& [chance, bonus, roll, expected] : cases) {
        KrMechBattleData mech;
        mech.setCriticalHitChance(2, chance);
        mech.setCriticalHitDamageBonus(2, bonus);
        EXPECT_EQ(KrMechSpecialAbilitiesResolver::applyCriticalHitDamage(41, 2, mech, roll), expected);
    }
}
