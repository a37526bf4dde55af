#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

/// Leads a player of the campaign to the first premium box.
class KrForceBuyPremiumBoxTutorialManager final : public Object {
public:
    void beginTrackingUserProgress() { unbuilt("KrForceBuyPremiumBoxTutorialManager.beginTrackingUserProgress"); }
};
