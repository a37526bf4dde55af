/*
 * Fills and runs two Kin panels: one with a switch that turns betting on and off, one with a
 * button that claims free Kin. The amounts and the state of the bet come from `kinM` at each
 * drawing and are not kept here, so a panel is right as of its last refresh. `refreshData` redraws
 * a whole panel, while a change of balance redraws just the bank and the switch. Clicks are handed
 * to `kinM`.
 */
#include "client/services/KrKinPanels.h"

#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/services/KrKinManager.h"
#include "runtime/clips/Library.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrKinBetPanel> KR_KIN_BET_PANEL;
const ClipClass<KrKinClaimPanel> KR_KIN_CLAIM_PANEL;
}

KrKinBetPanel::KrKinBetPanel() : mcBetsLeftCounter(child("mcBetsLeftCounter")) {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("kin");
    child("mcHitArea").operator Node&().on(POINTER_CLICK, this, &KrKinBetPanel::switchClicked);
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_BALANCE_UPDATED, this, &KrKinBetPanel::showBank);
}

void KrKinBetPanel::refreshData() {
    const KrKinManager& wallet = *dataM->kinM;
    for (const auto& [field, text] :
         {std::pair("txtTitle", "kinChallenge"), {"txtOn", "imIn"}, {"txtWinTitle", "win"}, {"txtBetTitle", "bet"}})
        updateTextAndFormat(child(field), getScreenText(text));
    updateTextAndFormat(child("txtBetValue"), std::to_string(wallet.pvpBet()));
    updateTextAndFormat(child("txtWinValue"), std::to_string(wallet.pvpWin()));
    const uint32_t left = wallet.challengesLeftToday();
    // At 0 the counter is hidden and keeps its old text, which is set anew before it matters
    // again.
    mcBetsLeftCounter.setVisible(left > 0);
    if (left > 0) mcBetsLeftCounter.setText(std::to_string(left));
    showBank();
}

void KrKinBetPanel::showBank() {
    updateTextInBox(child("txtBank"), std::to_string(dataM->kinM->kin()));
    showSwitch(); // it goes off when too little is left
}

void KrKinBetPanel::showSwitch() {
    mcSwitch.stopAt(dataM->kinM->bettingActive() ? "on" : "off");
    mcDisabledCover.setVisible(!dataM->kinM->bettingActive());
}

void KrKinBetPanel::switchClicked() {
    // Disabling stops the click alone; the look of the switch still follows `bettingActive`.
    if (!_isEnabled) return;
    dataM->kinM->toggleBettingState(true);
    showSwitch();
}

KrKinClaimPanel::KrKinClaimPanel() : btnClaim(child("btnClaim")) {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("kin");
    btnClaim.on(HIT, this, &KrKinClaimPanel::claimClicked);
}

void KrKinClaimPanel::refreshData() {
    updateTextAndFormat(child("txtTitle"), getScreenText("freeKin"));
    updateTextAndFormat(child("txtValue"), std::to_string(dataM->kinM->kinClaimBonus()));
    btnClaim.setText(getSpecificText("buyTokens_claim"));
    if (!remoteM->openRequests->isOpen("KRV_COLLECT_BONUS_KIN")) btnClaim.enableMe(); // one that got lost can be made again
    bounce();
}

void KrKinClaimPanel::bounce() {
    constexpr double GROWTH = 1.1, SECONDS = 0.5;
    // It starts from the scale read at construction, not the current one, so a refresh in
    // mid-swing doesn't make the badge grow. With a scale of 1 it goes from 1.1 to 1 in half a
    // second, without end.
    tween(mcBadge, this).seconds(SECONDS).from(SCALE, _badgeScale * GROWTH).to(SCALE, _badgeScale).repeat(-1);
}

void KrKinClaimPanel::claimClicked() {
    // Disabled before the claim goes out, so that a second click can't send another. `refreshData`
    // enables it again once no such request is open.
    btnClaim.disableMe();
    dataM->kinM->claimKin();
}
