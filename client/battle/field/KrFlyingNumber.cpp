#include "client/battle/field/KrFlyingNumber.h"

#include "client/common/Unbuilt.h"

void KrFlyingNumber::initialize(const Look&) { unbuilt("KrFlyingNumber.initialize"); }
void KrFlyingNumber::runFrame() { end(); }
