#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

#include <cstdint>

/// Battle credits, which come back with time.
class KrBattleCreditsManager final : public Object {
public:
    void activateMe() { unbuilt("KrBattleCreditsManager.activateMe"); }
    void deactivateMe() { unbuilt("KrBattleCreditsManager.deactivateMe"); }
    void clearBattleCreditsChangeCallbacks() { unbuilt("KrBattleCreditsManager.clearBattleCreditsChangeCallbacks"); }
    void setBattleCredits(uint32_t) { unbuilt("KrBattleCreditsManager.setBattleCredits"); }
};
