#pragma once

#include "client/common/SparseList.h"
#include "client/managers/shop/InventorySizeState.h"
#include "client/managers/shop/KrPlayerChainDiscountStatus.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <map>

class KrClanBossData;
class KrClanData;
class KrClanMemberData;
class KrLevelUpData;
class KrMissionMechStats;
class KrMissionServerToClientStats;
class KrPlayerItemData;
class KrStarterPackData;
class KrWorldMapLocationData;

/// The account of the player in one slot: identity, currencies, standing, settings, clan, offers and campaign.
/// Items and mechs are in `KrPlayerData`. Dates are the server's seconds.
class KrPlayerProfile final : public Object {
public:
    KrPlayerProfile();
    ~KrPlayerProfile() override;

    // Identity and account.
    uint32_t playerID = 0; ///< the player slot
    std::string playerName;
    std::string userName; ///< of the session, for the online player
    uint32_t userID = 0;  ///< the account on the server
    std::string geo;      ///< country code
    bool isAdmin = false;
    bool facebook = false;
    std::string avatarLink;
    std::string dRegistration;
    std::string lastDevice; ///< "2" for a phone, "0" for any other
    std::string rateStatus; ///< "V" rated, "D" later, "X" declined, "" never asked
    bool ageVerification = false;
    bool didOptInToBeta = false;
    uint32_t nameChanges = 0;
    int32_t tutorialLevel = 0;
    bool watchedOpeningSequenceThisSession = false;
    uint32_t initialSelectedMechID = 1;
    uint32_t lastSelectedMechsPerBattle = 1;
    bool allowBattleChatMessages = true;
    bool expandedInventorySortingMessageDisplayed = false;
    uint32_t dailyLoginStreak = 0;
    double playTime = 0; ///< seconds
    double firstSessionDate = 0;
    double lastNewsID = 0; ///< the start date of the newest news seen
    double lastNewsIDBeforeLogin = 0;
    uint32_t contentPackID = 0;

    // Currencies. Tokens are bonus and supporter tokens together; whoever gives some adds them to `tokens` and `tokens_bonus`.
    int32_t gold = 0;
    int32_t tokens = 0;
    int32_t tokens_supporter = 0; ///< bought
    int32_t tokens_bonus = 0;     ///< given
    uint32_t battleCredits = 0;
    uint32_t arenaCoins = 0;
    uint32_t clanCoins = 0;
    uint32_t nukes = 0;
    int32_t lastGoldGained = 0, lastXPGained = 0, lastArenaCoinsGained = 0, lastNukesGained = 0; ///< by the last battle or mission
    uint32_t tokensSpent = 0, tokensBought = 0;                                                  ///< ever
    double timeToFirstPayment = 0;
    double gotFreeTokensDate = 0;
    void removeFromTokens(uint32_t amount); ///< the given ones first
    void setBattleCredits(int32_t amount, std::string_view source = "");

    // Experience and level.
    int32_t XP() const { return _XP; }
    void setXP(int32_t XP); ///< capped by the server's setting
    void addXP(int32_t XP) { setXP(_XP + XP); }
    int32_t maxXPAllowed() const; ///< 0 or less without a cap
    int32_t level = 0;
    int32_t lastLevel = 0;   ///< before the last change
    double levelByItems = 0; ///< for matchmaking
    double levelByItems_noLimitation = 0;
    Ref<KrLevelUpData> levelUpData; ///< not presented yet
    bool hasPandingLevelUp() const;
    void updateLevelByItems();

    // Ladder and battles.
    int32_t ladderProgress = 0;
    int32_t lastLadderProgress = 0; ///< before the last change
    uint32_t currentSeasonHighestLadderProgress = 0;
    uint32_t overallRank = 0;
    uint32_t onlineRank = 0;
    uint32_t rankingListPosition = 0;
    uint32_t pvpInitialRankingListPosition = 0, pvpFinalRankingListPosition = 0; ///< before and after the last battle
    uint32_t ladderWins = 0;
    uint32_t onlineWins = 0, onlineBattles = 0;
    uint32_t winsVSComputer = 0, battlesVSComputer = 0;
    uint32_t winsTotal = 0;
    uint32_t winningStreakVSComputer = 0, losingStreakVSComputer = 0;
    int32_t winLossStreak = 0; ///< losses in a row when negative
    std::string lastBattleResult;
    uint32_t totalGoldGained = 0, totalXPGained = 0;
    uint32_t playersJoinedByInvitation = 0;
    void updateWinsTotal() { winsTotal = winsVSComputer + onlineWins; }

    // Game settings, a digit each: "music", "sound", "breathing", "particles", "quality", "seePerks".
    std::string gameSettings = "11100000"; ///< "" when the server sent none: the usual ones are then read
    int32_t getSetting(std::string_view name);
    bool getSettingAsBoolean(std::string_view name) { return getSetting(name) == 1; }
    void setSetting(std::string_view name, int32_t value);

    // Free packages, boxes and shop.
    std::vector<uint32_t> freePackages; ///< ids of boxes, one entry a box
    uint32_t freeItemBoxes = 0;         ///< timed ones that can be claimed
    double gotFreeItemBox = 0;          ///< when the next one began to be counted
    uint32_t fortuneBoxFreeBoxCount = 0;
    uint32_t itemBoxesBought_guest = 0;
    std::map<std::string, uint32_t, std::less<>> shopMechsBought; ///< by shop package
    std::vector<KrPlayerChainDiscountStatus> chainDiscountsStatus;
    uint32_t itemsExtraChanceStartDate = 0;
    InventorySizeState inventorySizeState;
    std::vector<uint32_t> newItemsPurchased; ///< player item ids that lists mark as new
    bool hasPerks = false;
    void setFreePackages(std::string_view text);
    void addFreePackages(const std::vector<uint32_t>& ids); ///< publishes the new list, as does removing
    void removeFreePackage(uint32_t id);
    std::string getFreePackagesString() const;
    uint32_t getFreePackageAmount(uint32_t id) const;
    void setChainDiscountsStatus(const Value& list);
    void addNewChainDiscountStatus(int32_t gachaMachineID);
    void removeChainDiscountStatus(int32_t gachaMachineID);

    std::vector<Value> notifications; ///< as the server sent them
    void addNotificationsData(const Value& list);
    SparseList<uint32_t> skills; ///< levels of the arena skills by skill id

    // Clan (KrPlayerProfileClan.cpp).
    uint32_t clanID = 0; ///< 0 without a clan; the answers below are then empty
    Ref<KrClanData> clanData;
    uint32_t clan_tryingToJoinClanID = 0;
    uint32_t clan_winsRewardGold = 0;
    uint32_t clan_arenaPoints = 0;
    uint32_t clan_joinType = 0;
    uint32_t clan_requiredRankToJoin = 0;
    std::vector<Ref<KrClanMemberData>> clan_playersRequestedToJoin;
    void updateClanData(const Value& serverClan);
    bool isInClan() const { return clanID > 0; }
    bool isClanLeader() const;
    std::string clanName() const;
    std::string clanFlag() const;
    std::string leaderName() const;
    uint32_t clanLeaderID() const;
    uint32_t clanLadderProgress() const;
    int32_t clanMembers() const;
    int32_t clanLadderBattles() const;
    int32_t clanLadderWins() const;
    Ref<KrClanMemberData> getClanMemberByPlayerID(uint32_t playerID) const;
    void updateMemberOnlineStatus(uint32_t playerID, bool online);

    // Clan boss.
    Ref<KrClanBossData> clanBossData;
    uint32_t clan_bossTickets = 0;
    uint32_t clan_bossHP = 0;
    uint32_t clan_bossBattlesDoneToday = 0;
    uint32_t clan_bossCoinsToCollect = 0;
    uint32_t clan_bossDamageDealtInLastBattle = 0;
    void initClanBossData(const Value& data, const Value& fallback = {});
    void clan_collectBossCoins();
    bool hasClanBoss() const;
    bool hasClanBossPreview() const;
    bool hasClanBossReward() const;
    bool isClanBossAlive() const;
    bool isClanBossActive() const;
    bool isClanBossLastActiveDay() const;
    bool isClanBossCollectingTicketsPhase() const;
    bool clanHasEnoughBossTickets() const;
    uint32_t clanBossTickets() const;
    uint32_t clanBossHP() const;
    uint32_t clan_bossBattlesLeft() const;
    uint32_t clanBossDataEndDate() const;
    uint32_t clanBossActiveTimeLeft() const; ///< seconds
    uint32_t clanBossActiveFullDaysLeft() const;
    uint32_t clanBossInactiveTimeLeft() const;
    uint32_t clanBossTimeLeft() const { return clanBossActiveTimeLeft(); }

    // Starter packs on offer (KrPlayerProfileStarterPack.cpp).
    Ref<KrStarterPackData> starterPackData;
    Ref<KrStarterPackData> postMythicalStarterPackData;
    int32_t pendingStarterPackMech = 0;    ///< above 0: bought and not yet redeemed
    Value improveYourMechStarterPackOffer; ///< item changes that the server proposes
    void setStarterPackData(const Value& serverPack);
    void setPostMythicalStarterPackData(const Value& serverPack);
    void createStarterPackDataOverride(std::string_view product, double priceFactor, double countFactor, uint32_t startDate,
                                       uint32_t duration);

    // Campaign (KrPlayerProfileCampaign.cpp). A location's progress is one of the campaign's MAP_PROGRESS characters, or 0 for none.
    using MapProgress = SparseList<char>;                                         ///< by mission slot
    std::map<uint32_t, std::map<std::string, char, std::less<>>> dungeonProgress; ///< by story, then "LOCATION_MODE"
    int32_t currentStoryID = -1;
    int32_t showEpilogueForMode = -1; ///< a mode whose ending is due
    uint32_t missionsCompleted = 0;
    uint32_t missionsCompletedAtLastChallenge = 0;
    int32_t nextMissionBonus = 0; ///< a MISSION_BONUS of the campaign
    std::map<int32_t, double> lastHarvestingDatesByMissionSlot;
    bool wonLastBattleVSComputer = false;
    bool abortCurrentMission = false; ///< the server refused a battle that was won
    uint32_t campaignWins = 0, campaignLosesStreak = 0;

    MapProgress& getMapProgress(uint32_t storyID, uint32_t mode); ///< an error for stories without one, as the raid
    MapProgress& getNormalMapProgress(uint32_t storyID) { return getMapProgress(storyID, 0); }
    void setMapProgress(uint32_t storyID, std::string_view text, uint32_t mode = 0);
    void updateMissionProgress(uint32_t storyID, int32_t slot, char progress, uint32_t mode);
    void updateCurrentMissionProgress(uint32_t storyID, char progress);
    char getCurrentMissionProgress(uint32_t storyID);
    void setDungeonsProgress(const Value& progress);
    char getDungeonProgress(uint32_t storyID, uint32_t locationID, uint32_t mode) const;

    int32_t currentMissionSlot() const { return _currentMissionSlot; } ///< -1 for none
    void setCurrentMissionSlot(int32_t slot) { _currentMissionSlot = slot; }
    uint32_t currentMissionMode() const { return _currentMissionMode; }
    void setCurrentMissionMode(uint32_t mode) { _currentMissionMode = mode; }
    void resetMissionSlotAndMode();
    Ref<KrWorldMapLocationData> getCurrentMission(uint32_t storyID = 0) const;
    int32_t getLastSelectedMissionSlot(uint32_t storyID) const;
    uint32_t getLastMissionMode(uint32_t storyID, int32_t slot) const;
    void setLastSelectedMissionSlotAndMode(uint32_t storyID, int32_t slot, uint32_t mode);

    // The running mission. Positions count the squares of its base map.
    struct StartPosition {
        int32_t player1Step = 0;
        int32_t player2Step = 0;
        bool isSet = false;
    };
    int32_t missionID = 0;             ///< 0 for none
    uint32_t missionCurrentMechID = 0; ///< from 1
    std::string mission_layout;
    int32_t mission_startingPosition = 0, mission_playerPosition = 0;
    uint32_t mission_themeID = 0;
    std::string mission_flag;
    uint32_t mission_rows = 0, mission_columns = 0;
    int32_t mission_gold = 0;
    int32_t mission_xp = 0;
    uint32_t mission_difficulty = 0; ///< 1 to 3
    uint32_t mission_colorID = 0;    ///< of the enemies
    uint32_t mission_mode = 0;
    std::vector<Ref<KrMissionMechStats>> mission_mechStats; ///< mech 1 first
    std::vector<int32_t> mission_progress;                  ///< squares cleared
    std::vector<std::string> mission_upgrades;              ///< codes of those held, the oldest first
    std::vector<Value> mission_loot;
    SparseList<StartPosition> mission_startPositions; ///< of the first battle on a square
    std::map<int32_t, std::vector<Ref<KrPlayerItemData>>> mission_computerItems;
    std::vector<int32_t> mission_damagedEnemies;
    void updateMissionData(const KrMissionServerToClientStats& stats);
    void clearMissionData();
    Ref<KrMissionMechStats> missionCurrentMechStats() const;
    uint32_t missionMechsAlive() const;
    uint32_t getMissionLiveMechID() const;

private:
    struct MissionChoice {
        int32_t slot = -1;
        SparseList<uint32_t> modes; // by slot
    };

    int32_t _XP = 0;
    int32_t _currentMissionSlot = -1;
    uint32_t _currentMissionMode = 0;
    std::map<std::pair<uint32_t, uint32_t>, MapProgress> _mapProgress; // by story and mode
    std::map<uint32_t, MissionChoice> _lastSelectedMissions;           // by story, for this run only
};
