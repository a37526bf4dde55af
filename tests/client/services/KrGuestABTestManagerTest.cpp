/*
 * Tests how a guest's A/B test definition is fetched from the daemon and kept. The single test
 * goes through its stages in a fixed order: no answer, an answer, a restart and a clearing, each
 * building on the one before. Chance is fixed, so that the ID in the request is known beforehand.
 */
#include "client/services/KrGuestABTestManager.h"
#include "client/common/Singleton.h"
#include "runtime/base/Chance.h"
#include "tests/client/TestStores.h"
#include "tests/client/account/session/TestServers.h"

namespace {

struct GuestBucket : testing::Test {
    GuestBucket() { servers.daemon->answers.clear(); }
    ~GuestBucket() override {
        setChance({});
        forgetSingletons();
    }
    /// What the daemon is asked; nothing when it isn't.
    Value fetch() {
        // With the old link forgotten, a link found afterwards proves that this call has made one.
        servers.daemon->link = nullptr;
        KrGuestABTestManager::fetchData();
        loop.settle();
        return servers.daemon->link ? servers.daemon->received().at(0) : Value();
    }

    TestStores stores;
    Loop loop{Loop::Time::Virtual};
    TestServers servers;
};

TEST_F(GuestBucket, isAskedForOnceAndKept) {
    setChance([] { return 0.5; });
    const Value request = fetch();
    EXPECT_EQ(request["cmd"], Value("KRV_GUEST_GET_AB_TEST_DEFINITION"));
    // Chance 0.5 gives an ID 1073741824 above the 2147483647 that chance 0 gives at the end of the
    // test.
    EXPECT_EQ(request["id"].toReal(), 3221225471);
    EXPECT_TRUE(request["lastDevice"].isSame("2"));
    // A new draw would now give another ID. The same one shows that it is kept even without an
    // answer.
    setChance([] { return 0; });
    EXPECT_EQ(fetch()["id"].toReal(), 3221225471); // the daemon didn't answer
    EXPECT_FALSE(KrGuestABTestManager::hasData());

    servers.daemon->answers = {
        TestServers::message({{"abTestFlags", Value::object({{"raidEnabled", 1}, {"none", nullptr}})}, {"definitionID", 12}})};
    fetch();
    stores.restart();
    EXPECT_TRUE(KrGuestABTestManager::hasData());
    EXPECT_EQ(KrGuestABTestManager::getDefinitionID(), 12);
    EXPECT_EQ(KrGuestABTestManager::getValue("raidEnabled"), Value(1));
    // A key whose value is null still counts as there.
    EXPECT_TRUE(KrGuestABTestManager::hasKey("none"));
    EXPECT_FALSE(KrGuestABTestManager::hasKey("other"));
    EXPECT_TRUE(fetch().isAbsent());

    // Clearing forgets the ID too, so chance 0 takes effect now. An answer without flags still
    // counts as data.
    KrGuestABTestManager::clear();
    servers.daemon->answers = {TestServers::message({})};
    EXPECT_EQ(fetch()["id"].toReal(), 2147483647);
    EXPECT_TRUE(KrGuestABTestManager::hasData());
    EXPECT_FALSE(KrGuestABTestManager::hasKey("raidEnabled"));
}

} // namespace
