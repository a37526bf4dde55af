#include "client/managers/data/KrDataManager.h"

#include "client/KrClient.h"
#include "client/data/InstallationData.h"
#include "client/managers/KrSessionManager.h"
#include "client/managers/screens/KrScreensManager.h"

[[gnu::weak]] void LoginData::setLaunchVarsPointer() {}
[[gnu::weak]] void ItemCatalogues::createItemsDataBaseLocally() {}
[[gnu::weak]] void ItemCatalogues::setItemsCategoriesData(bool) {}
[[gnu::weak]] void LocalStores::initializeGuestLocalStore() {}
[[gnu::weak]] void LocalStores::initializePerUserLocalStore() {}
[[gnu::weak]] void LocalStores::initializeExternalLibraryLocalStore() {}
[[gnu::weak]] void LocalStores::saveUsernameData() {}
[[gnu::weak]] void LocalStores::saveLanguageData() {}
[[gnu::weak]] void LocalStores::saveGuestData(std::string_view) {}
[[gnu::weak]] void LocalStores::resetGuestLocalStore(std::string_view) {}
[[gnu::weak]] std::string LocalStores::getLocalStoreLastLoginUsername() const { return ""; }
[[gnu::weak]] std::string LocalStores::getLocalStoreLastPassword() const { return ""; }
[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] void OutsideLinks::openURL(std::string_view, std::string_view) {}
[[gnu::weak]] void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {
}
[[gnu::weak]] void Analytics::initAnalytics() { dataM->setLaunchVarsPointer(); }
[[gnu::weak]] void Analytics::trackScreenView(std::string_view, int32_t) {}
[[gnu::weak]] void Analytics::trackSetUserID(std::string_view) {}
[[gnu::weak]] void Analytics::trackError(std::string_view, std::string_view) {}
