#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

/// Tells that the chapter can now be played in the next mode, after its boss has been beaten for the first time.
class KrScreenDifficultyUnlocked final : public KrBaseScreen {
public:
    KrScreenDifficultyUnlocked();
    void initialize() override;
    void onEnterFrameTrigger() override;
    void closeClicked();
    void backClicked() override { closeClicked(); }

private:
    void refrash();

    TextField& txtTitle = child("txtTitle");
    TextField& txtBody = child("txtBody");
    Node& mcRays = child("mcRays");
    KrBasicButton& continueBtn = child("continueBtn");
};
