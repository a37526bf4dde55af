#pragma once

#include "runtime/clips/ClipReader.h"
#include "runtime/display/Clip.h"

/// A clip from what stands within the <svg>, with the attributes of that.
inline Ref<Clip> drawn(std::string_view content, std::string_view attributes = "") {
    return makeClip(readClip("test", "<svg " + std::string(attributes) + ">\n" + std::string(content) + "\n</svg>"));
}
