/*
 * Ends the tutorial by naming the player and moving the progress made on the device to an account.
 * Once the name is chosen the level is set to completed, and the login state picks the way: a
 * connected player has the initial data requested, while a guest is offered registration or gets a
 * generated account. Flags record which transfer is under way and are read from outside through
 * the accessors. The stored guest data is cleared when the transfer is reported as done, not when
 * it starts.
 */
#include "client/tutorial/TutorialAccount.h"

#include "client/account/InstallationData.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialData.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/NameGenerator.h"
#include "runtime/base/Chance.h"

// Sets a generated name before the dialog opens. The callback ignores its answer, so the tutorial
// is completed whichever way the dialog is closed.
void TutorialAccount::doChooseName() {
    dataM->myProfile()->playerName = NameGenerator::GenerateName([] { return chance(); });
    screensM->screenConfirmation()->displayQuestionOrNotification("changePlayerName_tutorial", -1, -1,
                                                                  [this](bool) { handleTutorialPlayerNameSelected(); });
}

void TutorialAccount::handleTutorialPlayerNameSelected() {
    dataM->myProfile()->playerName = dataM->loginData->userName; // where the dialog leaves it
    // Must precede the check below, which reads the level from the profile.
    tutorialM->setTutorialLevel(KrTutorialManager::TUTORIAL_LEVEL_COMPLETED);
    completeLocalTutorialCheck();
}

void TutorialAccount::completeLocalTutorialCheck() {
    // The two conditions exclude each other through isConnected. A connected player whose game is
    // not of the tutorial type meets neither, and nothing happens.
    if (canCompleteLocalTutorialForRegisteredUser()) return completeLocalTutorialForRegisteredUser();
    if (!canCreateServerGeneratedUser()) return;
    if (dataM->getGeneralSetting("shouldAskUserToRegisterAfterTutorial", 0, true) == Value(1))
        askUserToRegisterAfterTutorial();
    else
        createServerGeneratedUser();
}

// A registered player who has played the tutorial on the device.

bool TutorialAccount::canCompleteLocalTutorialForRegisteredUser() const {
    // The comparison lets through level 12, 13 and the 114 that stands for completion.
    return dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL &&
           dataM->myProfile()->tutorialLevel >= KrTutorialManager::TUTORIAL_LEVEL_MISSION3 && loginM->isConnected();
}

void TutorialAccount::completeLocalTutorialForRegisteredUser() {
    remoteM->socketM->initialData->getInitialData(true, true);
    _completingLocalTutorialForRegisteredUser = true;
}

void TutorialAccount::localTutorialForRegisteredUserCompleted() {
    dataM->localStores->resetGuestLocalStore("tutorialManager_localTutorialForRegisteredUserCompleted");
    _completingLocalTutorialForRegisteredUser = false;
}

// A guest.

bool TutorialAccount::canCreateServerGeneratedUser() const {
    return dataM->myProfile()->tutorialLevel >= KrTutorialManager::TUTORIAL_LEVEL_MISSION3 && !loginM->isConnected();
}

void TutorialAccount::askUserToRegisterAfterTutorial() {
    _addGuestDataToNextConnection = true;
    loginM->startLoginAsFlow(LoginAsFlowTypes::SAVE_PROGRESS);
    // Drops an earlier subscription first; overwriting its token would leave it without a way to
    // be removed.
    stopWaitingForUserToRegister();
    _screenClosedToken = KrPubSub::sub(MESSAGE_SCREEN_CLOSED, tutorialM.get(),
                                       &TutorialAccount::handleScreenClosedWhileWaitingForUserToRegisterAfterTutorial);
}

void TutorialAccount::handleScreenClosedWhileWaitingForUserToRegisterAfterTutorial(const Value& data) {
    // Reacts to the closing of the login warning alone, and not while a login flow is still
    // running, since that may yet bring an account.
    if (data["screen"] != Value(SCR_WELCOME_LOGIN_WARNING) || loginM->loginAsFlowType() != LoginAsFlowTypes::NONE) return;
    // Unsubscribes before creating the user, so that a second closing cannot create another.
    stopWaitingForUserToRegister();
    createServerGeneratedUser();
}

void TutorialAccount::stopWaitingForUserToRegister() {
    // The token is emptied as it is taken, so repeated calls do nothing. The optional is tested,
    // not the number, so a token of 0 would count too.
    if (const auto token = std::exchange(_screenClosedToken, std::nullopt)) KrPubSub::remove(*token);
}

// Both flags are raised before the login starts, so that whatever handles its result finds them
// set.
void TutorialAccount::createServerGeneratedUser() {
    _addGuestDataToNextConnection = true;
    _guestGenerateUserActive = true;
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    loginM->doExternalLogin(LoginServices::GENERATED_USER, "", dataM->installationData->deviceId());
}

void TutorialAccount::setAddGuestDataToNextConnection(bool add) {
    // Clears the store just on the change from true to false. After keepGuestOnDevice the flag is
    // already false, so a later call with false leaves the guest's data alone.
    if (std::exchange(_addGuestDataToNextConnection, add) && !add) {
        dataM->localStores->resetGuestLocalStore("tutorialManager_completeGeneratingGuestUser");
        stopWaitingForUserToRegister(); // the sign-in has succeeded: a warning that closes later creates nobody
    }
}
