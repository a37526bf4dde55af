/*
 * Keeps the state of a marker that is either shown or hidden, and offers the labels for its
 * direction and the scale to which it shrinks before it disappears.
 */
#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"
#include "client/kit/widgets/TextHolder.h"

/// A marker at the display's edge for a place that lies beyond it.
class KrWorldMapLocationPointer final : public KrBaseClass {
public:
    static constexpr std::string_view DIRECTION_DEFAULT = "default", DIRECTION_LEFT = "left", DIRECTION_RIGHT = "right";
    static constexpr double HIDE_TARGET_SCALE = 0.05;

    KrWorldMapLocationPointer();
    void initialize(Handler<> clicked);
    void setCounter(uint32_t count);
    void setEnemyAvatar(std::string_view avatar, uint32_t colorID, uint32_t themeID = 1);
    void setDirection(std::string_view direction);
    void showMe();
    void hideMe();

private:
    void tapped();
    void leftDisplay();

    Container& mcHitArea = child("mcHitArea");
    Clip& mcBackground = child("mcBackground");
    Clip& mcEnemyThumb = child("mcEnemyThumb");
    TextHolder& mcCounter = child("mcCounter");
    Handler<> _clicked;
    // Both are false only before initialize; from then on exactly one is true, even while a tween
    // is still running.
    bool _isShowing = false, _isHiding = false;
};
