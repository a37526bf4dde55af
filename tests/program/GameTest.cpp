#include "client/common/KrvClientLaunchVars.h"
#include "program/Driver.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(GameTest, joinsTheServerOfAnotherPlayersGame) {
    const TemporaryFolder folder;
    Store::useFolder(folder.path());
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    RunningServer running(folder / "server");
    const auto server = make<LocalServer>(folder / "server");
    running.setAddress(Game::addressOf(*server));

    Store::useFolder(folder / "own");
    KrvClientLaunchVars::programParameters = {{"server", folder / "empty"}};
    EXPECT_THROW(Game(LocalServer::Ports::Free), std::runtime_error) << "there is none";
    KrvClientLaunchVars::programParameters = {{"server", folder / "server"}};
    Game game(LocalServer::Ports::Free);
    EXPECT_FALSE(game.server);
    EXPECT_NO_THROW(Driver(game, folder / "pictures").run(readScript("tests/roads/login.txt")));
}
