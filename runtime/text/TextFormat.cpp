/*
 * Merges and compares formats property by property, through one list that both methods share; a
 * property missing from that list would be neither applied nor unset.
 */
#include "runtime/text/TextFormat.h"

namespace {
template<class Change> void forEachProperty(TextFormat& format, const TextFormat& other, Change change) {
    change(format.font, other.font);
    change(format.size, other.size);
    change(format.colour, other.colour);
    change(format.bold, other.bold);
    change(format.underline, other.underline);
    change(format.leading, other.leading);
    change(format.align, other.align);
}
} // namespace

void TextFormat::apply(const TextFormat& other) {
    forEachProperty(*this, other, [](auto& property, const auto& carried) {
        // Asks whether the property is set, not what it holds: a carried `false` for bold does
        // turn bold off.
        if (carried) property = carried;
    });
}

void TextFormat::unsetWhatDiffers(const TextFormat& other) {
    forEachProperty(*this, other, [](auto& property, const auto& compared) {
        if (property != compared) property.reset();
    });
}
