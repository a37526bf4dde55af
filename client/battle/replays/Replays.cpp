/*
 * Keeps the replays that came from the server in two tables and plays one of them as a battle
 * between two player slots filled from its record. watch sets the game type, which decides the
 * table that is searched, and restores the default if the replay can't be played. unpackReplay
 * prepares the battle state and both slots before it opens the versus screen, and hands that
 * screen startReplayBattle, which swaps it for the battle's screens.
 */
#include "client/battle/replays/Replays.h"

#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/ReplayReader.h"
#include "client/clans/KrClanData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Answer.h"

#include <ranges>
#include <sstream>

namespace {
using Game = KrDataManager;

/// What a replay says about one of the players.
struct ReplayPlayer {
    uint32_t side;
    // The references point into the replay's record, which has to outlive this struct.
    const std::string& name;
    int32_t level;
    const std::string& flag;
    const SparseList<Ref<KrMechStructure>>& mechs;
    const std::vector<std::string>& skills; // behind a "K"
};

ReplayPlayer playerOf(const KrReplayData& replay, uint32_t side) {
    if (side == 1) return {side, replay.playerName1, replay.level1, replay.flag1, replay.player1MechStructures, replay.player1Skills};
    return {side, replay.playerName2, replay.level2, replay.flag2, replay.player2MechStructures, replay.player2Skills};
}

// Each side needs a mech for every number up to zelmoraPerPlayer. The statuses must not be empty
// because unpackReplay calls front() on both lists.
bool canBePlayed(const KrReplayData& replay) {
    for (uint32_t mechID = 1; mechID <= replay.zelmoraPerPlayer; ++mechID) {
        if (!replay.player1MechStructures[mechID] || !replay.player2MechStructures[mechID]) return false;
    }
    return !replay.status1.empty() && !replay.status2.empty();
}

/// The screens that a replay was chosen on.
std::vector<std::string_view> screensBehindReplay(uint32_t gameSubType) {
    switch (gameSubType) {
    case Game::GAME_SUB_TYPE_REPLAY_REGULAR:
        return {SCR_TOP_BAR};
    case Game::GAME_SUB_TYPE_REPLAY_RANKING_LIST_INSPECT:
    case Game::GAME_SUB_TYPE_REPLAY_CLAN_INSPECT:
        return {SCR_INSPECT_PLAYER};
    case Game::GAME_SUB_TYPE_REPLAY_MENU_CHAT_INSPECT:
    case Game::GAME_SUB_TYPE_REPLAY_TQTV:
        return {SCR_MENU_MULTIPLAYER_INSPECT, SCR_INSPECT_PLAYER};
    default:
        return {};
    }
}

/// Fills a player slot with what the replay says.
void createPlayer(Game& data, uint32_t playerID, const ReplayPlayer& player, uint32_t mechs) {
    data.createProfile(playerID, TextChanges::getCensoredString(player.name), player.level);
    data.startInventory(playerID);
    for (uint32_t mechID = 1; mechID <= mechs; ++mechID)
        data.computerMechs->createMechStructures_playerItemBased(playerID, mechID, player.mechs[mechID], {});
    data.playerMechs->createPlayerData(playerID);

    KrPlayerProfile& profile = *data.playersProfile[playerID];
    profile.updateLevelByItems();
    profile.ladderProgress = player.level;
    profile.battles->onlineRank = profile.battles->overallRank = uint32_t(player.level);
    // The first entry is the "K" that the reader puts in front: K, 5, 0 adds the levels 5 and 0.
    // An empty list passes through drop unharmed.
    for (const std::string& level : player.skills | std::views::drop(1)) profile.skills.add(Value(level).toUint());
    if (player.flag.empty()) return;
    // A flag is kept in a clan's data, so the player gets a clan just to carry it. Using the side
    // as its ID keeps the clans of the two players apart.
    profile.clan->clanID = player.side;
    profile.clan->clanData = make<KrClanData>();
    profile.clan->clanData->flag = player.flag;
}
}

Replays::Replays() = default;
Replays::~Replays() = default;
void Replays::forgetPlayer() { replaysDB_online = replaysDB_inspect = {}; }

const Replays::Table& Replays::replaysDB() const {
    return dataM->gameSubType == KrDataManager::GAME_SUB_TYPE_REPLAY_REGULAR ? replaysDB_online : replaysDB_inspect;
}

void Replays::addOnlineReplayData(const Value& replay, std::string_view kind) {
    // Whatever isn't "online" goes to the inspect table.
    Table& table = kind == "online" ? replaysDB_online : replaysDB_inspect;
    const auto record = readReplay(replay, *dataM.get());
    const auto known = table[record->replayID];
    // The new record replaces a known one with the same ID, so the mark has to be carried over, or
    // else taken from the local store.
    record->watched = (known && known->watched) || dataM->localStores->isReplayWatched(record->replayID);
    table.set(record->replayID, record);
}

void Replays::unpackReplay(uint32_t replayID) {
    const auto replay = replaysDB()[replayID];
    // Tested here too, as this method can be called without watch, and the lines below rely on
    // both first statuses.
    if (!replay || !canBePlayed(*replay)) return OvLogger::log("There is no replay that can be played", replayID);
    replay->watched = true;
    dataM->battleState->zelmoraPerPlayer = replay->zelmoraPerPlayer;
    // Assigns a whole new value, so fields that aren't named here go back to their defaults
    // instead of keeping those of an earlier battle.
    dataM->battleState->battleData = {.map = {.stepsTotal = replay->mapStepsTotal},
                                      .player1 = {.currentStep = replay->status1.front().step},
                                      .player2 = {.currentStep = replay->status2.front().step}};
    dataM->battleState->battle_floorBuffsData = readFloorBuffs(*replay);
    for (const uint32_t playerID : {KrDataManager::REPLAY_PLAYER1_ID, KrDataManager::REPLAY_PLAYER2_ID}) {
        // Translates the slot's ID into a side, by which playerOf picks the names, mechs and
        // skills.
        const ReplayPlayer player = playerOf(*replay, KrDataManager::getInterfacePlayerID(playerID));
        createPlayer(*dataM.get(), playerID, player, replay->zelmoraPerPlayer);
    }
    dataM->battleState->battle_replayData = replay;

    constexpr bool IS_ONLINE = false;
    screensM->removeScreen(SCR_VS); // the lobby's waits for a search, with the player's own mech
    screensM->addScreen(SCR_VS, true, "", IS_ONLINE);
    screensM->tell(SCR_VS, "addStartPVEBattleFunction", Answer<>(this, &Replays::startReplayBattle));
    screensM->tell(SCR_VS, "activateScreen");
    screensM->tell(SCR_VS, "battleStarted", dataM->playersData[KrDataManager::REPLAY_PLAYER2_ID]->mechStructures[1]);
    screensM->tell(SCR_VS, "addInstantMultipleMechs");
}

void Replays::watch(uint32_t replayID, uint32_t gameSubType) {
    // Has to come before the lookup: replaysDB goes by gameSubType and would otherwise search the
    // table of the previous game.
    dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_REPLAY, gameSubType);
    const auto replay = replaysDB()[replayID];
    if (replay && canBePlayed(*replay)) return unpackReplay(replayID);
    dataM->setGameTypeAndPlayersToDefault();
    screensM->screenConfirmation()->displayQuestionOrNotification("invalidReplayCode");
}

std::string Replays::GetReplayIDHexCode(uint32_t replayID) {
    constexpr uint32_t SIX_DIGITS = 1000000;
    std::ostringstream code;
    // Both 345678 and 12345678 leave 345678, which is "5464E". The code is therefore at most five
    // digits long, and IDs a million apart share it.
    code << std::hex << std::uppercase << replayID % SIX_DIGITS;
    return code.str();
}

void Replays::startReplayBattle() {
    if (dataM->gameType != KrDataManager::GAME_TYPE_REPLAY)
        return screensM->removeScreen(SCR_VS); // the player has gone elsewhere meanwhile
    screensM->screenNavigation->addBattleScreens();
    // The list depends on where the replay was chosen; for a sub type that it doesn't know it is
    // empty, and nothing more is closed.
    for (const std::string_view name : screensBehindReplay(dataM->gameSubType)) screensM->removeScreen(name);
    const auto hub = screensM->screenTransitionsManager();
    hub->removeCurrentScreen();
    hub->removeMe();
}
