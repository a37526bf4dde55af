#include "client/game/KrDataManager.h"

#include "client/account/InstallationData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/KrPVPWinningRewardPredictionData.h"
#include "client/arena/KrPlayerSkillsManager.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/chat/KrChatData.h"
#include "client/clans/KrClanWarsManager.h"
#include "client/clans/KrRaidData.h"
#include "client/events/KrPubSub.h"
#include "client/menu/KrNewsHandler.h"
#include "client/missions/MissionNotes.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrKinManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/upgrade/KrContentPackResolver.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "client/workshop/KrMechEquipmentRecommender.h"
#include "runtime/device/Application.h"

KrDataManager::KrDataManager()
    : inspectionNotes(std::make_unique<InspectionNotes>()), missionNotes(std::make_unique<MissionNotes>()),
      screenNotes(std::make_unique<ScreenNotes>()) {
    dataM = this;
}
KrDataManager::~KrDataManager() = default;

void KrDataManager::initialize() {
    OvLogger::log("KrDataManager initialized");
    generateSingletonClassesPointers("dataManager");
    createFeatures();
    initAnalytics(); // reads the stored session again, now that there is a chat
    initCrashHandling();
    trackScreenView("Start");
    Application::current().on(APP_ACTIVATED, this, &KrDataManager::activated);

    createGeneralDataBases();
    createItemsDataBaseLocally();
    setItemsCategoriesData(false);
    initializeGuestLocalStore();
    initializePerUserLocalStore(); // sets the language
    initializeExternalLibraryLocalStore();

    battleCreditsManager = make<KrBattleCreditsManager>();
    questsManager = make<KrQuestsManager>();
    newsHandler = make<KrNewsHandler>();
}

void KrDataManager::createFeatures() {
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

void KrDataManager::activated() { KrPubSub::pub(MESSAGE_APP_ACTIVAED); }
