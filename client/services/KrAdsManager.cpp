/*
 * Picks the adverts once, when the holder is first made, by whether the device's network is
 * supported; the holder owns the manager, and callers get a plain pointer.
 */
#include "client/services/KrAdsManager.h"

#include "client/common/Singleton.h"
#include "client/services/DummyAdsManager.h"
#include "client/services/KrSupersonicManager.h"
#include "runtime/device/AdNetwork.h"

namespace {
struct Holder final : Object, Singleton<Holder> {
    const Ref<IKrAdsManager> manager =
        AdNetwork::current().isSupported() ? Ref<IKrAdsManager>(make<KrSupersonicManager>()) : Ref<IKrAdsManager>(make<DummyAdsManager>());
};
}

IKrAdsManager* KrAdsManager::getInstance() { return Holder::gi()->manager.get(); }
