/*
 * Opens a link through SDL after checking its form and that xdg-open can be found, so false is
 * returned where SDL alone might report success.
 */
#include "runtime/device/Browser.h"

#include "runtime/base/Words.h"

#include <SDL.h>
#include <filesystem>

namespace {
bool isLink(const std::string& text) {
    const std::string_view schemes[] = {"http://", "https://", "mailto:"};
    const bool isKnown =
        std::any_of(std::begin(schemes), std::end(schemes), [&](std::string_view scheme) { return text.starts_with(scheme); });
    // Refuses blanks, control characters and quoting signs. The cast keeps bytes above 127 from
    // counting as negative and so as blanks.
    return isKnown &&
           std::none_of(text.begin(), text.end(), [](char letter) { return uint8_t(letter) <= ' ' || strchr("\"'`<>\\^{|}", letter); });
}

/// SDL starts it, and doesn't hear whether it was there.
bool isOpenerInstalled() {
    const char* path = std::getenv("PATH");
    const auto folders = partsOf(path ? path : "", ':');
    return std::ranges::any_of(folders,
                               [](std::string_view folder) { return std::filesystem::exists(std::filesystem::path(folder) / "xdg-open"); });
}
} // namespace

bool Browser::open(const std::string& link) {
    return isLink(link) && isOpenerInstalled() && SDL_OpenURL(link.c_str()) == 0; // an argument, never through a shell
}
