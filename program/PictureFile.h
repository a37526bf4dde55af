#pragma once

#include "runtime/display/Painter.h"
#include "runtime/display/Picture.h"

#include <filesystem>

// PNG files; an error names one that can't be read or written.

void savePicture(const Painter& painter, const std::filesystem::path& file);
Ref<Picture> readPicture(const std::filesystem::path& file);
