/*
 * Offers one call for each small effect. The effect is shown in the holder that the caller passes,
 * and the callbacks report a moment during its run or its end.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Answer.h"
#include "runtime/display/Geometry.h"

class Container;

/// Teleports, shutdowns, electricity, muzzles of machine guns, jump jets, and coins that fly to their counter.
class SmallEffects : protected virtual ManagerAccess {
public:
    void createTeleportDisappear(Container& holder, std::string_view clipName, Point at, double size, double scale, Answer<> gone = {});
    void createTeleportReappear(Container& holder, std::string_view clipName, Point at, double size, double scale);
    void createShutDown(Container& holder, std::string_view clipName, Point at, Answer<> ended);
    void createElectricity(Container& holder, std::string_view clipName, Point at, double scale = 1);
    void createMachineGunFire(Container& holder, std::string_view clipName, Point at, uint32_t type, bool flipped, uint32_t ticks);
    // The ticks count only the burning at full size; growing and dying down come on top.
    void createJumpJet(Container& holder, Point at, uint32_t ticks);
    void createFlyingGoldCoinEffect(Point from, bool toTokens = false);
};
