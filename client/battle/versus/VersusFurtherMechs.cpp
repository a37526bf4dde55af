/*
 * Adds the second and third mechs of each side behind the first ones, for battles that show whole
 * teams at once. The number per side is settled first and stored in the screen, where other parts
 * read it. Then each mech is built, slides in beside the front one, stays a while and leaves by
 * itself, timed by its side and its place.
 */
#include "client/battle/versus/VersusFurtherMechs.h"

#include "client/battle/BattleState.h"
#include "client/battle/versus/KrScreenVS.h"
#include "client/battle/versus/VersusMechs.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/mech/view/KrMechView.h"
#include "client/missions/KrMissionMechStats.h"

namespace {
constexpr double LOWER = 10, FARTHER = 50; // than the first mech, for each place

/// The player's other mechs, beside the one that stands in front.
std::vector<uint32_t> furtherSlots(uint32_t mechsPerPlayer, uint32_t currentMechID) {
    // With two mechs it is simply the other one. With three, the two that remain keep their order:
    // 3 in front gives 1 and 2, while 1, or 0 for none yet, gives 2 and 3.
    if (mechsPerPlayer == 2) return {currentMechID == 2 ? 1U : 2U};
    if (currentMechID == 2) return {1, 3};
    if (currentMechID == 3) return {1, 2};
    return {2, 3};
}
}

void VersusFurtherMechs::addInstantMultipleMechs() {
    const PlayerCampaign& campaign = *dataM->myProfile()->campaign;
    const bool isReplay = dataM->gameType == KrDataManager::GAME_TYPE_REPLAY;
    // A reference, so each assignment below also changes what timeForThreeMechs sees.
    uint32_t& count = screen.mechsPerPlayer = 2;
    if (isReplay || dataM->raidData->isRaidInProgress())
        count = dataM->battleState->zelmoraPerPlayer;
    else if (campaign.currentStoryID == int32_t(KrSinglePlayerManager::STORY_ID_CAMPAIGN_3V3))
        count = 3;
    if (count < 2) return;

    const uint32_t inFront = isReplay ? 1 : campaign.missionCurrentMechID;
    uint32_t place = 0;
    for (const uint32_t slot : furtherSlots(count, inFront)) {
        ++place; // also that of a destroyed one
        // The stats count from 0 and the slots from 1. A slot without stats counts as not alive,
        // and the size is checked before the access.
        const bool isAlive = slot <= campaign.mission_mechStats.size() && campaign.mission_mechStats[slot - 1]->hp > 0;
        if (isReplay || isAlive) addInstantMech(1, slot, place);
    }
    for (uint32_t slot = 2; slot <= count; ++slot) addInstantMech(2, slot, slot - 1);
}

void VersusFurtherMechs::addInstantMech(uint32_t side, uint32_t slot, uint32_t place) {
    const auto mech = dataM->playersData[side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID]->mechStructures[slot];
    if (!mech) return;
    constexpr double FULL_SIZE = 1;
    // Filed under the place and not under the mech's slot, as number 1 belongs to the mech in
    // front. With slot 3 in front, slots 1 and 2 are filed as 2 and 3.
    screen.mechs->create(side, place + 1, *mech, KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, FULL_SIZE,
                         [=, this](KrMechView& view) { instantMechBuilt(view, side, place); });
}

void VersusFurtherMechs::instantMechBuilt(KrMechView& view, uint32_t side, uint32_t place) {
    VersusMechs& mechs = *screen.mechs;
    if (side == 2) VersusMechs::mirror(view);
    // At the bottom of the holder, so it comes up behind whatever stands there already.
    mechs.holder(side).addChildAt(&view, 0);
    mechs.stand(view, side);
    // Place 1 stands 10 lower and 50 farther out than the first mech, place 2 stands 20 lower and
    // 100 farther out.
    view.moveBy(0, LOWER * place);
    const double x = mechs.mainX(side);
    move(view)
        .seconds(0.4)
        .delay((side == 1 ? 0.2 : 0.6) + (place == 2 ? 0.2 : 0))
        .from(X, x + outwards(side) * MECH_X_DISTANCE)
        .to(X, x + outwards(side) * FARTHER * place)
        .then([=, this, &view] { instantMechAnimInCompleted(view, side, place); });
}

void VersusFurtherMechs::instantMechAnimInCompleted(KrMechView& view, uint32_t side, uint32_t place) {
    // On side 1, place 1 arrives at 0.6 s and leaves at 1.9 s; place 2 arrives at 0.8 s and leaves
    // at 1.7 s, so the outer one goes first. Three mechs against the computer get the same extra
    // second as the frame's close.
    const double stay = (side == 1 ? 1.3 : 1) - (place == 2 ? 0.4 : 0) + timeForThreeMechs();
    move(view).seconds(0.45).delay(stay).to(X, screen.mechs->mainX(side) + outwards(side) * MECH_X_DISTANCE);
}
