#pragma once

#include "client/common/KrBaseClass.h"
#include "runtime/base/Answer.h"

#include <map>

/// The small figure of a mech, a tank or a jeep on the maps: it stands, walks, stomps and fires, but never leaves its place by itself.
/// Whoever owns it moves it, and steps it once a tick.
class KrMapMech final : public KrBaseClass {
public:
    static constexpr std::string_view STATUS_STAND = "stand", STATUS_WALK = "walk", STATUS_STOMP = "stomp";
    static constexpr std::string_view DIRECTION_UP = "up", DIRECTION_DOWN = "down", DIRECTION_LEFT = "left", DIRECTION_RIGHT = "right";
    static constexpr std::string_view TYPE_MECH = "mech", TYPE_TANK = "tank", TYPE_JEEP = "jeep";

    KrMapMech();
    ~KrMapMech() override;
    void initialize(std::string_view type = TYPE_MECH, int cockpitFrame = 1, std::string_view hatName = "");
    void colorMech(uint32_t torsoColorID, uint32_t legsColorID); ///< for good; 0 leaves them as they are

    void setStatusAndDirection(std::string_view status, std::string_view direction, Answer<> stompEnded = {});
    const std::string& getDirection() const { return _direction; }
    void onEnterFrameTrigger();
    void activateFireAnimation(); ///< its guns flash for a while
    void deactivateFireAnimation();
    void setFastAnimationSpeed() { _fastAnimationSpeed = true; }
    void setRegularAnimationSpeed() { _fastAnimationSpeed = false; }
    void showHPBar(double fill);
    void removeMe();

    /// How it moves at this moment, for another figure that takes its place.
    struct State {
        struct Part {
            Point at;
            double scaleX = 1, scaleY = 1;
        };
        uint32_t walkingFrameCounter = 0, stompFrameCounter = 0, fireCountdown = 0;
        bool fastAnimationSpeed = false;
        std::string direction, status;
        Part mcTorso, mcLeft, mcRight;
    };
    State exportMechState() const;
    void importMechState(const State& state);

private:
    struct Pose {
        Ref<Clip> clip, mcTorso, mcLeft, mcRight;
        std::vector<Ref<Node>> flashes1, flashes2; // of both guns
        Ref<Clip> hat;
        struct Places {
            Point torso, left, right;
        } walking, standing;
    };
    Pose& pose() { return _poses.at(_direction); }
    const Pose& pose() const { return _poses.at(_direction); }
    void addHats(std::string_view hatName);
    static void place(Pose& pose, const Pose::Places& places);
    static void hideFlashes(const Pose& pose);
    void fireHandler();
    void walkHandler();
    void stompHandler();

    Ref<Clip> mcMech;
    std::map<std::string, Pose, std::less<>> _poses; // by direction
    std::string _status, _direction, _type;
    uint32_t _walkingFrameCounter = 0, _stompFrameCounter = 0, _fireCountdown = 0;
    bool _fastAnimationSpeed = false;
    Answer<> _stompEnded;
    Ref<Clip> mcBarHolder;
};
