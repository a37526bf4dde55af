/*
 * Replaces the drawing of mechs by notes on what was asked. Building finishes at once, and
 * starting an animation just records its name, which getActiveAnimations hands out for checking.
 */
#include "client/mobiles/mechView/KrMechView.h"

#include "client/mobiles/items/KrItem.h"

struct KrMechView::Build {};
// Holds the animation started last, as each start replaces the whole list.
struct KrMechView::Motion {
    std::vector<std::string> animations;
};
// Makes the motion at once, because the methods below use it without a check.
KrMechView::KrMechView() : itemsHolder(make<Container>()), mechSizer(make<Container>()), _motion(std::make_unique<Motion>()) {}
KrMechView::~KrMechView() = default;
void KrMechView::initialize(uint32_t, std::string_view, KrMechStructure::ItemType, double, bool) {}
void KrMechView::removeMe() { removeFromParent(); }
void KrMechView::onEnterFrameTrigger() {}
void KrMechView::setManualColors(const Ref<KrMechViewManualColors>&) {}
void KrMechView::buildMech(const KrMechStructure&, Answer<> built) { built(); }
void KrMechView::setMechHorizontalScale(double scale) { setScaleX(scale); }
void KrMechView::activateBreathing() { _motion->animations = {"breathing"}; }
// Reports its end at once and records nothing, so the earlier animation stays listed.
void KrMechView::activateEntry1(bool, Answer<> done) { done(); }
// Number 2 is recorded as "tease2". Its callback is never called, unlike that of the entry.
void KrMechView::activateTease(uint32_t number, Answer<>) { _motion->animations = {"tease" + std::to_string(number)}; }
void KrMechView::activateSword(uint32_t number, Answer<>, bool) { _motion->animations = {"sword" + std::to_string(number)}; }
void KrMechView::setWalkingParameters(double, double, Answer<>) {}
void KrMechView::setBumpParameters(double, double) {}
const std::vector<std::string>& KrMechView::getActiveAnimations() const { return _motion->animations; }
