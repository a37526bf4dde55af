/*
 * Keeps the target and the list of sources of an upgrade panel and redraws the panel from them.
 * Changes to either end in a recalculated cost and new pictures, and subclasses join in by drawing
 * the sources and reacting to a new target. Power and cost come from KrUpgradeManager, and clicks
 * that take something out are reported as events for others to act on. Most helpers look up the
 * target without a check, so they need one to be set.
 */
#include "client/upgrade/SourcesPanel.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/ItemShow.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"
#include "runtime/value/Numbers.h"

SourcesPanel::SourcesPanel() {
    setLanguageManagerScreenName("upgrade");
    mcTargetHitArea.on(POINTER_CLICK, this, &SourcesPanel::targetClicked);
    tween(mcFire, this).seconds(.5).from(SCALE_Y, .95).to(SCALE_Y, 1.04).repeat(-1, true);
    tween(mcHeat, this).seconds(1.3).from(SCALE, .97).to(SCALE, 1.05).repeat(-1, true);
}

// Target and sources.

bool SourcesPanel::isItemInSource(uint32_t playerItemID) const { return std::ranges::count(_sources, playerItemID) > 0; }

void SourcesPanel::addToSource(uint32_t playerItemID) {
    // An item can be a source only once, and one that the player no longer owns is ignored.
    if (isItemInSource(playerItemID) || !dataM->getPlayerItemData(0, playerItemID)) return;
    _sources.push_back(playerItemID);
    refresh();
    flare();
}

void SourcesPanel::removeFromSource(uint32_t playerItemID) {
    if (std::erase(_sources, playerItemID) == 0) return;
    refresh();
    // Sent after the refresh, so that listeners already find the list and the cost without this
    // item. removeAll sends nothing.
    dispatch(ON_SOURCE_REMOVED, std::to_string(playerItemID));
}

void SourcesPanel::removeAll() {
    _sources.clear();
    refresh();
}

void SourcesPanel::setTarget(uint32_t playerItemID) {
    // The old sources go before the target changes, so that showTarget and the new cost don't see
    // materials chosen for another item. The ID must be that of an owned item, as its data is read
    // right away.
    _sources.clear();
    _target = playerItemID;
    const auto item = targetItem();
    updateTextInBox(txtName, inRarityColour(item->specialStatus, languageM->getItemNameByItemData(*item)));
    showTarget(*target());
    refresh();
    tween(mcTarget, this).seconds(.35).ease(Ease::backOut).from(SCALE, .6).to(SCALE, 1);
}

void SourcesPanel::reset() {
    _sources.clear();
    _target = 0;
    _cost = 0;
    mcTarget.removeChildren();
    // Runs with no target, so an implementation of showSources has to cope with that.
    showSources();
}

void SourcesPanel::targetClicked() {
    if (_target && !tutorialM->isTutorialActive()) dispatch(ON_TAGET_REMOVED);
}

// What follows from them.

Ref<KrPlayerItemData> SourcesPanel::target() const { return dataM->getPlayerItemData(0, _target); }
Ref<KrItemData> SourcesPanel::targetItem() const { return dataM->itemsDB[target()->itemID]; }
int32_t SourcesPanel::sourcePower() const { return KrUpgradeManager::gi()->calcSourcePower(_target, _sources); }

std::optional<KrItemUpgradeData> SourcesPanel::getUpgardedData() const {
    const auto copy = _target ? target() : nullptr;
    if (!copy) return {};
    // Evolution is left allowed here: a target that can evolve gets the price of evolving,
    // whatever its sources.
    return KrUpgradeManager::gi()->getUpgradeData(copy->itemID, int32_t(copy->power), sourcePower(), false, ascends());
}

uint32_t SourcesPanel::colorKit() const {
    const auto kit = std::ranges::find_if(_sources, [this](uint32_t source) { return dataM->getItemByPlayerItemID(source)->isColorKit(); });
    return kit != _sources.end() ? *kit : 0;
}

uint32_t SourcesPanel::paint() const {
    // Searched from the end, so the kit added last wins. A kit whose text is no number yields 0,
    // and pictureOf then falls back to the item's own colour.
    for (size_t i = _sources.size(); i-- > 0;)
        if (const auto kit = dataM->getItemByPlayerItemID(_sources[i]); kit->isColorKit())
            return uint32_t(parseNumber(kit->animation).value_or(0));
    return target()->colorID;
}

void SourcesPanel::refresh() {
    const auto upgraded = getUpgardedData();
    // Set before anything is drawn, so that showSources can already show the new cost.
    _cost = upgraded ? upgraded->cost : 0;
    showPicture();
    showSources();
}

// Pictures.

void SourcesPanel::showPicture() {
    mcTarget.removeChildren();
    if (_target) mcTarget.addChild(pictureOf(_target, mcTargetSizer.width(), mcTargetSizer.height(), paint()));
}

Ref<Container> SourcesPanel::pictureOf(uint32_t playerItemID, double width, double height, uint32_t paint) const {
    const auto copy = dataM->getPlayerItemData(0, playerItemID);
    // The colour asked for comes first, then the one the item has been painted with, then the one
    // that belongs to its ID.
    if (paint == 0) paint = copy->colorID ? copy->colorID : dataM->getItemIDPowerColorID(copy->itemID);
    return showItem(*dataM->itemsDB[copy->itemID], {.width = width, .height = height, .colorID = paint, .outline = INK_OUTLINE});
}

Point SourcesPanel::placeOfTarget() const { return mcTarget.toGlobal({}); }

void SourcesPanel::flare() {
    // Sources added in quick succession would otherwise leave several fades working on the same
    // value. The endless pulse of the scale goes on.
    stopTween(mcHeat, ALPHA);
    tween(mcHeat, this).seconds(.4).from(ALPHA, 2).to(ALPHA, 1);
    tween(mcTarget, this).seconds(.3).ease(Ease::backOut).from(SCALE, 1.12).to(SCALE, 1);
}

void SourcesPanel::openBoostResult() {
    const auto copy = target();
    screensM->addScreen(SCR_HANGER_BOOST_COMPLETE);
    screensM->tell(SCR_HANGER_BOOST_COMPLETE, "setData", copy->itemID, int32_t(copy->power), sourcePower(), placeOfTarget(), paint());
}

void SourcesPanel::confirmBoostResult() { screensM->tellIfOpened(SCR_HANGER_BOOST_COMPLETE, "onUpgradeSuccess"); }
