#pragma once

#include "runtime/display/Effects.h"

#include <optional>
#include <string>

enum class Align : uint8_t { Left, Centre, Right, Justify };

/// How text looks. Every property may be unset: applying a format sets only what it carries, reading the format of a range unsets what
/// differs in it.
struct TextFormat {
    std::optional<std::string> font;
    std::optional<double> size;
    std::optional<Colour> colour;
    std::optional<bool> bold;
    std::optional<bool> underline;
    std::optional<double> leading; ///< added between rows
    std::optional<Align> align;

    void apply(const TextFormat& other); ///< takes over what `other` carries
    void unsetWhatDiffers(const TextFormat& other);
    bool operator==(const TextFormat&) const = default;
};
