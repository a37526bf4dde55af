/*
 * Switches a shop tab between its marked and unmarked look and keeps its parts stacked in the
 * right order. Adding a child again brings it to the front, so the counters are raised over a new
 * icon and the hit area is raised last, above them all. The designed positions are remembered at
 * construction and restored when the tab is marked.
 */
#include "client/shop/KrGlobalShopTab.h"

#include "client/utils/ImageUtils.h"

namespace {
constexpr double NARROW = 85, COUNTER_X = 65, COUNTER_WIDE_X = 56;
constexpr int32_t WIDE_COUNT = 100;
}

KrGlobalShopTab::KrGlobalShopTab() { mcMinedTokensIndicator.setVisible(false); }

void KrGlobalShopTab::setTitle(std::string_view title) {
    for (Clip* look : {&mcSelected, &mcUnselected}) {
        TextField* field = look->optionalChild("txtTitle");
        if (!field) continue;
        updateTextInBox(*field, title);
        ImageUtils::swapTextFieldWithBitMap(*field, *look);
    }
}

void KrGlobalShopTab::setIcon(const Ref<Clip>& icon) {
    const Node& sizer = mcSelected.child("mcIconSizer");
    icon->setSize(sizer.width(), sizer.height());
    // The icon becomes a child of the tab, not of mcSelected, so it stays visible in both looks;
    // that is why mcSelected's offset is added.
    icon->setPosition(mcSelected.x() + sizer.x(), mcSelected.y() + sizer.y());
    addChild(icon);
    for (Node* above : {static_cast<Node*>(&mcCounter), static_cast<Node*>(mcCounterWide)})
        if (above) addChild(above);
    raiseHitArea();
}

void KrGlobalShopTab::setSelected(bool selected) {
    mcSelected.setVisible(selected);
    mcUnselected.setVisible(!selected);
    // Tabs without a hit area keep the same layout in both looks.
    if (!mcHitArea) return;
    mcHitArea->setWidth(selected ? _hitAreaWidth : NARROW);
    mcCounter.setX(selected ? _counterX : COUNTER_X);
    if (mcCounterWide) mcCounterWide->setX(selected ? _counterWideX : COUNTER_WIDE_X);
    raiseHitArea();
}

void KrGlobalShopTab::raiseHitArea() {
    if (mcHitArea) addChild(mcHitArea);
}

void KrGlobalShopTab::setCounter(int32_t count) {
    mcCounter.setVisible(false);
    if (mcCounterWide) mcCounterWide->setVisible(false);
    if (count <= 0) return;
    // 99 uses the normal counter and 100 the wide one, if the design has it.
    TextHolder& counter = count >= WIDE_COUNT && mcCounterWide ? *mcCounterWide : mcCounter;
    counter.setText(std::to_string(count));
    counter.setVisible(true);
}
