/*
 * Keeps pictures of the latest sources on a belt and matches them to the source list, which comes
 * from the base class. showSources compares the pictures that were there with the list, and
 * placeOnBelt brings in what is new and moves the rest. A click on a picture takes its item out of
 * the sources again. doUpgrade sends the pictures off through the gate and opens the result, which
 * onUpgradeSuccess confirms later.
 */
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/BoostFigures.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/SourcesPanel.h"
#include "runtime/display/Graphics.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double FIRST_PLACE = 92, LAST_PLACE = 440, DISTANCE = 77, ENTRANCE = 540, GATE = 20; // on the belt
constexpr double HIGHEST = 46, SMALLEST = 40, MARKS = 26;
constexpr size_t MOST_SEEN = 12;
}

/// Adds power to an item: what is used up for it rides into the furnace on a belt.
class KrUpgradeBoostPanel final : public SourcesPanel {
public:
    KrUpgradeBoostPanel();
    // There is no limit to the number of sources; the panel is full once the chosen ones bring the
    // target to its highest level.
    bool isSourceFull() const override { return isTargetMaxLevel(); }
    bool isTargetMaxLevel() const override;
    bool canItemBeAddedAsSource(uint32_t playerItemID) const override;
    void addToSource(uint32_t playerItemID) override;
    void removeAllSourceItems() override;
    void doUpgrade() override;
    void onUpgradeSuccess() override { confirmBoostResult(); }

private:
    void showTarget(const KrPlayerItemData& target) override;
    void showSources() override;
    void placeOnBelt(uint32_t playerItemID, double x, double width);
    void runBelt();
    void sourceClicked(const Event& event);
    void ascendClicked() { dispatch(ON_ASCEND_CLICKED); }
    void enhanceClicked() { dispatch(ON_ENHANCE_CLICKED); }

    BoostFigures& mcFigures = child("mcFigures");
    TextField& txtReady = child("txtReady");
    TextField& txtSources = child("txtSources");
    Container& mcSources = child("mcSources");
    Node& mcMarks = *child("mcBelt").operator Container&().find("mcMarks");
    KrBasicButton& btnAscend = child("btnAscend");
    KrBasicButton& btnEnhance = child("btnEnhance");
    // Holds just the pictures in view, at most MOST_SEEN, so it can't stand in for the source
    // list.
    std::map<uint32_t, Ref<Container>> _onBelt; // by player item id
};

namespace {
const ClipClass<KrUpgradeBoostPanel> KR_UPGRADE_BOOST_PANEL;
}

KrUpgradeBoostPanel::KrUpgradeBoostPanel() {
    btnAscend.setText(getScreenText("ascend"));
    btnAscend.on(HIT, this, &KrUpgradeBoostPanel::ascendClicked);
    btnEnhance.setText(getScreenText("enhance"));
    btnEnhance.on(HIT, this, &KrUpgradeBoostPanel::enhanceClicked);
    txtSources.setTakesInput(false); // its place reaches over the button
}

// What it takes.

bool KrUpgradeBoostPanel::isTargetMaxLevel() const {
    // This looks at the item as it would be after the boost, not as it is now. Without upgrade
    // data the answer is false.
    const auto boosted = getUpgardedData();
    return boosted && boosted->newItemData->isMaxLevel();
}

/// Paint can be had at any level.
bool KrUpgradeBoostPanel::canItemBeAddedAsSource(uint32_t playerItemID) const {
    if (!dataM->getItemByPlayerItemID(playerItemID)->isColorKit()) return !isSourceFull();
    return targetItem()->canBeColored();
}

/// A second paint would cover the first, so it takes its place.
void KrUpgradeBoostPanel::addToSource(uint32_t playerItemID) {
    const uint32_t kit = colorKit();
    // The old kit leaves before the new one enters. Adding the same kit again, or an item that is
    // no paint, leaves it in place.
    if (kit && kit != playerItemID && dataM->getItemByPlayerItemID(playerItemID)->isColorKit()) removeFromSource(kit);
    SourcesPanel::addToSource(playerItemID);
}

void KrUpgradeBoostPanel::removeAllSourceItems() {
    removeAll();
    dispatch(ON_ALL_SOURCE_ITEMS_REMOVED);
}

// What it shows.

void KrUpgradeBoostPanel::showTarget(const KrPlayerItemData& target) {
    const auto item = dataM->itemsDB[target.itemID];
    const bool canAscend = item->canAscend();
    mcFigures.setVisible(!canAscend);
    txtReady.setVisible(canAscend);
    btnAscend.setVisible(canAscend);
    btnEnhance.setVisible(item->canBeEnhanced() && !item->isMaxLevel() && !tutorialM->isTutorialActive());
    // What follows concerns the ascension alone; the button was hidden above for other items.
    if (!canAscend) return;
    // With 3 relics needed and 2 found, the button stays in view but disabled, and the text tells
    // why.
    const bool hasRelics =
        int32_t(KrUpgradeManager::gi()->getPlayerItemIdsForTransform(target.playerItemID).size()) >= item->numOfItemsForTransform();
    updateTextAndFormat(txtReady, getScreenText(hasRelics ? "itemReadyForAscension" : "notEnoughAscensionMaterials"));
    hasRelics ? btnAscend.enableMe() : btnAscend.disableMe();
}

/// The more there are, the closer they lie. Those that were there move up, a new one comes in from the side.
void KrUpgradeBoostPanel::showSources() {
    const auto sources = getSourcePlayerItemIDs();
    const size_t seen = std::min(sources.size(), MOST_SEEN);
    // The belt has 440 - 92 = 348 to share. Five pictures would get 87 each and are held to 77;
    // six get 69.6, twelve about 31.6. Fewer than two are handled apart, as seen - 1 would be 0 or
    // wrap around.
    const double distance = seen < 2 ? DISTANCE : std::min(DISTANCE, (LAST_PLACE - FIRST_PLACE) / double(seen - 1));
    // Emptying the map lets the loop fill it with what is in view now, while the old pictures stay
    // alive in this copy until they are taken off.
    const auto before = std::exchange(_onBelt, {});
    for (size_t i = 0; i < seen; ++i) {
        // The latest sources are the ones in view: of 15, the loop starts at index 15 - 12 = 3.
        const uint32_t source = sources[sources.size() - seen + i];
        // A known picture goes back into the map first, so placeOnBelt finds it and only moves it.
        if (const auto found = before.find(source); found != before.end()) _onBelt.emplace(*found);
        placeOnBelt(source, FIRST_PLACE + distance * double(i), std::max(SMALLEST, distance - 8));
    }
    for (const auto& [id, picture] : before)
        if (!_onBelt.contains(id)) picture->removeFromParent();
    // The number appears only when some sources are out of view.
    txtSources.setText(sources.size() > MOST_SEEN ? std::to_string(sources.size()) : "");
    if (const auto boosted = getUpgardedData()) mcFigures.show(*targetItem(), target()->power, *boosted);
}

void KrUpgradeBoostPanel::placeOnBelt(uint32_t playerItemID, double x, double width) {
    // A new id gets an empty entry here, and that is how the next line knows a newcomer. The width
    // counts only when the picture is made.
    auto& picture = _onBelt[playerItemID];
    if (!picture) {
        picture = pictureOf(playerItemID, width, HIGHEST);
        picture->on(POINTER_CLICK, this, &KrUpgradeBoostPanel::sourceClicked);
        // Measured before the invisible touch area is drawn, since that would change the bounds.
        const Rect box = picture->ownBounds();
        // Items themselves take no touches, and flat ones are too small for a finger.
        picture->graphics().fill(0, 0).rect(box.x, box.y + box.height - HIGHEST, box.width, HIGHEST);
        // Puts the bottom edge at 5 whatever the height: a box from -20 with a height of 40 ends
        // at 20, so the picture goes to -15.
        picture->setPosition(ENTRANCE, 5 - (box.y + box.height));
        mcSources.addChild(picture);
        runBelt();
    }
    tween(*picture, this).seconds(.4).to(X, x);
}

void KrUpgradeBoostPanel::runBelt() { tween(mcMarks, this).seconds(.1).ease(Ease::linear).from(X, 0).to(X, -MARKS).repeat(3); }

void KrUpgradeBoostPanel::sourceClicked(const Event& event) {
    const auto source = std::ranges::find_if(_onBelt, [&](const auto& each) { return each.second.get() == event.current; });
    // The id is handed over by value, so it stays good even if the belt is rebuilt during the
    // call.
    if (source != _onBelt.end() && !tutorialM->isTutorialActive()) removeFromSource(source->first);
}

// The boost.

void KrUpgradeBoostPanel::doUpgrade() {
    // Only the pictures leave; the list of sources is not touched here.
    for (const auto& [id, picture] : _onBelt) tween(*picture, this).seconds(.5).to(X, GATE).to(SCALE, .4).to(ALPHA, 0);
    runBelt();
    openBoostResult();
}
