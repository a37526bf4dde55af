/*
 * Checks the arena shop, where players buy skill levels with coins: its prices and buttons, a
 * purchase on a silent link, and paging. The fixture feeds a skill list to the skills manager and
 * then builds the screen from it, so sell has to come before open. Texts and buttons are looked up
 * by name on the screen that is open at that moment.
 */
#include "client/arena/skills/KrScreenArenaShop.h"
#include "client/arena/skills/KrArenaShopSkillPanel.h"
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBar.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/TestItems.h"

namespace {
struct ArenaShop : TestItems {
    /// Skills of two levels, for 100 and 200 coins.
    void sell(std::initializer_list<std::string_view> types) {
        Value skills = Value::list();
        for (const auto type : types) {
            Value levels = Value::list();
            for (const int level : {1, 2}) levels.add(Value::object({{"bonus", 2.5 * level}, {"cost", 100 * level}}));
            skills.add(Value::object({{"type", type}, {"levels", levels}}));
        }
        data.playerSkillsManager->parseData(Value::object({{"skills", skills}}));
    }
    KrScreenArenaShop& open() {
        // Removing the screen first forces a new one, so that it shows the profile as it is now.
        // References to the earlier screen or its children must not be used after this.
        client.screens().removeScreen(SCR_ARENA_SHOP);
        client.screens().addScreen(SCR_ARENA_SHOP);
        return dynamic_cast<KrScreenArenaShop&>(client.screen(SCR_ARENA_SHOP));
    }
    std::string text(std::string_view name) { return client.screen(SCR_ARENA_SHOP).child(name).operator TextField&().text(); }
    KrBasicButton& button(std::string_view name) { return client.screen(SCR_ARENA_SHOP).child(name); }
};

TEST_F(ArenaShop, offersWhatThePlayerCanPay) {
    sell({"baseCraftingCost", "hpCost", "hpAddon"}); // the first needs a base
    const struct {
        uint32_t level, coins;
        std::string_view bonus, next, cost;
        bool isOffered, isEnabled;
    } cases[]{
        {0, 100, "-0%", "-2.5%", "100", true, true}, {1, 199, "-2.5%", "-5%", "200", true, false}, {2, 900, "-5%", " ", " ", false, false}};
    for (const auto& [level, coins, bonus, next, cost, isOffered, isEnabled] : cases) {
        SCOPED_TRACE(level);
        // Key 1 is the place of hpCost in the list, counted from 0.
        data.myProfile()->skills.set(1, level);
        data.myProfile()->arenaCoins = coins;
        open();
        EXPECT_EQ(text("txtCurrentBonusValue"), bonus);
        EXPECT_EQ(text("txtNextLevelBonusValue"), next);
        EXPECT_EQ(text("txtCostValue"), cost);
        EXPECT_EQ(button("btnUpgrade").isVisible(), isOffered);
        // A hidden button's enabled state is left out of the comparison, since it means nothing to
        // the player.
        EXPECT_EQ(isOffered && button("btnUpgrade").isEnabled(), isEnabled);
    }
}

TEST_F(ArenaShop, waitsAsLongAsItsRequest) {
    const auto server = make<TestPeer>(); // which doesn't answer
    // The port must be set before the socket is opened. The parameters are static and would
    // outlive this test, so they are cleared right afterwards.
    KrvClientLaunchVars::programParameters["port"] = std::to_string(server->port());
    KrRemoteManager::gi()->socketM->mvSocketApp();
    KrvClientLaunchVars::programParameters.clear();
    client.waitForBlackScreen();
    client.client->sessionManager->createSession();
    KrLoginManager::gi()->endLoginFlow();
    ASSERT_TRUE(KrLoginManager::gi()->isInGame());
    sell({"damage1"});
    data.myProfile()->arenaCoins = 100;
    open();
    button("btnUpgrade").dispatch(HIT);
    // The peer stays silent, so even after this long wait the loading dialog must still be there
    // and not have given way to another one.
    client.loop.advance(15'000);
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "customLoading");
}

TEST_F(ArenaShop, turnsThePagesOfItsSkills) {
    sell({"damage1", "damage2", "damage3", "resist1", "resist2", "resist3", "heatBase", "heatAddon", "energyBase", "energyAddon"});
    open();
    EXPECT_FALSE(button("btnPrevious").isEnabled());
    // Ten skills fill two pages, so a single step reaches the end. The ticks let the turn finish
    // before the buttons are checked.
    button("btnNext").dispatch(HIT);
    client.tick(10);
    EXPECT_FALSE(button("btnNext").isEnabled());
    EXPECT_TRUE(button("btnPrevious").isEnabled());
    sell({});
    open();
    EXPECT_FALSE(button("btnUpgrade").isVisible()) << "there is nothing to sell";
}
}
