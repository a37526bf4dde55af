/*
 * Supplies a tooltip that stays idle when assets load or frames pass.
 */
#include "client/mobiles/tooltip/KrToolTip.h"

struct KrToolTip::Content {};
KrToolTip::KrToolTip() = default;
KrToolTip::~KrToolTip() = default;
void KrToolTip::externalAssetsLoaded() {}
void KrToolTip::hideToolTip() {}
void KrToolTip::onEnterFrameTrigger() {}
