#include "client/screens/KrScreenConfirmation.h"

#include "client/screens/ScreenClass.h"

namespace {
const ScreenClass<KrScreenConfirmation> KR_SCREEN_CONFIRMATION;
}

struct KrScreenConfirmation::Showing {};
KrScreenConfirmation::KrScreenConfirmation() = default;
KrScreenConfirmation::~KrScreenConfirmation() = default;
void KrScreenConfirmation::initialize() { KrBaseScreen::initialize(); }
void KrScreenConfirmation::onEnterFrameTrigger() {}
void KrScreenConfirmation::backClicked() {}
void KrScreenConfirmation::removeMe() {}
void KrScreenConfirmation::resetUrgentMessage() {}
void KrScreenConfirmation::displayCustomMessage(std::string_view, Handler) {}
