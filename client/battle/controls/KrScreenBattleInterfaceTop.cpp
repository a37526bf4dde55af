#include "client/battle/controls/KrScreenBattleInterfaceTop.h"

#include "client/common/Unbuilt.h"
#include "client/kit/buttons/KrButton.h"

KrScreenBattleInterfaceTop::KrScreenBattleInterfaceTop() {
    member("btnQuit", btnQuit);
    member("btnOptions", btnOptions);
    member("btnZoomIn", btnZoomIn);
    member("btnZoomOut", btnZoomOut);
    member("btnEmotesOpen", btnEmotesOpen);
    member("btnEmotesClose", btnEmotesClose);
    member("btnPauseReplay", btnPauseReplay);
    member("btnPlayReplay", btnPlayReplay);
    handler("refreshHP", &KrScreenBattleInterfaceTop::refreshHP);
    handler("refreshEnergy", &KrScreenBattleInterfaceTop::refreshEnergy);
    handler("refreshHeat", &KrScreenBattleInterfaceTop::refreshHeat);
    handler("refreshBullets", &KrScreenBattleInterfaceTop::refreshBullets);
    handler("refreshRockets", &KrScreenBattleInterfaceTop::refreshRockets);
    handler("refreshResistance", &KrScreenBattleInterfaceTop::refreshResistance);
    handler("blinkResistance", &KrScreenBattleInterfaceTop::blinkResistance);
    handler("refreshAP", &KrScreenBattleInterfaceTop::refreshAP);
    handler("refreshLevelAndRank", &KrScreenBattleInterfaceTop::refreshLevelAndRank);
    handler("refreshOpponentBars", &KrScreenBattleInterfaceTop::refreshOpponentBars);
    handler("setNameAndFlag", &KrScreenBattleInterfaceTop::setNameAndFlag);
    handler("showAvatarImage", &KrScreenBattleInterfaceTop::showAvatarImage);
    handler("removeAvatarImage", &KrScreenBattleInterfaceTop::removeAvatarImage);
    handler("removeAvatarItem", &KrScreenBattleInterfaceTop::removeAvatarItem);
    handler("createTextsBitmapForMobile", &KrScreenBattleInterfaceTop::createTextsBitmapForMobile);
    handler("cleanTexts", &KrScreenBattleInterfaceTop::cleanTexts);
    handler("showOpponentInterface", &KrScreenBattleInterfaceTop::showOpponentInterface);
    handler("hideOpponentInterface", &KrScreenBattleInterfaceTop::hideOpponentInterface);
    handler("displayOpponentModules", &KrScreenBattleInterfaceTop::displayOpponentModules);
    handler("clearOpponentModules", &KrScreenBattleInterfaceTop::clearOpponentModules);
    handler("toolTipAreaMouseOverSub", &KrScreenBattleInterfaceTop::toolTipAreaMouseOverSub);
    handler("activateClock", &KrScreenBattleInterfaceTop::activateClock);
    handler("clockTimerNotice", &KrScreenBattleInterfaceTop::clockTimerNotice);
    handler("disableTimer", &KrScreenBattleInterfaceTop::disableTimer);
    handler("startClockDelay", &KrScreenBattleInterfaceTop::startClockDelay);
    handler("stopAndResetDelayTimer", &KrScreenBattleInterfaceTop::stopAndResetDelayTimer);
    handler("openEmotesClicked", &KrScreenBattleInterfaceTop::openEmotesClicked);
    handler("closeEmotesClicked", &KrScreenBattleInterfaceTop::closeEmotesClicked);
    handler("pauseReplayClicked", &KrScreenBattleInterfaceTop::pauseReplayClicked);
    handler("playReplayClicked", &KrScreenBattleInterfaceTop::playReplayClicked);
    handler("showReplayProgressBar", &KrScreenBattleInterfaceTop::showReplayProgressBar);
    handler("hideReplayProgressBar", &KrScreenBattleInterfaceTop::hideReplayProgressBar);
    handler("showAnnouncerText", &KrScreenBattleInterfaceTop::showAnnouncerText, {2, 1, true});
    handler("activateTurnOwnerMessage", &KrScreenBattleInterfaceTop::activateTurnOwnerMessage);
    handler("deactivateTurnOwnerMessage", &KrScreenBattleInterfaceTop::deactivateTurnOwnerMessage);
    handler("activateDestroyMechBadge", &KrScreenBattleInterfaceTop::activateDestroyMechBadge);
    handler("resetDestroyMechBadges", &KrScreenBattleInterfaceTop::resetDestroyMechBadges);
    handler("finishMoveTextAnimationDone", &KrScreenBattleInterfaceTop::finishMoveTextAnimationDone);
    handler("sendMessageSuccess", &KrScreenBattleInterfaceTop::sendMessageSuccess);
    handler("resetWaitingForBattleResult", &KrScreenBattleInterfaceTop::resetWaitingForBattleResult);
}
KrScreenBattleInterfaceTop::~KrScreenBattleInterfaceTop() = default;

void KrScreenBattleInterfaceTop::initialize() { unbuilt("KrScreenBattleInterfaceTop.initialize"); }
void KrScreenBattleInterfaceTop::refreshScreen() { unbuilt("KrScreenBattleInterfaceTop.refreshScreen"); }
void KrScreenBattleInterfaceTop::onEnterFrameTrigger() { unbuilt("KrScreenBattleInterfaceTop.onEnterFrameTrigger"); }
void KrScreenBattleInterfaceTop::refreshHP(uint32_t, bool) { unbuilt("KrScreenBattleInterfaceTop.refreshHP"); }
void KrScreenBattleInterfaceTop::refreshEnergy(uint32_t, bool) { unbuilt("KrScreenBattleInterfaceTop.refreshEnergy"); }
void KrScreenBattleInterfaceTop::refreshHeat(uint32_t, bool) { unbuilt("KrScreenBattleInterfaceTop.refreshHeat"); }
void KrScreenBattleInterfaceTop::refreshBullets(uint32_t, bool) { unbuilt("KrScreenBattleInterfaceTop.refreshBullets"); }
void KrScreenBattleInterfaceTop::refreshRockets(uint32_t, bool) { unbuilt("KrScreenBattleInterfaceTop.refreshRockets"); }
void KrScreenBattleInterfaceTop::refreshResistance(uint32_t, int32_t, bool) { unbuilt("KrScreenBattleInterfaceTop.refreshResistance"); }
void KrScreenBattleInterfaceTop::blinkResistance(uint32_t, int32_t) { unbuilt("KrScreenBattleInterfaceTop.blinkResistance"); }
void KrScreenBattleInterfaceTop::refreshAP(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.refreshAP"); }
void KrScreenBattleInterfaceTop::refreshLevelAndRank(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.refreshLevelAndRank"); }
void KrScreenBattleInterfaceTop::refreshOpponentBars(bool) { unbuilt("KrScreenBattleInterfaceTop.refreshOpponentBars"); }
void KrScreenBattleInterfaceTop::setNameAndFlag(uint32_t, const std::string&) { unbuilt("KrScreenBattleInterfaceTop.setNameAndFlag"); }
void KrScreenBattleInterfaceTop::showAvatarImage(bool, uint32_t) { unbuilt("KrScreenBattleInterfaceTop.showAvatarImage"); }
void KrScreenBattleInterfaceTop::removeAvatarImage(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.removeAvatarImage"); }
void KrScreenBattleInterfaceTop::removeAvatarItem(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.removeAvatarItem"); }
void KrScreenBattleInterfaceTop::createTextsBitmapForMobile(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.createTextsBitmapForMobile"); }
void KrScreenBattleInterfaceTop::cleanTexts() { unbuilt("KrScreenBattleInterfaceTop.cleanTexts"); }
void KrScreenBattleInterfaceTop::showOpponentInterface() { unbuilt("KrScreenBattleInterfaceTop.showOpponentInterface"); }
void KrScreenBattleInterfaceTop::hideOpponentInterface() { unbuilt("KrScreenBattleInterfaceTop.hideOpponentInterface"); }
void KrScreenBattleInterfaceTop::displayOpponentModules() { unbuilt("KrScreenBattleInterfaceTop.displayOpponentModules"); }
void KrScreenBattleInterfaceTop::clearOpponentModules() { unbuilt("KrScreenBattleInterfaceTop.clearOpponentModules"); }
void KrScreenBattleInterfaceTop::toolTipAreaMouseOverSub(const std::string&) {
    unbuilt("KrScreenBattleInterfaceTop.toolTipAreaMouseOverSub");
}
void KrScreenBattleInterfaceTop::activateClock(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.activateClock"); }
void KrScreenBattleInterfaceTop::clockTimerNotice() { unbuilt("KrScreenBattleInterfaceTop.clockTimerNotice"); }
void KrScreenBattleInterfaceTop::disableTimer() { unbuilt("KrScreenBattleInterfaceTop.disableTimer"); }
void KrScreenBattleInterfaceTop::startClockDelay() { unbuilt("KrScreenBattleInterfaceTop.startClockDelay"); }
void KrScreenBattleInterfaceTop::stopAndResetDelayTimer() { unbuilt("KrScreenBattleInterfaceTop.stopAndResetDelayTimer"); }
void KrScreenBattleInterfaceTop::openEmotesClicked() { unbuilt("KrScreenBattleInterfaceTop.openEmotesClicked"); }
void KrScreenBattleInterfaceTop::closeEmotesClicked() { unbuilt("KrScreenBattleInterfaceTop.closeEmotesClicked"); }
void KrScreenBattleInterfaceTop::pauseReplayClicked() { unbuilt("KrScreenBattleInterfaceTop.pauseReplayClicked"); }
void KrScreenBattleInterfaceTop::playReplayClicked() { unbuilt("KrScreenBattleInterfaceTop.playReplayClicked"); }
void KrScreenBattleInterfaceTop::showReplayProgressBar() { unbuilt("KrScreenBattleInterfaceTop.showReplayProgressBar"); }
void KrScreenBattleInterfaceTop::hideReplayProgressBar() { unbuilt("KrScreenBattleInterfaceTop.hideReplayProgressBar"); }
void KrScreenBattleInterfaceTop::showAnnouncerText(const std::string&, uint32_t, double, double, bool) {
    unbuilt("KrScreenBattleInterfaceTop.showAnnouncerText");
}
void KrScreenBattleInterfaceTop::activateTurnOwnerMessage(const std::string&) {
    unbuilt("KrScreenBattleInterfaceTop.activateTurnOwnerMessage");
}
void KrScreenBattleInterfaceTop::deactivateTurnOwnerMessage() { unbuilt("KrScreenBattleInterfaceTop.deactivateTurnOwnerMessage"); }
void KrScreenBattleInterfaceTop::activateDestroyMechBadge(uint32_t) { unbuilt("KrScreenBattleInterfaceTop.activateDestroyMechBadge"); }
void KrScreenBattleInterfaceTop::resetDestroyMechBadges() { unbuilt("KrScreenBattleInterfaceTop.resetDestroyMechBadges"); }
void KrScreenBattleInterfaceTop::finishMoveTextAnimationDone() { unbuilt("KrScreenBattleInterfaceTop.finishMoveTextAnimationDone"); }
void KrScreenBattleInterfaceTop::sendMessageSuccess(const std::string&, uint32_t) {
    unbuilt("KrScreenBattleInterfaceTop.sendMessageSuccess");
}
void KrScreenBattleInterfaceTop::resetWaitingForBattleResult() { unbuilt("KrScreenBattleInterfaceTop.resetWaitingForBattleResult"); }
