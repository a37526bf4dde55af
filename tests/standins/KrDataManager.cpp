/*
 * Fills the data manager with its parts and gives the classes around it idle methods. Nothing is
 * stored, tracked or opened here, and getters return fixed answers. The definitions are weak, so a
 * test that links the strong definition of a method gets that one, while the others stay idle.
 */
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
#include "client/managers/raid/KrRaidData.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"

// A strong definition replaces this body as a whole, so it has to supply the parts made here
// itself. Calling this a second time puts new objects in place of those made below, and whatever
// they held is lost to the data manager.
[[gnu::weak]] void KrDataManager::initialize() {
    generateSingletonClassesPointers("dataManager");
    // Taken from its own accessor, not made here like the parts that follow.
    singlePlayerM = KrSinglePlayerManager::gi();
    raidData = make<KrRaidData>();
    installationData = make<InstallationData>();
    mechBuildsM = make<KrMechBuildsManager>();
    gameOfWhalesM = make<KrGameOfWhalesManager>();
    clanWarsM = make<KrClanWarsManager>();
    chatData = make<KrChatData>();
    battleCreditsManager = make<KrBattleCreditsManager>();
    newsHandler = make<KrNewsHandler>();
}
#include "client/managers/screens/KrScreensManager.h"

[[gnu::weak]] void LoginData::setLaunchVarsPointer() {}
// Neither this nor the next method fills anything in, so code that looks up items needs them from
// elsewhere.
[[gnu::weak]] void ItemCatalogues::createItemsDataBaseLocally() {}
[[gnu::weak]] void ItemCatalogues::setItemsCategoriesData(bool) {}
[[gnu::weak]] void LocalStores::initializeGuestLocalStore() {}
[[gnu::weak]] void LocalStores::initializePerUserLocalStore() {}
[[gnu::weak]] void LocalStores::initializeExternalLibraryLocalStore() {}
[[gnu::weak]] void LocalStores::saveUsernameData() {}
[[gnu::weak]] void LocalStores::saveLanguageData() {}
[[gnu::weak]] void LocalStores::saveGuestData(std::string_view) {}
[[gnu::weak]] void LocalStores::resetGuestLocalStore(std::string_view) {}
// Does not depend on the save methods above, which drop what they are given.
[[gnu::weak]] std::string LocalStores::getLocalStoreLastLoginUsername() const { return ""; }
[[gnu::weak]] std::string LocalStores::getLocalStoreLastPassword() const { return ""; }
[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] void OutsideLinks::openURL(std::string_view, std::string_view) {}
[[gnu::weak]] void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {
}
// The one idle-looking method that does something: it hands on to the data manager, so dataM must
// be set before analytics start.
[[gnu::weak]] void Analytics::initAnalytics() { dataM->setLaunchVarsPointer(); }
[[gnu::weak]] void Analytics::trackScreenView(std::string_view, int32_t) {}
[[gnu::weak]] void Analytics::trackSetUserID(std::string_view) {}
[[gnu::weak]] void Analytics::trackError(std::string_view, std::string_view) {}
[[gnu::weak]] void GameOptions::refreshClipParticlesRatio() {}
[[gnu::weak]] void ClanMarks::createWeeklyWinnersData(const Value&) {}
