#pragma once

#include "client/common/SparseList.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class KrLevelUpData;
class PlayerCampaign;
class PlayerClan;
class PlayerShop;
class PlayerStarterPacks;
struct PlayerAccount;
struct PlayerBattles;

/// The account of the player in one slot: who it is, what it has and where it stands. What only one feature reads is in that feature's
/// area. Items and mechs are in `KrPlayerData`. Dates are the server's seconds.
class KrPlayerProfile final : public Object {
public:
    KrPlayerProfile();
    ~KrPlayerProfile() override;

    const std::unique_ptr<PlayerAccount> account;           ///< what the server keeps about it
    const std::unique_ptr<PlayerBattles> battles;           ///< how they went, and ranks
    const std::unique_ptr<PlayerClan> clan;                 ///< the clan and its boss
    const std::unique_ptr<PlayerCampaign> campaign;         ///< progress, and the running mission
    const std::unique_ptr<PlayerShop> shop;                 ///< boxes that wait, what was bought
    const std::unique_ptr<PlayerStarterPacks> starterPacks; ///< on offer

    // Identity and account.
    uint32_t playerID = 0; ///< the player slot
    std::string playerName;
    std::string userName; ///< of the session, for the online player
    uint32_t userID = 0;  ///< the account on the server
    int32_t tutorialLevel = 0;
    uint32_t initialSelectedMechID = 1;
    uint32_t lastSelectedMechsPerBattle = 1;

    // Currencies. Tokens are bonus and supporter tokens together.
    int32_t gold = 0;
    int32_t tokens = 0;
    int32_t tokens_supporter = 0; ///< bought
    int32_t tokens_bonus = 0;     ///< given
    uint32_t battleCredits = 0;
    uint32_t arenaCoins = 0;
    uint32_t clanCoins = 0;
    uint32_t nukes = 0;
    void addBonusTokens(int32_t amount);    ///< nobody has paid for them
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

    // Game settings, a digit each: "music", "sound", "breathing", "particles", "quality", "seePerks".
    std::string gameSettings = "11100000"; ///< "" when the server sent none: the usual ones are then read
    int32_t getSetting(std::string_view name);
    bool getSettingAsBoolean(std::string_view name) { return getSetting(name) == 1; }
    void setSetting(std::string_view name, int32_t value);

    std::vector<Value> notifications; ///< as the server sent them
    void addNotificationsData(const Value& list);
    SparseList<uint32_t> skills; ///< levels of the arena skills by skill id

    // What the clan means for the rest of the account.
    bool isClanLeader() const;
    bool hasClanBossPreview() const; ///< of a player without a clan
    void clan_collectBossCoins();

private:
    int32_t _XP = 0;
};
