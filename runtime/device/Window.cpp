#include "runtime/device/Window.h"

#include "runtime/base/Turn.h"
#include "runtime/base/Utf8.h"
#include "runtime/display/Picture.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Timer.h"

#include <SDL.h>
#include <cairo.h>

namespace {
constexpr double INPUT_SECONDS = 0.008;   // between two looks at what the player did
constexpr double LAST_WORD_SECONDS = 0.1; // an unfinished word comes a moment after its field was left

template<class T> T* require(T* made) {
    if (!made) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    return made;
}

/// Texts can't be read below this size.
constexpr int LEAST_WIDTH = 480, LEAST_HEIGHT = 288;

/// What lies beyond the screen can be neither seen nor tapped.
void fitInto(const SDL_Rect& room, int& width, int& height) {
    const double scale = std::min({1.0, double(room.w) / width, double(room.h) / height});
    width = int(width * scale), height = int(height * scale);
}

SDL_Window* open(const std::string& title, int width, int height) {
    for (const char* hint : {SDL_HINT_IME_INTERNAL_EDITING, SDL_HINT_IME_SHOW_UI})
        SDL_SetHint(hint, "1"); // Chinese keyboards show the letters of a word and what it may become themselves
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // else KDE gives up the whole desktop's shadows and fades
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());                 // in the desktop's lists of what plays, and of what keeps it awake
    SDL_Init(SDL_INIT_VIDEO);
    const std::string_view system = SDL_GetCurrentVideoDriver() ? SDL_GetCurrentVideoDriver() : "";
    if (system == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"); // others can't do without
    // What SDL falls back on can't be seen. Whoever wants that has said so.
    if (system == "offscreen" && !SDL_GetHint(SDL_HINT_VIDEODRIVER))
        throw std::runtime_error("no window: there is no desktop to open it on");
    int left = SDL_WINDOWPOS_CENTERED, top = SDL_WINDOWPOS_CENTERED;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) == 0) {
        --room.w, room.h -= room.h / 16; // desktops maximise what takes their whole width or, with its title bar, height
        fitInto(room, width, height);
        left = room.x + (room.w - width) / 2, top = room.y + (room.h - height) / 2; // panels may lie over what is beneath them
    }
    return require(SDL_CreateWindow(title.c_str(), left, top, width, height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
}

/// Only an open window knows how much its frame takes.
void leaveRoomForFrame(SDL_Window* window) {
    SDL_PumpEvents(); // brings the size of the frame
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0) return;
    int top = 0, left = 0, bottom = 0, right = 0, width = 0, height = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    SDL_GetWindowSize(window, &width, &height);
    room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
    if (width <= room.w && height <= room.h) return;
    fitInto(room, width, height);
    SDL_SetWindowSize(window, width, height);
    SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
}

void copy(cairo_surface_t* picture, SDL_Surface& shown, const SDL_Rect& box) {
    cairo_surface_flush(picture);
    const int stride = cairo_image_surface_get_stride(picture);
    const uint8_t* from = cairo_image_surface_get_data(picture) + box.y * stride + box.x * 4;
    uint8_t* to = static_cast<uint8_t*>(shown.pixels) + box.y * shown.pitch + box.x * shown.format->BytesPerPixel;
    SDL_ConvertPixels(box.w, box.h, SDL_PIXELFORMAT_XRGB8888, from, stride, shown.format->format, to, shown.pitch);
}

uint32_t keyOf(const SDL_Keysym& pressed) {
    const SDL_Keycode key = pressed.sym;
    switch (key) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::BACK;
    case SDLK_PAGEUP:
        return Key::PAGE_UP;
    case SDLK_PAGEDOWN:
        return Key::PAGE_DOWN;
    case SDLK_END:
        return Key::END;
    case SDLK_HOME:
        return Key::HOME;
    case SDLK_LEFT:
        return Key::LEFT;
    case SDLK_UP:
        return Key::UP;
    case SDLK_RIGHT:
        return Key::RIGHT;
    case SDLK_DOWN:
        return Key::DOWN;
    case SDLK_DELETE:
        return Key::DELETE;
    case SDLK_KP_ENTER:
        return Key::ENTER;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
        return Key::SHIFT;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
        return Key::CONTROL;
    }
    if (key >= SDLK_F1 && key <= SDLK_F12) return Key::F1 + uint32_t(key - SDLK_F1);
    if (key >= 'a' && key <= 'z') return uint32_t(key - 'a' + 'A');
    if (key <= SDLK_SPACE || (key >= '0' && key <= '9')) return uint32_t(key);
    const bool isForeign = key > SDLK_DELETE && !(key & SDLK_SCANCODE_MASK); // Ctrl+C is where Latin keyboards have it
    const SDL_Scancode place = pressed.scancode;
    if (isForeign && place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) return uint32_t(place - SDL_SCANCODE_A + 'A');
    return 0; // the numbers of signs are other keys' codes: a full stop's is that of "delete"
}

uint32_t characterOf(const SDL_Keysym& key) {
    if (key.sym >= SDLK_DELETE || key.sym < SDLK_SPACE) return 0;
    const bool isLetter = key.sym >= 'a' && key.sym <= 'z';
    const bool isCapital = bool(key.mod & KMOD_SHIFT) != bool(key.mod & KMOD_CAPS);
    return uint32_t(isLetter && isCapital ? key.sym - 'a' + 'A' : key.sym);
}

/// The desktop's key for it, and the one that players know from other games.
bool isKeyOfWholeScreen(const SDL_Keysym& pressed) {
    return pressed.sym == SDLK_F11 || (pressed.sym == SDLK_RETURN && pressed.mod & KMOD_LALT);
}

bool writesByItself(const SDL_Keysym& key) {
    if (key.mod & KMOD_CTRL) return false;
    const bool isOnPad = key.scancode >= SDL_SCANCODE_KP_DIVIDE && key.scancode <= SDL_SCANCODE_KP_PERIOD;
    if (key.sym & SDLK_SCANCODE_MASK) return isOnPad && key.scancode != SDL_SCANCODE_KP_ENTER;
    return key.sym >= SDLK_SPACE && key.sym != SDLK_DELETE;
}

/// Hindi, Korean and Vietnamese keyboards write a word when a blank or Enter ends it, and SDL tells of that key first.
void putWordsBeforeTheirEnd(std::vector<SDL_Event>& events) {
    auto key = events.end();
    for (auto event = events.begin(); event != events.end(); ++event) {
        if (event->type == SDL_KEYDOWN) key = event;
        if (event->type != SDL_TEXTINPUT || key == events.end()) continue;
        const bool isOfKey = event == key + 1 && writesByItself(key->key.keysym);
        if (!isOfKey) key = std::rotate(key, event, event + 1);
    }
}
} // namespace

Window::Window(Ref<Stage> stage, const std::string& title, int width, int height)
    : _stage(std::move(stage)), _window(open(title, width, height)), _painter(*_stage, width, height) {
    leaveRoomForFrame(_window);
    SDL_SetWindowMinimumSize(_window, LEAST_WIDTH, LEAST_HEIGHT);
    Loop::current().frames().on("frameEnd", this, &Window::paint);
    _stage->on(FOCUS_MOVED, this, &Window::showKeyboard);
    showKeyboard();
    takeEvents();
}

Window::~Window() {
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::takeEvents() {
    std::vector<SDL_Event> events;
    for (SDL_Event event; SDL_PollEvent(&event);) events.push_back(event);
    putWordsBeforeTheirEnd(events);
    for (const SDL_Event& event : events) {
        guarded([&] { take(event); });
        if (event.type == SDL_KEYDOWN) _left = nullptr; // a key that leads on has ended its word before
    }
    after(INPUT_SECONDS, this, &Window::takeEvents);
}

void Window::setIcon(const Picture& picture) {
    std::vector<uint32_t> pixels;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x) pixels.push_back(picture.pixel(x, y));
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), picture.width(), picture.height(), 32, picture.width() * 4,
                                                           SDL_PIXELFORMAT_ARGB8888);
    if (!icon) return; // the window does without
    SDL_SetWindowIcon(_window, icon);
    SDL_FreeSurface(icon);
}

void Window::comeToFront() {
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(_window);
    SDL_RaiseWindow(_window);
}

bool Window::isSeen() const { return !(SDL_GetWindowFlags(_window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

void Window::changeToWholeScreenOrBack() {
    const bool isWhole = SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(_window, isWhole ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

double Window::density() const {
    int width = 0;
    SDL_GetWindowSize(_window, &width, nullptr);
    return width > 0 ? double(cairo_image_surface_get_width(_painter.surface())) / width : 1;
}

Point Window::toStage(int x, int y) const { return _painter.stageToWindow().inverse().apply(Point{x * density(), y * density()}); }

void Window::take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_MOUSEMOTION:
        return _stage->pointerMove(toStage(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) _stage->pointerDown(toStage(event.button.x, event.button.y));
        return;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT) return;
        _stage->pointerUp(toStage(event.button.x, event.button.y));
        return _stage->stopHovering();
    case SDL_MOUSEWHEEL:
        return turnWheel(*_stage, event.wheel.y);
    case SDL_KEYDOWN:
        if (isKeyOfWholeScreen(event.key.keysym)) {
            if (!event.key.repeat) changeToWholeScreenOrBack();
            return;
        }
        if (event.key.repeat && keyOf(event.key.keysym) == Key::BACK) return; // who holds it goes back once
        if (_stage->keyDown(keyOf(event.key.keysym), characterOf(event.key.keysym)) && keyOf(event.key.keysym) == Key::BACK)
            dispatch(WINDOW_CLOSED);
        return;
    case SDL_KEYUP:
        return _stage->keyUp(keyOf(event.key.keysym), characterOf(event.key.keysym));
    case SDL_TEXTINPUT:
        return write(event.text.text);
    case SDL_QUIT:
        return dispatch(WINDOW_CLOSED);
    case SDL_WINDOWEVENT:
        break;
    default:
        return;
    }
    switch (event.window.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_EXPOSED:
        _isUncovered = true;
        return;
    case SDL_WINDOWEVENT_HIDDEN: // nobody hears of it when the pointer is lifted then
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_LEAVE:
        return _stage->pointerLeft();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return dispatch(WINDOW_ACTIVATED);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return dispatch(WINDOW_DEACTIVATED);
    }
}

/// Chinese keyboards write whole words at once. Fields can tell them from pasted ones then.
void Window::write(std::string_view text) {
    const Turn turn;
    const Ref<TextField> left = _left.get();
    while (!text.empty()) {
        const size_t end = characterOffset(text, 1);
        left ? left->type(text.substr(0, end)) : _stage->typed(text.substr(0, end));
        text.remove_prefix(end);
    }
}

/// Devices without keys show their own keyboard while text is typed. Its unfinished word belongs to the field where it was begun.
void Window::showKeyboard() {
    if (_field) _left = _field;
    _field = _stage->focus();
    const bool isTypedIn = _field && _field->isInput();
    if (!isTypedIn || !SDL_HasScreenKeyboardSupport()) SDL_StopTextInput(); // has the word finished
    isTypedIn ? SDL_StartTextInput() : void(SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE));
    after(LAST_WORD_SECONDS, this, &Window::endLastWord);
}

void Window::endLastWord() {
    _left = nullptr;
    if (!_field || !_field->isInput()) SDL_EventState(SDL_TEXTINPUT, SDL_DISABLE);
}

/// What a keyboard shows of a word that isn't finished lies beside the field then.
void Window::tellKeyboardOfField() {
    const TextField* field = _stage->focus();
    if (!field || !field->isInput()) return;
    const Rect box = _painter.stageToWindow().apply(field->bounds(nullptr));
    if (box == std::exchange(_typedIn, box)) return;
    const double scale = 1 / density();
    const SDL_Rect place{int(box.x * scale), int(box.y * scale), int(box.width * scale), int(box.height * scale)};
    SDL_SetTextInputRect(&place);
}

/// Only boxes that have changed go to the window, without a graphics library in between.
void Window::paint() {
    tellKeyboardOfField();
    SDL_Surface* shown = require(SDL_GetWindowSurface(_window)); // another one when the size has changed
    cairo_surface_t* picture = _painter.surface();
    if (cairo_image_surface_get_width(picture) != shown->w || cairo_image_surface_get_height(picture) != shown->h)
        _painter.resize(shown->w, shown->h);

    std::vector<SDL_Rect> boxes;
    for (const Rect& box : _painter.paint()) boxes.push_back({int(box.x), int(box.y), int(box.width), int(box.height)});
    if (std::exchange(_isUncovered, false)) boxes = {{0, 0, shown->w, shown->h}};
    if (boxes.empty()) return;
    for (const SDL_Rect& box : boxes) copy(_painter.surface(), *shown, box);
    SDL_UpdateWindowSurfaceRects(_window, boxes.data(), int(boxes.size()));
}
