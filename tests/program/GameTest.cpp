#include "client/common/KrvClientLaunchVars.h"
#include "program/Driver.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(GameTest, joinsTheServerOfAnotherGameByItsPort) {
    const TemporaryFolder folder;
    Store::useFolder(folder.path());
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    RunningServer running(folder / "server");
    const auto server = make<LocalServer>(folder / "server");
    running.setAddress(Game::addressOf(*server));

    KrvClientLaunchVars::programParameters = {{"port", std::to_string(server->gamePort())}};
    Game game(LocalServer::Ports::Free);
    EXPECT_FALSE(game.server);
    EXPECT_NO_THROW(Driver(game, folder / "pictures").run(readScript("tests/roads/login.txt")));
}
