/*
 * Reduces the confirmation screen to its type and its handler. The display methods all lead to
 * displayQuestionOrNotification, which keeps both and adds the screen; the message texts are
 * dropped. A test then plays the player by calling confirmClicked.
 */
#include "client/screens/KrScreenConfirmation.h"

#include "client/managers/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

namespace {
const ScreenClass<KrScreenConfirmation> KR_SCREEN_CONFIRMATION;
}

// Holds one question at a time: a newer one replaces it, and the earlier handler is never called.
struct KrScreenConfirmation::Showing {
    std::string type;
    Handler handler;
};
KrScreenConfirmation::KrScreenConfirmation() : _showing(std::make_unique<Showing>()) {}
KrScreenConfirmation::~KrScreenConfirmation() = default;
void KrScreenConfirmation::initialize() { KrBaseScreen::initialize(); }
void KrScreenConfirmation::onEnterFrameTrigger() {}
void KrScreenConfirmation::backClicked() {}
void KrScreenConfirmation::removeMe() {}
void KrScreenConfirmation::resetUrgentMessage() {}
void KrScreenConfirmation::displayCustomMessage(std::string_view, Handler handler) {
    displayQuestionOrNotification("customMessage", -1, -1, std::move(handler));
}
void KrScreenConfirmation::displayCustomLoading(std::string_view) { displayQuestionOrNotification("customLoading"); }
void KrScreenConfirmation::displayCustomYesNoQuestion(std::string_view, Handler handler) {
    displayQuestionOrNotification("customYesNoQuestion", -1, -1, std::move(handler));
}
void KrScreenConfirmation::displayQuestionOrNotification(std::string_view type, int64_t, int64_t, Handler handler) {
    *_showing = {std::string(type), std::move(handler)};
    screensM->addScreen(SCR_CONFIRMATION);
}
void KrScreenConfirmation::confirmClicked() {
    // Comes before the handler, which may show a new question that must not be removed again.
    screensM->removeScreen(SCR_CONFIRMATION);
    // Empties the stored handler before calling it, so a second click does not answer twice and a
    // handler stored during the call survives.
    if (const auto handler = std::exchange(_showing->handler, {})) handler(true);
}
// Still gives the last type after the screen was confirmed.
const std::string& KrScreenConfirmation::getQuestionOrNotificationType() const { return _showing->type; }
