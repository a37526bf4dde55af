/*
 * Turns a few arguments into plain values that describe a change of colours, a glow or a shadow.
 */
#include "runtime/display/Effects.h"

// tint(0xFF0000, 0.5) keeps half of each colour and adds 127.5 to red alone, so white becomes
// (255, 127.5, 127.5); alpha stays as it is.
ColourChange ColourChange::tint(Colour colour, double amount) {
    const float kept = float(1 - amount);
    const auto share = [&](int shift) { return float((colour >> shift & 255) * amount); };
    return {{kept, kept, kept, 1}, {share(16), share(8), share(0), 0}};
}

Filter Filter::glow(Colour colour, double alpha, double blurX, double blurY, double strength, int quality) {
    return {.colour = colour, .alpha = alpha, .blurX = blurX, .blurY = blurY, .strength = strength, .quality = quality};
}

Filter Filter::shadow(double distance, double angle, Colour colour, double alpha, double blur, double strength, int quality) {
    return {.colour = colour,
            .alpha = alpha,
            .blurX = blur,
            .blurY = blur,
            .strength = strength,
            .quality = quality,
            .distance = distance,
            .angle = angle};
}
