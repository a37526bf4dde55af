/*
 * Plays the sequence after a boost: the item flies in, its power is counted up while level and
 * figures follow, and the new item takes its place. setData works out the result and lays the
 * steps on one TweenPlan, in which a tween of the counted power drives showCounted. Leaving by OK
 * or back needs both the end of the plan and onUpgradeSuccess, in either order. A click after the
 * entrance jumps to the end, and new player data close the screen at any point.
 */
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBar.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/ItemShow.h"
#include "client/upgrade/KrBoostCompleteItemProperty.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/TweenPlan.h"

#include <cmath>

namespace {
// In seconds from the start of the plan. The .6 between GLOWING and COUNT is just what the picture
// needs to swell and shrink back, at .3 each.
constexpr double ARRIVAL = .3, GLOWING = 1.3, COUNT = 1.9; // when each part begins
constexpr double MARGIN = 6, DETAILS_WIDTH = 270, ROW_HEIGHT = 30, ABOVE_ROWS = 98, BELOW_ROWS = 14;
constexpr Colour WHITE = 0xFFFFFF;
}

/// An item that has been boosted: its power is counted up, level by level.
class KrScreenHangerBoostComplete final : public KrBaseScreen {
public:
    KrScreenHangerBoostComplete();
    void initialize() override;
    /// The picture comes from the start, a point of the stage.
    void setData(int32_t itemID, int32_t power, int32_t addedPower, const Point& start, uint32_t colorID);
    void onUpgradeSuccess();
    void activateBackTutorialArrow();
    void backClicked() override;
    void newPlayerData() override;

private:
    void planEntrance(const Point& start);
    void planCount();
    void pulse();
    void fillDetails(const KrItemData& item);
    void fitPanel();
    double counted() const { return _counted; }
    void showCounted(double power);
    void showLevels(int32_t levels);
    void removeBonuses();
    void showNewItem();
    void end();
    void skip();
    void enableOK();

    Node& mcBackground = child("mcBackground");
    Node& targetItemSizer = child("targetItemSizer");
    Container& mcItemHolder = child("mcItemHolder");
    Clip& mcDetails = child("mcDetails");
    Clip& mcNameAndPower = child("mcNameAndPower");
    Node& mcGlow = child("mcGlow");
    Node& mcRays = child("mcRays");
    KrBasicButton& btnOK = child("btnOK");
    Node& mcStopAnimHitArea = child("mcStopAnimHitArea");
    Node& mcTutorialArrow = child("mcTutorialArrow");
    TextField& txtLevel = mcDetails.child("txtLevel");
    TextHolder& txtBoostLevel = mcDetails.child("txtBoostLevel");
    TextField& txtItemName = mcNameAndPower.child("txtItemName");
    TextField& txtPower = mcNameAndPower.child("txtPower");
    KrBar& mcBar = mcNameAndPower.child("mcBar");

    const Ref<KrItemPropertiesPanel> _properties = make<KrItemPropertiesPanel>();
    const Ref<Container> _picture = make<Container>();
    Ref<KrTutorialArrowController> _arrow;
    Ref<TweenPlan> _plan;
    Ref<KrItemData> _item;
    // The power before the boost; showCounted adds the counted part to it.
    int32_t _power = 0;
    KrItemUpgradeData _result;
    // Prepared in setData and put in place of the old picture by end.
    Ref<Container> _newPicture;
    // How far the count runs; with 0 or less there is no count.
    double _powerToCount = 0;
    double _counted = 0;
    // The gain in levels last shown, kept so that sound and flash come only when it changes.
    int32_t _levels = 0;
    bool _isConfirmed = false;
    bool _hasEnded = false;
};

namespace {
const ScreenClass<KrScreenHangerBoostComplete> KR_SCREEN_HANGER_BOOST_COMPLETE;
}

KrScreenHangerBoostComplete::KrScreenHangerBoostComplete() {
    handler("setData", &KrScreenHangerBoostComplete::setData);
    handler("onUpgradeSuccess", &KrScreenHangerBoostComplete::onUpgradeSuccess);
    handler("activateBackTutorialArrow", &KrScreenHangerBoostComplete::activateBackTutorialArrow);
    handler("backClicked", &KrScreenHangerBoostComplete::backClicked);
}

void KrScreenHangerBoostComplete::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("upgrade");
    // Stays hidden until the item has arrived, so the entrance itself cannot be skipped.
    mcStopAnimHitArea.setVisible(false);
    mcStopAnimHitArea.on(POINTER_CLICK, this, &KrScreenHangerBoostComplete::skip);
    _properties->propertiesPerLine = 1;
    // removeBonuses looks for rows of this class; with another class their bonuses would stay
    // where they are.
    _properties->setPropetyViewCls<KrBoostCompleteItemProperty>();
    mcDetails.child("itemPropertiesLocation").operator Container&().addChild(_properties);
    updateTextAndFormat(mcDetails.child("txtTitle"), getScreenText("itemBoosted"));
    mcDetails.child("mcItemTier").operator Clip&().child("txtTitle").operator TextField&().setText("");
    mcBar.initialize(KrBar::COLOR_GREEN);
    TextUtils::outline(txtPower);
    btnOK.setText(getScreenText("sweet"));
    btnOK.on(HIT, this, &KrScreenHangerBoostComplete::backClicked);
    mcItemHolder.addChild(_picture);
}

void KrScreenHangerBoostComplete::setData(int32_t itemID, int32_t power, int32_t addedPower, const Point& start, uint32_t colorID) {
    // A colorID other than 0 applies to both the old and the new picture; with 0 each takes the
    // colour found for its own item ID.
    const auto picture = [&](const KrItemData& item) {
        return showItem(item, {.width = targetItemSizer.width(),
                               .height = targetItemSizer.height(),
                               .padding = MARGIN,
                               .colorID = colorID ? colorID : dataM->getItemIDPowerColorID(item.itemID),
                               .outline = INK_OUTLINE});
    };
    _item = dataM->itemsDB[itemID];
    _power = power;
    _result = KrUpgradeManager::gi()->getUpgradeData(itemID, power, addedPower);
    // At the maximum level, power beyond its threshold is not counted. With 900 before, 300 added
    // and a last level that begins at 1000, the count stops at 100 instead of 300.
    _powerToCount = _result.newItemData->isMaxLevel() ? _result.newItemData->minPowerToHave - power : addedPower;
    btnOK.disableMe();
    mcDetails.child("mcItemTier")
        .
        operator Clip&()
        .child("mcBackground")
        .
        operator Clip&()
        .stopAt("rarity" + std::to_string(_item->specialStatus));
    _picture->addChild(picture(*_item));
    _newPicture = picture(*_result.newItemData);
    fillDetails(*_item);
    showCounted(0);
    // showCounted leaves this out while the gain is unchanged, so the empty bonus is set and
    // placed here, without sound or flash.
    showLevels(0);

    _plan = make<TweenPlan>(this);
    // The start is a point of the stage, while the picture moves in the coordinates of its holder.
    // fillDetails must have run by now, because it sets the resting height of mcDetails, which the
    // entrance reads.
    planEntrance(mcItemHolder.fromGlobal(start));
    planCount();
    _plan->play();
}

// What happens, and when.

void KrScreenHangerBoostComplete::planEntrance(const Point& start) {
    constexpr double FROM_THE_SIDE = 500;
    // Takes the present position as the place of rest, shifts the node away at once and plans its
    // way back. A node must therefore be in its final place before this is called.
    const auto slide = [this](double at, Node& node, double x, double y) {
        const Point place = node.position();
        node.moveBy(x, y);
        _plan->add(at, tween(node, this).seconds(.3).to(X, place.x).to(Y, place.y));
    };
    _picture->setPosition(start);
    _picture->setScale(.6);
    const Point middle{targetItemSizer.x() + targetItemSizer.width() / 2, targetItemSizer.y() + targetItemSizer.height() / 2};
    mcBackground.setAlpha(0);
    _plan->add(0, tween(mcBackground, this).seconds(ARRIVAL).to(ALPHA, 1));
    _plan->add(0, tween(*_picture, this).seconds(ARRIVAL).to(X, middle.x).to(Y, middle.y).to(SCALE, 1));
    slide(.2, mcDetails, -FROM_THE_SIDE, 0);
    slide(.4, mcNameAndPower, 0, FROM_THE_SIDE);
    slide(.6, btnOK, 0, FROM_THE_SIDE);

    // Both lights stay hidden until the item arrives, then grow from a tenth to full size in one
    // second.
    for (Node* light : {&mcGlow, &mcRays}) {
        light->setVisible(false);
        light->setScale(.1);
        _plan->add(ARRIVAL, [light] { light->setVisible(true); });
        _plan->add(ARRIVAL, tween(*light, this).seconds(GLOWING - ARRIVAL).to(SCALE, 1));
    }
    // From here on a click can skip the rest.
    _plan->add(ARRIVAL, [this] {
        mcStopAnimHitArea.setVisible(true);
        soundM->createSound("itemEquipped");
    });
    _plan->add(GLOWING, this, &KrScreenHangerBoostComplete::pulse);
    // Kept out of the plan because it repeats without end, while the plan needs a finite duration
    // for its last step.
    tween(mcRays, this).seconds(15).ease(Ease::linear).by(ROTATION, 360).repeat(-1);
}

void KrScreenHangerBoostComplete::planCount() {
    constexpr double SECONDS_PER_LEVEL = .2, SHORTEST = .6, LONGEST = 4;
    // Lets a tween treat the counted power as a property: each value it sets redraws the figures
    // through showCounted.
    static const Property COUNTED = property("counted", &KrScreenHangerBoostComplete::counted, &KrScreenHangerBoostComplete::showCounted);
    _plan->add(GLOWING, tween(*_picture, this).seconds(.3).to(SCALE, 1.2));
    _plan->add(GLOWING + .3, tween(*_picture, this).seconds(.3).to(SCALE, 1));
    // Without a count there are no bonuses to remove and no new details to fill in, so those steps
    // are left out as well; end still swaps the picture.
    if (_powerToCount > 0) {
        const int32_t levels = std::abs(_result.newItemData->displayLevel - _item->displayLevel);
        // Three levels take .6 + 3 × .2 = 1.2 seconds, so the count ends at 3.1. From 17 levels on
        // it takes the longest time, 4 seconds.
        const double end = COUNT + std::min(SHORTEST + SECONDS_PER_LEVEL * levels, LONGEST);
        _plan->add(COUNT, tween(*this, this).seconds(end - COUNT).to(COUNTED, _powerToCount));
        _plan->add(end + .5, this, &KrScreenHangerBoostComplete::removeBonuses);
        _plan->add(end + .8, this, &KrScreenHangerBoostComplete::showNewItem);
    }
    // Must be added last, since the duration is read at this moment and covers only what has been
    // planned so far.
    _plan->add(_plan->duration(), this, &KrScreenHangerBoostComplete::end);
}

/// For as long as the screen is open.
void KrScreenHangerBoostComplete::pulse() {
    // The periods differ, 1 and 1.3 seconds, so rays and glow drift in and out of step.
    tween(mcRays, this).seconds(1).from(SCALE, 1.1).to(SCALE, .9).repeat(-1, true);
    tween(mcGlow, this).seconds(1.3).from(SCALE, 1.1).to(SCALE, 1).repeat(-1, true);
}

void KrScreenHangerBoostComplete::skip() {
    // The jump has to carry out the remaining steps too: without end, OK would stay disabled and
    // backClicked would refuse to close.
    _plan->jumpToEnd();
    screensM->touchDispatch->ignoreSecondTap(); // it would close what can only just be read
}

void KrScreenHangerBoostComplete::end() {
    _hasEnded = true;
    mcStopAnimHitArea.setVisible(false);
    // Only the content changes; the container keeps the position and scale that the plan gave it.
    _picture->removeChildren();
    _picture->addChild(_newPicture);
    // If the server has not answered yet, onUpgradeSuccess enables the button later.
    if (_isConfirmed) enableOK();
}

// The figures.

void KrScreenHangerBoostComplete::fillDetails(const KrItemData& item) {
    updateTextAndFormat(txtItemName, languageM->getItemNameByItemData(item));
    updateTextAndFormat(txtLevel, getGeneralText("level") + " " + std::to_string(item.displayLevel) + " / " +
                                      std::to_string(KrUpgradeManager::gi()->getItemMaxLevel(item.itemID)));
    _properties->show(item);
    // Comes after show, as the height depends on the number of rows.
    fitPanel();
}

void KrScreenHangerBoostComplete::fitPanel() {
    // Five rows give 98 + 5 × 30 + 14 = 262.
    const double height = ABOVE_ROWS + _properties->propertiesCount() * ROW_HEIGHT + BELOW_ROWS;
    Container& holder = mcDetails.child("mcPanelHolder");
    // This runs again for the new item, so the earlier panel has to go first.
    holder.removeChildren();
    holder.addChild(makeClip("panel", DETAILS_WIDTH, height));
    mcDetails.setY((STAGE_HEIGHT - height) / 2);
}

void KrScreenHangerBoostComplete::showCounted(double power) {
    _counted = power;
    // Upgrade data are worked out for whole power; the fraction only makes the bar move smoothly
    // between two points.
    const double whole = std::floor(power);
    const auto reached = KrUpgradeManager::gi()->getUpgradeData(_item->itemID, _power, int32_t(whole));
    const KrItemData& item = *reached.newItemData;
    // There is no next threshold to show at the maximum level, so a text and a full bar stand in
    // for the figures.
    if (item.isMaxLevel()) {
        updateTextAndFormat(txtPower, getScreenText("maxLevelCaps"));
        mcBar.setFill(1);
    } else {
        updateTextAndFormat(txtPower,
                            TextUtils::getNumberWithComma(reached.newPower) + " / " + TextUtils::getNumberWithComma(item.powerToUpgrade));
        // The share of the current level that is filled. For a level from 100 to 300 with 150
        // reached and a fraction of .5, it is 50.5 / 200, about .25. The lower limit of 1 prevents
        // a division by zero when both thresholds are equal.
        mcBar.setFill((reached.newPower + power - whole - item.minPowerToHave) / std::max(1, item.powerToUpgrade - item.minPowerToHave));
    }
    // The gain is measured from the item before the boost. If one step of the tween passes two
    // levels, they share one sound and flash.
    if (const int32_t levels = item.displayLevel - _item->displayLevel; levels != _levels) showLevels(levels);
    _properties->showDifference(*_item, item, false);
}

void KrScreenHangerBoostComplete::showLevels(int32_t levels) {
    if (levels != _levels) {
        const Property white = tintBy(WHITE);
        soundM->createSound("xpDing");
        // Levels can follow each other faster than a flash fades, so a running one is stopped
        // before the next begins.
        stopTween(*_picture, white);
        tween(*_picture, this).seconds(.05).to(white, .3).then([this, white] { tween(*_picture, this).seconds(.1).to(white, 0); });
    }
    _levels = levels;
    txtBoostLevel.setText(levels > 0 ? "+" + std::to_string(levels) : "");
    // Placed anew each time, because the width of the level text varies.
    txtBoostLevel.setX(txtLevel.x() + txtLevel.textWidth() + 5);
}

void KrScreenHangerBoostComplete::removeBonuses() {
    tween(txtBoostLevel, this).seconds(.5).by(X, -80).to(ALPHA, 0);
    for (const auto& child : _properties->children()) {
        const auto row = dynamic_cast<KrBoostCompleteItemProperty*>(child.get());
        // Rows whose figure did not rise have an empty bonus and are passed over.
        if (row && row->bonus() && !row->bonus()->text().empty()) tween(*row->bonus(), this).seconds(.5).by(X, -120).to(ALPHA, 0);
    }
}

void KrScreenHangerBoostComplete::showNewItem() {
    fillDetails(*_result.newItemData);
    // The level text now includes the gain, so the bonus would count it twice.
    txtBoostLevel.setText("");
}

// The way out: both the sequence and the server must have come to an end.

void KrScreenHangerBoostComplete::onUpgradeSuccess() {
    _isConfirmed = true;
    // If the sequence is still running, end enables the button instead.
    if (_hasEnded) enableOK();
}

void KrScreenHangerBoostComplete::enableOK() {
    btnOK.enableMe();
    if (tutorialM->isTutorialActive()) activateBackTutorialArrow();
}

void KrScreenHangerBoostComplete::activateBackTutorialArrow() {
    // Made on first use and then kept, so repeated calls share one controller.
    if (!_arrow) _arrow = make<KrTutorialArrowController>(&mcTutorialArrow);
    // Points at the middle of the button's left edge.
    _arrow->activateTutorialArrowWithTimer(*this, {btnOK.x(), btnOK.y() + btnOK.height() / 2}, 180);
}

void KrScreenHangerBoostComplete::backClicked() {
    // The "backClicked" message arrives here as well as the button, so disabling OK alone would
    // not hold the screen open.
    if (!_isConfirmed || !_hasEnded) return;
    // Keeps this object alive to the end of the method, even if one of the calls below drops the
    // last other reference.
    const Ref<KrBaseScreen> self = this;
    screensM->tellIfOpened(SCR_HANGER_UPGRADE, "onUpgradeComplete");
    removeMe();
}

/// The confirmation may have been lost with the link; the new data say what has become of the items.
void KrScreenHangerBoostComplete::newPlayerData() {
    // Neither flag is checked here and the upgrade screen is not told, unlike in backClicked.
    KrUpgradeManager::gi()->forgetRequest();
    removeMe();
}
