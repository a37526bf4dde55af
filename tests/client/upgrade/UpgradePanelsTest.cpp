/*
 * Works the boost and transform panels by themselves, without the screen around them. A panel is
 * made by its clip name, gets a target and then materials, and answers with its cost, with what it
 * still accepts and with events about what was removed. The later tests go on to the result
 * screens and check when these may be left, which depends on both the animation and the success
 * reported to the panel.
 */
#include "client/kit/buttons/KrBasicButton.h"
#include "client/upgrade/KrUpgradeBasePanel.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

// Keeps each event as its type, a space and its data. An event without data therefore ends in a
// space, which the expected texts have to include.
struct Listener final : Object {
    void hear(const Event& event) { heard.push_back(event.type + " " + event.data.toText()); }
    std::vector<std::string> heard;
};

/// A chain of three levels, and what follows them.
struct UpgradePanels : TestItems {
    // The links 2 and 3 must be the ids that addItem() gives to the second and third level, so an
    // item added before them would break the chain. The first level costs 50 gold for 100 points,
    // the second 90 for 150.
    UpgradePanels() {
        first = addLevel(0, 100, 50, 1, 2);
        addLevel(100, 250, 90, 2, 3);
        last = addLevel(250, 0, 0, 3, -1);
    }
    int32_t addLevel(int32_t from, int32_t to, int32_t gold, int32_t level, int32_t next) {
        return addItem("drone", "drone1",
                       {{"minPowerToHave", from},
                        {"powerToUpgrade", to},
                        {"upgradeGoldCost", gold},
                        {"displayLevel", level},
                        {"upgradeToItemID", next},
                        {"HPBase", 10 * level}});
    }
    uint32_t material(int32_t power, int32_t rarity = 0) {
        // Each call makes an item type of its own, so materials can differ in power without
        // affecting one another.
        return own(addItem("module", "module_HP1", {{"materialPowerContribution", power}, {"specialStatus", rarity}}));
    }
    uint32_t paint() { return own(addItem("kit", "kit_color1", {{"subType", "color"}, {"animation", "21"}})); }
    // The listener is attached before the caller can set a target, so it hears everything from the
    // start. panel holds the latest clip, to which the returned reference belongs.
    KrUpgradeBasePanel& show(std::string_view name) {
        panel = makeClip(name);
        for (const char* event : {ON_SOURCE_REMOVED, ON_ALL_SOURCE_ITEMS_REMOVED, ON_TAGET_REMOVED})
            panel->on(event, listener.get(), &Listener::hear);
        client.stage->addChild(panel);
        return dynamic_cast<KrUpgradeBasePanel&>(*panel);
    }
    bool isOpened(std::string_view screen) { return client.screens().isScreenOpened(screen); }
    // The screen has to be open when this is asked.
    bool canLeave(std::string_view screen) { return dynamic_cast<KrBasicButton&>(*client.screen(screen).getMember("btnOK")).isEnabled(); }

    int32_t first = 0, last = 0;
    Ref<Clip> panel;
    const Ref<Listener> listener = make<Listener>();
};

TEST_F(UpgradePanels, boostUntilTheLastLevel) {
    KrUpgradeBasePanel& boost = show("KrUpgradeBoostPanel");
    boost.setTarget(own(first));
    const uint32_t small = material(7), large = material(240), more = material(5), colour = paint();
    boost.addToSource(small);
    // Adding the same item again must change neither the sources nor the cost.
    boost.addToSource(small);
    EXPECT_EQ(boost.cost(), 4) << "3.5 for 7 of 100, once";
    boost.addToSource(large);
    // 247 points: 50 gold for the first 100 and 88.2 for the other 147, rounded up. At 247 of 250
    // there is still room.
    EXPECT_EQ(boost.cost(), 139);
    EXPECT_FALSE(boost.isSourceFull());
    boost.addToSource(more);
    // 252 points pass the end of the chain. From here on power is refused, but paint, which is
    // there for the colour, is still taken.
    EXPECT_TRUE(boost.isSourceFull());
    EXPECT_FALSE(boost.canItemBeAddedAsSource(material(1)));
    EXPECT_TRUE(boost.canItemBeAddedAsSource(colour));
    boost.addToSource(colour);
    const uint32_t otherColour = paint();
    EXPECT_TRUE(boost.canItemBeAddedAsSource(otherColour));
    // There is room for one paint, so the new one pushes out the old, which is reported as
    // removed.
    boost.addToSource(otherColour);
    EXPECT_THAT(boost.getSourcePlayerItemIDs(), ElementsAre(small, large, more, otherColour));
    // Empties the list as well, so that the check further down sees later events only.
    EXPECT_THAT(std::exchange(listener->heard, {}), ElementsAre("ON_SOURCE_REMOVED " + std::to_string(colour)));

    boost.removeFromSource(large);
    // The second call finds nothing to remove and must not report anything.
    boost.removeFromSource(large);
    boost.removeAllSourceItems();
    EXPECT_EQ(boost.cost(), 0);
    // Removing all the rest is one event, not one for each item.
    EXPECT_THAT(listener->heard, ElementsAre("ON_SOURCE_REMOVED " + std::to_string(large), "ON_ALL_SOURCE_ITEMS_REMOVED "));
    EXPECT_FALSE(boost.allowClickOnUpgrade());
}

TEST_F(UpgradePanels, showTheLongestNameWhole) {
    const uint32_t target = own(addItem("drone", "drone1", {{"fullName", "Dockyard Roof Cannon"}}));
    KrUpgradeBasePanel& boost = show("KrUpgradeBoostPanel");
    boost.setTarget(target);
    const TextField& name = panel->child("txtName");
    EXPECT_EQ(name.text(), "Dockyard Roof Cannon");
    // The text is checked too, because a shortened name would also fit.
    EXPECT_LE(name.textWidth(), name.width());
}

TEST_F(UpgradePanels, showABoostUntilItHasEndedAndIsConfirmed) {
    // The animation and the server's answer can end in either order, and the result can be left
    // after both. Each pass closes the screen at its end, so the next starts afresh.
    for (const bool isConfirmedFirst : {false, true}) {
        KrUpgradeBasePanel& boost = show("KrUpgradeBoostPanel");
        boost.setTarget(own(first));
        boost.addToSource(material(240));
        boost.doUpgrade();
        client.tick(20);
        if (isConfirmedFirst) boost.onUpgradeSuccess();
        // Pressing back too early has no effect: the screen is still open, with its button
        // disabled.
        client.screen(SCR_HANGER_BOOST_COMPLETE).call("backClicked");
        EXPECT_FALSE(canLeave(SCR_HANGER_BOOST_COMPLETE));
        client.touch({700, 100}); // what is counted need not be awaited
        client.tick(2);
        EXPECT_EQ(canLeave(SCR_HANGER_BOOST_COMPLETE), isConfirmedFirst);
        // In the second pass this is a repeated success, which must do no harm.
        boost.onUpgradeSuccess();
        EXPECT_TRUE(canLeave(SCR_HANGER_BOOST_COMPLETE));
        client.screen(SCR_HANGER_BOOST_COMPLETE).call("backClicked");
        EXPECT_FALSE(isOpened(SCR_HANGER_BOOST_COMPLETE));
    }
}

// Evolving takes exactly two materials here, both of the target's rarity 0. With none or one the
// button stays locked, and a third is refused.
TEST_F(UpgradePanels, transformWithItemsOfTheSameRarity) {
    const int32_t next = addItem("drone", "drone2", {{"specialStatus", 1}, {"displayLevel", 1}, {"upgradeToItemID", -1}});
    KrUpgradeBasePanel& transform = show("KrUpgradeTransformPanel");
    const uint32_t target = own(addItem("drone", "drone1", {{"upgradeToItemID", next}, {"evolutionGoldCost", 900}}));
    transform.setTarget(target);
    EXPECT_EQ(transform.cost(), 900);
    EXPECT_FALSE(transform.canItemBeAddedAsSource(target));
    for (const uint32_t common : {material(5), material(5)}) {
        EXPECT_FALSE(transform.allowClickOnUpgrade());
        transform.addToSource(common);
    }
    EXPECT_TRUE(transform.allowClickOnUpgrade());
    EXPECT_FALSE(transform.canItemBeAddedAsSource(material(5)));
    transform.doUpgrade();
    transform.onUpgradeSuccess();
    // Success alone isn't enough, the animation has to run out first.
    EXPECT_FALSE(canLeave(SCR_HANGER_TRANSFORM_COMPLETE));
    client.tick(36 * 5);
    EXPECT_TRUE(canLeave(SCR_HANGER_TRANSFORM_COMPLETE));
    // New data for the player close the result even if nobody has pressed the button.
    client.screen(SCR_HANGER_TRANSFORM_COMPLETE).call("newPlayerData");
    EXPECT_FALSE(isOpened(SCR_HANGER_TRANSFORM_COMPLETE)) << "a lost answer locks nobody in";
}
}
