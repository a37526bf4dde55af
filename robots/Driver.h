#pragma once

#include "program/Game.h"
#include "robots/Script.h"
#include "robots/SecondPlayer.h"
#include "runtime/display/Painter.h"
#include "runtime/time/Loop.h"

#include <functional>

/// Plays the game by a script, without a window and on a clock that runs as fast as the machine.
///
/// A line is a command; "#" begins a comment. Names are those of a screen's buttons and of what can be seen, the top-most first:
///
///     wait 2.5            ticks 35             tap btnNews          tap 400 240          hold btnQuit 1        drag 400 300 400 100
///     carry 490 300 530 95 (and hold it there)                       lift
///     down 490 300        move 500 280 (in one tick, to see what a finger does on its way)              wheel 490 300 -2 (rows down)
///     fill txtInputUsername "my name"          type "more"          key enter                                  server drop
///     expect screen screenNews                 expect text "Welcome"
///     expect no child mcErrorServer            expect picture tests/window.png           shot menu.png (into the folder for pictures)
///     expect light (not all is dark)
///     play login.txt (another script)          restart (closes the game and starts it again)     kill (the same without closing it)
///     device appDeactivated (see Application.h)      device videoShowFailed (see AdNetwork.h)
///     device showsPages (over the game, from now on, as phones do)
///     sleep 3 (days, while the device is off; best after a restart)                      open screenNews (where no button leads yet)
///                                                              open screenMenuMultiPlayerInspect 1010 (on that player)
///     home (by whatever button leads back, until the main menu is open and nothing lies over it)
///     try tap btnNews (and go on in any case)                  until screen screenBattleResult btn1 btn2 (tapping these in turn)
///
/// Somebody else can play at the same server, with a game of its own, whose pictures go to the folder "second":
///
///     second tap btnFight                                      second play login.txt
///     meanwhile until screen screenBattleResult btn1 btn2 (the second one does so while the script goes on)
///
/// What is expected may take a while: a script fails when it hasn't come after 30 seconds.
class Driver {
public:
    Driver(Game& game, std::filesystem::path pictures, SecondPlayer* second = nullptr)
        : _game(game), _painter(*game.stage, int(STAGE_WIDTH), int(STAGE_HEIGHT)), _pictures(std::move(pictures)), _second(second) {}
    void run(std::span<const ScriptLine> script); ///< an error names the line that failed, and failed.png shows the moment
    void carryOut(const std::string& command);

private:
    void press(Point at, double seconds);
    void carry(Point from, Point to);
    void lift();
    void fill(const std::string& field, const std::string& text);
    void key(std::string_view name);
    void shot(const std::filesystem::path& file);
    std::function<bool()> readCondition(std::istream& words);
    void expect(std::istream& words);
    void repeatUntil(std::istream& words);
    void goHome();
    [[noreturn]] static void throwNotSo(double seconds);
    bool isLight();
    bool looksLike(const std::string& file);
    Node& find(const std::string& name) const;
    Point readPlace(std::istream& words) const;

    Game& _game;
    Painter _painter;
    const std::filesystem::path _pictures;
    SecondPlayer* const _second;
    Point _tapped;
    double _tapTime = -std::numeric_limits<double>::infinity();
};
