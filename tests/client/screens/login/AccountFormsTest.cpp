/*
 * Checks two screens of the login inside a running TestClient: how a failed login is shown, and
 * how the player is asked which of two accounts to keep. Each test opens its screen by its
 * constant, hands it the data directly and then reads members back by name, from the screen or
 * from the confirmation dialog it leads to.
 */
#include "client/managers/KrKeyboardManager.h"
#include "client/managers/KrLoginManager.h"
#include "client/mobiles/buttons/KrButton.h"
#include "client/screens/KrScreenConfirmation.h"
#include "client/screens/login/KrScreenSelectAccount.h"
#include "client/screens/login/KrScreenWelcomeLogin.h"
#include "runtime/text/TextField.h"
#include "tests/client/TestClient.h"

namespace {
struct AccountForms : testing::Test {
    AccountForms() {
        KrKeyboardManager::gi()->setStagePointer(*client.stage);
        client.waitForBlackScreen();
    }
    bool isSeen(KrBaseScreen& screen, std::string_view name) { return screen.getMember(name)->isVisible(); }
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
};
}

TEST_F(AccountForms, showWhyALoginFailed) {
    auto& form = dynamic_cast<KrScreenWelcomeLogin&>(client.open(SCR_WELCOME_LOGIN, false));
    const struct {
        std::string_view error, popUp;
        bool isMarked;
    } cases[]{{"", "", false},
              {"AMFPHP_AUTH_MISMATCH", "", true},
              {"LOGIN_ERROR_PASSWORD", "", true},
              {"You have been banned from this board. Write to the board admin",
               "You have been banned from this game. Write to the board admin", true}};
    // Only whether popUp is empty counts here: an empty one means that SCR_YES_NO_POPUP must stay
    // closed, a filled one that it must be open.
    for (const auto& [error, popUp, isMarked] : cases) {
        data.login_userTriedToLogin = true;
        form.loginFailed(error);
        EXPECT_EQ(isSeen(form, "mcErrorServer"), isMarked) << error;
        EXPECT_EQ(client.screens().isScreenOpened(SCR_YES_NO_POPUP), !popUp.empty()) << error;
    }
}

TEST_F(AccountForms, askWhichPlayerIsKept) {
    client.open(SCR_SELECT_ACCOUNT);
    auto& screen = dynamic_cast<KrScreenSelectAccount&>(client.screen(SCR_SELECT_ACCOUNT));
    // One name looks like markup and the other like a placeholder. Both must come through
    // literally, so the first with level 12 is expected as "<B>Rok (12)".
    screen.setData(Value::object({{"playerID", 1}, {"name", "<B>Rok"}, {"level", 12}}),
                   Value::object({{"playerID", 2}, {"name", "%NAME1%"}, {"level", 3}}));
    // The touch lands in the middle of the button, so the choice goes the way of a real tap.
    const Rect button = screen.getMember("btnUser1")->bounds(nullptr);
    client.touch({button.x + button.width / 2, button.y + button.height / 2});
    client.loop.settle();
    const TextField& question = static_cast<TextField&>(*client.screens().screenConfirmation()->getMember("txtNotification"));
    EXPECT_THAT(question.text(), testing::HasSubstr("<B>Rok (12)"));
    EXPECT_THAT(question.text(), testing::HasSubstr("%NAME1% (3)"));
}
