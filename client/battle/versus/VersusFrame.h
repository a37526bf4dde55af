#pragma once

#include "client/battle/versus/VersusSubject.h"
#include "runtime/display/Geometry.h"

/// The halves of the versus screen that slide in and out, and what stands on them.
class VersusFrame final : public VersusSubject {
public:
    explicit VersusFrame(KrScreenVS& screen) : VersusSubject(screen) {}

    void rememberPlaces(); ///< as designed; from there everything moves
    void open(std::function<void()> opened);
    void showCentre();
    void showTip();
    void close(std::function<void()> closed); ///< called while the last pieces still move

    void showTitle(std::string_view text); ///< with its dots
    void moveTitleAway();
    void removeSearching();
    void moveCancelAway(double seconds, double delay = 0);
    void showChampions(); ///< behind mechs that are picked from

private:
    void blink(Node& dot, double delay);

    Point _top, _bottom, _left, _right, _cancel, _title;
};
