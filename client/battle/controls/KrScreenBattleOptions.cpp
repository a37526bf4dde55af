#include "client/battle/controls/KrScreenBattleOptions.h"

#include "client/account/LoginData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenTick.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenBattleOptions> KR_SCREEN_BATTLE_OPTIONS;

constexpr int32_t MOST_PARTICLES = 3;
constexpr std::string_view PARTICLE_LEVELS[]{"options_off", "options_low", "options_medium", "options_high"};

struct Choice {
    std::string_view name, kind;
    std::string_view caption = {}; ///< a text's key; staff's buttons aren't translated
    std::string_view picture = {};
    bool isForStaff = false;
};
constexpr Choice CHOICES[]{
    {"btnBreathingOn", "regular", "options_on"},
    {"btnBreathingOff", "regular", "options_off"},
    {"btnParticlesMinus", "pictureE", "", "interface_minus"},
    {"btnParticlesPlus", "pictureE", "", "interface_plus"},
    {"btnMusicOn", "regular", "options_on"},
    {"btnMusicOff", "regular", "options_off"},
    {"btnSoundOn", "regular", "options_on"},
    {"btnSoundOff", "regular", "options_off"},
    {"btnBack", "pictureC", "", "interface_cancel"},
    {"btnPerformanceFrame", "regular", "FRAME", "", true},
    {"btnPerformanceTimer1", "regular", "T1 : 15", "", true},
    {"btnPerformanceTimer2", "regular", "T2 : 35", "", true},
    {"btnPerformanceTimer3", "regular", "T3 : 45", "", true},
    {"btnPerformanceTimer10", "regular", "T10 : 100", "", true},
    {"btnSlowCPUOff", "regular", "SLOW OFF", "", true},
    {"btnSlowCPUOn", "regular", "SLOW ON", "", true},
};

constexpr std::pair<std::string_view, std::string_view> TEXTS[]{{"txtTitle", "options_title"},
                                                                {"txtMusic", "options_music"},
                                                                {"txtSound", "options_sound"},
                                                                {"txtParticleEffectsTitle", "options_particleEffects"},
                                                                {"txtMechsBreathingTitle", "options_mechsBreathing"},
                                                                {"txtQualityTitle", "options_quality"},
                                                                {"txtQualityLevel", "options_high"}};

void mark(Clip& marker, const Node& button) { marker.setPosition(button.position()); }
}

KrScreenBattleOptions::KrScreenBattleOptions() {
    for (const Choice& choice : CHOICES) member(std::string(choice.name), _buttons[choice.name]);
    handler("backClicked", &KrScreenBattleOptions::backClicked);
    handler("breathingOnClicked", &KrScreenBattleOptions::breathingOnClicked);
    handler("breathingOffClicked", &KrScreenBattleOptions::breathingOffClicked);
    handler("particlesMinusClicked", &KrScreenBattleOptions::particlesMinusClicked);
    handler("particlesPlusClicked", &KrScreenBattleOptions::particlesPlusClicked);
    handler("musicOnClicked", &KrScreenBattleOptions::musicOnClicked);
    handler("musicOffClicked", &KrScreenBattleOptions::musicOffClicked);
    handler("soundOnClicked", &KrScreenBattleOptions::soundOnClicked);
    handler("soundOffClicked", &KrScreenBattleOptions::soundOffClicked);
    handler("performanceClicked", &KrScreenBattleOptions::performanceClicked);
}
KrScreenBattleOptions::~KrScreenBattleOptions() = default;

void KrScreenBattleOptions::refreshScreen() {
    if (!_buttons["btnBack"]) {
        createButtons();
        growIntoPlace();
    }
    languageUpdate();
    _initialSettings = user().gameSettings;
    refreshButtons();
}

void KrScreenBattleOptions::createButtons() {
    for (const Choice& choice : CHOICES) {
        const bool isText = choice.caption.starts_with("options_");
        createButton(choice.name, choice.kind,
                     {.caption = isText ? getSpecificText(choice.caption) : std::string(choice.caption),
                      .colour = isText ? "blue" : "",
                      .picture = choice.picture,
                      .isSilent = choice.isForStaff});
    }
    for (const Choice& choice : CHOICES)
        if (choice.isForStaff) _buttons[choice.name]->setVisible(dataM->loginData->specialUser);
    mcStaffPanel.setVisible(dataM->loginData->specialUser);
}

void KrScreenBattleOptions::setTexts() {
    for (const auto& [field, key] : TEXTS) updateTextAndFormat(child(field), getSpecificText(key));
}

void KrScreenBattleOptions::refreshButtons() {
    const GameOptions& options = *dataM->gameOptions;
    KrPlayerProfile& profile = user();
    const int32_t level = std::clamp(options.clipParticleEffectsLevel, 0, MOST_PARTICLES);
    level > 0 ? _buttons["btnParticlesMinus"]->enableMe() : _buttons["btnParticlesMinus"]->disableMe();
    level < MOST_PARTICLES ? _buttons["btnParticlesPlus"]->enableMe() : _buttons["btnParticlesPlus"]->disableMe();
    updateTextAndFormat(child("txtParticleEffectsLevel"), getSpecificText(PARTICLE_LEVELS[level]));
    mark(mcButtonMarker_music, *_buttons[profile.getSettingAsBoolean("music") ? "btnMusicOn" : "btnMusicOff"]);
    mark(mcButtonMarker_sound, *_buttons[profile.getSettingAsBoolean("sound") ? "btnSoundOn" : "btnSoundOff"]);
    mark(mcButtonMarker_breathing, *_buttons[options.breathingEffect ? "btnBreathingOn" : "btnBreathingOff"]);
}

/// In a replay, the first player is somebody of the past.
KrPlayerProfile& KrScreenBattleOptions::user() const {
    return dataM->gameType == KrDataManager::GAME_TYPE_REPLAY ? *dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]
                                                              : *dataM->myProfile();
}

// What can be changed.

/// Guests in the tutorial have no settings yet.
void KrScreenBattleOptions::refreshGameSettings(std::string_view name, int32_t value) {
    if (dataM->gameType != KrDataManager::GAME_TYPE_TUTORIAL) user().setSetting(name, value);
    refreshButtons();
}

void KrScreenBattleOptions::setBreathing(bool on) {
    dataM->gameOptions->breathingEffect = on;
    refreshGameSettings("breathing", on);
}

void KrScreenBattleOptions::changeParticles(int32_t change) {
    GameOptions& options = *dataM->gameOptions;
    options.clipParticleEffectsLevel = std::clamp(options.clipParticleEffectsLevel + change, 0, MOST_PARTICLES);
    if (options.clipParticleEffectsLevel == 0) effectsM->setAllSparksAndDebriesForDeletion();
    options.refreshClipParticlesRatio();
    refreshGameSettings("particles", options.clipParticleEffectsLevel);
}

void KrScreenBattleOptions::setMusic(bool on) {
    if (user().getSettingAsBoolean("music") == on) return;
    soundM->setMusic(on, screensM->isScreenOpened(SCR_BATTLE));
    refreshGameSettings("music", on);
}

void KrScreenBattleOptions::setSound(bool on) {
    if (user().getSettingAsBoolean("sound") == on) return;
    soundM->setSound(on);
    refreshGameSettings("sound", on);
}

void KrScreenBattleOptions::performanceClicked(const std::string& mode) {
    if (!dataM->loginData->specialUser) return;
    if (mode == "slowOn" || mode == "slowOff")
        dataM->gameOptions->setGeneralSpeedRatio(mode == "slowOn" ? GameOptions::GENERAL_SPEED_RATIO_DOUBLE
                                                                  : GameOptions::GENERAL_SPEED_RATIO_NORMAL);
    else
        screensM->screenTick->setOnEnterFrameType(mode);
}

/// However it is closed: by its button, or because the battle has ended.
void KrScreenBattleOptions::notifyRemoved() {
    if (!_initialSettings.empty() && user().gameSettings != _initialSettings) remoteM->lobby_setSettings(user().gameSettings);
    KrBaseScreen::notifyRemoved();
}
