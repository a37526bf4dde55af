#pragma once

#include "client/common/ManagerAccess.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The shop's tabs: which there are, how the shop opens on one, is drawn again and closes. The clan's and the wallet's shop have no tab.
class ShopCategories : protected virtual ManagerAccess {
public:
    static constexpr int32_t CAT_NONE = -1;
    static constexpr uint32_t NUM_OF_CATEGORIES = 6; ///< without mechs, which some servers sell

    // Their places, which depend on whether mechs are sold.
    int32_t category_tokens() const;
    int32_t category_itemBoxes() const;
    int32_t category_gold() const;
    int32_t category_mechs() const;
    int32_t category_customization() const;
    int32_t category_unclaimed() const;
    int32_t category_premium() const;
    int32_t category_clanShop() const;
    int32_t category_kinShop() const;
    std::vector<std::string> categoryNames() const;
    std::vector<std::string> categoryTrackEventNames() const;
    uint32_t numOfCategories() const;
    bool useIconTabs() const;
    bool useMechsShop() const;
    uint32_t mechShopItemsCount() const;

    void showCategory(int32_t category, std::string_view source = "", bool skipIfSame = false);
    int32_t currentCategory() const { return _currentCategoryID; }
    const std::string& currentScreenSource() const { return _screenSource; }
    void resetLastCateogry() { _currentCategoryID = CAT_NONE; }

    bool isScreenOpened() const;
    void refresh(); ///< what is open: cards, money and counters
    void refreshItemBoxes();
    void close();
    void notifyShopClosed();
    void setSourceNotificationID(int32_t notificationID); ///< the notice that led here, until the shop closes
    void chainDiscountEndedConfirmationClosed(double seconds = 1);

    uint32_t getFreePackagesAmount(bool withTimedBoxes = false, bool clanRewards = false) const;
    uint32_t getTimedItemBoxesAmount() const;
    std::pair<std::string, std::string> getExtraValueDisplayString(std::string_view text) const; ///< the lines of a patch

protected:
    int32_t _currentCategoryID = CAT_NONE;
    std::string _screenSource;
};
