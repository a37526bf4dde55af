#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Answer.h"

class KrMechBattleData;

/// What moves a whole mech over the field, or takes it apart: pushes, charges, crashes and destructions.
class MechMotions : protected ManagerAccess {
public:
    explicit MechMotions(KrMechBattleData& mech);

    void tick(); ///< destruction, push, charge, crash, the drone's switching off
    void push(double distance, bool fromBehind, Answer<> ended);
    void endPush();
    bool isPushed() const { return _isPushed; }
    void destroy(uint32_t destruction, uint32_t delayTicks, Answer<> ended);
    void charge(double targetX, Answer<> arrived);
    void crash(double targetX, Answer<> arrived);
    void deactivateDroneIn(uint32_t ticks);

private:
    KrMechBattleData& _mech;
    bool _isPushed = false;
    std::vector<Answer<>> _ending; // until a motion is shown, it has ended with the next tick
};
