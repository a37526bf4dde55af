#include "client/items/catalogue/LocalItemsData.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <map>

// The tables' own checker: counts, upgrade sequences, ids that others name, pictures and animations, and whether the written files are
// current.
TEST(LocalItemsData, agreesWithItsTables) { EXPECT_EQ(std::system("python3 tools/items/make.py --check >&2"), 0); }

/// A new column that the server wouldn't send is no use to anybody, so the checker names it.
TEST(LocalItemsData, missesNoColumnOfItsTables) {
    EXPECT_EQ(std::system(R"(
        PYTHONPATH=tools/items python3 -Bc 'import make; make.KINDS["talons"]["shine"] = 1; make.main()' --check 2>&1 | grep -q shine)"),
              0);
}

TEST(LocalItemsData, columnsAreInTheirPlaces) {
    std::map<int, const LocalItemRow*> rows;
    for (const auto& row : localItemRows) rows[row.itemID] = &row;
    ASSERT_EQ(rows.size(), 329u);
    const auto& booster = *rows.at(25606);
    EXPECT_EQ(booster.fullName, "Metal Booster");
    EXPECT_EQ(booster.type, "torso");
    EXPECT_EQ(booster.displayLevel, 2);
    EXPECT_EQ(booster.nextKey, rows.at(booster.upgradeToItemID)->key);
    EXPECT_EQ(booster.powerToUpgrade, rows.at(booster.upgradeToItemID)->minPowerToHave);
    EXPECT_GT(booster.HPBase, rows.at(914)->HPBase);
    EXPECT_EQ(rows.at(917)->stepsPerJump, 0);
    // The upgrade lesson feeds two torsos to this one, which has to gain a level by it.
    EXPECT_GE(rows.at(22535)->materialPowerContribution + rows.at(22755)->materialPowerContribution,
              booster.powerToUpgrade - booster.minPowerToHave);
}
