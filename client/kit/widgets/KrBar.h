/*
 * Declares a bar whose state is split in two: _fillRatio is the goal, while the ratio on display
 * is read back from the width of the fill clip. Speed, type and callback only matter to animated
 * filling and can be set beforehand.
 */
#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Clip.h"

/// A bar that fills from one side.
class KrBar final : public Clip {
public:
    static constexpr std::string_view COLOR_RED = "red", COLOR_ORANGE = "orange", COLOR_ORANGE2 = "orange2", COLOR_GREEN = "green",
                                      COLOR_BLUE = "blue", COLOR_YELLOW = "yellow";
    static constexpr uint32_t FILL_SPEED_NORMAL = 1, FILL_SPEED_SLOW = 2;
    static constexpr uint32_t FILL_TYPE_LINEAR = 1, FILL_TYPE_CUBIC = 2;

    void initialize(std::string_view colour = "", std::string_view direction = "right");
    // The ratio is limited to 0 to 1. The delay is counted down by the animation, so it has no
    // effect without animate.
    void setFill(double ratio, bool animate = false, uint32_t delayFrames = 0);
    double getFillRatio() const { return _fillRatio; } ///< where it goes to
    void setFillSpeed(uint32_t speed) { _fillSpeed = speed; }
    void setFillType(uint32_t type) { _fillType = type; }
    void setFillChangedCallback(Handler<double> changed) { _fillChanged = std::move(changed); } ///< every animated step
    void addSeparateorLines(double spacing);                                                    ///< as displayed, whatever the bar's scale

private:
    // Derived from the clips, so a new goal set halfway continues from what is displayed. The
    // sizer needs a width above 0.
    double shownRatio() const { return mcFill.width() / mcFillSizer.width(); }
    void show(double ratio);
    void step();

    Clip& mcFill = child("mcFill");
    Clip& mcFillSizer = child("mcFillSizer");
    // Lines that the design may bring along; addSeparateorLines removes them and puts its own in
    // their place.
    Ref<Container> _separatorLines = static_cast<Container*>(optionalChild("mcSeparatorLines"));
    double _fillRatio = 0;
    std::string _direction = "right";
    uint32_t _delayFrames = 0;
    uint32_t _fillSpeed = FILL_SPEED_NORMAL;
    uint32_t _fillType = FILL_TYPE_CUBIC;
    Handler<double> _fillChanged;
};
