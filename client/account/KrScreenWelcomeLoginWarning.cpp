/*
 * Asks a guest who would go on without saving his progress to think again. One button leads back
 * to the choice of login services, the other ends the login flow. The back button counts as the
 * first, so leaving that way doesn't end the flow.
 */
#include "client/account/KrScreenWelcomeLoginWarning.h"

#include "client/account/KrLoginManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/ImageUtils.h"

namespace {
const ScreenClass<KrScreenWelcomeLoginWarning> KR_SCREEN_WELCOME_LOGIN_WARNING;
}

KrScreenWelcomeLoginWarning::KrScreenWelcomeLoginWarning() {
    handler("backClicked", &KrScreenWelcomeLoginWarning::backClicked);
    btnYes.on(HIT, this, &KrScreenWelcomeLoginWarning::onYesClicked);
    btnNo.on(HIT, this, &KrScreenWelcomeLoginWarning::onNoClicked);
}

void KrScreenWelcomeLoginWarning::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("loginWarning");
    updateTextInBox(txtTitle, getScreenText("title"));
    // The picture replaces the field, so the title has to be in it and fitted first.
    ImageUtils::swapTextFieldWithBitMap(txtTitle, *this);
    btnYes.setText(getScreenText("register"));
    btnNo.setText(getScreenText("willTakeMyChance"));
}

void KrScreenWelcomeLoginWarning::onYesClicked() {
    removeMe();
    screensM->openRefreshed(SCR_WELCOME_LOGIN_AS);
}

/// The flow ends first: whoever waits for the answer looks at it when the screen closes.
void KrScreenWelcomeLoginWarning::onNoClicked() {
    loginM->endLoginAsFlow();
    removeMe();
}
