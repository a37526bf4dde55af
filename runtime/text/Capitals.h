#pragma once

#include <string>
#include <string_view>

/// Turkish has İ for the capital of i. Fonts that show small letters as capitals obey it in the words of Turkish texts, and in those with a
/// letter that only Turkish has: other names keep their I.
inline bool capitalOfIHasDot = false;                                      ///< counts for what is laid out from then on
void learnTurkishWords(std::string_view text, std::string_view name = ""); ///< all but a name that stands among them
std::string withTurkishCapitals(std::string_view text);

/// Names also have letters that such fonts lack. Other fonts help out with them, and have small ones: "ĐứC" for "Đức".
std::string withForeignCapitals(std::string_view text);

/// For what a server has written in the player's language.
inline void learnWordsOfServer(std::string_view text) {
    if (capitalOfIHasDot) learnTurkishWords(text);
}
