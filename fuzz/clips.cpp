// Clip files may be downloaded: whatever they hold, they are refused with a reason, or make a clip that plays and can be measured and
// drawn.
#include "runtime/base/Turn.h"
#include "runtime/clips/ClipReader.h"
#include "runtime/display/Clip.h"
#include "runtime/display/Picture.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const bool isQuiet = (setErrorHook([](std::exception_ptr) {}), true);
    (void)isQuiet;
    const std::string_view svg(reinterpret_cast<const char*>(data), size);
    try {
        const auto design = readClip("fuzzed", svg);
        const auto clip = makeClip(design);
        clip->stopAt(clip->totalFrames());
        clip->ownBounds();
        make<Picture>(20, 20)->draw(*clip);
        if (design->isTemplate) makeClip(readClip("fuzzed", svg, Size{300, 5}));
    } catch (const std::runtime_error&) {
    }
    return 0;
}
