#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "runtime/base/Object.h"

class KrLevelUpData;
class Value;

/// Shows the level that the player has reached and what it brings, once nothing else is being presented.
class KrLevelUpManager final : public Object, public Singleton<KrLevelUpManager>, public HoldsPlayerData, protected ManagerAccess {
public:
    void forgetPlayer() override { _isWaitingForDirector = _isRead = false; }

    KrLevelUpManager();
    void keep(const Ref<KrLevelUpData>& level);             ///< until it is shown, with what earlier ones bring
    void expectNext(bool isExpected);                       ///< by a request: if its answer is lost, the login that has the level tells it
    void recall();                                          ///< one that the player had not seen when the game or the link ended
    void fuelTold();                                        ///< by the server, with what the waiting level has brought
    void displayLevelUpPopUp();                             ///< the one that waits in the profile, if there is one
    void applyLevelUpData(const Ref<KrLevelUpData>& level); ///< the player has it from now on

private:
    void directorFinished();
    void screenClosed(const Value& message);
    void pay(const KrLevelUpData& level);
    void refuel();
    bool _isWaitingForDirector = false;
    bool _isRead = false; ///< the level on show, whose cards may still be there
};
