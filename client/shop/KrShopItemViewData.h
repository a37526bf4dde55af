#pragma once

#include "client/common/Handler.h"

#include <cstdint>
#include <string>
#include <vector>

class KrMechStructure;
class KrSale;

/// What a card of the shop shows, with its texts ready for display. The card, its info panel and the purchase share it.
class KrShopItemViewData final : public Object {
public:
    KrShopItemViewData();
    ~KrShopItemViewData() override;

    /// Where the countdown runs: instead of the price, in the banner, after the extra description, in the badge of extra items.
    static constexpr int32_t TIMER_TYPE_BOTTOM = 0, TIMER_TYPE_BANNER = 1, TIMER_TYPE_EXTRA_DESCRIPTION = 2, TIMER_TYPE_EXTRA_ITEMS = 3;
    static constexpr uint32_t CURRENCY_TYPE_GOLD = 0, CURRENCY_TYPE_TOKENS = 1, CURRENCY_TYPE_MONEY = 2, CURRENCY_TYPE_FREE = 3,
                              CURRENCY_TYPE_CLAN_COINS = 4, CURRENCY_TYPE_BOX_FRAGMENTS = 5, CURRENCY_TYPE_KIN = 6;

    double id = -1;        ///< within the category
    uint32_t category = 0; ///< known when the card has been picked

    std::string titleTop, titleBottom; ///< the upper one, or if it is empty the lower one
    int32_t titleBottomTextSize = -1;  ///< -1, as below, leaves the design's size
    std::string bodyText;
    int32_t bodyTextSize = -1;
    std::string bonusText;
    int32_t bonusTextSize = -1;
    std::string extraDescription;
    std::string infoOnlyText1, infoOnlyText2; ///< for the info panel
    std::string twoRowsText;
    std::string extraValue_text1, extraValue_text2; ///< of a patch, which shows when there is a first one

    std::string price = "0", defaultPrice = "0"; ///< now and before; "0" for none before
    std::string shownPrice() const;              ///< some prices are plain numbers
    uint32_t priceNumber() const;                ///< 0 where it is none
    uint32_t discount = 0;                       ///< in percent, where the banner names it
    uint32_t currency = CURRENCY_TYPE_GOLD;

    int32_t timerType = TIMER_TYPE_BOTTOM;
    double timerEnd = 0; ///< in the server's seconds; 0 for no countdown
    std::string timerCompleteText, timerCompleteImageName;

    std::string imagePath, imageName; ///< library and asset
    bool putImageInSizer = false;
    int32_t imageYAddon = 0;
    uint32_t itemID = 0; ///< of an item that the card shows as fragments
    Ref<KrMechStructure> mechStructure;
    std::vector<int32_t> extraChanceItemIDs;
    uint32_t moveGrpHolderUpPixels = 0;
    int32_t moveBonusTextUpPixels = 0;

    uint32_t specialBanner = 0; ///< 0 for none
    int32_t counter = 0;
    bool isDisabled = false;
    bool showBoughtBanner = false;
    std::string viewCls; ///< a card of another kind, which knows what it shows

    bool isSameOffer(const KrShopItemViewData& other) const; ///< for the player, who pays as much for as much

    void applaySale(const KrSale& sale);
    void applyChainDiscount(uint32_t discount, double endDate);
    void applayCostTokens(uint32_t cost, uint32_t defaultCost);
};

// What the shop's screen is given: cards, and what happens to the one that the player picks; and its info panel what buys it, and how
// often.
using ShopCards = std::vector<Ref<KrShopItemViewData>>;
using PickShopCard = Handler<const Ref<KrShopItemViewData>&>;
using BuyShopCard = Handler<const Ref<KrShopItemViewData>&, uint32_t>;

/// A tab of the shop.
struct KrShopCategoryViewData {
    int32_t id = -1;
    std::string name;
    int32_t counter = 0;
};
