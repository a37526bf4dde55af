/*
 * Shows the seconds left by stopping two digit clips at frames named by colour and digit, such as
 * "red7", and switches the alert on only when time has ended.
 */
#include "client/battle/controls/KrBattleTimerDisplay.h"

#include "client/sound/KrSoundManager.h"

namespace {
const ClipClass<KrBattleTimerDisplay> KR_BATTLE_TIMER_DISPLAY;
constexpr uint32_t LAST_SECONDS = 3;
}

void KrBattleTimerDisplay::updateTimerDisplay(uint32_t seconds) {
    // With 30 seconds in total, 16 and more are green, 15 to 8 yellow, 7 and fewer red.
    const std::string colour = seconds * 4 <= _secondsMax ? "red" : seconds * 2 <= _secondsMax ? "yellow" : "green";
    if (seconds <= LAST_SECONDS) KrSoundManager::gi()->createSound("clockTick");
    mcAlert.stopAt("animOff");
    // Only two digits fit: 125 would show as 25.
    show(colour + std::to_string(seconds / 10 % 10), colour + std::to_string(seconds % 10));
}

void KrBattleTimerDisplay::show(const std::string& tens, const std::string& ones) {
    clock_10s.stopAt(tens);
    clock_1s.stopAt(ones);
}

void KrBattleTimerDisplay::showDigits() {
    for (Clip* digit : {&clock_10s, &clock_1s}) digit->setVisible(true);
}
void KrBattleTimerDisplay::showTimeEnded() {
    show("red0", "red0");
    mcAlert.stopAt("animOn");
}
void KrBattleTimerDisplay::showDisabled() {
    show("gray8", "gray8");
    mcAlert.stopAt("animOff");
}
