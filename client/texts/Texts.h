#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

/// Every text that the client shows, by key and language.
class Texts {
public:
    /// A language's id and the folder that holds its files.
    struct Language {
        std::uint32_t id;
        const char* folder;
    };
    static const std::vector<Language>& languages();

    /// Starts an empty table and files every text below the folder, language by language, file by file in the order of their names.
    /// A language without a folder has no texts yet. `addresses.txt` beside them holds addresses, which texts name in braces and which
    /// are texts themselves. Returns what couldn't be read, with file and line; everything else is there.
    std::vector<std::string> generateTexts(const std::filesystem::path& folder);

    /// Files one text. A later one with the same key and language replaces it.
    void generateSpecificText(std::uint32_t languageID, std::string_view key, std::string text);

    /// The text in that language; where it has none or an empty one, the English text; else an empty text.
    const std::string& getText(std::string_view key, std::uint32_t languageID) const;

private:
    struct KeyHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    using ByLanguage = std::vector<std::pair<std::uint32_t, std::string>>;

    std::unordered_map<std::string, ByLanguage, KeyHash, std::equal_to<>> _texts;
};
