#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/shop/ShopCategories.h"
#include "client/shop/ShopGoods.h"
#include "client/shop/ShopItemBoxes.h"
#include "client/shop/ShopPurchases.h"
#include "client/shop/ShopTables.h"
#include "client/shop/ShopTokens.h"

/// The shop. What there is to buy stands in the game state (`ShopTables`).
class KrShopManager final : public Object,
                            public Singleton<KrShopManager>,
                            public HoldsPlayerData,
                            public virtual ShopCategories, // tabs, opening, closing
                            public ShopItemBoxes,          // boxes to buy and to open
                            public ShopGoods,              // gold, perks, premium time, mechs, the clan's shop
                            public ShopTokens,             // tokens for money
                            public ShopPurchases {         // buying and claiming
public:
    void forgetPlayer() override {
        forgetPurchases();
        forgetCategories();
    }
    void newPlayerData() override {
        clientDataReloaded();
        renewCategories();
    }

    KrShopManager();

    static constexpr int32_t REGULAR_GACHA_MACHINE_ID = ShopTables::REGULAR_GACHA_MACHINE_ID;
    static constexpr uint32_t TUTORIAL_PREMIUM_PACKAGE_ID = 8, TUTORIAL_ITEM_BOX_PACKAGE_ID = 9;
};
