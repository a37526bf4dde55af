/*
 * Tells the player that the link is lost, ends the login and offers the way back to it. The work
 * is in `refreshScreen`, which may run again on the same screen: the buttons are made once, while
 * the text and the offer of support are worked out afresh. Going back keeps the player's changes
 * before the login screen is forced open.
 */
#include "client/link/KrScreenLostConnection.h"

#include "client/KrClient.h"
#include "client/account/KrLoginManager.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/remoting/RemotingManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenClass.h"
#include "client/services/Analytics.h"
#include "client/services/OutsideLinks.h"
#include "runtime/base/Turn.h"
#include "runtime/store/Store.h"

namespace {
const ScreenClass<KrScreenLostConnection> KR_SCREEN_LOST_CONNECTION;
// Two losses close together still show the ordinary text, the third brings the offer of support,
// unless the store is full.
constexpr int NUM_NEAR_DISPLAYS_TO_SHOW_SUPPORT = 3;
}

KrScreenLostConnection::KrScreenLostConnection() {
    member("btnBack", btnBack);
    member("btnRefresh", btnRefresh);
    handler("backClicked", &KrScreenLostConnection::backClicked);
    handler("contactSupportClickedSub", &KrScreenLostConnection::contactSupportClickedSub);
}
KrScreenLostConnection::~KrScreenLostConnection() = default;

void KrScreenLostConnection::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("connectionLost");
}

void KrScreenLostConnection::refreshScreen() {
    // A further loss on the same screen finds the button there and doesn't make a second set.
    if (!btnRefresh) createButtons();
    growIntoPlace();
    setVisible(!screensM->isScreenOpened(SCR_SUPPORT_TICKET)); // which gets the touches, and shows it when it closes
    screensM->screensDirector->dropAllTasks();                 // or buttons would wait for a script that nobody ends
    const int nearDisplays = loginM->countNearLosses();
    const bool isDiskFull = !Store::hasRoom(); // the game's own server keeps everybody waiting then
    const bool offersSupport = nearDisplays >= NUM_NEAR_DISPLAYS_TO_SHOW_SUPPORT && !isDiskFull;
    // Taken even if the support text wins below, so that a reason for this loss isn't left over
    // for a later one.
    const auto reason = loginM->consumeNextDisconnectDescriptionMessage();
    // The offer of support comes first, then a given reason, then the general texts. With five
    // near losses, a full store and no reason, the player reads "diskFull".
    updateTextInBox(txtDesc, offersSupport ? getScreenText("somethingWentWrong")
                                           : reason.value_or(getScreenText(isDiskFull ? "diskFull" : "networkError")));
    // The area may still be there from an earlier refresh, so it has to be taken out when support
    // isn't offered.
    if (offersSupport)
        addChild(&mcContactSupportHitArea);
    else
        mcContactSupportHitArea.removeFromParent();
    dataM->analytics->trackEvent(2, "Connection", "Lost", "", nearDisplays);
    loginM->disconnect();
    screensM->removeScreen(SCR_RECONNECTING); // a login that this has ended would keep the touches
}

void KrScreenLostConnection::createButtons() {
    updateTextAndFormat(txtTitle, getScreenText("oops"));
    createButton("btnBack", "pictureE", {.picture = "interface_cancel", .isSilent = true}).setVisible(false);
    createButton("btnRefresh", "regular", {.caption = getScreenText("refresh"), .colour = "blue", .isSilent = true});
}

void KrScreenLostConnection::backClicked() {
    // Guarded, so that a failure to keep the changes doesn't stop the way back to the login.
    guarded([this] { screensM->clientPointer->keepChanges(); }); // for the next login
    RemotingManager::gi()->tryAgain();
    removeMe();
    screensM->returnToLogin->forceBackToLoginScreenSub();
}

void KrScreenLostConnection::contactSupportClickedSub() { dataM->outsideLinks->openSupportForm("Lost Connection Support"); }
