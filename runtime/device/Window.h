#pragma once

#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"

#include <string>

class Picture;
class TextField;
struct SDL_Window;
union SDL_Event;

constexpr const char* WINDOW_CLOSED = "windowClosed";       ///< the player wants to leave
constexpr const char* WINDOW_ACTIVATED = "windowActivated"; ///< the program has come to the front
constexpr const char* WINDOW_DEACTIVATED = "windowDeactivated";

/// Shows a stage in a window and tells it of mouse, touch and keys. Escape is the back key, and F11 changes to the whole
/// screen and back.
class Window final : public EventSource {
public:
    Window(Ref<Stage> stage, const std::string& title, int width, int height);
    ~Window() override;
    void setIcon(const Picture& picture); ///< where the system shows one
    void comeToFront();
    bool isSeen() const; ///< perhaps behind others
    const Painter& painter() const { return _painter; }

private:
    void takeEvents();
    void take(const SDL_Event& event);
    void changeToWholeScreenOrBack();
    void paint();
    void write(std::string_view text);
    void showKeyboard();
    void endLastWord();
    void tellKeyboardOfField();
    double density() const; ///< pixels of the picture for each of the window's
    Point toStage(int x, int y) const;

    Ref<Stage> _stage;
    SDL_Window* _window;
    Painter _painter;
    bool _isUncovered = true;
    Rect _typedIn;                 ///< as the keyboard knows it
    Weak<TextField> _field, _left; ///< in focus, and before
};
