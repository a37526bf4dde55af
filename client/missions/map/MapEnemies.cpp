/*
 * Runs the enemies of the mission map: the figures on patrol, the meeting that opens a battle,
 * what follows it, and the boss who taunts the player. An enemy is known by its home square, which
 * links its figures, its object on the grid and its battle. enemyMechsHandler moves the figures
 * and passes one that is near the player to meet, which leads to startBattle. The outcome comes
 * back through MissionNotes: battleEnded takes over what the mechs have left, and
 * handleBattleEnded fells the beaten enemy.
 */
#include "client/missions/map/MapEnemies.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/controls/KrChatBubble.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionMapObjects.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/MissionRequests.h"
#include "client/missions/map/MapExplosionChains.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPanels.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/missions/map/MapWalking.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrMechBoostRecommender.h"

namespace {
// Pixels that a figure walks in a tick, by the general speed of the game.
constexpr double SPEED_REGULAR = 2, SPEED_DOUBLE = 4;
constexpr double TEAM_SCALE = 0.8;
constexpr double FOLLOW_DISTANCE = 0.6 * MissionGrid::SQUARE_SIZE;
constexpr double BOSS_SCALE = 1.185, BOSS_RISE = 3;
constexpr Point BUBBLE_ABOVE_BOSS{20, -90};

double distanceBetween(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

std::string_view typeOf(std::string_view code) {
    // Whatever is neither a tank nor a jeep is drawn as a mech.
    if (MissionGrid::isTankCode(code)) return KrMapMech::TYPE_TANK;
    return MissionGrid::isJeepCode(code) ? KrMapMech::TYPE_JEEP : KrMapMech::TYPE_MECH;
}
// The last character picks the cockpit: 2 and 3 stand for themselves, any other ending gives 1.
int cockpitOf(std::string_view code) { return code.ends_with('2') ? 2 : code.ends_with('3') ? 3 : 1; }
}

MapEnemies::MapEnemies(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}
MapEnemies::~MapEnemies() = default;

// Ends a started battle, a pursuit and a taunt. The figures in _enemies aren't touched here.
void MapEnemies::reset() {
    removeBossMech();
    _startingBattle = _playerLostConfirmed = false;
    _followedEnemy.reset();
    resetChatBubble();
}

// Figures on patrol.

std::span<const double> MapEnemies::offsetsOf(uint32_t figures) {
    // The arrays are static because the span returned merely points into them. Any number other
    // than 2 or 3 gets a single figure in the centre.
    static constexpr double ONE[]{0}, TWO[]{-10, 10}, THREE[]{-15, 0, 15};
    if (figures == 2) return TWO;
    return figures == 3 ? std::span<const double>(THREE) : ONE;
}

/// They stand on a diagonal, and rest equally long.
void MapEnemies::createEnemyMech(MapSquare square) {
    std::vector<uint32_t> waits;
    uint32_t follower = 0;
    const auto offsets = offsetsOf(map.zelmoraPerPlayer());
    for (const double offset : offsets) {
        const auto enemy = make<KrBaseMapEnemy>();
        // The offset applies to both axes: of three figures, the first stands 15 left of and above
        // the centre, the last 15 right of and below it. Followers are numbered from 0 in this
        // order, which getEnemyMechByRowAndColumn relies on to find the last.
        enemy->setPatrol(makeFigure(square, {offset, offset}), grid, square, follower++);
        // The first figure of a group draws the waits and the others take them over. A lone figure
        // has nobody to keep in step with and skips this.
        if (!waits.empty())
            enemy->setWaitingFramesArray(waits);
        else if (offsets.size() > 1)
            waits = enemy->generateWaitingFramesArray();
        _enemies.push_back(enemy);
    }
}

Ref<KrMapMech> MapEnemies::makeFigure(MapSquare square, Point offset) {
    const std::string& code = grid.codeAt(square);
    const uint32_t colour = map.mission().mission_colorID;
    const auto figure = make<KrMapMech>();
    figure->initialize(typeOf(code), cockpitOf(code));
    figure->colorMech(colour, colour);
    const Point centre = grid.centreOf(square);
    // The offset has to be applied here, because setPatrol reads the figure's position as the
    // start of the patrol.
    figure->setPosition(centre.x + offset.x, centre.y + offset.y);
    if (map.zelmoraPerPlayer() > 1) figure->setScale(TEAM_SCALE);
    figure->setStatusAndDirection(KrMapMech::STATUS_STAND, KrMapMech::DIRECTION_DOWN);
    map.rowLayer(square.row).addChild(figure);
    return figure;
}

void MapEnemies::removeEnemyMech(MapSquare square) {
    // Takes away the whole group of that square. Each figure is removed from its layer before its
    // entry goes, as erasing the entry alone would not take it off the display.
    std::erase_if(_enemies, [&](const Ref<KrBaseMapEnemy>& enemy) {
        if (enemy->home != square) return false;
        enemy->view->removeMe();
        return true;
    });
}

KrBaseMapEnemy* MapEnemies::getEnemyMechByRowAndColumn(MapSquare home, bool lastOfGroupOnly) const {
    // Followers count from 0, so in a group of three the last is number 2. Without the flag the
    // first match wins. The result is null once the group has been removed, and callers have to
    // check for it.
    const uint32_t last = map.zelmoraPerPlayer() - 1;
    for (const auto& enemy : _enemies)
        if (enemy->home == home && (!lastOfGroupOnly || enemy->followerID() == last)) return enemy.get();
    return nullptr;
}

void MapEnemies::showAllEnemyMechDamage() {
    for (const int32_t position : map.mission().mission_damagedEnemies) showEnemyMechDamage(grid.getRowAndColumnByPosition(position));
}

void MapEnemies::showEnemyMechDamage(MapSquare square) {
    constexpr bool LAST_OF_GROUP = true;
    // Only the last of a group gets the bar, so a group shows one and not three. A reduction of 25
    // leaves the bar at 0.75.
    if (const auto* enemy = getEnemyMechByRowAndColumn(square, LAST_OF_GROUP))
        enemy->view->showHPBar((100.0 - dataM->missionExplosiveChainDamageReduction()) / 100);
}

/// All walk on, also in the tick in which one meets the player.
void MapEnemies::enemyMechsHandler() {
    // Figures stand still while a battle is being started, and on maps without the gameplay
    // improvements.
    if (_startingBattle || !map.useMissionGameplayImprovements()) return;
    const MissionNotes& notes = *dataM->missionNotes;
    const bool isFalling = notes.mission_destroyingMapObjectActive;
    const MapSquare falling{int32_t(notes.mission_destroyingMapObjectRow), int32_t(notes.mission_destroyingMapObjectColumn)};
    // These conditions suspend meetings only; the figures keep walking meanwhile.
    const bool canMeet = !isFalling && !map.isSaving() && !map.explosionChains->isActive() && map.player->isOnMap();
    const bool isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    Ref<KrBaseMapEnemy> met;
    // The loop runs over a copy, so it stays valid even if _enemies changes during a figure's
    // tick.
    for (const auto& enemy : std::vector(_enemies)) {
        // The enemy being destroyed stays where it is.
        if (isFalling && enemy->home == falling) continue;
        enemy->onEnterFrameTrigger(isFast ? SPEED_DOUBLE : SPEED_REGULAR);
        // The first figure in range is kept, in the order of the list, even if a later one is
        // nearer.
        const bool isNear = !met && canMeet &&
                            distanceBetween(enemy->view->position(), map.player->playerMech->position()) <= PATROLING_MECHS_BATTLE_DISTANCE;
        if (isNear) met = enemy;
    }
    // Tested after the walking, so immunity drops the meeting without halting anyone. The counter
    // stands still whenever the method has returned early, as during the start of a battle.
    if (_playerImmunityCooldown > 0) {
        _playerImmunityCooldown--;
        return;
    }
    if (met) meet(*met);
}

/// After the battle the player stands beside the enemy's square, on the side where he is now.
void MapEnemies::meet(const KrBaseMapEnemy& enemy) {
    const Point player = map.player->playerMech->position(), other = enemy.view->position();
    std::string_view direction = KrMapMech::DIRECTION_UP;
    MapSquare beside = enemy.home;
    // Only the axis of the patrol counts. With a home in row 3, column 4 and the player to the
    // right of the figure, he is placed in column 5 and looks left, towards the enemy.
    if (enemy.patrolDirection() == EnemyPatrol::DIRECTION_HORIZONTAL) {
        const bool isRight = player.x > other.x;
        beside.column += isRight ? 1 : -1;
        direction = isRight ? KrMapMech::DIRECTION_LEFT : KrMapMech::DIRECTION_RIGHT;
    } else if (enemy.patrolDirection() == EnemyPatrol::DIRECTION_VERTICAL) {
        const bool isBelow = player.y > other.y;
        beside.row += isBelow ? 1 : -1;
        direction = isBelow ? KrMapMech::DIRECTION_UP : KrMapMech::DIRECTION_DOWN;
    }
    dataM->missionNotes->mission_playerMechStatus = KrMapMech::STATUS_STAND;
    dataM->missionNotes->mission_playerMechDirection = direction;
    // An enemy without a patrol direction leaves both squares equal, and the player's position
    // stays as it is.
    if (beside != enemy.home) map.mission().mission_playerPosition = grid.getPositionByRowAndColumn(beside);
    startBattle(enemy.home);
}

// Walking after one.

void MapEnemies::checkForFollowingEnemy(MapSquare square) {
    // The limit shrinks with each closer figure, so the nearest to the centre of the square wins,
    // if it is within 0.6 of a square. With no figure in reach, _followedEnemy stays as it was.
    // The home is remembered instead of the figure, which may be removed while the player walks.
    double nearest = FOLLOW_DISTANCE;
    for (const auto& enemy : _enemies) {
        const double distance = distanceBetween(enemy->view->position(), grid.centreOf(square));
        if (distance >= nearest) continue;
        nearest = distance;
        _followedEnemy = enemy->home;
    }
}

std::optional<MapSquare> MapEnemies::squareOfFollowedEnemy() {
    // Looks the figure up anew each time, since it moves and may be gone. Once it is gone, the
    // pursuit ends here.
    const auto* enemy = _followedEnemy ? getEnemyMechByRowAndColumn(*_followedEnemy) : nullptr;
    if (enemy) return grid.squareAt(enemy->view->position());
    _followedEnemy.reset();
    return std::nullopt;
}

// Battles.

void MapEnemies::startBattle(MapSquare square) {
    const std::string code = grid.codeAt(square);
    const auto* enemy = grid.objectAt(square);
    // Without an object on the square nothing is noted, and _startingBattle stays false.
    if (!enemy) return;
    MissionNotes& notes = *dataM->missionNotes;
    // handleBattleEnded reads this square after a victory, to report and destroy the right enemy.
    notes.mission_battleRow = uint32_t(square.row);
    notes.mission_battleColumn = uint32_t(square.column);
    notes.mission_battleEnemyType = code;
    const bool isDamaged = std::ranges::count(map.mission().mission_damagedEnemies, grid.getPositionByRowAndColumn(square)) > 0;
    const bool opensVersusScreen = MissionGrid::isMechCode(code) || MissionGrid::isBossCode(code);
    // A raid decides by its current level, a campaign by a general rule.
    const bool isOnServer =
        !dataM->gameOptions->useHiddenBaseMap() && // where battles follow each other like waves, they are all fought here
        (dataM->raidData->isRaidInProgress()
             ? BattleTypeResolver::shouldPvEBattleBeOnServer(BattleTypeResolver::ENV_RAID, dataM->raidData->currentLevel)
             : BattleTypeResolver::shouldPvEBattleBeOnServer(BattleTypeResolver::ENV_CAMPAIGN));
    // Set before the call: if the start were refused from within it, battleNotStarted would clear
    // the flag, and setting it afterwards would leave enemies and autopilot halted.
    _startingBattle = true;
    dataM->singlePlayerM->startBattle_phase1(KrSinglePlayerManager::BATTLE_TYPE_MISSION, enemy->subType.value_or(""), opensVersusScreen,
                                             isDamaged, isOnServer);
}

/// Who has just been refused isn't met again at once.
void MapEnemies::battleNotStarted() {
    _startingBattle = false;
    startImmunity();
}

void MapEnemies::resetBattleTrackingData() {
    MissionNotes& notes = *dataM->missionNotes;
    notes.mission_battleRow = notes.mission_battleColumn = 0;
    notes.mission_battleEnemyType.clear();
}

/// Before the map is built: what the mechs have left.
void MapEnemies::battleEnded() {
    const MissionNotes& notes = *dataM->missionNotes;
    const auto& after = notes.mission_battleEnded_mechsStats;
    const auto& mechs = map.mission().mission_mechStats;
    bool changed = false;
    // Mechs are matched by index, and the shorter list sets the limit.
    for (size_t i = 0; i < std::min(after.size(), mechs.size()); i++) {
        // std::tie gives references, so the same lambda serves to compare and then to assign. The
        // comparison has to come first. Energy and heat aren't taken over.
        const auto values = [](KrMissionMechStats& mech) { return std::tie(mech.hp, mech.bullets, mech.rockets); };
        changed |= values(*mechs[i]) != values(*after[i]);
        values(*mechs[i]) = values(*after[i]);
    }
    // The next mech steps in if the current one has fallen and no revival is needed.
    if (!map.mechValues->isMechAlive() && !map.doesPlayerNeedToRevive()) map.panels->goOnWithNextMech();
    if (!notes.mission_battleEnded_playerWon) handleBattleEndedPlayerLostOrQuit(changed);
    // Saved last, so that the changes above are included.
    dataM->localStores->saveGuestData("missionBaseMap battleEnded");
}

/// Once the map is built: the beaten enemy falls.
void MapEnemies::handleBattleEnded() {
    MissionNotes& notes = *dataM->missionNotes;
    notes.mission_battleEnded = false;
    // Reads and clears the flag in one step, so the same victory can't be reported twice.
    if (!std::exchange(notes.mission_battleEnded_playerWon, false)) return;
    const MapSquare square{int32_t(notes.mission_battleRow), int32_t(notes.mission_battleColumn)};
    // Saving starts with the report and ends when the answer arrives.
    map.reports->addProgress(grid.getPositionByRowAndColumn(square));
    map.activateSaving();
    constexpr uint32_t FROM_THE_START = 0;
    map.objects->startDestruction(square, FROM_THE_START);
    // The tutorial supplies its reward itself.
    if (tutorialM->isTutorialActive()) tutorialBattleEndedAddProgress();
}

void MapEnemies::battleEndedForHiddenBase() {
    // Has to be cleared, or the enemies would stay still and the autopilot would never find the
    // map at rest.
    _startingBattle = false;
    if (!tutorialM->isTutorialActive()) dataM->adverts->setDelayedAdvertisement();
    handleBattleEnded();
    battleEnded();
}

void MapEnemies::handleBattleEndedPlayerLostOrQuit(bool changed) {
    // If hit points, bullets and rockets are as before, there is nothing to report.
    if (!changed) return;
    const auto& after = dataM->missionNotes->mission_battleEnded_mechsStats;
    const bool isAlive = std::ranges::any_of(after, [](const auto& mech) { return mech->hp > 0; });
    // Whoever quits with a mech left reports what the battle has cost, without a beaten square. If
    // every mech has fallen, it is a loss.
    if (isAlive) {
        constexpr int32_t NO_SQUARE = 0;
        map.reports->addProgress(NO_SQUARE);
        map.activateSaving();
    } else {
        map.player->startDestruction();
        reportLoss();
    }
    resetBattleTrackingData();
}

void MapEnemies::reportLoss() {
    _playerLostConfirmed = false;
    // In the tutorial no request goes out, so the loss is confirmed at once. Otherwise the
    // server's answer has to confirm it.
    if (tutorialM->isTutorialActive()) return playerLostSuccessful();
    remoteM->socketM->missions->mission_playerLost();
    map.activateSaving();
}

void MapEnemies::playerLostSuccessful() {
    constexpr bool HIDE_AT_ONCE = false;
    _playerLostConfirmed = true;
    map.deactivateSaving(HIDE_AT_ONCE);
    dataM->mechBoostRecommender->allowNextRecommendationByClient();
}

void MapEnemies::tutorialBattleEndedAddProgress() {
    constexpr struct { uint32_t gold, xp; } FOR_A_MECH{500, 50}, FOR_A_JEEP{160, 15}, NOTHING{0, 0};
    const int32_t slot = map.mission().currentMissionSlot();
    const std::string& enemy = dataM->battleState->battleSubType;
    // Slot 0 pays 500 gold and 50 experience whatever was beaten. In slot 1 a mech pays the same
    // and a jeep 160 and 15; everything else pays nothing.
    const auto& reward = slot == 0 || (slot == 1 && enemy == "mech") ? FOR_A_MECH : slot == 1 && enemy == "jeep" ? FOR_A_JEEP : NOTHING;
    map.reports->progressAdded("", reward.gold, reward.xp);
}

// A boss who has others fight for him.

uint32_t MapEnemies::bossColour() const {
    // In a raid the colour is fixed. In the campaign it belongs to the boss of the current
    // location, with 0 if there is no location.
    if (dataM->raidData->isRaidInProgress()) return KrSinglePlayerManager::MISSION_COLOR_BOSS;
    const auto location = dataM->singlePlayerM->currentMissionDB();
    return location ? dataM->campaignSettings->missionBossData[location->bossID]["color"].toUint() : 0;
}

void MapEnemies::tauntPlayer(MapSquare square) {
    const auto* boss = map.objects->objectOn(square);
    if (!boss) return;
    if (!mcChatBubble) {
        mcChatBubble = make<KrChatBubble>();
        mcChatBubble->initialize();
        // The bubble lies over the map and must not catch the player's clicks.
        mcChatBubble->setTakesInput(false);
        mcChatBubble->setChildrenTakeInput(false);
    }
    // The bubble is built once and reused, so each taunt has to put it on the map again.
    map.addChild(mcChatBubble);
    mcChatBubble->showNewMessage(getScreenText("bossTaunt"));
    _bossSquare = square;
    // The still picture gives way to an animated mech in the same place. bossStompEnded shows it
    // again, and finds it by _bossSquare.
    boss->mcGrp->setVisible(false);
    createBossMech(boss->mcGrp->position());
}

void MapEnemies::createBossMech(Point at) {
    // A boss left from an earlier taunt goes first, so there is never more than one.
    removeBossMech();
    bossMech = make<KrMapMech>();
    bossMech->initialize();
    bossMech->colorMech(bossColour(), bossColour());
    // y grows downwards, so subtracting lifts the mech by 3.
    bossMech->setPosition(at.x, at.y - BOSS_RISE);
    bossMech->setScale(BOSS_SCALE);
    map.mcMapHolder.addChild(bossMech);
    bossMech->setStatusAndDirection(KrMapMech::STATUS_STOMP, KrMapMech::DIRECTION_DOWN, [this] { bossStompEnded(); }); // the map's own mech
    // The bubble is a child of the map and not of the holder, so its place, 20 to the right of the
    // boss and 90 above, is converted to global coordinates. Once is enough, as the boss stays
    // put.
    _chatBubblePosition = map.mcMapHolder.toGlobal({bossMech->x() + BUBBLE_ABOVE_BOSS.x, bossMech->y() + BUBBLE_ABOVE_BOSS.y});
    // Added after the boss, the player's mech is drawn over him during the stomp. bossStompEnded
    // returns it to the layer of its row.
    map.mcMapHolder.addChild(map.player->playerMech);
    _bossStompAnimationActive = true;
}

/// The player is thrown back to where he came from.
void MapEnemies::bossStompEnded() {
    constexpr double LOUD = 1;
    map.playSound("stomp1", LOUD);
    // Copied while the mech exists; removeBossMech clears it at the end.
    const Point at = bossMech->position();
    // Two fires at the same point, one of them mirrored.
    for (const bool flipped : {false, true}) effectsM->createStompFire(map.mcMapEffectsHolder, "stompFire1", {at.x, at.y + 25}, flipped);
    effectsM->addAnimatedEffect("stompLegHit1", map.mcMapEffectsHolder, {at.x, at.y + 35});
    _bossStompAnimationActive = false;
    const MapSquare square = map.walking->playerLastSquare();
    // The walking state is moved first, then the figure, so that both agree on the square.
    map.walking->putPlayerOn(square);
    map.player->playerMech->setPosition(grid.centreOf(square));
    map.rowLayer(square.row).addChild(map.player->playerMech);
    // Looked up again, since the object may have gone during the stomp.
    if (const auto* boss = map.objects->objectOn(_bossSquare)) boss->mcGrp->setVisible(true);
    removeBossMech();
}

void MapEnemies::removeBossMech() {
    if (bossMech) bossMech->removeMe();
    bossMech = nullptr;
    _bossStompAnimationActive = false;
}

void MapEnemies::bossMechHandler() {
    // The local Ref keeps the mech alive through its own tick: the end of the stomp calls
    // bossStompEnded, which drops bossMech.
    if (const auto boss = bossMech) boss->onEnterFrameTrigger();
}

/// Bosses stand in the uppermost row, where the top bar would cover what they say.
void MapEnemies::chatBubbleHandler() {
    if (!mcChatBubble || !mcChatBubble->isOnDisplay()) return;
    mcChatBubble->onEnterFrameTrigger(_chatBubblePosition);
    // Has to follow the bubble's own tick, which is given the position anew each time. A y above
    // the lower edge of the bar is moved down to that edge.
    mcChatBubble->setY(std::max(mcChatBubble->y(), KrScreenMissionBaseMap::TOP_BAR_BOTTOM));
}

void MapEnemies::resetChatBubble() {
    if (mcChatBubble) mcChatBubble->removeFromParent();
    mcChatBubble = nullptr;
}
