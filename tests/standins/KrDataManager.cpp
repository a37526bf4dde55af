#include "client/managers/data/KrDataManager.h"

#include "client/common/KrvClientLaunchVars.h"
#include "client/data/InstallationData.h"
#include "client/data/KrBoostConfigDB.h"
#include "client/data/KrBoostData.h"
#include "client/data/KrClanData.h"
#include "client/data/KrClanRankingListData.h"
#include "client/data/KrFriendshipData.h"
#include "client/data/KrItemData.h"
#include "client/data/KrLevelUpData.h"
#include "client/data/KrMechStructure.h"
#include "client/data/KrMissionDefinitionRepository.h"
#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/data/KrPlayerProfile.h"
#include "client/data/KrPlayerRankingListData.h"
#include "client/data/KrReplayData.h"
#include "client/data/KrRewardData.h"
#include "client/data/KrStarterPackData.h"
#include "client/data/KrTokenPackage.h"
#include "client/managers/KrSessionManager.h"
#include "client/managers/KrTipsManager.h"
#include "client/managers/ads/KrGameOfWhalesManager.h"
#include "client/managers/arena/KrLadderSeasonEndRewardData.h"
#include "client/managers/arena/KrPVPWinningRewardPredictionData.h"
#include "client/managers/basebuilding/KrBaseBuildingManager.h"
#include "client/managers/battle/KrBattleCreditsManager.h"
#include "client/managers/chat/KrChatData.h"
#include "client/managers/clanWars/KrClanRewardData.h"
#include "client/managers/clanWars/KrClanWarsManager.h"
#include "client/managers/kin/KrKinManager.h"
#include "client/managers/mechBuilds/KrMechBuildsManager.h"
#include "client/managers/mechBuilds/KrMechEquipmentRecommender.h"
#include "client/managers/news/KrNewsHandler.h"
#include "client/managers/quests/KrQuestsManager.h"
#include "client/managers/raid/KrRaidData.h"
#include "client/managers/shop/KrBoxFragmentsManager.h"
#include "client/managers/shop/KrChainDiscountsResolver.h"
#include "client/managers/shop/KrClanShopData.h"
#include "client/managers/shop/KrGachaMachineData.h"
#include "client/managers/shop/KrGoldPackageData.h"
#include "client/managers/shop/KrItemsExtraChanceData.h"
#include "client/managers/shop/KrMechShopData.h"
#include "client/managers/shop/KrPremiumPackageData.h"
#include "client/managers/shop/KrVIPAccountData.h"
#include "client/managers/singlePlayer/KrMissionMechStats.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"
#include "client/managers/singlePlayer/KrWorldMapHarvestData.h"
#include "client/managers/skills/KrPlayerSkillsManager.h"
#include "client/managers/upgrade/KrContentPackResolver.h"
#include "client/managers/upgrade/KrMassSelectionData.h"
#include "client/managers/upgrade/KrMechBoostRecommender.h"
#include "client/managers/upgrade/KrOneClickBoostProperties.h"
#include "client/mobiles/items/KrItem.h"
#include "client/mobiles/lists/KrInventoryTileListItem.h"
#include "client/mobiles/lists/KrTileListItem.h"
#include "client/mobiles/mechView/KrMechView.h"
#include "client/mobiles/mechView/KrMechViewManualColors.h"
#include "client/mobiles/widgets/KrAvatarImage.h"
#include "client/utils/SyncRandom.h"
#include "runtime/base/Event.h"

struct LocalStores::Stores {};
struct BattleState::PendingStart {};
struct OutsideLinks::State {};
struct Analytics::Tracker {};
ItemCatalogues::ItemCatalogues() = default;
ItemCatalogues::~ItemCatalogues() = default;
ShopTables::ShopTables() = default;
ShopTables::~ShopTables() = default;
BuiltInTables::BuiltInTables() = default;
BuiltInTables::~BuiltInTables() = default;
LocalStores::LocalStores() = default;
LocalStores::~LocalStores() = default;
GameTypes::GameTypes() = default;
GameTypes::~GameTypes() = default;
ServerSettings::ServerSettings() = default;
ServerSettings::~ServerSettings() = default;
BattleState::BattleState() = default;
BattleState::~BattleState() = default;
ScreenNotes::ScreenNotes() = default;
ScreenNotes::~ScreenNotes() = default;
OutsideLinks::OutsideLinks() = default;
OutsideLinks::~OutsideLinks() = default;
LoginData::LoginData() = default;
LoginData::~LoginData() = default;
KrDataManager::KrDataManager() = default;
KrDataManager::~KrDataManager() = default;
Replays::Replays() = default;
Replays::~Replays() = default;
Analytics::Analytics() = default;
Analytics::~Analytics() = default;
LadderRanks::LadderRanks() = default;
LadderRanks::~LadderRanks() = default;

void LoginData::setLaunchVarsPointer() {}
void OutsideLinks::loadNextAdvertisement() {}
bool GameOptions::useHiddenBaseMap() const { return false; }
void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {}
void ServerClock::updateCurrentTime() {}
