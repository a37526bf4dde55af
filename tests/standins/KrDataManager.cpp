#include "client/managers/data/KrDataManager.h"

[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] void OutsideLinks::openURL(std::string_view, std::string_view) {}
[[gnu::weak]] void OutsideLinks::openSupportForm(std::string_view) {}
[[gnu::weak]] void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {
}
[[gnu::weak]] void Analytics::initAnalytics() { dataM->setLaunchVarsPointer(); }
[[gnu::weak]] void Analytics::trackScreenView(std::string_view, int32_t) {}
[[gnu::weak]] void Analytics::trackSetUserID(std::string_view) {}
[[gnu::weak]] void Analytics::trackError(std::string_view, std::string_view) {}
