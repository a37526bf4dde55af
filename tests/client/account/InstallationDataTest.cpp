/*
 * Checks what an installation keeps from one start to the next: its device ID, its guests and the
 * service of the last login. Restarting the stores plays the part of a new start of the program,
 * after which a new InstallationData has to find everything in the file. The guests share one
 * store, and the current one decides which device ID is given.
 */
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

    // The old object is let go first, so that the answers below can come only from the store.
    installation = nullptr;
    stores.restart();
    installation = make<InstallationData>();
    // Each start counts as a session, and only the first is the install session.
    EXPECT_EQ(installation->getSessionCount(), 2);
    EXPECT_FALSE(installation->isInstallSession());
    EXPECT_EQ(installation->deviceId(), id);
    EXPECT_EQ(installation->lastLoginService(), "generated");
    EXPECT_TRUE(installation->didAskForPushNotifications());
    // The ID identifies the guest at login, so it mustn't show up in the log.
    EXPECT_THAT(OvLogger::getLog(), testing::Not(testing::HasSubstr(id)));
}

// Earlier versions kept the id in the clear.
TEST(InstallationData, keepsAnOlderId) {
    TestStores stores;
    Store::open("installationData")->data.set("deviceId", "abcdefghijkl");
    stores.restart();
    EXPECT_EQ(make<InstallationData>()->deviceId(), "abcdefghijkl");
}

TEST(InstallationData, hasAnIdForEachGuest) {
    TestStores stores;
    const auto installation = make<InstallationData>();
    const auto names = [&] {
        std::string names;
        for (const auto& guest : installation->guests()) names += guest.name + " ";
        return names;
    };
    const std::string first = installation->deviceId();
    installation->beginNewGuest();
    EXPECT_EQ(installation->deviceId(), first) << "nobody has used it";
    installation->keepGuest("Nova");
    installation->setLastLoginService("generated");
    installation->beginNewGuest();
    EXPECT_NE(installation->deviceId(), first);
    EXPECT_FALSE(installation->hasLastLoginService()) << "it would lead to Nova";
    installation->keepGuest("Bolt");
    EXPECT_EQ(names(), "Nova Bolt ");
    // Going back to a guest brings back that guest's ID. Keeping Nova again adds no second entry
    // but moves the guest to the end: "Nova Bolt" becomes "Bolt Nova".
    installation->useGuest(first);
    installation->keepGuest("Nova");
    EXPECT_EQ(names(), "Bolt Nova ");
    installation->forgetGuest();
    EXPECT_EQ(names(), "Bolt ");
}

// Two windows of the game stand side by side, and each has its guest. The session that the next start finds is that of the second one.
TEST(InstallationData, goesOnWithWhomAnotherWindowHasLetIn) {
    TestStores stores;
    const auto file = stores.folder() / "installationData.store", before = stores.folder() / "before", theirs = stores.folder() / "theirs";
    auto installation = make<InstallationData>();
    installation->keepGuest("Nova");
    // This copy knows only Nova. The file goes on to get Bolt and the login service.
    std::filesystem::copy_file(file, before);
    installation->beginNewGuest();
    installation->keepGuest("Bolt");
    installation->setLastLoginService("generated");
    const std::string id = installation->deviceId();
    std::filesystem::rename(file, theirs);
    stores.restart();

    // The new object reads the older file and so takes Nova for its guest. Then the newer file is
    // put back beneath it, just as if another window had written it meanwhile.
    std::filesystem::rename(before, file);
    installation = make<InstallationData>();
    std::filesystem::rename(theirs, file);
    // Must add to what the file holds by now, not replace it with what was read at the start.
    // Otherwise Bolt would be gone after the restart.
    installation->keepGuest("Nova"); // after a lost link
    EXPECT_NE(installation->deviceId(), id);
    stores.restart();
    installation = make<InstallationData>();
    EXPECT_EQ(installation->guests().size(), 2u);
    EXPECT_EQ(installation->deviceId(), id);
    EXPECT_EQ(installation->lastLoginService(), "generated");
}
