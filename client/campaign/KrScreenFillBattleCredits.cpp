/*
 * Sells a refill of battle credits for tokens and handles the server's answers to it. The refill
 * screen shows price, balance and countdown; refillClicked sends the request and closes the
 * screen, so the answer is handled by the free functions at the end and needs no open screen.
 * There, filled stores the new credits and takes the tokens. While the screen is open,
 * creditsChanged closes it as soon as the credits are enough for the waiting mission or have
 * reached their maximum.
 */
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrCountdownTimerText.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopRequests.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Timer.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double SECONDS_OF_A_TURN = 15;
// Linear easing keeps the speed even, 24 degrees a second, so the start of a new round can't be
// seen; -1 repeats without end.
void turnForEver(Node& rays, Object* owner) {
    tween(rays, owner).seconds(SECONDS_OF_A_TURN).ease(Ease::linear).by(ROTATION, 360).repeat(-1);
}

}

/// Fuel for tokens.
class KrScreenFillBattleCredits final : public KrBaseScreen {
public:
    static constexpr int32_t POSITION_CENTER_SCREEN = 1, POSITION_ON_MISSION_DIFFICULTY = 2;

    KrScreenFillBattleCredits() {
        handler("setPosition", &KrScreenFillBattleCredits::setPosition, {0});
        handler("refreshTokens", &KrScreenFillBattleCredits::refreshTokens);
        handler("backClicked", &KrScreenFillBattleCredits::backClicked);
    }
    void initialize() override;
    void setPosition(int32_t position, uint32_t missionCost);
    void refreshTokens();
    void newPlayerData() override;
    void backClicked() override { removeMe(); }
    void notifyRemoved() override;

private:
    void showPrice();
    void refillClicked();
    void tokensClicked() { KrShopManager::gi()->showTokens(); }
    void creditsChanged();
    void secondPassed();

    Node& mcPanelSizer = child("mcPanelSizer");
    Node& mcBackground = child("mcBackground"); // darkens the display
    // The rays lie inside a window clip, so they are looked up in two steps, and both clips must
    // exist in the layout.
    Node& mcRays = *find<Container>("mcRaysWindow")->find("mcRays");
    TextField& txtTitle = child("txtTitle");
    TextField& txtTime = child("txtTime");
    TextField& txtTokens = child("txtTokens");
    KrBasicButton& btnRefill = child("btnRefill");
    KrBasicButton& btnGetTokens = child("btnGetTokens");
    KrBasicButton& btnClose = child("btnClose");
    // Ticks once a second for the countdown; it runs from initialize to notifyRemoved.
    const Ref<Timer> _timer = make<Timer>(1000);
    uint32_t _missionCost = 0; // of the mission that lacks fuel; 0 for none
};

/// Says that there is room for no more.
class KrScreenBattleCreditsFull final : public KrBaseScreen {
public:
    KrScreenBattleCreditsFull() { handler("backClicked", &KrScreenBattleCreditsFull::backClicked); }
    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("fillBattleCredits");
        updateTextAndFormat(child("txtTitle"), getScreenText("title_refillBattleCredits"));
        updateTextAndFormat(child("txtDesc"), getScreenText("maxFuel"));
        btnClose.on(HIT, this, &KrScreenBattleCreditsFull::backClicked);
        turnForEver(*find<Container>("mcRaysWindow")->find("mcRays"), this);
    }
    void backClicked() override { removeMe(); }

private:
    KrBasicButton& btnClose = child("btnClose");
};

namespace {
const ScreenClass<KrScreenFillBattleCredits> KR_SCREEN_FILL_BATTLE_CREDITS;
const ScreenClass<KrScreenBattleCreditsFull> KR_SCREEN_BATTLE_CREDITS_FULL;
}

void KrScreenFillBattleCredits::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("fillBattleCredits");
    showPrice();
    btnRefill.setSubText(getScreenText("refill"));
    btnRefill.on(HIT, this, &KrScreenFillBattleCredits::refillClicked);
    btnGetTokens.on(HIT, this, &KrScreenFillBattleCredits::tokensClicked);
    btnClose.on(HIT, this, &KrScreenFillBattleCredits::backClicked);
    refreshTokens();
    // Tokens may have been bought in the shop, so the balance is shown anew when it closes.
    sub(MESSAGE_SHOP_CLOSED, &KrScreenFillBattleCredits::refreshTokens);
    dataM->battleCreditsManager->addBattleCreditsChangeCallback(this, &KrScreenFillBattleCredits::creditsChanged);
    _timer->on("timer", this, &KrScreenFillBattleCredits::secondPassed);
    _timer->start();
    // The timer's first tick comes only after a second, so the countdown is written once right
    // away.
    secondPassed();
    turnForEver(mcRays, this);
}

// Undoes what initialize set up outside the screen: without this the credits manager would keep a
// callback to a removed screen and the timer would go on ticking.
void KrScreenFillBattleCredits::notifyRemoved() {
    dataM->battleCreditsManager->removeBattleCreditsChangeCallback(this, &KrScreenFillBattleCredits::creditsChanged);
    _timer->stop();
    KrBaseScreen::notifyRemoved();
}

/// The panel is designed in the middle; beside the mission's panel it stands farther right.
void KrScreenFillBattleCredits::setPosition(int32_t position, uint32_t missionCost) {
    constexpr double BESIDE_MISSION = 486;
    const bool isBeside = position == POSITION_ON_MISSION_DIFFICULTY;
    // Kept for creditsChanged, which closes the screen once the credits cover this cost.
    _missionCost = missionCost;
    // Puts the panel's left edge at 486: if the sizer begins at 300, the whole screen moves by
    // 186.
    setX(isBeside ? BESIDE_MISSION - mcPanelSizer.x() : 0);
    // Takes the shift back for the dark background, so that it still covers the display from its
    // left edge.
    mcBackground.setX(-x());
    updateTextAndFormat(txtTitle, getScreenText(isBeside ? "title_notEnoughBattleCredits" : "title_refillBattleCredits"));
}

// New data can bring another price as well as another balance, so both are written again.
void KrScreenFillBattleCredits::newPlayerData() {
    showPrice();
    refreshTokens();
}

void KrScreenFillBattleCredits::showPrice() {
    btnRefill.setText(TextUtils::getNumberWithComma(dataM->campaignSettings->battleCreditsFillTokensCost));
}

void KrScreenFillBattleCredits::refreshTokens() {
    updateTextAndFormat(txtTokens, TextUtils::getNumberWithComma(dataM->myProfile()->tokens));
}

void KrScreenFillBattleCredits::secondPassed() {
    updateTextAndFormat(
        txtTime, "in " + KrCountdownTimerText::getCountdownTimerText(dataM->battleCreditsManager->getSecondsLeftForBattleCreditAddon()));
}

void KrScreenFillBattleCredits::creditsChanged() {
    // Tested before the maximum, so that a player whose mission can now begin isn't stopped by the
    // notice about full credits. With a cost of 10, credits of 12 close the screen; with a cost of
    // 0 only the maximum counts.
    if (_missionCost > 0 && dataM->myProfile()->battleCredits >= _missionCost) return removeMe(); // it can begin
    if (dataM->myProfile()->battleCredits < dataM->battleCreditsManager->battleCreditsMax()) return;
    screensM->addScreen(SCR_BATTLE_CREDITS_FULL);
    removeMe();
}

void KrScreenFillBattleCredits::refillClicked() {
    const uint32_t cost = dataM->campaignSettings->battleCreditsFillTokensCost;
    // With too few tokens the token shop opens instead, nothing is sent and this screen stays. The
    // cast makes the comparison signed and wide, so neither side wraps.
    if (dataM->myProfile()->tokens < int64_t(cost)) return tokensClicked();
    dataM->gameOfWhalesM->tokensConvertedToBattleCredits(cost, dataM->battleCreditsManager->battleCreditsMax());
    // Only asks the server; the tokens are taken in filled, once the purchase is confirmed.
    remoteM->socketM->shop->fillBattleCredits();
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    removeMe();
}

// The server's answers.

namespace {
// Runs when the server has confirmed the refill. The manager catches up first, and then the amount
// from the message is set, so the server's number is the one that stays.
void filled(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    data.battleCreditsManager->catchUpWithServer();
    data.battleCreditsManager->setBattleCredits(message["battleCredits"].toUint());
    KrLevelUpManager::gi()->fuelTold();
    // The message's balance isn't used here: the price is read from the settings again and taken
    // off the local tokens.
    data.myProfile()->removeFromTokens(data.campaignSettings->battleCreditsFillTokensCost);
    KrScreensManager& screens = *KrScreensManager::gi();
    screens.screenConfirmation()->displayQuestionOrNotification("battleCreditsBought");
    // The nukes screen may be open beneath and is told of the new amount; if it isn't open,
    // nothing happens.
    screens.tellIfOpened(SCR_LAUNCH_NUKES, "battleCreditsModified");
}

void addFuelMessages(MessageHandlers& on) {
    // The refusal below is listed for four requests, so a lack of tokens in any of them ends in
    // the same notice, which therefore names no amount.
    on.answer("KRV_BATTLE_CREDITS_FILL", filled);
    on.answer("KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS",
              {"KRV_BATTLE_CREDITS_FILL", "KRV_BUY_GOLD", "KRV_BUY_SHOP_MECH", "KRV_LOBBY_BUY_CHANGE_NAME"},
              [](const Value&) { KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("notEnoughTokens_noValue"); });
}
// Being a global, it hands the function over at program start, before any screen of this kind
// exists.
const MessageArea FUEL_MESSAGES(addFuelMessages);
}
