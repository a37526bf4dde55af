/*
 * Supplies a weak loading timer that ignores the progress it is told.
 */
#include "client/managers/KrLoadingTimer.h"

#include "runtime/time/Timer.h"

[[gnu::weak]] KrLoadingTimer::KrLoadingTimer() = default;
[[gnu::weak]] KrLoadingTimer::~KrLoadingTimer() = default;
[[gnu::weak]] void KrLoadingTimer::updateProgress(uint32_t, uint32_t) {}
