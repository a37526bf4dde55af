/*
 * Shows the player's battle credits against the maximum, redrawn at each change that
 * KrBattleCreditsManager reports until the bar is removed, with a plus button that asks the
 * manager for a refill.
 */
#include "client/campaign/KrBattleCreditsBar.h"

#include "client/campaign/KrBattleCreditsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/ButtonSkins.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/ButtonFactory.h"
#include "client/utils/TextUtils.h"

namespace {
const ClipClass<KrBattleCreditsBar> KR_BATTLE_CREDITS_BAR;
}

KrBattleCreditsBar::KrBattleCreditsBar() {
    generateSingletonClassesPointers();
    const Ref<Clip> plus = makeButton("plus2", mcPlusSizer.width(), mcPlusSizer.height());
    ButtonFactory::setAtSizer(*plus, mcPlusSizer);
    dynamic_cast<KrButton&>(*plus).initialize("", "", {}, {this, &KrBattleCreditsBar::plusClicked}, false);
    addChild(plus);
    dataM->battleCreditsManager->addBattleCreditsChangeCallback(this, &KrBattleCreditsBar::changed);
    on("removed", this, &KrBattleCreditsBar::left);
    // Drawing reads the profile, so without one the text waits for the manager's next change.
    if (dataM->hasPlayerProfile()) refresh();
}

// Owner and method must be the same pair as in the constructor, or the manager would go on calling
// a bar that is gone.
void KrBattleCreditsBar::left() { dataM->battleCreditsManager->removeBattleCreditsChangeCallback(this, &KrBattleCreditsBar::changed); }

// With 7 of 10 credits, refresh gives "7 / 10" and a later change "7/10".
void KrBattleCreditsBar::show(std::string_view parter) {
    updateTextInBox(txtAmount, TextUtils::getNumberWithComma(dataM->myProfile()->battleCredits) + std::string(parter) +
                                   TextUtils::getNumberWithComma(dataM->battleCreditsManager->battleCreditsMax()));
}

void KrBattleCreditsBar::plusClicked() { dataM->battleCreditsManager->offerRefill(); }
