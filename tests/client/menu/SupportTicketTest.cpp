/*
 * Tests the support form from the check of the mail address to the letter that arrives, and its
 * place among the other screens. The fixture runs a small HTTP server as the support host and
 * opens the form, so a test only fills in fields, calls send() and looks at letters and isOpen().
 * The answer of that server is chosen through status before sending. Other tests cover the
 * diagnostics that are added to a letter, including the log, and the notice of a lost connection,
 * which has to stay hidden while the form or its thanks are shown.
 */
#include "client/menu/SupportTicket.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/PlayerShop.h"
#include "client/utils/OvLogger.h"
#include "runtime/net/HttpServer.h"
#include "runtime/value/Json.h"
#include "tests/client/account/session/TestLogin.h"

#include <gmock/gmock.h>

namespace {
using testing::HasSubstr;
using testing::Not;

size_t linesOf(const std::string& text) { return size_t(std::ranges::count(text, '\n')); }

/// A support that hears letters, and a form that is open.
struct SupportTicket : testing::Test {
    // host is a member, so it already listens when this body runs and its address can be handed
    // over before the form opens.
    SupportTicket() {
        OutsideLinks::supportHost = host->address();
        data.outsideLinks->openSupportForm("Log In Support");
    }
    // supportHost is static and outlives the fixture; without this, later tests would write to a
    // server that has gone.
    ~SupportTicket() override { OutsideLinks::supportHost = OutsideLinks::webSite; }
    // Casting to a reference throws if the member is another kind of node, where a pointer cast
    // would give null.
    TextField& field(std::string_view name) { return dynamic_cast<TextField&>(*client.screen(SCR_SUPPORT_TICKET).getMember(name)); }
    // Settles the loop after the press, so that the request and its answer have passed before a
    // test looks at the outcome.
    void send() {
        client.screen(SCR_SUPPORT_TICKET).getMember("btnSend")->dispatch(HIT);
        client.loop.settle();
    }
    bool isOpen() { return client.screens().isScreenOpened(SCR_SUPPORT_TICKET); }

    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    std::vector<std::string> letters;
    int status = 200;
    // Keeps the letter before answering, so one that status refuses is counted too. The handler
    // uses letters and status, which are declared above it so that they are built earlier and
    // destroyed later.
    const Ref<HttpServer> host = make<HttpServer>([this](const Ref<IncomingRequest>& request) {
        letters.emplace_back(request->body.begin(), request->body.end());
        request->answer({.status = status});
    });
};
}

TEST(MailAddress, isOneThatMailCanBeSentTo) {
    // Only the form is judged: a number in brackets passes even with 999 in it, and a quoted name
    // may hold a space.
    for (const char* address : {"a@b.cd", "first.middle.last@mail.server-1.example", "\"two words\"@b.cd", "me@[999.1.2.3]", "A+b/c@B.CD"})
        EXPECT_TRUE(isMailAddress(address)) << address;
    // The last part of a host needs two characters or more, a bare numeric address needs its
    // brackets, and spaces or line breaks at either end are refused, not trimmed.
    for (const char* address : {"", "a@b", "a@b.c", "a..b@c.de", ".a@b.cd", "a.@b.cd", "a b@c.de", "a@b_c.de", "a@1.2.3.4", " a@b.cd",
                                "a@b.cd ", "a@b.cd\n", "@b.cd", "\"\"@b.cd", "a@b@c.de", "a@.cd", "a@[1.2.3]", "a\u00A0b@c.de"})
        EXPECT_FALSE(isMailAddress(address)) << address;
}

TEST_F(SupportTicket, isWrittenBeforeALoginToo) {
    OvLogger::log("the last line");
    const std::string letter = diagnosticsForSupport();
    // Without a profile the letter has 7 line breaks; with one, as in the lambda below, it has 15.
    EXPECT_EQ(linesOf(letter), 7u) << letter;
    EXPECT_THAT(letter,
                testing::StartsWith("[ Data for support - do not modify ]\nUser ID:0\nUsername:\nPlatform:android \nDevice Data:{"));

    data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Rok", 20);
    data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
    KrPlayerProfile& profile = *data.myProfile();
    const auto status = [&](int32_t spent) {
        profile.shop->tokensSpent = uint32_t(spent);
        const std::string text = diagnosticsForSupport();
        EXPECT_EQ(linesOf(text), 15u);
        return text;
    };
    EXPECT_THAT(status(0), HasSubstr("Flag:0 \nStatus:0 \n"));
    // The status changes between two neighbouring amounts: 6666 spent tokens still give 1, while
    // 6667 give 2.
    EXPECT_THAT(status(6666), HasSubstr("Status:1 \n"));
    EXPECT_THAT(status(6667), HasSubstr("Status:2 \n"));
}

/// The log goes with every letter.
TEST(LogOfALogin, holdsNoSecrets) {
    TestLogin login;
    login.logIn();
    // HasSubstr finds an empty text in any log, so the check below says something only once the
    // login has set an id.
    ASSERT_FALSE(login.data.loginData->sessionID.empty());
    EXPECT_THAT(OvLogger::getLog(), Not(HasSubstr(login.data.loginData->sessionID)));
}

TEST_F(SupportTicket, goesToTheSupportAndIsThankedFor) {
    field("txtInputEmail").setText("nowhere");
    send();
    EXPECT_TRUE(letters.empty());

    field("txtInputEmail").setText("rok@example.com");
    // The address is good now, but a comment of nothing but white space counts as empty; the form
    // then puts the focus where text is needed.
    field("txtInputComment").setText(" \n");
    send();
    EXPECT_TRUE(letters.empty()) << "there is nothing to answer";
    EXPECT_EQ(client.stage->focus(), &field("txtInputComment"));

    field("txtInputComment").setText("Help \"me\"!");
    send();
    ASSERT_EQ(letters.size(), 1u);
    const Value ticket = readJson(letters[0])["ticket"];
    EXPECT_EQ(ticket["subject"], "Log In Support");
    EXPECT_EQ(ticket["requester"]["email"], "rok@example.com");
    EXPECT_THAT(ticket["comment"]["body"].toText(), testing::StartsWith("Help \"me\"!\n\n\n\n\n\n\n\n[ Data"));
    EXPECT_FALSE(isOpen());
    EXPECT_THAT(dynamic_cast<TextField&>(*client.screens().screenConfirmation()->getMember("txtNotification")).text(),
                HasSubstr("Thank you"));
}

TEST_F(SupportTicket, staysWhenTheSupportHasNotTakenIt) {
    // After a refusal the form must keep what was typed. The second send() fills in nothing again,
    // and both attempts count, which makes two letters.
    status = 500;
    field("txtInputEmail").setText("rok@example.com");
    field("txtInputComment").setText("a long story");
    send();
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(field("txtInputComment").text(), "a long story");
    status = 200;
    send();
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(letters.size(), 2u);
}

TEST_F(SupportTicket, liesAboveTheNoticeOfALostLink) {
    // The fixture has already opened a form. It is closed here so that the notice is on the stage
    // first, and the second half of the test takes the opposite order.
    client.screens().removeScreen(SCR_SUPPORT_TICKET);
    client.open(SCR_LOST_CONNECTION);
    data.outsideLinks->openSupportForm("Lost Connection Support");
    EXPECT_FALSE(client.screen(SCR_LOST_CONNECTION).isVisible());
    client.screens().tell(SCR_SUPPORT_TICKET, "backClicked");
    EXPECT_TRUE(client.screen(SCR_LOST_CONNECTION).isVisible());

    client.screens().removeScreen(SCR_LOST_CONNECTION);
    data.outsideLinks->openSupportForm("In Game Torvane Support");
    client.open(SCR_LOST_CONNECTION);
    EXPECT_FALSE(client.screen(SCR_LOST_CONNECTION).isVisible()) << "it waits until the letter is written";
    client.screens().removeScreen(SCR_SUPPORT_TICKET);
    EXPECT_TRUE(client.screen(SCR_LOST_CONNECTION).isVisible());
}

TEST_F(SupportTicket, isThankedForBeforeTheNoticeOfALostLinkComesBack) {
    client.open(SCR_LOST_CONNECTION);
    field("txtInputEmail").setText("rok@example.com");
    field("txtInputComment").setText("lost again");
    send();
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_FALSE(client.screen(SCR_LOST_CONNECTION).isVisible()) << "it would cover the thanks";
    // Only confirming the thanks lets the notice return; closing the form is not enough.
    client.screens().tell(SCR_CONFIRMATION, "confirmClicked");
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(client.screen(SCR_LOST_CONNECTION).isVisible());
}
