/*
 * Fetches the guest's A/B test definition from the authentication daemon and keeps it in a store
 * on the device. fetchData asks only while the store has no answer; connected then sends the
 * bucket's number, and answered stores the flags, the definition's ID and the mark that hasData
 * reads. The getters open the store at each call and hold no copy of their own.
 */
#include "client/services/KrGuestABTestManager.h"

#include "client/account/PlayerAccount.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/common/Singleton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrvSocketManager.h"
#include "client/link/MvSocket.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"

namespace {
constexpr std::string_view NAME = "KrGuestABTestManager";
constexpr double FIRST_BUCKET_ID = 2147483647, BUCKET_IDS = 2147483648;

Ref<Store> openStore() { return Store::open(NAME); }

/// The device keeps its bucket until the definition has reached the server.
uint32_t bucketID() {
    const auto store = openStore();
    if (store->data["id"].toUint() == 0) {
        // The sum is made in doubles and fits uint32_t: a chance of 0.5 gives 1073741824 +
        // 2147483647 = 3221225471. The smallest possible number is 2147483647, so 0 is free to
        // mean that none has been drawn.
        store->data.set("id", std::ceil(chance() * BUCKET_IDS) + FIRST_BUCKET_ID);
        // Written out at once, so that a later run sends the same number.
        StoreUtils::flush(*store, NAME);
    }
    return store->data["id"].toUint();
}

/// Asks the authentication daemon, over a link of its own.
class BucketRequest final : public Object, public Singleton<BucketRequest> {
public:
    void ask() {
        _daemon = make<KrvSocketManager>();
        // Both listeners are set before connecting, as the command is sent only from connected.
        _daemon->on(MvSocketEvent::CONNECTED, this, &BucketRequest::connected);
        _daemon->on(MvSocketEvent::DATA_AVAILABLE, this, &BucketRequest::answered);
        _daemon->connect(KrDomainResolver::getDomain(true), KrvClientLaunchVars().authServicePort);
    }

private:
    void connected() {
        _daemon->sendCommand("KRV_GUEST_GET_AB_TEST_DEFINITION",
                             Value::object({{"version", KrExternalAssetsManager::gi()->getVersionNumber()},
                                            {"platform", KrPlatformUtils::sourcePlatform},
                                            {"lastDevice", DEVICE_PHONE},
                                            {"id", bucketID()}}));
    }

    void answered() {
        // The answer is taken from the socket before the link is closed.
        const Value answer = _daemon->mvSocket->takeObject().value()["data"];
        _daemon->close();
        const auto store = openStore();
        // The mark is set whatever the flags hold, so an answer without flags also stops further
        // requests.
        store->data.set("exists", true);
        store->data.set("abTestFlags", answer["abTestFlags"]);
        store->data.set("definitionID", answer["definitionID"].toInt());
        StoreUtils::flush(*store, NAME);
        OvLogger::log("Got bucket: " + answer["definitionID"].toText());
    }

    Ref<KrvSocketManager> _daemon;
};
}

void KrGuestABTestManager::fetchData() {
    if (!hasData()) BucketRequest::gi()->ask();
}

bool KrGuestABTestManager::hasData() { return openStore()->data["exists"].toBool(); }
// Tells a flag that is absent from one whose value reads as 0 or false, which getValue alone may
// not show.
bool KrGuestABTestManager::hasKey(std::string_view key) { return openStore()->data["abTestFlags"].has(key); }
Value KrGuestABTestManager::getValue(std::string_view key) { return openStore()->data["abTestFlags"][key]; }
int32_t KrGuestABTestManager::getDefinitionID() { return openStore()->data["definitionID"].toInt(); }
void KrGuestABTestManager::clear() { StoreUtils::clear(*openStore(), NAME); }
