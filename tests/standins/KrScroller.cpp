/*
 * Supplies a scroller that never scrolls: setting up, positioning and disabling have no effect.
 * Only removeMe acts and takes it out of its parent.
 */
#include "client/mobiles/lists/KrScroller.h"

#include "client/mobiles/buttons/KrButton.h"

[[gnu::weak]] KrScroller::KrScroller() = default;
[[gnu::weak]] KrScroller::~KrScroller() = default;
[[gnu::weak]] void KrScroller::initialize(double, double, const Ref<Clip>&, Handlers, bool, bool) {}
[[gnu::weak]] void KrScroller::removeMe() { removeFromParent(); }
[[gnu::weak]] void KrScroller::setScrollPosition(double) {}
[[gnu::weak]] void KrScroller::disableMe() {}
