/*
 * Uses the system's clipboard while SDL's video part runs, and otherwise a copy kept in this
 * process.
 */
#include "runtime/device/Clipboard.h"

#include <SDL.h>

namespace {
std::string copied;
}

std::string clipboardText() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return copied;
    char* text = SDL_GetClipboardText();
    const std::string result = text ? text : "";
    // SDL hands the text over to the caller.
    SDL_free(text);
    return result;
}

void setClipboardText(const std::string& text) {
    copied = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}
