/*
 * Starts the game from the command line. readOptions turns the arguments into Options, main stores
 * the launch parameters, and then either playHeadless or play builds a Loop, a Game on top of it
 * and something to paint with. Headless, the virtual clock is moved on by the wanted seconds in
 * one go; with a window, the loop runs until the game is left. Both hand over the link once the
 * Game exists, and save the picture at the very end. Wrong arguments end with 2, other errors with
 * 1.
 */
#include "client/common/KrvClientLaunchVars.h"
#include "program/Game.h"
#include "program/PictureFile.h"
#include "runtime/clips/Library.h"
#include "runtime/device/Application.h"
#include "runtime/device/DesktopNotifications.h"
#include "runtime/device/DesktopScale.h"
#include "runtime/device/Window.h"
#include "runtime/display/Picture.h"
#include "runtime/sound/Sound.h"
#include "runtime/store/Store.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

#include <iostream>

namespace {
constexpr const char* HELP = R"(torvane [--headless] [--size 1280x768] [--seconds N] [--shot FILE.png] [server=FOLDER] [adverts=none] [LINK]
  --headless        without a window, on a clock that runs as fast as the machine
  --size WxH        of the picture, in pixels
  --seconds N       ends after that time
  --shot FILE.png   saves the last picture
  server=FOLDER     joins the server of a game that the same user of the computer plays already; README.md shows how a friend does
  adverts=none      leaves out the films for a reward
  LINK              what the game is opened with, such as torvane://play?mcamp_id=77
F11 in the game changes to the whole screen and back.
)";

struct Options {
    bool wantsHelp = false;
    bool isHeadless = false;
    int width = 1280, height = 768;
    bool hasOwnSize = false; // else the window grows with the rest of the desktop
    // Headless there is no player to leave, so 0 doesn't move the clock at all and the picture
    // shows the very start.
    double seconds = 0;      // 0 goes on until the player leaves
    std::string shot;
    std::string link;
    // These point into the arguments of main, which last as long as the program, so nothing is
    // copied.
    std::vector<const char*> launchParameters;
};

Options readOptions(std::span<char*> arguments) {
    Options options;
    for (size_t i = 1; i < arguments.size(); ++i) {
        const std::string_view argument = arguments[i];
        // Moves i on, so that the loop doesn't read the value as an argument of its own. The
        // message can still name the option, as argument was taken before.
        const auto next = [&] {
            if (++i >= arguments.size()) throw std::invalid_argument(std::string(argument) + " needs a value");
            return std::string(arguments[i]);
        };
        if (argument == "--help")
            options.wantsHelp = true;
        else if (argument == "--headless")
            options.isHeadless = true;
        else if (argument == "--seconds") {
            // What isn't a number becomes -1 and so shares the error of the negative ones.
            options.seconds = parseNumber(next()).value_or(-1);
            if (options.seconds < 0) throw std::invalid_argument("--seconds needs a number, such as 2.5");
        } else if (argument == "--shot")
            options.shot = next();
        else if (argument == "--size") {
            // "1280x768" fills both numbers, "1280" just one, which is refused. The text from
            // next() lives until the whole condition is decided, so the pointer into it holds.
            if (std::sscanf(next().c_str(), "%dx%d", &options.width, &options.height) != 2 || options.width < 1 || options.height < 1)
                throw std::invalid_argument("a size looks like 1280x768");
            options.hasOwnSize = true;
        } else if (argument.find("://") != argument.npos)
            options.link = argument;
        else if (argument.find('=') != argument.npos)
            options.launchParameters.push_back(arguments[i]);
        else
            throw std::invalid_argument("unknown: " + std::string(argument));
    }
    return options;
}

// The loop counts in milliseconds: 2.5 seconds advance it by 2500. The picture is painted once,
// after all that time.
void playHeadless(const Options& options) {
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Painter painter(*game.stage, options.width, options.height);
    if (!options.link.empty()) Application::current().invoke(INVOKED_BY_LINK, {options.link});
    loop.advance(options.seconds * 1000);
    painter.paint();
    if (!options.shot.empty()) savePicture(painter, options.shot);
}

constexpr int ICON_SIZE = 64;

// Finds the reminder beside the running program, wherever it was started from: /opt/game/torvane
// leads to /opt/game/reminder.
Ref<LocalNotifications> desktopNotifications() {
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    return make<DesktopNotifications>(Store::folder(), program.parent_path() / "reminder", program);
}

void play(const Options& options) {
    Loop loop;
    LocalNotifications::use(desktopNotifications());
    Game game(LocalServer::Ports::Fixed);
    // A size that was asked for is kept to the pixel. Otherwise a desktop scale of 1.5 makes
    // 1280x768 a window of 1920x1152.
    const double scale = options.hasOwnSize ? 1 : desktopScale();
    const auto window = make<Window>(game.stage, "Torvane", int(options.width * scale), int(options.height * scale));
    const auto icon = make<Picture>(ICON_SIZE, ICON_SIZE);
    icon->draw(*makeClip("gameIcon"));
    window->setIcon(*icon);
    Application::current().follow(*window);
    LocalNotifications::current().on(NOTIFICATION_TAPPED, window.get(), &Window::comeToFront);
    openSoundDevice();
    if (!options.link.empty()) Application::current().invoke(INVOKED_BY_LINK, {options.link});
    if (options.seconds > 0) after(options.seconds, game.client.get(), [] { Application::current().exit(); });
    loop.run();
    // The window and its painter are still there after the loop, as they go when this method
    // returns.
    if (!options.shot.empty()) savePicture(window->painter(), options.shot);
    closeSoundDevice();
    // Lets go of the notifications while the window, the game and the loop still exist; those are
    // destroyed after this, in the reverse order of their making.
    LocalNotifications::use(nullptr);
}
}

int main(int count, char** arguments) {
    try {
        const Options options = readOptions({arguments, size_t(count)});
        if (options.wantsHelp) {
            std::cout << HELP;
            return 0;
        }
        // Has to be set before either way of playing makes its Game.
        KrvClientLaunchVars::programParameters = KrvClientLaunchVars::parseArguments(options.launchParameters);
        const auto& parameters = KrvClientLaunchVars::programParameters;
        if (parameters.contains("port") && !parameters.contains("server"))
            throw std::invalid_argument("port alone isn't enough: server=FOLDER is missing, which has the server's certificate");
        options.isHeadless ? playHeadless(options) : play(options);
    } catch (const std::invalid_argument& error) {
        // This handler has to stand before the one for std::exception, from which invalid_argument
        // derives and which would otherwise take it without showing the help.
        std::cerr << error.what() << "\n\n" << HELP;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << (Store::hasRoom() ? "" : "\nThe disk is full: make some room and start the game again.") << std::endl;
        return 1;
    }
}
