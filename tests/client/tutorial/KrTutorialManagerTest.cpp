/*
 * Checks what KrTutorialManager makes of the player's tutorial level, of gained experience and of
 * a touch on a clip. The tests of TutorialLevels write straight into a profile that the game's
 * data also holds, then ask the manager. The last test opens real screens through TestClient,
 * because there it matters which dialog lies over a guide.
 */
#include "client/tutorial/KrTutorialManager.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/display/Clip.h"
#include "tests/client/TestClient.h"
#include "tests/client/TestGame.h"

#include <gtest/gtest.h>

namespace {
/// A guest in the middle of the tutorial.
struct TutorialLevels : testing::Test {
    TutorialLevels() {
        data->initialize();
        data->gameType = KrDataManager::GAME_TYPE_TUTORIAL;
        data->player1PlayerID = KrDataManager::LOCAL_PLAYER_ID;
        // The data and the fixture refer to one profile, so a level that a test sets here is what
        // the manager sees.
        data->playersProfile.set(KrDataManager::LOCAL_PLAYER_ID, profile);
        data->playersData.set(KrDataManager::LOCAL_PLAYER_ID, make<KrPlayerData>());
        tutorial->initialize();
    }

    // Has to stay the first member: members are initialized in the order of their declaration, and
    // the next one takes an address within it.
    TestGame game;
    KrDataManager* const data = &game.data;
    KrTutorialManager* const tutorial = KrTutorialManager::gi();
    const Ref<KrPlayerProfile> profile = make<KrPlayerProfile>();
};

TEST_F(TutorialLevels, leadFromPlaceToPlace) {
    std::vector<uint32_t> destinations;
    for (const int32_t level : {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 114}) {
        profile->tutorialLevel = level;
        destinations.push_back(tutorial->getTutorialDestination());
    }
    // The numbers belong to the levels above by position: level 7 leads to 3 and level 11 to 2.
    // From 13 on there is no destination, which is 0.
    EXPECT_THAT(destinations, testing::ElementsAre(1, 1, 4, 1, 4, 1, 5, 3, 1, 5, 1, 2, 5, 0, 0, 0));

    profile->tutorialLevel = 12;
    EXPECT_TRUE(tutorial->isTutorialActive());
    // The level is still 12, so it is the type of the game that ends the tutorial here.
    data->gameType = KrDataManager::GAME_TYPE_DEFAULT;
    EXPECT_FALSE(tutorial->isTutorialActive());
}

TEST_F(TutorialLevels, onlyRiseUnlessForced) {
    // The rows build on one another, as the profile isn't reset between them. Level 4 can't lower
    // the 5 before it, 14 is stored as 114, and from there it takes force to get back to 12.
    struct {
        int32_t level;
        bool force;
        int32_t expected;
    } const cases[]{{5, false, 5}, {4, false, 5}, {14, false, 114}, {5, false, 114}, {12, true, 12}, {13, false, 13}};
    for (const auto& [level, force, expected] : cases) {
        tutorial->setTutorialLevel(level, "", force);
        EXPECT_EQ(profile->tutorialLevel, expected) << level;
    }
}

TEST_F(TutorialLevels, askForTheNameAgainUntilAnAccountHasTheGame) {
    // Levels 13 and 114 go back to 12 while the game is still of the tutorial's type. A level
    // before them stays, and so does 114 in a default game.
    struct {
        uint32_t gameType;
        int32_t level, expected;
    } const cases[]{{KrDataManager::GAME_TYPE_TUTORIAL, 13, 12},
                    {KrDataManager::GAME_TYPE_TUTORIAL, 114, 12},
                    {KrDataManager::GAME_TYPE_TUTORIAL, 7, 7},
                    {KrDataManager::GAME_TYPE_DEFAULT, 114, 114}};
    for (const auto& [gameType, level, expected] : cases) {
        data->gameType = gameType;
        profile->tutorialLevel = level;
        tutorial->reviveTutorialLastState();
        EXPECT_EQ(profile->tutorialLevel, expected) << level << " in a game of type " << gameType;
    }
}

TEST_F(TutorialLevels, theFirstTwoLevelsAreRewarded) {
    // The number at index n is what it takes to reach level n: from level 1, a gain of 99 falls
    // short of the 100 at index 2, and 100 is enough. From level 3 even 9000 brings nothing,
    // although 600 stands at index 4.
    data->playerLevels->levelUpDB = {0, 0, 100, 300, 600};
    struct {
        int32_t level, xpGain;
        uint32_t battleCreditsMax; // 0 for no new level
    } const cases[]{{1, 99, 0}, {1, 100, 12}, {2, 300, 16}, {3, 9000, 0}};
    for (const auto& [level, xpGain, battleCreditsMax] : cases) {
        profile->level = level;
        const auto levelUp = tutorial->calcLevelUp(xpGain);
        ASSERT_EQ(bool(levelUp), battleCreditsMax > 0) << level;
        // Without a new level there is no object to look into.
        if (!levelUp) continue;
        EXPECT_EQ(levelUp->battleCreditsMax, battleCreditsMax);
        EXPECT_EQ(levelUp->newLevel, level + 1);
        EXPECT_EQ(levelUp->getGoldAmount(), 1500);
    }
    // With an empty table there is no next level to reach, however great the gain.
    data->playerLevels->levelUpDB.clear();
    profile->level = 1;
    EXPECT_FALSE(tutorial->calcLevelUp(9000));
}

TEST_F(TutorialLevels, restrictTouchesToOneThing) {
    const auto panel = make<Container>(), button = make<Container>(), caption = make<Container>();
    panel->addChild(button);
    button->addChild(caption);
    const auto allowed = [&] {
        // Asks anew at each call, from the outermost clip to the innermost.
        return std::vector<bool>{tutorial->isAllowedToClickOnClip(panel.get()), tutorial->isAllowedToClickOnClip(button.get()),
                                 tutorial->isAllowedToClickOnClip(caption.get())};
    };
    EXPECT_THAT(allowed(), testing::ElementsAre(true, true, true));
    // What lies within the chosen clip may be touched as well, but not what holds it.
    tutorial->onlyClickableClip = button;
    EXPECT_THAT(allowed(), testing::ElementsAre(false, true, true));
    // This clip is neither one of the three nor a parent of them, so it locks them all.
    tutorial->onlyClickableClip = tutorial->invisibleClip;
    EXPECT_THAT(allowed(), testing::ElementsAre(false, false, false));
}

// After the tutorial, a guide must not be what the player can't get past.
TEST(Guides, holdOnlyWhatCanBeFollowed) {
    TestClient client;
    KrTutorialManager& tutorial = *KrTutorialManager::gi();
    const KrBaseScreen& help = client.open(SCR_HELP);
    const auto allows = [&](std::string_view screen, std::string_view button) {
        // Looks the button up by name each time, since the screens come and go during the test.
        return tutorial.isAllowedToClickOnClip(client.screen(screen).getMember(button));
    };
    tutorial.onlyClickableClip = help.getMember("btnReplay");
    EXPECT_TRUE(allows(SCR_HELP, "btnReplay"));
    EXPECT_FALSE(allows(SCR_HELP, "btnBack"));

    // The player has to be able to answer a dialog that opens over the guide, though its button
    // isn't the chosen clip.
    client.screens().screenConfirmation()->displayCustomMessage("The clan has left you");
    EXPECT_TRUE(allows(SCR_CONFIRMATION, "btnOKOnly"));
    client.screens().removeScreen(SCR_CONFIRMATION);
    client.open(SCR_LOST_CONNECTION);
    EXPECT_TRUE(allows(SCR_LOST_CONNECTION, "btnRefresh"));
    client.screens().removeScreen(SCR_LOST_CONNECTION);
    // The dialogs have merely suspended the restriction; it holds again once they are closed.
    EXPECT_FALSE(allows(SCR_HELP, "btnBack"));

    // A clip that has left its screen can't be touched any more, so insisting on it would lock the
    // player in.
    tutorial.onlyClickableClip->removeFromParent();
    EXPECT_TRUE(allows(SCR_HELP, "btnBack"));
}
}
