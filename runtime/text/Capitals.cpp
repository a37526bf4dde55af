#include "runtime/text/Capitals.h"

#include "runtime/base/Utf8.h"

#include <algorithm>
#include <array>
#include <glib.h>
#include <unordered_set>

namespace {
std::unordered_set<std::string> turkishWords; // those with an i

bool isInWord(char letter) { return uint8_t(letter) >= 0x80 || (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); }

template<class Visit> void forEachWord(std::string_view text, Visit visit) {
    for (auto at = text.begin(); at != text.end();) {
        const auto begin = std::find_if(at, text.end(), isInWord);
        const auto end = std::find_if_not(begin, text.end(), isInWord);
        visit(std::string_view(at, begin), std::string(begin, end));
        at = end;
    }
}

/// Then it's surely Turkish, also in what a player has named.
bool hasTurkishLetter(std::string_view word) {
    return std::ranges::any_of(std::array{"ğ", "ı", "ş", "Ğ", "İ", "Ş"},
                               [word](const char* letter) { return word.find(letter) != word.npos; });
}

/// Latin and Cyrillic beyond those of our languages, Greek and Armenian; and the Latin of Vietnamese with the Greek of old. Others have no
/// capitals, or none that are usual in names.
bool isForeign(char32_t letter) {
    const bool isRussian = letter >= U'А' && letter <= U'ё';
    return (letter >= 0x180 && letter < 0x590 && !isRussian) || (letter >= 0x1E00 && letter < 0x2000);
}
} // namespace

void learnTurkishWords(std::string_view text, std::string_view name) {
    forEachWord(text, [name](std::string_view, std::string word) {
        if (word.find('i') != std::string::npos && word != name) turkishWords.insert(std::move(word));
    });
}

std::string withTurkishCapitals(std::string_view text) {
    std::string result;
    forEachWord(text, [&](std::string_view between, const std::string& word) {
        result += between;
        if (!turkishWords.contains(word) && !hasTurkishLetter(word))
            result += word;
        else
            for (const char letter : word) letter == 'i' ? result += "İ" : result += letter;
    });
    return result;
}

std::string withForeignCapitals(std::string_view text) {
    std::string result;
    for (const char* at = text.data(); at < text.data() + text.size(); at = g_utf8_next_char(at)) {
        const char32_t letter = g_utf8_get_char(at);
        appendUtf8(result, isForeign(letter) ? g_unichar_toupper(letter) : letter);
    }
    return result;
}
