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

/// A constant of this type brings what the tooltip says about something of a feature, from the text and the number that `showToolTip` gets:
///
///     const ToolTipType OWNED_ITEM("inventory", [](const std::string&, int64_t playerItemID) { return … });
class ToolTipType {
public:
    using Describe = ToolTipContent (*)(const std::string& text, int64_t id);
    ToolTipType(std::string_view name, Describe describe);
};

/// For the types of `showToolTip`; nothing for an unknown one.
ToolTipContent toolTipOf(std::string_view type, const std::string& text, int64_t id);
