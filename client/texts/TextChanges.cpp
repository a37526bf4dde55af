#include "client/texts/TextChanges.h"

#include "client/texts/WordFilter.h"
#include "runtime/base/Utf8.h"

namespace {
// Text in small letters, byte for byte: also "Ä" to "Þ" take as many as before.
std::string inSmallLetters(std::string_view text) {
    std::string letters(text);
    uint8_t before = 0;
    for (char& letter : letters) {
        const auto byte = uint8_t(letter);
        const bool isAccented = before == 0xC3 && byte >= 0x80 && byte <= 0x9E;
        if (isAccented || (byte >= 'A' && byte <= 'Z')) letter = char(byte + 0x20);
        before = byte;
    }
    return letters;
}

/// Whether the byte belongs to a letter, with or without an accent. Chinese has no blanks, and other signs are
/// none.
bool isLetter(std::string_view smallLetters, size_t place) {
    while (place > 0 && (smallLetters[place] & 0xC0) == 0x80) --place;
    const auto first = uint8_t(smallLetters[place]);
    return (first >= 'a' && first <= 'z') || (first >= 0xC3 && first <= 0xE1);
}

/// A bit for each byte that occurs; four of them share one. Most words need a byte that a text hasn't.
constexpr uint64_t bytesIn(std::string_view text) {
    uint64_t bytes = 0;
    for (const char byte : text) bytes |= uint64_t(1) << (uint8_t(byte) % 64);
    return bytes;
}
constexpr auto BYTES_OF_BAD_WORDS = [] {
    std::array<uint64_t, wordFilter.size()> bytes{};
    std::ranges::transform(wordFilter, bytes.begin(), bytesIn);
    return bytes;
}();

bool isPartOfWord(std::string_view smallLetters, size_t begin, size_t end) {
    return (begin > 0 && isLetter(smallLetters, begin - 1)) || (end < smallLetters.size() && isLetter(smallLetters, end));
}
}

std::string TextChanges::fillText(std::string_view text, std::vector<Filling> fillings) {
    std::string filled;
    const bool isArabic = hasArabic(text);
    while (!text.empty()) {
        const auto filling = std::ranges::find_if(fillings, [&](const Filling& candidate) { return text.starts_with(candidate.first); });
        if (filling == fillings.end()) {
            filled += text.front();
            text.remove_prefix(1);
        } else {
            constexpr std::string_view MARK = "\u200E"; // isn't seen, and leads to the right
            const std::string_view mark = !isArabic && hasArabic(filling->second) ? MARK : "";
            filled.append(mark).append(filling->second).append(mark); // an Arabic name would turn a sentence round that it begins
            text.remove_prefix(filling->first.size());
            fillings.erase(filling);
        }
    }
    return filled;
}

std::string TextChanges::replaceStringInText(std::string_view text, std::string_view placeholder, std::string_view value) {
    return fillText(text, {{placeholder, std::string(value)}});
}

std::string TextChanges::getCensoredString(std::string_view text) {
    if (text.empty()) return "";
    std::string censored(text);
    std::string letters = inSmallLetters(text);
    const uint64_t bytes = bytesIn(letters) | bytesIn(wordFilterFix);
    for (size_t i = 0; i < wordFilter.size(); ++i) {
        if (BYTES_OF_BAD_WORDS[i] & ~bytes) continue;
        const std::string_view badWord = wordFilter[i];
        const bool isSpared = std::ranges::count(wholeWords, badWord) > 0;
        for (size_t place = 0; (place = letters.find(badWord, place)) != letters.npos; place += wordFilterFix.size()) {
            if (isSpared && isPartOfWord(letters, place, place + badWord.size())) continue;
            censored.replace(place, badWord.size(), wordFilterFix);
            letters.replace(place, badWord.size(), wordFilterFix);
        }
    }
    return censored;
}
