#include "runtime/text/Capitals.h"

#include <algorithm>
#include <array>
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
