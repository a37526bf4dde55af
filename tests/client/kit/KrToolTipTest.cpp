/*
 * Checks the lines and explanations a tooltip gets, and where the tooltip stands on the display.
 * The tests of its content fill a game with items, let toolTipOf build the content for a type and
 * an id, and compare the lines after plain has reduced icons and tags to simple text. The tests of
 * the display run a whole client, where the pointer has to be moved before the tooltip is shown,
 * since it takes its place from there. Battle figures come from a noting screen that is registered
 * as the battle screen and answers with prepared data.
 */
#include "client/kit/tooltip/KrToolTip.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTexts.h"
#include "client/battle/KrMechBattleData.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/tooltip/ToolTipContent.h"
#include "client/mech/KrMechStructure.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"
#include "tests/client/TestGame.h"

namespace {
using testing::ElementsAre;

/// A line as it reads: its icons without "icon_", and the text without tags.
std::string plain(const ToolTipContent::Line& line) {
    std::string text;
    // The first five characters are cut off unchecked, so an icon name shorter than that would
    // make substr throw. A line with neither icons nor text comes out as "".
    for (const std::string& icon : line.icons) text += icon.substr(5) + " ";
    TextField field;
    field.setMarkup(line.text);
    return text + field.text();
}

struct Statistics : testing::Test {
    Statistics() {
        // The profile has to be stored first, because the next line writes through myProfile().
        game.data.playersProfile.set(KrDataManager::ONLINE_PLAYER_ID, make<KrPlayerProfile>());
        game.data.myProfile()->level = 4;
        KrLanguageManager::gi()->initialize();
        // Level 4 lies below both unlock levels, 7 and 6, so charges and shields get a "Level
        // required" line.
        game.data.playerLevels->equipmentUnlockDB = {{"charge", {"charge", 1, 7}}, {"shield", {"shield", 1, 6}}};
    }
    std::vector<std::string> linesOf(std::string_view type, int64_t id) {
        std::vector<std::string> lines;
        for (const auto& line : toolTipOf(type, "", id).lines) lines.push_back(plain(line));
        return lines;
    }
    std::vector<std::string> linesOf(TestGame::Fields fields) {
        // Every call reuses id 1, so the expectations hold only if the new fields replace the item
        // before completely.
        game.addItem(1, fields);
        return linesOf("newsItem", 1);
    }
    TestGame game;
};

TEST_F(Statistics, listWhatAnItemCanDo) {
    // The empty strings are the blank lines between groups. An energyAddon of 999 is printed as a
    // number, whereas a rangeAddon of 999 further down reads as endless.
    EXPECT_THAT(linesOf({{"type", "torso"}, {"weight", 500}, {"HPBase", 1000}, {"energyAddon", 999}, {"resist2", -5}}),
                ElementsAre("weight 500  Weight", "", "HP 1,000  Hit Points", "energyRegeneration 999  Regeneration", "",
                            "resist_explosive -5  Exp Resist"));
    // Damage runs from the base to base plus addon, 20 to 20 + 5. Range begins one past its base,
    // so 2 and 3 give 2 + 1 = 3 up to 2 + 3 = 5. A negative push turns into a pull of the same
    // size.
    EXPECT_THAT(linesOf({{"type", "sideWeapon"},
                         {"damageBase", 20},
                         {"damageAddon", 5},
                         {"damageType", 2},
                         {"push", -2},
                         {"rangeBase", 2},
                         {"rangeAddon", 3},
                         {"costHeat", 9}}),
                ElementsAre("damageType_explosive 20 - 25  Exp Dmg", "damageType_explosivePlus 0  Heat Dmg", "pull 2  Pull",
                            "range 3 - 5  Range", "", "heat 9  Heat Cost"));
    EXPECT_THAT(linesOf({{"type", "topWeapon"}, {"resist1", 4}, {"rangeAddon", 999}}),
                ElementsAre("damageResist_physical 4  Resist drain", "range rangeInfinit Range"));
    // A charge gets no range line although rangeAddon is set, and damage without an addon is one
    // number instead of a span.
    EXPECT_THAT(linesOf({{"type", "charge"}, {"damageBase", 7}, {"damageType", 1}, {"rangeAddon", 3}}),
                ElementsAre("Level required : 7", "", "damageType_physical 7  Pys Dmg"));
    EXPECT_THAT(linesOf({{"type", "shield"}, {"absorbRatio", 20}, {"energyPerBlock", 5}, {"HPPerBlock", 10}}),
                ElementsAre("Level required : 6", "", "shieldBlock 20%  Damage Absorb", "energy 5  Energy cost per  10  Damage",
                            "Auto deactivates when Energy is depleted"));
    // A kit takes heat away, so a heatBase of 30 is shown as -30.
    EXPECT_THAT(linesOf({{"type", "kit"}, {"HPBase", 1000}, {"HPAddon", 500}, {"heatBase", 30}}),
                ElementsAre("HP +1000 - 1500  Hit Points", "heat -30  Heat", "", "Consumable"));
    EXPECT_THAT(linesOf({{"type", "kit"}, {"subType", "color"}}), ElementsAre("Used as an Upgrade only"));
    EXPECT_THAT(linesOf({{"type", "module"}, {"rockets", 4}, {"resist3", 12}}),
                ElementsAre("rockets +4  Rockets", "resist_electric +12  Ele Resist"));
    EXPECT_THAT(linesOf({{"type", "perk"}}), ElementsAre());
}

TEST_F(Statistics, listWhatTheOwnerHasMadeOfIt) {
    game.addItem(2, {{"type", "torso"}, {"displayLevel", 3}, {"powerToUpgrade", 2500}, {"HPBase", 10}});
    const uint32_t torso = game.own(2, 1, "torso");
    const auto owned = game.data.getPlayerItemData(KrDataManager::ONLINE_PLAYER_ID, torso);
    // Power and durability belong to the owned copy, the level and the 2500 to the item; the first
    // line joins both sources.
    owned->power = 1200;
    owned->durability = 3;
    EXPECT_THAT(linesOf("inventory", torso),
                ElementsAre("Power Level : 3  ( 1,200 / 2,500 )", "durability Durability : 3", "", "HP 10  Hit Points"));

    game.addItem(3, {{"type", "leg"}, {"HPBase", 5}, {"stepsPerWalk", 2}, {"resist1", 9}});
    game.addItem(4, {{"type", "module"}, {"HPBase", 100}, {"resist1", -7}});
    game.own(3, 1, "leg");
    game.own(4, 1, "module2");
    game.own(4, 1, "module8");
    // The torso, the leg and both modules are added up: HP 10 + 5 + 100 + 100 = 215, resistance 2
    // * -7 = -14. The leg's own resist1 of 9 doesn't enter the sum.
    EXPECT_THAT(linesOf("inspectMech", 1),
                ElementsAre("HP 215  Hit Points", "resist_physical -14  Pys Resist", "movement_walk 2  Walking"));
    EXPECT_THAT(linesOf("inspectMech", 2), ElementsAre());
}

struct KrToolTipTest : testing::Test {
    KrToolTipTest() {
        client.waitForBlackScreen();
        tooltip.initialize();
        client.client->addChild(&tooltip);
    }
    Rect show(Point at, std::string_view type = "regularText", std::string_view text = "A few words to read", int64_t id = -1) {
        client.stage->pointerMove(at);
        tooltip.showToolTip(type, text, id);
        return tooltip.mcMainHolder->bounds(nullptr);
    }
    TestClient client;
    KrToolTip& tooltip = *KrToolTip::gi();
};

TEST_F(KrToolTipTest, standsBesideThePointerAndOnTheDisplay) {
    const Rect free = show({100, 100});
    EXPECT_NEAR(free.x, 130, 3);
    EXPECT_NEAR(free.y, 130, 3);
    EXPECT_NEAR(show({790, 100}).right(), STAGE_WIDTH, 3);
    EXPECT_NEAR(show({100, 470}).bottom(), STAGE_HEIGHT, 3);
    // Near one edge the tooltip is only pushed back onto the display. In the corner that would lay
    // it over the pointer, so it has to end to the left of it.
    EXPECT_LT(show({790, 470}).right(), 790);
    EXPECT_GE(show({300, 470}, "regularText", std::string(300, 'W') + " " + std::string(300, 'W')).x, -3);
}

TEST_F(KrToolTipTest, followsTheFingerForAWayWhenItMay) {
    show({100, 100});
    client.stage->pointerMove({300, 100});
    client.tick();
    EXPECT_EQ(tooltip.currentTooltipType, "regularText");

    tooltip.allowRepositionForMobile = true;
    show({100, 100});
    client.stage->pointerMove({150, 100});
    client.tick();
    EXPECT_EQ(tooltip.mcMainHolder->x(), 180);
    // The way is counted from x 100, where the tooltip was shown, not from the last move. 50
    // pixels still carry it along, to 150 + 30 = 180; the 51st hides it and takes the permission
    // back, so that has to be given anew.
    client.stage->pointerMove({151, 100});
    client.tick();
    EXPECT_FALSE(tooltip.mcMainHolder->isOnDisplay());
    EXPECT_FALSE(tooltip.allowRepositionForMobile);
}

TEST_F(KrToolTipTest, explainsTheBattlesFigures) {
    const ScreenClass<NotingScreen> battle("KrScreenBattle");
    client.screens().addScreen(SCR_BATTLE);
    const auto mech = make<KrMechBattleData>();
    mech->resist1 = 25;
    dynamic_cast<NotingScreen&>(client.screen(SCR_BATTLE)).answers["getMechBattleData"] = mech;
    KrDataManager::gi()->battleTexts->createBattleInterfaceToolTipDB();
    // The id chooses the wording: 2 gives the bare name, 1 a sentence with the mech's present
    // value.
    EXPECT_EQ(toolTipOf("battleInterface", "resist1", 2).explanation, "Pys Resist");
    EXPECT_EQ(toolTipOf("battleInterface", "resist1", 1).explanation,
              "Physical damage taken is decreased by <FONT COLOR='#FFCC00'><B>25</B></FONT>.");
    KrDataManager::gi()->battleState->battle_floorBuffsData = {{0, {0, "resistanceIncrease"}}};
    EXPECT_EQ(toolTipOf("battleInterface", "resist1", 1).explanation,
              "Physical damage taken is decreased by <FONT COLOR='#FFCC00'><B>75</B></FONT>.")
        << "as much as stands above";
    EXPECT_EQ(plain(toolTipOf("floorBuff", "damage", 3).lines.at(0)), "damageType_electric +25%");
    // Type 3 is electric, as in resist3. Type 4 still has a line, or at(0) would throw, but a
    // blank one.
    EXPECT_EQ(plain(toolTipOf("floorBuff", "damage", 4).lines.at(0)), "");
}
} // namespace
