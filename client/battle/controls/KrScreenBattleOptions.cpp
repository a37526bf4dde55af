/*
 * Runs the options page of a battle on top of the general SettingsPage, adding a panel of
 * performance and speed buttons for special users. The base class makes the buttons and sets the
 * texts, after which this class hides what an ordinary user shouldn't see. Changed settings go
 * through keep, which holds them back during the tutorial.
 */
#include "client/battle/controls/KrScreenBattleOptions.h"

#include "client/account/LoginData.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenTick.h"

namespace {
const ScreenClass<KrScreenBattleOptions> KR_SCREEN_BATTLE_OPTIONS;
// Each name must also be in the constructor's list, because createButtons looks it up among the
// finished buttons.
constexpr std::string_view STAFF_BUTTONS[]{"btnPerformanceFrame",   "btnPerformanceTimer1", "btnPerformanceTimer2", "btnPerformanceTimer3",
                                           "btnPerformanceTimer10", "btnSlowCPUOff",        "btnSlowCPUOn"};
}

KrScreenBattleOptions::KrScreenBattleOptions()
    : SettingsPage({{"btnBack", "pictureC", "", "interface_cancel"},
                    {"btnPerformanceFrame", "regular", "FRAME", "", true},
                    {"btnPerformanceTimer1", "regular", "T1 : 15", "", true},
                    {"btnPerformanceTimer2", "regular", "T2 : 35", "", true},
                    {"btnPerformanceTimer3", "regular", "T3 : 45", "", true},
                    {"btnPerformanceTimer10", "regular", "T10 : 100", "", true},
                    {"btnSlowCPUOff", "regular", "SLOW OFF", "", true},
                    {"btnSlowCPUOn", "regular", "SLOW ON", "", true}}) {
    handler("backClicked", &KrScreenBattleOptions::backClicked);
    handler("performanceClicked", &KrScreenBattleOptions::performanceClicked);
}

void KrScreenBattleOptions::createButtons() {
    // Has to come first: the loop below uses the entries of _buttons at once.
    SettingsPage::createButtons();
    for (const std::string_view name : STAFF_BUTTONS) _buttons[name]->setVisible(dataM->loginData->specialUser);
    mcStaffPanel.setVisible(dataM->loginData->specialUser);
    growIntoPlace();
}

void KrScreenBattleOptions::setTexts() {
    SettingsPage::setTexts();
    updateTextAndFormat(child("txtQualityTitle"), getSpecificText("options_quality"));
}

/// Guests in the tutorial have no settings yet.
void KrScreenBattleOptions::keep(std::string_view name, int32_t value) {
    if (dataM->gameType != KrDataManager::GAME_TYPE_TUTORIAL) SettingsPage::keep(name, value);
}

void KrScreenBattleOptions::performanceClicked(const std::string& mode) {
    // Checked again although the buttons are hidden, since the handler is registered by name and
    // doesn't depend on their visibility.
    if (!dataM->loginData->specialUser) return;
    if (mode == "slowOn" || mode == "slowOff")
        dataM->gameOptions->setGeneralSpeedRatio(mode == "slowOn" ? GameOptions::GENERAL_SPEED_RATIO_DOUBLE
                                                                  : GameOptions::GENERAL_SPEED_RATIO_NORMAL);
    else
        screensM->screenTick->setOnEnterFrameType(mode);
}
