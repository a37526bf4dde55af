#include "client/account/InstallationData.h"
#include "client/utils/OvLogger.h"
#include "tests/client/TestStores.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(InstallationData, remembersWhatBelongsToTheDevice) {
    TestStores stores;
    auto installation = make<InstallationData>();
    EXPECT_TRUE(installation->isInstallSession());
    EXPECT_FALSE(installation->hasLastLoginService());
    EXPECT_FALSE(installation->didAskForPushNotifications());
    const std::string id = installation->deviceId();
    EXPECT_EQ(id.size(), 12u);
    EXPECT_EQ(installation->deviceId(), id);
    installation->setLastLoginService("generated");
    installation->setAskedForPushNotifications();

    installation = nullptr;
    stores.restart();
    installation = make<InstallationData>();
    EXPECT_EQ(installation->getSessionCount(), 2);
    EXPECT_FALSE(installation->isInstallSession());
    EXPECT_EQ(installation->deviceId(), id);
    EXPECT_EQ(installation->lastLoginService(), "generated");
    EXPECT_TRUE(installation->didAskForPushNotifications());
    EXPECT_THAT(OvLogger::getLog(), testing::Not(testing::HasSubstr(id)));
}

// Earlier versions kept the id in the clear.
TEST(InstallationData, keepsAnOlderId) {
    TestStores stores;
    Store::open("installationData")->data.set("deviceId", "abcdefghijkl");
    stores.restart();
    EXPECT_EQ(make<InstallationData>()->deviceId(), "abcdefghijkl");
}
