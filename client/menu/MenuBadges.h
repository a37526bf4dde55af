#pragma once

#include "client/menu/MenuSubject.h"
#include "runtime/time/Loop.h"

class TextHolder;
class Timer;

/// Shows where something waits for the player: boxes, materials, rewards, battles, discounts, gifts. Each mark is worked out anew from the
/// game state.
class MenuBadges final : public MenuSubject {
public:
    explicit MenuBadges(KrScreenMainMenu& screen);
    ~MenuBadges() override;

    void initialize();
    void refresh();
    void remove();

    void refreshFreePackagesCounter();
    void refreshStarterPackMechCounter();
    void refreshUpgradeCounter();
    void refreshBaseBadges();
    void refreshClanBadges();
    void checkForMarketingGifts();
    void showDailyReward();
    void tryToShowVIPSubscriptionPopup();
    void shopClosed();

private:
    TextHolder& counter(std::string_view name) const;
    void count(std::string_view name, uint32_t number, uint32_t most = 0); ///< hidden at 0; above `most` it is "9+"
    void refreshPVPHighRewardsCounter();
    void refreshMinedTokensIndicator();
    void refreshRaidBadge();
    void refreshChainDiscountTimer();

    // The subscription and the premium account take turns.
    void vipClicked();
    void switchVIPAndPremium();
    void stopSwitching();

    double _goldBadgeX = 0, _itemsBadgeX = 0; // as designed
    Ref<Timer> _switch;
    Loop::CallId _dailyReward = 0;
};
