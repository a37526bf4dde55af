#pragma once

#include "client/common/ManagerArea.h"

#include <optional>

class Value;

/// The starter packs on offer, mechs and boxes that wait to be unpacked.
class Offers final : public ManagerArea {
public:
    void forgetPlayer() override;
    void newPlayerData() override;

    bool isStarterPackActive() const;
    bool mayStarterPackOpen() const; ///< by itself: not where nobody can pay for it, nor when its time is up
    bool isPostMythicalStarterPackActive() const;
    void updateStarterPackActive();      ///< starts its clock when it is first shown, and ends it
    void updateProfileStarterPackData(); ///< from the token package that sells it

    // Now and then. They answer whether the offer opens.
    bool tryToShowStarterPackAfterMissions();
    bool tryToShowStarterPackAfterOnlineBattles();

    /// Something else is being read or answered, or will be in a moment: no offer may open over it.
    bool isPlayerBusy() const;

    // A bought mech goes into the first empty slot.
    bool unpackingMechManually = false; ///< a request is on its way
    uint32_t unpackingMechManually_mechID = 0;
    bool tryToUnpackMechAutomatically(); ///< answers whether a request was sent
    void finishUnpackingMechManually();  ///< the server has given the mech: leads to it
    void unpackingMechRefused() { unpackingMechManually = false; }

    // A notification of the device may bring a box.
    bool gotPopupFreePackages() const;
    void popupFreePackages(); ///< as soon as no other reward is shown

private:
    bool tryToShowStarterPackAfter(int32_t battles, std::string_view source);
    void screenClosed(const Value& message);
    std::optional<int32_t> _waitForDisplayRewardToCloseToken; // of the bus
};
