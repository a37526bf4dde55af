/*
 * Decodes a JPEG file into a cairo surface that the caller has to destroy. readJpeg sets up the
 * library and releases it, while decode takes the steps that depend on the file: a fatal error
 * there jumps back to its setjmp and comes out as false, just as too many pixels do. The exception
 * is thrown only after that, outside of the library's own calls.
 */
#include "runtime/display/JpegFile.h"

#include <cairo.h>
#include <csetjmp>
#include <cstdio>
#include <jpeglib.h>
#include <stdexcept>

namespace {
constexpr int MOST_SCANS = 100; // a small file can have so many that reading them takes minutes

/// The library leaves a damaged file by a jump, so nothing between here and there may have a destructor.
struct Decoder {
    jpeg_decompress_struct state{};
    jpeg_error_mgr errors{};
    jpeg_progress_mgr progress{};
    jmp_buf exit{};
    cairo_surface_t* surface = nullptr;
};

void leave(j_common_ptr state) { longjmp(static_cast<Decoder*>(state->client_data)->exit, 1); }

// The library calls this as it works through the file; the 101st scan ends decoding by the same
// jump as damage does.
void checkScans(j_common_ptr state) {
    if (static_cast<Decoder*>(state->client_data)->state.input_scan_number > MOST_SCANS) leave(state);
}

bool decode(Decoder& decoder, std::span<const uint8_t> file, int mostPixels) {
    jpeg_decompress_struct& state = decoder.state;
    // The surface is kept in the decoder so that it can be destroyed after a jump; a local
    // variable set after this line would have no certain value then.
    if (setjmp(decoder.exit) != 0) return false;
    jpeg_mem_src(&state, file.data(), file.size());
    jpeg_read_header(&state, TRUE);
    // The header is enough to tell this, before memory for the pixels is claimed.
    if (uint64_t(state.image_width) * state.image_height > uint64_t(mostPixels)) return false;
    state.out_color_space = JCS_EXT_BGRA; // as cairo has it
    jpeg_start_decompress(&state);
    decoder.surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(state.output_width), int(state.output_height));
    if (cairo_surface_status(decoder.surface) != CAIRO_STATUS_SUCCESS) return false;
    while (state.output_scanline < state.output_height) {
        JSAMPROW row =
            cairo_image_surface_get_data(decoder.surface) + size_t(cairo_image_surface_get_stride(decoder.surface)) * state.output_scanline;
        jpeg_read_scanlines(&state, &row, 1);
    }
    return true;
}
}

bool isJpeg(std::span<const uint8_t> file) { return file.size() > 2 && file[0] == 0xFF && file[1] == 0xD8; }

cairo_surface_t* readJpeg(std::span<const uint8_t> file, int mostPixels) {
    Decoder decoder;
    decoder.state.err = jpeg_std_error(&decoder.errors);
    decoder.errors.error_exit = leave;
    decoder.errors.output_message = [](j_common_ptr) {};
    decoder.progress.progress_monitor = checkScans;
    decoder.state.client_data = &decoder;
    // This clears the state except for err and client_data, so those two are set before it and
    // progress after it.
    jpeg_create_decompress(&decoder.state);
    decoder.state.progress = &decoder.progress;
    const bool isRead = decode(decoder, file, mostPixels);
    jpeg_destroy_decompress(&decoder.state);
    if (!isRead) {
        if (decoder.surface) cairo_surface_destroy(decoder.surface);
        throw std::runtime_error("a damaged or very large JPEG file");
    }
    // The rows were written straight to memory, which cairo can't notice by itself.
    cairo_surface_mark_dirty(decoder.surface);
    return decoder.surface;
}
