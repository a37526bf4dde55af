/*
 * Fixture whose profile carries the online player's ID and whose game has its clock set to NOW
 * before a test starts.
 */
#pragma once

#include "client/game/KrPlayerProfile.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

/// The profile of somebody who plays online.
struct PlayerProfileTest : testing::Test {
    PlayerProfileTest() {
        profile.playerID = KrDataManager::ONLINE_PLAYER_ID;
        game.data.setCurrentTime(NOW);
    }

    static constexpr uint32_t NOW = 1800000000;
    TestGame game;
    KrPlayerProfile profile;
};
