/*
 * Turns the X server's Xft.dpi into a drawing scale, and stays at 1 when SDL is told to use
 * another driver than x11.
 */
#include "runtime/device/DesktopScale.h"

#include "runtime/value/Numbers.h"

#include <SDL_hints.h>
#include <X11/Xlib.h>

double desktopScale() {
    constexpr double USUAL_DPI = 96, HIGHEST = 4;
    const char* system = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (system && std::string_view(system) != "x11") return 1;
    const std::unique_ptr<Display, decltype(&XCloseDisplay)> display(XOpenDisplay(nullptr), XCloseDisplay);
    const char* dpi = display ? XGetDefault(display.get(), "Xft", "dpi") : nullptr; // where desktops tell it
    // 192 dpi give 2, 72 give 1, and 480 stop at 4.
    return std::clamp(parseNumber(dpi ? dpi : "").value_or(USUAL_DPI) / USUAL_DPI, 1.0, HIGHEST);
}
