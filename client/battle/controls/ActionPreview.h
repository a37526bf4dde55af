#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Fight;

/// A line of a preview: an icon of the library "general" with a marked-up text, or how often the item can still be used.
struct PreviewLine {
    std::string icon;
    std::string text;
    int32_t uses = 0, usesMax = 0;
};

/// What an action costs its mech, and brings it. The first line stands at the bottom.
std::vector<PreviewLine> getActionCosts(const Fight& fight, uint32_t playerID, std::string_view type, uint32_t equipmentID);
/// What it does to the other mech.
std::vector<PreviewLine> getActionEffects(const Fight& fight, uint32_t playerID, std::string_view type, uint32_t equipmentID);
