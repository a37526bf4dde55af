#include "client/battle/field/KrFlyingKit.h"

#include "client/common/Unbuilt.h"

void KrFlyingKit::initialize(const Ref<Clip>&) { unbuilt("KrFlyingKit.initialize"); }
void KrFlyingKit::runFrame() { end(); }
