#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"

#include <cstdint>

class KrClanShopData;

/// The service that makes offers and hears of what players earn and spend.
class KrGameOfWhalesManager final : public ManagerArea {
public:
    static constexpr std::string_view RESOURCE_GOLD = "gold", RESOURCE_TOKENS = "tokens", RESOURCE_CLAN_COINS = "clanCoins",
                                      RESOURCE_XP = "xp", RESOURCE_ARENA_COINS = "arenaCoins", RESOURCE_BATTLE_CREDITS = "battleCredits";
    static constexpr std::string_view SOURCE_MISSION_WIN = "missionWin", SOURCE_LADDER_WIN = "ladderWin", SOURCE_LADDER_LOSS = "ladderLoss",
                                      SOURCE_DAILY_BONUS = "dailyBonus", SOURCE_RAID = "raid";
    static constexpr std::string_view PLACE_CAMPAIGN = "campaign", PLACE_LADDER = "ladder", PLACE_DAILY_BONUS = "dailyNonus",
                                      PLACE_RAID = "raid";

    void init(std::string_view) { unbuilt("KrGameOfWhalesManager.init"); }
    bool isEnabled() const { return unbuilt("KrGameOfWhalesManager.isEnabled"); }
    void updateUserProfile() { unbuilt("KrGameOfWhalesManager.updateUserProfile"); }
    void getOffers() { unbuilt("KrGameOfWhalesManager.getOffers"); }
    void tokensConvertedToBattleCredits(uint32_t, uint32_t) { unbuilt("KrGameOfWhalesManager.tokensConvertedToBattleCredits"); }
    void alertLogin() { unbuilt("KrGameOfWhalesManager.alertLogin"); }
    void resourceAcquired(std::string_view, uint32_t, std::string_view, std::string_view) {
        unbuilt("KrGameOfWhalesManager.resourceAcquired");
    }
    void tokensConvertedToGold(uint32_t, uint32_t) { unbuilt("KrGameOfWhalesManager.tokensConvertedToGold"); }
    void boughtItem(uint32_t, uint32_t, uint32_t, int32_t) { unbuilt("KrGameOfWhalesManager.boughtItem"); }
    void boughtMech(uint32_t, uint32_t, int32_t) { unbuilt("KrGameOfWhalesManager.boughtMech"); }
    void boughtPremiumAccount(uint32_t, uint32_t, uint32_t) { unbuilt("KrGameOfWhalesManager.boughtPremiumAccount"); }
    void boughtClanShopItem(uint32_t, const Ref<KrClanShopData>&, uint32_t) { unbuilt("KrGameOfWhalesManager.boughtClanShopItem"); }
    void boughtGacha(uint32_t, uint32_t, uint32_t, int32_t) { unbuilt("KrGameOfWhalesManager.boughtGacha"); }
    void usedBoost(int32_t, int32_t) { unbuilt("KrGameOfWhalesManager.usedBoost"); }
    void usedTransform(int32_t, int32_t) { unbuilt("KrGameOfWhalesManager.usedTransform"); }
    void usedRevive() { unbuilt("KrGameOfWhalesManager.usedRevive"); }
    void usedBattleCredits(uint32_t) { unbuilt("KrGameOfWhalesManager.usedBattleCredits"); }
};
