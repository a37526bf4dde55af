#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// What the tooltip shows. Texts are marked up.
struct ToolTipContent {
    struct Line {
        std::vector<std::string> icons; ///< assets of the library "general", before the text
        std::string text;
        bool isGap() const { return icons.empty() && text.empty(); }
    };
    std::string title;
    std::vector<Line> lines;
    std::string explanation; ///< instead of both
};

/// For the types of `showToolTip`; nothing for an unknown one.
ToolTipContent toolTipOf(std::string_view type, const std::string& text, int64_t id);
