#pragma once

#include "client/common/ManagerAccess.h"
#include "client/shop/KrShopItemViewData.h"
#include "runtime/time/Loop.h"

#include <utility>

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
    void setSourceNotificationID(int32_t notificationID) { _sourceNotificationID = notificationID; } ///< of the notice that led here
    int32_t sourceNotificationID() const { return _sourceNotificationID; }                           ///< -1 for none
    void chainDiscountEndedConfirmationClosed(double seconds = 1);

    uint32_t getFreePackagesAmount(bool withTimedBoxes = false, bool clanRewards = false) const;
    uint32_t getTimedItemBoxesAmount() const;
    std::pair<std::string, std::string> getExtraValueDisplayString(std::string_view text) const; ///< the lines of a patch

protected:
    static constexpr uint32_t MOST_FREE_BOXES = 2; ///< timed ones; no more come while they wait
    bool hasNextTimedBoxCome() const;              ///< since they were last counted

    void forgetCategories(); ///< the player has gone, and nothing ends for him
    void renewCategories();  ///< after a login that nobody saw
    using Card = Ref<KrShopItemViewData>;
    enum class Scroll { Keep, ToStart }; ///< of a category that was on show already

    bool isClanOrWalletShop() const;                                       ///< on show, where everything has a price of its own
    void beginCategory(int32_t category, std::string_view titleText = ""); ///< opens the shop; `showCards` or `showError` follows
    void showCards(std::string_view source, const ShopCards& cards, PickShopCard pick, int32_t targetID = 0, Scroll scroll = Scroll::Keep);
    void showError(std::string_view source, std::string_view text);
    /// Asks how a picked card is to be bought: in one of the designs of the info panel.
    void showShopItemInfoScreen(const Card& card, std::string_view className, BuyShopCard buy);
    void refreshShopCounters();

    // The boxes are loaded again when what makes them cheaper or better has ended.
    void startResetTimers();
    void waitForNewBoxes();
    void reloadItemBoxes(double delay);

    uint32_t _lastSelectedPremiumDurationHours = 0; ///< of the package that the player looked at last

private:
    void openShop();
    void initCategories();
    void categoryShown(std::string_view source);
    void saleEnded();
    void chainDiscountEnded();

    int32_t _currentCategoryID = CAT_NONE;
    bool _hasMechsTab = false;
    bool _isOtherCategory = false; // than the one that was on show
    std::string _screenSource;
    int32_t _sourceNotificationID = -1;
    Loop::CallId _saleResetTimer = 0, _chainDiscountResetTimer = 0, _itemsExtraChanceResetTimer = 0, _dayTimer = 0;
};
