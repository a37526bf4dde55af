#pragma once

#include "client/missions/MapSubject.h"
#include "client/missions/rules/MapRoute.h"

/// Taps on the map, and the way there.
class MapWalking final : public MapSubject {
public:
    static constexpr uint32_t WALKING_FRAMES_REGULAR_SPEED = 36, WALKING_FRAMES_DOUBLE_SPEED = 18;

    explicit MapWalking(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void mapHitAreaClicked(int32_t row = -1, int32_t column = -1, bool fromPointer = false);
    void mapHitAreaClickedSub(int32_t row = -1, int32_t column = -1, bool fromPointer = false); ///< the same for the autopilot
    bool activeAutoPilotBlock(); ///< the autopilot plays, and the player is shown how to stop it
    std::vector<MapSquare> getPathToPosition(int32_t position);
    void playerWalkingHandler(); ///< every tick
    bool isWalking() const { return _walkingActive; }

    void reset() override;              ///< to where the mission has the player
    void putPlayerOn(MapSquare square); ///< also in the user's mission
    MapSquare playerSquare() const { return _square; }
    MapSquare playerLastSquare() const { return _lastSquare; } ///< before the last step
    uint32_t walkingFrames = WALKING_FRAMES_REGULAR_SPEED;     ///< ticks a square, from the next walk on
    uint32_t currentMovementWalkingFrames = WALKING_FRAMES_REGULAR_SPEED;
    std::optional<MapSquare> tutorialForceMovement; ///< the only square that may be tapped

private:
    std::optional<MapSquare> tappedSquare(int32_t row, int32_t column, bool fromPointer);
    void changeExistingWalkingPath(MapSquare square);
    bool isNextToPlayer(MapSquare square) const;
    void turnTo(MapSquare square);
    void actOn(MapSquare square);
    void takeLoot(MapSquare square);
    void walkTo(MapSquare square);
    bool isWaitingForPlayer() const;
    void setMechToNewDirection();
    void playerWalkingHandlerComplete();

    MapSquare _square, _lastSquare;
    bool _walkingActive = false;
    std::vector<MapSquare> _walkingPath;
    size_t _walkingPathSlot = 0;
    uint32_t _walkingFrameCounter = 0, _walkingTotalFrameCounter = 0;
    MapSquare _walkingDirection;
    std::optional<MapSquare> _walkingFinalInteraction;
};
