#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8 everywhere; positions that people see count characters.

int characterCount(std::string_view text);                     ///< of valid UTF-8
size_t characterOffset(std::string_view text, int characters); ///< in bytes, at most the text's size
void appendUtf8(std::string& text, char32_t character);
std::string cleanText(std::string_view text); ///< valid UTF-8 with "\n" for each new line
/// Small, and without accents: as people type what they look for. "Żółw" and "ZOLW" have the same.
std::string plainLetters(std::string_view text);
bool hasArabic(std::string_view text); ///< or Hebrew letters, which are read to the left, too
