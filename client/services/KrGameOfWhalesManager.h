#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

#include <cstdint>

class Event;
class KrClanShopData;

/// The only road to the service that makes offers and hears of what players earn and spend. It says nothing while the service is off, and
/// nobody waits for it.
class KrGameOfWhalesManager final : public ManagerArea {
public:
    static constexpr std::string_view PLACE_SHOP = "shop", PLACE_CLAN_SHOP = "clanShop", PLACE_CAMPAIGN = "campaign", PLACE_RAID = "raid",
                                      PLACE_LADDER = "ladder", PLACE_CLAN_BOSS = "clanBoss", PLACE_DAILY_BONUS = "dailyNonus",
                                      PLACE_UPGRADE = "upgrade";
    static constexpr std::string_view RESOURCE_TOKENS = "tokens", RESOURCE_GOLD = "gold", RESOURCE_BATTLE_CREDITS = "battleCredits",
                                      RESOURCE_CLAN_COINS = "clanCoins", RESOURCE_ARENA_COINS = "arenaCoins", RESOURCE_XP = "xp",
                                      RESOURCE_POWER = "power";
    static constexpr std::string_view SOURCE_MISSION_LOSS = "missionLoss", SOURCE_MISSION_WIN = "missionWin",
                                      SOURCE_LADDER_WIN = "ladderWin", SOURCE_LADDER_LOSS = "ladderLoss", SOURCE_CLAN_BOSS = "clanBoss",
                                      SOURCE_RAID = "raid", SOURCE_DAILY_BONUS = "dailyBonus";

    static inline std::string gameKey; ///< a setting: how the service knows the game
    void init(std::string_view countryCode);
    bool isEnabled() const; ///< now: never in the tutorial
    bool enabledAndInitialized() const { return isEnabled() && _initialized; }
    void alertLogin();
    void updateUserProfile();
    void getOffers();
    bool hasOffers() const;
    Value offers() const;

    // What the player gets and spends.
    void resourceAcquired(std::string_view resource, uint32_t amount, std::string_view source, std::string_view place);
    void resourceConsumed(std::string_view resource, uint32_t amount, std::string_view sink, std::string_view place);
    void tokensConvertedToGold(uint32_t tokens, uint32_t gold);
    void tokensConvertedToBattleCredits(uint32_t tokens, uint32_t battleCredits);
    void usedRevive();
    void usedBattleCredits(uint32_t amount); ///< 0 counts, too
    void usedBoost(uint32_t gold, uint32_t power);
    void usedTransform(uint32_t gold, int32_t status);

    // What was bought, for the first of these currencies that isn't 0.
    void boughtGacha(uint32_t gold, uint32_t tokens, uint32_t clanCoins, int32_t gachaMachineID);
    void boughtItem(uint32_t gold, uint32_t tokens, uint32_t clanCoins, int32_t itemID);
    void boughtMech(uint32_t tokens, uint32_t clanCoins, int32_t packageID);
    void boughtPremiumAccount(uint32_t tokens, uint32_t clanCoins, uint32_t hours);
    void boughtClanShopItem(uint32_t clanCoins, const Ref<KrClanShopData>& entry, uint32_t premiumHours = 0);

private:
    void bought(uint32_t gold, uint32_t tokens, uint32_t clanCoins, const std::string& sink);
    void converted(std::string_view from, uint32_t given, std::string_view to, uint32_t received, std::string_view place);
    void versionKnown();
    void offersReceived();
    void logDiagnostic(const Event& event);

    bool _initialized = false;
};
