#pragma once

#include "runtime/clips/ClipDesign.h"
#include "runtime/clips/ClipFileError.h"

/// Reads a clip file; docs/clips.md says what it may hold. A template can be had in any size. Faults throw a `ClipFileError`.
Ref<const ClipDesign> readClip(std::string_view name, std::string_view svg, std::optional<Size> size = {});
