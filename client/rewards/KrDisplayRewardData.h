#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// One step of the reward presentation. Which fields count depends on the type.
class KrDisplayRewardData final : public Object {
public:
    static constexpr std::string_view REWARD_TYPE_GOLD = "gold", REWARD_TYPE_XP = "xp", REWARD_TYPE_TOKENS = "tokens",
                                      REWARD_TYPE_BATTLE_CREDITS = "battleCredits", REWARD_TYPE_CLAN_COINS = "clanCoins",
                                      REWARD_TYPE_KIN = "kin", REWARD_TYPE_PICKUP_GOLD = "pickupGold", REWARD_TYPE_FREE_BOX = "freeBox",
                                      REWARD_TYPE_BOX_FRAGMENTS = "boxFragments", REWARD_TYPE_ITEM_BOX = "itemBox",
                                      REWARD_TYPE_ITEM = "item";

    struct Item {
        int32_t itemID = 0;
        uint32_t playerItemID = 0;
    };

    std::string type;
    uint32_t id = 0; ///< of the gift notification that gives it; 0 for none
    int32_t itemID = 0;
    uint32_t boostID = 0;
    int32_t gachaMachineID = 0; ///< whose fragments or items they are
    uint32_t amount = 0;
    uint32_t fillAnim_amountBefore = 0; ///< fragments that the next box had already
    uint32_t fillAnim_amountMax = 0;    ///< fragments that one box takes
    std::string title;
    std::vector<Item> items; ///< granted already
};
