/*
 * Runs a game as a guest of a server that lives in another folder, and takes that server away and
 * back while the game goes on. The folder is named by a program parameter, and the address stored
 * there leads the game to the server. A chat message sent at the end proves that the link works
 * again.
 */
#include "client/common/KrvClientLaunchVars.h"
#include "robots/Driver.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(GameTest, joinsTheServerOfAnotherPlayersGame) {
    const TemporaryFolder folder;
    Store::useFolder(folder.path());
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    std::optional<RunningServer> running;
    Ref<LocalServer> server;
    const auto bringServer = [&] {
        // The address is stored last, when the server exists. Both this call and the later one use
        // the same folder, so the player's data outlasts the break.
        running.emplace(folder / "server");
        server = make<LocalServer>(folder / "server");
        running->setAddress(Game::addressOf(*server));
    };
    bringServer();

    Store::useFolder(folder / "own");
    KrvClientLaunchVars::programParameters = {{"server", folder / "empty"}};
    EXPECT_THROW(Game(LocalServer::Ports::Free), std::runtime_error) << "there is none";
    KrvClientLaunchVars::programParameters = {{"server", folder / "server"}};
    Game game(LocalServer::Ports::Free);
    // No server of its own was started, so the game depends on the one made above.
    EXPECT_FALSE(game.server);
    Driver driver(game, folder / "pictures");
    EXPECT_NO_THROW(driver.run(readScript("tests/roads/login.txt")));

    server = nullptr;
    running.reset();
    EXPECT_NO_THROW(driver.carryOut("expect screen screenReconnecting"));
    bringServer();
    for (const char* command :
         {"wait 60", "home", "tap mcArenaButton", "expect screen screenMultiPlayerLadder", "wait 2", "tap btnChatRoom",
          "expect screen screenMultiPlayerChat", "wait 1", "type h", "type i", "key enter", "expect text \"ranger : hi\""})
        EXPECT_NO_THROW(driver.carryOut(command)) << command;
}
