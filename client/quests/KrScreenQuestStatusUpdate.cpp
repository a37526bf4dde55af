#include "client/kit/widgets/KrBar.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

#include <deque>

namespace {
constexpr uint32_t MESSAGE_DURATION_FOR_SINGLE_MESSAGE = 175, MESSAGE_DURATION_FOR_MULTIPLE_MESSAGES = 125;
constexpr double RESTING_Y_POS = 112; // below what the player owns and whom he fights, and below all tabs
constexpr double SCREEN_ORIGIN_Y_POS = -120, SLIDE_SECONDS = 0.3, RETURN_SECONDS = 0.2, LIGHT_STEP = 50;
constexpr uint32_t LIGHT_TICKS = 12, TICKS_BEFORE_FILLING = 20;
}

/// Slides in from above when a quest is done or has come further: one notice after another.
class KrScreenQuestStatusUpdate final : public KrBaseScreen {
public:
    KrScreenQuestStatusUpdate() { handler("showQuestStatus", &KrScreenQuestStatusUpdate::showQuestStatus); }
    void initialize() override;
    void onEnterFrameTrigger() override;
    void showQuestStatus(const KrQuestStatusUpdateData& status);

private:
    void showFirst();
    void showCompletion(const KrQuestStatusUpdateData& status);
    void showProgress(const KrQuestStatusUpdateData& status);
    void barFilled(double fill);
    void slide(double y, double seconds) { tween(*this, this).seconds(seconds).to(Y, y); }
    bool isInTheWay() const;
    void clicked() { _ticksLeft = 1; }

    Clip& mcBackground = child("mcBackground");
    Clip& mcLightWindow = child("mcLightWindow"); // the plate
    Node& mcLightEffect = mcLightWindow.child("mcLightEffect");
    TextField& txtQuestCompleted = child("txtQuestCompleted");
    TextField& txtQuestProgressUpdateDesc = child("txtQuestProgressUpdateDesc");
    TextField& txtQuestProgressUpdateValue = child("txtQuestProgressUpdateValue");
    KrBar& mcProgressBar = child("mcProgressBar");
    const double _lightX = mcLightEffect.x();

    std::deque<KrQuestStatusUpdateData> _queue; // the first one is shown
    uint32_t _ticksLeft = 0, _lightTicks = 0;
    bool _isIn = false, _isSlidingOut = false;
};

namespace {
const ScreenClass<KrScreenQuestStatusUpdate> KR_SCREEN_QUEST_STATUS_UPDATE;
}

void KrScreenQuestStatusUpdate::initialize() {
    KrBaseScreen::initialize();
    mcProgressBar.initialize(KrBar::COLOR_BLUE);
    mcProgressBar.setFillSpeed(KrBar::FILL_SPEED_SLOW);
    mcProgressBar.setFillType(KrBar::FILL_TYPE_LINEAR);
    on(POINTER_CLICK, this, &KrScreenQuestStatusUpdate::clicked);
    setY(SCREEN_ORIGIN_Y_POS);
}

void KrScreenQuestStatusUpdate::showQuestStatus(const KrQuestStatusUpdateData& status) {
    if (std::exchange(_isSlidingOut, false)) slide(RESTING_Y_POS, RETURN_SECONDS);
    _queue.push_back(status);
    if (_queue.size() == 1) showFirst();
}

void KrScreenQuestStatusUpdate::showFirst() {
    const KrQuestStatusUpdateData& status = _queue.front();
    status.isCompleted ? showCompletion(status) : showProgress(status);
    mcLightEffect.setX(_lightX);
    _lightTicks = LIGHT_TICKS;
    _ticksLeft = _queue.size() > 1 ? MESSAGE_DURATION_FOR_MULTIPLE_MESSAGES : MESSAGE_DURATION_FOR_SINGLE_MESSAGE;
}

/// It waits while the player looks at what he has just earned, or is asked something, but not for an opponent to be found.
bool KrScreenQuestStatusUpdate::isInTheWay() const {
    return screensM->screenNavigation->isDialogOpened(SCR_VS) || screensM->isScreenOpened(SCR_HANGER_BOOST_COMPLETE) ||
           screensM->isScreenOpened(SCR_HANGER_TRANSFORM_COMPLETE);
}

void KrScreenQuestStatusUpdate::onEnterFrameTrigger() {
    if (!_isSlidingOut && _isIn == isInTheWay()) {
        _isIn = !_isIn;
        slide(_isIn ? RESTING_Y_POS : SCREEN_ORIGIN_Y_POS, SLIDE_SECONDS);
    }
    if (!_isIn) return;
    if (_lightTicks > 0) {
        --_lightTicks;
        mcLightEffect.moveBy(LIGHT_STEP, 0);
    }
    if (_ticksLeft == 0 || --_ticksLeft > 0) return;
    if (!_queue.empty()) _queue.pop_front();
    if (!_queue.empty()) return showFirst();
    mcProgressBar.setFillChangedCallback({}); // it may still be filling
    _isSlidingOut = true;
    tween(*this, this).seconds(SLIDE_SECONDS).to(Y, SCREEN_ORIGIN_Y_POS).then(this, &KrScreenQuestStatusUpdate::removeMe);
}

void KrScreenQuestStatusUpdate::showCompletion(const KrQuestStatusUpdateData& status) {
    mcBackground.stopAt(status.isKin ? "kin" : "completed");
    mcProgressBar.setFillChangedCallback({});
    mcProgressBar.setVisible(false);
    for (TextField* text : {&txtQuestProgressUpdateDesc, &txtQuestProgressUpdateValue}) updateTextAndFormat(*text, "");
    updateTextInBox(txtQuestCompleted, "<FONT COLOR='#FF9900'>" + status.title + "</FONT><BR>" + status.body);
}

void KrScreenQuestStatusUpdate::showProgress(const KrQuestStatusUpdateData& status) {
    mcBackground.stopAt("progress");
    updateTextInBox(txtQuestCompleted, "");
    updateTextInBox(txtQuestProgressUpdateDesc, status.body);
    const double required = std::max(status.progressRequired, 1u);
    mcProgressBar.setVisible(true);
    mcProgressBar.setFill(status.lastProgress / required);
    barFilled(status.lastProgress / required);
    mcProgressBar.setFillChangedCallback({this, &KrScreenQuestStatusUpdate::barFilled});
    mcProgressBar.setFill(status.currentProgress / required, true, TICKS_BEFORE_FILLING);
}

void KrScreenQuestStatusUpdate::barFilled(double fill) {
    const KrQuestStatusUpdateData& status = _queue.front();
    constexpr double UNNOTICED = 1e-6;
    const double reached = std::min(std::ceil(fill * status.progressRequired - UNNOTICED), double(status.currentProgress));
    updateTextAndFormat(txtQuestProgressUpdateValue,
                        TextUtils::getNumberWithComma(reached) + " / " + TextUtils::getNumberWithComma(status.progressRequired));
}
