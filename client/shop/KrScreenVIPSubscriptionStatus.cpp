/*
 * Shows one of two faces of the subscription screen, chosen by the message it gets. showClaim
 * keeps a callback and offers the day's tokens; showTimer tells the days left and counts down to
 * the next bonus. Both go through showParts, which shows one set of parts and hides the other.
 * Claiming closes the screen and then runs the kept callback.
 */
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/texts/TextChanges.h"

/// The subscription: today's tokens to be claimed, or how long it still runs.
class KrScreenVIPSubscriptionStatus final : public KrBaseScreen {
public:
    KrScreenVIPSubscriptionStatus() {
        handler("showClaim", &KrScreenVIPSubscriptionStatus::showClaim);
        handler("showTimer", &KrScreenVIPSubscriptionStatus::showTimer);
        handler("backClicked", &KrScreenVIPSubscriptionStatus::backClicked);
        btnClaim.on(HIT, this, &KrScreenVIPSubscriptionStatus::claimClicked);
        for (KrBasicButton* button : {&btnOK, &btnClose}) button->on(HIT, this, &KrScreenVIPSubscriptionStatus::removeMe);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("vipSubscription");
        updateTextInBox(child("txtTitle"), getScreenText("title"));
        btnOK.setText(getGeneralText("OK"));
        btnClaim.setText(getSpecificText("buyTokens_claim"));
    }

    void showClaim(const Handler<>& claimed) {
        _claimed = claimed;
        showParts(true);
        updateTextAndFormat(txtTimeLeftDesc, "");
        updateTextAndFormat(txtTokens, std::to_string(dataM->vipAccountData->dailyTokensForVIPAccount()));
    }

    void showTimer() {
        constexpr double SECONDS_OF_A_DAY = 86'400;
        showParts(false);
        const Ref<KrVIPAccountData> vip = dataM->vipAccountData;
        // A started day counts as a whole one: 103680 seconds are 1.2 days and show as 2, while
        // 86400 give 1 and the singular text. Time that has run out is held at 0.
        const auto days = int32_t(std::max(std::ceil(vip->vipAccountSecondsLeft() / SECONDS_OF_A_DAY), 0.));
        const std::string left = days == 1 ? getScreenText("oneDayLeft")
                                           : TextChanges::replaceStringInText(getScreenText("xDaysLeft"), "%DAYS%", std::to_string(days));
        updateTextInBox(txtTimeLeftDesc, left + "<BR>" + getScreenText("timeLeftToNextBonus"));
        updateTextAndFormat(txtTokens, "");
        // The timer's function holds its own reference to the account data, so the data stays
        // alive for as long as the timer may ask.
        mcTimer.initialize([vip] { return double(vip->secondsUntilNextDailyBonus()); });
    }

    void removeMe() override { screensM->removeScreen(SCR_VIP_SUBSCRIPTION_STATUS); }
    // The claim button's visibility tells which face is up. Going back from the claim counts as
    // claiming, so the callback isn't skipped.
    void backClicked() override { btnClaim.isVisible() ? claimClicked() : removeMe(); }

private:
    void showParts(bool isClaim) {
        for (Node* part : {static_cast<Node*>(&btnClaim), &mcTokens, &mcTokensBackground}) part->setVisible(isClaim);
        for (Node* part : {static_cast<Node*>(&btnOK), static_cast<Node*>(&btnClose), static_cast<Node*>(&mcTimer)})
            part->setVisible(!isClaim);
        // The shop beneath is told whenever a face is set, and claimClicked tells it again, so a
        // touch meant for this screen doesn't pick a card there.
        keepTouchFromShop();
    }
    void keepTouchFromShop() { screensM->tellIfOpened(SCR_GLOBAL_SHOP, "blockNextMobileClick"); }
    void claimClicked() {
        keepTouchFromShop();
        removeMe();
        // The callback is taken out before it runs, so a second touch can't claim twice, and an
        // unset one is skipped.
        if (const auto claimed = std::exchange(_claimed, {})) claimed();
    }

    TextField &txtTokens = child("txtTokens"), &txtTimeLeftDesc = child("txtTimeLeftDesc");
    Node &mcTokens = child("mcTokens"), &mcTokensBackground = child("mcTokensBackground");
    KrTimer& mcTimer = child("mcTimer");
    KrBasicButton &btnClaim = child("btnClaim"), &btnOK = child("btnOK"), &btnClose = child("btnClose");
    Handler<> _claimed;
};

namespace {
const ScreenClass<KrScreenVIPSubscriptionStatus> KR_SCREEN_VIP_SUBSCRIPTION_STATUS;
}
