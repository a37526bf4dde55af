/*
 * Writes a painter's surface out as a PNG through cairo and makes pictures from a file's bytes;
 * failure either way is thrown with the file's name.
 */
#include "program/PictureFile.h"

#include "runtime/store/SafeFile.h"

#include <cairo.h>

void savePicture(const Painter& painter, const std::filesystem::path& file) {
    if (cairo_surface_write_to_png(painter.surface(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(file.string() + " can't be written");
}

Ref<Picture> readPicture(const std::filesystem::path& file) {
    const auto bytes = readFile(file);
    if (!bytes) throw std::runtime_error(file.string() + " can't be read");
    return make<Picture>(*bytes);
}
