#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "client/common/Singleton.h"
#include "runtime/base/Object.h"

#include <optional>

/// Nukes clear missions without a fight. Says who may use them, where, and how many one may hold.
class KrNukesResolver final : public Object, public Singleton<KrNukesResolver>, public HoldsPlayerData, protected ManagerAccess {
public:
    void forgetPlayer() override { _isTold = false; }
    void newPlayerData() override { _isRead = false; }

    KrNukesResolver();

    bool isEnabled(); ///< for the user, by now
    bool canActivateNukeInMission(uint32_t storyID, int32_t missionSlot, uint32_t mode);
    uint32_t maxNukes(); ///< an error when the server has set none

    void displayNukesMaxedPopup(); ///< once for each player, when holding as many as allowed
    bool nukesMaxedPopupDisplayedThisSession() const { return _isTold; }

private:
    struct Rules {
        uint32_t maxNukes = 0;
        double enabledTime = 0; ///< in the server's seconds
        int32_t minXPLevel = 0;
    };
    const std::optional<Rules>& rules(); // read once for each login
    std::optional<Rules> _rules;
    bool _isRead = false, _isTold = false;
};
