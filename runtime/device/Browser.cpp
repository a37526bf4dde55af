#include "runtime/device/Browser.h"

#include <SDL.h>

namespace {
bool isLink(const std::string& text) {
    const std::string_view schemes[] = {"http://", "https://", "mailto:"};
    const bool isKnown =
        std::any_of(std::begin(schemes), std::end(schemes), [&](std::string_view scheme) { return text.starts_with(scheme); });
    return isKnown &&
           std::none_of(text.begin(), text.end(), [](char letter) { return uint8_t(letter) <= ' ' || strchr("\"'`<>\\^{|}", letter); });
}
} // namespace

bool Browser::open(const std::string& link) { return isLink(link) && SDL_OpenURL(link.c_str()) == 0; } // an argument, never through a shell
