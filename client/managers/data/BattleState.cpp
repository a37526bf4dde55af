/*
 * Mirrors steps and directions for a client that sees the field from the other side, sets up
 * tutorial missions on the device, and leads the user through picking mechs for a PvP battle. A
 * local mission combines a layout with the stats of the selected mech, goes into the user's
 * profile and is then saved as guest data. Picking begins with startPvPPickMechFlow, which keeps
 * the battle's ID. pickMechs sends that same ID with the choice, so it has to come later, and the
 * server's confirmation is passed on to the SCR_VS screen.
 */
#include "client/managers/data/BattleState.h"

#include "client/data/KrItemData.h"
#include "client/data/KrMechStructure.h"
#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/data/KrPlayerProfile.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/managers/singlePlayer/KrMissionServerToClientStats.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"
#include "client/managers/socket/KrRemoteManager.h"
#include "client/managers/tutorial/KrTutorialManager.h"
#include "client/utils/RandomUtils.h"

namespace {
using Campaign = KrSinglePlayerManager;

/// What the user's selected mech brings into a mission.
Ref<KrMissionMechStats> selectedMechStats(const KrDataManager& data) {
    const auto user = data.myPlayerData();
    const auto stats = make<KrMissionMechStats>();
    std::vector<Ref<KrPlayerItemData>> mounted;
    for (const auto& playerItem : user->items) {
        // Skips items that are mounted on another mech or on none.
        if (playerItem->equipped != user->selectedMechID) continue;
        mounted.push_back(playerItem);
        const auto item = data.itemsDB[playerItem->itemID];
        // Other kinds, such as weapons, add nothing to these sums, but they are already in the
        // mounted list and so count towards the overload penalty.
        if (item->type != KrMechStructure::TORSO && item->type != KrMechStructure::LEG && item->type != KrMechStructure::MODULE) continue;
        stats->hpMax += item->HPBase;
        stats->energy += item->energyBase;
        stats->energyRegeneration += item->energyAddon;
        stats->heat += item->heatBase;
        stats->heatCooling += item->heatAddon;
        stats->bullets += item->bullets;
        stats->rockets += item->rockets;
    }
    // The right side runs first: with 1000 summed up and a penalty of 150, hpMax becomes 850 and
    // hp takes the same 850, so the mech starts at full health.
    stats->hp = stats->hpMax -= data.getOverloadHPPenalty(mounted, true);
    return stats;
}
}

// The mirrored field.

int32_t BattleState::getClientInvertedStep(int32_t step) const {
    // Steps count from 0. With 10 steps in all, 0 becomes 9 and 3 becomes 6; a second call turns
    // them back.
    return battle_clientInverted ? battleData.map.stepsTotal - 1 - step : step;
}

std::string_view BattleState::getClientInvertedDirection(std::string_view direction) const {
    if (!battle_clientInverted) return direction;
    // When mirrored, whatever is not "left" comes out as "left", so callers must pass one of the
    // two words.
    return direction == "left" ? "right" : "left";
}

// Missions.

uint32_t BattleState::getCurrentMissionMechsPerPlayer() const {
    // The story ID is used directly as an index, so the table needs an entry for each story a
    // profile can be in.
    return tutorialM->isTutorialActive() ? 1 : Campaign::MECHS_PER_STORY_ID.at(size_t(dataM->myProfile()->currentStoryID));
}

void BattleState::createMissionLocally(int32_t missionSlot, uint32_t difficulty) {
    constexpr int32_t LAST_TUTORIAL_SLOT = 2;
    const Campaign& campaign = *dataM->singlePlayerM;
    // Slots 0 to 2 have a fixed layout each; from slot 3 on, one of the difficulty's regular
    // layouts is drawn at random.
    const auto layout = missionSlot <= LAST_TUTORIAL_SLOT ? campaign.missionLayouts_tutorial[missionSlot]
                                                          : RandomUtils::chooseRandomElement(campaign.missionLayouts_regular[difficulty]);
    const auto mission = make<KrMissionServerToClientStats>();
    // Mission IDs start at 1 and slots at 0, so slot 2 holds mission 3.
    mission->missionID = missionSlot + 1;
    mission->difficulty = difficulty;
    mission->rows = layout.rows;
    mission->columns = layout.columns;
    mission->layout = layout.layout;
    mission->playerPosition = mission->startingPosition = layout.startLocation;
    // One entry is enough, as getCurrentMissionMechsPerPlayer gives 1 during the tutorial.
    mission->mechsStats = {selectedMechStats(*dataM.get())};

    const auto user = dataM->myProfile();
    user->setCurrentMissionSlot(missionSlot);
    user->updateMissionData(*mission);
    // Comes last, so that the slot and the mission are both in the profile when it is saved.
    dataM->saveGuestData("createMissionLocally");
}

BattleState::BattleKind BattleState::getTargetBattleType() { return {Campaign::BATTLE_TYPE_REGULAR, ""}; }

// Picking mechs.

void BattleState::startPvPPickMechFlow(std::string_view battleID, const std::vector<Ref<KrMechStructure>>& opponentMechs) {
    battle_battleID = battleID;
    dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP, KrDataManager::GAME_SUB_TYPE_NONE, "startPvPPickMechFlow");
    battleType = Campaign::BATTLE_TYPE_REGULAR;
    if (!screensM->isScreenOpened(SCR_VS)) { // it is while an opponent is searched for
        battle_inBattleInvitation = true;
        screensM->addScreen(SCR_VS);
        screensM->tell(SCR_VS, "activateScreen");
        screensM->removeScreen(SCR_CONFIRMATION);
    }
    // Reaches the screen in both cases, whether it was open already or has just been added above.
    screensM->tell(SCR_VS, "startPickMechFlow", opponentMechs);
    battle_isCurrentBattlePvPWithPickMechs = true;
}

void BattleState::pickMechs(const std::vector<uint32_t>& mechIDs) { remoteM->battle_pickMechs(battle_battleID, mechIDs); }
void BattleState::notifyServerConfirmedPickMechSelection() { screensM->tell(SCR_VS, "notifyMechSelectionConfirmed"); }

int32_t BattleState::get1v1to2v2TransitionRank() const { return dataM->getGeneralSetting("1v1to2v2transitionRank", 0).toInt(); }
int32_t BattleState::getTopRankBattlesMinimumRank() const { return dataM->getGeneralSetting("minLadderRankForTopRankBattles", 5).toInt(); }
int32_t BattleState::getTopRankBattlesMechsPerPlayer() const { return dataM->getGeneralSetting("topRankBattlesMechsPerPlayer", 2).toInt(); }
