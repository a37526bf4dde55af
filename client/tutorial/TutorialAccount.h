#pragma once

#include "client/common/ManagerAccess.h"

#include <optional>

class Value;

/// The tutorial's last step: the player chooses a name, and what was won so far goes over to an account.
class TutorialAccount : protected virtual ManagerAccess {
public:
    void doChooseName();
    void completeLocalTutorialCheck();
    bool guestGenerateUserActive() const { return _guestGenerateUserActive; }
    void completeGeneratingGuestUser() { _guestGenerateUserActive = false; }
    bool addGuestDataToNextConnection() const { return _addGuestDataToNextConnection; }
    void setAddGuestDataToNextConnection(bool add);                     ///< false also clears the stored guest
    void keepGuestOnDevice() { _addGuestDataToNextConnection = false; } ///< whoever logs in next may be somebody else
    bool completingLocalTutorialForRegisteredUser() const { return _completingLocalTutorialForRegisteredUser; }
    void localTutorialForRegisteredUserCompleted();

private:
    void handleTutorialPlayerNameSelected();
    bool canCompleteLocalTutorialForRegisteredUser() const;
    bool canCreateServerGeneratedUser() const;
    void completeLocalTutorialForRegisteredUser();
    void askUserToRegisterAfterTutorial();
    void handleScreenClosedWhileWaitingForUserToRegisterAfterTutorial(const Value& data);
    void stopWaitingForUserToRegister();
    void createServerGeneratedUser();

    bool _guestGenerateUserActive = false;
    bool _addGuestDataToNextConnection = false;
    bool _completingLocalTutorialForRegisteredUser = false;
    std::optional<int32_t> _screenClosedToken; // while the player is offered to register
};
