#include "client/managers/data/KrDataManager.h"

[[gnu::weak]] void LoginData::setLaunchVarsPointer() {}
[[gnu::weak]] void LocalStores::saveGuestData(std::string_view) {}
[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] bool GameOptions::useHiddenBaseMap() const { return false; }
[[gnu::weak]] void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {
}
