#include "client/missions/KrScreenMissionBaseMap.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/common/Unbuilt.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapExit.h"
#include "client/missions/map/MapExplosionChains.h"
#include "client/missions/map/MapHazards.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPanels.h"
#include "client/missions/map/MapPickups.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/missions/map/MapWalking.h"

KrScreenMissionBaseMap::KrScreenMissionBaseMap()
    : reports(std::make_unique<MapReports>(*this)), objects(std::make_unique<MapObjects>(*this)),
      walking(std::make_unique<MapWalking>(*this)), enemies(std::make_unique<MapEnemies>(*this)),
      mechValues(std::make_unique<MapMechValues>(*this)), pickups(std::make_unique<MapPickups>(*this)),
      hazards(std::make_unique<MapHazards>(*this)), explosionChains(std::make_unique<MapExplosionChains>(*this)),
      exit(std::make_unique<MapExit>(*this)), autopilot(std::make_unique<MapAutopilot>(*this)), panels(std::make_unique<MapPanels>(*this)),
      player(std::make_unique<MapPlayer>(*this)) {
    using Map = KrScreenMissionBaseMap;
    handler("refreshScreen", &Map::refresh);
    handler("handleRefreshedMissionData", &Map::handleRefreshedMissionData);
    handler("doesPlayerNeedToRevive", &Map::doesPlayerNeedToRevive);
    handler("activateSaving", &Map::activateSaving);
    handler("deactivateSaving", &Map::deactivateSaving);
    operation("progressAdded", *reports, &MapReports::progressAdded, {0});
    operation("getEnemiesTotal", *reports, &MapReports::getEnemiesTotal);
    operation("getEnemiesRemained", *reports, &MapReports::getEnemiesRemained);
    operation("getEnemiesDestroyed", *reports, &MapReports::getEnemiesDestroyed);
    operation("missionCompletedSuccess", *reports, &MapReports::missionCompletedSuccess, {Argument()});
    operation("missionCompletedAnimationActive", *reports, &MapReports::missionCompletedAnimationActive);
    operation("missionFailedClicked", *reports, &MapReports::missionFailedClicked);
    operation("getNextMissionRecommendationSlot", *reports, &MapReports::getNextMissionRecommendationSlot);
    operation("mapHitAreaClicked", *walking, &MapWalking::mapHitAreaClicked, {-1, -1, false});
    operation("upgradesClicked", *mechValues, &MapMechValues::upgradesClicked, {-1});
    operation("upgradeUsed", *mechValues, &MapMechValues::upgradeUsed);
    operation("battleEndedForHiddenBase", *enemies, &MapEnemies::battleEndedForHiddenBase);
    operation("playerLostSuccessful", *enemies, &MapEnemies::playerLostSuccessful);
    operation("explosiveChainProgressUpdate", *explosionChains, &MapExplosionChains::explosiveChainProgressUpdate);
    operation("removeLootPickup", *pickups, &MapPickups::removeLootPickup);
    operation("abortMissionClicked", *exit, &MapExit::abortMissionClicked);
    operation("abortingMission", *exit, &MapExit::abortingMission);
    operation("missionAborted", *exit, &MapExit::missionAborted);
    operation("reviveClicked", *exit, &MapExit::reviveClicked);
    operation("reviveCancelled", *exit, &MapExit::reviveCancelled);
    operation("reviveSuccessful", *exit, &MapExit::reviveSuccessful);
    operation("notifyUserSelectedNextMission", *exit, &MapExit::notifyUserSelectedNextMission);
    operation("exitScreen", *exit, &MapExit::exitScreen);
}
KrScreenMissionBaseMap::~KrScreenMissionBaseMap() = default;

void KrScreenMissionBaseMap::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("missionBaseMap");
}

void KrScreenMissionBaseMap::refresh(bool, bool) { unbuilt("KrScreenMissionBaseMap.refreshScreen"); }
void KrScreenMissionBaseMap::onEnterFrameTrigger() { unbuilt("KrScreenMissionBaseMap.onEnterFrameTrigger"); }
void KrScreenMissionBaseMap::removeMe() { KrBaseScreen::removeMe(); }

bool KrScreenMissionBaseMap::useAnimations() const { return !dataM->gameOptions->useHiddenBaseMap(); }
uint32_t KrScreenMissionBaseMap::zelmoraPerPlayer() const { return unbuilt("KrScreenMissionBaseMap.zelmoraPerPlayer"); }
bool KrScreenMissionBaseMap::doesPlayerNeedToRevive() const { return dataM->myProfile()->campaign->missionMechsAlive() == 0; }

void KrScreenMissionBaseMap::activateSaving(const std::string&) { unbuilt("KrScreenMissionBaseMap.activateSaving"); }
void KrScreenMissionBaseMap::deactivateSaving(bool) { unbuilt("KrScreenMissionBaseMap.deactivateSaving"); }
