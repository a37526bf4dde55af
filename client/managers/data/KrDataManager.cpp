/*
 * Brings up the client's central data object, which other managers reach through dataM. The
 * constructor only publishes the object; initialize does the real work and has to run before the
 * features are used. It creates the feature managers first, then analytics, then the built-in
 * tables and the local stores. When the app becomes active again, a message goes out to whoever
 * subscribed.
 */
#include "client/managers/data/KrDataManager.h"

#include "client/data/InstallationData.h"
#include "client/events/KrPubSub.h"
#include "client/managers/ads/KrGameOfWhalesManager.h"
#include "client/managers/arena/KrPVPWinningRewardPredictionData.h"
#include "client/managers/basebuilding/KrBaseBuildingManager.h"
#include "client/managers/battle/KrBattleCreditsManager.h"
#include "client/managers/chat/KrChatData.h"
#include "client/managers/clanWars/KrClanWarsManager.h"
#include "client/managers/kin/KrKinManager.h"
#include "client/managers/mechBuilds/KrMechBuildsManager.h"
#include "client/managers/mechBuilds/KrMechEquipmentRecommender.h"
#include "client/managers/news/KrNewsHandler.h"
#include "client/managers/quests/KrQuestsManager.h"
#include "client/managers/raid/KrRaidData.h"
#include "client/managers/shop/KrBoxFragmentsManager.h"
#include "client/managers/shop/KrChainDiscountsResolver.h"
#include "client/managers/shop/KrItemsExtraChanceData.h"
#include "client/managers/shop/KrVIPAccountData.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"
#include "client/managers/skills/KrPlayerSkillsManager.h"
#include "client/managers/upgrade/KrContentPackResolver.h"
#include "client/managers/upgrade/KrMechBoostRecommender.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/Application.h"

// Set this early so that code running before or during initialize can already find the object.
KrDataManager::KrDataManager() { dataM = this; }
KrDataManager::~KrDataManager() = default;

void KrDataManager::initialize() {
    OvLogger::log("KrDataManager initialized");
    generateSingletonClassesPointers("dataManager");
    // Comes before analytics, which needs the chat data created in here.
    createFeatures();
    initAnalytics(); // reads the stored session again, now that there is a chat
    initCrashHandling();
    trackScreenView("Start");
    Application::current().on(APP_ACTIVATED, this, &KrDataManager::activated);

    createGeneralDataBases();
    createItemsDataBaseLocally();
    // Has to follow the line above, because it sorts the catalogue created there into categories;
    // false selects the built-in one rather than the server's.
    setItemsCategoriesData(false);
    initializeGuestLocalStore();
    initializePerUserLocalStore(); // sets the language
    initializeExternalLibraryLocalStore();

    // These three are made last, when the tables and the stored user data are in place, unlike the
    // managers in createFeatures, which can't count on either while they are constructed.
    battleCreditsManager = make<KrBattleCreditsManager>();
    questsManager = make<KrQuestsManager>();
    newsHandler = make<KrNewsHandler>();
}

void KrDataManager::createFeatures() {
    // The one shared instance, fetched rather than made; the others below are new objects, so a
    // second call would replace them and drop what they hold.
    singlePlayerM = KrSinglePlayerManager::gi();
    mechBuildsM = make<KrMechBuildsManager>();
    gameOfWhalesM = make<KrGameOfWhalesManager>();
    kinM = make<KrKinManager>();
    clanWarsM = make<KrClanWarsManager>();
    raidData = make<KrRaidData>();
    chatData = make<KrChatData>();
    contentPackResolver = make<KrContentPackResolver>();
    chainDiscountsResolver = make<KrChainDiscountsResolver>();
    itemsExtraChanceData = make<KrItemsExtraChanceData>();
    playerSkillsManager = make<KrPlayerSkillsManager>();
    baseBuildingManager = make<KrBaseBuildingManager>();
    boxFragmentsManager = make<KrBoxFragmentsManager>();
    pvpWinningRewardPredictionData = make<KrPVPWinningRewardPredictionData>();
    installationData = make<InstallationData>();
    vipAccountData = make<KrVIPAccountData>();
    mechEquipmentRecommander = make<KrMechEquipmentRecommender>();
    mechBoostRecommender = make<KrMechBoostRecommender>();
}

// Passes the device's event on as a published message, so that listeners need not know the
// Application object.
void KrDataManager::activated() { KrPubSub::pub(MESSAGE_APP_ACTIVAED); }
