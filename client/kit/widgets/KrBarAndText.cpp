/*
 * Shows a value's share of its maximum as a bar and as a number rounded up, so that 0.2 of 100
 * already reads 1%. The bar ends at full, but the number goes on: 120 of 100 reads 120%.
 */
#include "client/kit/widgets/KrBarAndText.h"

#include "client/utils/TextUtils.h"

namespace {
const ClipClass<KrBarAndText> KR_BAR_AND_TEXT;

constexpr double INEXACTNESS = 1e-6; // 7 of 100 are 7 %, though their ratio is a little more
}

void KrBarAndText::initialize(double value, double max, bool percent) {
    // A maximum of 0 counts as empty instead of dividing by it.
    const double ratio = max == 0 ? 0 : value / max;
    mcBar.initialize(KrBar::COLOR_BLUE);
    mcBar.setFill(ratio);
    TextUtils::outline(txtValue);
    updateTextAndFormat(txtValue, std::to_string(int64_t(std::ceil(ratio * 100 - INEXACTNESS))) + (percent ? "%" : ""));
}
