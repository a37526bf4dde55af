/*
 * Fits fields by putting back a first layout, choosing the font for the language, setting font and
 * size on the whole text and, for automatic sizes, shrinking it to one row. Both update methods
 * return the layout they began with. Callers pass it back as the origin when they fit the same
 * field again, otherwise the next fitting starts from the changed size and position. The remaining
 * methods balance rows, build markup, and format or take apart numbers, prices and texts without
 * touching a field.
 */
#include "client/utils/TextUtils.h"

#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextField.h"
#include "runtime/text/VisibleText.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr std::string_view DISPLAY_FONT = "American Captain Eternal", DEVICE_FONT = "_sans", KEPT_FONT = "Open Sans Semibold";
constexpr double DISPLAY_FONT_SIZE = 20, DEVICE_FONT_SIZE = 18, SMALLEST_SIZE = 7, UNKNOWN_SIZE = 12;
constexpr double MOST_UP = 3, MOST_DOWN = 6; // that a text of another size than designed is moved

// Read anew at each call, so a change of language reaches a field only when it is fitted again.
uint32_t currentLanguage() { return KrDataManager::gi()->languageID; }

/// The display font was drawn for these. Texts in designed fields have the device's font in all others.
bool hasDisplayFont(uint32_t languageID) {
    return languageID == KrLanguageManager::LANGUAGE_ENGLISH || languageID == KrLanguageManager::LANGUAGE_GERMAN;
}

/// Texts that are fitted directly have the device's font only in these.
bool hasDeviceFontEverywhere(uint32_t languageID) {
    using Languages = KrLanguageManager;
    constexpr uint32_t all[]{Languages::LANGUAGE_RUSSIAN,    Languages::LANGUAGE_TURKISH, Languages::LANGUAGE_ITALIAN,
                             Languages::LANGUAGE_PORTUGUESE, Languages::LANGUAGE_SPANISH, Languages::LANGUAGE_POLISH,
                             Languages::LANGUAGE_HUNGARIAN};
    return std::ranges::find(all, languageID) != std::end(all);
}

TextOriginState getState(const TextField& field, bool dropColour) {
    TextOriginState state{field.x(), field.y(), field.width(), field.height(), field.format()};
    // Without a colour here, the format that is put back later names none.
    if (dropColour) state.textFormat.colour.reset();
    return state;
}

void setWithOriginState(TextField& field, const TextOriginState& state) {
    field.setPosition(state.x, state.y);
    field.setSize(state.width, state.height);
    field.setFormat(state.textFormat);
}

void setWholeFormat(TextField& field, const TextFormat& format) {
    field.setDefaultFormat(format);
    field.setFormat(format);
}

/// What a text has in the kept font besides another one: paths and addresses, which are shown as they are written.
std::vector<std::pair<int, int>> wordsInKeptFont(const TextField& field) {
    std::vector<std::pair<int, int>> words;
    // The format of the whole text has a font only if all characters share it, so there are no
    // single words to keep.
    if (field.format().font) return words; // all is in one font
    for (int at = 0; at < field.length(); ++at) {
        if (field.format(at, at + 1).font != KEPT_FONT) continue;
        // Ranges end before their second number. Neighbouring characters extend the last range: 3,
        // 4, 5 and 9 in the kept font give 3 to 6 and 9 to 10.
        if (words.empty() || words.back().second != at) words.emplace_back(at, at);
        words.back().second = at + 1;
    }
    return words;
}

struct Wish {
    int32_t size;
    double leading;
    std::string_view font;
};

void setFontAndSize(TextField& field, const Wish& wish, double currentSize, bool useDeviceFont) {
    // Only the automatic sizes, 0 and -1, may shrink. A size that the caller names is used as it
    // is, even if the text is too wide.
    const bool shrinks = wish.size <= 0 && currentLanguage() != KrLanguageManager::LANGUAGE_ENGLISH;
    const double languageSize = useDeviceFont ? DEVICE_FONT_SIZE : DISPLAY_FONT_SIZE;
    // For size 0, Russian gets 18 with the device's font and German 20 with the display font; -1
    // takes the size passed in.
    const double size = wish.size == TextUtils::SIZE_KEEP_CURRENT ? currentSize : wish.size == 0 ? languageSize : wish.size;

    TextFormat format{.font = std::string(!wish.font.empty() ? wish.font : useDeviceFont ? DEVICE_FONT : DISPLAY_FONT), .size = size};
    if (useDeviceFont) format.bold = true;
    // A leading of 0 stays unset, so it means no wish rather than no space.
    if (wish.leading != 0) format.leading = wish.leading;
    setWholeFormat(field, format);
    // Must follow the format above, because the width of the text depends on the font and on bold.
    if (shrinks) TextUtils::autoresizeOneLineTextField(field, toInt32(size));
}
}

TextOriginState TextUtils::updateTextFormatNew(TextField& field, int32_t size, double leading, std::string_view font,
                                               const TextOriginState* origin, bool dropColour) {
    // Must come first: the steps below set one font on the whole text, after which these words
    // could no longer be told apart.
    const auto keptWords = wordsInKeptFont(field);
    const TextOriginState first = origin ? *origin : getState(field, dropColour);
    setWithOriginState(field, first);

    const bool useDeviceFont = !hasDisplayFont(currentLanguage());
    if (font.empty() && first.textFormat.font == KEPT_FONT) font = KEPT_FONT; // it has the letters of all our languages or their neighbours
    // Embedded glyphs are used only for the display font. A font named by the caller, or the kept
    // one, turns them off as the device's font does.
    field.setEmbedded(font.empty() && !useDeviceFont);
    // Asks the first character, since a text of mixed sizes has no common size. Where even that
    // has none, 12 is assumed.
    const auto firstSize = field.format(0, 1).size;
    setFontAndSize(field, {size, leading, font}, firstSize.value_or(UNKNOWN_SIZE), useDeviceFont);
    // Only the font is given back, after fitting, so these words take the new size of the text
    // around them.
    for (const auto& [begin, end] : keptWords) field.setFormat({.font = std::string(KEPT_FONT)}, begin, end);

    // A smaller text moves down and a larger one up, by the difference in whole sizes within
    // limits: from 24 to 20 moves it down 4, from 24 to 12 down 6, from 16 to 20 up 3.
    const double smaller = std::trunc(first.textFormat.size.value_or(0)) - std::trunc(field.format().size.value_or(0));
    field.setY(first.y + std::clamp(smaller, -MOST_UP, MOST_DOWN));
    return first;
}

// Unlike updateTextFormatNew, this neither restores words in the kept font nor moves the field. A
// language in neither list gets the display font here and the device's font there.
TextOriginState TextUtils::updateTextFormat(TextField& field, int32_t size, double leading, std::string_view font,
                                            const TextOriginState* origin) {
    const TextOriginState first = origin ? *origin : getState(field, false);
    setWithOriginState(field, first);

    const bool useDeviceFont = hasDeviceFontEverywhere(currentLanguage());
    field.setEmbedded(!useDeviceFont);
    setFontAndSize(field, {size, leading, font}, field.format().size.value_or(UNKNOWN_SIZE), useDeviceFont);
    return first;
}

// Sets the wanted size first, because sizeForOneRow gets only the width and the smallest size and
// has to take the size from the field. The field may get a fraction, which the returned number
// drops. A size of 0 or less throws.
int32_t TextUtils::autoresizeOneLineTextField(TextField& field, int32_t size) {
    if (size <= 0) throw std::invalid_argument("autoresizeOneLineTextField must receive positive argument. Got " + std::to_string(size));
    setWholeFormat(field, {.size = size});
    const double fitting = field.sizeForOneRow(field.ownBounds().width, SMALLEST_SIZE);
    setWholeFormat(field, {.size = fitting});
    return toInt32(fitting);
}

void TextUtils::outline(TextField& field, double width) {
    constexpr Colour INK = 0x1A1317;
    // The assignment replaces the whole filter list, so filters set before are lost.
    field.changeEffects([=](Effects& effects) { effects.filters = {Filter::glow(INK, 1, width, THIN, 12)}; });
}

void TextUtils::shrinkToOneRow(TextField& field, double smallest) {
    // Changes the present text only; the field's default format keeps its size, unlike in
    // autoresizeOneLineTextField.
    field.setFormat({.size = field.sizeForOneRow(field.width(), smallest)});
}

// Halves the span between a width taken as too narrow and one known to be enough, until they are
// at most 2 apart. A field 200 wide starts between 100 and 200, tries 150 first and is done after
// six tries. Fields with one row or without wrapping stay as they are.
void TextUtils::balanceRows(TextField& field) {
    const int rows = field.rowCount();
    if (rows < 2 || !field.wraps()) return;
    // The edges and the side where the text begins are read now, since the search below changes
    // the width.
    const double middle = field.x() + field.width() / 2, right = field.x() + field.width();
    const bool beginsRight = field.format().align == Align::Left && field.characterBounds(0).x > field.width() / 2; // as Arabic does
    // A text that already breaks words at full width can't be judged by that, so then only the row
    // count decides.
    const bool hasWholeWords = !field.breaksWords();
    const auto isTooNarrow = [&] { return field.rowCount() > rows || (hasWholeWords && field.breaksWords()); };
    double tooNarrow = field.width() / 2, enough = field.width();
    while (enough - tooNarrow > 2) {
        const double width = (tooNarrow + enough) / 2;
        field.setWidth(width);
        (isTooNarrow() ? tooNarrow : enough) = width;
    }
    // The last width tried may have been too narrow, so the last good one is set again.
    field.setWidth(enough);
    // A narrower field would otherwise keep only its left edge. Centred text keeps its middle and
    // text that begins at the right keeps its right edge.
    if (field.format().align == Align::Centre) field.setX(middle - enough / 2);
    if (beginsRight) field.setX(right - enough);
}

// The caller has to close what this opens: FONT and, with the device's font, also B and perhaps
// TEXTFORMAT.
std::string TextUtils::getTextFont(uint32_t size, double leading) {
    const bool useDeviceFont = hasDeviceFontEverywhere(currentLanguage());
    std::string tags = "<FONT FACE='" + std::string(useDeviceFont ? DEVICE_FONT : DISPLAY_FONT) + "'";
    if (size != 0) tags += " SIZE = '" + std::to_string(size) + "'";
    tags += ">";
    if (useDeviceFont) tags += "<B>";
    // Leading counts only with the device's font; with the display font it is ignored.
    if (useDeviceFont && leading != 0) tags += "<TEXTFORMAT LEADING='" + numberText(leading) + "'>";
    return tags;
}

std::string_view TextUtils::getTextFont_short(uint32_t languageID) {
    // Language 0 stands for the current one.
    return hasDisplayFont(languageID != 0 ? languageID : currentLanguage()) ? DISPLAY_FONT : DEVICE_FONT;
}

bool TextUtils::hasDeepDots() { return currentLanguage() == KrLanguageManager::LANGUAGE_SAUDI_ARABIA; }

std::string TextUtils::asWritten(std::string_view address) {
    // Escaped, so that characters of the address aren't read as markup. The font marks it for
    // updateTextFormatNew, which keeps such words in it.
    return "<FONT FACE='" + std::string(KEPT_FONT) + "'>" + escapeMarkup(address) + "</FONT>";
}

std::string TextUtils::brightenMarkup(std::string_view markup) {
    constexpr std::pair<std::string_view, std::string_view> COLOURS[]{
        {"#CC0000", "#FF5B45"}, {"#ff0000", "#FF5B45"}, {"#9C3399", "#C86CE0"}};
    std::string text(markup);
    // Case counts in this search. No bright colour contains a dark one, so going on from the
    // replaced place comes to an end.
    for (const auto& [dark, bright] : COLOURS)
        for (size_t at = text.find(dark); at != std::string::npos; at = text.find(dark, at)) text.replace(at, dark.size(), bright);
    return text;
}

std::string TextUtils::getNumberWithComma(double number) { return numberWithCommas(number); }

std::string TextUtils::convertNumberToString(double value, bool divideBy10, uint32_t decimals, bool addPercent) {
    std::string text = numberText(divideBy10 ? value / 10 : value);
    const size_t point = text.find('.');
    // Decimals are cut, not rounded, and no zeros are added: 125 divided by 10 is 12.5, which
    // becomes 12 with no decimals and stays 12.5 with two.
    if (point != std::string::npos) text.resize(std::min(text.size(), decimals > 0 ? point + 1 + decimals : point));
    return addPercent ? text + "%" : text;
}

std::string TextUtils::getNumberRange(int32_t least, int32_t addon) {
    return std::to_string(least) + (addon > 0 ? " - " + std::to_string(least + addon) : "");
}

double TextUtils::getPriceWithoutCurrency(std::string_view price) {
    std::string number;
    for (const char character : price)
        if (std::isdigit(uint8_t(character)) || character == '.' || character == ',') number += character == ',' ? '.' : character;
    // A comma counts as the decimal point, so "4,99 EUR" gives 4.99. A text without digits or
    // separators, such as "Free", gives 0, and one that can't be parsed gives NOT_SET.
    return number.empty() ? 0 : parseNumber(number).value_or(NOT_SET);
}

std::string TextUtils::getCurrency(std::string_view price, bool lettersOnly) {
    std::string currency;
    for (const char character : price) {
        const char capital = char(std::toupper(uint8_t(character)));
        if (lettersOnly && capital >= 'A' && capital <= 'Z') currency += capital;
        // Drops only ASCII characters, so a symbol of several bytes stays whole. "US$ 5" gives
        // "US$" here, but "US" for letters only.
        if (!lettersOnly && std::string_view("0123456789., ").find(character) == std::string_view::npos) currency += character;
    }
    return currency;
}

bool TextUtils::doesStringOnlyContainsSpaces(std::string_view text) { return visibleText(text).empty(); }

// Looks outward from the middle for the nearest blank, the later one first at equal distance, and
// drops it. "one two three" has its middle at 6 and a blank at 7, giving "one two" and "three".
// With no blank within reach, the second line is empty.
std::pair<std::string, std::string> TextUtils::splitStringToTwoLines(std::string_view text) {
    const int middle = characterCount(text) / 2;
    for (int distance = 0; distance < middle; ++distance) {
        for (const int position : {middle + distance, middle - distance}) {
            // Positions count characters while the text is cut by bytes, so each is converted
            // before use.
            const size_t blank = characterOffset(text, position);
            if (text[blank] == ' ') return {std::string(text.substr(0, blank)), std::string(text.substr(blank + 1))};
        }
    }
    return {std::string(text), ""};
}
