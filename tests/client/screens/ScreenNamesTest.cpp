/*
 * Checks names that the compiler can't: members and operations of screens are looked up by text,
 * so a misspelt one would fail only when it is used. One test opens the screens and compares them
 * with the touch table, another searches the client's sources for calls by name and asks the
 * screen classes whether they have such an operation. The last one makes sure that unknown names
 * throw instead of being ignored. The sources are read by relative paths, so the tests have to run
 * from the directory that contains "client".
 */
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/ScreenClass.h"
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
// Just the part before the first dot has to be a member: for "a.b" the screen is asked for "a". A
// name without a dot is used whole.
bool knows(const KrBaseScreen& screen, const std::string& member) { return screen.knowsMember(member.substr(0, member.find('.'))); }

std::string contentOf(const std::filesystem::path& file) {
    // A file that can't be opened gives an empty string, not an error.
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// "SCR_NEWS" and its like with the names that they stand for.
std::map<std::string, std::string> screenConstants() {
    std::map<std::string, std::string> names;
    const std::string header = contentOf("client/screens/ScreenNames.h");
    // The first group is the constant and the second its value, which become key and value of the
    // map.
    const std::regex constant(R"re((SCR_\w+) = "(\w+)")re");
    for (std::sregex_iterator found(header.begin(), header.end(), constant), end; found != end; ++found) names[(*found)[1]] = (*found)[2];
    return names;
}

struct ScreenNames : testing::Test {
    ScreenNames() { // whom some screens show at once
        KrDataManager& data = *KrDataManager::gi();
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
    }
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
        if (dynamic_cast<SilentScreen*>(screen.get()) || dynamic_cast<NotingScreen*>(screen.get())) continue;
        for (const Touchable& thing : touches->things) {
            if (thing.isOptional) continue;
            EXPECT_TRUE(knows(*screen, thing.name)) << name << " has no member " << thing.name;
            for (const TouchOperation* operation : {&thing.click, &thing.press, &thing.tooltip}) {
                // An operation without a screen belongs to the screen under test. With another
                // screen named, the receiver stays null and the check passes.
                const auto receiver = operation->screen.empty() ? screen : Ref<KrBaseScreen>(); // others are asked when they are there
                const bool isFound = !receiver || operation->name.empty() || receiver->has(operation->name);
                EXPECT_TRUE(isFound) << name << " has no operation " << operation->name;
            }
        }
        EXPECT_TRUE(touches->released.empty() || screen->has(touches->released)) << name << " has no operation " << touches->released;
        screens.removeScreen(name);
    }
}

/// So do screens among each other: `tell(SCR_NEWS, "backClicked")`. A wrong name would be an error only when it is called.
TEST_F(ScreenNames, ofOperationsThatTheSourcesCallExist) {
    client.waitForBlackScreen();
    const auto names = screenConstants();
    std::map<std::string, std::set<std::string>> called;
    // Finds calls that name the screen by its constant and the operation by a literal. Names put
    // together at run time don't match and aren't checked.
    const std::regex call(R"re(\b(?:tell|tellIfOpened|ask<[^>]*>)\((SCR_\w+),\s*"(\w+)")re");
    for (const auto& entry : std::filesystem::recursive_directory_iterator("client")) {
        if (entry.path().extension() != ".cpp") continue;
        const std::string source = contentOf(entry.path());
        for (std::sregex_iterator found(source.begin(), source.end(), call), end; found != end; ++found)
            called[names.at((*found)[1])].insert((*found)[2]);
    }
    // Without this the test would pass if the pattern matched nothing at all.
    EXPECT_GT(called.size(), 40u);
    for (const auto& [name, operations] : called) {
        // Turns a screen's name into that of its class: "screenNews" loses its "s" and becomes
        // "KrS" + "creenNews", or "KrScreenNews".
        const auto screen = makeScreen("KrS" + name.substr(1));
        if (!screen || dynamic_cast<SilentScreen*>(screen.get()) || dynamic_cast<NotingScreen*>(screen.get())) continue;
        for (const std::string& operation : operations) EXPECT_TRUE(screen->has(operation)) << name << " has no operation " << operation;
    }
}

TEST_F(ScreenNames, thatDontExistAreErrors) {
    screens.addScreen(SCR_POPUP);
    EXPECT_THROW(screens.tell(SCR_POPUP, "OKCliked"), std::logic_error);
    EXPECT_THROW(screens.addScreen("screenOfNobody"), std::logic_error);
}
}
