/*
 * Tests adverts at two levels: the ads manager, which turns the reports of an ad network into
 * events, and data.adverts, which decides when a player sees an advert and claims the reward for a
 * watched video. A fake network takes the place of the device's; tests dispatch its reports by
 * hand and read what it was asked for. AdNetworkTest listens to the manager's events, while
 * AdvertsTest starts from a logged-in client and also looks at the screens and at what reaches the
 * game server. Time passes only when a test moves the loop or the clock on.
 */
#include "client/services/Adverts.h"
#include "client/account/LoginData.h"
#include "client/battle/PlayerBattles.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/OpenRequests.h"
#include "client/quests/KrQuestsManager.h"
#include "client/services/AdvertSettings.h"
#include "client/services/KrAdsManager.h"
#include "client/services/KrSupersonicManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "runtime/device/AdNetwork.h"
#include "runtime/device/DeviceFacts.h"
#include "tests/client/account/session/TestLogin.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

/// Does what the test says, and notes what it is asked for.
struct Network final : AdNetwork {
    bool isSupported() const override { return true; }
    void setUp(const std::string& key) override { asked += "setUp:" + key + " "; }
    void setUserID(const std::string& id) override { userID = id; }
    void pause() override { asked += "pause "; }
    void resume() override { asked += "resume "; }
    void loadInterstitial() override { asked += "load "; }
    bool isInterstitialReady() const override { return isReady; }
    void showInterstitial(const std::string& placement) override { asked += "show:" + placement + " "; }
    bool isVideoAvailable() const override { return true; }
    // Only the placement "capped" has reached its limit, so a test can tell the answer for one
    // placement from that for the network as a whole.
    bool isCapped(const std::string& placement) const override { return placement == "capped"; }
    void showVideo(const std::string& placement) override { asked += "video:" + placement + " "; }
    // Empties the record while returning it, so each expectation covers just the requests since
    // the last take. A blank follows every request, which is why the expected texts end in one.
    std::string take() { return std::exchange(asked, ""); }
    std::string asked, userID;
    bool isReady = false;
};

struct Facts final : DeviceFacts {
    std::string system() const override { return "iPad OS 17"; }
};

// A base class and not a member: bases are built before members and destroyed after them, so the
// network is in place for the whole life of the client.
struct NetworkInPlace {
    NetworkInPlace() { AdNetwork::use(network); }
    ~NetworkInPlace() { AdNetwork::use(nullptr); }
    const Ref<Network> network = make<Network>();
};

// Keeps the types of the four events in the order of their arrival; take() empties the list in the
// same way as that of the network.
struct Listener final : Object {
    explicit Listener(IKrAdsManager& ads) {
        for (const char* event : {IKrAdsManager::ON_INTERSTITIAL_COMLETE, IKrAdsManager::ON_REWARDED_VIDEO_AD_REWARDED,
                                  IKrAdsManager::ON_REWARDED_VIDEO_SHOW_FAIL, IKrAdsManager::ON_REWARDED_VIDEO_CLOSED_UNREWARDED})
            ads.on(event, this, &Listener::hear);
    }
    void hear(const Event& event) { heard.push_back(event.type); }
    std::vector<std::string> take() { return std::exchange(heard, {}); }
    std::vector<std::string> heard;
};

struct AdNetworkTest : testing::Test, NetworkInPlace {
    // The members are built before this line runs, so the manager must read the key when it sets
    // the network up and not when it is created.
    AdNetworkTest() { KrSupersonicManager::ANDROID_KEY = "0a1b2c3d"; }
    // The keys are static and would carry over into the next test.
    ~AdNetworkTest() override { KrSupersonicManager::ANDROID_KEY = KrSupersonicManager::IOS_KEY = ""; }
    TestClient client;
    IKrAdsManager& ads = *KrAdsManager::gi();
    const Ref<Listener> listener = make<Listener>(ads);
};

/// A client that is logged in, with a player who sees adverts.
struct AdvertsTest : NetworkInPlace, testing::Test, TestLogin {
    // Leaves an interstitial ready, the network's record empty and 400 seconds gone by. That is
    // longer than the 300 seconds after which comeRarelyAndNeverToWhoHasPaid gets its second
    // advert, so the first show isn't held back.
    AdvertsTest() {
        logIn();
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        network->isReady = true;
        data.adverts->loadNextAdvertisement();
        network->take();
        client.loop.advance(400 * SECOND);
    }
    std::string question() { return screens.screenConfirmation()->getQuestionOrNotificationType(); }
};
}

// A show asked for during loading waits for the network. It must end in exactly one completion,
// whether the advert is closed, can't be loaded or the network can't be set up; without one the
// caller would wait forever, with two it would go on twice.
TEST_F(AdNetworkTest, oneCompletionForEachInterstitial) {
    const struct {
        std::vector<const char*> reports; ///< after a show has been asked for while another is being loaded
        size_t completions;
    } cases[]{
        {{INTERSTITIAL_READY, INTERSTITIAL_CLOSED}, 1},
        {{INTERSTITIAL_LOAD_FAILED}, 1},
        {{INTERSTITIAL_SET_UP_FAILED}, 1}, // from here on there are none
    };
    // The first question is what sets the network up and starts a load, hence the two requests in
    // the record although the answer is no.
    EXPECT_FALSE(ads.isInterstitialAvailable());
    EXPECT_EQ(network->take(), "setUp:0a1b2c3d load ");
    for (const auto& each : cases) {
        ads.loadInterstitial();
        network->take();
        ads.showInterstitial();
        ads.loadInterstitial(); // a battle begins meanwhile: the show still waits
        EXPECT_THAT(listener->take(), IsEmpty());
        for (const char* report : each.reports) network->dispatch(report);
        EXPECT_EQ(listener->take().size(), each.completions) << each.reports[0];
    }
    // Relies on the failed set-up being the last row: from then on a show completes without any
    // report from the network.
    ads.showInterstitial();
    EXPECT_THAT(listener->take(), ElementsAre("onInterstitialComlete")) << "at once";
}

// The failed show still completes, so the caller can go on. Afterwards no interstitial is offered
// although the network says that one is ready, and a rewarded video fails at once, without a
// report being dispatched.
TEST_F(AdNetworkTest, aFailedShowEndsThemForThisRun) {
    EXPECT_TRUE(ads.isRewardedVideoAvailable("Shop"));
    EXPECT_FALSE(ads.isRewardedVideoAvailable("capped"));
    network->isReady = true;
    network->dispatch(INTERSTITIAL_READY);
    ads.showInterstitial();
    network->dispatch(INTERSTITIAL_SHOW_FAILED);
    EXPECT_THAT(listener->take(), ElementsAre("onInterstitialComlete"));
    EXPECT_FALSE(ads.isInterstitialAvailable());
    ads.showRewardedVideo("Shop");
    EXPECT_THAT(listener->take(), ElementsAre("onRewardedVideoShowFail"));
}

// Two rewards and a close give a single event: the second reward is ignored, and a close after a
// reward isn't told as unrewarded. Only a close without a reward is.
TEST_F(AdNetworkTest, aVideoIsRewardedOnceAndForWhoHasBegunWithIt) {
    ads.showRewardedVideo("Shop");
    for (const char* report : {VIDEO_REWARDED, VIDEO_REWARDED, VIDEO_CLOSED}) network->dispatch(report);
    EXPECT_THAT(listener->take(), ElementsAre("onRewardedVideoAdRewarded"));
    ads.showRewardedVideo("Shop");
    network->dispatch(VIDEO_CLOSED);
    EXPECT_THAT(listener->take(), ElementsAre("onRewardedVideoClosedUnrewarded"));
    // Nobody tells the manager of the new ID. It has to notice by itself when it is next asked,
    // and pass it on before a video can be credited to the player before.
    KrDataManager::gi()->loginData->userID = 77;
    EXPECT_TRUE(ads.isRewardedVideoAvailable("Shop"));
    EXPECT_EQ(network->userID, "77") << "another player has logged in";
}

// With Facts in use, whose system is "iPad OS 17", the key is IOS_KEY; after use(nullptr) it is
// ANDROID_KEY. No fixture cleans up here, so the test undoes its own global settings.
TEST(AdNetworkKey, isThatOfTheSystem) {
    const Loop loop(Loop::Time::Virtual);
    KrSupersonicManager::IOS_KEY = "apple";
    DeviceFacts::use(make<Facts>());
    EXPECT_EQ(KrSupersonicManager::getKey(), "apple");
    DeviceFacts::use(nullptr);
    EXPECT_EQ(KrSupersonicManager::getKey(), KrSupersonicManager::ANDROID_KEY);
    KrSupersonicManager::IOS_KEY = "";
}

TEST_F(AdvertsTest, comeRarelyAndNeverToWhoHasPaid) {
    // Asks for an advert, notes whether one is showing and then reports it closed, so that the
    // next call starts with none on the screen. The report is sent even if nothing was shown.
    const auto shown = [&] {
        data.adverts->showAdvertisement();
        const bool isShown = data.adverts->isShowingAdvertisement();
        network->dispatch(INTERSTITIAL_CLOSED);
        EXPECT_FALSE(data.adverts->isShowingAdvertisement());
        return isShown;
    };
    // Each reason to hold adverts back is tried alone and lifted before the next: tokens spent,
    // then a premium account that lasts 1000 beyond the current time.
    data.myProfile()->shop->tokensSpent = 1;
    EXPECT_FALSE(shown());
    data.myProfile()->shop->tokensSpent = 0;
    data.shopTables->premiumAccountTime = data.currentTime() + 1000;
    EXPECT_FALSE(shown());
    data.shopTables->premiumAccountTime = 0;
    // From here the last battle decides: "youLost" holds the advert back, "youWon" lets it
    // through.
    data.advertSettings->supersonic_mobile_afterWins = 1;
    data.myProfile()->battles->lastBattleResult = "youLost";
    EXPECT_FALSE(shown());
    data.myProfile()->battles->lastBattleResult = "youWon";
    EXPECT_TRUE(shown());
    // 200 seconds after an advert are too few, 300 are enough. The refused request in between must
    // not start the wait anew, or just 100 seconds would have passed at the second try.
    client.loop.advance(200 * SECOND);
    EXPECT_FALSE(shown());
    client.loop.advance(100 * SECOND);
    EXPECT_TRUE(shown());
}

// Two videos seen of two allowed leave none. Nothing resets the count here; moving the clock just
// past the daily reset must be enough.
TEST_F(AdvertsTest, thoseThatPayAreThereAgainWhenADayBegins) {
    data.advertSettings->maxRewardVideosPerDay = 2;
    data.advertSettings->rewardVideosSeen.set(2);
    EXPECT_FALSE(data.adverts->isRewardedVideoAvailable("Rewarded_Shop_Tokens"));
    data.setCurrentTime(data.questsManager->nextDailyReset() + 1);
    EXPECT_TRUE(data.adverts->isRewardedVideoAvailable("Rewarded_Shop_Tokens"));
}

TEST_F(AdvertsTest, aClosedVideoLeavesNobodyWaiting) {
    // Opened with 2 and 5, the screen offers Mission_Abort_Token and waits for a click. Opened
    // with 3, as in the last test, it starts Rewarded_Shop_Tokens by itself.
    screens.openRefreshed(SCR_WATCH_REWARDED_VIDEO, 2, 5);
    const auto offer = screens.getScreen(SCR_WATCH_REWARDED_VIDEO);
    offer->call("watchVideoClickedSub");
    EXPECT_EQ(network->take(), "video:Mission_Abort_Token ");
    EXPECT_EQ(question(), "pleaseWait");
    network->dispatch(VIDEO_CLOSED);
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION));
    EXPECT_FALSE(data.adverts->isShowingAdvertisement());
    EXPECT_TRUE(screens.isScreenOpened(SCR_WATCH_REWARDED_VIDEO)) << "the offer still stands";
    // Throws away the requests so far, so that the last one found below belongs to the second try.
    servers.game->received();
    offer->call("watchVideoClickedSub");
    // No close follows: the reward alone must make the client send its claim.
    network->dispatch(VIDEO_REWARDED);
    client.loop.settle();
    const auto sent = servers.game->received();
    ASSERT_FALSE(sent.empty());
    EXPECT_EQ(sent.back()["placement"], "Mission_Abort_Token");
}

/// Whoever has seen it to its end.
TEST_F(AdvertsTest, payAlsoWhenTheirRewardComesLateOrWithoutALink) {
    // Looks for the placement among the requests since the last call, so other traffic doesn't
    // disturb it. Each call uses up what the server has received, and two calls in a row therefore
    // judge different stretches of time.
    const auto hasAsked = [this] {
        client.loop.settle();
        const auto sent = servers.game->received();
        return std::ranges::count(sent, Value("Mission_Abort_Token"), [](const Value& request) { return request["placement"]; }) > 0;
    };
    screens.openRefreshed(SCR_WATCH_REWARDED_VIDEO, 2, 5);
    const auto offer = screens.getScreen(SCR_WATCH_REWARDED_VIDEO);
    offer->call("watchVideoClickedSub");
    // The close arrives before the reward here and must not cancel the claim.
    for (const char* report : {VIDEO_CLOSED, VIDEO_REWARDED}) network->dispatch(report);
    EXPECT_TRUE(hasAsked());
    // The claim was sent but never confirmed when the link ended, so the next player data sends it
    // again. The second round must stay silent, or a claim would be repeated with every new link.
    for (const bool isFirst : {true, false}) {
        KrRemoteManager::gi()->openRequests->linkEnded(); // which was perhaps dead before
        data.adverts->newPlayerData();
        EXPECT_EQ(hasAsked(), isFirst);
    }
    offer->call("watchVideoClickedSub");
    // Now the link is gone before the reward arrives, so the claim has to be kept until there is a
    // player again.
    loseLink();
    network->dispatch(VIDEO_REWARDED);
    client.loop.advance(10 * SECOND);
    servers.game->received();
    data.adverts->forgetPlayer(); // by a refresh, which begins at the login
    data.adverts->newPlayerData();
    EXPECT_TRUE(hasAsked());
    data.adverts->newPlayerData();
    EXPECT_FALSE(hasAsked()) << "once";
    data.adverts->showRewardedVideo("Mission_Abort_Token");
    network->dispatch(VIDEO_REWARDED);
    // A kept claim belongs to the user who watched the video. With another ID by the time the
    // player data arrives, it must not be sent.
    ++data.loginData->userID;
    data.adverts->newPlayerData();
    EXPECT_FALSE(hasAsked()) << "somebody else's";
}

// An urgent message during a video is held back, not lost: the dialog stays closed while the video
// runs and opens on a tick after VIDEO_CLOSED.
TEST_F(AdvertsTest, whatHappensDuringAFilmIsToldAfterIt) {
    screens.removeScreen(SCR_WELCOME_BACKGROUND); // as for whoever has logged in
    data.adverts->showRewardedVideo("Shop");
    screens.screenConfirmation()->displayUrgentMessage("playerHasBeenKicked");
    client.tick(50);
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION));
    network->dispatch(VIDEO_CLOSED);
    client.tick(50);
    EXPECT_TRUE(screens.screenConfirmation()->isShowing("playerHasBeenKicked"));
}

TEST_F(AdvertsTest, aChosenVideoStartsWithoutAnotherScreen) {
    screens.openRefreshed(SCR_WATCH_REWARDED_VIDEO, 3);
    EXPECT_EQ(network->take(), "video:Rewarded_Shop_Tokens ");
    EXPECT_FALSE(screens.isScreenOpened(SCR_WATCH_REWARDED_VIDEO));
    // A failed show takes the offer away as well: the player is told to come back later, and the
    // placement is no longer available.
    network->dispatch(VIDEO_SHOW_FAILED);
    EXPECT_EQ(question(), "rewardVideosComeBackLater");
    EXPECT_FALSE(data.adverts->isRewardedVideoAvailable("Rewarded_Shop_Tokens"));
}
