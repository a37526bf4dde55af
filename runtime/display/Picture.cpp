/*
 * Keeps pixels in a Cairo image surface, made empty or decoded from a file. Callers count in
 * picture units, while the surface has `_density` pixels for each of them; `fromSurface` and its
 * inverse convert between the two. Whatever alters the pixels ends with `changed`, which passes
 * the news to the nodes that show them. The PNG reader checks the announced size before it
 * decodes.
 */
#include "runtime/display/Picture.h"

#include "runtime/display/Cairo.h"
#include "runtime/display/JpegFile.h"
#include "runtime/display/Painter.h"
#include "runtime/display/PictureNode.h"

#include <fstream>

namespace {
constexpr int LONGEST_SIDE = 8192; // a small file can announce a picture that fills the memory

double densityOfNew = 1;

cairo_surface_t* makeSurface(int width, int height, double density = 1) {
    if (width > LONGEST_SIDE || height > LONGEST_SIDE)
        throw std::runtime_error("a picture of " + std::to_string(width) + " × " + std::to_string(height) + " pixels is too large");
    return cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width * density)), int(std::ceil(height * density)));
}

int bigEndian(const uint8_t* bytes) { return int(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3]; }

/// A small file can announce a picture that fills the memory.
void checkPixels(uint64_t width, uint64_t height, int most) {
    // Multiplied in 64 bits: 65536 × 65536 would wrap to 0 in 32 bits and pass.
    if (width * height > uint64_t(most)) throw std::runtime_error("a picture with too many pixels");
}

cairo_surface_t* readPng(std::span<const uint8_t> file, int mostPixels) {
    constexpr size_t SIZE_AT = 16; // after the signature and the head of the first chunk
    if (file.size() < SIZE_AT + 8) throw std::runtime_error("a damaged PNG file");
    // `bigEndian` gives a negative int when the top bit is set. Without the casts, two sides of
    // 0xFFFFFFFF would widen to −1 × −1 = 1 pixel and pass.
    checkPixels(uint32_t(bigEndian(&file[SIZE_AT])), uint32_t(bigEndian(&file[SIZE_AT + 4])), mostPixels);
    const Surface target(makeSurface(bigEndian(&file[SIZE_AT]), bigEndian(&file[SIZE_AT + 4])));
    // Cairo asks for the file piece by piece. Each call takes its bytes off the front of the span,
    // so `file` is used up afterwards.
    const auto read = [](void* rest, unsigned char* into, unsigned length) {
        auto& bytes = *static_cast<std::span<const uint8_t>*>(rest);
        if (bytes.size() < length) return CAIRO_STATUS_READ_ERROR;
        std::copy_n(bytes.begin(), length, into);
        bytes = bytes.subspan(length);
        return CAIRO_STATUS_SUCCESS;
    };
    const Surface source(cairo_image_surface_create_from_png_stream(read, &file));
    if (cairo_surface_status(source.get()) != CAIRO_STATUS_SUCCESS) throw std::runtime_error("a damaged PNG file");
    const Context cairo(cairo_create(target.get())); // files without transparency come in another format
    cairo_set_source_surface(cairo.get(), source.get(), 0, 0);
    cairo_paint(cairo.get());
    // This second reference is the caller's; `target` gives up its own on return.
    return cairo_surface_reference(target.get());
}
} // namespace

// `_density` has to stay declared before `_surface`, whose size is computed from it.
Picture::Picture(int width, int height)
    : _density(densityOfNew), _surface(makeSurface(std::max(width, 0), std::max(height, 0), _density)), _width(std::max(width, 0)),
      _height(std::max(height, 0)) {}

Picture::Picture(std::span<const uint8_t> file, int mostPixels)
    : _surface(isJpeg(file) ? readJpeg(file, mostPixels) : readPng(file, mostPixels)), _width(cairo_image_surface_get_width(_surface)),
      _height(cairo_image_surface_get_height(_surface)) {}

Picture::~Picture() { cairo_surface_destroy(_surface); }

void Picture::setDensity(double windowPixels) { densityOfNew = std::max(windowPixels, 1.0); }
double Picture::density() { return densityOfNew; }

uint32_t Picture::pixel(int x, int y) const {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return 0;
    cairo_surface_flush(_surface);
    // Reads the middle of the unit: at a density of 1.5, x = 1 gives int(2.25), column 2.
    const int column = int((x + 0.5) * _density);
    const int row = int((y + 0.5) * _density);
    uint32_t pixel;
    std::memcpy(&pixel, cairo_image_surface_get_data(_surface) + row * cairo_image_surface_get_stride(_surface) + column * 4,
                sizeof(pixel));
    const uint32_t alpha = pixel >> 24;
    if (alpha == 0) return 0;
    // Undoes the premultiplying, rounded: 64 at alpha 128 becomes (64 × 255 + 64) / 128 = 128.
    // Alpha 0 has left above, as it would divide by zero.
    const auto plain = [&](int shift) { return std::min(((pixel >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift; };
    return alpha << 24 | plain(16) | plain(8) | plain(0);
}

void Picture::clear() {
    const Context cairo(cairo_create(_surface));
    cairo_set_operator(cairo.get(), CAIRO_OPERATOR_CLEAR);
    cairo_paint(cairo.get());
    changed();
}

void Picture::free() {
    cairo_surface_destroy(_surface);
    // An empty surface instead of null, so that later calls still have one to work on.
    _surface = makeSurface(_width = 0, _height = 0);
    changed();
}

void Picture::draw(const Node& node, const Matrix& matrix, bool smooth) {
    Painter::drawNode(node, _surface, fromSurface().inverse().after(matrix), smooth);
    changed();
}

void Picture::changed() {
    // The plain pointers stay valid because a node takes itself off the list when it is destroyed
    // or gets another picture.
    for (PictureNode* node : _shownBy) node->pictureChanged();
}

std::vector<uint8_t> Picture::png() const {
    // Drawn afresh at one pixel per unit, so the file measures width × height whatever the density
    // is.
    const Surface shown(makeSurface(_width, _height));
    const Context cairo(cairo_create(shown.get()));
    const cairo_matrix_t matrix = toCairo(fromSurface());
    cairo_set_matrix(cairo.get(), &matrix);
    cairo_set_source_surface(cairo.get(), _surface, 0, 0);
    cairo_paint(cairo.get());

    std::vector<uint8_t> file;
    const auto write = [](void* into, const unsigned char* bytes, unsigned length) {
        auto& file = *static_cast<std::vector<uint8_t>*>(into);
        file.insert(file.end(), bytes, bytes + length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (const cairo_status_t status = cairo_surface_write_to_png_stream(shown.get(), write, &file))
        throw std::runtime_error(std::string("no PNG file: ") + cairo_status_to_string(status));
    return file;
}

void Picture::save(const std::filesystem::path& file) const {
    // Encoded before the file is opened: if that throws, an existing file keeps its content.
    const std::vector<uint8_t> bytes = png();
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    // Closing writes out what is still buffered, so the test after it also catches a full disk,
    // besides a failed opening or writing.
    stream.close();
    if (!stream) throw std::runtime_error("can't write " + file.string());
}
