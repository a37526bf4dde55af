/*
 * Puts a web page into the reader's language while its tags stay as they are. `pageIn` picks the
 * language through `languageOf`, then cuts the page into pieces that each end behind a tag, and
 * looks up the text before the tag in the table from `pages.json`. The match is exact, spaces
 * included, and a text without a translation is copied unchanged.
 */
#include "localserver/menu/PageTexts.h"

#include "localserver/LocalServer.h"
#include "runtime/base/Words.h"

namespace {
const Value& texts() {
    static const Value texts = LocalServer::data("pages.json");
    return texts;
}

std::string nameInGame(const std::string& language) { return language == "zh" ? "cn" : language == "hi" ? "in" : language; }

/// As browsers call it; "en" is what the pages are written in.
std::string languageOf(std::string_view acceptedLanguages) {
    // Weights such as ";q=0.9" are cut off and not compared, so the order of the list decides.
    for (const std::string_view accepted : partsOf(acceptedLanguages, ',')) {
        const std::string language = lowerCase(trimmed(upTo('-', upTo(';', accepted))));
        if (language == "en" || texts()["Forum"].has(nameInGame(language))) return language;
    }
    return "en";
}
}

std::string pageIn(std::string_view acceptedLanguages, std::string_view page) {
    constexpr std::string_view ENGLISH = "lang=\"en\"";
    const std::string language = languageOf(acceptedLanguages), name = nameInGame(language);
    std::string translated;
    for (size_t from = 0, end = 0; from < page.size(); from = end) {
        // When no ">" follows, `end` becomes the size of the page, so the last piece is still
        // copied and the loop stops.
        end = std::min(page.find('>', from), page.size() - 1) + 1; // of the tag behind the text
        const std::string_view text = upTo('<', page.substr(from, end - from));
        const Value& other = texts()[text][name];
        translated += other.isNothing() ? std::string(text) : other.toText();
        translated += page.substr(from + text.size(), end - from - text.size());
    }
    if (const size_t tag = translated.find(ENGLISH); tag != translated.npos) // capitals go by it: Turkish has İ
        translated.replace(tag, ENGLISH.size(), "lang=\"" + language + '"');
    return translated;
}
