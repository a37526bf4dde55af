#include "client/screens/KrScreenBlack.h"

#include "client/common/HoldsPlayerData.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenTable.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/base/Turn.h"

namespace {
const ScreenClass<KrScreenBlack> KR_SCREEN_BLACK;
constexpr double TICKS_TO_FADE = 8;
constexpr int FRAMES_TO_SEE_AREA = 8;

struct Logouts final : HoldsPlayerData {
    uint32_t count = 0;
    void forgetPlayer() override { ++count; }
};

const Logouts& logouts() {
    static const Logouts logouts;
    return logouts;
}
}

KrScreenBlack::KrScreenBlack() {
    setVisible(false); // the first time it is black at once
    txtText.setVisible(false);
}

void KrScreenBlack::activateBlackScreen(Answer<> callback, bool hold, Answer<> onBlack) {
    const uint32_t player = logouts().count;
    for (const auto& answer : {callback, onBlack})
        if (answer)
            _callbacks.push_back([this, player, call = answer]() mutable {
                player == logouts().count ? call() : unBlockOpeningScreen(); // what a player was about to do ends with his logout
            });
    if (hold) _isHeld = true;
    if (_phase == Phase::Black) return;
    _ticksHeld = 0;
    if (!isActive()) KrPubSub::pub(MESSAGE_BLACK_SCREEN_ACTIVE);
    _phase = Phase::Closing;
    setVisible(true);
    if (parent()) parent()->addChild(this); // above what has been shown since
}

void KrScreenBlack::unBlockOpeningScreen() { _isHeld = false; }

void KrScreenBlack::setText(std::string_view text) {
    _hasText = !text.empty();
    txtText.setVisible(_hasText); // a plain area fades more smoothly
    updateTextAndFormat(txtText, text);
}

void KrScreenBlack::onEnterFrameTrigger() {
    if (_phase == Phase::Closing) {
        fade(1 / TICKS_TO_FADE, 1, Phase::Black);
    } else if (_phase == Phase::Opening) {
        fade(-1 / TICKS_TO_FADE, 0, Phase::Open);
    } else if (!_callbacks.empty()) {
        callBack();
    } else if (_phase == Phase::Black && !_isHeld) {
        _phase = Phase::Opening;
        setText("");
    } else if (_phase == Phase::Black) {
        askForPatience();
    }
}

/// Whoever waits for a slow server sees that something is under way.
void KrScreenBlack::askForPatience() {
    constexpr int TICKS_UNTIL_TEXT = 50;
    if (++_ticksHeld == TICKS_UNTIL_TEXT && !_hasText) setText(getGeneralText("pleaseWait"));
}

void KrScreenBlack::fade(double change, double end, Phase next) {
    setAlpha(std::clamp(alpha() + change, 0.0, 1.0));
    if (alpha() != end) return;
    _phase = next;
    if (isActive()) return;
    setVisible(false);
    setText("");
    screensM->touchDispatch->ignoreTapInDark(FRAMES_TO_SEE_AREA);
    if (std::ranges::any_of(screensM->getOpenedScreens(), isScreenPriced)) screensM->touchDispatch->ignoreUnseenPrices();
    KrPubSub::pub(MESSAGE_BLACK_SCREEN_INACTIVE);
}

/// One that fails neither stops the others nor leaves the display black.
void KrScreenBlack::callBack() {
    for (auto& callback : std::exchange(_callbacks, {})) guarded([&] { callback(); });
}
