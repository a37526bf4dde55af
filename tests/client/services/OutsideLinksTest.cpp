/*
 * Checks the client's ways out: pages and mails handed to a browser, flag pictures fetched from an
 * image host, and the platform's question for a rating. Each test puts its own fake in place,
 * drives OutsideLinks and reads what the fake has noted. At its end it puts the former state back,
 * because these places are static and would be seen by the tests that follow.
 */
#include "client/services/OutsideLinks.h"
#include "client/account/PlayerAccount.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/device/AppRating.h"
#include "runtime/device/Application.h"
#include "runtime/device/Browser.h"
#include "runtime/display/Picture.h"
#include "runtime/net/HttpServer.h"
#include "runtime/text/TextField.h"
#include "tests/client/LinkedClient.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;

struct OutsideLinksTest : testing::Test, LinkedClient {
    Data& data = *Data::gi();
};

TEST_F(OutsideLinksTest, linksAndMailsOpenOutside) {
    struct Links final : Browser {
        bool open(const std::string& link) override {
            opened.push_back(link);
            return isThere;
        }
        std::vector<std::string> opened;
        bool isThere = true;
    };
    const auto links = make<Links>();
    Browser::use(links);
    data.outsideLinks->goToDownloadOldClintPage();
    data.outsideLinks->emailTorvane();
    EXPECT_THAT(links->opened,
                ElementsAre("https://www.example.com/android_beta",
                            "mailto:support@orvelle.example?subject=Video%20for%20YouTube%20channel&body=Hello%20Torvane%20team%2C"));
    // When the browser reports failure, the client shows the address in its confirmation screen
    // instead.
    links->isThere = false;
    data.outsideLinks->openTermsOfUse();
    const TextField& message = KrScreensManager::gi()->screenConfirmation()->child("txtNotification");
    EXPECT_THAT(message.text(), testing::HasSubstr("https://www.example.com/tos/")) << "for a browser elsewhere";
    Browser::use(nullptr);
}

TEST_F(OutsideLinksTest, aFlagIsLoadedOnceForEverybody) {
    std::vector<std::string> targets;
    const auto host = make<HttpServer>([&](const Ref<IncomingRequest>& request) {
        targets.push_back(request->target);
        request->answer({.type = "image/png", .body = Picture(17, 12).png()});
    });
    const std::string usualHost = std::exchange(OutsideLinks::imageHost, host->address() + "/");
    // DE and de lead to one address in lower case, so the three calls made before the loop runs
    // share a single request. The two flags still held get their picture when the answer comes,
    // the late one at once.
    const auto early = data.outsideLinks->getAvatarImage("DE"), alsoEarly = data.outsideLinks->getAvatarImage("de");
    data.outsideLinks->getAvatarImage("de"); // gone before its picture is there
    EXPECT_EQ(early->childCount(), 0);
    client.loop.settle();
    const auto late = data.outsideLinks->getAvatarImage("de");
    for (const auto& flag : {early, alsoEarly, late}) EXPECT_EQ(flag->childCount(), 1);
    EXPECT_THAT(targets, ElementsAre("/Misc/flags/de.png"));
    OutsideLinks::imageHost = usualHost;
}

TEST_F(OutsideLinksTest, theServerLearnsWhetherThePlayerRates) {
    struct Rating final : AppRating {
        bool isSupported() const override { return true; }
        // Reports ready within setUp, so the first call of rateBox_initializeAndDisplay already
        // gets as far as ask.
        void setUp(const std::string&) override { tell(RATING_READY); }
        void countLaunch() override { ++launches; }
        void ask() override { ++questions; }
        int launches = 0, questions = 0;
    };
    const auto rating = make<Rating>();
    AppRating::use(rating);
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 20);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
    data.outsideLinks->rateBox_initializeAndDisplay();
    // Empties the list of sent commands, so the check at the end sees just the two status
    // messages.
    requests();
    EXPECT_EQ(rating->questions, 1);
    Application::current().invoke(INVOKED_NORMALLY, {});
    EXPECT_EQ(rating->launches, 1);

    rating->dispatch(RATING_POSTPONED);
    EXPECT_TRUE(data.outsideLinks->userDeclinedRatingForThisSession);
    EXPECT_EQ(data.myProfile()->account->rateStatus, "D");
    // Postponing has set the flag for this session, yet this direct call asks again. The account
    // keeps D for postponed and X for declined, and each of them is sent to the server.
    data.outsideLinks->rateBox_initializeAndDisplay();
    EXPECT_EQ(rating->questions, 2);
    rating->dispatch(RATING_DECLINED);
    EXPECT_EQ(data.myProfile()->account->rateStatus, "X");
    EXPECT_THAT(requests(), ElementsAre("KRV_LOBBY_SET_RATE_STATUS", "KRV_LOBBY_SET_RATE_STATUS"));
    AppRating::use(nullptr);
}
}
