/*
 * Holds which game is being played, by whom, and with which item catalogue, and creates the
 * players' profiles. setGameTypeAndPlayers is the switch: the type decides the pair of player ids
 * and the catalogue, and myProfile and myPlayerData then look up by those ids. Call it before code
 * that relies on the current player or on the type, as createProfile does for clan wars. Profiles
 * are replaced rather than updated, with a few values carried over from the previous one.
 */
#include "client/game/GameTypes.h"

#include "client/account/PlayerAccount.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/war/ClanWarPlayerData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/utils/OvLogger.h"
#include "client/utils/RandomUtils.h"

namespace {
/// What the player has chosen in this run, and the server doesn't know.
void takeOver(const KrPlayerProfile& before, KrPlayerProfile& profile) {
    // Only for the online player, whose profile is made anew. A field left out here falls back to
    // its initial value each time that happens, so add new ones that live only in this run.
    profile.lastSelectedMechsPerBattle = before.lastSelectedMechsPerBattle;
    profile.account->allowBattleChatMessages = before.account->allowBattleChatMessages;
    profile.account->watchedOpeningSequenceThisSession = before.account->watchedOpeningSequenceThisSession;
    profile.shop->newItemsPurchased = before.shop->newItemsPurchased;
    profile.campaign->goOnFrom(*before.campaign);
}
}

GameTypes::GameTypes() = default;
GameTypes::~GameTypes() = default;

// In a replay with its own players, "me" is still the online player, not the first player on the
// screen.
uint32_t GameTypes::myPlayerID() const { return player1PlayerID == REPLAY_PLAYER1_ID ? ONLINE_PLAYER_ID : player1PlayerID; }
Ref<KrPlayerProfile> GameTypes::myProfile() const { return playersProfile[myPlayerID()]; }
Ref<KrPlayerData> GameTypes::myPlayerData() const { return playersData[myPlayerID()]; }
// Other methods use myProfile without a test, so ask this when there may be no player yet; id 0
// means that none is chosen.
bool GameTypes::hasPlayerProfile() const { return player1PlayerID > 0 && myProfile(); }

void GameTypes::setGameTypeAndPlayers(uint32_t newGameType, uint32_t newGameSubType, std::string_view caller) {
    // Only a change of type is logged, but the rest runs even for the same type, which renews the
    // subtype, players and catalogue.
    if (newGameType != gameType) OvLogger::log("game type", newGameType, caller);
    gameType = newGameType;
    gameSubType = newGameSubType;
    switch (gameType) {
    case GAME_TYPE_NONE:
        setPlayers(0, 0);
        itemsDB = dataM->itemCatalogues->itemsDB_local;
        break;
    case GAME_TYPE_TUTORIAL:
    case GAME_TYPE_TUTORIAL_PVE:
        setPlayers(LOCAL_PLAYER_ID, LOCAL_OPPONENT_ID);
        itemsDB = dataM->itemCatalogues->itemsDB_local;
        dataM->itemCatalogues->setItemsCategoriesData(false);
        break;
    case GAME_TYPE_REPLAY: // with the catalogue that is in use
        // A range test, so it depends on the order of these constants: a subtype numbered between
        // the two counts as an inspection. Other replays keep the players already set.
        if (gameSubType >= GAME_SUB_TYPE_REPLAY_RANKING_LIST_INSPECT && gameSubType <= GAME_SUB_TYPE_REPLAY_RAID_LEADERBOARD_INSPECT)
            setPlayers(REPLAY_PLAYER1_ID, REPLAY_PLAYER2_ID);
        break;
    case GAME_TYPE_DEFAULT:
    case GAME_TYPE_PVE:
    case GAME_TYPE_PVP:
    case GAME_TYPE_PVE_ON_SERVER:
    case GAME_TYPE_CLAN_WAR:
        setPlayers(ONLINE_PLAYER_ID, ONLINE_OPPONENT_ID);
        itemsDB = dataM->itemCatalogues->itemsDB_online;
        // Both calls come after the online ids and catalogue have been set.
        KrSpecialOffersManager::gi()->refreshSpecialOffersBoostIDs();
        dataM->contentPackResolver->setLastStatusData();
        break;
    }
}

void GameTypes::setPlayers(uint32_t player, uint32_t opponent) {
    player1PlayerID = player;
    player2PlayerID = opponent;
}

void GameTypes::setGameTypeAndPlayersToDefault() {
    setGameTypeAndPlayers(tutorialM->isTutorialActive() ? GAME_TYPE_TUTORIAL : GAME_TYPE_DEFAULT, GAME_SUB_TYPE_NONE, "default");
}

void GameTypes::createProfile(uint32_t playerID, std::string_view name, int32_t level) {
    const auto profile = make<KrPlayerProfile>();
    profile->playerID = playerID;
    profile->playerName = name;
    profile->level = profile->lastLevel = level;
    // The old profile is still in the table at this point, because the new one replaces it only at
    // the end. Slot and mode of the mission carry over for every player id.
    if (const auto previous = playersProfile[playerID]) {
        profile->campaign->setCurrentMissionSlot(previous->campaign->currentMissionSlot());
        profile->campaign->setCurrentMissionMode(previous->campaign->currentMissionMode());
        if (playerID == ONLINE_PLAYER_ID) takeOver(*previous, *profile);
    }
    // Depends on the game type being set to clan war before the opponent's profile is created. If
    // the war has no data for that opponent, the skills stay empty.
    if (playerID == ONLINE_OPPONENT_ID && gameType == GAME_TYPE_CLAN_WAR) {
        const KrClanWarsManager& war = *dataM->clanWarsM;
        if (const auto enemy = war.getPlayerData(war.currentOpponentPlayerID, KrClanWarsManager::ALIGNMENT_ENEMY_CLAN))
            for (const uint32_t skillLevel : enemy->skills) profile->skills.add(skillLevel);
    }
    playersProfile.set(playerID, profile);
}

// A PvP game counts only with the bot subtype. PvE on the server and clan wars answer false.
bool GameTypes::playingVSComputer() const {
    return gameType == GAME_TYPE_TUTORIAL_PVE || gameType == GAME_TYPE_PVE ||
           (gameType == GAME_TYPE_PVP && gameSubType == GAME_SUB_TYPE_PVP_BOT);
}

// Folds the pairs of local, online and replay ids onto the two sides of the screen: odd ids become
// 1, even ones 2. Zero and ids above the last replay id come back unchanged.
uint32_t GameTypes::getInterfacePlayerID(uint32_t playerID) {
    if (playerID == 0 || playerID > REPLAY_PLAYER2_ID) return playerID;
    return playerID % 2 ? 1 : 2;
}

int32_t GameTypes::chooseRandomItemIDFromItemIDList(const std::vector<int32_t>& itemIDs) {
    // An empty list gives 0 in place of an id, so that no element is drawn from nothing.
    return itemIDs.empty() ? 0 : RandomUtils::chooseRandomElement(itemIDs);
}
