#pragma once

#include "client/screens/KrBaseScreen.h"
#include "runtime/base/Answer.h"

/// The black cover, under which the areas change. While it is active no touch reaches a screen.
class KrScreenBlack final : public KrBaseScreen {
public:
    KrScreenBlack();
    ~KrScreenBlack() override;

    /// Closes, calls the answers once all is black, and opens again; `hold` keeps it black until `unBlockOpeningScreen`. A second call
    /// meanwhile loses no answer.
    void activateBlackScreen(Answer<> callback, bool hold = false, Answer<> onBlack = {});
    bool isActive() const; ///< until it has opened again
    void unBlockOpeningScreen();
    void setText(std::string_view text);
    void onEnterFrameTrigger() override;

private:
    struct State;
    std::unique_ptr<State> _state;
};
