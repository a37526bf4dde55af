/*
 * Builds the table of texts from one folder per language and answers lookups with English as the
 * fallback. generateTexts reads the addresses first, because the texts of each language have them
 * inserted before generateSpecificText files them. Filing replaces an earlier text of the same key
 * and language, so the order of reading decides which one stays.
 */
#include "client/texts/Texts.h"

#include "client/texts/TextFile.h"
#include "runtime/text/Capitals.h"

#include <algorithm>
#include <system_error>

namespace {

constexpr std::uint32_t ENGLISH = 1, TURKISH = 4;

std::vector<std::filesystem::path> textFilesIn(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    std::error_code error;
    // A folder that doesn't exist sets the error, and the result is simply empty.
    for (std::filesystem::directory_iterator file(folder, error), end; !error && file != end; file.increment(error)) {
        if (file->path().extension() == ".txt") files.push_back(file->path());
    }
    // A directory is listed in no set order; sorting makes it certain which file wins when two
    // hold the same key.
    std::sort(files.begin(), files.end());
    return files;
}

/// Puts the addresses in for their names in braces.
void insertAddresses(std::string& text, const TextFile& addresses) {
    if (text.find('{') == std::string::npos) return;
    for (const auto& address : addresses.entries) {
        const std::string name = "{" + address.key + "}";
        if (const std::size_t found = text.find(name); found != std::string::npos) text.replace(found, name.size(), address.text);
    }
}

} // namespace

const std::vector<Texts::Language>& Texts::languages() {
    static const std::vector<Language> all{
        {ENGLISH, "english"}, {2, "chinese"}, {3, "russian"},    {TURKISH, "turkish"}, {5, "german"}, {6, "italian"}, {7, "portuguese"},
        {8, "spanish"},       {9, "polish"},  {10, "hungarian"}, {11, "arabic"},       {12, "hindi"}, {20, "test"},
    };
    return all;
}

std::vector<std::string> Texts::generateTexts(const std::filesystem::path& folder) {
    // References that getText gave out earlier end here.
    _texts.clear();
    _texts.reserve(2000);
    const TextFile addresses(folder / "addresses.txt");
    std::vector<std::string> faults = addresses.faults;
    // Filed as English, an address is found from each language that has no text of its own for the
    // key.
    for (const auto& address : addresses.entries) generateSpecificText(ENGLISH, address.key, address.text);
    for (const Language& language : languages()) {
        const auto files = textFilesIn(folder / language.folder);
        // Only English must be there, since the other languages fall back to it.
        if (files.empty() && language.id == ENGLISH) faults.push_back((folder / language.folder).string() + ": no texts found");
        for (const auto& path : files) {
            TextFile file(path);
            for (auto& entry : file.entries) {
                insertAddresses(entry.text, addresses);
                generateSpecificText(language.id, entry.key, std::move(entry.text));
            }
            faults.insert(faults.end(), file.faults.begin(), file.faults.end());
        }
    }
    return faults;
}

void Texts::generateSpecificText(std::uint32_t languageID, std::string_view key, std::string text) {
    // This needs the text before it is moved into the table below.
    if (languageID == TURKISH) learnTurkishWords(text, "Kin"); // the wallet's money
    // The lookup works on the view itself; a string for the key is made only when the key is new.
    auto found = _texts.find(key);
    if (found == _texts.end()) found = _texts.emplace(key, ByLanguage{}).first;
    for (auto& [id, known] : found->second) {
        if (id == languageID) {
            known = std::move(text);
            return;
        }
    }
    found->second.emplace_back(languageID, std::move(text));
}

const std::string& Texts::getText(std::string_view key, std::uint32_t languageID) const {
    // Static, because a reference to it is returned.
    static const std::string nothing;
    const std::string* english = &nothing;
    if (const auto found = _texts.find(key); found != _texts.end()) {
        for (const auto& [id, text] : found->second) {
            // An empty text counts as missing, so the search goes on and English is returned,
            // wherever it stands in the list.
            if (id == languageID && !text.empty()) return text;
            if (id == ENGLISH) english = &text;
        }
    }
    return *english;
}
