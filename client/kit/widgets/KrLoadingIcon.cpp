/*
 * A tween started in the constructor turns the arrows through 360 degrees in 1.5 seconds,
 * repeatedly.
 */
#include "client/kit/widgets/KrLoadingIcon.h"

#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrLoadingIcon> KR_LOADING_ICON;
}

KrLoadingIcon::KrLoadingIcon() { tween(mcArrows, this).seconds(1.5).to(ROTATION, 360).repeat(-1, false, 0.5); }
