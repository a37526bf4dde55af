/*
 * Turns the stage's pointer events into calls on screens. A press records what lies under the
 * finger and starts pressed looks, press operations and a waiting tooltip; the lift looks again
 * and settles the tap if both found the same thing; the click that follows runs the settled
 * action. The tick drives what depends on time: the tooltip's countdown, buttons that the finger
 * has left, and inactivity. After a change, a shield laid over the place of the last tap catches a
 * hasty second one.
 */
#include "client/screens/TouchDispatch.h"

#include "client/battle/controls/KrButtonBattle.h"
#include "client/events/KrPubSub.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchTable.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Timer.h"

namespace {
using Action = ScreenTouches::Action;

constexpr uint32_t TICKS_TO_TOOLTIP = 10;
constexpr uint32_t TICKS_TO_INACTIVITY = 3000;
constexpr int FRAMES_OF_IMPATIENCE = 28; // for who taps again since what he waits for isn't there yet
constexpr double FINGER = 30;

KrScreensManager& screens() { return *KrScreensManager::gi(); }

/// What the screens that can be touched now offer.
std::vector<const ScreenTouches*> offeredTouches() {
    std::vector<const ScreenTouches*> offered;
    for (const std::string_view name : screens().touchDispatch->getTargetScreens())
        if (const ScreenTouches* touches = touchesOf(name)) offered.push_back(touches);
    return offered;
}

/// The same without the screens that are covered where the finger is.
std::vector<const ScreenTouches*> touchesUnderFinger() {
    auto offered = offeredTouches();
    // Searched from the back, so the last covering screen counts, and it stays in the list itself:
    // of A, B and C with B covering, top.base() points at C, the one before it is B, and just A is
    // erased.
    const auto top = std::find_if(offered.rbegin(), offered.rend(), [](const ScreenTouches* touches) {
        return !touches->cover.empty() && screens().touchDispatch->getMemberInCoordinates(touches->screen, touches->cover);
    });
    if (top != offered.rend()) offered.erase(offered.begin(), std::prev(top.base()));
    return offered;
}

struct Found {
    const Touchable* thing = nullptr;
    Node* member = nullptr;
};
// The first match in the order of the table wins. A thing whose condition says no is passed over,
// and the search goes on.
Found findThing(const ScreenTouches& touches, bool (*isMeant)(const Touchable&)) {
    for (const Touchable& thing : touches.things) {
        Node* member = isMeant(thing) ? screens().touchDispatch->getMemberInCoordinates(touches.screen, thing.name) : nullptr;
        if (member && (!thing.isAllowed || thing.isAllowed())) return {&thing, member};
    }
    return {};
}

// The screen is looked up when the action runs, not when it is made, so nothing happens if it has
// closed meanwhile. An operation without a screen goes to the one that was touched.
Action callOf(std::string_view touchedScreen, TouchOperation operation) {
    if (operation.screen.empty()) operation.screen = touchedScreen;
    return [operation = std::move(operation)] {
        if (const auto screen = screens().getScreen(operation.screen)) screen->call(operation.name, operation.arguments);
    };
}

std::pair<Action, Node*> findClick(const ScreenTouches& touches) {
    const auto [thing, member] = findThing(touches, [](const Touchable& thing) { return !thing.click.name.empty(); });
    if (!thing) return {touches.otherClick ? touches.otherClick() : nullptr, nullptr};
    TouchOperation click = thing->click;
    // A battle button sends its own three values instead of the number that the table gives it.
    if (const auto* action = dynamic_cast<const KrButtonBattle*>(member))
        click.arguments = {action->buttonID, action->type, action->equipmentID};
    return {callOf(touches.screen, std::move(click)), member};
}

// The stage has a click listener from startTouches. If it counted, every node on it would seem to
// listen, and no tap would settle.
bool listensForItself(const Node* node) {
    for (; node && node->parent(); node = node->parent()) // the stage doesn't count
        if (node->hasListener(POINTER_CLICK)) return true;
    return false;
}

// Takes touches in a square of 60 by 60 around its position. Its click listener also makes
// listensForItself true, so settleTap settles nothing when the finger is lifted on it.
class Shield final : public Container {
public:
    Shield() {
        graphics().fill(0, 0).rect(-FINGER, -FINGER, 2 * FINGER, 2 * FINGER);
        on(POINTER_OVER, this, &Shield::noteFocus);
        on(POINTER_DOWN, this, &Shield::keepFocus);
        on(POINTER_CLICK, this, &Shield::stop);
    }

private:
    void stop(const Event& event) { event.isStopped = true; }
    void noteFocus() { _focus = stage()->focus(); }

    /// What has just opened may wait for a text, and the press has taken the focus from it.
    void keepFocus(const Event& press) {
        stop(press);
        if (const Ref<TextField> field = std::exchange(_focus, {}).get()) stage()->setFocus(field.get());
    }

    Weak<TextField> _focus;
};

// Whatever looks pressed in the table has to be one of these two kinds: for others the cast to a
// reference throws std::bad_cast.
Ref<KrButtonCore> coreOf(Node* button) {
    if (const auto* standard = dynamic_cast<KrButton*>(button)) return standard->buttonCore;
    return dynamic_cast<BattlePictureButton&>(*button).buttonCore;
}
}

TouchDispatch::TouchDispatch() = default;
TouchDispatch::~TouchDispatch() = default;

/// The stage hears of touches on empty places, too.
void TouchDispatch::startTouches() {
    Stage& stage = *Ref<Stage>(screensM->screenLayers->stagePointer.get());
    stage.on(POINTER_DOWN, this, &TouchDispatch::mouseDownDetector);
    stage.on(POINTER_LIFTED, this, &TouchDispatch::settleTap);
    stage.on(POINTER_CLICK, this, &TouchDispatch::mouseClickDetector);
    for (const char* type : {POINTER_UP, POINTER_LEFT_STAGE}) stage.on(type, this, &TouchDispatch::mouseUpDetector);
    KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &TouchDispatch::leaveCoveredField);
    // Until this exists, the methods that ignore taps return at once.
    _shield = make<Shield>();
    _shield->setName("mcSecondTap");
}

/// Nobody types into what lies beneath a new screen.
void TouchDispatch::leaveCoveredField() {
    Stage& stage = *Ref<Stage>(screensM->screenLayers->stagePointer.get());
    const KrBaseScreen* owner = nullptr;
    // Goes up to the root, so among nested screens the outermost decides. Without a focus the
    // owner stays null and nothing happens.
    for (const Node* node = stage.focus(); node; node = node->parent())
        if (const auto* screen = dynamic_cast<const KrBaseScreen*>(node)) owner = screen;
    if (owner && !isInReach(owner->name())) stage.setFocus(nullptr);
}

void TouchDispatch::ignoreSecondTap(int frames) {
    // A tap is old 28 frames after its lift. With _lastTap at 4 and _oldTap at 3, the fourth tap
    // is still fresh and the shield goes up; once both are 4, it doesn't.
    if (_oldTap != _lastTap) ignoreTapInDark(frames);
}

void TouchDispatch::ignoreTapInDark(int frames) {
    if (!_shield || _lastTap == 0) return;
    _shield->setPosition(_tapPlace);
    screensM->addChild(_shield);
    ++_changes;
    // Overlapping calls share the shield. If a call for 9 frames is followed at once by one for
    // 18, the first to run out lowers _changes to 1 and leaves the removal to the second.
    afterFrames(frames, this, [this] {
        if (--_changes == 0) _shield->removeFromParent();
    });
}

void TouchDispatch::ignoreUnseenPrices() {
    constexpr double EVERYWHERE = 100; // times as large
    if (!_shield) return;
    // Scaled by 100, the shield spans 6000 units. After 9 frames it shrinks to the place of the
    // last tap and stays there for the other 9 of its 18. _unseen keeps an earlier call from
    // shrinking it too soon for a later one.
    ignoreTapInDark(FRAMES_TO_SEE_PRICE);
    _shield->setScale(EVERYWHERE);
    ++_unseen;
    afterFrames(FRAMES_TO_SECOND_TAP, this, [this] {
        if (--_unseen == 0) _shield->setScale(1);
    });
}

/// The last screen with something under the finger gets the tap.
TouchDispatch::Tap TouchDispatch::findTap() const {
    if (screensM->screenBlack()->isActive()) return {};
    const KrButton& debugger = *screensM->btnDebugger;
    if (debugger.isVisible() && debugger.buttonCore->isButtonEnabled() && isInCoordinates(debugger))
        return {[] { screens().debuggerClicked(); }, screensM->btnDebugger.get()};

    Tap tap;
    for (const ScreenTouches* touches : touchesUnderFinger()) {
        const auto [click, member] = findClick(*touches);
        if (!click) continue;
        // Later screens overwrite the tap of earlier ones. One that keeps its clicks ends the
        // search, so those after it can't take the tap.
        tap = {click, member};
        if (touches->keepsClicks) break;
    }
    return tap;
}

/// A finger that has slid from one thing to another taps neither, and one that came down on nothing taps nothing.
void TouchDispatch::settleTap(const Event& lifted) {
    afterFrames(FRAMES_OF_IMPATIENCE, this, [this, tap = ++_lastTap] { _oldTap = tap; });
    _tapPlace = screensM->fromGlobal(screensM->screenLayers->stagePointer->pointer());
    _settled = {};
    const Tap pressed = std::exchange(_pressed, {});
    if (!pressed.action || listensForItself(dynamic_cast<const Node*>(lifted.target.get()))) return;
    // The action comes from this second look, so where a screen answers by position, the place of
    // the lift counts.
    if (const Tap tap = findTap(); tap.member.isSameAs(pressed.member)) _settled = tap;
}

void TouchDispatch::mouseClickDetector() {
    const Tap tap = std::exchange(_settled, {});
    // The flag is read first, so this click uses it up even if there was nothing to tap.
    if (!std::exchange(disableNextClickForMobile, false) && tap.action) tap.action();
}

// Holding.

void TouchDispatch::mouseDownDetector() {
    mobileMouseDown = true;
    pressedAt = screensM->screenLayers->stagePointer->pointer();
    _inactivityCounter = 0;
    // Has to come before press(), whose operations may change what is under the finger, and after
    // pressedAt is set, since a tap in a chat is measured from there.
    _pressed = findTap();
    if (screensM->screenBlack()->isActive()) return;
    // Unlike a tap, which goes to one screen, a press goes to each screen under the finger.
    for (const ScreenTouches* touches : touchesUnderFinger()) press(*touches);
}

void TouchDispatch::press(const ScreenTouches& touches) {
    const auto [thing, member] = findThing(
        touches, [](const Touchable& thing) { return thing.looksPressed || !thing.press.name.empty() || !thing.tooltip.name.empty(); });
    if (!thing) {
        const Action press = touches.otherPress ? touches.otherPress() : nullptr;
        if (press) press();
        return;
    }
    const auto isPressed = [member = member](const PressedButton& button) { return button.button.get() == member; };
    if (thing->looksPressed && std::ranges::none_of(_buttonsActiveMouseDownEffect, isPressed)) { // the main menu lists the top bar twice
        const auto button = coreOf(member);
        button->hitAreaMouseDownSub();
        _buttonsActiveMouseDownEffect.push_back({button, member});
    }
    if (!thing->press.name.empty()) callOf(touches.screen, thing->press)();
    if (!thing->tooltip.name.empty()) setMobileToolTipActivation(callOf(touches.screen, thing->tooltip));
}

void TouchDispatch::mouseUpDetector() {
    mobileMouseDown = false;
    for (const auto& button : std::exchange(_buttonsActiveMouseDownEffect, {}))
        if (const Ref<KrButtonCore> core = button.core.get()) core->hitAreaMouseUpSub();
    for (const std::string& screen : screensM->getOpenedScreens()) { // also what has been covered since the press
        const ScreenTouches* touches = touchesOf(screen);
        if (touches && !touches->released.empty()) screensM->tell(screen, touches->released);
    }
    resetMobileToolTipActivation(true);
}

// The tooltip that opens after a while, and inactivity.

void TouchDispatch::setMobileToolTipActivation(Action open) {
    _openToolTipFrameCountdown = TICKS_TO_TOOLTIP;
    _openToolTipFunction = std::move(open);
}

void TouchDispatch::resetMobileToolTipActivation(bool hide) {
    if (hide) tooltip->hideToolTip();
    _openToolTipFrameCountdown = 0;
    _openToolTipFunction = nullptr;
}

void TouchDispatch::mobileToolTipHandler() {
    // The function is checked first, so the unsigned countdown isn't lowered from 0. Set to 10, it
    // lets nine ticks pass and opens on the tenth.
    if (!_openToolTipFunction || --_openToolTipFrameCountdown > 0) return;
    // A copy, because the reset clears the member before the call; a tooltip that open() might
    // schedule is thus kept.
    const Action open = _openToolTipFunction;
    resetMobileToolTipActivation(false);
    open();
}

/// What the finger has slid off no longer looks pressed.
void TouchDispatch::releaseLeftButtons() {
    // A button that no longer exists is dropped as well. _pressed stays as it is, so a finger that
    // slides back can still tap, though the button doesn't look pressed again.
    std::erase_if(_buttonsActiveMouseDownEffect, [this](const auto& button) {
        const Ref<Node> node = button.button.get();
        if (node && isInCoordinates(*node)) return false;
        if (const Ref<KrButtonCore> core = button.core.get()) core->hitAreaMouseUpSub();
        return true;
    });
}

void TouchDispatch::stepTouches() {
    mobileToolTipHandler();
    releaseLeftButtons();
    _inactivityCounter++;
    mobileMouseDownFrames = mobileMouseDown ? mobileMouseDownFrames + 1 : 0;
}

bool TouchDispatch::isPlayerActive() const { return _inactivityCounter <= TICKS_TO_INACTIVITY; }
