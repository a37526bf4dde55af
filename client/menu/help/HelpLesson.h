#pragma once

#include "client/menu/help/HelpActions.h"

class HelpPanel;
class KrActionRange;

/// What the mechs of the help do about a topic, and what happens to their values. Nothing follows rules: every number is the script's.
///
/// A lesson waits a little and acts. Another can begin at any time; nothing of the last one is left then.
class HelpLesson final : public ScreenSubject {
public:
    explicit HelpLesson(KrScreenHelp& screen);
    ~HelpLesson() override;
    void begin(std::string_view topic);
    void reset() override;
    void step(); ///< every tick

private:
    void later(int ticks, std::function<void()> function);
    void prepare();
    void act();
    void refresh(bool animate);

    struct Shot;
    struct Cost;
    struct Damage;
    static const Shot ENERGY_SHOT, BULLET_SHOT, ROCKET_SHOT;
    static const std::vector<Cost> COSTS;
    static const std::vector<Damage> DAMAGES;
    void pay(
        const Shot& shot, HelpActions::Ended ended = [] {});
    void hurt(const Damage& damage);
    void heatUp(size_t shots);
    void showRange(int32_t firstStep);
    void walkIntoRange();
    void sendDrone();
    void raiseShield();
    void coolDown();

    HelpActions _actions;
    HelpPanel &_own, &_opponents;
    const Ref<KrActionRange> actionRange;
    std::string _topic;
    struct Later {
        int ticks;
        std::function<void()> function;
    };
    std::vector<Later> _later;
};
