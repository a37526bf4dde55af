/*
 * Checks how the data manager comes up and what its login data makes of a stored session. The
 * tests write a session into the store, let the login data read it, and compare its fields and the
 * chat language that follows from the country code. The list in StaffSettings is reached through a
 * static accessor, so the staff test empties it at the end to keep it from later tests.
 */
#include "client/KrClient.h"
#include "client/account/InstallationData.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/chat/KrChatData.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/events/KrPubSub.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/staff/StaffSettings.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/device/Application.h"
#include "tests/client/TestGame.h"

namespace {
struct KrDataManagerTest : testing::Test {
    // Replaces the stored userData as a whole. The user_id is written as text, so expecting 77u
    // also covers its conversion to a number.
    void storeUserData(const char* country) {
        Store::open("KrvSessionSO")
            ->data.set("userData", Value::object({
                                       {"session", Value::object({{"session_id", "abc"},
                                                                  {"unique_id", "u1"},
                                                                  {"username", "Ada"},
                                                                  {"SERVER", Value::object({{"GEOIP_COUNTRY_CODE", country}})}})},
                                       {"user_id", "77"},
                                       {"user_email", "ada@example.com"},
                                   }));
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(KrDataManagerTest, startsWithItsTables) {
    int activations = 0;
    // The subscription comes before initialize, and the count must be exactly one: forwarding the
    // device's event twice would fail here.
    KrPubSub::sub(MESSAGE_APP_ACTIVAED, [&](std::string_view, const Argument&) { ++activations; });
    data.initialize();
    EXPECT_EQ(data.itemCatalogues->itemsMaxLevelsDB.size(), 24u);
    EXPECT_EQ(data.itemCatalogues->itemsMaxLevelsDB["module_bulletsAndRockets"], 10);
    EXPECT_EQ(data.installationData->getSessionCount(), 1);
    EXPECT_EQ(data.playerLevels->LEVEL_MAX, 4u);
    Application::current().dispatch(APP_ACTIVATED);
    game.loop.settle();
    EXPECT_EQ(activations, 1);
}

TEST_F(KrDataManagerTest, readsTheStoredSession) {
    data.loginData->setLaunchVarsPointer();
    EXPECT_EQ(data.loginData->geoipCountryCode, "en");
    EXPECT_EQ(data.loginData->userID, 0u);

    storeUserData("de");
    data.loginData->setLaunchVarsPointer(); // there is no chat yet
    EXPECT_EQ(data.loginData->sessionID, "abc");
    EXPECT_EQ(data.loginData->userName, "Ada");
    EXPECT_EQ(data.loginData->userID, 77u);
    EXPECT_EQ(data.loginData->userEmail, "ada@example.com");
    data.initialize();
    EXPECT_EQ(data.chatData->chatDefaultLanguageID, 1u);
    storeUserData("es");
    data.loginData->setLaunchVarsPointer();
    EXPECT_EQ(data.chatData->chatDefaultLanguageID, 2u);
    // The code is kept as sent, but upper case DE doesn't select language 1 as de did, so the chat
    // stays at 2 from es.
    storeUserData("DE");
    data.loginData->setLaunchVarsPointer();
    EXPECT_EQ(data.loginData->geoipCountryCode, "DE");
    EXPECT_EQ(data.chatData->chatDefaultLanguageID, 2u);
}

TEST_F(KrDataManagerTest, knowsTheStaff) {
    StaffSettings::ours().userIDs = {5};
    // 5 is staff through the list. 77 is the player's own ID and counts once his account has
    // isAdmin; 78 is neither listed nor his own, so that flag doesn't help it.
    data.loginData->userID = 77;
    game.profile();
    EXPECT_TRUE(data.loginData->isPlayerIDAdmin(5));
    EXPECT_FALSE(data.loginData->isPlayerIDAdmin(77));
    game.profile().account->isAdmin = true;
    EXPECT_TRUE(data.loginData->isPlayerIDAdmin(77));
    EXPECT_FALSE(data.loginData->isPlayerIDAdmin(78));
    StaffSettings::ours().userIDs.clear();
}
}
