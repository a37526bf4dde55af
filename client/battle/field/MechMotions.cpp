#include "client/battle/field/MechMotions.h"

#include "client/common/Unbuilt.h"
#include "runtime/base/Turn.h"

MechMotions::MechMotions(KrMechBattleData& mech) : _mech(mech) {}

void MechMotions::tick() {
    _isPushed = false;
    for (auto& ended : std::exchange(_ending, {})) guarded([&] { ended(); });
}

void MechMotions::push(double, bool, Answer<> ended) {
    unbuilt("KrMechBattleData.pushMe");
    _isPushed = true;
    _ending.push_back(std::move(ended));
}

void MechMotions::endPush() { unbuilt("KrMechBattleData.endCurrentPush"); }

void MechMotions::destroy(uint32_t, uint32_t, Answer<> ended) {
    unbuilt("KrMechBattleData.destroyMech");
    _ending.push_back(std::move(ended));
}

void MechMotions::charge(double, Answer<> arrived) {
    unbuilt("KrMechBattleData.charge");
    _ending.push_back(std::move(arrived));
}

void MechMotions::crash(double, Answer<> arrived) {
    unbuilt("KrMechBattleData.crash");
    _ending.push_back(std::move(arrived));
}

void MechMotions::deactivateDroneIn(uint32_t) { unbuilt("KrMechBattleData.autoDeactivateDroneInXFrames"); }
