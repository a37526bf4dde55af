#pragma once

#include "runtime/base/Object.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class KrMechStructure;
class Value;

/// An offer of a mech, items, boxes and currencies at one price. An item id of 0 is an empty slot.
class KrStarterPackData final : public Object {
public:
    static constexpr uint32_t PRICE_TYPE_MONEY = 1, PRICE_TYPE_TOKENS = 2, PRICE_TYPE_GOLD = 3;
    static constexpr uint32_t TYPE_DEFAULT = 0, TYPE_MECH_AND_CURRENCY = 1, TYPE_MECH_ONLY = 2, TYPE_GOLD = 3, TYPE_TOKENS = 4,
                              TYPE_GOLD_AND_TOKENS = 5, TYPE_ITEM_AND_TOKENS = 6, TYPE_BOXES_AND_CURRENCY = 7, TYPE_BOXES_ONLY = 8,
                              TYPE_MANDATORY_LEGENDARY_BOX = 9, TYPE_BUNDLE = 10;
    static constexpr uint32_t STATUS_OFFERED = 0, STATUS_BOUGHT = 1, STATUS_TIMED_OUT = 3;
    static constexpr std::array<uint32_t, 1> MANDATORY_LEGENDARY_GACHA_MACHINES{41};
    static constexpr uint32_t GAME_OF_WHALES_OFFER_PACK_ID = 50000; ///< made from an offer of the offers service
    static const std::array<std::string_view, 21> MECH_ITEMS;

    KrStarterPackData() = default;
    /// Status, start date and price stay as they are: the holder of the pack knows them.
    explicit KrStarterPackData(const Value& serverObject);

    uint32_t packID = 0;         ///< 0 for no pack
    uint32_t tokenPackageID = 0; ///< the token package that sells it in the store
    uint32_t offerDuration = 0;  ///< seconds
    uint32_t boostID = 0;        ///< box that it gives
    uint32_t boostAmount = 0;
    uint32_t mechColorID = 0;
    uint32_t torso = 0, leg = 0, sideWeapon1 = 0, sideWeapon2 = 0, sideWeapon3 = 0, sideWeapon4 = 0, topWeapon1 = 0, topWeapon2 = 0;
    uint32_t module1 = 0, module2 = 0, module3 = 0, module4 = 0, module5 = 0, module6 = 0, module7 = 0, module8 = 0;
    uint32_t drone = 0, teleport = 0, charge = 0, harpoon = 0, perk = 0;
    uint32_t bonusGold = 0;
    uint32_t skin = 0;
    uint32_t starterPackStatus = STATUS_OFFERED;
    double starterPackStartDate = 0; ///< the server's seconds; 0 before the offer has started, -1 in the catalogue
    std::string price;               ///< with its currency when it is money
    uint32_t bonusTokens = 0;
    uint32_t priceType = PRICE_TYPE_MONEY;
    uint32_t starterPackShopID = 0; ///< the shop package through which a sale sells it
    uint32_t vipDays = 0;
    std::string extraValue;
    bool isBundle = false;
    uint32_t battleCredits = 0, clanCoins = 0, arenaCoins = 0, nukes = 0;
    std::array<uint32_t, 8> moduleMultipliers{1, 1, 1, 1, 1, 1, 1, 1};

    uint32_t getItemID(std::string_view slotName) const; ///< 0 also for unknown slots
    Ref<KrMechStructure> getMechStructure() const;       ///< without the perk
    std::vector<int32_t> getMechItemIDs() const;         ///< as far as a mech can carry them, without the perk
    std::vector<int32_t> mechItemIDs() const;            ///< all, in the order of MECH_ITEMS

    uint32_t getStarterPackType() const;
    bool isMandatoryLegendaryBox() const;
    bool isTypeGold() const;
    bool isTypeGoldAndTokens() const;
    bool isTypeOneItemAndTokens() const;
    bool isTypeSeveralItemsAndTokens() const;
    bool isGameOfWhalesOffer() const { return packID == GAME_OF_WHALES_OFFER_PACK_ID; }
    double starterPackEndDate() const { return starterPackStartDate + offerDuration; }
    bool canBeBought(double now) const; ///< it hasn't ended, and its price can be paid here
    double priceWithoutCurrency() const;
};
