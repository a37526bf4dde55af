#pragma once

#include "client/utils/TextOriginState.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

class TextField;

/// Fits texts into their fields for the current language, and writes numbers and prices. A size of 0 is the language's own, -1 the field's.
/// Where such a size makes a text too wide for its field, it becomes smaller, except in English.
class TextUtils {
public:
    TextUtils() = delete;
    static constexpr int32_t SIZE_KEEP_CURRENT = -1;

    /// Both answer the layout that the fitting started from: the given one or the field's own.
    static TextOriginState updateTextFormatNew(TextField& field, int32_t size = 0, double leading = 0, std::string_view font = "",
                                               const TextOriginState* origin = nullptr, bool dropColour = false);
    static TextOriginState updateTextFormat(TextField& field, int32_t size = 0, double leading = 0, std::string_view font = "",
                                            const TextOriginState* origin = nullptr);
    static int32_t autoresizeOneLineTextField(TextField& field, int32_t size);
    static void shrinkToOneRow(TextField& field, double smallest); ///< where its text is too long for the size it has
    /// Makes a wrapping field as narrow as its rows allow, so that they are about as long as each other.
    static void balanceRows(TextField& field);
    static constexpr double THIN = 3, CLOSED = 11; ///< outlines; the second leaves no bright gaps around the "/" between two figures
    static void outline(TextField& field, double width = THIN); ///< readable then, however bright the bar or the landscape behind it
    static std::string getTextFont(uint32_t size = 0, double leading = 0); ///< opening tags for markup
    static std::string_view getTextFont_short(uint32_t languageID = 0);
    static bool hasDeepDots(); ///< in Arabic: many words end in dots far below the line, where a close rim hides them

    static std::string asWritten(std::string_view address);     ///< markup for an address or a path; the display font has only capitals
    static std::string brightenMarkup(std::string_view markup); ///< the game's red and violet, so that dark panels can have them
    static std::string getNumberWithComma(double number);
    static std::string convertNumberToString(double value, bool divideBy10, uint32_t decimals, bool addPercent);
    static std::string getNumberRange(int32_t least, int32_t addon); ///< "5 - 9", or "5" where nothing is added
    static double getPriceWithoutCurrency(std::string_view price);
    static std::string getCurrency(std::string_view price, bool lettersOnly = false);
    static bool doesStringOnlyContainsSpaces(std::string_view text);
    static std::pair<std::string, std::string> splitStringToTwoLines(std::string_view text);
};
