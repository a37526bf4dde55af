#pragma once

#include <stdexcept>

/// Says which file is wrong, in which line, and why.
struct ClipFileError : std::runtime_error {
    using runtime_error::runtime_error;
};
