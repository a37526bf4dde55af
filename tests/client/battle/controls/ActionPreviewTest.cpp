/*
 * Checks the lines that a preview shows for an action: what it costs the user's mech and what it
 * does to the opponent's. The fixture mounts a single item, and each test sets its figures and the
 * floor under either mech. The lines are flattened into one string to compare, which is empty if
 * there is nothing to show.
 */
#include "client/battle/controls/ActionPreview.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "tests/client/battle/TestBattle.h"

#include <regex>

namespace {
struct ActionPreviewTest : TestBattle {
    ActionPreviewTest() {
        // The mech's slot holds the player's item number 5, which leads to item 77 and so to this
        // object. The tests rely on sharing it: they change its figures after it has been
        // registered.
        item->itemID = 77;
        item->type = "sideWeapon";
        item->damageType = 1;
        data.itemsDB.set(77, item);
        const auto owned = make<KrPlayerItemData>();
        owned->playerItemID = 5;
        owned->itemID = 77;
        data.playersData[USER]->items.push_back(owned);
        battle.fight.mech(USER).mechStructure->sideWeapon1 = 5;
    }
    // Takes the prefix off the icon and the tags out of the text, so icon_heat with +36 in tags
    // reads: heat +36.
    static std::string textOf(const std::vector<PreviewLine>& lines) {
        std::string text;
        for (const PreviewLine& line : lines)
            text += (text.empty() ? "" : ", ") + std::regex_replace(line.icon, std::regex("icon_"), "") + " " +
                    std::regex_replace(line.text, std::regex("<[^>]*>"), "");
        return text;
    }
    std::string costs() const { return textOf(getActionCosts(battle.fight, USER, "sideWeapon", 1)); }
    std::string effects() const { return textOf(getActionEffects(battle.fight, USER, "sideWeapon", 1)); }

    const Ref<KrItemData> item = make<KrItemData>();
};

TEST_F(ActionPreviewTest, saysWhatAShotCosts) {
    item->costHeat = 36;
    item->costEnergy = 12;
    item->bullets = 2;
    item->pushSelf = -1;
    EXPECT_EQ(costs(), "heat +36, energy -12, bullets -2, pullSelf 1");
    EXPECT_EQ(textOf(getActionCosts(battle.fight, USER, "walkLeft", 0)), "");
    EXPECT_EQ(textOf(getActionCosts(battle.fight, USER, "topWeapon", 2)), "") << "an empty place";
    battle.fight.mech(USER).heatCooling = 30;
    // The user stands on step 2, where this floor raises the cooling by half: 30 becomes 45.
    data.battleState->battle_floorBuffsData[2] = {2, "heatCooling"};
    EXPECT_EQ(textOf(getActionCosts(battle.fight, USER, "shutDown", 0)), "heat -45");
}

TEST_F(ActionPreviewTest, saysWhatItDoes) {
    MechFigures& target = battle.fight.mech(COMPUTER);
    auto& floor = data.battleState->battle_floorBuffsData;
    item->damageBase = 10;
    item->damageAddon = 5;
    EXPECT_EQ(effects(), "damageType_physical 10 - 15");
    // The last figure is the damage type that the floor helps. It matches the item's type 1 and
    // adds 30%: 10 to 15 becomes 13 to 19.5, shown as 20. With type 2 the figures fall back to 10
    // and 15.
    floor[2] = {2, "damage", 1};
    EXPECT_EQ(effects(), "damageType_physical 13 - 20");
    floor[2] = {2, "damage", 2};
    floor[5] = {5, "resistanceDecrease"};
    target.resist1 = 20;
    EXPECT_EQ(effects(), "damageType_physical 10 - 15, resist_physical -30");
    // The line about resistance goes away, although resist1 is still 20.
    floor[5] = {5, "ignoreResistance"};
    item->damageBase = 0;
    item->damageEnergy = 25;
    // Of 25 energy damage the target can pay 10, and the other 15 are shown as an addition. With
    // 30 energy it pays all 25.
    target.energy = 10;
    EXPECT_EQ(effects(), "damageType_physical 0 - 5, damageType_electricPlus 10  +15") << "what it can't pay costs hit points";
    target.energy = 30;
    EXPECT_EQ(effects(), "damageType_physical 0 - 5, damageType_electricPlus 25");
}

TEST_F(ActionPreviewTest, promisesToPushOnlyWhoCanBeMoved) {
    item->push = 2;
    EXPECT_EQ(effects(), "push 2");
    data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS;
    EXPECT_EQ(effects(), "");
}

TEST_F(ActionPreviewTest, promisesNothingOfLegsWithoutStomp) {
    battle.fight.mech(USER).mechStructure->leg = 5;
    item->type = "leg";
    item->resist3 = 4;
    const auto stomp = [this] { return textOf(getActionEffects(battle.fight, USER, "leg", 0)); };
    EXPECT_EQ(stomp(), "") << "the mech's own resistance";
    // A rangeAddon other than 0 gives the leg its stomp, and only then does resist3 show up as an
    // effect.
    item->rangeAddon = 1;
    EXPECT_EQ(stomp(), "damageResist_electric -4");
}
}
