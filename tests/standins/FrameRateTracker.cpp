/*
 * Lets a frame rate tracker be made and destroyed, nothing more.
 */
#include "client/mobiles/widgets/FrameRateTracker.h"

#include "runtime/text/TextField.h"

FrameRateTracker::FrameRateTracker() = default;
FrameRateTracker::~FrameRateTracker() = default;
