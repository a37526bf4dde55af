#pragma once

#include <string_view>
#include <vector>

// Parts of a text. They lie in it, so it must stay as long as they are used.

std::string_view trimmed(std::string_view text);                           ///< without the blanks around it
std::vector<std::string_view> words(std::string_view text);                ///< parted by blanks
std::vector<std::string_view> partsOf(std::string_view text, char parter); ///< trimmed; empty ones don't count
