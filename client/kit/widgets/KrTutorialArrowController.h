#pragma once

#include "runtime/display/Container.h"

class Timer;

/// Moves a designed arrow to and fro beside what it points at.
class KrTutorialArrowController final : public Object {
public:
    explicit KrTutorialArrowController(const Ref<Node>& arrow);
    ~KrTutorialArrowController() override;

    /// Stepped by its owner; it goes after `removeAfterFrames`, or with 0 never.
    void activateTutorialArrow(Container& parent, Point at, double rotation = 0, uint32_t delayFrames = 0, uint32_t removeAfterFrames = 0);
    void activateTutorialArrowWithTimer(Container& parent, Point at, double rotation = 0, uint32_t delayFrames = 0,
                                        uint32_t removeAfterFrames = 0); ///< steps itself
    void deactivateTutorialArrow();
    void runFrame();

private:
    void stopTimer();

    Ref<Node> _arrow;
    Ref<Container> _holder;
    Ref<Timer> _timer;
    bool _active = false;
    uint32_t _frameCounter = 0;
    uint32_t _delayFrames = 0;
    uint32_t _removeFrames = 0;
};
