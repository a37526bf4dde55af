#pragma once

#include "client/common/ManagerAccess.h"
#include "client/managers/socket/RequestSender.h"

#include <memory>

class ItemDBDumper;
class KrRewardData;

/// Asks for everything the server knows about the player, and fills the game state with it, a step at a time.
class InitialData : protected virtual RequestSender, protected virtual ManagerAccess {
public:
    InitialData();
    ~InitialData();

    void getInitialData(bool withGuestData = false, bool afterTutorial = false);
    void onExternalAssetsLoadComplete(); ///< the external assets have arrived, or there are none: goes on with the items
    void forgetInitialData();            ///< the link is lost: steps that wait for a later frame don't come
    Ref<ItemDBDumper> itemDBDumper;      ///< while the catalogue is being written to the device

    void setGachaMachinesData(const Value& list);
    void applyRewardPremium(const Ref<KrRewardData>& reward); ///< credits it; its items are then in the inventory

private:
    struct State;
    std::unique_ptr<State> _state;
};
