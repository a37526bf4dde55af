/*
 * Shows one kind of item in the factory's list and turns taps on it into requests to the base's
 * main screen. New data decides which buttons can be seen, and a message each second renews the
 * countdown while the row is on display. The list passes on a tap's position, the row finds the
 * button under it, and the button's event leads to a request that carries the row's level. The row
 * changes no amounts itself: it waits for new data.
 */
#include "client/base/KrItemFactoryItemType.h"

#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Tween.h"

// Adds no behaviour. It exists so that a second clip design can be asked for by its own class
// name.
class KrItemFactoryItemTypeWithSeparator final : public KrItemFactoryItemType {}; // the best one stands apart

namespace {
// The names of these two classes are what the factory's screen passes to makeClip, so they must be
// renamed together.
const std::tuple<ClipClass<KrItemFactoryItemType>, ClipClass<KrItemFactoryItemTypeWithSeparator>> ITEM_FACTORY_ROWS;

constexpr double PICTURE_SCALE = 0.72, DARKNESS = 0.6;

std::string text(std::string_view key) { return KrLanguageManager::gi()->getText(key); }
}

KrItemFactoryItemType::KrItemFactoryItemType() {
    on("added", this, &KrItemFactoryItemType::added);
    on("removed", this, &KrItemFactoryItemType::removed);
}
// A row can go while it is still subscribed, and the bus would then call a row that no longer
// exists.
KrItemFactoryItemType::~KrItemFactoryItemType() { KrPubSub::remove(_secondsToken); }

// The data is stored first, because setUp() and refreshButtons() both read it. Title, description
// and picture are set only once, so a row must keep its kind for as long as it lives.
void KrItemFactoryItemType::setData(const Argument& data) {
    _data = data.as<KrItemFactoryItemTypeData>();
    if (!std::exchange(_isSetUp, true)) setUp();
    refreshButtons();
    // A row that cannot be used is tinted 60 percent towards black; otherwise an empty colour
    // change takes the tint away again.
    changeEffects([this](Effects& effects) { effects.colours = _data.interactable ? ColourChange() : ColourChange::tint(0, DARKNESS); });
    mcTutorialArrow.setVisible(false);
}

// Must run only once: a second run would add the listeners and the picture again, and one tap
// would be reported twice.
void KrItemFactoryItemType::setUp() {
    updateTextInBox(txtTitle, _data.title);
    updateTextInBox(txtDesc, _data.desc);
    for (KrBasicButton* button : {&btnBuild, &btnPlus, &btnMinus, &btnSkip}) button->on(HIT, this, &KrItemFactoryItemType::report);
    const Ref<Clip> picture =
        KrDataManager::gi()->itemPictures->getLocalGraphicIcon("mcItemFactoryItemType" + std::to_string(_data.visualID));
    picture->setScale(PICTURE_SCALE);
    mcGrpHolder.addChild(picture);
}

// Chooses one of three looks: producing, locked or ready to build. Producing comes first, so a row
// with items on the way never shows its lock or its price.
void KrItemFactoryItemType::refreshButtons() {
    const uint32_t inProduction = _data.amountInProduction();
    // Finished items do not count: with 3 in the queue and 1 ready, 2 are in production. With 3
    // and 3 the row goes back to its build button.
    const bool isProducing = inProduction > 0, isLocked = !isProducing && _data.locked && _data.lockedLevel > 0;
    btnBuild.setVisible(!isProducing && !isLocked);
    btnBuild.setText(std::to_string(_data.goldCost));
    btnLocked.setVisible(isLocked);
    txtDesc.setVisible(!isProducing);
    for (Node* part : std::initializer_list<Node*>{&txtTimer, &btnSkip, &btnPlus, &btnMinus}) part->setVisible(isProducing);
    if (mcProducing) mcProducing->setVisible(isProducing);
    if (isLocked) {
        const auto [first, second] = TextUtils::splitStringToTwoLines(
            TextChanges::replaceStringInText(text("baseBuilding_itemTypeUnlockLevel"), "%LEVEL%", std::to_string(_data.lockedLevel)));
        btnLocked.setText(first + "\n" + second);
    }
    if (!isProducing) return;
    btnSkip.setText(text("baseBuilding_skipAction"));
    btnMinus.enableMe();
    // The limit goes by items still to be made, so finished ones that wait in the queue do not use
    // it up.
    inProduction < MAX_ITEMS_IN_QUEUE ? btnPlus.enableMe() : btnPlus.disableMe();
    refreshTimer();
}

// Runs on new data, on being added and each second. The check comes first because tokensCost is
// empty for kinds that are not being made, and calling an empty std::function throws.
void KrItemFactoryItemType::refreshTimer() {
    if (_data.amountInProduction() == 0) return;
    const uint32_t tokens = _data.tokensCost();
    btnSkip.fitSubText(tokens == 0 ? text("general_free") : std::to_string(tokens));
    // Held at 0 when the end has passed but no new data has come: an end of 1000 at time 1010
    // shows 0, not -10.
    const double left = _data.endBuildTime == 0 ? 0 : std::max(_data.endBuildTime - KrDataManager::gi()->currentTime(), 0.0);
    // Names the item now being made, not the number finished: 1 ready of 3 reads as 2 and 3.
    const std::string progress =
        TextChanges::fillText(text("baseBuilding_productionProgress"),
                              {{"%AMOUNT1%", std::to_string(_data.amountReady + 1)}, {"%AMOUNT2%", std::to_string(_data.amountInQueue)}});
    updateTextInBox(txtTimer, progress + "<BR>" + TimeUtils::formatTimeLeftWithDays(int32_t(left)));
}

/// Only rows that can be seen count.
void KrItemFactoryItemType::added() {
    // The new subscription is made before the old token is given back, so being added twice still
    // leaves just one. A row may also be added before it has data, hence the check below.
    KrPubSub::remove(std::exchange(_secondsToken, KrPubSub::sub(MESSAGE_SECOND_PASSED, this, &KrItemFactoryItemType::refreshTimer)));
    if (_isSetUp) refreshTimer();
}

// The arrow is hidden by hand because showHint() does nothing while it is visible; left on, it
// would block later hints.
void KrItemFactoryItemType::removed() {
    KrPubSub::remove(std::exchange(_secondsToken, -1));
    stopTweens(mcTutorialArrow);
    mcTutorialArrow.setVisible(false);
}

// Taps.

void KrItemFactoryItemType::handleMouseClick(Point global) {
    // Hidden buttons are passed over, as they may lie at the same spot as visible ones. The first
    // hit ends the search, so one tap gives one request at most.
    for (KrBasicButton* button : {&btnBuild, &btnSkip, &btnPlus, &btnMinus})
        if (button->isVisible() && button->isHitBy(global)) return button->injectClick();
    if (mcGeneralHitArea.isHitBy(global) && btnBuild.isVisible()) showHint();
}

/// Points at the button once or twice.
void KrItemFactoryItemType::showHint() {
    // The arrow moves up by 30 from the button's height in 0.2 seconds per way. Being visible also
    // marks the hint as running, so more taps do not start a second one.
    constexpr double WAY = 30, SECONDS = 0.2;
    if (mcTutorialArrow.isVisible()) return;
    mcTutorialArrow.setVisible(true);
    mcTutorialArrow.setY(btnBuild.y());
    tween(mcTutorialArrow, this).seconds(SECONDS).by(Y, -WAY).repeat(2, true).then([this] { mcTutorialArrow.setVisible(false); });
}

/// The list has kept the press, which would have been heard.
void KrItemFactoryItemType::report(const Event& event) {
    KrScreensManager::gi()->buttonFactory->sound_buttonClicked();
    // The button is found by its address. The operation names must match those that the main
    // screen registers in its constructor.
    const std::pair<const Node*, const char*> reports[]{{&btnBuild, "notifyBuildItemRequested"},
                                                        {&btnPlus, "notifyAddItemToQueueRequested"},
                                                        {&btnMinus, "notifyRemoveItemFromQueueRequested"},
                                                        {&btnSkip, "notifySkipBuildItemQueueRequested"}};
    for (const auto& [button, operation] : reports)
        if (event.target.get() == button) KrScreensManager::gi()->tell(SCR_BASE_BUILDING_MAIN, operation, _data.level);
}
