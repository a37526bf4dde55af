#include "client/screens/KrScreenConfirmation.h"

#include "client/managers/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

namespace {
const ScreenClass<KrScreenConfirmation> KR_SCREEN_CONFIRMATION;
}

struct KrScreenConfirmation::Showing {
    std::string type;
};
KrScreenConfirmation::KrScreenConfirmation() : _showing(std::make_unique<Showing>()) {}
KrScreenConfirmation::~KrScreenConfirmation() = default;
void KrScreenConfirmation::initialize() { KrBaseScreen::initialize(); }
void KrScreenConfirmation::onEnterFrameTrigger() {}
void KrScreenConfirmation::backClicked() {}
void KrScreenConfirmation::removeMe() {}
void KrScreenConfirmation::resetUrgentMessage() {}
void KrScreenConfirmation::displayCustomMessage(std::string_view, Handler) { displayQuestionOrNotification("customMessage"); }
void KrScreenConfirmation::displayCustomLoading(std::string_view) { displayQuestionOrNotification("customLoading"); }
void KrScreenConfirmation::displayCustomYesNoQuestion(std::string_view, Handler) { displayQuestionOrNotification("customYesNoQuestion"); }
void KrScreenConfirmation::displayQuestionOrNotification(std::string_view type, int64_t, int64_t, Handler) {
    _showing->type = type;
    screensM->addScreen(SCR_CONFIRMATION);
}
const std::string& KrScreenConfirmation::getQuestionOrNotificationType() const { return _showing->type; }
