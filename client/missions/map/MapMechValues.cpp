#include "client/missions/map/MapMechValues.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/missions/KrMissionMechStats.h"

void MapMechValues::createAllMechsDefaultStats() { unbuilt("KrScreenMissionBaseMap.createAllMechsDefaultStats"); }
void MapMechValues::setAllMechsToDefaultStats() { unbuilt("KrScreenMissionBaseMap.setAllMechsToDefaultStats"); }
KrMissionMechStats& MapMechValues::currentMechStats() const {
    return *KrDataManager::gi()->myProfile()->campaign->missionCurrentMechStats();
}
void MapMechValues::refreshCurrentMechStats(bool) { unbuilt("KrScreenMissionBaseMap.refreshCurrentMechStats"); }
void MapMechValues::upgradesClicked(int32_t) { unbuilt("KrScreenMissionBaseMap.upgradesClicked"); }
void MapMechValues::upgradeUsed() { unbuilt("KrScreenMissionBaseMap.upgradeUsed"); }
void MapMechValues::createUpgrade() { unbuilt("KrScreenMissionBaseMap.createUpgrade"); }
