#include "client/kit/buttons/KrButton.h"
#include "client/screens/ScreenTable.h"
#include "client/screens/TouchTable.h"
#include "runtime/display/Graphics.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {
bool knows(const KrBaseScreen& screen, const std::string& member) { return screen.knowsMember(member.substr(0, member.find('.'))); }

struct ScreenNames : testing::Test {
    TestClient client;
    KrScreensManager& screens = client.screens();
};

/// Touches find members and operations by text. This holds every screen class of the program against what the touch table says of it.
TEST_F(ScreenNames, inTheTouchTableExist) {
    client.waitForBlackScreen();
    for (const std::string_view name : allScreens()) {
        const ScreenTouches* touches = touchesOf(name);
        if (!touches) continue;
        screens.addScreen(name);
        const auto screen = screens.getScreen(name);
        if (dynamic_cast<KrScreenPlain*>(screen.get()) || dynamic_cast<NotingScreen*>(screen.get())) continue;
        for (const Touchable& thing : touches->things) {
            if (thing.isOptional) continue;
            EXPECT_TRUE(knows(*screen, thing.name)) << name << " has no member " << thing.name;
            for (const TouchOperation* operation : {&thing.click, &thing.press, &thing.tooltip}) {
                const auto receiver = operation->screen.empty() ? screen : Ref<KrBaseScreen>(); // others are asked when they are there
                const bool isFound = !receiver || operation->name.empty() || receiver->has(operation->name);
                EXPECT_TRUE(isFound) << name << " has no operation " << operation->name;
            }
        }
        EXPECT_TRUE(touches->released.empty() || screen->has(touches->released)) << name << " has no operation " << touches->released;
        screens.removeScreen(name);
    }
}

std::string readFile(const std::filesystem::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}
template<class Use> void forEachMatch(const std::string& text, const char* pattern, const Use& use) {
    const std::regex expression(pattern);
    for (auto match = std::sregex_iterator(text.begin(), text.end(), expression); match != std::sregex_iterator(); ++match) use(*match);
}

/// The compiler can't see what one screen calls another by: a misspelt name would show only when somebody taps there.
TEST_F(ScreenNames, inTheProgramsCallsExist) {
    std::map<std::string, std::string> names;
    forEachMatch(readFile("client/screens/ScreenNames.h"), R"re((SCR_\w+) = "(\w+)")re",
                 [&](const auto& match) { names[match[1]] = match[2]; });
    std::map<std::string, std::set<std::string>> called;
    for (const auto& file : std::filesystem::recursive_directory_iterator("client"))
        if (file.path().extension() == ".cpp")
            forEachMatch(readFile(file.path()), R"re((?:tell|tellIfOpened|ask<\w+>)\(\s*(SCR_\w+),\s*"(\w+)")re",
                         [&](const auto& match) { called[names.at(match[1])].insert(match[2]); });
    EXPECT_GT(called.size(), 20u);
    client.waitForBlackScreen();
    for (const auto& [name, operations] : called) {
        const auto screen = makeScreen("KrS" + name.substr(1)); // nothing for those that aren't built yet
        if (!screen || dynamic_cast<KrScreenPlain*>(screen.get())) continue;
        for (const std::string& operation : operations) EXPECT_TRUE(screen->has(operation)) << name << "." << operation;
    }
}

TEST_F(ScreenNames, thatDontExistAreErrors) {
    screens.addScreen(SCR_POPUP);
    EXPECT_THROW(screens.tell(SCR_POPUP, "OKCliked"), std::logic_error);
    screens.addScreen(SCR_NEWS);
    EXPECT_NO_THROW(screens.tell(SCR_NEWS, "whatever")) << "plain panels stand for what doesn't exist yet";
}
}
