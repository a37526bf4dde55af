#include "client/managers/data/KrDataManager.h"

#include "client/managers/KrSessionManager.h"

[[gnu::weak]] void LoginData::setLaunchVarsPointer() {}
[[gnu::weak]] void LocalStores::saveGuestData(std::string_view) {}
[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] bool GameOptions::useHiddenBaseMap() const { return false; }
[[gnu::weak]] void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {
}
[[gnu::weak]] void Analytics::trackError(std::string_view, std::string_view) {}
[[gnu::weak]] Ref<KrSessionManager> LoginData::sessionManager() const { return make<KrSessionManager>(); }
