/*
 * Runs two pairs of switches, for the autopilot and for the game's speed, of which at most one
 * switch per pair is visible. The state lives in the game options: a click changes it there,
 * refresh derives the visible buttons from it, and then the owner's callback is told. initialize
 * has to come before any click, since it supplies the callbacks and the arrow.
 */
#include "client/battle/controls/KrAutoplayAndGameSpeedPanel.h"

#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"

namespace {
const ClipClass<KrAutoplayAndGameSpeedPanel> KR_AUTOPLAY_AND_GAME_SPEED_PANEL;
constexpr uint32_t TICKS_POINTED = 60;
}

KrAutoplayAndGameSpeedPanel::KrAutoplayAndGameSpeedPanel() {
    btnAutopilotOn.on(HIT, this, &KrAutoplayAndGameSpeedPanel::autopilotOnClicked);
    btnAutopilotOff.on(HIT, this, &KrAutoplayAndGameSpeedPanel::autopilotOffClicked);
    btnX1Speed.on(HIT, this, &KrAutoplayAndGameSpeedPanel::speedX1Clicked);
    btnX2Speed.on(HIT, this, &KrAutoplayAndGameSpeedPanel::speedX2Clicked);
    mcUserAutopilotArrow.removeFromParent(); // until it is needed
    for (KrBasicButton* button : {&btnAutopilotOn, &btnAutopilotOff, &btnX1Speed, &btnX2Speed})
        button->ignoreScreensDirectorTasks(); // between a mission's fights they count for the next one
}

void KrAutoplayAndGameSpeedPanel::initialize(const Use& use) {
    generateSingletonClassesPointers();
    _use = use;
    // Made once and kept, so initialize can be called again with another use.
    if (!_arrow) _arrow = make<KrTutorialArrowController>(Ref<Node>(&mcUserAutopilotArrow));
    GameOptions& options = *dataM->gameOptions;
    // Where the switches are offered, the choices last made in the campaign return; the speed is
    // left alone while double speed is forced.
    if (isOffered()) {
        options.userAutopilot = options.lastUserAutopilotInCampaign;
        if (!options.shouldForceDoubleSpeed()) options.setGeneralSpeedRatio(options.lastGeneralSpeedRatioInCampaign);
    } else if (options.userAutopilot) {
        options.setUserAutopilotOff(false); // nobody could switch it off here
    }
    refresh();
}

bool KrAutoplayAndGameSpeedPanel::isOffered() const { return dataM->gameOptions->isAutopilotAllowed(_use.inBattleScreen); }

/// The other switch of the pair stands where the finger is.
void KrAutoplayAndGameSpeedPanel::refresh() {
    // The swap below puts another button under the finger, and a quick second tap would switch
    // straight back.
    screensM->touchDispatch->ignoreSecondTap();
    const GameOptions& options = *dataM->gameOptions;
    const bool isOffered = this->isOffered(), hasSpeeds = isOffered && !options.shouldForceDoubleSpeed();
    const bool isFast = options.generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    btnAutopilotOn.setVisible(isOffered && !options.userAutopilot);
    btnAutopilotOff.setVisible(isOffered && options.userAutopilot);
    btnX1Speed.setVisible(hasSpeeds && !isFast);
    btnX2Speed.setVisible(hasSpeeds && isFast);
}

// The autopilot.

void KrAutoplayAndGameSpeedPanel::switchAutopilot(bool on) {
    // The options change first, so that refresh and the callback already find the new state.
    on ? dataM->gameOptions->setUserAutopilotOn() : dataM->gameOptions->setUserAutopilotOff();
    _arrow->deactivateTutorialArrow(); // it points at the switch that has just been found
    refresh();
    on ? _use.autopilotOn() : _use.autopilotOff();
}

void KrAutoplayAndGameSpeedPanel::autopilotOnClicked() {
    // The check is optional: without one every click counts. If it refuses, nothing changes.
    if (!_use.isAllowed || _use.isAllowed()) switchAutopilot(true);
}
void KrAutoplayAndGameSpeedPanel::autopilotOffClicked() {
    if (!_use.isAllowed || _use.isAllowed()) switchAutopilot(false);
}
// Skips the isAllowed check that a real click has to pass.
void KrAutoplayAndGameSpeedPanel::manuallyClickAutopilotOff() { switchAutopilot(false); }

void KrAutoplayAndGameSpeedPanel::activateUserAutopilotArrow() {
    constexpr double DOWNWARDS = 270;
    mcUserAutopilotArrow.stopAt("animOn");
    // Points at the middle of the button's upper edge: at x 40 with a width of 60, that is 70.
    _arrow->activateTutorialArrowWithTimer(*this, {btnAutopilotOn.x() + btnAutopilotOn.width() / 2, btnAutopilotOn.y()}, DOWNWARDS, 0,
                                           TICKS_POINTED);
}

void KrAutoplayAndGameSpeedPanel::disableAutopilotButtons() {
    // Both of the pair are disabled, as either may be the visible one.
    for (KrBasicButton* button : {&btnAutopilotOn, &btnAutopilotOff}) button->disableMe();
}

// The speed.

void KrAutoplayAndGameSpeedPanel::speedX1Clicked() {
    // The button shows the speed that is on, so a click on X1 asks for double speed and one on X2
    // for the normal one.
    dataM->gameOptions->setGeneralSpeedRatioAsDouble();
    refresh();
    _use.speedX1();
}
void KrAutoplayAndGameSpeedPanel::speedX2Clicked() {
    dataM->gameOptions->setGeneralSpeedRatioAsNormal();
    refresh();
    _use.speedX2();
}
void KrAutoplayAndGameSpeedPanel::disableGameSpeedButtons() {
    for (KrBasicButton* button : {&btnX1Speed, &btnX2Speed}) button->disableMe();
}
