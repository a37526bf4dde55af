/*
 * Gives the subjects of the world map short ways to the campaign, the player and the places. Each
 * is looked up anew on call, so it follows the story shown.
 */
#include "client/campaign/map/WorldMapSubject.h"

#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"

WorldMapSubject::WorldMapSubject(KrScreenMissionWorldMap& screen) : ScreenSubject(screen, "missionWorldMap"), worldMap(screen) {}

KrSinglePlayerManager& WorldMapSubject::campaign() const { return *dataM->singlePlayerM; }
// Needs a loaded profile, so code that may run after a logout checks hasPlayerProfile() first.
PlayerCampaign& WorldMapSubject::user() const { return *dataM->myProfile()->campaign; }
const WorldMap::Locations& WorldMapSubject::places() const { return campaign().getMissionsDB(worldMap.storyID()); }
Ref<KrWorldMapLocationData> WorldMapSubject::place(int32_t slot) const { return places()[slot]; }
char WorldMapSubject::progressOf(int32_t slot) const { return user().getNormalMapProgress(worldMap.storyID())[slot]; }
