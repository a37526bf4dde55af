/*
 * Runs the search for an opponent from the opened screen until it is given up or an opponent is
 * found. start() calls the stored search function at once or, with a bet, only after the bet is
 * placed, so that its transaction ID can go along. Giving up takes two steps: the click sends a
 * request, and its answer either resumes the search or closes the screen.
 */
#include "client/battle/versus/VersusSearch.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/versus/KrScreenVS.h"
#include "client/battle/versus/VersusFrame.h"
#include "client/battle/versus/VersusMechs.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrKinManager.h"

void VersusSearch::addSearchForBattleFunction(const Handler<uint32_t, std::string>& search, uint32_t mechsPerPlayer) {
    _searchForBattle = search;
    screen.mechsPerPlayer = mechsPerPlayer;
}

void VersusSearch::start() {
    if (!_searchForBattle) return;
    if (!dataM->kinM->bettingActive()) {
        dataM->kinM->deactivateBetting(); // too little may be left since it was switched on
        return triggerSearchForBattleCall();
    }
    // Off until the search has gone out, as before that there is nothing to cancel;
    // triggerSearchForBattleCall(true) turns it on again.
    screen.btnCancel->disableMe();
    dataM->kinM->placeBet(onEnd([this] { triggerSearchForBattleCall(true); }), onEnd([this] { betFailed(); }));
}

void VersusSearch::triggerSearchForBattleCall(bool betPlaced) {
    _searchForBattle(screen.mechsPerPlayer, dataM->kinM->bettingActive() ? dataM->kinM->lastTransactionID() : "");
    if (betPlaced) screen.btnCancel->enableMe();
}

void VersusSearch::betFailed() {
    dataM->kinM->deactivateBetting(false);
    dataM->kinM->showNotEnoughKinToBetMessage(onEnd([this] { cancelSearchForBattleSuccess(); }));
    screensM->tell(SCR_MULTIPLAYER_LADDER, "refreshKin");
}

void VersusSearch::cancelClicked() {
    screen.btnCancel->disableMe();
    if (isRevealDelayed) return;
    screen.isSearchAborted = true;
    screen.frame->showTitle(getScreenText("aborting"));
    remoteM->socketM->battle->lobby_cancelSearchForBattle();
}

bool VersusSearch::backPressed() {
    if (!screen.isVisible() || !screen.isOnline() || screen.isOpponentFound) return false;
    if (screen.btnCancel->buttonCore->isButtonEnabled()) cancelClicked();
    // Also true while the button is off, during a bet or a pending cancel, so going back sends no
    // second request.
    return true;
}

void VersusSearch::cancelSearchForBattleFailed() {
    // An opponent may have been found while the request was under way; this late answer must not
    // bring the search title back then.
    if (!screen.isVisible() || screen.isOpponentFound) return;
    screen.isSearchAborted = false;
    screen.frame->showTitle(getScreenText("searching"));
    screen.btnCancel->enableMe();
    screen.mechs->goOnWithFakeMechs();
}

void VersusSearch::cancelSearchForBattleSuccess() {
    if (!screen.isVisible()) return;
    screen.isSearchAborted = true;
    screensM->tellIfOpened(SCR_QUEST_STATUS_UPDATE, "forgetBet"); // it says that somebody is sought
    _cancelled();
    screen.closeWithoutBattle();
}
