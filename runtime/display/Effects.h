#pragma once

#include <array>
#include <cstdint>
#include <vector>

using Colour = uint32_t; ///< 0xRRGGBB

enum class Blend : uint8_t { Normal, Overlay }; ///< with what lies beneath in the same container
enum class MaskKind : uint8_t { Shape, Alpha }; ///< by the mask's shapes, even transparent ones, or by the opacity of its pixels

/// colour · multiplier + offset, for red, green, blue and alpha; offsets count from -255 to 255.
struct ColourChange {
    std::array<float, 4> multiply{1, 1, 1, 1};
    std::array<float, 4> add{0, 0, 0, 0};

    static ColourChange tint(Colour colour, double amount = 1); ///< 0 leaves everything as it is, 1 gives a silhouette in that colour
    bool operator==(const ColourChange&) const = default;
};

/// A glow or a shadow around, or inside of, what is drawn. It counts in units of the stage, however the node is scaled or turned.
struct Filter {
    Colour colour = 0;
    double alpha = 1;
    double blurX = 6;
    double blurY = 6;
    double strength = 2;
    int quality = 1; ///< passes of the blur
    bool isInner = false;
    bool isKnockout = false;
    double distance = 0; ///< of a shadow
    double angle = 45;

    static Filter glow(Colour colour, double alpha = 1, double blurX = 6, double blurY = 6, double strength = 2, int quality = 1);
    static Filter shadow(double distance, double angle, Colour colour = 0, double alpha = 1, double blur = 4, double strength = 1,
                         int quality = 1);
    bool operator==(const Filter&) const = default;
};

/// How a node's finished picture is changed before it is shown: by its filters, one after the other, then by its colours.
struct Effects {
    ColourChange colours;
    Blend blend = Blend::Normal;
    std::vector<Filter> filters;
    bool operator==(const Effects&) const = default;
};
