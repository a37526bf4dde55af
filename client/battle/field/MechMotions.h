#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Answer.h"
#include "runtime/display/Geometry.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

class Container;
class KrMechBattleData;
class Node;

/// What moves a whole mech over the field, or takes it apart: pushes, charges, crashes and destructions.
class MechMotions : protected ManagerAccess {
public:
    explicit MechMotions(KrMechBattleData& mech);

    void tick(); ///< destruction, push, charge, crash, the drone's switching off
    void push(double distance, bool fromBehind, Answer<> ended);
    void endPush(); ///< at once, where it leads
    bool isPushed() const { return _push.has_value(); }
    void destroy(uint32_t destruction, uint32_t delayTicks, Answer<> ended);
    void charge(double targetX, Answer<> arrived);
    void crash(double targetX, Answer<> arrived);
    void deactivateDroneIn(uint32_t ticks);

private:
    void destructionHandler();
    void loseNextPart();
    void fallApart();
    void fallApartFromTop();
    void throwWeapons();
    void flyWeapons();
    void explodeDrone();
    void endDestruction(bool leavesPicture);
    void explodeSmall(const Node& part);
    void explodeBig(bool weaponsFly = false);
    void throwFlames(Point at);
    void pushHandler();
    void arriveFromPush();
    void runHandler();
    void run(double targetX, double startSpeed, double growth, bool isOnWheels, Answer<> arrived);
    void droneHandler();
    Container& effectsHolder() const;
    bool isFast() const;

    KrMechBattleData& _mech;
    struct PushKey {
        double distance;
        bool fromBehind, facesLeft;
        auto operator<=>(const PushKey&) const = default;
    };
    struct Push {
        PushKey key;
        double targetX, left; // with their signs
        Answer<> ended;
        size_t step = 0;
    };
    std::optional<Push> _push;
    struct PushRecord {
        std::vector<double> changes;
        bool isCompleted = false;
    };
    std::map<PushKey, PushRecord> _recordedPushes; // the next one of the same kind goes the same way
    struct Run {
        double targetX, speed, growth;
        bool isOnWheels, hasStarted;
        Answer<> arrived;
    };
    std::optional<Run> _run;
    struct FlyingWeapon {
        Ref<Node> part;
        int32_t ticks;
        Point speed;
        int32_t bounces = 0;
    };
    struct Destruction {
        uint32_t kind, delay;
        std::vector<std::string> parts; // slots that are still to be lost
        int32_t countdown, ticks;
        double torsoX;
        Answer<> ended;
        std::vector<FlyingWeapon> weapons = {};
    };
    std::optional<Destruction> _destruction;
    std::optional<uint32_t> _droneCountdown;
};
