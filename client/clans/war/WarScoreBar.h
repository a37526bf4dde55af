#pragma once

#include "client/kit/widgets/KrBar.h"
#include "client/utils/TextUtils.h"

/// How much of a clan, or of a team, has been beaten. The enemy's bars fill towards the middle, too.
inline void showWarScore(KrBar& bar, TextField& figures, double ratio, bool animate, std::string_view direction = "right") {
    constexpr double BETWEEN_LINES = 28;
    bar.initialize(KrBar::COLOR_BLUE, direction);
    bar.addSeparateorLines(BETWEEN_LINES);
    TextUtils::outline(figures);
    bar.setFill(0);
    bar.setFill(ratio, animate);
}
