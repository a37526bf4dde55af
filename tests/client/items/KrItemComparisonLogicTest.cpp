/*
 * Checks when a candidate is recommended over the equipped item: the tests build pairs of bare
 * records and compare the verdict with the expected one.
 */
#include "client/items/KrItemComparisonLogic.h"

#include "client/items/KrItemData.h"
#include "runtime/value/Value.h"

namespace {
Ref<KrItemData> item(std::string_view type, int rarity, int rangeBase = 0, int rangeAddon = 0, int uses = 0) {
    const auto item = make<KrItemData>();
    item->setField("type", type);
    item->setField("specialStatus", rarity);
    item->setField("rangeBase", rangeBase);
    item->setField("rangeAddon", rangeAddon);
    item->setField("uses", uses);
    return item;
}

TEST(KrItemComparisonLogic, recommendsWhatIsBetterInEveryRespect) {
    // A range runs from rangeBase + 1 to rangeBase + rangeAddon. In the fourth row the equipped
    // weapon reaches 3 and the candidate only 4; in the fifth, 3-5 meets 2-4, so step 5 would be
    // lost. A higher rarity doesn't make up for either.
    const struct {
        Ref<KrItemData> equipped, candidate;
        bool expected;
    } cases[]{
        {item("torso", 2), item("torso", 3), true},
        {item("torso", 2), item("torso", 2), false},
        {item("sideWeapon", 1, 2, 1, 3), item("sideWeapon", 2, 2, 2, 3), true},
        {item("sideWeapon", 1, 2, 1, 3), item("sideWeapon", 2, 3, 1, 3), false}, // doesn't reach what stands near
        {item("sideWeapon", 1, 2, 3, 3), item("sideWeapon", 2, 1, 3, 3), false}, // nor what is far
        {item("topWeapon", 1, 1, 1, 12), item("topWeapon", 2, 1, 1, 0), false},  // without a limit counts as 10
        {item("topWeapon", 1, 1, 1, 0), item("topWeapon", 2, 1, 1, 10), true},
    };
    for (const auto& [equipped, candidate, expected] : cases)
        EXPECT_EQ(KrItemComparisonLogic::shouldRecommendReplacingItem(*equipped, *candidate), expected) << &equipped - &cases[0].equipped;
    // A type that can't be compared throws, even though the second shield is rarer.
    EXPECT_THROW(KrItemComparisonLogic::shouldRecommendReplacingItem(*item("shield", 1), *item("shield", 2)), std::invalid_argument);
}
}
