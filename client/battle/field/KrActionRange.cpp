#include "client/battle/field/KrActionRange.h"

#include "client/common/Unbuilt.h"

void KrActionRange::initialize(int32_t, double) { unbuilt("KrActionRange.initialize"); }
void KrActionRange::displayRange(const Range&) { unbuilt("KrActionRange.displayRange"); }
void KrActionRange::hideMe() { unbuilt("KrActionRange.hideMe"); }
