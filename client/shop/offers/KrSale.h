#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// For some hours something is cheaper, or worth more, or a pack is offered.
class KrSale final : public Object {
public:
    static constexpr uint32_t SALE_TYPE_DUMMY_SALE = 0, SALE_TYPE_COST_REDUCTION = 1, SALE_TYPE_REWARD_INCREASE = 2,
                              SALE_TYPE_GACHA_MACHINE_CHANGE = 3, SALE_TYPE_QUEST = 4, SALE_TYPE_DUNGEON = 5, SALE_TYPE_STARTER_PACK = 6;
    static constexpr uint32_t STORE_SECTION_TOKENS = 1, STORE_SECTION_GOLD = 2, STORE_SECTION_ITEM_BOXES = 3, STORE_SECTION_CUSTOMIZE = 4,
                              STORE_SECTION_PREMIUM = 5, STORE_SECTION_CAMPAIGN_GOLD = 6, STORE_SECTION_ARENA_GOLD = 7,
                              STORE_SECTION_CAMPAIGN_XP = 8, STORE_SECTION_ARENA_XP = 9, STORE_SECTION_MECH_SHOP = 10,
                              STORE_SECTION_CAMPAIGN_CLAN_BOSS_TICKETS = 11, STORE_SECTION_CAMPAIGN_BATTLE_CREDITS_REGENERATION = 12,
                              STORE_SECTION_ARENA_COINS = 13;

    uint32_t saleID = 0;
    std::string internalName;
    uint32_t startDate = 0; ///< in the server's seconds
    uint32_t duration = 0;  ///< in hours
    std::string newsImageLink;
    std::vector<std::string> bannerImageLinks;
    uint32_t saleType = SALE_TYPE_DUMMY_SALE;
    uint32_t saleEffect = 0; ///< a percentage, or the pack that is offered
    uint32_t clickTarget = 0, clickTargetItemID = 0;
    uint32_t ribbonID = 0;
    uint32_t saleStoreSection = 0;
    int32_t fromGachaBoxID = 0, toGachaBoxID = 0;
    std::vector<uint32_t> storePackageIDs; ///< by platform, for a pack that costs money

    uint32_t starterPackID() const { return saleEffect; }
    int64_t endDate() const { return startDate + int64_t(duration) * 3600; }
};
