/*
 * Writes the amounts, then centres them on MIDDLE by their measured text widths; without gold, the
 * tokens move into the first clip and the second is hidden.
 */
#include "client/shop/offers/OfferedCurrencies.h"

#include "client/utils/TextUtils.h"

namespace {
const ClipClass<OfferedCurrencies> OFFERED_CURRENCIES;

constexpr double GAP = 18;
constexpr int TOKENS = 1, GOLD = 2; // frames
}

void OfferedCurrencies::show(uint32_t gold, uint32_t tokens) {
    const auto write = [](Clip& currency, uint32_t amount, int frame) {
        Clip& mcIcon = currency.child("mcIcon");
        mcIcon.stopAt(frame);
        TextField& text = currency.child("textField");
        text.setText(TextUtils::getNumberWithComma(amount));
        return (text.x() + text.textWidth()) * currency.scaleX();
    };
    mcBag.stopAt(gold > 0 ? 1 : 2);
    mcCurrency1.setVisible(gold > 0);
    const double first = gold > 0 ? write(mcCurrency0, gold, GOLD) : write(mcCurrency0, tokens, TOKENS);
    const double second = gold > 0 ? GAP + write(mcCurrency1, tokens, TOKENS) : 0;
    // With widths of 100 and 62, the first clip starts at 165 - (100 + 80) / 2 = 75, the second at
    // 193, and the row ends at 255.
    mcCurrency0.setX(MIDDLE - (first + second) / 2);
    mcCurrency1.setX(mcCurrency0.x() + first + GAP);
}
