#pragma once

#include "client/common/ManagerAccess.h"

#include <memory>

/// The starter packs on offer, mechs and boxes that wait to be unpacked.
class Offers : protected virtual ManagerAccess {
public:
    bool isStarterPackActive() const;
    bool isPostMythicalStarterPackActive() const;
    void updateStarterPackActive(); ///< starts its clock when it is first shown, and ends it
    void updateProfileStarterPackData();

    bool unpackingMechManually = false; ///< a request is on its way
    uint32_t unpackingMechManually_mechID = 0;
    bool tryToUnpackMechAutomatically(); ///< answers whether a request was sent
    void finishUnpackingMechManually();

    bool gotPopupFreePackages() const;
    void popupFreePackages();

private:
    uint32_t _rewardDisplayToken = 0; // of the bus, while a pop-up waits for the reward display to close
};
