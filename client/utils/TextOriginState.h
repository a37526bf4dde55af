#pragma once

#include "runtime/text/TextFormat.h"

/// The first layout of a text field: its box, and the format of its whole text. What differs along the text is unset.
struct TextOriginState {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;
    TextFormat textFormat;
};
