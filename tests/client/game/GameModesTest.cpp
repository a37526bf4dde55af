/*
 * Checks how the client enters its local and online modes and when it asks players to save their
 * progress. A guest gets a starting profile or the stored one, and an online player stays in the
 * local tutorial until a certain tutorial level. The connected services are worked out from the
 * user data of the session, and they decide both whether a service may be left and whether
 * progress counts as saved.
 */
#include "client/account/KrSessionManager.h"
#include "client/account/session/KrvSession.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrPlayerItemData.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;

struct GameModesTest : testing::Test {
    TestClient client;
    Data& data = *Data::gi();
};

TEST_F(GameModesTest, newGuestsStartWithAMechsFirstItems) {
    data.initializeLocalMode();
    EXPECT_EQ(data.gameType, Data::GAME_TYPE_TUTORIAL);
    EXPECT_EQ(data.myProfile()->level, 1);
    EXPECT_EQ(data.myProfile()->gold, 4100);
    EXPECT_EQ(data.myProfile()->battleCredits, 8u);
    EXPECT_EQ(data.myPlayerData()->items.size(), 3u);

    // Gold and items are changed so that they differ from a fresh start, and then stored. The
    // second call must read them back, with 5 gold and two items, instead of handing out the first
    // items again.
    data.myProfile()->gold = 5;
    data.removePlayerItemData(Data::LOCAL_PLAYER_ID, 1);
    data.localStores->saveGuestData("test");
    data.initializeLocalMode();
    EXPECT_EQ(data.myProfile()->gold, 5);
    EXPECT_EQ(data.myPlayerData()->items.size(), 2u) << "later ones go on where they were";
}

TEST_F(GameModesTest, theTutorialGoesOnWithoutTheServer) {
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 3);
    // Two levels on either side of the border: at 11 the player is still in the tutorial and plays
    // in the local slot, at 12 the game is the default one with the online slot.
    for (const auto& [tutorialLevel, gameType] : {std::pair(11, Data::GAME_TYPE_TUTORIAL), {12, Data::GAME_TYPE_DEFAULT}}) {
        data.playersProfile[Data::ONLINE_PLAYER_ID]->tutorialLevel = tutorialLevel;
        data.initializeOnlineMode();
        EXPECT_EQ(data.gameType, gameType);
        EXPECT_EQ(data.player1PlayerID, gameType == Data::GAME_TYPE_DEFAULT ? Data::ONLINE_PLAYER_ID : Data::LOCAL_PLAYER_ID);
    }
}

TEST_F(GameModesTest, progressIsSafeWithAMajorAccount) {
    data.initializeLocalMode();
    KrSessionManager& session = *client.client->sessionManager;
    session.krvSession = make<KrvSession>(false);
    struct {
        const char *google, *facebook, *email;
        std::vector<std::string> services, canBeLeft;
        // An empty id and "0" both count as not connected. A lone service cannot be left, since no
        // other login would remain. An email address adds phpbb, which itself is not offered for
        // leaving but makes gplay free to go. Two services, or one with an email, make the
        // progress safe.
        bool isSafe;
    } const cases[]{{"", "0", "", {}, {}, false},
                    {"g7", "", "", {"gplay"}, {}, false},
                    {"g7", "f9", "", {"gplay", "facebook"}, {"gplay", "facebook"}, true},
                    {"g7", "", "ada@example.com", {"phpbb", "gplay"}, {"gplay"}, true}};
    for (const auto& [google, facebook, email, services, canBeLeft, isSafe] : cases) {
        session.setUserData(Value::object(
            {{"profile_fields", Value::object({{"pf_gplay_userid", google}, {"pf_fb_userid", facebook}})}, {"user_email", email}}));
        EXPECT_EQ(data.getConnectedServices(), services);
        std::vector<std::string> leavable;
        std::ranges::copy_if(services, std::back_inserter(leavable),
                             [&](const auto& service) { return data.canDisconnectFromService(service); });
        EXPECT_EQ(leavable, canBeLeft);
        // The question comes from level 5 on, so at level 4 it stays away even for an account that
        // is not safe.
        data.myProfile()->level = 4;
        EXPECT_FALSE(data.isNeedToSaveProgress());
        data.myProfile()->level = 5;
        EXPECT_EQ(data.isNeedToSaveProgress(), !isSafe);
    }
    // With no services and the level still at 5 the question would be due, so only the flag that
    // it has been seen can hold it back.
    session.setUserData(Value::object());
    data.localStores->setSaveProgressSeen(true);
    EXPECT_FALSE(data.isNeedToSaveProgress());
}
}
