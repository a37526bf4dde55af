/*
 * Takes the real welcome screens through a whole client: from the greeting to the first screen of
 * the game, back to the login, through the choice of services, and down to the restart countdown.
 * Screens that only need to be opened are replaced by ones that note what they are told. The tests
 * steer by operations sent to a screen, by touches at fixed places and by ticks. Transitions run
 * behind the black screen, so a test waits for it before it looks at what is open. Several
 * settings are static and are put back at the end of a test that changes them.
 */
#include "client/account/InstallationData.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/LoginServices.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/kit/buttons/KrButton.h"
#include "client/mech/view/KrMechView.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/ReturnToLogin.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopSettings.h"
#include "client/staff/StaffSettings.h"
#include "runtime/net/CertificateAuthority.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/HttpServer.h"
#include "runtime/text/TextField.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
using testing::ElementsAre;

/// Has loaded the extra assets at once.
struct Download final : KrBaseScreen {
    // The screen is told its callback by name, and calls it right away. It removes itself first,
    // so whatever the callback opens doesn't find it still there.
    Download() { handler("setCallback", &Download::setCallback); }
    void setCallback(Answer<> complete) {
        removeMe();
        complete();
    }
};

/// The welcome background is open, and nobody logs in by itself.
struct WelcomeScreens : testing::Test {
    WelcomeScreens() {
        client.waitForBlackScreen();
        const auto extension = Store::cacheFolder() / "generalLibraryExtension7200.zip";
        // copy_file() makes no folders, and without overwrite_existing it would fail on the copy
        // that an earlier test has left.
        std::filesystem::create_directories(extension.parent_path());
        std::filesystem::copy_file("build/libraries/generalLibraryExt.zip", extension, std::filesystem::copy_options::overwrite_existing);

        // Opened anew as after a logout, which keeps the screen from logging in by itself. The
        // mark is taken back afterwards, so that the tests start without it.
        data.loginData->logOutClicked = true;
        screens.removeScreen(SCR_WELCOME_BACKGROUND);
        screens.addScreen(SCR_WELCOME_BACKGROUND);
        data.loginData->logOutClicked = false;
        client.loop.advance(600);
        client.loop.settle();
        // With both the same there is no other language to propose, and the choice appears at
        // once.
        data.recommendedLanguageID = data.languageID;
        // The name contains a tag on purpose: the greeting has to show it as plain text.
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Iron<B>clad", 5);
        profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
    }
    KrPlayerProfile& profile() { return *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]; }
    void tellWelcome(std::string_view operation) { screens.tell(SCR_WELCOME_BACKGROUND, operation); }
    std::string textOf(std::string_view screen, std::string_view field) {
        return dynamic_cast<TextField&>(*client.screen(screen).getMember(field)).text();
    }
    /// The player's data is there, and the greeting is over.
    void logIn() {
        KrLoginManager::gi()->endLoginFlow();
        tellWelcome("showWelcomeBack");
        // The greeting lasts about 45 ticks. After that the way leads on to gifts, a mission or
        // the main menu.
        client.tick(45);
    }

    // Members are built in the order written. These classes are registered before the client
    // starts, and the background after it but before the constructor's body opens that screen.
    const ScreenClass<NotingScreen> login{"KrScreenWelcomeLogin"}, streak{"KrScreenDailyLoginStreakBonus"}, menu{"KrScreenMainMenu"},
        baseMap{"KrScreenMissionBaseMap"}, topBar{"KrScreenTopBar"}, registration{"KrScreenRegister"};
    const ScreenClass<Download> download{"KrScreenLoadExternalLibrary"};
    TestClient client;
    const ScreenClass<KrScreenWelcomeBackground> background;
    KrScreensManager& screens = client.screens();
    KrDataManager& data = *KrDataManager::gi();
};

// The way to the first screen.

TEST_F(WelcomeScreens, leadThroughTheGiftsToTheRunningMission) {
    // A reward that is set makes the bonus screen the first stop; the mission comes only after it.
    data.shopSettings->dailyLoginStreakBonus.reward = make<KrRewardData>();
    profile().campaign->missionID = 7;
    KrLoginManager::gi()->endLoginFlow();
    tellWelcome("showWelcomeBack");
    EXPECT_THAT(textOf(SCR_CONFIRMATION, "txtNotification"), testing::EndsWith("Welcome back\nIron<B>clad"));
    // Ticks under the cover don't count towards the greeting. It needs its full time afterwards:
    // 44 ticks aren't enough, two more are.
    screens.screenBlack()->activateBlackScreen();
    client.waitForBlackScreen();
    client.tick(44);
    EXPECT_FALSE(screens.isScreenOpened(SCR_DAILY_LOGIN_STREAK_BONUS)) << "the greeting can't be read under the cover";
    client.tick(2);
    ASSERT_TRUE(screens.isScreenOpened(SCR_DAILY_LOGIN_STREAK_BONUS));

    // Without the reward the next step passes over the bonus and asks for the mission, while the
    // player sees a message to wait.
    data.shopSettings->dailyLoginStreakBonus.reward = nullptr;
    screens.removeScreen(SCR_DAILY_LOGIN_STREAK_BONUS);
    tellWelcome("welcomeBackHandlerSub");
    EXPECT_EQ(screens.screenConfirmation()->getQuestionOrNotificationType(), "pleaseWait");
    tellWelcome("gotOnlineMissionData");
    EXPECT_GE(screens.screenBlack()->alpha(), 0.75) << "the title picture would flash up";
    client.waitForBlackScreen();
    EXPECT_TRUE(screens.isScreenOpened(SCR_MISSION_BASE_MAP));
    EXPECT_FALSE(screens.isScreenOpened(SCR_WELCOME_BACKGROUND));
}

TEST_F(WelcomeScreens, leadASubscriberOnOnceTheTokensAreClaimed) {
    // The tokens to claim put the status screen between the greeting and the main menu.
    data.vipAccountData->notifyVIPAccountUpdated(2e9, make<KrRewardData>());
    logIn();
    ASSERT_TRUE(screens.isScreenOpened(SCR_VIP_SUBSCRIPTION_STATUS));
    screens.tell(SCR_VIP_SUBSCRIPTION_STATUS, "backClicked");
    client.waitForBlackScreen();
    EXPECT_FALSE(screens.isScreenOpened(SCR_VIP_SUBSCRIPTION_STATUS));
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU));
    EXPECT_TRUE(data.vipAccountData->isVIPAccountActive());
    data.vipAccountData->forgetPlayer();
    EXPECT_FALSE(data.vipAccountData->isVIPAccountActive()) << "the next player hasn't subscribed";
}

TEST_F(WelcomeScreens, goOnWhenTheServerHasNoSuchMission) {
    profile().campaign->missionID = 7;
    logIn();
    EXPECT_TRUE(screens.isScreenOpened(SCR_CONFIRMATION));
    // No event follows from this. The waiting screen has to notice by itself within the next ticks
    // that the mission is gone, close the message and lead to the menu.
    profile().campaign->clearMissionData(); // all that the refusal does
    client.tick(2);
    client.waitForBlackScreen();
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION));
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU));
}

TEST_F(WelcomeScreens, dontLeadIntoTheGameAfterALogout) {
    logIn();
    // The cover is already closing on the way into the game. The logout has to win over this
    // transition, or the main menu would open above the login.
    EXPECT_TRUE(screens.screenBlack()->isActive());
    data.loginData->logOutClicked = true;
    screens.screenBlack()->activateBlackScreen({}, true); // by a battle, say
    screens.returnToLogin->forceBackToLoginScreenSub();
    client.waitForBlackScreen();
    EXPECT_FALSE(screens.isScreenOpened(SCR_MAIN_MENU));
    EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_NEW_EXISITNG));
}

TEST_F(WelcomeScreens, dontLieUnderWhatAPlayerHadOpenBeforeTheLogout) {
    logIn();
    client.waitForBlackScreen();
    screens.addScreen(SCR_ITEM_CARDS);
    // Closes the player's screens within the call, without waiting for a cover.
    screens.returnToLogin->forceBackToLoginScreenSub();
    EXPECT_FALSE(screens.isScreenOpened(SCR_ITEM_CARDS));
}

TEST_F(WelcomeScreens, dontKeepThePlayerWhenTheLinkGoesOnTheWay) {
    logIn();
    // The link is lost while the way to the menu is under way. The menu opens all the same, with
    // the sign for reconnecting on it until the login is done.
    KrLoginManager::gi()->startSilentReLoginFlow();
    client.waitForBlackScreen();
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU));
    EXPECT_TRUE(screens.isScreenOpened(SCR_RECONNECTING));
    KrLoginManager::gi()->endLoginFlow();
    EXPECT_FALSE(screens.isScreenOpened(SCR_RECONNECTING));
}

TEST_F(WelcomeScreens, showAGuestTheOpeningSequenceFirst) {
    // Keeps the answer instead of giving it, so the test decides when the sequence is over.
    struct Sequence final : KrBaseScreen {
        Sequence() { handler("startAnimation", &Sequence::startAnimation); }
        void startAnimation(Answer<> done) { ended = done; }
        Answer<> ended;
    };
    const ScreenClass<Sequence> sequence("KrScreenCampaignOpeningSequence");
    const ScreenClass<NotingScreen> workshop("KrScreenWorkshop"), cards("KrScreenItemCards");
    tellWelcome("playingAsGuest");
    client.loop.settle();
    ASSERT_TRUE(screens.isScreenOpened(SCR_CAMPAIGN_OPENING_SEQUENCE));
    EXPECT_FALSE(screens.isScreenOpened(SCR_WELCOME_BACKGROUND));
    // Ends the sequence. Only this leads into the workshop.
    dynamic_cast<Sequence&>(client.screen(SCR_CAMPAIGN_OPENING_SEQUENCE)).ended();
    EXPECT_TRUE(screens.isScreenOpened(SCR_WORKSHOP));
    EXPECT_TRUE(screens.isScreenOpened(SCR_ITEM_CARDS)) << "with the first parts";
}

// The login.

TEST_F(WelcomeScreens, askForThePasswordOnlyWhereThereIsAnAccount) {
    const struct {
        // A service with a password of its own opens the form; Facebook leads to the general
        // choice.
        std::string_view service, opened;
    } cases[]{{LoginServices::TORVANE, SCR_WELCOME_LOGIN}, {LoginServices::FACEBOOK, SCR_WELCOME_NEW_EXISITNG}};
    for (const auto& [service, opened] : cases) {
        data.installationData->setLastLoginService(service);
        NotingScreen::takeNotes();
        data.loginData->logOutClicked = true;
        // Refreshed twice, as the saved password may be removed only once for each logout.
        tellWelcome("refreshScreen");
        tellWelcome("refreshScreen");
        EXPECT_TRUE(screens.isScreenOpened(opened)) << service;
        const auto notes = NotingScreen::takeNotes();
        // The comparison gives true or false, which stand for a count of 1 or 0.
        EXPECT_EQ(std::ranges::count(notes, "WelcomeLogin.removeSavedPassword"), opened == SCR_WELCOME_LOGIN) << "once";
        screens.removeScreen(opened);
    }
}

TEST_F(WelcomeScreens, tellWhatServerAnswers) {
    const CertificateAuthority authority;
    // The server's certificate comes from an authority made for this test, so it has to be trusted
    // before the first request.
    HttpRequest::trust(authority.certificate());
    // The server reads this anew for every request, so each case only has to change the text. It
    // is declared before the server and so outlives it.
    std::string answer;
    const auto server = make<HttpServer>(
        [&](const Ref<IncomingRequest>& request) {
            EXPECT_EQ(request->target, "/api/server_info.php");
            request->answer({.body = {answer.begin(), answer.end()}});
        },
        0, authority.identity());
    // Only host and port are kept, without the scheme.
    KrDomainResolver::webDomain = server->address().substr(std::string_view("https://").size());
    EXPECT_EQ((tellWelcome("refreshScreen"), textOf(SCR_WELCOME_BACKGROUND, "txtVersion")), "7610");
    // A name in "info" takes the place of the address. An empty body counts as an error, while one
    // that isn't JSON leaves the text at "loading".
    const std::pair<const char*, const char*> cases[]{{R"({"ip": "10.0.0.5", "info": ""})", "7610 ip: 10.0.0.5:dynamic:944"},
                                                      {R"({"ip": "10.0.0.5", "info": "blue"})", "7610 @blue:dynamic:944"},
                                                      {"", "7610 err:dynamic:944"},
                                                      {"<html>", "7610 loading"}};
    for (const auto& [body, expected] : cases) {
        answer = body;
        // The touch starts the request, and the text says "loading" until the loop has brought the
        // answer.
        client.touch({20, 465});
        EXPECT_EQ(textOf(SCR_WELCOME_BACKGROUND, "txtVersion"), "7610 loading");
        client.loop.settle();
        EXPECT_EQ(textOf(SCR_WELCOME_BACKGROUND, "txtVersion"), expected);
    }
    // The domain is static and would stay for the tests that follow.
    KrDomainResolver::webDomain = "localhost";
}

TEST_F(WelcomeScreens, letMechsDropInAndTease) {
    const auto& holder = dynamic_cast<Container&>(*client.open(SCR_WELCOME_NEW_EXISITNG).getMember("mcMechsHolder"));
    const auto mech = [&](int number) -> KrMechView& { return dynamic_cast<KrMechView&>(*holder.childAt(number)); };
    // Tells whether the animations change exactly on the last of these ticks: it goes to the one
    // before, notes them and takes one more step.
    const auto changes = [&](int number, int ticks) {
        client.tick(ticks - 1);
        const auto before = mech(number).getActiveAnimations();
        client.tick();
        return mech(number).getActiveAnimations() != before;
    };
    // The first mech appears on the fourth tick, the second ten later, on the fourteenth.
    client.tick(3);
    EXPECT_FALSE(mech(0).isVisible());
    client.tick();
    EXPECT_TRUE(mech(0).isVisible());
    client.tick(9);
    EXPECT_FALSE(mech(1).isVisible());
    client.tick();
    EXPECT_TRUE(mech(1).isVisible());

    screens.screenBlack()->activateBlackScreen();
    client.waitForBlackScreen(); // doesn't count
    client.tick(0);
    // The first change is due on tick 200 after opening, and 14 have passed. From then on the two
    // take turns every 100 ticks: the second mech at 300, the first again at 400.
    EXPECT_TRUE(changes(0, 200 - 14));
    EXPECT_TRUE(changes(1, 100));
    EXPECT_TRUE(changes(0, 100));
}

TEST_F(WelcomeScreens, proposeTheLanguageOfTheDevice) {
    data.recommendedLanguageID = KrLanguageManager::LANGUAGE_GERMAN;
    KrBaseScreen& choice = client.open(SCR_WELCOME_NEW_EXISITNG);
    const auto& mechs = dynamic_cast<Container&>(*choice.getMember("mcMechsHolder"));
    EXPECT_EQ(mechs.childCount(), 0) << "they wait for the answer";
    const Node& panel = *choice.getMember("mcSwitchToSpecificLanguagePanel");
    // The place is given within the panel and converted, so it holds wherever the panel lies.
    client.touch(panel.toGlobal({200, 40}));
    client.loop.advance(400);
    EXPECT_EQ(data.languageID, KrLanguageManager::LANGUAGE_GERMAN);
    // Once the language is chosen the mechs are made, both of them.
    EXPECT_EQ(mechs.childCount(), 2);
}

TEST_F(WelcomeScreens, showTheDebuggersButtonToWhoKnowsTheTaps) {
    // '1' taps the upper area and any other character the lower one. The taps of several calls add
    // up.
    const auto tap = [&](std::string_view areas) {
        for (const char area : areas) client.touch({50, area == '1' ? 50. : 180.});
        return screens.btnDebugger->isVisible();
    };
    EXPECT_FALSE(tap("1221")) << "without a setting nothing does";
    StaffSettings::ours().debuggerTaps = "1221";
    // Together with the next tap this makes 2, 1, 2, 2, 1. Only the last four have to match
    // "1221", so a wrong start does no harm.
    EXPECT_FALSE(tap("2122"));
    EXPECT_TRUE(tap("1"));
    // These settings are shared by the whole program, so they are emptied for the next test.
    StaffSettings::ours() = {};
}

// The login services.

TEST_F(WelcomeScreens, offerServicesForEachPurpose) {
    // "after" is the screen that is open once the player has gone back, where empty means neither
    // of the two. "service" is the one that a touch on the service opens, which is the login for
    // those who have an account and the registration for the others.
    const struct {
        std::string_view flow;
        const char *titleField, *title, *bottom;
        std::string_view after, service;
    } cases[]{
        {LoginAsFlowTypes::NOT_CONNECTED, "txtTitle", "ALREADY HAVE AN ACCOUNT?", "Trouble logging in? CONTACT SUPPORT",
         SCR_WELCOME_NEW_EXISITNG, SCR_WELCOME_LOGIN},
        {LoginAsFlowTypes::SAVE_PROGRESS, "txtTitleBig", "SAVE YOUR PROGRESS!", "Continue as guest >", SCR_WELCOME_LOGIN_AS, SCR_REGISTER},
        {LoginAsFlowTypes::GUEST, "txtTitle", "REGISTER FOR FREE!", "Trouble logging in? CONTACT SUPPORT", "", SCR_REGISTER},
    };
    for (const auto& [flow, titleField, title, bottom, after, service] : cases) {
        KrLoginManager::gi()->startLoginAsFlow(flow);
        EXPECT_EQ(textOf(SCR_WELCOME_LOGIN_AS, titleField), title);
        EXPECT_EQ(textOf(SCR_WELCOME_LOGIN_AS, "txtBottom"), bottom);
        // Who is asked to save the progress has no way back; even the operation itself leaves the
        // screen open.
        EXPECT_EQ(client.screen(SCR_WELCOME_LOGIN_AS).getMember("btnBack")->isVisible(), flow != LoginAsFlowTypes::SAVE_PROGRESS);
        screens.tell(SCR_WELCOME_LOGIN_AS, "backClicked");
        EXPECT_EQ(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS), after == SCR_WELCOME_LOGIN_AS);
        EXPECT_EQ(screens.isScreenOpened(SCR_WELCOME_NEW_EXISITNG), after == SCR_WELCOME_NEW_EXISITNG);

        // The second half opens the flow anew, so nothing that the way back has left may lie over
        // it.
        screens.removeScreen(SCR_WELCOME_LOGIN_AS);
        screens.removeScreen(SCR_WELCOME_NEW_EXISITNG);
        KrLoginManager::gi()->startLoginAsFlow(flow);
        client.touch({400, 290});
        EXPECT_TRUE(screens.isScreenOpened(service)) << flow;
        EXPECT_FALSE(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS));
        screens.removeScreen(service);
    }
}

TEST_F(WelcomeScreens, warnGuestsWhoDontSaveTheirProgress) {
    KrLoginManager& login = *KrLoginManager::gi();
    login.startLoginAsFlow(LoginAsFlowTypes::SAVE_PROGRESS);
    // This touches the line at the bottom, "Continue as guest >", which leads to the warning
    // first.
    client.touch({400, 440});
    ASSERT_TRUE(screens.isScreenOpened(SCR_WELCOME_LOGIN_WARNING));
    // The right button of the warning returns to the services, with the purpose of the flow kept.
    // The left one, touched below, gives up saving and sets the flow to NONE.
    client.touch({500, 355});
    EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS)) << "registers after all";
    EXPECT_EQ(login.loginAsFlowType(), LoginAsFlowTypes::SAVE_PROGRESS);
    client.touch({400, 440});
    client.touch({290, 355});
    EXPECT_FALSE(screens.isScreenOpened(SCR_WELCOME_LOGIN_WARNING));
    EXPECT_EQ(login.loginAsFlowType(), LoginAsFlowTypes::NONE);
}

// The restart.

TEST_F(WelcomeScreens, countDownToTheRestart) {
    const auto timer = [this] { return textOf(SCR_SERVER_RESTART_COUNTDOWN, "txtTimer"); };
    // 90061 seconds are 86400 + 3600 + 60 + 1, one of each unit. Days and hours are left out when
    // there are none: 3725 starts with the hours, 125 with the minutes.
    const std::pair<double, const char*> times[]{{90061, "1:01:01:01"}, {3725, "01:02:05"}, {125, "02:05"}};
    for (const auto& [seconds, expected] : times) {
        data.programSettings->serverRestartTimeDisplay = data.currentTime() + seconds;
        client.open(SCR_SERVER_RESTART_COUNTDOWN);
        EXPECT_EQ(timer(), expected);
    }
    // Once the time is over the timer doesn't count below zero but blinks, changing each second
    // between nothing and "00:00".
    data.programSettings->serverRestartTimeDisplay = data.currentTime() - 5;
    std::vector<std::string> shown;
    for (int second = 0; second < 4; ++second) {
        client.loop.advance(1000);
        shown.push_back(timer());
    }
    EXPECT_THAT(shown, ElementsAre("", "00:00", "", "00:00"));
    // 0 means that no restart is planned, and the screen closes itself at the next second.
    data.programSettings->serverRestartTimeDisplay = 0;
    client.loop.advance(1000);
    EXPECT_FALSE(screens.isScreenOpened(SCR_SERVER_RESTART_COUNTDOWN));
}
}
