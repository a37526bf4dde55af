/*
 * Checks that a kept battle report is sent again at each login until it is heard or has gone out
 * three times, whichever comes first.
 */
#include "client/battle/results/UnheardReport.h"
#include "client/account/LoginData.h"
#include "client/game/LocalStores.h"
#include "tests/client/LinkedClient.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

struct UnheardReportTest : testing::Test, LinkedClient {
    UnheardReportTest() {
        KrDataManager& data = *KrDataManager::gi();
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        data.loginData->userID = 7;
        // Empties the list of whatever the set-up itself requested, so that the first login shows
        // the report alone.
        requests();
    }
    std::vector<std::string> toldAtLogin() {
        UnheardReport::tellAgain();
        return requests();
    }
    const Value report = Value::object({{"cmd", "KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER"}});
};

TEST_F(UnheardReportTest, isToldUntilItIsHeard) {
    UnheardReport::keep(report);
    for (int login = 0; login < 2; ++login) EXPECT_THAT(toldAtLogin(), ElementsAre("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER"));
    UnheardReport::heard();
    EXPECT_THAT(toldAtLogin(), ElementsAre());
}

TEST_F(UnheardReportTest, keepsNobodyOutWhoseServerEndsTheLinkOverIt) {
    for (int battle = 0; battle < 2; ++battle) {
        UnheardReport::keep(report);
        // Three logins tell it and the fourth is silent; the second battle shows that keeping a
        // report starts the count anew.
        for (int login = 0; login < 3; ++login) EXPECT_EQ(toldAtLogin().size(), 1u);
        EXPECT_THAT(toldAtLogin(), ElementsAre());
    }
}
}
