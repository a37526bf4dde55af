/*
 * Rounds rectangles to whole pixels and changes the pixels of a layer in place. A filter copies
 * the layer's opacity into a channel of its own, blurs and moves that, then mixes it with the
 * picture as a colour. Pixels hold colours already multiplied by their alpha, so no colour may
 * exceed it. A layer never grows: its box needs room for marginOf, times the scale, from the
 * start.
 */
#include "runtime/display/Layer.h"

namespace {
constexpr double FARTHEST = 1 << 24; // pixels; what lies beyond can't be seen, whatever number it has

// The limits come before the cast, as int can't hold every double; fmax also turns NaN into
// -FARTHEST.
int wholePixels(double value) { return int(std::fmin(std::fmax(value, -FARTHEST), FARTHEST)); }

template<class Change> uint32_t eachColour(uint32_t pixel, Change change) {
    return change(pixel >> 16 & 255, 0) << 16 | change(pixel >> 8 & 255, 1) << 8 | change(pixel & 255, 2);
}

// Divides by 255 with rounding, but without a division: 255 times 255 gives 65153, then 65407 >>
// 8, which is 255 again.
uint32_t times(uint32_t a, uint32_t b) { // of 255
    const uint32_t product = a * b + 128;
    return (product + (product >> 8)) >> 8;
}

uint32_t scaled(uint32_t pixel, uint32_t by) {
    return times(pixel >> 24, by) << 24 | eachColour(pixel, [&](uint32_t colour, int) { return times(colour, by); });
}

// The channels can be added as one number: the lower pixel is scaled to the room that the upper
// alpha leaves, so none runs over into the next.
uint32_t over(uint32_t upper, uint32_t lower) { return upper + scaled(lower, 255 - (upper >> 24)); }

/// One channel with 16 bits a pixel: strong glows would show the steps that 8 bits leave after several passes.
struct Coverage {
    static constexpr uint32_t FULL = 255 * 256;
    int width;
    int height;
    std::vector<uint16_t> values;
    std::vector<uint16_t> next; // takes the result of each step: fresh memory can cost more than the step

    Coverage(int width, int height) : width(width), height(height), values(size_t(width) * height) {}

    /// Blurs along the rows and turns rows into columns: twice gives a blur in both directions.
    void blurAndTurn(double blur);
    void moveBy(int x, int y);
};

// Takes the mean of a window as wide as the blur. A blur of 4 reaches 1.5 to each side: three
// whole pixels and two that count by 128/256, together 1024/256. `share` is the inverse of that
// sum, times 2^40, which spares a division for each pixel.
void Coverage::blurAndTurn(double blur) {
    next.resize(values.size());
    const double reach = (std::max(blur, 1.0) - 1) / 2; // to both sides of a pixel, the outermost ones count in part
    const int whole = int(reach);
    const uint32_t part = uint32_t((reach - whole) * 256);
    const uint64_t share = (uint64_t(1) << 40) / uint64_t((2 * whole + 1) * 256 + 2 * part);
    std::vector<uint32_t> padded(size_t(width) + 2 * whole + 2);
    for (int y = 0; y < height; ++y) {
        // The whole + 1 zeros on each side stay, so what lies outside counts as transparent.
        std::copy_n(&values[size_t(y) * width], width, padded.begin() + whole + 1);
        uint32_t sum = 0;
        for (int i = 1; i <= 2 * whole; ++i) sum += padded[i];
        for (int x = 0; x < width; ++x) {
            sum += padded[x + 2 * whole + 1];
            const uint64_t weighted = uint64_t(sum) * 256 + uint64_t(padded[x] + padded[x + 2 * whole + 2]) * part;
            // Column x becomes row x, hence the swap of width and height at the end.
            next[size_t(x) * height + y] = uint16_t(weighted * share >> 40);
            sum -= padded[x + 1];
        }
    }
    values.swap(next);
    std::swap(width, height);
}

void Coverage::moveBy(int x, int y) {
    next.assign(values.size(), 0);
    // With 10 columns, x = 3 takes 0 to 6 to 3 to 9, and x = -3 takes 3 to 9 to 0 to 6; what is
    // left uncovered stays 0.
    const int from = std::clamp(-x, 0, width);
    const int count = std::clamp(width - std::abs(x), 0, width);
    for (int row = std::max(y, 0); row < std::min(height, height + y); ++row)
        std::copy_n(&values[size_t(row - y) * width + from], count, &next[size_t(row) * width + std::max(x, 0)]);
    values.swap(next);
}
} // namespace

PixelBox PixelBox::around(const Rect& rect) {
    const int x = wholePixels(std::floor(rect.x)) - 1;
    const int y = wholePixels(std::floor(rect.y)) - 1;
    return {x, y, wholePixels(std::ceil(rect.right())) + 1 - x, wholePixels(std::ceil(rect.bottom())) + 1 - y};
}

// Rounds edges, not sizes, so that neighbours with a common edge still meet: from 0.4 to 1.6 gives
// 0 to 2, though the width of 1.2 would round to 1.
PixelBox PixelBox::nearest(const Rect& rect) {
    const int x = wholePixels(std::round(rect.x));
    const int y = wholePixels(std::round(rect.y));
    return {x, y, wholePixels(std::round(rect.right())) - x, wholePixels(std::round(rect.bottom())) - y};
}

PixelBox PixelBox::within(const Rect& rect) {
    constexpr double SMALLEST = 1.0 / 512; // Cairo knows 256 places in a pixel
    // A left edge at 2.001 still counts as 2, while 2.1 gives 3.
    const int x = wholePixels(std::ceil(rect.x - SMALLEST));
    const int y = wholePixels(std::ceil(rect.y - SMALLEST));
    return {x, y, wholePixels(std::floor(rect.right() + SMALLEST)) - x, wholePixels(std::floor(rect.bottom() + SMALLEST)) - y};
}

PixelBox PixelBox::cutTo(const PixelBox& other) const {
    const int left = std::max(x, other.x);
    const int top = std::max(y, other.y);
    // Boxes that lie apart give a width or height of 0 or less, which isEmpty takes as empty.
    return {left, top, std::min(right(), other.right()) - left, std::min(bottom(), other.bottom()) - top};
}

PixelBox PixelBox::united(const PixelBox& other) const {
    if (isEmpty()) return other;
    if (other.isEmpty()) return *this;
    const int left = std::min(x, other.x);
    const int top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

double reachOf(const Filter& filter) { return filter.quality * (std::max(filter.blurX, filter.blurY) / 2 + 1) + std::abs(filter.distance); }

double marginOf(const Effects& effects) {
    double margin = 0;
    // Margins add up, as each filter starts from the result of the one before; inner ones colour
    // nothing outside.
    for (const Filter& filter : effects.filters) margin += filter.isInner ? 0 : reachOf(filter);
    return margin;
}

Layer::Layer(const PixelBox& box)
    : _box{box.x, box.y, std::max(box.width, 0), std::max(box.height, 0)},
      _surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, _box.width, _box.height)) {
    if (cairo_surface_status(_surface.get()) != CAIRO_STATUS_SUCCESS) throw std::bad_alloc();
    cairo_surface_set_device_offset(_surface.get(), -_box.x, -_box.y);
}

template<class Change> void Layer::eachPixel(Change change) {
    // Cairo must finish its drawing before the pixels are touched directly, and be told
    // afterwards. Counting straight through works because rows of this format have no gaps.
    cairo_surface_flush(_surface.get());
    auto* pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(_surface.get()));
    const size_t count = size_t(_box.area());
    for (size_t i = 0; i < count; ++i) change(pixels[i], i);
    cairo_surface_mark_dirty(_surface.get());
}

void Layer::change(const ColourChange& change) {
    std::array<int, 4> multiply;
    std::array<int, 4> add;
    for (int i = 0; i < 4; ++i) {
        multiply[i] = int(std::lround(std::clamp(change.multiply[i], -256.f, 256.f) * 256));
        add[i] = int(std::lround(std::clamp(change.add[i], -255.f, 255.f) * 256));
    }
    eachPixel([&](uint32_t& pixel, size_t) {
        const int alpha = int(pixel >> 24);
        // Stays transparent even if alpha is added, and keeps the division by alpha below from
        // meeting 0.
        if (alpha == 0) return;
        // The offset shrinks with alpha, as the colours have: adding 255 at alpha 128 gives 128,
        // full colour at half opacity.
        const uint32_t opaque = eachColour(pixel, [&](uint32_t colour, int i) {
            return uint32_t(std::clamp((int(colour) * multiply[i] + add[i] * alpha / 255 + 128) >> 8, 0, alpha));
        });
        const int changed = std::clamp((alpha * multiply[3] + add[3] + 128) >> 8, 0, 255);
        pixel = changed == alpha
                    ? opaque | uint32_t(alpha) << 24
                    : uint32_t(changed) << 24 | eachColour(opaque, [&](uint32_t colour, int) { return colour * changed / alpha; });
    });
}

void Layer::apply(const Filter& filter, double scale) {
    Coverage coverage(_box.width, _box.height);
    eachPixel([&](uint32_t& pixel, size_t i) { coverage.values[i] = uint16_t((pixel >> 24) << 8); });
    // Such a blur reaches no neighbour and would leave each value as it is.
    const bool isSharp = std::max(filter.blurX, filter.blurY) * scale <= 1; // as the shadows of most texts
    for (int pass = 0; pass < filter.quality && !isSharp; ++pass) {
        // The two calls belong together: after one alone, rows and columns would no longer match
        // the layer's.
        coverage.blurAndTurn(filter.blurX * scale);
        coverage.blurAndTurn(filter.blurY * scale);
    }
    if (filter.distance != 0) {
        const double angle = filter.angle * M_PI / 180;
        const double distance = filter.distance * scale;
        coverage.moveBy(int(std::lround(distance * std::cos(angle))), int(std::lround(distance * std::sin(angle))));
    }
    const uint32_t colour = 0xFF000000 | filter.colour;
    const double strength = std::max(filter.strength, 0.0);
    const double alpha = std::clamp(filter.alpha, 0.0, 1.0) / 256;
    eachPixel([&](uint32_t& pixel, size_t i) {
        const uint32_t covered = filter.isInner ? Coverage::FULL - coverage.values[i] : coverage.values[i];
        if (covered == 0 && !filter.isKnockout) return; // most pixels, around a text
        // Strength counts before the limit, alpha after it: half covered, 32640, with strength 2
        // reaches FULL and gives 255 at alpha 1.
        const uint32_t glow = scaled(colour, uint32_t(std::min(covered * strength, double(Coverage::FULL)) * alpha + 0.5));
        const uint32_t inside = pixel >> 24;
        // A knockout leaves the glow alone, inside or outside of the picture. Otherwise an inner
        // glow lies on top and keeps the picture's opacity, an outer one lies beneath.
        if (filter.isKnockout)
            pixel = scaled(glow, filter.isInner ? inside : 255 - inside);
        else
            pixel = filter.isInner ? scaled(glow, inside) + scaled(pixel, 255 - (glow >> 24)) : over(pixel, glow);
    });
}

void Layer::cutTo(const Layer& mask) {
    const Context cairo = draw();
    cairo_set_operator(cairo.get(), CAIRO_OPERATOR_DEST_IN);
    // Both layers know their place, so (0, 0) lines them up; beyond the mask's box everything is
    // erased.
    cairo_set_source_surface(cairo.get(), mask.surface(), 0, 0);
    cairo_paint(cairo.get());
}
