#pragma once

#include "client/kit/lists/FingerScrolling.h"
#include "client/screens/KrBaseScreen.h"
#include "client/shop/KrShopItemViewData.h"

class KrButton;
class KrGlobalShopTab;
class KrShopItemView;
class KrTileListItem;
class KrTutorialArrowController;

/// The shop: tabs, and a row of cards that follows the finger. `KrShopManager` says what it shows and what happens to a picked card.
/// The clan's and the wallet's shop have a design without tabs, buttons and money of its own, within their host screens.
class KrScreenGlobalShop : public KrBaseScreen {
public:
    static constexpr double ITEM_WIDTH_MOBILE = 218, ITEM_HEIGHT_MOBILE = 342;

    KrScreenGlobalShop();
    ~KrScreenGlobalShop() override;
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;
    void newPlayerData() override; ///< prices and goods may be others
    void backClicked() override;   ///< out of the clan, too, when it is a tab there
    void removeMe() override;
    void notifyRemoved() override;

    // Tabs.
    void setTabs(const std::vector<KrShopCategoryViewData>& categories);
    void selectCategoryTab(int32_t index);
    void tabsEnabled(bool enabled);
    void setTabCounter(int32_t index, int32_t count);

    // Cards.
    void setItems(const ShopCards& records, bool resetScroll, int32_t targetID); ///< pointing at one of them
    void onSelect(const PickShopCard& pick) { _onSelect = pick; }
    void setError(std::string_view text); ///< in the place of cards
    void showTutorialArrow(int32_t card, bool onlyThisClickable);
    void scrollMouseDown();
    void scrollMouseUp();
    void scrollerClicked();

    void refreshGoldTokensTexts();
    void buyGoldClicked();
    void buyTokensClicked();
    void closeClicked();
    void setScreenJustOpened() { _screenJustOpened = true; }
    bool blockNextMobileClick = false; ///< until the next tick; set by what closes over the shop

private:
    void setTitle(std::string_view) {} ///< it has none
    void blockClick() { blockNextMobileClick = true; }
    void chainDiscountUpdated(const Value& data);
    void vipAccountUpdated();

    void tabClicked(const Event& event);
    void stackTabs();
    void placeTabs();

    void addCard(const Ref<KrShopItemViewData>& record, bool isTarget);
    void resetList();
    void pick(const Ref<KrShopItemViewData>& record);
    void activateArrow(Point at, double rotation, uint32_t delayFrames, uint32_t removeAfterFrames);
    void deactivateArrow();

    void resetScroll();
    void bringIntoSight(size_t card);
    void scrollStep();
    void wheelTurned(const WheelEvent& wheel) { _finger.push(wheel); }
    void showVisibleCards();
    double pointerX() const;
    bool isNarrow() const { return !mcTabsHolder; }

    Container* mcTabsHolder = optionalChild("mcTabsHolder");
    Container& mcTileListHolder = child("mcTileListHolder");
    Node& mcSizer_tileListMobile = child("mcSizer_tileListMobile");
    TextField *txtGold = optionalChild("txtGold"), *txtTokens = optionalChild("txtTokens"), *txtError = optionalChild("txtError");
    std::optional<std::pair<int32_t, int32_t>> _moneyShown; // gold and tokens
    Ref<KrButton> btnClose, btnGetGold, btnGetTokens;
    const Ref<Container> _cardLayer = make<Container>(), _arrowLayer = make<Container>();
    Ref<KrTutorialArrowController> _arrow;

    std::vector<Ref<KrGlobalShopTab>> _tabs; // by category
    int32_t _selectCategoryId = -1;

    struct Cell {
        Ref<KrShopItemViewData> record;
        Ref<KrTileListItem> tile;
        Ref<KrShopItemView> view; // none for cards of another kind
    };
    std::vector<Cell> _cells;
    PickShopCard _onSelect;

    FingerScrolling _finger;
    double _scrollMax = 0, _originX = 0, _visibleWidth = 0;
    bool _screenJustOpened = true;
    bool _stopsCards = false; // the last press
};
