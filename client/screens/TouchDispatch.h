#pragma once

#include "client/screens/TouchTargets.h"
#include "runtime/base/Object.h"
#include "runtime/display/Geometry.h"

#include <functional>

class Container;
class Event;
class KrButtonCore;
struct ScreenTouches;

/// Finds out what a touch means, and calls the screen's handler by its name. Buttons under this dispatch have no listeners of their own;
/// what each screen offers is in TouchTable.cpp. A tap has one effect, and it is settled when the finger is lifted: what opens meanwhile
/// doesn't get it, nor does anything beneath a control that listens for itself.
class TouchDispatch final : public TouchTargets {
public:
    static constexpr uint32_t MOBILE_MOUSE_DOWN_FRAMES_FOR_BATTLE_TOOLTIP = 5;
    static constexpr int FRAMES_TO_SECOND_TAP = 9, FRAMES_TO_SEE_PRICE = 18; // not seconds: a slow screen may have to be built
    static constexpr int FRAMES_TO_NEXT_ACTION = 6; // of a battle: whoever knows it acts as soon as the eye can tell

    TouchDispatch();
    ~TouchDispatch() override;
    void startTouches(); ///< once, when there are screens
    /// Where a tap has changed something, at once or a little later: the next of an impatient finger isn't meant for what stands there now.
    void ignoreSecondTap(int frames = FRAMES_TO_SECOND_TAP);
    void ignoreTapInDark(int frames); ///< the same for who couldn't see anything, however long ago the first tap was
    /// The same where a tap pays at once, also if it opens by itself. At first that holds for any place: the finger was on its way to what
    /// stood there before.
    void ignoreUnseenPrices();

    bool disableNextClickForMobile = false; ///< the next tap is ignored if it comes before the next tick
    bool mobileMouseDown = false;
    Point pressedAt;                    ///< where the last touch began
    uint32_t mobileMouseDownFrames = 0; ///< ticks that the touch has been held
    bool isPlayerActive() const;        ///< there was a touch in the last 3000 ticks
    void stepTouches();                 ///< every tick: inactivity, held touches, and the tooltip that opens after a while

private:
    struct Tap {
        std::function<void()> action; ///< none where there is nothing
        Weak<Node> member;            ///< the thing that is tapped, if it has a name
    };
    Tap findTap() const;
    void settleTap(const Event& lifted);
    void mouseClickDetector();
    void leaveCoveredField();
    void mouseDownDetector();
    void mouseUpDetector();
    void press(const ScreenTouches& touches);
    void releaseLeftButtons();
    void setMobileToolTipActivation(std::function<void()> open);
    void resetMobileToolTipActivation(bool hide);
    void mobileToolTipHandler();

    uint32_t _inactivityCounter = 0;
    uint32_t _lastTap = 0, _oldTap = 0; // counted; none comes as the second of an old one
    Point _tapPlace;
    Ref<Container> _shield; // takes the second tap
    uint32_t _changes = 0;  // of late: the shield stays for a moment after each
    uint32_t _unseen = 0;   // prices among them, for which it is everywhere
    Tap _pressed, _settled;
    struct PressedButton {
        Weak<KrButtonCore> core;
        Weak<Node> button;
    };
    std::vector<PressedButton> _buttonsActiveMouseDownEffect;
    uint32_t _openToolTipFrameCountdown = 0;
    std::function<void()> _openToolTipFunction;
};
