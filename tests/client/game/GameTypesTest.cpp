/*
 * Checks what follows from the game type: which profile is the user's, which item catalogue is in
 * use, who counts as the computer and on which side a slot is shown. The tests switch types on one
 * data object, so each step starts from what the step before has left. The others create a profile
 * for the same player again and check which choices are carried over.
 */
#include "client/account/PlayerAccount.h"
#include "client/battle/replays/Replays.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/shop/PlayerShop.h"
#include "tests/client/TestGame.h"

namespace {
using Data = KrDataManager;

struct GameTypesTest : testing::Test {
    // The catalogues get different ids, 1 for local and 2 for online, so a test can tell from the
    // id which of them itemsDB shows.
    GameTypesTest() {
        data.initialize();
        data.itemCatalogues->itemsDB_local.clear();
        data.itemCatalogues->itemsDB_local.set(1, make<KrItemData>());
        data.itemCatalogues->itemsDB_online.set(2, make<KrItemData>());
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(GameTypesTest, chooseSlotsAndCatalogue) {
    data.createProfile(Data::LOCAL_PLAYER_ID, "guest", 1);
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 30);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
    EXPECT_EQ(data.myProfile()->playerName, "guest");
    EXPECT_TRUE(data.itemsDB.has(1));
    data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
    EXPECT_EQ(data.myProfile()->playerName, "Ada");
    EXPECT_TRUE(data.itemsDB.has(2) && !data.itemsDB.has(1));

    data.setGameTypeAndPlayers(Data::GAME_TYPE_REPLAY);
    EXPECT_EQ(data.player1PlayerID, Data::ONLINE_PLAYER_ID) << "a replay without a sub type changes nothing";
    // The sub type decides what a replay does: now the second slot is the replay's and the online
    // list of replays is used, while the user's own profile remains Ada's.
    data.setGameTypeAndPlayers(Data::GAME_TYPE_REPLAY, Data::GAME_SUB_TYPE_REPLAY_REGULAR);
    EXPECT_EQ(data.player2PlayerID, Data::REPLAY_PLAYER2_ID);
    EXPECT_EQ(&data.replays->replaysDB(), &data.replays->replaysDB_online);
    EXPECT_TRUE(data.itemsDB.has(2));
    EXPECT_EQ(data.myProfile()->playerName, "Ada") << "whoever is shown, the user gets what comes meanwhile";

    // Without a game no player is set, and the items come from the local catalogue again.
    data.setGameTypeAndPlayers(Data::GAME_TYPE_NONE);
    EXPECT_EQ(data.player1PlayerID, 0u);
    EXPECT_TRUE(data.itemsDB.has(1));
    EXPECT_FALSE(data.hasPlayerProfile());
}

TEST_F(GameTypesTest, tellWhetherTheComputerPlays) {
    // Pairs of type and sub type. Only for PVP does the sub type matter, so for other types the
    // check below looks up 0: a PVE battle with the bot sub type still counts as against the
    // computer.
    const std::set<std::pair<uint32_t, uint32_t>> againstComputer{
        {Data::GAME_TYPE_TUTORIAL_PVE, 0}, {Data::GAME_TYPE_PVE, 0}, {Data::GAME_TYPE_PVP, Data::GAME_SUB_TYPE_PVP_BOT}};
    for (uint32_t type = 0; type <= Data::GAME_TYPE_CLAN_WAR; ++type) {
        for (const uint32_t subType : {0u, Data::GAME_SUB_TYPE_PVP_BOT}) {
            data.gameType = type;
            data.gameSubType = subType;
            EXPECT_EQ(data.playingVSComputer(), againstComputer.contains({type, type == Data::GAME_TYPE_PVP ? subType : 0})) << type;
        }
    }
    // The index is the slot. Odd slots from 1 to 5 are shown on side 1 and even ones from 2 to 6
    // on side 2; 0 and 7 come back unchanged.
    const uint32_t sides[]{0, 1, 2, 1, 2, 1, 2, 7};
    for (uint32_t slot = 0; slot < std::size(sides); ++slot) EXPECT_EQ(Data::getInterfacePlayerID(slot), sides[slot]);
}

TEST_F(GameTypesTest, aNewProfileGoesOnWithTheMission) {
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 3);
    // A profile with nothing before it has no mission, which is -1 and not 0.
    EXPECT_EQ(data.playersProfile[Data::ONLINE_PLAYER_ID]->campaign->currentMissionSlot(), -1);
    data.playersProfile[Data::ONLINE_PLAYER_ID]->campaign->setCurrentMissionSlot(12);
    data.playersProfile[Data::ONLINE_PLAYER_ID]->campaign->setCurrentMissionMode(2);
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 4);
    const KrPlayerProfile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    // The level comes from the new call, but the mission slot and mode are taken over from the
    // profile that it replaces.
    EXPECT_EQ(profile.lastLevel, 4);
    EXPECT_EQ(profile.campaign->currentMissionSlot(), 12);
    EXPECT_EQ(profile.campaign->currentMissionMode(), 2u);
}

/// Each way between the arena and the campaign is a login.
TEST_F(GameTypesTest, whatWasChosenHoldsUntilTheLogout) {
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 3);
    KrPlayerProfile& before = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    // These values differ from the ones a new profile has, so the check can tell a kept choice
    // from a fresh start.
    before.lastSelectedMechsPerBattle = 2;
    before.account->allowBattleChatMessages = false;
    before.shop->newItemsPurchased = {7};
    before.campaign->setLastSelectedMissionSlotAndMode(0, 5, 2);
    // The order matters: the first round replaces the profile while the player is still known and
    // must keep the choices. The second forgets the player first and must find the starting
    // values, with one mech, chat allowed, no new items and mode 0.
    for (const bool isLoggedOut : {false, true}) {
        if (isLoggedOut) data.forgetPlayer();
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 3);
        const KrPlayerProfile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
        EXPECT_EQ(profile.lastSelectedMechsPerBattle, isLoggedOut ? 1u : 2u);
        EXPECT_EQ(profile.account->allowBattleChatMessages, isLoggedOut);
        EXPECT_EQ(profile.shop->newItemsPurchased.size(), isLoggedOut ? 0u : 1u);
        EXPECT_EQ(profile.campaign->getLastMissionMode(0, 5), isLoggedOut ? 0u : 2u);
    }
}
}
