#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"

#include "client/battle/KrButtonBattle.h"
#include "client/common/Unbuilt.h"

KrScreenBattleInterfaceBottom::KrScreenBattleInterfaceBottom() {
    for (size_t number = 1; number <= _allButtons.size(); ++number) member("btn" + std::to_string(number), _allButtons[number - 1]);
    handler("newBattleStarted", &KrScreenBattleInterfaceBottom::newBattleStarted);
    handler("enableInterface", &KrScreenBattleInterfaceBottom::enableInterface, {""});
    handler("disableInterface", &KrScreenBattleInterfaceBottom::disableInterface);
    handler("isEnabled", &KrScreenBattleInterfaceBottom::isEnabled);
    handler("showInterface", &KrScreenBattleInterfaceBottom::showInterface, {""});
    handler("hideInterface", &KrScreenBattleInterfaceBottom::hideInterface, {false, false});
    handler("showSpecificInterfaceType", &KrScreenBattleInterfaceBottom::showSpecificInterfaceType);
    handler("refreshButtonsWithUses", &KrScreenBattleInterfaceBottom::refreshButtonsWithUses);
    handler("deleteMechPictures", &KrScreenBattleInterfaceBottom::deleteMechPictures);
    handler("buttonMouseClicked", &KrScreenBattleInterfaceBottom::buttonMouseClicked);
    handler("buttonMouseOver", &KrScreenBattleInterfaceBottom::buttonMouseOver);
    handler("buttonMouseOut", &KrScreenBattleInterfaceBottom::buttonMouseOut);
    handler("mouseHitAreaClickedSub", &KrScreenBattleInterfaceBottom::mouseHitAreaClickedSub);
    handler("isMoveMechToStepActive", &KrScreenBattleInterfaceBottom::isMoveMechToStepActive);
    handler("cancelMoveToStepSelectionClicked", &KrScreenBattleInterfaceBottom::cancelMoveToStepSelectionClicked, {false});
    handler("activateActionErrorMessage", &KrScreenBattleInterfaceBottom::activateActionErrorMessage);
    handler("deactivateActionErrorMessage", &KrScreenBattleInterfaceBottom::deactivateActionErrorMessage);
    handler("resetActionErrorMessage", &KrScreenBattleInterfaceBottom::resetActionErrorMessage);
    handler("setHeatCriticalAlertCountdown", &KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdown);
    handler("setHeatCriticalAlertCountdownToMax", &KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdownToMax);
    handler("setShuttingDownAlertCountdown", &KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdown);
    handler("setShuttingDownAlertCountdownToMax", &KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdownToMax);
}
KrScreenBattleInterfaceBottom::~KrScreenBattleInterfaceBottom() = default;

void KrScreenBattleInterfaceBottom::refreshScreen() { unbuilt("KrScreenBattleInterfaceBottom.refreshScreen"); }
void KrScreenBattleInterfaceBottom::onEnterFrameTrigger() { unbuilt("KrScreenBattleInterfaceBottom.onEnterFrameTrigger"); }
void KrScreenBattleInterfaceBottom::newBattleStarted() { unbuilt("KrScreenBattleInterfaceBottom.newBattleStarted"); }
void KrScreenBattleInterfaceBottom::enableInterface(const std::string&) { unbuilt("KrScreenBattleInterfaceBottom.enableInterface"); }
void KrScreenBattleInterfaceBottom::disableInterface() { unbuilt("KrScreenBattleInterfaceBottom.disableInterface"); }
void KrScreenBattleInterfaceBottom::showInterface(const std::string&) { unbuilt("KrScreenBattleInterfaceBottom.showInterface"); }
void KrScreenBattleInterfaceBottom::hideInterface(bool, bool) { unbuilt("KrScreenBattleInterfaceBottom.hideInterface"); }
void KrScreenBattleInterfaceBottom::showSpecificInterfaceType(const std::string&) {
    unbuilt("KrScreenBattleInterfaceBottom.showSpecificInterfaceType");
}
void KrScreenBattleInterfaceBottom::refreshButtonsWithUses() { unbuilt("KrScreenBattleInterfaceBottom.refreshButtonsWithUses"); }
void KrScreenBattleInterfaceBottom::deleteMechPictures() { unbuilt("KrScreenBattleInterfaceBottom.deleteMechPictures"); }
void KrScreenBattleInterfaceBottom::buttonMouseClicked(uint32_t, const std::string&, uint32_t) {
    unbuilt("KrScreenBattleInterfaceBottom.buttonMouseClicked");
}
void KrScreenBattleInterfaceBottom::buttonMouseOver(uint32_t, const std::string&, uint32_t) {
    unbuilt("KrScreenBattleInterfaceBottom.buttonMouseOver");
}
void KrScreenBattleInterfaceBottom::buttonMouseOut(uint32_t, const std::string&, uint32_t) {
    unbuilt("KrScreenBattleInterfaceBottom.buttonMouseOut");
}
void KrScreenBattleInterfaceBottom::mouseHitAreaClickedSub() { unbuilt("KrScreenBattleInterfaceBottom.mouseHitAreaClickedSub"); }
bool KrScreenBattleInterfaceBottom::isMoveMechToStepActive() const {
    return unbuilt("KrScreenBattleInterfaceBottom.isMoveMechToStepActive");
}
void KrScreenBattleInterfaceBottom::cancelMoveToStepSelectionClicked(bool) {
    unbuilt("KrScreenBattleInterfaceBottom.cancelMoveToStepSelectionClicked");
}
void KrScreenBattleInterfaceBottom::activateActionErrorMessage(const std::string&) {
    unbuilt("KrScreenBattleInterfaceBottom.activateActionErrorMessage");
}
void KrScreenBattleInterfaceBottom::deactivateActionErrorMessage() {
    unbuilt("KrScreenBattleInterfaceBottom.deactivateActionErrorMessage");
}
void KrScreenBattleInterfaceBottom::resetActionErrorMessage() { unbuilt("KrScreenBattleInterfaceBottom.resetActionErrorMessage"); }
void KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdown(int32_t) {
    unbuilt("KrScreenBattleInterfaceBottom.setHeatCriticalAlertCountdown");
}
void KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdownToMax() {
    unbuilt("KrScreenBattleInterfaceBottom.setHeatCriticalAlertCountdownToMax");
}
void KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdown(int32_t) {
    unbuilt("KrScreenBattleInterfaceBottom.setShuttingDownAlertCountdown");
}
void KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdownToMax() {
    unbuilt("KrScreenBattleInterfaceBottom.setShuttingDownAlertCountdownToMax");
}
