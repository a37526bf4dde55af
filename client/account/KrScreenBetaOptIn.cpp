/*
 * Offers a player chosen for the test two ways on. Going on sends the opt-in through the account
 * requests of the socket link and then removes the screen. The other way, taken with a button or
 * with a click on the description, only opens an outside page and leaves the screen standing, so
 * the player can still go on afterwards.
 */
#include "client/account/AccountRequests.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "runtime/input/PointerEvent.h"

/// The login waits here until the player goes on as a tester. The other way leads out of this game, to the client from before.
class KrScreenBetaOptIn final : public KrBaseScreen {
public:
    void initialize() override;

private:
    void continueClicked();
    void exitClicked() { dataM->outsideLinks->goToDownloadOldClintPage(); }

    KrBasicButton &btnExit = child("btnExit"), &btnContinue = child("btnContinue");
    Node& descMouseHitArea = child("descMouseHitArea");
};

namespace {
const ScreenClass<KrScreenBetaOptIn> KR_SCREEN_BETA_OPT_IN;
constexpr std::string_view DESCRIPTION =
    "You have been chosen to participate in the Torvane closed beta as a New Player.<BR>If you prefer to return playing your regular "
    "account please <FONT COLOR='#00CCFF'>press here</FONT> or the special button in the main screen at any time.";
}

void KrScreenBetaOptIn::initialize() {
    KrBaseScreen::initialize();
    updateTextInBox(child("txtDesc"), DESCRIPTION);
    // "Press here" is only coloured in the description and carries no link of its own, so this
    // separate node takes the click and shares its handler with btnExit.
    descMouseHitArea.on(POINTER_CLICK, this, &KrScreenBetaOptIn::exitClicked);
    btnExit.setText("EXIT");
    btnContinue.setText("CONTINUE");
    btnExit.on(HIT, this, &KrScreenBetaOptIn::exitClicked);
    btnContinue.on(HIT, this, &KrScreenBetaOptIn::continueClicked);
}

void KrScreenBetaOptIn::continueClicked() {
    remoteM->socketM->account->betaOptIn();
    removeMe();
}
