#pragma once

#include "client/campaign/sequences/SequenceScreen.h"
#include "runtime/base/Answer.h"

/// Three panels say what the game is about: build, upgrade and fight.
class KrScreenOpeningSequence final : public SequenceScreen {
public:
    KrScreenOpeningSequence();
    void initialize() override;
    void startAnimation(Answer<> completed);
    void notifyRemoved() override;

private:
    /// An element comes from an offset to its place.
    struct Arrival {
        const char *frame, *element;
        double dx, dy, at, seconds;
    };
    void arrive(const Arrival& arrival, const Ease::Function& ease = Ease::quadraticOut);
    void setWords();
    void buildFight();
    void addSparks(double at);
    void ended();

    Clip& mcFrame1 = child("mcFrame1");
    Clip& mcFrame2 = child("mcFrame2");
    Clip& mcFrame3 = child("mcFrame3");
    Answer<> _completed;
};
