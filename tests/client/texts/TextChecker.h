#pragma once

#include "client/texts/TextFile.h"
#include "client/texts/Texts.h"

#include <map>

/// Finds what a person who writes or translates texts gets wrong.
class TextChecker {
public:
    /// `keyTable` is a JSON file: each key with the placeholders of its English text. `folder` holds the texts.
    TextChecker(const std::string& keyTable, const std::filesystem::path& folder);

    /// What is wrong with a language, with file and line.
    std::vector<std::string> faultsIn(const Texts::Language& language) const;

    /// What is wrong with a text of that language, or nothing.
    std::string faultOf(const TextFile::Entry& entry, std::uint32_t languageID) const;

    /// Whether the text has letters of the language's own script.
    static bool hasOwnScript(const std::string& text, std::uint32_t languageID);

    std::map<std::string, std::vector<std::string>> placeholdersByKey;

private:
    std::filesystem::path _folder;
    Texts _texts;
};
