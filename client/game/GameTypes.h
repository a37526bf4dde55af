#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"

class KrItemData;
class KrPlayerData;
class KrPlayerItemData;
class KrPlayerProfile;

/// Who plays: the kind of game that is running, and the seven player slots with what each holds.
class GameTypes : protected virtual ManagerAccess {
public:
    static constexpr uint32_t GAME_TYPE_NONE = 0, GAME_TYPE_TUTORIAL = 1, GAME_TYPE_TUTORIAL_PVE = 2, GAME_TYPE_DEFAULT = 3,
                              GAME_TYPE_REPLAY = 4, GAME_TYPE_PVE = 5, GAME_TYPE_PVP = 6, GAME_TYPE_PVE_ON_SERVER = 7,
                              GAME_TYPE_CLAN_WAR = 8;
    static constexpr uint32_t GAME_SUB_TYPE_NONE = 0, GAME_SUB_TYPE_PVP_DEFAULT = 1, GAME_SUB_TYPE_PVP_BATTLE_INVITATION = 2,
                              GAME_SUB_TYPE_PVP_BOT = 3;
    static constexpr uint32_t GAME_SUB_TYPE_REPLAY_RANKING_LIST_INSPECT = 1, GAME_SUB_TYPE_REPLAY_CLAN_INSPECT = 2,
                              GAME_SUB_TYPE_REPLAY_MENU_CHAT_INSPECT = 3, GAME_SUB_TYPE_REPLAY_TQTV = 4, GAME_SUB_TYPE_REPLAY_REGULAR = 5,
                              GAME_SUB_TYPE_REPLAY_RAID_LEADERBOARD_INSPECT = 6;
    static constexpr uint32_t LOCAL_PLAYER_ID = 1, LOCAL_OPPONENT_ID = 2, ONLINE_PLAYER_ID = 3, ONLINE_OPPONENT_ID = 4,
                              REPLAY_PLAYER1_ID = 5, REPLAY_PLAYER2_ID = 6, INSPECT_PLAYER_ID = 7;

    GameTypes();
    ~GameTypes();

    uint32_t gameType = GAME_TYPE_NONE;
    uint32_t gameSubType = GAME_SUB_TYPE_NONE;
    uint32_t player1PlayerID = 0;    ///< who stands on the left now: the user, or somebody in a replay; 0 for nobody
    uint32_t player2PlayerID = 0;    ///< the opponent's slot now
    RecordTable<KrItemData> itemsDB; ///< the catalogue in use: the built-in one or the server's

    // By player slot.
    SparseList<Ref<KrPlayerProfile>> playersProfile;
    SparseList<Ref<KrPlayerData>> playersData;
    SparseList<RecordTable<KrPlayerItemData, uint32_t>> playersInventory; ///< what `createPlayerData` builds a player's data from
    SparseList<uint32_t> playersItemIDCounter;                            ///< the next id for what the client adds to an inventory

    // The user's own, also while a replay shows two others.
    uint32_t myPlayerID() const; ///< the slot, 0 for none
    Ref<KrPlayerProfile> myProfile() const;
    Ref<KrPlayerData> myPlayerData() const;
    bool hasPlayerProfile() const;

    /// The caller is named for whoever reads the log.
    void setGameTypeAndPlayers(uint32_t gameType, uint32_t gameSubType = 0, std::string_view caller = "");
    void setGameTypeAndPlayersToDefault();
    void createProfile(uint32_t playerID, std::string_view name, int32_t level);
    bool playingVSComputer() const;
    static uint32_t getInterfacePlayerID(uint32_t playerID); ///< the side that shows a slot: 1 the user's, 2 the opponent's
    static int32_t chooseRandomItemIDFromItemIDList(const std::vector<int32_t>& itemIDs); ///< 0 when there is none

private:
    void setPlayers(uint32_t player, uint32_t opponent);
};
