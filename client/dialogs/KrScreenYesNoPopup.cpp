/*
 * Shows a pop-up with a title, texts and one or two answers, in one of several designs that share
 * all their code. A design may lack most parts, so they are looked up as optional and skipped when
 * absent; only the yes button is required. displayYesNoPopup() sets texts and stores both answers,
 * and a tap removes the pop-up before running the stored one. The guide arrow is an extra that is
 * switched on separately, after the pop-up has been set up.
 */
#include "client/dialogs/KrScreenYesNoPopup.h"

#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "runtime/time/Tween.h"

// Variants differ in nothing but their designs.
class KrScreenYesNoPopup2 final : public KrScreenYesNoPopup {};              // gold, tokens or wins are missing
class KrScreenYesNoPopup3 final : public KrScreenYesNoPopup {};              // a notice
class KrScreenYesNoPopup4 final : public KrScreenYesNoPopup {};              // an offer below the item cards
class KrScreenYesNoPopup6 final : public KrScreenYesNoPopup {};              // a purchase has failed
class KrScreenYesNoPopup7_baseBuilding final : public KrScreenYesNoPopup {}; // an offer that needs explaining
class KrScreenYesNoPopup8 final : public KrScreenYesNoPopup {};              // a clan is missing
class KrScreenYesNoPopup9_nukesMaxed final : public KrScreenYesNoPopup {};
class KrScreenYesNoPopup9_topRanks final : public KrScreenYesNoPopup {};
class KrScreenVIPSubscriptionOffer final : public KrScreenYesNoPopup {};

namespace {
// Holds one ScreenClass object per design; a new variant needs its class above and an entry here.
const std::tuple<ScreenClass<KrScreenYesNoPopup>, ScreenClass<KrScreenYesNoPopup2>, ScreenClass<KrScreenYesNoPopup3>,
                 ScreenClass<KrScreenYesNoPopup4>, ScreenClass<KrScreenYesNoPopup6>, ScreenClass<KrScreenYesNoPopup7_baseBuilding>,
                 ScreenClass<KrScreenYesNoPopup8>, ScreenClass<KrScreenYesNoPopup9_nukesMaxed>, ScreenClass<KrScreenYesNoPopup9_topRanks>,
                 ScreenClass<KrScreenVIPSubscriptionOffer>>
    KR_SCREEN_YES_NO_POPUPS;

constexpr double SECONDS_PER_TURN = 30;
}

KrScreenYesNoPopup::KrScreenYesNoPopup() : btnYes(child("btnYes")), btnNo(optionalChild("btnNo")), btnNoX(optionalChild("btnNoX")) {
    btnYes.on(HIT, this, &KrScreenYesNoPopup::yesClicked);
    for (KrBasicButton* refusing : {btnNo, btnNoX})
        if (refusing) refusing->on(HIT, this, &KrScreenYesNoPopup::noClicked);
    handler("backClicked", btnNo || btnNoX ? &KrScreenYesNoPopup::noClicked : &KrScreenYesNoPopup::yesClicked); // notices only have an OK
    for (KrBasicButton* answer : {&btnYes, btnNo, btnNoX})
        if (answer) answer->ignoreScreensDirectorTasks(); // nothing goes on before the player has chosen one
    // The rays make a full turn every 30 seconds, at an even speed and without end.
    if (mcRays) tween(*mcRays, this).seconds(SECONDS_PER_TURN).ease(Ease::linear).to(ROTATION, 360).repeat(-1);
    // The arrow starts off the display. activateGuideArrow() hands it to a controller, which is
    // made at the first call and then reused.
    if (mcGuideArrow) mcGuideArrow->removeFromParent();
}
KrScreenYesNoPopup::~KrScreenYesNoPopup() = default;

void KrScreenYesNoPopup::displayYesNoPopup(std::string_view title, std::string_view desc1, std::string_view desc2, Answer<> yes,
                                           Answer<> no, std::string_view yesText, std::string_view noText, uint32_t sign) {
    setText("txtTitle", title);
    setDesc1Text(desc1);
    setText("txtDesc2", desc2);
    _yes = std::move(yes);
    _no = std::move(no);
    // An empty caption means the usual one: OK here and cancel for the no button.
    btnYes.setText(yesText.empty() ? getGeneralText("OK") : yesText);
    if (btnNo) btnNo->setText(noText.empty() ? getGeneralText("cancel") : noText);
    for (const char* name : {"mcSign1", "mcSign2"}) {
        Clip* mark = optionalChild(name);
        if (!mark) continue;
        mark->setVisible(sign != SIGN_NONE);
        // The sign's number is the frame to show, the same in both marks; SIGN_NONE hides them
        // instead.
        if (sign != SIGN_NONE) mark->stopAt(int(sign));
    }
    // Ends an arrow left from an earlier use, so activateGuideArrow() has to be called after this
    // method.
    if (_guideArrow) _guideArrow->deactivateTutorialArrow();
    growIntoPlace();
}

void KrScreenYesNoPopup::setText(std::string_view name, std::string_view text) {
    // A text for a field that the design lacks is dropped without notice.
    if (TextField* field = optionalChild(name)) updateTextInBox(*field, text);
}
void KrScreenYesNoPopup::setDesc1Text(std::string_view text) { setText("txtDesc1", text); }
void KrScreenYesNoPopup::setDesc3Text(std::string_view text) { setText("txtDesc3", text); }
void KrScreenYesNoPopup::setDesc4Text(std::string_view text) { setText("txtDesc4", text); }
void KrScreenYesNoPopup::setDesc5Text(std::string_view text) { setText("txtDesc5", text); }

void KrScreenYesNoPopup::activateGuideArrow(const KrBasicButton& button, std::string_view direction) {
    if (!mcGuideArrow) return;
    if (!_guideArrow) _guideArrow = make<KrTutorialArrowController>(mcGuideArrow);
    // Measured in the pop-up's own coordinates, in which the arrow is placed. For a box at 200,
    // 100 that is 80 wide and 40 high, "left" gives the point 200, 120 and a turn of 180, and any
    // other direction gives 280, 120 and no turn.
    const Rect box = button.bounds(this);
    const bool isLeft = direction == "left";
    _guideArrow->activateTutorialArrowWithTimer(*this, {isLeft ? box.x : box.right(), box.y + box.height / 2}, isLeft ? 180 : 0);
}

// Each answer closes the pop-up first, so that what it calls may open the next one.

void KrScreenYesNoPopup::yesClicked() {
    removeMe();
    // Without a yes function, as a plain notice may have it, the tap only closes the pop-up.
    if (_yes) runYesFunction();
}
void KrScreenYesNoPopup::runYesFunction() { _yes(); }

void KrScreenYesNoPopup::noClicked() {
    removeMe();
    _no();
}

// All designs go by the same screen id, so this need not know which one is open. The arrow is
// stopped first, if it was ever activated.
void KrScreenYesNoPopup::removeMe() {
    if (_guideArrow) _guideArrow->deactivateTutorialArrow();
    screensM->removeScreen(SCR_YES_NO_POPUP, true);
}
