#include "client/managers/data/KrDataManager.h"

#include "client/data/InstallationData.h"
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

KrDataManager::KrDataManager() { dataM = this; }
KrDataManager::~KrDataManager() = default;

void KrDataManager::initialize() { generateSingletonClassesPointers("dataManager"); }
