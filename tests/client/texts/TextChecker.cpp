/*
 * Finds faults in the translated texts. For each entry of a language's files it checks, in this
 * order, that the key is known, that the placeholders and tags are right, that the letters belong
 * to the language's script and that the text fits its place; the word list has the last say. The
 * helpers return an empty string when all is well, and the first one to find something ends the
 * checks for that entry. English is the measure for length and wording, so its texts are loaded
 * before anything is checked.
 */
#include "tests/client/texts/TextChecker.h"

#include "localserver/JsonFile.h"
#include "runtime/base/Words.h"
#include "tests/client/texts/TextRoom.h"
#include "tests/client/texts/WordList.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr std::uint32_t ENGLISH = 1;

/// These set a colour for everything that the field shows after them.
const std::vector<std::string> STAY_OPEN{"legalAndTerms_fontLisence", "legalAndTerms_orvelleTOS", "enableBaseBuilding_statusEnabled",
                                         "enableBaseBuilding_statusDisabled"};
/// Their callers open the colour.
const std::vector<std::string> CLOSED_FOR_CALLER{"confirmation_quitMPBattle", "confirmation_premiumAccountXDaysBought"};
/// Its ">" is an arrow.
const std::string ENDS_WITH_ARROW = "loginAs_continueAsGuest";
/// Its placeholder stands for the digits of a colour, all others for a whole tag.
const std::string COLOR_DIGITS = "confirmation_pleaseRegister";
/// These groups stand in fields that are as wide as a panel, however short a text is.
const std::vector<std::string> WIDE_GROUPS{"confirmation_", "popUp_", "welcome_", "login_enter", "item_"};

bool isOneOf(const std::vector<std::string>& keys, const std::string& key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

enum class Script { None, Latin, Cyrillic, Han, Arabic, Devanagari, Other };

// The order of the tests matters. Latin comes before the rule that takes what else lies below
// 0x370 for signs, and the signs at 0xFE00 come before the Arabic range that encloses them. The
// two exceptions among the Latin letters are the multiplication and division signs.
Script scriptOf(char32_t c) {
    const auto within = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    if (within('A', 'Z') || within('a', 'z') || (within(0xC0, 0x24F) && c != 0xD7 && c != 0xF7)) return Script::Latin;
    if (c < 0x370 || within(0x2000, 0x2BFF) || within(0x3000, 0x303F) || within(0xFE00, 0xFE0F) || within(0xFF00, 0xFFEF))
        return Script::None;
    if (within(0x400, 0x52F)) return Script::Cyrillic;
    if (within(0x600, 0x6FF) || within(0x750, 0x77F) || within(0xFB50, 0xFEFC)) return Script::Arabic;
    if (within(0x900, 0x97F)) return Script::Devanagari;
    if (within(0x3400, 0x9FFF)) return Script::Han;
    return Script::Other;
}

// Languages without a case of their own, English among them, are written in Latin letters.
Script scriptOfLanguage(std::uint32_t id) {
    switch (id) {
    case 2:
        return Script::Han;
    case 3:
        return Script::Cyrillic;
    case 11:
        return Script::Arabic;
    case 12:
        return Script::Devanagari;
    default:
        return Script::Latin;
    }
}

/// The characters of a text whose UTF-8 is sound; the reader has seen to that.
std::vector<char32_t> charactersOf(const std::string& text) {
    std::vector<char32_t> characters;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        // A leading byte gives its low 5, 4 or 3 bits, and each following byte adds 6 more. "é" is
        // C3 A9: 3 shifted by 6, with 0x29 added, is 0xE9. A following byte without a leading one
        // would call back() on an empty vector, so the text has to be sound.
        if (byte < 0x80)
            characters.push_back(byte);
        else if (byte >= 0xC0)
            characters.push_back(byte & (byte < 0xE0 ? 0x1F : byte < 0xF0 ? 0x0F : 0x07));
        else
            characters.back() = characters.back() << 6 | (byte & 0x3F);
    }
    return characters;
}

bool isPlaceholderCharacter(char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; }

/// The length of the placeholder that begins there, or 0.
std::size_t placeholderLength(const std::string& text, std::size_t begin) {
    std::size_t end = begin + 1;
    while (end < text.size() && isPlaceholderCharacter(text[end])) ++end;
    // For "%NAME%" the search stops at index 5 and the length is 6. "%%", "100% sure" and a "%" at
    // the end of the text all give 0, so a percent sign may stand alone.
    return text[begin] == '%' && end > begin + 1 && end < text.size() && text[end] == '%' ? end + 1 - begin : 0;
}

std::vector<std::string> placeholdersOf(const std::string& text) {
    std::vector<std::string> placeholders;
    for (std::size_t i = 0; i < text.size();) {
        const std::size_t length = placeholderLength(text, i);
        if (length > 0) placeholders.push_back(text.substr(i, length));
        // Steps over the whole placeholder, so that its closing "%" can't open another: "%A%B%"
        // holds only "%A%".
        i += std::max<std::size_t>(length, 1);
    }
    return placeholders;
}

/// A text taken apart into its tags, with the placeholders that stand for a tag, and what a player reads.
struct Markup {
    explicit Markup(const std::string& text) {
        for (std::size_t i = 0; i < text.size();) {
            std::size_t length = placeholderLength(text, i);
            const bool isTag = text[i] == '<' || text[i] == '>' || (length > 0 && text.compare(i, 6, "%COLOR") == 0);
            // A "<" that is never closed keeps length 0 and becomes a tag of one character, as
            // does a stray ">". nameOfTag refuses both, which is how they are reported.
            // Placeholders that don't begin with "%COLOR" end up neither among the tags nor in the
            // plain text.
            if (const std::size_t end = text.find('>', i); text[i] == '<' && end != std::string::npos) length = end + 1 - i;
            if (isTag) tags.push_back(text.substr(i, std::max<std::size_t>(length, 1)));
            if (!isTag && length == 0) plain += text[i];
            i += std::max<std::size_t>(length, 1);
        }
    }

    std::vector<std::string> tags;
    std::string plain;
};

/// The tag's name in small letters, "/" included, or nothing when it isn't one that the client knows.
std::string nameOfTag(std::string tag) {
    std::transform(tag.begin(), tag.end(), tag.begin(), [](unsigned char c) { return std::tolower(c); });
    for (const char* known : {"<br>", "<b>", "</b>", "<u>", "</u>", "</font>", "</a>"}) {
        if (tag == known) return tag.substr(1, tag.size() - 2);
    }
    const std::string color = "<font color='#";
    // The 8 stands for six digits and the closing "'>". The size is tested before the digits are
    // looked at, so a shorter tag never gives a range that runs backwards.
    if (tag.starts_with(color) && tag.ends_with("'>") && tag.size() == color.size() + 8 &&
        std::all_of(tag.begin() + static_cast<long>(color.size()), tag.end() - 2, [](unsigned char c) { return std::isxdigit(c); }))
        return "font";
    // The fixed beginning has one quote and the fixed end three. Exactly four means that the
    // address holds none, so no further attribute can hide in it.
    const bool isLink =
        tag.starts_with("<a href='") && tag.ends_with("' target='_blank'>") && std::count(tag.begin(), tag.end(), '\'') == 4;
    return isLink ? "a" : "";
}

// English must have exactly the expected placeholders, in any order but each as often as listed. A
// translation may only draw on them.
std::string placeholderFault(const std::string& key, const std::string& text, std::vector<std::string> expected, bool english) {
    auto found = placeholdersOf(text);
    if (english) {
        std::sort(found.begin(), found.end());
        std::sort(expected.begin(), expected.end());
        return found == expected ? "" : "its placeholders aren't those of its key";
    }
    // A translation may leave some out, and may use what the caller replaces although English doesn't need it.
    if (key.starts_with("questsData_")) expected = {"%CHAPTER%", "%CHAPTERSHORT%", "%TARGET_PROGRESS%"};
    if (key == "confirmation_createOrJoinAClan") expected = {"%COLOR%", "%COLOR%", "%COLOR%"};
    for (const auto& placeholder : found) {
        const auto known = std::find(expected.begin(), expected.end(), placeholder);
        if (known == expected.end()) return placeholder + " isn't replaced here";
        // Each listed placeholder can be used up once, so a second "%NAME%" is a fault when the
        // key lists only one.
        expected.erase(known);
    }
    return {};
}

std::string tagFault(const std::string& key, std::string text) {
    if (key == ENDS_WITH_ARROW && text.ends_with('>')) text.pop_back();
    // Puts in digits for the placeholder, so that the tag around it passes nameOfTag, which wants
    // six hexadecimal ones.
    if (const std::size_t digits = text.find("#%COLOR%"); key == COLOR_DIGITS && digits != std::string::npos)
        text.replace(digits, 8, "#FFFFFF");

    // The open tags form a stack and have to be closed from the innermost out: "<b><u></b>" fails
    // at "</b>".
    std::vector<std::string> open;
    // Stands for the colour opened by the caller, so that the text's own "</font>" has something
    // to close.
    if (isOneOf(CLOSED_FOR_CALLER, key)) open.push_back("font");
    for (const auto& tag : Markup(text).tags) {
        const std::string name = tag == "%COLOREND%" ? "/font" : tag.front() == '%' ? "font" : nameOfTag(tag);
        if (name.empty()) return tag + " is no tag";
        if (name == "br") continue;
        if (name.front() != '/') {
            open.push_back(name);
        } else if (open.empty() || open.back() != name.substr(1)) {
            return tag + " closes nothing";
        } else {
            open.pop_back();
        }
    }
    return open.empty() || isOneOf(STAY_OPEN, key) || isOneOf(CLOSED_FOR_CALLER, key) ? "" : "a tag isn't closed: " + open.back();
}

std::string scriptFault(const std::string& text, std::uint32_t languageID) {
    for (const char32_t c : charactersOf(text)) {
        const Script script = scriptOf(c);
        // Latin letters are let through in every language; letters of any other script only in a
        // language that is written in it.
        if (script != Script::None && script != Script::Latin && script != scriptOfLanguage(languageID))
            return "it has letters of another script";
    }
    return {};
}

/// A text has room to wrap, or a whole panel to itself, when it reads like a sentence. Capitals and up to three words are a label.
bool standsInRows(const std::string& key, const std::string& english) {
    if (english.find("<BR>") != std::string::npos) return true;
    if (std::any_of(WIDE_GROUPS.begin(), WIDE_GROUPS.end(), [&](const auto& group) { return key.starts_with(group); })) return true;
    const std::string plain = Markup(english).plain;
    if (std::none_of(plain.begin(), plain.end(), [](unsigned char c) { return std::islower(c); })) return false;
    constexpr std::size_t LABEL = 3;
    return words(plain).size() > LABEL || plain.ends_with('.') || plain.ends_with('?');
}

std::string roomFault(const std::string& key, const std::string& text, const std::string& english, std::uint32_t languageID) {
    // 0 means that the text fits. English is the measure itself and is never too long.
    const int letters =
        languageID == ENGLISH ? 0 : lettersThatFit(Markup(text).plain, Markup(english).plain, languageID, standsInRows(key, english));
    return letters == 0 ? "" : "it is too long for its place: about " + std::to_string(letters) + " letters fit";
}

} // namespace

TextChecker::TextChecker(const std::string& keyTable, const std::filesystem::path& folder) : _folder(folder) {
    _texts.generateTexts(folder);
    for (const auto [key, placeholders] : readJsonFile(keyTable).fields()) {
        // Makes the entry even when the list is empty, so that a key without placeholders still
        // counts as known.
        auto& names = placeholdersByKey[std::string(key)];
        for (const Value& name : placeholders.items()) names.push_back(name.toText());
    }
}

std::string TextChecker::faultOf(const TextFile::Entry& entry, std::uint32_t languageID) const {
    const auto known = placeholdersByKey.find(entry.key);
    if (known == placeholdersByKey.end()) return "nobody knows this key";
    std::string fault = placeholderFault(entry.key, entry.text, known->second, languageID == ENGLISH);
    if (fault.empty()) fault = tagFault(entry.key, entry.text);
    if (fault.empty()) fault = scriptFault(entry.text, languageID);
    if (fault.empty()) fault = roomFault(entry.key, entry.text, _texts.getText(entry.key, ENGLISH), languageID);
    return fault;
}

std::vector<std::string> TextChecker::faultsIn(const Texts::Language& language) const {
    const WordList list(_folder / "words", language);
    std::vector<std::string> faults = list.faults;
    std::size_t texts = 0;
    std::size_t inOwnScript = 0;
    // With an error code a missing folder gives an empty iteration instead of an exception.
    std::error_code isMissing; // the language is in English until somebody writes it
    for (const auto& path : std::filesystem::directory_iterator(_folder / language.folder, isMissing)) {
        const TextFile file(path.path());
        faults.insert(faults.end(), file.faults.begin(), file.faults.end());
        for (const auto& entry : file.entries) {
            std::string fault = faultOf(entry, language.id);
            if (fault.empty()) fault = list.faultOf(_texts.getText(entry.key, ENGLISH), entry.text);
            if (!fault.empty()) faults.push_back(path.path().string() + ":" + std::to_string(entry.line) + ": " + entry.key + ": " + fault);
            // Counts entries with faults too, so that the share below refers to all texts.
            inOwnScript += hasOwnScript(entry.text, language.id);
        }
        texts += file.entries.size();
    }
    // The rest are names and numbers.
    if (inOwnScript * 10 < texts * 9) faults.push_back(std::string(language.folder) + " is written in another script");
    return faults;
}

bool TextChecker::hasOwnScript(const std::string& text, std::uint32_t languageID) {
    // Tags and placeholders are left out first, or the Latin letters in "<BR>" or "%NAME%" would
    // count as a text's own script.
    const auto characters = charactersOf(Markup(text).plain);
    return std::any_of(characters.begin(), characters.end(), [&](char32_t c) { return scriptOf(c) == scriptOfLanguage(languageID); });
}
