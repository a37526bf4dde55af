#include "localserver/menu/PageTexts.h"

#include "localserver/LocalServer.h"
#include "runtime/base/Words.h"

namespace {
const Value& texts() {
    static const Value texts = LocalServer::data("pages.json");
    return texts;
}

/// As the game calls it; "en" is what the pages are written in.
std::string languageOf(std::string_view acceptedLanguages) {
    for (const std::string_view accepted : partsOf(acceptedLanguages, ',')) {
        const std::string code = lowerCase(trimmed(upTo('-', upTo(';', accepted))));
        const std::string language = code == "zh" ? "cn" : code == "hi" ? "in" : code;
        if (language == "en" || texts()["Forum"].has(language)) return language;
    }
    return "en";
}
}

std::string pageIn(std::string_view acceptedLanguages, std::string_view page) {
    const std::string language = languageOf(acceptedLanguages);
    std::string translated;
    for (size_t from = 0, end = 0; from < page.size(); from = end) {
        end = std::min(page.find('>', from), page.size() - 1) + 1; // of the tag behind the text
        const std::string_view text = upTo('<', page.substr(from, end - from));
        const Value& other = texts()[text][language];
        translated += other.isNothing() ? std::string(text) : other.toText();
        translated += page.substr(from + text.size(), end - from - text.size());
    }
    return translated;
}
