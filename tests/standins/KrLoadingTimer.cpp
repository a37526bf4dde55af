#include "client/managers/KrLoadingTimer.h"

#include "runtime/time/Timer.h"

KrLoadingTimer::KrLoadingTimer() = default;
KrLoadingTimer::~KrLoadingTimer() = default;
void KrLoadingTimer::updateProgress(uint32_t, uint32_t) {}
