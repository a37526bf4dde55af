#pragma once

#include "client/texts/Texts.h"

#include <map>

/// The words of the game in one language, as `assets/texts/words` lists them.
class WordList {
public:
    WordList(const std::filesystem::path& folder, const Texts::Language& language);

    /// What is wrong with a text whose English is nothing but a word of the list, such as "SHIELD"; capitals don't matter.
    std::string faultOf(const std::string& english, const std::string& text) const;

    std::vector<std::string> faults; ///< of the list itself, with its file

private:
    std::uint32_t _languageID;
    std::map<std::string, std::string> _translations; ///< by the English form, all forms in one text
};
