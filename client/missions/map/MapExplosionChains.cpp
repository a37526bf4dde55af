/*
 * Spreads the explosion of one square to structures beside it and enemies nearby, then shows the
 * gold this brings. activateExplosionChain hands the damaged enemies to the chain and notes its
 * victims as mission progress; explosionChainHandler destroys them tick by tick and sends the
 * chain's report once there is one. The rewards come back by position in that report, so its order
 * must be kept.
 */
#include "client/missions/map/MapExplosionChains.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionRequests.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPickups.h"
#include "client/utils/VectorMath.h"

/// Wherever they are on their patrol; they are known by their homes.
std::vector<int32_t> MapExplosionChains::damageEnemies(MapSquare square) {
    // An enemy in the middle of the next square is 1.0 squares away and is hit; one diagonally
    // across, at about 1.41, is not. gotDamaged keeps a second explosion from counting the same
    // enemy again.
    constexpr double REACH = 1.2 * MissionGrid::SQUARE_SIZE;
    const Point centre = grid.centreOf(square);
    std::vector<int32_t> damaged;
    for (const auto& enemy : map.enemies->enemies()) {
        if (enemy->gotDamaged || getVectorSize(centre.x - enemy->view->x(), centre.y - enemy->view->y()) > REACH) continue;
        enemy->gotDamaged = true;
        damaged.push_back(grid.getPositionByRowAndColumn(enemy->home));
        map.mission().mission_damagedEnemies.push_back(damaged.back());
        map.enemies->showEnemyMechDamage(enemy->home);
    }
    return damaged;
}

void MapExplosionChains::activateExplosionChain(MapSquare square) {
    for (const MapSquare victim : _chain.spread(grid, square, damageEnemies(square)))
        map.mission().mission_progress.push_back(grid.getPositionByRowAndColumn(victim));
}

void MapExplosionChains::explosionChainHandler() {
    if (!_chain.isActive()) return;
    for (const MapSquare square : _chain.tick()) map.objects->destroyMapObject(square, true);
    if (const auto report = _chain.takeReport())
        remoteM->socketM->missions->mission_addExplosiveChainProgress(report->structures, report->enemies);
}

void MapExplosionChains::explosiveChainProgressUpdate(const std::vector<uint32_t>& rewards) {
    uint32_t total = 0;
    const std::vector<int32_t> structures = _chain.takeReported();
    // The shorter list sets the limit, so a missing reward or structure is passed over. Rewards of
    // 5, 0 and 7 make two flying coins, numbered 0 and 2, and add 12 gold.
    for (size_t i = 0; i < std::min(structures.size(), rewards.size()); ++i) {
        if (rewards[i] == 0) continue;
        map.pickups->createFlyingReward("mcFlyingGold", rewards[i], grid.getRowAndColumnByPosition(structures[i]), uint32_t(i));
        total += rewards[i];
    }
    map.mission().mission_gold += int32_t(total);
    if (total > 0) map.pickups->refreshLootGoldAndXp();
}
