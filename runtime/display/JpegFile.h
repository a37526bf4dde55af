#pragma once

#include <cstdint>
#include <span>

typedef struct _cairo_surface cairo_surface_t;

bool isJpeg(std::span<const uint8_t> file);
cairo_surface_t* readJpeg(std::span<const uint8_t> file, int mostPixels); ///< damaged files, and those with more pixels, are an error
