#pragma once

#include "client/missions/rules/MissionGrid.h"

/// How an enemy walks to and fro around its square, and when it rests.
class EnemyPatrol {
public:
    static constexpr std::string_view DIRECTION_NONE = "none", DIRECTION_HORIZONTAL = "horizontal", DIRECTION_VERTICAL = "vertical";
    static constexpr uint32_t WAIT_FRAMES = 30, WAIT_FRAMES_RAND_ADDON = 10;

    EnemyPatrol() = default;
    EnemyPatrol(const MissionGrid& grid, MapSquare home, Point start); ///< over the free squares on both sides, if there are some

    bool canPatrol() const { return _direction != DIRECTION_NONE; }
    std::string_view direction() const { return _direction; }

    /// What one sees of it.
    struct Motion {
        Point at;
        bool isWalking = false;
        std::string_view facing; ///< "up", "down", "left" or "right"
        bool turned = false;     ///< walks or faces otherwise than before
    };
    Motion begin() const;      ///< the first steps
    Motion step(double speed); ///< one tick

    std::vector<uint32_t> generateWaits() const; ///< for ten rests
    void setWaits(std::vector<uint32_t> waits);  ///< used in turn, so that a group stays together

private:
    enum class Leg { ToOrigin, ToTarget };
    std::string_view facing() const;
    uint32_t nextWait();

    std::string_view _direction = DIRECTION_NONE;
    Point _at, _origin, _target;
    Leg _leg = Leg::ToOrigin;
    bool _isWaiting = false;
    uint32_t _waitFrames = 0;
    std::vector<uint32_t> _waits; // none: a new one each time
    size_t _nextWait = 0;
};
