#pragma once

#include <string>
#include <string_view>
#include <vector>

// Parts of a text. They lie in it, so it must stay as long as they are used.

std::string_view trimmed(std::string_view text);                           ///< without the blanks around it
std::string_view upTo(char end, std::string_view text);                    ///< what stands before its first one; all without one
std::string_view takeUpTo(char end, std::string_view& text);               ///< the same, and takes both away from the text
std::vector<std::string_view> words(std::string_view text);                ///< parted by blanks
std::vector<std::string_view> partsOf(std::string_view text, char parter); ///< trimmed; empty ones don't count

std::string lowerCase(std::string_view text); ///< of the letters A to Z
