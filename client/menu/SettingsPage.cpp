/*
 * Runs the common settings: a tap changes the game at once, is written into the user's profile by
 * keep, and is shown by refreshButtons. refreshScreen comes first, since it creates the buttons
 * and remembers the settings as they were. keepChanges compares the profile with that memory and
 * sends the settings to the server if they differ. Pages built on this one add buttons through the
 * constructor and can override keep, createButtons and refreshButtons.
 */
#include "client/menu/SettingsPage.h"

#include "client/account/AccountRequests.h"
#include "client/account/LoginData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/text/TextField.h"

namespace {
constexpr int32_t MOST_PARTICLES = 3;
constexpr std::string_view PARTICLE_LEVELS[]{"options_off", "options_low", "options_medium", "options_high"};

constexpr std::pair<std::string_view, std::string_view> TEXTS[]{{"txtTitle", "options_title"},
                                                                {"txtMusic", "options_music"},
                                                                {"txtSound", "options_sound"},
                                                                {"txtParticleEffectsTitle", "options_particleEffects"},
                                                                {"txtMechsBreathingTitle", "options_mechsBreathing"},
                                                                {"txtQualityLevel", "options_high"}};
}

SettingsPage::SettingsPage(std::vector<Choice> more)
    : _choices{{"btnBreathingOn", "regular", "options_on"},
               {"btnBreathingOff", "regular", "options_off"},
               {"btnParticlesMinus", "pictureE", "", "interface_minus"},
               {"btnParticlesPlus", "pictureE", "", "interface_plus"},
               {"btnMusicOn", "regular", "options_on"},
               {"btnMusicOff", "regular", "options_off"},
               {"btnSoundOn", "regular", "options_on"},
               {"btnSoundOff", "regular", "options_off"}} {
    _choices.insert(_choices.end(), more.begin(), more.end());
    // Makes an empty entry for each button, filled later. A std::map leaves its entries in place
    // as it grows, so references to them stay good. The keys are views, so the names must outlive
    // the page, as literals do.
    for (const Choice& choice : _choices) member(std::string(choice.name), _buttons[choice.name]);
    handler("breathingOnClicked", &SettingsPage::breathingOnClicked);
    handler("breathingOffClicked", &SettingsPage::breathingOffClicked);
    handler("particlesMinusClicked", &SettingsPage::particlesMinusClicked);
    handler("particlesPlusClicked", &SettingsPage::particlesPlusClicked);
    handler("musicOnClicked", &SettingsPage::musicOnClicked);
    handler("musicOffClicked", &SettingsPage::musicOffClicked);
    handler("soundOnClicked", &SettingsPage::soundOnClicked);
    handler("soundOffClicked", &SettingsPage::soundOffClicked);
    handler("keepChanges", &SettingsPage::keepChanges);
}
SettingsPage::~SettingsPage() = default;

KrPlayerProfile& SettingsPage::user() const { return *dataM->myProfile(); }

void SettingsPage::refreshScreen() {
    // Once is enough: the button stays in the map when the page is refreshed again. It has to
    // happen before the texts and marks, which use the buttons without a check.
    if (!_buttons["btnMusicOn"]) createButtons();
    languageUpdate();
    _settingsBefore = user().gameSettings;
    refreshButtons();
}

void SettingsPage::createButtons() {
    for (const Choice& choice : _choices) {
        // The prefix tells a text's key from words to be shown as they are. "options_on" is
        // translated and gets a blue button; the plus and minus have no caption, just a picture.
        const bool isText = choice.caption.starts_with("options_");
        createButton(choice.name, choice.kind,
                     {.caption = isText ? getSpecificText(choice.caption) : std::string(choice.caption),
                      .colour = isText ? "blue" : "",
                      .picture = choice.picture,
                      .isSilent = choice.isForStaff});
    }
}

void SettingsPage::setTexts() {
    for (const auto& [field, key] : TEXTS) updateTextAndFormat(child(field), getSpecificText(key));
    // Same test as in createButtons, so that staff's own words are left alone when the language
    // changes.
    for (const Choice& choice : _choices)
        if (choice.caption.starts_with("options_")) _buttons[choice.name]->setButtonName(getSpecificText(choice.caption));
}

void SettingsPage::refreshButtons() {
    const GameOptions& options = *dataM->gameOptions;
    // The level is also the index into PARTICLE_LEVELS, so a stored value out of range must not
    // get through. At 0 the minus is disabled, at 3 the plus.
    const int32_t level = std::clamp(options.clipParticleEffectsLevel, 0, MOST_PARTICLES);
    level > 0 ? _buttons["btnParticlesMinus"]->enableMe() : _buttons["btnParticlesMinus"]->disableMe();
    level < MOST_PARTICLES ? _buttons["btnParticlesPlus"]->enableMe() : _buttons["btnParticlesPlus"]->disableMe();
    updateTextAndFormat(child("txtParticleEffectsLevel"), getSpecificText(PARTICLE_LEVELS[level]));
    mark("music", "btnMusic", user().getSettingAsBoolean("music"));
    mark("sound", "btnSound", user().getSettingAsBoolean("sound"));
    mark("breathing", "btnBreathing", options.breathingEffect);
}

void SettingsPage::mark(std::string_view setting, std::string_view button, bool on) {
    Clip& marker = child("mcButtonMarker_" + std::string(setting));
    // The name is put together from its parts, so a pair of buttons must be registered under the
    // same stem with "On" and "Off".
    marker.setPosition(getMember(std::string(button) + (on ? "On" : "Off"))->position());
}

void SettingsPage::keep(std::string_view name, int32_t value) {
    user().setSetting(name, value);
    // During the tutorial the change reaches the profile but isn't noted as unsaved.
    if (tutorialM->isTutorialActive()) return;
    dataM->gameOptions->unsavedSettings = user().gameSettings;
    // The settings are noted along with their user, so that it stays known whose they are.
    dataM->gameOptions->unsavedSettingsOwner = dataM->loginData->userID;
}

void SettingsPage::setBreathing(bool on) {
    dataM->gameOptions->breathingEffect = on;
    keep("breathing", on);
    refreshButtons();
}

void SettingsPage::changeParticles(int32_t change) {
    GameOptions& options = *dataM->gameOptions;
    // Clamped after the step, so a plus at 3 stays at 3 and a minus at 0 stays at 0.
    options.clipParticleEffectsLevel = std::clamp(options.clipParticleEffectsLevel + change, 0, MOST_PARTICLES);
    // With particles off, those already flying are to go as well, not just new ones.
    if (options.clipParticleEffectsLevel == 0) effectsM->setAllSparksAndDebriesForDeletion();
    // Has to follow the change of level and not come before it, or the ratio would be refreshed
    // for the old one.
    options.refreshClipParticlesRatio();
    keep("particles", options.clipParticleEffectsLevel);
    refreshButtons();
}

void SettingsPage::setMusic(bool on) {
    // A tap on the side already chosen ends here, so the sound manager isn't told the same thing
    // twice.
    if (user().getSettingAsBoolean("music") == on) return;
    soundM->setMusic(on, screensM->isScreenOpened(SCR_BATTLE));
    keep("music", on);
    refreshButtons();
}

void SettingsPage::setSound(bool on) {
    if (user().getSettingAsBoolean("sound") == on) return;
    soundM->setSound(on);
    keep("sound", on);
    refreshButtons();
}

void SettingsPage::keepChanges() {
    // An empty memory means that there is nothing to compare with, as when the page was never
    // refreshed.
    if (_settingsBefore.empty() || user().gameSettings == _settingsBefore) return;
    // Moved on along with the sending, so that closing the page after a stay in the background
    // doesn't send the same settings again.
    _settingsBefore = user().gameSettings;
    remoteM->account->lobby_setSettings(_settingsBefore);
}

void SettingsPage::notifyRemoved() {
    // Done while the page is still whole, before the base class takes it down.
    keepChanges();
    KrBaseScreen::notifyRemoved();
}
