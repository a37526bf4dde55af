/*
 * Shows an offer to change the language and reports through two handlers: one for the acceptance,
 * one for the moment when the flag has arrived. After init, a click runs accept, which either lets
 * the flag fly and then slides the banner out, or slides it out at once. The enabled state of
 * btnLang is the shared sign that nothing has been accepted yet.
 */
#include "client/texts/KrSwitchToSpecificLanguagePanel.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrSwitchToSpecificLanguagePanel> KR_SWITCH_TO_SPECIFIC_LANGUAGE_PANEL;
constexpr double HIDDEN_Y = -150;
}

KrSwitchToSpecificLanguagePanel::KrSwitchToSpecificLanguagePanel() {
    on("removed", this, &KrSwitchToSpecificLanguagePanel::removedFromDisplay);
}

void KrSwitchToSpecificLanguagePanel::init(uint32_t languageID, Handler<uint32_t> accepted, Handler<> arrived, std::string_view descEnglish,
                                           std::string_view descNative, std::optional<Target> target) {
    _languageID = languageID;
    _accepted = std::move(accepted);
    _arrived = std::move(arrived);
    _target = target;
    updateTextAndFormat(txtDescEng, descEnglish);
    updateTextAndFormat(txtDescSpecificLang, descNative, SIZE_KEEP_CURRENT, false, false, TextUtils::getTextFont_short(languageID));
    btnLang.addFlagImage(KrDataManager::gi()->itemPictures->getLanguageIcon(languageID));
    on(POINTER_CLICK, this, &KrSwitchToSpecificLanguagePanel::accept); // the flag's clicks come here, too
}

void KrSwitchToSpecificLanguagePanel::accept() {
    // A second click during the flight or the slide must not accept again.
    if (!btnLang.isEnabled()) return;
    _accepted(_languageID);
    if (!_target) arrive();
    hideMe(true);
    // This has to follow hideMe, which does nothing once the button is disabled.
    btnLang.disableMe();
}

void KrSwitchToSpecificLanguagePanel::hideMe(bool animateToTarget) {
    if (!isVisible() || !btnLang.isEnabled()) return;
    if (!animateToTarget || !_target) return slideOut();
    tween(btnLang, this)
        .seconds(0.3)
        .to(X, _target->place.x)
        .to(Y, _target->place.y)
        .to(SCALE, _target->scale)
        .then(this, &KrSwitchToSpecificLanguagePanel::flagArrived);
}

void KrSwitchToSpecificLanguagePanel::flagArrived() {
    slideOut();
    arrive();
}

// The handler is taken out of its field before the call, so a later arrive, as on removal after
// the flight, finds it empty.
void KrSwitchToSpecificLanguagePanel::arrive() { std::exchange(_arrived, {})(); }

void KrSwitchToSpecificLanguagePanel::slideOut() {
    btnLang.setVisible(false);
    tween(*this, this).seconds(0.6).to(Y, HIDDEN_Y).then([this] { setVisible(false); });
}

void KrSwitchToSpecificLanguagePanel::removedFromDisplay() {
    off(POINTER_CLICK, this, &KrSwitchToSpecificLanguagePanel::accept);
    // With the tweens stopped flagArrived can't come any more, so an accepted offer is finished
    // below.
    stopTweens(*this);
    stopTweens(btnLang);
    if (!btnLang.isEnabled()) arrive(); // the flag may still have been on its way
}
