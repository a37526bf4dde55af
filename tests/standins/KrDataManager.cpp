#include "client/managers/data/KrDataManager.h"

#include "client/KrClient.h"
#include "client/data/InstallationData.h"
#include "client/managers/KrSessionManager.h"
#include "client/managers/ads/KrGameOfWhalesManager.h"
#include "client/managers/battle/KrBattleCreditsManager.h"
#include "client/managers/chat/KrChatData.h"
#include "client/managers/clanWars/KrClanWarsManager.h"
#include "client/managers/mechBuilds/KrMechBuildsManager.h"
#include "client/managers/news/KrNewsHandler.h"
#include "client/managers/screens/KrScreensManager.h"

[[gnu::weak]] void KrDataManager::initialize() {
    installationData = make<InstallationData>();
    mechBuildsM = make<KrMechBuildsManager>();
    gameOfWhalesM = make<KrGameOfWhalesManager>();
    clanWarsM = make<KrClanWarsManager>();
    chatData = make<KrChatData>();
    battleCreditsManager = make<KrBattleCreditsManager>();
    newsHandler = make<KrNewsHandler>();
}

[[gnu::weak]] void LoginData::setLaunchVarsPointer() {}
[[gnu::weak]] void LocalStores::saveGuestData(std::string_view) {}
[[gnu::weak]] void LocalStores::resetGuestLocalStore(std::string_view) {}
static std::pair<std::string, std::string> lastLogin;
[[gnu::weak]] void LocalStores::saveLastLogin(std::string_view userName, std::string_view password) {
    lastLogin = std::pair(userName, password);
}
[[gnu::weak]] std::string LocalStores::getLocalStoreLastLoginUsername() const { return lastLogin.first; }
[[gnu::weak]] std::string LocalStores::getLocalStoreLastPassword() const { return lastLogin.second; }
[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] void OutsideLinks::openURL(std::string_view, std::string_view) {}
[[gnu::weak]] bool GameOptions::useHiddenBaseMap() const { return false; }
[[gnu::weak]] void GameModes::initializeOnlineMode() {}
[[gnu::weak]] bool GameModes::isGeneratedUser() const { return KrDataManager::gi()->installationData->lastLoginService() == "generated"; }
[[gnu::weak]] bool GameModes::isConnectedToService(std::string_view service) const {
    return KrDataManager::gi()->sessionManager()->isExternalLoggedIn(service);
}
[[gnu::weak]] void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {
}
[[gnu::weak]] void Analytics::trackError(std::string_view, std::string_view) {}
[[gnu::weak]] Ref<KrSessionManager> LoginData::sessionManager() const { return KrScreensManager::gi()->clientPointer->sessionManager; }
