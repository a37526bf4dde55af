#pragma once

#include "client/missions/MapSubject.h"
#include "client/missions/map/KrBaseMapEnemy.h"

#include <span>

class KrChatBubble;

/// Enemies on patrol, the battles against them, and the way back from those.
class MapEnemies final : public MapSubject {
public:
    static constexpr double PATROLING_MECHS_BATTLE_DISTANCE = 50;
    static constexpr uint32_t PLAYER_IMMUNITY_TO_MECH_ENCOUNTERS_COOLDOWN_FRAMES = 100;

    explicit MapEnemies(KrScreenMissionBaseMap& screen);
    ~MapEnemies() override;

    // On patrol.
    void createEnemyMech(MapSquare square);
    void removeEnemyMech(MapSquare square);
    void removeAllEnemyMechs() { _enemies.clear(); }
    const std::vector<Ref<KrBaseMapEnemy>>& enemies() const { return _enemies; }
    KrBaseMapEnemy* getEnemyMechByRowAndColumn(MapSquare home, bool lastOfGroupOnly = false) const;
    void showEnemyMechDamage(MapSquare square);
    void showAllEnemyMechDamage();
    void enemyMechsHandler(); ///< every tick, unless a dialog is open
    void startImmunity() { _playerImmunityCooldown = PLAYER_IMMUNITY_TO_MECH_ENCOUNTERS_COOLDOWN_FRAMES; }

    // The one that the player walks after.
    void checkForFollowingEnemy(MapSquare square);
    bool isFollowingEnemy() const { return bool(_followedEnemy); }
    void resetFollowingEnemy() { _followedEnemy.reset(); }
    std::optional<MapSquare> squareOfFollowedEnemy(); ///< where it is now

    // Battles.
    void startBattle(MapSquare square);
    bool isStartingBattle() const { return _startingBattle; }
    void battleNotStarted();
    void battleEnded();
    void handleBattleEnded(); ///< once the map is built
    void battleEndedForHiddenBase();
    void reportLoss(); ///< of all mechs; until it is answered, nobody offers to repair them
    void playerLostSuccessful();
    bool isLossConfirmed() const { return _playerLostConfirmed; }
    void resetBattleTrackingData();

    /// Of the figures of one square from its middle, in both directions.
    static std::span<const double> offsetsOf(uint32_t figures);

    // A boss who has others fight for him.
    uint32_t bossColour() const;
    void tauntPlayer(MapSquare square);
    void removeBossMech();
    bool isBossStomping() const { return _bossStompAnimationActive; }
    void bossMechHandler(); ///< every tick, as the next
    void chatBubbleHandler();
    void resetChatBubble();

    void reset() override;

private:
    Ref<KrMapMech> makeFigure(MapSquare square, Point offset);
    void meet(const KrBaseMapEnemy& enemy);
    void handleBattleEndedPlayerLostOrQuit(bool changed);
    void tutorialBattleEndedAddProgress();
    void createBossMech(Point at);
    void bossStompEnded();

    std::vector<Ref<KrBaseMapEnemy>> _enemies;
    std::optional<MapSquare> _followedEnemy; // its home
    uint32_t _playerImmunityCooldown = 0;
    bool _startingBattle = false;
    bool _playerLostConfirmed = false;

    Ref<KrMapMech> bossMech;
    MapSquare _bossSquare;
    bool _bossStompAnimationActive = false;
    Ref<KrChatBubble> mcChatBubble;
    Point _chatBubblePosition;
};
