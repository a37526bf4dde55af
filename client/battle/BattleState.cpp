/*
 * Keeps what is known of the battle being set up or fought, and carries the choice of mechs
 * between the server and the versus screen. The flow begins with startPvPPickMechFlow, which
 * stores the battle's ID and shows the opponent's mechs; pickMechs then sends the user's choice
 * under that ID, and the server's confirmation is passed on to the screen. The rest translates
 * steps and directions for a mirrored field and reads a few ladder settings.
 */
#include "client/battle/BattleState.h"

#include "client/arena/InspectionNotes.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/results/UnheardReport.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/utils/SyncRandom.h"

BattleState::BattleState() = default;
// Defined here, where KrReplayData and SyncRandom are complete types; the header only declares
// them, though the class holds a Ref to each.
BattleState::~BattleState() = default;

void BattleState::forgetPlayer() {
    battle_gamePaused = battle_goToChatAfterBattle = battle_inviteToClanAfterBattle = false;
    battle_inBattleInvitation = battle_beganInLobby = false;
    battle_battleID.clear();
    battle_syncData = Value::object();
}

/// An invitation that hasn't led into a battle yet has ended with the last link, and the next battle comes from elsewhere. What the last
/// one has brought may still have to be told.
void BattleState::newPlayerData() {
    // An open battle keeps its invitation flag, and the unheard report waits until new player data
    // comes outside a battle.
    if (screensM->screenNavigation->isBattleOpened()) return;
    battle_inBattleInvitation = false;
    UnheardReport::tellAgain();
}

bool BattleState::isEnemyVehicle() const {
    return battleSubType == KrSinglePlayerManager::ENEMY_TYPE_JEEP || battleSubType == KrSinglePlayerManager::ENEMY_TYPE_TANK;
}

// The mirrored field.

int32_t BattleState::getClientInvertedStep(int32_t step) const {
    // Steps count from 0, hence the - 1: on a field of 10 steps, step 0 becomes 9 and step 3
    // becomes 6. Applying it twice gives the first step again, so it serves both from server to
    // screen and back.
    return battle_clientInverted ? battleData.map.stepsTotal - 1 - step : step;
}

std::string_view BattleState::getClientInvertedDirection(std::string_view direction) const {
    if (!battle_clientInverted) return direction;
    // When mirrored, whatever isn't "left" becomes "left", so pass only the two known words.
    return direction == "left" ? "right" : "left";
}

// Picking mechs.

void BattleState::startPvPPickMechFlow(std::string_view battleID, const std::vector<Ref<KrMechStructure>>& opponentMechs) {
    // Must be stored before the user can choose, as pickMechs sends this ID along.
    battle_battleID = battleID;
    dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP, KrDataManager::GAME_SUB_TYPE_NONE, "startPvPPickMechFlow");
    battleType = KrSinglePlayerManager::BATTLE_TYPE_REGULAR;
    const auto versus = screensM->getScreen(SCR_VS);
    if (!versus || !versus->isVisible()) { // it is while an opponent is searched for; the lobby's hidden one waits for a search
        battle_inBattleInvitation = true;
        // Removed before it is added, so that the flow gets a new screen instead of the lobby's
        // hidden one. The messages below find the screen by SCR_VS and so have to come after both
        // calls.
        screensM->removeScreen(SCR_VS);
        screensM->addScreen(SCR_VS);
        screensM->tell(SCR_VS, "activateScreen");
        constexpr uint32_t RIGHT = 2;
        const auto& known = dataM->chatData->playersData;
        // The opponent of an invitation is looked up by the player ID last noted for inspection.
        // If the chat data doesn't know that player, the screen opens without an introduction.
        if (const auto friendly = known.find(dataM->inspectionNotes->onlinePlayersInspect_playerID); friendly != known.end())
            screensM->tell(SCR_VS, "introduceAs", RIGHT, friendly->second.playerName, int32_t(friendly->second.ladderProgress));
        screensM->removeScreen(SCR_CONFIRMATION);
    }
    // Reached on both paths, with the search's visible screen or the one just added.
    screensM->tell(SCR_VS, "startPickMechFlow", opponentMechs);
    battle_isCurrentBattlePvPWithPickMechs = true;
}

void BattleState::pickMechs(const std::vector<uint32_t>& mechIDs) { remoteM->battle->battle_pickMechs(battle_battleID, mechIDs); }
void BattleState::notifyServerConfirmedPickMechSelection() { screensM->tell(SCR_VS, "notifyMechSelectionConfirmed"); }

int32_t BattleState::get1v1to2v2TransitionRank() const { return dataM->getGeneralSetting("1v1to2v2transitionRank", 0).toInt(); }
int32_t BattleState::getTopRankBattlesMinimumRank() const { return dataM->getGeneralSetting("minLadderRankForTopRankBattles", 5).toInt(); }
int32_t BattleState::getTopRankBattlesMechsPerPlayer() const { return dataM->getGeneralSetting("topRankBattlesMechsPerPlayer", 2).toInt(); }
