/*
 * Shows one place of the base from its data and reports taps with the number of the place.
 * `initialize` has to come before any tap, since it stores the handlers that the taps call; it
 * then leaves the drawing to `refreshView`. Parts that a design lacks are null pointers, so each
 * is tested before use. All endless movements have the display as their owner, which lets
 * `removed` stop them together.
 */
#include "client/base/KrBaseBuildingStructureDisplay.h"

#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

// They differ in nothing but their designs.
class KrBaseBuildingHQ final : public KrBaseBuildingStructureDisplay {};
class KrBaseBuildingGoldMine final : public KrBaseBuildingStructureDisplay {};
class KrBaseBuildingItemFactory final : public KrBaseBuildingStructureDisplay {};
class KrBaseBuildingStructurePlaceHolder final : public KrBaseBuildingStructureDisplay {};

namespace {
const std::tuple<ClipClass<KrBaseBuildingHQ>, ClipClass<KrBaseBuildingGoldMine>, ClipClass<KrBaseBuildingItemFactory>,
                 ClipClass<KrBaseBuildingStructurePlaceHolder>>
    STRUCTURE_DISPLAYS;

/// To and fro for ever, until the display goes.
Tween swing(Node& node, Object* owner, double seconds) { return tween(node, owner).seconds(seconds).repeat(-1, true); }

void show(Node* node, bool visible) {
    if (node) node->setVisible(visible);
}
}

KrBaseBuildingStructureDisplay::KrBaseBuildingStructureDisplay() {
    on("removed", this, &KrBaseBuildingStructureDisplay::removed);
    // Pictures and all that is in them let taps through, or they would cover the hit areas.
    // `signs` itself is spared, because the hit area for collecting lies inside it; its other
    // children are dealt with in the second round.
    for (const Container* container : std::initializer_list<const Container*>{this, &signs})
        for (const auto& part : container->children())
            if (auto* picture = dynamic_cast<Container*>(part.get()); picture && !takesTaps(part.get())) {
                picture->setTakesInput(false);
                picture->setChildrenTakeInput(false);
            }
    if (mcGeneralHitArea) mcGeneralHitArea->on(POINTER_CLICK, this, &KrBaseBuildingStructureDisplay::clicked);
    if (mcCollectHitArea) mcCollectHitArea->on(POINTER_CLICK, this, &KrBaseBuildingStructureDisplay::collect);
}

bool KrBaseBuildingStructureDisplay::takesTaps(const Node* part) const {
    return part == mcGeneralHitArea || part == mcCollectHitArea || part == &signs;
}

void KrBaseBuildingStructureDisplay::initialize(const KrBaseBuildingStructureData& data, Handler<uint32_t> generalClicked,
                                                Handler<uint32_t> collectClicked) {
    _position = data.position;
    _generalClicked = std::move(generalClicked);
    _collectClicked = std::move(collectClicked);
    refreshView(data);
}

void KrBaseBuildingStructureDisplay::refreshView(const KrBaseBuildingStructureData& data) {
    if (mcStrcutureView) mcStrcutureView->stopAt(int(data.structureViewFrame));
    refreshCollecting(data);
    show(mcUnderConstruction, data.isUnderConstruction);
    refreshTimer(data);
    refreshLevel(data.level);
    refreshIsIdle(data.isIdle);

    constexpr double RISE = 2, RISE_SECONDS = 0.6, PULSE = 1.1, PULSE_SECONDS = 0.3;
    // Follows `highlightUpgrade` and not `upgradeDisabled`, so the sign is also there while
    // resources wait to be collected, but not when gold is missing.
    show(mcCanUpgrade, data.canUpgrade && data.highlightUpgrade);
    if (mcCanUpgrade && mcCanUpgrade->isVisible()) swing(*mcCanUpgrade, this, RISE_SECONDS).by(Y, -RISE);
    // A place that could be built on but is disabled just now gets no sign.
    show(mcCanBuild, data.canBuild && !data.buildDisabled);
    if (mcCanBuild && mcCanBuild->isVisible()) swing(*mcCanBuild, this, PULSE_SECONDS).to(SCALE, PULSE);
}

void KrBaseBuildingStructureDisplay::refreshCollecting(const KrBaseBuildingStructureData& data) {
    using Data = KrBaseBuildingStructureData;
    constexpr double PULSE = 1.05, PULSE_SECONDS = 0.5;
    const bool isShown = data.isWorthCollecting();
    show(mcCollectHitArea, isShown);
    show(mcCollectIndicator, isShown);
    if (!mcCollectIndicator || !isShown) return;
    // Frames count from 1 for either kind: GOLD_1 (11) gives 1, GOLD_FULL (14) gives 4 and ITEMS_3
    // (22) gives 3. GOLD_0 would give 0, but it isn't worth collecting and never gets this far.
    mcCollectIndicator->stopAt(int(data.collectType - (data.canCollectItems() ? Data::COLLECT_TYPE_ITEMS_1 : Data::COLLECT_TYPE_GOLD_1)) +
                               1);
    swing(*mcCollectIndicator, this, PULSE_SECONDS).to(SCALE, PULSE);
}

void KrBaseBuildingStructureDisplay::refreshTimer(const KrBaseBuildingStructureData& data) {
    show(mcTimer, bool(data.timerProvider));
    // The timer gets its own copy of the provider, as `data` may be gone when it asks for the
    // seconds.
    if (mcTimer && data.timerProvider)
        mcTimer->initialize([secondsLeft = data.timerProvider] { return double(secondsLeft()); }, {}, 0, true);
}

// Level 0 is that of an empty place, which shows no number.
void KrBaseBuildingStructureDisplay::refreshLevel(uint32_t level) {
    show(mcLevel, level > 0);
    if (mcLevel && level > 0) mcLevel->setText(std::to_string(level));
}

void KrBaseBuildingStructureDisplay::refreshIsIdle(bool isIdle) {
    show(mcIdle, isIdle);
    if (!mcIdle || !isIdle) return;
    updateTextAndFormat(mcIdle->child("txtIdle"), "- " + KrLanguageManager::gi()->getText("baseBuilding_produceAction") + " -");
}

void KrBaseBuildingStructureDisplay::setSelected(bool selected) {
    if (mcBase) mcBase->stopAt(selected ? "selected" : "default");
}

// The tutorial may forbid the tap, and then nothing is reported.
void KrBaseBuildingStructureDisplay::clicked() {
    if (KrTutorialManager::gi()->isAllowedToClickOnClip(this)) _generalClicked(_position);
}
void KrBaseBuildingStructureDisplay::collect() { _collectClicked(_position); }

void KrBaseBuildingStructureDisplay::removeMe() {
    if (!parent()) throw std::logic_error("Cannot remove KrBaseBuildingStructureDisplay because it has no parent");
    removeFromParent();
}

// Bound to the event, so it runs however the display is taken away, not just through `removeMe`.
// The movements repeat for ever and have to be stopped here. The signs may hang under another
// parent, where they would stay behind without their place.
void KrBaseBuildingStructureDisplay::removed() {
    stopTweensOf(this);
    signs.removeFromParent();
}
