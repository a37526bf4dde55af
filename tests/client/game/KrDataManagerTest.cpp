#include "client/KrClient.h"
#include "client/account/InstallationData.h"
#include "client/chat/KrChatData.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/events/KrPubSub.h"
#include "runtime/device/Application.h"
#include "tests/client/TestGame.h"

namespace {
struct KrDataManagerTest : testing::Test {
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
    KrPubSub::sub(MESSAGE_APP_ACTIVAED, [&](std::string_view, const Argument&) { ++activations; });
    data.initialize();
    EXPECT_EQ(data.itemsMaxLevelsDB.size(), 24u);
    EXPECT_EQ(data.itemsMaxLevelsDB["module_bulletsAndRockets"], 10);
    EXPECT_EQ(data.installationData->getSessionCount(), 1);
    EXPECT_EQ(data.LEVEL_MAX, 4u);
    Application::current().dispatch(APP_ACTIVATED);
    game.loop.settle();
    EXPECT_EQ(activations, 1);
}

TEST_F(KrDataManagerTest, readsTheStoredSession) {
    data.setLaunchVarsPointer();
    EXPECT_EQ(data.geoipCountryCode, "en");
    EXPECT_EQ(data.userID, 0u);

    storeUserData("de");
    data.setLaunchVarsPointer(); // there is no chat yet
    EXPECT_EQ(data.sessionID, "abc");
    EXPECT_EQ(data.userName, "Ada");
    EXPECT_EQ(data.userID, 77u);
    EXPECT_EQ(data.userEmail, "ada@example.com");
    data.initialize();
    EXPECT_EQ(data.chatData->chatDefaultLanguageID, 1u);
    storeUserData("es");
    data.setLaunchVarsPointer();
    EXPECT_EQ(data.chatData->chatDefaultLanguageID, 2u);
    storeUserData("DE");
    data.setLaunchVarsPointer();
    EXPECT_EQ(data.geoipCountryCode, "DE");
    EXPECT_EQ(data.chatData->chatDefaultLanguageID, 2u);
}

TEST_F(KrDataManagerTest, knowsTheStaff) {
    KrDataManager::staffUserIDs = {5};
    data.userID = 77;
    game.profile();
    EXPECT_TRUE(data.isPlayerIDAdmin(5));
    EXPECT_FALSE(data.isPlayerIDAdmin(77));
    game.profile().isAdmin = true;
    EXPECT_TRUE(data.isPlayerIDAdmin(77));
    EXPECT_FALSE(data.isPlayerIDAdmin(78));
    KrDataManager::staffUserIDs.clear();
}
}
