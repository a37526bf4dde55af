#include "client/kit/buttons/KrButton.h"
#include "client/screens/ScreenTable.h"
#include "client/screens/TouchTable.h"
#include "runtime/display/Graphics.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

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

TEST_F(ScreenNames, thatDontExistAreErrors) {
    screens.addScreen(SCR_POPUP);
    EXPECT_THROW(screens.tell(SCR_POPUP, "OKCliked"), std::logic_error);
    screens.addScreen(SCR_NEWS);
    EXPECT_NO_THROW(screens.tell(SCR_NEWS, "whatever")) << "plain panels stand for what doesn't exist yet";
}
}
