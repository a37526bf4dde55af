/*
 * Turns mechs to the front of the main menu and checks which places are to be saved for them. Each
 * case runs in a client of its own with a new player. The helper selects a mech, keeps the order
 * that waits to be saved, has the menu rebuilt and selects the same mech again, which must no
 * longer cause a turn.
 */
#include "client/menu/MenuTurntable.h"

#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/mech/KrMechStructure.h"
#include "client/menu/KrScreenMainMenu.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "tests/client/LinkedClient.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
using Data = KrDataManager;

/// The new places of the first three mechs that are saved after one of them has been turned to the front. A mech without weapons is shown,
/// but can't fight.
std::vector<uint32_t> placesAfterTurning(const std::map<uint32_t, bool>& armedMechs, uint32_t toFront) {
    LinkedClient linked;
    linked.client.waitForBlackScreen();
    Data& data = *Data::gi();
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ann", 10);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
    data.playersProfile[Data::ONLINE_PLAYER_ID]->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
    data.playerLevels->createBuiltInLevels();
    const auto player = make<KrPlayerData>();
    for (const auto& [mechID, isArmed] : armedMechs) {
        const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
        mech->initialize(Data::ONLINE_PLAYER_ID, mechID);
        // Every mech gets a torso and legs; a weapon is what makes the difference between armed
        // and unarmed.
        mech->torso = mech->leg = 1;
        if (isArmed) mech->setSlot("sideWeapon1", 1);
        player->mechStructures.set(int64_t(mechID), mech);
    }
    data.playersData.set(Data::ONLINE_PLAYER_ID, player);
    auto& menu = dynamic_cast<KrScreenMainMenu&>(linked.client.open(SCR_MAIN_MENU));
    EXPECT_EQ(menu.turntable->selectMech(toFront), toFront != 1 && armedMechs.contains(toFront)) << "whoever asks waits for the turn";
    // Taken as a copy before the message below, so that rebuilding the menu can't change what is
    // compared.
    auto places = linked.client.screens().screenTransitionsManager()->mechOrderToSave;
    KrPubSub::pub(MESSAGE_MECH_EQUIPMENT_CHANGED); // the menu is built anew
    auto& again = dynamic_cast<KrScreenMainMenu&>(linked.client.screen(SCR_MAIN_MENU));
    EXPECT_FALSE(again.turntable->selectMech(toFront)) << "it stands there already, or is none";
    // The index is the mech's ID and entry 0 is left out. An empty order becomes three zeros.
    places.resize(4);
    return {places.begin() + 1, places.end()};
}
}

TEST(MenuTurntable, leavesNoGapBehindTheMechThatComesToTheFront) {
    // The result reads by mech: the first goes to place 3, the second to 1 and the third to 2, as
    // a ring turns.
    EXPECT_THAT(placesAfterTurning({{1, true}, {2, true}, {3, true}}, 2), ElementsAre(3, 1, 2));
    EXPECT_THAT(placesAfterTurning({{1, true}, {2, true}, {3, true}}, 3), ElementsAre(2, 3, 1));
    EXPECT_THAT(placesAfterTurning({{1, true}, {2, true}}, 2), ElementsAre(2, 1, 3));
    // An unarmed third mech doesn't take part in the ring, so the first gets place 2 instead of 3.
    EXPECT_THAT(placesAfterTurning({{1, true}, {2, true}, {3, false}}, 2), ElementsAre(2, 1, 3));
    EXPECT_THAT(placesAfterTurning({{1, false}, {2, true}}, 2), ElementsAre(2, 1, 3));
    // The first mech doesn't move and selectMech returns false, yet an order is saved because the
    // gap at place 2 is closed.
    EXPECT_THAT(placesAfterTurning({{1, true}, {3, false}}, 1), ElementsAre(1, 3, 2)) << "the second one was built on the third platform";
    EXPECT_THAT(placesAfterTurning({{1, true}, {2, false}, {3, true}}, 1), ElementsAre(0, 0, 0)) << "nothing is to be saved";
    EXPECT_THAT(placesAfterTurning({{1, true}}, 2), ElementsAre(0, 0, 0)) << "there is nobody";
}
