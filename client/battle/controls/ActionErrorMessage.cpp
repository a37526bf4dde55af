/*
 * Keeps the key of the current message and lets its clip grow or shrink tick by tick to match.
 * Activating sets the key and text, deactivating clears the key, and `step` does the visible
 * change, so it has to run each tick. The two alerts are countdowns that take back their own
 * warning when they run out.
 */
#include "client/battle/controls/ActionErrorMessage.h"

#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/text/TextField.h"

namespace {
constexpr int32_t TICKS_OF_LINGERING = 4;

void resize(Clip& message, double scale) {
    message.setScale(scale);
    message.setVisible(scale > 0);
}
}

ActionErrorMessage::ActionErrorMessage(KrScreenBattleInterfaceBottom& bar) : ScreenSubject(bar, "battleInterfaceBottom"), bar(bar) {}

Clip* ActionErrorMessage::message() const {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    return top ? dynamic_cast<Clip*>(top->getMember("mcActionErrorMessage")) : nullptr;
}

void ActionErrorMessage::activateActionErrorMessage(const std::string& key) {
    Clip* message = this->message();
    if (!message) return;
    _key = key;
    Clip& background = message->child("mcBackground");
    background.stopAt(key);
    bar.write(message->child("txtError"), getScreenText("error_" + key));
}

/// Whoever is being shut down has no buttons meanwhile, and is told so all the same.
void ActionErrorMessage::deactivateActionErrorMessage() {
    // Holds while the countdown runs; `countDown` has already brought it to 0 when it calls, and
    // so gets through.
    if (_key == "shuttingDown" && _shuttingDownAlert > 0) return;
    if (!_key.empty()) _lingers = TICKS_OF_LINGERING;
    _key.clear();
}

void ActionErrorMessage::resetActionErrorMessage() {
    _key.clear();
    _lingers = 0;
    if (Clip* message = this->message()) resize(*message, 0);
}

void ActionErrorMessage::countDown(int32_t& ticks, std::string_view warning) {
    // A message that has replaced the warning meanwhile stays.
    if (ticks > 0 && --ticks == 0 && _key == warning) deactivateActionErrorMessage();
}

void ActionErrorMessage::step() {
    constexpr double GROWTH = 0.2, NEARLY = 0.05;
    countDown(_heatCriticalAlert, "heatCritical");
    countDown(_shuttingDownAlert, "shuttingDown");
    Clip* message = this->message();
    if (!message) return;
    // After deactivation the message keeps its size for 4 ticks, then loses 0.2 a tick.
    if (_key.empty() && _lingers > 0) return void(--_lingers);
    const double scale = message->scaleX() + (_key.empty() ? -GROWTH : GROWTH);
    // Keeps the scale within 0 to 1 and snaps to the ends, since repeated steps of 0.2 needn't add
    // up to exactly 1.
    resize(*message, scale < NEARLY ? 0 : scale > 1 - NEARLY ? 1 : scale);
}
