/*
 * Sets the clock, has the online player's profile made anew, and applies the options stored in it
 * to graphics and sound. The order matters: the time is set before the steps that read the
 * message, and the options are read only once the new profile is there.
 */
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/ServerNotices.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/link/initialData/OnlineProfile.h"
#include "client/link/initialData/Steps.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/display/Stage.h"

namespace {
using Data = KrDataManager;

/// What the player has chosen on the options screen.
void applyOptions(KrPlayerProfile& profile, Data& data) {
    data.gameOptions->breathingEffect = profile.getSettingAsBoolean("breathing");
    data.gameOptions->clipParticleEffectsLevel = profile.getSetting("particles");
    data.gameOptions->seeOpponentPerks = profile.getSettingAsBoolean("seePerks");
    // Follows the new particle level, so that the ratio is refreshed with it in place.
    data.gameOptions->refreshClipParticlesRatio();
    KrSoundManager::gi()->setMusic(profile.getSettingAsBoolean("music"), false);
    KrSoundManager::gi()->setSound(profile.getSettingAsBoolean("sound"));
    const int32_t quality = profile.getSetting("quality");
    // A number above Best is no quality of the stage, so it is ignored and the present quality
    // stays.
    if (quality <= int32_t(Stage::Quality::Best)) KrScreensManager::gi()->screenLayers->stagePointer->setQuality(Stage::Quality(quality));
}
}

void doGetInitialData_settingsAndProfile(const Value& message) {
    Data& data = *Data::gi();
    data.setCurrentTime(std::trunc(message["general"]["currentTime"].toReal(0)));
    countDownToServerRestart();
    readInitialData(InitialDataStep::MoreSettings, message);
    createOnlineProfile(message);
    readInitialData(InitialDataStep::Profile, message);
    // Looked up only now, as createOnlineProfile() has just replaced the profile.
    applyOptions(*data.playersProfile[Data::ONLINE_PLAYER_ID], data);
}
