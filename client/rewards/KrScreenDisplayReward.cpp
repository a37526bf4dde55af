#include "client/rewards/KrScreenDisplayReward.h"

#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrNavigatePlayerToRecommendedMissionResolver.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/OwnedItems.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/ColourText.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Tween.h"
#include "runtime/value/Json.h"

namespace {
using Entry = KrDisplayRewardData;
using Screen = KrScreenDisplayReward;
const ScreenClass<Screen> KR_SCREEN_DISPLAY_REWARD;

constexpr std::string_view FROM_STREAK = "DailyLoginStreak", FROM_PACKAGES = "FreePackages";
constexpr double ENTERS_FROM = 400, DEGREES_PER_TICK = .5;
constexpr uint32_t MIX_BOX_VISUAL_ID = 25, FRAGMENTS_VISUAL_IDS = 500;
constexpr double FRAGMENT_TILE = 100;

std::string describe(const Entry& box) {
    Value items = Value::list();
    for (const auto& item : box.items) items.add(Value::object({{"itemID", item.itemID}, {"playerItemID", item.playerItemID}}));
    return writeJson(Value::object({{"type", box.type}, {"gachaMachineID", box.gachaMachineID}, {"items", items}}));
}
}

/// How an amount is shown and counted down.
struct KrScreenDisplayReward::Currency {
    std::string_view type, icon;
    bool hasCrate;
    bool canBeHurried; ///< a tap ends its entrance
    int64_t step;      ///< 0: a fifteenth of the amount
    bool isGold = false;

    int64_t stepOf(uint32_t amount) const { return step ? step : std::max<int64_t>(5, (int64_t(amount) + 14) / 15); }
    int64_t boundOf(uint32_t amount) const { return step ? 1 : stepOf(amount); }
    static const Currency all[];
};
const KrScreenDisplayReward::Currency KrScreenDisplayReward::Currency::all[]{
    {Entry::REWARD_TYPE_GOLD, "mcGold", true, true, 1, true},
    {Entry::REWARD_TYPE_PICKUP_GOLD, "mcGold", false, true, 1, true},
    {Entry::REWARD_TYPE_XP, "mcXP", true, true, 0},
    {Entry::REWARD_TYPE_TOKENS, "mcTokens", false, true, 1},
    {Entry::REWARD_TYPE_BATTLE_CREDITS, "mcBattleCredits", true, true, 1},
    {Entry::REWARD_TYPE_CLAN_COINS, "mcClanCoins", true, false, 10},
    {Entry::REWARD_TYPE_KIN, "mcKin", true, false, 2},
};

KrScreenDisplayReward::KrScreenDisplayReward() : _restingY(mcBackground.y()) {
    handler("refreshScreen", &Screen::refreshScreen, {Entries(), "", true});
    handler("hitAreaClickedSub", &Screen::hitAreaClickedSub);
    handler("itemCardsScreenClosed", &Screen::itemCardsScreenClosed);
    handler("closeClicked", &Screen::closeClicked);
    handler("backClicked", &Screen::hitAreaClickedSub); // as a tap: what is shown is the player's, and wants to be seen
}
KrScreenDisplayReward::~KrScreenDisplayReward() = default;

void KrScreenDisplayReward::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("displayReward");
    _fragments.initialize();
    setTitle(getScreenText("title"));
    sub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS, &Screen::directorStarted);
    sub(MESSAGE_SCREEN_CLOSED, &Screen::screenClosed);
}

void KrScreenDisplayReward::setTitle(std::string_view text) {
    if (!text.empty()) updateTextAndFormat(mcBackground.child("txtTitle"), text);
}

/// Gold that was picked up in a mission comes first, or right behind tokens. While the mission is running, its end will pay for it.
void KrScreenDisplayReward::refreshScreen(const Entries& rewards, const std::string& openedFrom, bool addItemsToInventory) {
    if (_closingScreen) {
        const Ref<KrScreenDisplayReward> leaving(this);
        finishLeaving();
        return screensM->openRefreshed(SCR_DISPLAY_REWARD, rewards, openedFrom, addItemsToInventory);
    }
    _loot = rewards;
    PlayerCampaign& campaign = *dataM->myProfile()->campaign;
    int32_t& pickedUp = campaign.mission_gold;
    if (pickedUp > 0 && campaign.missionID == 0) {
        const auto gold = make<Entry>();
        gold->type = Entry::REWARD_TYPE_PICKUP_GOLD;
        gold->amount = uint32_t(std::exchange(pickedUp, 0));
        const bool tokensFirst = !_loot.empty() && _loot.front()->type == Entry::REWARD_TYPE_TOKENS;
        _loot.insert(_loot.begin() + tokensFirst, gold);
    }
    _openedFrom = openedFrom;
    _addItemsToInventory = addItemsToInventory;
    _isCredited = false;
    _slot = 0;
    _phase = Phase::Entering;
    _crate.hide();
    _crate.setDifficulty(campaign.mission_difficulty);
    _coins.clear();
    for (Node* piece : std::initializer_list<Node*>{&mcGoldXP, &mcItemBox, &mcReflection, &mcRays, &mcPile}) piece->setVisible(false);
    hideFragments();
    txtFirstClearBonus.setText("");
    mcBackground.setY(_restingY - ENTERS_FROM);
}

const KrScreenDisplayReward::Currency* KrScreenDisplayReward::currency() const {
    const auto found = std::ranges::find(Currency::all, entry().type, &Currency::type);
    return found == std::end(Currency::all) ? nullptr : found;
}

void KrScreenDisplayReward::next() {
    ++_slot;
    _phase = Phase::Selecting;
}

// What happens by itself.

void KrScreenDisplayReward::onEnterFrameTrigger() {
    if (!isOnDisplay() || _closingScreen) return;
    if (mcRays.isVisible()) mcRays.setRotation(mcRays.rotation() + DEGREES_PER_TICK);
    _crate.fly();
    switch (_phase) {
    case Phase::Entering:
        return enter();
    case Phase::Selecting:
        return select();
    case Phase::ShowingCrate:
        if (!_crate.enter()) return;
        mcRays.setVisible(true);
        _phase = Phase::CrateWaits;
        return;
    case Phase::CrateWaits:
        return _crate.shake();
    case Phase::CrateOpened:
        return currency() ? startAmount() : startBox();
    case Phase::ShowingAmount:
        return showAmount();
    case Phase::Collecting:
        return collect();
    case Phase::ShowingBox:
        return showBox();
    case Phase::Done:
        if (!_skipAutoClosing) closeClicked();
        return;
    default:
        return;
    }
}

void KrScreenDisplayReward::enter() {
    constexpr double PART = .3, NEAR = 2;
    const double left = _restingY - mcBackground.y();
    mcBackground.setY(mcBackground.y() + left * PART);
    if (_restingY - mcBackground.y() >= NEAR) return;
    mcBackground.setY(_restingY);
    mcReflection.setVisible(true);
    _phase = Phase::Selecting;
}

void KrScreenDisplayReward::select() {
    if (_slot >= _loot.size()) {
        finalizeRewards();
        _phase = Phase::Done;
        return;
    }
    const std::string& type = entry().type;
    const Currency* amount = currency();
    if ((amount && amount->hasCrate) || type == Entry::REWARD_TYPE_ITEM_BOX) {
        if (_openedFrom.empty()) screensM->tellIfOpened(SCR_MISSION_BASE_MAP, "removeLootPickup");
        _crate.start();
        _phase = Phase::ShowingCrate;
    } else if (amount) {
        if (type == Entry::REWARD_TYPE_TOKENS)
            updateTextAndFormat(txtFirstClearBonus,
                                getScreenText(screensM->isScreenOpened(SCR_MISSION_BASE_MAP) ? "firstClearBonus" : "yourPrize"));
        startAmount();
    } else if (type == Entry::REWARD_TYPE_ITEM) {
        startItem();
    } else {
        setTitle(entry().title);
        startBox();
    }
}

// Amounts.

void KrScreenDisplayReward::startAmount() {
    for (const Currency& each : Currency::all) mcGoldXP.child(each.icon).operator Node&().setVisible(false);
    mcGoldXP.child(currency()->icon).operator Node&().setVisible(true);
    TextField& amount = mcGoldXP.child("txtAmount");
    amount.setText(TextUtils::getNumberWithComma(entry().amount));
    if (currency()->isGold) _coins.pile(entry().amount);
    mcPile.setVisible(!currency()->isGold); // which has its coins
    if (!currency()->isGold) mcPile.stopAt(currency()->icon);
    _growth.restart();
    _phase = Phase::ShowingAmount;
    showAmount();
}

void KrScreenDisplayReward::showAmount() {
    if (_growth.step(mcGoldXP)) _phase = Phase::AmountWaits;
    centreAmount();
}

/// What is seen of it, not the empty rest of its text field.
void KrScreenDisplayReward::centreAmount() {
    const Node& icon = mcGoldXP.child(currency()->icon);
    const TextField& amount = mcGoldXP.child("txtAmount");
    mcGoldXP.setX(mcGoldXPTextPosition.x() - mcGoldXP.scaleX() * (icon.x() + amount.x() + amount.textWidth()) / 2);
}

void KrScreenDisplayReward::collect() {
    const Currency& kind = *currency();
    if (kind.isGold) {
        if (_ticks++ == 0) addRewardToProfile();
        constexpr double SHRINKS = .2;
        if (mcGoldXP.isVisible()) mcGoldXP.setScale(mcGoldXP.scaleX() - SHRINKS);
        if (mcGoldXP.scaleX() <= SHRINKS) mcGoldXP.setVisible(false);
        if (_openedFrom == FROM_STREAK ? _coins.shrink() : _coins.collect(mcGoldCoinsFlyingHolder)) amountCollected();
        return;
    }
    constexpr uint32_t TICKS_BETWEEN_TOKENS = 3;
    if (entry().type == Entry::REWARD_TYPE_TOKENS && _openedFrom.empty() && _ticks % TICKS_BETWEEN_TOKENS == 0) {
        const Node& icon = mcGoldXP.child("mcTokens");
        KrEffecstManager::gi()->createFlyingGoldCoinEffect(mcGoldXP.matrixTo(&mcGoldCoinsFlyingHolder).apply(icon.position()), true);
    }
    ++_ticks;
    const int64_t bound = kind.boundOf(entry().amount);
    if (_left > bound) _left -= kind.stepOf(entry().amount);
    if (_left <= bound) return amountCollected();
    mcGoldXP.child("txtAmount").operator TextField&().setText(std::to_string(_left));
}

void KrScreenDisplayReward::amountCollected() {
    _coins.clear();
    mcPile.setVisible(false);
    mcGoldXP.setVisible(false);
    mcGoldXP.setScale(1);
    mcRays.setVisible(false);
    txtFirstClearBonus.setText("");
    next();
}

// Boxes, with items or fragments.

void KrScreenDisplayReward::startBox() {
    const Entry& box = entry();
    const ShopTables& tables = *dataM->shopTables;
    const bool isFragments = box.type == Entry::REWARD_TYPE_BOX_FRAGMENTS;
    const int32_t gachaMachineID = isFragments || box.boostID == 0 ? box.gachaMachineID : int32_t(box.boostID);
    const auto machine = tables.hasGacheMachine(gachaMachineID) ? tables.getGacheMachine(gachaMachineID) : nullptr;
    uint32_t look = machine ? machine->imageID : gachaMachineID > 0 ? uint32_t(gachaMachineID) : MIX_BOX_VISUAL_ID;
    hideFragments();
    if (isFragments) {
        look += FRAGMENTS_VISUAL_IDS;
        if (machine && machine->isSingleItem) {
            look = 0;
            _fragmentTile = dataM->itemTiles->createItemFragmentTileListItem(machine->itemID(), FRAGMENT_TILE);
            _fragmentTile->setPosition(-FRAGMENT_TILE / 2, -FRAGMENT_TILE / 2);
            mcEffectsHolder.addChild(_fragmentTile);
        }
        const std::string amount = colourTag("FF9900") + std::to_string(box.amount) + "</FONT>";
        updateTextAndFormat(txtFragmentsTitle, TextChanges::replaceStringInText(getSpecificText("fragments_earned"), "%AMOUNT%", amount));
        _fragments.start(box);
    }
    if (!mcItemBox.hasLabel("itemBox" + std::to_string(look))) {
        if (look > 0 && look < FRAGMENTS_VISUAL_IDS)
            OvLogger::log("No frame label that matches visual id " + std::to_string(look) + ", showing mix box instead");
        look = MIX_BOX_VISUAL_ID;
    }
    mcItemBox.stopAt("itemBox" + std::to_string(look));
    _growth.restart();
    _phase = Phase::ShowingBox;
}

void KrScreenDisplayReward::showBox() {
    const bool stands = _growth.step(mcItemBox);
    if (entry().type == Entry::REWARD_TYPE_BOX_FRAGMENTS ? _fragments.count() : stands) boxStands();
}

void KrScreenDisplayReward::hideFragments() {
    txtFragmentsTitle.setText("");
    _fragments.hide();
    if (_fragmentTile) std::exchange(_fragmentTile, nullptr)->removeFromParent();
}

void KrScreenDisplayReward::boxStands() {
    mcItemBox.setVisible(true);
    mcItemBox.setScale(1);
    mcRays.setVisible(true);
    _phase = Phase::BoxWaits;
    if (entry().type != Entry::REWARD_TYPE_BOX_FRAGMENTS) return;
    _fragments.finish();
    if (!isLast()) return;
    _skipAutoClosing = true; // until a tap
    _phase = Phase::Done;
}

void KrScreenDisplayReward::openBox() {
    constexpr uint32_t HAS_ROOM = 100000;
    const Ref<Entry> opened = _loot[_slot]; // a message may bring another list
    const Entry& box = *opened;
    mcRays.setVisible(false);
    _phase = Phase::CardsShown;
    uint32_t extraRoom = 0;
    if (!_addItemsToInventory && !box.items.empty()) extraRoom = uint32_t(box.items.size()) + (box.boostID == 0 ? HAS_ROOM : 0);
    const bool isFromNotification = box.id > 0;
    if (!isFromNotification && dataM->isInventoryFull(true, extraRoom)) {
        screensM->addScreen(SCR_GET_ITEMS_NO_SPACE);
        if (_addItemsToInventory && !_isCredited && box.boostID > 0) dataM->myProfile()->shop->addFreePackages({box.boostID});
    } else if (isFromNotification && box.boostID > 0) {
        remoteM->tokens_redeemPackage(box.boostID, int32_t(box.id));
        remoteM->openRequests->whenOver("KRV_BUY_GACHA_MACHINE", this, [this] { boxAnswered(); });
    } else if (box.boostID > 0) {
        KrShopManager::gi()->tryToClaimFreeBoost(int32_t(box.boostID));
        remoteM->openRequests->whenOver("KRV_CLAIM_FREE_BOOST", this, [this] { boxAnswered(); });
    } else {
        OvLogger::log("Loot data " + describe(box));
        std::vector<int32_t> itemIDs;
        std::vector<uint32_t> playerItemIDs;
        for (const auto& item : box.items) {
            itemIDs.push_back(item.itemID);
            playerItemIDs.push_back(item.playerItemID);
            if (_addItemsToInventory) dataM->addPlayerItemDataToInventory(dataM->player1PlayerID, item.itemID, item.playerItemID, 0, 0, 0);
        }
        constexpr bool CLICK_TO_OPEN = false;
        const int32_t boxID = box.gachaMachineID ? box.gachaMachineID : KrShopManager::CUSTOM_ITEMS_BOX_ID;
        screensM->addScreen(SCR_ITEM_CARDS);
        screensM->tell(SCR_ITEM_CARDS, "refreshScreen", itemIDs, playerItemIDs, boxID, CLICK_TO_OPEN, false);
    }
}

/// One that was refused, or that nobody has heard of, has no cards: it stays among the unclaimed ones.
void KrScreenDisplayReward::boxAnswered() {
    if (!screensM->isScreenOpened(SCR_ITEM_CARDS) && !screensM->isScreenOpened(SCR_GET_ITEMS_NO_SPACE)) itemCardsScreenClosed();
}

void KrScreenDisplayReward::itemCardsScreenClosed() {
    if (_phase != Phase::CardsShown) return;
    mcItemBox.setVisible(false);
    mcRays.setVisible(false);
    next();
}

/// The answer to a box that is being opened is lost. The player has got what is in it, or finds the box in the shop.
void KrScreenDisplayReward::newPlayerData() {
    _isCredited = true;
    if (!screensM->isScreenOpened(SCR_ITEM_CARDS) && !screensM->isScreenOpened(SCR_GET_ITEMS_NO_SPACE)) itemCardsScreenClosed();
}

void KrScreenDisplayReward::screenClosed(const Value& message) {
    const auto screen = message["screen"].text();
    if (screen == SCR_ITEM_CARDS || screen == SCR_GET_ITEMS_NO_SPACE) itemCardsScreenClosed();
}

// A single item.

void KrScreenDisplayReward::startItem() {
    _phase = Phase::ItemWaits;
    const auto item = dataM->itemsDB[entry().itemID];
    if (!item) return next(); // this version lacks it
    setTitle(languageM->getItemNameByItemData(*item));
    const auto icon = make<Container>();
    const auto picture = externalAssetsM->getAsset(itemTypeSourceDB(item->type), item->grp(), mcItemSizer.width(), mcItemSizer.height());
    const Rect box = picture->bounds(picture->parent());
    picture->moveBy(-box.x - box.width / 2, -box.y - box.height / 2);
    icon->addChild(picture);
    icon->setPosition(mcItemSizer.x() + mcItemSizer.width() / 2, mcItemSizer.y() + mcItemSizer.height() / 2);
    icon->setScale(.1);
    addChild(icon);
    _itemIcon = icon;
    _phase = Phase::ShowingItem;
    tween(*icon, this).seconds(.3).to(SCALE_X, 1).to(SCALE_Y, 1).then([this] {
        mcRays.setVisible(true);
        _phase = Phase::ItemWaits;
        tween(*_itemIcon, this).seconds(.3).to(SCALE, 1.05).repeat(-1, true);
    });
}

// Taps.

void KrScreenDisplayReward::finishRunningAnimation() {
    switch (_phase) {
    case Phase::Entering:
        mcBackground.setY(_restingY);
        mcReflection.setVisible(true);
        _phase = Phase::Selecting;
        return;
    case Phase::ShowingAmount:
        if (!currency()->canBeHurried) return;
        _crate.hide();
        mcGoldXP.setVisible(true);
        mcGoldXP.setScale(1);
        centreAmount();
        _phase = Phase::AmountWaits;
        return;
    case Phase::ShowingBox:
        return boxStands();
    case Phase::Collecting:
        if (currency()->isGold && _ticks == 0) addRewardToProfile();
        return amountCollected();
    default:
        return;
    }
}

void KrScreenDisplayReward::hitAreaClickedSub() {
    if (_closingScreen) return;
    finishRunningAnimation();
    switch (_phase) {
    case Phase::AmountWaits:
        if (!currency()->isGold) addRewardToProfile();
        _left = entry().amount;
        _ticks = 0;
        _phase = Phase::Collecting;
        return;
    case Phase::CrateWaits:
        mcRays.setVisible(false);
        _crate.open();
        _phase = Phase::CrateOpened;
        return;
    case Phase::BoxWaits:
        if (entry().type != Entry::REWARD_TYPE_BOX_FRAGMENTS) return openBox();
        hideFragments();
        mcItemBox.setVisible(false);
        return next();
    case Phase::ItemWaits:
        if (_itemIcon) std::exchange(_itemIcon, nullptr)->removeFromParent();
        mcRays.setVisible(false);
        return next();
    case Phase::Done:
        return closeClicked();
    default:
        return;
    }
}

// The player's state.

void KrScreenDisplayReward::addRewardToProfile() {
    KrPlayerProfile& user = *dataM->myProfile();
    const std::string& type = entry().type;
    const auto amount = _isCredited ? 0 : int32_t(entry().amount);
    if (type == Entry::REWARD_TYPE_TOKENS) {
        user.addBonusTokens(amount);
    } else if (type == Entry::REWARD_TYPE_GOLD || type == Entry::REWARD_TYPE_PICKUP_GOLD) {
        user.gold += amount;
    } else if (type == Entry::REWARD_TYPE_CLAN_COINS) {
        user.clanCoins += uint32_t(amount);
    } else if (type == Entry::REWARD_TYPE_BATTLE_CREDITS) {
        user.battleCredits += uint32_t(amount);
    } else if (type == Entry::REWARD_TYPE_XP) {
        user.battles->lastXPGained = int32_t(entry().amount);
        user.addXP(amount);
    }
    if (KrShopManager::gi()->isScreenOpened()) KrShopManager::gi()->refresh();
    const bool isCounted = type == Entry::REWARD_TYPE_XP && _openedFrom.empty(); // step by step, by the bar
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen", isCounted, !isCounted);
}

void KrScreenDisplayReward::finalizeRewards() {
    if (std::exchange(_rewardsFinalized, true)) return;
    KrPlayerProfile& user = *dataM->myProfile();
    const PlayerLevels& levels = *dataM->playerLevels;
    if (uint32_t(user.level) >= levels.LEVEL_MAX || user.XP() < levels.getXpForLevel(user.level + 1)) return;
    user.level = levels.getLevelForXp(user.XP());
    if (_openedFrom == FROM_STREAK) screensM->addScreen(SCR_TOP_BAR, false);
    KrLevelUpManager::gi()->displayLevelUpPopUp();
}

// The way out.

void KrScreenDisplayReward::closeClicked() {
    if (screensM->screenBlack()->isActive()) return;
    const auto given = std::ranges::find_if(_loot, [](const auto& each) { return each->id > 0; });
    const int32_t notificationID =
        _openedFrom == FROM_PACKAGES && given != _loot.end() ? int32_t((*given)->id) : KrNotificationsManager::NO_NOTIFICATION_ID;
    _loot.clear();
    _slot = 0;
    leave(true);
    if (_openedFrom == FROM_STREAK) {
        screensM->tell(SCR_DAILY_LOGIN_STREAK_BONUS, "closeScreen");
    } else if (_openedFrom == FROM_PACKAGES) {
        if (KrNavigatePlayerToRecommendedMissionResolver::isEnabled()) {
            screensM->tellIfOpened(SCR_WELCOME_BACKGROUND, "welcomeBackHandlerSub");
        } else {
            KrShopManager::gi()->showItemBoxes(FROM_PACKAGES);
            KrShopManager::gi()->setSourceNotificationID(notificationID);
        }
    }
}

void KrScreenDisplayReward::leave(bool animated) {
    if (std::exchange(_closingScreen, true)) return;
    if (!animated) return finishLeaving();
    constexpr double OUT_OF_SIGHT = -480;
    mcBlackCover.setVisible(false);
    mcReflection.setVisible(false);
    tween(*this, this).seconds(.5).to(Y, OUT_OF_SIGHT).then(this, &Screen::finishLeaving);
}

void KrScreenDisplayReward::finishLeaving() {
    stopTweens(*this);
    finalizeRewards();
    _coins.clear();
    screensM->removeScreen(SCR_DISPLAY_REWARD);
}
