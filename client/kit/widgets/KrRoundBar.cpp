/*
 * Fills a ring by laying wedges of fixed angles one after another, each turned to where the
 * previous one ended.
 */
#include "client/kit/widgets/KrRoundBar.h"

namespace {
const ClipClass<KrRoundBar> KR_ROUND_BAR;

struct Wedge {
    double degrees;
    std::string_view clip;
};
// Largest first, because fillBar takes the first that fits.
constexpr Wedge WEDGES[]{
    {360, "mcRoundBarFill_360"},   {180, "mcRoundBarFill_180"},     {90, "mcRoundBarFill_90"},       {45, "mcRoundBarFill_45"},
    {22.5, "mcRoundBarFill_22_5"}, {11.25, "mcRoundBarFill_11_25"}, {5.625, "mcRoundBarFill_5_625"},
};
}

void KrRoundBar::fillBar(double ratio) {
    removeMe();
    // A ratio of 0.3 gives 108 degrees: 90, 11.25 and 5.625 make 106.875, and as no wedge fits the
    // remaining 1.125, another of 5.625 ends it at 112.5.
    const double angle = std::ceil(std::clamp(360 * ratio, 0.0, 360.0));
    for (double filled = 0; filled < angle;) {
        const auto fits = [&](const Wedge& wedge) { return wedge.degrees <= angle - filled; };
        const auto found = std::ranges::find_if(WEDGES, fits);
        const Wedge& wedge = found != std::end(WEDGES) ? *found : *std::rbegin(WEDGES); // the last one may reach too far
        const auto clip = makeClip(wedge.clip);
        clip->setRotation(filled);
        mcFillHolder.addChild(clip);
        filled += wedge.degrees;
    }
}
