#pragma once

#include "program/Game.h"
#include "runtime/display/Painter.h"
#include "runtime/time/Loop.h"

/// Plays the game by a script, without a window and on a clock that runs as fast as the machine.
///
/// A line is a command; "#" begins a comment. Names are those of a screen's buttons and of what can be seen, the top-most first:
///
///     wait 2.5            ticks 35             tap btnNews          tap 400 240          hold btnQuit 1        drag 400 300 400 100
///     type "my name"      key enter            shot menu.png        server drop          expect screen screenNews
///     expect text "Welcome"                    expect no child mcErrorServer   expect picture window.png       device appDeactivated
///
/// What is expected may take a while: a script fails when it hasn't come after 30 seconds.
class Driver {
public:
    explicit Driver(Game& game) : _game(game), _painter(*game.stage, int(STAGE_WIDTH), int(STAGE_HEIGHT)) {}
    void run(std::istream& script); ///< an error names the line that failed
    void command(const std::string& line);

private:
    void press(Point at, double seconds);
    void drag(Point from, Point to);
    void key(std::string_view name);
    void shot(const std::string& file);
    void expect(std::istream& words);
    bool looksLike(const std::string& file);
    Point placeOf(const std::string& name) const;
    Point readPlace(std::istream& words) const;

    Game& _game;
    Painter _painter;
};
