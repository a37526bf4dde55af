/*
 * Turns what happens to the followed window into application events and keeps the screen saver in
 * step with them. Until follow is called there is no window, and the application counts as unseen.
 */
#include "runtime/device/Application.h"

#include "runtime/device/Window.h"

#include <SDL.h>

void Application::follow(Window& window) {
    _window = &window;
    window.on(WINDOW_ACTIVATED, this, &Application::activate);
    window.on(WINDOW_DEACTIVATED, this, &Application::deactivate);
    window.on(WINDOW_CLOSED, this, &Application::exit);
}

void Application::invoke(const char* reason, const std::vector<std::string>& arguments) {
    Value list = Value::list();
    for (const std::string& argument : arguments) list.add(argument);
    dispatch(APP_INVOKED, Value::object({{"reason", reason}, {"arguments", list}}));
}

bool Application::isSeen() const { return _window && _window->isSeen(); }

void Application::keepAwake() {
    _keepsAwake = true;
    SDL_DisableScreenSaver();
}

void Application::activate() {
    // deactivate() let the screen saver back in, so the wish is renewed on each activation.
    if (_keepsAwake) SDL_DisableScreenSaver();
    dispatch(APP_ACTIVATED);
}

void Application::deactivate() {
    SDL_EnableScreenSaver();
    dispatch(APP_DEACTIVATED);
}

void Application::exit() {
    constexpr double LAST_WORDS = 250; // milliseconds for what is being sent
    dispatch(APP_EXITING);
    Loop& loop = Loop::current();
    // Returns at once; the loop runs on for 250 ms, then quits.
    loop.callAt(loop.now() + LAST_WORDS, [&loop] { loop.quit(); });
}
