/*
 * Joins the English list of words with that of one language and judges texts by the result. The
 * constructor reads the language's lines into a map by English word, then goes through
 * english.txt, takes the matching entry out for each line and files it under each English form;
 * what doesn't match goes to the faults. faultOf then needs a single lookup. Keys and lookups go
 * through the same folding, so capitals make no difference.
 */
#include "tests/client/texts/WordList.h"

#include "runtime/base/Words.h"

#include <algorithm>
#include <fstream>
#include <glib.h>
#include <memory>

namespace {
constexpr std::uint32_t ENGLISH = 1, TURKISH = 4;

/// One for capitals and small letters. In Turkish, "I" and "i" are two letters, each with a form of its own for both.
std::string folded(std::string text, std::uint32_t languageID) {
    // This has to come before the general folding, which knows no language and would turn "I" into
    // "i". "IŞINLANMA" becomes "ışınlanma" this way.
    if (languageID == TURKISH) {
        for (std::size_t at = 0; (at = text.find('I', at)) != std::string::npos;) text.replace(at, 1, "ı");
        // "İ" takes two bytes in UTF-8, hence the 2.
        for (std::size_t at = 0; (at = text.find("İ", at)) != std::string::npos;) text.replace(at, 2, "i");
    }
    // GLib allocates the result, and the caller has to release it with g_free; the return copies
    // it first.
    const std::unique_ptr<char, decltype(&g_free)> result(g_utf8_casefold(text.data(), gssize(text.size())), g_free);
    return result.get();
}

/// What stands on both sides of the first "=" of each line.
std::vector<std::pair<std::string, std::string>> linesOf(const std::filesystem::path& path) {
    std::vector<std::pair<std::string, std::string>> lines;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        const std::size_t middle = line.find('=');
        // A line without "=" is dropped without a word here, but a translation lost that way turns
        // up later as missing.
        if (line.empty() || line.front() == '#' || middle == std::string::npos) continue;
        lines.emplace_back(trimmed(std::string_view(line).substr(0, middle)), trimmed(std::string_view(line).substr(middle + 1)));
    }
    return lines;
}
} // namespace

WordList::WordList(const std::filesystem::path& folder, const Texts::Language& language) : _languageID(language.id) {
    const std::filesystem::path file = folder / (std::string(language.folder) + ".txt");
    // Leaves the map empty, so faultOf finds nothing to object to.
    if (_languageID == ENGLISH || !std::filesystem::exists(file)) return;
    std::map<std::string, std::string> translations;
    for (auto& [word, forms] : linesOf(file)) {
        // Of two lines for one word the first stays. A word without forms isn't stored, so it is
        // reported as missing too if english.txt has it.
        if (forms.empty() || !translations.emplace(word, forms).second) faults.push_back(file.string() + ": look at \"" + word + "\"");
    }
    for (const auto& [forms, meaning] : linesOf(folder / "english.txt")) {
        // Taking the entry out leaves in the map just those words that english.txt lacks, for the
        // loop at the end. A second English line with the same first form would therefore count as
        // missing.
        const auto translation = translations.extract(std::string(partsOf(forms, ',').front()));
        if (translation.empty()) {
            faults.push_back(file.string() + ": \"" + forms + "\" is missing");
            continue;
        }
        for (const std::string_view form : partsOf(forms, ',')) _translations[folded(std::string(form), ENGLISH)] = translation.mapped();
    }
    for (const auto& [word, forms] : translations) faults.push_back(file.string() + ": english.txt has no \"" + word + "\"");
}

std::string WordList::faultOf(const std::string& english, const std::string& text) const {
    const auto known = _translations.find(folded(english, ENGLISH));
    if (known == _translations.end()) return {};
    const auto forms = partsOf(known->second, ',');
    // The translation is folded by the rules of its own language, unlike the English key.
    const auto isText = [&](std::string_view form) { return folded(std::string(form), _languageID) == folded(text, _languageID); };
    return std::any_of(forms.begin(), forms.end(), isText) ? "" : "the list of words has: " + known->second;
}
