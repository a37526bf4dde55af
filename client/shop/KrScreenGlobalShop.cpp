/*
 * Shows the shop as a row of cards, with tabs and money where the design has them. Content comes
 * in through the named handlers: setTabs for the tabs, setItems or setError for the row, onSelect
 * for what a pick does. On each displayed frame the row moves by the finger's speed, and longer
 * rows keep just the nearby tiles attached. A tap is turned into a column and passed to the stored
 * callback. Scrolling, taps and the arrow share one rule: card i starts at i times WIDTH, so
 * _cells must stay in display order.
 */
#include "client/shop/KrScreenGlobalShop.h"

#include "client/account/KrScreenWelcomeBackground.h"
#include "client/battle/results/BattleResults.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/Analytics.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrGlobalShopTab.h"
#include "client/shop/KrShopItemView.h"
#include "client/shop/KrShopManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/text/TextField.h"

// Within the clans' menu and the wallet's shop.
class KrScreenGlobalShop_clan final : public KrScreenGlobalShop {};
class KrScreenGlobalShop_kin final : public KrScreenGlobalShop {};

namespace {
const ScreenClass<KrScreenGlobalShop> KR_SCREEN_GLOBAL_SHOP;
const ScreenClass<KrScreenGlobalShop_clan> KR_SCREEN_GLOBAL_SHOP_CLAN;
const ScreenClass<KrScreenGlobalShop_kin> KR_SCREEN_GLOBAL_SHOP_KIN;

constexpr double WIDTH = KrScreenGlobalShop::ITEM_WIDTH_MOBILE, HEIGHT = KrScreenGlobalShop::ITEM_HEIGHT_MOBILE;
constexpr double TAB_STEP = 118, ICON_TAB_STEP = 76, MARKED_ICON_TAB_STEP = 230;
constexpr double LONGEST_TAP = 50, FASTEST_TAP = 2, DARK = 0.6;
constexpr size_t ALL_SHOWN = 4; // from that many on, only those in sight
constexpr uint32_t TARGET_TICKS = 120, ARROW_DELAY = 10;
}

// Other screens reach this one by these strings, as backClicked does with the clan menu, so a
// renamed handler breaks its callers without a compile error.
KrScreenGlobalShop::KrScreenGlobalShop() {
    member("btnClose", btnClose);
    member("btnGetGold", btnGetGold);
    member("btnGetTokens", btnGetTokens);
    handler("backClicked", &KrScreenGlobalShop::backClicked);
    handler("closeClicked", &KrScreenGlobalShop::closeClicked);
    handler("setTabs", &KrScreenGlobalShop::setTabs);
    handler("selectCategoryTab", &KrScreenGlobalShop::selectCategoryTab);
    handler("tabsEnabled", &KrScreenGlobalShop::tabsEnabled);
    handler("setTabCounter", &KrScreenGlobalShop::setTabCounter);
    handler("setTitle", &KrScreenGlobalShop::setTitle);
    // The values in braces match the last two parameters: scroll back to the start, and no target,
    // since setItems takes just ids above 0 as one.
    handler("setItems", &KrScreenGlobalShop::setItems, {true, 0});
    handler("onSelect", &KrScreenGlobalShop::onSelect);
    handler("setError", &KrScreenGlobalShop::setError);
    handler("showTutorialArrow", &KrScreenGlobalShop::showTutorialArrow, {false});
    handler("refreshGoldTokensTexts", &KrScreenGlobalShop::refreshGoldTokensTexts);
    handler("buyGoldClicked", &KrScreenGlobalShop::buyGoldClicked);
    handler("buyTokensClicked", &KrScreenGlobalShop::buyTokensClicked);
    handler("scrollMouseDown", &KrScreenGlobalShop::scrollMouseDown);
    handler("scrollMouseUp", &KrScreenGlobalShop::scrollMouseUp);
    handler("scrollerClicked", &KrScreenGlobalShop::scrollerClicked);
    handler("setScreenJustOpened", &KrScreenGlobalShop::setScreenJustOpened);
    handler("blockNextMobileClick", &KrScreenGlobalShop::blockClick);
}
KrScreenGlobalShop::~KrScreenGlobalShop() = default;

void KrScreenGlobalShop::initialize() {
    KrBaseScreen::initialize();
    OvLogger::log("KrScreenGlobalShop initializing");
    setLanguageManagerScreenName("globalShop");
    on(POINTER_WHEEL, this, &KrScreenGlobalShop::wheelTurned);
    sub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS, &KrScreenGlobalShop::closeClicked);
    sub(MESSAGE_SHOP_ACTIVE_CHAIN_DISCOUNT_UPDATED, &KrScreenGlobalShop::chainDiscountUpdated);
    sub(VIP_ACCOUNT_UPDATED, &KrScreenGlobalShop::vipAccountUpdated);
}

void KrScreenGlobalShop::refreshScreen() {
    mcTileListHolder.addChild(_cardLayer);
    mcTileListHolder.addChild(_arrowLayer);
    // The resting place of the row, read before anything scrolls; the scroll limits and the
    // centring are counted from it.
    _originX = mcTileListHolder.x();
    _visibleWidth = mcSizer_tileListMobile.width();
    if (txtError) txtError->setVisible(false);
    // The narrow design gets no arrow, so _arrow stays null there and each use of it is checked.
    if (!isNarrow()) {
        _arrow = make<KrTutorialArrowController>(&child("mcTutorialArrow").operator Node&());
        createButton("btnClose", "pictureB", {.picture = "interface_cancel"});
        createButton("btnGetGold", "plus", {});
        createButton("btnGetTokens", "plus", {});
        for (const auto& button : {btnClose, btnGetGold, btnGetTokens}) button->setVisible(!tutorialM->isTutorialActive());
        refreshGoldTokensTexts();
    }
    dataM->analytics->trackScreenView("shop");
}

void KrScreenGlobalShop::onEnterFrameTrigger() {
    _screenJustOpened = false;
    // Off display, the return leaves blockNextMobileClick set until the first frame that is shown,
    // while _screenJustOpened has already been cleared.
    if (!isOnDisplay()) return;
    refreshGoldTokensTexts(); // what lies over the shop pays and costs, too
    scrollStep();
    const KrShopManager& shop = *KrShopManager::gi();
    const int32_t category = shop.currentCategory();
    if (shop.useMechsShop() && (category == shop.category_mechs() || category >= shop.category_clanShop()))
        for (const Cell& cell : _cells)
            if (cell.view) cell.view->mechOnEnterFrame();
    if (_arrow) _arrow->runFrame();
    blockNextMobileClick = false;
}

// Closing.

void KrScreenGlobalShop::backClicked() {
    screensM->isScreenOpened(SCR_CLAN_SHOP) ? screensM->tell(SCR_CLAN_MENU, "backClicked") : closeClicked();
}

void KrScreenGlobalShop::closeClicked() {
    removeMe();
    KrShopManager::gi()->notifyShopClosed();
}

void KrScreenGlobalShop::removeMe() {
    screensM->removeScreen(SCR_GLOBAL_SHOP);
    screensM->tellIfOpened(SCR_SHOP_ITEM_INFO, "removeMe");
}

void KrScreenGlobalShop::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    resetList();
    KrShopManager::gi()->resetLastCateogry();
    screensM->tellIfOpened(SCR_WELCOME_BACKGROUND, "welcomeBackHandlerSub");
}

// News.

/// The picked box shows its next discount at once.
void KrScreenGlobalShop::chainDiscountUpdated(const Value& data) {
    KrShopManager& shop = *KrShopManager::gi();
    // With the item's details open, or another category shown, the row is left as it is and no box
    // is picked.
    if (screensM->isScreenOpened(SCR_SHOP_ITEM_INFO) || shop.currentCategory() != shop.category_itemBoxes()) return;
    shop.refreshItemBoxes(); // at its new price
    const int32_t machineID = data["gachaMachineID"].toInt();
    const auto box = dataM->shopTables->getGacheMachine(machineID);
    if (!box || !box->isInChainDiscount) return;
    const auto cell = std::ranges::find_if(_cells, [&](const Cell& cell) { return cell.record->id == machineID; });
    if (cell == _cells.end()) return;
    // A reference of its own, because the callback may lead to setItems, which replaces _cells and
    // would leave the iterator dangling.
    const auto record = cell->record;
    _onSelect(record);
    // The pick may open a screen above the item cards, so they are put back on top.
    if (screensM->isScreenOpened(SCR_ITEM_CARDS)) screensM->screenLayers->readdScreenIntoTopLayer(SCR_ITEM_CARDS);
}

void KrScreenGlobalShop::newPlayerData() {
    refreshGoldTokensTexts();
    KrShopManager::gi()->refresh();
}
void KrScreenGlobalShop::vipAccountUpdated() { KrShopManager::gi()->refresh(); }

// Tabs.

void KrScreenGlobalShop::setTabs(const std::vector<KrShopCategoryViewData>& categories) {
    if (isNarrow()) return;
    mcTabsHolder->removeChildren();
    _tabs.clear();
    const KrShopManager& shop = *KrShopManager::gi();
    const bool hasIcons = shop.useIconTabs();
    std::map<int32_t, std::string_view> icons{{shop.category_customization(), "customize"}, {shop.category_unclaimed(), "unclaimed"},
                                              {shop.category_premium(), "premium"},         {shop.category_tokens(), "tokens"},
                                              {shop.category_itemBoxes(), "itemBoxes"},     {shop.category_gold(), "gold"}};
    icons.emplace(shop.category_mechs(), "mechs"); // unless others have its place
    for (const KrShopCategoryViewData& category : categories) {
        const Ref<KrGlobalShopTab> tab = hasIcons ? Ref<KrGlobalShopTab>(make<KrGlobalShopIconTab>()) : make<KrGlobalShopTab>();
        tab->id = category.id;
        tab->setTitle(category.name);
        // A category without an entry in the map keeps its title and gets no icon.
        if (const auto icon = icons.find(category.id); hasIcons && icon != icons.end())
            tab->setIcon(makeClip("shopTabIcon_" + std::string(icon->second)));
        tab->setCounter(category.counter);
        tab->setSelected(false);
        tab->setMinedTokensIndicator(category.id == shop.category_unclaimed() && dataM->screenNotes->minedTokens_showIndicatorInShopTab);
        tab->hitArea().on(POINTER_CLICK, this, &KrScreenGlobalShop::tabClicked);
        mcTabsHolder->addChildAt(tab, 0);
        _tabs.push_back(tab);
    }
    // With -1 no tab counts as marked, so the next selectCategoryTab takes effect even for the
    // index that was marked before the rebuild.
    _selectCategoryId = -1;
    placeTabs();
}

// The marked icon tab is wider and pushes those after it to the right. With the second of three
// icon tabs marked they stand at 0, 76 and 306; text tabs stand at 0, 118 and 236 whichever is
// marked.
void KrScreenGlobalShop::placeTabs() {
    double x = 0;
    for (const auto& tab : _tabs) {
        tab->setX(x);
        x += !KrShopManager::gi()->useIconTabs() ? TAB_STEP : tab->isSelected() ? MARKED_ICON_TAB_STEP : ICON_TAB_STEP;
    }
}

/// Each lies above those to its right, and the marked one above all.
void KrScreenGlobalShop::stackTabs() {
    for (const auto& tab : _tabs) mcTabsHolder->addChildAt(tab, 0);
    // Needs a marked tab, as at() throws for -1; selectCategoryTab sets the index before it calls
    // this.
    mcTabsHolder->addChild(_tabs.at(size_t(_selectCategoryId)));
}

// The index counts places in _tabs and is not a category's id, despite the field's name. A
// repeated or out-of-range index changes nothing. The new tab must be marked before placeTabs
// runs, because the marked one decides the distances.
void KrScreenGlobalShop::selectCategoryTab(int32_t index) {
    if (index == _selectCategoryId || index < 0 || std::cmp_greater_equal(index, _tabs.size())) return;
    if (_selectCategoryId >= 0) _tabs[size_t(_selectCategoryId)]->setSelected(false);
    _selectCategoryId = index;
    _tabs[size_t(index)]->setSelected(true);
    stackTabs();
    placeTabs();
}

void KrScreenGlobalShop::tabsEnabled(bool enabled) {
    if (mcTabsHolder) mcTabsHolder->setChildrenTakeInput(enabled);
}

void KrScreenGlobalShop::setTabCounter(int32_t index, int32_t count) {
    if (index >= 0 && std::cmp_less(index, _tabs.size())) _tabs[size_t(index)]->setCounter(count);
}

void KrScreenGlobalShop::tabClicked(const Event& event) {
    // The listener sits on the hit area and not on the tab, so the tab is found by comparing
    // addresses.
    const auto tab = std::ranges::find_if(_tabs, [&](const auto& tab) { return event.current == &tab->hitArea(); });
    if (tab == _tabs.end() || !tutorialM->isAllowedToClickOnClip(tab->get())) return;
    KrShopManager& shop = *KrShopManager::gi();
    // The source is copied into a string first, so it does not depend on the shop's own text while
    // showCategory changes the state.
    shop.showCategory((*tab)->id, std::string(shop.currentScreenSource()), true);
}

// Cards.

void KrScreenGlobalShop::setItems(const ShopCards& records, bool resetScroll, int32_t targetID) {
    if (txtError) txtError->setVisible(false);
    resetList();
    for (const auto& record : records) addCard(record, targetID > 0 && record->id == targetID);
    // How far the row can move left. With 872 visible, five cards take 1090 and leave 218 to
    // scroll; two cards take 436 and give -436, which means that the row fits and can be centred.
    _scrollMax = double(_cells.size()) * WIDTH - _visibleWidth;
    if (resetScroll || _scrollMax <= 0)
        this->resetScroll();
    else
        mcTileListHolder.setX(std::max(mcTileListHolder.x(), _originX - _scrollMax)); // the row may be shorter now
    const auto target = std::ranges::find(records, targetID, &KrShopItemViewData::id);
    // An id that is not among the records leaves the position alone.
    if (targetID > 0 && target != records.end()) bringIntoSight(size_t(target - records.begin()));
    showVisibleCards();
    if (tutorialM->isTutorialActive() && !_cells.empty()) showTutorialArrow(0, false);
}

void KrScreenGlobalShop::addCard(const Ref<KrShopItemViewData>& record, bool isTarget) {
    // The count of cells so far is the new card's index, so this must be read before the push_back
    // below.
    const double x = double(_cells.size()) * WIDTH;
    const Ref<Clip> clip = record->viewCls.empty() ? Ref<Clip>(make<KrShopItemView>()) : makeClip(record->viewCls);
    // Null when the named clip is of another kind; such a card is shown and can be picked, but
    // gets no data and no frame steps from here.
    const Ref<KrShopItemView> view = dynamic_cast<KrShopItemView*>(clip.get());
    const auto frame = make<Clip>(); // what stands out of the card doesn't count
    frame->graphics().fill(0, 0).rect(0, 0, WIDTH, HEIGHT);
    const auto item = make<KrItem>();
    item->initialize(int64_t(_cells.size()), WIDTH, HEIGHT, frame);
    frame->addChild(clip);
    const auto tile = make<KrTileListItem>();
    tile->initialize(WIDTH, HEIGHT, item);
    tile->setX(x);
    if (view) {
        view->setData(record);
        view->setOverParent(*tile);
        item->createAssetsBitmap(view->getAllTextFields(), {}, view->child("mcMobileTextHolder"), true);
    }
    if (isTarget) {
        // The first card has the arrow near its right edge, at 188, unrotated. Others have it near
        // their left edge, turned by 180 degrees: the third at 436 + 30 = 466.
        const bool isFirst = _cells.empty();
        activateArrow({isFirst ? x + WIDTH - 30 : x + 30, HEIGHT / 2}, isFirst ? 0 : 180, 0, TARGET_TICKS);
    }
    // The card keeps its place in the row, so the columns still match; scrollerClicked asks the
    // tile whether it is enabled before it picks.
    if (record->isDisabled) {
        tile->disableMe(false);
        tile->setItemTint(DARK);
    }
    _cells.push_back({record, tile, view});
    _cardLayer->addChild(tile);
}

void KrScreenGlobalShop::resetList() {
    deactivateArrow();
    // _cells is emptied before the first removal, so whatever a removal sets off finds no
    // half-removed cards. The old cells keep their tiles alive until the loop ends.
    for (const Cell& cell : std::exchange(_cells, {})) {
        if (cell.view) cell.view->removeMe();
        cell.tile->removeMe();
    }
    _cardLayer->removeChildren();
}

void KrScreenGlobalShop::setError(std::string_view text) {
    // A design without the error text keeps its cards, since nothing could take their place.
    if (!txtError) return;
    resetList();
    // Zero makes resetScroll put the row exactly at its origin instead of centring it by the width
    // of the former cards.
    _scrollMax = 0;
    resetScroll();
    txtError->setVisible(true);
    updateTextInBox(*txtError, text);
}

void KrScreenGlobalShop::scrollerClicked() {
    // The press must be over already, so scrollMouseUp has to come before this. A tap travels less
    // than 50; in a row that can scroll, the cards must also be slower than 2. A press that
    // stopped rolling cards picks nothing.
    if (_screenJustOpened || blockNextMobileClick || _stopsCards || _finger.isPressed() || _finger.travelled() >= LONGEST_TAP ||
        (_scrollMax > 0 && std::abs(_finger.speed()) >= FASTEST_TAP))
        return;
    const Point place = mcTileListHolder.fromGlobal(screensM->screenLayers->stagePointer->pointer());
    // The point is in the row's own coordinates, so scrolling is already accounted for: x = 450
    // gives column 2, the third card. floor turns -10 into -1, which is refused, where a plain
    // cast would give card 0.
    const double column = std::floor(place.x / WIDTH);
    if (column < 0 || column >= double(_cells.size()) || place.y < 0 || place.y >= HEIGHT) return;
    const Cell& cell = _cells[size_t(column)];
    if (cell.tile->isEnabled() && tutorialM->isAllowedToClickOnClip(cell.tile.get())) pick(cell.record);
}

void KrScreenGlobalShop::pick(const Ref<KrShopItemViewData>& record) {
    if (!_onSelect) return;
    soundM->createSound("buttonClick", 1);
    deactivateArrow();
    const auto picked = record; // the list may change meanwhile
    _onSelect(picked);
}

// Scrolling.

double KrScreenGlobalShop::pointerX() const { return fromGlobal(screensM->screenLayers->stagePointer->pointer()).x; }

/// Who stops cards that roll means none of them. In a short row a swipe is no tap either.
void KrScreenGlobalShop::scrollMouseDown() {
    const double speed = _finger.speed(), x = mcTileListHolder.x();
    // A row that has reached the end it was rolling towards stands still, whatever speed the
    // finger still reports, so a press there may be a tap.
    const bool isAtEnd = speed > 0 ? x >= _originX : x <= _originX - _scrollMax;
    _stopsCards = !isAtEnd && std::abs(speed) >= FASTEST_TAP;
    // Comes last because the press starts a new gesture, while the check above needs the speed of
    // the old one.
    _finger.press(pointerX());
}

void KrScreenGlobalShop::scrollMouseUp() { _finger.release(); }

void KrScreenGlobalShop::scrollStep() {
    // The finger is stepped even when the row fits, so its state goes on from frame to frame in
    // short rows too.
    const double speed = _finger.step(pointerX());
    if (speed == 0 || _scrollMax <= 0) return;
    // _scrollMax is above 0 here, which keeps the lower limit below the upper one, as clamp
    // requires.
    mcTileListHolder.setX(std::clamp(mcTileListHolder.x() + speed, _originX - _scrollMax, _originX));
    showVisibleCards();
}

void KrScreenGlobalShop::resetScroll() {
    // A fresh state drops any roll left over, which would otherwise carry the new cards away.
    _finger = {};
    // A row that fits is centred: with a _scrollMax of -436 it moves right by 218 and leaves as
    // much free on both sides. A longer row starts at its origin.
    mcTileListHolder.setX(_originX + std::max(-_scrollMax, 0.) / 2);
}

// Moves the row no further than needed. The lower limit puts the card at the left edge, the upper
// one at the right edge. With an origin of 0 and 872 visible, card 5 allows -1090 to -436, so a
// row at 0 goes to -436 and one at -600 stays. The visible width must be at least one card's.
void KrScreenGlobalShop::bringIntoSight(size_t card) {
    if (_scrollMax <= 0) return;
    const double left = _originX - double(card) * WIDTH;
    mcTileListHolder.setX(std::clamp(mcTileListHolder.x(), left, left + _visibleWidth - WIDTH));
}

// Attaches and detaches tiles as the row moves. With an origin of 20 and 872 visible, a row at
// rest covers -20 to 892 of its own coordinates: card 4 starts at 872 and stays, card 5 at 1090
// goes.
void KrScreenGlobalShop::showVisibleCards() {
    const double scrolled = -mcTileListHolder.x(), width = _visibleWidth + 2 * _originX; // also in the margins
    for (size_t i = 0; i < _cells.size(); ++i) {
        const double x = double(i) * WIDTH;
        const bool isVisible = _cells.size() < ALL_SHOWN || (x + WIDTH >= scrolled && x - width <= scrolled);
        KrTileListItem& tile = *_cells[i].tile;
        // Having a parent serves as the record of being shown, so tiles whose state is unchanged
        // are not touched.
        if (isVisible == bool(tile.parent())) continue;
        isVisible ? _cardLayer->addChild(&tile) : tile.removeFromParent();
    }
}

// The arrow.

void KrScreenGlobalShop::activateArrow(Point at, double rotation, uint32_t delayFrames, uint32_t removeAfterFrames) {
    if (_arrow) _arrow->activateTutorialArrow(*_arrowLayer, at, rotation, delayFrames, removeAfterFrames);
}

void KrScreenGlobalShop::deactivateArrow() {
    if (_arrow) _arrow->deactivateTutorialArrow();
}

void KrScreenGlobalShop::showTutorialArrow(int32_t card, bool onlyThisClickable) {
    if (card < 0 || std::cmp_greater_equal(card, _cells.size())) return;
    // Three quarters across the card: card 2 has it at 2.75 * 218 = 599.5. A removal time of 0 is
    // passed here, where addCard passes 120 for a target.
    activateArrow({(card + 0.75) * WIDTH, HEIGHT / 2}, 0, ARROW_DELAY, 0);
    if (!onlyThisClickable) return;
    tutorialM->onlyClickableClip = _cells[size_t(card)].tile;
    // Nothing here undoes the darkening; the cards become normal again when setItems builds new
    // tiles.
    for (const Cell& cell : _cells) {
        if (cell.tile == tutorialM->onlyClickableClip) continue;
        cell.tile->disableMe(false);
        cell.tile->setItemTint(DARK);
    }
}

// Money.

void KrScreenGlobalShop::refreshGoldTokensTexts() {
    if (!dataM->hasPlayerProfile()) return;
    const std::pair money(dataM->myProfile()->gold, dataM->myProfile()->tokens);
    // Runs each frame, so the texts are written just when an amount differs. _moneyShown starts
    // empty and equals no pair, which makes the first call write even if both amounts are 0.
    if (std::exchange(_moneyShown, money) == money) return;
    if (txtGold) txtGold->setText(TextUtils::getNumberWithComma(dataM->myProfile()->gold));
    if (txtTokens) txtTokens->setText(TextUtils::getNumberWithComma(dataM->myProfile()->tokens));
}

void KrScreenGlobalShop::buyGoldClicked() {
    // The click that closed something above the shop must not also press this button.
    if (!blockNextMobileClick) KrShopManager::gi()->showGoldPackages();
}

void KrScreenGlobalShop::buyTokensClicked() {
    if (!blockNextMobileClick) dataM->battleResults->openBuyTokensPage("GlobalShopPlus");
}
