#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/RecordTable.h"

#include <vector>

class KrBoostData;
class KrClanShopData;
class KrGachaMachineData;
class KrGoldPackageData;
class KrMechShopData;
class KrPremiumPackageData;
class KrTokenPackage;

/// What can be bought, and what the player has spent.
class ShopTables final : public ManagerArea {
public:
    ShopTables();
    ~ShopTables() override;
    void forgetPlayer() override { premiumAccountTime = 0; }

    void createShopTables(); ///< the built-in rows, which hold until the server sends its own
    static constexpr int32_t REGULAR_GACHA_MACHINE_ID = 1;

    RecordTable<KrBoostData> boostsDB;
    void updateBoostNames();                           ///< in the current language
    uint32_t getBoostGoldCost(uint32_t boostID) const; ///< grows with the player's level
    std::vector<uint32_t> activeBoosts, activeBoostsMobile;

    std::vector<Ref<KrGachaMachineData>> gachaMachinesArray; ///< item boxes in the shop's order
    RecordTable<KrGachaMachineData> gachaMachinesDB;
    void _createGacheMachineDBfromArray();
    Ref<KrGachaMachineData> getGacheMachine(int32_t gachaMachineID) const;
    bool hasGacheMachine(int32_t gachaMachineID) const { return gachaMachinesDB.has(gachaMachineID); }

    std::vector<Ref<KrTokenPackage>> allTokenPackages; ///< in the shop's order
    Ref<KrTokenPackage> getTokenPackageByID(uint32_t packageID) const;
    Ref<KrTokenPackage> getTokenPackageByStarterPackID(uint32_t starterPackID) const;
    bool arePlatformStoreProductsAvailable() const; ///< the packages have prices

    RecordTable<KrGoldPackageData> goldPackagesDB;
    RecordTable<KrMechShopData> mechShopData;
    std::vector<Ref<KrClanShopData>> clanShopItems, kinShopItems;
    std::vector<Ref<KrPremiumPackageData>> premiumPackages; ///< in the shop's order
    Ref<KrPremiumPackageData> getPremiumPackage(uint32_t id) const;
    double premiumAccountTime = 0; ///< when it ends, in the server's seconds
    bool isPremiumAccountActive() const;
    bool hasHpBonus() const;

    bool isPayingUser() const;
    double estimatedDollarsSpent() const;
    double hoursSinceRegistration() const; ///< -1 when unknown
    double daysSinceRegistration() const { return hoursSinceRegistration() / 24; }
};
