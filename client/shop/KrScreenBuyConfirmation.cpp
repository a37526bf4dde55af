/*
 * Shows a question with a price and reports the answer through the callbacks of the offer it was
 * given. show has to come first, because the price, the answers and the optional mech are all read
 * from _offer later. Buying checks the player's money, then closes the dialog and runs the answer;
 * removal stops the mech's frame step.
 */
#include "client/shop/KrScreenBuyConfirmation.h"

#include "client/battle/results/BattleResults.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenBuyConfirmation> KR_SCREEN_BUY_CONFIRMATION;
}

KrScreenBuyConfirmation::KrScreenBuyConfirmation() {
    btnBuy.on(HIT, this, &KrScreenBuyConfirmation::buyClicked);
    btnCancel.on(HIT, this, &KrScreenBuyConfirmation::backClicked);
    btnBack.on(HIT, this, &KrScreenBuyConfirmation::backClicked);
    for (KrBasicButton* button : {&btnBuy, &btnCancel, &btnBack}) button->ignoreScreensDirectorTasks(); // they wait for the answer
    handler("backClicked", &KrScreenBuyConfirmation::backClicked);
}

void KrScreenBuyConfirmation::show(const Offer& offer) {
    _offer = offer;
    updateTextAndFormat(txtTitle, offer.title);
    updateTextInBox(txtDescription, offer.description);
    showCost();
    btnBuy.setText(offer.buyText);
    btnCancel.setText(offer.cancelText);
    growIntoPlace();
    // Without a mech the frame step never starts, which is why stepMech may use mechView
    // unchecked.
    if (!offer.mechView) return;
    mcMechHolder.addChild(offer.mechView);
    offer.mechView->setY(-offer.mechView->getSizerHeightFromCenterToBottom());
    everyFrame(this, &KrScreenBuyConfirmation::stepMech);
}

void KrScreenBuyConfirmation::showCost() { txtCost.setText(TextUtils::getNumberWithComma(_offer.cost())); }

void KrScreenBuyConfirmation::stepMech() {
    _offer.mechView->onEnterFrameTrigger();
    createElectricity();
}

void KrScreenBuyConfirmation::createElectricity() {
    constexpr int SPREAD = 20;
    const int draw = 1 + chance(12);
    const Point at = _offer.mechView->position();
    // Draws run from 1 to 12: two of them make sparks, one makes electricity within 20 of the
    // mech, and the other nine leave the frame quiet.
    if (draw <= 2)
        effectsM->createSparksMC(mcMechHolder, {.at = at, .countPerWave = 1, .waves = 2, .colour = "blue"});
    else if (draw == 3)
        effectsM->createElectricity(mcMechHolder, "electricity" + std::to_string(1 + chance(3)),
                                    {at.x + chance(2 * SPREAD + 1) - SPREAD, at.y + chance(2 * SPREAD + 1) - SPREAD});
}

int32_t KrScreenBuyConfirmation::holding() const {
    const KrPlayerProfile& user = *dataM->myProfile();
    return _offer.currency == CURRENCY_GOLD ? user.gold : _offer.currency == CURRENCY_TOKENS ? user.tokens : 0;
}

void KrScreenBuyConfirmation::buyClicked() {
    // Holding exactly the price is enough: 500 pays for 500, 499 does not. cmp_less compares the
    // signed holding with the unsigned cost by value, so a negative holding counts as too little.
    if (std::cmp_less(holding(), _offer.cost())) return dataM->battleResults->openBuyTokensPage(SCR_BUY_CONFIRMATION);
    // Moved out first, so the answer no longer depends on _offer once the screen is removed.
    auto buy = std::move(_offer.buy);
    screensM->removeScreen(SCR_BUY_CONFIRMATION);
    buy();
}

void KrScreenBuyConfirmation::backClicked() {
    auto cancel = std::move(_offer.cancel);
    screensM->removeScreen(SCR_BUY_CONFIRMATION);
    cancel();
}

void KrScreenBuyConfirmation::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    // The step must end before the mech is given up, since it would dereference a null mechView.
    stopEveryFrame(this, &KrScreenBuyConfirmation::stepMech);
    if (const auto mech = std::exchange(_offer.mechView, nullptr)) mech->removeMe();
}
