/*
 * Works out from the player's data which counters, badges and timers the main menu shows, and
 * opens a few pop-ups about gifts and rewards. initialize has to run first, since it notes the
 * positions that refresh later moves a badge between. refresh decides every badge anew, and
 * shopClosed repeats a part of that after a visit to the shop. Marketing gifts, the daily reward
 * and the VIP notice aren't part of refresh and have their own calls. remove ends the endless
 * pulse and the timer that lets VIP and premium take turns.
 */
#include "client/menu/MenuBadges.h"

#include "client/account/KrLoginManager.h"
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/base/KrBaseBuildingNotificationHelper.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrIntractable.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/menu/KrPremiumTimer.h"
#include "client/menu/KrScreenMainMenu.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrMarketingManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"
#include "runtime/time/Tween.h"

namespace {
/// A tap on them reaches the button beneath.
constexpr std::string_view UNTOUCHABLE[]{"mcBaseNotification_gold", "mcBaseNotification_items", "mcClanRewardAvailable",
                                         "mcClanWarBattlesLeft",    "mcClanWarJoinBadge",       "mcRaidBadge"};
constexpr uint32_t MOST_BOXES_COUNTED = 8;
// The tween takes seconds, the Timer milliseconds: a turn of VIP or premium lasts ten seconds.
constexpr double PULSE = 1.2, PULSE_SECONDS = 0.3, PULSE_PAUSE = 0.5, MILLISECONDS_OF_A_TURN = 10'000;
}

MenuBadges::MenuBadges(KrScreenMainMenu& screen) : MenuSubject(screen) {}
MenuBadges::~MenuBadges() = default;

void MenuBadges::initialize() {
    for (const std::string_view name : UNTOUCHABLE) menu.find(name)->setTakesInput(false);
    // The line above covers only the badge itself; what lies inside would still catch the tap
    // without this.
    for (const std::string_view name : UNTOUCHABLE) menu.find<Container>(name)->setChildrenTakeInput(false);
    // Both places are read before refreshBaseBadges moves anything. Read later, the place of the
    // items could already be that of the gold.
    _goldBadgeX = menu.find("mcBaseNotification_gold")->x();
    _itemsBadgeX = menu.find("mcBaseNotification_items")->x();
    menu.find("mcMinedTokensIndicator")->setVisible(false);
    menu.find<Clip>("mcMechStarterPackIndicator")->addListener(POINTER_CLICK, Callback(&menu, &KrScreenMainMenu::workshopClicked));
    menu.find<Clip>("mcVIPSubscriptionIndicator")->addListener(POINTER_CLICK, Callback(&menu, this, &MenuBadges::vipClicked));
    // The tap is handed to the shop button as a click of its own, so the timer leads wherever that
    // button does.
    menu.find<Clip>("mcChainDiscountTimer")
        ->addListener(POINTER_CLICK, Callback(menu.find<KrIntractable>("mcShopButton"), &KrIntractable::injectClick));
    for (const char* badge : {"mcMechStarterPackIndicator", "mcVIPSubscriptionIndicator", "mcChainDiscountTimer"})
        menu.find<Clip>(badge)->setChildrenTakeInput(false); // a finger may slide from one part to another
}

void MenuBadges::refresh() {
    refreshFreePackagesCounter();
    refreshStarterPackMechCounter();
    refreshUpgradeCounter();
    refreshPVPHighRewardsCounter();
    refreshMinedTokensIndicator();
    refreshBaseBadges();
    refreshClanBadges();
    refreshRaidBadge();
    refreshChainDiscountTimer();
}

void MenuBadges::remove() {
    // This tween repeats without end and wouldn't stop by itself.
    stopTweens(*menu.find("mcMechStarterPackIndicator"));
    stopSwitching();
}

void MenuBadges::shopClosed() {
    tryToShowVIPSubscriptionPopup();
    refreshFreePackagesCounter();
    refreshUpgradeCounter();
    refreshChainDiscountTimer();
    refreshMinedTokensIndicator();
}

// Counters.

TextHolder& MenuBadges::counter(std::string_view name) const { return menu.child(name); }

void MenuBadges::count(std::string_view name, uint32_t number, uint32_t most) {
    counter(name).setVisible(number > 0);
    // At 0 the counter is hidden and keeps its old text. A `most` of 0 means no limit. With 8, the
    // number 8 is shown as "8", while 9 and 12 both become "9+".
    if (number > 0) counter(name).setText(most > 0 && number > most ? std::to_string(most + 1) + "+" : std::to_string(number));
}

void MenuBadges::refreshFreePackagesCounter() {
    const bool isTutorial = dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL || tutorialM->isTutorialActive();
    // In the tutorial a plain 0 goes to count, which hides the counter. The other counters below
    // do the same where they have nothing to tell.
    count("mcShopCounter", isTutorial ? 0 : KrShopManager::gi()->getFreePackagesAmount(true), MOST_BOXES_COUNTED);
}

void MenuBadges::refreshStarterPackMechCounter() {
    Clip& indicator = menu.child("mcMechStarterPackIndicator");
    // refresh may come while the badge is pulsing, and a second tween would then work on the same
    // scale. It is also the way the pulse ends when no pack is waiting any more.
    stopTweens(indicator);
    const bool isWaiting =
        dataM->gameType != KrDataManager::GAME_TYPE_TUTORIAL && dataM->myProfile()->starterPacks->pendingStarterPackMech != 0;
    indicator.setVisible(isWaiting);
    if (!isWaiting) return;
    // Set to its largest first, because the tween runs from the present scale to 1.
    indicator.setScale(PULSE);
    tween(indicator, &menu).seconds(PULSE_SECONDS).to(SCALE, 1).repeat(-1, true, PULSE_PAUSE);
}

void MenuBadges::refreshUpgradeCounter() {
    count("mcUpgradeCounter", tutorialM->isTutorialActive() ? 0 : uint32_t(dataM->getRecommendedBoostMaterialPlayerItemIDs().size()));
}

void MenuBadges::refreshPVPHighRewardsCounter() {
    // Without the setting it is -1, which turns the counter off for everyone. With 10, a player of
    // level 9 sees nothing and one of level 10 sees the rewards left today.
    const int32_t firstLevel = dataM->getGeneralSetting("minPlayerLevelForPvPRewardsCounterInMainMenu", -1).toInt();
    const bool isCounted = !tutorialM->isTutorialActive() && firstLevel >= 0 && dataM->myProfile()->level >= firstLevel;
    count("mcPVPHighRewardsCounter", isCounted ? dataM->pvpWinningRewardPredictionData->highRewardsLeftToday() : 0);
}

void MenuBadges::refreshMinedTokensIndicator() {
    menu.find("mcMinedTokensIndicator")
        ->setVisible(!tutorialM->isTutorialActive() && dataM->screenNotes->minedTokens_showIndicatorInShopTab);
}

// Base, clan and raid.

void MenuBadges::refreshBaseBadges() {
    const bool isBaseOpen = !tutorialM->isTutorialActive() && dataM->baseBuildingManager->isEnabled();
    Node &gold = menu.child("mcBaseNotification_gold"), &items = menu.child("mcBaseNotification_items");
    gold.setVisible(isBaseOpen && KrBaseBuildingNotificationHelper::shouldShowMainMenuGoldBadge());
    items.setVisible(isBaseOpen && KrBaseBuildingNotificationHelper::shouldShowMainMenuItemsBadge());
    // Alone, the items badge moves into the place of the gold one and leaves no gap; with both
    // shown it goes back to its own. The gold badge has to be decided before this.
    items.setX(gold.isVisible() ? _itemsBadgeX : _goldBadgeX);
}

void MenuBadges::refreshClanBadges() {
    const KrClanWarsManager& wars = *dataM->clanWarsM;
    const PlayerClan& clan = *dataM->myProfile()->clan;
    // Where the menu hides the clan button, its badges go too, even for a member of a clan.
    const bool isInClan = clan.isInClan() && menu.find("mcClanButton")->isVisible();
    const bool hasReward =
        isInClan && (wars.hasPendingReward() || clan.hasClanBossReward() || KrShopManager::gi()->getFreePackagesAmount(false, true) > 0);
    // A reward goes before the war: with a reward waiting and three attacks left, only the reward
    // badge is shown, and count gets 0. The join badge and the number of attacks come back once
    // the reward is gone.
    const bool isAtWar = isInClan && !hasReward && wars.isFeatureEnabled();
    menu.find("mcClanRewardAvailable")->setVisible(hasReward);
    menu.find("mcClanWarJoinBadge")->setVisible(isAtWar && wars.isWaitingForMe());
    count("mcClanWarBattlesLeft", isAtWar ? wars.attacksWaiting() : 0);
}

void MenuBadges::refreshRaidBadge() {
    const KrRaidData& raid = *dataM->raidData;
    menu.find("mcRaidBadge")->setVisible(raid.areRaidsEnabled() && (raid.hasPendingReward() || raid.showCallToActionBadge()));
}

// Offers and gifts.

void MenuBadges::refreshChainDiscountTimer() {
    KrTimer& timer = menu.child("mcChainDiscountTimer");
    // Hidden first, so that leaving early below needs no clean-up. Only the first active machine
    // is looked at, and it may be missing from the tables.
    timer.setVisible(false);
    const auto machines = dataM->chainDiscountsResolver->getActiveChainDiscountGachaMachineIDs();
    const auto machine = machines.empty() ? nullptr : dataM->shopTables->getGacheMachine(machines.front());
    if (!machine || !machine->isInChainDiscount) return;
    timer.setVisible(true);
    timer.setTitle(std::to_string(dataM->chainDiscountsResolver->getCurrentDiscount(machines.front())) + "%");
    timer.initialize(
        [&discounts = *dataM->chainDiscountsResolver] {
            // Asked anew and not kept from above, since the offer may end or change while the
            // timer runs. Without an active one, 0 seconds are left. The second function hides the
            // timer when its time is up.
            const auto active = discounts.getActiveChainDiscountGachaMachineIDs();
            return active.empty() ? 0.0 : double(discounts.getActiveChainDiscountSecondsLeft(active.front()));
        },
        {&menu, [&timer] { timer.setVisible(false); }});
}

/// Keys that can't be sent now stay for later.
void MenuBadges::checkForMarketingGifts() {
    if (tutorialM->isTutorialActive() || !loginM->isConnected() || remoteM->openRequests->isOpen("KRV_CLAIM_MARKETING_GIFT")) return;
    // Has to come after the checks above: keys that are taken out but not sent would be lost.
    const auto keys = KrMarketingManager::takeGiftKeys();
    if (keys.empty()) return;
    remoteM->socketM->shop->marketing_claimGiftKeys(keys);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

/// Who plays past midnight has got the new day's reward without a login that shows it. It waits until nothing else happens, and for the
/// next menu where the player leaves this one.
void MenuBadges::showDailyReward() {
    constexpr double SECONDS = 0.5;
    if (!dataM->shopSettings->dailyLoginStreakBonus.reward) return;
    // One wait at a time: a new call replaces the old one and starts the half second again.
    cancel(_dailyReward);
    _dailyReward = after(SECONDS, &menu, [this] {
        constexpr bool IS_CREDITED = true;
        // The reward is left in the settings here, which is how the next menu finds it.
        if (!menu.isOnDisplay()) return;
        // Looks again every half second until the player is free.
        if (screensM->screenBlack()->isActive() || dataM->offers->isPlayerBusy()) return showDailyReward();
        // Taken out before the pop-up opens, so that it is shown once. It is tested again because
        // it may have gone during the wait.
        if (const auto reward = std::exchange(dataM->shopSettings->dailyLoginStreakBonus.reward, nullptr))
            dataM->rewards->giveRewardPopup(reward, "", IS_CREDITED);
    });
}

void MenuBadges::tryToShowVIPSubscriptionPopup() {
    KrVIPAccountData& vip = *dataM->vipAccountData;
    // The screen has to be added before it can be told to show the claim. resetReward then keeps
    // the next call from opening it again.
    if (vip.vipReward()) {
        screensM->addScreen(SCR_VIP_SUBSCRIPTION_STATUS);
        screensM->tell(SCR_VIP_SUBSCRIPTION_STATUS, "showClaim",
                       Handler<>(screensM.get(), [remote = remoteM] { remote->socketM->shop->lobby_tokensRefresh(); }));
        vip.resetReward();
    }
    // An old timer has to end before the badge is set, or its turns would go on from the earlier
    // state.
    stopSwitching();
    menu.find("mcVIPSubscriptionIndicator")->setVisible(vip.isVIPAccountActive());
    // Turns are needed only where both accounts are active. With VIP alone its badge simply stays.
    if (!vip.isVIPAccountActive() || !dataM->shopTables->isPremiumAccountActive()) return;
    _switch = make<Timer>(MILLISECONDS_OF_A_TURN);
    _switch->addListener("timer", Callback(&menu, this, &MenuBadges::switchVIPAndPremium));
    _switch->start();
    // The timer first fires after a full turn, so the first switch is made by hand. The VIP badge
    // has just been shown, hence premium begins and VIP follows ten seconds later.
    switchVIPAndPremium();
}

void MenuBadges::vipClicked() {
    screensM->addScreen(SCR_VIP_SUBSCRIPTION_STATUS);
    screensM->tell(SCR_VIP_SUBSCRIPTION_STATUS, "showTimer");
}

/// The premium account may end meanwhile.
void MenuBadges::switchVIPAndPremium() {
    Node& subscription = menu.child("mcVIPSubscriptionIndicator");
    // Whose turn it is follows from what is visible now: a visible VIP badge gives way to premium,
    // a hidden one comes back. If premium has ended, the answer is no each time and the VIP badge
    // stays.
    const bool isPremiumsTurn = subscription.isVisible() && dataM->shopTables->isPremiumAccountActive();
    menu.find("mcPremiumTimer")->setVisible(isPremiumsTurn);
    subscription.setVisible(!isPremiumsTurn);
}

void MenuBadges::stopSwitching() {
    const auto timer = std::exchange(_switch, nullptr);
    // Without a timer nobody took turns, and the premium timer is left as it is.
    if (!timer) return;
    timer->stop();
    menu.find("mcPremiumTimer")->setVisible(dataM->shopTables->isPremiumAccountActive()); // also when it was the other one's turn
}
