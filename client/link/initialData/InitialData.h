#pragma once

#include "client/link/RequestSender.h"

/// Asks for everything the server knows about the player, and fills the game state with it, a step at a time.
class InitialData final : public FeatureRequests {
public:
    void getInitialData(bool withGuestData = false, bool afterTutorial = false);
    bool isAskingForData() const { return _isAskingForData; } ///< and the server hasn't sent them yet
    void getInitialData_setupPhase2();
    void getInitialData_setupPhase3(bool dailyLoginStreakWithMythical, int32_t notificationID, int32_t packageID);
    void getInitialData_setupPhase4();

    bool checkVersions(const Value& general); ///< takes the server's versions; for a client that is too old, the load ends with a notice
    void keepItemsForNextLoad(const Value& items, bool areCompact); ///< sent ahead of the initial data
    void gotInitialData(Value message);
    void onExternalAssetsLoadComplete(); ///< the external assets have arrived, or there are none: goes on with the items
    void continueGetInitialDataAfterItemLoad(const Value& message); ///< everything that needs the catalogue
    bool isWaitingForFrame() const { return !_midWorkData.isAbsent(); }
    void forgetInitialData(); ///< the link is lost: steps that wait for a later frame don't come

private:
    void setVersionParameters(const Value& general);
    bool isClientUpToDate();
    void doGetInitialData(const Value& message);
    void doGetInitialData_abTest(const Value& message);
    void getInitialData_startLoadingItems();
    void offerExternalLibrary();
    void showDebuggerButtonToStaff();

    Value _itemsDataForNextLoad;
    bool _itemsDataIsCompact = false;
    Value _midWorkData; // the message, while its steps are spread over frames
    int32_t _framesUntilItems = 0;
    bool _isAskingForData = false;
    bool _resetGuestData = false;
    bool _loadExternalLibraryWhenGetInitialDataIsOver = false;
};
