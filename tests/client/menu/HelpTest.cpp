/*
 * Plays the lessons of the help screen and reads the numbers on its panels before and after each
 * one has had its effect. The fixture opens the screen once, and a test then changes topics on
 * that same screen, so anything left over from an earlier lesson would show in the next.
 */
#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/menu/help/KrScreenHelp.h"
#include "tests/client/TestClient.h"

namespace {
struct Help : testing::Test {
    Help() {
        KrDataManager& data = *KrDataManager::gi();
        // The local items are put in place before the screen is opened.
        data.itemsDB = data.itemCatalogues->itemsDB_local;
        client.open(SCR_HELP);
    }
    void choose(int32_t topic) { client.screens().tell(SCR_HELP, "helpItemClicked", 0, topic); }
    std::string value(std::string_view panel, std::string_view field) {
        const auto& shown = dynamic_cast<Container&>(*client.screen(SCR_HELP).getMember(panel));
        return shown.isVisible() ? shown.find<TextField>(field)->text() : "hidden";
    }
    TestClient client;
};
// The position in this list is the number sent with helpItemClicked, so the order must match the
// topics of the screen.
enum Topic {
    ENERGY,
    BULLETS,
    ROCKETS,
    HEAT,
    RANGE,
    SHUTDOWN,
    DRONE,
    SHIELD,
    CHARGE,
    TELEPORT,
    HARPOON,
    PHYSICAL,
    EXPLOSIVE,
    ELECTRIC,
    RESIST_PHYSICAL
};
}

TEST_F(Help, showsWhatATopicIsAbout) {
    const struct {
        Topic topic;
        std::string panel, field, before, after;
    } lessons[]{
        {ENERGY, "mcInterface1", "txtEnergy", "20 / 20", "15 / 20"},      {BULLETS, "mcInterface1", "txtBullets", "10 / 10", "5 / 10"},
        {ROCKETS, "mcInterface1", "txtRockets", "10 / 10", "5 / 10"},     {HEAT, "mcInterface1", "txtHeat", "0 / 20", "15 / 20"},
        {SHUTDOWN, "mcInterface1", "txtHeat", "20 / 20", "10 / 20"},      {PHYSICAL, "mcInterface2", "txtHP", "50 / 50", "35 / 50"},
        {EXPLOSIVE, "mcInterface2", "txtHeat", "0 / 20", "5 / 20"},       {ELECTRIC, "mcInterface2", "txtEnergy", "20 / 20", "15 / 20"},
        {RESIST_PHYSICAL, "mcInterface2", "txtHP", "50 / 50", "45 / 50"},
    };
    for (const auto& [topic, panel, field, before, after] : lessons) {
        choose(topic);
        client.tick(10);
        EXPECT_EQ(value(panel, field), before) << topic;
        // By now the lesson has run for 410 ticks, and its effect must still be on display.
        client.tick(400);
        EXPECT_EQ(value(panel, field), after) << topic;
    }
}

/// Shots that are still flying belong to the last lesson.
TEST_F(Help, canBeChangedInTheMiddleOfAShot) {
    // Cuts the heat lesson short at 21 different moments. The step of 9 is odd, so the next topic
    // alternates: 15 ticks lead to PHYSICAL, which hides the first panel, and 24 to ENERGY, where
    // the heat must be back at 0.
    for (int ticks = 15; ticks < 200; ticks += 9) {
        choose(HEAT);
        client.tick(ticks);
        choose(ticks % 2 ? PHYSICAL : ENERGY);
        client.tick(10);
        EXPECT_EQ(value("mcInterface1", "txtHeat"), ticks % 2 ? "hidden" : "0 / 20") << ticks;
    }
    for (const Topic topic : {RANGE, DRONE, SHIELD, CHARGE, TELEPORT, HARPOON, ENERGY}) {
        choose(topic);
        client.tick(70);
    }
    client.tick(300);
    EXPECT_EQ(value("mcInterface1", "txtEnergy"), "15 / 20");
    // Nothing of the lesson may still reach for the screen after it has been removed.
    client.screens().removeScreen(SCR_HELP);
    client.tick(100);
}
