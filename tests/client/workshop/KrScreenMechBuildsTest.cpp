/*
 * Drives the screen on which the player picks, copies and renames teams of mechs, and checks what
 * is sent to the server. Each test enters through the transitions manager with open, presses
 * buttons, and leaves with btnClose where the result of leaving matters. Build 0 is the team that
 * the mechs carry: mechs 1 and 2 are ready and the third is empty.
 */
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "tests/client/workshop/TestWorkshop.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

struct MechBuildsScreen : TestWorkshop {
    MechBuildsScreen() {
        for (const uint32_t mechID : {1, 2}) ownReadyMech(mechID);
        hub().cameFromMultiplayerLadder = true;
    }
    KrScreenTransitionsManager& hub() { return *linked.client.screens().screenTransitionsManager(); }
    // With a number of mechs the screen picks a team for a battle, with 0 it also allows editing.
    // The requests sent on the way in are thrown away, so that a test sees only its own.
    void open(uint32_t mechsPerBattle = 0) {
        hub().mechBuildsClicked(mechsPerBattle);
        linked.client.waitForBlackScreen();
        linked.requests();
    }
    // This and tap hide the functions of the same name in TestWorkshop, so other screens need the
    // qualified call.
    KrBasicButton& button(std::string_view name) { return TestWorkshop::button(SCR_MECH_BUILDS, name); }
    void tap(std::string_view name) { TestWorkshop::tap(SCR_MECH_BUILDS, name); }
    // The base class is complete before this is bound, so the manager can already be reached
    // through data.
    KrMechBuildsManager& builds = *data.mechBuildsM;
};
}

TEST_F(MechBuildsScreen, offersOnlyTeamsThatCanFight) {
    builds.cloneBuild(0, 1);
    open(2);
    EXPECT_TRUE(button("btnBuild0").isEnabled());
    EXPECT_TRUE(button("btnBuild1").isEnabled());
    EXPECT_FALSE(button("btnBuild2").isEnabled());
    EXPECT_FALSE(button("btnClone").isVisible());
    tap("btnClose");
    hub().cameFromMultiplayerLadder = true;
    open(3); // the third mech is empty
    // The copy has two ready mechs, which was enough for a battle of two but isn't for three.
    EXPECT_FALSE(button("btnBuild1").isEnabled());
}

TEST_F(MechBuildsScreen, sendsWhatHasChanged) {
    open();
    tap("btnSelect");
    EXPECT_THAT(linked.requests(), ElementsAre()) << "it is the team that the mechs carry";

    hub().cameFromMultiplayerLadder = true;
    open();
    tap("btnClone");
    // After btnClone the next team pressed is the target of the copy. Team 4 is empty, so no
    // question comes up and the copy is sent before the screen is closed.
    tap("btnBuild4");
    EXPECT_THAT(linked.requests(), ElementsAre("KRV_INVENTORY_UPDATE_MECH_BUILDS")) << "the game may end here";
    tap("btnClose");
    linked.client.waitForBlackScreen();
    EXPECT_EQ(builds.selectedBuildID, 4);
    // Reading the requests empties the list, so this is a second message, sent on leaving because
    // the selected team has changed.
    EXPECT_THAT(linked.requests(), ElementsAre("KRV_INVENTORY_UPDATE_MECH_BUILDS"));
    EXPECT_NE(mech(2).torso, 0u);
}

TEST_F(MechBuildsScreen, keepsTheNewNameOfAnotherTeam) {
    open();
    tap("btnBuild4");
    linked.client.screens().tell(SCR_MECH_BUILDS, "changeBuildName", "Reserve");
    tap("btnClose");
    linked.client.waitForBlackScreen();
    EXPECT_EQ(builds.selectedBuildID, 0) << "it was only looked at";
    EXPECT_THAT(linked.requests(), ElementsAre("KRV_INVENTORY_UPDATE_MECH_BUILDS"));
}

TEST_F(MechBuildsScreen, showsTheLongestNameWhole) {
    open();
    // The name has 30 characters.
    linked.client.screens().tell(SCR_MECH_BUILDS, "changeBuildName", "THE GREATEST MECH WARRIORS NOW");
    const TextField& name = *button("btnBuild0").find<TextField>("txtTitle");
    EXPECT_LE(name.textWidth(), name.width());
}

TEST_F(MechBuildsScreen, doesntTakeAnEmptyTeamThatWasOnlyLookedAt) {
    open();
    // The new name gives the screen something to save on leaving, yet saving mustn't select the
    // empty team that is shown by then.
    linked.client.screens().tell(SCR_MECH_BUILDS, "changeBuildName", "First");
    tap("btnBuild4");
    tap("btnClose");
    linked.client.waitForBlackScreen();
    EXPECT_EQ(builds.selectedBuildID, 0);
    EXPECT_NE(mech(2).torso, 0u);
}

TEST_F(MechBuildsScreen, asksBeforeATeamIsReplaced) {
    builds.cloneBuild(0, 1);
    builds.renameBuild(1, "Second");
    open();
    tap("btnClone");
    tap("btnBuild1");
    ASSERT_TRUE(isOpened(SCR_CONFIRMATION));
    linked.client.screens().tell(SCR_MECH_BUILDS, "cloneCancelled");
    EXPECT_EQ(builds.getBuildName(1), "Second");
    // Cancelling also has to end the choice of a target, or the other buttons would stay locked.
    EXPECT_TRUE(button("btnRename").isEnabled());
}

TEST_F(MechBuildsScreen, hasAnItemThatAnotherTeamCarriesConvertedOnlyByWhoWantsIt) {
    const uint32_t old = own("module", {{"isDeprecated", true}, {"materialPowerContribution", 10}}, 2, "module1");
    data.generalSettings.set("mechBuildsMinXPLevel", 1);
    // The copy puts the module into team 1 as well. Once mech 2 has let go of it, team 1 is what
    // makes the screen ask before converting.
    builds.cloneBuild(0, 1);
    data.getPlayerItemData(0, old)->resetEquippedData();
    linked.client.screens().addScreen(SCR_CONVERT_LEGACY_ITEMS);
    linked.requests();
    TestWorkshop::tap(SCR_CONVERT_LEGACY_ITEMS, "btnRarity0");
    EXPECT_THAT(linked.requests(), ElementsAre());
    TestWorkshop::tap(SCR_YES_NO_POPUP, "btnYes");
    EXPECT_THAT(linked.requests(), ElementsAre("KRV_CONVERT_LEGACY_ITEMS_TO_POWER"));
}
