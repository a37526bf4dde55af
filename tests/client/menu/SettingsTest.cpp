/*
 * Checks that changes on the options screen take effect at once and reach the server as one text
 * of digits, and that medal clips add up to a count of weeks. The fixture logs in against a test
 * server, sets a known starting text and drains the requests, so that a later sent() returns only
 * what has come since the last call. Tests alternate tap(), sent() and confirm(), which plays the
 * server's answer.
 */
#include "client/clans/MedalRow.h"
#include "client/game/GameOptions.h"
#include "client/services/KrNotificationsManager.h"
#include "tests/client/account/session/TestLogin.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

struct Settings : testing::Test, TestLogin {
    Settings() {
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        logIn();
        profile.gameSettings = "11112100";
        data.gameOptions->clipParticleEffectsLevel = 1;
        sent();
    }
    void confirm() {
        servers.game->send(TestServers::message({{"cmd", "KRV_LOBBY_SET_SETTINGS"}}));
        client.loop.settle();
    }
    std::vector<std::string> sent() {
        client.loop.settle();
        std::vector<std::string> texts;
        for (const Value& request : servers.game->received())
            if (request["cmd"] == "KRV_LOBBY_SET_SETTINGS") texts.push_back(request["settings"].toText());
        return texts;
    }
    void tap(std::initializer_list<std::string_view> operations) {
        client.open(SCR_PROFILE_OPTIONS);
        for (const std::string_view operation : operations) screens.tell(SCR_PROFILE_OPTIONS, operation);
        screens.removeScreen(SCR_PROFILE_OPTIONS);
    }
    KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
};
}

TEST_F(Settings, countAtOnceAndAreSentOnce) {
    tap({"particlesPlusClicked", "seePerksOffClicked", "musicOffClicked"});
    // From 11112100, music off turns the first digit to 0, more particles raise the fourth from 1
    // to 2, and perks off turn the sixth to 0.
    EXPECT_THAT(sent(), ElementsAre("01122000"));
    confirm();
    EXPECT_FALSE(data.gameOptions->seeOpponentPerks);
    tap({"musicOnClicked", "musicOffClicked"});
    EXPECT_THAT(sent(), ElementsAre()) << "nothing has changed";
    // The level stands at 2, so the third tap meets the lower bound: 2, 1, 0, 0.
    tap({"particlesMinusClicked", "particlesMinusClicked", "particlesMinusClicked"});
    EXPECT_THAT(sent(), ElementsAre("01102000"));
    EXPECT_FALSE(data.gameOptions->clipParticleEffects);
}

TEST_F(Settings, changedBeforeTheLastAnswerAreKept) {
    std::string& unsaved = data.gameOptions->unsavedSettings;
    tap({"musicOffClicked"});
    client.loop.settle();
    tap({"soundOffClicked"});
    // Answers the first text only, so the newer one must stay in unsavedSettings until the second
    // confirm() clears it.
    confirm();
    EXPECT_EQ(unsaved, profile.gameSettings);
    EXPECT_THAT(sent(), ElementsAre("01112100", profile.gameSettings));
    confirm();
    EXPECT_EQ(unsaved, "");
}

TEST_F(Settings, ofTheDeviceStayThere) {
    tap({"pushNotificationsOffClicked"});
    EXPECT_FALSE(KrNotificationsManager::gi()->allowNotifications());
    EXPECT_THAT(sent(), ElementsAre());
}

TEST(ProfileMedals, standForUpToFiveWeeks) {
    const auto clips = [](uint32_t first, uint32_t second, uint32_t third) {
        return MedalRow::clipsOf({"medal", {{0, first, second, third}}, 0, 5});
    };
    // The largest clips come first: 14 = 5 + 5 + 3 + 1.
    EXPECT_THAT(clips(14, 0, 0), ElementsAre("medal1_5", "medal1_5", "medal1_3", "medal1"));
    // A count of 2 is made of two single clips.
    EXPECT_THAT(clips(0, 3, 2), ElementsAre("medal3", "medal3", "medal2_3"));
}
