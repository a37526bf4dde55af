#pragma once

#include "client/screens/KrBaseScreen.h"
#include "runtime/base/Answer.h"

/// The black cover, under which the areas change. While it is active no touch reaches a screen.
class KrScreenBlack final : public KrBaseScreen {
public:
    KrScreenBlack();

    /// Closes, calls the answers once all is black, and opens again; `hold` keeps it black until `unBlockOpeningScreen`. Another call
    /// meanwhile closes it again, and loses no answer.
    void activateBlackScreen(Answer<> callback = {}, bool hold = false, Answer<> onBlack = {});
    bool isActive() const { return _phase != Phase::Open; } ///< until it has opened again
    void unBlockOpeningScreen();
    void setText(std::string_view text); ///< until it has opened again
    void onEnterFrameTrigger() override;

private:
    enum class Phase { Open, Closing, Black, Opening };
    void callBack();
    void fade(double change, double end, Phase next);
    void askForPatience();

    TextField& txtText = child("txtText");
    Phase _phase = Phase::Open;
    bool _isHeld = false, _hasText = false;
    int _ticksHeld = 0;
    std::vector<Answer<>> _callbacks;
};
