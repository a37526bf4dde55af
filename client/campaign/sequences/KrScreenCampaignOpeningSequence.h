/*
 * Declares a prologue screen that is started with an answer, which it keeps until its timeline is
 * over.
 */
#pragma once

#include "client/campaign/sequences/SequenceScreen.h"
#include "runtime/base/Answer.h"

/// The prologue: why the world needs a pilot. The opening sequence follows.
class KrScreenCampaignOpeningSequence final : public SequenceScreen {
public:
    // Labels of the plan; startAnimation sets them to 0.3, 2.35, 7.35 and 9.1 seconds and reads
    // its times back from them.
    static constexpr const char *SCENE_1 = "scene1", *SCENE_2_IN = "scene2In", *SCENE_2_OUT = "scene2Out", *SCENE_3 = "scene3";

    KrScreenCampaignOpeningSequence();
    void initialize() override;
    void startAnimation(Answer<> completed);

private:
    void ended();

    Clip& mcScene1 = child("mcScene1");
    Clip& mcScene2A = child("mcScene2A");
    Clip& mcScene2B = child("mcScene2B");
    Clip& mcScene2C = child("mcScene2C");
    Clip& mcScene3 = child("mcScene3");
    TextField& txtScene3Title = child("txtScene3Title");
    Point _place1, _place2A, _place2B, _place2C;
    Answer<> _completed;
};
