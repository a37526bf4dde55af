#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What happens to texts on their way to the player: placeholders are filled, offensive words masked.
class TextChanges {
public:
    using Filling = std::pair<std::string_view, std::string>; ///< a placeholder such as "%NAME%", and what stands in its place

    /// Each filling replaces the first of its placeholders that is left. What was filled in stays as it is, though a player's name may look
    /// like a placeholder.
    static std::string fillText(std::string_view text, std::vector<Filling> fillings);
    static std::string replaceStringInText(std::string_view text, std::string_view placeholder,
                                           std::string_view value); ///< with one filling
    static std::string getCensoredString(std::string_view text);
};
