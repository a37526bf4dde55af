/*
 * Hangs a claim widget with a countdown above completed missions that can be harvested.
 * createHarvestingUI() builds the widgets from the settings and the player's harvest dates; tap()
 * passes touches to them, and their claims come back to tryToHarvestMission(), which asks the
 * server. resetHarvestUI() restarts a countdown from the recorded date.
 */
#include "client/campaign/map/WorldHarvests.h"

#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapHarvestData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/widgets/KrWorldMapHarvestUI.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/MissionRequests.h"

namespace {
// More than a finger's reach of 40 in WorldMissions, so a tap at the widget's position doesn't
// open the mission below.
constexpr double ABOVE_MISSION = 76;
}

WorldHarvests::WorldHarvests(KrScreenMissionWorldMap& screen) : WorldMapSubject(screen) {}
WorldHarvests::~WorldHarvests() = default;

void WorldHarvests::removeAll() {
    for (const auto& widget : std::exchange(_widgets, {})) widget->removeFromParent();
}

void WorldHarvests::createHarvestingUI() {
    removeAll();
    for (const auto& [slot, harvest] : dataM->campaignSettings->singlePlayerHarvestingData) {
        const auto mission = place(slot);
        if (!mission || !campaign().didCompleteSlot(worldMap.storyID(), slot, KrSinglePlayerManager::MISSION_MODE_NORMAL)) continue;
        // A completed mission gets its widget only once a harvest date is recorded for it.
        if (!user().lastHarvestingDatesByMissionSlot.contains(slot)) continue;
        const auto widget = make<KrWorldMapHarvestUI>();
        widget->initialize(slot, getSpecificText("quests_claim"));
        activateHarvestTimer(slot, *widget);
        widget->setPosition(mission->xPos, mission->yPos - ABOVE_MISSION);
        worldMap.nodesLayer->addChild(widget);
        _widgets.push_back(widget);
    }
}

double WorldHarvests::lastHarvest(int32_t slot) const {
    const auto found = user().lastHarvestingDatesByMissionSlot.find(slot);
    return found != user().lastHarvestingDatesByMissionSlot.end() ? found->second : 0;
}

void WorldHarvests::activateHarvestTimer(int32_t slot, KrWorldMapHarvestUI& widget) {
    const uint32_t cooldown = dataM->campaignSettings->singlePlayerHarvestingData[slot]->cooldown;
    // With a last harvest at 1000 and a cooldown of 600, 150 seconds are left at 1450. At 1700 it
    // would be -100, so it is cut to 0 before it becomes unsigned.
    const double left = std::max(lastHarvest(slot) + cooldown - dataM->currentTime(), 0.0);
    widget.activateTimer(cooldown, toUint32(left), {&worldMap, [this](int32_t claimed) { tryToHarvestMission(claimed); }});
}

void WorldHarvests::resetHarvestUI(int32_t slot) {
    for (const auto& widget : _widgets)
        if (widget->missionSlot() == slot) activateHarvestTimer(slot, *widget);
}

void WorldHarvests::tap(Point at) {
    // Loops over a copy, since a claim may lead to a change of the list.
    for (const auto& widget : std::vector(_widgets)) {
        const Rect box = widget->bounds(worldMap.mcMapContentHolder.get());
        if (at.x >= box.x && at.x <= box.right() && at.y >= box.y && at.y <= box.bottom()) widget->claimHitAreaClickedSub();
    }
}

void WorldHarvests::tryToHarvestMission(int32_t slot) {
    const auto harvest = dataM->campaignSettings->singlePlayerHarvestingData[slot];
    if (!harvest || !campaign().didCompleteSlot(worldMap.storyID(), slot, KrSinglePlayerManager::MISSION_MODE_NORMAL)) return;
    // The time must be past the cooldown, not just equal: in the example above 1600 is too early.
    // The date isn't touched here.
    if (dataM->currentTime() - lastHarvest(slot) > harvest->cooldown) remoteM->socketM->missions->harvestMission(uint32_t(slot));
}
