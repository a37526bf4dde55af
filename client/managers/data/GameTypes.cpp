/*
 * Finds the user's own profile and data in the player tables, both under player1PlayerID.
 */
#include "client/managers/data/GameTypes.h"

#include "client/data/KrItemData.h"
#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/data/KrPlayerProfile.h"

GameTypes::GameTypes() = default;
GameTypes::~GameTypes() = default;

Ref<KrPlayerProfile> GameTypes::myProfile() const { return playersProfile[player1PlayerID]; }
Ref<KrPlayerData> GameTypes::myPlayerData() const { return playersData[player1PlayerID]; }
// An ID of 0 means no player yet, and the lookup is then skipped.
bool GameTypes::hasPlayerProfile() const { return player1PlayerID > 0 && myProfile(); }
