/*
 * Checks which properties the panel lists for an item, a pair of items or a mech, and how the rows
 * are worded and laid out. The panel makes its rows from a class that can be exchanged: most tests
 * put in one that only notes what it is told, so they read the choice of rows, names and figures
 * without any design. Other tests use the real row classes and measure positions and texts. The
 * row class has to be set before the panel shows something, because the tests cast its children to
 * that class.
 */
#include "client/items/KrItemPropertiesPanel.h"
#include "client/items/KrDefaultItemProperty.h"
#include "client/items/KrItemInfoPanel.h"
#include "client/items/KrWorkshopItemProperty.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/shop/KrShopItemProperty.h"
#include "client/texts/KrLanguageManager.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

/// Notes what it is told. It has no design of its own.
class NotingRow final : public IKrItemProperty {
public:
    void initNameOnly(std::string_view text) override { noted = text; }
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool, bool, bool, bool) override {
        picture = icon;
        isCost = figures.isCost;
        // The text is put together by the static functions of KrDefaultItemProperty, so these
        // tests also cover how figures and gains are written.
        noted = KrDefaultItemProperty::valueText(figures) + " " + std::string(name) + KrDefaultItemProperty::gainText(figures);
    }
    std::string picture, noted;
    bool isCost = false;
};

struct KrItemPropertiesPanelTest : TestItems {
    // Comes before any test shows an item; a test that wants other rows sets their class again.
    KrItemPropertiesPanelTest() { panel->setPropetyViewCls<NotingRow>(); }
    // The record belongs to itemsDB, so the reference is good for as long as the record stays
    // there.
    const KrItemData& item(std::string_view type, Fields fields) { return *data.itemsDB[addItem(type, "", fields)]; }
    std::vector<std::string> rows() const {
        std::vector<std::string> texts;
        // The cast is to a reference and throws if the panel holds a row of another class.
        for (const auto& row : panel->children()) texts.push_back(dynamic_cast<NotingRow&>(*row).noted);
        return texts;
    }
    std::string pictureOf(int row) const { return dynamic_cast<NotingRow&>(*panel->childAt(row)).picture; }

    const Ref<KrItemPropertiesPanel> panel = make<KrItemPropertiesPanel>();
};

TEST_F(KrItemPropertiesPanelTest, listsWhatAnItemHas) {
    // Damage runs from its base to base + addon, 40 to 65. A range starts one step after its base
    // and ends at 10 at most, so 1 and 999 give 2-10. A negative push is named Pull and shown
    // without its sign.
    panel->show(item("sideWeapon", {{"weight", 60},
                                    {"damageType", 2},
                                    {"damageBase", 40},
                                    {"damageAddon", 25},
                                    {"rangeBase", 1},
                                    {"rangeAddon", 999},
                                    {"push", -2},
                                    {"pushSelf", 1},
                                    {"uses", 3},
                                    {"costHeat", 30}}));
    EXPECT_THAT(rows(), ElementsAre("60 Weight", "40-65 Exp Dmg", "2-10 Range", "2 Pull", "1 Retreat", "3 Uses", "30 Heat Cost",
                                    "Jumping required"));
    // The last row has no figure and comes through initNameOnly, but it counts like the others.
    EXPECT_EQ(panel->propertiesCount(), 8u);
    EXPECT_EQ(pictureOf(3), "icon_pull");

    // One field can have several names. The sign turns HPAddon into Backfire or Repair, and
    // resist2 is a drain on a weapon but a resistance on legs and modules. A range of a single
    // step is written as one number: base 0 and addon 1 give 1, not 1-1.
    struct {
        const char* type;
        Fields fields;
        const char* row;
    } const cases[]{{"topWeapon", {{"HPAddon", -30}}, "30 Backfire"},
                    {"topWeapon", {{"HPAddon", 30}}, "30 Repair"},
                    {"sideWeapon", {{"resist2", 4}}, "4 Resist drain"},
                    {"leg", {{"resist2", 4}}, "4 Exp Resist"}, // it has no stomp
                    {"module", {{"resist2", 4}}, "4 Exp Resist"},
                    {"drone", {{"rangeAddon", 6}}, "1-6 Range"},
                    {"drone", {{"rangeAddon", 1}}, "1 Range"},
                    {"drone", {{"rangeBase", 3}, {"rangeAddon", 4}}, "4-7 Range"},
                    {"drone", {{"pushSelf", -2}, {"animation", "shotgun"}}, "2 Advance"},
                    {"kit", {{"materialPowerContribution", 50}}, "50 Boost Power"},
                    {"shield", {{"energyPerBlock", 5}, {"HPPerBlock", 9}}, "5 Energy cost per <font color='#FFFFFF'>9</font> Damage"}};
    for (const auto& [type, fields, row] : cases) {
        panel->show(item(type, fields));
        EXPECT_THAT(rows(), ElementsAre(row));
    }
    // An enhancer lists neither of these, though both figures are set.
    panel->show(item("enhancer", {{"HPAddon", -30}, {"costHeat", 5}}));
    EXPECT_THAT(rows(), ElementsAre());
    panel->show(item("kit", {{"subType", "transform"}, {"materialPowerContribution", 50}}));
    EXPECT_THAT(rows(), ElementsAre()) << "a relic boosts nothing";
}

TEST_F(KrItemPropertiesPanelTest, knowsWhatOneWantsLessOf) {
    // Each item has a single property, so its row is the first and only one.
    const auto costs = [&](const char* type, Fields fields) {
        panel->show(item(type, fields));
        return dynamic_cast<NotingRow&>(*panel->childAt(0)).isCost;
    };
    EXPECT_TRUE(costs("torso", {{"weight", 200}}));
    EXPECT_FALSE(costs("torso", {{"bullets", 20}})) << "it carries them";
    EXPECT_FALSE(costs("module", {{"rockets", 5}}));
    EXPECT_TRUE(costs("sideWeapon", {{"bullets", 1}})) << "it uses them up";
    EXPECT_TRUE(costs("shield", {{"heatPerBlock", 6}}));
}

TEST_F(KrItemPropertiesPanelTest, tellsWhatIsGained) {
    const auto& before = item("sideWeapon", {{"weight", 60}, {"damageBase", 10}, {"damageAddon", 5}, {"uses", 3}});
    const auto& after = item("sideWeapon", {{"weight", 60}, {"damageBase", 12}, {"damageAddon", 5}, {"uses", 2}, {"resist1", 4}});
    panel->showDifference(before, after);
    // The unchanged weight is left out. Damage goes from 10-15 to 12-17, a gain of 2. Uses fall
    // from 3 to 2, which is listed but has no gain to write. A property that only the second item
    // has starts from 0.
    EXPECT_THAT(rows(), ElementsAre("10-15 Pys Dmg+2", "0 Resist drain+4", "3 Uses"));
    // With false, unchanged properties are listed too, so the weight makes a fourth row.
    panel->showDifference(before, after, false);
    EXPECT_EQ(panel->propertiesCount(), 4u);
    const Node* first = panel->childAt(0);
    panel->showDifference(before, after, false);
    // Compares addresses: showing the same pair again must keep the rows and not build new ones.
    EXPECT_EQ(panel->childAt(0), first) << "nothing has changed";
}

TEST_F(KrItemPropertiesPanelTest, namesWhatOnlyTheOtherHas) {
    // Notes the figure of the shown item and then that of the item it is compared with, both
    // written by the same function.
    struct ComparingRow final : IKrItemProperty {
        void initNameOnly(std::string_view) override {}
        void init(std::string_view, std::string_view name, const Figures& figures, bool, bool, bool, bool) override {
            noted = std::string(name) + " " + KrDefaultItemProperty::valueText(figures) + " " +
                    KrDefaultItemProperty::valueText({.value = figures.comparedValue, .addon = figures.comparedAddon});
        }
        std::string noted;
    };
    panel->setPropetyViewCls<ComparingRow>();
    const auto compare = [&](Fields found, Fields own, const char* type = "sideWeapon") {
        panel->showDifference(item(type, found), item(type, own), false);
        std::vector<std::string> texts;
        for (const auto& row : panel->children()) texts.push_back(dynamic_cast<ComparingRow&>(*row).noted);
        return texts;
    };
    // The first list is the item found and the second one's own. Base 2 and addon 5 make 3-7, and
    // what the found item lacks is written as 0 before the own figure.
    EXPECT_THAT(compare({{"rangeAddon", 6}}, {{"rangeBase", 2}, {"rangeAddon", 5}, {"push", 1}, {"pushSelf", 2}, {"HPAddon", -12}}),
                ElementsAre("Range 1-6 3-7", "Knockback 0 1", "Retreat 0 2", "Backfire 0 12"));
    EXPECT_THAT(compare({{"rangeBase", 2}, {"rangeAddon", 6}}, {}), ElementsAre("Range 3-8 0")) << "no item, no range";
    // Two kinds of damage share one row under a neutral name. When only one item does any damage,
    // as in the next case, the row keeps the name of its kind.
    EXPECT_THAT(compare({{"damageType", 1}, {"damageBase", 40}}, {{"damageType", 2}, {"damageBase", 30}}), ElementsAre("DAMAGE 40 30"));
    EXPECT_THAT(compare({{"damageType", 1}}, {{"damageType", 2}, {"damageBase", 30}}), ElementsAre("Exp Dmg 0 30"));
    // Shields are compared for the same amount of damage: 12 energy per 32 damage is 12 * 56 / 32
    // = 21 per 56, so these two cost the same.
    EXPECT_THAT(compare({{"energyPerBlock", 21}, {"HPPerBlock", 56}}, {{"energyPerBlock", 12}, {"HPPerBlock", 32}}, "shield"),
                ElementsAre("Energy cost per <font color='#FFFFFF'>56</font> Damage 21 21"));
    EXPECT_THAT(compare({{"rangeAddon", 1}, {"resist3", 8}}, {{"resist3", 4}}, "leg"), ElementsAre("Ele Resist 8 4", "Range 1 0"));
}

TEST_F(KrItemPropertiesPanelTest, theShopCountsWhatCanBeCounted) {
    panel->setPropetyViewCls<KrShopItemProperty>();
    // Only one property differs from nothing in each pair, so the first row is the one to read.
    const auto changeTo = [&](Fields found, Fields own) {
        panel->showDifference(item("topWeapon", found), item("topWeapon", own), false);
        return dynamic_cast<KrShopItemProperty&>(*panel->childAt(0)).child("txtChange").operator TextField&().text();
    };
    EXPECT_EQ(changeTo({{"damageBase", 30}, {"damageAddon", 4}}, {{"damageBase", 10}, {"damageAddon", 4}}), "+20");
    EXPECT_EQ(changeTo({{"rangeAddon", 5}}, {{"rangeBase", 1}, {"rangeAddon", 4}}), "+1") << "1-5 also reaches the step before 2-5";
    // Base 2 and addon 6 reach from 3 to 8, which is six steps more than having no range.
    EXPECT_EQ(changeTo({{"rangeBase", 2}, {"rangeAddon", 6}}, {}), "+6");
    // A range without end can't be subtracted from, so the change stays blank.
    EXPECT_EQ(changeTo({{"rangeAddon", 5}}, {{"rangeAddon", int(KrDefaultItemProperty::ENDLESS)}}), " ") << "nothing to read";
}

TEST_F(KrItemPropertiesPanelTest, elevenRowsMoveTogether) {
    panel->setPropetyViewCls<KrWorkshopItemProperty>();
    // With one property on a line, the distance between the first two rows is the height of a
    // line.
    panel->propertiesPerLine = 1;
    const auto distance = [&] { return panel->childAt(1)->y() - panel->childAt(0)->y(); };
    const auto& small = item("torso", {{"weight", 1}, {"HPBase", 1}});
    panel->show(small);
    // Has to be measured before eleven rows are shown, since the panel doesn't go back to this
    // distance afterwards.
    const double usual = distance();
    panel->show(item("torso", {{"weight", 1},
                               {"HPBase", 1},
                               {"energyBase", 1},
                               {"energyAddon", 1},
                               {"heatBase", 1},
                               {"heatAddon", 1},
                               {"resist1", 1},
                               {"resist2", 1},
                               {"resist3", 1},
                               {"bullets", 1},
                               {"rockets", 1}}));
    EXPECT_EQ(distance(), usual - 3);
    panel->show(small);
    EXPECT_EQ(distance(), usual - 3) << "from then on";
}

TEST_F(KrItemPropertiesPanelTest, staysWithinTheWorkshopsPanel) {
    // Twelve properties, so that the list is long enough to strain the panel's height.
    const uint32_t leg = own(addItem("leg", "",
                                     {{"weight", 1},
                                      {"HPBase", 1},
                                      {"damageBase", 1},
                                      {"resist1", 1},
                                      {"resist2", 1},
                                      {"resist3", 1},
                                      {"rangeAddon", 1},
                                      {"push", 1},
                                      {"costEnergy", 1},
                                      {"costHeat", 1},
                                      {"stepsPerWalk", 1},
                                      {"stepsPerJump", 1}}));
    const auto info = make<KrItemInfoPanel>();
    info->showItemInfo(*data.getPlayerItemData(data.player1PlayerID, leg));
    EXPECT_EQ(info->propertiesPanel.propertiesCount(), 12u);
    // Taken in the coordinates of the info panel, so that the lower edge can be held against the
    // background's height with 10 to spare.
    const Rect figures = info->propertiesPanel.bounds(&*info);
    EXPECT_LT(figures.y + figures.height, info->find("mcBackground")->height() - 10);
}

TEST_F(KrItemPropertiesPanelTest, figuresStandAtOneHeightInEveryLanguage) {
    // The language is set before the row is made, and each call makes a new row, so neither height
    // depends on the other.
    const auto heightIn = [this](int32_t language) {
        data.languageID = language;
        const auto row = make<KrDefaultItemProperty>();
        row->init("", "Weight", {.value = 56});
        return row->find("txtMain")->y();
    };
    EXPECT_EQ(heightIn(KrLanguageManager::LANGUAGE_GERMAN), heightIn(KrLanguageManager::LANGUAGE_ENGLISH));
}

TEST_F(KrItemPropertiesPanelTest, longNamesFitBesideTheirValue) {
    const auto row = make<KrWideItemProperty>();
    row->init("", "Energy cost per <font color='#FFFFFF'>56</font> Damage", {.value = 21}, true);
    const TextField& name = row->child("txtName");
    // The name has to fit by width and also stay on one line; a name that wraps could pass the
    // first check alone.
    EXPECT_LE(name.textWidth(), name.width());
    EXPECT_EQ(name.rowCount(), 1);
}

TEST_F(KrItemPropertiesPanelTest, namesARangeWithoutEndBesideItsSign) {
    const auto row = make<KrDefaultItemProperty>();
    // An endless addon is shown by a sign, not by a number.
    row->init("", "Range", {.addon = KrDefaultItemProperty::ENDLESS});
    // The sign is expected to be the last child, so a row that adds something after it needs a
    // change here.
    const Node& sign = *row->childAt(row->childCount() - 1);
    EXPECT_GT(sign.width(), 0);
    // The sign must end before txtMain begins, or the two would overlap.
    EXPECT_LE(sign.bounds(row.get()).right(), row->find("txtMain")->x());
}

TEST_F(KrItemPropertiesPanelTest, sumsUpAMech) {
    // None of the parts below has a weight, so the limit isn't reached and the penalty takes
    // nothing off the hit points.
    data.mechSettings->weightMax = 100;
    data.mechSettings->weightOverloadHPPenalty = 10;
    // With this type the slots hold the IDs that own returns, not those of the item records.
    const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
    mech->initialize(data.player1PlayerID, 1);
    mech->torso = own(addItem("torso", "", {{"HPBase", 100}, {"heatBase", 50}, {"resist1", 3}, {"bullets", 4}}));
    mech->leg = own(addItem("leg", "", {{"HPBase", 20}, {"stepsPerWalk", 2}, {"resist1", 9}}));
    mech->module8 = own(addItem("module", "", {{"HPBase", 5}, {"heatBase", 7}, {"resist1", -3}}));
    // The weapon's 1000 hit points must not show up in the sum.
    mech->sideWeapon1 = own(addItem("sideWeapon", "", {{"HPBase", 1000}}));
    panel->showMech(*mech);
    // Parts are added up: 100 + 20 + 5 hit points, 50 + 7 heat and 3 + 9 - 3 resistance. The
    // negative figure lowers the total.
    EXPECT_THAT(rows(), ElementsAre("125 Hit Points", "57 Heat", "4 Bullets", "9 Pys Resist", "2 Walking"));
}
} // namespace
